using EbonEngine;

namespace Client.Toolkit;

/// <summary>Where items hang while they are dragged, in front of everything else. Without one they hang in the outermost panel.</summary>
public sealed partial class UIDragDropRoot : ScriptBehaviour
{
    internal static Transform? root;

    protected override void OnEnabled() => root = Transform;
    protected override void OnDisabled() { if (root == Transform) root = null; }
}
