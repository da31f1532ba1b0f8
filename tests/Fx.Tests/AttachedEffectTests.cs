/*
 * Attaches effects to a scaled test figure and checks where they appear, when they play and what
 * is left after their removal. FxGame runs the world, and its steps update the figure's effects
 * through StepModels. Figure takes handles from CAttachedFxManager, keeps them in Effects and
 * gives them back on removal, so a later Attach can return the same object and an old reference
 * then shows the new use. Attach fills the build record by script, while the last tests go through
 * GenGuLightFx, which attaches a chain of effects to named bones.
 */
using System.Numerics;
using Client.Fx;
using Client.Instances;
using EbonEngine;
using static Client.Fx.AttachedFX.TAttachedFxType;
using static Client.Fx.FxStickMode;
using static Client.Fx.FxStickMode.TStickMode;

namespace Fx.Tests;

/// <summary>Effects on a model: where each stick mode puts them, their delays, and the lit bone chain.</summary>
public sealed class AttachedEffectTests : IDisposable
{
    /// <summary>A figure of scale 2 and height 3 at (10, 0, 0), with the bones "b0" to "b3" at heights 2, 4, 6 and 8.</summary>
    sealed class Figure : IFxModel
    {
        public Figure()
        {
            Root.Transform.Position = new(10, 0, 0);
            Root.Transform.LocalScale = new(2);
            // In world units the box is 3 × 2 = 6 high, which the BoxColiderTop case relies on.
            Root.Add<BoxCollider>().Size = new(1, 3, 1);
            for (int i = 0; i < 4; i++) new GameObject("b" + i, Root.Transform).Transform.LocalPosition = new(0, i + 1, 0);
            ModelInstance.Cast(Root, false);
        }

        public GameObject Root { get; } = new("figure");
        public Instance ModelInstance { get; } = new();
        public List<AttachedFX> Effects { get; } = [];

        public string Description => "figure";
        public bool IsHidden { get; set; }
        public Vector3 ShownPosition => Root.Transform.Position;
        /// <summary>
        /// This angle and the next differ, 40 against 50, so that a test can tell which of them a
        /// stick mode has used.
        /// </summary>
        public Vector3 GetWantedEulerAngle() => new(0, 40, 0);
        public Vector3 GetWantedEulerAngleWithoutAdjustAngle() => new(0, 50, 0);
        /// <summary>
        /// Works on a copy, since each removal changes Effects. Update does the same, because an
        /// effect's callback may remove or attach effects while it runs.
        /// </summary>
        public void RemoveAllAttachedFX() => Effects.ToList().ForEach(fx => RemoveStaticFx(fx));
        public void Update() => Effects.ToList().ForEach(static fx => fx.Update());

        /// <summary>
        /// Returns null when Create refuses the record; such a handle does not enter Effects.
        /// </summary>
        public AttachedFX? AttachFx(AttachFxBuildInfo? buildInfo)
        {
            var fx = CAttachedFxManager.Instance.CreateAttachedFx()!;
            if (!fx.Create(this, buildInfo!)) return null;
            Effects.Add(fx);
            return fx;
        }

        /// <summary>
        /// An effect that is null or no longer in Effects gives false, so a second removal cannot
        /// give the same handle back twice. Clear comes before the return, while the handle still
        /// belongs to this figure.
        /// </summary>
        public bool RemoveStaticFx(AttachedFX? fx)
        {
            if (fx is null || !Effects.Remove(fx)) return false;
            fx.Clear();
            CAttachedFxManager.Instance.DestroyAttachedFx(fx, giveBack: true);
            return true;
        }
    }

    readonly FxGame game = new();
    readonly Figure figure = new();

    public AttachedEffectTests() => game.StepModels = figure.Update;

    public void Dispose() => game.Dispose();

    /// <summary>The record is filled by a script.</summary>
    AttachedFX? Attach(TStickMode mode, string bone = "b0", string settings = "", AttachedFX.TAttachedFxType type = StaticFx) =>
        figure.AttachFx(game.Get<AttachFxBuildInfo>($"""
            (function()
              local info = AttachedFX.mStaticBuildInfo
              info:Reset()
              info.PSName, info.FxType = 'spark', {(int)type}
              info.StickMode:Set({(int)mode}, '{bone}', Vector3(0, 1, 0))
              {settings}
              return info
            end)()
            """));

