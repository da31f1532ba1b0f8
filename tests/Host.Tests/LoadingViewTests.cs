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

    internal static GameObject? Find(string part) => GameObject.Find("LoadingView(Clone)")?.Transform.Find(part)?.GameObject;
    internal static string Text(string part) => Find(part)?.Get<UILabel>()?.text ?? "";
}
