/*
 * Tests the two kinds of ghost copies, a trail behind a model and a skill's row ahead of it, and
 * the blink that raises a model's drawn intensity. Each test runs inside ModelGame.Play, gives
 * models Lua names through Arrive, drives them with Lua scripts and advances frames by hand.
 * Timings in seconds therefore turn into whole frames of 1/30 s, and moving a Step call changes
 * what a later assertion sees. Results are read from the scene: Copies, Shown and Alphas look it
 * up anew at every use, while Intensities steps the game itself as it reads.
 */
using System.Numerics;
using Client.Actor;
using Client.Fx;
using EbonEngine;

namespace Actor.Tests;

/// <summary>Ghost copies of real models, from Lua.</summary>
public class GhostTests
{
    /// <summary>One copy in every second frame.</summary>
    const string OpenTrail = "m:OpenMotionGhost(false, Color.New(1, 0, 0, 1), 0.06, 3, 0.5)";

    static GameObject[] Copies => [.. GameObject.Find("TempGameObjectRoot")!.Transform.Children.ToArray().Select(static child => child.GameObject)];
    /// <summary>
    /// Filters on Running, so copies that exist but are not being rendered count in Copies and not
    /// here.
    /// </summary>
    static SkinnedMeshRenderer[] Shown =>
        [.. Copies.SelectMany(static copy => copy.GetAllInChildren<SkinnedMeshRenderer>()).Where(static skin => skin.Running)];
    /// <summary>
    /// Sorted by value, so an expected list says nothing about which copy has which alpha.
    /// </summary>
    static float[] Alphas => [.. Shown.Select(static skin => MathF.Round(skin.SharedMaterial!.Color.A, 3)).Order()];

    /// <summary>
    /// The number of copies is the whole part of maxCount plus one, and the alphas are equal
    /// fractions of it: 3 gives four copies in quarters, 2.9 gives three in thirds.
    /// </summary>
    [Theory]
    [InlineData("guard", false, 3, new[] { 0.25f, 0.5f, 0.75f, 1 })]
    [InlineData("hero", true, 2.9f, new[] { 0.333f, 0.667f, 1 })]
    public void A_trail_starts_after_five_intervals_and_keeps_a_fixed_number_of_fading_copies(
        string look, bool soul, float maxCount, float[] alphas) => ModelGame.Play(game =>
    {
        var model = game.Arrive("m", look);
        game.Run("m:SetPosition(1, 0, 0) m:SetScale(2) m:ImmediateDir(Vector3.New(0, 0, 1))");
        game.Run(FormattableString.Invariant($"m:OpenMotionGhost({(soul ? "true" : "false")}, Color.New(1, 0, 0, 1), 0.059, {maxCount}, 0.5)"));
        // Five intervals of 0.059 s are 0.295 s. Eight frames reach only 0.267 s, the ninth
        // reaches 0.3 s and brings the first copy.
        game.Step(8);
        Assert.Empty(Shown);
        game.Step();
        var first = Assert.Single(Shown);
        Assert.Equal(soul ? "J/ModelEffect/SoulModel" : "J/Model/Scene/ToonTransparent", first.SharedMaterial!.Shader.Name);
        ModelSteps.Near(Vector3.UnitX, first.Transform.Position);
        ModelSteps.Near(model.GetTransform()!.LossyScale, first.Transform.LossyScale);
        ModelSteps.Near(model.GetTransform()!.Rotation, first.Transform.Rotation);

        game.Step(60);
        Assert.Equal(alphas, Alphas);
        // The hero has clips that are not loaded yet, so none of his copies is reused; they must not pile up.
        Assert.Equal(alphas.Length, Copies.Length);
        // The red tint and the ghost shader must stay on the copies; the model's own material
        // keeps its shader and its white.
        Assert.Equal(("J/Character/Lit", Color.White), (model.Skin().SharedMaterial!.Shader.Name, model.Skin().SharedMaterial!.Color));

        game.Run("m:CloseMotionGhost()");
        // Copies outlive the closing of the trail; 16 frames are 0.533 s, just over the 0.5 passed
        // as the last argument.
        game.Step(16);
        Assert.Empty(Shown);
        Assert.False(model.GetInstanceObj()!.GetInChildren<MotionGhost2>(includeInactive: true)!.Enabled);
    });

