/*
 * Plays clips through Animator and Animation components frame by frame and compares bones,
 * renderer fields, draw calls and log lines with values worked out by hand. Figure builds the
 * hierarchy that clips address by path, Clip makes a motion that depends only on its time,
 * stage.Step lets frames pass and Arm reads the outcome. A test opens its Stage before it makes
 * objects, and disposing it ends the scene. Expected positions follow from frames / 32 as seconds,
 * scaled by speed and clip length, so changing a frame count or a clip range means working out the
 * asserted number again.
 */
using System.Numerics;
using EbonEngine;

namespace Engine.Tests;

/// <summary>Characters with one arm, whose x position shows which clip is playing and how far it has got.</summary>
public partial class AnimatorTests
{
    /// <summary>
    /// Has to match the time one stage.Step() advances: 8 steps are 0.25 s. As a power of two it
    /// adds up without rounding in a float, which lets many tests compare positions exactly.
    /// </summary>
    const float Frame = 1 / 32f;

    /// <summary>Moves the arm linearly along x.</summary>
    static AnimationClip Clip(string name, float from, float to, PlayMode mode = PlayMode.Loop, float length = 1) => new(name, length, mode,
        [BoneTrack.Of("Body/Arm", BoneParts.Position, 33, at => new(new(float.Lerp(from, to, at), 0, 0), Quaternion.Identity))]);

    /// <summary>
    /// The object names form the path Body/Arm that the clips and Arm() look up, so renaming one
    /// breaks both. The rest position (-1, 5, 0) differs from what the clips write, which are
    /// positions with y = 0, so an arm that was never posed is noticed.
    /// </summary>
    static GameObject Figure()
    {
        var figure = new GameObject("Figure");
        new GameObject("Arm", new GameObject("Body", figure.Transform).Transform).Transform.LocalPosition = new(-1, 5, 0);
        return figure;
    }

    /// <summary>
    /// The controller is set before the first step, so its first state is already playing in the
    /// first frame.
    /// </summary>
    static Animator Figure(AnimatorController controller)
    {
        var animator = Figure().Add<Animator>();
        animator.Controller = controller;
        return animator;
    }

    /// <summary>
    /// Takes any component on the root of the figure. The bone must still exist, so a test that
    /// destroys the figure may not call this.
    /// </summary>
    static Vector3 Arm(Component figure) => figure.Transform.Find("Body/Arm")!.LocalPosition;

    [Theory]
    [InlineData("run", 0, "Figure has no state run to play.")]
    [InlineData("walk", 1, "Figure cannot play walk on layer 1: it has 1, counted from 0.")]
    public void A_warning_tells_whether_the_state_or_the_layer_is_missing(string state, int layer, string told)
    {
        // The only state is walk on layer 0. The first row fails by the name, the second by the
        // layer although its state exists.
        using var stage = new Stage();
        var animator = Figure(new("c", Clip("walk", 0, 8)));
        var lines = new List<string>();
        Log.Received += (text, _, _) => lines.Add(text);
        animator.Play(state, layer);
        // Comparing the whole list also fails when a second warning is logged for the same call.
        Assert.Equal([told], lines);
    }

    [Fact]
    public void The_default_state_plays_and_loops_at_the_set_speed()
    {
        using var stage = new Stage();
        var animator = Figure(new("c", Clip("walk", 0, 8, length: 0.5f), Clip("stand", 20, 20)));
        // 8 frames are 0.25 s, half of the 0.5 s clip, so x is half of 8.
        stage.Step(8);
        Assert.Equal(new Vector3(4, 0, 0), Arm(animator));
        Assert.Equal(("walk", 0.5f, 0.5f, true), animator.CurrentState() is var now ? (now.Name, now.NormalizedTime, now.Length, now.Loops) : default);

        animator.Speed = 2;
        // 14 frames at double speed are 0.875 s or 1.75 passes. Added to the 0.5 from before, that
        // gives 2.25: NormalizedTime keeps counting whole loops, while the pose uses only the
        // fraction, 0.25 * 8 = 2.
        stage.Step(14);
        Assert.Equal(2.25f, animator.CurrentState().NormalizedTime);
        Assert.Equal(2, Arm(animator).X, 3);
        animator.Restart();
        Assert.Equal(0, animator.CurrentState().NormalizedTime);
        animator.Play("stand", 0, 0.5f);
        // Applies the new state without letting time pass, so the start time of 0.5 can be read
        // back unchanged.
        animator.Evaluate(0);
        Assert.Equal(20, Arm(animator).X);
        Assert.Equal(0.5f, animator.CurrentState().NormalizedTime);
    }

