/*
 * Checks how the GPU-skinning player turns elapsed time into a baked frame, and how it handles
 * culling, events, root motion, shared resources and batching. The constructor builds an engine
 * stage with a camera and loads one guard template; the helpers clone a model, adjust it, call
 * Init and hand back its behaviour. Tests then advance the stage by exact steps and read the
 * player's state or its property block, so no pictures are compared. The two list classes at the
 * end are tested without the stage.
 */
using System.Numerics;
using Client.Actor;
using Client.Core;
using EbonEngine;

namespace Actor.Tests;

/// <summary>The GPU-skinning player on the baked guard, whose clips are "stat", "run" and "attack".</summary>
[TestClass(DisableParallelization = true)]
public sealed class GpuSkinningTests : IDisposable
{
    /// <summary>
    /// X holds the frame within the clip, Y the first pixel of that clip in the matrix texture.
    /// </summary>
    const string Frame = "_Skelvo_FrameIndex_PixelSegmentation";
    /// <summary>
    /// Slightly longer than a frame at 30 a second, so ten steps land on frame 10 and rounding
    /// cannot leave them on frame 9.
    /// </summary>
    const double Tick = 1 / 30.0 + 1e-6;

    readonly Stage stage;
    readonly GameObject template;

    public GpuSkinningTests()
    {
        // Packed before the stage's engine exists.
        _ = ModelGame.Package;
        stage = new Stage();
        ClientShaders.Offer();
        template = Open("guard_gpu");
        // Culling and mesh distances are measured from here, so tests that place a model rely on
        // this position.
        new GameObject("Camera") { Tag = "MainCamera" }.Add<Camera>().Transform.Position = new(0, 1, -5);
        stage.Step();
    }

    public void Dispose() => stage.Dispose();

    /// <summary>
    /// Returns the bundle's main object itself, not a clone.
    /// </summary>
    static GameObject Open(string model) =>
        (GameObject)AssetBundle.Open(Path.Combine(ModelGame.Package, $"assetbundle/android/model/npc/{model}.ebon3d")).Main!;

    /// <summary>Adds the scout, which has an LOD mesh from 20 units on, and the clips "lunge" and "march" with events and root motion.</summary>
    static SkelvoPlayerBehaviour AddScout(List<int>? events = null)
    {
        var scout = Open("scout_gpu").Clone().Get<SkelvoPlayerBehaviour>()!;
        scout.cullingMode = SkelvoCullingMode.AlwaysAnimate;
        scout.Init();
        // Subscribed before any listener a test adds, so an id is recorded before that listener
        // can stop the player.
        scout.Player!.onAnimEvent += (_, id) => events?.Add(id);
        return scout;
    }

    SkelvoPlayerBehaviour Add(Action<SkelvoPlayerBehaviour>? change = null)
    {
        var behaviour = template.Clone().Get<SkelvoPlayerBehaviour>()!;
        // The change must come before Init, which builds the player from the behaviour's fields.
        change?.Invoke(behaviour);
        behaviour.Init();
        return behaviour;
    }

    [Theory]
    [InlineData(-1, "stat")]
    [InlineData(1, "run")]
    [InlineData(9, "attack")]
    public void The_default_clip_index_is_clamped_to_the_existing_clips(int index, string clip) =>
        Assert.Equal(clip, Add(behaviour => behaviour.defaultPlayingClipIndex = index).Player!.PlayingClipName);

    /// <summary>
    /// Normalised time is the frame divided by the last frame's index: attack has 30 frames, so ten
    /// steps give 10 / 29.
    /// </summary>
    [Fact]
    public void A_clip_that_plays_once_rests_on_its_last_frame_and_only_then_restarts()
    {
        var player = Add().Player!;
        player.Play("attack");
        // Frames of 8 bones of 3 pixels: 30 of "stat" and 18 of "run" come first.
        Assert.Equal(new Vector4(0, 48 * 24, 0, 0), player.GetPropertyBlock().GetVector(Frame));
        stage.Step(10, Tick);
        // None of these three calls may disturb the running clip: two name the clip already
        // playing, and the third names one that does not exist.
        player.Play("attack");
        player.CrossFade("attack", 1);
        player.Play("swim");
        Assert.Equal((10 / 29f, "ROOTOFF_BLENDOFF"), (player.NormalizedTime, player.GetCurrentMaterial()!.material!.Name));
        stage.Step(50, Tick);
        Assert.Equal(1, player.NormalizedTime);
        player.Play("attack");
        Assert.Equal(0, player.NormalizedTime);
    }

    /// <summary>
    /// 1.05 seconds at 30 frames a second make 31.5 frames, of which 31 are whole, so 1.04 seconds
    /// (31.2 frames) must stop at index 30. The shorter clip has only 0.3 of a frame and still
    /// yields frame 0.
    /// </summary>
    [Theory]
    [InlineData(0.01f, 0.005, 0)]
    [InlineData(1.05f, 1.04, 30)]
    public void A_clip_with_a_fractional_frame_count_stays_within_its_frames(float length, double seconds, int frame) =>
        Assert.Equal(frame, new SkelvoClip { length = length, fps = 30 }.FrameAt(seconds));

