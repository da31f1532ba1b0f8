/*
 * Renders scenes through Viewer and compares single pixels with expected colours. Positions are
 * fractions of the view, with y running down from the top. The clipping tests build a panel with
 * OpenPanel, lay a clay square over it with Cover, and expect clay where it shows and the paper
 * background where it is clipped. ResCommon.mInstance is static, so it is cleared before and after
 * a test to keep one scene's resources out of the next.
 */
using Client.Toolkit;
using EbonEngine;
using Pictures;

namespace Toolkit.Tests;

/// <summary>Pixel checks in a real window.</summary>
public sealed class SpriteRenderingTests : IDisposable
{
    static readonly Color32 paper = new(237, 230, 212), clay = new(204, 92, 61), sand = new(219, 184, 122);

    public SpriteRenderingTests() => ResCommon.mInstance = null;
    public void Dispose() => ResCommon.mInstance = null;

    /// <summary>
    /// Adds up the differences of the three colour channels and ignores alpha. Being off by 3 in
    /// each channel gives 9 and passes; a sum of 10 fails.
    /// </summary>
    static void Near(Color32 expected, Color32 found, string what) => Assert.True(
        Math.Abs(expected.R - found.R) + Math.Abs(expected.G - found.G) + Math.Abs(expected.B - found.B) < 10, $"{what}: {found} and not {expected}");

    [Fact]
    public void Sprites_are_rendered_and_models_are_sorted_between_them()
    {
        using var view = new Viewer(Gallery.Scenes["sprites"], 1280, 720);
        // Half a pixel is added to hit the centre of a pixel rather than the border between two.
        Color32 At(int x, int y) => view[(x + 0.5) / 1280, (y + 0.5) / 720];
        Near(paper, At(500, 235), "the centre of a hollow frame");
        Near(new(247, 240, 219), At(325, 235), "that of a full one");
        Near(new(255, 255, 255), At(1090, 100), "a lantern in bright light");
        Assert.True(At(745, 100) is var gray && gray.R == gray.G && gray.G == gray.B && gray.R is > 100 and < 230, $"a gray one: {gray}");
        Near(clay, At(370, 620), "the star");
        Near(sand, At(625, 610), "the ball over the first frame");
        Near(new(247, 240, 219), At(655, 640), "the second frame over the ball");
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Each_enclosing_panel_clips_a_widget(int panels)
    {
        const int Step = 200;   // from a panel to the next one's origin
        using var view = new Viewer(() =>
        {
            var panel = OpenPanel();
            for (int i = 0; i < panels; i++)
            {
                if (i > 0) panel = PentoTools.AddChild<UIPanel>(panel.GameObject);
                // Origins move 200 units to the right with each nested panel, and the clip regions
                // below make up for it. In the outermost panel's units, each region cuts off its
                // side 100 units from the middle: -400 + 1000 / 2 = 100 for the right one.
                panel.Transform.LocalPosition = new(i > 0 ? Step : 0, 0, 0);
                panel.clipping = UIDrawCall.Clipping.SoftClip;
                panel.clipSoftness = new(0, 0);
                // Each panel clips another side: right, top, left, bottom.
                panel.baseClipRegion = i switch
                {
                    0 => new(-400, 0, 1000, 1000),
                    1 => new(-Step, -400, 1000, 1000),
                    2 => new(400 - 2 * Step, 0, 1000, 1000),
                    _ => new(-3 * Step, 400, 1000, 1000),
                };
            }
            // Undoes the accumulated offsets, so the square is centred in the view however deep it
            // is nested.
            Cover(panel, -Step * (panels - 1));
        });
        view.Step(2);   // a change to the panel list takes one more frame
        (double X, double Y)[] sides = [(0.7, 0.5), (0.5, 0.15), (0.3, 0.5), (0.5, 0.85)];
        Near(clay, view[0.5, 0.5], "the middle");
        for (int i = 0; i < 4; i++) Near(i < panels ? paper : clay, view[sides[i].X, sides[i].Y], $"side {i}");
    }

    [Fact]
    public void A_texture_can_be_the_clip_mask()
    {
        using var view = new Viewer(() =>
        {
            var panel = OpenPanel();
            var half = new Texture(2, 1) { Filter = FilterMode.Point };
            // The left pixel is opaque white and the right one transparent white. Point filtering
            // keeps a sharp step between them in the middle of the region.
            half.SetPixels([255, 255, 255, 255, 255, 255, 255, 0]);
            panel.clipping = UIDrawCall.Clipping.TextureMask;
            panel.clipTexture = half;
            panel.baseClipRegion = new(0, 0, 400, 400);
            Cover(panel);
        });
        view.Step(2);
        Near(clay, view[0.45, 0.5], "where it is solid");
        Near(paper, view[0.55, 0.5], "where it is not");
        Near(paper, view[0.3, 0.5], "beside it");
    }

    /// <summary>720 units high.</summary>
    static UIPanel OpenPanel()
    {
        Client.Core.GameLayers.SetNames();
        var panel = PentoTools.CreateUI(false);
        panel.Get<UIRoot>()!.manualHeight = 720;
        var camera = panel.Transform.Find("Camera")!.Get<Camera>()!;
        camera.Clear = ClearMode.Color;
        camera.Background = paper;
        return panel;
    }

    static void Cover(UIPanel panel, float x = 0)
    {
        var whole = UITexture.Create(panel.GameObject);
        // The colour tints the texture, so white gives exactly clay.
        whole.mainTexture = Texture.White;
        whole.color = clay;
        whole.SetSize(640, 640);
        whole.Transform.LocalPosition = new(x, 0, 0);
    }
}