    [Fact]
    public void NaN_and_infinite_times_leave_the_pose_unchanged()
    {
        using var stage = new Stage();
        var animator = Figure(new("c", Clip("walk", 0, 8), Clip("stand", 20, 20)));
        stage.Step(8);
        // The fade starts before the bad speeds are set, so they could spoil both the clip time
        // and the progress of the fade.
        animator.CrossFade("stand", 0.25f);
        animator.Speed = float.NaN;
        stage.Step(2);
        animator.Speed = float.PositiveInfinity;
        stage.Step(2);
        // Still the position after the first 8 frames, 0.25 * 8. The four frames with a NaN or
        // infinite speed moved neither the clip nor the fade.
        Assert.Equal(2, Arm(animator).X, 3);
        animator.Speed = 1;
        // 4 frames are 0.125 s of the 0.25 s fade. Walk is then at 12 frames, 12 / 32 * 8 = 3, and
        // is mixed equally with the 20 of stand.
        stage.Step(4);
        Assert.Equal((3 + 20) / 2f, Arm(animator).X, 3);   // half of the fade is over
        // A NaN start time counts as the start of the clip: 8 frames later the arm is at 2 again.
        animator.Play("walk", 0, float.NaN);
        stage.Step(8);
        Assert.Equal(2, Arm(animator).X, 3);
        Assert.Throws<ArgumentException>(() => Clip("endless", 0, 1, length: float.PositiveInfinity));
    }

    sealed partial class Hidden : ScriptBehaviour
    {
        /// <summary>
        /// Does nothing until a test sets it, so being disabled earlier has no effect.
        /// </summary>
        public Action Act = static () => { };
        protected override void OnDisabled() => Act();
    }

    [Theory]
    [InlineData("play", false)]
    [InlineData("play", true)]
    [InlineData("rebind", false)]
    [InlineData("rebind", true)]
    [InlineData("destroy", false)]
    [InlineData("destroy", true)]
    public void A_clip_may_deactivate_an_object_whose_callback_changes_the_animator(string change, bool fadesIn)
    {
        // The callback runs while the animator is applying a clip, because it is that clip which
        // deactivates the hat. Playing, rebinding or destroying at that moment changes the very
        // state the animator is working with.
        using var stage = new Stage();
        // Holds the arm at 4 to tell it from stand at 20. The flag curve falls from 1 to 0 at 0.5
        // s and rises again, so the hat is switched off anew in later loops.
        var hides = new AnimationClip("hide", 1, PlayMode.Loop,
            [BoneTrack.Of("Body/Arm", BoneParts.Position, 2, static _ => new(new(4, 0, 0), Quaternion.Identity))],
            [new() { Path = "Hat", Component = "GameObject", Field = "Active", Curve = new(new CurveKey(0, 1), new CurveKey(0.5f, 0), new CurveKey(1, 0)) }]);
        var stand = Clip("stand", 20, 20);
        // The first clip is the default state, so fadesIn decides whether the hiding clip is the
        // target of the cross fade or the one being left.
        var animator = Figure(fadesIn ? new("c", stand, hides) : new("c", hides, stand));
        var hat = new GameObject("Hat", animator.Transform).Add<Hidden>();
        int heard = 0;
        hat.Act = () =>
        {
            // Only the first call acts. The hat can be disabled again by a later loop or when its
            // figure is destroyed.
            if (heard++ > 0) return;
            if (change == "play") animator.Play("stand");
            else if (change == "rebind") animator.Rebind();
            else EngineObject.DestroyNow(animator.GameObject);
        };
        stage.Step(4);
        // At 0.125 s the curve is still high enough to keep the hat active, so the callback is
        // first heard during or after the fade.
        Assert.Equal(0, heard);
        animator.CrossFade(fadesIn ? "hide" : "stand", 0.75f);
        stage.Step(40);
        Assert.True(heard > 0);
        // Play leads to stand at 20 in both directions. Rebind keeps the running states, so the
        // arm ends at the target of the fade: 4 when hide was fading in, otherwise 20. After
        // destroy there is no arm to read, and the test only requires that nothing threw.
        if (change != "destroy") Assert.Equal(fadesIn && change == "rebind" ? 4 : 20, Arm(animator).X, 3);
    }

