using System.Numerics;
using Client.Core;
using EbonEngine;

namespace Client.Toolkit;

// Wrapping, shrinking and resizing.
public partial class UILabel
{
    const int unlimited = PentoText.Unlimited, sizeStep = 2;

    bool mShouldBeProcessed = true;
    string mProcessedText = "";
    Vector2 mCalculatedSize;
    /// <summary>The scale at which the text is drawn so that it fits.</summary>
    float mScale = 1, mDensity = 1;
    /// <summary>The size that the font was asked for. Bitmap and SDF fonts have one size and are scaled from it.</summary>
    int mPrintedSize, mLastWidth, mLastHeight;
    int mLayoutVersion;
    /// <summary>It had no font yet when its text was first laid out, unlike a label that a script creates.</summary>
    bool isNewFromLayout;

    internal bool isValid => mFont != null || mTrueTypeFont != null;
    /// <summary>The text keeps its sharpness when it shrinks: it is rasterised at each size.</summary>
    internal bool keepCrisp => trueTypeFont != null && keepCrispWhenShrunk == Crispness.Always;
    public int defaultFontSize => trueTypeFont != null ? mFontSize : mFont != null ? mFont.defaultSize : 16;

    /// <summary>
    /// The text as it is printed, with its codes in square brackets. Where a line wraps, a line feed replaces the space. A text with a Chinese
    /// character wraps after any character, without a line feed unless <see cref="keepCharactorLine"/> is set. Indices count characters, while
    /// Lua's "find" counts bytes.
    /// </summary>
    public string processedText
    {
        get
        {
            Process();
            return mProcessedText;
        }
    }

    /// <summary>The width and height of the printed text.</summary>
    public Vector2 printedSize
    {
        get
        {
            Process();
            return mCalculatedSize;
        }
    }

    /// <summary>Changes when the text is laid out again.</summary>
    internal int layoutVersion
    {
        get
        {
            Process();
            return mLayoutVersion;
        }
    }

    public override Vector2 localSize { get { Process(); return base.localSize; } }
    public override Vector4 drawingDimensions { get { Process(); return base.drawingDimensions; } }
    public override Vector3[] localCorners { get { Process(); return base.localCorners; } }
    public override Vector3[] worldCorners { get { Process(); return base.worldCorners; } }
    public override bool isAnchoredHorizontally => base.isAnchoredHorizontally || mOverflow == Overflow.ResizeFreely;
    public override bool isAnchoredVertically => base.isAnchoredVertically || mOverflow is Overflow.ResizeFreely or Overflow.ResizeHeight;

    /// <inheritdoc cref="UIRect.GetSides"/>
    public override Vector3[] GetSides(Transform? relativeTo)
    {
        Process();
        return base.GetSides(relativeTo);
    }

    /// <summary>The factor from the font's own size to the label's.</summary>
    float FontScale => mFont != null && !mFont.isDynamic && mFont.defaultSize > 0 ? (float)mFontSize / mFont.defaultSize : 1;

    /// <summary>UI units per screen pixel for crisp text, else 1.</summary>
    float Density => keepCrisp && root is { } top ? top.pixelSizeAdjustment : 1;

    void Process()
    {
        bool isResized = mLastWidth != mWidth || mLastHeight != mHeight;
        if (mShouldBeProcessed || isResized || mDensity != Density) ProcessText();
    }

    internal void ProcessAndRequest() => ProcessText();

