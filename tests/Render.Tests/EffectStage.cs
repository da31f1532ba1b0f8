using System.Numerics;
using Client.Core;
using Client.Render;
using Client.Script;
using Client.Start;
using EbonEngine;
using Pictures;

namespace Render.Tests;

/// <summary>
/// A main camera on real OpenGL in a small window that can be resized at once, with the effects' shaders. Logged errors
/// and borrowed textures that are never returned fail the test.
/// </summary>
sealed class EffectStage : IDisposable
{
    readonly SdlWindow context = new("Effects", 256, 256);
    readonly Engine engine;
    readonly List<string> errors = [];
    double seconds;
    bool hasLua;

    public HiddenWindow Window { get; }
    public Camera Camera { get; set; }
    public GameObject Host => Camera.GameObject;
    /// <summary>The log lines that are not errors.</summary>
    public List<string> Logged { get; } = [];
    public LimitedDevice Device { get; }

    /// <summary>The camera sees x from -1 to 1 and y from -0.5 to 0.5, at 64 pixels per unit, on black.</summary>
    /// <param name="without">Shaders whose names contain this are missing from the registry.</param>
    public EffectStage(string? without = null)
    {
        Window = new HiddenWindow(128, 64);
        Device = new LimitedDevice(new OpenGlDevice(context.GetGraphicsFunction));
        engine = new Engine(Window, Device, () => seconds);
        Log.Received += Keep;
        JLog.m_up_bug_log_level = false;
        JLog.alertWindow = (_, text, _) => errors.Add(text);   // the client's errors reach the engine's log as info
        EffectGallery.Prepare(name => without is null || !name.Contains(without));
        HDRHelper.lutTexture = EffectGallery.LookupTable(static color => color);
        ClientHooks.Bind();
        Camera = Props.AddFlatCamera(0.5f, Color.Black);
        Camera.Samples = 1;
        Logged.Clear();
    }

    public GameObject AddBox(Color color, float x, float y, float width, float height, float z = 0) =>
        Props.Add(Mesh.CreateQuad(), Props.Paint("Unlit", color), new(x, y, z), new(width, height, 1));

    /// <summary>Fills the view with red that rises to the right and green that rises upwards: a pixel's colour shows its original position.</summary>
    public GameObject AddGradient()
    {
        var gradient = Props.Draw(128, static (x, y) => new(x, y, 0));
        gradient.Wrap = WrapMode.Clamp;
        return Props.Add(Mesh.CreateQuad(), Props.Paint("Unlit", Color.White, gradient), Vector3.UnitZ, new(2, 1, 1));
    }

    /// <summary>Steps frames of 1/32 second and returns the last.</summary>
    public Frame Step(int frames = 1)
    {
        Run(frames);
        return Frame.Of(null);
    }

    public void Run(int frames)
    {
        for (; frames > 0; frames--)
        {
            seconds += 1 / 32.0;
            engine.Step();
        }
    }

    /// <summary>Runs Lua text with the client's classes and returns its first result.</summary>
    public object? Lua(string text)
    {
        if (!hasLua)
        {
            LuaScriptMgr.Instance.lua.OnError = errors.Add;
            LuaBinder.register_over = false;
            LuaBinder.BindFirst(LuaScriptMgr.Instance.GetL());
            LuaBinder.Bind(LuaScriptMgr.Instance.GetL());
            LuaBinder.RegisterAll();
            hasLua = true;
        }
        object? result = LuaScriptMgr.Instance.DoString(text)?.FirstOrDefault();
        Assert.Empty(errors);
        return result;
    }

    /// <summary>Takes the errors that have been logged so far.</summary>
    public string[] TakeErrors()
    {
        string[] taken = [.. errors];
        errors.Clear();
        return taken;
    }

    public void Dispose()
    {
        foreach (var camera in GameObject.FindAll<Camera>(includeInactive: true)) EngineObject.DestroyNow(camera.GameObject);
        int borrowed = RenderTexture.BorrowedCount;
        engine.Dispose();
        JLog.alertWindow = null;
        context.Dispose();
        if (hasLua) LuaScriptMgr.Instance.Destroy();
        Assert.Empty(errors);
        Assert.Equal(0, borrowed);
    }

    void Keep(string text, string trace, LogKind kind)
    {
        if (kind is LogKind.Error or LogKind.Exception) errors.Add($"{text}\n{trace}");
        else Logged.Add(text);
    }
}
