using System.Numerics;

namespace Client.Toolkit;

/// <summary>Where a character lies, from the pen at the upper end of its line, y up, and on the font's texture.</summary>
public sealed class GlyphInfo
{
    /// <summary>The lower left and the upper right corner.</summary>
    public Vector2 v0, v1;
    /// <summary>On the texture: lower left, upper left, upper right, lower right.</summary>
    public Vector2 u0, u1, u2, u3;
    /// <summary>For the shader of SDF fonts: the texture's channel and how large the character is, below 0 for bold.</summary>
    public Vector2 uv0, uv1, uv2, uv3;
    public float advance;
    /// <summary>The colour channels that hold the character, as bits; 0 and 15 stand for all.</summary>
    public int channel;
    public int fontChannel;
}
