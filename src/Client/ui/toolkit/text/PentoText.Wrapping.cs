using System.Numerics;
using System.Text;

namespace Client.Toolkit;

// Measuring and line breaking.
public partial struct PentoText
{
    const int firstEastern = 0x3000;
    internal const float scriptScale = 0.75f;
    const float lineBreak = -1;

    /// <summary>The memory behind what <see cref="Measure"/> returns.</summary>
    static readonly BetterList<float> mSizes = new();
    static readonly StringBuilder wrapped = new();
    static readonly List<(int Start, int Length)> openColors = [];

    /// <summary>The same without <c>keepCharCount</c>: the third argument is <c>wrapLineColors</c> here.</summary>
    public readonly bool WrapText(string text, out string finalText, bool wrapLineColors) => WrapText(text, out finalText, false, wrapLineColors);

    /// <summary>Wraps a text to the region's width. False when some of it is cut off.</summary>
    /// <param name="keepCharCount">Inserts no line feeds: where there is no space to replace, <see cref="Print"/> breaks the line itself.</param>
    /// <param name="wrapLineColors">Each line opens and closes its colour codes, so that it can be shown on its own.</param>
    public readonly bool WrapText(string text, out string finalText, bool keepCharCount, bool wrapLineColors)
    {
        if (string.IsNullOrEmpty(text)) text = " ";
        wrapped.Clear();
        bool fits = Wrap(text, Measure(text), keepCharCount, wrapLineColors, wrapped);
        finalText = wrapped.Length == text.Length && wrapped.Equals(text) ? text : wrapped.ToString();
        return fits;
    }

    /// <summary>Whether a measured text fits into the region at the current scale.</summary>
    internal readonly bool Fits(string text, ReadOnlySpan<float> widths) =>
        Wrap(text, widths, keepCharCount: true, wrapLineColors: false, result: null);

    /// <summary>
    /// How wide each character is at a scale of 1; codes have no width, and line feeds are <see cref="lineBreak"/>. The widths hold for
    /// any scale and region, until the next text is measured.
    /// </summary>
    internal readonly ReadOnlySpan<float> Measure(string text)
    {
        Prepare(text);
        mSizes.Clear();
        var markup = default(Markup);
        for (int i = 0, prev = 0; i < text.Length;)
        {
            int length = 1;
            float width = 0;
            if (text[i] == '\n')
            {
                width = lineBreak;
                prev = 0;
            }
            else if (text[i] < ' ') { }
            else if (encoding && ParseSymbol(text, ref i, null, false, ref markup))
            {
                while (mSizes.size < i) mSizes.Add(0);
                continue;
            }
            else if (useSymbols && GetSymbol(text, i, text.Length) is { } symbol)
            {
                width = symbol.advance;
                length = symbol.length;
                prev = 0;
            }
            else
            {
                int ch = CodePointAt(text, i);
                width = GetUnscaledWidth(ch, prev, IsBold(markup)) * (markup.Sub == 0 ? 1 : scriptScale);
                if (width != 0) prev = ch;
            }
            i += length;
            mSizes.Add(width);
            while (mSizes.size < i) mSizes.Add(0);
        }
        return mSizes.Used;
    }

    /// <summary>
    /// The line-break rule of wrapping, measuring and printing: whether a character that starts at x is too wide for its line. Positive
    /// spacing after it needs no room.
    /// </summary>
    internal readonly bool OverflowsLine(float x, float width) =>
        width > 0 && MathF.Round(x + width + MathF.Min(0, finalSpacingX)) > regionWidth;

    internal readonly int LineLimit()
    {
        if (regionWidth < 1 || regionHeight < 1 || finalLineHeight < 1) return 0;
        int most = maxLines > 0 ? maxLines : Unlimited;
        return (int)MathF.Floor(MathF.Min(most, regionHeight / finalLineHeight) + 0.01f);
    }

