/*
 * Packs small text sources in which a clip names something to animate, and checks that the object
 * playing it has that target. Clip, target and player are joined into one source or split over two
 * bundles, and the expected message then tells which line is blamed. A failed pack surfaces as a
 * SourceError whose whole text is compared.
 */
namespace Packer.Tests;

/// <summary>Clips are checked against the objects that play them.</summary>
public sealed class ClipTargetTests : IDisposable
{
    const string Sway = "clip sway 1 on bones\n", Turn = "\n    turn 0 0 9 0\n";
    /// <summary>
    /// Guard plays sway only through the controller moves. It ends in a newline so that it can
    /// follow other text.
    /// </summary>
    const string Guard = """
        skeleton bones
          hips 0 1 0
            arm 1 1 0
        controller moves sway
        object guard
          skeleton bones
          Animator
            controller moves
          object lamp
            Light

        """;

    readonly PackingFolder folder = new();

    public void Dispose() => folder.Dispose();

    string ErrorOfPacking() => Assert.Throws<SourceError>(() => folder.Pack()).Message;

    [Theory]
    [InlineData("a.bundle", "  hips/armm" + Turn, "has no 'hips/armm'")]
    [InlineData("a.bundle", "  lammp\n    value GameObject Active 0 1\n", "has no 'lammp'")]
    [InlineData("a.bundle", "  arm\n    value Light enabled 0 1\n", "has no Light on 'hips/arm'")]
    [InlineData("a.bundle", "  self\n    value Material _Color.a 0 1\n", "has no Material")]
    [InlineData("effect/a.effect", "  hips/armm" + Turn, "has no 'hips/armm'")]
    public void A_target_that_the_player_lacks_is_reported_with_its_line(string file, string target, string cause)
    {
        folder.Write("bundles/" + file, Sway + target + Guard);
        Assert.Equal($"bundles/{file}:2: 'guard' plays the clip 'sway', but {cause}", ErrorOfPacking());
    }

    [Fact]
    public void A_clip_of_another_bundle_is_reported_at_its_player()
    {
        folder.Write("bundles/clips.bundle", "clip open 1\n  lid" + Turn);
        folder.Write("bundles/props.bundle", "object room\n  object lid\n  object chest\n    Animation\n      clips clips:open");
        Assert.Equal("bundles/props.bundle:4: 'chest' plays the clip 'open', but has no 'lid'", ErrorOfPacking());
    }

    /// <summary>
    /// The thief has no lamp, yet packing succeeds because the guard, playing the same clip, has
    /// one.
    /// </summary>
    [Fact]
    public void A_shared_clip_may_animate_what_only_one_of_its_players_has()
    {
        const string WithoutLamp = "object thief\n  skeleton bones\n  Animator\n    controller moves\n";
        folder.Write("bundles/a.bundle", Sway + "  lamp\n    value Light enabled 0 1\n" + WithoutLamp + Guard);
        folder.Pack();
        Assert.NotEmpty(folder.Packed("assetbundle/android/a.ebon3d"));
    }
}
