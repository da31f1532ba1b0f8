using SDL;
using static SDL.SDL3;

namespace EbonEngine;

/// <summary>
/// A window of the desktop with an OpenGL 3.3 core context, which is current on the thread that opened it. That thread
/// must also be the one that steps the engine.
/// </summary>
public sealed unsafe class SdlWindow : Window
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    int vsyncCount;

    /// <summary>Throws <see cref="PlatformNotSupportedException"/> with the cause where no window can be opened.</summary>
    public SdlWindow(string title, int width, int height)
    {
        // The runtime and its host end the process in their own way on an interrupt; the library would swallow it.
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO)) throw Failure("No screen");

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_STENCIL_SIZE, 8);

        const SDL_WindowFlags Flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        window = SDL_CreateWindow(title, width, height, Flags);
        if (window is null) throw Failure("No window");
        context = SDL_GL_CreateContext(window);
        if (context is null) throw Failure("No OpenGL 3.3 context");
        VsyncCount = 1;
        ReadSize();
    }

    /// <summary>The address of an OpenGL function, 0 when the driver lacks it.</summary>
    public nint GetGraphicsFunction(string name) => SDL_GL_GetProcAddress(name);

    public override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    public override int VsyncCount
    {
        get => vsyncCount;
        set { if (SDL_GL_SetSwapInterval(value)) vsyncCount = value; }
    }

    internal override void ReadEvents(InputState input)
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            switch ((SDL_EventType)e.type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                    Closed = true;
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED:
                    ReadSize();
                    break;
            }
        }
    }

    void ReadSize()
    {
        int width, height;
        if (SDL_GetWindowSizeInPixels(window, &width, &height)) (Width, Height) = (width, height);
        Dpi = 96 * SDL_GetWindowDisplayScale(window);
    }

    public override void Present() => SDL_GL_SwapWindow(window);

    public override void Dispose()
    {
        Closed = true;
        if (context is not null) SDL_GL_DestroyContext(context);
        if (window is not null) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }

    PlatformNotSupportedException Failure(string what)
    {
        string cause = SDL_GetError() ?? "";
        Dispose();
        return new($"{what}: {cause}");
    }
}
