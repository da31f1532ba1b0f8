using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A texture, or the area of an atlas that holds one icon. All widgets that show an icon share its picture, so moving the icon into an atlas
/// changes it for all of them.
/// </summary>
class Picture(Texture texture)
{
    public static readonly Rect Whole = new(0, 0, 1, 1);

    public Texture Texture { get; protected set; } = texture;
    /// <summary>In UV units.</summary>
    public Rect Area { get; protected set; } = Whole;
    public bool IsPacked => Area != Whole;

    /// <summary>The picture's own size in pixels, whatever else the texture holds.</summary>
    public int Width => (int)MathF.Round(Area.Width * Texture.Width);
    public int Height => (int)MathF.Round(Area.Height * Texture.Height);

    public virtual DynamicAtlas? Atlas => null;

    /// <summary>The widget shows this picture from now on. Widgets join when they are first active.</summary>
    public virtual void Join(UITexture widget) { }
    public virtual void Leave(UITexture widget) { }

    /// <summary>Converts UVs in the picture to UVs in its texture.</summary>
    public Rect ToTexture(Rect uv) => new(Area.X + uv.X * Area.Width, Area.Y + uv.Y * Area.Height, uv.Width * Area.Width, uv.Height * Area.Height);

    /// <summary>A texture with nothing but this picture in it: a copy, or <see cref="Texture"/> itself if the picture fills it.</summary>
    public Texture Extract()
    {
        if (!IsPacked) return Texture;
        var own = new Texture(Width, Height) { Name = Texture.Name };
        int x = (int)MathF.Round(Area.X * Texture.Width), y = (int)MathF.Round(Area.Y * Texture.Height);
        var pixels = Texture.GetPixels();
        for (int row = 0; row < own.Height; row++) own.SetPixels(0, row, own.Width, 1, pixels[(((y + row) * Texture.Width + x) * 4)..]);
        return own;
    }
}
