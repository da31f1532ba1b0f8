/*
 * Checks when windows appear, what scripts hear about them, and what is left after a failure or a
 * close. A typical test packs its bundles, defines whenLoaded or whenClosed in Lua if it needs
 * them, opens windows through WindowGame, steps frames until a condition holds and compares Heard
 * or the drawn meshes. Reading Heard empties the record, so tests read it once for each stretch
 * they want to judge. Windows requested close together form a group that appears together, and
 * many tests use a slow second window to keep the first one waiting.
 */
using Client.Core;
using Client.GameUI;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using TestServer;

namespace GameUI.Tests;

public sealed class WindowTests : IDisposable
{
    readonly WindowGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Windows_requested_together_appear_together_and_fully_loaded()
    {
        game.Ui.PackAtlas("shapes", "gem");
        game.Ui.PackIcons("bag", "apple");
        game.PackLayout("plain", []);
        game.PackLayout("rich", ["shapes"], "bag/apple");

        // The window with more to load is requested first, and the other one 0.03 seconds later,
        // which is still close enough to belong together.
        game.Open("rich", 2);
        game.Ui.Stage.Wait(0.03);
        game.Open("plain", 1);
        game.StepUntil(() =>
        {
            // Runs in each frame of the wait, so a single frame with one window visible and not
            // the other fails the test.
            Assert.Equal(game.IsVisible(1), game.IsVisible(2));
            return game.IsVisible(1);
        });
        var window = game.Windows.GetStaticWindow(2)!.OBJ!;
        Assert.NotNull(window.GetInChildren<UISprite>()!.mainTexture);
        Assert.NotNull(window.GetInChildren<UITexture>()!.mainTexture);
        game.Step(2);
        // Both callbacks come in the order of the requests, not of the indices or of how much
        // there is to load.
        Assert.Equal("load 2, load 1, display 2, display 1", WindowGame.Heard);
    }

