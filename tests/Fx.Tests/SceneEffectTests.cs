/*
 * Drives effects through the interface that scripts use and checks when they end, which of them
 * get real objects, what the pool hands back and which callbacks run. A typical test loads
 * templates, plays effects by Lua, steps a known number of frames and reads the recorded text, the
 * drawn quads or a description of the object. Without Load, an effect begins as a placeholder, and
 * the real object is swapped in once its template has arrived; several tests compare both paths.
 * Names such as fx are Lua globals and live on from one Run to the next.
 */
using System.Numerics;
using Client.Core;
using Client.Fx;
using Client.Render;
using Client.Script;
using EbonEngine;

namespace Fx.Tests;

/// <summary>Effects in the world, as scripts use them: life times, the budget, pooling and callbacks.</summary>
public sealed class SceneEffectTests : IDisposable
{
    readonly FxGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Reading Heard empties it, so a text can end this loop only once. Text recorded before the
    /// call gives 0, and silence gives 1000, which no test expects.
    /// </summary>
    int FramesUntilHeard()
    {
        int frames = 0;
        for (; game.Heard == "" && frames < 1000; frames++) game.Step();
        return frames;
    }

    /// <summary>
    /// The ring lives for the 2 s of its clip, not for the 0.5 s duration of its particle system;
    /// the link has neither particles nor a clip and gets 0.
    /// </summary>
    [Theory]
    [InlineData("spark", 1, 0.5)]
    [InlineData("spark", 2, 0.25)]
    [InlineData("ring", 1, 2)]
    [InlineData("fan", 1, 6)]
    [InlineData("pulse", 1, 1)]
    [InlineData("link", 1, 0)]
    public void A_one_shot_ends_after_its_life_time_and_not_when_it_is_destroyed(string effect, float speed, double seconds)
    {
        game.Load(effect);
        game.Run($"fx = play('{effect}', PlayOnceDestroy, {{ destroyCallBack = hearing 'end' }}) fx:SetPlaySpeed({speed}) fx:Destroy()");
        // Two frames come on top of the life time: a spark of 0.5 s takes 16 + 2 = 18, at double
        // speed 8 + 2 = 10, and a link 0 + 2.
        Assert.Equal(seconds * 32 + 2, FramesUntilHeard());
        Assert.Null(game.Run("fx:SetScale(2) fx:Destroy() return fx:GetGameobject()"));
        Assert.Equal(0, game.Manager.GetTotalEffectCount());
    }

    /// <summary>The spark ends in its 18th frame, and half of them are over.</summary>
    [Theory, InlineData("", 9), InlineData("fx:Restart()", 18), InlineData("fx:SetPlaySpeed(0.5)", 16), InlineData("fx:SetPlaySpeed(2)", 5)]
    public void The_end_of_a_one_shot_moves_with_its_speed_and_its_restart(string change, int frames)
    {
        game.Load("spark");
        game.Run("fx = play('spark', PlayOnceDestroy, { destroyCallBack = hearing 'end' })");
        game.Step(9);
        game.Run(change);
        // A restart gives all 18 frames again, while a new speed only stretches or shortens the 9
        // that are left.
        Assert.Equal(frames, FramesUntilHeard());
    }

    [Fact]
    public void A_hiding_one_shot_plays_again_when_it_is_shown()
    {
        game.Load("spark");
        game.Run("fx = play('spark', PlayOnceHide) fx:SetPosition(1, 2, 3)");
        Assert.Equal(new(1, 2, -3), game.Get<Vector3>("fx:GetPosition()"));
        for (int round = 0; round < 2; round++)
        {
            game.Step(10);
            Assert.Equal(10, game.DrawnQuads);
            game.Step(10);
            Assert.False(game.ObjectOf("fx").Active);
            game.Run("fx:SetHideObject(false)");
        }
    }

    [Fact]
    public void With_a_delegate_the_first_step_only_calls_back()
    {
        game.Load("spark");
        game.Run("fx = play('spark', PlayLoop, { sucCallBack = hearing 'first', mSuccessCallBack = function(ready) hear(ready == fx) end })");
        game.Step();
        // Both callbacks run in the first step, sucCallBack before mSuccessCallBack, and the
        // latter receives the very handle that play returned. The object becomes active only one
        // step later.
        Assert.Equal(("first true", false), (game.Heard, game.ObjectOf("fx").Active));
        game.Step();
        Assert.Equal(("", true), (game.Heard, game.ObjectOf("fx").Active));
    }

