using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

/// <summary>
/// A panel for labels, and font bundles: "semibold" as an SDF font with Latin letters and a few others and as a complete dynamic font;
/// "plain" as a dynamic font and as an art font of squares; "thin" as a dynamic font only.
/// </summary>
sealed class TextWall : IDisposable
{
    static readonly byte[] fontFile = File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    static readonly Dictionary<string, byte[]> bundles = [];

    public SpriteWall Sprites { get; } = new();
    public Stage Stage => Sprites.Stage;
    public GameObject Panel => Sprites.Panel;
    /// <summary>The bundles that have been requested.</summary>
    public List<string> Opened { get; } = [];

    public TextWall()
    {
        Sprites.Game.getbundleInStreamingAsset = Open;
        UILabel.ClearFont();
        UILabel.ResetBitmapFont();
        UILabel.sStaticFont = null;
        FontCache.mDefaultFont = null;
    }

    AssetBundle? Open(string path)
    {
        string name = Path.GetFileNameWithoutExtension(path);
        Opened.Add(name);
        if (!bundles.ContainsKey(name) && Make(name) is { } made) bundles[name] = made;
        return bundles.TryGetValue(name, out byte[]? bundle) ? AssetBundle.Open(bundle, path) : null;
    }

    static byte[]? Make(string name)
    {
        var writer = new BundleWriter(name);
        if (name is "semibold" or "plain" or "thin") writer.Add(name, new Font(name, fontFile));
        else if (name == "semibold_sdf")
        {
            using var face = new FontFace(fontFile, name);
            string latin = new([.. Enumerable.Range(' ', 95).Select(static code => (char)code)]);
            foreach (var (asset, part) in LabelFontMaker.Make("semibold", face, latin + "灯渡", 32, 4)) writer.Add(asset, part);
        }
        else if (name == "plain_bitmap")
        {
            var squares = Squares();
            squares.material = null;
            writer.Add(name, squares.GameObject);
        }
        else return null;
        return writer.ToArray();
    }

    /// <summary>A label whose text begins at 0, and which is as large as its text.</summary>
    public UILabel Label(string text, int size = 24, string font = "semibold")
    {
        var label = UILabel.Create(Panel, text, size, font);
        label.pivot = UIWidget.Pivot.TopLeft;
        label.Transform.LocalPosition = Vector3.Zero;
        return label;
    }

    /// <summary>A bitmap font of squares with an advance of 10 and a line height of 20, for tests that call the layout engine directly.</summary>
    public static UIFont Squares(string characters = "abcdefghijklmnopqrstuvwxyz0123456789 中文")
    {
        var font = new GameObject("squares").Add<UIFont>();
        font.material = new Material(Shader.Find("Sprite"));
        font.bmFont.charSize = 20;
        (font.bmFont.texWidth, font.bmFont.texHeight) = (64, 64);
        foreach (char character in characters)
        {
            var glyph = font.bmFont.GetGlyph(character, createIfMissing: true)!;
            glyph.width = 8;
            glyph.height = 20;
            glyph.advance = 10;
        }
        return font;
    }

    /// <summary>Where a label's quads lie: left, bottom, right and top.</summary>
    public Vector4[] QuadsOf(UILabel label) => [.. Sprites.QuadsOf(label).Select(static quad => quad.Place)];

    public void Dispose()
    {
        UILabel.ClearFont();
        Sprites.Dispose();
    }
}
