/*
 * Checks how an Animation component keeps, restarts or resumes its time when scripts interfere.
 * The main test reads a story word by word: a word changes the open state, toggles the door, plays
 * a clip or lets time pass, and only the final x is compared. As the clips are linear over 8
 * units, that x divided by 8 is the clip time. The second test covers a clip that deactivates the
 * object it plays on.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

/// <summary>A door that scripts open, close, hide and show. Its x position shows how far it is open, from 0 to 8.</summary>
public class DoorTests
{
    /// <summary>
    /// The empty path addresses the object that has the component, and two samples suffice for a
    /// straight line.
    /// </summary>
    static AnimationClip Clip(string name, float from, float to, PlayMode mode, float seconds = 1) => new(name, seconds, mode,
        [BoneTrack.Of("", BoneParts.Position, 2, at => new(new(float.Lerp(from, to, at), 0, 0), Quaternion.Identity))]);

    /// <param name="story">What happens, in order. A number is a wait in seconds.</param>
    [Theory]
    [InlineData(PlayMode.Hold, "open 3 backwards 0.5", 4)]
    [InlineData(PlayMode.Hold, "open 3 backwards 3 forwards 0.5", 4)]
    [InlineData(PlayMode.Hold, "late 0.75", 2)]
    [InlineData(PlayMode.Hold, "open 3 close 2 open 0.5", 4)]
    [InlineData(PlayMode.Hold, "open 3 close 2 ready open 0.5", 8)]
    [InlineData(PlayMode.Hold, "open 3 close 2 backwards open 0.25", 6)]
    [InlineData(PlayMode.Once, "close 0.5 fade 0.5", 8)]
    [InlineData(PlayMode.Hold, "open 3 hide 1 show 0.5", 4)]
    [InlineData(PlayMode.Once, "open 0.75 hide 1 show 0.25", 2)]
    [InlineData(PlayMode.Loop, "open 0.75 hide 1 show 0.125", 7)]
    [InlineData(PlayMode.Hold, "open 0.25 disable 1 enable 0.25", 4)]
    [InlineData(PlayMode.Hold, "open 0.25 stop hide 1 show 0.25", 2)]
    [InlineData(PlayMode.Hold, "open 3 backwards 2 hide 1 show 0.25", 0)]
    [InlineData(PlayMode.Hold, "open 0.25 hide ready show 0.25", 8)]
    [InlineData(PlayMode.Hold, "open 3 sample hide 1 show 0.25", 8)]
    [InlineData(PlayMode.Loop, "open 2.25 once 0.5", 6)]
    [InlineData(PlayMode.Loop, "open 2.25 once end", 8)]
    [InlineData(PlayMode.PingPong, "open 1.25 once 0.125", 7)]
    [InlineData(PlayMode.Loop, "open 2.25 close 1 once open 0.25", 2)]
    public void A_door_stands_where_its_last_action_has_brought_it(PlayMode mode, string story, float position)
    {
        using var stage = new Stage();
        var door = new GameObject("door").Add<Animation>();
        door.Clip = Clip("open", 0, 8, mode);
        door.AddClip(Clip("close", 8, 0, mode));
        door.AddClip(Clip("spring", 0, 8, mode, 0.25f));
        // The state outlives a change of clip, so a story can alter open while close is playing or
        // the door is hidden.
        var open = door.GetState("open")!;
        foreach (string step in story.Split(' '))
            switch (step)
            {
                case "backwards": open.Speed = -1; break;
                case "forwards": open.Speed = 1; break;
                case "once": open.WrapMode = PlayMode.Once; break;
                // Ends only if the clip does, so a looping story has to say once first.
                case "end":
                    while (door.IsPlaying) stage.Step();
                    break;
                case "stop": open.Speed = 0; break;
                case "hide": door.GameObject.Active = false; break;
                case "show": door.GameObject.Active = true; break;
                case "disable": door.Enabled = false; break;
                case "enable": door.Enabled = true; break;
                case "sample": door.Sample(); break;
                // Puts open at its end without playing it. A later open then stays at 8, where it
                // would otherwise start from 0.
                case "ready": open.NormalizedTime = 1; break;
                case "fade": door.CrossFade("spring"); break;
                // A start before the clip: -0.5 + 0.75 = 0.25 s, so x is 2. Play keeps the time
                // that was set.
                case "late":
                    open.Time = -0.5f;
                    door.Play();
                    break;
                default:
                    // Play returns false for a word that is no clip name, and that word is then
                    // read as seconds: 0.5 becomes 16 frames. Waits should be multiples of 1/32,
                    // as the cast drops the rest.
                    if (!door.Play(step)) stage.Step((int)(float.Parse(step, System.Globalization.CultureInfo.InvariantCulture) * 32));
                    break;
            }
        // With Loop, hiding at 0.75 s and showing for 0.125 s gives 0.875 * 8 = 7, so the loop
        // resumes. With Once, 0.25 s after showing gives 2, so the clip restarts.
        Assert.Equal(position, door.Transform.LocalPosition.X, 0.01f);
    }

    [Fact]
    public void An_effect_whose_clip_hides_it_is_seen_each_time_it_is_shown()
    {
        using var stage = new Stage();
        var effect = new GameObject("effect");
        effect.Add<Animation>().Clip = new("flash", 1, PlayMode.Once, [],
            [new() { Component = "GameObject", Field = "Active", Curve = new(new CurveKey(0, 1), new CurveKey(0.5f, 1), new CurveKey(0.6f, 0)) }]);
        for (int time = 0; time < 3; time++)
        {
            // Going from inactive to active is what restarts the clip. In later rounds the clip
            // itself has already hidden the effect.
            effect.Active = false;
            effect.Active = true;
            // 12 frames are 0.375 s, before the curve falls between 0.5 and 0.6 s; 24 are 0.75 s,
            // after it.
            stage.Step(12);
            Assert.True(effect.Active);
            stage.Step(12);
            Assert.False(effect.Active);
        }
    }
}
