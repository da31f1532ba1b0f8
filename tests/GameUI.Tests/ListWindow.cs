using Client.Core;
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace GameUI.Tests;

/// <summary>
/// A 1280 x 720 UI in screen pixels, origin in the centre, with a row template for lists: a widget whose child "name" has a texture widget.
/// Script callbacks record their arguments.
/// </summary>
sealed class ListWindow : IDisposable
{
    public Scripts Scripts { get; } = new();
    public Stage Stage => Scripts.Host.Stage;
    public GameObject Place { get; }
    public GameObject Template { get; }

    public ListWindow()
    {
        GameLayers.SetNames();
        ResCommon.mInstance = null;
        Place = PentoTools.CreateUI(false).GameObject;
        Place.Get<UIRoot>()!.manualHeight = 720;
        Place.Transform.LocalPosition = new(-2000, -2000, 0);   // as far from the origin as the client's UI root
        Template = PentoTools.AddChild<UIWidget>(Place).GameObject;
        var name = PentoTools.AddChild<UITexture>(Template);
        name.Name = "name";
        name.mainTexture = new Texture(4, 4);
        Step(2);
    }

    public void Step(int frames = 1, double delta = 1 / 32.0)
    {
        for (; frames > 0; frames--)
        {
            Client.GameUI.UIScrollViewSystem.UpdateAllScrollView();
            Stage.Step(1, delta);
        }
    }

    /// <summary>Exposes all classes to scripts.</summary>
    public static void BindScripts()
    {
        LuaBinder.BindFirst(LuaScriptMgr.Instance.GetL());
        UiGame.BindScripts();
    }

    /// <summary>A script creates a list, and changes it from the callback that fills the second row.</summary>
    public void ChangeWhileFilling(string makeList, string change, int rowsAfter)
    {
        BindScripts();
        Template.Name = "template";
        Scripts.Run($$"""
            local place, template = EbonEngine.GameObject.Find('UI Root'), EbonEngine.GameObject.Find('template')
            local done
            local function fill(row, index)
                if index == 1 and not done then done = true {{change}} end
            end
            list = {{makeList}}
            """);
        Step(3);
        Assert.Equal(rowsAfter, GameObject.Find("UIScrollView") is { } list ? Items(list).Count() : 0);
        Assert.Empty(Scripts.Log);
    }

    /// <summary>A script function that records the word, the row's name and its other arguments.</summary>
    public LuaFunction Recorder(string word)
    {
        Scripts.Run($"function {word}(row, ...) hear('{word}', ...) end");
        var function = LuaScriptMgr.Instance.GetLuaFunction(word);
        function.Retain();
        return function;
    }

    /// <summary>The names of the list's rows, in order of position.</summary>
    public static string Rows(GameObject list) => string.Join(' ', Items(list).Select(static row => row.Name));

    public static IEnumerable<Transform> Items(GameObject list)
    {
        var items = new List<Transform>();
        foreach (var child in list.Transform.Children)
            if (int.TryParse(child.Name, out _)) items.Add(child);
        return items.OrderBy(static row => int.Parse(row.Name));
    }

    public void Land(float x, float y)
    {
        Stage.Window.TouchDown(x + 640, y + 360);
        Step();
    }

    public void Move(float x, float y)
    {
        Stage.Window.TouchMove(x + 640, y + 360);
        Step();
    }

    public void Lift()
    {
        Stage.Window.TouchUp();
        Step();
    }

    public void Dispose()
    {
        Scripts.Dispose();
        ResCommon.mInstance = null;
    }
}
