using EbonEngine;

namespace Client.Toolkit;

/// <summary>Writes the text of a label letter by letter, in the place that the whole text will take.</summary>
[Requires<UILabel>]
public sealed partial class TypewriterEffect : ScriptBehaviour
{
    /// <summary>The one whose callbacks are running.</summary>
    public static TypewriterEffect? current;

    [Stored] public int charsPerSecond = 20;
    /// <summary>Each letter fades in over so many seconds.</summary>
    [Stored] public float fadeInTime;
    /// <summary>Seconds of rest after a sentence, and at the end of a line.</summary>
    [Stored] public float delayOnPeriod, delayOnNewLine;
    /// <summary>Follows the growing text.</summary>
    [Stored] public UIScrollView? scrollView;
    /// <summary>The label has its full size from the beginning.</summary>
    [Stored] public bool keepFullDimensions;
    [Stored] public List<EventDelegate> onFinished = [];

    readonly List<(int End, double Shown)> fading = [];
    UILabel mLabel = null!;
    string mFullText = "";
    int mCurrentOffset;
    double mNextChar;
    bool mReset = true, mActive;

    public bool isActive => mActive;

    protected override void OnCreated() => mLabel = GameObject.Get<UILabel>()!;
    protected override void OnEnabled() => mReset = mActive = true;
    protected override void OnDisabled() => Finish();

    /// <summary>From the first letter of what the label has by then.</summary>
    public void ResetToBeginning()
    {
        Finish();
        mReset = mActive = true;
        mCurrentOffset = 0;
        OnUpdate();
    }

    /// <summary>Shows the whole text at once.</summary>
    public void Finish()
    {
        if (!mActive) return;
        mActive = false;
        if (!mReset)
        {
            mCurrentOffset = mFullText.Length;
            mLabel.text = mFullText;
        }
        fading.Clear();
        if (scrollView != null) scrollView.UpdatePosition();
        using (CurrentScope.Enter(ref current, this)) EventDelegate.Execute(onFinished);
    }

    protected override void OnUpdate()
    {
        if (!mActive) return;
        if (mReset)
        {
            mReset = false;
            mFullText = WrapWhole(mLabel.text);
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

    /// <summary>Breaks the lines now, so that no word that has begun moves to the next one.</summary>
    string WrapWhole(string text)
    {
        mLabel.UpdatePentoText();
        return mLabel.Wrap(text, out string wrapped) ? wrapped : text;
    }

    void Type()
    {
        SkipCodes();
        if (mCurrentOffset == mFullText.Length) return;
        char typed = mFullText[mCurrentOffset++];
        bool sentenceEnds = typed is '.' or '!' or '?' or '。' or '！' or '？' && (mCurrentOffset == mFullText.Length || mFullText[mCurrentOffset] != typed);
        mNextChar += 1.0 / Math.Max(1, charsPerSecond) + (typed == '\n' ? delayOnNewLine : sentenceEnds ? delayOnPeriod : 0);
        if (fadeInTime > 0 && mLabel.supportEncoding) fading.Add((mCurrentOffset, RealTime.time));
    }

    /// <summary>Codes such as [b] or [ff0000] take no time and are never cut in half.</summary>
    void SkipCodes()
    {
        if (!mLabel.supportEncoding) return;
        while (PentoText.ParseSymbol(mFullText, ref mCurrentOffset)) { }
    }

    void Show()
    {
        fading.RemoveAll(letter => RealTime.time - letter.Shown >= fadeInTime);
        var text = new System.Text.StringBuilder(mFullText, 0, fading.Count > 0 ? fading[0].End - 1 : mCurrentOffset, mFullText.Length + fading.Count * 8 + 16);
        foreach (var (end, shown) in fading)
        {
            int alpha = (int)((RealTime.time - shown) / fadeInTime * 255);
            text.Append($"[{alpha:X2}]").Append(mFullText, end - 1, 1);
        }
        if (fading.Count > 0) text.Append("[FF]");
        // What is still to come takes its place unseen.
        if (keepFullDimensions && mLabel.supportEncoding) text.Append("[00]").Append(mFullText, mCurrentOffset, mFullText.Length - mCurrentOffset);
        mLabel.text = text.ToString();
        if (scrollView != null) scrollView.UpdatePosition();
    }
}
