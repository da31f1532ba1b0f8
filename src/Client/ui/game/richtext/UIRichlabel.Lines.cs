namespace Client.GameUI;

// Breaks the nodes into lines and creates their pieces. With mRelayoutByUser nothing is wrapped: some piece has a position of its own.
partial class UIRichlabel
{
    const int EmptyLineHeight = 18;
    const float margin = 0.5f;   // for rounding
    /// <summary>Brackets and signs that stay with the text after them.</summary>
    const string openers = "([{„«+-#@$€「『（《【";

    /// <summary>From top to bottom.</summary>
    readonly List<UIRichLine> mLineList = [];
    /// <summary>The width kept free for the rest of a word that the next node continues, even if its start is printed wider than measured.</summary>
    float wordRest;

    void ReLayout()
    {
        JoinWords();
        if (!PrepareWidgets()) return;
        mNeedReLayout = false;
        mLineList.Clear();
        ReleaseWidgets();
        GenerateLine();
        PlaceLines();
        RetireUnusedWidgets();
        if (mRichNodeList.Count == 0) return;

        int widest = 0, height = 0;
        foreach (var line in mLineList)
        {
            int needed = Even((int)MathF.Ceiling(line.Width - line.Overhang));
            // A label that takes this width over must not grow each time.
            widest = Math.Max(widest, mRelayoutByUser ? needed : Math.Min(needed, width));
            height += line.Height;   // without the spacing, which scripts add from the number of lines, and without the EmptyLineHeight of empty ones
        }
        layoutCallback?.Call(this, widest, height, mLineList.Count);
    }

    void PlaceLines()
    {
        var corner = localCorners[1];
        float top = MathF.Round(corner.Y);
        foreach (var line in mLineList)
        {
            line.CreateNodeWidget(MathF.Round(corner.X), top);
            top -= mLineInterval + (line.Height == 0 ? EmptyLineHeight : line.Height);
        }
    }

    void GenerateLine()
    {
        for (int i = 0; i < mRichNodeList.Count; i++)
            switch (mRichNodeList[i])
            {
                case UIRichNewLine: NewLine(); break;
                case UIRichImage image:
                    bool fits = mRelayoutByUser || image.width <= width - GetLastRichLine().Width + margin;
                    if (!fits) NewLine();
                    if (fits || image.width <= width) CreateSpriteNode(image);
                    break;
                case UIRichText words when mRelayoutByUser: CreateLabelNode(words, words.text); break;
                case UIRichText words:
                    if (!BreakText(words, i)) return;
                    break;
            }
    }

    /// <summary>False when a single character is wider than the label; the rest of the text is then dropped.</summary>
    bool BreakText(UIRichText words, int index)
    {
        for (int start = 0; start < words.text.Length;)
        {
            int count = GetValidTextCount(words, start, index);
            if (count > 0)
            {
                CreateLabelNode(words, words.text.Substring(start, count));
                start += count;
                continue;
            }
            NewLine();
            if (words.textSizeList[start] > width) return false;
        }
        return true;
    }

    /// <summary>How many characters fit on the last line. A word, whatever its styles, is broken only if it is alone on its line.</summary>
    /// <param name="index">The node's place in the text.</param>
    int GetValidTextCount(UIRichText words, int start, int index)
    {
        string text = words.text;
        var line = GetLastRichLine();
        float left = MathF.Max(width - line.Width, wordRest) + margin;
        wordRest = 0;
        int end = start;
        for (; end < text.Length && words.textSizeList[end] <= left; end++) left -= words.textSizeList[end];
        // The next line does not begin with a space: one may hang over the edge.
        if (end < text.Length && text[end] == ' ' && line.Overhang == 0)
        {
            line.Overhang = words.textSizeList[end] - left + margin;
            return end + 1 - start;
        }
        int fitting = end - start;
        if (fitting == 0 || MayBreakAfter(text[end - 1])) return fitting;
        if (end < text.Length)
        {
            if (MayBreakAt(text[end])) return fitting;
        }
        else if (MeasureWordRest(index + 1, left) is var rest && rest <= left)
        {
            wordRest = rest;
            return fitting;
        }

        while (end > start && !MayBreakAfter(text[end - 1])) end--;
        if (end > start) return end - start;
        if (line.Width == 0) return fitting;
        if (start > 0 || !ContinuesWord(index)) return 0;
        // Of "name:text", the colon stays with the name, and the text may begin the next line.
        while (end < fitting && Closes(text[end])) end++;
        return end > 0 ? end : fitting;
    }

