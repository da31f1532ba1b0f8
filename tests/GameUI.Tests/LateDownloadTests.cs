/*
 * Checks that windows, pictures and fonts whose bundles fail to download are completed once the
 * server answers. Each test offers bundles online, lets requests fail while isLineBack is false,
 * and then sets the field to true and steps frames until the late content appears. The server hook
 * reads that field on every request, so no other call is needed to restore the line. Tests count
 * log lines to know that an attempt has failed before they go on; without that wait the line could
 * return before the first failure, and nothing would have come late.
 */
using Client.GameUI;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using TestServer;

namespace GameUI.Tests;

/// <summary>A mini package whose UI bundles cannot be downloaded at first.</summary>
public sealed class LateDownloadTests : IDisposable
{
    readonly WindowGame game = new();
    /// <summary>
    /// Captured by the server hook through this instance, so a change applies from the next request
    /// on.
    /// </summary>
    bool isLineBack;

    public LateDownloadTests()
    {
        // Failed downloads are expected here and log errors, which must not end the test.
        game.Ui.Stage.ErrorsFail = false;
        // Null means a normal answer; otherwise the server replies with status 503.
        game.Ui.Game.Online.Misbehave = _ => isLineBack ? null : new Trouble { Status = 503 };
    }

    public void Dispose() => game.Dispose();

    void Offer(string path, params EngineObject[] assets) => game.Ui.Game.Online.Offer(Fixtures.PackedGame.PathOf(path), Fixtures.PackedGame.Bundle(path, assets));

    /// <summary>
    /// Counts over the whole log so far. A test that needs a new failure must remember the count
    /// and wait for it to grow.
    /// </summary>
    int Logged(string part) => game.Ui.Game.Client.LogLines.Count(line => line.Contains(part));

    [Fact]
    public void A_window_opens_later_unless_a_script_has_closed_it_or_opened_another_in_its_place()
    {
        // These three layouts exist on the server alone, whereas the one named other is installed
        // and can open without the line.
        foreach (string name in (string[])["late", "closed", "replaced"]) game.OfferLayout(name);
        game.PackLayout("other", []);
        WindowGame.Run("open('late', 1) open('closed', 2) open('replaced', 3)");
        // Once the manager is idle, the first attempts are over and the windows are merely
        // pending. Closing or replacing them now tests the pending state.
        game.StepUntil(() => !game.Windows.IsBusy);
        game.Windows.CloseWindow(2);
        WindowGame.Run("open('other', 3)");
        game.StepUntil(() => game.IsVisible(3));
        isLineBack = true;
        game.StepUntil(() => game.IsVisible(1));
        // Long enough for a wrongly revived window to appear in the list that is compared next.
        game.Step(400);
        // Window 3 is heard once, for its replacement, and before window 1, which had to wait for
        // the line. Window 2 was closed and is missing altogether.
        Assert.Equal("load 3, display 3, load 1, display 1", WindowGame.Heard);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_open_window_gets_its_pictures_later(bool hasPlaceholders)
    {
        Offer("gui/Atlas/gems", [.. UiGame.Atlas("gems", "gem"), UiGame.EncodedImage("gems")]);
        Offer("gui/Icon/fruit", UiGame.EncodedImage("apple"), UiGame.EncodedImage("pear"));
        Offer("gui/Dynamic/skills/skills", UiGame.EncodedImage("leap"), UiGame.EncodedImage("roar"));
        // The tests below address the icons by this order: 0 is the apple, 1 the pear, 2 the leap,
        // and 3 a picture that nobody offers.
        game.PackLayout("bag", ["gems"], "fruit/apple", "fruit/pear", "Dynamic/skills/leap", "none/given");
        if (hasPlaceholders)
        {
            game.Ui.PackAtlas("unknown", "question");
            game.Ui.PackIcons("common", "question");
            game.Ui.Service.PreLoadDefaultAtlas("unknown", "question");
            game.Ui.Service.PreloadDefaultIcon("common", "question");
            // The default atlas has to be ready before the window opens, or the first check would
            // find no placeholder.
            game.StepUntil(() => Logged("will force use") > 0);
            game.Ui.Settle();
            game.Step(2);
        }
        // The callback counts arrivals per texture name, so a placeholder and the real apple are
        // counted apart. The rich label adds a sprite that is created by script and is not part of
        // the layout, yet needs the same late atlas.
        WindowGame.Run("""
            arrivals = {}
            function whenLoaded(_, window)
                local icon = window.Transform:Find("icon").GameObject:Get("UITexture")
                icon.ResLoadCallback = function() arrivals[icon.mainTexture.Name] = (arrivals[icon.mainTexture.Name] or 0) + 1 end
                UIRichlabel.Create(window, "a<sprite atlas='gems' sprite='gem'/>b", 300, 100)
            end
            """);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1) && Logged("Download Resource Failed") >= 3);
        game.Step(5);

