namespace EbonEngine;

/// <summary>
/// What is drawn into, and which part of it in pixels, counted from the lower left. Without a colour texture it is the
/// window. Depths go into the colour texture's own, unless another texture is given for them.
/// </summary>
public readonly record struct DrawTarget(RenderTexture? Color, Rect Area, RenderTexture? Depth = null)
{
    /// <summary>The whole of a texture, or of the window.</summary>
    public static DrawTarget Whole(RenderTexture? color, RenderTexture? depth = null) => new(color, Drawing.AreaOf(color), depth);
}
