/*
 * Checks what PlatformMsgHandler reports to servers and keeps on disk: the previous log, the
 * network profile, startup steps and crash dumps. The constructor points the script table and the
 * static ClientInfo fields at a local WebServer, and the tests then read the requests it recorded.
 * Uploads run in the background, so tests step until a request or a log line appears. The static
 * fields outlive a test, so they are set before it and some are cleared after it.
 */
using System.IO.Compression;
using Client.Core;
using Client.Net;
using Client.Platform;
using Client.Start;
using Client.Toolbox;
using EbonEngine;
using TestServer;

namespace Platform.Tests;

/// <summary>Log uploads, profiler uploads, analytics events and crash dumps.</summary>
public sealed class ReportTests : IDisposable
{
    readonly Scripts scripts = new();
    readonly WebServer server = new();
    readonly PlatformMsgHandler handler;

    public ReportTests()
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        handler = new GameObject("GameMain").Add<PlatformMsgHandler>();
        // The handler takes its report and profiler addresses from this script table, so it has to
        // be in place before an upload starts.
        scripts.Run($"PlatformTable = {{common = {{log_report_url = '{server.Url}/report_game.php', net_profiler_url = '{server.Url}/net'}}}}");
        // Here only the report page gets an answer. The profiler address stays without one, which
        // the failure test needs for its 404.
        server.Answer("/report_game.php", WebReply.Text(""));
        // This static flag remembers that the log was already uploaded in this run. Left over from
        // another test, it would suppress the upload.
        PlatformMsgHandler.is_upload_last_log = false;
        ClientInfo.DitchName = "1";
        ClientInfo.upLoad_clientLog_url = server.Url + "/log";
        ClientInfo.upLoad_last_clientLog_flag = false;
    }

    public void Dispose()
    {
        ClientInfo.DitchName = "";
        ClientInfo.upLoad_clientLog_url = "";
        server.Dispose();
        scripts.Dispose();
    }

    [Fact]
    public void The_previous_log_is_uploaded_once_per_run_if_the_server_enables_it()
    {
        Installation.Put(Application.Folders.Writable, "last_log.log", "lines");
        // Without the server's permission nothing is sent, and the attempt doesn't use up the
        // single upload of the run: the next call still goes through. The call after that is
        // ignored.
        handler.StartPostUpload("too early");
        ClientInfo.upLoad_last_clientLog_flag = true;
        handler.StartPostUpload("player");
        handler.StartPostUpload("player");
        scripts.StepUntil(() => server.Requests.Count > 0);

        // The next run is that of a channel with an address of its own, which needs no permission.
        PlatformMsgHandler.is_upload_last_log = false;
        ClientInfo.upLoad_last_clientLog_flag = false;
        ClientInfo.DitchName = "78";
        handler.StartPostUpload("player");
        scripts.StepUntil(() => server.Requests.Any(static request => request.Path == "/report_game.php"));
        // The complete list shows that the refused and the repeated call sent nothing: one request
        // to the log address in the first run and one to the report page in the second.
        Assert.Equal(["/log", "/report_game.php"], server.Requests.Select(static request => request.Path));
        var form = server.Requests[0].Parts;
        // The argument of StartPostUpload arrives as platUserName, the last field before the file.
        Assert.Equal("player", form[^2].Text);
        Assert.Equal(["appName", "appVersion", "client_uid", "deviceInfo", "ditch_name", "fileType", "game", "netType", "problemMsg", "platUserName",
            "clientLog"],
            form.Select(static part => part.Name));
        Assert.Equal(("clientLog.dat", "lines"), (form[^1].FileName, form[^1].Text));
    }

    [Fact]
    public void The_network_profile_is_uploaded_zipped_and_a_failure_is_reported()
    {
        // A missing profile must send nothing. The single request expected below confirms it.
        handler.StartPostNetProfilerFile(); // there is none yet
        Installation.Put(Application.Folders.Writable, "RealTimeReporter.json", "{}");
        handler.StartPostNetProfilerFile();
        // The server's port may contain the number too.
        scripts.StepUntil(() => server.Requests.Count > 0 && scripts.Log.Any(static line => line.Contains("404")));
        var file = Assert.Single(server.Requests).Parts[^1];
        // The part is named .dat, but its content is a zip archive with the JSON file as its one
        // entry.
        Assert.Equal("profilerData.dat", file.FileName);
        using var archive = new ZipArchive(new MemoryStream(file.Content));
        Assert.Equal("RealTimeReporter.json", Assert.Single(archive.Entries).Name);
    }

    [Fact]
    public void Concurrent_profile_uploads_all_arrive_intact()
    {
        server.Answer("/net", WebReply.Text(""));
        // Random bytes hardly compress, so the uploads stay near 5 MB and are likely to overlap.
        // The fixed seed repeats the same content in each run.
        byte[] report = new byte[5_000_000];
        new Random(1).NextBytes(report);
        Directory.CreateDirectory(Application.Folders.Writable);
        File.WriteAllBytes(Application.Folders.Writable + "/RealTimeReporter.json", report);
        // Four uploads start without a frame between them, all from the same source file. If they
        // shared a buffer or a temporary archive, the byte comparison below would fail.
        for (int i = 0; i < 4; i++) handler.StartPostNetProfilerFile();
        scripts.StepUntil(() => server.Requests.Count == 4);
        foreach (var request in server.Requests)
        {
            using var archive = new ZipArchive(new MemoryStream(request.Parts[^1].Content));
            var content = new MemoryStream();
            using (var entry = Assert.Single(archive.Entries).Open()) entry.CopyTo(content);
            Assert.True(content.ToArray().AsSpan().SequenceEqual(report));
        }
    }

    [Fact]
    public void A_startup_step_is_reported_to_the_statistics_URL_and_the_platform()
    {
        string? told = null;
        // Records what the host is told. The third argument is ignored.
        scripts.Host.Activity.Answer("CallPlatformFunc", (string key, string data, string _) => told = $"{key} {data}");
        ClientInfo.StaticUrl = server.Url + "/steps";
        HttpAccessor.Instance.Start();
        PlatformMsgHandler.WebLog("init_loading", 3);
        // The address is cleared before the request has been seen, so WebLog must have taken it
        // during the call. Clearing it also keeps later tests from reporting steps.
        ClientInfo.StaticUrl = "";
        scripts.StepUntil(() => server.Requests.Count > 0);
        HttpAccessor.Instance.OnDestroy();
        Assert.Equal("SendGameStatic init_loading", told);
        var query = server.Requests[0].Query;
        Assert.Equal(["ditch_name", "client_uid", "static_deviceid", "client_type", "package_name", "version", "ac", "errcode"], query.Keys);
        Assert.Equal(("init_loading", "3"), (query["ac"], query["errcode"]));
    }

    [Fact]
    public void A_silent_statistics_server_holds_up_no_request_of_the_game()
    {
        // The statistics page stays silent for a minute while other paths answer normally. Five
        // reports are enough to show whether they occupy what the game's own request needs.
        server.Misbehave = static request => request.Path == "/steps" ? new() { Delay = TimeSpan.FromMinutes(1) } : null;
        ClientInfo.StaticUrl = server.Url + "/steps";
        HttpAccessor.Instance.Start();
        for (int i = 0; i < 5; i++) PlatformMsgHandler.WebLog("init_loading", 0);
        ClientInfo.StaticUrl = "";
        bool isAnswered = false;
        HttpAccessor.Instance.StartRequestGetEx(server.Url + "/game", _ => isAnswered = true, 0, 0, null, null);
        // The wait calls OnUpdate before it looks at the flag, because this test needs a callback
        // and not just a request that has reached the server.
        scripts.StepUntil(() =>
        {
            HttpAccessor.Instance.OnUpdate();
            return isAnswered;
        });
        HttpAccessor.Instance.OnDestroy();
    }

    [Fact]
    public void Crash_dumps_are_named_by_time_and_only_writable_subfolders_can_be_emptied()
    {
        var report = new CrashReport(new(2026, 12, 18, 13, 46, 30), "trace");
        PlatformMsgHandler.BackUpDumpFile(report);
        string folder = Util.GetWritablePath("dump/");
        // The name is built as month, day, year, hour, minute and second. A second dump with the
        // same time meets the existing file and throws instead of replacing it.
        Assert.Equal("trace", File.ReadAllText(folder + "dump12_18_2026_13_46_30.crash"));
        Assert.Throws<IOException>(() => PlatformMsgHandler.BackUpDumpFile(report));

        Installation.Put(folder, "a/b", "");
        PlatformMsgHandler.DeleteDir(folder);
        // The enumeration would throw if the folder were gone, so this also shows that DeleteDir
        // empties the folder but keeps it.
        Assert.Empty(Directory.EnumerateFileSystemEntries(folder));
        // Paths are judged after ".." is resolved. The first leads out of the writable folder and
        // the second to the writable folder itself, and both are refused.
        Assert.Throws<IOException>(() => PlatformMsgHandler.DeleteDir(folder + "../../package/"));
        Assert.Throws<IOException>(() => PlatformMsgHandler.DeleteDir(folder + "../"));
    }
}
