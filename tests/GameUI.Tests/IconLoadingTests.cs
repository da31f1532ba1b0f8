/*
 * Checks how icon widgets obtain, share and give up textures, whether their bundle is installed,
 * missing or downloaded late. A typical test packs or offers bundles through the UiGame, creates
 * widgets with Awaited, steps frames until the expected window groups appear in reports, and then
 * looks at mainTexture. The list is filled by the hook that the constructor places on
 * ResCommon.instance, so a report means that a window no longer waits for that widget. Release is
 * tested by destroying widgets and then calling TryUnloadUIResouce(true): a texture must survive
 * this while some widget still holds it and be gone afterwards. Theories with decodedByThreads run
 * the same steps for both ways of decoding.
 */
using Client.GameUI;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

public sealed class IconLoadingTests : IDisposable
{
    /// <summary>
    /// Field initializers run before the constructor body, so the game exists by the time the
    /// report hook is set.
    /// </summary>
    readonly UiGame game = new();
    /// <summary>
    /// Holds the group number of each report in order of arrival. xUnit makes a new instance per
    /// test case, so it starts empty every time.
    /// </summary>
    readonly List<int> reports = [];

    /// <summary>
    /// The hook sits on a shared instance, so each new test instance replaces the one set before it
    /// and reports go to the current list.
    /// </summary>
    public IconLoadingTests() => ResCommon.instance.checkWindowOpen = reports.Add;
    public void Dispose() => game.Dispose();