    // After the effect has started, the figure moves from x and z 10 to x and z 20 and turns to 90 degrees.
    [Theory]
    [InlineData(Spawn, "b0", 10, 1, 40, 1)]
    [InlineData(SpawnNoPerspective, "b0", 10, 1, 50, 1)]
    [InlineData(SpawnNoRotation, "b0", 10, 1, 0, 1)]
    [InlineData(FollowNoRotation, "b0", 20, 1, 40, 1)]
    [InlineData(FollowNoRotationNoPerspective, "b0", 20, 1, 50, 1)]
    [InlineData(FollowFixedRotaion, "b0", 20, 1, 0, 1)]
    [InlineData(Follow, "b0", 20, 2, 90, 1)]
    [InlineData(FollowFixedLocalScale, "b0", 20, 2, 90, 2)]
    [InlineData(PartFollow, "b0", 10, 2, 0, 1)]
    [InlineData(BoxColiderTop, "b0", 20, 8, 90, 1)]
    [InlineData(UserBone, "b1", 20, 6, 90, 2)]
    [InlineData(UserBone, "missing", 20, 2, 90, 1)]
    [InlineData(UserBoneNoRotation, "b1", 20, 6, 0, 2)]
    [InlineData(UserBoneFixedZeroRotation, "b1", 20, 6, 90, 2)]
    [InlineData(UserBoneNoFixedLocalScale, "b1", 20, 6, 90, 1)]
    public void A_stick_mode_places_the_effect_the_same_way_when_it_loads_and_when_it_is_pooled(
        TStickMode mode, string bone, float x, float y, float heading, float scale)
    {
        // The first use may have to load the effect, the second can take it from the pool; both
        // must end in the same place.
        for (int use = 0; use < 2; use++)
        {
            figure.Root.Transform.Position = new(10, 0, 10);
            figure.Root.Transform.EulerAngles = Vector3.Zero;
            var fx = Attach(mode, bone)!;
            game.Settle("spark");
            game.Step();
            figure.Root.Transform.Position = new(20, 0, 20);
            figure.Root.Transform.EulerAngles = new(0, 90, 0);
            game.Step();

            var place = fx.GetGameobject()!.Transform;
            // The figure moves equally in x and z, so one number serves for both. Spawn adds the
            // offset of 1 unscaled. Follow scales it to 2, bone b1 at height 4 gives 4 + 2 = 6,
            // and the top of the box gives 6 + 2 = 8.
            Assert.Equal([x, y, x, heading, scale], [place.Position.X, place.Position.Y, place.Position.Z, place.EulerAngles.Y, place.LossyScale.X],
                static (a, b) => Math.Abs(a - b) < 0.01f);
            Assert.Equal((true, "AttachEffect"), (place.Get<ParticleSystem>()!.Loop, Layers.NameOf(place.GameObject.Layer)));
            // A missing bone turns the mode into Follow, and PartFollow ends up as Spawn.
            Assert.Equal(bone == "missing" ? Follow : mode == PartFollow ? Spawn : mode, fx.GetStickMode().Mode);
            figure.RemoveStaticFx(fx);
            Assert.Empty(figure.Root.GetAllInChildren<ParticleSystem>(includeInactive: true));
        }
        // The missing bone is logged once per use, and there are two uses.
        Assert.Equal(bone == "missing" ? 2 : 0, game.Log.Count(static line => line.Contains("boneName = missing, fx = spark, figure")));
    }

