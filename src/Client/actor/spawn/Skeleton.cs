using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>
/// The bones below a root by name; the first of a name wins. Inactive branches are left out, and so are other models that
/// hang in the hierarchy, such as wings and riders, whose bones may have the same names.
/// </summary>
sealed class Skeleton
{
    /// <summary>The asset of a bone bundle.</summary>
    public const string AssetName = "characterbase";

    readonly Dictionary<string, Transform> bones = [];
    readonly GameObject root;

    public Skeleton(GameObject root)
    {
        this.root = root;
        Collect(root.Transform);
    }

    /// <summary>A bone that is missing keeps its place, so that the later ones keep their indices; its vertices follow the root.</summary>
    public Transform?[] Find(string?[] names) => Array.ConvertAll(names, name =>
    {
        if (bones.TryGetValue(name ?? "", out var bone)) return bone;
        JLog.LogWarning("The skeleton of {0} has no bone {1}.", root.Name, name);
        return null;
    });

    void Collect(Transform bone)
    {
        bones.TryAdd(bone.GameObject.Name, bone);
        foreach (var child in bone.Children)
            if (child.GameObject.Active && !ModelRegistry.IsModelObject(child.GameObject)) Collect(child);
    }
}
