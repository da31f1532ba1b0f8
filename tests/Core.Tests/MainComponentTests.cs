/*
 * Exercises the main component yClientProxy on a temporary Installation, whose Package and
 * Writable folders and LogLines the tests inspect. One test feeds engine log entries to HandleLog,
 * one clones the component's object, and one runs the bundle copying and then searches both
 * folders. Dispose removes the client first and then the Lua manager, if there is one.
 */
using Client.Core;
using Client.Script;
using Client.Start;
using EbonEngine;

namespace Core.Tests;

public sealed class MainComponentTests : IDisposable
{
    readonly Installation client = new();

    public void Dispose()
    {
        client.Dispose();
        LuaScriptMgr.GetInstance(0)?.Destroy();
    }

    [Fact]
    public void Only_engine_errors_are_forwarded_to_the_log_with_their_stack_traces()
    {
        var main = new GameObject("main").Add<yClientProxy>();
        // Earlier lines may already be in the log, so only those added from here on are compared.
        int before = client.LogLines.Length;
        main.HandleLog("loaded", "trace", LogKind.Info);
        main.HandleLog("slow", "trace", LogKind.Warning);
        // An error with an empty message is dropped, although its kind would be forwarded.
        main.HandleLog("", "trace", LogKind.Error);
        // The braces must arrive unchanged, so the message may not be used as a format string.
        main.HandleLog("a {0} is missing", "at Load()", LogKind.Exception);
        main.HandleLog("no sound", "at Play()", LogKind.Error);
        Assert.Equal(["type: Exception\nmessage: a {0} is missing\ntrace: at Load()", "type: Error\nmessage: no sound\ntrace: at Play()"],
            client.LogLines[before..]);
    }

    [Fact]
    public void A_clone_of_the_main_cameras_object_does_not_start_the_game_again()
    {
        var main = new GameObject("main").Add<yClientProxy>();
        main.GameObject.Clone();
        Assert.Same(main, yClientProxy.instance);
    }

    [Fact]
    public void Desktop_bundles_are_copied_to_the_platform_folder()
    {
        Installation.Put(client.Package, "assetbundle/windows/gui/Font/bold.ebon3d", "bold");
        Installation.Put(client.Package, "assetbundle/windows/gui/Font/thin/thin.ebon3d", "thin");
        Installation.Put(client.Package, "assetbundle/windows/gui/Font/.svn/entries", "");
        yClientProxy.HandleReadMobileResource();

        foreach (string folder in (string[])[client.Package, client.Writable])
        {
            List<string> files = [];
            yClientProxy.FindFilesAllDictory(folder + "/assetbundle/android", files);
            // The order counts too: files of a subfolder come before the folder's own. The .svn
            // entry is absent.
            Assert.Equal(["gui/Font/thin/thin.ebon3d", "gui/Font/bold.ebon3d"],
                files.Select(file => Path.GetRelativePath(folder + "/assetbundle/android", file)));
            Assert.Equal(["thin", "bold"], files.Select(File.ReadAllText));
        }
        Assert.Equal(2, client.LogLines.Count(static line => line.EndsWith("failed,  File Exist ? ")));
    }
}
