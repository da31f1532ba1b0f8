/*
 * Builds a UI with fonts and an atlas made in memory, on which rich labels can be shown, read back
 * and touched. The constructor first clears static state of the toolkit, then hooks its own fonts
 * and atlas into ResCommon, and only then creates the panel. Show makes a label and runs two
 * frames; Lines turns the widgets found by Pieces into text, taking those with the same top edge
 * as one line. Press and Release send touches to a piece. Because the state is static, two walls
 * must not be in use at once, and Dispose has to run.
 */
using Client.Core;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>
/// A 1280 x 720 UI for rich labels. At size 20 each letter advances 10; "ž" and "燈" are only in the dynamic font. The atlas "faces" has
/// sprites of 20 x 20.
/// </summary>
sealed class ChatWall : IDisposable
{
    const string letters = "abcdefghijklmnopqrstuvwxyz .,!<>/中文";
    /// <summary>
    /// Read when the statics of the class are set up, so a machine that uses this class needs the
    /// file at this path.
    /// </summary>
    static readonly byte[] fontFile = File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc");
    static readonly Dictionary<string, byte[]> fonts = [];

    public Scripts Scripts { get; } = new();
    public Stage Stage => Scripts.Host.Stage;
    public GameObject Panel { get; }
    /// <summary>Handles atlas requests. It runs the callback at once unless a test replaces it.</summary>
    public Action<voidDelegate> AtlasesAsked { get; set; } = static come => come();

    public ChatWall()
    {
        GameLayers.SetNames();
        // What an earlier test left is dropped before ResCommon.instance is read below, since the
        // hooks are put on that object.
        ResCommon.mInstance = null;
        UILabel.ClearFont();
        FontCache.sStaticBitmapFont = null;
        FontCache.sStaticFont = FontCache.mDefaultFont = null;
        UIHelper.UIUseAsynDecode = false;
        var game = ResCommon.instance;
        // Fonts are matched by file name without folder or extension; for another path the hook
        // returns null.
        game.getbundleInStreamingAsset = static path =>
            Fonts.TryGetValue(Path.GetFileNameWithoutExtension(path), out byte[]? font) ? AssetBundle.Open(font, path) : null;
        var faces = MakeFaces();
        game.getAtlas = (_, name, _, _) => name == "faces" ? faces : null;
        // The property is read at the time of the request, so a test can replace the handler after
        // construction and hold answers back.
        game.getAtlases = (_, come) => AtlasesAsked(come!);
        Panel = PentoTools.CreateUI(false).GameObject;
        // With a height of 720 on a stage 720 pixels high, one UI unit is one pixel.
        Panel.Get<UIRoot>()!.manualHeight = 720;
        Stage.Step(2);
    }

    static UIAtlas MakeFaces()
    {
        var faces = new GameObject("faces").Add<UIAtlas>();
        faces.spriteMaterial = new Material(ResCommon.instance.findShader!("Unlit/Transparent Colored")) { MainTexture = new Texture(64, 64) };
        faces.spriteList = [.. ((string[])["smile", "wink"]).Select(static (name, i) => new UISpriteData { name = name, x = i * 20, width = 20, height = 19 })];
        return faces;
    }

    static Dictionary<string, byte[]> Fonts
    {
        get
        {
            // Both bundles are built at the first request and kept as bytes for later walls; each
            // request opens a new bundle from them.
            if (fonts.Count == 0) (fonts["semibold_sdf"], fonts["semibold"]) = (Bundle(Letters()), Bundle(DynamicFont()));
            return fonts;
        }
    }

    /// <summary>The assets of the font whose letters advance 10.</summary>
    public static EngineObject[] Letters()
    {
        var template = GameObject.NewTemplate("semibold_sdf");
        var font = template.Add<UIFont>();
        font.bmFont.charSize = 20;
        (font.bmFont.texWidth, font.bmFont.texHeight) = (64, 64);
        foreach (char letter in letters)
        {
            var glyph = font.bmFont.GetGlyph(letter, createIfMissing: true)!;
            glyph.width = 8;
            glyph.height = 20;
            glyph.advance = 10;
        }
        font.material = new Material(Shader.Find("Sprite")) { Name = "letters" };
        // The template has to come first, because Bundle names the bundle after its first asset.
        return [template, font.material];
    }

    public static Font DynamicFont() => new("semibold", fontFile);

    static byte[] Bundle(params EngineObject[] assets)
    {
        var writer = new BundleWriter(assets[0].Name);
        foreach (var asset in assets) writer.Add(asset.Name, asset);
        return writer.ToArray();
    }

    /// <summary>Shows a label with text of size 20 and its upper left corner at 0.</summary>
    public UIRichlabel Show(string text, int width = 100)
    {
        var label = UIRichlabel.Create(Panel, $"<font size='20'>{text}</font>", width, 100);
        label.pivot = UIWidget.Pivot.TopLeft;
        label.Transform.LocalPosition = default;
        label.align = UIHAlign.UIAlign_AtLeft;
        Stage.Step(2);
        return label;
    }

    public static List<UIWidget> Pieces(UIRichlabel label)
    {
        // The search also returns the label itself and widgets that are not running; neither is a
        // piece of the text on show.
        var pieces = label.GameObject.GetAllInChildren<UIWidget>();
        pieces.RemoveAll(piece => piece == label || !piece.Running);
        return pieces;
    }

    /// <summary>The lines from top to bottom, separated by "|", with sprites by name.</summary>
    public static string Lines(UIRichlabel label) => string.Join('|', Pieces(label)
        .GroupBy(static piece => piece.Transform.LocalPosition.Y + piece.height / 2f).OrderByDescending(static line => line.Key)
        .Select(static line => string.Concat(line.OrderBy(static piece => piece.Transform.LocalPosition.X)
            .Select(static piece => piece is UILabel words ? words.text : $"({((UISprite)piece).spriteName})"))));

    public void Tap(UIWidget piece, double hold = 0.2)
    {
        Press(piece, hold);
        Release();
    }

    public void Press(UIWidget piece, double hold = 0.2)
    {
        // World coordinates run from -1 to 1 over the height of 720, so one unit is 360 pixels
        // from the centre at (640, 360). A piece at (0.5, 0.25) is touched at (820, 450).
        var at = piece.worldCenter * 360;
        Stage.Window.TouchDown(at.X + 640, at.Y + 360);
        // The hold is spread over four frames, 0.05 seconds each for the default of 0.2, and the
        // finger is still down on return.
        Stage.Step(4, hold / 4);
    }

    public void Release()
    {
        Stage.Window.TouchUp();
        Stage.Step();
    }

    public void Dispose()
    {
        UILabel.ClearFont();
        Scripts.Dispose();
        ResCommon.mInstance = null;
        // The constructor turned this static flag off, and it would stay off for tests that run
        // later.
        UIHelper.UIUseAsynDecode = true;
    }
}
