namespace Client.Toolkit;

/// <summary>
/// Iterates over the character positions of a text as <see cref="TextPrinter"/> lays it out, without making quads. Line feeds have a position
/// and no width. Where a line breaks between two characters, its end and the next line's beginning are positions with the same index. The last
/// position is the one after the text.
/// </summary>
ref struct TextWalk
{
    readonly ref readonly PentoText layout;
    readonly string text;
    readonly ReadOnlySpan<float> widths;
    int next;

    public TextWalk(in PentoText layout, string text)
    {
        this.layout = ref layout;
        this.text = text;
        widths = layout.Measure(text);
    }

    public int Index { get; private set; }
    public float X { get; private set; }
    /// <summary>The top of the line.</summary>
    public float Y { get; private set; }
    public float Width { get; private set; }
    /// <summary>The line breaks here without a space or line feed.</summary>
    public bool EndsLine { get; private set; }
    /// <summary>The line's width up to and including this character.</summary>
    public readonly float LineWidth => Width > 0 ? X + Width : X == 0 ? 0 : X - layout.finalSpacingX;

    /// <summary>Where the caret before this character stands: after the last one of a line, there is no spacing.</summary>
    public readonly float CaretX => Width > 0 ? X : LineWidth;

    public bool MoveNext()
    {
        if (next > text.Length) return false;
        if (next > 0) Pass();
        for (; next < text.Length; next++)
        {
            Index = next;
            Width = layout.ScaledWidth(widths[next]);
            if (text[next] != '\n' && Width == 0) continue;
            if (layout.OverflowsLine(X, Width))
            {
                if (X == 0) break;   // a letter that is wider than a line ends the text
                EndsLine = !EndsLine;   // a break is returned twice: as the end of its line, then as the next one's beginning
                if (EndsLine)
                {
                    Width = 0;
                    return true;
                }
                StartLine();
            }
            next++;
            return true;
        }
        Index = text.Length;
        Width = 0;
        next = text.Length + 1;
        return true;
    }

    /// <summary>Advances the pen past the current character.</summary>
    void Pass()
    {
        if (text[Index] == '\n') StartLine();
        else if (Width > 0) X += Width + layout.finalSpacingX;
    }

    void StartLine() => (X, Y) = (0, Y - layout.finalLineHeight);
}
