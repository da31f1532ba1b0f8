/*
 * Renders scenes in a Viewer and checks them through single pixels, read at positions given as
 * fractions of the picture. The first test probes points on both sides of clip edges against the
 * background colour. The second compares a grid of samples from before and after a panel goes over
 * to its cached texture.
 */
using Client.Core;
using Client.Toolkit;
using EbonEngine;
using Pictures;

namespace Toolkit.Tests;

/// <summary>Pixel checks of the demo scenes that <c>./play --picture</c> opens, rendered on the GPU.</summary>
public class DemoSceneTests
{
    [Fact]
    public void Nested_rotated_soft_and_masked_clip_regions_are_rendered_correctly()
    {
        using var view = new Viewer(Gallery.Scenes["clips"], 1280, 720);
        view.Step(3);
        // A corner that the scene leaves empty supplies the background colour, and IsPaper asks
        // for exact equality with it.
        var paper = view[0.01, 0.01];
        bool IsPaper(double x, double y) => view[x, y] == paper;

        // Inside the outer region, outside it, and corners of the two rotated regions that the outer one clips.
        Assert.False(IsPaper(0.05, 0.5));
        // Differs from the point before only in x, 0.02 against 0.05, so the edge of the outer
        // region must lie between them.
        Assert.True(IsPaper(0.02, 0.5));
        Assert.False(IsPaper(0.05, 0.18));
        Assert.True(IsPaper(0.05, 0.13));
        Assert.True(IsPaper(0.325, 0.45));
        Assert.True(IsPaper(0.321, 0.557));
        Assert.True(view[0.12, 0.42].R > view[0.12, 0.42].B);
        Assert.True(view[0.26, 0.56].G > view[0.26, 0.56].R);
        // Soft edges fade into the background.
        Assert.InRange(view[0.37, 0.5].B - view[0.45, 0.5].B, 10, 255);
        // Blue must be at least 10 higher near the edge than in the middle, which a hard edge
        // would not give.
        Assert.InRange(view[0.5, 0.17].B - view[0.5, 0.5].B, 10, 255);
        // The ring, its hole and its corners.
        Assert.False(IsPaper(0.73, 0.51));
        Assert.True(IsPaper(0.828, 0.5));
        Assert.True(IsPaper(0.692, 0.255));
    }

    [Fact]
    public void The_cached_texture_of_an_idle_panel_looks_like_its_widgets()
    {
        // Assigned inside the scene callback, so it can be used only after the Viewer has run
        // that.
        UIPanel panel = null!;
        using var view = new Viewer(() =>
        {
            GameLayers.SetNames();
            panel = PentoTools.CreateUI(false);
            var camera = panel.Transform.Find("Camera")!.Get<Camera>()!;
            camera.Clear = ClearMode.Color;
            camera.Background = new(0.2f, 0.5f, 0.8f);
            for (int i = 0; i < 5; i++)
            {
                var picture = PentoTools.AddChild<UITexture>(panel.GameObject);
                // Pictures next to each other in depth never share a texture, and they overlap and
                // are translucent, so blending and order both affect the samples.
                picture.mainTexture = i % 2 == 0 ? PentoTools.SpriteTexture : PentoTools.SpriteStripTexture;
                picture.depth = i;
                picture.width = 300;
                picture.height = 200;
                picture.color = new(1 - i * 0.2f, i * 0.2f, 0.5f, 0.3f + i * 0.1f);
                picture.Transform.LocalPosition = new(i * 60 - 250, i * 40 - 90, 0);
            }
        });
        // Samples the centres of 10 columns by 6 rows; i = 23 is column 3 of row 2, at x 0.35 and
        // y about 0.417.
        Color32[] Look() => [.. Enumerable.Range(0, 60).Select(i => view[(i % 10 + 0.5) / 10, (i / 10 + 0.5) / 6])];

        view.Step(3);
        var before = Look();
        // An empty screen would give one colour and make the later comparison meaningless.
        Assert.InRange(before.Distinct().Count(), 6, 60);
        UIPanel.EnableStaticBatch = panel.CanStaticBatch = true;
        // Gives the untouched panel time to switch to its texture. The flag is static, so it is
        // reset even if a step throws, or it would leak into other tests.
        try { view.Step(160); }
        finally { UIPanel.EnableStaticBatch = false; }
        Assert.All(panel.drawCalls, static drawCall => Assert.True(drawCall.BatchHide));
        Assert.All(before.Zip(Look()), static pair =>
        {
            // Allows rounding of up to 3 levels per channel from the extra pass through a texture.
            Assert.InRange(pair.Second.R, pair.First.R - 3, pair.First.R + 3);
            Assert.InRange(pair.Second.G, pair.First.G - 3, pair.First.G + 3);
            Assert.InRange(pair.Second.B, pair.First.B - 3, pair.First.B + 3);
        });
    }
}
