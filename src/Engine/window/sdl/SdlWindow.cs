using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace EbonEngine;

/// <summary>
/// A desktop window with an OpenGL 3.3 core context, which is current on the thread that opened it. The engine must be stepped on
/// that thread.
/// </summary>
public sealed unsafe partial class SdlWindow : Window
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    SDL_Sensor* accelerometer;
    bool soughtAccelerometer;
    int vsyncCount;
    Vector2 imeCursor;
    ulong imeSwitched;
    /// <summary>Where the window was before it filled the screen.</summary>
    WindowPlace? windowed;

    /// <summary>Throws <see cref="PlatformNotSupportedException"/> with the cause where no window can be opened.</summary>
    /// <param name="place">Replaces the size. By default the system chooses the position.</param>
    /// <param name="atDisplayScale">Multiplies the size by the display's scale where a point is a pixel, as on X11.</param>
    public SdlWindow(string title, int width, int height, WindowPlace? place = null, bool atDisplayScale = false)
    {
        if (place is not null) (width, height) = (place.Width, place.Height);
        // The program handles signals itself, and InputState does its own conversion between mouse and touch.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0"u8);
        // Wayland needs this folder, and its library prints errors if it is tried without one.
        if (OperatingSystem.IsLinux() && string.IsNullOrEmpty(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR")))
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "x11,kmsdrm"u8);
        KeepRunningOnDisplayErrors();
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) throw Failure("No screen");
        var display = SDL_GetPrimaryDisplay();
        if (place is null && atDisplayScale && SDL_GetDisplayContentScale(display) is > 1 and var scale)
        {
            // A tenth of a small desktop stays free.
            SDL_Rect desktop;
            if (SDL_GetDisplayUsableBounds(display, &desktop))
                scale = Math.Clamp(0.9f * Math.Min((float)desktop.w / width, (float)desktop.h / height), 1, scale);
            width = (int)(width * scale);
            height = (int)(height * scale);
        }

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);

        const SDL_WindowFlags Flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        var properties = SDL_CreateProperties();
        SDL_SetStringProperty(properties, SDL_PROP_WINDOW_CREATE_TITLE_STRING, title);
        SDL_SetNumberProperty(properties, SDL_PROP_WINDOW_CREATE_FLAGS_NUMBER, (long)Flags);
        SDL_SetNumberProperty(properties, SDL_PROP_WINDOW_CREATE_WIDTH_NUMBER, width);
        SDL_SetNumberProperty(properties, SDL_PROP_WINDOW_CREATE_HEIGHT_NUMBER, height);
        SDL_SetNumberProperty(properties, SDL_PROP_WINDOW_CREATE_X_NUMBER, place?.X ?? (long)SDL_WINDOWPOS_UNDEFINED);
        SDL_SetNumberProperty(properties, SDL_PROP_WINDOW_CREATE_Y_NUMBER, place?.Y ?? (long)SDL_WINDOWPOS_UNDEFINED);
        window = SDL_CreateWindowWithProperties(properties);
        SDL_DestroyProperties(properties);
        if (window is null) throw Failure("No window");
        FitIntoDisplay(width, height);
        if (place is { IsFullScreen: true }) FullScreen = true;
        context = SDL_GL_CreateContext(window);
        if (context is null) throw Failure("No OpenGL 3.3 context");
        VsyncCount = 1;
        ReadSize();
    }

    /// <summary>
    /// Xlib's own handler ends the process, for example when the graphics driver is missing. SDL reports such failures by itself.
    /// </summary>
    static void KeepRunningOnDisplayErrors()
    {
        if (!NativeLibrary.TryLoad("libX11.so.6", out nint library)) return;
        var setHandler = (delegate* unmanaged<delegate* unmanaged<nint, nint, int>, nint>)NativeLibrary.GetExport(library, "XSetErrorHandler");
        setHandler(&Ignore);
        var setEndHandler = (delegate* unmanaged<delegate* unmanaged<nint, int>, nint>)NativeLibrary.GetExport(library, "XSetIOErrorHandler");
        setEndHandler(&SaveGame);
    }

    [UnmanagedCallersOnly]
    static int Ignore(nint display, nint error) => 0;

    /// <summary>The X server has ended, as at a logout. Xlib ends the process when this returns.</summary>
    [UnmanagedCallersOnly]
    static int SaveGame(nint display)
    {
        if (!SDL_IsMainThread() || Engine.Current is not { } engine) return 0;
        NativeProgram.LimitShutdown();
        Log.Warning("The X server has ended, and so does the game");
        engine.Application.RaiseQuit();
        engine.Preferences.SaveOrLog();
        Log.Flush();
        return 0;
    }

    /// <summary>The address of an OpenGL function, 0 when the driver lacks it.</summary>
    public nint GetGraphicsFunction(string name) => SDL_GL_GetProcAddress(name);

    /// <summary>A hidden window shows nothing. It still waits, since a game may run at the pace of the screen.</summary>
    public override void Present()
    {
        const int RefreshMilliseconds = 16;
        if (Visible) SDL_GL_SwapWindow(window);
        else Thread.Sleep(RefreshMilliseconds);
    }

    public override int VsyncCount
    {
        get => vsyncCount;
        set { if (SDL_GL_SetSwapInterval(value)) vsyncCount = value; }
    }

    public override bool FullScreen
    {
        get => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set
        {
            if (value && !FullScreen) windowed = Place;
            SDL_SetWindowFullscreen(window, value);
            if (!value && FullScreen) SDL_SyncWindow(window); // otherwise a size that is set next is lost
        }
    }

    public override bool ScreenSleeps
    {
        get => SDL_ScreenSaverEnabled();
        set { if (value) SDL_EnableScreenSaver(); else SDL_DisableScreenSaver(); }
    }

    /// <summary>In full screen, the place to which the window will return. Waits for a change under way.</summary>
    public WindowPlace Place
    {
        get
        {
            SDL_SyncWindow(window);
            if (FullScreen && windowed is not null) return windowed with { IsFullScreen = true };
            int x, y, width, height;
            SDL_GetWindowPosition(window, &x, &y);
            SDL_GetWindowSize(window, &width, &height);
            return new(x, y, width, height, FullScreen);
        }
    }

    public override void Resize(int width, int height)
    {
        SDL_DisplayMode mode;
        if (!FullScreen) FitIntoDisplay((int)(width / PixelDensity), (int)(height / PixelDensity));
        else if (SDL_GetClosestFullscreenDisplayMode(SDL_GetDisplayForWindow(window), width, height, 0, true, &mode)) SDL_SetWindowFullscreenMode(window, &mode);
    }

    /// <summary>
    /// Sets the size in points. The window stays within the part of the display that panels leave free, because buttons at its edges
    /// would be out of reach.
    /// </summary>
    void FitIntoDisplay(int width, int height)
    {
        SDL_Rect free;
        int top = 0, left = 0, bottom = 0, right = 0, x, y;
        var display = SDL_GetDisplayForWindow(window);
        if (!SDL_GetDisplayUsableBounds(display, &free)) return;
        // Some window managers report the free part of another display only.
        if (free.w == 0 || free.h == 0) SDL_GetDisplayBounds(display, &free);
        SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right);
        SDL_GetWindowPosition(window, &x, &y);
        int roomX = free.w - left - right, roomY = free.h - top - bottom;
        width = Math.Clamp(width, 1, roomX);
        height = Math.Clamp(height, 1, roomY);
        SDL_SetWindowSize(window, width, height);
        int minX = free.x + left, minY = free.y + top;
        SDL_SetWindowPosition(window, Math.Clamp(x, minX, minX + roomX - width), Math.Clamp(y, minY, minY + roomY - height));
    }

    public override string Language
    {
        get
        {
            using var locales = SDL_GetPreferredLocales();
            if (locales is null || locales.Count == 0) return "";
            string? country = PtrToText(locales[0].country);
            return PtrToText(locales[0].language) + (country is null ? "" : "-" + country);
        }
    }

    static string? PtrToText(byte* text) => Marshal.PtrToStringUTF8((nint)text);

    public override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public override bool ImeEnabled
    {
        get => SDL_TextInputActive(window);
        set
        {
            if (value == ImeEnabled) return;
            if (value) SDL_StartTextInput(window); else SDL_StopTextInput(window);
            imeSwitched = SDL_GetTicksNS();
        }
    }

    /// <summary>Whether the IME was on when the event arrived, which can be some frames ago.</summary>
    bool HadIme(in SDL_KeyboardEvent key) => ImeEnabled != (key.timestamp < imeSwitched);

    public override Vector2 ImeCursor
    {
        get => imeCursor;
        set
        {
            imeCursor = value;
            var place = new SDL_Rect { x = (int)(value.X / PixelDensity), y = (int)((Height - value.Y) / PixelDensity), w = 1, h = 1 };
            SDL_SetTextInputArea(window, &place, 0);
        }
    }

    internal override void BeginText(bool secure)
    {
        if (!ImeEnabled) imeSwitched = SDL_GetTicksNS();
        var kind = secure ? SDL_TextInputType.SDL_TEXTINPUT_TYPE_TEXT_PASSWORD_HIDDEN : SDL_TextInputType.SDL_TEXTINPUT_TYPE_TEXT;
        var properties = SDL_CreateProperties();
        SDL_SetNumberProperty(properties, SDL_PROP_TEXTINPUT_TYPE_NUMBER, (long)kind);
        SDL_StartTextInputWithProperties(window, properties);
        SDL_DestroyProperties(properties);
    }

    public override bool HasSoftKeyboard => SDL_HasScreenKeyboardSupport();
    public override bool SoftKeyboardShown => SDL_ScreenKeyboardShown(window);

    public override Vector3 Acceleration
    {
        get
        {
            if (!soughtAccelerometer) SeekAccelerometer();
            // At rest SDL's vector points up, and that of scripts down.
            const float Earth = 9.80665f;
            float* values = stackalloc float[3];
            return accelerometer is not null && SDL_GetSensorData(accelerometer, values, 3)
                ? new Vector3(values[0], values[1], values[2]) / -Earth : default;
        }
    }

    /// <summary>Opened on first use, since most desktops have no sensor.</summary>
    void SeekAccelerometer()
    {
        soughtAccelerometer = true;
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_SENSOR)) return;
        using var sensors = SDL_GetSensors();
        for (int i = 0; i < sensors?.Count; i++)
            if (accelerometer is null && SDL_GetSensorTypeForID(sensors[i]) == SDL_SensorType.SDL_SENSOR_ACCEL)
                accelerometer = SDL_OpenSensor(sensors[i]);
    }

    float PixelDensity => SDL_GetWindowPixelDensity(window) is > 0 and var density ? density : 1;

    void ReadSize()
    {
        int width, height;
        if (SDL_GetWindowSizeInPixels(window, &width, &height)) SetSize(width, height);
        Dpi = 96 * SDL_GetWindowDisplayScale(window);
    }

    public override void Dispose()
    {
        Closed = true;
        if (context is not null) SDL_GL_DestroyContext(context);
        if (window is not null) SDL_DestroyWindow(window);
        if (accelerometer is not null) SDL_CloseSensor(accelerometer);
        if (motor is not null) SDL_CloseHaptic(motor);
        SDL_FlushEvents((uint)SDL_EventType.SDL_EVENT_FIRST, (uint)SDL_EventType.SDL_EVENT_LAST);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    PlatformNotSupportedException Failure(string what)
    {
        string cause = SDL_GetError() ?? "";
        Dispose();
        return new($"{what}: {cause}");
    }
}
