using System.Diagnostics;
using System.Runtime.InteropServices;
using EbonEngine;
using Pictures;

// Until the client boots, a picture of the gallery is all there is to see.
string picture = args is ["--picture", var wanted] ? wanted : "lit";
if (!Gallery.Scenes.TryGetValue(picture, out var build))
{
    Console.Error.WriteLine($"There is no picture called {picture}. There are: {string.Join(", ", Gallery.Scenes.Keys)}.");
    return 1;
}

SdlWindow window;
try { window = new SdlWindow("Ebon", 1280, 720); }
catch (PlatformNotSupportedException e)
{
    Console.Error.WriteLine($"The game needs a window. {e.Message}");
    return 1;
}

var time = Stopwatch.StartNew();
double Clock() => time.Elapsed.TotalSeconds;
using var engine = new Engine(window, new OpenGlDevice(window.GetGraphicsFunction), Clock, SoundDevice.Open(Clock));
using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);

build();
engine.Run();
return 0;

// The first signal ends the game in its own way; a second one, the process.
void Quit(PosixSignalContext signal)
{
    signal.Cancel = !window.Closed;
    window.Closed = true;
}