    /// <summary>
    /// Uses four textures, from two atlases, an icon and a font, so that a part that is drawn too
    /// early shows up as a smaller number of draws.
    /// </summary>
    [Fact]
    public void Nothing_of_a_window_is_drawn_before_all_of_it_is_loaded()
    {
        game.Ui.PackAtlas("shapes", "gem");
        game.Ui.PackAtlas("others", "gem");
        game.Ui.PackIcons("bag", "apple");
        // The font file must be installed on the machine that runs the test.
        game.Ui.Game.PackAssets("gui/Font/semibold", new Font("semibold", File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")));
        UILabel.ClearFont();
        var layout = WindowGame.Layout("rich", ["shapes", "others"], "bag/apple");
        var label = new GameObject("label", layout.Transform).Add<UILabel>();
        label.FontName = UILabel.DefaultFontName;
        label.text = "Apples";
        label.depth = 9;
        game.Ui.Game.PackAssets("gui/UI/rich", layout);

        game.Open("rich", 1);
        var drawn = new List<int>();
        game.StepUntil(() =>
        {
            drawn.Add(game.Ui.Stage.Draws.Count);
            // Goes on until the window has been drawn for a while: more than 30 frames are
            // recorded, and the one 20 from the end already had draws.
            return drawn.Count > 30 && drawn[^20] > 0;
        });
        // Distinct keeps the order of first appearance, so the count went from 0 straight to 4,
        // one draw for each texture.
        Assert.Equal([0, 4], drawn.Distinct());
    }

    /// <summary>
    /// Each part settles its layout, alpha or text in an update of its own. If the window were
    /// shown before those updates had run, its first frame would differ from the second.
    /// </summary>
    [Theory]
    [InlineData("UITable")]
    [InlineData("nested UITable")]
    [InlineData("UIAnchor")]
    [InlineData("UIStretch")]
    [InlineData("TweenAlpha")]
    [InlineData("TypewriterEffect")]
    [InlineData("UIScrollViewContent")]
    public void A_window_that_replaces_another_is_there_in_the_same_frame_and_looks_as_in_the_next(string part)
    {
        game.Ui.PackAtlas("shapes", "gem");
        game.PackLayout("old", ["shapes"]);
        var layout = WindowGame.Layout("new", ["shapes", "shapes"]);
        // The layout has two sprites of the same name, and this is the first of them.
        var first = layout.Transform.Find("sprite")!.GameObject;
        if (part == "UITable") layout.Add<UITable>().columns = 1;
        else if (part == "nested UITable")
        {
            layout.Add<UITable>().columns = 1;
            var inner = first.Add<UITable>();
            inner.columns = 1;
            for (int i = 0; i < 3; i++) new GameObject("row", first.Transform).Add<UISprite>().AtlasName = "shapes";
        }
        else if (part == "UIAnchor") first.Add<UIAnchor>().side = UIAnchor.Side.TopLeft;
        else if (part == "UIStretch") first.Add<UIStretch>().style = UIStretch.Style.Both;
        else if (part == "TweenAlpha") first.Add<TweenAlpha>().from = 0;
        else if (part == "TypewriterEffect")
        {
            game.Ui.Game.PackAssets("gui/Font/semibold", new Font("semibold", File.ReadAllBytes("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")));
            UILabel.ClearFont();
            var label = new GameObject("label", layout.Transform).Add<UILabel>();
            label.FontName = UILabel.DefaultFontName;
            label.text = "Apples";
            label.GameObject.Add<TypewriterEffect>();
        }
        else WindowGame.Run("""
            function whenLoaded(index, window)
                if index == 1 then return end
                local row = window.Transform:Find('sprite').GameObject
                UIScrollViewContent.CreateScrollView(window, Vector2.New(100, 300), Vector2.New(100, 50), 20, 1, row, nil, '', false, false)
            end
            """);
        game.Ui.Game.PackAssets("gui/UI/new", layout);
        // The new window is opened and closed once beforehand, so that its layout and textures are
        // loaded and the replacement can happen within one frame.
        game.Open("new", 2);
        game.StepUntil(() => game.IsVisible(2));
        game.Windows.CloseWindow(2);
        game.Open("old", 1);
        game.StepUntil(() => game.IsVisible(1));

        // As from a click: the manager's update is over.
        UICamera.onCustomInput = () =>
        {
            // Removes itself first, so the windows are swapped in the first of the two frames and
            // not again in the second.
            UICamera.onCustomInput = null;
            game.Windows.CloseWindow(1);
            game.Open("new", 2);
        };
        string[] frames = new string[2];
        foreach (ref string drawn in frames.AsSpan())
        {
            // The tiny time step keeps tweens and the typewriter from moving visibly between the
            // two frames, so a difference comes from the layout.
            game.Ui.Stage.Step(1, delta: 0.0001);
            // Describes a frame by the rounded vertices and the colours of its draws. The colours
            // are needed to notice a wrong alpha.
            drawn = string.Join('|', game.Ui.Stage.Draws.Select(static draw =>
                string.Join(' ', draw.Mesh.Vertices.Select(PentoTools.Round)) + string.Join(' ', draw.Mesh.GetStream<Color32>(VertexStream.Color).ToArray())));
        }
        // Two empty frames would be equal too, so the first one must have drawn something.
        Assert.NotEmpty(frames[0]);
        Assert.Equal(frames[1], frames[0]);
    }

    /// <summary>
    /// Counts the calls of onReposition from the moment the window is loaded.
    /// </summary>
    [Fact]
    public void A_window_reports_once_that_its_table_is_arranged()
    {
        var layout = WindowGame.Layout("bag", []);
        layout.Add<UITable>();
        game.Ui.Game.PackAssets("gui/UI/bag", layout);
        WindowGame.Run("""
            arranged = 0
            function whenLoaded(_, window) window:Get('UITable').onReposition = function() arranged = arranged + 1 end end
            """);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1));
        // Three more frames give a second, unwanted report the chance to arrive.
        game.Step(3);
        // Lua hands its numbers over as doubles, hence 1.0.
        Assert.Equal(1.0, LuaScriptMgr.Instance.DoString("return arranged")![0]);
    }

