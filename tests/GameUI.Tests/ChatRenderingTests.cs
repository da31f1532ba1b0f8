using Client.Toolkit;
using EbonEngine;
using Pictures;

namespace GameUI.Tests;

/// <summary>Pixel checks of the chat demo scene.</summary>
public sealed class ChatRenderingTests : IDisposable
{
    readonly Viewer view;

    public ChatRenderingTests()
    {
        ResCommon.mInstance = null;
        UILabel.ClearFont();
        view = new(Gallery.Scenes["chat"], 1280, 720);
        view.Step(2);
    }

    public void Dispose()
    {
        view.Dispose();
        UILabel.ClearFont();
        ResCommon.mInstance = null;
        UIHelper.UIUseAsynDecode = true;
    }

    /// <summary>Counts the matching pixels of an area, given from the top left.</summary>
    int Count(int left, int right, int top, int bottom, Func<Color32, bool> isMeant)
    {
        int count = 0;
        for (int y = top; y < bottom; y++)
            for (int x = left; x < right; x++)
                if (isMeant(view[(x + 0.5) / 1280, (y + 0.5) / 720])) count++;
        return count;
    }

    [Fact]
    public void Text_and_sprites_are_drawn_on_one_line_in_their_colours()
    {
        // The channel badge, the speaker's name, the message and an emoticon in it.
        Assert.True(Count(282, 322, 132, 154, static color => color is { R: < 60, G: > 90 and < 120, B: > 90 and < 120 }) > 400);
        Assert.True(Count(330, 397, 132, 154, static color => color is { R: < 60, G: > 90 and < 120, B: > 90 and < 120 }) > 200);
        Assert.True(Count(420, 610, 132, 154, static color => color is { R: < 60, G: < 60, B: < 80 }) > 400);
        Assert.True(Count(612, 650, 125, 160, static color => color is { R: > 230, B: < 110 }) > 300);
        Assert.Equal(0, Count(262, 1018, 162, 198, static color => color.R < 200));
    }
}
