/*
 * Checks the loading view by playing small games and comparing the strings that a run reports, in
 * order, with an expected list. Each test hands a static method to Play; that method steps the
 * stage, waits with StepUntil for a state, and reports what the view shows then. The helpers at
 * the end look the view up by name on every call, so they follow it when it is destroyed and
 * opened again. The tests use the minimal game of the class fixture, except one that packs its own
 * because it needs a window.
 */
using Client.GameUI;
using Client.Platform;
using Client.Script;
using Client.Toolkit;
using Client.Update;
using EbonEngine;

namespace Host.Tests;

/// <summary>The loading view that the packer gives every game.</summary>
public sealed class LoadingViewTests(StartTests.MinimalGame minimal) : IClassFixture<StartTests.MinimalGame>
{
    [Fact]
    public void The_loading_view_shows_its_texts_and_its_bar_and_a_press_answers_it() => Assert.Equal(
        ["98.9 MB", "agreed: True", "Downloaded 98.01M/99.00M", "59 %", "请求配置文件失败，请检查网络", "closed"], minimal.Play(Show));

    static void Show(GameRun run)
    {
        run.Stage.Step();
        // The start must be over and its view destroyed first, so that the texts read below belong
        // to the view of TestLoadingPanel.
        run.StepUntil(static () => UILoadPanel.Instance.IsProcessEnd, "the start ends");
        UILoadPanel.Instance.Destroy();
        UpdateRes.TestLoadingPanel();

        // Waiting for the callback too matters: a handler added before the game assigns its own
        // could be replaced by that assignment.
        run.StepUntil(static () => Find("Yes")?.ActiveInHierarchy == true && UpdateRes.confirmCallback is not null, "the player is asked");
        run.Report(Text("Details"));
        UpdateRes.confirmCallback += agreed => run.Report($"agreed: {agreed}");
        // The button's place is projected through the camera of its layer, so the press arrives as
        // a real tap on the window instead of a direct call of the handler.
        var button = PentoTools.FindCameraForLayer(Find("Yes")!.Layer)!.WorldToScreen(Find("Yes")!.Transform.Position);
        run.Stage.Window.Tap(button.X, button.Y);
        run.StepUntil(static () => Text("Details").Contains("98.01"), "a download is shown");
        // Only the part before the first comma is compared; what follows it is left out of the
        // expected text.
        run.Report(Text("Details").Split(',')[0]);
        run.Report(Bar());
        run.StepUntil(static () => Text("Status").StartsWith("请求"), "an error is shown");
        run.Report(Text("Status"));
        run.StepUntil(static () => !IsOpen, "it closes");
        run.Report("closed");
    }

    /// <summary>A game of one script and one window. Its loading view is the packer's.</summary>
    static PlayedGame SmallGame()
    {
        var game = new PlayedGame();
        game.Remove("");
        game.Write("scripts/main.lua", "function start() GameUIManager.instance:OpenWindow('hello', 1, 60, {}, {}) end");
        game.Write("bundles/gui/UI/hello.bundle", "window hello 640 320\n  sprite page fill");
        game.Pack();
        return game;
    }

    /// <summary>
    /// One game is played twice. In between, its update address is set to port 1 of this machine,
    /// where normally nothing listens, so the request fails at once. The same error is expected
    /// twice: after the first attempt and after the retry.
    /// </summary>
    [Fact]
    public void The_loading_view_offers_to_try_again_while_the_server_is_down_and_gives_way_to_the_first_window()
    {
        using var game = SmallGame();
        Assert.Equal(["Entering the game..", "hello"], game.Play(OpenFirstWindow));
        game.AskForUpdates("http://127.0.0.1:1");
        const string error = "The server does not answer. Please check your connection   Error(20)";
        Assert.Equal([error, "Try again", "Asking for updates", error], game.Play(TryAgain));
    }

