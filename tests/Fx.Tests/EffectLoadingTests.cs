/*
 * Follows effect templates from the request to their release, including loads that fail on the
 * way. Tests replace or leave out packed files, play or preload effects from scripts, and let the
 * game settle until the load has ended. Callbacks made with hearing note a word, so Heard shows
 * which ones ran and in what order, and reading it again gives only the words since. Templates and
 * preloaded clones are observed as children of their pool objects in the scene. Tests that provoke
 * errors first turn off ErrorsFail, since a logged error is part of what they expect.
 */
using System.Text;
using Client.Core;
using Client.Fx;
using EbonEngine;

namespace Fx.Tests;

/// <summary>Templates: loading, textures, failures, preloads and their release.</summary>
public sealed class EffectLoadingTests : IDisposable
{
    const string EffectList = "/misc/android/effect.json";

    readonly FxGame game = new();

    public void Dispose() => game.Dispose();

    static string PathOf(string key) => PackedGame.PathOf("effect/" + key);
    /// <summary>
    /// Sorted, so that comparisons do not depend on the order in which loads finish.
    /// </summary>
    static string[] Templates => [.. FxGame.Below("FxTemplatePool").Select(static template => template.Name).Order()];
    /// <summary>
    /// Inactive children count too, because a hidden effect still has its material.
    /// </summary>
    Material MaterialOf(string effect) => game.ObjectOf(effect).GetInChildren<Renderer>(includeInactive: true)!.SharedMaterial!;

    [Fact]
    public void Effects_that_wait_for_one_load_get_their_objects_with_decoded_and_shared_textures()
    {
        // Both requests come before the template exists. The callback of the first reads the
        // variable a only when it runs, after the assignment, and by then the object must be
        // there.
        game.Run("""
            a = play('spark', PlayLoop, { spawnPos = Vector3(1, 2, 3), sucCallBack = function() hear(a:GetGameobject().Name) end })
            b = play('spark', PlayLoop, { sucCallBack = hearing 'b' })
            """);
        Assert.True(game.Get<bool>("a:IsFxHideByPerformance()"));
        Assert.Equal(0, game.Manager.GetTotalEffectCount());
        game.Settle("spark");
        game.Step(2);

        Assert.Equal("spark b", game.Heard);
        Assert.Equal(["spark"], Templates);
        Assert.Equal(new(1, 2, 3), game.ObjectOf("a").Transform.Position);
        Assert.Equal(Layers.Find("SceneEffect"), game.ObjectOf("a").Transform.Find("mid_zj")!.GameObject.Layer);
        // Ten quads for each of the two sparks.
        Assert.Equal(20, game.DrawnQuads);
        Assert.Equal((2, 2), (game.Manager.GetTotalNonFakeEffectCount(), game.Manager.GetTotalActiveParticleSystemCount()));
        // The odd widths tell the two textures apart: 129 is the main texture and 130 the mask,
        // whose edges are clamped.
        Assert.True(MaterialOf("a").MainTexture is { Width: 129, Wrap: WrapMode.Repeat });
        Assert.True(MaterialOf("a").GetTexture("_MaskTex") is { Width: 130, Wrap: WrapMode.Clamp });

        game.Load("link");
        game.Run("c = play('link', PlayLoop)");
        Assert.Same(MaterialOf("a").MainTexture, MaterialOf("c").MainTexture);
    }

    [Fact]
    public void An_effect_with_engine_textures_never_waits_for_the_decoder()
    {
        game.Run("fx = play('EtcEffect/glint', PlayLoop)");
        // Stops as soon as the template exists, so the decoder gets no extra steps before the
        // check.
        game.StepUntil(() => Templates.Length > 0);
        Assert.True(game.Manager.IsDecodedEnd("EtcEffect/glint"));
        Assert.Equal(4, MaterialOf("fx").MainTexture!.Width);
    }

    [Theory]
    [InlineData("spark_prefab", "garbage", "Batch Invalid")]
    [InlineData("ember__dot__streak_clamp_mat", "garbage", "Batch Invalid")]
    [InlineData("spark_prefab", "no object", "Effect Prefab Gameobject is null")]
    public void A_failed_load_ends_preloads_and_one_shots_and_does_not_block_the_next_request(string key, string damage, string logged)
    {
        game.Stage.ErrorsFail = false;
        // Either bytes that are no bundle, or a valid bundle without the object in it. The two
        // fail at different stages and log different messages.
        game.Put(PathOf(key), damage == "garbage" ? Encoding.UTF8.GetBytes(damage) : PackedGame.Bundle("effect/" + key));
        game.Run("""
            effects:PreLoadMainRoleFxTemplate('spark', hearing 'preloaded', DestroyOnLoad)
            play('spark', PlayOnceDestroy, { sucCallBack = hearing 'never', destroyCallBack = hearing 'ended' })
            play('spark', PlayLoop, { sucCallBack = hearing 'early' })
            """);
        game.Settle("spark");
        // Waits beyond the delay for unloading bundles, so the damaged one is out of the way
        // before the file is restored.
        game.Step(CommonConst.BundleDelayUnLoadFrame + 8);
        // The preload reports its end and the one-shot is destroyed without its success callback.
        // The looping effect stays silent and keeps waiting, until the next request loads the
        // template and serves it first.
        Assert.Equal("preloaded ended", game.Heard);
        Assert.Contains(game.Log, line => line.Contains(logged));

        game.Restore(PathOf(key));
        game.Run("play('spark', PlayLoop, { sucCallBack = hearing 'late' })");
        game.Settle("spark");
        game.Step();
        Assert.Equal("early late", game.Heard);
    }

