using System.Diagnostics;
using System.Runtime.InteropServices;

namespace EbonEngine;

/// <summary>A program with a native window, from before its first frame to its end: window, picture, sound, signals.</summary>
public static class NativeProgram
{
    /// <param name="begin">Sets the application's folders and builds the first scene.</param>
    /// <returns>The exit code.</returns>
    public static int Run(string title, int width, int height, Action begin)
    {
        SdlWindow window;
        try { window = new SdlWindow(title, width, height); }
        catch (PlatformNotSupportedException e)
        {
            Console.Error.WriteLine($"{title} needs a window. {e.Message}");
            return 1;
        }

        var time = Stopwatch.StartNew();
        double Clock() => time.Elapsed.TotalSeconds;
        using var engine = new Engine(window, new OpenGlDevice(window.GetGraphicsFunction), Clock, SoundDevice.Open(Clock));
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
        begin();
        engine.Run();
        return 0;

        // The first signal ends the program in its own way; a second one, the process.
        void Quit(PosixSignalContext signal)
        {
            signal.Cancel = !window.Closed;
            window.Closed = true;
        }
    }
}
