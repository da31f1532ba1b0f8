using System.Numerics;

namespace Client.Toolkit;

/// <summary>A glyph's quad, relative to the pen at the top of its line with y up, and its UVs.</summary>
public sealed class GlyphInfo
{
    /// <summary>The lower left and the upper right corner.</summary>
    public Vector2 v0, v1;
    /// <summary>UVs: lower left, upper left, upper right, lower right.</summary>
    public Vector2 u0, u1, u2, u3;
    /// <summary>For the SDF shader: the texture channel and the glyph's size, negative for bold.</summary>
    public Vector2 uv0, uv1, uv2, uv3;
    public float advance;
    /// <summary>A bit mask of the colour channels that hold the glyph; 0 and 15 mean all.</summary>
    public int channel;
    public int fontChannel;
}
