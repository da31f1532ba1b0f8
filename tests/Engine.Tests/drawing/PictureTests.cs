/*
 * Renders scenes through a Viewer and compares single pixels with expected colours. The indexer
 * takes fractions of the window's width and height, with y growing downwards. Fixed colours go
 * through Near, which allows a small total deviation; shadows and dark strokes go through Light,
 * which compares brightness. Where a shape's exact place is uncertain, a test scans a row or a
 * grid of points instead. Most scenes come from the gallery, while the last two tests build theirs
 * from AddBody and two cameras.
 */
using EbonEngine;
using Pictures;

namespace Engine.Tests;

/// <summary>Checks a few pixels of each demo scene in the gallery, rendered in a real window.</summary>
public class PictureTests
{
    [Fact]
    public void Lit_objects_occlude_what_is_behind_them_and_are_darker_away_from_the_sun()
    {
        using var view = new Viewer(Gallery.Scenes["lit"]);
        Near(new(231, 80, 65), view[0.33, 0.47], "the red ball");
        Near(new(207, 194, 177), view[0.46, 0.64], "the white block in front of the blue one");
        Near(new(168, 204, 230), view[0.5, 0.1], "the sky");
        // The two points lie on the same ball, so only their ratio counts: if the bright one sums
        // to 400, the dark one must stay below 240.
        Assert.True(Light(view[0.37, 0.57]) < Light(view[0.3, 0.42]) * 0.6, "the ball is darker below on the right");
        Assert.True(Light(view[0.41, 0.57]) < Light(view[0.2, 0.57]) * 0.8, "its shade lies on the floor");
    }

    [Fact]
    public void Transparent_panes_are_drawn_from_back_to_front()
    {
        using var view = new Viewer(Gallery.Scenes["glass"]);
        // The red pane was made first and stands in front of the yellow one.
        var both = view[0.44, 0.4];
        // The order of the two panes decides the mixed colour. Red must lead green by more than
        // 90, which a yellow pane blended last would weaken, and green must still lead blue by
        // more than 20, so that the yellow behind shows through.
        Assert.True(both.R > both.G + 90 && both.G > both.B + 20, $"red over yellow: {both}");
        Near(new(95, 165, 212), view[0.63, 0.33], "the blue pane alone");
        Near(new(255, 140, 40), view[0.742, 0.52], "the end of the arc");
    }

    [Fact]
    public void A_second_camera_draws_its_own_part_of_the_window()
    {
        using var view = new Viewer(Gallery.Scenes["cameras"]);
        Near(new(231, 80, 65), view[0.33, 0.47], "the red ball from the front");
        Assert.True(view[0.775, 0.21] is { R: > 150, G: < 100 }, $"the red ball from above: {view[0.775, 0.21]}");
        Near(new(168, 204, 230), view[0.5, 0.1], "the sky beside the small picture");
    }

    [Fact]
    public void A_texture_shows_what_a_camera_drew_into_it()
    {
        using var view = new Viewer(Gallery.Scenes["screen"]);
        Near(new(64, 56, 89), view[0.36, 0.12], "the other camera's background, upright");
        Assert.True(view[0.408, 0.195] is var ball && ball.R > ball.G * 2, $"the red ball on the wall: {view[0.408, 0.195]}");
    }

    [Fact]
    public void A_courtyard_has_baked_shadows_projected_light_and_an_overlay_label()
    {
        using var view = new Viewer(Gallery.Scenes["courtyard"]);
        var (floor, shade) = (view[0.55, 0.85], view[0.87, 0.83]);
        Near(new(221, 200, 160), floor, "the floor in the sun");
        // Brightness alone would also accept a grey patch, so the shadow must lean towards blue as
        // well, whereas the sunlit floor leans towards red.
        Assert.True(shade.B > shade.R && Light(shade) < Light(floor) * 0.7, $"the baked shadow of a column: {shade}");
        Assert.True(view[0.65, 0.65] is { R: > 240, G: > 230 } pane && pane.B < 200, $"the yellow pane on the floor: {view[0.65, 0.65]}");
        Assert.True(Light(view[0.18, 0.17]) < Light(view[0.3, 0.17]) * 0.5, "the button");
        // Forty points from x = 0.03 to 0.108 cross the label, and one dark hit is enough, so the
        // test does not depend on where exactly a stroke falls.
        Assert.True(Enumerable.Range(0, 40).Any(i => Light(view[0.03 + i * 0.002, 0.075]) < 300), "the label above it");
    }

