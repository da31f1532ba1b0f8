using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Lays text out. A caller sets what it needs here, measures, wraps or prints its text, and resets the fonts with
/// <see cref="ResetBitmapFont"/>; settings do not carry over between callers. Positions are measured from the upper
/// left of the first line, y up, so text lies below 0.
/// </summary>
public static partial class PentoText
{
    public enum Alignment { Automatic, Left, Center, Right, Justified }
    public enum SymbolStyle { None, Normal, Colored }

    public const int Unlimited = 1000000;

    public static UIFont? bitmapFont;
    public static Font? dynamicFont;
    public static int fontSize = 16;
    public static float fontScale = 1, pixelDensity = 1;
    public static FontStyle fontStyle;
    public static Alignment alignment = Alignment.Left;
    public static Color tint = Color.White;
    public static int rectWidth = Unlimited, rectHeight = Unlimited, regionWidth = Unlimited, regionHeight = Unlimited;
    /// <summary>0 for no limit.</summary>
    public static int maxLines;
    /// <summary>Bold is drawn by the shader instead of by four copies.</summary>
    public static bool boldUseShader;
    public static bool gradient, encoding, premultiply;
    public static Color gradientBottom = Color.White, gradientTop = Color.White;
    public static float spacingX, spacingY;
    public static SymbolStyle symbolStyle;

    // Derived from the settings above by Update
    public static int finalSize;
    public static float finalSpacingX, finalLineHeight;
    /// <summary>The distance from the top of the line to a dynamic font's baseline.</summary>
    public static float baseline;
    public static bool useSymbols;

    /// <summary>Defines a dynamic font's baseline: this character is centred in its line.</summary>
    public static char standardChar = ')';
    public static string standardString = ")_-";

    // Settings of the label that is printing
    public static float currentLabelLossyScale = 1, lblFontSize = 16;
    /// <summary>The underlay's offset (x, y) and weight, and the outline's thickness.</summary>
    public static Vector4 effectArgs;
    public static UILabel.Effect effectStyle;
    public static Color effectColor;
    public static bool isPrintingBoldChar;
    public static Material? curSDFMat;
    /// <summary>The tint is added to the colours of codes instead of multiplying them.</summary>
    internal static bool addsTint;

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

    public static void Update() => Update(true);

    /// <param name="request">Whether a dynamic font shall rasterise the characters that define its baseline.</param>
    public static void Update(bool request)
    {
        finalSize = (int)MathF.Round(fontSize / pixelDensity);
        finalSpacingX = spacingX * fontScale;
        finalLineHeight = (fontSize + spacingY) * fontScale;
        useSymbols = encoding && symbolStyle != SymbolStyle.None && bitmapFont != null && bitmapFont.hasSymbols;
        if (!request || dynamicFont == null) return;

        dynamicFont.RequestCharacters(standardString, finalSize, fontStyle);
        if (!dynamicFont.TryGetCharacter(standardChar, finalSize, fontStyle, out var metrics))
        {
            dynamicFont.RequestCharacters("A", finalSize, fontStyle);
            if (!dynamicFont.TryGetCharacter('A', finalSize, fontStyle, out metrics))
            {
                baseline = 0;
                return;
            }
        }
        baseline = MathF.Round(metrics.Top + (finalSize - metrics.Top + metrics.Bottom) * 0.5f);
    }

    /// <summary>Rasterises a dynamic font's characters, which may rebuild its texture.</summary>
    public static void Prepare(string text) => dynamicFont.OrNull()?.RequestCharacters(text, finalSize, fontStyle);

    public static void ResetBitmapFont()
    {
        bitmapFont = null;
        currentLabelLossyScale = 1;
    }
}
