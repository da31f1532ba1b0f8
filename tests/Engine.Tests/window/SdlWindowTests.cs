/*
 * Feeds a real SdlWindow with made-up SDL events and reads back what the engine reports as Input,
 * Screen and window state. Button, Motion and Key build native events and Push queues them; Tap,
 * Press, PressWithControl and Commit combine these into gestures. The input tests put an Engine
 * over the window, step it once, queue events and step again, because events become visible in a
 * step and may be spread over several. The keys table serves both to send a key and to recognise
 * it.
 */
using System.Numerics;
using System.Runtime.InteropServices;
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
    public void A_new_window_has_its_size_and_a_context_that_draws()
    {
        using var gl = GL.GetApi(window.GetGraphicsFunction);
        gl.ClearColor(1, 0.5f, 0, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
        Span<byte> pixel = stackalloc byte[4];
        // Read before Present, since the back buffer's content is undefined after a swap. The
        // green of 0.5 becomes 127.5 of 255, rounded to 128.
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
        Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 100, 40, button: 3));
        engine.Step();

        // SDL's button 3 is the right one, which the engine numbers 1.
        Assert.True(Input.GetMouseButtonDown(1));
        // SDL gives fingers as fractions from the top left: 0.5 × 320 = 160, and 0.25 × 240 = 60
        // from the top, which is 180 from the bottom. The system's finger 9 becomes touch 0.
        Assert.Equal(new Touch(0, TouchPhase.Began, new(160, 180), 1), Assert.Single(Input.Touches.ToArray()));
        Assert.Equal(Vector2.UnitY, Input.MouseWheel);

        Push(new SDL_Event { window = new() { type = SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED } });
        engine.Step();
        Assert.True(window.Closed);
    }

    [Fact]
    public void After_a_dialog_the_game_sees_neither_its_clicks_nor_anything_held()
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        engine.Step();
        Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 20, 40));
        engine.Step();
        Assert.True(Input.GetMouseButton(0));
        // The queue now holds the release of the held button, a whole click and a key. DropInput
        // has to discard them and also let go of the button that the engine saw pressed.
        Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 20, 40));
        Tap();
        Press("a", 0);
        window.DropInput();
        // Queued input may be handed out over several frames, so one clean frame would not prove
        // that it is gone.
        for (int frame = 0; frame < 3; frame++)
        {
            engine.Step();
            Assert.Equal((false, false, ""), (Input.AnyKey, Input.GetMouseButtonDown(0), Input.Typed));
            if (frame == 0) Assert.True(Input.WasCutOff);   // later, another program's window may take the focus
        }
        Assert.Equal(0, Input.TouchCount);
    }

    /// <summary>
    /// Bars divide frames, spaces the things read within one. Without a text field each click or
    /// key has its own frame. With one, characters and Backspace share a frame, while a click, an
    /// arrow, Escape, a key with Control or text from an IME stands alone. In "a b c back" the keys
    /// were typed as a, b, back, c; they are listed in the order of the keys table.
    /// </summary>
    [Theory]
    [InlineData(false, "tap tap tap", "tap|tap|tap")]
    [InlineData(false, "tap c b escape", "tap|c|b|escape")]
    [InlineData(true, "a b tap c", "a b|tap|c")]
    [InlineData(true, "a left left b c", "a|left|left|b c")]
    [InlineData(true, "a b back c escape", "a b c back|escape")]
    [InlineData(true, "ctrl+a ctrl+c b", "ctrl+a|ctrl+c|b")]
    [InlineData(true, "字 left", "字|left")]
    [InlineData(true, "a b keypad1 keypad2", "a b keypad1 keypad2")]
    public void Each_frame_reads_one_click_one_key_or_a_run_of_text(bool hasTextField, string steps, string frames)
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        engine.Step();
        Input.ImeEnabled = hasTextField;
        // The keys go out with Num Lock on, because without it keypad1 would arrive as End and not
        // be recognised below.
        foreach (string step in steps.Split(' '))
            if (step == "tap") Tap();
            else if (step == "字") Commit(step);
            else if (step.StartsWith("ctrl+")) PressWithControl(step[5..]);
            else Press(step, SDL_Keymod.SDL_KMOD_NUM);

        var seen = new List<string>();
        // Eight frames are more than any row fills, so input that comes late or twice shows up
        // too. Frames without input are left out of the list.
        for (int frame = 0; frame < 8; frame++)
        {
            engine.Step();
            // Control may go down and up within the frame, when GetKey alone could miss it.
            string control = Input.GetKey(KeyCode.LeftControl) || Input.GetKeyDown(KeyCode.LeftControl) ? "ctrl+" : "";
            var read = keys.Keys.Where(key => Input.GetKeyDown(keys[key].Code)).Select(key => control + key).ToList();
            // A tap counts if its press and its release are seen in the same frame.
            if (Input.GetMouseButtonDown(0) && Input.GetMouseButtonUp(0)) read.Add("tap");
            if (Input.Typed == "字") read.Add("字");
            if (read.Count > 0) seen.Add(string.Join(' ', read));
        }
        Assert.Equal(frames, string.Join('|', seen));
    }

    [Fact]
    public void Without_an_input_method_keys_type_what_the_layout_says()
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        engine.Step();
        // No text event is queued, so the capital A has to come from the key and its Shift
        // modifier.
        Push(Key(SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_Keycode.SDLK_A, SDL_Scancode.SDL_SCANCODE_A, SDL_Keymod.SDL_KMOD_LSHIFT));
        Push(Key(SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_Keycode.SDLK_BACKSPACE, SDL_Scancode.SDL_SCANCODE_BACKSPACE));
        Input.ImeEnabled = true; // after the keys
        engine.Step();
        Assert.Equal("A", Input.Typed);
        engine.Step();
        // Backspace counts as typed text, and comes one frame after the A.
        Assert.Equal("\b", Input.Typed);
    }

    [Theory]
    [InlineData(true, "12+")]
    [InlineData(false, "+")]
    public void The_keypad_types_digits_while_num_lock_is_on(bool numLock, string typed)
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        engine.Step();
        var modifiers = numLock ? SDL_Keymod.SDL_KMOD_NUM : 0;
        foreach (string key in (string[])["keypad1", "keypad2", "keypad+"]) Press(key, modifiers);
        string read = "";
        // With no text field each key takes a frame of its own, so three keys need at least three
        // frames.
        for (int frame = 0; frame < 4; frame++)
        {
            engine.Step();
            read += Input.Typed;
        }
        // Without Num Lock the two digit keys move and type nothing, but plus is typed either way.
        Assert.Equal(typed, read);
    }

    [Fact]
    public void Without_num_lock_the_keypad_moves_and_each_key_is_released_as_what_it_was_pressed()
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        engine.Step();
        var (_, key, scancode) = keys["keypad1"];
        Push(Key(SDL_EventType.SDL_EVENT_KEY_DOWN, key, scancode));
        engine.Step();
        Assert.True(Input.GetKey(KeyCode.End));
        // Num Lock has been turned on in between, so translating this release afresh would give
        // Keypad1 and leave End held for good.
        Push(Key(SDL_EventType.SDL_EVENT_KEY_UP, key, scancode, SDL_Keymod.SDL_KMOD_NUM));
        engine.Step();
        Assert.False(Input.AnyKey);
    }

    [Fact]
    public void Each_press_and_release_is_reported_where_it_happened_however_fast_the_mouse_moves_on()
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        engine.Step();
        // For 20 the events are at 20, 70, 80 and 120, for 200 at 200, 250, 260 and 300. The
        // second and fourth are plain moves, whose places must not be reported for the press or
        // release before them.
        foreach (int x in new[] { 20, 200 })
        {
            Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, x, 40));
            Push(Motion(x + 50, 40));
            Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, x + 60, 40));
            Push(Motion(x + 100, 40));
        }

        var seen = new List<string>();
        for (int frame = 0; frame < 5; frame++)
        {
            engine.Step();
            if (Input.GetMouseButtonDown(0)) seen.Add($"down at {Input.MousePosition.X}");
            if (Input.GetMouseButtonUp(0)) seen.Add($"up at {Input.MousePosition.X}");
        }

        Assert.Equal(["down at 20", "up at 80", "down at 200", "up at 260"], seen);
        // The last move is not lost either: 200 + 100.
        Assert.Equal(300, Input.MousePosition.X);
    }

    [Fact]
    public unsafe void A_window_takes_a_new_size_and_keeps_its_place_and_the_clipboard()
    {
        using var engine = new EbonEngine.Engine(window, new RecordingDevice(), () => 0);
        int x, y;
        // The window's GL context is current on this thread, which leads to the native handle.
        var native = SDL_GL_GetCurrentWindow();
        SDL_SetWindowPosition(native, 150, 120);
        // SDL may carry out a move later than it is asked for; this waits for it, so that the
        // place is settled before the size changes.
        SDL_SyncWindow(native);
        Screen.SetResolution(400, 300);
        // Place has the requested size at once, whereas Screen follows when the system has resized
        // the window; hence the polling, for about a minute at most.
        Assert.Equal((400, 300), (window.Place.Width, window.Place.Height));
        for (int i = 0; i < 12_000 && Screen.Width != 400; i++) { engine.Step(); Thread.Sleep(5); }
        Assert.Equal((400, 300), (Screen.Width, Screen.Height));
        SDL_SyncWindow(native);
        SDL_GetWindowPosition(native, &x, &y);
        Assert.Equal((150, 120), (x, y));
        Assert.True(Screen.Dpi > 0);
        // Impossible sizes are brought into range: the height of -1 becomes 1, and the width ends
        // above the former 400 but at no more than 16,384.
        Screen.SetResolution(100_000, -1);
        for (int i = 0; i < 12_000 && Screen.Height != 1; i++) { engine.Step(); Thread.Sleep(5); }
        Assert.InRange(Screen.Width, 401, 16_384);
        Input.Clipboard = "文字";
        Assert.Equal("文字", Input.Clipboard);
        QualitySettings.VsyncCount = 0;
        Assert.Equal(0, QualitySettings.VsyncCount);
    }

    /// <summary>
    /// The names that the test rows use, with the engine's code and SDL's two codes for the same
    /// key. The order matters: keys read in one frame are listed in it. The engine's code for a
    /// keypad digit holds while Num Lock is on.
    /// </summary>
    static readonly Dictionary<string, (KeyCode Code, SDL_Keycode Key, SDL_Scancode Scancode)> keys = new()
    {
        ["a"] = (KeyCode.A, SDL_Keycode.SDLK_A, SDL_Scancode.SDL_SCANCODE_A),
        ["b"] = (KeyCode.B, SDL_Keycode.SDLK_B, SDL_Scancode.SDL_SCANCODE_B),
        ["c"] = (KeyCode.C, SDL_Keycode.SDLK_C, SDL_Scancode.SDL_SCANCODE_C),
        ["back"] = (KeyCode.Backspace, SDL_Keycode.SDLK_BACKSPACE, SDL_Scancode.SDL_SCANCODE_BACKSPACE),
        ["keypad1"] = (KeyCode.Keypad1, SDL_Keycode.SDLK_KP_1, SDL_Scancode.SDL_SCANCODE_KP_1),
        ["keypad2"] = (KeyCode.Keypad2, SDL_Keycode.SDLK_KP_2, SDL_Scancode.SDL_SCANCODE_KP_2),
        ["keypad+"] = (KeyCode.KeypadPlus, SDL_Keycode.SDLK_KP_PLUS, SDL_Scancode.SDL_SCANCODE_KP_PLUS),
        ["left"] = (KeyCode.LeftArrow, SDL_Keycode.SDLK_LEFT, SDL_Scancode.SDL_SCANCODE_LEFT),
        ["escape"] = (KeyCode.Escape, SDL_Keycode.SDLK_ESCAPE, SDL_Scancode.SDL_SCANCODE_ESCAPE),
    };

    /// <summary>A quick click also moves the mouse a little.</summary>
    static void Tap()
    {
        Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 20, 40));
        Push(Motion(22, 41));
        Push(Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 22, 41));
    }

    /// <summary>An IME sends its text without keys. The native copy is never freed, since the event refers to it.</summary>
    static unsafe void Commit(string text) =>
        Push(new() { text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = (byte*)Marshal.StringToCoTaskMemUTF8(text) } });

    /// <summary>
    /// Pushed events do not change SDL's own keyboard state, so Control is sent as a key around the
    /// other one and also as that key's modifier.
    /// </summary>
    static void PressWithControl(string name)
    {
        Push(Key(SDL_EventType.SDL_EVENT_KEY_DOWN, SDL_Keycode.SDLK_LCTRL, SDL_Scancode.SDL_SCANCODE_LCTRL));
        Press(name, SDL_Keymod.SDL_KMOD_LCTRL);
        Push(Key(SDL_EventType.SDL_EVENT_KEY_UP, SDL_Keycode.SDLK_LCTRL, SDL_Scancode.SDL_SCANCODE_LCTRL));
    }

    /// <summary>
    /// The name must be in the keys table; an unknown one throws.
    /// </summary>
    static void Press(string name, SDL_Keymod modifiers)
    {
        var (_, key, scancode) = keys[name];
        Push(Key(SDL_EventType.SDL_EVENT_KEY_DOWN, key, scancode, modifiers));
        Push(Key(SDL_EventType.SDL_EVENT_KEY_UP, key, scancode, modifiers));
    }

    /// <summary>
    /// SDL copies the event into its queue, so a pointer to the parameter is enough. The assertion
    /// catches an event that was filtered out or did not fit.
    /// </summary>
    static unsafe void Push(SDL_Event e) => Assert.True(SDL_PushEvent(&e));

    /// <summary>
    /// Coordinates count from the window's top left, and SDL's button 1 is the left one.
    /// </summary>
    static SDL_Event Button(SDL_EventType type, int x, int y, byte button = 1) =>
        new() { button = new() { type = type, button = button, x = x, y = y } };

    static SDL_Event Motion(int x, int y) => new() { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION, x = x, y = y } };

    /// <summary>
    /// A press and a release differ in the type alone; the event's other fields, such as its down
    /// flag, keep their defaults.
    /// </summary>
    static SDL_Event Key(SDL_EventType type, SDL_Keycode key, SDL_Scancode scancode, SDL_Keymod mod = 0) =>
        new() { key = new() { type = type, scancode = scancode, key = key, mod = mod } };
}
