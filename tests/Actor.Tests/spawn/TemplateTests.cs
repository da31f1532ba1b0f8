/*
 * Spawns models through Lua scripts in a game run by ModelGame.Play and checks when a look
 * arrives, what its models share and when its parts go. Each test calls UseSpawning first, since
 * that defines the script function spawn and its callbacks. The test then steps frames and
 * compares the recorded events, the live engine objects, the factories and the resource cache with
 * what it expects. Reading Heard empties the record, so each check sees only the events since the
 * last one. ReleaseEverything brings the cache back to empty, which lets a test repeat a load from
 * the start.
 */
using System.Text.RegularExpressions;
using Client.Actor;
using Client.Core;
using Client.Start;
using EbonEngine;
using static Actor.Tests.Spawning;
using static Client.Actor.ModelResourceManager.ResCacheType;

namespace Actor.Tests;

/// <summary>How looks are built, shared and released.</summary>
public class TemplateTests
{
    static TemplateFactoryManager Factories => TemplateFactoryManager.GetInstance();

    [Theory]
    [InlineData("hero", "hero_skin hero_cloth")]
    [InlineData("slime", "slime_rawformat")]
    [InlineData("chest", "chest")]
    [InlineData("lantern", "")]
    public void Models_of_one_look_arrive_together_with_their_textures_and_a_later_one_in_the_frame_of_its_request(
        string kind, string textures) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        CommonConst.TextureDecodeInThreadSizeThreshold = 1;   // the textures come last
        game.Run($"spawn('a', '{kind}') spawn('b', '{kind}')");
        // Until the first event nothing may be drawn for the game's camera, so a half-built look
        // never shows. The loop ends in the first frame with an event, and both models must be
        // ready by then.
        while (game.Eval<int>("#heard") == 0)
        {
            Assert.DoesNotContain(game.Draws, draw => draw.Camera == game.Camera);
            game.Step();
        }
        Assert.Equal(["a,ready", "b,ready"], game.Heard);
        var (first, second) = (game.ObjectOf("a").Get<Renderer>()!, game.ObjectOf("b").Get<Renderer>()!);
        Assert.Equal(textures, string.Join(' ', first.SharedMaterials.Select(TextureOf)));
        Assert.Equal(first.SharedMaterials, second.SharedMaterials);
        // Single also proves that both models use one factory. The 7 matches the first argument
        // that spawn gives CreateModelData.
        Assert.Equal(Factories.GetAllTemplateFactory().Single().Key + "_7", second.GameObject.Name);

