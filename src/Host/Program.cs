using System.Text.Json;
using Client.Core;
using EbonEngine;
using Host;

// Runs the game in a window. The argument is the folder of the game package. A game that restarts itself adds the place of its window.
WindowPlace? place = null;
if (args is not [var package, .. var more] || !Directory.Exists(package) || !ReadPlace(more))
{
    Console.Error.WriteLine(args is [var missing, ..] && !Directory.Exists(missing) ? $"There is no game package at {missing}." : "Name the folder of a game package.");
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

if (FolderLock.Take(folders.Writable) is not { } folderLock)
{
    Console.Error.WriteLine($"{settings.Title} is already running. A second player needs another folder for files: set XDG_DATA_HOME.");
    return 1;
}

StartProfile.Use(folders.Cache);

// Disposed after the engine has shut down; a requested restart happens then.
using var host = new HostActivity(settings, new SdlDesktop(settings.Title));
HostBridge.Activity = host;

int code = NativeProgram.Run(settings.Title, 1280, 720, () =>
{
    Application.Folders = folders;
    Application.RunInBackground = true;   // stay connected while another window has the focus
    FirstScene.Build();
}, place);
CookieManager.OnDestroy(); // scripts may have saved settings while their objects were destroyed
folderLock.Dispose(); // before a restarted game wants it
return code;

bool ReadPlace(string[] arguments)
{
    if (arguments is []) return true;
    try { place = JsonSerializer.Deserialize<WindowPlace>(arguments[0]); }
    catch (JsonException) { return false; }
    return arguments.Length == 1;
}