    [Fact]
    public void Interrupted_cross_fades_keep_the_pose_continuous()
    {
        using var stage = new Stage();
        var animator = Figure(new("c", Clip("a", 0, 0), Clip("b", 10, 10), Clip("c", -10, -10)));
        stage.Step();
        // A new fade begins every 5 frames but takes 16, so each one interrupts its predecessor.
        // The list also asks for b twice in a row, and returns to clips that are still fading out.
        string[] wishes = ["b", "c", "a", "b", "b", "a", "c"];
        float last = Arm(animator).X, widest = 0;
        for (int i = 0; i < 60; i++)
        {
            if (i % 5 == 0 && i / 5 < wishes.Length) animator.CrossFade(wishes[i / 5], 0.5f);
            stage.Step();
            widest = Math.Max(widest, Math.Abs(Arm(animator).X - last));
            last = Arm(animator).X;
        }
        // The last wish, c, is made in round 30 and is complete 16 frames later, well before round
        // 60.
        Assert.Equal(-10, last);
        // A discontinuity would be a large part of the 20 units between the clips.
        Assert.InRange(widest, 0.5f, 2 * 20 * Frame / 0.5f);
    }

    [Fact]
    public void A_transition_reports_both_states_until_it_is_over()
    {
        using var stage = new Stage();
        var animator = Figure(new("c", Clip("walk", 0, 1), Clip("hit", 0, 1, PlayMode.Once, 2)));
        stage.Step();
        // The fade lasts 4 frames. The offset is in seconds, not a fraction of the clip.
        animator.CrossFade("hit", 4 * Frame, 0, offset: 0.5f);
        stage.Step(2);
        Assert.True(animator.InTransition());
        Assert.Equal(("walk", "hit"), (animator.CurrentState().Name, animator.NextState().Name));
        // (0.5 + 0.0625) / 2 = 0.28125, as hit is 2 s long.
        Assert.Equal((0.5f + 2 * Frame) / 2, animator.NextState().NormalizedTime, 4);
        stage.Step(2);
        Assert.False(animator.InTransition());
        // Once the fade is over, the target becomes the current state and the next state has an
        // empty name.
        Assert.Equal(("hit", ""), (animator.CurrentState().Name, animator.NextState().Name));
        // There is no such state, so hit goes on playing.
        animator.Play("fly");
        Assert.Equal("hit", animator.CurrentState().Name);
    }

    [Fact]
    public void Animators_that_share_an_override_controller_all_play_the_new_clip()
    {
        using var stage = new Stage();
        // State and clip have different names on purpose: overrides are looked up by the name of
        // the source clip, run_tmp, and not by that of the state.
        var source = new AnimatorController("c", [new AnimatorLayer("Base", [new("run", Clip("run_tmp", 0, 0))])]);
        var shared = new OverrideController(source);
        var (one, other, plain) = (Figure(shared), Figure(shared), Figure(source));
        stage.Step(16);
        shared["run_tmp"] = Clip("run", 5, 9);
        stage.Step(8);
        // The new clip takes over at the time the old one had reached: after 16 + 8 frames it is
        // at 0.75, so x is 5 + 0.75 * 4 = 8. The animator that uses the source directly stays at
        // 0.
        Assert.Equal((8f, 8f, 0f), (Arm(one).X, Arm(other).X, Arm(plain).X));
        Assert.Equal(["run"], shared.Clips.Select(static clip => clip.Name));
        // Null removes the override, and the source clip with its constant 0 plays again.
        shared["run_tmp"] = null;
        stage.Step();
        Assert.Equal(0, Arm(one).X);
    }

    [Fact]
    public void An_upper_layer_is_blended_over_the_lower_one_by_its_weight()
    {
        using var stage = new Stage();
        var animator = Figure(new("c", [new AnimatorLayer("Base", [new("walk", Clip("walk", 4, 4))]),
            new AnimatorLayer("Arms", [new("wave", Clip("wave", 8, 8))], 0.25f)]));
        stage.Step();
        // 4 + (8 - 4) * 0.25 = 5. With a weight of 1 the upper layer replaces the lower one.
        Assert.Equal(5, Arm(animator).X);
        animator.SetLayerWeight(1, 1);
        stage.Step();
        Assert.Equal(8, Arm(animator).X);
    }

