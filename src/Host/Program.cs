using System.Diagnostics;
using System.Runtime.InteropServices;
using EbonEngine;
using Pictures;

SdlWindow window;
try { window = new SdlWindow("Ebon", 1280, 720); }
catch (PlatformNotSupportedException e)
{
    Console.Error.WriteLine($"The game needs a window. {e.Message}");
    return 1;
}

var time = Stopwatch.StartNew();
using var engine = new Engine(window, new OpenGlDevice(window, window.GetGraphicsFunction), () => time.Elapsed.TotalSeconds);
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);

Gallery.Scenes["lit"]();
engine.Run();
return 0;

// The first signal ends the game in its own way; a second one, the process.
void Quit(PosixSignalContext signal)
{
    signal.Cancel = !window.Closed;
    window.Closed = true;
}