    [Fact]
    public void A_window_at_the_side_of_the_screen_is_there_in_the_frame_in_which_the_screen_changes()
    {
        game.Ui.PackAtlas("shapes", "gem");
        var layout = WindowGame.Layout("hud", ["shapes"]);
        // Ties the sprite's four sides to the layout without any offset, so that it has to follow
        // the size of the screen.
        layout.Transform.Find("sprite")!.Get<UISprite>()!.SetAnchor(layout, 0, 0, 0, 0);
        game.Ui.Game.PackAssets("gui/UI/hud", layout);
        game.Open("hud", 1);
        game.StepUntil(() => game.IsVisible(1));
        foreach (int width in (int[])[1600, 1440, 2000])
        {
            game.Ui.Stage.Window.Resize(width, 720);
            game.Step();
            // The middle of the screen is x = 0, so the right edge lies at half the width, as 800
            // for 1600. One frame after the resize the sprite must already reach it.
            Assert.Equal(width / 2f, Assert.Single(game.Ui.Stage.Draws).Mesh.Vertices.Max(static corner => corner.X), tolerance: 1);
        }
    }

    /// <summary>
    /// An anchor and a tween both want to set the position of the same window. The anchor has to
    /// find the place first and then leave the tween alone.
    /// </summary>
    [Fact]
    public void A_window_at_the_side_of_the_screen_slides_to_its_place()
    {
        var layout = WindowGame.Layout("hud", []);
        layout.Add<UIAnchor>().side = UIAnchor.Side.Bottom;
        // An anchor that is switched off must leave its object where it is. The last assertion
        // checks that it is still at zero.
        new GameObject("unused", layout.Transform) { Layer = CommonConst.UILayer }.Add<UIAnchor>().Enabled = false;
        game.Ui.Game.PackAssets("gui/UI/hud", layout);
        // The script takes the anchored position as home, puts the window 300 above it and lets it
        // slide down within 0.3 seconds.
        WindowGame.Run("""
            function whenLoaded(_, window)
                local home = window.Transform.LocalPosition
                window.Transform.LocalPosition = home + Vector3.New(0, 300, 0)
                TweenPosition.Begin(window, 0.3, home)
            end
            """);
        game.Open("hud", 1);
        game.StepUntil(() => game.IsVisible(1));
        var heights = new List<float>();
        for (int i = 0; i < 20; i++)
        {
            heights.Add(game.Windows.GetStaticWindow(1)!.OBJ!.Transform.LocalPosition.Y);
            game.Step();
        }
        // The height may not rise at any time, which it would if the anchor and the tween took
        // turns.
        Assert.Equal(heights.OrderDescending(), heights);
        // With y = 0 in the middle, -405 is the bottom edge of a visible height of 810.
        Assert.Equal(-405, heights[^1]);
        Assert.Equal(default, game.Windows.GetStaticWindow(1)!.OBJ!.Transform.Find("unused")!.LocalPosition);
    }

    /// <summary>
    /// The sprite's AtlasName is not set, so there is no atlas to wait for, and the window must not
    /// wait for one.
    /// </summary>
    [Fact]
    public void A_window_with_an_animated_sprite_that_names_no_atlas_opens()
    {
        var layout = WindowGame.Layout("bag", []);
        new GameObject("frames", layout.Transform).Add<UIExFrameASprite>();
        game.Ui.Game.PackAssets("gui/UI/bag", layout);
        game.Open("bag", 1);
        game.Ui.Settle();
        game.Step(10);
        Assert.Equal("load 1, display 1", WindowGame.Heard);
    }

