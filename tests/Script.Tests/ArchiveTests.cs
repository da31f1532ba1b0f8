/*
 * Follows script archives from disk or memory into the Lua loader: which ones are read, which are
 * refused and whose script wins. Pack collects packaged archives, and Start writes their list and
 * the key before initialising the loader, so Pack has to come first. Download then adds a file
 * together with its record, ReloadPak reads the archives again, and Run executes a script from
 * them. Paths, key, login mode and log subscription are static state that Dispose puts back.
 */
using System.Text;
using Client.Core;
using Client.Res;
using Client.Script;
using Client.Toolbox;
using EbonEngine;
using Travix;

namespace Script.Tests;

public sealed class ArchiveTests : IDisposable
{
    /// <summary>
    /// Archives are written with the key made from this text, and Start puts the same text in
    /// key.txt for the loader to read.
    /// </summary>
    const string Seed = "seed\n";

    readonly TestHost host = new();
    readonly List<string> log = [];
    readonly Dictionary<string, ResService.ResInfo> packed = [];
    readonly LuaLoader loader = LuaLoader.Instance;

    public ArchiveTests()
    {
        Util.Initpath();
        Log.Received += Keep;
    }

    public void Dispose()
    {
        Log.Received -= Keep;
        // There may be no script manager, since some tests never run a script.
        LuaScriptMgr.GetInstance(0)?.Destroy();
        LuaLoader.DestroyInstance();
        LuaScriptMgr.LuaPath = null;
        LuaScriptMgr.LuaGetBuf = null;
        ResService.Instance.CloseAllDB();
        ResService.DestroyInstance();
        LuaLoader.ENCRYPT_SEED = ScriptArchive.DefaultKey;
        Util.lua_key_path = "";
        ClientInfo.LoginMode = 0;
        host.Dispose();
    }

    void Keep(string text, string trace, LogKind kind) => log.Add(text);

    /// <summary>
    /// Takes names and texts in turn, so their number must be even; a name left without a text
    /// would fail on pair[1].
    /// </summary>
    static byte[] Archive(params string[] namesAndTexts) => ScriptArchive.Write(
        namesAndTexts.Chunk(2).Select(pair => ("lua_source/" + pair[0], Encoding.UTF8.GetBytes(pair[1]))), ScriptArchive.KeyOf(Seed));

