using System.ComponentModel;
using System.Numerics;
using System.Text;

namespace EbonEngine;

/// <summary>A glyph's quad in pixels from the pen position on the baseline (y up), and its UVs in the font texture.</summary>
public readonly record struct CharacterInfo(
    float Left, float Right, float Top, float Bottom, float Advance, Vector2 UvBottomLeft, Vector2 UvTopRight)
{
    public Vector2 UvTopLeft => new(UvBottomLeft.X, UvTopRight.Y);
    public Vector2 UvBottomRight => new(UvTopRight.X, UvBottomLeft.Y);
}

/// <summary>
/// A font whose glyphs are rasterised on request into one growing texture. Code that keeps texture coordinates listens to
/// <see cref="TextureRebuilt"/> and requests its characters again. When the glyphs in use do not fit into the largest
/// texture, large ones are rasterised at a lower resolution and scaled up.
/// </summary>
public sealed class Font : EngineObject
{
    const int LargestSize = 1024, InitialSide = 256, MaxSide = 4096, LowestRasterSize = 32;
    /// <summary>A texture that is full again so soon after it was cleared is too small for the glyphs in use.</summary>
    const float RefillSeconds = 5;

    readonly FontFace face;
    readonly GlyphAtlas atlas;
    readonly Dictionary<long, GlyphRect> glyphs = [];
    readonly Dictionary<int, float?> middles = [];
    /// <summary>The glyphs that found no room. They are tried again when the texture may be cleared.</summary>
    readonly HashSet<long> omitted = [];
    bool notifying, rebuiltWhileNotifying;
    /// <summary>Larger characters use the glyphs of this size.</summary>
    int rasterLimit = LargestSize;
    int largestRasterised;
    float lastClearTime = float.NegativeInfinity;

    /// <param name="file">A TrueType or OpenType file.</param>
    public Font(string name, ReadOnlySpan<byte> file)
    {
        Name = name;
        face = new FontFace(file, name);
        atlas = new GlyphAtlas(name, InitialSide, MaxSide);
        Material = new Material(Shader.Find("Text")) { Name = name, MainTexture = atlas.Texture };
    }

    /// <summary>Raised, inside the request that caused it, with the font whose texture coordinates have all changed.</summary>
    public static event Action<Font>? TextureRebuilt
    {
        add => Engine.Current.FontTextureRebuilt += value;
        remove => Engine.Current.FontTextureRebuilt -= value;
    }

    /// <summary>Its main texture is the glyph atlas.</summary>
    public Material Material { get; }
    internal byte[] File => face.File;

    /// <summary>In pixels, for letters of that size in pixels.</summary>
    public float LineHeight(int size) => face.LineHeight(size);

    /// <inheritdoc cref="FontFace.Middle"/>
    [EditorBrowsable(EditorBrowsableState.Never)]
    public float? Middle(int codePoint)
    {
        if (!middles.TryGetValue(codePoint, out float? middle)) middles[codePoint] = middle = face.Middle(codePoint);
        return middle;
    }

    /// <summary>Rasterises the text's missing glyphs at a size in pixels. Hot: labels call it whenever their text changes.</summary>
    public void RequestCharacters(string text, int size, FontStyle style = FontStyle.Normal)
    {
        if (size is < 1 or > LargestSize) return;
        bool rebuilt = false;
        for (int i = 0, next; i < text.Length; i = next)
        {
            Rune.DecodeFromUtf16(text.AsSpan(i), out var character, out int length);
            next = i + length;
            int rasterSize = Math.Min(size, rasterLimit);
            long key = Key(character.Value, rasterSize, style);
            if (glyphs.ContainsKey(key) || WasJustCleared && omitted.Contains(key)) continue;
            if (Rasterise(character.Value, rasterSize, style, ref rebuilt) is { } rect) glyphs.Add(key, rect);
            else if (TryClear())
            {
                // Starts over with this text; the listeners request the others again.
                rebuilt = true;
                next = 0;
            }
            else omitted.Add(key);
        }
        if (rebuilt) Notify();
    }

    /// <summary>Frame time, which stands still here: on a slow machine the filling itself can take longer than RefillSeconds.</summary>
    bool WasJustCleared => Time.UnscaledNow - lastClearTime < RefillSeconds;

    /// <summary>
    /// Empties the full texture. Each further clear within <see cref="RefillSeconds"/> halves the resolution, which bounds
    /// their number; false when the lowest resolution has been reached.
    /// </summary>
    bool TryClear()
    {
        if (WasJustCleared && largestRasterised <= LowestRasterSize) return false;
        rasterLimit = WasJustCleared ? Math.Max(LowestRasterSize, largestRasterised / 2) : LargestSize;
        largestRasterised = 0;
        lastClearTime = Time.UnscaledNow;
        atlas.Clear();
        glyphs.Clear();
        omitted.Clear();
        return true;
    }

    /// <summary>False for a character that the font lacks or that has not been requested.</summary>
    public bool TryGetCharacter(int codePoint, int size, FontStyle style, out CharacterInfo info)
    {
        info = default;
        int rasterSize = Math.Min(size, rasterLimit);
        if (size > LargestSize || !glyphs.TryGetValue(Key(codePoint, rasterSize, style), out var rect) || rect == GlyphRect.None) return false;
        var pixel = atlas.Pixel;
        float scale = (float)size / rasterSize;
        info = new CharacterInfo(
            rect.Left * scale, (rect.Left + rect.Width) * scale, (rect.Bottom + rect.Height) * scale, rect.Bottom * scale,
            MathF.Round(rect.Advance * scale),
            new Vector2(rect.X, rect.Y) * pixel, new Vector2(rect.X + rect.Width, rect.Y + rect.Height) * pixel);
        return true;
    }

    internal override void End() => DestroyNow(atlas.Texture);

    /// <summary>Rasterises a glyph into the atlas. Null if the atlas is full and cannot grow.</summary>
    GlyphRect? Rasterise(int codePoint, int size, FontStyle style, ref bool rebuilt)
    {
        if (!face.Has(codePoint)) return GlyphRect.None;
        largestRasterised = Math.Max(largestRasterised, size);
        var glyph = face.Draw(codePoint, size, style);
        int x = 0, y = 0;
        while (glyph.Width > 0 && !atlas.TryAdd(glyph.Width, glyph.Height, glyph.Coverage, out x, out y))
        {
            if (!atlas.Grow()) return null;
            rebuilt = true;
        }
        return new GlyphRect(x, y, glyph.Left, glyph.Bottom, glyph.Width, glyph.Height, glyph.Advance);
    }

    /// <summary>Listeners request characters again, which may cause another rebuild; the event repeats until none does.</summary>
    void Notify()
    {
        rebuiltWhileNotifying = notifying;
        if (notifying) return;
        notifying = true;
        do
        {
            rebuiltWhileNotifying = false;
            Log.Notify(Engine.Current.FontTextureRebuilt, this);
        }
        while (rebuiltWhileNotifying);
        notifying = false;
    }

    static long Key(int codePoint, int size, FontStyle style) => (long)style << 48 | (long)size << 32 | (uint)codePoint;

    readonly record struct GlyphRect(int X, int Y, int Left, int Bottom, int Width, int Height, float Advance)
    {
        public static readonly GlyphRect None = new(0, 0, 0, 0, 0, 0, -1);
    }
}
