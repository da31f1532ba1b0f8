/*
 * Loads atlases, icons and layouts through the UI resource service of a test game and checks who
 * is answered, what is drawn and when things are let go. A test packs bundles, creates widgets
 * that ask for them and steps frames until the answer has come, since loads finish in later
 * frames. Awaited starts a request by hand, and its answer arrives in reports as the number of the
 * window group. Destroying a widget gives up its hold on an atlas; the service then releases the
 * atlas after the cache time or in a forced unload pass. Steps count 32 to the second.
 */
using Client.Core;
using Client.GameUI;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

public sealed class AtlasLoadingTests : IDisposable
{
    readonly UiGame game = new();
    readonly List<int> reports = [];

    /// <summary>
    /// The field initialisers have run before this body, so the hook goes to the ResCommon instance
    /// in force once the game has been made. Group numbers collect in reports in the order in which
    /// they are answered.
    /// </summary>
    public AtlasLoadingTests() => ResCommon.instance.checkWindowOpen = reports.Add;
    public void Dispose() => game.Dispose();

    UISprite Sprite(string atlas, string picture = "gem") => UISprite.Create("icon", game.Panel, atlas, picture)!;

    /// <summary>A sprite that the given window group waits for.</summary>
    UISprite Awaited(string atlas, int group)
    {
        var sprite = Sprite(atlas);
        sprite.dirty = false;
        // The group must be set before InitAtlas, because the answer to that request, good or bad,
        // is reported under this number.
        sprite.AnswerTo(group);
        sprite.InitAtlas();
        return sprite;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_sprite_is_drawn_when_its_atlas_has_loaded(bool decodedByThreads)
    {
        UIHelper.UIUseAsynDecode = decodedByThreads;
        game.PackAtlas("shapes", "coin", "gem");
        var sprite = Sprite("shapes");
        game.StepUntil(() => sprite.atlas?.texture is not null);
        Assert.Equal((8, 32), (sprite.width, sprite.mainTexture!.Width));
        game.Step(3);
        Assert.Single(game.Stage.Draws);
        // A second sprite gets the atlas already loaded, and because both share its texture they
        // still go out in one draw.
        var later = Sprite("shapes");
        game.Step(3);
        Assert.Same(sprite.atlas, later.atlas);
        Assert.Single(game.Stage.Draws);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void When_an_atlas_fails_each_sprite_reports_once_and_a_repaired_atlas_is_shown(bool decodedByThreads)
    {
        UIHelper.UIUseAsynDecode = decodedByThreads;
        // The names break at different points: a template without UIAtlas, a UIAtlas without a
        // material, a picture without a template, a template without its picture, a picture of
        // three bytes, a file that is no bundle, and a name that is not packed yet.
        var plain = GameObject.NewTemplate("noAtlas");
        var bare = GameObject.NewTemplate("noMaterial");
        bare.Add<UIAtlas>();
        game.Game.PackAssets("gui/Atlas/noAtlas", plain);
        game.Game.PackAssets("gui/Atlas/noMaterial", bare);
        game.Game.PackAssets("gui/Atlas/noObject", UiGame.EncodedImage("noObject"));
        game.Game.PackAssets("gui/Atlas/noPicture", UiGame.Atlas("noPicture"));
        game.Game.PackAssets("gui/Atlas/damaged", [.. UiGame.Atlas("damaged"), new TextAsset("damaged", new byte[] { 1, 2, 3 })]);
        game.Game.Online.Pack(Fixtures.PackedGame.PathOf("gui/Atlas/noBundle"), "no bundle");
        game.Game.Open();
        string[] broken = ["noAtlas", "noMaterial", "noObject", "noPicture", "damaged", "noBundle", "missing"];

        game.Stage.ErrorsOf(() =>
        {
            for (int i = 0; i < broken.Length; i++)
            {
                // Two sprites of the same group ask for one broken atlas, and both have to be
                // answered: 2 * 7 = 14 reports.
                Awaited(broken[i], i);
                Awaited(broken[i], i);
            }
            game.StepUntil(() => reports.Count == 2 * broken.Length);
            // The wait above ends at exactly 14, so ten more frames give a surplus report time to
            // arrive and spoil the comparison below.
            game.Step(10);
        });
        Assert.Equal(Enumerable.Range(0, broken.Length).SelectMany(i => new[] { i, i }), reports.Order());
        Assert.Equal(0, game.Service.mLoadedResources.Count());

        // The failures left no entry behind, so the same names can be packed again and load
        // afresh. Group 9 lies outside 0 to 6 and keeps these reports apart from the earlier ones.
        foreach (string name in broken) game.PackAtlas(name, "gem");
        UISprite[] sprites = [.. broken.Select(name => Awaited(name, 9))];
        game.StepUntil(() => reports.Count(9.Equals) == sprites.Length);
        Assert.All(sprites, static sprite => Assert.NotNull(sprite.mainTexture));
    }

    [Fact]
    public void The_default_atlas_is_the_placeholder_for_a_missing_one_and_expires()
    {
        game.PackAtlas("unknown", "question");
        game.Service.PreLoadDefaultAtlas("unknown", "question");
        // The log line is taken as the sign that the default atlas is ready. The missing atlas is
        // asked for after it, as otherwise there might be no placeholder to give.
        game.StepUntil(() => Array.Exists(game.Game.Client.LogLines, static line => line.Contains("will force use")));
        UISprite first = null!;
        game.Stage.ErrorsOf(() =>
        {
            first = Awaited("late", 1);
            game.StepUntil(() => reports.Count == 1);
        });
        // The placeholder was packed with "question" alone, yet its sprite data carries the name
        // that was asked for, "gem".
        Assert.Equal(("unknown", "gem"), (first.atlas!.Name, first.GetAtlasSprite()!.name));

        game.PackAtlas("late", "gem");
        // 62 seconds outlast the cache time of 60, so the placeholder kept for "late" lapses and
        // the next sprite gets the real atlas, packed in the meantime.
        game.Step(32 * 62);
        var second = Awaited("late", 2);
        game.StepUntil(() => second.atlas is not null);
        Assert.Equal("late", second.atlas!.Name);
    }

    [Theory]
    [InlineData("a/gui/Icon")]
    [InlineData("a/gui/Dynamic")]
    [InlineData("x/shapes")]
    [InlineData("/shapes")]
    [InlineData("../Atlas/shapes")]
    public void An_atlas_name_with_a_path_is_answered_and_leaves_the_real_atlas_alone(string typed)
    {
        game.PackAtlas("unknown", "question");
        game.PackAtlas("shapes", "gem");
        game.Service.PreLoadDefaultAtlas("unknown", "question");
        game.StepUntil(() => Array.Exists(game.Game.Client.LogLines, static line => line.Contains("will force use")));
        bool answered = false;
        game.Stage.ErrorsOf(() =>
        {
            // The typed name is asked for in two ways, by a plain atlas request and by a sprite,
            // and both must be answered although it is no plain atlas name.
            ResCommon.instance.getAtlases!([typed], () => answered = true);
            Awaited(typed, 1);
            game.Settle();
            game.Step(10);
        });
        Assert.True(answered);
        Assert.Equal([1], reports);

        var sprite = Awaited("shapes", 2);
        game.StepUntil(() => sprite.atlas is not null);
        Assert.Equal("shapes", sprite.atlas!.Name);
        game.Service.TryUnloadUIResouce(true);   // the typed name is forgotten
        Assert.NotNull(sprite.mainTexture);
        EngineObject.DestroyNow(sprite.GameObject);
        game.Service.TryUnloadUIResouce(true);
        // The forced pass drops "shapes" with its last sprite, while the default atlas stays.
        Assert.Equal("unknown", Assert.Single(game.Service.Transform.Children).Name);
    }

    [Fact]
    public void An_effect_gets_its_frames_although_no_ordinary_atlas_of_that_name_exists()
    {
        const string path = "effect/UIFrame/fire";
        game.Game.Online.Offer(PackedGame.PathOf(path), PackedGame.Bundle(path, [.. UiGame.Atlas("fire", "001"), UiGame.EncodedImage("fire")]));
        game.Game.Open();
        var fire = UIExFrameASprite.CreateFrameEffect("fire", game.Panel, "fire", 1)!;
        game.Stage.ErrorsOf(() =>
        {
            fire.dirty = false;
            fire.AnswerTo(1);
            fire.InitAtlas();
            // An ordinary sprite asks for the same name while the effect's load is under way. Its
            // own folder has no such atlas, and that failure must not cost the effect its frames.
            Awaited("fire", 2);
            game.StepUntil(() => reports.Count == 2);
        });
        Assert.NotNull(fire.mainTexture);
    }

    [Fact]
    public void An_atlas_is_unloaded_a_minute_after_its_last_sprite_or_at_once_when_memory_is_low()
    {
        game.PackAtlas("shapes", "gem");
        var (first, second) = (Sprite("shapes"), Sprite("shapes"));
        game.StepUntil(() => second.atlas is not null);
        var picture = first.mainTexture!;
        EngineObject.DestroyNow(first.GameObject);
        // Even a forced pass has to leave the atlas alone here, because the second sprite still
        // holds it.
        game.Service.TryUnloadUIResouce(true);
        Assert.NotNull(second.mainTexture);

        // The minute counts from the end of the last sprite and not from the load: after 5 + 59 =
        // 64 seconds the texture still lives, and three more seconds make 62 since the release.
        game.Step(32 * 5);
        EngineObject.DestroyNow(second.GameObject);
        game.Step(32 * 59);
        // The local keeps its reference throughout, so these comparisons rely on the engine's own
        // equality, by which a destroyed object equals null.
        Assert.True(picture != null);
        game.Step(32 * 3);
        Assert.True(picture == null);
        Assert.Empty(game.Service.Transform.Children);

        var again = Sprite("shapes");
        game.StepUntil(() => again.atlas is not null);
        EngineObject.DestroyNow(again.GameObject);
        // Once nothing holds the atlas, a forced pass does not wait for the minute.
        game.Service.TryUnloadUIResouce(true);
        Assert.Equal((0, 0), (game.Service.Transform.Children.Count, game.Service.mLoadedResources.Count()));
    }

    [Fact]
    public void A_shape_that_has_changed_its_atlas_keeps_the_new_one_and_not_the_old()
    {
        game.PackAtlas("shapes", "gem");
        game.PackAtlas("others", "gem");
        var shape = UIPolygon2.Create("shape", game.Panel, (System.Numerics.Vector2[])[new(0, 0), new(0, 9), new(9, 9), new(9, 0)])!;
        foreach (string atlas in (string[])["shapes", "others"])
        {
            shape.SetRes(atlas, "gem");
            game.StepUntil(() => shape.Get<MeshRenderer>()!.Enabled);
        }
        // In 62 seconds the old atlas lapses, because the second SetRes gave up the shape's hold
        // on it. The new one is still held and has to outlast the same time.
        game.Step(32 * 62);
        Assert.NotNull(shape.mainTexture);
        Assert.Equal("others", Assert.Single(game.Service.Transform.Children).Name);
    }

    [Fact]
    public void The_frames_of_effects_have_a_folder_of_their_own()
    {
        // The frames lie under effect/UIFrame and not under gui/Atlas, yet the service counts and
        // unloads them like an ordinary atlas.
        game.Game.PackAssets("effect/UIFrame/fire", [.. UiGame.Atlas("fire", "001", "002"), UiGame.EncodedImage("fire")]);
        var fire = UIExFrameASprite.CreateFrameEffect("fire", game.Panel, "fire", 2)!;
        game.StepUntil(() => fire.atlas is not null);
        EngineObject.DestroyNow(fire.GameObject);
        game.Service.TryUnloadUIResouce(true);
        Assert.Equal(0, game.Service.mLoadedResources.Count());
    }

    [Fact]
    public void Effects_and_ordinary_sprites_share_the_reference_count_of_an_atlas()
    {
        game.Game.PackAssets("effect/UIFrame/fire", [.. UiGame.Atlas("fire", "001", "002"), UiGame.EncodedImage("fire")]);
        var fire = Fire();
        UISprite ash = null!;
        game.Stage.ErrorsOf(() =>
        {
            // No ordinary atlas "fire" is packed, so this sprite gets the one that the effect has
            // loaded and becomes a second holder of it.
            ash = Sprite("fire", "002");
            game.StepUntil(() => ash.atlas is not null);
        });
        EngineObject.DestroyNow(fire.GameObject);
        game.Service.TryUnloadUIResouce(true);
        Assert.NotNull(ash.mainTexture);

        // Now the holders leave in the other order: the sprite goes first and the effect must keep
        // its picture.
        fire = Fire();
        EngineObject.DestroyNow(ash.GameObject);
        game.Service.TryUnloadUIResouce(true);
        Assert.NotNull(fire.mainTexture);
        // A short-lived second effect may take back just the reference it added. One too many
        // would release the atlas under the first effect, and one left behind would keep the count
        // of loaded resources below from reaching 0.
        EngineObject.DestroyNow(Fire().GameObject);

        EngineObject.DestroyNow(fire.GameObject);
        game.Service.TryUnloadUIResouce(true);
        Assert.Equal(0, game.Service.mLoadedResources.Count());

        UIExFrameASprite Fire()
        {
            var made = UIExFrameASprite.CreateFrameEffect("fire", game.Panel, "fire", 2)!;
            game.StepUntil(() => made.atlas is not null);
            return made;
        }
    }

    [Fact]
    public void Scripts_get_the_sprite_names_of_an_atlas_once_and_can_preload_atlases()
    {
        game.PackAtlas("shapes", "coin", "gem");
        UiGame.BindScripts();
        game.Stage.ErrorsOf(() =>
        {
            Run("""
                heard = {}
                function ask(atlas) UIResourceManager.instance:GetSpritesInAtlas(atlas, function(...) heard[#heard + 1] = table.concat({...}, ' ') end) end
                UIResourceManager.instance:PreLoadAtlas("shapes")
                ask("shapes")
                ask("missing")
                """);
            // The answers are joined with commas, so a comma means that both requests have been
            // answered; the missing atlas adds an empty entry. Either answer may come first, hence
            // the two accepted orders.
            game.StepUntil(() => Heard.Contains(',') && Heard.Contains("gem"));
        });
        Assert.Contains(Heard, (string[])["coin gem,", ",coin gem"]);
        // A loaded atlas answers before the script returns, so the result is read without
        // stepping.
        Run("heard = {} ask('shapes')");
        Assert.Equal("coin gem", Heard);
        // An atlas name of nil is answered at once too, with no sprite names, which leaves an
        // empty entry after the comma.
        Run("ask(nil)");
        Assert.Equal("coin gem,", Heard);
        Assert.Equal(["sword", true], Run("""
            local waiting = UIResourceManager.LoadingDynamicTemplate.New()
            waiting.iconName = 'sword'
            waiting.loadComplete = function() end
            return waiting.iconName, waiting.loadComplete ~= nil
            """));

        // The preloaded atlas has no sprite whose end could release it, so it survives a forced
        // pass and goes with Reload.
        game.Service.TryUnloadUIResouce(true);
        Assert.Equal(1, game.Service.mLoadedResources.Count());
        game.Service.Reload();
        Assert.Equal(0, game.Service.mLoadedResources.Count());
    }

    static object?[]? Run(string script) => LuaScriptMgr.Instance.DoString(script);
    static string Heard => (string)Run("return table.concat(heard, ',')")![0]!;

    [Fact]
    public void Widgets_created_in_one_frame_wait_for_their_bundles_together()
    {
        const string path = "gui/Icon/items";
        game.Game.Online.Offer(PackedGame.PathOf(path), PackedGame.Bundle(path, UiGame.EncodedImage("sword")));
        game.Game.Online.Misbehave = static _ => new() { Delay = TimeSpan.FromMilliseconds(50) };   // the atlas is there long before
        game.PackAtlas("shapes", "gem");
        var (first, second) = (Sprite("shapes"), Sprite("shapes"));
        var icon = UITexture.Create("sword", game.Panel, "items");
        UILabel[] labels = [.. "123".Select(digit => UILabel.Create(game.Panel, digit.ToString(), 20))];
        // The different alphas tell a label that is held back from one that is meant to be
        // transparent: hidden, they read 0, 0, 0, and afterwards 1, 0.5 and 0 again.
        labels[1].alpha = 0.5f;
        labels[2].alpha = 0;
        game.Step();
        Assert.Equal([0, 0, 0], labels.Select(static label => label.finalAlpha));
        game.StepUntil(() =>
        {
            bool areVisible = labels[0].finalAlpha > 0;
            // Checked at each poll: no picture may be shown while the labels are still hidden,
            // even though the atlas arrives well before the delayed icon.
            Assert.True(areVisible || first.atlas is null && second.atlas is null && icon.mainTexture is null);
            return areVisible;
        });
        Assert.Equal([1, 0.5f, 0], labels.Select(static label => label.finalAlpha));
        // Two loaders serve three picture widgets, as both sprites share the one for their atlas.
        Assert.Equal([true, true], game.Game.Batches.Loaders.Select(static loader => loader.isDone));
        game.StepUntil(() => first.atlas is not null && second.atlas is not null && icon.mainTexture is not null);
        Assert.Single(game.Game.Client.LogLines, static line => line.Contains("init atlas") || line.Contains("UIResourceManager Init"));
    }

    [Theory]
    [InlineData(0, "")]
    [InlineData(0, "label.alpha = 0")]
    [InlineData(1, "later = function() label.alpha = 1 end")]
    [InlineData(1, "later = function() label.color = Color.New(1, 1, 1, 1) end")]
    [InlineData(1, "label.GameObject:Add('UIInput').label = label")]
    [InlineData(1, "page:Add('UIInput').label = label")]
    [InlineData(0.9, "TweenAlpha.Begin(label.GameObject, 1, 0)")]
    [InlineData(0.9, "HUDText.begin(label.GameObject, 1, nil, nil, nil, fading, nil)")]
    public void A_label_whose_colour_or_alpha_is_written_does_not_wait_for_an_icon(double visible, string script)
    {
        const string path = "gui/Icon/items";
        game.Game.Online.Offer(PackedGame.PathOf(path), PackedGame.Bundle(path, UiGame.EncodedImage("sword")));
        // Ten seconds are far beyond the three steps taken here, so the icon cannot arrive, and a
        // label that is visible has not waited for it.
        game.Game.Online.Misbehave = static _ => new() { Delay = TimeSpan.FromSeconds(10) };
        game.Game.Open();
        UiGame.BindScripts();
        game.Panel.Name = "panel";
        // The page stays inactive while the widgets are made and the inserted script writes to the
        // label. A case that sets "later" writes after the first frame instead, when the label is
        // already waiting.
        Run($$"""
            local panel = EbonEngine.GameObject.Find('panel')
            local page = EbonEngine.GameObject.Create('page', panel.Transform)
            page.Active = false
            label = UILabel.Create(page, 'Apples', 20)
            icon = UITexture.Create('sword', panel, 'items')
            local fading = EbonEngine.Curve.New()
            fading:Add(EbonEngine.CurveKey.New(0, 1, -1, -1))
            fading:Add(EbonEngine.CurveKey.New(1, 0, -1, -1))
            {{script}}
            page.Active = true
            """);
        game.Step();
        Run("if later then later() end");
        game.Step(2);
        // Rounding to one decimal absorbs the exact frame count: a straight fade from 1 to 0 in
        // one second stands at 0.94 after two steps and at 0.91 after three, both 0.9. The null
        // shows that the icon is still awaited.
        Assert.Equal([visible, null], Run("return math.floor(label.finalAlpha * 10 + 0.5) / 10, icon.mainTexture"));
    }

    [Theory]
    [InlineData(500, 180)]
    [InlineData(10, 60)]
    [InlineData(100, 100)]
    public void The_atlas_cache_time_is_clamped(float wanted, float kept)
    {
        // 500 is cut to 180, 10 is raised to 60, and 100 lies between the limits. The setting is
        // static and outlives the test, so 60 is put back at the end.
        UIResourceManager.ResCacheTime = wanted;
        Assert.Equal(kept, UIResourceManager.ResCacheTime);
        UIResourceManager.ResCacheTime = 60;
    }

    [Fact]
    public void Expired_layouts_are_released_one_per_unload_pass()
    {
        string[] names = ["bag", "map", "shop"];
        foreach (string name in names)
            game.Service.WindowTemplate.Add(name,
                new() { windowObj = GameObject.NewTemplate(name), timeOut = name == "shop" ? 60 : 2, startTime = Time.RealNow });
        var bag = game.Service.WindowTemplate["bag"].windowObj;
        // After 3 seconds bag and map are both past their 2 seconds, but just bag is gone, since a
        // pass releases one layout.
        game.Step(32 * 3);
        Assert.True(bag == null);
        Assert.Equal(["map", "shop"], game.Service.WindowTemplate.Keys);
        // The first forced pass takes map. The second finds shop short of its 60 seconds and
        // leaves it, so forcing does not override the time limit of a layout.
        game.Service.TryUnloadUIResouce(true);
        game.Service.TryUnloadUIResouce(true);
        Assert.Equal(["shop"], game.Service.WindowTemplate.Keys);
    }
}
