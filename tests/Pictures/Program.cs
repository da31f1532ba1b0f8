using EbonEngine;
using Pictures;

// Opens one of the small scenes. Further arguments name the pictures that ./play opens itself, for the list.
if (args is [var name, ..] && Gallery.Scenes.TryGetValue(name, out var build)) return NativeProgram.Run(name, 1280, 720, build);

Console.Error.WriteLine($"Name a picture: {string.Join(", ", Gallery.Scenes.Keys.Concat(args.Skip(1)).Order())}.");
return 1;