    /// <summary>Wraps the text, and fits text and rectangle to each other as the overflow method says.</summary>
    internal void ProcessText()
    {
        bool hasLookedForFonts = mStarted || sdfFont != null || typeFont != null;
        if (!isValid || !hasLookedForFonts)
        {
            isNewFromLayout |= !isValid;
            mShouldBeProcessed = true;
            FindFonts();
            bool isDone = !mShouldBeProcessed;   // a dynamic font processes the text when it is set
            if (isDone || !isValid) return;
        }
        mChanged = true;
        mShouldBeProcessed = false;
        mLayoutVersion++;
        mDensity = Density;
        (mLastWidth, mLastHeight) = (mWidth, mHeight);
        int size = mFontSize;
        mPrintedSize = mFont != null && !mFont.isDynamic ? mFont.defaultSize : size;
        mScale = 1;
        var layout = PrintSettings();   // would process the label again if it were not marked as processed above
        if (layout.regionWidth < 1 || layout.regionHeight < 0 || size < 1 || mPrintedSize < 1)
        {
            mProcessedText = "";
            mCalculatedSize = Vector2.Zero;
            if (size < 1) cachedTransform.LocalScale = Vector3.One;
            return;
        }

        using var scope = EnabledLabels.BeginLayout();
        LiftLimits(ref layout);
        UseSize(size);
        if (!Wrap() && mOverflow == Overflow.ShrinkContent) Shrink();
        mCalculatedSize = layout.CalculatePrintedSize(mProcessedText);
        if (layout.window is { } shown) mCalculatedSize = Vector2.Min(mCalculatedSize, shown.Size);
        TakeSize();

        bool Wrap() => layout.WrapText(mText, out mProcessedText, keepCharCount: !keepCharactorLine, wrapLineColors: false);

        // Binary search, in steps of two, for the largest font size at which the whole text fits.
        void Shrink()
        {
            var widths = layout.Measure(mText);
            int fitting = (size + 1) / sizeStep - 1, tooLarge = 0;
            while (fitting - tooLarge > 1)
            {
                int middle = (fitting + tooLarge) / 2;
                UseSize(size - middle * sizeStep);
                bool fits = keepCrisp ? Wrap() : layout.Fits(mText, widths);
                if (fits) fitting = middle;
                else tooLarge = middle;
            }
            UseSize(size - fitting * sizeStep);
            Wrap();
        }

        void UseSize(int now)
        {
            if (keepCrisp) layout.fontSize = mPrintedSize = now;
            else
            {
                mScale = (float)now / size;
                layout.fontScale = mScale * FontScale;
            }
        }
    }

    /// <summary>A label that takes the size of its text does not limit it.</summary>
    void LiftLimits(ref PentoText layout)
    {
        if (mOverflow == Overflow.ResizeFreely) layout.regionWidth = unlimited;
        if (mOverflow is Overflow.ResizeFreely or Overflow.ResizeHeight) layout.regionHeight = unlimited;
    }

    /// <summary>Resizes the label to its text if the overflow method says so.</summary>
    void TakeSize()
    {
        var printed = mCalculatedSize;
        var region = new Vector2(mDrawRegion.Z - mDrawRegion.X, mDrawRegion.W - mDrawRegion.Y);
        if (mOverflow == Overflow.ResizeFreely)
        {
            mWidth = Even(Math.Max(minWidth, (int)MathF.Ceiling(printed.X / OrWhole(region.X))));
            mHeight = Even(Math.Max(minHeight, (int)MathF.Ceiling(printed.Y / OrWhole(region.Y))));
        }
        else if (mOverflow == Overflow.ResizeHeight) mHeight = Even(Math.Max(minHeight, (int)MathF.Round(printed.Y / OrWhole(region.Y))));
        (mLastWidth, mLastHeight) = (mWidth, mHeight);

        static float OrWhole(float part) => part == 0 ? 1 : part;
    }

    PentoText LayoutSettings()
    {
        Process();
        // A dynamic font can come inside a font object.
        var font = mFont.OrNull();
        var dynamicFont = font is null ? mTrueTypeFont.OrNull() : font.dynamicFont.OrNull();
        return new()
        {
            bitmapFont = dynamicFont is null ? font?.Final : null,
            dynamicFont = dynamicFont,
            fontSize = mPrintedSize,
            fontScale = mScale * FontScale,
            pixelDensity = mDensity,
            fontStyle = mFontStyle,
            alignment = mAlignment != PentoText.Alignment.Automatic ? mAlignment : pivotOffset.X switch
            {
                0 => PentoText.Alignment.Left,
                1 => PentoText.Alignment.Right,
                _ => PentoText.Alignment.Center,
            },
            rectWidth = mWidth,
            rectHeight = mHeight,
            regionWidth = (int)MathF.Round(mWidth * (mDrawRegion.Z - mDrawRegion.X)),
            regionHeight = (int)MathF.Round(mHeight * (mDrawRegion.W - mDrawRegion.Y)),
            maxLines = mMaxLineCount,
            spacingX = effectiveSpacingX,
            spacingY = effectiveSpacingY,
            encoding = mEncoding,
            symbolStyle = mSymbols,
            premultiply = mPremultiply,
            gradient = mApplyGradient && (mFont == null || !mFont.packedFontShader),
            gradientTop = mGradientTop,
            gradientBottom = mGradientBottom,
            boldUseShader = true,
            lblFontSize = mFontSize,
            effectStyle = mEffectStyle,
            effectColor = mEffectStyle == Effect.None ? UILabelSDFExt.Default_OutlineColor : mEffectColor,
        };
    }

