/*
 * Lays out sample text to compare label rendering. Labels calls OfferFonts first, which builds
 * font bundles in memory and installs the hook that serves them, and then creates labels with Put
 * while moving x and y across the page. Put chooses between the default font and the dynamic-only
 * one. Other scenes use Put and OfferFonts in the same order.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Pictures;

partial class Gallery
{
    /// <summary>
    /// The file must exist on the machine, or OfferFonts throws. The second constant serves as
    /// bundle key, font name and label FontName at once, so these stay equal.
    /// </summary>
    const string fontFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc", dynamicOnly = "pixels";

    /// <summary>The same text in an SDF font and in a dynamic font, at several sizes and with every effect.</summary>
    static void Labels()
    {
        const string words = "灯渡 Lantern 龍鬱 Ag";
        // The SDF font is built from these characters plus printable ASCII. Add a character here
        // when a label below starts to use it.
        OfferFonts(words + "左中右的对齐文字会换行，长的也不怕。缩小放得下彩色粗体斜体下划线删除线上标");
        var panel = PentoTools.CreateUI(false).GameObject;
        // The coordinates below are laid out for a height of 720 units around the centre.
        panel.Get<UIRoot>()!.manualHeight = 720;
        var camera = panel.Transform.Find("Camera")!.Get<Camera>()!;
        camera.Clear = ClearMode.Color;
        camera.Background = new(0.93f, 0.90f, 0.83f);

        float y = 330;
        foreach (int size in (int[])[12, 16, 20, 28, 40, 64])
        {
            // Labels are anchored at mid-height, so y moves before and after each row in
            // proportion to the size. Size 12 moves it from 330 to 323, then on to 314.
            y -= MathF.Round(size * 0.6f);
            Put(panel, words, size, new(-620, y), isDynamic: false);
            Put(panel, words, size, new(20, y), isDynamic: true);
            y -= MathF.Round(size * 0.75f);
        }

        float x = -620;
        foreach (var effect in Enum.GetValues<UILabel.Effect>())
        {
            foreach (bool isDynamic in (bool[])[false, true])
            {
                // One column per effect, with the SDF label above and the dynamic one 40 units
                // below.
                var label = Put(panel, "灯渡 Ag", 26, new(x, isDynamic ? y - 40 : y), isDynamic);
                label.effectStyle = effect;
                label.effectColor = new(0.1f, 0.2f, 0.35f);
                label.color = new(1, 0.85f, 0.55f);
            }
            x += 180;
        }
        y -= 80;

        var coded = Put(panel, "[c03020]彩色[-] [b]粗体 Bold[/b] [i]斜体 Italic[/i] [u]下划线 under[/u] [s]删除线[/s] x[sup]2[/sup] H[sub]2[/sub]O",
            22, new(-620, y), false);
        var faded = Put(panel, "灯渡 Gradient", 40, new(330, y), false);
        // White leaves the tag and gradient colours untinted. Plain text would then be white as
        // well, so the next line puts a dark colour tag in front.
        faded.color = coded.color = Color.White;
        coded.text = "[2b2e40]" + coded.text;
        faded.applyGradient = true;
        faded.gradientTop = new(0.9f, 0.5f, 0.1f);
        faded.gradientBottom = new(0.5f, 0.05f, 0.2f);

        x = -620;
        foreach (var alignment in (PentoText.Alignment[])[PentoText.Alignment.Left,
            PentoText.Alignment.Center, PentoText.Alignment.Right, PentoText.Alignment.Justified])
        {
            var label = Put(panel, "左中右的对齐文字会换行，long ones too，长的也不怕。", 18, new(x, y - 70), false);
            label.overflowMethod = UILabel.Overflow.ResizeHeight;
            label.alignment = alignment;
            label.width = 190;
            x += 230;
        }
        // x is now -620 + 4 * 230 = 300, just right of the four aligned samples. The text at size
        // 40 must shrink to fit 260 by 26.
        var shrunk = Put(panel, "缩小放得下 shrinks until it fits", 40, new(x, y - 60), false);
        shrunk.overflowMethod = UILabel.Overflow.ShrinkContent;
        (shrunk.width, shrunk.height) = (260, 26);

        foreach (bool isDynamic in (bool[])[false, true])
        {
            var large = Put(panel, "灯渡 龍 Ag", 110, new(isDynamic ? 20 : -620, -260), isDynamic);
            large.effectStyle = UILabel.Effect.Outline32;
            large.effectDistance = new(3);
            large.effectColor = ink;
            large.color = clay;
        }
    }

    /// <summary>
    /// The position is the middle of the label's left edge. Callers that change the pivot
    /// afterwards set the position again.
    /// </summary>
    static UILabel Put(GameObject panel, string text, int size, Vector2 position, bool isDynamic)
    {
        var label = UILabel.Create(panel, text, size);
        label.pivot = UIWidget.Pivot.Left;
        label.color = ink;
        label.Transform.LocalPosition = new(position, 0);
        if (isDynamic) label.FontName = dynamicOnly;
        return label;
    }

    /// <summary>Provides the default font in its SDF and dynamic forms, as a game's bundles would, and a font that is dynamic only.</summary>
    static void OfferFonts(string characters)
    {
        byte[] file = File.ReadAllBytes(fontFile);
        using var face = new FontFace(file, UILabel.defaultFontPrefix);
        // Codes 32 to 126, the printable ASCII characters.
        string latin = new([.. Enumerable.Range(' ', 95).Select(static code => (char)code)]);
        var bundles = new Dictionary<string, BundleWriter>
        {
            ["semibold_sdf"] = new("semibold_sdf"), ["semibold"] = new("semibold"), [dynamicOnly] = new(dynamicOnly),
        };
        foreach (var (name, asset) in LabelFontMaker.Make(UILabel.defaultFontPrefix, face, latin + characters, 96, 12))
            bundles["semibold_sdf"].Add(name, asset);
        // Both dynamic fonts hold the raw file bytes and not the face, which is disposed when this
        // method returns.
        foreach (string name in (string[])["semibold", dynamicOnly]) bundles[name].Add(name, new Font(name, file));
        // Looks a bundle up by file name, ignoring folder and extension, and returns null for
        // unknown names. A later OfferFonts call replaces the hook, so only the latest character
        // set is served.
        ResCommon.instance.getbundleInStreamingAsset = path =>
            bundles.TryGetValue(Path.GetFileNameWithoutExtension(path), out var bundle) ? AssetBundle.Open(bundle.ToArray(), path) : null;
    }
}
