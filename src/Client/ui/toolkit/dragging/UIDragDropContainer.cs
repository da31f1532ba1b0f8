using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A drop target for items that are released over it or over its children. It needs a collider and, in the same panel, a lower depth than the
/// items. So write the items of a window below all its containers: one inside its container is covered by a later one. To be told of a drop, set
/// <see cref="UIEventListener.on_drop"/> of this object: it gets the item, which is a child by then; with <see cref="UIDragDropItem.cloneOnDrag"/>
/// it gets the copy, which is destroyed afterwards. A drop on one of its items goes to that item's on_drop instead.
/// </summary>
public sealed partial class UIDragDropContainer : ScriptBehaviour
{
    /// <summary>The new parent of dropped items; defaults to this object.</summary>
    [Stored] public Transform? reparentTarget;
}
