using System.Numerics;
using EbonEngine;

namespace Packer;

/// <summary>
/// A colour lookup table for the post-processing shaders: 32 slices of 32 x 32 side by side, red along x, green along y
/// and blue from slice to slice. It starts neutral, or from an image, and each line below adjusts it in turn.
/// </summary>
static class LutRecipe
{
    const int Side = 32, Width = Side * Side;
    static readonly Vector3 LumaWeights = new(0.2126f, 0.7152f, 0.0722f);

    /// <summary>Raw half-float texels, or with the option "texture" an 8-bit texture for devices without half-float support.</summary>
    public static EngineObject Make(string name, SourceLine line, ArgumentReader words, BuildGraph graph, Palette palette)
    {
        var format = words.Option("texture") ? TextureFormat.Rgba32 : TextureFormat.RgbaHalf;
        var image = words.Option("from") ? words.Image(graph) : null;
        if (image is not (null or { Width: Width, Height: Side }))
            throw line.Error($"a lookup table measures {Width} x {Side}, not {image.Width} x {image.Height}");
        var steps = line.Children.Select(step => Adjustment(step, palette)).ToArray();

        byte[] texels = new byte[Width * Side * format.BytesPerPixel()];
        for (int i = 0; i < Width * Side; i++)
        {
            var color = image is null ? Neutral(i) : Rgb(TextureFormat.Rgba32.Read(image.Pixels, i));
            foreach (var step in steps) color = Vector3.Max(step(color), Vector3.Zero);
            format.Write(new Color(color.X, color.Y, color.Z), texels, i);
        }
        if (format == TextureFormat.RgbaHalf) return new TextAsset(name, texels);
        var texture = new Texture(Width, Side) { Name = name, Wrap = WrapMode.Clamp };
        texture.SetPixels(texels);
        return texture;
    }

    static Vector3 Neutral(int texel) => new Vector3(texel % Side, texel / Width, texel % Width / Side) / (Side - 1);

    static Func<Vector3, Vector3> Adjustment(SourceLine line, Palette palette)
    {
        var words = new ArgumentReader(line, palette);
        var adjust = line.Key switch
        {
            "brightness" => Tint(new(words.Number("the factor"))),
            "contrast" => Contrast(words.Number("the factor")),
            "saturation" => Saturation(words.Number("the factor")),
            "tint" => Tint(Rgb(words.Color("the colour"))),
            "shadows" => Shadows(Rgb(words.Color("the colour"))),
            _ => throw line.Error($"a lookup table has no '{line.Key}': brightness, contrast, saturation, tint, shadows"),
        };
        words.End();
        return adjust;
    }

    static Func<Vector3, Vector3> Tint(Vector3 factor) => color => color * factor;
    static Func<Vector3, Vector3> Contrast(float factor) => color => Vector3.Lerp(new(0.5f), color, factor);
    static Func<Vector3, Vector3> Saturation(float factor) => color => Vector3.Lerp(new(Vector3.Dot(color, LumaWeights)), color, factor);

    /// <summary>Black becomes this colour and white stays white.</summary>
    static Func<Vector3, Vector3> Shadows(Vector3 black) => color => black + color * (Vector3.One - black);

    static Vector3 Rgb(Color color) => new(color.R, color.G, color.B);
}