        var window = game.Windows.GetStaticWindow(1)!.OBJ!;
        var sprite = window.GetInChildren<UISprite>()!;
        UITexture[] icons = [.. window.GetAllInChildren<UITexture>()];
        Assert.Equal(hasPlaceholders ? "unknown" : null, sprite.atlas?.Name);
        Assert.Equal(hasPlaceholders ? "question" : null, icons[0].mainTexture?.Name);
        // Hidden before the line returns, so this icon must catch up when it is shown again.
        icons[1].GameObject.Active = false;
        // Taken before the script's request, so that the wait below needs a failure logged after
        // it.
        int failures = Logged("Download Resource Failed");
        game.Ui.Service.GetDynamic(icons[3], "roar", "Dynamic/skills", null, lossless: true);   // by a script
        game.StepUntil(() => Logged("Download Resource Failed") > failures);

        isLineBack = true;
        game.StepUntil(() => sprite.atlas?.Name == "gems" && icons[0].mainTexture?.Name == "fruit/apple" && icons[2].mainTexture?.Name == "skills/leap"
            && icons[3].mainTexture?.Name == "skills/roar");
        icons[1].GameObject.Active = true;
        game.StepUntil(() => icons[1].mainTexture?.Name == "fruit/pear");
        var words = window.GetInChildren<UIRichlabel>()!;
        // The list pattern demands exactly one sprite in the label, with the real atlas and a
        // width of 8. A leftover placeholder piece would keep the wait from ending.
        game.StepUntil(() => words.GameObject.GetAllInChildren<UISprite>() is [{ atlas.Name: "gems", width: 8 }]);
        // The apple arrives once even though its download was tried more than once.
        Assert.Equal(1.0, LuaScriptMgr.Instance.DoString("return arrivals['fruit/apple']")![0]);
    }

    [Fact]
    public void A_window_that_is_opened_again_while_the_server_is_silent_gets_its_pictures_later()
    {
        Offer("gui/Atlas/gems", [.. UiGame.Atlas("gems", "gem"), UiGame.EncodedImage("gems")]);
        Offer("gui/Icon/fruit", UiGame.EncodedImage("apple"));
        game.PackLayout("bag", ["gems"], "fruit/apple");
        game.Ui.PackAtlas("unknown", "question");
        game.Ui.PackIcons("common", "question");
        game.Ui.Service.PreLoadDefaultAtlas("unknown", "question");
        game.Ui.Service.PreloadDefaultIcon("common", "question");
        game.StepUntil(() => Logged("will force use") > 0);
        game.Ui.Settle();
        game.Step(2);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1) && Logged("Download Resource Failed") >= 2);
        // The window closes while its pictures are still owed, and the 400 frames leave time to
        // clean up before it opens again.
        game.Windows.CloseWindow(1);
        game.Step(400);

        int failures = Logged("Download Resource Failed");
        game.Open("bag", 1);
        // Counted from the second opening: two more failures show that the new window has asked in
        // vain too.
        game.StepUntil(() => game.IsVisible(1) && Logged("Download Resource Failed") >= failures + 2);
        game.Step(5);
        isLineBack = true;
        // Fetched after the second opening, because the object of the first one belongs to a
        // closed window.
        var window = game.Windows.GetStaticWindow(1)!.OBJ!;
        game.StepUntil(() => window.GetInChildren<UISprite>()!.atlas?.Name == "gems");
        game.StepUntil(() => window.GetInChildren<UITexture>()!.mainTexture?.Name == "fruit/apple");
    }

    [Fact]
    public void A_hidden_sprite_gets_its_atlas_and_a_changed_widget_its_last_icon()
    {
        Offer("gui/Atlas/gems", [.. UiGame.Atlas("gems", "gem"), UiGame.EncodedImage("gems")]);
        Offer("gui/Icon/fruit", UiGame.EncodedImage("apple"));
        Offer("gui/Dynamic/skills/skills", UiGame.EncodedImage("leap"));
        game.PackLayout("bag", ["gems"], "Dynamic/skills/leap");
        game.Ui.PackAtlas("unknown", "question");
        game.Ui.Service.PreLoadDefaultAtlas("unknown", "question");
        game.StepUntil(() => Logged("will force use") > 0);
        // Replaces the hook of the constructor. Answers for skills take 100 milliseconds, so the
        // request is still under way when the icon is changed below.
        game.Ui.Game.Online.Misbehave = path =>
            isLineBack ? null : new Trouble { Status = 500, Delay = TimeSpan.FromMilliseconds(path.Contains("skills") ? 100 : 0) };
        game.Open("bag", 1);
        game.StepUntil(() => game.Ui.Game.Online.Asked.Any(static path => path.Contains("skills")));
        var window = game.Windows.GetStaticWindow(1)!.OBJ!;
        var sprite = window.GetInChildren<UISprite>()!;
        var icon = window.GetInChildren<UITexture>()!;
        // The widget now wants the apple while the leap is still being requested. The late result
        // must follow the last wish.
        icon.ChangeSprite("apple", "fruit");
        // One failure each for the atlas, the dynamic bundle and the fruit.
        game.StepUntil(() => Logged("Download Resource Failed") == 3);
        game.Step(5);
        sprite.GameObject.Active = false;
        isLineBack = true;
        game.StepUntil(() => icon.mainTexture?.Name == "fruit/apple");
        // The atlas can arrive during these frames while the sprite is hidden, so showing it
        // afterwards must be enough.
        game.Step(200);
        sprite.GameObject.Active = true;
        game.StepUntil(() => sprite.atlas?.Name == "gems");
    }

    [Theory]
    [InlineData("semibold")]
    [InlineData("semibold_sdf")]
    public void Labels_get_fonts_that_come_late_in_any_order_and_also_while_they_are_hidden(string first)
    {
        // Fonts are kept in static state, so they are cleared here and again at the end to keep
        // tests apart.
        UILabel.ClearFont();
        Offer("gui/Font/semibold_sdf", ChatWall.Letters());
        Offer("gui/Font/semibold", ChatWall.DynamicFont());
        game.Ui.Game.Open();
        // The font named first is served at once and everything else fails until the line is back.
        // The leading slash and the extension make the match exact, so semibold does not also
        // admit semibold_sdf.
        game.Ui.Game.Online.Misbehave = path => isLineBack || path.EndsWith($"/{first}.ebon3d") ? null : new Trouble { Status = 503 };
        UILabel shown = Label("shown"), hidden = Label("hidden");
        var chat = UIRichlabel.Create(game.Ui.Panel, "<font size='20'>ab</font>", 400, 100);
        game.Step(2);
        hidden.GameObject.Active = false;
        // The two bundles fill different properties: semibold gives trueTypeFont and semibold_sdf
        // gives bitmapFont.
        game.StepUntil(() => first == "semibold" ? shown.trueTypeFont is not null : shown.bitmapFont is not null);
        isLineBack = true;
        game.StepUntil(() => shown.bitmapFont is not null);
        hidden.GameObject.Active = true;
        // No frame is stepped after activation, so the label has to pick up the font at the moment
        // it is shown.
        Assert.NotNull(hidden.bitmapFont);
        game.StepUntil(() => ChatWall.Pieces(chat).OfType<UILabel>().Any(static piece => piece.text == "ab"));
        UILabel.ClearFont();

        UILabel Label(string name)
        {
            var label = new GameObject(name, game.Ui.Panel.Transform).Add<UILabel>();
            label.FontName = "semibold";
            label.text = "ab";
            return label;
        }
    }
}
