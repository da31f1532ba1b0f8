/*
 * Runs animation clips through the components that start them and reads the result from positions,
 * alpha or mesh bounds. Door builds the usual target, played by an Animation or by an Animator, so
 * that one test body can cover both. Most steps last 0.25 s and the clips one second, so expected
 * positions follow from counting steps. Play direction, interruption, hiding and end reports are
 * checked this way, followed by a fading widget and a skeleton's mesh.
 */
using System.Numerics;
using Client.Toolkit;
using EbonEngine;
using static Client.Toolkit.AnimationOrTween;

namespace Toolkit.Tests;

/// <summary>Animation clips played by buttons and toggles. The door's X position shows their progress.</summary>
public sealed class ClipTests : IDisposable
{
    readonly TouchScreen screen = new();
    readonly List<string> heard = [];

    public void Dispose() => screen.Dispose();

    /// <summary>
    /// Moves the door from 0 to 8 along X in one second, so X is eight times the clip time: two
    /// steps of 0.25 s give 4. Each read builds a new clip, so doors do not share one.
    /// </summary>
    static AnimationClip Open => new("open", 1, PlayMode.Once,
        [BoneTrack.Of("", BoneParts.Position, 2, static at => new(new(at * 8, 0, 0), Quaternion.Identity))]);

