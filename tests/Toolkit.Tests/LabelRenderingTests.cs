using Client.Toolkit;
using EbonEngine;
using Pictures;

namespace Toolkit.Tests;

/// <summary>Pixel checks of rendered labels.</summary>
public sealed class LabelRenderingTests : IDisposable
{
    readonly Viewer view;

    public LabelRenderingTests()
    {
        ResCommon.mInstance = null;
        UILabel.ClearFont();
        view = new(Gallery.Scenes["labels"], 1280, 720);
    }

    public void Dispose()
    {
        view.Dispose();
        UILabel.ClearFont();
        ResCommon.mInstance = null;
    }

    /// <summary>The text coverage of an area of the frame, given in pixels from the top left.</summary>
    float Ink(int left, int right, int top, int bottom)
    {
        float ink = 0;
        for (int y = top; y < bottom; y++)
            for (int x = left; x < right; x++) ink += 1 - view[(x + 0.5) / 1280, (y + 0.5) / 720].G / 230f;
        return ink;
    }

    [Theory]
    [InlineData(28, 44)]
    [InlineData(46, 65)]
    [InlineData(67, 92)]
    [InlineData(94, 130)]
    [InlineData(132, 182)]
    [InlineData(188, 256)]
    public void SDF_text_is_as_dark_as_rasterised_text(int top, int bottom)
    {
        float distances = Ink(0, 640, top, bottom), pixels = Ink(640, 1280, top, bottom);
        Assert.InRange(distances / pixels, 0.92f, 1.08f);
    }

    [Theory]
    [InlineData(20)]    // an SDF font
    [InlineData(660)]   // a dynamic font
    public void Outlines_and_letters_have_their_colours(int left)
    {
        // The stem of the first large character and its surroundings.
        var colors = Enumerable.Range(0, 110).Select(x => view[(left + x) / 1280.0, 620 / 720.0]).ToArray();
        int outline = Array.FindIndex(colors, static color => color is { R: < 60, G: < 60, B: > 55 });
        int letter = Array.FindIndex(colors, static color => color.R > 190 && color.G < 110);
        Assert.InRange(outline, 0, letter - 1);
    }
}
