/*
 * Tests the downloader against a local web server that cuts, delays, falsifies or refuses its
 * replies. A test offers content to get a DownResInfo, sets Server.Misbehave or a fixed answer,
 * and runs the request with Fetch, or with StartRequestGetEx followed by Wait. It then checks the
 * result together with the file on disk, the recorded versions and the requests the server saw.
 * Large files, here 50,000 bytes and up, can leave a partial file with a ".version" side file,
 * from which a later request resumes; many tests plant or inspect that pair.
 */
using Client.Core;
using Client.Net;
using Client.Toolbox;
using TestServer;
using static Client.Net.DownloadResult;

namespace Net.Tests;

public sealed class DownloadTests : IDisposable
{
    readonly Downloads downloads = new();
    WebServer Server => downloads.Server;
    public void Dispose() => downloads.Dispose();

    /// <summary>
    /// Holds the version that a partial file belongs to. Offered files have version 7, which is why
    /// Leave writes "7" by default.
    /// </summary>
    string Side(DownResInfo file) => file.OutputPath + ".version";
    /// <summary>
    /// Null when the last request had no Range header.
    /// </summary>
    string? LastRange => Server.Requests[^1].Headers.GetValueOrDefault("Range");

    /// <summary>What an earlier run left of a large file.</summary>
    static void Leave(DownResInfo file, byte[] part, string? version = "7")
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file.OutputPath)!);
        File.WriteAllBytes(file.OutputPath, part);
        // A null version writes no side file, but does not delete one that is already there.
        if (version is not null) File.WriteAllText(file.OutputPath + ".version", version);
    }

    /// <summary>
    /// Fetches the offered bytes with an ordinary client. The request is counted in Server.Requests
    /// and meets whatever trouble is set at the time.
    /// </summary>
    byte[] Content(DownResInfo file)
    {
        using var plain = new HttpClient();
        return plain.GetByteArrayAsync($"{Server.Url}/res{file.Path}").Result;
    }

    [Fact]
    public void Hundreds_of_files_arrive_intact_although_the_connection_and_the_server_keep_failing()
    {
        // Sizes run from 1,000 to 60,800 bytes, which covers both small and resumable files.
        var files = Enumerable.Range(0, 300).ToDictionary(n => $"/f/{n}.bin", n => downloads.Offer($"/f/{n}.bin", 1000 + n * 200));
        // The pattern repeats every 24 requests: 8 are cut, 7 get one of the other troubles and 9
        // are left alone. Request 10, for example, gives (1, 3) and loses its last 100 bytes.
        Server.Misbehave = request => (request.Number % 3, request.Number / 3 % 8) switch
        {
            (0, _) => new Trouble { CutAfter = request.Number * 97 % 30_000 },
            (1, 0) => new Trouble { Status = 503 },
            (1, 1) => new Trouble { NoRanges = true },
            (1, 2) => new Trouble { ExtraBytes = 100 },
            (1, 3) => new Trouble { ExtraBytes = -100 },
            (1, 4) => new Trouble { Refuse = true },
            (1, 5) => new Trouble { Delay = TimeSpan.FromMilliseconds(20) },
            (1, 6) => new Trouble { Pause = TimeSpan.FromMilliseconds(2), NoRanges = true, CutAfter = 9000 },
            _ => null,
        };

        foreach (var file in files.Values) downloads.Downloader.StartRequestGetEx(file);
        int attempts = 0, frames = 0;
        int missing = files.Count;
        // A failed file is queued again at once and only a success lowers the count, so the loop
        // ends when each file has arrived.
        while (missing > 0)
            foreach (var record in downloads.Wait(eachFrame: RestartNowAndThen))
            {
                attempts++;
                var file = files[record.Path];
                if (record.Result == SUCCESS)
                {
                    Assert.Equal((file.md5, file.size), (Util.Md5file(file.OutputPath), (int)new FileInfo(file.OutputPath).Length));
                    Assert.Equal((7, file.md5), downloads.Records[record.Path]);
                    missing--;
                }
                else downloads.Downloader.StartRequestGetEx(file);
            }
        // 300 files need at least 300 attempts; the surplus proves that the troubles really made
        // downloads fail.
        Assert.True(attempts > 350, $"only {attempts} attempts");
        Assert.Empty(Directory.GetFiles(Util.GetWritablePath("f"), "*.version"));

        // Stops the threads at frames 50, 150, 250 and so on, and starts six again ten frames
        // later, so that stopping and restarting falls among running downloads.
        void RestartNowAndThen()
        {
            if (++frames % 100 == 50) downloads.Downloader.SetThreadStartFlag(false);
            if (frames % 100 == 60) downloads.Downloader.Start(6);
        }
    }

    [Fact]
    public void An_interrupted_large_download_is_resumed()
    {
        var file = downloads.Offer("/map.bin", 50_000);
        Server.Misbehave = _ => new Trouble { CutAfter = 20_000 };
        var cut = downloads.Fetch(file);
        // AwaitsRetry is false: the failure is final for this request, and resuming is left to the
        // next one.
        Assert.Equal((FAILED, false), (cut.Result, cut.AwaitsRetry));
        Assert.Equal("7", File.ReadAllText(Side(file)));

        Server.Misbehave = null;
        Assert.Equal(SUCCESS, downloads.Fetch(file).Result);
        // Bytes 0 to 19,999 are on disk, so the range begins at the first missing one.
        Assert.Equal("bytes=20000-", LastRange);
        Assert.Equal(file.md5, Util.Md5file(file.OutputPath));
        Assert.False(File.Exists(Side(file)));
    }

    [Theory]
    [InlineData("7", true), InlineData("6", false), InlineData("", false), InlineData("77", false), InlineData(null, false)]
    public void A_partial_file_is_resumed_only_when_its_side_file_names_the_version(string? version, bool isResumed)
    {
        var file = downloads.Offer("/map.bin", 50_000);
        Leave(file, Content(file)[..30_000], version);
        Assert.Equal(SUCCESS, downloads.Fetch(file).Result);
        Assert.Equal(isResumed ? "bytes=30000-" : "bytes=0-", LastRange);
        Assert.Equal(file.md5, Util.Md5file(file.OutputPath));
    }

    [Fact]
    public void A_large_file_that_arrived_but_was_not_recorded_is_not_downloaded_again()
    {
        var file = downloads.Offer("/map.bin", 50_000);
        // Recording fails while the file itself arrives completely. File and side file stay, so
        // the next Fetch has only to verify and record them, which the single request at the end
        // proves.
        downloads.IsFull = true;
        Assert.Equal(FAILED, downloads.Fetch(file).Result);
        Assert.Equal(50_000, WWWDownloader2.ResumableLength(file.OutputPath, file.version));

        downloads.IsFull = false;
        Assert.Equal(SUCCESS, downloads.Fetch(file).Result);
        Assert.Single(Server.Requests);
        Assert.False(File.Exists(Side(file)));
    }

    [Fact]
    public void A_file_that_is_there_already_is_only_verified()
    {
        var file = downloads.Offer("/map.bin", 50_000);
        byte[] content = Content(file);
        // Counted after Content, which makes a request of its own.
        int requests = Server.Requests.Count;
        Leave(file, content);
        Assert.Equal(SUCCESS, downloads.Fetch(file).Result);
        // One byte too many under the right version: the digest fails, the file is deleted and its
        // record falls to version 0, all without asking the server.
        Leave(file, [.. content, 1]);
        Assert.Equal(MD5_NOT_MATCH, downloads.Fetch(file).Result);
        Assert.False(File.Exists(file.OutputPath));
        Assert.Equal(0, downloads.Records[file.Path].Version);
        Assert.Equal(requests, Server.Requests.Count);
    }

    [Fact]
    public void A_reply_that_is_not_the_requested_range_is_not_appended_to_the_file()
    {
        var file = downloads.Offer("/map.bin", 50_000);
        byte[] content = Content(file);
        // Each case starts with 30,000 of 50,000 bytes. The third is the subtle one: it delivers
        // exactly the 20,000 bytes that are missing, but from offset 10,000, so only Content-Range
        // reveals the mistake. Status 416 empties the partial file, and a complete reply with
        // status 200 replaces it.
        foreach (var (answer, result, left) in new[]
        {
            (WebReply.Text("<html>please log in</html>"), FAILED, 30_000),
            (new WebReply(206, content) { Headers = { ["Content-Range"] = "bytes 0-49999/50000" } }, FAILED, 30_000),
            (new WebReply(206, content[10_000..30_000]) { Headers = { ["Content-Range"] = "bytes 10000-29999/50000" } }, FAILED, 30_000),
            (WebReply.Text("too far", 416), FAILED, 0),
            (new WebReply(200, content), SUCCESS, 50_000),
        })
        {
            Leave(file, content[..30_000]);
            Server.Answer("/res/map.bin", answer);
            Assert.Equal(result, downloads.Fetch(file).Result);
            Assert.Equal(left, new FileInfo(file.OutputPath).Length);
        }
    }

    [Fact]
    public void Stopping_the_threads_ends_a_large_download_and_keeps_the_partial_file()
    {
        var file = downloads.Offer("/map.bin", 5_000_000);
        Server.Misbehave = _ => new Trouble { Pause = TimeSpan.FromMilliseconds(10) };
        downloads.Downloader.StartRequestGetEx(file);
        // Waits until data has demonstrably arrived, so that the stop hits a download in progress.
        Assert.True(SpinWait.SpinUntil(() => downloads.Downloader.GetDownloadSizeForSpeed() > 8000, 60_000));
        downloads.Downloader.SetThreadStartFlag(false);
        var stopped = (WWWDownloader2.DownResInfoEx)downloads.Wait()[0];
        Assert.Equal((FAILED, "download stopped"), (stopped.Result, stopped.Error));
        Assert.True(File.Exists(Side(file)) && new FileInfo(file.OutputPath).Length >= 8000);
    }

    [Fact]
    public void With_the_MD5_check_off_only_files_that_decide_what_runs_need_their_digest()
    {
        downloads.BCheckMd5 = false;
        var small = downloads.Offer("/a.bin", 100);
        var large = downloads.Offer("/b.bin", 50_000);
        string md5 = small.md5;
        small.md5 = large.md5 = "";
        var taken = downloads.Fetch(small);
        // The request no longer carries a digest, yet the result does: the downloader fills in the
        // one it computed from the content.
        Assert.Equal((SUCCESS, md5, 100), (taken.Result, taken.md5, taken.Buffer!.Length));
        Assert.Equal(SUCCESS, downloads.Fetch(large).Result);
        // These paths fail without a digest even though the check is off, and nothing of them
        // stays on disk.
        foreach (string path in (string[])["/scriptspak/android/c.pak", "/misc/c.lua", "/assetbundle/android/c.ebon3d", "/misc/android/kro.bytes",
            "/pack/dbpack/data_res.jwdb", "/version/remote/android_remote_file.json"])
        {
            var executed = downloads.Offer(path, 100);
            executed.md5 = "";
            Assert.Equal(MD5_NOT_MATCH, downloads.Fetch(executed).Result);
            Assert.False(File.Exists(executed.OutputPath));
        }

        File.Delete(large.OutputPath);
        // The size still counts without a digest: a reply one byte short or one byte long fails.
        Server.Misbehave = _ => new Trouble { ExtraBytes = -1 };
        Assert.Equal(FAILED, downloads.Fetch(large).Result);
        Server.Misbehave = _ => new Trouble { ExtraBytes = 1 };
        Assert.Equal(FAILED, downloads.Fetch(large).Result);
        Server.Misbehave = null;
        Assert.Equal(SUCCESS, downloads.Fetch(large).Result);
    }

    [Fact]
    public void A_reply_that_announces_too_many_bytes_is_not_downloaded()
    {
        var file = downloads.Offer("/a.bin", 100);
        Server.Answer("/res/a.bin", WebReply.Text(new('x', 60_000)));
        Server.Misbehave = _ => new Trouble { Pause = TimeSpan.FromMilliseconds(1) };
        Assert.Equal(FAILED, downloads.Fetch(file).Result);
        // No byte was counted, so the reply was turned down by its announced length of 60,000
        // before its body was read.
        Assert.Equal(0, downloads.Downloader.GetDownloadSizeForSpeed());
    }

    [Fact]
    public void A_large_bundle_is_in_memory_once_while_it_is_downloaded()
    {
        var file = downloads.Offer("/a.ebon3d", 40_000_000);
        file.IsBufferedInMemory = true;
        long before = GC.GetTotalAllocatedBytes(precise: true);
        Assert.Equal(SUCCESS, downloads.Fetch(file).Result);
        // Counts everything allocated, whether or not it has been collected since. One buffer
        // takes 40 million bytes; a second copy would bring 80 million and break the upper limit.
        Assert.InRange(GC.GetTotalAllocatedBytes(precise: true) - before, 40_000_000, 60_000_000);
    }

    [Fact]
    public void A_captive_portal_corrupts_no_file()
    {
        downloads.BCheckMd5 = false;
        var small = downloads.Offer("/a.bin", 100);
        var large = downloads.Offer("/b.bin", 50_000);
        byte[] part = Content(large)[..30_000];
        // With the digest check off, other signs must expose the page. The texts are empty, short,
        // and longer than either file, each with and without an announced length.
        foreach (string page in (string[])["", "<html>please log in</html>", new('x', 60_000)])
            foreach (bool hidesLength in (bool[])[false, true])
            {
                Server.Misbehave = _ => new Trouble { HidesLength = hidesLength };
                foreach (string path in (string[])["/res/a.bin", "/res/b.bin"]) Server.Answer(path, WebReply.Text(page));
                Leave(large, part);
                Assert.NotEqual(SUCCESS, downloads.Fetch(small).Result);
                Assert.False(File.Exists(small.OutputPath));
                Assert.Equal(FAILED, downloads.Fetch(large).Result);
                // The partial file must survive byte for byte, so that it can still be resumed
                // after the login.
                Assert.Equal(part, File.ReadAllBytes(large.OutputPath));
            }

        // Serves the content of another offered file of the same size. The digest comparison below
        // holds only because Offer gives equal content for equal sizes.
        Server.Answer("/res/b.bin", new WebReply(200, Content(downloads.Offer("/c.bin", 50_000))));
        Assert.Equal(SUCCESS, downloads.Fetch(large).Result);
        Assert.Equal(large.md5, Util.Md5file(large.OutputPath));
    }

    [Fact]
    public void Archives_and_the_data_database_go_to_their_output_paths_and_retries_to_the_backup_server()
    {
        var archive = downloads.Offer("/a.zip", 100);
        var database = downloads.Offer("/data_res.jwdb", 100);
        archive.FileType = database.FileType = FileType.ZipFile;
        // A retry count of 1 sends the request to /backup; the database, which has none set, goes
        // to /res.
        archive.RetryTime = 1;
        archive.OutputPath = Util.GetWritablePath("to/a");
        database.OutputPath = Util.GetWritablePath("to/b");
        Assert.Equal(SUCCESS, downloads.Fetch(archive).Result);
        Assert.Equal("/backup/a.zip", Server.Requests[^1].Path);
        Assert.Equal(SUCCESS, downloads.Fetch(database).Result);
        Assert.Equal("/res/data_res.jwdb", Server.Requests[^1].Path);
        Assert.Equal([100, 100], ((string[])[archive.OutputPath, database.OutputPath]).Select(path => new FileInfo(path).Length));
        // The archive is not recorded under its path; the database is.
        Assert.Equal(["/data_res.jwdb"], downloads.Records.Keys);
        // An output path that leads out of the writable folder fails the download.
        archive.OutputPath = Util.GetWritablePath("../escaped");
        Assert.Equal(FAILED, downloads.Fetch(archive).Result);
    }

    [Fact]
    public void A_silent_server_and_an_untrusted_one_fail_the_download()
    {
        downloads.ResDownloadTimeoutSecond = 1;
        var file = downloads.Offer("/a.bin", 100);
        // Three seconds of silence exceed the timeout of one second.
        Server.Misbehave = _ => new Trouble { Delay = TimeSpan.FromSeconds(3) };
        Assert.Equal(FAILED, downloads.Fetch(file).Result);
        using var untrusted = new WebServer(secure: true);
        untrusted.Put("/a.bin", new byte[100]);
        ClientInfo.resRoot = untrusted.Url;
        Assert.Equal(FAILED, downloads.Fetch(file).Result);
        // The secure server has seen no request: the connection was given up before one was sent.
        Assert.Empty(untrusted.Requests);
    }
}
