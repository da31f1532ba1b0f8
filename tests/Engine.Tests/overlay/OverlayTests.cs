/*
 * Checks that overlay controls are drawn, and react to the mouse, while an enabled script issues
 * them in OnOverlay. Overlay rectangles count y downwards from the top, whereas vertices and mouse
 * positions count it upwards, hence the 300 - y below.
 */
using EbonEngine;

namespace Engine.Tests;

public sealed partial class Notes : ScriptBehaviour
{
    public int Clicks;

    protected override void OnOverlay()
    {
        Overlay.Label(new(30, 10, 200, 30), "Two\nlines");
        if (Overlay.Button(new(10, 50, 100, 30), "Press")) Clicks++;
    }
}

public class OverlayTests
{
    [Fact]
    public void Labels_and_buttons_are_drawn_as_long_as_a_script_asks_for_them()
    {
        using var stage = new Stage(400, 300);
        var notes = new GameObject("Notes").Add<Notes>();
        stage.Step();
        // The button's box, and the glyphs of the label and the button.
        Assert.Equal([4, 4 * "Two lines Press".Replace(" ", "").Length], stage.Draws.Select(d => d.Mesh.VertexCount));
        // The first vertex is the button's lower left corner, as its box ends 50 + 30 = 80 below
        // the top.
        Assert.Equal(new(10, 300 - 80, 0), stage.Draws[0].Mesh.Vertices[0]);
        var letters = stage.Draws[1].Mesh.Vertices;
        Assert.True(letters[0] is { X: > 29 and < 34, Y: > 300 - 35 and < 300 - 20 }, $"the label is at {letters[0]}");
        // A glyph has four vertices, so 4 starts the w and 12 the l.
        Assert.True(letters[4].X > letters[0].X + 4 && letters[12].Y < letters[0].Y - 10, "the w stands beside the T, and the second line below it");

        Click(60, 300 - 65);
        Assert.Equal(1, notes.Clicks);
        Click(60, 100);
        Assert.Equal(1, notes.Clicks);

        notes.Enabled = false;
        stage.Step();
        Assert.Empty(stage.Draws);

        void Click(float x, float y)
        {
            stage.Window.MouseMove(x, y);
            stage.Window.MouseDown();
            stage.Step();
            stage.Window.MouseUp();
            stage.Step();
        }
    }
}