    /// <summary>
    /// Adds one of the two players. Tests may then assign both Get&lt;Animation&gt;() and
    /// Get&lt;Animator&gt;() to a component, as the one that is missing is null. Automatic play is
    /// off, so the door waits at 0.
    /// </summary>
    GameObject Door(bool controlled)
    {
        var door = new GameObject("door", screen.Panel.Transform);
        if (controlled) door.Add<Animator>().Controller = new("doors", Open);
        else
        {
            var animation = door.Add<Animation>();
            animation.PlayAutomatically = false;
            animation.Clip = Open;
        }
        return door;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_button_plays_a_clip_on_press_and_reverses_it_on_release(bool controlled)
    {
        var door = Door(controlled);
        var button = screen.Area("button", 0, 0).GameObject.Add<UIPlayAnimation>();
        button.target = door.Get<Animation>();
        button.animator = door.Get<Animator>();
        button.trigger = Trigger.OnPress;
        EventDelegate.Add(button.onFinished, () => heard.Add("finished"));
        Time.Scale = 0;   // UI animations run while the game is paused

        button.GameObject.Send("OnPress", true);
        screen.Stage.Step(2, 0.25);
        Assert.Equal(4, door.Transform.LocalPosition.X, 0.01f);
        button.GameObject.Send("OnPress", false);
        // A drop follows the release here and must not start another run: after one step the door
        // is at 2, which is 4 less a quarter second of closing.
        button.GameObject.Send("OnDrop", door);
        screen.Stage.Step(1, 0.25);
        Assert.Equal(2, door.Transform.LocalPosition.X, 0.01f);
        // The opening was interrupted halfway and reports no end. The single "finished" below
        // belongs to the completed closing.
        Assert.Empty(heard);
        screen.Stage.Step(2, 0.25);
        Assert.Equal(0, door.Transform.LocalPosition.X, 0.01f);
        Assert.Equal(["finished"], heard);
    }

    /// <summary>
    /// The release reaches the button while the panel hides it and the door, when nothing can play.
    /// The closing must be kept and carried out after both are shown again.
    /// </summary>
    [Fact]
    public void A_door_whose_button_is_released_while_both_are_hidden_closes_when_they_are_shown()
    {
        var button = screen.Area("button", 0, 0).GameObject.Add<UIPlayAnimation>();
        var door = Door(controlled: false);
        button.target = door.Get<Animation>();
        button.trigger = Trigger.OnPress;
        screen.Stage.Step();
        button.GameObject.Send("OnPress", true);
        screen.Stage.Step(6, 0.25);
        Assert.Equal(8, door.Transform.LocalPosition.X, 0.01f);
        screen.Panel.GameObject.Active = false;
        button.GameObject.Send("OnPress", false);
        screen.Panel.GameObject.Active = true;
        screen.Stage.Step(6, 0.25);
        Assert.Equal(0, door.Transform.LocalPosition.X, 0.01f);
    }

    [Fact]
    public void An_inactive_target_is_activated_to_play_and_deactivated_after_the_reverse()
    {
        var door = Door(controlled: false);
        door.Active = false;
        var clip = door.Get<Animation>();
        // An inactive target is refused unless EnableThenPlay is given; a clip name the door does
        // not have is refused even then.
        Assert.Null(ActiveAnimation.Play(clip, "open", Direction.Forward));
        Assert.Null(ActiveAnimation.Play(clip, "close", Direction.Forward, EnableCondition.EnableThenPlay));
        var active = ActiveAnimation.Play(clip, "", Direction.Toggle, EnableCondition.EnableThenPlay, DisableCondition.DisableAfterReverse)!;
        screen.Stage.Step(6, 0.25);
        Assert.Equal((8f, true, false), (door.Transform.LocalPosition.X, door.Active, active.isPlaying));
        ActiveAnimation.Play(clip, "", Direction.Toggle, EnableCondition.EnableThenPlay, DisableCondition.DisableAfterReverse);
        // Toggling after a finished forward run starts the reverse at the clip's end, at 1 s. The
        // first Play's object shows the new time, so the second call reuses it.
        Assert.Equal(1, active.playbackTime);
        // Jumps to the end of the reverse run. The next step applies the position 0 and
        // deactivates the door.
        active.Finish();
        screen.Stage.Step();
        Assert.Equal((0f, false), (door.Transform.LocalPosition.X, door.Active));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_toggle_plays_its_clip_forward_and_in_reverse(bool controlled)
    {
        var door = Door(controlled);
        var toggle = screen.Area("switch", 0, 0).GameObject.Add<UIToggle>();
        toggle.activeAnimation = door.Get<Animation>();
        toggle.animator = door.Get<Animator>();
        toggle.startsActive = true;
        screen.Stage.Step();
        // The starting state is applied at once and not played: one step after creation the door
        // is fully open. Later changes do play, half a second back to 4 and a quarter second
        // forward to 6.
        Assert.Equal(8, door.Transform.LocalPosition.X, 0.01f);
        toggle.value = false;
        screen.Stage.Step(2, 0.25);
        Assert.Equal(4, door.Transform.LocalPosition.X, 0.01f);
        toggle.value = true;
        screen.Stage.Step(1, 0.25);
        Assert.Equal(6, door.Transform.LocalPosition.X, 0.01f);
    }

    /// <summary>
    /// Closing leaves the clip at the end of a reverse run, and the popup is then hidden by the
    /// component or by a listener. When shown again it has to play forward to 8, not stay closed.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void A_popup_that_has_closed_opens_when_it_is_shown_again(bool controlled, bool listenerHides)
    {
        var door = Door(controlled);
        // Applies to the Animation case; with an Animator, Get returns null and the assignment is
        // skipped.
        door.Get<Animation>()?.PlayAutomatically = true;
        var button = screen.Area("close", 0, 0).GameObject.Add<UIPlayAnimation>();
        button.target = door.Get<Animation>();
        button.animator = door.Get<Animator>();
        if (listenerHides) EventDelegate.Add(button.onFinished, () => door.Active = false);
        else button.disableWhenFinished = DisableCondition.DisableAfterReverse;
        button.PlayForward();
        screen.Stage.Step(5, 0.25);
        // The listener runs at the end of the opening as well and has hidden the door by now, so
        // it is shown again before closing. In the other case it is still active.
        door.Active = true;
        button.PlayReverse();
        screen.Stage.Step(5, 0.25);
        Assert.False(door.Active);
        door.Active = true;
        screen.Stage.Step(6, 0.25);
        Assert.Equal(8, door.Transform.LocalPosition.X, 0.01f);
    }

    /// <summary>
    /// Toggle reverses a clip that is already in use, but "wave" is a different one and starts
    /// forward, reaching Y = 4 after half a second. The "open" run it cut short must not report an
    /// end.
    /// </summary>
    [Fact]
    public void Toggling_begins_another_clip_forward_and_an_interrupted_run_reports_no_end()
    {
        var clip = Door(controlled: false).Get<Animation>()!;
        clip.AddClip(new("wave", 1, PlayMode.Once, [BoneTrack.Of("", BoneParts.Position, 2, static at => new(new(0, at * 8, 0), Quaternion.Identity))]));
        foreach (string name in (string[])["open", "wave"])
        {
            var active = ActiveAnimation.Play(clip, name, Direction.Toggle)!;
            EventDelegate.Add(active.onFinished, () => heard.Add(name), oneShot: true);
            screen.Stage.Step(2, 0.25);
        }
        Assert.Equal(4, clip.Transform.LocalPosition.Y, 0.01f);
        screen.Stage.Step(3, 0.25);
        Assert.Equal(["wave"], heard);
    }

    [Fact]
    public void A_clip_fades_a_widget()
    {
        var widget = screen.Area("picture", 0, 0);
        // Both keys have slope -1, so the curve is a straight line from 1 to 0 and stands at 0.25
        // after 0.75 s.
        Curve fading = new(new CurveKey(0, 1, -1, -1), new CurveKey(1, 0, -1, -1));
        var animation = widget.GameObject.Add<Animation>();
        // The curve writes to the mColor field directly, past any property. Part 3 is the alpha,
        // as the assertions show, and finalAlpha has to follow it too.
        animation.Clip = new("fade", 1, PlayMode.Once, [], [new() { Component = widget.GetType().Name, Field = "mColor", Part = 3, Curve = fading }]);
        animation.Play();
        widget.waitsForOthers = true;
        screen.Stage.Step(3, 0.25);
        Assert.Equal(0.25f, widget.alpha, 0.001f);
        Assert.Equal(0.25f, widget.finalAlpha, 0.001f);
    }

    [Fact]
    public void The_mesh_of_a_2D_skeleton_follows_its_bones()
    {
        var rest = Mesh.CreateQuad();
        // UnitX is (1, 0): all four corners name bone 1 first, and the weights below give that
        // bone everything. Bones 0 and 2 are there to show that the index is respected.
        rest.SetStream(VertexStream.BoneIndices, [Vector2.UnitX, Vector2.UnitX, Vector2.UnitX, Vector2.UnitX]);
        rest.SetStream(VertexStream.BoneWeights, [Vector2.UnitX, Vector2.UnitX, Vector2.UnitX, Vector2.UnitX]);
        rest.BindPoses = [Matrix4x4.Identity, Matrix4x4.Identity, Matrix4x4.Identity];
        var puppet = new GameObject("puppet", screen.Panel.Transform).Add<SkeletonAnimation>();
        var bone = new GameObject("bone", puppet.Transform).Transform;
        puppet.RestMesh = rest;
        var other = new GameObject("other", puppet.Transform).Transform;
        puppet.Bones = [other, bone, other];
        bone.LocalPosition = new(3, 0, 0);
        puppet.Transform.LocalPosition = new(100, 0, 0);
        screen.Stage.Step();
        // The bounds are in the puppet's own space, so its offset of 100 does not appear and the
        // centre is just the bone's 3. Moving the bone to 5 must update the mesh on the next step.
        Assert.Equal(3, puppet.Get<MeshFilter>()!.Mesh!.Bounds.Center.X, 0.001f);
        bone.LocalPosition = new(5, 0, 0);
        screen.Stage.Step();
        Assert.Equal(5, puppet.Get<MeshFilter>()!.Mesh!.Bounds.Center.X, 0.001f);
    }
}
