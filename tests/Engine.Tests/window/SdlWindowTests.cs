using System.Numerics;
using EbonEngine;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Engine.Tests;

public sealed class SdlWindowTests : IDisposable
{
    readonly SdlWindow window = new("Test", 320, 240);
    public void Dispose() => window.Dispose();

    [Fact]
    public void A_window_shows_what_its_context_draws()
    {
        using var gl = GL.GetApi(window.GetGraphicsFunction);
        gl.ClearColor(1, 0.5f, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        Span<byte> pixel = stackalloc byte[4];
        gl.ReadPixels(160, 120, 1, 1, PixelFormat.Rgba, PixelType.UnsignedByte, pixel);
        window.Present();

        Assert.Equal((320, 240), (window.Width, window.Height));
        Assert.Equal([255, 128, 0, 255], pixel.ToArray());
        Assert.False(window.Closed);
    }

    [Fact]
    public void The_systems_events_arrive_as_the_engines_input()
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        engine.Step();
        Push(new SDL_Event { wheel = new() { type = SDL_EventType.SDL_EVENT_MOUSE_WHEEL, y = 1 } });
        Push(new SDL_Event { tfinger = new() { type = SDL_EventType.SDL_EVENT_FINGER_DOWN, fingerID = (SDL_FingerID)9, x = 0.5f, y = 0.25f } });
        Push(Key(SDL_Scancode.SDL_SCANCODE_ESCAPE, SDL_Keycode.SDLK_ESCAPE));
        Push(Key(SDL_Scancode.SDL_SCANCODE_LEFT, SDL_Keycode.SDLK_LEFT));
        Push(Key(SDL_Scancode.SDL_SCANCODE_A, SDL_Keycode.SDLK_A, SDL_Keymod.SDL_KMOD_LSHIFT));
        Push(Key(SDL_Scancode.SDL_SCANCODE_BACKSPACE, SDL_Keycode.SDLK_BACKSPACE));
        Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 40, button: 3));
        engine.Step();

        Assert.True(Input.GetMouseButtonDown(1));
        Assert.Equal(new Touch(0, TouchPhase.Began, new(160, 180), 1), Assert.Single(Input.Touches.ToArray()));
        Assert.Equal(Vector2.UnitY, Input.MouseWheel);
        Assert.True(Input.GetKeyDown((KeyCode)27) && Input.GetKeyDown(KeyCode.LeftArrow) && Input.GetKeyDown(KeyCode.A));
        Assert.Equal("A\b", Input.Typed);

        Push(new SDL_Event { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED } });
        engine.Step();
        Assert.True(window.Closed);

        static SDL_Event Key(SDL_Scancode scancode, SDL_Keycode key, SDL_Keymod mod = 0) =>
            new() { key = new() { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = scancode, key = key, mod = mod, down = true } };
    }

    [Fact]
    public void Each_press_and_release_is_reported_where_it_happened_however_fast_the_mouse_moves_on()
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        engine.Step();
        foreach (int x in new[] { 20, 200 })
        {
            Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, x, 40));
            Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, x, 40));
            Push(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = x + 100, y = 40 } });
        }

        var seen = new List<string>();
        for (int frame = 0; frame < 5; frame++)
        {
            engine.Step();
            if (Input.GetMouseButtonDown(0)) seen.Add($"down at {Input.MousePosition.X}");
            if (Input.GetMouseButtonUp(0)) seen.Add($"up at {Input.MousePosition.X}");
        }

        Assert.Equal(["down at 20", "up at 20", "down at 200", "up at 200"], seen);
        Assert.Equal(300, Input.MousePosition.X);
    }

    [Fact]
    public void A_window_takes_a_new_size_and_keeps_the_clipboard()
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        Screen.SetResolution(400, 300);
        for (int i = 0; i < 100 && Screen.Width != 400; i++) { engine.Step(); Thread.Sleep(5); }
        Assert.Equal((400, 300), (Screen.Width, Screen.Height));
        Assert.True(Screen.Dpi > 0);
        Screen.SetResolution(100_000, -1);
        for (int i = 0; i < 100 && Screen.Height != 1; i++) { engine.Step(); Thread.Sleep(5); }
        Assert.InRange(Screen.Width, 401, 16_384);
        Input.Clipboard = "文字";
        Assert.Equal("文字", Input.Clipboard);
        QualitySettings.VsyncCount = 0;
        Assert.Equal(0, QualitySettings.VsyncCount);
    }

    static unsafe void Push(SDL_Event e) => Assert.True(SDL_PushEvent(&e));

    static SDL_Event Button(SDL_EventType type, int x, int y, byte button = 1) =>
        new() { button = new() { type = type, button = button, x = x, y = y } };
}
