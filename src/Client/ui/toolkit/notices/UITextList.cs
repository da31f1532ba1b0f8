using System.Numerics;
using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// A scrollable list of paragraphs in one label, for a chat or a log. With a collider on its object, the player can drag it and turn the
/// mouse wheel over it.
/// </summary>
public sealed partial class UITextList : ScriptBehaviour
{
    /// <summary>Text is aligned to the top; Chat to the bottom, where its newest line stays visible.</summary>
    public enum Style { Text, Chat }

    /// <summary>One notch of the mouse wheel is a delta of 0.1, so it scrolls three lines.</summary>
    const float LinesPerScroll = 30;

    /// <summary>
    /// Defaults to the first label on the object or below it, but is null until the list's first update. A label of UILabel.Create needs
    /// overflowMethod = 1, and then its size. Read at the start.
    /// </summary>
    [Stored] public UILabel? textLabel;
    /// <summary>Read at the start.</summary>
    [Stored] public UIProgressBar? scrollBar;
    /// <summary>Read at the start.</summary>
    [Stored] public Style style;
    /// <summary>The number of paragraphs kept; older ones are dropped.</summary>
    [Stored] public int paragraphHistory = 100;

    readonly Queue<Paragraph> mParagraphs = new();
    int mTotalLines;
    /// <summary>The label's layout settings for which the lines were wrapped. None after a text that has changed the label's font.</summary>
    (int Width, int Height, int FontSize, float SpacingX, float SpacingY) wrappedFor;
    float mScroll;

    public sealed record Paragraph(string text)
    {
        internal string[] Lines = [];
    }

    public IReadOnlyCollection<Paragraph> paragraphs => mParagraphs;
    public bool isValid => textLabel is { ambigiousFont: not null };

    public float lineHeight => textLabel == null ? 20 : textLabel.fontSize + textLabel.effectiveSpacingY;
    int VisibleLines => textLabel == null ? 0 : (int)(textLabel.height / lineHeight + 0.01f);
    /// <summary>The number of lines that do not fit.</summary>
    public int scrollHeight => Math.Max(0, mTotalLines - VisibleLines);

    /// <summary>0 shows the oldest line, 1 the newest.</summary>
    public float scrollValue
    {
        get => mScroll;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (!isValid || mScroll == value) return;
            mScroll = value;
            UpdateVisibleText();
        }
    }

    protected override void OnStart()
    {
        if (textLabel == null) textLabel = GameObject.GetInChildren<UILabel>();
        if (scrollBar != null) EventDelegate.Add(scrollBar.onChange, OnScrollBar);
        if (textLabel == null) return;
        textLabel.overflowMethod = UILabel.Overflow.ClampContent;
        var area = textLabel.Get<BoxCollider>();
        bool isOnLabel = area?.Center == textLabel.localCenter;
        textLabel.pivot = style == Style.Chat ? UIWidget.Pivot.BottomLeft : UIWidget.Pivot.TopLeft;
        if (isOnLabel) area!.Center = textLabel.localCenter;   // the new pivot has moved the object
        mScroll = style == Style.Chat ? 1 : 0;
        Rebuild();
    }

    protected override void OnUpdate() { if (isValid && LayoutOf(textLabel!) != wrappedFor) Rebuild(); }

    static (int, int, int, float, float) LayoutOf(UILabel label) =>
        (label.width, label.height, label.fontSize, label.effectiveSpacingX, label.effectiveSpacingY);

    public void Clear()
    {
        mParagraphs.Clear();
        mTotalLines = 0;
        mScroll = style == Style.Chat ? 1 : 0;
        UpdateVisibleText();
    }

    /// <summary>Adds a paragraph at the end. If the player has scrolled back, the same lines stay in view.</summary>
    public void Add(string text)
    {
        int first = FirstLine, forgotten = 0;
        bool newestInSight = mScroll >= 1 || scrollHeight == 0;
        while (mParagraphs.Count >= Math.Max(1, paragraphHistory)) forgotten += mParagraphs.Dequeue().Lines.Length;
        mTotalLines -= forgotten;
        var paragraph = new Paragraph(text);
        mParagraphs.Enqueue(paragraph);
        if (!isValid) return;
        Wrap(paragraph);

        // If the player has scrolled up, keep the same lines in view.
        if (!newestInSight && scrollHeight > 0) mScroll = Math.Clamp((float)(first - forgotten) / scrollHeight, 0, 1);
        else if (style == Style.Chat) mScroll = 1;
        UpdateVisibleText();
    }

    /// <summary>Wraps all paragraphs again, after the label has got another font. A change of its size does that by itself.</summary>
    public void Rebuild()
    {
        if (!isValid) return;
        WrapAll();
        if (wrappedFor == default) WrapAll();   // the first has changed the label's font
        // If that has changed it back, it would change for ever. The letters of the dynamic font are wider, so its lines fit in both.
        if (wrappedFor == default && textLabel!.bitmapFont == null) WrapAll();
        wrappedFor = LayoutOf(textLabel!);
    }

    void WrapAll()
    {
        wrappedFor = LayoutOf(textLabel!);
        mTotalLines = 0;
        foreach (var paragraph in mParagraphs) Wrap(paragraph);
        UpdateVisibleText();
    }

    void Wrap(Paragraph paragraph)
    {
        paragraph.Lines = textLabel!.LinesOf(paragraph.text);
        mTotalLines += paragraph.Lines.Length;
    }

    int FirstLine => (int)MathF.Round(mScroll * scrollHeight);

    /// <summary>Writes the visible lines to the label again.</summary>
    public void UpdateVisibleText()
    {
        if (!isValid) return;
        int skipped = FirstLine, left = VisibleLines;
        var shown = new System.Text.StringBuilder();
        foreach (var paragraph in mParagraphs)
            foreach (string line in paragraph.Lines)
            {
                if (skipped-- > 0) continue;
                if (left-- <= 0) break;
                if (shown.Length > 0) shown.Append('\n');
                shown.Append(line);
            }
        var font = textLabel!.ambigiousFont;
        textLabel.text = shown.ToString();
        if (textLabel.ambigiousFont != font) wrappedFor = default;   // the next update wraps the lines again
        ShowOnScrollBar();
    }

    void ShowOnScrollBar()
    {
        if (scrollBar == null) return;
        // Set the value first: changing the size also raises the bar's change event.
        scrollBar.value = mScroll;
        if (scrollBar is UIScrollBar bar) bar.barSize = mTotalLines == 0 ? 1 : 1 - (float)scrollHeight / mTotalLines;
    }

    void OnScrollBar()
    {
        if (scrollBar == null || scrollBar.value == mScroll) return;
        mScroll = scrollBar.value;
        UpdateVisibleText();
    }

    void OnScroll(float delta) => Move(-delta * LinesPerScroll);
    void OnDrag(Vector2 delta) => Move(delta.Y * UIRoot.GetPixelSizeAdjustment(GameObject) / lineHeight);

    void Move(float lines) { if (scrollHeight > 0) scrollValue = mScroll + lines / scrollHeight; }
}
