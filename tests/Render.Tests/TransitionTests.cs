/*
 * Runs the screen transitions of Fadewick, some through Lua and some by direct calls, and judges
 * them by the pixels of rendered frames and the state of their effect objects. A transition method
 * captures the current picture, SetProgress dissolves it from 0 to 1, and cleanup ends it. The
 * constructor supplies what those calls refer to by name: the ramp texture, and a factory that
 * collects its effects in a list for the tests to inspect.
 */
using System.Numerics;
using Client.Render;
using Client.Res;
using EbonEngine;
using Pictures;

namespace Render.Tests;

public sealed class TransitionTests : IDisposable
{
    sealed class Effect : ITransitionEffect
    {
        /// <summary>
        /// Writable, because one test exchanges the object behind an effect that is already
        /// registered.
        /// </summary>
        public GameObject Object = new("Effect");

        public GameObject GetGameobject() => Object;
        public void SetLocalPosition(Vector3 position) => Object.Transform.LocalPosition = position;
        public void SetHideObject(bool hide) => Object.Active = !hide;
    }

    readonly EffectStage stage = new();
    readonly List<Effect> effects = [];

    public TransitionTests()
    {
        CommonAssets.AddCommTexture2D("ramp", Props.Draw(64, static (x, _) => new(x, x, x)));
        // The requested name is ignored, so the index in the list follows the order of creation.
        Fadewick.createEffect = _ =>
        {
            effects.Add(new());
            return effects[^1];
        };
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// The two numbers are columns in row 32 at half progress: goneAtHalf must show the blue
    /// background, leftAtHalf the unchanged old picture. -1 selects a range check instead, where
    /// the blue of the centre pixel must lie between 40 and 215.
    /// </summary>
    [Theory]
    [InlineData("TransitionMaskFXNotEffect('J/Transition/Mask', 'ramp')", 20, 110)]
    [InlineData("TransitionRimMaskFX('J/Transition/RimMask', 'ramp', 'unknown', 0.5, 0.9)", 20, 110)]
    [InlineData("TransitionWindFX('J/Transition/Wind', 0.1, 20, 0, '', 0, 0)", 20, 110)]
    [InlineData("TransitionWaterWave('J/Transition/WaterWave', 60, -30, 1, 0.3)", 64, 3)]
    [InlineData("TransitionRippleFX('J/Transition/Ripple', 50, 100)", -1, -1)]
    public void The_capture_covers_the_new_scene_exactly_and_dissolves_with_the_progress(string start, int goneAtHalf, int leftAtHalf)
    {
        var oldScene = stage.AddGradient();
        stage.AddBox(Color.White, 0.3f, 0.4f, 0.1f, 0.1f).Transform.SetParent(oldScene.Transform);
        stage.Camera.Background = new(0, 0, 1);

        // The second round must not start with the progress of the first.
        for (int round = 0; round < 2; round++)
        {
            oldScene.Active = true;
            stage.Lua($"kit = Fadewick.Instance kit:{start}");
            var before = stage.Step();
            oldScene.Active = false;
            // The scene is already hidden, so an unchanged frame can come from the capture alone.
            Assert.Equal(0, stage.Step().Difference(before));

            stage.Lua("kit:SetProgress(0.5)");
            var half = stage.Step();
            if (goneAtHalf < 0) Assert.InRange(half[64, 32].B, 40, 215);
            else Assert.Equal((new Color32(0, 0, 255), before[leftAtHalf, 32]), (half[goneAtHalf, 32], half[leftAtHalf, 32]));

            stage.Lua("kit:SetProgress(1)");
            var end = stage.Step();
            // Fetched before the cleanup, since the test asks afterwards whether this very texture
            // is gone.
            var capture = Fadewick.Instance.material.MainTexture;
            stage.Lua("kit:cleanup()");
            Assert.Equal(0, stage.Step().Difference(end));
            Assert.True(capture == null);
        }
        Assert.Equal(2, GameObject.FindAll<Camera>(includeInactive: true).Count);
    }

    [Fact]
    public void A_transition_that_replaces_a_running_one_starts_from_what_is_on_screen_and_outlasts_a_scene_load()
    {
        var oldScene = stage.AddGradient();
        stage.Camera.Background = new(0, 0, 1);
        stage.Lua("kit = Fadewick.Instance kit:TransitionMaskFXNotEffect('J/Transition/Mask', 'ramp')");
        stage.Step();
        oldScene.Active = false;
        stage.Lua("kit:SetProgress(0.5)");
        var half = stage.Step();

        // Both start without a frame between them, so the wind must take over from a ripple that
        // was not drawn yet and still begin with the half dissolved picture.
        stage.Lua("kit:TransitionRippleFX('J/Transition/Ripple', 50, 100) kit:TransitionWindFX('J/Transition/Wind', 0.1, 20, 0, '', 0, 0)");
        Assert.Equal(0, stage.Step().Difference(half));
        Scenes.Load("Loading");
        Assert.Equal(0, stage.Step(2).Difference(half));
    }

    [Fact]
    public void The_capture_fills_the_window_whatever_shape_that_takes()
    {
        stage.AddBox(new(1, 0, 0), 0, 0, 9, 9);
        stage.AddBox(new(0, 1, 0), 0.95f, 0, 0.1f, 9, z: -0.5f);
        stage.Lua("Fadewick.Instance:TransitionRippleFX('J/Transition/Ripple', 50, 100)");
        stage.Step();
        // In front of everything else, so blue would show wherever the capture left the window
        // uncovered.
        stage.AddBox(new(0, 0, 1), 0, 0, 9, 9, z: -1);
        foreach (var (width, height) in new[] { (96, 96), (192, 48) })
        {
            stage.Window.Resize(width, height);
            stage.Run(1);
            var frame = stage.Step();
            frame.Expect(1, height / 2, 255, 0, 0);
            frame.Expect(width - 2, 1, 0, 255, 0);
        }
        // The next one begins with the stretched picture.
        stage.Lua("Fadewick.Instance:TransitionWindFX('J/Transition/Wind', 0.1, 20, 0, '', 0, 0)");
        stage.Step().Expect(1, 1, 255, 0, 0);
        stage.Step().Expect(190, 46, 0, 255, 0);
    }

    [Theory]
    [InlineData("kit:TransitionWindFX('J/Transition/Wind', 0.1, 20, 0, 'leaves', -8, 8)")]
    [InlineData("kit:TransitionMaskFX('J/Transition/Mask', 'ramp', 'leaves')")]
    public void The_effect_of_a_transition_that_was_cut_off_is_not_seen_in_the_next_one(string first)
    {
        // The first round replaces the running transition directly, the second cleans up before.
        // Both look at effects[0], so the effect made in the first round has to serve the second
        // as well.
        foreach (string end in (string[])["", "kit:cleanup()"])
        {
            stage.Lua($"kit = Fadewick.Instance kit:AddEffect('leaves') {first} kit:SetProgress(0.5)");
            stage.Step();
            Assert.True(effects[0].Object.Active);
            stage.Lua($"{end} kit:TransitionRippleFX('J/Transition/Ripple', 50, 100)");
            Assert.False(effects[0].Object.Active);
            stage.Lua(first);
            Assert.True(effects[0].Object.Active);
            stage.Lua("kit:cleanup()");
        }
    }

    [Fact]
    public void The_screen_does_not_freeze_after_an_early_cleanup_or_without_the_shader()
    {
        var kit = Fadewick.Instance;
        kit.SetProgress(0.5f);
        kit.cleanup();
        // Arguments are evaluated from left to right: the first is the old instance, and the
        // second stores the new one in kit for the rest of the test.
        Assert.NotSame(kit, kit = Fadewick.Instance);

        kit.TransitionRippleFX("J/Transition/Ripple", 50, 100);
        kit.cleanup();
        stage.Step();
        Assert.Empty(kit.GameObject.GetAllInChildren<Camera>(includeInactive: true));

        kit.TransitionRippleFX("unknown", 50, 100);
        stage.Step();
        // Changed after the transition began, so green in the centre proves that the live scene is
        // on screen and not a frozen picture.
        stage.Camera.Background = new(0, 1, 0);
        stage.Step().Expect(64, 32, 0, 255, 0);
    }

    [Theory]
    [InlineData(0, 1, 0)]
    [InlineData(1, 0, 1)]
    public void The_wind_carries_its_effect_from_begin_to_end(int direction, float x, float y)
    {
        var kit = Fadewick.Instance;
        kit.AddEffect("leaves");
        kit.AddEffect("leaves");
        var leaves = Assert.Single(effects).Object;
        Assert.Equal((false, kit.Transform), (leaves.Active, leaves.Transform.Parent));

        kit.TransitionWindFX("J/Transition/Wind", 0.3f, 100, direction, "leaves", -8, 8);
        Assert.Equal((true, new Vector3(10, -10, 0)), (leaves.Active, leaves.Transform.LocalPosition));
        kit.SetProgress(0.5f);
        // On a straight line from -8 to 8, progress 0.5 would give 0, but the first SetProgress is
        // expected to leave the effect at its begin. The next one is on the line: -8 + 16 * 0.75 =
        // 4.
        Assert.Equal(new Vector3(x, y, 0) * -8, leaves.Transform.LocalPosition);
        kit.SetProgress(0.75f);
        Assert.Equal(new Vector3(x, y, 0) * 4, leaves.Transform.LocalPosition);
        kit.SetProgress(1);
        Assert.False(leaves.Active);
    }

    [Fact]
    public void An_effect_that_was_destroyed_is_left_alone_and_can_be_registered_again()
    {
        var kit = Fadewick.Instance;
        kit.AddEffect("leaves");
        kit.TransitionWindFX("J/Transition/Wind", 0.3f, 100, 0, "leaves", -8, 8);
        // The effect now returns an object that Fadewick did not register. It must stay active and
        // at the origin, which shows that neither the move at 0.5 nor the hiding at 1 touched it.
        var reused = effects[0].Object = new GameObject("Another effect with the pooled handle");
        kit.SetProgress(0.5f);
        kit.SetProgress(1);
        Assert.Equal((true, Vector3.Zero), (reused.Active, reused.Transform.LocalPosition));
        kit.AddEffect("leaves");
        Assert.Same(effects[1], kit.GetEffect("leaves"));
    }

    [Fact]
    public void The_mask_samples_its_effects_clip_at_the_progress()
    {
        var kit = Fadewick.Instance;
        kit.AddEffect("brush");
        var brush = effects[0].Object;
        var tip = new GameObject("Tip", brush.Transform).Transform;
        // Moves the tip along X from 0 to 4 over the clip, so progress 0.25 gives 1.
        var track = BoneTrack.Of("Tip", BoneParts.Position, 2, static at => new(Vector3.UnitX * at * 4, Quaternion.Identity, Vector3.One));
        var animation = brush.Add<Animation>();
        animation.PlayAutomatically = false;
        animation.Clip = new AnimationClip("stroke", 2, PlayMode.Once, [track]);

        kit.TransitionMaskFX("J/Transition/Mask", "ramp", "brush");
        kit.SetProgress(0.25f);
        Assert.Equal((true, 1), (brush.Active, tip.LocalPosition.X));
        // Past the end the pose is held at 4, not extrapolated to 6, and the effect is hidden.
        kit.SetProgress(1.5f);
        Assert.Equal((false, 4), (brush.Active, tip.LocalPosition.X));
    }
}
