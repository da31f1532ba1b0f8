using EbonEngine;

namespace Client.Toolkit;

// Creation, enabling and legacy settings, and the callbacks through which other controls set the text.
public partial class UILabel
{
    // Legacy fields that the overflow method replaces
    [Stored] bool mShrinkToFit, mMultiline = true;
    [Stored] int mMaxLineWidth, mMaxLineHeight;
    [Stored] float mLineWidth;

    /// <summary>
    /// When the label starts, it stays hidden until the widgets that appear with it are loaded. A window that waits for them itself clears this.
    /// </summary>
    public bool dirty = true;

    protected override void OnInit()
    {
        base.OnInit();
        EnabledLabels.Add(this);
        SetActiveFont(trueTypeFont);
        onDrawCallChanged -= SetEffectProperties;
        onDrawCallChanged += SetEffectProperties;
    }

    protected override void OnEnabled()
    {
        matDirty = true;
        base.OnEnabled();
    }

    protected override void OnDisabled()
    {
        dirty = true;
        SetActiveFont(null);
        EnabledLabels.Remove(this);
        base.OnDisabled();
    }

    protected override void OnStart()
    {
        base.OnStart();
        FindFonts();
        TakeLegacyLimits();
        mPremultiply = material.IsPremultiplied();
        ProcessText();
        if (dirty) ResCommon.instance.pushLabelIntoCreateContentList?.Invoke(this);
        dirty = false;
    }

    void TakeLegacyLimits()
    {
        if (mLineWidth > 0)
        {
            mMaxLineWidth = (int)MathF.Round(mLineWidth);
            mLineWidth = 0;
        }
        if (!mMultiline)
        {
            mMaxLineCount = 1;
            mMultiline = true;
        }
    }

    protected override void UpgradeFromOld()
    {
        TakeLegacyLimits();
        if (mMaxLineWidth != 0)
        {
            mWidth = mMaxLineWidth;
            mOverflow = mMaxLineCount > 0 ? Overflow.ResizeHeight : Overflow.ShrinkContent;
        }
        else mOverflow = Overflow.ResizeFreely;
        if (mMaxLineHeight != 0) mHeight = mMaxLineHeight;
        if (mShrinkToFit) mOverflow = Overflow.ShrinkContent;
        if (mFont != null) mFontSize = mFont.defaultSize;
        mMaxLineWidth = mMaxLineHeight = 0;
        mShrinkToFit = false;
        PentoTools.UpdateWidgetCollider(GameObject, true);
    }

    protected override void OnAnchor()
    {
        if (mOverflow == Overflow.ResizeHeight && topAnchor.target != null && bottomAnchor.target != null
            || mOverflow == Overflow.ResizeFreely && isFullyAnchored)
            mOverflow = Overflow.ShrinkContent;
        base.OnAnchor();
    }

    /// <summary>
    /// An empty label in the default font, at depth 0. It grows with its text: for lines of a given width, first set
    /// <see cref="overflowMethod"/> to 3, and then the width.
    /// </summary>
    public static new UILabel Create(GameObject parent)
    {
        var target = new GameObject("Label", parent.Transform) { Layer = parent.Layer };
        var label = target.Add<UILabel>();
        label.FontName = DefaultFontName;
        label.pivot = Pivot.Center;
        label.fontStyle = FontStyle.Normal;
        label.applyGradient = false;
        label.overflowMethod = Overflow.ResizeFreely;
        return label;
    }

    /// <inheritdoc cref="Create(GameObject, string, int, string)"/>
    public static UILabel Create(GameObject parent, string text, int size) => Create(parent, text, size, null);

    /// <summary>
    /// A label above the parent's other widgets. It grows with its text: for lines of a given width, first set <see cref="overflowMethod"/> to
    /// 3, and then the width.
    /// </summary>
    /// <param name="size">The font size, in UI units.</param>
    /// <param name="fontName">As <see cref="FontName"/>; null for the default font.</param>
    public static UILabel Create(GameObject parent, string text, int size, string? fontName)
    {
        var label = TakeOrMake(parent);
        label.Transform.LocalScale = System.Numerics.Vector3.One;
        if (fontName is not null) label.FontName = fontName;
        label.mFontSize = size;
        label.text = text;
        label.depth = PentoTools.CalculateNextDepth(parent);
        return label;
    }

    /// <summary>The same, but defers the layout until the label is drawn.</summary>
    internal static UILabel CreateSilence(GameObject parent, string text, int size, string fontName)
    {
        var label = TakeOrMake(parent);
        label.mFontSize = size;
        label.mText = text;
        label.mShouldBeProcessed = true;
        label.FontName = fontName;
        label.AutoChangeFont(false);
        label.depth = PentoTools.CalculateNextDepth(parent);
        return label;
    }

    internal void SilenceSetText(string text)
    {
        mText = text;
        mShouldBeProcessed = true;
        AutoChangeFont(false);
    }

    static UILabel TakeOrMake(GameObject parent)
    {
        if (ResCommon.instance.getLabelFromPool?.Invoke() is not { } label) return Create(parent);
        label.Transform.SetParent(parent.Transform, keepWorld: false);
        label.Transform.LocalPosition = System.Numerics.Vector3.Zero;
        label.GameObject.Layer = parent.Layer;
        label.Name = "Label";
        return label;
    }

    /// <summary>Shows the value of <see cref="UIProgressBar.current"/> with two decimals. A script sets that before the call.</summary>
    public void SetCurrentProgress()
    {
        if (UIProgressBar.current is { } bar) text = bar.value.ToString("F", System.Globalization.CultureInfo.InvariantCulture);
    }

    /// <summary>Shows the value of <see cref="UIProgressBar.current"/> in percent. A script sets that before the call.</summary>
    public void SetCurrentPercent()
    {
        if (UIProgressBar.current is { } bar) text = $"{MathF.Round(bar.value * 100)}%";
    }

    /// <summary>Shows the selected item of the popup list that is open or whose change callback is running.</summary>
    public void SetCurrentSelection()
    {
        if (UIPopupList.current is { value: { } chosen } list) text = list.isLocalized ? Localization.Get(chosen) ?? chosen : chosen;
    }
}
