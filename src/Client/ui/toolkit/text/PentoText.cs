using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// How a text looks and the space it has, with the operations that measure, wrap and print a text accordingly. Begin with a new one, which
/// has the defaults. Positions are measured from the upper left of the first line, y up, so text lies below 0.
/// All texts share the buffers for measuring and wrapping. Callers therefore use it inside <see cref="EnabledLabels.BeginLayout"/>: a font that
/// rebuilds its texture then makes the other labels print after the operation, not in the middle of it.
/// </summary>
public partial struct PentoText
{
    public enum Alignment { Automatic, Left, Center, Right, Justified }
    /// <summary>Whether a bitmap font draws its symbols as sprites, and whether these take the text's colour.</summary>
    public enum SymbolStyle { None, Normal, Colored }

    public const int Unlimited = 1000000;

    /// <summary>Defines a dynamic font's baseline: this character is centred in its line.</summary>
    public static char standardChar = ')';
    public static string standardString = ")_-";

    /// <summary>A bitmap or SDF font; it comes before the dynamic one.</summary>
    public UIFont? bitmapFont;
    public Font? dynamicFont;
    public int fontSize = 16;
    public float fontScale = 1;
    /// <summary>UI units per pixel of a dynamic font's glyphs.</summary>
    public float pixelDensity = 1;
    public FontStyle fontStyle;
    public Alignment alignment = Alignment.Left;
    public Color tint = Color.White;
    /// <summary>The tint is added to the colours of codes instead of multiplying them.</summary>
    internal bool addsTint;
    /// <summary>The rectangle in which lines are aligned, and the region into which they are wrapped.</summary>
    public int rectWidth = Unlimited, rectHeight = Unlimited, regionWidth = Unlimited, regionHeight = Unlimited;
    /// <summary>0 for no limit.</summary>
    public int maxLines;
    /// <summary>The part of the text that is printed: a text field scrolls. Null for all of it.</summary>
    internal Rect? window;
    /// <summary>Where a line breaks between two characters, the caret between them stands at its end and not on the next line.</summary>
    internal bool caretEndsLine;
    /// <summary>Bold is drawn by the shader instead of by four copies.</summary>
    public bool boldUseShader;
    public bool gradient, encoding, premultiply;
    public Color gradientBottom = Color.White, gradientTop = Color.White;
    public float spacingX, spacingY;
    public SymbolStyle symbolStyle;

    // For the SDF shader
    public Material? curSDFMat;
    /// <summary>The label's font size, whatever size its font has.</summary>
    public float lblFontSize = 16;
    public UILabel.Effect effectStyle;
    public Color effectColor = UILabelSDFExt.Default_OutlineColor;
    /// <summary>The underlay's offset (x, y) and weight, and the outline's thickness.</summary>
    public Vector4 effectArgs = new(0, 1, 1, 0);

    public PentoText() { }

    /// <summary>The size at which a dynamic font rasterises.</summary>
    public readonly int finalSize => (int)MathF.Round(fontSize / pixelDensity);
    public readonly float finalSpacingX => spacingX * fontScale;
    public readonly float finalLineHeight => (fontSize + spacingY) * fontScale;
    public readonly bool useSymbols => encoding && symbolStyle != SymbolStyle.None && bitmapFont != null && bitmapFont.hasSymbols;
    readonly bool IsSdf => bitmapFont != null && bitmapFont.isUsingSDF;

    /// <summary>A character that ends exactly at the edge is inside, however its place was rounded.</summary>
    internal const float WindowMargin = 0.6f;

    /// <summary>Whether a character of this width is printed.</summary>
    /// <param name="top">The top of its line.</param>
    internal readonly bool IsInWindow(float x, float top, float width = 0) => window is not { } shown
        || x >= shown.X - WindowMargin && x + width + MathF.Min(0, finalSpacingX) <= shown.Right + WindowMargin
        && top <= shown.Top + WindowMargin && top - finalLineHeight >= shown.Y - WindowMargin;

    static UICamera? _uiCamera;
    static int soughtInFrame = -1;

    /// <summary>The UI's event camera. While there is none, it is searched for at most once per frame.</summary>
    public static UICamera? uiCamera
    {
        get
        {
            if (_uiCamera == null && soughtInFrame != Time.Frame)
            {
                soughtInFrame = Time.Frame;
                _uiCamera = GameObject.Find("UI Root").OrNull()?.Transform.Find("Camera").OrNull()?.Get<UICamera>();
            }
            return _uiCamera.OrNull();
        }
    }

    public readonly void Print(string text, BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols) =>
        Print(text, verts, uvs, cols, null, null, null);

    /// <summary>Adds a quad for each visible character. True when markup has changed the alpha of some of them.</summary>
    public readonly bool Print(string text, BetterListVector3 verts, BetterListVector2 uvs, BetterListColor32 cols,
        BetterListVector2? uv2s, BetterListVector4? uv3s, BetterListVector3? normals)
    {
        if (string.IsNullOrEmpty(text)) return false;
        var printer = new TextPrinter(in this, verts, uvs, cols, uv2s, uv3s, normals);
        printer.Print(text);
        return printer.HasAlphaCode;
    }

    /// <summary>Rasterises a dynamic font's characters, which may rebuild its texture.</summary>
    public readonly void Prepare(string text) => dynamicFont.OrNull()?.RequestCharacters(text, finalSize, fontStyle);

    /// <summary>The distance from the top of the line to a dynamic font's baseline.</summary>
    internal readonly float FindBaseline()
    {
        if (dynamicFont == null) return 0;
        Prepare(standardString);   // its dashes underline text and strike it out
        return MathF.Round(finalSize * (0.5f + (dynamicFont.Middle(standardChar) ?? dynamicFont.Middle('A') ?? -0.5f)));
    }
}
