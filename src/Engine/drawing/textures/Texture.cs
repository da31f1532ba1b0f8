using System.ComponentModel;

namespace EbonEngine;

/// <summary>
/// A 2D texture, bottom row first, with its sampler settings. Changes are uploaded before the next draw. Mip levels that are not
/// supplied are generated from level 0.
/// </summary>
public class Texture : EngineObject
{
    static Texture? white, black, flat, clear;

    byte[]?[] levels;
    /// <summary>The CPU copy of the pixels is freed after the next upload.</summary>
    bool dropsAfterUpload;
    /// <summary>One of the shared default textures, which are read-only.</summary>
    bool isShared;

    public Texture(int width, int height, TextureFormat format = TextureFormat.Rgba32, bool mipmaps = false)
    {
        if (width < 1 || height < 1) throw new ArgumentException($"A texture cannot measure {width} x {height}.");
        Width = width;
        Height = height;
        Format = format;
        levels = new byte[]?[mipmaps ? 1 + (int)Math.Log2(Math.Max(width, height)) : 1];
    }

    /// <summary>The constructor, for scripts.</summary>
    /// <param name="format">Usually 0, with 4 bytes for each pixel: red, green, blue, alpha.</param>
    public static Texture Create(int width, int height, TextureFormat format = TextureFormat.Rgba32, bool mipmaps = false) =>
        new(width, height, format, mipmaps);

    /// <summary>1 x 1 defaults for materials that lack a texture. Flat is a neutral normal map.</summary>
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
    /// <summary>The level of anisotropic filtering, 1 (off) to 16.</summary>
    public int Anisotropy { get; set; } = 1;
    /// <summary>False once the pixels exist only on the GPU.</summary>
    public bool Readable { get; private set; } = true;

    internal IDisposable? DeviceCopy;
    /// <summary>The rows of level 0 that have changed since the last upload.</summary>
    internal (int First, int End) ChangedRows { get; private set; }
    /// <summary>The size, the format or a mip level has changed, so the whole texture must be uploaded.</summary>
    internal bool ChangedWhole { get; private set; } = true;

    /// <param name="level">0 is the full size; each further one has half the width of the one before.</param>
    public int WidthOf(int level) => Math.Max(1, Width >> level);
    /// <param name="level">0 is the full size; each further one has half the height of the one before.</param>
    public int HeightOf(int level) => Math.Max(1, Height >> level);

    /// <summary>
    /// The pixels in the texture's format, row by row from the bottom. Scripts get a copy for <see cref="SetPixels(ReadOnlySpan{byte}, int)"/>;
    /// native code gets the memory itself, and calls <see cref="Apply"/> after writing to it. A texture from a bundle stays readable only if
    /// this is called before it is first drawn.
    /// </summary>
    public Span<byte> GetPixels(int level = 0)
    {
        if (!Readable) throw new InvalidOperationException($"{Name}: its pixels have been handed over to the graphics device.");
        dropsAfterUpload = false;
        return Level(level);
    }

    /// <summary>Fills a mip level. Surplus bytes are ignored, since loaders pass whole pooled buffers.</summary>
    /// <param name="pixels">In the texture's format, row by row from the bottom.</param>
    public void SetPixels(ReadOnlySpan<byte> pixels, int level = 0)
    {
        ThrowIfShared();
        var target = GetPixels(level);
        if (pixels.Length < target.Length)
            throw new ArgumentException($"{Name}: level {level} takes {target.Length} bytes, not {pixels.Length}.");
        pixels[..target.Length].CopyTo(target);
        if (level == 0) MarkRows(0, Height);
        else ChangedWhole = true;
    }

    /// <summary>Fills a rectangle of level 0.</summary>
    /// <param name="x">In pixels from the left.</param>
    /// <param name="y">In pixels from the bottom.</param>
    /// <param name="pixels">In the texture's format, row by row from the bottom.</param>
    public void SetPixels(int x, int y, int width, int height, ReadOnlySpan<byte> pixels)
    {
        ThrowIfShared();
        if (x < 0 || y < 0 || width < 0 || height < 0 || x + width > Width || y + height > Height)
            throw new ArgumentException($"{Name}: {width} x {height} at ({x}, {y}) lies outside {Width} x {Height}.");
        int size = Format.BytesPerPixel(), row = width * size;
        var target = GetPixels();
        for (int i = 0; i < height; i++)
            pixels.Slice(i * row, row).CopyTo(target[(((y + i) * Width + x) * size)..]);
        MarkRows(y, y + height);
    }

    /// <summary>
    /// Marks the pixels as changed, which SetPixels does too. With <paramref name="dropPixels"/> they are uploaded now and the CPU copy
    /// is freed, so they can no longer be read or changed.
    /// </summary>
    public void Apply(bool dropPixels = false)
    {
        if (!Readable) return;
        MarkRows(0, Height);
        if (!dropPixels) return;
        DropAfterUpload();
        Engine.Current.Device.Upload(this);
    }

    /// <summary>
    /// Uploads directly from the caller's buffer, which may be longer than needed and can be reused afterwards. The texture must
    /// be readable, and is not any more afterwards.
    /// </summary>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public void Upload(byte[] pixels)
    {
        ThrowIfShared();
        if (pixels.Length < Width * Height * Format.BytesPerPixel()) throw new ArgumentException($"{Name}: {pixels.Length} bytes are too few.");
        levels[0] = pixels;
        Apply(dropPixels: true);
    }

    internal void DropAfterUpload() => dropsAfterUpload = true;

    /// <summary>Reallocates the texture; the pixels are cleared.</summary>
    public void Resize(int width, int height, TextureFormat format, bool mipmaps = false)
    {
        ThrowIfShared();
        var other = new Texture(width, height, format, mipmaps);
        Width = width;
        Height = height;
        Format = format;
        levels = other.levels;
        ChangedWhole = true;
        Readable = true;
        dropsAfterUpload = false;
    }

    /// <summary>Reads back an area of this texture's size from a render texture, or from the window for null.</summary>
    public void ReadFrom(RenderTexture? source, int x = 0, int y = 0)
    {
        ThrowIfShared();
        Engine.Current.Device.ReadPixels(source, x, y, Width, Height, Format, GetPixels());
        MarkRows(0, Height);
    }

    /// <summary>Null for a level that was never supplied. Level 0 exists as long as the texture is readable.</summary>
    internal byte[]? FilledLevel(int level) => level == 0 && Readable ? Level(0) : levels[level];
    byte[] Level(int level) => levels[level] ??= new byte[WidthOf(level) * HeightOf(level) * Format.BytesPerPixel()];

    /// <summary>Forces a full upload, for a device that has no copy yet.</summary>
    internal void MarkChanged() => ChangedWhole = true;
    internal void MarkUploaded()
    {
        ChangedWhole = false;
        ChangedRows = default;
        if (!dropsAfterUpload) return;
        Readable = dropsAfterUpload = false;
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

    void ThrowIfShared()
    {
        if (isShared) throw new InvalidOperationException($"{Name} is everybody's texture and stays as it is.");
    }
}
