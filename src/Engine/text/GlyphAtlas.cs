using System.Numerics;

namespace EbonEngine;

/// <summary>
/// A glyph texture, packed in shelves from the bottom with one pixel of padding. Growing keeps all pixel positions, so only the
/// UVs change.
/// </summary>
sealed class GlyphAtlas(string name, int side, int maxSide)
{
    const int Gap = 1;

    readonly List<Shelf> shelves = [];
    int top = Gap;

    public Texture Texture { get; } = new(side, side, TextureFormat.Alpha8) { Name = name, Wrap = WrapMode.Clamp };

    /// <summary>One pixel in texture coordinates.</summary>
    public Vector2 Pixel => new(1f / Texture.Width, 1f / Texture.Height);

    /// <summary>False if there is no free space large enough.</summary>
    public bool TryAdd(int width, int height, ReadOnlySpan<byte> pixels, out int x, out int y)
    {
        if (!TryPlace(width + Gap, height + Gap, out x, out y)) return false;
        Texture.SetPixels(x, y, width, height, pixels);
        return true;
    }

    /// <summary>Doubles the shorter side. False at the largest size.</summary>
    public bool Grow()
    {
        var (width, height) = (Texture.Width, Texture.Height);
        if (height >= maxSide) return false;   // the height is never the longer side
        byte[] before = Texture.GetPixels().ToArray();
        if (width > height) Texture.Resize(width, height * 2, TextureFormat.Alpha8);
        else Texture.Resize(width * 2, height, TextureFormat.Alpha8);
        Texture.SetPixels(0, 0, width, height, before);
        return true;
    }

    public void Clear()
    {
        shelves.Clear();
        top = Gap;
        Texture.GetPixels().Clear();
        Texture.Apply();
    }

    bool TryPlace(int width, int height, out int x, out int y)
    {
        int best = -1;
        for (int i = 0; i < shelves.Count; i++)
            if (shelves[i].Height >= height && shelves[i].Used + width <= Texture.Width && (best < 0 || shelves[i].Height < shelves[best].Height))
                best = i;

        // Prefer a new shelf to one that is much too tall, as long as there is space.
        bool wasteful = best >= 0 && shelves[best].Height > height * 3 / 2;
        if ((best < 0 || wasteful) && top + height <= Texture.Height && Gap + width <= Texture.Width)
        {
            best = shelves.Count;
            shelves.Add(new Shelf(top, height, Gap));
            top += height;
        }
        (x, y) = best < 0 ? (0, 0) : (shelves[best].Used, shelves[best].Bottom);
        if (best < 0) return false;
        shelves[best] = shelves[best] with { Used = x + width };
        return true;
    }

    readonly record struct Shelf(int Bottom, int Height, int Used);
}