    [Fact]
    public void A_fire_is_bright_below_red_above_and_lights_the_ground_around_it()
    {
        using var view = new Viewer(Gallery.Scenes["fire"]);
        Assert.True(view[0.5, 0.59] is { R: > 240, G: > 200 }, $"its foot: {view[0.5, 0.59]}");
        Assert.True(view[0.5, 0.72] is var ground && ground.R > ground.B * 1.5, $"the ground before it: {ground}");
        Near(new(18, 20, 36), view[0.05, 0.1], "the night");
        // Sixty points between x = 0.47 and 0.529 are tried because the flames have no fixed
        // outline. Red must be more than double the green: with R = 180, G may be at most 89.
        Assert.True(Enumerable.Range(0, 60).Any(i => view[0.47 + i * 0.001, 0.5] is { R: > 150 } flame && flame.G < flame.R / 2), "red flames above it");
    }

    [Fact]
    public void Petals_fall_before_misty_hills()
    {
        using var view = new Viewer(Gallery.Scenes["petals"]);
        int petals = 0;
        for (int x = 0; x < 640; x++)
            for (int y = 60; y < 120; y++) // well below where they begin
                if (view[(x + 0.5) / 640, (y + 0.5) / 360] is var color && color.R > color.G + 25 && color.R > color.B + 10) petals++;
        // The strip holds 640 * 60 = 38400 pixels. The lower bound demands visible petals, the
        // upper one, about a tenth of the strip, fails if the background itself passes as pink.
        Assert.InRange(petals, 80, 4000);
        Assert.True(view[0.69, 0.375] is { R: > 245, G: > 235 }, "the sun");
        Near(new(122, 148, 165), view[0.2, 0.76], "a hill");
        Near(new(222, 216, 214), view[0.2, 0.97], "the mist at its foot");
    }

    [Fact]
    public void A_shoal_swims_round_its_rock()
    {
        using var view = new Viewer(Gallery.Scenes["shoal"]);
        Near(new(91, 97, 112), view[0.49, 0.6], "the rock");
        // The list is filled here, before the step, so it keeps the old picture to compare with.
        var before = Orange(view);
        view.Step(15);
        Assert.InRange(before.Count, 20, 400);
        // Movement shows in the overlap: of 100 orange cells at most 70 may still be orange after
        // 15 steps. The lower bound on the count above keeps an empty list from passing.
        Assert.InRange(before.Intersect(Orange(view)).Count(), 0, before.Count * 0.7);

        // Samples the middle of the cells of an 80 by 45 grid and returns those that look orange,
        // as column and row, so that two pictures can be intersected.
        static List<(int, int)> Orange(Viewer view) =>
            [.. from y in Enumerable.Range(0, 45) from x in Enumerable.Range(0, 80)
                where view[(x + 0.5) / 80, (y + 0.5) / 45] is var spot && spot.R > spot.B + 70 && spot.G < spot.R * 0.8
                select (x, y)];
    }

    [Fact]
    public void Text_is_drawn_large_and_small_with_and_without_an_outline()
    {
        using var view = new Viewer(Gallery.Scenes["text"]);
        Near(new(204, 92, 61), view[0.123, 0.12], "the middle stroke of the first character");
        Near(new(242, 235, 217), view[0.1, 0.12], "the paper beside it");
        // The face of the last character has the colour of the paper, so only its outline sets it
        // apart; both are sampled.
        Near(new(46, 107, 107), view[0.804, 0.6], "the outline of the last one");
        Near(new(242, 235, 217), view[0.822, 0.6], "its face");
        Assert.True(Enumerable.Range(0, 40).Any(i => Light(view[0.09 + i * 0.001, 0.59]) < 300), "small characters are dark");
    }

    [Fact]
    public void Buttons_are_drawn_and_bars_and_fields_show_their_values()
    {
        using var view = new Viewer(Gallery.Scenes["controls"]);
        Near(new(204, 92, 61), view[0.08, 0.14], "the first button");
        Near(new(92, 140, 173), view[0.11, 0.2917], "the slider left of its thumb");
        // The track differs from the slider's filled part by 112 + 56 + 6 = 174, far above the
        // tolerance of Near, so a slider drawn full or empty fails one of the two checks.
        Near(new(204, 196, 179), view[0.29, 0.2917], "the track on the right");
        Near(new(204, 92, 61), view[0.5, 0.2917], "the filled part of the progress bar");
        Near(new(204, 196, 179), view[0.6, 0.2917], "its empty end");
        Near(new(43, 46, 64), view[0.9375, 0.35], "the bar of the scroll bar");
        Near(new(255, 255, 255), view[0.3, 0.44], "an empty field");
        Assert.True(Enumerable.Range(0, 100).Any(i => Light(view[0.08 + i * 0.002, 0.5417]) < 350), "the text in the field below it");
    }

