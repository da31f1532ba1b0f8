using System.Text.Json;
using Client.Platform;
using EbonEngine;
using Host;

// The game in its window. The one argument is the folder of the game's package.
if (args is not [var package] || !Directory.Exists(package))
{
    Console.Error.WriteLine(args is [var missing] ? $"There is no game package at {missing}." : "Name the folder of a game package.");
    return 1;
}

HostSettings settings;
try
{
    settings = HostSettings.Of(package);
}
catch (JsonException e)
{
    Console.Error.WriteLine($"host.json of the package cannot be read: {e.Message}");
    return 1;
}

// Ends after the engine has: a restart that was asked for begins here.
using var host = new HostActivity(settings, new SdlDesktop());
HostBridge.Activity = host;

return NativeProgram.Run("Ebon", 1280, 720, () =>
{
    Application.Folders = Folders.ForProduct(settings.PackageName) with { Package = Path.GetFullPath(package) };
    Directory.CreateDirectory(Application.Folders.Writable);
    Application.RunInBackground = true;   // a player who looks at another window wants to stay in the game
    FirstScene.Build();
});
