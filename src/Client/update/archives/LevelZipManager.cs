using System.Text.Json.Nodes;
using Client.Core;
using Client.Net;
using Client.Res;
using EbonEngine;
using Scripting;

namespace Client.Update;

/// <summary>
/// Resource packs per player level, which the scripts download while the game runs. The scripts decide which and when;
/// this class downloads, verifies and extracts them. Each request calls its callback once.
/// </summary>
public class LevelZipManager : Singleton<LevelZipManager>
{
    const string RemotePacks = "pack/remote_pack_info.json", LocalPacks = "pack/local_pack_info.json";
    const int Timeout = 15000, MaxPackSize = int.MaxValue;

    /// <summary>The requests for each pack that is being downloaded.</summary>
    readonly Dictionary<(string Name, string Md5), List<(int Id, LuaFunction? Callback)>> downloads = [];

    /// <summary>The cached list of packs, or else the server's. The callback gets the text and a success flag.</summary>
    public void GetAvailableZip(LuaFunction? callback)
    {
        if (File.Exists(Locations.Writable(RemotePacks)))
        {
            Answer(callback, function => function.Call(FileHelperEx.ReadAllText(RemotePacks), true));
            return;
        }
        if (!Uri.TryCreate(ClientInfo.ConfigUrl, UriKind.Absolute, out var server))
        {
            Answer(callback, static function => function.Call("", false));
            return;
        }
        // The list holds the digests of the packs, so it is requested with the configuration URL's scheme and port.
        Ask($"{server.GetLeftPart(UriPartial.Authority)}/control/level_pack.php?os_type={ClientInfo.GetOsType()}", result =>
        {
            bool done = result.Error.Length == 0;
            if (done) SaveAvailableJson(result.Content);
            Answer(callback, function => function.Call(result.Content, done));
        });
    }

    /// <summary>Replaces the list that <see cref="GetAvailableZip"/> returns.</summary>
    public void SaveAvailableJson(JsonNode? json)
    {
        if (json is JsonObject { Count: > 0 } or JsonArray { Count: > 0 }) SaveAvailableJson(json.ToJsonString());
    }

    /// <summary>Replaces the list that <see cref="GetAvailableZip"/> returns.</summary>
    public void SaveAvailableJson(string text)
    {
        if (text.Length > 0) FileHelperEx.WriteAllText(RemotePacks, text);
    }

    /// <summary>The scripts' own record of installed packs; empty until one is saved.</summary>
    public string GetLocalPackInfo() => File.Exists(Locations.Writable(LocalPacks)) ? FileHelperEx.ReadAllText(LocalPacks) : "";
    public void SaveLocalPackInfo(string text) => FileHelperEx.WriteAllText(LocalPacks, text);
    /// <summary>
    /// Stores how much of the game is installed, for later runs too. 40 stands for all: then nothing more is downloaded while the player
    /// plays.
    /// </summary>
    public void SetLocalLevel(int level) => ClientInfo.ResLevel = level;

    /// <summary>
    /// Downloads a pack to the writable folder. The callback gets the request id, the name, the bytes written and a success flag. Requests
    /// for the same pack share one download. Fails in a game that has made no update check.
    /// </summary>
    /// <param name="name">The pack's path on the update server and in the writable folder.</param>
    /// <returns>The request id.</returns>
    public int DownloadLevelZip(string name, string md5, LuaFunction? callback)
    {
        int id;
        if (downloads.TryGetValue((name, md5), out var requests)) id = HttpAccessor.Instance.GetRequestId();
        else
        {
            id = Download(name, md5);
            downloads.Add((name, md5), requests = []);
        }
        requests.Add((id, callback));
        return id;
    }

    int Download(string name, string md5)
    {
        long stored = 0; // bytes
        return HttpAccessor.Instance.StartRequestGetEx(new HttpRequestData
        {
            Url = Locations.DownloadUrl(name, useBackup: false), Timeout = Timeout, Store = content => stored = Store(name, md5, content),
            Callback = result =>
            {
                if (result.Error.Length > 0) JLog.Log("LevelZipManager Download Error: {0}", result.Error);
                downloads.Remove((name, md5), out var requests);
                foreach (var (id, callback) in requests!) Answer(callback, function => function.Call(id, name, stored, stored > 0));
            },
        });
    }

    /// <summary>Writes a pack as it arrives. Returns its size in bytes; 0 if it is not the expected one.</summary>
    static long Store(string name, string md5, Stream content)
    {
        string target = Paths.Below(Locations.WritableFolder, name) ?? throw new InvalidDataException("its name leads out of the writable folder");
        var pack = new DownResInfo { Path = name, OutputPath = target, md5 = md5, FileType = FileType.ZipFile, size = MaxPackSize };
        if (new FileInstaller(ResService.Instance, pack) { RequiresDigest = true }.Install(content)) return new FileInfo(target).Length;
        JLog.Log("LevelZipManager Download MD5 not match: {0}", name);
        return 0;
    }

    /// <summary>
    /// Extracts downloaded packs. The callback gets a success flag. Only files that the remote list shows to be outdated are written.
    /// </summary>
    /// <param name="list">Their names, as given to <see cref="DownloadLevelZip"/>.</param>
    /// <returns>A number for <see cref="GetUnzipBytes"/>.</returns>
    public int ExtractZip(string[] list, LuaFunction? callback)
    {
        // A full package lacks nothing, and has no list. For any other, a missing list would skip the entries that it needs.
        bool canCompare = ClientInfo.IsFullPackage || TryReadRemoteList();
        return ZipLoader.Instance.UnzipFile(list, result =>
            Answer(callback, function => function.Call(canCompare && result == ZipLoader.UnzipResult.Success)));
    }

    /// <summary>A skipped update has not read it.</summary>
    static bool TryReadRemoteList()
    {
        var lists = ResService.Instance.Lists;
        if (!lists.RemoteListIsValid) lists.ReadRemoteList();
        if (!lists.RemoteListIsValid) JLog.LogError("no level pack can be extracted: the remote list is missing or unreadable");
        return lists.RemoteListIsValid;
    }

    /// <summary>How many bytes of the current extraction have been written so far.</summary>
    public int GetUnzipBytes(int id) => ZipLoader.Instance.GetUnzipBytes(id);
    /// <summary>True cancels the extraction after the current file, and those that wait. Their callbacks get false.</summary>
    public void StopZipFile(bool flag) => ZipLoader.Instance.StopZipFile(flag);
    /// <summary>Always 0.</summary>
    public long GetByteDownloaded(int id) => HttpAccessor.Instance.GetByteDownloaded(id);

    static int Ask(string url, Action<HttpRequestResult> complete) => HttpAccessor.Instance.StartRequestGetEx(url, complete, Timeout, 0, null, null);

    static void Answer(LuaFunction? callback, Action<LuaFunction> call)
    {
        if (callback is null) return;
        call(callback);
        callback.Dispose();
    }
}
