namespace EbonEngine;

/// <summary>
/// A render target and a viewport in pixels from the lower left. A null colour texture is the window. Depth goes into the colour
/// texture's own buffer unless a separate texture is given.
/// </summary>
public readonly record struct DrawTarget(RenderTexture? Color, Rect Area, RenderTexture? Depth = null)
{
    /// <summary>The whole of a texture, or of the window.</summary>
    public static DrawTarget Whole(RenderTexture? color, RenderTexture? depth = null) => new(color, Drawing.AreaOf(color), depth);
}
