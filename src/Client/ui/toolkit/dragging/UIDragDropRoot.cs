using EbonEngine;

namespace Client.Toolkit;

/// <summary>The parent of items while they are dragged, in front of everything else. Without one, the outermost panel is used.</summary>
public sealed partial class UIDragDropRoot : ScriptBehaviour
{
    internal static Transform? root;

    protected override void OnEnabled() => root = Transform;
    protected override void OnDisabled() { if (root == Transform) root = null; }
}