    [Fact]
    public void A_long_list_is_cut_off_where_its_window_ends()
    {
        using var view = new Viewer(Gallery.Scenes["list"]);
        Near(new(242, 235, 217), view[0.1, 0.125], "the first row");
        Near(new(184, 168, 143), view[0.08, 0.5], "the frame");
        // A row's colour is 58 + 67 + 74 = 199 away from the frame's, so a ninth row spilling over
        // the edge would be noticed.
        Near(new(184, 168, 143), view[0.2, 0.9225], "the frame's lower edge, over which the ninth row would go on");
        Near(new(46, 107, 107), view[0.477, 0.09], "the scroll bar at its beginning");
        Near(new(204, 194, 173), view[0.477, 0.5], "its groove");
    }

    /// <summary>
    /// The cases combine one or four samples with an effect on the upper camera; the expected
    /// picture differs only by the effect's tint.
    /// </summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(4, false)]
    [InlineData(4, true)]
    public void A_camera_that_clears_only_depth_draws_over_the_previous_image(int samples, bool hasEffect)
    {
        using var view = new Viewer(() =>
        {
            new GameObject("Below").Add<Camera>().Background = new(0.8f, 0.2f, 0.2f);
            var above = new GameObject("Above").Add<Camera>();
            above.Depth = 1;
            above.Clear = ClearMode.Depth;
            above.Samples = samples;
            // The upper camera covers the right half only, so its middle is at x = 0.75 of the
            // window.
            above.Viewport = new(0.5f, 0, 0.5f, 1);
            if (hasEffect) above.GameObject.Add<Tint>().Material = new(Shader.Find("Unlit")) { Color = new(0.5f, 1, 1) };
            AddBody(new(0.4f, 0.4f, 1), layer: 3, x: 0, z: 3);
            above.LayerMask = 1 << 3;
        });
        Near(new(204, 51, 51), view[0.1, 0.5], "the half beside it");
        // The tint also reaches what the lower camera left inside the viewport: red 0.8 * 255 =
        // 204 is halved to 102. The point beside the viewport, checked before, keeps 204.
        Near(new((byte)(hasEffect ? 102 : 204), 51, 51), view[0.95, 0.1], "what was there before");
        Near(new((byte)(hasEffect ? 51 : 102), 102, 255), view[0.75, 0.5], "the body in its middle");
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(4, false)]
    [InlineData(4, true)]
    public void A_camera_that_clears_nothing_is_occluded_by_what_the_previous_one_drew(int samples, bool hasEffect)
    {
        using var view = new Viewer(() =>
        {
            // The red body is nearer (z = 3) but drawn by the first camera, the blue one farther
            // (z = 4) and drawn by the second. Red can stay in front only if the second camera
            // tests against the depth the first one left.
            AddBody(Color.Red, layer: 3, x: 0, z: 3);
            AddBody(Color.Blue, layer: 4, x: 0.5f, z: 4);
            var first = new GameObject("First").Add<Camera>();
            first.Samples = samples;
            first.LayerMask = 1 << 3;
            var second = new GameObject("Second").Add<Camera>();
            second.Samples = samples;
            second.LayerMask = 1 << 4;
            second.Depth = 1;
            second.Clear = ClearMode.Nothing;
            if (hasEffect) second.GameObject.Add<Tint>().Material = new(Shader.Find("Unlit")) { Color = new(0.5f, 1, 0.5f) };
        });
        // The effect halves red and blue alike, 255 * 0.5 rounding to 128, so it must work on the
        // earlier image as well as on the second camera's own body.
        Near(new((byte)(hasEffect ? 128 : 255), 0, 0), view[0.55, 0.5], "the near body in front of the far one");
        Near(new(0, 0, (byte)(hasEffect ? 128 : 255)), view[0.62, 0.5], "the far body beside it");
    }

    /// <summary>
    /// Puts a quad on the given layer, which the cameras select by mask. Its unlit material lets
    /// the tests expect the plain colour, scaled to 255.
    /// </summary>
    static void AddBody(Color color, int layer, float x, float z)
    {
        var body = new GameObject("Body") { Layer = layer };
        body.Transform.Position = new(x, 0, z);
        body.Add<MeshFilter>().Mesh = Mesh.CreateQuad();
        body.Add<MeshRenderer>().SharedMaterial = new(Shader.Find("Unlit")) { Color = color };
    }

    /// <summary>
    /// Unweighted sum from 0 for black to 765 for white. Bytes are added as int, so nothing wraps.
    /// </summary>
    static int Light(Color32 color) => color.R + color.G + color.B;

    /// <summary>
    /// The three channel differences are added up and must stay below 50: deviations of 9, 10 and
    /// 15 pass with 34, while 20, 20 and 15 fail with 55.
    /// </summary>
    static void Near(Color32 expected, Color32 seen, string what) =>
        Assert.True(Math.Abs(expected.R - seen.R) + Math.Abs(expected.G - seen.G) + Math.Abs(expected.B - seen.B) < 50, $"{what}: {seen}, not {expected}");
}