    [Fact]
    public void A_culled_character_is_posed_when_a_camera_sees_it()
    {
        using var stage = new Stage();
        var camera = new GameObject("Camera").Add<Camera>();
        var animator = Figure(new("c", Clip("walk", 0, 32)));
        animator.CullingMode = AnimationCulling.CullTransforms;
        // Behind the camera, which stands at the origin and looks along +z. The skin added next is
        // what visibility is judged by.
        animator.Transform.Position = new(0, 0, -50);
        AddSkin(animator.GameObject);
        stage.Step(5);
        // The clip moves one unit a frame, so 1 is the pose of the first frame although five have
        // passed.
        Assert.Equal(1, Arm(animator).X, 3); // only the first pose was applied
        camera.Transform.EulerAngles = new(0, 180, 0);
        stage.Step();
        // 6 rather than 2: the clock of a culled animator keeps running, and only the writing of
        // the bones is left out.
        Assert.Equal(6, Arm(animator).X, 3);
        Assert.Single(stage.Draws);
    }

    public partial class LateAction : ScriptBehaviour
    {
        public Action? Once;

        protected override void OnLateUpdate()
        {
            // Runs after the regular updates of the frame, and just once, so a step without a new
            // action changes nothing.
            Once?.Invoke();
            Once = null;
        }
    }

    [Fact]
    public void A_character_activated_or_rebound_in_a_late_update_is_not_drawn_in_its_rest_pose()
    {
        using var stage = new Stage();
        var animator = Figure(new("c", Clip("walk", 4, 36)));
        animator.GameObject.Active = false;
        var late = new GameObject().Add<LateAction>();
        float drawn = 0;
        // Reads the arm after rendering, so the value is the one the camera drew with and not one
        // corrected later.
        new GameObject("Camera").Add<Camera>().GameObject.Add<AfterRender>().Act = () => drawn = Arm(animator).X;
        late.Once = () => animator.GameObject.Active = true;
        stage.Step();
        // The clip starts at 4, while the rest position is -1. The character must therefore be
        // posed after the late update that activated it.
        Assert.Equal(4, drawn, 3);
        late.Once = animator.Rebind;
        stage.Step();
        // One frame further, 4 + 1. Rebinding restores the pose in the same frame and keeps the
        // clip time; starting over would give 4.
        Assert.Equal(5, drawn, 3);
    }

    [Fact]
    public void A_culled_rider_who_has_dismounted_comes_into_view_in_the_current_pose()
    {
        using var stage = new Stage();
        var camera = new GameObject("Camera").Add<Camera>();
        var rider = Figure(new("c", Clip("walk", 0, 32)));
        var mount = Figure(new("c", Clip("trot", 0, 1)));
        rider.CullingMode = mount.CullingMode = AnimationCulling.CullTransforms;
        rider.Transform.Position = new(0, 0, -50);
        AddSkin(rider.GameObject);
        // While mounted, the rider is part of the hierarchy of another culled animator. Leaving it
        // must not cost the rider its own clip time or its chance to be posed.
        rider.Transform.SetParent(mount.Transform);
        stage.Step(3);
        rider.Transform.SetParent(null);
        stage.Step(3);
        camera.Transform.EulerAngles = new(0, 180, 0);
        stage.Step();
        // One unit a frame over 3 mounted, 3 dismounted and 1 visible frame.
        Assert.Equal(7, Arm(rider).X, 3);
    }

    [Theory]
    [InlineData(-1, 0)]
    [InlineData(1, 0.5f)]
    [InlineData(6, 1)]
    public void Sampling_clamps_the_time_to_the_clip(float seconds, float place)
    {
        using var stage = new Stage();
        var figure = Figure();
        // The clip loops and is 2 s long, yet 6 s gives its end and not the start that wrapping
        // would give. No animator is needed.
        Clip("slide", 0, 1, length: 2).Sample(figure, seconds);
        Assert.Equal(place, Arm(figure.Transform).X, 3);
    }

