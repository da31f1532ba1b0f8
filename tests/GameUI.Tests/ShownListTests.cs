/*
 * Renders the gallery scene with two lists side by side and compares them point by point. Single
 * points may differ moderately, but the average difference has to stay very small.
 */
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Pictures;

namespace GameUI.Tests;

public sealed class ShownListTests : IDisposable
{
    /// <summary>
    /// The shared instance is reset before and after, so no state passes between tests.
    /// </summary>
    public ShownListTests() => ResCommon.mInstance = null;

    public void Dispose()
    {
        LuaScriptMgr.Instance.Destroy();
        ResCommon.mInstance = null;
    }

    [Fact]
    public void A_render_texture_list_looks_like_a_clipped_one()
    {
        using var view = new Viewer(Gallery.Scenes["lists"], 1280, 720);
        view.Step(5);
        int spots = 0, dark = 0, difference = 0;
        // This grid has 200 rows of 120 points, 24000 in all.
        for (int y = 60; y < 660; y += 3)
            for (int x = 40; x < 400; x += 3)
            {
                // The second list lies 420 pixels to the right.
                Color32 sliding = At(x, y), cached = At(x + 420, y);
                int here = Math.Abs(sliding.R - cached.R) + Math.Abs(sliding.G - cached.G) + Math.Abs(sliding.B - cached.B);
                Assert.True(here < 150, $"at {x}, {y}: {cached} and not {sliding}");
                difference += here;
                spots++;
                if (sliding.R < 100) dark++;
            }
        Assert.InRange(dark, 100, spots / 2);   // text is drawn
        Assert.InRange((double)difference / spots, 0, 3);

        // Adding 0.5 hits the middle of a pixel.
        Color32 At(int x, int y) => view[(x + 0.5) / 1280, (y + 0.5) / 720];
    }
}
