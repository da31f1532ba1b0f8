using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Lays text out. A caller sets what it needs here, measures, wraps or prints its text, and gives the fonts back with
/// <see cref="ResetBitmapFont"/>; what one caller has set means nothing to the next.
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
    public static int maxLines;
    /// <summary>Bold is drawn by the shader instead of by four copies.</summary>
    public static bool boldUseShader;
    public static bool gradient, encoding, premultiply;
    public static Color gradientBottom = Color.White, gradientTop = Color.White;
    public static float spacingX, spacingY;
    public static SymbolStyle symbolStyle;

    // What follows from the above, by Update
    public static int finalSize;
    public static float finalSpacingX, finalLineHeight, baseline;
    public static bool useSymbols;

    /// <summary>The characters that tell where a dynamic font's lines lie.</summary>
    public static char standardChar = ')';
    public static string standardString = ")_-";

    // Of the label that is printing
    public static float currentLabelLossyScale = 1, lblFontSize = 16;
    /// <summary>The underlay's offset and weight, and the outline's thickness.</summary>
    public static Vector4 effectArgs;
    public static UILabel.Effect effectStyle;
    public static Color effectColor;
    public static bool isPrintingBoldChar;
    public static Material? curSDFMat;

    public static void ResetBitmapFont()
    {
        bitmapFont = null;
        currentLabelLossyScale = 1;
    }
}
