/*
 * Each property paints its texture on first use and keeps it in a static field. Paint asks the
 * given function for the colour of each pixel, fills a byte buffer and hands that to a new
 * texture.
 */
using EbonEngine;

namespace Client.Toolkit;

// Two small generated textures for error windows, available before any file is loaded.
public static partial class PentoTools
{
    const int TextureSize = 32;
    static Texture? mSpriteTexture, mSpriteStripTexture;

    /// <summary>A white square with rounded, anti-aliased corners.</summary>
    public static Texture SpriteTexture => mSpriteTexture == null ? mSpriteTexture = Paint("Sprite", RoundSquare) : mSpriteTexture;
    /// <summary>Diagonal stripes, white and light gray.</summary>
    public static Texture SpriteStripTexture => mSpriteStripTexture == null ? mSpriteStripTexture = Paint("Stripes", Stripes) : mSpriteStripTexture;

    static Color32 RoundSquare(int x, int y)
    {
        const float middle = (TextureSize - 1) / 2f, half = middle - 1, corner = 6;
        // Both are 0 except within 6 units of the square's edges, so only the corners are rounded.
        float across = Math.Max(MathF.Abs(x - middle) - half + corner, 0), up = Math.Max(MathF.Abs(y - middle) - half + corner, 0);
        float outside = MathF.Sqrt(across * across + up * up) - corner;
        // Alpha fades over one pixel across the outline: in the middle rows, column 0 gets 0,
        // column 1 gets 127 and column 2 gets 255.
        return new(255, 255, 255, (byte)(Math.Clamp(0.5f - outside, 0, 1) * 255));
    }

    static Color32 Stripes(int x, int y) => (x + y) % 8 < 5 ? new(255, 255, 255) : new(186, 186, 186);

    static Texture Paint(string name, Func<int, int, Color32> colorAt)
    {
        byte[] pixels = new byte[TextureSize * TextureSize * 4];
        // i runs on across rows, four bytes per pixel.
        for (int y = 0, i = 0; y < TextureSize; y++)
            for (int x = 0; x < TextureSize; x++, i += 4)
                (pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]) = colorAt(x, y);
        var texture = new Texture(TextureSize, TextureSize) { Name = name, Wrap = WrapMode.Clamp };
        texture.SetPixels(pixels);
        return texture;
    }
}
