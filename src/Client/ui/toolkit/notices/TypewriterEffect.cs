using EbonEngine;

namespace Client.Toolkit;

/// <summary>
/// Reveals a label's text character by character, with the line breaks of the whole text. Add it to the label's object. It begins when it
/// is enabled, and again when the label gets another text while it types. After its end, set the text and then call
/// <see cref="ResetToBeginning"/>.
/// </summary>
[Requires<UILabel>]
public sealed partial class TypewriterEffect : ScriptBehaviour
{
    /// <summary>The one whose callbacks are running.</summary>
    public static TypewriterEffect? current;

    [Stored] public int charsPerSecond = 20;
    /// <summary>Seconds over which each character fades in.</summary>
    [Stored] public float fadeInTime;
    /// <summary>Seconds of pause after a sentence and after a line.</summary>
    [Stored] public float delayOnPeriod, delayOnNewLine;
    /// <summary>A scroll view to update as the text grows.</summary>
    [Stored] public UIScrollView? scrollView;
    /// <summary>The label has its full size from the beginning. Otherwise centred text moves while it grows.</summary>
    [Stored] public bool keepFullDimensions;
    [Stored] public List<EventDelegate> onFinished = [];

    readonly List<(int End, double Shown)> fading = [];
    UILabel? mLabel;
    /// <summary>The text to type, and the part of it that was written to the label last. Any other text in the label is a new one.</summary>
    [Stored] string given = "", written = "";
    /// <summary>The same text with its line breaks.</summary>
    string mFullText = "";
    int mCurrentOffset;
    double mNextChar;
    bool mReset = true, mActive;

    UILabel Label => mLabel ??= GameObject.Get<UILabel>()!;
    /// <summary>Whether it is still typing.</summary>
    public bool isActive => mActive;

    protected override void OnEnabled() => mReset = mActive = true;
    protected override void OnDisabled() => Finish();

    /// <summary>Restarts with the label's current text.</summary>
    public void ResetToBeginning()
    {
        Finish();
        mReset = mActive = true;
        if (Running) OnUpdate();
    }

    /// <summary>Shows the whole text at once.</summary>
    public void Finish()
    {
        if (!mActive) return;
        mActive = false;
        TakeText();
        written = Label.text = given;
        fading.Clear();
        if (scrollView != null) scrollView.UpdatePosition();
        using (CurrentScope.Enter(ref current, this)) EventDelegate.Execute(onFinished);
    }

    /// <summary>A window can be seen before its first update.</summary>
    protected override void OnStart() => OnUpdate();

    protected override void OnUpdate()
    {
        if (!mActive) return;
        if (TakeText() || mReset)
        {
            mReset = false;
            // The whole text is wrapped first, so that no half-typed word jumps to the next line.
            if (!Label.Wrap(given, out mFullText)) mFullText = given;
            mCurrentOffset = 0;
            mNextChar = RealTime.time;
            fading.Clear();
        }
        int before = mCurrentOffset;
        while (mCurrentOffset < mFullText.Length && mNextChar <= RealTime.time) Type();
        if (mCurrentOffset == before && fading.Count == 0 && before < mFullText.Length) return;

        Show();
        if (mCurrentOffset == mFullText.Length && fading.Count == 0) Finish();
    }

    /// <summary>True if the label holds a new text.</summary>
    bool TakeText()
    {
        if (Label.text == written) return false;
        given = written = Label.text;
        return true;
    }

    void Type()
    {
        SkipCodes();
        if (mCurrentOffset == mFullText.Length) return;
        char typed = mFullText[mCurrentOffset++];
        bool sentenceEnds = typed is '.' or '!' or '?' or '。' or '！' or '？' && (mCurrentOffset == mFullText.Length || mFullText[mCurrentOffset] != typed);
        mNextChar += 1.0 / Math.Max(1, charsPerSecond) + (typed == '\n' ? delayOnNewLine : sentenceEnds ? delayOnPeriod : 0);
        if (fadeInTime > 0 && Label.supportEncoding) fading.Add((mCurrentOffset, RealTime.time));
    }

    /// <summary>Markup such as [b] or [ff0000] is skipped whole and takes no time.</summary>
    void SkipCodes()
    {
        if (!Label.supportEncoding) return;
        while (PentoText.ParseSymbol(mFullText, ref mCurrentOffset)) { }
    }

    void Show()
    {
        fading.RemoveAll(letter => RealTime.time - letter.Shown >= fadeInTime);
        int next = fading.Count > 0 ? fading[0].End - 1 : mCurrentOffset;
        var text = new System.Text.StringBuilder(mFullText, 0, next, mFullText.Length + fading.Count * 8 + 16);
        foreach (var (end, shown) in fading)
        {
            int alpha = (int)((RealTime.time - shown) / fadeInTime * 255);
            text.Append(mFullText, next, end - 1 - next).Append($"[{alpha:X2}]").Append(mFullText, end - 1, 1);   // after the codes before it
            next = end;
        }
        if (fading.Count > 0) text.Append("[FF]");
        // The rest of the text is laid out but transparent.
        if (keepFullDimensions && Label.supportEncoding) text.Append("[00]").Append(mFullText, mCurrentOffset, mFullText.Length - mCurrentOffset);
        written = text.ToString();
        Label.ShowPart(written, given);
        if (scrollView != null) scrollView.UpdatePosition();
    }
}
