using EbonEngine;

namespace Client.Toolkit;

/// <summary>The base class of controls that are composed of several widgets.</summary>
public partial class UIWidgetContainer : ScriptBehaviour;
