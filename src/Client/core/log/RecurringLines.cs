using EbonEngine;

namespace Client.Core;

/// <summary>
/// Shortens what is logged in every frame, such as a wrong call in a script's update: the lines of the first frame are complete, and
/// later ones only tell now and then for how many frames it has gone on. For any thread.
/// </summary>
sealed class RecurringLines
{
    readonly Lock gate = new();
    /// <summary>The lines of this frame and of the one before, with the number of successive frames in which each has come.</summary>
    Dictionary<string, int> current = [], previous = [];
    int frame;

    /// <summary>Returns what to write; null for nothing.</summary>
    public string? Shorten(string line)
    {
        lock (gate)
        {
            if (Engine.Current is not null) MoveTo(Time.Frame);
            if (!current.TryGetValue(line, out int frames)) current.Add(line, frames = previous.GetValueOrDefault(line) + 1);
            else if (frames > 1) return null;
            if (frames == 1) return line;
            return IsPowerOfTen(frames) ? $"{frames} frames in a row: {line.AsSpan(0, EndOfFirstLine(line))}" : null;
        }
    }

    void MoveTo(int now)
    {
        if (now == frame) return;
        (previous, current) = (current, previous);
        current.Clear();
        if (now != frame + 1) previous.Clear();
        frame = now;
    }

    static int EndOfFirstLine(string text) => text.IndexOf('\n') is var end && end < 0 ? text.Length : end;

    static bool IsPowerOfTen(int number)
    {
        while (number % 10 == 0) number /= 10;
        return number == 1;
    }
}
