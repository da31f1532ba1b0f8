using System.Numerics;

namespace Client.Toolkit;

// Character positions, for hit tests and for the caret of a text input.
public partial struct PentoText
{
    const float halfCaret = 1;

    /// <summary>The middle of each character's left edge, and its index in the text.</summary>
    public readonly void PrintApproximateCharacterPositions(string text, BetterListVector3 verts, BetterList<int> indices) =>
        PrintPositions(string.IsNullOrEmpty(text) ? " " : text, verts, indices, isExact: false);

    /// <summary>The lower left and upper right corner of each character's cell, and its index in the text.</summary>
    public readonly void PrintExactCharacterPositions(string text, BetterListVector3 verts, BetterList<int> indices) =>
        PrintPositions(string.IsNullOrEmpty(text) ? " " : text, verts, indices, isExact: true);

    readonly void PrintPositions(string text, BetterListVector3 verts, BetterList<int> indices, bool isExact)
    {
        var walk = new TextWalk(in this, text);
        var line = new TextLine(verts, alignment == Alignment.Justified);
        float top = 0, width = 0, height = fontSize * fontScale;
        while (walk.MoveNext())
        {
            if (walk.Y != top)
            {
                Align(line, width);
                line = new(verts, alignment == Alignment.Justified);
                top = walk.Y;
            }
            width = walk.LineWidth;
            bool hasPlace = !walk.EndsLine && (walk.Index < text.Length || !isExact);
            if (!hasPlace || !IsInWindow(walk.X, walk.Y)) continue;
            indices.Add(walk.Index);
            line.Begin(walk.X, isVisible: walk.Width > 0 && !IsSpace(text[walk.Index]));
            verts.Add(walk.X, walk.Y - (isExact ? height : height / 2), 0);
            if (isExact) verts.Add(walk.LineWidth, walk.Y, 0);
        }
        Align(line, width);
    }

    /// <param name="Place">The top of the caret.</param>
    /// <param name="Line">The first and the last position on its line.</param>
    internal readonly record struct Caret(Vector2 Place, (int First, int Last) Line, float LineWidth);

    /// <summary>The caret before a character.</summary>
    internal readonly Caret FindCaret(string text, int index)
    {
        index = Math.Min(index, text.Length);   // the text may be cut
        var walk = new TextWalk(in this, text);
        int first = 0, last = 0;
        float top = 0, width = 0;
        float? x = null;
        while (walk.MoveNext())
        {
            if (walk.Y != top)
            {
                if (x is not null) break;
                first = walk.Index;
                top = walk.Y;
            }
            last = walk.Index;
            width = walk.LineWidth;
            bool isOnNextLine = walk.EndsLine && last == index && !caretEndsLine;
            if (last >= index && !isOnNextLine) x ??= walk.CaretX;
        }
        return new(new(x.GetValueOrDefault(), top), (first, last), width);
    }

    /// <summary>The character nearest to a point, on the nearest line.</summary>
    public static int GetApproximateCharacterIndex(BetterListVector3 verts, BetterList<int> indices, Vector2 pos)
    {
        int best = 0;
        var nearest = new Vector2(float.MaxValue);
        for (int i = 0; i < verts.size; i++)
        {
            var away = Vector2.Abs(pos - new Vector2(verts[i].X, verts[i].Y));
            if (away.Y > nearest.Y || away.Y == nearest.Y && away.X >= nearest.X) continue;
            best = indices[i];
            nearest = away;
        }
        return best;
    }

    /// <summary>The character whose cell contains the point; -1 outside the text.</summary>
    public static int GetExactCharacterIndex(BetterListVector3 verts, BetterList<int> indices, Vector2 pos)
    {
        for (int i = 0; i < indices.size; i++)
        {
            Vector3 low = verts[i * 2], high = verts[i * 2 + 1];
            if (pos.X >= low.X && pos.X <= high.X && pos.Y >= low.Y && pos.Y <= high.Y) return indices[i];
        }
        return -1;
    }

    /// <summary>
    /// Builds quads for the caret before the character <paramref name="end"/> and for the selection from <paramref name="start"/> to there.
    /// </summary>
    public readonly void PrintCaretAndSelection(string text, int start, int end, BetterListVector3? caret, BetterListVector3? highlight)
    {
        if (string.IsNullOrEmpty(text)) text = " ";
        if (caret is not null)
        {
            var found = FindCaret(text, end);
            AddBar(caret, found.Place.X - halfCaret, found.Place.X + halfCaret, found.Place.Y, found.LineWidth);
        }
        if (highlight is null) return;

        int first = Math.Min(start, end), last = Math.Min(Math.Max(start, end), text.Length);
        var walk = new TextWalk(in this, text);
        float top = 0, width = 0, from = -1, to = 0;
        while (walk.MoveNext())
        {
            if (walk.Y != top) EndLine(in this);
            top = walk.Y;
            width = walk.LineWidth;
            if (walk.EndsLine || walk.Index < first || walk.Index >= last) continue;
            if (from < 0) from = walk.X;
            to = width;
        }
        EndLine(in this);

        void EndLine(in PentoText layout)
        {
            if (from >= 0) layout.AddBar(highlight, from, to, top, width);
            from = -1;
        }
    }

    /// <summary>A quad as high as a line of this width, which is aligned with it. Only its part in the window is drawn.</summary>
    readonly void AddBar(BetterListVector3 verts, float left, float right, float top, float lineWidth)
    {
        if (window is { } shown)
        {
            left = MathF.Max(left, shown.X - halfCaret);
            right = MathF.Min(right, shown.Right + halfCaret);
            if (left >= right || !IsInWindow(shown.X, top)) return;
        }
        var line = new TextLine(verts, isJustified: false);
        float bottom = top - fontSize * fontScale;
        verts.Add(left, bottom, 0);
        verts.Add(left, top, 0);
        verts.Add(right, top, 0);
        verts.Add(right, bottom, 0);
        Align(line, lineWidth);
    }

    /// <summary>Aligns a finished line.</summary>
    internal readonly void Align(in TextLine line, float printedWidth)
    {
        float gap = rectWidth - printedWidth;
        switch (alignment)
        {
            case Alignment.Right: line.Move(gap); break;
            case Alignment.Center:
                // A half-pixel correction keeps glyphs on whole pixels.
                bool isGapOdd = ((int)MathF.Round(gap) & 1) == 1, isRectOdd = (rectWidth & 1) == 1;
                line.Move(gap * 0.5f + (isGapOdd != isRectOdd ? fontScale * 0.5f : 0));
                break;
            case Alignment.Justified when printedWidth >= rectWidth * 0.65f && gap >= 2: line.Spread(gap); break;
        }
    }
}