    [Fact]
    public void Over_the_budget_only_forced_and_UI_effects_get_objects()
    {
        HardWareQuality.GetQualityInfo().mParticleBalanceCount = 2;
        game.Load("spark");
        game.Run("big = play('spark', PlayLoop, { hideFxStrategy = NotHide })");
        game.Step();
        // Makes one effect of each kind, notes x if it got only a placeholder, and destroys it at
        // once, so that the probes do not fill the budget for each other.
        string Placeholders() => (string)game.Run("""
            local told = ''
            for _, settings in ipairs { {}, { forceCreate = true }, { fxWeight = UI } } do
              local fx = play('spark', PlayLoop, settings)
              told = told .. (fx:IsFxHideByPerformance() and 'x' or '-')
              fx:Destroy()
            end
            return told
            """)!;
        Assert.Equal("x--", Placeholders());
        game.Run("play('spark', PlayOnceDestroy, { destroyCallBack = hearing 'end' })");
        // A one-shot without an object has no life time to wait for and ends like the link, after
        // 2 frames.
        Assert.Equal(2, FramesUntilHeard());

        // An effect counts only while it is active in the scene: switching its parent off frees
        // its place, and switching the parent on takes the place again.
        var holder = new GameObject("holder");
        game.ObjectOf("big").Transform.SetParent(holder.Transform);
        holder.Active = false;
        Assert.Equal("---", Placeholders());
        holder.Active = true;
        Assert.Equal("x--", Placeholders());
        EngineObject.DestroyNow(holder);
        Assert.Equal("---", Placeholders());
        // This switch beats even forceCreate and the UI weight. FxGame.Dispose turns it off again.
        DebugSwitches.HideAllEffects = true;
        Assert.Equal("xxx", Placeholders());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_budget_counts_effects_from_their_creation_until_they_are_hidden(bool isLoaded)
    {
        HardWareQuality.GetQualityInfo().mParticleBalanceCount = 20;
        if (isLoaded) game.Load("spark");
        game.Run("for i = 1, 5 do play('spark', PlayLoop):SetHideObject(true) end all = {} for i = 1, 100 do all[i] = play('spark', PlayLoop) end");
        game.Settle("spark");
        game.Step(2);
        // A spark draws 10 quads, so this counts visible sparks: 21 with a limit of 20. The five
        // that were hidden at once take no place, and the result is the same whether or not the
        // template was loaded.
        Assert.Equal(21, game.DrawnQuads / 10);
        // The first five of the table were created while there was room, so hiding them frees five
        // places, which five of the new hundred fill.
        game.Run("for i = 1, 5 do all[i]:SetHideObject(true) end for i = 1, 100 do play('spark', PlayLoop) end");
        game.Step(2);
        Assert.Equal(21, game.DrawnQuads / 10);

        // Those that are hidden before they begin leave their places to others too.
        game.Run("for i = 6, 10 do all[i]:SetHideObject(true) end for i = 1, 5 do play('spark', PlayLoop):SetHideObject(true) end");
        game.Run("for i = 1, 100 do play('spark', PlayLoop) end");
        game.Step(2);
        Assert.Equal(21, game.DrawnQuads / 10);
    }

    [Fact]
    public void Effects_that_load_again_after_a_scene_change_are_all_seen_again()
    {
        HardWareQuality.GetQualityInfo().mParticleBalanceCount = 20;
        // The second visit loads again because ClearAllCache(true) removes the templates. If the
        // 12 effects of the first visit were still counted, the sum of 24 would exceed the limit
        // of 20.
        for (int visit = 0; visit < 2; visit++)
        {
            game.Run("torches = {} for i = 1, 12 do torches[i] = play('spark', PlayLoop, { hideFxStrategy = NotHide }) end");
            game.Settle("spark");
            game.Step(2);
            Assert.Equal(12, game.DrawnQuads / 10);
            game.Run("for _, torch in ipairs(torches) do torch:Destroy() end PoolManager.instance:ClearAllCache(true)");
        }
    }

    [Fact]
    public void An_effect_that_is_loaded_is_seen_however_many_others_load()
    {
        game.Load("spark");
        // The fires have not been loaded, so a hundred of them in waiting must not use up the
        // place of a spark that can be shown at once.
        game.Run("for i = 1, 100 do play('fire', PlayLoop) end fx = play('spark', PlayLoop)");
        game.Step(2);
        Assert.Equal((false, 10), (game.Get<bool>("fx:IsFxHideByPerformance()"), game.ObjectOf("fx").Get<ParticleSystem>()!.ParticleCount));
    }

    [Fact]
    public void A_one_shot_that_is_hidden_while_it_plays_ends_in_time()
    {
        game.Load("spark");
        game.Run("fx = play('spark', PlayOnceDestroy, { destroyCallBack = hearing 'end' }) again = play('spark', PlayOnceHide)");
        game.Step(5);
        game.Run("fx:SetHideObject(true) again:SetHideObject(true)");
        game.Step();
        Assert.Equal(0, game.DrawnQuads);
        // 5 + 1 + 12 makes the usual 18 frames: hiding does not stop the clock of a one-shot that
        // has begun.
        Assert.Equal(12, FramesUntilHeard());

        game.Step(20);
        game.Run("again:SetHideObject(false)");
        game.Step(10);
        Assert.Equal(10, game.DrawnQuads);
    }

    [Fact]
    public void A_one_shot_that_is_hidden_at_once_begins_when_it_is_shown()
    {
        game.Load("spark");
        game.Run("fx = play('spark', PlayOnceDestroy, { destroyCallBack = hearing 'end' }) fx:SetHideObject(true)");
        game.Step(40);
        game.Run("fx:SetHideObject(false)");
        // The 40 hidden frames do not count, because the spark had not begun; the full 18 follow
        // once it is shown.
        Assert.Equal(18, FramesUntilHeard());
    }

    [Theory]
    [InlineData("PlayLoop, { fxWeight = UI }")]
    [InlineData("PlayLoop")]
    [InlineData("PlayOnceHide")]
    [InlineData("PlayOnceDestroy")]
    public void An_effect_that_is_hidden_while_it_loads_stays_hidden_until_it_is_shown(string type)
    {
        game.Run($"fx = play('spark', {type}) fx:SetHideObject(true)");
        game.Settle("spark");
        game.Step(3);
        Assert.Equal(0, game.DrawnQuads);
        game.Run("fx:SetHideObject(false)");
        game.Step(2);
        Assert.Equal(10, game.DrawnQuads);
    }

    [Theory]
    [InlineData("fx:SetScale(3)")]
    [InlineData("fx:SetLocalScaleForAllChild(Vector3(1, 2, 3))")]
    [InlineData("fx:EnableEmission(false)")]
    [InlineData("fx:SetLayer(5)")]
    [InlineData("fx:SetPlaySpeed(2)")]
    public void A_change_made_while_an_effect_loads_is_not_lost(string change)
    {
        // This effect gets the change while its template still loads, the second one when the
        // template is there. Both must look alike after 8 steps; the third, unchanged, proves that
        // Describe can see the change at all.
        game.Run($"fx = play('ring', None) {change}");
        game.Settle("ring");
        game.Step(8);
        string changedEarly = Describe(game.ObjectOf("fx"));
        game.Run($"fx = play('ring', None) {change}");
        game.Step(8);
        Assert.Equal(Describe(game.ObjectOf("fx")), changedEarly);
        game.Run("fx = play('ring', None)");
        game.Step(8);
        Assert.NotEqual(Describe(game.ObjectOf("fx")), changedEarly);
    }

    [Fact]
    public void UI_effects_play_and_are_then_destroyed_one_per_frame()
    {
        game.Run("all = {} for i = 1, 3 do all[i] = play('spark', PlayLoop, { fxWeight = UI }) end");
        game.Settle("spark");
        game.Step(2);
        Assert.Equal(30, game.DrawnQuads);
        game.Run("for _, fx in ipairs(all) do fx:Destroy() end");
        // The loop steps after each check, so the pool must shrink from 3 to 2, 1 and 0 in
        // successive frames.
        for (int left = 3; left >= 0; left--, game.Step()) Assert.Equal(left, FxGame.Below("FxInstancePool").Count(static idle => idle.Name == "spark"));
    }

    [Fact]
    public void Thousands_of_surplus_objects_leave_within_seconds()
    {
        game.Load("spark");
        game.Run("all = {} for i = 1, 3000 do all[i] = play('spark', PlayLoop, { forceCreate = true }) end for _, fx in ipairs(all) do fx:Destroy() end");
        // At one object per frame, as for the UI effects, 3000 would take 3000 frames; here 200
        // must bring them down to 80 or fewer.
        game.Step(200);
        Assert.InRange(FxGame.Below("FxInstancePool").Length, 1, 80);
    }

    [Fact]
    public void An_animated_effect_hides_and_shows_whichever_way_of_hiding_is_chosen_in_between()
    {
        game.Load("ring");
        game.Run("fx = play('ring', PlayLoop)");
        game.Step(8);
        Assert.InRange(game.ObjectOf("fx").Transform.Find("heat")!.LocalScale.X, 1.05f, 3);
        // The value of a round is set after the hiding, so it governs the next one. Round one
        // hides in the default way, with the object still active; round two hides under the false
        // of round one, with the object inactive. Both times the effect is shown under another
        // setting than the one it was hidden with.
        foreach (string optimize in (string[])["false", "true"])
        {
            game.Run("fx:SetHideObject(true)");
            game.Step();
            Assert.Equal((0, optimize == "false"), (game.DrawnQuads, game.ObjectOf("fx").Active));
            game.Run($"fx:SetOptimizeAnimationActive({optimize}) fx:SetHideObject(false)");
            game.Step(8);
            Assert.NotEqual(0, game.DrawnQuads);
        }
    }

    [Theory]
    [InlineData("spark")]
    [InlineData("ring")]
    public void An_effect_whose_emission_is_off_emits_nothing_when_it_is_hidden_and_shown(string effect)
    {
        game.Load(effect);
        game.Run($"fx = play('{effect}', PlayLoop)");
        game.Step(20);   // the burst is over
        game.Run("fx:EnableEmission(false) fx:SetHideObject(true)");
        game.Step();
        game.Run("fx:SetHideObject(false)");
        game.Step(8);
        Assert.Equal(0, game.DrawnQuads);
    }

    /// <summary>
    /// After 6 frames the first 10 particles are still alive, as their 0.5 s is 16 frames, so a
    /// second burst makes 20 and none leaves 10.
    /// </summary>
    [Theory]
    [InlineData("fx:Resume()", 10)]
    [InlineData("fx:Pause() fx:Resume()", 10)]
    [InlineData("fx:Play()", 20)]
    public void An_effects_burst_comes_again_when_it_is_played_and_not_when_it_is_resumed(string action, int expected)
    {
        game.Load("spark");
        game.Run("fx = play('spark', None)");
        game.Step(4);
        game.Run(action);
        game.Step(2);
        Assert.Equal(expected, game.ObjectOf("fx").Get<ParticleSystem>()!.ParticleCount);
    }

    /// <summary>
    /// The flag tells whether the pool gives the same object back. After most changes it can be
    /// restored and used again; a scaled effect, or one whose parts were added, given another
    /// parent or destroyed, is replaced by another object. Either way the next effect must match
    /// the description of an untouched one.
    /// </summary>
    [Theory]
    [InlineData("fx:EnableEmission(false) fx:Pause() fx:SetPlaySpeed(3) fx:SetLayer(5)", true)]
    [InlineData("fx:LookAtTarget(Vector3(5, 5, 5), false) fx:SetRotateZ(30) fx:SetHideObject(true)", true)]
    [InlineData("fx:SetLightningEffect(Vector3(3, 0, 0), Color(1, 0, 0, 1), 1, 5, 1)", true)]
    [InlineData("heat.Active = false heat.Name = 'x' heat:Get('ParticleSystem').Material.Color = Color(1, 0, 0, 1) "
        + "heat:Get('ParticleSystem').StartSize = 9", true)]
    [InlineData("system = heat:Get('ParticleSystem') system.OrderInQueue, system.Overrides = 7, system.SharedMaterial.Properties", true)]
    [InlineData("heat.Transform.LocalPosition, heat.Transform.Parent.LocalScale = Vector3(1, 2, 3), Vector3(5, 5, 5)", true)]
    [InlineData("fx:SetScale(3)", false)]
    [InlineData("fx:SetLocalScaleForAllChild(Vector3(1, 2, 3))", false)]
    [InlineData("EbonEngine.GameObject.Create('guest', heat.Transform)", false)]
    [InlineData("heat.Transform:SetParent(EbonEngine.GameObject.Create('guest', heat.Transform.Parent).Transform)", false)]
    [InlineData("EbonEngine.GameObject.DestroyNow(heat)", false)]
    [InlineData("EbonEngine.GameObject.DestroyNow(heat:Get('ParticleSystem'))", false)]
    public void The_next_effect_looks_like_a_new_one_whatever_the_last_user_did(string abuse, bool reused)
    {
        // The first one is swapped in for a placeholder; the second is a plain clone.
        game.Run("first = play('ring', None)");
        game.Settle("ring");
        game.Step(8);
        string fresh = Describe(game.ObjectOf("first"));
        game.Run("first:SetHideObject(true) fx = play('ring', PlayLoop) heat = fx:GetGameobject().Transform:Find('heat').GameObject");
        var used = game.ObjectOf("fx");
        game.Step(20);
        game.Run(abuse);
        game.Step(2);
        game.Run("fx:Destroy() fx = play('ring', None)");
        game.Step(8);
        Assert.Equal(reused, ReferenceEquals(used, game.ObjectOf("fx")));
        Assert.Equal(fresh, Describe(game.ObjectOf("fx")));
    }

    [Fact]
    public void A_pooled_animator_starts_in_its_first_state()
    {
        game.Load("casket");
        game.Run("fx = play('casket', PlayLoop)");
        game.Step();
        var used = game.ObjectOf("fx");
        game.Run("fx:GetGameobject():Get('Animator'):Play('open', 0, 0)");
        game.Step(2);
        game.Run("fx:Destroy() fx = play('casket', PlayLoop)");
        game.Step(2);
        Assert.Same(used, game.ObjectOf("fx"));
        // The controller lists shut first, so a reset animator returns to it; a leftover open
        // would show the lid at scale 4.
        Assert.Equal((true, "shut", Vector3.One), (used.Active, used.Get<Animator>()!.CurrentState().Name, used.Transform.Find("lid")!.LocalScale));
    }

    [Theory]
    [InlineData("fx:EnableEmission(false)")]
    [InlineData("fx:LookAtTarget(Vector3(5, 0, 1), false)")]
    public void A_fan_that_was_changed_before_it_made_its_copies_does_not_pass_that_on(string abuse)
    {
        game.Load("fan");
        game.Run("first = play('fan', None)");
        game.Step(10);
        string fresh = Describe(game.ObjectOf("first"));
        // The callback runs in the first step, before the fan has copied its jet, so the copies
        // could take the change over. The effect that is played after this one must show none of
        // it.
        game.Run($"fx = play('fan', None, {{ sucCallBack = function() {abuse} end }})");
        game.Step(10);
        game.Run("fx:Destroy() fx = play('fan', None)");
        game.Step(10);
        Assert.Equal(fresh, Describe(game.ObjectOf("fx")));
    }

    /// <summary>
    /// Writes an object and its children as text, depth first, so that two objects can be compared
    /// in one assertion. Tests notice only what is written here: a particle system gives its
    /// settings and particle count, another behaviour just its own text and whether it is enabled.
    /// A property that the pool has to reset needs a place in this text to be covered.
    /// </summary>
    static string Describe(GameObject part)
    {
        var place = part.Transform;
        var components = part.GetAll<Behaviour>().Select(static component => component is ParticleSystem system
            ? $"{system.Enabled} {system.Loop} {system.Emitting} {system.PlaybackSpeed} {system.StartSize} "
                + $"{system.OrderInQueue} {system.Overrides} {system.ParticleCount} {system.SharedMaterial}"
            : $"{component} {component.Enabled}");
        return $"{part.Name} {part.Active} {part.Layer} {place.LocalPosition} {place.LocalRotation} {place.LocalScale} {string.Join(", ", components)}\n"
            + string.Concat(place.Children.Select(static child => Describe(child.GameObject)));
    }

    [Fact]
    public void A_fire_burns_upwards_and_keeps_a_turn_whether_or_not_it_is_loaded()
    {
        // The first use has to wait for the load, while the later ones find the template there.
        for (int use = 0; use < 3; use++)
        {
            game.Run("fx = play('fire', PlayLoop) fx:SetRotateZ(90)");
            game.Settle("fire");
            game.Step(2);
            var flame = game.ObjectOf("fx").Transform;
            // The source turns the fire by -90 degrees about X, which points its forward axis up.
            // The script's 90 degrees about Z must add to this and not replace it, so the up axis
            // ends at -X.
            Assert.True(flame.Forward.Y > 0.999f && flame.Up.X < -0.999f, $"use {use}: {flame.EulerAngles}");
            game.Run("fx:Destroy()");
        }
    }

    [Fact]
    public void Mask_distortion_takes_the_named_children_alone()
    {
        var camera = Camera.Main!;
        game.Load("spark");
        game.Run("fx = play('spark', PlayLoop) fx:SetMaskDistortionEffect('none', 1, 1, 0, 1, false, '', 2, 1)");
        Assert.Null(camera.Get<MaskScreenDistortionEffect>());
        game.Run("fx:SetMaskDistortionEffect('fine_gj', 1, 1, 0, 1, false, '', 2, 1)");
        Assert.NotNull(camera.Get<MaskScreenDistortionEffect>());
        // The root comes first, then fine_gj and mid_zj: only the named child changes its layer.
        Assert.Equal(["SceneEffect", "AirWall", "SceneEffect"],
            game.ObjectOf("fx").GetAllInChildren<Transform>(true).Select(static part => Layers.NameOf(part.GameObject.Layer)));
    }

    [Fact]
    public void Callbacks_may_end_effects_and_start_others_without_any_being_skipped_or_cleared()
    {
        game.Load("spark");
        game.Run("""
            a = play('spark', PlayLoop, {
              sucCallBack = function() hear 'a' a:Destroy() end,
              destroyCallBack = function() hear 'a-ends' a:Destroy() end })
            b = play('spark', PlayLoop, { sucCallBack = function()
              hear 'b'
              b:Destroy()
              d = play('spark', PlayLoop, { sucCallBack = hearing 'd', mSuccessCallBack = hearing 'd-native', destroyCallBack = function()
                hear 'd-ends'
                local info = SceneFxBuildInfo.New()
                info.fxName, info.sucCallBack = 'spark', hearing 'd-again'
                d:Create(info)
              end })
            end })
            c = play('spark', PlayLoop, { sucCallBack = hearing 'c' })
            """);
        game.Step();
        // Effect a destroys itself when it is reported ready, and again in its own end callback,
        // which must still run only once. Effect b makes d during the step, and d is served in the
        // same step, after c, which was already waiting.
        Assert.Equal("a a-ends b c d d-native", game.Heard);
        game.Run("d:Destroy()");
        game.Step(2);
        // The end callback creates d anew on the same handle, so the destruction in progress must
        // not clear the new effect. Only c and d remain, hence the count of 2.
        Assert.Equal("d-ends d-again", game.Heard);
        Assert.Equal(2, game.Manager.GetTotalEffectCount());
    }

    [Theory]
    [InlineData("PlayLoop", "fx:Destroy()")]
    [InlineData("PlayOnceDestroy", "EbonEngine.GameObject.DestroyNow(holder)")]
    [InlineData("PlayOnceDestroy", "PoolManager.instance:ClearAllCache(true)")]
    public void Nothing_stays_when_an_effect_is_cut_short_in_any_frame(string type, string cut)
    {
        // The keys are weak: an entry vanishes when nothing else holds its function, so an empty
        // table at the end proves that no callback was kept.
        game.Run("callbacks = setmetatable({}, { __mode = 'k' }) function counted(text) local f = hearing(text) callbacks[f] = true return f end");
        for (int frame = 0; frame < 32; frame++)
        {
            game.Run($$"""
                holder = EbonEngine.GameObject.Create('holder')
                fx = play('spark', {{type}}, { sucCallBack = counted 'ready', destroyCallBack = counted 'end' })
                fx:GetGameobject().Transform:SetParent(holder.Transform)
                """);
            game.Step(frame);
            game.Run(cut);
            // A load can outlast the effect that asked for it, so both must be gone before
            // anything is counted.
            game.StepUntil(() => !game.Manager.GetSceneFxList().Any() && !game.Manager.Loads.IsAwaited("spark"));
            Assert.Contains(game.Heard, (string[])["end", "ready end"]);
            game.Run("EbonEngine.GameObject.Destroy(holder) PoolManager.instance:ClearAllCache(true)");
            game.Manager.ReleaseAllCacheEffectTexture();
            // Bundles are unloaded only after a delay in frames, so the wait is longer than this
            // delay.
            game.Step(CommonConst.BundleDelayUnLoadFrame + 8);

            Assert.Equal((0, 0, 0),
                (game.Manager.GetTotalEffectCount(), game.Manager.GetTotalNonFakeEffectCount(), game.Manager.GetTotalActiveParticleSystemCount()));
            Assert.Empty(GameObject.FindAll<EffectBody>(includeInactive: true));
            Assert.Empty(FxGame.Below("FxTemplatePool"));
            Assert.Empty(NamesOfLive<AssetBundle>());
            // Compiled code may hold a function that it has called.
            Assert.Null(game.Run("jit.flush() collectgarbage() return next(callbacks)"));
        }
        // Textures are looked up after a collection, so one that still appears is held by
        // something.
        GC.Collect();
        Assert.Empty(NamesOfLive<Texture>().Intersect(["dot", "streak_clamp"]));
    }

    /// <summary>
    /// The objects created since this test's camera. A separate method, because a list in the caller's stack frame would keep them
    /// alive.
    /// </summary>
    static string[] NamesOfLive<T>() where T : EngineObject =>
        [.. LiveObjects.All().OfType<T>().Where(static asset => asset.InstanceId > Camera.Main!.InstanceId).Select(static asset => asset.Name)];

    [Fact]
    public void An_effect_without_a_name_does_nothing_and_is_released_with_its_script_handle()
    {
        var effect = PlayNameless();
        game.Step();
        // The order matters: the script's collector drops the handle first, and only then can the
        // .NET collector free the effect behind it.
        game.Run("collectgarbage()");
        LuaScriptMgr.Instance.lua.Collect();
        GC.Collect();
        Assert.Equal(("", false), (game.Heard, effect.IsAlive));

        // A function of its own keeps the strong reference out of the test's stack frame, where it
        // could hold the effect alive.
        WeakReference PlayNameless() => new(game.Get<SceneFx>("play('', PlayOnceDestroy, { sucCallBack = hearing 'ready', destroyCallBack = hearing 'end' })"));
    }

    [Fact]
    public void A_scene_change_spares_playing_and_loading_effects_and_ends_one_shots_attached_to_the_old_scene()
    {
        game.Load("spark");
        // The first effect hangs on an object that the scene change destroys, the second plays on,
        // and the third has yet to load.
        game.Run("""
            play('spark', PlayOnceDestroy, { destroyCallBack = hearing 'end' })
              :GetGameobject().Transform:SetParent(EbonEngine.GameObject.Create('prop').Transform)
            playing = play('spark', PlayLoop)
            play('ring', PlayLoop, { sucCallBack = hearing 'ready' })
            """);
        game.Step();
        GameObject.Find("main")!.KeptAcrossScenes = true;
        Scenes.Load("Loading");
        game.Run("PoolManager.instance:ClearAllCache(false)");
        game.Settle("ring");
        game.Step(2);
        Assert.Equal("end ready", game.Heard);
        Assert.True(game.ObjectOf("playing").ActiveInHierarchy);
        Assert.Equal(2, game.Manager.GetTotalActiveParticleSystemCount());
    }

    [Fact]
    public void Playing_effects_allocate_nothing()
    {
        game.Load("spark", "ring", "bolt", "pulse");
        game.Run("for _, name in ipairs { 'spark', 'ring', 'bolt', 'pulse' } do play(name, PlayLoop):SetLightningEffect(Vector3(9, 0, 0)) end");
        void Step()
        {
            for (int i = 0; i < 200; i++)
            {
                game.Manager.OnUpdate(0);
                PoolManager.Instance.OnUpdate();
                game.Stage.Step();
            }
        }
        // The first 200 frames are a rehearsal: caches and buffers can grow and methods be
        // compiled before the measurement.
        Step();
        Assert.NotEqual(0, game.DrawnQuads);
        // The counter covers this thread alone. Reading DrawnQuads may allocate, so it comes
        // before this mark.
        long before = GC.GetAllocatedBytesForCurrentThread();
        Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
