namespace EbonEngine;

/// <summary>
/// Turns a character drawn large into a small picture of distances: 0.5 on the outline, more inside, and 0 or 1 as far
/// away as the spread reaches.
/// </summary>
static class DistanceField
{
    const float Far = 1e10f;

    /// <param name="scale">How many times larger than the result the character was drawn.</param>
    /// <param name="spread">In pixels of the result, which is wider by it on every side.</param>
    /// <param name="shift">Clear pixels of the drawing to add on the left and below, so that both grids meet.</param>
    public static byte[] Compute(in GlyphImage glyph, int scale, int spread, (int X, int Y) shift, int width, int height)
    {
        int margin = spread * scale, fullWidth = width * scale, fullHeight = height * scale;
        var (outside, inside) = (new float[fullWidth * fullHeight], new float[fullWidth * fullHeight]);
        Array.Fill(outside, Far);
        for (int y = 0; y < glyph.Height; y++)
            for (int x = 0; x < glyph.Width; x++)
            {
                // A pixel that is covered in part lies that part across the outline.
                float covered = glyph.Coverage[y * glyph.Width + x] / 255f, beyond = covered - 0.5f;
                int at = (y + shift.Y + margin) * fullWidth + x + shift.X + margin;
                outside[at] = covered == 0 ? Far : beyond >= 0 ? 0 : beyond * beyond;
                inside[at] = covered == 1 ? Far : beyond <= 0 ? 0 : beyond * beyond;
            }
        SpreadOut(outside, fullWidth, fullHeight);
        SpreadOut(inside, fullWidth, fullHeight);

        var field = new byte[width * height];
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
            {
                float sum = 0;
                for (int row = 0; row < scale; row++)
                    for (int column = 0; column < scale; column++)
                    {
                        int at = (y * scale + row) * fullWidth + x * scale + column;
                        sum += MathF.Sqrt(inside[at]) - MathF.Sqrt(outside[at]);
                    }
                float distance = sum / (scale * scale) / scale;
                field[y * width + x] = (byte)Math.Clamp(MathF.Round((0.5f + distance / (2 * spread)) * 255), 0, 255);
            }
        return field;
    }

    /// <summary>Gives every place the least of all squared distances plus what stands there.</summary>
    static void SpreadOut(float[] grid, int width, int height)
    {
        int longest = Math.Max(width, height);
        var (line, places, borders) = (new float[longest], new int[longest], new float[longest + 1]);
        for (int x = 0; x < width; x++) SpreadLine(grid, x, width, height);
        for (int y = 0; y < height; y++) SpreadLine(grid, y * width, 1, width);

        // The lowest of all parabolas that stand on the line's places.
        void SpreadLine(float[] grid, int start, int step, int length)
        {
            for (int i = 0; i < length; i++) line[i] = grid[start + i * step];
            (places[0], borders[0], borders[1]) = (0, -Far, Far);
            int last = 0;
            for (int i = 1; i < length; i++)
            {
                float border;
                while ((border = Border(i, places[last])) <= borders[last]) last--;
                places[++last] = i;
                (borders[last], borders[last + 1]) = (border, Far);
            }
            for (int i = 0, at = 0; i < length; i++)
            {
                while (borders[at + 1] < i) at++;
                float away = i - places[at];
                grid[start + i * step] = line[places[at]] + away * away;
            }
        }

        float Border(int a, int b) => (line[a] - line[b] + (float)a * a - (float)b * b) / (2 * (a - b));
    }
}
