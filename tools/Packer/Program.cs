using Client.Core;
using EbonEngine;
using Packer;
using Travix;

string tool = string.Join(' ', new[] { typeof(Package), typeof(Engine), typeof(GameLayers), typeof(ScriptArchive) }.Select(type => type.Module.ModuleVersionId));

if (args.Length != 2)
{
    Console.Error.WriteLine("Makes a game package from its sources.\nUsage: packer SOURCES OUTPUT");
    return 2;
}
try
{
    new Package(new Workshop(args[0], args[1], tool)).Make(Console.WriteLine);
    return 0;
}
catch (Exception e) when (e is SourceError or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