    [Fact]
    public void Copies_are_reused_until_the_clothes_change_and_then_carry_nothing_that_is_attached() => ModelGame.Play(static game =>
    {
        var model = game.Arrive("m", "hero");
        game.Arrive("w", "wing");
        game.Run("""
            m:GetAnimateLength('run') m:GetAnimateLength('attack') -- loads the last clips
            m:BindModel(onBone('wing'), w)
            local info = AttachFxBuildInfo.New()
            info.PSName, info.FxType, info.SucCallBack = "glint", 1, says('attached')
            info.StickMode:Set(1, "Bip_Prop1", Vector3.zero)
            m:AttachFx(info)
            """);
        game.StepUntilHeard();
        game.Run(OpenTrail);
        game.Step(30);
        var reused = Copies;
        game.Step(30);
        // At a copy every second frame, 30 frames need about 15 new ones, so finding the same
        // objects in the same order proves reuse.
        Assert.Equal(reused, Copies);

        game.Run("m:ChangeElement(clothes('body', 'hero_robe', 'hero_red'), says('changed'))");
        game.StepUntilHeard();
        game.Run("m:SetBlinkEffect(5, 3)");
        game.Step(30);
        Assert.NotEmpty(Copies);
        Assert.Empty(reused.Intersect(Copies));
        // Shows that the effect still hangs on the model; otherwise its absence from the copies
        // would prove nothing.
        Assert.Contains(model.GetInstanceObj()!.GetAllInChildren<Transform>(), static part => part.Name == "glint");
        Assert.All(Copies, copy =>
        {
            // Exactly one renderer, inactive ones included, rules out the wing and the glint, and
            // its mesh must be the one worn after the change.
            Assert.Same(model.Skin().SharedMesh,
                Assert.IsType<SkinnedMeshRenderer>(Assert.Single(copy.GetAllInChildren<Renderer>(includeInactive: true))).SharedMesh);
            Assert.Empty(copy.GetAllInChildren<ScriptBehaviour>(includeInactive: true));
        });
    });

