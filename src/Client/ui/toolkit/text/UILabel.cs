using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Draws text. A setting that changes here wraps the text again into the label's rectangle (<see cref="ProcessText()"/>);
/// <see cref="PentoText"/> prints the result when the panel asks for the label's geometry.
/// </summary>
public partial class UILabel : UIWidget
{
    /// <summary>The outlines differ in the number of copies that a dynamic font draws. With an SDF font they look the same.</summary>
    public enum Effect { None, Shadow, Outline, Outline8, Outline16, Outline32, OutlineAndShadow }
    /// <summary>
    /// What gives way when the text does not fit the label: ShrinkContent makes the letters smaller, ClampContent cuts the text,
    /// ResizeFreely makes the label as large as the text, and ResizeHeight wraps the text and makes the label as high as that.
    /// </summary>
    public enum Overflow { ShrinkContent, ClampContent, ResizeFreely, ResizeHeight }
    /// <summary>
    /// For dynamic fonts. Always rasterises letters at the size that they have on the screen, so they keep their thin strokes when
    /// ShrinkContent or a small game window shrinks them. The others scale them down.
    /// </summary>
    public enum Crispness { Never, OnDesktop, Always }

    internal const int largestFontSize = 256;

    [Stored] public Crispness keepCrispWhenShrunk = Crispness.OnDesktop;
    /// <summary>Wrapping may insert line feeds. Otherwise they only replace spaces, and indices into the text stay valid.</summary>
    [Stored] public bool keepCharactorLine;
    [Stored] string mText = "";
    [Stored] int mFontSize = 16;
    [Stored] FontStyle mFontStyle;
    [Stored] PentoText.Alignment mAlignment;
    [Stored] bool mEncoding = true;
    [Stored] int mMaxLineCount;
    [Stored] PentoText.SymbolStyle mSymbols = PentoText.SymbolStyle.Normal;
    [Stored] Overflow mOverflow;
    [Stored] int mSpacingX, mSpacingY;
    [Stored] bool mUseFloatSpacing;
    [Stored] float mFloatSpacingX, mFloatSpacingY;

    [Stored] Effect mEffectStyle;
    [Stored] Color mEffectColor = Color.Black;
    /// <summary>Set <see cref="effectDistance"/> instead, which also draws the text again.</summary>
    [Stored] public Vector2 mEffectDistance = Vector2.One;
    /// <summary>
    /// Set <see cref="effectOutlineDilate"/> and <see cref="effectUnderlayDilate"/> instead, which also draw the text again.
    /// </summary>
    [Stored] public float mEffectOutlineDilate = 0.5f, mEffectUnderlayDilate = 1;
    [Stored] bool mApplyGradient;
    [Stored] Color mGradientTop = Color.White, mGradientBottom = new(0.7f, 0.7f, 0.7f);
    [Stored] bool mUseShaderBold;
    bool blink;

    internal override WidgetType widgetType => WidgetType.Label;

    /// <summary>May contain codes in square brackets: see "Windows" in "packages.md".</summary>
    public string text
    {
        get => mText;
        set
        {
            if (string.IsNullOrEmpty(value) ? mText.Length == 0 : mText == value) return;
            mText = value ?? "";
            AutoChangeFont(force: false);
            Invalidate(Stale.Material | Stale.Text);
            ProcessText();
            if (autoResizeBoxCollider) ResizeCollider();
        }
    }

    /// <summary>In UI units, up to 256.</summary>
    public int fontSize
    {
        get => mFontSize;
        set
        {
            int size = Math.Clamp(value, 0, largestFontSize);
            if (mFontSize == size) return;
            mFontSize = size;
            AutoChangeFont(force: false);
            Invalidate(Stale.Material | Stale.Text);
            ProcessText();
        }
    }

    public FontStyle fontStyle
    {
        get => mFontStyle;
        set { if (Set(ref mFontStyle, value)) ProcessText(); }
    }

    /// <summary>Automatic follows the pivot.</summary>
    public PentoText.Alignment alignment
    {
        get => mAlignment;
        set { if (Set(ref mAlignment, value)) ProcessText(); }
    }

    /// <summary>
    /// Units between two letters, in addition to the font's own; below 0 moves them together. With an SDF or art font they grow with the
    /// letters: an SDF font has these at size 24.
    /// </summary>
    public int spacingX { get => mSpacingX; set { if (Set(ref mSpacingX, value)) Invalidate(Stale.Text); } }
    /// <summary>
    /// Units added to the height of each line, also of the last one. With an SDF or art font they grow with the letters: an SDF font has these
    /// at size 24.
    /// </summary>
    public int spacingY { get => mSpacingY; set { if (Set(ref mSpacingY, value)) Invalidate(Stale.Text); } }
    public float floatSpacingX { get => mFloatSpacingX; set { if (SetNumber(ref mFloatSpacingX, value)) Invalidate(Stale.Text); } }
    public float floatSpacingY { get => mFloatSpacingY; set { if (SetNumber(ref mFloatSpacingY, value)) Invalidate(Stale.Text); } }
    /// <summary>
    /// Uses <see cref="floatSpacingX"/> and <see cref="floatSpacingY"/> in place of <see cref="spacingX"/> and <see cref="spacingY"/>.
    /// </summary>
    public bool useFloatSpacing { get => mUseFloatSpacing; set { if (Set(ref mUseFloatSpacing, value)) Invalidate(Stale.Text); } }
    public float effectiveSpacingX => mUseFloatSpacing ? mFloatSpacingX : mSpacingX;
    public float effectiveSpacingY => mUseFloatSpacing ? mFloatSpacingY : mSpacingY;