    /// <summary>A texture widget that the given window group waits for.</summary>
    UITexture Awaited(string path, string name, int group = 0)
    {
        // The group must be set before GetTexture, because an icon that is already loaded can
        // report inside that call. Clearing dirty and calling GetTexture by hand starts the load
        // here instead of leaving it to a later frame.
        var icon = UITexture.Create(name, game.Panel, path);
        icon.dirty = false;
        icon.AnswerTo(group);
        icon.GetTexture();
        return icon;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Icons_are_shared_and_outlive_their_bundle(bool decodedByThreads)
    {
        // The flag is static and outlives a test, so each case sets it before the first icon is
        // requested.
        UIHelper.UIUseAsynDecode = decodedByThreads;
        game.PackIcons("items", "sword", "bow");
        UITexture[] shown = [Awaited("items", "sword"), Awaited("items", "sword"), Awaited("items", "bow")];
        game.StepUntil(() => reports.Count == 3);
        // No frame is stepped between this request and the next check, so a fourth report proves
        // that a loaded icon is handed out within the call.
        var late = Awaited("items", "sword");
        Assert.Equal(4, reports.Count);
        Assert.Same(shown[0].mainTexture, shown[1].mainTexture);
        Assert.Same(shown[0].mainTexture, late.mainTexture);
        Assert.NotSame(shown[0].mainTexture, shown[2].mainTexture);

        // After 224 frames the bundle itself must be gone, both from the service's list and from
        // the live engine objects, while the textures made from it stay.
        game.Step(32 * 7);
        Assert.Equal(0, game.Service.mLoadedResources.Count());
        Assert.DoesNotContain(LiveObjects.All(), static one => one is AssetBundle);
        // One of three holders of the sword goes. The forced unload may not take the texture from
        // the other two.
        EngineObject.DestroyNow(shown[0].GameObject);
        game.Service.TryUnloadUIResouce(true);
        Assert.All(shown[1..], static icon => Assert.NotNull(icon.mainTexture));
        // Kept in a local because the widgets that lead to the texture are destroyed next.
        var picture = late.mainTexture!;
        foreach (var icon in (UITexture[])[.. shown[1..], late]) EngineObject.DestroyNow(icon.GameObject);
        game.Service.TryUnloadUIResouce(true);
        // The variable still refers to an object, so this can be true only through the engine's
        // own equality, which treats a destroyed object as null. Assert.Null would test the bare
        // reference and fail.
        Assert.True(picture == null);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_icon_that_a_script_gives_to_another_widget_stays_for_it(bool decodedByThreads)
    {
        UIHelper.UIUseAsynDecode = decodedByThreads;
        game.PackIcons("items", "sword", "bow");
        // The second widget has no path and requests nothing. It gets its picture by plain
        // assignment, as a script would do it.
        var (slot, bar) = (Awaited("items", "sword"), UITexture.Create(game.Panel));
        game.StepUntil(() => slot.mainTexture is not null);
        var sword = slot.mainTexture!;
        bar.mainTexture = sword;
        // From here the assignment alone has to keep the texture alive, since the widget that
        // loaded it is gone.
        EngineObject.DestroyNow(slot.GameObject);
        game.Service.TryUnloadUIResouce(true);
        Assert.Same(sword, bar.mainTexture);

        // The clone is taken while its source still lives, and then the source is destroyed, so
        // the clone must count as a holder in its own right.
        var copy = bar.GameObject.Clone(game.Panel.Transform).Get<UITexture>()!;
        EngineObject.DestroyNow(bar.GameObject);
        game.Service.TryUnloadUIResouce(true);
        Assert.Same(sword, copy.mainTexture);
        // ChangeSprite takes the icon name first and the path second, the reverse of Awaited. No
        // frame runs before the unload, so the old icon has to be released by the change itself,
        // not when the new one arrives.
        copy.ChangeSprite("bow", "items");
        game.Service.TryUnloadUIResouce(true);
        Assert.True(sword == null);
    }

    /// <summary>Where an icon wraps, its lower edge shows as a line above the upper one.</summary>
    [Theory]
    [InlineData(0, 0, 1, 1, false)]
    [InlineData(1, 0, -1, 1, false)]
    [InlineData(0, 0, -1, 1, true)]
    [InlineData(-0.5f, 0, 1, 1, true)]
    [InlineData(0, -0.5f, 1, 1, true)]
    [InlineData(0, 0.5f, 1, 1, true)]
    [InlineData(0, 0, 1, 1, true, UIBasicSprite.Type.Tiled)]
    [InlineData(0, 0, 1, 1, false, UIBasicSprite.Type.Tiled, 100, 8)]   // a strip as high as the icon
    [InlineData(0, 0, 1, 1, false, UIBasicSprite.Type.Tiled, 32)]       // as wide
    public void An_icon_wraps_only_if_a_widget_repeats_it(
        float x, float y, float width, float height, bool wraps, UIBasicSprite.Type type = UIBasicSprite.Type.Simple,
        int widgetWidth = 100, int widgetHeight = 100)
    {
        game.PackIcons("items", "sword");
        var icon = Awaited("items", "sword");
        game.StepUntil(() => icon.mainTexture is not null);
        var other = UITexture.Create(game.Panel);
        // Both widgets now share one texture, and the wrap mode belongs to the texture. That is
        // why a change to this widget can be read through the other one.
        other.mainTexture = icon.mainTexture;
        game.Step(2);
        // Baseline: two widgets with default settings leave the texture unrepeated, so a later
        // Repeat comes from the values set below.
        Assert.NotEqual(WrapMode.Repeat, icon.mainTexture!.Wrap);
        // What counts is whether the rectangle leaves the range 0 to 1. Starting at 1 with width
        // -1 runs back to 0 and is a plain mirror image, whereas starting at 0 with width -1
        // reaches -1 and wraps; -0.5 with width 1 also starts outside. For Tiled, the rows expect
        // wrapping at 100 by 100 but not at 100 by 8 or 32 by 100, so the widget must exceed the
        // icon in both directions.
        other.uvRect = new(x, y, width, height);
        other.type = type;
        (other.width, other.height) = (widgetWidth, widgetHeight);
        game.Step(2);
        Assert.Equal(wraps, icon.mainTexture!.Wrap == WrapMode.Repeat);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_material_of_a_script_and_a_shader_of_a_layout_can_repeat_an_icon(bool script)
    {
        game.PackIcons("items", "sword");
        var icon = Awaited("items", "sword");
        game.StepUntil(() => icon.mainTexture is not null);
        game.Step(2);
        Assert.NotEqual(WrapMode.Repeat, icon.mainTexture!.Wrap);
        // This branch steps no frame before the final check, so the material must switch the
        // texture when its properties are set. The scale of 3 asks for more than one copy of the
        // icon.
        if (script) _ = new Material(Shader.Find("Unlit")) { MainTexture = icon.mainTexture, MainTextureScale = new(3, 3) };
        else
        {
            // A widget's shader takes effect while frames run, hence the two steps in this branch.
            icon.shader = Shader.Find("Unlit");
            icon.mShaderName = "";
            game.Step(2);
        }
        Assert.Equal(WrapMode.Repeat, icon.mainTexture.Wrap);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_clone_keeps_its_icon_when_the_original_is_destroyed(bool decodedByThreads)
    {
        UIHelper.UIUseAsynDecode = decodedByThreads;
        game.PackIcons("items", "sword");
        var first = Awaited("items", "sword");
        game.StepUntil(() => reports.Count == 1);
        // The icon is loaded by now, so this widget has its texture before it is cloned, and the
        // clone starts out with a picture it never requested.
        var original = Awaited("items", "sword");
        var copy = original.GameObject.Clone(game.Panel.Transform).Get<UITexture>()!;
        game.Step(3);
        // Both widgets that requested the icon are destroyed, which leaves the clone as its one
        // holder.
        foreach (var other in (UITexture[])[first, original]) EngineObject.DestroyNow(other.GameObject);
        game.Service.TryUnloadUIResouce(true);
        Assert.NotNull(copy.mainTexture);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_script_hears_once_of_an_icon_whose_widget_was_hidden_and_shown_while_it_loaded(bool decodedByThreads)
    {
        UIHelper.UIUseAsynDecode = decodedByThreads;
        game.PackIcons("items", "sword");
        LuaScriptMgr.Instance.DoString("arrivals = 0 function arrive() arrivals = arrivals + 1 end");
        var icon = Awaited("items", "sword");
        icon.ResLoadCallback = LuaScriptMgr.Instance.GetLuaFunction("arrive");
        // Each round hides the widget, shows it and asks again, which makes four requests with the
        // one in Awaited. They must end in a single callback and a single report.
        for (int i = 0; i < 3; i++)
        {
            icon.GameObject.Active = false;
            icon.GameObject.Active = true;
            icon.GetTexture();
        }
        game.StepUntil(() => reports.Count > 0);
        // Extra frames give a surplus callback time to show up before the counts are checked.
        game.Step(3);
        // Lua numbers arrive as doubles, hence 1.0.
        Assert.Equal([1.0], LuaScriptMgr.Instance.DoString("return arrivals")!);
        Assert.Single(reports);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void When_an_icon_fails_its_widget_reports_once(bool decodedByThreads)
    {
        UIHelper.UIUseAsynDecode = decodedByThreads;
        // The bundle holds one good image, one asset whose three bytes are no image, and one asset
        // of another type, so that different stages of loading can fail.
        game.Game.PackAssets("gui/Icon/items", UiGame.EncodedImage("sword"), new TextAsset("damaged", new byte[] { 1, 2, 3 }), GameObject.NewTemplate("chest"));
        // Five failures and one success: undecodable data, wrong type, absent icon, absent bundle,
        // absent dynamic bundle. The good one must stay last, because the expectation below is
        // built from its position.
        string[] names = ["items/damaged", "items/chest", "items/none", "missing/sword", "Dynamic/missing/sword", "items/sword"];
        UITexture[] icons = [];
        game.Stage.ErrorsOf(() =>
        {
            // The index serves as the window group, so a report tells which widget it came from.
            icons = [.. names.Select((name, i) => Awaited(Path.GetDirectoryName(name)!, Path.GetFileName(name), i))];
            game.StepUntil(() => reports.Count == names.Length);
            game.Step(10);
        });
        Assert.Equal([.. names[..^1].Select(static _ => false), true], icons.Select(static icon => icon.mainTexture is not null));
        foreach (var icon in icons) EngineObject.DestroyNow(icon.GameObject);
        // Checked after the widgets are destroyed, so a second report caused by destruction would
        // be caught too. The list is sorted because the order in which loads end is not part of
        // the rule; 0 to 5 must each occur once.
        Assert.Equal(Enumerable.Range(0, names.Length), reports.Order());
    }

    [Fact]
    public void The_default_icon_is_the_placeholder_only_for_icons_of_a_missing_bundle()
    {
        game.PackIcons("common", "question", "sword");
        game.Service.PreloadDefaultIcon("common", "question");
        game.Settle();
        UITexture lost = null!;
        game.Stage.ErrorsOf(() =>
        {
            lost = Awaited("missing", "bow", 1);
            game.StepUntil(() => reports.Count == 1);
        });
        // The placeholder carries its bare name, while a regularly loaded icon is named after
        // bundle and icon, such as common/sword. The names therefore tell the two apart.
        Assert.Equal("question", lost.mainTexture!.Name);
        var sword = Awaited("common", "sword", 2);
        game.StepUntil(() => reports.Count == 2);
        Assert.Equal("common/sword", sword.mainTexture!.Name);
        var none = Awaited("common", "none", 3);
        game.StepUntil(() => reports.Count == 3);
        // The bundle exists but lacks this icon, so the widget stays empty and still reports.
        Assert.Null(none.mainTexture);
        game.Service.PreloadDefaultIcon("common", "question");
        Assert.Contains(game.Game.Client.LogLines, static line => line.Contains("the default icon already preload"));

        // The bundle that was missing is now installed. After 224 frames a new request must find
        // it, so the earlier failure may not stick.
        game.PackIcons("missing", "bow");
        game.Step(32 * 7);
        var found = Awaited("missing", "bow", 4);
        game.StepUntil(() => reports.Count == 4);
        Assert.Equal("missing/bow", found.mainTexture!.Name);
    }

    [Fact]
    public void Placeholders_are_shown_while_a_bundle_is_downloaded()
    {
        game.PackAtlas("unknown", "question");
        game.PackIcons("common", "question");
        // Both bundles exist on the server but not in the package, which forces a download and
        // leaves a gap in which placeholders are needed.
        foreach (string path in (string[])["gui/Atlas/new", "gui/Icon/new"])
            game.Game.Online.Offer(Fixtures.PackedGame.PathOf(path),
                Fixtures.PackedGame.Bundle(path, [.. UiGame.Atlas("new", "gem"), UiGame.EncodedImage("new")]));
        game.Game.Open();
        game.Service.PreLoadDefaultAtlas("unknown", "question");
        game.Service.PreloadDefaultIcon("common", "question");
        // The default atlas is ready once this line is logged. Widgets made earlier could find no
        // placeholder.
        game.StepUntil(() => Array.Exists(game.Game.Client.LogLines, static line => line.Contains("will force use")));
        game.Settle();
        game.Step(2);

        var sprite = UISprite.Create("icon", game.Panel, "new", "gem")!;
        sprite.dirty = false;
        sprite.AnswerTo(1);
        sprite.InitAtlas();
        var icon = Awaited("new", "new", 2);
        // No frame was stepped since the requests, so placeholders release the window at once and
        // it does not wait for the download.
        Assert.Equal([1, 2], reports);
        Assert.Equal("unknown", sprite.atlas!.Name);
        Assert.Equal("question", icon.mainTexture!.Name);
        game.StepUntil(() => sprite.atlas!.Name == "new" && icon.mainTexture?.Name == "new/new");
        // The real pictures replace the placeholders without a second report.
        Assert.Equal([1, 2], reports);
    }

    [Fact]
    public void The_default_icon_is_seen_until_a_photo_arrives_and_the_downloaded_icon_is_then_too_late()
    {
        game.PackIcons("common", "question");
        game.Game.Online.Offer(Fixtures.PackedGame.PathOf("gui/Icon/new"), Fixtures.PackedGame.Bundle("gui/Icon/new", [UiGame.EncodedImage("gem")]));
        // The delay of 300 milliseconds per answer lets the local photo win against the download.
        game.Game.Online.Misbehave = static _ => new TestServer.Trouble { Delay = TimeSpan.FromMilliseconds(300) };
        game.Game.Open();
        game.Service.PreloadDefaultIcon("common", "question");
        game.Settle();
        game.Step(2);

        // The second widget acts as a clock: when it shows the gem, the download has arrived and
        // could have overwritten the photo in the first.
        var (icon, other) = (Awaited("new", "gem"), Awaited("new", "gem"));
        string photo = Path.Combine(Application.Folders.Writable, "photo.png");
        // The unusual width of 51 identifies the photo in the checks below.
        File.WriteAllBytes(photo, new Image(51, 11).EncodePng());
        Client.Platform.ImagePicker.Instance.ReadFileByWWW("file://" + photo, icon);
        Assert.Equal("question", icon.mainTexture!.Name);
        game.StepUntil(() => icon.mainTexture.Width == 51);
        game.StepUntil(() => other.mainTexture?.Name == "new/gem");
        Assert.Equal(51, icon.mainTexture.Width);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Gray_widgets_replace_the_default_icon_with_the_downloaded_one(bool decodedByThreads)
    {
        UIHelper.UIUseAsynDecode = decodedByThreads;
        game.PackIcons("common", "question");
        game.Game.Online.Offer(Fixtures.PackedGame.PathOf("gui/Icon/new"), Fixtures.PackedGame.Bundle("gui/Icon/new", [UiGame.EncodedImage("gem")]));
        game.Game.Open();
        game.Service.PreloadDefaultIcon("common", "question");
        game.Settle();
        game.Step(2);

        UITexture[] icons = [Awaited("new", "gem"), Awaited("new", "gem")];
        // Gray is set while the placeholder is still shown, so the state has to carry over to the
        // icon that arrives later.
        foreach (var icon in icons) icon.Gray = true;
        Assert.Equal("question", icons[1].mainTexture!.Name);
        game.StepUntil(() => icons[0].mainTexture?.Name.EndsWith("gem", StringComparison.Ordinal) == true);
        Assert.Same(icons[0].mainTexture, icons[1].mainTexture);
    }

    [Fact]
    public void Dynamic_icons_are_loaded_from_their_own_bundles()
    {
        game.Game.PackAssets("gui/Dynamic/skills/skills", UiGame.EncodedImage("leap"), UiGame.EncodedImage("roar"));
        UITexture[] shown = [Awaited("Dynamic/skills", "leap", 1), Awaited("Dynamic/skills", "leap", 1), Awaited("Dynamic/skills", "roar", 1)];
        game.StepUntil(() => reports.Count == 3);
        Assert.Equal(["skills/leap", "skills/leap", "skills/roar"], shown.Select(static icon => icon.mainTexture!.Name));
        // A dynamic icon that is missing from a loaded bundle reports within the call, as the next
        // line checks without a step.
        game.Stage.ErrorsOf(() => Awaited("Dynamic/skills", "none", 2));
        Assert.Equal([1, 1, 1, 2], reports);

        int heard = 0;
        game.Service.GetDynamic(shown[0], "roar", "Dynamic/skills", () => heard++, lossless: true);
        // The atlas already holds this icon, so both the callback and the new texture are there
        // when GetDynamic returns.
        Assert.Equal((1, "skills/roar"), (heard, shown[0].mainTexture!.Name));

        foreach (var icon in shown) EngineObject.DestroyNow(icon.GameObject);
        game.Service.TryUnloadUIResouce(true);
        game.Step(2);
        // The controller object disappears once no widget uses a dynamic icon, the unload was
        // forced and two frames have passed.
        Assert.Null(GameObject.Find("DynamicAtlas Controller"));
    }

    [Fact]
    public void A_plain_widget_that_was_given_a_dynamic_icon_leaves_the_atlas_intact()
    {
        game.PackIcons("items", "sword");
        game.Game.PackAssets("gui/Dynamic/skills/skills", UiGame.EncodedImage("leap"));
        var (other, plain) = (Awaited("Dynamic/skills", "leap"), Awaited("items", "sword"));
        game.StepUntil(() => reports.Count == 2);
        // This widget first held an ordinary icon. Its destruction must release the dynamic one as
        // a share of the atlas, not destroy a texture that others display.
        game.Service.GetDynamic(plain, "leap", "Dynamic/skills", null, lossless: false);
        EngineObject.DestroyNow(plain.GameObject);
        Assert.NotNull(other.mainTexture);

        EngineObject.DestroyNow(other.GameObject);
        game.Service.TryUnloadUIResouce(true);
        game.Step(2);
        Assert.Null(GameObject.Find("DynamicAtlas Controller"));
    }

    [Fact]
    public void A_widget_that_is_destroyed_before_it_was_ever_active_releases_its_icon()
    {
        game.Game.PackAssets("gui/Dynamic/skills/skills", UiGame.EncodedImage("leap"));
        var hidden = PentoTools.AddChild(game.Panel);
        // The parent must be inactive before the widget is created, otherwise the widget would be
        // active for a moment and the case would be lost.
        hidden.Active = false;
        var widget = UITexture.Create(hidden);
        game.Service.GetDynamic(widget, "leap", "Dynamic/skills", null, lossless: false);
        game.StepUntil(() => widget.mainTexture is not null);
        Assert.Single(game.Service.GetResObjRefMap());
        EngineObject.DestroyNow(hidden);
        game.Service.TryUnloadUIResouce(true);
        game.Step(2);
        Assert.Empty(game.Service.GetResObjRefMap());
        Assert.Null(GameObject.Find("DynamicAtlas Controller"));
    }

    [Fact]
    public void A_damaged_font_download_falls_back_to_the_installed_copy()
    {
        const string font = "gui/Font/plain";
        game.Game.Pack(font);
        // Only the first 20 bytes are stored. The update itself is accepted, so the damage comes
        // to light when the bundle is opened, and the lookup must then return the installed font.
        Assert.True(game.Game.Online.Service.UpdateResData(PackedGame.PathOf(font), 2, "", PackedGame.Bundle(font)[..20]));
        Assert.Equal(font, ResCommon.instance.getbundleInStreamingAsset!(PackedGame.PathOf(font))?.Name);
    }
}
