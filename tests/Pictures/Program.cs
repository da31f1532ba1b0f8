using EbonEngine;
using Pictures;

// Opens a demo scene. Further arguments are the names of the demos that ./play opens itself; they are only listed in the usage text.
if (args is [var name, ..] && Gallery.Scenes.TryGetValue(name, out var build)) return NativeProgram.Run(name, 1280, 720, build);

Console.Error.WriteLine($"Name a picture: {string.Join(", ", Gallery.Scenes.Keys.Concat(args.Skip(1)).Order())}.");
return 1;
