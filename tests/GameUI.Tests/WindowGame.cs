/*
 * Adds the window manager and Lua callbacks to UiGame, so that tests can open windows and read
 * afterwards what scripts were told. The constructor binds the classes, then defines the global
 * callback functions, which append to the Lua table "heard" and pass the call on to whenLoaded or
 * whenClosed if a test has defined them. Tests pack layouts first, open them by name and index,
 * step frames and read Heard. MainComponent ties the manager to the frames of the stage.
 */
using Client.Core;
using Client.GameUI;
using Client.Script;
using Client.Toolkit;
using EbonEngine;

namespace GameUI.Tests;

/// <summary>A game whose scripts open windows and record their callbacks.</summary>
sealed class WindowGame : IDisposable
{
    public UiGame Ui { get; } = new();
    public GameUIManager Windows { get; }

    public WindowGame()
    {
        Windows = GameUIManager.instance!;
        // Starts without pooled widgets, so that objects can be counted. A test that wants a pool
        // sets the size itself.
        Windows.UIPoolSize = 0;
        new GameObject("main component").Add<MainComponent>();
        // The classes must be bound before a script uses them, as "open" does with GameUIManager.
        UiGame.BindScripts();
        Run("""
            heard = {}
            function OnWindowLoadCallback(index, window)
                heard[#heard + 1] = "load " .. index
                if whenLoaded then whenLoaded(index, window) end
            end
            function OnWindowDisplay(index) heard[#heard + 1] = "display " .. index end
            function OnWindowClose(index)
                heard[#heard + 1] = "close " .. index
                if whenClosed then whenClosed(index) end
            end
            function open(layout, index) GameUIManager.instance:OpenWindow(layout, index, 5, {}, {}) end
            """);
    }

    public static void Run(string script) => LuaScriptMgr.Instance.DoString(script);

    /// <summary>The callbacks recorded since the last read.</summary>
    public static string Heard => (string)LuaScriptMgr.Instance.DoString("local all = heard heard = {} return table.concat(all, ', ')")![0]!;

    /// <summary>Packs a layout with a sprite for each atlas and a texture widget for each icon, given as "path/name".</summary>
    public void PackLayout(string name, string[] atlases, params string[] icons) =>
        Ui.Game.PackAssets("gui/UI/" + name, Layout(name, atlases, icons));

    /// <summary>A layout that must be downloaded first.</summary>
    public void OfferLayout(string name)
    {
        // The layout is put on the online side instead of being packed, so a test can delay or
        // refuse its download through Misbehave.
        Ui.Game.Online.Offer(Fixtures.PackedGame.PathOf("gui/UI/" + name), Fixtures.PackedGame.Bundle("gui/UI/" + name, Layout(name, [])));
        Ui.Game.Open();
    }

    /// <summary>
    /// Sprites share the name "sprite" and texture widgets the name "icon", so a search by name
    /// finds the first one. The panel is added to the root, even when both lists are empty.
    /// </summary>
    public static GameObject Layout(string name, string[] atlases, params string[] icons)
    {
        var template = GameObject.NewTemplate(Path.GetFileName(name));
        template.Add<UIPanel>();
        foreach (string atlas in atlases)
        {
            var sprite = new GameObject("sprite", template.Transform).Add<UISprite>();
            sprite.AtlasName = atlas;
            sprite.spriteName = "gem";
        }
        // "bag/apple" is split into the icon "apple" and the path "bag".
        foreach (string icon in icons)
            new GameObject("icon", template.Transform).Add<UITexture>().ChangeSprite(Path.GetFileName(icon), Path.GetDirectoryName(icon)!);
        return template;
    }

    public void Open(string layout, int index, float timeOut = 5, string[]? atlases = null, string[]? icons = null) =>
        Windows.OpenWindow(layout, index, timeOut, atlases, icons);

    /// <summary>
    /// Visible means an alpha of exactly 1. A window that is absent, has no panel yet, waits or is
    /// still fading in gives false.
    /// </summary>
    public bool IsVisible(int index) => Windows.GetStaticWindow(index)?.panelRoot is { alpha: 1 };

    public void Step(int frames = 1) => Ui.Step(frames);
    public void StepUntil(Func<bool> happened) => Ui.StepUntil(happened);

    public void Dispose() => Ui.Dispose();
}

/// <summary>Calls the window manager before all other components, as the client's main component does.</summary>
sealed class MainComponent : ScriptBehaviour
{
    /// <summary>
    /// The manager's update has to come before those of widgets and panels in the same frame.
    /// </summary>
    protected override bool RunsFirst => true;
    protected override void OnUpdate() => GameUIManager.instance!.OnUpdate();
    protected override void OnLateUpdate() => GameUIManager.instance!.OnLateUpdate();
}
