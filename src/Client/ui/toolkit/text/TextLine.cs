namespace Client.Toolkit;

/// <summary>The vertices of one line of text, which is aligned when it is complete. Only one line exists at a time.</summary>
struct TextLine(BetterListVector3 verts, bool isJustified)
{
    /// <summary>Where each character begins: its first vertex, and its distance from the start of the line. Only for justified text.</summary>
    static readonly List<(int First, float X)> cells = [];

    readonly int start = verts.size;
    /// <summary>The start of the last visible character.</summary>
    float last;

    /// <summary>The following vertices belong to a character that begins here.</summary>
    public void Begin(float x, bool isVisible)
    {
        if (!isJustified) return;
        if (verts.size == start) cells.Clear();
        cells.Add((verts.size, x));
        if (isVisible) last = x;
    }

    public readonly void Move(float by) => Move(start, verts.size, by);

    /// <summary>Justifies: the first character stays, the last one moves by the whole gap, and the others are spread between them.</summary>
    public readonly void Spread(float gap)
    {
        if (last <= 0) return;
        for (int i = 0; i < cells.Count; i++)
        {
            var (first, x) = cells[i];
            int next = i + 1 < cells.Count ? cells[i + 1].First : verts.size;
            Move(first, next, MathF.Round(x + gap * MathF.Min(1, x / last)) - x);
        }
    }

    readonly void Move(int from, int to, float by)
    {
        foreach (ref var corner in verts.buffer.AsSpan(from, to - from)) corner.X += by;
    }
}