    /// <summary>The fire's root is turned by -90 degrees about x, so that it burns upwards.</summary>
    [Fact]
    public void The_roots_own_rotation_and_an_early_turn_count_whether_or_not_the_effect_is_loaded()
    {
        // A quarter turn about the effect's own x axis cancels this one, hence the identity in
        // that case. SetRotateZ adds to the heading, 40 + 50 = 90, while SetAbsoluteZ replaces it.
        // From x = 10 the point at x = 1000 lies along the x axis, which is a heading of 90.
        var upwards = Angles.About(Vector3.UnitX, -90);
        (TStickMode Mode, Action<AttachedFX> Turn, float Heading, Quaternion Root)[] cases =
        [
            (Spawn, static _ => { }, 40, upwards),
            (Follow, static _ => { }, 0, upwards),
            (UserBone, static _ => { }, 0, upwards),
            (UserBoneNoRotation, static _ => { }, 0, upwards),
            (UserBoneFixedZeroRotation, static _ => { }, 0, upwards),
            (Spawn, static fx => fx.SetAbsoluteZ(90), 90, upwards),
            (Spawn, static fx => fx.SetRotateZ(50), 90, upwards),
            (Spawn, static fx => fx.SetRotate(Vector3.UnitX, 90, Space.Own), 40, Quaternion.Identity),
            (Follow, static fx => fx.SetRotateZ(90), 90, upwards),
            (UserBoneNoRotation, static fx => fx.SetRotate(Vector3.UnitY, 90, Space.World), 90, upwards),
            (Follow, static fx => fx.LookAtTarget(new(1000, 2, 0), onlyParent: false), 90, Quaternion.Identity),
            (UserBoneNoRotation, static fx => fx.LookAtTarget(new(1000, 2, 0), onlyParent: true), 90, Quaternion.Identity),
        ];
        foreach (var (mode, turn, heading, root) in cases)
        {
            // The first use turns the effect before it has loaded, the later ones when it is
            // already cached. Clearing the cache after the three makes the next case start
            // unloaded again.
            for (int use = 0; use < 3; use++)
            {
                var fx = Attach(mode, settings: "info.PSName = 'fire'")!;
                turn(fx);
                game.Settle("fire");
                game.Step(2);
                var (expected, seen) = (Angles.FromEuler(new(0, heading, 0)) * root, fx.GetGameobject()!.Transform.Rotation);
                // A quaternion and its negative are the same rotation, hence the absolute value. A
                // product of 0.9999 allows a difference of about 1.6 degrees.
                Assert.True(MathF.Abs(Quaternion.Dot(expected, seen)) > 0.9999f, $"{mode}, use {use}: {seen.ToEuler()} is not {expected.ToEuler()}");
                figure.RemoveStaticFx(fx);
            }
            game.Manager.ClearAllCache(clearHighWeightResource: true);
            game.Step(3);
        }
    }

    [Fact]
    public void Without_a_model_object_bone_effects_spawn_and_following_ones_are_refused()
    {
        Assert.Null(Attach(Unknown));
        figure.ModelInstance.UnCast();
        Assert.Null(Attach(Follow));
        // With no bones to look up, the effect is placed from ShownPosition and the unscaled
        // offset, (10, 0, 0) + (0, 1, 0), under the scene's root.
        var place = Attach(UserBone)!.GetGameobject()!.Transform;
        Assert.Equal((new(10, 1, 0), "SceneFxInstaceRoot"), (place.Position, place.Parent!.Name));
    }

    [Fact]
    public void A_delay_runs_only_while_the_effect_is_not_hidden_and_the_time_out_follows_it()
    {
        game.Load("spark");
        var fx = Attach(Follow, settings: "info.PlayDelay, info.SucCallBack = 0.5, hearing 'ready'", type: PlayOnceFx)!;
        fx.SetHideObject(true);
        // These 40 steps do not use up the delay, although the success callback already comes.
        // After the effect is shown, 15 steps are too few for the delay, 31 are enough, and one
        // more brings the time out.
        game.Step(40);
        Assert.Equal("ready", game.Heard);
        fx.SetHideObject(false);
        game.Step(15);
        Assert.False(fx.GetGameobject()!.Active);
        game.Step(16);
        Assert.Equal((true, false), (fx.GetGameobject()!.Active, fx.IsTimeOut()));
        game.Step();
        Assert.True(fx.IsTimeOut());
    }

