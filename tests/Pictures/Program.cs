using System.Diagnostics;
using EbonEngine;
using Pictures;

string name = args.Length > 0 ? args[0] : "lit";
if (!Gallery.Scenes.TryGetValue(name, out var build))
{
    Console.Error.WriteLine($"There is no picture called {name}. There are: {string.Join(", ", Gallery.Scenes.Keys)}.");
    return 1;
}

var window = new SdlWindow($"Picture: {name}", 1280, 720);
var watch = Stopwatch.StartNew();
using var engine = new Engine(window, new OpenGlDevice(window, window.GetGraphicsFunction), () => watch.Elapsed.TotalSeconds);
build();
engine.Run();
return 0;
