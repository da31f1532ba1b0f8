using EbonEngine;

namespace Client.Actor;

/// <summary>Describes a bone-matrix texture: the bones and the clips that the packer has baked into it. Read-only at run time.</summary>
public sealed partial class SkelvoAnimation : DataAsset
{
    /// <summary>A bone's matrix takes three pixels, one for each output coordinate.</summary>
    public const int PixelsPerBone = 3;

    /// <summary>Players of the same guid share their resources.</summary>
    [Stored] public string guid = "";
    [Stored] public SkelvoBone[] bones = [];
    [Stored] public int rootBoneIndex;
    [Stored] public SkelvoClip[] clips = [];
    /// <summary>Encloses the mesh in every frame of every clip.</summary>
    [Stored] public Bounds bounds;
    [Stored] public int textureWidth, textureHeight;
    /// <summary>Ascending. From each distance to the main camera on, the mesh of the same index is drawn.</summary>
    [Stored] public float[] lodDistances = [];
    [Stored] public Mesh?[] lodMeshes = [];
    [Stored] public float sphereRadius = 1;

    public int PixelsPerFrame => bones.Length * PixelsPerBone;

    /// <summary>Null where the full mesh is drawn.</summary>
    public Mesh? LodMeshAt(float distance)
    {
        for (int i = Math.Min(lodDistances.Length, lodMeshes.Length) - 1; i >= 0; i--)
            if (distance >= lodDistances[i] && lodMeshes[i] != null) return lodMeshes[i];
        return null;
    }
}
