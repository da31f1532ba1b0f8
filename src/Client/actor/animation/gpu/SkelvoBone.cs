using System.Numerics;
using EbonEngine;

namespace Client.Actor;

/// <summary>One bone of a <see cref="SkelvoAnimation"/>.</summary>
public sealed partial class SkelvoBone
{
    [Stored] public string name = "", guid = "";
    [Stored] public Matrix4x4 bindpose = Matrix4x4.Identity;
    /// <summary>-1 for a bone at the top of the skeleton.</summary>
    [Stored] public int parentBoneIndex = -1;
    [Stored] public int[] childrenBonesIndices = [];
    /// <summary>A child object of the bone's name follows it, so that things can be attached there.</summary>
    [Stored] public bool isExposed;

    Matrix4x4? bindposeInv;

    public Matrix4x4 BindposeInv => bindposeInv ??= SkelvoUtil.Inverse(bindpose);
}
