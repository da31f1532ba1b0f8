using Client.Core;
using Client.GameUI;
using Client.Toolbox;
using Client.Toolkit;
using EbonEngine;

namespace Host.Tests;

/// <summary>Plays a game with touches and keys, and reads its windows. An error in the client's log fails the run.</summary>
sealed class Player
{
    readonly GameRun run;
    readonly List<string> errors = [];

    public Player(GameRun run, string firstWindow = "hud")
    {
        this.run = run;
        JLog.alertWindow = (_, text, _) => errors.Add(text);
        Await(firstWindow);
    }

    public void Wait(double seconds)
    {
        run.Stage.Step((int)(seconds * 32) + 1);
        Assert.Empty(errors);
    }

    public void Until(Func<bool> happened, string what)
    {
        run.StepUntil(() => errors.Count > 0 || happened(), what);
        Wait(0.1);
    }

    public static bool IsOpen(string window) => Window(window)?.Get<UIPanel>()!.alpha == 1;
    public void Await(string window) => Until(() => IsOpen(window), $"the window {window} opens");

    static GameObject? Window(string name) => GameUIManager.instance?.Transform.Find(name)?.GameObject;
    /// <param name="path">"window/object": a window and the name of an object anywhere in it.</param>
    public static GameObject Part(string path) =>
        Util.GetChild(Window(path.Split('/')[0]), path.Split('/')[1], false) ?? throw new InvalidOperationException($"there is no {path}");
    public static string Read(string path) => Part(path).GetInChildren<UILabel>()!.text;

    public void Press(string path, float aside = 0) => Press(Part(path), aside);

    /// <summary>Waits after the release, because a button clicks only when it has sprung back.</summary>
    public void Press(GameObject part, float aside = 0)
    {
        var point = GameUIManager.instance!.camera!.WorldToScreen(part.Transform.Position);
        run.Stage.Window.TouchDown(point.X + aside, point.Y);
        Wait(0.1);
        run.Stage.Window.TouchUp();
        Wait(0.4);
    }

    public void Open(string window)
    {
        Press("hud/" + window);
        Await(window);
    }

    public void Type(string line)
    {
        run.Stage.Window.Type(line + "\n");
        Wait(0.5);
    }

    public void Hit(KeyCode key)
    {
        run.Stage.Window.Press(key);
        Wait(0.1);
    }

    public void Touch(float x, float y)
    {
        run.Stage.Window.Tap(x, y);
        Wait(0.1);
    }

    /// <summary>Places a lantern on the water and releases it into the sky.</summary>
    public void Launch(int number)
    {
        float x = 300 + number % 8 * 100;
        Touch(x, 60);
        Wait(0.4);
        Touch(x, 75);
    }

    /// <summary>Taps through the ferryman's dialogue.</summary>
    public void Listen()
    {
        Await("story");
        for (int touches = 0; IsOpen("story"); touches++)
        {
            Assert.InRange(touches, 0, 3);
            Press("story/page");
        }
    }

    public static int Lanterns() => GameObject.FindAll<BoxCollider>().Count(static box => box.GameObject.Name == "Lantern(Clone)");
}