    /// <summary>The width of the characters before the next possible break, or a part of it that exceeds the limit.</summary>
    float MeasureWordRest(int index, float limit)
    {
        float sum = 0;
        for (; ContinuesWord(index); index++)
        {
            var words = (UIRichText)mRichNodeList[index];
            for (int i = 0; i < words.text.Length; i++)
            {
                if (sum > limit || MayBreakAt(words.text[i])) return sum;
                sum += words.textSizeList[i];
                if (MayBreakAfter(words.text[i])) return sum;
            }
        }
        return sum;
    }

    bool ContinuesWord(int index) => index < mRichNodeList.Count && mRichNodeList[index] is UIRichText { continuesWord: true };

    /// <summary>Marks the nodes that begin inside a word. A word that is wider than the label may also break between its styles.</summary>
    void JoinWords()
    {
        int first = 0;
        float wordWidth = 0;
        for (int i = 0; i < mRichNodeList.Count; i++)
        {
            if (mRichNodeList[i] is not UIRichText words) continue;
            words.continuesWord = BeginsInsideWord(i);
            if (!words.continuesWord) BeginWord(i);
            for (int at = 0; at < words.text.Length; at++)
            {
                if (!MayBreakAt(words.text[at])) wordWidth += words.textSizeList[at];
                while (wordWidth > width + margin && first < i) Divide(++first);
                if (MayBreakAfter(words.text[at])) BeginWord(i);
            }
        }

        void BeginWord(int index)
        {
            first = index;
            wordWidth = 0;
        }

        void Divide(int index)
        {
            var (before, words) = ((UIRichText)mRichNodeList[index - 1], (UIRichText)mRichNodeList[index]);
            bool opens = openers.Contains(before.text[^1]) && (before.text.Length == 1 || MayBreakAfter(before.text[^2]));
            words.continuesWord = opens || Closes(words.text[0]) || words.continuesStyle;
        }
    }

    static bool Closes(char ch) => char.IsPunctuation(ch) && !openers.Contains(ch);

    /// <summary>Of two links in a row, each is a word of its own.</summary>
    bool BeginsInsideWord(int index)
    {
        if (index == 0 || mRichNodeList[index - 1] is not UIRichText before || mRichNodeList[index] is not UIRichText words) return false;
        bool isNextLink = before.eventID >= 0 && words.eventID >= 0 && (before.eventID, before.param) != (words.eventID, words.param);
        return !isNextLink && !MayBreakAfter(before.text[^1]) && !MayBreakAt(words.text[0]);
    }

    /// <summary>Lines break at spaces, and anywhere in Chinese text and Japanese kana.</summary>
    static bool MayBreakAt(char ch) => ch is ' ' or (>= '\u3041' and <= '\u30FF') or (>= '\u4E00' and <= '\u9FBB');

    /// <summary>Also after Chinese punctuation, which stays on the line of a Latin word before it.</summary>
    static bool MayBreakAfter(char ch) => MayBreakAt(ch) || "，。、：；！？）》】」』\u3000".Contains(ch);

    UIRichLine GetLastRichLine() => mLineList.Count > 0 ? mLineList[^1] : NewLine();

    UIRichLine NewLine()
    {
        var line = new UIRichLine(this);
        mLineList.Add(line);
        return line;
    }
}