    [Fact]
    public void Equal_characters_are_one_draw_call_and_allocate_nothing_per_frame()
    {
        using var stage = new Stage();
        new GameObject("Camera").Add<Camera>();
        // Sharing the controller, mesh and material is what allows one draw call; separate
        // materials would split it.
        var (controller, mesh, material) = (new AnimatorController("c", Clip("walk", 0, 1), Clip("run", 1, 2)), SkinMesh(), new Material(Shader.Find("Lit")));
        for (int i = 0; i < 20; i++)
        {
            var animator = Figure(controller);
            animator.Transform.Position = new(i - 10, 0, 40);
            AddSkin(animator.GameObject, mesh, material);
            // The 10 s fade is far from over when memory is measured, so blending two clips is
            // covered too.
            animator.CrossFade("run", 10);
        }
        // These frames come before the measurement, so that buffers and caches filled on first use
        // are not counted.
        stage.Step(4);
        Assert.Equal(20, Assert.Single(stage.Draws).Call.Count);
        long before = GC.GetAllocatedBytesForCurrentThread();
        // Steps the engine directly, which keeps the work of the stage's own Step out of the
        // measurement. Only allocations on this thread are counted.
        stage.Engine.Step();
        stage.Engine.Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void An_animation_component_plays_a_clip_to_its_end_and_backwards()
    {
        using var stage = new Stage();
        var figure = Figure().Add<Animation>();
        figure.Clip = Clip("open", 0, 8, PlayMode.Once, 0.25f);
        Assert.True(figure.Play());
        // Only open has been added, so Play finds no close, returns false and leaves open playing.
        Assert.False(figure.Play("close"));
        stage.Step(4);
        Assert.Equal((4f, true), (Arm(figure).X, figure.IsPlaying));
        // 10 frames exceed the 8 of the clip. A clip that plays once stops at its end and leaves
        // the arm there.
        stage.Step(6);
        Assert.Equal((8f, false), (Arm(figure).X, figure.IsPlaying));

        figure.GetState("open")!.Speed = -1;
        // With a negative speed a finished clip starts from its end: 2 of 8 frames back from 8 is
        // 6.
        figure.Play();
        stage.Step(2);
        Assert.Equal(6, Arm(figure).X);
        figure.Stop();
        stage.Step(2);
        Assert.Equal(6, Arm(figure).X);
        // Works on a stopped component as well, halfway through 0.25 s.
        figure.Clip.Sample(figure.GameObject, 0.125f);
        Assert.Equal(4, Arm(figure).X);
    }

    [Fact]
    public void A_clip_turns_a_bone_the_short_way_and_a_ping_pong_clip_also_plays_backwards()
    {
        using var stage = new Stage();
        var figure = Figure().Add<Animation>();
        // Just two samples, 340 and 20 degrees. The short way between them is 40 degrees through
        // 0; the long way would pass 180.
        figure.Clip = new("swing", 1, PlayMode.PingPong, [BoneTrack.Of("Body/Arm", BoneParts.All, 2,
            static at => new(default, Angles.FromEuler(new(0, at < 1 ? 340 : 20, 0)), new(1 + at)))]);
        figure.Play();
        var arm = figure.Transform.Find("Body/Arm")!;
        // The frames add up. 24 are 0.75 of the clip: 340 + 30 = 370, or 10 degrees. 40 are 1.25,
        // which on the way back is 0.75 again. 56 are 1.75, or 0.25: 350 degrees and a scale of
        // 1.25.
        foreach (var (frames, angle, scale) in ((int, float, float)[])[(24, 10, 1.75f), (16, 10, 1.75f), (16, 350, 1.25f)])
        {
            stage.Step(frames);
            Assert.Equal(angle, arm.LocalEulerAngles.Y, 0.5f);
            Assert.Equal(scale, arm.LocalScale.X, 0.001f);
        }
    }

    [Fact]
    public void Clips_animate_component_fields_material_properties_and_the_active_flag()
    {
        using var stage = new Stage();
        var figure = Figure();
        var (arm, body) = (figure.Transform.Find("Body/Arm")!.GameObject, figure.Transform.Find("Body")!.GameObject);
        var sprite = body.Add<SpriteRenderer>();
        sprite.SharedMaterial = new Material(Shader.Find("Sprite")) { Color = new(1, 1, 1, 0.5f) };
        // The slopes of 1 make the curve a straight line, so its value equals the time in seconds.
        Curve rising = new(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1));
        var clip = new AnimationClip("fade", 1, PlayMode.Once, [],
        [
            new() { Path = "Body", Component = nameof(SpriteRenderer), Field = "color", Part = 3, Curve = rising },
            new() { Path = "Body", Component = "Material", Field = "_Color", Part = 1, Curve = rising },
            new() { Path = "Body", Component = "Material", Field = "_MainTex_place", Part = 2, Curve = rising },
            new() { Path = "Body/Arm", Component = "GameObject", Field = "Active", Curve = rising },
        ]);
        var animation = figure.Add<Animation>();
        animation.Clip = clip;
        animation.Play();
        stage.Step(8);
        // Part counts from 0, so 3 is the alpha. A flag is off at 0.25 and on at 0.75.
        Assert.Equal((0.25f, false), (sprite.Color.A, arm.Active));
        // Only the animated part changes. The others come from the material, such as its alpha of
        // 0.5, and the result goes into the overrides of the renderer.
        Assert.Equal(new Vector4(1, 0.25f, 1, 0.5f), sprite.Overrides!.GetVector("_Color"));
        Assert.Equal(new Vector4(1, 1, 0.25f, 0), sprite.Overrides.GetVector("_MainTex_place"));
        stage.Step(16);
        Assert.Equal((0.75f, 0, true), (sprite.Color.A, sprite.SortingOrder, arm.Active));

        // A clip with a constant value still overwrites what the previous clip set.
        animation.AddClip(new("gone", 1, PlayMode.Loop, [], [new() { Path = "Body", Component = nameof(SpriteRenderer), Field = "color", Part = 3 }]));
        // After the second clip alpha is 2 / 32, so the last one has to write its constant 0 again
        // although it played before.
        foreach (string name in (string[])["gone", "fade", "gone"])
        {
            animation.Play(name);
            stage.Step(2);
        }
        Assert.Equal(0, sprite.Color.A);
    }

