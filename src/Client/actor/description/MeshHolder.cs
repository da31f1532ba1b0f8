using EbonEngine;

namespace Client.Actor;

/// <summary>The asset "meshHolder" of a mesh bundle: one part of a model, and the bones that it is skinned to.</summary>
public sealed partial class MeshHolder : DataAsset
{
    /// <summary>Bone names, in the order of the mesh's bind poses.</summary>
    [Stored] public string?[]? BoneContent = [];
    /// <summary>The template that carries the mesh and its renderer.</summary>
    [Stored] public GameObject? MeshContent;
}
