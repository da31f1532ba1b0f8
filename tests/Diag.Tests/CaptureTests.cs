/*
 * Tests the performance capture from its first frame to the uploaded report, and the multipart
 * upload beneath it. Start configures the upload address through the script tables and adds the
 * capture component to a running model game. A test then steps frames, signals the game's exit,
 * and reads the outcome from uploadMsg, the log and the requests that a local web server received.
 * The upload function is also called alone, and a fake host stands in for a device with a
 * screenshot plug-in.
 */
using System.IO.Compression;
using Actor.Tests;
using Client.Core;
using Client.Diag;
using EbonEngine;
using TestServer;
using static Diag.Tests.Steps;

namespace Diag.Tests;

public sealed class CaptureTests
{
    const string UploadPath = "/api/analysisresult";

    static GamePerformTestModule Start(ModelGame game, string url)
    {
        // The table entries are set before the component is added, so they are in place whenever
        // it reads them. The address is pasted into a Lua string in single quotes and must not
        // contain one.
        game.Run($"""
            PlatformTable.common.profiler_upload_url = '{url}{UploadPath}'
            PlatformTable.common.profiler_game_name = 7
            capture = EbonEngine.GameObject.Create('Capture')
            capture:Add('GamePerformTestModule')
            """);
        return GameObject.FindAll<GamePerformTestModule>().Single();
    }

    [Fact]
    public void A_run_is_recorded_packed_and_uploaded_once() => Play(static game =>
    {
        using var server = new WebServer();
        server.Answer(UploadPath, WebReply.Text("report 12"));
        Directory.CreateDirectory(Locations.Writable("profilerData"));
        // A leftover from an earlier run; the list of unpacked files below proves that it doesn't
        // get into the archive.
        File.WriteAllText(Locations.Writable("profilerData/stale"), "");
        // A plain red scene makes the captured picture easy to recognise.
        game.Camera.Background = new(1, 0, 0);
        var capture = Start(game, server.Url);
        game.Step(10, 0.25);
        // The exit is signalled twice, yet the server must hold a single request.
        game.Run("capture:Send('OnGameExit'); capture:Send('OnGameExit')");
        game.AwaitLog("managed heap after upload: ");
        game.Screenshot(saveAs: ShotFile("capture"));
        Assert.Equal("response:\nreport 12\n\n上传完成，请到web页查看报告", capture.uploadMsg);

        // The body is compared byte for byte. It starts with the delimiter twice, and the game is
        // sent as MainGame although the table holds the number 7.
        const string Line = "\r\n------SomeRandomText\r\n";
        string head = $"{Line}{Line}Content-Disposition: form-data; name=\"game\"\r\n\r\nMainGame"
            + $"{Line}Content-Disposition: form-data; name=\"device_name\"\r\n\r\n{SystemInfo.DeviceModel}"
            + $"{Line}Content-Disposition: form-data;name=\"profiler_data\"; filename=\"profilerData.zip\"\r\nContent-Type: .zip\r\n\r\n";
        string archive = Locations.Writable("profilerData.zip");
        Assert.Equal([.. System.Text.Encoding.UTF8.GetBytes(head), .. File.ReadAllBytes(archive), .. "\r\n------SomeRandomText--\r\n"u8],
            Assert.Single(server.Requests).Body);

        string unpacked = Locations.Writable("unpacked");
        ZipFile.ExtractToDirectory(archive, unpacked);
        Assert.Equal(["mylog.log", "9.jpg"], Directory.GetFiles(unpacked, "*", SearchOption.AllDirectories).Select(Path.GetFileName));
        byte[] picture = File.ReadAllBytes(unpacked + "/pictures/9.jpg"), log = File.ReadAllBytes(unpacked + "/mylog.log");
        var shot = Image.Decode(picture, "shot");
        Assert.Equal((0xFF, 0xD8, ModelGame.Width), (picture[0], picture[1], shot.Width));
        // JPEG loses some precision, so red is checked within limits and not as exactly 255, 0, 0.
        Assert.True(shot.Pixels is [> 240, < 20, < 20, ..], "the picture is not red");
        // Each of the ten frames writes 24 bytes: a 4-byte frame number, a 4-byte frame time and
        // two 8-byte memory sizes. Offset 24 is therefore the second record, with frame 2 and 0.25
        // seconds.
        Assert.Equal((10 * 24, 2, 0.25f), (log.Length, BitConverter.ToInt32(log, 24), BitConverter.ToSingle(log, 28)));
        // The first size is near the working set of the process. It changes between recording and
        // this check, hence the factor of two either way.
        Assert.InRange(BitConverter.ToInt64(log, 32), Environment.WorkingSet / 2, Environment.WorkingSet * 2);
        // The second size is smaller: at least one mebibyte and at most the working set.
        Assert.InRange(BitConverter.ToInt64(log, 40), 1 << 20, Environment.WorkingSet);
    }, openGl: true);