    /// <summary>
    /// Requests that are 0.06 seconds apart no longer belong together, whereas 0.03 seconds are
    /// still close enough in the first test.
    /// </summary>
    [Fact]
    public void A_window_requested_later_does_not_delay_the_earlier_one()
    {
        game.PackLayout("bag", []);
        game.OfferLayout("slow");
        // The delay of five minutes is far longer than the test should take, so the first window
        // can become visible only if it does not wait for the second.
        game.Ui.Game.Online.Misbehave = static _ => new Trouble { Delay = TimeSpan.FromMinutes(5) };
        game.Open("bag", 1);
        game.Ui.Stage.Wait(0.06);
        game.Open("slow", 2);
        game.StepUntil(() => game.IsVisible(1));
    }

    /// <summary>
    /// The script starts the fade while the window is loading. The fade must neither run out unseen
    /// during the wait nor be skipped.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_window_that_fades_in_does_so_when_it_appears(bool waitsForAnother)
    {
        game.PackLayout("bag", []);
        WindowGame.Run("function whenLoaded(index, window) TweenAlpha.Begin(window, 0.3, 1) end");
        game.Open("bag", 1);
        // The second window is requested at once and has to be downloaded, so the first one is
        // loaded but has to wait for it.
        if (waitsForAnother)
        {
            game.OfferLayout("slow");
            game.Open("slow", 2);
        }
        List<float> seen = [];
        game.StepUntil(() =>
        {
            // Before the window exists there is no panel to read, and such frames are left out of
            // the list.
            if (game.Windows.GetStaticWindow(1)?.panelRoot is { } window) seen.Add(window.alpha);
            return game.IsVisible(1);
        });
        // Alpha may not fall on the way, as it would if the window flashed up before its fade
        // began.
        Assert.Equal(seen.Order(), seen);
        // Between 5 and 30 partly transparent frames show that the fade was seen and did not take
        // much longer than its 0.3 seconds.
        Assert.InRange(seen.Count(static alpha => alpha is > 0 and < 1), 5, 30);
    }

    /// <summary>
    /// The fade has not begun to show anything when it is reversed, because the slow window holds
    /// the first one back. It must still finish and call its callback, or the window would stay
    /// open unseen.
    /// </summary>
    [Fact]
    public void A_window_that_is_faded_out_again_while_it_waits_closes_unseen()
    {
        var layout = WindowGame.Layout("bag", []);
        layout.Add<TweenAlpha>().from = 0;
        game.Ui.Game.PackAssets("gui/UI/bag", layout);
        game.OfferLayout("slow");
        game.Ui.Game.Online.Misbehave = static _ => new Trouble { Delay = TimeSpan.FromMinutes(5) };
        game.Open("bag", 1);
        game.Open("slow", 2);
        // The window object exists once its layout is there, long before it is visible.
        game.StepUntil(() => game.Windows.GetStaticWindow(1) != null);
        game.Step(5);
        var fade = game.Windows.GetStaticWindow(1)!.OBJ!.Get<TweenAlpha>()!;
        fade.AddOnFinished(() => game.Windows.CloseWindow(1));
        fade.PlayReverse();
        game.Step(2);
        Assert.Null(game.Windows.GetStaticWindow(1));
    }

