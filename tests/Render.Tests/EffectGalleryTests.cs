/*
 * Renders scenes of the effect gallery in a viewer and samples colours at positions given as
 * fractions of the image, to check that comparisons show a difference and captions stay visible.
 */
using Pictures;

namespace Render.Tests;

public sealed class EffectGalleryTests
{
    public static TheoryData<string> Comparisons => [.. EffectGallery.Scenes.Keys.Where(static name => name != "ripple" && !name.StartsWith("transition"))];

    [Theory]
    [MemberData(nameof(Comparisons))]
    public void The_two_halves_of_a_demo_scene_differ(string name)
    {
        using var view = new Viewer(EffectGallery.Scenes[name], 192, 108);
        view.Step(8);
        // The captions could differ between the halves by themselves and so hide an effect that
        // does nothing.
        foreach (var captions in EbonEngine.GameObject.FindAll<Captions>()) captions.Enabled = false;
        view.Step();
        var spots = Enumerable.Range(0, 96 * 80).Select(static i => (X: (i % 96 + 0.5) / 192, Y: (i / 96 + 20.5) / 108));
        // Adding 0.5 moves a spot to the same place in the right half.
        Assert.Contains(spots, spot => Math.Abs(view[spot.X, spot.Y].R - view[spot.X + 0.5, spot.Y].R) > 8);
    }

    [Fact]
    public void A_caption_lies_over_things_that_are_close_to_the_camera()
    {
        using var view = new Viewer(EffectGallery.Scenes["gray"], 320, 320);
        Assert.Contains(Enumerable.Range(0, 40 * 30), i => view[(16 + i % 40) / 320.0, (12 + i / 40) / 320.0].R > 200);
    }
}
