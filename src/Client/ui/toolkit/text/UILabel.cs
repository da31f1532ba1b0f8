using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Draws text. A setting that changes here wraps the text again into the label's rectangle (<see cref="ProcessText()"/>);
/// <see cref="PentoText"/> prints the result when the panel asks for the label's geometry.
/// </summary>
public partial class UILabel : UIWidget
{
    public enum Effect { None, Shadow, Outline, Outline8, Outline16, Outline32, OutlineAndShadow }
    public enum Overflow { ShrinkContent, ClampContent, ResizeFreely, ResizeHeight }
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
    [Stored] public Vector2 mEffectDistance = Vector2.One;
    [Stored] public float mEffectOutlineDilate = 0.5f, mEffectUnderlayDilate = 1;
    [Stored] bool mApplyGradient;
    [Stored] Color mGradientTop = Color.White, mGradientBottom = new(0.7f, 0.7f, 0.7f);
    [Stored] bool mUseShaderBold;
    bool blink;

    internal override WidgetType widgetType => WidgetType.Label;

    public string text
    {
        get => mText;
        set
        {
            if (string.IsNullOrEmpty(value) ? mText.Length == 0 : mText == value) return;
            mText = value ?? "";
            if (mText.Length > 0)
            {
                AutoChangeFont(false);
                matDirty = true;
            }
            MarkAsChanged();
            ProcessText();
            if (autoResizeBoxCollider) ResizeCollider();
        }
    }

    public int fontSize
    {
        get => mFontSize;
        set
        {
            int size = Math.Clamp(value, 0, largestFontSize);
            if (mFontSize == size) return;
            mFontSize = size;
            matDirty = true;
            AutoChangeFont(false);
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

    public int spacingX { get => mSpacingX; set { if (Set(ref mSpacingX, value)) MarkAsChanged(); } }
    public int spacingY { get => mSpacingY; set { if (Set(ref mSpacingY, value)) MarkAsChanged(); } }
    public float floatSpacingX { get => mFloatSpacingX; set { if (SetNumber(ref mFloatSpacingX, value)) MarkAsChanged(); } }
    public float floatSpacingY { get => mFloatSpacingY; set { if (SetNumber(ref mFloatSpacingY, value)) MarkAsChanged(); } }
    public bool useFloatSpacing { get => mUseFloatSpacing; set { if (Set(ref mUseFloatSpacing, value)) MarkForProcessing(); } }
    public float effectiveSpacingX => mUseFloatSpacing ? mFloatSpacingX : mSpacingX;
    public float effectiveSpacingY => mUseFloatSpacing ? mFloatSpacingY : mSpacingY;

    /// <summary>Enables markup in square brackets.</summary>
    public bool supportEncoding { get => mEncoding; set { if (Set(ref mEncoding, value)) MarkForProcessing(); } }
    public PentoText.SymbolStyle symbolStyle { get => mSymbols; set { if (Set(ref mSymbols, value)) MarkForProcessing(); } }

    public Overflow overflowMethod
    {
        get => mOverflow;
        set
        {
            if (!Set(ref mOverflow, value)) return;
            matDirty = true;
            MarkForProcessing();
        }
    }

    internal bool shrinkToFit
    {
        get => mOverflow == Overflow.ShrinkContent;
        set { if (value) overflowMethod = Overflow.ShrinkContent; }
    }

    /// <summary>0 for no limit.</summary>
    public int maxLineCount
    {
        get => mMaxLineCount;
        set
        {
            if (!Set(ref mMaxLineCount, Math.Max(0, value))) return;
            MarkForProcessing();
            if (mOverflow == Overflow.ShrinkContent) MakePixelPerfect();
        }
    }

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
            matDirty = true;
            MarkForProcessing();
            RebindPanel();
            MarkAsChanged();
        }
    }

    public Color effectColor { get => mEffectColor; set { if (Set(ref mEffectColor, value)) ChangeEffect(); } }
    public float effectOutlineDilate { get => mEffectOutlineDilate; set { if (SetNumber(ref mEffectOutlineDilate, value)) ChangeEffect(); } }
    public float effectUnderlayDilate { get => mEffectUnderlayDilate; set { if (SetNumber(ref mEffectUnderlayDilate, value)) ChangeEffect(); } }

    /// <summary>The shadow's offset to the right and down, and the offset of the copies that form an outline.</summary>
    public Vector2 effectDistance
    {
        get => mEffectDistance;
        set
        {
            if (!Set(ref mEffectDistance, value)) return;
            matDirty = true;
            MarkForProcessing();
        }
    }

    public bool applyGradient { get => mApplyGradient; set { if (Set(ref mApplyGradient, value)) MarkAsChanged(); } }
    public Color gradientTop { get => mGradientTop; set { if (Set(ref mGradientTop, value) && mApplyGradient) MarkAsChanged(); } }
    public Color gradientBottom { get => mGradientBottom; set { if (Set(ref mGradientBottom, value) && mApplyGradient) MarkAsChanged(); } }

    internal bool useShaderBold
    {
        get => mUseShaderBold;
        set
        {
            if (!Set(ref mUseShaderBold, value)) return;
            matDirty = true;
            MarkAsChanged();
        }
    }

    /// <summary>The label's colour is added to that of colour codes and bitmap glyphs instead of multiplying it.</summary>
    public bool Blink
    {
        get => blink;
        set
        {
            if (!Set(ref blink, value)) return;
            MarkForPrinting();
            RebindPanel();
        }
    }

    internal int lineWidth { get => width; set => width = value; }
    internal int lineHeight { get => height; set => height = value; }

    /// <summary>An estimate of the quads per character; <see cref="Copies"/> has the actual number.</summary>
    public int quadsPerCharacter => mEffectStyle switch { Effect.Shadow => 2, Effect.Outline => 5, _ => 1 };

    /// <summary>The text is wrapped again before it is drawn next.</summary>
    void MarkForProcessing() => mChanged = mShouldBeProcessed = fillGeometry = true;

    void ChangeEffect()
    {
        matDirty = true;
        if (mEffectStyle != Effect.None) MarkForProcessing();
    }

    public override void MarkAsChanged()
    {
        MarkForProcessing();
        base.MarkAsChanged();
    }

    /// <summary>Prints the text again without wrapping it again.</summary>
    internal void MarkForPrinting() => base.MarkAsChanged();

    public void MarkMatDirty()
    {
        matDirty = true;
        MarkAsChanged();
    }

    static bool Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return false;
        field = value;
        return true;
    }

    static bool SetNumber(ref float field, float value)
    {
        if (MathF.Abs(field - value) < 0.0001f) return false;
        field = value;
        return true;
    }
}
