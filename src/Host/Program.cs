using System.Text.Json;
using Client.Core;
using EbonEngine;
using Host;

// The game in its window. The one argument is the folder of the game's package.
if (args is not [var package] || !Directory.Exists(package))
{
    Console.Error.WriteLine(args is [var missing] ? $"There is no game package at {missing}." : "Name the folder of a game package.");
    return 1;
}

HostSettings settings;
Folders folders;
try
{
    settings = HostSettings.Of(package);
    folders = Folders.ForProduct(settings.PackageName) with { Package = Path.GetFullPath(package) };
    Directory.CreateDirectory(folders.Writable);
}
catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine($"{(e is JsonException ? "host.json of the package cannot be read" : "There is no folder for the player's files")}: {e.Message}");
    return 1;
}

StartProfile.Use(folders.Cache);

// Ends after the engine has: a restart that was asked for begins here.
using var host = new HostActivity(settings, new SdlDesktop(settings.Title));
HostBridge.Activity = host;

return NativeProgram.Run(settings.Title, 1280, 720, () =>
{
    Application.Folders = folders;
    Application.RunInBackground = true;   // a player who looks at another window wants to stay in the game
    FirstScene.Build();
});
