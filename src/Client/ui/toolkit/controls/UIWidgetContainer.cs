using EbonEngine;

namespace Client.Toolkit;

/// <summary>The base of controls: components that make one thing out of the widgets of their object.</summary>
public partial class UIWidgetContainer : ScriptBehaviour;
