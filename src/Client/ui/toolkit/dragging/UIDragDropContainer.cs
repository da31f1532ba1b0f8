using EbonEngine;

namespace Client.Toolkit;

/// <summary>Takes what is dropped on it or on something below it.</summary>
public sealed partial class UIDragDropContainer : ScriptBehaviour
{
    /// <summary>The new parent of what is dropped; without it, the object itself.</summary>
    [Stored] public Transform? reparentTarget;
}
