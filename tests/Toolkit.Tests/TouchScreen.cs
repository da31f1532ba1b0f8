/*
 * This is a test bench for input: it creates a UI on a hidden window, adds areas with colliders,
 * sends touches and mouse events, and records what the areas receive. Coordinates count from the
 * centre of the UI and are shifted to window coordinates on the way in. Input is delivered when
 * the stage steps; Tap, Click and MouseTo step by themselves, while TouchDown and TouchMove leave
 * that to the caller. Take then returns the recorded events and empties the list.
 */
using Client.Script;
using Client.Toolkit;
using EbonEngine;
using Scripting;

namespace Toolkit.Tests;

/// <summary>A 1280 x 720 UI in screen pixels, origin in the centre. Events of the objects created here are recorded as "name event".</summary>
sealed class TouchScreen : IDisposable
{
    public Scripts Scripts { get; } = new();
    public Stage Stage => Scripts.Host.Stage;
    public HiddenWindow Window => Stage.Window;
    public UIPanel Panel { get; }
    public UICamera Camera => UICamera.list[0];
    public List<string> Heard { get; } = [];

    public TouchScreen()
    {
        Client.Core.GameLayers.SetNames();
        Panel = PentoTools.CreateUI(false);
        var root = Panel.Get<UIRoot>()!;
        // At the window's own height one UI unit is one pixel, which the fixed offsets of 640 and
        // 360 in the input methods rely on.
        root.manualHeight = 720;
        Stage.Step(2);
    }

    /// <summary>A widget with a collider.</summary>
    public UIWidget Area(string name, float x, float y, int width = 100, int height = 100, int depth = 0, GameObject? parent = null)
    {
        var widget = PentoTools.AddChild<UIWidget>(parent ?? Panel.GameObject);
        widget.Name = name;
        widget.width = width;
        widget.height = height;
        widget.depth = depth;
        widget.Transform.LocalPosition = new(x, y, 0);
        PentoTools.AddWidgetCollider(widget.GameObject);
        // The name has to be set before this call, since the listener reads it just once.
        Listen(widget.GameObject);
        return widget;
    }

    public UIEventListener Listen(GameObject go)
    {
        // The name is captured here, so an object that is renamed later still reports under its
        // old one.
        string name = go.Name;
        var listener = UIEventListener.Get(go);
        listener.onPress += (_, on) => Heard.Add(on ? $"{name} pressed" : $"{name} released");
        listener.onClick += _ => Heard.Add($"{name} clicked");
        listener.onDoubleClick += _ => Heard.Add($"{name} double clicked");
        listener.onDragStart += _ => Heard.Add($"{name} drag starts");
        // Movements are rounded to whole units, so that tests can compare texts without float
        // noise.
        listener.onDrag += (_, delta) => Heard.Add($"{name} dragged {delta.X:0} {delta.Y:0}");
        listener.onDragEnd += _ => Heard.Add($"{name} drag ends");
        listener.onDragOver += _ => Heard.Add($"{name} dragged over");
        listener.onDragOut += _ => Heard.Add($"{name} dragged out");
        listener.onDrop += (_, dropped) => Heard.Add($"{name} gets {dropped?.Name}");
        listener.onHover += (_, on) => Heard.Add(on ? $"{name} hovered" : $"{name} left");
        listener.onScroll += (_, delta) => Heard.Add($"{name} scrolled {delta:0.00}");
        listener.onTooltip += (_, on) => Heard.Add(on ? $"{name} explained" : $"{name} explained no more");
        listener.onSelect += (_, on) => Heard.Add(on ? $"{name} selected" : $"{name} deselected");
        listener.onKey += (_, key) => Heard.Add($"{name} key {key}");
        return listener;
    }

    /// <summary>A global function, for an owner that will dispose of it.</summary>
    public LuaFunction Function(string name)
    {
        var function = LuaScriptMgr.Instance.GetLuaFunction(name);
        // The extra reference belongs to the owner that is given the function and gives it up by
        // disposing.
        function.Retain();
        return function;
    }

    /// <summary>The events recorded since the last call, filtered by these suffixes.</summary>
    public string[] Take(params string[] endings)
    {
        // A filter matches anywhere in a note, so it can also match an object's name. Without
        // filters all notes are returned.
        string[] all = [.. Heard.Where(note => endings.Length == 0 || endings.Any(end => note.Contains(end)))];
        // Notes that the filter left out are dropped as well and do not turn up in a later call.
        Heard.Clear();
        return all;
    }

    /// <summary>
    /// The centre (0, 0) becomes (640, 360). Nothing is delivered yet, so several fingers can go
    /// down in the same frame.
    /// </summary>
    public void TouchDown(float x, float y, int finger = 0) => Window.TouchDown(x + 640, y + 360, finger);
    public void TouchMove(float x, float y, int finger = 0) => Window.TouchMove(x + 640, y + 360, finger);

    public void Tap(float x, float y)
    {
        TouchDown(x, y);
        // The frame between down and up lets the UI see the press before the release.
        Stage.Step();
        Window.TouchUp();
        Stage.Step();
    }

    public void MouseTo(float x, float y)
    {
        Window.MouseMove(x + 640, y + 360);
        Stage.Step();
    }

    /// <summary>
    /// The click lands where the mouse was last moved, so MouseTo comes first.
    /// </summary>
    public void Click()
    {
        Window.MouseDown();
        Stage.Step();
        Window.MouseUp();
        Stage.Step();
    }

    /// <summary>Exposes all classes to scripts.</summary>
    public void BindScripts()
    {
        // The flag is static and can still be set from an earlier Lua state, so it is cleared
        // before the current one is bound.
        LuaBinder.register_over = false;
        LuaBinder.BindFirst(LuaScriptMgr.Instance.GetL());
        LuaBinder.Bind(LuaScriptMgr.Instance.GetL());
        LuaBinder.RegisterAll();
    }

    /// <summary>
    /// The stage, and with it the window, belongs to the scripts' host, so this ends them all.
    /// </summary>
    public void Dispose() => Scripts.Dispose();
}
