using EbonEngine;

namespace Client.Toolkit;

/// <summary>A drop target for items that are released over it or over its children. An item keeps its depth, which must be above the target's.</summary>
public sealed partial class UIDragDropContainer : ScriptBehaviour
{
    /// <summary>The new parent of dropped items; defaults to this object.</summary>
    [Stored] public Transform? reparentTarget;
}