    [Fact]
    public void Clips_and_controllers_survive_a_bundle_round_trip()
    {
        using var stage = new Stage();
        var template = Figure();
        var walk = new AnimationClip("walk", 1, PlayMode.PingPong,
            [BoneTrack.Of("Body/Arm", BoneParts.Position, 2, static at => new(new(at * 8, 0, 0), Quaternion.Identity))],
            [new() { Path = "Body/Arm", Component = "GameObject", Field = "Active", Curve = new(new CurveKey(0.5f, 1), new CurveKey(0.6f, 0)) }]);
        template.Add<Animator>().Controller = new AnimatorController("moves",
            [new AnimatorLayer("Base", [new("go", walk, 2)]), new AnimatorLayer("Arms", [new("rest", null)], 0.5f)]);
        var writer = new BundleWriter("figure");
        writer.Add("figure", template);
        writer.Add("moves", template.Get<Animator>()!.Controller!);
        writer.Add("walk", walk);
        byte[] file = writer.ToArray();
        // The template is gone before the bundle is opened, so the clone cannot lean on its
        // objects.
        EngineObject.DestroyNow(template);

        var figure = ((GameObject)AssetBundle.Open(file, "figure").Main!).Clone().Get<Animator>()!;
        stage.Step(4);
        // The state plays at speed 2, so 4 frames are 0.25 s of the clip and x is 2. The rest
        // state without a clip leaves the arm alone in spite of its layer's weight.
        Assert.Equal((2f, 2, 0.5f), (Arm(figure).X, figure.LayerCount, figure.GetLayerWeight(1)));
        Assert.True(figure.Transform.Find("Body/Arm")!.GameObject.Active);
        stage.Step(16);   // 1.25 s into the clip, which runs back after 1 s
        // 1.25 s is 0.75 on the way back: x is 6, and the flag curve is past its last key, which
        // is 0.
        Assert.Equal((6f, false), (Arm(figure).X, figure.Transform.Find("Body/Arm")!.GameObject.Active));
    }

    /// <summary>
    /// Zero indices and weights of (1, 0) tie each vertex fully to bone 0, so a renderer needs
    /// exactly one bone to go with the one bind pose.
    /// </summary>
    internal static Mesh SkinMesh()
    {
        var mesh = Mesh.CreateCube();
        mesh.SetStream(VertexStream.BoneIndices, new Vector2[mesh.VertexCount]);
        mesh.SetStream(VertexStream.BoneWeights, Enumerable.Repeat(Vector2.UnitX, mesh.VertexCount).ToArray());
        mesh.BindPoses = [Matrix4x4.Identity];
        return mesh;
    }

    /// <summary>
    /// Needs a Body/Arm below the figure. Without a mesh and material of its own choice a caller
    /// gets new ones, which are not shared with other figures.
    /// </summary>
    static void AddSkin(GameObject figure, Mesh? mesh = null, Material? material = null)
    {
        var skin = figure.Add<SkinnedMeshRenderer>();
        skin.SharedMesh = mesh ?? SkinMesh();
        skin.SharedMaterial = material ?? new Material(Shader.Find("Lit"));
        skin.Bones = [figure.Transform.Find("Body/Arm")];
    }
}