    /// <summary>Has a dynamic font rasterise the label's text. Older scripts call it before they wrap or measure, which needs no preparation.</summary>
    public void UpdatePentoText() => LayoutSettings().Prepare(mText);

    /// <summary>Breaks a text into lines as this label would. False when <see cref="maxLineCount"/> cuts some of it off.</summary>
    public bool Wrap(string text, out string final) => Wrap(text, out final, unlimited);

    /// <summary>Breaks a text into lines as this label would. False when it does not fit.</summary>
    /// <param name="height">Units, in place of the label's own height.</param>
    public bool Wrap(string text, out string final, int height)
    {
        using var scope = EnabledLabels.BeginLayout();
        var layout = LayoutSettings() with { rectHeight = height, regionHeight = height };
        return layout.WrapText(text, out final, wrapLineColors: false);
    }

    /// <summary>Wraps a paragraph into any number of lines. Its markup does not affect the text that follows it.</summary>
    internal string[] LinesOf(string text)
    {
        using var scope = EnabledLabels.BeginLayout();
        var layout = LayoutSettings() with { rectHeight = unlimited, regionHeight = unlimited, maxLines = 0 };
        layout.WrapText(mEncoding ? PentoText.CloseMarkup(text) : text, out string wrapped, wrapLineColors: true);
        return wrapped.Split('\n');
    }

    /// <summary>The start index of the longest suffix that fits on one line of this label. Markup counts as text.</summary>
    public int CalculateOffsetToFit(string text)
    {
        using var scope = EnabledLabels.BeginLayout();
        var layout = LayoutSettings() with { encoding = false, symbolStyle = PentoText.SymbolStyle.None };
        return layout.CalculateOffsetToFit(text);
    }

    /// <summary>
    /// Snaps the label to whole pixels. With ShrinkContent or ClampContent it also grows until its text needs no wrapping. To make it
    /// smaller too, call <see cref="AssumeNaturalSize"/>.
    /// </summary>
    public override void MakePixelPerfect()
    {
        if (!isValid)
        {
            base.MakePixelPerfect();
            return;
        }
        var place = cachedTransform.LocalPosition;
        cachedTransform.LocalPosition = new(MathF.Round(place.X), MathF.Round(place.Y), MathF.Round(place.Z));
        cachedTransform.LocalScale = Vector3.One;
        if (mOverflow == Overflow.ResizeFreely)
        {
            AssumeNaturalSize();
            return;
        }
        var size = NaturalSize(keepWidth: mOverflow == Overflow.ResizeHeight);
        (width, height) = (Math.Max(size.Width, mWidth), Math.Max(size.Height, mHeight));
        MarkAsChanged();
    }

    /// <summary>Makes the label as large as its text, which then only breaks where it has line breaks.</summary>
    public void AssumeNaturalSize()
    {
        if (!isValid) return;
        (mWidth, mHeight) = NaturalSize(keepWidth: false);
        MarkAsChanged();
    }

    /// <summary>The size of the text in an unlimited rectangle.</summary>
    (int Width, int Height) NaturalSize(bool keepWidth)
    {
        const int roomy = 100000;
        var before = (mWidth, mHeight);
        var overflow = mOverflow;
        mOverflow = Overflow.ShrinkContent;
        (mWidth, mHeight) = (keepWidth ? mWidth : roomy, roomy);
        ProcessText();
        (mWidth, mHeight) = before;
        mOverflow = overflow;
        return (Even(mCalculatedSize.X), Even(mCalculatedSize.Y));
    }
}