    /// <summary>The text may contain codes in square brackets. Turn it off for what players have typed.</summary>
    public bool supportEncoding { get => mEncoding; set { if (Set(ref mEncoding, value)) Invalidate(Stale.Text); } }
    public PentoText.SymbolStyle symbolStyle { get => mSymbols; set { if (Set(ref mSymbols, value)) Invalidate(Stale.Text); } }

    public Overflow overflowMethod
    {
        get => mOverflow;
        set { if (Set(ref mOverflow, value)) Invalidate(Stale.Material | Stale.Text); }
    }

    internal bool shrinkToFit
    {
        get => mOverflow == Overflow.ShrinkContent;
        set { if (value) overflowMethod = Overflow.ShrinkContent; }
    }

    /// <summary>
    /// 0 for no limit. A change can give a label that shrinks its text the size of that text: set the label's size afterwards.
    /// </summary>
    public int maxLineCount
    {
        get => mMaxLineCount;
        set
        {
            if (!Set(ref mMaxLineCount, Math.Max(0, value))) return;
            Invalidate(Stale.Text);
            if (mOverflow != Overflow.ShrinkContent) return;
            // A script that fills a new window or row limits the lines, not the layout's rectangle.
            if (isNewFromLayout && !mStarted) base.MakePixelPerfect();
            else MakePixelPerfect();
        }
    }

    /// <summary>False is a <see cref="maxLineCount"/> of 1, and can change the size as that does.</summary>
    public bool multiLine
    {
        get => mMaxLineCount != 1;
        set { if (multiLine != value) maxLineCount = value ? 0 : 1; }
    }

    public Effect effectStyle
    {
        get => mEffectStyle;
        set
        {
            if (!Set(ref mEffectStyle, value)) return;
            Invalidate(Stale.Material | Stale.Text);
            RebindPanel();
        }
    }

    public Color effectColor { get => mEffectColor; set { if (Set(ref mEffectColor, value)) Invalidate(Stale.Material | Stale.Print); } }
    /// <summary>The outline's thickness for OutlineAndShadow. Only for SDF fonts.</summary>
    public float effectOutlineDilate
    {
        get => mEffectOutlineDilate;
        set { if (SetNumber(ref mEffectOutlineDilate, value)) Invalidate(Stale.Material | Stale.Print); }
    }
    /// <summary>The shadow's weight. Only for SDF fonts.</summary>
    public float effectUnderlayDilate
    {
        get => mEffectUnderlayDilate;
        set { if (SetNumber(ref mEffectUnderlayDilate, value)) Invalidate(Stale.Material | Stale.Print); }
    }

    /// <summary>The shadow's offset to the right and down, in units, and the offset of the copies that form an outline.</summary>
    public Vector2 effectDistance
    {
        get => mEffectDistance;
        set { if (Set(ref mEffectDistance, value)) Invalidate(Stale.Material | Stale.Print); }
    }

    public bool applyGradient { get => mApplyGradient; set { if (Set(ref mApplyGradient, value)) Invalidate(Stale.Print); } }
    public Color gradientTop { get => mGradientTop; set { if (Set(ref mGradientTop, value) && mApplyGradient) Invalidate(Stale.Print); } }
    public Color gradientBottom { get => mGradientBottom; set { if (Set(ref mGradientBottom, value) && mApplyGradient) Invalidate(Stale.Print); } }

    /// <summary>Has no effect.</summary>
    internal bool useShaderBold
    {
        get => mUseShaderBold;
        set { if (Set(ref mUseShaderBold, value)) Invalidate(Stale.Material | Stale.Text); }
    }

    /// <summary>The label's colour is added to that of colour codes and bitmap glyphs instead of multiplying it. A clone does not blink.</summary>
    public bool Blink
    {
        get => blink;
        set { if (Set(ref blink, value)) RebindPanel(); }
    }

    internal int lineWidth { get => width; set => width = value; }
    internal int lineHeight { get => height; set => height = value; }

    /// <summary>An estimate of the quads per character; <see cref="Copies"/> has the actual number.</summary>
    public int quadsPerCharacter => mEffectStyle switch { Effect.Shadow => 2, Effect.Outline => 5, _ => 1 };

    /// <summary>What the change of a setting makes stale. Each is renewed when it is needed next.</summary>
    [Flags]
    internal enum Stale
    {
        /// <summary>The quads.</summary>
        Print = 1,
        /// <summary>The line breaks, and with them the quads.</summary>
        Text = Print | 2,
        /// <summary>The choice of the pooled material.</summary>
        Material = 4,
    }

    internal void Invalidate(Stale what)
    {
        matDirty |= what.HasFlag(Stale.Material);
        if (what.HasFlag(Stale.Text)) mShouldBeProcessed = true;
        if (what.HasFlag(Stale.Print)) base.MarkAsChanged();
    }

    public override void MarkAsChanged() => Invalidate(Stale.Text);
    /// <summary>Chooses the material and lays out the text again. The label's own settings do that themselves.</summary>
    public void MarkMatDirty() => Invalidate(Stale.Material | Stale.Text);

    static bool SetNumber(ref float field, float value)
    {
        if (MathF.Abs(field - value) < 0.0001f) return false;
        field = value;
        return true;
    }
}
