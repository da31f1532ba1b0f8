/*
 * Computes repeatable noise without stored state. Fractal adds four octaves of Smooth, which
 * blends the values that Random hashes from the four surrounding lattice points.
 */
using System.Numerics;

namespace Packer;

/// <summary>Seeded value noise from 0 to 1: the same seed gives the same values.</summary>
static class ValueNoise
{
    public static float Fractal(Vector2 at, int seed)
    {
        float sum = 0, amplitude = 0.5f, all = 0;
        for (int octave = 0; octave < 4; octave++)
        {
            sum += Smooth(at, seed + octave) * amplitude;
            // The weights add up to 0.9375, so dividing by their sum keeps the result within 0 to
            // 1.
            all += amplitude;
            at = at * 2;
            amplitude = amplitude / 2;
        }
        return sum / all;
    }

    static float Smooth(Vector2 at, int seed)
    {
        // Floor, unlike a cast, also suits negative positions: -0.5 lies in cell -1 with part 0.5.
        int x = (int)MathF.Floor(at.X), y = (int)MathF.Floor(at.Y);
        var part = at - new Vector2(x, y);
        // Flattens the slope at lattice points, which hides the cell borders.
        part = part * part * (new Vector2(3) - 2 * part);
        return float.Lerp(
            float.Lerp(Random(x, y, seed), Random(x + 1, y, seed), part.X),
            float.Lerp(Random(x, y + 1, seed), Random(x + 1, y + 1, seed), part.X), part.Y);
    }

    public static float Random(int x, int y, int seed)
    {
        uint bits = unchecked((uint)x * 0x9E3779B1 ^ (uint)y * 0x85EBCA77 ^ (uint)seed * 0xC2B2AE3D);
        bits = unchecked((bits ^ bits >> 15) * 0x2C1B3C6D);
        bits = unchecked((bits ^ bits >> 12) * 0x297A2D39);
        return (bits ^ bits >> 15) / (float)uint.MaxValue;
    }
}
