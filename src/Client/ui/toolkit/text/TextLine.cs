namespace Client.Toolkit;

/// <summary>The vertices of one line of text, which is aligned when it is complete. Only one line exists at a time.</summary>
struct TextLine(BetterListVector3 verts, bool isJustified)
{
    /// <param name="First">Its first vertex.</param>
    /// <param name="X">Its distance from the start of the line.</param>
    /// <param name="FillsGap">Its quads reach to the next cell, as those of an underline do.</param>
    readonly record struct Cell(int First, float X, bool FillsGap);

    /// <summary>Only for justified text.</summary>
    static readonly List<Cell> cells = [];

    readonly int start = verts.size;
    /// <summary>The start of the last visible character.</summary>
    float last;

    /// <summary>The following vertices belong to a character that begins here.</summary>
    public void Begin(float x, bool isVisible)
    {
        if (!isJustified) return;
        if (verts.size == start) cells.Clear();
        cells.Add(new(verts.size, x, FillsGap: false));
        if (isVisible) last = x;
    }

    /// <summary>The following vertices are an underline or strikethrough of the character that begins here.</summary>
    public readonly void BeginDashes(float x)
    {
        if (isJustified) cells.Add(new(verts.size, x, FillsGap: true));
    }

    public readonly void Move(float by)
    {
        foreach (ref var corner in verts.buffer.AsSpan(start, verts.size - start)) corner.X += by;
    }

    /// <summary>Justifies: the first character stays, the last one moves by the whole gap, and the others are spread between them.</summary>
    public readonly void Spread(float gap)
    {
        if (last <= 0) return;
        for (int i = 0; i < cells.Count; i++)
        {
            var cell = cells[i];
            bool isLast = i + 1 == cells.Count;
            int end = isLast ? verts.size : cells[i + 1].First;
            float left = Shift(cell.X, gap), right = cell.FillsGap && !isLast ? Shift(cells[i + 1].X, gap) : left;
            var corners = verts.buffer.AsSpan(cell.First, end - cell.First);
            for (int corner = 0; corner < corners.Length; corner++) corners[corner].X += corner % 4 < 2 ? left : right;
        }
    }

    /// <summary>How far the gap moves what begins here.</summary>
    readonly float Shift(float x, float gap) => MathF.Round(x + gap * MathF.Min(1, x / last)) - x;
}