    /// <summary>
    /// Here the last frame's index is 0, so frame divided by last index would be 0 / 0; the
    /// expected answer is 1, both at the start and later.
    /// </summary>
    [Fact]
    public void A_clip_of_one_frame_is_at_its_end_at_once()
    {
        template.Get<SkelvoPlayerBehaviour>()!.anim!.clips[0].length = 0.01f;
        var player = Add().Player!;
        Assert.Equal(1, player.NormalizedTime);
        stage.Step(3);
        Assert.Equal(1, player.NormalizedTime);
    }

    [Fact]
    public void A_paused_loop_stands_still_while_others_keep_the_clock_running()
    {
        var (paused, running) = (Add().Player!, Add().Player!);
        stage.Step(3, Tick);
        paused.Stop();
        var (held, passed) = (paused.NormalizedTime, running.NormalizedTime);
        stage.Step(7, Tick);
        Assert.Equal(held, paused.NormalizedTime);
        // The shader's frame must agree with the held time: 3 / 29 times 29 is frame 3.
        Assert.Equal(held * 29, paused.GetPropertyBlock().GetVector(Frame).X, 0.001);
        Assert.NotEqual(passed, running.NormalizedTime);
    }

    [Fact]
    public void Players_share_their_texture_until_the_last_is_destroyed_and_do_not_destroy_a_borrowed_material()
    {
        var (one, other) = (Add(), Add());
        var (texture, material) = (one.Player!.res!.texture, one.Player.GetCurrentMaterial()!.material);
        Assert.Same(texture, other.Player!.res!.texture);
        // Needs no shader, as only the identity and lifetime of the material matter.
        var borrowed = new Material((Shader?)null);
        one.Player.ReplaceExtendMat(borrowed);
        other.Player.isUseExtend = true;
        stage.Step();
        Assert.Same(borrowed, other.Get<MeshRenderer>()!.SharedMaterial);
        Assert.Same(material, one.Get<MeshRenderer>()!.SharedMaterial);

        EngineObject.Destroy(one.GameObject);
        stage.Step(2);
        Assert.True(texture != null);
        EngineObject.Destroy(other.GameObject);
        stage.Step(2);
        // The locals still hold their references, so these comparisons rely on the engine's
        // equality, which treats a destroyed object as null.
        Assert.True(texture == null && material == null && borrowed != null);
    }

    [Fact]
    public void Different_animations_keep_their_own_bones_on_one_extended_material()
    {
        var one = Add().Player!;
        // The record is copied first so that the new guid does not also change the first player's
        // animation.
        var other = Add(static behaviour => (behaviour.anim = Cloner.Record(behaviour.anim))!.guid = "another").Player!;
        var shared = new Material((Shader?)null);
        foreach (var player in (SkelvoPlayer[])[one, other])
        {
            player.ReplaceExtendMat(shared);
            player.isUseExtend = true;
        }
        stage.Step();
        Assert.NotSame(one.res!.texture, other.res!.texture);
        // The material is common to both, so the bone texture has to travel in each player's
        // property block; on the material, the second would overwrite the first.
        Assert.All([one, other], static player => Assert.Same(player.res!.texture, player.GetPropertyBlock().GetTexture("_Skelvo_TextureMatrix")));
    }

    /// <summary>
    /// Init has to survive each fault and leave a player that reports itself invalid. The last
    /// fault supplies data, but only 8 bytes of it.
    /// </summary>
    [Fact]
    public void A_missing_or_short_asset_gives_no_player()
    {
        Action<SkelvoPlayerBehaviour>[] faults =
        [
            static one => one.anim = null, static one => one.mesh = null, static one => one.mtrl = null, static one => one.textureRawData = null,
            static one => one.textureRawData = new("short", new byte[8]),
        ];
        Assert.All(faults, fault => Assert.False(Add(fault).IsVailid()));
    }

    /// <summary>
    /// The second number is the frames the clock counts, the third the frame sent to the shader.
    /// CullUpdateTransforms separates them: time reaches 10 / 29 while the shader stays at frame 0.
    /// </summary>
    [Theory]
    [InlineData(SkelvoCullingMode.AlwaysAnimate, 10, 10)]
    [InlineData(SkelvoCullingMode.CullUpdateTransforms, 10, 0)]
    [InlineData(SkelvoCullingMode.CullCompletely, 0, 0)]
    public void An_invisible_player_does_what_its_culling_mode_says(SkelvoCullingMode mode, int counted, int shown)
    {
        var behaviour = Add(behaviour => behaviour.cullingMode = mode);
        behaviour.Transform.Position = new(1000, 0, 0);
        behaviour.Player!.Play("attack");
        stage.Step(10, Tick);
        Assert.Equal((counted / 29f, shown), (behaviour.Player.NormalizedTime, (int)behaviour.Player.GetPropertyBlock().GetVector(Frame).X));
    }

