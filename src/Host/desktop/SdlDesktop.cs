/*
 * Shows dialogs, links, notifications and busy text through SDL and the notify-send program; when
 * one of these cannot be shown or opened, the failure is logged. Asking blocks until the user
 * answers, while picking a picture returns at once and delivers its result later through a native
 * callback. Restarting takes two steps: the command line and window place are captured while the
 * window is open, and the returned action arranges for the process to be replaced when it exits.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;
using EbonEngine;
using SDL;
using static SDL.SDL3;

namespace Host;

/// <summary>Implements <see cref="IDesktop"/> with the window system's dialogs, the browser and desktop notifications.</summary>
public sealed unsafe class SdlDesktop(string windowTitle) : IDesktop
{
    /// <summary>
    /// The first window SDL lists, or null if there is none; a dialog then has no parent window.
    /// </summary>
    static SDL_Window* Window
    {
        get { using var windows = SDL_GetWindows(); return windows is { Count: > 0 } ? windows[0] : null; }
    }

    public int Ask(string title, string text, params string[] buttons)
    {
        var texts = new List<nint>();
        // Keeps each native string in the list, since SDL reads them all while the box is shown;
        // they are freed together afterwards.
        byte* Utf8(string value)
        {
            texts.Add(Marshal.StringToCoTaskMemUTF8(value));
            return (byte*)texts[^1];
        }

        int last = buttons.Length - 1;
        var options = stackalloc SDL_MessageBoxButtonData[buttons.Length];
        for (int i = 0; i < buttons.Length; i++)
        {
            SDL_MessageBoxButtonFlags keys = 0;
            if (i == 0) keys |= SDL_MessageBoxButtonFlags.SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT;
            // A single button gets both flags, so Return and Escape both choose it.
            if (i == last) keys |= SDL_MessageBoxButtonFlags.SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT;
            options[i] = new() { buttonID = i, text = Utf8(buttons[i]), flags = keys };
        }
        var question = new SDL_MessageBoxData
        {
            flags = SDL_MessageBoxFlags.SDL_MESSAGEBOX_BUTTONS_LEFT_TO_RIGHT,
            window = Window, title = Utf8(title), message = Utf8(text), numbuttons = buttons.Length, buttons = options,
        };
        // Stays at the last button if the box cannot be shown. SDL sets -1 when it is closed
        // without a choice, which is mapped to the last button too.
        int chosen = last;
        if (!SDL_ShowMessageBox(&question, &chosen)) Log.Warning($"could not show the dialog \"{text}\": {SDL_GetError()}");
        texts.ForEach(Marshal.FreeCoTaskMem);
        (Engine.Current.Window as SdlWindow)?.DropInput();
        return chosen < 0 ? last : chosen;
    }

    // Static, because SDL reads the filter after the call has returned.
    static readonly SDL_DialogFileFilter* pictures = MakeFilter();

    static SDL_DialogFileFilter* MakeFilter()
    {
        var filter = (SDL_DialogFileFilter*)NativeMemory.Alloc((nuint)sizeof(SDL_DialogFileFilter));
        filter->name = (byte*)Marshal.StringToCoTaskMemUTF8("JPEG, PNG");
        filter->pattern = (byte*)Marshal.StringToCoTaskMemUTF8("jpg;jpeg;png");
        return filter;
    }

    /// <summary>
    /// The handle keeps the delegate alive while only native code refers to it; OnPicked frees it.
    /// </summary>
    public void PickPicture(Action<string?> picked) =>
        SDL_ShowOpenFileDialog(&OnPicked, GCHandle.ToIntPtr(GCHandle.Alloc(picked)), Window, pictures, 1, (byte*)null, false);

    /// <summary>
    /// SDL passes a null list on failure and a list starting with null on cancel; both reach the
    /// callback as null.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnPicked(nint picked, byte** files, int filter)
    {
        var handle = GCHandle.FromIntPtr(picked);
        var send = (Action<string?>)handle.Target!;
        handle.Free();
        if (files is null) Log.Warning($"the image picker failed: {SDL_GetError()}");
        string? file = files is null ? null : Marshal.PtrToStringUTF8((nint)(*files));
        // Some dialog programs answer a cancel with an empty name.
        send(file is "" ? null : file);
    }

    public void OpenLink(Uri address)
    {
        if (!SDL_OpenURL(address.AbsoluteUri)) Log.Warning($"no browser could be opened: {SDL_GetError()}");
    }

    public void Notify(string title, string text)
    {
        // The "--" ends the options, so a title that starts with a dash is still taken as text.
        try { using var _ = Process.Start("notify-send", ["--", title, text]); }
        // The program is missing, or the working directory, in which it is looked for first.
        catch (Exception e) when (e is System.ComponentModel.Win32Exception or IOException) { Log.Info($"{title}: {text}"); }
    }

    public void ShowBusy(string? text)
    {
        SDL_SetWindowTitle(Window, text is null ? windowTitle : $"{windowTitle} - {text}");
    }

    /// <summary>The new program takes over this process, so that a terminal or launcher still controls it.</summary>
    public Action PrepareRestart()
    {
        string program = Environment.ProcessPath!;
        string[] command = Environment.GetCommandLineArgs();
        // When run through "dotnet", the first argument is the assembly and must be passed on.
        bool direct = Path.GetFileNameWithoutExtension(program) != "dotnet";
        // Read now, because the window is gone by the time the action runs.
        string place = JsonSerializer.Serialize((Engine.Current.Window as SdlWindow)?.Place);
        string package = command[1];
        // Run through "dotnet", this gives dotnet, the assembly, the package and the place; run
        // directly, the program, the package and the place. The final null ends the list for
        // execv.
        string?[] arguments = [program, .. direct ? [] : command[..1], package, place, null];
        // Only registers the handler. A successful execv never returns, so it has to wait until
        // the process is exiting.
        return () => AppDomain.CurrentDomain.ProcessExit += (_, _) => execv(program, arguments);
    }

    [DllImport("libc")] static extern int execv(string program, string?[] arguments);
}
