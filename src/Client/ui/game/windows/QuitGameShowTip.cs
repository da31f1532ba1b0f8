using EbonEngine;

namespace Client.GameUI;

/// <summary>A marker component that older layouts contain.</summary>
public partial class QuitGameShowTip : ScriptBehaviour;
