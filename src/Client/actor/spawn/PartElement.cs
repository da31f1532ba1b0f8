using Client.Core;
using EbonEngine;

namespace Client.Actor;

/// <summary>One part of a skinned model. Both assets belong to the cache.</summary>
readonly record struct PartElement(MeshHolder? meshHolder, Material? material)
{
    public string?[] GetBoneNames() => meshHolder?.BoneContent ?? [];

    /// <summary>The renderer of the holder's own template, to be read only. Throws when it has no mesh.</summary>
    public SkinnedMeshRenderer GetSkinnedMeshRenderer()
    {
        if (meshHolder?.MeshContent.OrNull()?.Get<SkinnedMeshRenderer>() is { SharedMesh: not null } renderer) return renderer;
        JLog.LogWarningOrError("GetSkinnedMeshRenderer null");
        throw new InvalidDataException("A part has no skinned mesh.");
    }
}
