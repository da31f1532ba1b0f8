using System.ComponentModel;

namespace EbonEngine;

/// <summary>
/// Pixels with the first row at the bottom, and how they are sampled. A change reaches the device before the next
/// draw. Smaller levels that nobody fills are computed from the first.
/// </summary>
public class Texture : EngineObject
{
    static Texture? white, black, flat, clear;

    byte[]?[] levels;
    /// <summary>The pixels are kept only until the device has them.</summary>
    bool handsOver;
    /// <summary>Everybody draws with the one texture, so nobody changes it.</summary>
    bool isShared;

    public Texture(int width, int height, TextureFormat format = TextureFormat.Rgba32, bool mipmaps = false)
    {
        if (width < 1 || height < 1) throw new ArgumentException($"A texture cannot measure {width} x {height}.");
        (Width, Height, Format) = (width, height, format);
        levels = new byte[]?[mipmaps ? 1 + (int)Math.Log2(Math.Max(width, height)) : 1];
    }

    /// <summary>The constructor, for scripts.</summary>
    public static Texture Create(int width, int height, TextureFormat format = TextureFormat.Rgba32, bool mipmaps = false) =>
        new(width, height, format, mipmaps);

    /// <summary>One pixel each; for materials that lack a texture. Flat is a normal map without a relief.</summary>
    public static Texture White => Plain(ref white, "White", new(255, 255, 255));
    public static Texture Black => Plain(ref black, "Black", new(0, 0, 0));
    public static Texture Flat => Plain(ref flat, "Flat", new(128, 128, 255));
    public static Texture Clear => Plain(ref clear, "Clear", new(0, 0, 0, 0));

    public int Width { get; private set; }
    public int Height { get; private set; }
    public TextureFormat Format { get; private set; }
    public int LevelCount => levels.Length;
    public FilterMode Filter { get; set; } = FilterMode.Bilinear;
    public WrapMode Wrap { get; set; }
    /// <summary>Samples along a slanting surface, 1 to 16.</summary>
    public int Anisotropy { get; set; } = 1;
    /// <summary>False once the pixels have been handed over to the device.</summary>
    public bool Readable { get; private set; } = true;

    internal IDisposable? DeviceCopy;
    /// <summary>The rows of the first level that the device has not seen.</summary>
    internal (int First, int End) ChangedRows { get; private set; }
    /// <summary>Size, format or a smaller level has changed: nothing of the device's copy can stay.</summary>
    internal bool ChangedWhole { get; private set; } = true;

    public int WidthOf(int level) => Math.Max(1, Width >> level);
    public int HeightOf(int level) => Math.Max(1, Height >> level);

    /// <summary>
    /// The pixels themselves. Whoever writes into them calls <see cref="Apply"/> when done. A texture from a bundle keeps
    /// them only if they are asked for before it is first drawn.
    /// </summary>
    public Span<byte> GetPixels(int level = 0)
    {
        if (!Readable) throw new InvalidOperationException($"{Name}: its pixels have been handed over to the graphics device.");
        handsOver = false;
        return Level(level);
    }

    /// <summary>Fills a level. More bytes than it holds are ignored, as loaders hand over whole buffers.</summary>
    public void SetPixels(ReadOnlySpan<byte> pixels, int level = 0)
    {
        MustBeOwn();
        var target = GetPixels(level);
        if (pixels.Length < target.Length)
            throw new ArgumentException($"{Name}: level {level} takes {target.Length} bytes, not {pixels.Length}.");
        pixels[..target.Length].CopyTo(target);
        if (level == 0) MarkRows(0, Height);
        else ChangedWhole = true;
    }

    /// <summary>Fills a part of the first level.</summary>
    public void SetPixels(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        MustBeOwn();
        if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > Width || y + height > Height)
            throw new ArgumentException($"{Name}: {width} x {height} at ({x}, {y}) lies outside {Width} x {Height}.");
        int size = Format.BytesPerPixel(), row = width * size;
        var target = GetPixels();
        for (int i = 0; i < height; i++)
            pixels.Slice(i * row, row).CopyTo(target[(((y + i) * Width + x) * size)..]);
        MarkRows(y, y + height);
    }

    /// <summary>
    /// Ends a change made in place. With <paramref name="dropPixels"/> the device takes the pixels now and they can no
    /// longer be read or changed.
    /// </summary>
    public void Apply(bool dropPixels = false)
    {
        if (!Readable) return;
        MarkRows(0, Height);
        if (!dropPixels) return;
        HandOver();
        Engine.Current.Device.Upload(this);
    }

    /// <summary>
    /// Hands the device pixels that lie elsewhere, without a copy in between. The buffer may be longer than needed and is the
    /// caller's again afterwards; the pixels can no longer be read or changed.
    /// </summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public void Upload(byte[] pixels)
    {
        MustBeOwn();
        if (pixels.Length < Width * Height * Format.BytesPerPixel()) throw new ArgumentException($"{Name}: {pixels.Length} bytes are too few.");
        levels[0] = pixels;
        Apply(dropPixels: true);
    }

    /// <summary>The next upload takes the pixels out of memory.</summary>
    internal void HandOver() => handsOver = true;

    /// <summary>Starts over with another size; the pixels are blank.</summary>
    public void Resize(int width, int height, TextureFormat format, bool mipmaps = false)
    {
        MustBeOwn();
        var other = new Texture(width, height, format, mipmaps);
        Width = width;
        Height = height;
        Format = format;
        levels = other.levels;
        (ChangedWhole, Readable, handsOver) = (true, true, false);
    }

    /// <summary>Copies as much of a target, or of the finished picture when there is none, as this texture holds.</summary>
    public void ReadFrom(RenderTexture? source, int x = 0, int y = 0)
    {
        MustBeOwn();
        Engine.Current.Device.ReadPixels(source, x, y, Width, Height, Format, GetPixels());
        MarkRows(0, Height);
    }

    /// <summary>None when nobody has filled the level. The first one is there as long as the texture is readable.</summary>
    internal byte[]? FilledLevel(int level) => level == 0 && Readable ? Level(0) : levels[level];
    byte[] Level(int level) => levels[level] ??= new byte[WidthOf(level) * HeightOf(level) * Format.BytesPerPixel()];

    /// <summary>A device that has no copy yet needs all of it.</summary>
    internal void MarkChanged() => ChangedWhole = true;
    internal void MarkUploaded()
    {
        (ChangedWhole, ChangedRows) = (false, default);
        if (!handsOver) return;
        Readable = handsOver = false;
        Array.Clear(levels);
    }

    internal override void End() => DeviceCopy?.Dispose();

    internal void MarkRows(int first, int end) => ChangedRows =
        ChangedRows.End == 0 ? (first, end) : (Math.Min(first, ChangedRows.First), Math.Max(end, ChangedRows.End));

    static Texture Plain(ref Texture? texture, string name, Color32 color)
    {
        if (texture != null) return texture;
        texture = new Texture(1, 1) { Name = name };
        texture.SetPixels([color.R, color.G, color.B, color.A]);
        texture.isShared = true;
        return texture;
    }

    void MustBeOwn()
    {
        if (isShared) throw new InvalidOperationException($"{Name} is everybody's texture and stays as it is.");
    }
}