    static void OpenFirstWindow(GameRun run)
    {
        run.StepUntil(static () => GameUIManager.instance?.IsBusy == true, "the window is requested");
        run.Report(Text("Status"));
        run.StepUntil(static () => !IsOpen, "the view closes");
        // Fails unless exactly one panel is fully opaque, so a second visible window would be
        // noticed as well.
        run.Report(Assert.Single(GameObject.FindAll<GameUIPanelBase>(), static window => window.Get<UIPanel>() is { alpha: 1 }).Name);
    }

    static void TryAgain(GameRun run)
    {
        run.StepUntil(static () => Find("Yes")?.ActiveInHierarchy == true, "the view offers a button");
        run.Report(Text("Status"));
        run.Report(Find("Yes")!.GetInChildren<UILabel>()!.text);
        // The handler is called directly and the status is read without a step in between, so the
        // new text must be set within the call itself.
        Find("Yes")!.Get<UIEventListener>()!.on_click!.Call(Find("Yes"));
        run.Report(Text("Status"));
        // This wait relies on the press having hidden the button; if it stayed active, the wait
        // could end at once and the old status would be reported.
        run.StepUntil(static () => Find("Yes")!.ActiveInHierarchy, "the view offers it again");
        run.Report(Text("Status"));
    }

    [Fact]
    public void A_new_client_that_is_required_cannot_be_declined_even_if_an_earlier_one_could() =>
        Assert.Equal(["Yes, No", "Yes"], minimal.Play(OfferNewClients));

    static void OfferNewClients(GameRun run)
    {
        run.Stage.Step(2);
        // The order counts: the optional offer shows No first, and the required one must then hide
        // it again.
        foreach (bool isRequired in (bool[])[false, true])
        {
            UILoadPanel.Instance.popUpdateAlertView(isRequired);
            run.Report(string.Join(", ", ((string[])["Yes", "No"]).Where(static name => Find(name)!.ActiveInHierarchy)));
        }
    }

    [Fact]
    public void A_new_client_is_offered_in_a_dialog_when_the_loading_view_has_closed_and_never_stops_an_update() =>
        Assert.Equal(["游戏有新版本，是否前往更新？ [好的|不用]"], minimal.Play(AskInDialog));

    static void AskInDialog(GameRun run)
    {
        run.Stage.Step(2);
        foreach (bool isRequired in (bool[])[false, true]) UILoadPanel.Instance.popUpdateAlertView(isRequired);
        UILoadPanel.Instance.Destroy();
        // Only the offer after the view's end is made in Chinese. As the expected list holds that
        // one dialog, the two offers made while the view was open have left none behind.
        YDevice.Instance.saveLanguage("zh");
        UILoadPanel.Instance.popUpdateAlertView(false);
        YDevice.Instance.saveLanguage("");
        ReportDialogs(run);
    }

    [Fact]
    public void An_offer_of_a_new_client_that_nobody_has_answered_is_made_in_a_dialog_once_when_the_view_closes()
    {
        Assert.Equal(["There is a new version of the game. Get it? [Yes|No]"], minimal.Play(LeaveOffer));
        Assert.Empty(minimal.Play(DeclineOffer));
    }

    static void LeaveOffer(GameRun run) => Offer(run, isAnswered: false);
    static void DeclineOffer(GameRun run) => Offer(run, isAnswered: true);

    static void Offer(GameRun run, bool isAnswered)
    {
        run.Stage.Step();
        UILoadPanel.Instance.Destroy();   // without an offer
        UILoadPanel.Instance.OpenView();
        run.Stage.Step();
        UILoadPanel.Instance.popUpdateAlertView(false);
        if (isAnswered) Find("No")!.Get<UIEventListener>()!.on_click!.Call(Find("No"));
        // Here the view closes by itself: an unanswered offer must now become a dialog, a declined
        // one must not. The second offer below may add no dialog in either case.
        run.StepUntil(static () => !IsOpen, "the view closes");
        // A script restarts the update while the game runs.
        UILoadPanel.Instance.OpenView();
        UILoadPanel.Instance.popUpdateAlertView(false);
        UILoadPanel.Instance.Destroy();
        ReportDialogs(run);
    }

