/*
 * Builds the text scene: a flat camera, then two kinds of lettering from one font file. The large
 * words share an SDF font made up front from the characters they need; the small rows share a
 * dynamic font and are sized in pixels. Text lays everything out, WriteSmall adds font, pixel size
 * and style, and both go through Write, which creates the object and fixes its pivot.
 */
using System.Numerics;
using EbonEngine;
using static Pictures.Props;

namespace Pictures;

partial class Gallery
{
    /// <summary>The size of a pixel in world units, for the orthographic camera in a window 720 pixels high.</summary>
    const float Pixel = 1 / 72f;

    static readonly Color paper = new(0.95f, 0.92f, 0.85f), ink = new(0.17f, 0.18f, 0.25f), clay = new(0.80f, 0.36f, 0.24f), pine = new(0.18f, 0.42f, 0.42f);

    /// <summary>Small text in a dynamic font and large text in an SDF font, in the writing systems that the default font covers.</summary>
    static void Text()
    {
        AddFlatCamera(5, paper);
        byte[] file = File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
        var font = new Font("Specimen", file);
        using var face = new FontFace(file, "Specimen");
        const string title = "山高水长", subtitle = "The mountains are high, the rivers long";
        // The SDF font is made from these characters, so large text must stay within them; the
        // outlined 水 works because the title contains it.
        var large = SdfFontMaker.Make("Large specimen", face, title + subtitle, pointSize: 64, padding: 8);

        Write(title, new(-8, 2.1f), 2.6f, clay).DistanceFont = large;
        Write(subtitle, new(-7.95f, 1.45f), 0.62f, ink).DistanceFont = large;
        var outlined = Write("水", new(3.3f, -4.5f), 4.8f, paper);
        outlined.DistanceFont = large;
        // A copy takes the outline, so the font's own material keeps its settings.
        outlined.SharedMaterial = new Material(large.Material!);
        outlined.SharedMaterial.Set("_OutlineColor", pine);
        outlined.SharedMaterial.Set("_OutlineWidth", 0.25f);

        float top = 0.75f;
        foreach (int size in (int[])[12, 14, 18, 24, 32])
        {
            // Moves down by the row's own size before writing: 12 gives 12 / 72 * 1.35 = 0.225, so
            // the first row sits at 0.525 and the last at -1.125.
            top -= size * Pixel * 1.35f;
            WriteSmall(font, $"{size}  天地玄黄，宇宙洪荒。日月盈昃，辰宿列张。", new(-8, top), size, FontStyle.Normal);
        }
        WriteSmall(font, "Ελληνικά · Русский · ひらがな · Français", new(-8, -3.6f), 24, FontStyle.Normal);
        WriteSmall(font, "粗体 Bold", new(-8, -4.4f), 28, FontStyle.Bold);
        WriteSmall(font, "斜体 Italic", new(-5.4f, -4.4f), 28, FontStyle.Italic);
    }

    static void WriteSmall(Font font, string text, Vector2 corner, int size, FontStyle style)
    {
        var words = Write(text, corner, size * Pixel, ink);
        words.Font = font;
        words.PixelSize = size;
        words.Style = style;
    }

    static TextMesh Write(string text, Vector2 corner, float height, Color color)
    {
        var words = new GameObject(text).Add<TextMesh>();
        words.Transform.Position = new(corner, 0);
        words.Text = text;
        words.Height = height;
        words.Color = color;
        words.Pivot = Vector2.Zero;
        return words;
    }
}
