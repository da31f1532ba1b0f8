/*
 * Checks what YDevice tells the game about language, folders, memory, clipboard and screen. The
 * Scripts fixture supplies a simulated host, whose files, window and answers a test sets before it
 * queries the device, and a log that shows what was reported. xUnit creates a new instance for
 * each test, so saved languages and logs start afresh.
 */
using Client.Platform;
using EbonEngine;

namespace Platform.Tests;

public sealed class DeviceTests : IDisposable
{
    readonly Scripts scripts = new();
    readonly YDevice device = new();

    public void Dispose() => scripts.Dispose();

    [Fact]
    public void The_language_is_the_saved_or_system_language_mapped_to_the_game_code()
    {
        scripts.Host.Put("misc/loading.lua", "LanguageMapTable = {English = 'en', French = 'fr'}");
        scripts.Host.Stage.Window.Language = "en-GB";
        Assert.Equal("en", device.getLocalLanguage());
        scripts.Host.Stage.Window.Language = "de";
        // German is not in the map, so the language name itself is returned.
        Assert.Equal("German", device.getLocalLanguage());
        device.saveLanguage("French");
        // The saved language wins over the window's, which is still German, and goes through the
        // map as well.
        Assert.Equal("fr", device.getLocalLanguage());
        device.saveLanguage("xx");
        Assert.Equal("xx", device.getLocalLanguage());
        // Four queries leave a single log line.
        Assert.Single(scripts.Log, line => line.StartsWith("Get Local Language :"));
    }

    [Fact]
    public void Without_a_language_map_the_language_name_is_used()
    {
        scripts.Host.Stage.Window.Language = "zh-CN";
        Assert.Equal("ChineseSimplified", device.getLocalLanguage());
        // The second query repeats the result without logging the failed read again.
        Assert.Equal("ChineseSimplified", device.getLocalLanguage());
        Assert.Single(scripts.Log, "[KeyPath] Read loading.lua error, reloading from streamingassets");
    }

    [Fact]
    public void Folders_are_made_in_the_writable_folder_only()
    {
        Assert.True(device.CreateDictionary("a/b/file.txt"));
        Assert.True(Directory.Exists(device.getWriteablePath("a/b")));
        File.WriteAllText(device.getWriteablePath("a/file"), "");
        // Fails because a/file is a plain file, so no folder can be made at that path.
        Assert.False(device.CreateDictionary("a/file/below.txt"));
        // Covers both outcomes: the call must return false and the folder outside must not exist.
        Assert.False(device.CreateDictionary("../outside/file.txt") || Directory.Exists(device.getWriteablePath("../outside")));
        Assert.Equal(2, scripts.Log.Count(line => line.StartsWith("CreateDirectory error   file[") && line.Contains("]    error[")));
    }

    [Fact]
    public void Device_queries_return_the_values_of_the_host()
    {
        scripts.Host.Activity.Answer("getNativeHeapAllocateSize", () => (long)(99.9 * 1024 * 1024));
        // The size is cut to whole megabytes: 99.9 gives 99, where rounding would give 100.
        Assert.Equal(99, device.GetUsedMemory());
        Assert.Equal(("android", 3, "local"), (device.GetPlatForm(), (int)device.getTargetPlatform(), device.getChannelId()));
        device.CopyToClipBoard("text");
        Assert.Equal("text", device.GetTextFormClipBoard());
        Assert.Equal(new(1280, 720), device.getScreenSize());
    }
}
