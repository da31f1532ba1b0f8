using EbonEngine;

namespace Client.GameUI;

/// <summary>A mark on objects of older layouts.</summary>
public partial class QuitGameShowTip : ScriptBehaviour;