        // The function clears itself, so it runs once, inside the next frame. It notes the object
        // right after the request, when there is none yet, hence "nil" before "c,ready" in the
        // same step.
        game.Run($"function everyFrame() everyFrame = nil spawn('c', '{kind}') hear(c:GetInstanceObj()) end");
        game.Step();
        Assert.Equal(["nil", "c,ready"], game.Heard);
        // One instanced draw call for each material.
        Assert.Equal(first.SharedMaterials.Select(static _ => 3),
            game.Draws.Where(draw => draw.Camera == game.Camera).Select(static draw => draw.Places.Length));
    });

    [Theory]
    [InlineData("hero")]
    [InlineData("slime")]
    [InlineData("chest")]
    [InlineData("lantern")]
    public void The_next_model_takes_over_in_whichever_frame_the_first_is_destroyed(string kind) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        // Each round destroys the first model one frame later than the round before: at once,
        // after one frame, after two, and so on. The loop ends when a model is ready before its
        // turn to be destroyed, so each stage of the load has been interrupted.
        for (int frames = 0; ; frames++)
        {
            game.Run($"spawn('a', '{kind}') spawn('b', '{kind}')");
            StepSlowly(game, frames);
            if (game.Heard.Length > 0) break;
            game.Run("a:Destroy()");
            game.Expect("b,ready");
            var renderer = game.ObjectOf("b").Get<Renderer>()!;
            Assert.NotEqual(0, renderer.Bounds.Size.Y);
            // The lantern's material has no texture of its own.
            if (kind != "lantern") Assert.All(renderer.SharedMaterials, static material => Assert.NotNull(TextureOf(material)));
            game.Run("b:Destroy()");
            // Without this the next round would find the look in the cache and interrupt no load.
            ReleaseEverything(game);
        }
        // Without its first letter the word matches both "Template" and "template".
        Assert.Equal(0, game.CountLogged("emplate"));
    });

    /// <summary>The loaders get some time in each frame.</summary>
    static void StepSlowly(ModelGame game, int frames)
    {
        for (; frames > 0; frames--)
        {
            game.Step();
            Thread.Sleep(2);
        }
    }

    [Fact]
    public void A_load_that_nobody_waits_for_any_more_leaves_nothing_behind() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // The same walk through the frames with a single model, so nobody takes the load over. The
        // condition is read after the release, so the round in which the model became ready is
        // checked for leftovers too.
        for (int frames = 0; game.Heard.Length == 0; frames++)
        {
            game.Run("spawn('a', 'hero')");
            StepSlowly(game, frames);
            game.Run("a:Destroy()");
            ReleaseEverything(game);
        }
    });

    [Fact]
    public void Bundles_are_open_only_while_a_look_is_built_also_when_animations_are_read_at_once() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("CommonConst.OpenAsyncLoadAnimation = false spawn('a', 'slime')");
        // Seeing a bundle open first keeps the later check from passing merely because none was
        // ever opened.
        game.StepUntil(IsAnyModelBundleOpen);
        game.Expect("a,ready");
        game.StepUntil(static () => !IsAnyModelBundleOpen());
        // The length is asked for after the bundles have closed, so the clip must already be in
        // memory.
        Assert.Equal(0.5, game.Eval<float>("a:GetAnimateLength('attack')"), 0.01);
    });

    [Fact]
    public void A_rapid_model_is_assembled_without_a_frame_for_each_asset() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // Returns the largest growth of the cached objects and materials between two checks of the
        // condition. The flag is pasted into the script as Lua text. The release at the end lets
        // the next call start from an empty cache.
        int MostReadInOneFrame(string flag)
        {
            game.Run($"local info = looks.hero() info:setRapidCreate({flag}) spawn('a', 'hero', info)");
            int most = 0, before = 0;
            game.StepUntil(() =>
            {
                int now = CachedNames(ObjectType).Length + CachedNames(MaterialType).Length;
                most = Math.Max(most, now - before);
                before = now;
                return game.Heard.Length > 0;
            });
            game.Run("a:Destroy()");
            ReleaseEverything(game);
            return most;
        }

        // Normally the assets arrive one by one, as with counts of 0, 1, 2. A rapid model gets
        // five between two checks.
        Assert.Equal(1, MostReadInOneFrame("false"));
        Assert.Equal(5, MostReadInOneFrame("true"));
    });

    [Fact]
    public void An_unused_look_is_released_in_stages_the_template_then_one_asset_per_frame_then_the_textures() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'hero')");
        game.Expect("a,ready");
        // These references are kept to see the engine objects die. The variables are never set
        // again, so "== null" turns true only once the engine has destroyed the object.
        var pooled = game.ObjectOf("a");
        var mesh = game.SkinOf("a").SharedMesh;
        var texture = game.SkinOf("a").SharedMaterial!.MainTexture;
        // Time in use must not count: after 300 seconds with a living model, the template still
        // lasts its full time from the destruction on.
        game.Wait(300);
        game.Run("a:Destroy()");

        game.Wait(59);
        Assert.True(pooled != null && mesh != null);
        game.Wait(2);
        Assert.Empty(Factories.GetAllTemplateFactory());
        Assert.True(pooled == null && mesh == null);

        // Another player's assets stay 60 + 90 seconds.
        var cache = ModelResourceManager.instance.GetResMap();
        // 59 + 2 + 147 makes 208 seconds since the model was destroyed, just short of 60 for the
        // template and 150 for the assets.
        game.Wait(147);
        Assert.Equal(9, cache.Count);
        game.StepUntil(() => cache.Count < 9);
        // The step is in the loop's header, so the count must fall by exactly one in each frame:
        // 8, 7, 6, 5.
        for (int left = 8; left >= 5; left--, game.Step()) Assert.Equal(left, cache.Count);
        // The texture outlives the assets that used it: it is still there after 5 more seconds and
        // gone after 17.
        game.Wait(5);
        Assert.True(texture != null);
        game.Wait(12);
        Assert.True(texture == null);
        Assert.Equal(["hero_body", "hero_head", "hero_legs"], CachedNames(ObjectType));
        Assert.Equal(3, cache.Count);

        // Only the three objects are still cached, so the new model must load its materials and
        // textures again.
        game.Run("spawn('a', 'hero')");
        game.Expect("a,ready");
        Assert.Equal("hero_skin", TextureOf(game.SkinOf("a").SharedMaterial));
    });

    [Fact]
    public void A_scene_change_ages_unused_templates_and_reports_those_with_many_models() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // The globals s and l keep only the last model of each kind, but the earlier ones are not
        // destroyed and still count as in use.
        game.Run("spawn('a', 'chest') for i = 1, 3 do spawn('s', 'slime') end for i = 1, 2 do spawn('l', 'lantern') end");
        game.StepUntil("#heard == 6");
        game.Run("a:Destroy()");
        // An unused template outlasts 59 seconds in the release test, so after 51 the chest's goes
        // only because of the scene change.
        game.Wait(51);
        Factories.SubCacheTimeAfterChangeScene();
        // The pattern cuts the underscore and the 32 characters at the end of a key, which leaves
        // the readable part.
        Assert.Equal(["slime_body_slime_skin", "model/item/lantern.ebon3d"], Factories.GetAllTemplateFactory().Keys.Select(static key => Regex.Replace(key, "_\\w{32}$", "")));
        Factories.PrintWarningInfo();
        // Three slimes are reported and two lanterns are not. The 5 models in use are these
        // together, without the destroyed chest.
        Assert.Equal(1, game.CountLogged("reference count is too big"));
        Assert.Equal(1, game.CountLogged("refCount = 3, templateKey = slime_body_slime_skin"));
        Assert.Equal(1, game.CountLogged("Currently have 5 ModelData Instance in use."));
    });

    [Fact]
    public void Idle_objects_are_reused_and_the_pool_shrinks_while_the_look_is_in_use() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'slime') spawn('b', 'slime')");
        game.Expect("a,ready", "b,ready");
        var idle = game.ObjectOf("b");
        // Both calls are in one script, so no frame passes between giving the object back and
        // asking for one.
        game.Run("b:Destroy() spawn('b', 'slime')");
        game.Expect("b,ready");
        Assert.Same(idle, game.ObjectOf("b"));
        game.Run("b:Destroy()");
        var quality = HardWareQuality.GetQualityInfo();
        // The wait covers the worn time and one update interval. The cast drops a fraction of a
        // second, which the 2 makes up for. Model a lives on, so the look itself stays in use.
        game.Wait((int)(quality.mWornTime + quality.mUpdateFrequency) + 2);
        Assert.True(idle == null);
    });

    [Fact]
    public void A_callback_may_ask_for_the_look_that_is_being_announced_and_for_a_new_one() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // The callback asks for the same look, asks for another and destroys its own model, all
        // while the look is being announced. Neither request may be lost.
        game.Run("""
            spawn('a', 'slime', nil, true)
            a:UseBackNormalRes(function() hear('real') spawn('b', 'slime') spawn('c', 'chest') a:Destroy() end)
            """);
        game.StepUntil("#heard == 4");
        Assert.Equal(["a,ready", "real", "b,ready", "c,ready"], game.Heard);
    });

    [Fact]
    public void Split_clips_are_preloaded_or_loaded_when_played_and_reach_every_model_of_the_bundle() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // Both looks name the same preloads, since either may load first. The other one finds them in progress.
        game.Run("""
            local runner = looks.hero()
            local robed = look({ { "head", "hero_head", "hero_skin" }, { "body", "hero_robe", "hero_skin" } }, "hero_bone", "hero_split")
            runner:setPreLoadAnims({ "run", "unknown" })
            robed:setPreLoadAnims({ "run", "unknown" })
            spawn('a', 'hero', runner)
            spawn('b', 'hero', robed)
            spawn('pooled', 'hero')
            """);
        game.StepUntil("#heard == 3");
        // Taken before the third model is destroyed, so that the checks also reach the animator of
        // an object in the pool.
        var animators = Array.ConvertAll(["a", "b", "pooled"], model => game.ObjectOf(model).Get<Animator>()!);
        game.Run("pooled:Destroy()");
        // "attack_tmp" holds the place of a clip that is not loaded yet. The preload "unknown"
        // adds no clip and does not keep the models from getting ready.
        Assert.All(animators, static animator => Assert.Equal(["stat", "run", "attack_tmp"], animator.Controller!.Clips.Select(static clip => clip.Name)));
        Assert.False(game.Eval<bool>("a:GetAllAnimationLoadCompleted()"));

        // Asking one model for the length loads the clip within the call, and the models of the
        // other look get it too.
        Assert.Equal(1, game.Eval<float>("b:GetAnimateLength('attack')"), 0.01);
        Assert.All(animators, static animator => Assert.Equal(["stat", "run", "attack"], animator.Controller!.Clips.Select(static clip => clip.Name)));
        Assert.True(game.Eval<bool>("a:GetAllAnimationLoadCompleted()"));
    });

    /// <summary>
    /// Gives 0 while the bundle has no cache entry, and otherwise the number of its clips that are
    /// filled in.
    /// </summary>
    static int SplitClipsLoaded() => ModelResourceManager.instance.GetResCache(AnimationType, HeroPath("hero_split"))?.objs!.Count(static clip => clip != null) ?? 0;

    /// <param name="sliceSeconds">-1 is used up by any clip, and an hour by none.</param>
    [Theory]
    [InlineData(-1, false, "1 2 3")]
    [InlineData(-1, true, "3")]
    [InlineData(3600, false, "3")]
    public void Split_clips_are_bound_in_time_slices_unless_the_model_is_rapid(int sliceSeconds, bool rapid, string progress) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        SkinObjectSpawn.ClipSlice = TimeSpan.FromSeconds(sliceSeconds);
        game.Run("VisualPropertyInfo.AddMustPreLoadAnims({ 'run', 'attack' })");
        game.Run($"local info = looks.hero() info:setRapidCreate({(rapid ? "true" : "false")}) spawn('a', 'hero', info)");
        var loaded = new List<int>();
        game.StepUntil(() =>
        {
            loaded.Add(SplitClipsLoaded());
            return game.Eval<bool>("#heard > 0");
        });
        // Distinct drops repeated counts and Skip the initial 0: 0 0 1 2 3 3 becomes "1 2 3", and
        // 0 0 3 becomes "3".
        Assert.Equal(progress, string.Join(' ', loaded.Distinct().Skip(1)));
        game.Expect("a,ready");
    });

    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void The_next_model_completes_the_preloads_of_one_that_is_destroyed_between_two_slices(int clips) => ModelGame.Play(game =>
    {
        game.UseSpawning();
        SkinObjectSpawn.ClipSlice = TimeSpan.FromSeconds(-1);
        game.Run("VisualPropertyInfo.AddMustPreLoadAnims({ 'run', 'attack' }) spawn('a', 'hero') spawn('b', 'hero')");
        // With 1 the model goes after the first slice, with 3 when all clips are there but its
        // "ready" has not been heard.
        game.StepUntil(() => SplitClipsLoaded() == clips);
        game.Run("a:Destroy()");
        game.Expect("b,ready");
        Assert.Equal(["stat", "run", "attack"], game.ObjectOf("b").Get<Animator>()!.Controller!.Clips.Select(static clip => clip.Name));
        Assert.NotNull(ModelResourceManager.instance.TryGetCacheAnim(HeroPath("hero_split")));
        game.Run("b:Destroy()");
        ReleaseEverything(game);
    });

    [Fact]
    public void A_split_clip_that_one_template_refuses_stays_with_the_others_and_does_not_count_as_loaded() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'hero')");
        game.Expect("a,ready");
        var animation = ModelResourceManager.instance.GetResCache(AnimationType, HeroPath("hero_split"))!;
        // A factory without a template cannot take a clip, so one user of the animation fails
        // while the hero's template succeeds.
        animation.AddReferenceFac(Factories.CreateTemplateFactory("without a template"));
        // ErrorsOf collects the expected error, which would otherwise fail the test.
        string[] errors = game.ErrorsOf(() => Assert.False(animation.TryLoadAnimAssetBeforePlay("run")));
        Assert.StartsWith("AddAnimClipToAllGameObject failed", Assert.Single(errors));
        Assert.False(animation.GetOneAnimationLoadCompleted("run"));
        Assert.Contains(game.ObjectOf("a").Get<Animator>()!.Controller!.Clips, static clip => clip.Name == "run");
        Assert.Equal(1, game.CountLogged("HandleLoadClipComplete add clip failed. animName = run, success = False"));
    });

    [Fact]
    public void A_second_look_without_preloads_is_animated_while_the_first_waits_for_its_clips() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // The server must list its newer bundle before the first spawn, so that the request for
        // "run" waits there.
        using var server = new SlowServer(Hero + "split/run");
        game.Run("local info = looks.hero() info:setPreLoadAnims({ 'run' }) spawn('a', 'hero', info)");
        game.Expect("a,dummy");
        game.Run("""
            second = look({ { "head", "hero_head", "hero_skin" }, { "body", "hero_robe", "hero_skin" } }, "hero_bone", "hero_split")
            """);
        // The look is a global of the scripts so that it can be fetched here and lose its preloads
        // before it is used.
        game.Eval<VisualPropertyInfo>("second").getPreloadAnims().Clear();
        game.Run("spawn('b', 'hero', second)");
        game.Expect("b,ready");
        Assert.Equal("stat", game.Eval<string>("b:GetCurrentAnimationName()"));
        server.Release();
        game.Expect("a,ready");
        Assert.Same(game.ObjectOf("a").Get<Animator>()!.Controller, game.ObjectOf("b").Get<Animator>()!.Controller);
    });

    [Fact]
    public void Paths_follow_the_entity_type_unless_they_are_absolute() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        // Type 12 is not in the table of kinds, so spawn passes the number on as it is. No path is
        // set for it yet, and only the dummy arrives.
        game.Run("spawn('a', 12, looks.chest())");
        game.Expect("a,dummy");
        Assert.NotEqual(0, game.CountLogged("/assetbundle/android/UnknowEntityType.ebon3d"));
        game.Run("ModelDataManager.GetInstance():SetModelResPath(12, 'model/item/{0}.ebon3d') spawn('b', 12, looks.chest())");
        game.Expect("b,ready");

        // Type 13 has no path either, but these parts name whole paths and need none.
        game.Run("""
            local info = look({ { "body", "model/item/lantern_body.ebon3d", "model/item/lantern_paper.ebon3d" } })
            info:setUseAbsolutePath(true)
            spawn('c', 13, info)
            """);
        game.Expect("c,ready");
        Assert.Equal("lantern_paper", game.ObjectOf("c").Get<Renderer>()!.SharedMaterial!.Name);
    });

    [Fact]
    public void A_model_without_animation_is_bound_to_its_skeleton() => ModelGame.Play(static game =>
    {
        game.UseSpawning();
        game.Run("spawn('a', 'slime', look({ { 'body', 'slime_body', 'slime_skin' } }, 'slime_bone'))");
        game.Expect("a,ready");
        var skin = Assert.Single(game.ObjectOf("a").GetAllInChildren<SkinnedMeshRenderer>());
        Assert.Equal(["base", "top"], skin.Bones.Select(static bone => bone!.GameObject.Name));
        // The bones must belong to this model's own object, not to some other copy of the
        // skeleton.
        Assert.All(skin.Bones, bone => Assert.True(bone!.IsChildOf(skin.Transform)));
    });

    internal static bool IsAnyModelBundleOpen() => LiveObjects.All().Exists(static open => open is AssetBundle && open.Name.Contains("model/"));

    /// <summary>With no model alive, low memory must empty the cache and leave no object and no open bundle.</summary>
    internal static void ReleaseEverything(ModelGame game)
    {
        var cache = ModelResourceManager.instance.GetResMap();
        int quietRounds = 0;
        // Each check itself lets three minutes pass and clears the cache. A load still under way
        // may fill it again, so it must be found empty three times in a row; any entry starts the
        // count anew.
        game.StepUntil(() =>
        {
            game.Step(3, 60);
            yClientProxy.ImmediateClearCache();
            quietRounds = cache.Count == 0 ? quietRounds + 1 : 0;
            return quietRounds == 3;
        }, "the cache empties");
        game.Step();
        // A root that does not exist counts as empty.
        foreach (string root in (string[])["ModelInstanceRoot", "ModelInstancePool", "BoneTemplatePool", "ModelTemplatePool"])
            Assert.Equal(0, GameObject.Find(root)?.Transform.Children.Count ?? 0);
        game.StepUntil(static () => !IsAnyModelBundleOpen(), "the bundles close");
        foreach (string complaint in (string[])["not Sub texture Ref Count", "AddResRefCount failed",
            "same name already", "Try to set an already", "but gameobject is null", "still null"])
            Assert.Equal(0, game.CountLogged(complaint));
    }
}
