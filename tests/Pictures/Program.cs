using EbonEngine;
using Pictures;

// Opens one of the small scenes.
if (args is [var name] && Gallery.Scenes.TryGetValue(name, out var build)) return NativeProgram.Run(name, 1280, 720, build);

Console.Error.WriteLine($"Name a picture: {string.Join(", ", Gallery.Scenes.Keys)}.");
return 1;
