using Client.Script;
using Client.Toolkit;
using Client.Update;
using EbonEngine;

namespace Host.Tests;

/// <summary>Takes the sample's loading view through all its states.</summary>
public sealed class LoadingViewTests(StartTests.MinimalGame minimal) : IClassFixture<StartTests.MinimalGame>
{
    [Fact]
    public void The_loading_view_shows_everything_and_a_press_answers_it() => Assert.Equal(
        ["98.9 MB", "Downloaded 98.01M/99.00M", "请求配置文件失败，请检查网络", "closed"], minimal.Play(Show));

    static void Show(GameRun run)
    {
        run.Stage.Step();
        run.StepUntil(static () => UILoadPanel.Instance.IsProcessEnd, "the start ends");
        UILoadPanel.Instance.Destroy();
        UpdateRes.TestLoadingPanel();

        run.StepUntil(static () => Find("Yes")?.ActiveInHierarchy == true && UpdateRes.confirmCallback is not null, "the player is asked");
        run.Report(Text("Details"));
        Find("Yes")!.Get<UIEventListener>()!.on_click!.Call(Find("Yes"));
        run.StepUntil(static () => Text("Details").Contains("98.01"), "a download is shown");
        run.Report(Text("Details").Split(',')[0]);
        run.StepUntil(static () => Text("Status").StartsWith("请求"), "an error is shown");
        run.Report(Text("Status"));
        run.StepUntil(static () => GameObject.Find("LoadingView(Clone)") == null, "it closes");
        run.Report("closed");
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

        void ReportCovers() => run.Report("covered by " + string.Join(", ",
            ((string[])["Fadewick/fadewickCamera", "UI Root/FocusToCirclePanel"]).Select(GameObject.Find).OfType<GameObject>().Select(static cover => cover.Name)));
    }

    internal static GameObject? Find(string part) => GameObject.Find("LoadingView(Clone)")?.Transform.Find(part)?.GameObject;
    internal static string Text(string part) => Find(part)?.Get<UILabel>()?.text ?? "";
}
