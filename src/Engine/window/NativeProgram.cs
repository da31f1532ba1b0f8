using System.Diagnostics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>Runs a program in a native window: sets up the window, graphics, sound and signal handlers, then runs the frames.</summary>
public static class NativeProgram
{
    /// <summary>Milliseconds from a signal to a forced exit, since a modal dialog could block the shutdown for ever.</summary>
    const int ShutdownTimeout = 5000;

    /// <param name="begin">Sets the application's folders and builds the first scene.</param>
    /// <param name="place">Replaces the size.</param>
    /// <returns>The exit code.</returns>
    public static int Run(string title, int width, int height, Action begin, WindowPlace? place = null)
    {
        NativeHeap.KeepFreedMemory();
        SdlWindow window;
        try { window = new SdlWindow(title, width, height, place, atDisplayScale: true); }
        catch (PlatformNotSupportedException e)
        {
            Console.Error.WriteLine($"{title} needs a window. {e.Message}");
            return 1;
        }

        var time = Stopwatch.StartNew();
        double Clock() => time.Elapsed.TotalSeconds;
        double? asked = null;
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Quit); // the terminal was closed
        using var engine = new Engine(window, new OpenGlDevice(window.GetGraphicsFunction), Clock, SoundDevice.Open(Clock)) { Random = new() };
        begin();
        engine.Run();
        return 0;

        // The first signal starts a clean shutdown. Another one kills the process, but only after a second, because some senders
        // deliver a signal twice.
        void Quit(PosixSignalContext signal)
        {
            asked ??= Clock();
            signal.Cancel = Clock() - asked < 1;
            window.Closed = true;
            LimitShutdown();
        }
    }

    /// <summary>Ends the process after the timeout, whatever blocks it.</summary>
    // Not Environment.Exit: native exit handlers would wait for the display, which the blocked thread may have locked.
    internal static void LimitShutdown() => Task.Delay(ShutdownTimeout).ContinueWith(static _ => Process.GetCurrentProcess().Kill());
}
