/*
 * Plays a troublesome server through Misbehave, which returns a Trouble for a request or null to
 * let it be answered normally. Request offers small files, opens the game and asks for them, and
 * the test then runs until the answers are in. The pause between retries is static, so the
 * constructor sets it anew for each test.
 */
using Client.Core;
using Client.Net;
using TestServer;
using static Client.Net.DownloadResult;
using static Client.Res.AssetPRI;

namespace Res.Tests;

/// <summary>Downloads from unresponsive or overloaded servers.</summary>
public sealed class DownloadRetryTests : IDisposable
{
    readonly OnlineGame game = new();

    public DownloadRetryTests() => WWWDownloader2.retryPauseMilliseconds = 200;

    public void Dispose() => game.Dispose();

    void Request(int files)
    {
        for (int i = 0; i < files; i++) game.Offer($"/{i}", new string('x', 3000));
        game.Open();
        for (int i = 0; i < files; i++) game.Ask($"/{i}", DownloadPRI_Necessary);
    }

    void AssertAllArrive(int files)
    {
        Request(files);
        game.Run(() => game.Answers.Count == files, "the last answer");
        Assert.All(game.Answers, answer => Assert.Equal(SUCCESS, answer.Result));
    }

    [Fact]
    public void An_unresponsive_server_is_reported_without_trying_every_file_first()
    {
        game.Service.ResDownloadTimeoutSecond = 1;
        game.Misbehave = _ => new Trouble { Delay = TimeSpan.FromSeconds(2) };
        Request(60);
        game.Run(() => !game.Answers.IsEmpty, "the failure");
        // Each answer is delayed beyond the timeout of one second. The bound of 50 shows that the
        // failure is told before all 60 files have been tried.
        Assert.InRange(game.Asked.Length, 4, 50);
    }

    [Fact]
    public void A_server_that_allows_four_connections_delivers_everything()
    {
        long[] busyUntil = new long[4];
        game.Misbehave = _ =>
        {
            lock (busyUntil)
            {
                int free = Array.FindIndex(busyUntil, static time => time <= Environment.TickCount64);
                if (free < 0) return new Trouble { Status = 503 };
                // A slot stays taken for 280 ms, about as long as a transfer: 3000 bytes in pieces
                // of 300 make ten, with pauses of 30 ms. A fifth request in that time gets 503.
                busyUntil[free] = Environment.TickCount64 + 280;
                return new Trouble { Pause = TimeSpan.FromMilliseconds(30), Piece = 300 };
            }
        };
        AssertAllArrive(30);
    }

    [Fact]
    public void A_server_that_limits_the_request_rate_delivers_everything()
    {
        var served = new Dictionary<long, int>();
        game.Misbehave = _ =>
        {
            long window = Environment.TickCount64 / 200;
            // Refused requests count too. At 20 answers per window of 200 ms, 200 files need at
            // least ten windows.
            lock (served) return (served[window] = served.GetValueOrDefault(window) + 1) > 20 ? new Trouble { Status = 429 } : null;
        };
        AssertAllArrive(200);
    }

    [Fact]
    public void A_line_that_drops_the_first_connection_of_every_file_costs_no_pause()
    {
        // A single pause of this length would hold up the test. Requests under /res/ are refused,
        // so the files must come from the other root at once.
        WWWDownloader2.retryPauseMilliseconds = 60_000;
        game.Misbehave = static path => path.StartsWith("/res/") ? new Trouble { Refuse = true } : null;
        AssertAllArrive(60);
    }

    [Fact]
    public void Without_a_backup_root_retries_go_to_the_main_root()
    {
        ClientInfo.resRootBak = null;
        // The first request gets 503, so success depends on a retry.
        game.Misbehave = _ => game.Asked.Length <= 1 ? new Trouble { Status = 503 } : null;
        AssertAllArrive(1);
    }

    /// <summary>
    /// Unescaped in a URL, # would begin a fragment and ? a query, and %20 would stand for a space.
    /// </summary>
    [Theory, InlineData("/a#b"), InlineData("/a?b"), InlineData("/a%20b"), InlineData("/a b+c/灯")]
    public void A_name_with_reserved_URL_characters_is_downloaded(string path)
    {
        game.Offer(path, "x");
        game.Open();
        game.Ask(path, DownloadPRI_High);
        game.Run(() => !game.Answers.IsEmpty, "the answer");
        Assert.Equal([(path, SUCCESS)], game.Answers);
    }
}