    /// <summary>
    /// Both cases cover 60 frames, as 60 steps of one or 10 steps of six, so a long step must
    /// deliver all it passes over, in order.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(6)]
    public void Events_and_root_motion_do_not_depend_on_the_frame_rate(int framesPerStep)
    {
        var events = new List<int>();
        var scout = AddScout(events);
        scout.Transform.EulerAngles = new(0, 90, 0);
        scout.Transform.LocalScale = new(2);
        stage.Step(60 / framesPerStep, Tick * framesPerStep);
        Assert.Equal([1, 2, 3], events);
        // Undoing the scale of 2 and the quarter turn leaves a local movement of 1 to the side and
        // 2 forward; the turn maps forward to +X and sideways to -Z.
        ModelSteps.Near(new(4, 0, -2), scout.Transform.Position);
        // Root motion has moved the object instead of the mesh.
        ModelSteps.Near(Vector3.Zero, scout.anim!.clips[0].frames[^1].matrices[0].Translation);

        scout.Player!.Play("march");
        // One step gets the new clip going before counting begins; the 60 frames measured next
        // then hold event 4 twice.
        stage.Step(1, Tick);
        events.Clear();
        var start = scout.Transform.Position;
        stage.Step(60 / framesPerStep, Tick * framesPerStep);
        Assert.Equal([4, 4], events);
        // A local movement of 6 forward, doubled by the scale and turned to +X.
        ModelSteps.Near(new(12, 0, 0), scout.Transform.Position - start);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_listener_that_pauses_or_destroys_the_player_ends_its_events(bool destroys)
    {
        var events = new List<int>();
        var scout = AddScout(events);
        scout.Player!.onAnimEvent += (player, _) =>
        {
            if (destroys) EngineObject.DestroyNow(scout.GameObject);
            else player.Stop();
        };
        // A step of 0.6 seconds spans 18 frames, so further events may be due in the very step in
        // which the listener ends the player.
        stage.Step(5, 0.6);
        Assert.Equal([1], events);
    }

    [Fact]
    public void A_distant_player_draws_its_simpler_mesh()
    {
        var scout = AddScout();
        // Stopped, because root motion would otherwise change the distance being tested.
        scout.Player!.Stop();
        foreach (var (distance, mesh) in (ValueTuple<float, string>[])[(19, "guard_body"), (21, "guard_far"), (5, "guard_body")])
        {
            // The camera stands at z = -5 and the same height, so this puts the scout exactly the
            // given distance away: 19 and 21 lie on either side of the limit of 20, and 5 checks
            // the way back.
            scout.Transform.Position = new(0, 1, distance - 5);
            stage.Step();
            Assert.Equal(mesh, scout.Get<MeshFilter>()!.Mesh!.Name);
        }
    }

    [Fact]
    public void Two_hundred_players_are_one_draw_call_and_allocate_nothing()
    {
        // Clips and intensities differ between players, so the single draw call must carry
        // per-instance values. The lambda runs inside Add, while i still has this round's value.
        for (int i = 0; i < 200; i++) Add(behaviour => behaviour.defaultPlayingClipIndex = i % 3).Player!.GetPropertyBlock().Set("_intensity", 1f + i % 2);
        // A warm-up longer than 30 frames, so that one-time allocations, including those at a
        // clip's end, fall before the measurement.
        stage.Step(40, Tick);
        Assert.Equal(200, Assert.Single(stage.Draws).Places.Length);
        long before = GC.GetAllocatedBytesForCurrentThread();
        stage.Step(40, Tick);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void The_lists_grow_by_their_increment_and_cycle()
    {
        var list = new SkelvoBetterList<string>(4);
        list.AddRange([.. "abcdefghij".Select(static letter => letter.ToString())]);
        // The range needs 10 places and gets exactly those; the next Add grows the buffer by the
        // increment of 4, to 14.
        Assert.Equal(10, list.buffer!.Length);
        list.Add("k");
        list.RemoveAt(0);
        // Ten items remain, so index 10 is out of range and must change nothing.
        list.RemoveAt(10);
        // The tuple is evaluated from left to right: Pop takes k first, so Peek sees j, the size
        // is 9 and the vacated slot 9 must be null.
        Assert.Equal((14, "k", "j", "b", 9, null), (list.buffer.Length, list.Pop(), list.Peek(), list[0], list.size, list.buffer[9]));

        var cycle = new SkelvoCycleList<string>(1);
        // Advancing an empty cycle must be harmless.
        cycle.Next();
        Assert.Null(cycle.Peek());
        cycle.Set(["a", "b", "c"]);
        string visited = "";
        for (int i = 0; i < 4; i++, cycle.Next()) visited += cycle.Peek();
        Assert.Equal("abca", visited);
    }
}
