using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>
/// The bones of everything that is drawn in a frame, in one texture that goes to the device once. A renderer with bones
/// adds its matrices when a camera first sees it in a frame, and keeps where they begin in <see cref="Renderer.FirstBone"/>.
/// What shaders take from each copy of a mesh goes the same way.
/// </summary>
sealed class BoneBuffer
{
    /// <summary>Four texels each. The shaders count with the same number.</summary>
    const int BonesPerRow = 256;

    static readonly PropertyId bonesId = "_Bones";

    Texture? texture;
    int count, frame = -1;

    /// <summary>Room for matrices from a vertex at rest into the world, to be filled before the next call.</summary>
    public Span<Matrix4x4> Add(int number, out int first)
    {
        if (frame != Time.Frame) (frame, count) = (Time.Frame, 0);
        first = count;
        count += number;
        int rows = (count + BonesPerRow - 1) / BonesPerRow;
        if (texture == null || texture.Height < rows) texture = Grow(rows);
        texture.MarkRows(first / BonesPerRow, rows);
        return MemoryMarshal.Cast<byte, Matrix4x4>(texture.GetPixels()).Slice(first, number);
    }

    Texture Grow(int rows)
    {
        var larger = new Texture(BonesPerRow * 4, Math.Max(rows, (texture?.Height ?? 2) * 2), TextureFormat.RgbaFloat) { Name = "Bones", Filter = FilterMode.Point };
        if (texture != null) texture.GetPixels().CopyTo(larger.GetPixels());
        EngineObject.DestroyNow(texture);
        Shader.Globals.Set(bonesId, larger);
        return larger;
    }
}