    /// <summary>
    /// The first opening puts the layout into the cache, and the second one is the one under test.
    /// </summary>
    [Fact]
    public void A_window_with_a_cached_layout_is_created_inside_the_call_and_shown_a_frame_later()
    {
        game.PackLayout("bag", []);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1));
        game.Windows.CloseWindow(1);
        game.Step();
        // Reading Heard empties it, so the callbacks of the first opening do not mix with those
        // below.
        _ = WindowGame.Heard;

        game.Open("bag", 1);
        // No frame has been stepped since the call, so the load callback must have run inside it.
        Assert.Equal("load 1", WindowGame.Heard);
        game.Step(2);
        Assert.Equal("display 1", WindowGame.Heard);
    }

    /// <summary>
    /// The second argument is what scripts hear of the bad window. An empty text means that the
    /// window cannot be opened at all, while the other faults leave it open and visible, with its
    /// callbacks as usual.
    /// </summary>
    [Theory]
    [InlineData("missing", "")]
    [InlineData("damaged", "")]
    [InlineData("without a layout", "")]
    [InlineData("without a panel", "load 2, display 2")]
    [InlineData("with a missing atlas", "load 2, display 2")]
    [InlineData("with a damaged atlas", "load 2, display 2")]
    [InlineData("with a missing icon", "load 2, display 2")]
    [InlineData("with a missing list", "load 2, display 2")]
    [InlineData("with an error in its script", "load 2, display 2")]
    public void When_one_window_fails_the_others_open(string fault, string heardOfIt)
    {
        // The faults are reported as errors, which must not fail the test.
        game.Ui.Stage.ErrorsFail = false;
        game.PackLayout("good", []);
        game.Ui.PackIcons("bag", "apple");
        game.Ui.Game.Online.Pack(Fixtures.PackedGame.PathOf("gui/Atlas/broken"), "no bundle");
        // "missing" has no case here because nothing is packed for it.
        switch (fault)
        {
            case "damaged": game.Ui.Game.Online.Pack(Fixtures.PackedGame.PathOf("gui/UI/bad"), "no bundle"); break;
            case "without a layout": game.Ui.Game.Pack("gui/UI/bad"); break;
            case "without a panel": game.Ui.Game.PackAssets("gui/UI/bad", GameObject.NewTemplate("bad")); break;
            case "with a missing atlas": game.PackLayout("bad", ["nowhere"]); break;
            case "with a damaged atlas": game.PackLayout("bad", ["broken"]); break;
            // Covers both ways to miss an icon: "pear" is not in the existing bundle "bag", and
            // "nowhere" is no bundle.
            case "with a missing icon": game.PackLayout("bad", [], "bag/pear", "nowhere/apple"); break;
            case "with an error in its script":
                game.PackLayout("bad", []);
                WindowGame.Run("function whenLoaded() local nothing = nil; nothing.x = 1 end");
                break;
            // The layout itself is sound. Its fault is the list of atlases passed to Open below,
            // which names one that does not exist.
            case "with a missing list": game.PackLayout("bad", []); break;
        }
        game.Ui.Game.Open();

        game.Open("bad", 2, atlases: fault == "with a missing list" ? ["nowhere"] : null);
        game.Open("good", 1);
        game.StepUntil(() => game.IsVisible(1));
        game.Step(2);
        Assert.Equal(heardOfIt.Length > 0, game.IsVisible(2));
        string heard = WindowGame.Heard;
        Assert.Contains("display 1", heard);
        // Keeps the callbacks of window 2, which end with its index, and compares them with the
        // expected text.
        Assert.Equal(heardOfIt, string.Join(", ", heard.Split(", ").Where(static what => what.EndsWith('2'))));
        // A window that scripts hear nothing about must at least be named in the log.
        if (heardOfIt.Length == 0) Assert.Contains(game.Ui.Game.Client.LogLines, static line => line.Contains("window 2 with layout bad cannot be opened"));
    }

    /// <summary>
    /// Closes the second window at one of two stages: while its layout is still being downloaded,
    /// or when the window exists and waits for its textures.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_others_open_when_one_is_closed_while_loading(bool waitsForTextures)
    {
        game.Ui.PackAtlas("shapes", "gem");
        game.PackLayout("plain", []);
        if (waitsForTextures) game.PackLayout("rich", ["shapes"]);
        else game.OfferLayout("rich");
        game.Open("plain", 1);
        game.Open("rich", 2);
        game.Step();
        // After one frame the packed layout has become a window that is being filled, and the one
        // to be downloaded has not.
        Assert.Equal(waitsForTextures, game.Windows.GetStaticWindow(2) is { Phase: WindowPhase.Filling });
        Assert.False(game.IsVisible(1));
        game.Windows.CloseWindow(2);
        game.StepUntil(() => game.IsVisible(1));
        game.Step(2);
        // A window that was announced as loaded is also announced as closed. One that was closed
        // before its layout arrived is not mentioned at all.
        Assert.Equal(waitsForTextures ? "load 1, load 2, close 2, display 1" : "load 1, display 1", WindowGame.Heard);
        Assert.Null(game.Windows.GetStaticWindow(2));
    }

    /// <summary>
    /// The sprite and the icon change their parent while their window is waiting, so their loading
    /// must no longer depend on that window. The script moves them in the load callback or some
    /// frames later.
    /// </summary>
    [Theory]
    [InlineData("as soon as it can")]
    [InlineData("later")]
    public void A_widget_that_a_script_moves_out_of_a_window_loads_although_the_window_closes_first(string moved)
    {
        game.Ui.PackAtlas("shapes", "gem");
        game.Ui.PackIcons("bag", "apple");
        game.PackLayout("plain", []);
        game.PackLayout("rich", ["shapes"], "bag/apple");
        game.OfferLayout("slow");
        WindowGame.Run($$"""
            windows = {}
            function whenLoaded(index, window)
                windows[index] = window.Transform
                if index == 3 and '{{moved}}' ~= 'later' then move() end
            end
            function move()
                for _, name in ipairs { 'sprite', 'icon' } do windows[3]:Find(name):SetParent(windows[1]) end
            end
            """);
        game.Open("plain", 1);
        game.StepUntil(() => game.IsVisible(1));
        // The delay is set after the first window is visible. It keeps the slow window, and with
        // it window 3, waiting while the widgets are moved.
        game.Ui.Game.Online.Misbehave = static _ => new Trouble { Delay = TimeSpan.FromSeconds(1) };
        game.Open("slow", 2);
        game.Open("rich", 3);
        // At this phase window 3 has what it needs and waits for the slow one.
        game.StepUntil(() => game.Windows.GetStaticWindow(3) is { Phase: WindowPhase.Loaded });
        game.Step(2);
        if (moved == "later") WindowGame.Run("move()");
        // Window 3 closes while it is still waiting, and the slow one after it, so the moved
        // widgets cannot rely on either.
        game.Windows.CloseWindow(3);
        game.Windows.CloseWindow(2);

        var shown = game.Windows.GetWindow(1)!.GameObject;
        game.StepUntil(() => shown.GetInChildren<UISprite>()!.mainTexture is not null && shown.GetInChildren<UITexture>()!.mainTexture is not null);
        game.Step(2);
        // The sprite and the icon have different textures and make one draw each. More draws would
        // mean that something of a closed window is left.
        Assert.Equal(2, game.Ui.Stage.Draws.Count);
    }

    /// <summary>
    /// Three requests wait for one download. The callback of the first window closes the second,
    /// whose turn comes next, so the manager's list of waiting windows changes while it is being
    /// worked through.
    /// </summary>
    [Fact]
    public void All_windows_that_wait_for_one_layout_open_except_those_that_are_closed_meanwhile()
    {
        game.OfferLayout("bag");
        WindowGame.Run("function whenLoaded(index) if index == 1 then GameUIManager.instance:CloseWindow(2) end end");
        game.Open("bag", 1);
        game.Open("bag", 2);
        game.Open("bag", 3);
        game.StepUntil(() => game.IsVisible(1) && game.IsVisible(3));
        game.Step(5);
        // Window 2 was closed before it was loaded, so it has neither a load nor a close callback.
        Assert.Equal("load 1, load 3, display 1, display 3", WindowGame.Heard);
        Assert.Equal(2, GameObject.FindAll<GameUIPanelBase>().Count);
    }

    /// <summary>
    /// A second window under an index does not end the first but covers it, and one call must end
    /// both.
    /// </summary>
    [Fact]
    public void Closing_an_index_ends_every_window_that_was_opened_under_it()
    {
        game.PackLayout("bag", []);
        game.PackLayout("map", []);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1));
        game.Open("map", 1);
        // The index now stands for the newer window, so the layout name is checked as well.
        // Visibility alone would already be true for the older one.
        game.StepUntil(() => game.Windows.GetStaticWindow(1)!.LayoutName == "map" && game.IsVisible(1));
        game.Windows.CloseWindow(1);
        game.Step();
        Assert.Empty(GameObject.FindAll<GameUIPanelBase>());
        Assert.EndsWith("close 1", WindowGame.Heard);
    }

    /// <summary>
    /// The script's way to destroy a window is imitated by destroying its object without a call of
    /// CloseWindow.
    /// </summary>
    [Fact]
    public void Windows_that_scripts_destroy_themselves_are_forgotten()
    {
        game.PackLayout("bag", []);
        var kept = Open();
        for (int i = 0; i < 3; i++)
        {
            var window = Open();
            // In each round the new window must cover the first one. If destroyed windows were
            // remembered, the second round would find the one from the round before.
            Assert.Same(kept, window.Covered);
            EngineObject.DestroyNow(window.OBJ);
        }

        GameUIManager.StaticWindow Open()
        {
            game.Open("bag", 1);
            game.StepUntil(() => game.IsVisible(1));
            return game.Windows.GetStaticWindow(1)!;
        }
    }

    /// <summary>
    /// The close callback calls CloseWindow for the index that is just closing and then opens a new
    /// window there. The inner call must not lead to a second callback, or the two would call each
    /// other without end.
    /// </summary>
    [Fact]
    public void A_script_may_open_the_next_window_under_the_same_index_while_one_closes()
    {
        game.PackLayout("bag", []);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1));
        WindowGame.Run("function whenClosed(index) GameUIManager.instance:CloseWindow(index) open('bag', index) end");
        game.Step(2);
        game.Windows.CloseWindow(1);
        game.Step(2);
        // There is a single "close 1", and the new window goes through its own load and display.
        Assert.Equal("load 1, display 1, close 1, load 1, display 1", WindowGame.Heard);
    }

    /// <summary>
    /// Shows that the time counts from the last use and that the last time-out given is the one
    /// that matters.
    /// </summary>
    [Fact]
    public void A_layout_that_has_not_been_used_for_its_time_is_loaded_again()
    {
        game.PackLayout("bag", []);
        game.Open("bag", 1, timeOut: 9);
        game.StepUntil(() => game.IsVisible(1));
        game.Windows.CloseWindow(1);
        game.Ui.Stage.Wait(1.5);
        // Opened again after 1.5 seconds with a time-out of 2, and closed at once. After another
        // 1.5 seconds the layout must still be there, although 3 seconds have passed since the
        // first close.
        game.Open("bag", 1, timeOut: 2);
        game.Windows.CloseWindow(1);
        game.Ui.Stage.Wait(1.5);
        game.Step(2);
        Assert.Single(game.Ui.Service.WindowTemplate);
        // Now 3.6 seconds have passed since the last use. That is more than 2 but less than the 9
        // of the first opening, so the layout must be gone.
        game.Ui.Stage.Wait(2.1);
        game.Step(2);
        Assert.Empty(game.Ui.Service.WindowTemplate);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1));
    }

    /// <summary>
    /// The layout that fails stands between two good ones, so it must not hold up the one behind
    /// it.
    /// </summary>
    [Fact]
    public void A_script_gets_an_instance_of_any_layout_and_no_callback_for_one_that_fails()
    {
        game.PackLayout("card", []);
        game.Ui.Stage.ErrorsFail = false;
        WindowGame.Run("""
            for _, name in ipairs { "card", "nowhere", "card" } do
                UIResourceManager.instance:LoadPrefab(name, function(made) heard[#heard + 1] = made and made.Name or "nil" end, {})
            end
            """);
        // Waits for the two good results. The five frames after that would let a late "nil" from
        // the failed layout appear in the record.
        game.StepUntil(static () => LuaScriptMgr.Instance.DoString("return #heard")![0] is 2.0);
        game.Step(5);
        Assert.Equal("card, card", WindowGame.Heard);
    }

    /// <summary>
    /// In these cases the visible area is at least 1440 wide and 720 high, and the other side grows
    /// with the shape of the screen. A screen of 600 x 800 gets a width of 1440 and a height of
    /// 1440 * 800 / 600 = 1920.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 1440, 810)]
    [InlineData(1600, 720, 1600, 720)]
    [InlineData(1440, 720, 1440, 720)]
    [InlineData(600, 800, 1440, 1920)]
    public void The_design_resolution_fits_every_screen_size(int width, int height, int seenWidth, int seenHeight)
    {
        Screen.SetResolution(width, height);
        game.Step(2);
        // The screen is two units high before scaling, so 2 divided by the scale is the visible
        // height in design pixels. At 1280 x 720 that is 810, and the width is 810 * 1280 / 720 =
        // 1440.
        float seen = 2 / game.Windows.Transform.LocalScale.Y;
        Assert.Equal((seenWidth, seenHeight), ((int)MathF.Round(seen * width / height), (int)MathF.Round(seen)));
        Assert.Equal(seenHeight, game.Windows.activeHeight);
    }

    /// <summary>
    /// Widgets taken from the pool have to behave like new ones, although they were made earlier
    /// and under another parent.
    /// </summary>
    [Fact]
    public void Pooled_widgets_show_what_they_are_given()
    {
        game.Ui.PackAtlas("shapes", "gem");
        game.Windows.UIPoolSize = 4;
        // The pool is filled over a number of frames, and 80 are enough for the four widgets of
        // each kind.
        game.Step(80);
        // The pool is listed before anything is taken from it. Inactive widgets are included, or
        // those waiting there would be overlooked.
        var pooled = game.Windows.Transform.Find("UIPoolRoot")!.GameObject.GetAllInChildren<UIWidget>(includeInactive: true);
        game.PackLayout("bag", []);
        game.Open("bag", 1);
        game.StepUntil(() => game.IsVisible(1));
        var window = game.Windows.GetStaticWindow(1)!.OBJ!;
        var sprite = UISprite.Create("made", window, "shapes", "gem")!;
        Assert.NotSame(sprite, UISprite.Create("other", window, "shapes", "gem"));
        var button = UIButton.Create("press", window, "shapes", "gem", "Press", 80, 40, true)!;
        var label = UILabel.Create(window, "Text", 20);
        game.StepUntil(() => sprite.mainTexture is not null && button.sprite!.mainTexture is not null);
        game.Step(2);
        // Each widget must come from the pool and belong to the panel of the window, since a
        // widget that kept its old panel would not be drawn with the window.
        foreach (var widget in (UIWidget[])[sprite, button.sprite!, button.label!, label])
            Assert.True(pooled.Contains(widget) && widget.isVisible && widget.panel == window.Get<UIPanel>(), widget.Name);
    }

    /// <summary>
    /// Allocations in a frame in which nothing happens would add up to collections and jerky
    /// frames, so the limit is exactly zero.
    /// </summary>
    [Fact]
    public void An_idle_frame_with_ten_open_windows_allocates_nothing()
    {
        game.Ui.PackAtlas("shapes", "gem");
        game.Ui.PackIcons("bag", "apple");
        game.PackLayout("rich", ["shapes"], "bag/apple");
        for (int index = 1; index <= 10; index++) game.Open("rich", index);
        game.StepUntil(() => game.IsVisible(10));
        // These frames let callbacks, caches and lists reach their final size before the
        // measurement starts.
        game.Step(200);

        // Counts the bytes allocated by this thread, so work on the decoder's threads does not
        // disturb the result.
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int frame = 0; frame < 500; frame++)
        {
            // The stage and the resource manager are stepped directly, which leaves the rest of
            // UiGame.Step, such as the update of TexDecoder, out of the measurement.
            game.Ui.Stage.Step();
            game.Ui.Service.OnUpdate();
        }
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