    [Fact]
    public void A_trail_that_is_opened_again_goes_on() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "guard");
        game.Run(OpenTrail);
        game.Step(30);
        game.Run(OpenTrail);
        game.Step();
        // A trail that began anew would wait five intervals, 0.3 s, before its first copy, so
        // three or four copies after a single frame mean that the old one went on.
        Assert.InRange(Shown.Length, 3, 4);
    });

    [Fact]
    public void Copies_stand_as_their_model_after_another_clip_has_begun() => ModelGame.Play(static game =>
    {
        game.Arrive("m", "guard");
        game.Run("m:ImmediateDir(Vector3.New(0, 0, 1)) m:SetAnimation('run', LOOP, 0, 0) " + OpenTrail);
        game.Step(30);
        game.Run("m:SetAnimation('stat', LOOP, 0, 0)");
        // One second is long enough to replace all four copies, so those checked below date from
        // after the change of clip, though their objects may have posed for the run before.
        game.Step(30);
        Assert.Equal(4, Shown.Length);
        Assert.All(Copies, static copy =>
        {
            ModelSteps.Near(Angles.FromEuler(new(0, 90, 0)), copy.Transform.Rotation);
            // Only the run moves the legs.
            ModelSteps.Near(Quaternion.Identity, copy.Transform.Find("hips/legL")!.LocalRotation);
        });
    });

    [Fact]
    public void A_skill_creates_a_row_of_later_poses_ahead_of_the_model_and_fades_it_out() => ModelGame.Play(static game =>
    {
        // The row is level, although the model leans as in the 2D view.
        var ahead = Vector3.Normalize(new(1, 0, 1));
        var place = game.Arrive("m", "guard").GetTransform()!;
        place.Forward = ahead;
        place.Rotate(Vector3.UnitX, 60, Space.World);
        game.Run("m:SetAnimation('attack', ONCE, 0, 0) m:OpenSkillGhost(0.75, 3, 2, 1, 0.19, 5)");
        // Copies are due at 0, 0.19 and 0.38 s, which fall on frames 1, 6 and 12. The pairs hold
        // the frames since the previous copy, and the loop checks that none comes a frame early.
        foreach (var (count, frames) in ((int, int)[])[(1, 1), (2, 5), (3, 6)])
        {
            game.Step(frames - 1);
            Assert.Equal(count - 1, Shown.Length);
            game.Step();
            ModelSteps.Near(ahead * 5 * count, Shown[count - 1].Transform.Position);
            ModelSteps.Near(place.Rotation, Shown[count - 1].Transform.Rotation);
            // The expected clip times are 0.233, 0.433 and 0.633. Indexing by count - 1 relies on
            // the newest copy being the last child.
            Assert.Equal(0.2f * count + ModelGame.FrameSeconds, Shown[count - 1].Get<Animator>()!.CurrentState().NormalizedTime, 0.001);
        }
        Assert.Equal([0.75f, 0.75f, 0.75f], Alphas);
        game.Step(32);
        Assert.Equal(3, Alphas.Length);
        // The copies were made up to 11 frames apart, yet their alphas lie within 0.05 of each
        // other, so they fade together and not each from its own creation.
        Assert.All(Alphas, static alpha => Assert.InRange(alpha, 0.24f, 0.29f));
        game.Step(17);
        Assert.Empty(Shown);
    });

    [Theory]
    [InlineData("m:OpenSkillGhost(0.75, 3, 5, 0.5, 0.03, 5)", "")]
    [InlineData("m:OpenSkillGhost(0.75, 3, 5, 0.5, 0.03, 5)", ", 'hero_bone'")]
    [InlineData("m:OpenMotionGhost(false, Color.red, 0.4, 3, 5)", "")]
    public void Afterimages_keep_the_clothes_that_their_model_changes(string open, string skeleton) => ModelGame.Play(game =>
    {
        string robe = $"ChangeElement(clothes('body', 'hero_robe', 'hero_red'{skeleton}), says('robe'))";
        var (model, other) = (game.Arrive("m", "hero"), game.Arrive("other", "hero"));
        game.Run($"m:ChangeElement(clothes('hat', 'hero_hat', 'hero_red'), says('hat')) other:{robe}");
        game.StepUntilHeard(2);
        game.Run(open);
        // The cases differ in delay, as a trail with an interval of 0.4 s shows nothing for two
        // seconds, so this waits for a count of copies and not for a fixed time.
        game.StepUntil(() => Shown.Length > 1);
        var worn = model.Skin().SharedMesh!;

        game.Run("m:" + robe);
        game.StepUntilHeard();
        game.Step();
        Assert.NotSame(worn, model.Skin().SharedMesh);
        // The model has already switched meshes, so only the afterimages can still draw the old
        // one, which must outlive the change for them.
        Assert.Contains(game.Draws, draw => draw.Mesh == worn);
        game.Run("m:Destroy()");
        game.Step();
        // The engine's == reports a destroyed object as null although the reference is still set.
        // The old mesh must go with its last user, while the other model keeps its own.
        Assert.True(worn == null && other.Skin().SharedMesh != null);
    });

    [Theory]
    [InlineData("guard", "m:Destroy()")]
    [InlineData("hero", "m:Destroy(false)")]
    [InlineData("guard", "m:GetInstanceObj().Active = false")]
    [InlineData("lantern", "")]
    public void No_copy_stays_visible_when_its_model_stops_updating(string look, string script) => ModelGame.Play(game =>
    {
        game.Arrive("m", look);
        game.Run(OpenTrail + " m:OpenSkillGhost(0.75, 3, 5, 1, 0.1, 5)");
        game.Step(25);
        // Collected before the script runs, because after a Destroy there are no copies left to
        // find them through.
        Material[] materials =
            [.. Copies.SelectMany(static copy => copy.GetAllInChildren<SkinnedMeshRenderer>(true)).SelectMany(static skin => skin.SharedMaterials)!];
        game.Run(script);
        game.Step();
        Assert.DoesNotContain(Copies.SelectMany(static copy => copy.GetAllInChildren<Renderer>()), static renderer => renderer.Running);
        if (!script.Contains("Destroy")) return;
        Assert.Empty(Copies);
        // Assert.All passes on an empty list, so this keeps the next check from being hollow.
        Assert.NotEmpty(materials);
        Assert.All(materials, static material => Assert.True(material == null));
    });

    [Theory]
    [InlineData("hero")]
    [InlineData("guard_gpu")]
    public void A_timed_blink_climbs_in_unscaled_time_and_ends_neutral(string look) => ModelGame.Play(game =>
    {
        AnimationTests.AllowGpuSkinning();
        var model = game.Arrive("m", look);
        Time.Scale = 0;
        game.Run("m:SetBlinkEffect(0.31, 6)");
        float[] seen = Intensities(game, model, 11);
        Assert.Equal(1, seen[0]);
        // The sine takes the elapsed seconds: 1 + 5 * sin(0.267) is about 2.318, so this short
        // blink ends far below its 6.
        Assert.Equal(1 + 5 * MathF.Sin(8 / 30f), seen[8], 0.001);
        Assert.Equal([1, 1], seen[9..]);
    });

    /// <summary>
    /// Values run in straight lines from 1 at frame 0, and the first one seen belongs to frame 1.
    /// The keys {4}, {5} give 2, 3, 4, and then neutral 1 in place of the last key's 5. Two keys on
    /// the same frame are drawn one after the other: {2, 2, 4}, {5, 2, 0} gives 3, 5, 2, then 1
    /// halfway to 0, then neutral.
    /// </summary>
    [Theory]
    [InlineData("{0, 5, 10}, {3, 3, 1}", new[] { 3, 3, 3, 3, 3, 2.6f, 2.2f, 1.8f, 1.4f, 1, 1 })]
    [InlineData("{2, 2, 4}, {5, 2, 0}", new[] { 3f, 5, 2, 1, 1 })]
    // These are rejected, and the previous keys stay.
    [InlineData("{5, 3}, {1, 1}", new[] { 2f, 3, 4, 1, 1 })]
    [InlineData("{5}, {-1}", new[] { 2f, 3, 4, 1, 1 })]
    [InlineData("{5, 6}, {1}", new[] { 2f, 3, 4, 1, 1 })]
    [InlineData("{}, {}", new[] { 1f, 1 })]
    public void A_keyed_blink_follows_the_last_valid_list_frame_by_frame(string keys, float[] expected) => ModelGame.Play(game =>
    {
        var model = game.Arrive("m", "slime");
        // The key list belongs to BlinkObjectCustomFrame and not to the model, so a known list is
        // set first for the rejected ones to fall back on. An empty list is accepted and means no
        // blink.
        game.Run(
            $"BlinkObjectCustomFrame.SetCustomeFrameList({{4}}, {{5}}) BlinkObjectCustomFrame.SetCustomeFrameList({keys}) m:SetBlinkEffectUseCustomFrame()");
        Assert.Equal(expected, Intensities(game, model, expected.Length), static (one, other) => MathF.Abs(one - other) < 0.001f);
    });

    [Theory]
    [InlineData("slime")]
    [InlineData("guard_gpu")]
    public void A_model_destroyed_during_a_blink_does_not_pass_it_on_to_the_next_model(string look) => ModelGame.Play(game =>
    {
        AnimationTests.AllowGpuSkinning();
        var first = game.Arrive("m", look).GetInstanceObj();
        game.Run("m:SetBlinkEffect(5, 6)");
        game.Step(10);
        game.Run("m:Destroy()");
        var next = game.Arrive("m", look);
        // The second model gets the very same object back, which is what could carry over an
        // intensity from the blink cut short.
        Assert.Same(first, next.GetInstanceObj());
        Assert.Equal([1, 1, 1], Intensities(game, next, 3));
    });

    /// <summary>The intensity that the model is drawn with in each of the next frames.</summary>
    static float[] Intensities(ModelGame game, ModelData model, int frames) => [.. Enumerable.Range(0, frames).Select(_ =>
    {
        // Steps before reading, so index 0 is the state after one frame. A model with no override
        // block, or a block without the value, counts as the neutral 1.
        game.Step();
        return model.GetSingleRender()!.Overrides is { } block && block.Has("_intensity") ? block.GetFloat("_intensity") : 1;
    })];
}
