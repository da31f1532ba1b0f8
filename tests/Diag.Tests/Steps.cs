using Actor.Tests;
using Client.GameUI;
using Client.Toolkit;
using EbonEngine;

namespace Diag.Tests;

/// <summary>What the tests do to a running client.</summary>
static class Steps
{
    /// <summary>Runs the job in a client of its own, on the game in the folder "content".</summary>
    public static void Play(Action<ModelGame> job, bool openGl = false) => ModelGame.Play(job, openGl, "tests/Diag.Tests/content");

    public static GameObject? BoxPart(string path) => GameUIManager.instance!.Transform.Find("ErrorPanel" + path)?.GameObject;

    /// <summary>The text in the error box; null while the box is hidden.</summary>
    public static string? ShownError => BoxPart("")?.Get<UIPanel>()!.alpha == 1 ? BoxPart("/Scroll/ErrorText")!.Get<UILabel>()!.text : null;

    public static void ClickOk(this ModelGame game)
    {
        game.Step(30);
        var point = GameUIManager.instance!.camera!.WorldToScreen(BoxPart("/OK")!.Transform.Position);
        game.Click(point.X, point.Y);
    }

    public static void Click(this ModelGame game, float x, float y)
    {
        game.Window.TouchDown(x, y);
        game.Step(2);
        game.Window.TouchUp();
        game.Step(2);
    }

    public static void AwaitLog(this ModelGame game, string start) => game.StepUntil(() => game.CountLog(start) > 0, start);

    public static int CountLog(this ModelGame game, string start) => game.LogLines.Count(line => line.StartsWith(start, StringComparison.Ordinal));

    /// <summary>The file for a screenshot, if DIAG_SHOTS names a folder.</summary>
    public static string? ShotFile(string name) => Environment.GetEnvironmentVariable("DIAG_SHOTS") is { } folder ? $"{folder}/{name}.png" : null;
}
