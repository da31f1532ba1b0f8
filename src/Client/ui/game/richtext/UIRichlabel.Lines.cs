namespace Client.GameUI;

// Breaks the nodes into lines and creates their pieces.
partial class UIRichlabel
{
    const int EmptyLineHeight = 18;

    /// <summary>From top to bottom.</summary>
    readonly List<UIRichLine> mLineList = [];

    void ReLayout()
    {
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
            widest = Math.Max(widest, line.Width);
            height += line.Height;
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
        foreach (var node in mRichNodeList)
        {
            int left = width - GetLastRichLine().Width;
            bool fits = mRelayoutByUser || node.width <= left;
            switch (node)
            {
                case UIRichNewLine: NewLine(); break;
                case UIRichImage image:
                    if (!fits) NewLine();
                    if (fits || image.width <= width) CreateSpriteNode(image);
                    break;
                case UIRichText words when fits: CreateLabelNode(words, words.text); break;
                case UIRichText words:
                    if (!BreakText(words)) return;
                    break;
            }
        }
    }

    /// <summary>False when a single character is wider than the label; the rest of the text is then dropped.</summary>
    bool BreakText(UIRichText words)
    {
        for (int start = 0; start < words.text.Length;)
        {
            int count = GetValidTextCount(words, start, width - GetLastRichLine().Width);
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

    /// <summary>How many characters fit into the remaining width. A word is broken only if it is alone on its line.</summary>
    int GetValidTextCount(UIRichText txtNode, int startIndex, int leftWidth)
    {
        string text = txtNode.text;
        var widths = txtNode.textSizeList;
        int end = startIndex;
        for (float sum = 0; end < widths.Count && (sum += widths[end]) <= leftWidth;) end++;
        int fitting = end - startIndex;
        if (fitting == 0 || end == 1) return fitting;

        bool cutsWord = end < text.Length && !MayBreakAt(text[end - 1]) && !MayBreakAt(text[end]);
        while (cutsWord && end > startIndex && !MayBreakAt(text[end - 1])) end--;
        if (end == startIndex) return leftWidth == width ? fitting : 0;
        // The next line does not begin with a space.
        if (end < text.Length && text[end] == ' ') end++;
        return end - startIndex;
    }

    /// <summary>Lines break at spaces, and anywhere in Chinese text.</summary>
    static bool MayBreakAt(char ch) => ch is ' ' or (>= '\u4E00' and <= '\u9FBB');

    UIRichLine GetLastRichLine() => mLineList.Count > 0 ? mLineList[^1] : NewLine();

    UIRichLine NewLine()
    {
        var line = new UIRichLine(this);
        mLineList.Add(line);
        return line;
    }
}
