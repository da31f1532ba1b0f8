using System.IO.Compression;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Client.Core;
using Client.Script;
using Client.Update;
using EbonEngine;
using TestServer;

namespace Host.Tests;

/// <summary>Updates that go wrong in every way, one after the other in one run: the flow starts over after each.</summary>
public sealed class UpdateTroubleTests(StartTests.QuietGame quiet) : IClassFixture<StartTests.QuietGame>
{
    [Fact]
    public void The_player_reads_what_is_wrong_and_the_game_starts_when_it_is_mended() => Assert.Equal(
    [
        "a server that knows nothing: 20", "an error of the server: 20", "a list that could not be made: 24", "more than the disk holds: 61",
        "a file that is missing: 22", "another file in its place: 71", "a file that leads out: 22", "scripts in the reply: 20", "one address, down for a moment: 24",
        "an archive with another file: 40", "an archive that leads out: 40", "no archive: 40",
        "a whole archive: the game starts with version 2, new.txt is new", "nothing lies outside",
    ], quiet.Game.Play(Suffer));

    static void Suffer(GameRun run)
    {
        using var server = new WebServer();
        var update = new Offer(server);
        PlayedGame.AskForUpdates(server.Url, Application.Folders.Package);
        string? end = null;
        Log.Received += (text, _, _) =>
        {
            if (text == "OnCreateUiManager") end = $"the game starts with version {ClientInfo.localResVersion}";
        };
        run.Stage.ErrorsFail = false;
        run.Stage.Step();
        LuaScriptMgr.Instance.DoString("function ShowPlatformErrTips(text) error_line = text end");

        Try("a server that knows nothing", static () => { });
        Try("an error of the server", () => update.Reply(status: 1));
        Try("a list that could not be made", () => update.Reply(status: 2));
        Try("more than the disk holds", () => update.Reply(files: [("/big.bin", int.MaxValue, "")], copies: 100000));
        Try("a file that is missing", () => update.Reply(files: [("/gone.txt", 3, Offer.Md5("new"))]));
        Try("another file in its place", () => update.Reply(files: [("/misc/new.txt", 3, Offer.Md5("new"))], content: "old"));
        Try("a file that leads out", () => update.Reply(files: [("/../evil.txt", 3, Offer.Md5("new"))]));
        Try("scripts in the reply", () => update.Reply(lua: "os.remove('x') MobileTable = {}"));
        Try("one address, down for a moment", () =>
        {
            int asked = 0;
            ClientInfo.ConfigUrl2 = null;
            server.Misbehave = request => request.Path == "/config" && ++asked <= 3 ? new() { Refuse = true } : null;
            update.Reply(status: 2);
        });
        Try("an archive with another file", () => update.ReplyArchive(("misc/new.txt", "old")));
        Try("an archive that leads out", () => update.ReplyArchive(("../../evil.txt", "new"), ("misc/new.txt", "new")));
        Try("no archive", () => update.ReplyArchive());
        Try("a whole archive", () => update.ReplyArchive(("misc/new.txt", "new")), $", new.txt is {{0}}");
        run.Tell(Directory.GetFiles(Application.Folders.Writable + "/..", "evil.txt", SearchOption.AllDirectories).Length == 0 ? "nothing lies outside" : "evil.txt");

        void Try(string name, Action offer, string more = "")
        {
            (end, bool isFirst) = (null, update.Count == 0);
            offer();
            update.Count++;
            if (!isFirst) UILoadPanel.Instance.RestartResUpdate();
            run.StepUntil(() => (end ??= ErrorShown()) is not null, name + " ends");
            run.Tell($"{name}: {end}{string.Format(more, FileHelperEx.ReadAllText("misc/new.txt"))}");
        }
    }

    static string? ErrorShown() =>
        Regex.Match(LuaScriptMgr.Instance.DoString("return error_line")![0] as string ?? "", @"\((\d+)\)$") is { Success: true } code ? code.Groups[1].Value : null;

    /// <summary>What a configuration server replies, and the files behind it.</summary>
    sealed class Offer(WebServer server)
    {
        const string RemoteList = "/version/remote/android_remote_file.json";
        public int Count;

        public static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

        public void Reply(int status = 0, (string Path, int Size, string Md5)[]? files = null, string? content = null, string? lua = null, int zipMode = 0, int copies = 1)
        {
            var listed = (files ?? []).SelectMany(file => Enumerable.Range(0, copies).Select(i => (Path: copies > 1 ? file.Path + i : file.Path, file.Size, file.Md5)));
            string list = string.Join(',', listed.Select(static file => $"\"{file.Path}\":{{\"size\":\"{file.Size}\",\"version\":2,\"md5\":\"{file.Md5}\",\"priority\":0}}"));
            string remote = $"{{\"/misc/new.txt\":{{\"size\":3,\"version\":2,\"md5\":\"{Md5("new")}\"}}}}";
            server.Put(RemoteList, Encoding.UTF8.GetBytes(remote));
            if (content is not null) server.Put(files![0].Path, Encoding.UTF8.GetBytes(content));
            server.Answer("/config", WebReply.Configuration(
                $"{{\"status\":{status},\"zip_mode\":{zipMode},\"diff_file_list\":{{\"list\":{{{list}}},\"size\":0}},\"remote_file_md5\":\"{Md5(remote)}\",\"remote_file_size\":{remote.Length}}}",
                lua ?? $"MobileTable = {{ remote_version = 2, res_root = '{server.Url}', res_root_bak = '{server.Url}' }}"));
        }

        public void ReplyArchive(params (string Name, string Content)[] entries)
        {
            var file = new MemoryStream();
            using (var archive = new ZipArchive(file, ZipArchiveMode.Create, leaveOpen: true))
                foreach (var (name, content) in entries)
                    using (var entry = new StreamWriter(archive.CreateEntry(name).Open())) entry.Write(content);
            byte[] bytes = entries.Length > 0 ? file.ToArray() : "no archive"u8.ToArray();
            string path = $"/pack/{Convert.ToHexStringLower(MD5.HashData(bytes))}.zip";
            server.Put(path, bytes);
            Reply(files: [(path, bytes.Length, Convert.ToHexStringLower(MD5.HashData(bytes)))], zipMode: 1);
        }
    }
}