    [Fact]
    public void A_one_shot_that_has_not_begun_when_its_model_is_hidden_begins_when_that_is_shown()
    {
        game.Load("spark");
        var begun = Attach(Follow, type: PlayOnceFx)!;
        game.Step();
        var waiting = Attach(Follow, type: PlayOnceFx)!;
        // At this point one effect has had a step, the second has had none, and the third is
        // attached while the model is already hidden.
        Hide(true);
        var late = Attach(Follow, type: PlayOnceFx)!;
        game.Step(40);
        // The one that was attached but not yet begun is held back; the other two time out unseen.
        Assert.Equal((true, false, true), (begun.IsTimeOut(), waiting.IsTimeOut(), late.IsTimeOut()));
        Assert.Equal(0, game.DrawnQuads);

        figure.RemoveStaticFx(begun);
        figure.RemoveStaticFx(late);
        Hide(false);
        game.Step(5);
        // The other two are removed, so the ten quads are the full burst of the waiting effect.
        Assert.Equal((10, false), (game.DrawnQuads, waiting.IsTimeOut()));
        game.Step(20);
        Assert.True(waiting.IsTimeOut());
    }

    /// <summary>
    /// Setting the flag is not enough, as the figure's Update does not pass it on; each effect has
    /// to be told to look at it again.
    /// </summary>
    void Hide(bool hide)
    {
        figure.IsHidden = hide;
        foreach (var fx in figure.Effects) fx.UpdateVisibility();
    }

    /// <summary>A burst of ten, an aura, a trail and a growing ring. The last two numbers are particles, or the ring's scale.</summary>
    [Theory]
    [InlineData("spark", 0, false, 0, 10), InlineData("spark", 64, false, 31, 2), InlineData("spark", 64, true, 2, 2), InlineData("ring", 0, false, 3, 1)]
    public void An_effect_goes_on_unseen_with_its_model_and_plays_again_when_a_script_shows_it(
        string name, int rate, bool inWorld, int onModel, int byScript)
    {
        game.Load(name);
        var fx = Attach(Follow, settings: $"info.PSName = '{name}'", type: AttachedFX.TAttachedFxType.None)!;
        var system = fx.GetGameobject()!.GetInChildren<ParticleSystem>(includeInactive: true)!;
        system.Loop = rate > 0;
        // Without bursts the particle count depends on the rate alone.
        if (rate > 0) (system.EmissionRate, system.Bursts, system.InWorld) = (rate, [], inWorld);
        game.Step(40);
        Hide(true);
        game.Step(3);
        Hide(false);
        game.Step();
        // Hidden with its model, the burst is spent, the ring has grown to 3 and the aura has its
        // 31 particles, but the trail in world space is back at 2. Hidden by a script, each starts
        // over: ten new sparks, two particles, or a ring of scale 1.
        Assert.Equal(onModel, Seen());
        fx.SetHideObject(true);
        game.Step(3);
        fx.SetHideObject(false);
        game.Step();
        Assert.Equal(byScript, Seen());

        float Seen() => name == "ring" ? MathF.Round(system.Transform.LocalScale.X) : system.ParticleCount;
    }

    [Fact]
    public void An_effect_that_is_removed_before_or_in_its_callback_leaves_nothing_to_the_handles_next_user()
    {
        var waiting = Attach(Follow, settings: "info.SucCallBack = hearing 'stale'")!;
        waiting.mSuccCallBack = _ => game.Run("hear 'stale'");
        figure.RemoveStaticFx(waiting);
        // The pool hands out the same object again, so a callback left over from the first use
        // would reach the second.
        Assert.Same(waiting, Attach(Follow));
        game.Settle("spark");
        game.Step();

        var replaced = Attach(Follow)!;
        // Removes the effect from within its own callback and attaches the next one, which again
        // gets the same handle.
        replaced.mSuccCallBack = fx =>
        {
            figure.RemoveStaticFx(fx);
            Assert.Same(fx, Attach(Follow, settings: "info.SucCallBack = hearing 'next'"));
        };
        game.Step();
        // This already looks at the second use of the handle, which must not be active in the step
        // that created it; its callback is heard by the end of the next.
        Assert.False(replaced.GetGameobject()!.Active);
        game.Step();
        Assert.Equal("next", game.Heard);
    }

