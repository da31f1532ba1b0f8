using System.Numerics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>
/// The skinning matrices of the whole frame, in one texture that is uploaded once. A skinned renderer appends its matrices when a
/// camera first sees it and keeps their offset in <see cref="Renderer.FirstBone"/>. Per-instance shader properties are stored
/// here too.
/// </summary>
sealed class BoneBuffer
{
    /// <summary>Four texels per matrix. Must match vertex.glsl.</summary>
    const int BonesPerRow = 256;

    static readonly PropertyId bonesId = "_Bones";

    Texture? texture;
    int count, frame = -1;

    /// <summary>Reserves matrices (mesh space to world). Fill the span before the next call.</summary>
    public Span<Matrix4x4> Add(int number, out int first)
    {
        if (frame != Time.Frame)
        {
            frame = Time.Frame;
            count = 0;
        }
        first = count;
        count += number;
        int rows = (count + BonesPerRow - 1) / BonesPerRow;
        if (texture == null || texture.Height < rows) texture = Grow(rows);
        texture.MarkRows(first / BonesPerRow, rows);
        return MemoryMarshal.Cast<byte, Matrix4x4>(texture.GetPixels()).Slice(first, number);
    }

    Texture Grow(int rows)
    {
        var larger = new Texture(BonesPerRow * 4, Math.Max(rows, (texture?.Height ?? 2) * 2), TextureFormat.RgbaFloat)
            { Name = "Bones", Filter = FilterMode.Point };
        if (texture != null) texture.GetPixels().CopyTo(larger.GetPixels());
        EngineObject.DestroyNow(texture);
        Shader.Globals.Set(bonesId, larger);
        return larger;
    }
}