    /// <summary>
    /// The beginnings differ in more than words: a refusal by the server is written with an ASCII
    /// colon, the other failures with a full-width one. In the refused case the server simply has
    /// no answer set for the upload path.
    /// </summary>
    [Theory]
    [InlineData("refused", "上传数据失败:\nError\n")]
    [InlineData("no server", "上传数据失败：\n")]
    [InlineData("redirected", "上传数据失败：\nthe server redirected")]
    [InlineData("no folder", "压缩数据失败：\n")]
    public void A_failure_is_shown(string trouble, string shown) => Play(game =>
    {
        using var server = new WebServer();
        // Following the redirect would end at this successful page, so a client that did so would
        // report an upload that never took place.
        server.Answer("/login", WebReply.Text("please log in"));
        if (trouble == "redirected") server.Answer(UploadPath, WebReply.Redirect(server.Url + "/login"));
        var capture = Start(game, trouble == "no server" ? "http://127.0.0.1:1" : server.Url);
        game.Step();
        // The folder goes after the first frame, when the capture is already running, so the
        // failure arises in packing.
        if (trouble == "no folder") Directory.Delete(Locations.Writable("profilerData"), recursive: true);
        capture.OnGameExit();
        game.Step(5);
        Assert.StartsWith(shown, capture.uploadMsg);
        Assert.EndsWith("\n\n请手动操作", capture.uploadMsg);
        Assert.NotEmpty(game.Draws); // the scene has nothing else
    });

    [Fact]
    public void Only_the_beginning_of_a_long_reply_is_shown() => Play(static game =>
    {
        using var server = new WebServer();
        server.Answer(UploadPath, WebReply.Text("first" + new string('x', 200_000)));
        var capture = Start(game, server.Url);
        game.Step();
        capture.OnGameExit();
        game.AwaitLog("managed heap after upload: ");
        // The reply is cut after 1000 characters: the 5 of "first" and 995 of the filler.
        Assert.Equal($"response:\nfirst{new string('x', 995)}\n\n上传完成，请到web页查看报告", capture.uploadMsg);
    });

    [Fact]
    public void A_large_file_that_progresses_may_take_longer_than_the_time_out()
    {
        // The pauses stretch the transfer while data keeps moving. With a smaller file or shorter
        // pauses it would finish early, and a limit on the total time would go unnoticed.
        using var server = new WebServer { UploadPause = TimeSpan.FromMilliseconds(15) };
        server.Answer("/files", WebReply.Text("stored"));
        string file = Path.GetTempFileName();
        try
        {
            File.WriteAllBytes(file, new byte[20_000_000]); // takes 4.5 seconds
            Assert.True(FileUploads.HttpUploadFile(server.Url + "/files", file, "data", "application/zip", [], out string reply));
            Assert.Equal("stored", reply);
        }
        finally { File.Delete(file); }
    }

    [Fact]
    public void The_plain_multipart_upload_is_read_by_a_server()
    {
        using var server = new WebServer();
        server.Answer("/files", WebReply.Text("stored"));
        string file = typeof(CaptureTests).Assembly.Location;
        // The non-ASCII field value shows that text is sent in an encoding the server can read
        // back.
        Assert.True(FileUploads.HttpUploadFile(server.Url + "/files", file, "data", "application/zip", [new("game", "灯")], out string reply));
        var parts = server.Requests[0].Parts;
        // Form fields come before the file, and the file name is sent as the full path that was
        // passed in.
        Assert.Equal(["stored", "game", "灯", "data", file, "application/zip"],
            [reply, parts[0].Name, parts[0].Text, parts[1].Name, parts[1].FileName!, parts[1].ContentType!]);
        Assert.Equal(File.ReadAllBytes(file), parts[1].Content);
    }

    [Fact]
    public void The_desktop_host_has_no_plug_in_and_with_another_host_it_captures_every_26th_frame() => Play(static game =>
    {
        var capture = Start(game, "");
        // Both calls must return false: the second runs only because the first did, and it writes
        // the log line awaited next.
        Assert.False(capture.LoadSsManager() || capture.Shot("a.jpg"));
        game.AwaitLog("[GamePerformTestModule] screen shot error: this.dexLoaded = false");

        HostBridge.Activity = new HostWithPlugIn();
        Assert.True(capture.LoadSsManager());
        // The frames are tried in order. Frame 0 is taken, 10 and 25 come too soon after it, and
        // 26 is exactly far enough.
        Assert.Equal([0, 26], new[] { 0, 10, 25, 26 }.Where(frame => capture.PlugIn.Shot("a.jpg", frame)));
    });

    /// <summary>
    /// Answers true to the two calls that report success and returns itself for others, so a chain
    /// of host objects can be followed without a device.
    /// </summary>
    sealed class HostWithPlugIn : IHostActivity
    {
        public object? Call(string method, params object?[] arguments) => method is "isReady" or "ScreenCapture" ? true : this;
        public object? Get(string field) => null;
        public IHostObject Create(string className, params object?[] arguments) => this;
        public void TakeMessages(List<HostMessage> messages) { }
    }
}
