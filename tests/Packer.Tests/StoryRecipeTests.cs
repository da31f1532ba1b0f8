/*
 * Feeds faulty stories to the packer and compares the start of the error message, which names the
 * file, the line and the reason. Each case is a source text with its expected message. The lines
 * are counted from 1 over the whole bundle file, clips and controllers included.
 */
namespace Packer.Tests;

/// <summary>Errors in a story are reported with their line. Actor.Tests plays valid stories.</summary>
public sealed class StoryRecipeTests
{
    const string Begin = "story trip\n  object Boat\n  cutscene 2\n", Track = Begin + "    track Boat\n      ";

    [Theory]
    [InlineData("story other", "1: the story 'other' must stand in bundles/story/other.bundle")]
    [InlineData(Begin + "    move 0 1 0 0 0", "4: a cutscene has no 'move'")]
    [InlineData(Begin + "    track Hero", "4: the story has no object 'Hero'")]
    [InlineData(Begin + "    track Boat\n    track Boat", "5: 'Boat' is there already")]
    [InlineData(Begin + "    shot 0 Boat", "4: 'trip/Boat' has no Camera")]
    [InlineData(Track + "hide 3", "5: the cutscene is over after 2 seconds")]
    [InlineData(Track + "move 1 1.5 0 0 0", "5: the cutscene is over after 2 seconds")]
    [InlineData(Track + "hide -1", "5: the time must not be negative")]
    [InlineData(Track + "sound 0", "5: 'Boat' has no AudioSource")]
    [InlineData(Track + "play 0 wave", "5: 'Boat' has no Animator")]
    [InlineData("clip wave 1\n  self\n    move 0 0 0 0\ncontroller boat wave\nstory trip\n  object Boat\n    Animator\n      controller boat\n"
        + "  cutscene 2\n    track Boat\n      play 0 wvae", "11: 'Boat' has no animation 'wvae': wave")]
    [InlineData(Track + "ScreenBloomEvent 0", "5: 'Boat' has no Camera")]
    [InlineData(Track + "FadeInEvent 0", "5: 'FadeInEvent' belongs on the track of GuiTrigger")]
    [InlineData(Track + "Camera 0", "5: a track has no 'Camera'")]
    [InlineData(Track + "BlinkEffectEvent 0\n        speed 2", "6: BlinkEffectEvent has no field 'speed'")]
    public void An_error_is_reported_with_its_line(string source, string error)
    {
        using var folder = new PackingFolder();
        folder.Write("bundles/story/trip.bundle", source);
        // StartsWith leaves room for further text after the expected part.
        Assert.StartsWith("bundles/story/trip.bundle:" + error, Assert.Throws<SourceError>(() => folder.Pack()).Message);
    }
}
