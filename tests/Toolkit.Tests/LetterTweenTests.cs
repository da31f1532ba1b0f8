/*
 * Checks the per-letter tweens by stepping frames by hand and reading what they leave in a label's
 * geometry: rectangles through TextWall and vertex colours through ColorOf. A test begins a tween
 * on a label's object, steps a set number of frames and compares the quads with values worked out
 * from the elapsed time. Quads follow the order of the letters, so an index picks the letter that
 * should have arrived, be under way or still wait. Values at rest have to be read before the tween
 * begins.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;

namespace Toolkit.Tests;

public sealed class LetterTweenTests : IDisposable
{
    readonly TextWall wall = new();
    public void Dispose() => wall.Dispose();

    /// <summary>
    /// The array holds four colours per quad, so quad 3 starts at entry 12. Its first corner stands
    /// for the whole quad.
    /// </summary>
    Color32 ColorOf(UILabel label, int quad) => label.geometry.cols[quad * 4];

    [Theory]
    [InlineData("semibold", 1)]
    [InlineData("plain", 5)]
    public void Letters_cycle_through_the_colours_with_a_delay_between_them(string font, int copies)
    {
        var label = wall.Label("abcd", 24, font);
        label.effectStyle = UILabel.Effect.Outline;
        wall.Stage.Step();
        TweenColorLetters.BeginColorTween(label.GameObject, 1, AnimationLetterOrder.Reverse, [Color.Black, Color.Red, Color.White]);
        wall.Stage.Step(1, 0.25);
        wall.Stage.Step(1, 0.5);

        // The last letter has begun first, and is half a second into its cycle: between the second and the third colour.
        for (int copy = 0; copy < copies; copy++)
        {
            // Quads are grouped by copy of the text, four letters each, so copy 1 has its last
            // letter at quad 7. Alpha is set to 255 to compare only the colour.
            Assert.Equal((Color32)new Color(1, 0.5f, 0.5f), ColorOf(label, copy * 4 + 3) with { A = 255 });
            Assert.Equal((Color32)new Color(0.25f, 0, 0), ColorOf(label, copy * 4 + 2) with { A = 255 });
            Assert.Equal((Color32)new Color(1, 0.75f, 0.75f), ColorOf(label, copy * 4) with { A = 255 });
        }
        // Half a second more completes the one-second cycle, which wraps to the first colour
        // instead of stopping at the last.
        wall.Stage.Step(1, 0.5);
        Assert.Equal((Color32)Color.Black, ColorOf(label, 3) with { A = 255 });
    }

    [Fact]
    public void A_duration_of_zero_shows_the_last_colour()
    {
        var label = wall.Label("ab");
        TweenColorLetters.BeginColorTween(label.GameObject, 0, AnimationLetterOrder.Random, [Color.Black, Color.Blue, Color.Red]);
        wall.Stage.Step(3);
        Assert.Equal((Color32)Color.Red, ColorOf(label, 1));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(0)]
    public void Letters_animate_to_their_final_positions(float duration)
    {
        var label = wall.Label("abc");
        var at = wall.QuadsOf(label);
        var tween = TweenLetters.BeginTween(label.GameObject, duration, TweenType.Linear, UITweener.Style.Once, AnimationLetterOrder.Forward,
            0, false, Vector2.Zero, Vector2.Zero, new(50, 100, 0), Vector3.Zero, new(2), 0);
        if (duration > 0)
        {
            // After half a second the first letter has arrived and is opaque, while the third has
            // not begun and shows the start values: shifted by (50, 100), twice the size and
            // invisible.
            wall.Stage.Step(2, 0.25);
            var coming = wall.QuadsOf(label);
            Assert.True(Vector4.Distance(at[0], coming[0]) < 0.01f);
            Assert.Equal(255, ColorOf(label, 0).A);
            // Scaling moves the edges but not the centre, so the shift is measured from the
            // centre, less half the resting width.
            Assert.Equal(at[2].X + 50, (coming[2].X + coming[2].Z) / 2 - (at[2].Z - at[2].X) / 2, 0.1f);
            Assert.Equal(at[2].Y + 100, (coming[2].Y + coming[2].W) / 2 - (at[2].W - at[2].Y) / 2, 0.1f);
            Assert.Equal((at[2].Z - at[2].X) * 2, coming[2].Z - coming[2].X, 0.1f);
            Assert.Equal(0, ColorOf(label, 2).A);
        }
        wall.Stage.Step(8, 0.25);
        Assert.False(tween.Enabled);
        Assert.Equal(at, wall.QuadsOf(label));
    }

    [Fact]
    public void Letters_that_arrive_are_as_translucent_as_their_label()
    {
        var label = wall.Label("abc");
        label.alpha = 0.5f;
        Fall(label);
        wall.Stage.Step(6, 0.1);
        // Half of 255 is 127.5, and the range leaves room for rounding.
        Assert.InRange(ColorOf(label, 0).A, 126, 128);
        Assert.Equal(0, ColorOf(label, 2).A);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Letters_are_at_rest_when_their_tween_is_disabled(bool colours)
    {
        var label = wall.Label("abc");
        var atRest = (wall.QuadsOf(label)[2], ColorOf(label, 2));
        ScriptBehaviour tween = colours ? TweenColorLetters.BeginColorTween(label.GameObject, 1, AnimationLetterOrder.Forward, [Color.Black, Color.Red])
            : Fall(label);
        wall.Stage.Step(4, 0.1);
        Assert.NotEqual(atRest, (wall.QuadsOf(label)[2], ColorOf(label, 2)));
        tween.Enabled = false;
        wall.Stage.Step();
        Assert.Equal(atRest, (wall.QuadsOf(label)[2], ColorOf(label, 2)));
    }

    [Fact]
    public void A_letter_tween_that_ran_backward_begins_at_its_start()
    {
        var label = wall.Label("abc");
        var tween = Fall(label);
        wall.Stage.Step(8, 0.1);
        tween.PlayReverse();
        wall.Stage.Step(2, 0.1);
        Fall(label);
        wall.Stage.Step(4, 0.1);
        // Reads the component from the first call, so the second has to restart that one. From
        // zero, four frames of 0.1 reach about 0.4; going on forward from about 0.6 would have
        // finished it.
        Assert.True(tween.Enabled);
        Assert.InRange(tween.tweenFactor, 0.2f, 0.5f);
    }

    static TweenLetters Fall(UILabel label) => TweenLetters.BeginTween(label.GameObject, 1, TweenType.Linear, UITweener.Style.Once,
        AnimationLetterOrder.Forward, 0, false, Vector2.Zero, Vector2.Zero, new(0, 100, 0), Vector3.Zero, new(2), 0);
}