    [Fact]
    public void A_one_shot_whose_model_object_is_destroyed_times_out()
    {
        game.Load("spark");
        var fx = Attach(UserBone, settings: "info.PlayDelay = 5", type: PlayOnceFx)!;
        // The delay of five seconds is far from over, so the time out must come from the loss of
        // the object the effect hung on.
        EngineObject.DestroyNow(figure.Root);
        game.Step();
        Assert.True(fx.IsTimeOut());
        figure.RemoveStaticFx(fx);
        Assert.Equal(0, game.Manager.GetTotalEffectCount());
    }

    /// <summary>
    /// One entry per bone with the names of the effects on it, sorted so that the order of
    /// attaching does not matter.
    /// </summary>
    string Chain =>
        string.Join(" | ", figure.Root.Transform.Children.Select(static bone => string.Join(' ', bone.Children.Select(static effect => effect.Name).Order())));
    LineRenderer LineAt(string bone) => figure.Root.Transform.Find(bone + "/link")!.Get<LineRenderer>()!;

    /// <summary>
    /// GetOrAdd makes a second call reuse the same component with new arguments. The light effect
    /// is not waited for here, so tests that need it load it first.
    /// </summary>
    GenGuLightFx OpenChain(string bones, int level)
    {
        var chain = figure.Root.GetOrAdd<GenGuLightFx>();
        chain.SetArg(figure, bones, unactiveFx: "pulse", activeFx: "ring", prepareFx: "fan", lightFx: "spark", "link", 0.25f, level, 4);
        game.Settle("pulse", "ring", "fan", "link");
        game.Step();
        return chain;
    }

    [Fact]
    public void A_bone_chain_is_lit_level_by_level_and_its_lines_join_the_lit_bones()
    {
        game.Load("spark", "ring");
        var chain = OpenChain("b0#b1#b2#b3", level: 0);
        // At level 0 the first bone is the next to be lit and has the prepare effect; it has no
        // link, since no bone comes before it.
        Assert.Equal("fan | link pulse | link pulse | link pulse", Chain);
        chain.LightenByLevel(2);
        // Going back from 2 to 1 is refused with a log entry, so the chain stays at level 2: two
        // bones lit, the third prepared, the fourth unchanged.
        chain.LightenByLevel(1);
        game.Step();
        Assert.Equal("ring spark | link ring spark | fan link | link pulse", Chain);
        Assert.Contains(game.Log, static line => line.Contains("can't less than current level"));
        // A link runs from its own bone to the one before, here from height 4 down to height 2.
        Assert.Equal((new(10, 4, 0), new(10, 2, 0)), (LineAt("b1").GetPoint(0), LineAt("b1").GetPoint(1)));
        Assert.Equal((new(10, 6, 0), new(10, 4, 0), 0.25f), (LineAt("b2").GetPoint(0), LineAt("b2").GetPoint(1), LineAt("b2").EndWidth));
        // Beyond the prepared bone the link has both ends in one point.
        Assert.Equal(LineAt("b3").GetPoint(0), LineAt("b3").GetPoint(1));
    }

    [Fact]
    public void A_bone_chain_skips_missing_bones_and_leaves_alone_the_effects_that_were_removed_from_it()
    {
        game.Load("spark", "ring", "fan");
        OpenChain("b2#b3", level: 0);
        var chain = OpenChain("b0#b1#tail#b3", level: 1);
        // Nothing of the first chain is left on b2, and the unknown "tail" takes no place in the
        // list. A chain that is opened at level 1 shows its first bone active but without the
        // light effect.
        Assert.Equal("ring | fan link |  | link pulse", Chain);

        figure.RemoveAllAttachedFX();
        game.Run("other = play('link', PlayLoop)");
        // The chain's effects went back to the pool, and these ten attachments can receive the
        // very handles that the chain once had.
        var others = Enumerable.Range(0, 10).Select(_ => Attach(Spawn)).ToArray();
        chain.LightenByLevel(9);
        game.Step();
        // Lighting far beyond the chain's length must neither change the new owners' effects nor
        // give points to a link that a script is playing.
        Assert.All(others, fx => Assert.Equal(Spawn, fx!.GetStickMode().Mode));
        Assert.Equal(0, game.ObjectOf("other").Get<LineRenderer>()!.PointCount);
    }
}
