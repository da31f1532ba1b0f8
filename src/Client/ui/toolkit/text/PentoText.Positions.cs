using System.Numerics;

namespace Client.Toolkit;

// Character positions, for hit tests and for the caret of a text input.
public static partial class PentoText
{
    /// <summary>The middle of each character's left edge, and its index in the text.</summary>
    public static void PrintApproximateCharacterPositions(string text, BetterListVector3 verts, BetterList<int> indices) =>
        PrintPositions(string.IsNullOrEmpty(text) ? " " : text, verts, indices, isExact: false);

    /// <summary>The lower left and upper right corner of each character's cell, and its index in the text.</summary>
    public static void PrintExactCharacterPositions(string text, BetterListVector3 verts, BetterList<int> indices) =>
        PrintPositions(string.IsNullOrEmpty(text) ? " " : text, verts, indices, isExact: true);

    static void PrintPositions(string text, BetterListVector3 verts, BetterList<int> indices, bool isExact)
    {
        var walk = new TextWalk(text);
        int lineStart = verts.size, elements = isExact ? 2 : 1;
        float line = 0, width = 0, height = fontSize * fontScale;
        bool goesOn;
        do
        {
            goesOn = walk.MoveNext();
            if (walk.Y != line)
            {
                Align(verts, lineStart, width, elements);
                lineStart = verts.size;
                line = walk.Y;
            }
            width = walk.LineWidth;
            if (isExact && !goesOn) break;
            indices.Add(walk.Index);
            verts.Add(walk.X, walk.Y - (isExact ? height : height / 2), 0);
            if (isExact) verts.Add(walk.LineWidth, walk.Y, 0);
        }
        while (goesOn);
        Align(verts, lineStart, width, elements);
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
    public static void PrintCaretAndSelection(string text, int start, int end, BetterListVector3? caret, BetterListVector3? highlight)
    {
        if (string.IsNullOrEmpty(text)) text = " ";
        int first = Math.Min(start, end), last = Math.Max(start, end);
        var walk = new TextWalk(text);
        float line = 0, width = 0, height = fontSize * fontScale, from = -1, to = 0, at = -1;
        bool goesOn;
        do
        {
            goesOn = walk.MoveNext();
            if (walk.Y != line) EndLine(walk.Y);
            if (walk.Index == end) at = walk.X;
            if (goesOn && walk.Index >= first && walk.Index < last)
            {
                from = from < 0 ? walk.X : from;
                to = walk.LineWidth;
            }
            width = walk.LineWidth;
        }
        while (goesOn);
        EndLine(0);

        void EndLine(float next)
        {
            if (highlight is not null && from >= 0) AddQuad(highlight, from, to);
            if (caret is not null && at >= 0) AddQuad(caret, at - 1, at + 1);
            line = next;
            from = -1;
            at = -1;
        }

        void AddQuad(BetterListVector3 verts, float left, float right)
        {
            int start = verts.size;
            verts.Add(left, line - height, 0);
            verts.Add(left, line, 0);
            verts.Add(right, line, 0);
            verts.Add(right, line - height, 0);
            if (alignment != Alignment.Justified) Align(verts, start, width);
        }
    }
}