    /// <summary>
    /// Without a new request only the looping torch appears, with 10 quads. A new one-shot adds 10,
    /// but the old one has missed its moment and draws only after an explicit Play.
    /// </summary>
    [Theory]
    [InlineData("", 10)]
    [InlineData("play('spark', PlayOnceHide)", 20)]
    public void An_effect_that_could_not_be_downloaded_comes_later_but_does_not_play_once_by_itself_then(string request, int drawn)
    {
        game.Stage.ErrorsFail = false;
        game.LeaveOut(PathOf("spark_prefab"));
        // The file is missing from the package and the server refuses it, so the first attempt has
        // to fail.
        game.Online.Misbehave = static _ => new() { Status = 503 };
        game.Run("torch, flash = play('spark', PlayLoop), play('spark', PlayOnceHide)");
        game.Settle("spark");
        game.Step();
        game.Online.Misbehave = null;
        game.Run(request);
        game.StepUntil(() => !game.Get<bool>("torch:IsFxHideByPerformance()"));
        game.Step(2);
        Assert.Equal(drawn, game.DrawnQuads);
        game.Run("flash:Play()");
        game.Step();
        Assert.Equal(drawn + 10, game.DrawnQuads);
    }

    [Theory]
    [InlineData(4)]
    [InlineData(40)]
    public void A_damaged_webp_leaves_its_texture_unset_and_the_effect_plays(int bytesLeft)
    {
        game.Stage.ErrorsFail = false;
        var image = new Image(200, 200);
        // Random pixels hardly compress, so the image is far longer than either cut. Four bytes do
        // not even complete the 12-byte file header, while forty reach past it.
        new Random(1).NextBytes(image.Pixels);
        game.Put(PathOf("Texture/streak_clamp_png"),
            PackedGame.Bundle("effect/Texture/streak_clamp_png", new TextAsset("streak_clamp", image.EncodeWebP()[..bytesLeft])));
        game.Run("fx = play('spark', PlayLoop, { sucCallBack = hearing 'ready' })");
        game.Settle("spark");
        game.Step(2);
        Assert.Equal(("ready", 10), (game.Heard, game.DrawnQuads));
        Assert.Equal(129, MaterialOf("fx").MainTexture!.Width);
        Assert.Null(MaterialOf("fx").Properties.GetTexture("_MaskTex"));
    }

    /// <summary>
    /// The first row lists level by level from the bottom, so d comes twice, once for b and once
    /// for c. In the second, null entries and references back to a_prefab or b itself are dropped,
    /// which also ends the cycle. The third is cut off and gives nothing.
    /// </summary>
    [Theory]
    [InlineData("""{"m_ResourcesInfo": {"a_prefab": ["b", "c"], "b": ["d"], "c": ["d"]}}""", "d d b c")]
    [InlineData("""{"m_ResourcesInfo": {"a_prefab": ["b", null], "b": ["a_prefab", "b", "d"], "d": null}}""", "d b")]
    [InlineData("""{"m_ResourcesInfo": [""", "")]
    public void Dependencies_come_deepest_first_and_a_bad_list_does_no_harm(string list, string expected)
    {
        game.Stage.ErrorsFail = false;
        game.Put(EffectList, Encoding.UTF8.GetBytes(list));
        Assert.Equal(expected, string.Join(' ', game.Get<string[]>("effects:GetAllDepenciesByPrefabName('a_prefab')")));
    }

    /// <summary>
    /// Parts are separated by double underscores, and empty parts do not count: the second is the
    /// main texture, the third the mask. A folder in front does no harm, and four parts give no
    /// textures at all.
    /// </summary>
    [Theory]
    [InlineData("a", "", "")]
    [InlineData("Texture/a__b", "b", "")]
    [InlineData("a__b____c", "b", "c")]
    [InlineData("a__b__c__d", "", "")]
    public void A_materials_name_gives_its_textures(string material, string main, string mask) => Assert.Equal((main, mask), EffectNames.TexturesOf(material));