    /// <summary>
    /// Only writes the file and records nothing, so used alone it leaves an archive the resource
    /// service does not know.
    /// </summary>
    static void Put(string folder, string name, byte[] content)
    {
        string file = Path.Combine(folder, "scriptspak/android", name);
        // The name may hold a folder, as in "more/c.pak", so the folder is taken from the full
        // path.
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, content);
    }

    /// <summary>
    /// The entry at version 1 takes effect only when Start writes the collected list to
    /// local_res.json.
    /// </summary>
    void Pack(string name, params string[] files)
    {
        Put(Application.Folders.Package, name, Archive(files));
        packed["/scriptspak/android/" + name] = new() { version = 1 };
    }

    /// <summary>
    /// Records the file at version 2, above the packaged 1. Passing another md5 makes the record
    /// disagree with the content.
    /// </summary>
    static void Download(string name, byte[] archive, string? md5 = null)
    {
        Put(Application.Folders.Writable, name, archive);
        ResService.Instance.UpdateRes("/scriptspak/android/" + name, 2, md5 ?? Util.MD5Buffer(archive));
    }

    void Start()
    {
        host.Put("key.txt", Seed);
        Util.lua_key_path = "key.txt";
        host.Put("pack/rawpack/local_res.json", JsonHelper.ToJson(packed));
        ResService.Instance.Reset();
        loader.Init();
        // Init alone makes no script available; the archives are exported and loaded after it.
        Assert.False(loader.IsFileExist("lua_source/main.lua"));
        loader.ExportLuaPak("");
    }

    static object? Run(string name) => LuaScriptMgr.Instance.DoFile(name)?[0];

    [Fact]
    public void Scripts_load_from_the_package_and_from_recorded_downloads()
    {
        Pack("a.pak", "main.lua", "return require('ui.bag')", "ui/bag.lua", "return 'packed'");
        Pack("b.pak", "b.lua", "return 'b'");
        Start();
        Assert.True(loader.ReloadPak());
        Assert.Equal("packed", Run("main.lua"));

        Download("b.pak", Archive("b.lua", "return 'b2'"));
        Download("more/c.pak", Archive("ui/bag.lua", "return 'downloaded'"));
        // This archive is recorded like the others, yet its main.lua must not replace the packaged
        // one. The next archive is on disk without a record and must be ignored as well.
        Download("config.pak", Archive("main.lua", "return 'never'"));
        Put(Application.Folders.Writable, "unrecorded.pak", Archive("main.lua", "return 'never'"));
        ClientInfo.LoginMode = 6;
        Assert.True(loader.ReloadPak());
        // Lua's require keeps modules it has loaded, so the state is cleared before main.lua can
        // return the new ui.bag.
        LuaScriptMgr.Instance.ClearLuaStack();
        Assert.Equal(["downloaded", "b2"], [Run("main.lua"), Run("b")]);
        Assert.DoesNotContain(log, line => line.Contains(Seed.Trim()));
    }

    [Fact]
    public void A_modified_archive_stops_those_after_it_and_does_not_run_until_it_is_downloaded_again()
    {
        Pack("a.pak", "a.lua", "return 'a'");
        Pack("b.pak", "b.lua", "return 'packed'");
        Pack("c.pak", "c.lua", "return 'c'");
        Start();
        // The content returns 'changed' while the recorded checksum belongs to the archive
        // returning 'listed', so b.pak fails verification. Reading stops there: a.pak stays usable
        // and c.pak is not reached.
        Download("b.pak", Archive("b.lua", "return 'changed'"), md5: Util.MD5Buffer(Archive("b.lua", "return 'listed'")));
        Assert.False(loader.ReloadPak());
        Assert.Equal([true, false, false], new[] { "a", "b", "c" }.Select(name => loader.IsFileExist($"lua_source/{name}.lua")));
        Assert.Contains(log, line => line.StartsWith("/scriptspak/android/b.pak Reaad Failed !!\n"));
        Assert.DoesNotContain(log, line => line.StartsWith("Load pak pakPath[/scriptspak/android/c.pak]"));

        // After the failure the record is back at version 1, which is why the next reload takes
        // b.lua from the package.
        Assert.Equal(1, ResService.Instance.GetLocalResVersion("/scriptspak/android/b.pak"));
        Put(Application.Folders.Writable, "d.pak", Archive("c.lua", "return 'nobody downloaded this'"));
        Assert.True(loader.ReloadPak());
        Assert.Equal(["packed", "c"], [Run("b"), Run("c")]);

        Download("b.pak", Archive("b.lua", "return 'listed'"));
        Assert.True(loader.ReloadPak());
        Assert.Equal("listed", Run("b"));
    }

    [Fact]
    public void An_archive_of_a_version_that_was_rolled_back_is_no_longer_read()
    {
        Pack("a.pak", "a.lua", "return 'packed'");
        Start();
        Download("b.pak", Archive("a.lua", "return 'taken back'"));
        Assert.True(loader.ReloadPak());

        // Going back to version 1 drops b.pak, recorded at 2. The later download is recorded at 2
        // again and must not bring b.pak back with it.
        Assert.True(ResService.Instance.RollBack(1));
        Download("c.pak", Archive("c.lua", "return 'later'"));
        Assert.True(loader.ReloadPak());
        Assert.Equal(["packed", "later"], [Run("a"), Run("c")]);
    }

    [Fact]
    public void In_memory_archives_form_one_tree_and_a_duplicate_path_rejects_its_archive()
    {
        // Start is not called here, so the key is set directly.
        LuaLoader.ENCRYPT_SEED = ScriptArchive.KeyOf(Seed);
        Assert.True(loader.ParsePackageFile(Archive("a/b.lua", "1", "c.lua", "2")));
        // The clash on c.lua refuses the whole archive, so its d.lua is missing below too. Sharing
        // the folder a, as the next archive does, is no clash.
        Assert.False(loader.ParsePackageFile(Archive("d.lua", "3", "c.lua", "4")));
        Assert.True(loader.ParsePackageFile(Archive("a/d.lua", "5")));
        Assert.Equal(2, loader.GetLuaPakCount());
        Assert.Equal(["1", "2", null, "5"], new[] { "/lua_source/a/b.lua", "lua_source/c.lua", "lua_source/d.lua", "lua_source/a/d.lua" }
            .Select(path => loader.GetFileBuff(path) is { } bytes ? Encoding.UTF8.GetString(bytes) : null));

        // Four unusable inputs follow: a changed byte 4, foreign text, no bytes and an archive cut
        // short by three. Each returns false instead of throwing.
        byte[] newer = Archive("e.lua", "6");
        newer[4] = 2;
        Assert.False(loader.ParsePackageFile(newer));
        Assert.False(loader.ParsePackageFile("no archive"u8.ToArray()));
        Assert.False(loader.ParsePackageFile([]));
        Assert.False(loader.ParsePackageFile(Archive("e.lua", "6")[..^3]));
        Assert.Equal(["Lua Pak File Update!", "Lua Pak File Format Error!", "Can't find lua data"], log.TakeLast(3));
    }
}
