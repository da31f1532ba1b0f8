/*
 * Tests the value types for curves, colours and rectangles at their edges: times outside the keys,
 * channels out of range, and sides that touch. The tests only compare results and need no Stage.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

public class ValueTests
{
    /// <summary>
    /// The keys are passed unsorted. Between 0 and 1 the curve is a cubic that leaves with slope 1
    /// and arrives with slope 0: at 0.5 the end value gives 0.5 and the first slope 0.125, together
    /// 0.625.
    /// </summary>
    [Theory]
    [InlineData(-5, 0)]
    [InlineData(0, 0)]
    [InlineData(0.25, 0.296875)]
    [InlineData(0.5, 0.625)]
    [InlineData(1, 1)]
    [InlineData(2, 2)]
    [InlineData(9, 3)]
    public void A_curve_follows_its_keys_and_tangents_and_is_constant_outside_them(float time, float value) =>
        Assert.Equal(value, new Curve(new(1, 1, 0, 1), new(0, 0, 5, 1), new(3, 3, 1, 9)).Evaluate(time), 1e-6f);

    [Fact]
    public void Colours_interpolate_and_convert_to_bytes_and_back()
    {
        Assert.Equal(new Color(0.5f, 0, 0.5f), Color.Lerp(Color.Red, Color.Blue, 0.5f));
        Assert.Equal(Color.Blue, Color.Lerp(Color.Red, Color.Blue, 7));
        Assert.Equal(new Color32(255, 128, 0, 255), (Color32)new Color(1.5f, 0.5f, -1));
        for (int i = 0; i < 256; i++)
        {
            // The casts wrap around, so 206 + 50 becomes 0. The offsets keep the four channels
            // different, which would reveal swapped ones.
            var bytes = new Color32((byte)i, (byte)(i + 50), (byte)(i + 100), (byte)(i + 150));
            Assert.Equal(bytes, (Color32)(Color)bytes);
        }
    }

    [Fact]
    public void Neighbouring_rectangles_share_no_point()
    {
        Rect left = new(0, 0, 2, 3), right = new(2, 0, 4, 3), above = new(0, 3, 2, 2);
        Assert.False(left.Overlaps(right) || right.Overlaps(left) || left.Overlaps(above) || above.Overlaps(left));
        Assert.True(left.Overlaps(right with { X = 1.9f }) && left.Overlaps(above with { Y = 2.9f }));
        // The left edge belongs to a rectangle and the right edge does not, so a point on a shared
        // border lies in exactly one of two neighbours.
        Assert.True(right.Contains(new(2, 1)) && !left.Contains(new(2, 1)) && left.Contains(Vector2.Zero));
        Assert.True(above.Contains(new(1, 3)) && !left.Contains(new(1, 3)));
        Assert.False(right.Contains(Vector2.One) || above.Contains(Vector2.One));
    }
}
