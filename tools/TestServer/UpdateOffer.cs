using System.Security.Cryptography;
using System.Text.Json;

namespace TestServer;

/// <summary>Acts as the configuration server for an update folder: tells a client which files are new and where to download them.</summary>
public static class UpdateOffer
{
    static readonly JsonSerializerOptions names = new() { PropertyNamingPolicy = JsonNamingPolicy.SnakeCaseLower };

    sealed record ListedFile(int Size, int Version, string Md5, int Priority = 0);

    /// <summary>Registers the "/config" handler for the served folder. The request carries the client's version.</summary>
    public static void Make(WebServer server, string folder) => server.Answer("/config", request =>
    {
        string platform = request.Query.GetValueOrDefault("os_type", "android");
        byte[] remote = Read($"version/remote/{platform}_remote_file.json"), remain = Read($"version/remote/{platform}_remain_file.json");
        int known = int.TryParse(request.Query.GetValueOrDefault("local_res_version"), out int version) ? version : 0;
        // Only a client that lacks files has level 0. A complete one has no other way to get those that have changed.
        var duringPlay = request.Query.GetValueOrDefault("level") == "0" ? JsonSerializer.Deserialize<HashSet<string>>(remain)! : [];
        var list = JsonSerializer.Deserialize<Dictionary<string, ListedFile>>(remote, names)!
            .Where(file => file.Value.Version > known && !duringPlay.Contains(file.Key)).ToDictionary();
        string json = JsonSerializer.Serialize(new
        {
            Status = 0, ZipMode = 0, DiffFileList = new { List = list, Size = list.Values.Sum(static file => file.Size), FileType = 0 },
            RemoteFileMd5 = Md5(remote), RemoteFileSize = remote.Length, RemainFileMd5 = Md5(remain), RemainFileSize = remain.Length,
        }, names);
        return WebReply.Configuration(json, $$"""
            MobileTable = {
              remote_version = {{File.ReadAllText(Path.Combine(folder, "version/version.txt"))}},
              res_root = "{{server.Url}}", res_root_bak = "{{server.Url}}",
              error_url = "{{server.Url}}/forms", upLoad_clientLog_url = "{{server.Url}}/forms",
            }
            """);

        byte[] Read(string file) => File.ReadAllBytes(Path.Combine(folder, file));
    });

    static string Md5(byte[] bytes) => Convert.ToHexStringLower(MD5.HashData(bytes));
}