    static void ReportDialogs(GameRun run)
    {
        // Dialogs with buttons end in a bracket, as in "[Yes|No]"; other shown texts are dropped.
        foreach (string dialog in run.Host.Shown.Where(static shown => shown.EndsWith(']'))) run.Report(dialog);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_game_without_windows_is_seen_after_three_seconds_unless_it_closes_the_view_itself(bool closesByItself) =>
        Assert.Equal(["open", closesByItself ? "closed" : "open", "closed"], minimal.Play(closesByItself ? WaitForView : CloseView));

    static void WaitForView(GameRun run)
    {
        bool started = false;
        Log.Received += (text, _, _) => started |= text == "OnCreateUiManager";
        run.StepUntil(() => started, "the scripts start");
        // At 32 frames a second these are 80 and then 32 steps, so the view is looked at 2.5 and
        // 3.5 seconds after the scripts start, on both sides of the three seconds.
        foreach (double seconds in (double[])[2.5, 1])
        {
            run.Stage.Step((int)(seconds * 32));
            run.Report(IsOpen ? "open" : "closed");
        }
        LuaScriptMgr.Instance.DoString("UILoadPanel.Instance:Destroy()");
        run.Stage.Step();
        run.Report(IsOpen ? "open" : "closed");
    }

    static void CloseView(GameRun run)
    {
        run.Stage.Step();
        // The setting must be changed before the scripts report their start, which WaitForView
        // waits for. The view then stays open until the script destroys it.
        LuaScriptMgr.Instance.DoString("platform_update_setting.closes_with_first_window = false");
        WaitForView(run);
    }

    [Fact]
    public void An_update_that_begins_behind_a_transition_or_a_mask_is_seen() => Assert.Equal(
        ["covered by fadewickCamera, FocusToCirclePanel", "covered by ", "closed"], minimal.Play(RestartBehindCovers));

    static void RestartBehindCovers(GameRun run)
    {
        bool started = false;
        Log.Received += (text, _, _) => started |= text == "OnCreateUiManager";
        run.StepUntil(() => started, "the scripts start");
        LuaScriptMgr.Instance.DoString("""
            Fadewick.Instance:TransitionRippleFX('J/Transition/Ripple', 50, 100)
            mask = UIFocusToCirclePanel.BeginFocus()
            mask:Init(1, 200, 100, Vector2.New(0, 0), 1, Color.New(0, 0, 0, 1), 0, nil)
            """);
        run.Stage.Step(2);
        ReportCovers();
        LuaScriptMgr.Instance.DoString("PlatformSDK.Instance:ReStartResourceUpdate()");
        run.Stage.Step();
        ReportCovers();
        // The script does not know that the update has ended its mask.
        run.Stage.Step(2);
        LuaScriptMgr.Instance.DoString("mask:Close()", out string? error);
        run.Report(error ?? "closed");

        // Covers that are not found come back as null and are dropped by OfType, so "covered by "
        // with nothing after it means that both are gone.
        void ReportCovers() => run.Report("covered by " + string.Join(", ",
            ((string[])["Fadewick/fadewickCamera", "UI Root/FocusToCirclePanel"]).Select(GameObject.Find).OfType<GameObject>().Select(static cover => cover.Name)));
    }

    static bool IsOpen => GameObject.Find("LoadingView(Clone)") != null;
    /// <summary>
    /// Gives null while the view or the part is missing. Inactive parts are found too, so callers
    /// ask ActiveInHierarchy to learn what is visible.
    /// </summary>
    internal static GameObject? Find(string part) => GameObject.Find("LoadingView(Clone)")?.Transform.Find(part)?.GameObject;
    /// <summary>
    /// A width of 720 is a full bar: 425 / 7.2 is 59.03, reported as "59 %".
    /// </summary>
    internal static string Bar() => $"{Find("Filling")!.Get<UITexture>()!.width / 7.2:0} %";
    /// <summary>
    /// A missing part reads as empty text, so waits can poll before the view exists.
    /// </summary>
    internal static string Text(string part) => Find(part)?.Get<UILabel>()?.text ?? "";
}