    readonly bool Wrap(string text, ReadOnlySpan<float> widths, bool keepCharCount, bool wrapLineColors, StringBuilder? result)
    {
        int limit = LineLimit();
        if (limit == 0) return false;
        openColors.Clear();
        bool hasCodes = encoding;
        bool eastern = text.AsSpan().IndexOfAnyInRange((char)firstEastern, char.MaxValue) >= 0;
        float x = 0;
        // The first character that has not been written yet, and the last space after it.
        int start = 0, space = -1;
        for (int i = 0, line = 1; i < text.Length; i++)
        {
            float width = widths[i];
            if (width == 0) continue;

            int end = i, next = i + 1;
            if (width != lineBreak)
            {
                bool isSpace = IsSpace(text[i]), overflows = OverflowsLine(x, width * fontScale);
                x += width * fontScale + finalSpacingX;
                if (isSpace) space = i;
                if (!overflows) continue;
                if (!isSpace && (eastern || space < start))
                {
                    // Break between two characters. One that is wider than a whole line ends the text.
                    if (i == start || widths[start..i].IndexOfAnyExcept(0f) < 0) return Cut(i, i);
                    next = i;
                }
                else if (!isSpace)
                {
                    end = space;
                    next = space + 1;
                }
            }
            if (line++ == limit) return Cut(end, next);
            Write(widths, end, isReplaced: next > end);
            start = next;
            x = 0;
            i = next - 1;
        }
        result?.Append(text, start, text.Length - start);
        return true;

        // Dropping a trailing space or line feed does not count as cutting the text.
        bool Cut(int end, int next)
        {
            result?.Append(text, start, end - start);
            return next == text.Length;
        }

        void Write(ReadOnlySpan<float> widths, int end, bool isReplaced)
        {
            if (result is null) return;
            result.Append(text, start, end - start);
            if (wrapLineColors && hasCodes) FollowColors(text, widths, start, end);
            for (int i = 0; i < openColors.Count; i++) result.Append("[-]");
            if (isReplaced || !keepCharCount) result.Append('\n');
            foreach (var (at, length) in openColors) result.Append(text, at, length);
        }
    }

    /// <summary>Tracks which colour codes are still open at the end of this range.</summary>
    static void FollowColors(string text, ReadOnlySpan<float> widths, int start, int end)
    {
        for (int i = start; i < end; i++)
        {
            int behind = i;
            if (widths[i] != 0 || !ParseSymbol(text, ref behind)) continue;
            int length = behind - i;
            if (length == 3 && text[i + 1] == '-' && openColors.Count > 0) openColors.RemoveAt(openColors.Count - 1);
            else if (length is 8 or 10 && IsHex(text[i + 1])) openColors.Add((i, length));
        }
    }

    /// <summary>The start index of the longest suffix that fits on one line.</summary>
    public readonly int CalculateOffsetToFit(string text)
    {
        if (string.IsNullOrEmpty(text) || regionWidth < 1) return 0;
        var widths = Measure(text);
        float left = regionWidth;
        int offset = text.Length;
        // What has no width, such as a code or a line feed, takes no spacing either.
        while (offset > 0 && (left -= ScaledWidth(widths[offset - 1]) is > 0 and var width ? width + finalSpacingX : 0) >= 0) offset--;
        return offset;
    }

    /// <summary>The longest suffix that fits on one line.</summary>
    public readonly string GetEndOfLineThatFits(string text) => text[CalculateOffsetToFit(text)..];

    /// <summary>The width at the current scale of a character that <see cref="Measure"/> found this wide.</summary>
    internal readonly float ScaledWidth(float measured) => MathF.Max(0, measured) * fontScale;

    /// <summary>The width and height that <see cref="Print"/> covers.</summary>
    public readonly Vector2 CalculatePrintedSize(string text)
    {
        if (string.IsNullOrEmpty(text)) return Vector2.Zero;
        var walk = new TextWalk(in this, text);
        float width = 0;
        while (walk.MoveNext()) width = MathF.Max(width, walk.LineWidth);
        return new(width, finalLineHeight - walk.Y);
    }
}