    [Fact]
    public void A_preload_keeps_one_clone_for_the_main_role_which_returns_unless_it_was_scaled()
    {
        // The second preload is refused while the first still loads, and the third because the
        // template is there. Refused ones return false, and their callbacks never run.
        game.Run("""
            hear(effects:PreLoadMainRoleFxTemplate('spark', hearing 'done', DestroyOnLoad, HideHighLevel))
            hear(effects:PreLoadCommonFxTemplate('spark', hearing 'second', DestroyOnLoad))
            """);
        game.Settle("spark");
        game.Run("hear(effects:PreLoadCommonFxTemplate('spark', hearing 'third', DestroyOnLoad))");
        Assert.Equal("true false done false", game.Heard);
        var clone = Assert.Single(FxGame.Below("PreInstanceMainRoleEffectRoot"));
        // HideHighLevel has switched off the first child of the clone.
        Assert.Equal([false, true], clone.Children.Select(static child => child.GameObject.Active));

        game.Run("fx = play('spark', PlayLoop, { hideFxStrategy = HideHighLevel })");
        Assert.Same(clone, game.ObjectOf("fx").Transform);
        // A scale this close to 1 counts as unscaled, so the clone returns to its root and also
        // survives the clearing. At 1.0001, below, it is destroyed instead.
        game.Run("fx:SetScale(1.00001) fx:Destroy() PoolManager.GetInstance():ClearAllCache(false)");
        game.Step();
        Assert.Equal([clone], FxGame.Below("PreInstanceMainRoleEffectRoot"));

        game.Run("fx = play('spark', PlayLoop, { hideFxStrategy = HideHighLevel }) fx:SetScale(1.0001) fx:Destroy()");
        game.Step();
        // The reference itself is never reassigned; a destroyed object compares equal to null.
        Assert.True(clone == null);
    }

    [Fact]
    public void Clearing_the_caches_spares_persistent_templates_and_those_that_are_loading()
    {
        game.Load("link");
        game.Run("effects:PreLoadMainRoleFxTemplate('bolt', nil, DontDestroyOnLoad)");
        game.Settle("bolt");
        game.Run("play('spark', PlayLoop):Destroy()");
        // The template exists but its load has not settled, and the only effect that asked for it
        // is gone. Clearing must spare it all the same, while the idle link goes.
        game.StepUntil(() => Templates.Contains("spark"));

        game.Run("PoolManager.instance:ClearAllCache(false) play('spark', PlayLoop, { sucCallBack = hearing 'ready' })");
        game.Settle("spark");
        game.Step();
        Assert.Equal("ready", game.Heard);
        Assert.Equal(["bolt", "spark"], Templates);

        // Destroying the pool, unlike clearing it, also takes persistent templates and preloaded
        // clones.
        game.Run("PoolManager.instance:Destroy()");
        game.Step();
        Assert.Empty(Templates);
        Assert.Empty(FxGame.Below("PreInstanceMainRoleEffectRoot"));
    }

    [Theory]
    [InlineData(false, "bolt pulse")]
    [InlineData(true, "bolt link pulse")]
    public void Unused_templates_expire(bool onlyOnSceneChange, string left)
    {
        // The setting is static, so both rows write it and neither relies on the other.
        game.Run($"FxManager.mIsOnlyChangeSceneRelease = {(onlyOnSceneChange ? "true" : "false")}");
        game.Load("link", "bolt", "pulse");
        game.Run("effects:PreLoadCommonFxTemplate('bolt', nil, DontDestroyOnLoad)");
        for (int minute = 1; minute <= 3; minute++)
        {
            Assert.Equal(3, Templates.Length);
            // One use per round keeps pulse fresh. Bolt stays because it is persistent, and link,
            // unused since its load, must last two rounds and be gone after the third.
            game.Run("play('pulse', PlayLoop):Destroy()");
            game.Stage.Step(1, 61);
            game.Step();
        }
        Assert.Equal(left, string.Join(' ', Templates));
    }

    [Fact]
    public void The_creation_times_of_all_effects_are_reported_once_also_when_one_does_not_load()
    {
        game.Stage.ErrorsFail = false;
        // Three bytes are no bundle, so fan cannot load. It must be missing from the times without
        // holding up the report.
        game.Put(PathOf("fan_prefab"), [1, 2, 3]);
        List<string> timed = [], posted = [];
        // A time that is not positive changes the name, which makes the comparison below fail.
        FxManager.CollectInitTime = (name, milliseconds) => timed.Add(milliseconds > 0 ? name : $"{name} without a time");
        FxManager.PostInitReport = posted.Add;
        game.Run("effects:SendEffectInitMessage('http://report')");
        game.StepUntil(() => posted.Count > 0);
        // Further steps would reveal a second report.
        game.Step(3);
        Assert.Equal(["http://report"], posted);
        Assert.Equal(["EtcEffect/glint 10", "bolt 10", "casket 10", "fire 10", "link 10", "pulse 10", "ring 10", "spark 10"],
            timed.CountBy(static name => name).Select(static count => $"{count.Key} {count.Value}").Order(StringComparer.Ordinal));
        Assert.Empty(game.Manager.GetSceneFxList());
    }
}
