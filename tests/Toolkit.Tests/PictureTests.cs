using Pictures;

namespace Toolkit.Tests;

/// <summary>A few spots of the scenes that <c>./play --picture</c> opens, as the graphics device draws them.</summary>
public class PictureTests
{
    [Fact]
    public void Regions_cut_in_regions_turned_with_soft_edges_and_with_a_picture()
    {
        using var view = new Viewer(Gallery.Scenes["clips"], 1280, 720);
        view.Step(3);
        var paper = view[0.01, 0.01];
        bool IsPaper(double x, double y) => view[x, y] == paper;

        // The outer region, beside it, and a corner of the turned one, which the outer one cuts off.
        Assert.False(IsPaper(0.05, 0.5));
        Assert.True(IsPaper(0.02, 0.5));
        Assert.True(IsPaper(0.325, 0.45));
        Assert.True(view[0.12, 0.42].R > view[0.12, 0.42].B);
        Assert.True(view[0.26, 0.56].G > view[0.26, 0.56].R);
        // Soft edges come out of the paper.
        Assert.InRange(view[0.37, 0.5].B - view[0.45, 0.5].B, 10, 255);
        // The ring, its hole and its corners.
        Assert.False(IsPaper(0.73, 0.51));
        Assert.True(IsPaper(0.828, 0.5));
        Assert.True(IsPaper(0.692, 0.255));
    }
}
