using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;
using Client.Core;
using Client.Script;
using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>A fresh installation of a game at version 1, and an update server whose files and replies the test controls.</summary>
public sealed class UpdatedGame : IDisposable
{
    public const string GamePak = "/scriptspak/android/game.pak", RemoteList = "/version/remote/android_remote_file.json",
        RemainList = "/version/remote/android_remain_file.json";

    /// <summary>The packages of versions 1 and 5, and the script archives of versions 2 and 3. Their scripts know their version.</summary>
    public sealed class Releases : IDisposable
    {
        internal PlayedGame Game { get; } = new();
        internal Dictionary<int, byte[]> Archives { get; } = [];

        public Releases()
        {
            Game.UseMinimalScripts();
            Game.Change("scripts/main.lua", "print 'main'", "scripts_version = 1");
            Game.Release();
            for (int version = 2; version <= 3; version++)
            {
                Game.Change("package.txt", $"version {version - 1}", version == 2 ? "version 2\nsince released.json" : "version 3");
                Game.Change("scripts/main.lua", $"scripts_version = {version - 1}", $"scripts_version = {version}");
                Game.Pack();
                Archives[version] = File.ReadAllBytes(Game.Update + GamePak);
            }
            Game.Change("package.txt", "version 3", "version 5");
            Game.Change("scripts/main.lua", "scripts_version = 3", "scripts_version = 5");
            Game.Pack();
        }

        public void Dispose() => Game.Dispose();
    }

    /// <summary>An entry of the server's lists.</summary>
    public sealed record Listed(int size, int version, string md5, int priority = 0);

    readonly string folder = Directory.CreateTempSubdirectory("update").FullName;
    readonly Releases releases;

    public UpdatedGame(Releases releases)
    {
        this.releases = releases;
        TestFolders.Copy(releases.Game.Package, Package);
        PlayedGame.AskForUpdates(Server.Url, Package);
        Server.Answer("/config", Reply);
    }

    public WebServer Server { get; } = new();
    public string Package => folder + "/package";
    public string Writable => folder + "/writable";

    // What the configuration reply is made from.
    public Dictionary<string, Listed> Files { get; } = [];
    public int Version { get; set; } = 2;
    public int Status { get; set; }
    /// <summary>The reply lists files without a version, too.</summary>
    public bool ListsEverything { get; set; }
    /// <summary>Further fields of the reply's Lua table.</summary>
    public string Settings { get; set; } = "";
    /// <summary>Replaces the reply's whole Lua section.</summary>
    public string? Lua { get; set; }
    /// <summary>What the reply says about the remote list; null omits it.</summary>
    public Listed? RemoteListEntry { get; set; }
    Listed? remainListEntry;
    bool hasArchives;

    public void Dispose()
    {
        Server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    public static Listed Describe(byte[] content, int version = 2) => new(content.Length, version, Convert.ToHexStringLower(MD5.HashData(content)));
    public static byte[] Bytes(string text) => Encoding.UTF8.GetBytes(text);

    public void Offer(string path, string content) => Offer(path, Bytes(content));

    public void Offer(string path, byte[] content)
    {
        Server.Put(path, content);
        Files[path] = Describe(content, Version);
    }

    /// <summary>The server moves to that version, forwards or backwards.</summary>
    public void OfferScripts(int version)
    {
        Version = version;
        Offer(GamePak, releases.Archives[version]);
    }

    /// <summary>Replaces the program by version 5, which needs no server.</summary>
    public void InstallVersion5()
    {
        Directory.Delete(Package, recursive: true);
        TestFolders.Copy(releases.Game.LastPacked, Package);
    }

    /// <summary>An update archive with these entries, and a remote list that expects "new" in "/misc/new.txt".</summary>
    public void OfferArchive(params (string Name, string Content)[] entries)
    {
        hasArchives = true;
        Offer("/pack/2.zip", Zip(entries));
        OfferRemoteList(ListOf("/misc/new.txt", "new"));
    }

    /// <summary>From now on the server has single files.</summary>
    public void WithdrawArchive()
    {
        hasArchives = false;
        Files.Remove("/pack/2.zip");
    }

    public void OfferRemoteList(string json)
    {
        Server.Put(RemoteList, Bytes(json));
        RemoteListEntry = Describe(Bytes(json));
    }

    /// <summary>A file that a package which is not full downloads during play: it is not part of the update.</summary>
    public void OfferForLater(string path, string content, int version)
    {
        Server.Put(path, Bytes(content));
        OfferRemoteList(ListOf(path, content, version));
        byte[] remaining = JsonSerializer.SerializeToUtf8Bytes((string[])[path]);
        Server.Put(RemainList, remaining);
        remainListEntry = Describe(remaining);
    }

    public static string ListOf(string path, string content, int version = 2) =>
        JsonSerializer.Serialize(new Dictionary<string, Listed> { [path] = Describe(Bytes(content), version) });

    public static byte[] Zip(params (string Name, string Content)[] entries)
    {
        var file = new MemoryStream();
        using (var archive = new ZipArchive(file, ZipArchiveMode.Create))
        {
            foreach (var (name, content) in entries)
            {
                using var entry = archive.CreateEntry(name, CompressionLevel.NoCompression).Open();
                entry.Write(Bytes(content));
            }
        }
        return file.ToArray();
    }

    public int RequestsFor(string path) => Server.Requests.Count(request => request.Path == path);

    WebReply Reply(TestServer.WebRequest request)
    {
        int installed = int.Parse(request.Query["local_res_version"]);
        string json = JsonSerializer.Serialize(new
        {
            status = Status,
            zip_mode = hasArchives ? 1 : 0,
            diff_file_list = new { list = Files.Where(file => file.Value.version > installed || ListsEverything).ToDictionary() },
            remote_file_md5 = RemoteListEntry?.md5,
            remote_file_size = RemoteListEntry?.size,
            remain_file_md5 = remainListEntry?.md5,
            remain_file_size = remainListEntry?.size,
        });
        return WebReply.Configuration(json, Lua ?? $"MobileTable = {{ remote_version = {Version}, res_root = '{Server.Url}', {Settings} }}");
    }

    /// <summary>Starts the client once: "error 22", or "version 2, scripts 2" when the game starts.</summary>
    public string Start() => Start(RunToEnd);
    internal string Start(Action<GameRun> job) => string.Join("; ", GameRun.Play(job, Package, Writable));

    /// <summary>In the client's process: steps until the game starts or the loading view shows an error, and reports which.</summary>
    internal static void RunToEnd(GameRun run)
    {
        Client.Net.WWWDownloader2.sizeAllowResumeDownload = 50_000;
        run.Stage.ErrorsFail = false;
        bool hasStarted = false;
        Log.Received += (text, _, _) => hasStarted |= text == "OnCreateUiManager";
        run.Stage.Step();
        run.StepUntil(() => hasStarted || ErrorCode() is not null, "the update ends");
        object? scriptsVersion = LuaScriptMgr.Instance.DoString("return scripts_version")![0];
        run.Report(hasStarted ? $"version {ClientInfo.localResVersion}, scripts {scriptsVersion}" : $"error {ErrorCode()}");
    }

    static string? ErrorCode() => Regex.Match(LoadingViewTests.Text("Status"), @"\((\d+)\)$") is { Success: true } code ? code.Groups[1].Value : null;
}
