using System.Numerics;

namespace EbonEngine;

/// <summary>
/// Computes a glyph's signed distance field: 0.5 on the contour, more inside, and 0 or 1 at the spread distance. Distances are
/// measured to the vector contour, not to a bitmap, so edges stay smooth at any magnification.
/// </summary>
static class DistanceField
{
    /// <param name="outline">
    /// Closed contours in pixels of the field, whose first row is the bottom one. They do not overlap, and their direction does not matter.
    /// </param>
    /// <param name="spread">In pixels.</param>
    /// <param name="outlineWidth">The width in pixels of the text outline to close gaps for. Half that width is handled too.</param>
    public static byte[] Compute(ReadOnlySpan<LineSegment> outline, int spread, float outlineWidth, int width, int height)
    {
        float[] distances = new float[width * height];
        Array.Fill(distances, spread * spread);
        foreach (var segment in outline) Measure(segment, distances, spread, width, height);
        var crossings = new List<float>();
        for (int y = 0; y < height; y++)
        {
            Cross(outline, y + 0.5f, crossings);
            for (int x = 0, passed = 0; x < width; x++)
            {
                while (passed < crossings.Count && crossings[passed] < x + 0.5f) passed++;
                ref float distance = ref distances[y * width + x];
                distance = passed % 2 == 0 ? MathF.Sqrt(distance) : -MathF.Sqrt(distance);
            }
        }
        if (outlineWidth > 0)
        {
            CloseGaps(distances, outlineWidth / 2, width);
            CloseGaps(distances, outlineWidth, width);
        }

        byte[] field = new byte[width * height];
        for (int i = 0; i < field.Length; i++) field[i] = (byte)MathF.Round(Math.Clamp(0.5f - distances[i] / (2 * spread), 0, 1) * 255);
        return field;
    }

    /// <summary>
    /// The outlines of close strokes can leave a speck-sized hole between them. Lowers the distances in such holes so that the
    /// outline covers them.
    /// </summary>
    static void CloseGaps(float[] distances, float outlineWidth, int width)
    {
        // Fractions of the outline's width: its soft edge, and how far the largest speck reaches beyond it.
        const float edge = 0.2f, speck = 0.45f;
        float covered = outlineWidth * (1 - edge), open = outlineWidth + MathF.Max(1, outlineWidth * speck);
        bool[] seen = new bool[distances.Length];
        var gap = new List<int>();
        for (int first = 0; first < distances.Length; first++)
        {
            if (seen[first] || distances[first] <= covered) continue;
            gap.Clear();
            Enter(first);
            float deepest = 0;
            for (int i = 0; i < gap.Count; i++)
            {
                int at = gap[i];
                deepest = MathF.Max(deepest, distances[at]);
                if (at % width > 0) Enter(at - 1);
                if (at % width < width - 1) Enter(at + 1);
                Enter(at - width);
                Enter(at + width);
            }
            if (deepest >= open) continue;
            foreach (int at in gap) distances[at] = covered;
        }

        void Enter(int at)
        {
            if (at < 0 || at >= distances.Length || seen[at] || distances[at] <= covered) return;
            seen[at] = true;
            gap.Add(at);
        }
    }

    /// <summary>Lowers the squared distances of the pixels around a segment.</summary>
    static void Measure(in LineSegment segment, float[] nearest, int spread, int width, int height)
    {
        var from = segment.From;
        var along = segment.To - from;
        float length = MathF.Max(along.LengthSquared(), 1e-12f);
        var low = Vector2.Min(segment.From, segment.To) - new Vector2(spread);
        var high = Vector2.Max(segment.From, segment.To) + new Vector2(spread);
        int left = Math.Max(0, (int)low.X), right = Math.Min(width - 1, (int)high.X);
        for (int y = Math.Max(0, (int)low.Y), top = Math.Min(height - 1, (int)high.Y); y <= top; y++)
            for (int x = left; x <= right; x++)
            {
                var away = new Vector2(x + 0.5f, y + 0.5f) - from;
                float part = Math.Clamp(Vector2.Dot(away, along) / length, 0, 1);
                ref float known = ref nearest[y * width + x];
                known = MathF.Min(known, (away - along * part).LengthSquared());
            }
    }

    /// <summary>The contour's crossings with a scanline, left to right.</summary>
    static void Cross(ReadOnlySpan<LineSegment> outline, float y, List<float> crossings)
    {
        crossings.Clear();
        foreach (var (from, to) in outline)
        {
            if (from.Y <= y == to.Y <= y) continue;
            crossings.Add(from.X + (y - from.Y) / (to.Y - from.Y) * (to.X - from.X));
        }
        crossings.Sort();
    }
}

/// <summary>A straight piece of an outline.</summary>
public readonly record struct LineSegment(Vector2 From, Vector2 To);
