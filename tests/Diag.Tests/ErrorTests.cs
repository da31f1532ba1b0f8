/*
 * Follows an error from its source to the two places it can end: the box on the screen and the
 * upload to an error server. Most tests let a script or another thread fail in a model game, step
 * frames, and count boxes, log lines and requests. They pin down when two errors count as the
 * same, how many may wait or be sent, and that a slow or failing server doesn't hold up the game.
 * The redaction tests call the masking of credentials directly, without a game.
 */
using System.Security.Cryptography;
using System.Text;
using Actor.Tests;
using Client.Core;
using Client.Diag;
using Client.GameUI;
using Client.Net;
using Client.Platform;
using Client.Start;
using Client.Toolkit;
using TestServer;
using static Diag.Tests.Steps;

namespace Diag.Tests;

public sealed class ErrorTests
{
    /// <summary>
    /// Turns uploading on and points it at a local server, which the caller must dispose. The debug
    /// configuration is read last because the switch has to be in the table by then.
    /// </summary>
    static WebServer ReceiveErrors(ModelGame game, int status = 200)
    {
        var server = new WebServer();
        server.Answer("/errors", WebReply.Text("", status));
        ClientInfo.error_url = server.Url + "/errors";
        game.Run("ConfigTable.upload_lua_error = 1");
        ClientConfig.ReadDebugConfig();
        return server;
    }

    /// <summary>
    /// Matches the form of error_id: lower-case hexadecimal digits over the UTF-8 bytes of the
    /// text.
    /// </summary>
    static string Md5(string text) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    [Fact]
    public void A_script_that_fails_in_every_frame_gives_one_upload_and_a_box_that_closes() => Play(static game =>
    {
        using var server = ReceiveErrors(game);
        Assert.Null(BoxPart(""));
        game.Run("frames = 0; function everyFrame() frames = frames + 1; error('no [b]lantern') end");
        game.AwaitLog("upload error log success, Http Status Code: OK");
        // The bracketed tag must survive in the shown text and not be taken for markup.
        Assert.Contains("no [b]lantern", ShownError);

        game.ClickOk();
        int frames = game.Eval<int>("frames");
        game.Step(120);
        Assert.Null(ShownError);
        // The script has run and failed in each of these 120 frames, yet neither a new box nor a
        // second request came of it.
        Assert.Equal(frames + 120, game.Eval<int>("frames"));
        var form = Assert.Single(server.Requests).Form;
        Assert.Equal(["sys_type", "res_ver", "code_type", "error_id", "msg", "cur_time", "code_ver"], form.Keys);
        Assert.Equal(["110723", "lua", "0000"], [form["res_ver"], form["code_type"], form["code_ver"]]);

        // Lua evaluates the right side first, so the function is kept in failing while everyFrame
        // becomes nil. After 600 quiet frames the same error must still count as known.
        game.Run("failing, everyFrame = everyFrame, nil");
        game.Step(600);
        game.Run("everyFrame = failing");
        game.Step(2);
        Assert.Null(ShownError);

        // The scripts are loaded again.
        ClientConfig.ReadAllConfig();
        game.Step(2);
        Assert.Contains("no [b]lantern", ShownError);
    });

    [Fact]
    public void The_box_also_closes_when_the_error_has_other_numbers_in_every_frame() => Play(static game =>
    {
        // The text holds a new table address each time and a number that falls by an eighth per
        // frame. It reaches zero in frame 24 and is negative from then on, so digits, fraction and
        // sign all have to be ignored in the comparison.
        game.Run("frames = 0; function everyFrame() frames = frames + 1; error(('%s is at %f'):format(tostring {}, 3 - frames / 8)) end");
        game.Step(2);
        // The one in the box, and the six that wait.
        for (int i = 0; i < 7; i++) game.ClickOk();
        game.Step(60);
        Assert.Null(ShownError);
    });

    [Fact]
    public void An_error_with_a_changing_number_leaves_room_for_others() => Play(static game =>
    {
        using var server = ReceiveErrors(game);
        (string url, ClientInfo.error_url) = (ClientInfo.error_url!, "");
        // With the address empty, the first 60 failures can't be sent. They must not use up the
        // uploads that are expected once the address is back.
        game.Run("hp = 0; function everyFrame() hp = hp + 1; error('bad hp:' .. hp) end");
        game.Step(60);
        ClientInfo.error_url = url;
        // The changing error is sent 50 times and then no more.
        game.StepUntil(() => game.CountLog("upload error log success") == 50);
        game.Step(60);
        // Ten other errors still get through after that limit: 50 + 10 = 60.
        game.Run("for i = 1, 10 do stats:AlertWindow('lua', 'no shop_' .. i, true) end");
        game.StepUntil(() => game.CountLog("upload error log success") == 60);
        // This text lacks the chunk and line that error() puts in front, and it brings one more
        // upload. The 60 frames after it must add nothing.
        game.Run("stats:upLoadError('lua', 'bad hp:' .. hp)");
        game.StepUntil(() => game.CountLog("upload error log success") == 61);
        game.Step(60);
        Assert.Equal(61, server.Requests.Count);

        // The box closes, too.
        for (int i = 0; i < 7; i++) game.ClickOk();
        Assert.Null(ShownError);

        // The same error on another line is a new one.
        game.Run("\n\nfunction everyFrame() error('bad hp:' .. hp) end");
        game.Step(2);
        Assert.NotNull(ShownError);
    });

    [Fact]
    public void A_text_full_of_addresses_is_masked_at_once()
    {
        // At 17 characters each, this is about a million characters. A pattern that looks ahead
        // from every address to the end of the text would exceed the time limit by far.
        string addresses = string.Concat(Enumerable.Repeat("http://game/icon,", 60_000));
        var time = System.Diagnostics.Stopwatch.StartNew();
        // The whole query is masked up to the space, including the address nested in it; the
        // addresses after the space have no query and stay.
        Assert.Equal("https://game/?*** " + addresses, Redaction.Apply("https://game/?uid=http://3 " + addresses));
        Assert.InRange(time.Elapsed.TotalSeconds, 0, 10);
    }

    [Fact]
    public void Frames_go_on_while_the_error_server_is_silent() => Play(static game =>
    {
        using var server = ReceiveErrors(game);
        // The server takes a request but keeps its reply back for a minute.
        server.Misbehave = static _ => new() { Delay = TimeSpan.FromMinutes(1) };
        game.Run("frames = 0; function everyFrame() frames = frames + 1; error('no lantern') end");
        game.StepUntil(() => server.Requests.Count > 0);
        game.Run("frames = 0");
        // Counting starts only when a request is under way, so all 60 frames fall into the wait.
        game.Step(60);
        Assert.Equal(60, game.Eval<int>("frames"));
        // A frame that had waited for the server would have seen the attempt time out.
        Assert.Equal(0, game.CountLog("http request WebException"));
    });

    [Fact]
    public void Six_errors_wait_for_the_box_and_native_ones_stay_out() => Play(static game =>
    {
        // Logged before the others, it would be the first in the box if native errors were shown.
        JLog.LogError("native");
        // All seven arrive before a frame is stepped, so none is in the box yet and the seventh
        // finds the six places taken. The 60 lines make each text long enough to scroll.
        game.Run("for i = 1, 7 do StatHelper.Instance:AlertWindow('lua', 'error ' .. i .. ('\\nline'):rep(60), true) end");
        game.Step();
        var scroll = BoxPart("/Scroll")!.Get<UIScrollView>()!;
        for (int i = 1; i <= 6; i++)
        {
            Assert.StartsWith($"error {i}\n", ShownError);
            Assert.Equal(0, scroll.verticalScrollBar!.value, 0.01);
            // Scrolls to the end, so the next round shows that a new error starts at the top
            // again.
            scroll.verticalScrollBar.value = 1;
            game.ClickOk();
        }
        Assert.Null(ShownError);
        Assert.Equal(0, game.CountLog("start upload"));

        game.Run("StatHelper.mErrorPrint = false; StatHelper.Instance:AlertWindow('lua', 'unseen', true)");
        game.Step(2);
        Assert.Null(ShownError);
    });

    [Fact]
    public void An_error_is_keyed_by_its_beginning_and_is_uploaded_only_once() => Play(static game =>
    {
        // This attempt has no address to send to. The same text is raised again below with a
        // server present, and is still not sent: the failed attempt has used up its turn.
        game.Run("stats:upLoadError('lua', 'early')");
        game.AwaitLog("Have not get the ClientInfo.error_url, can't send wwwform");
        using var server = ReceiveErrors(game);
        game.Run("""
            stats:AlertWindow('lua', 'early', true)
            stats:AlertWindow('对齐方式', 'not for upload', false)
            for _, text in ipairs { ('a'):rep(200), ('b'):rep(201), ('b'):rep(199) .. 'other' } do stats:AlertWindow('c#', text, true) end
            """);
        game.StepUntil(() => game.CountLog("upload error log success") == 2);
        // The third start is that of the early error; the other two are those that succeeded.
        Assert.Equal(3, game.CountLog("start upload"));
        // Up to 200 characters the whole text is the key, beyond that its first 199. The texts of
        // 201 and 204 characters share those 199, so only the first of them is sent, in full
        // length.
        Assert.Equal([(Md5(new('a', 200)), 200), (Md5(new('b', 199)), 201)],
            server.Requests.Select(static request => (request.Form["error_id"], request.Form["msg"].Length)).OrderBy(static sent => sent.Length));
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", game.Eval<string>("stats:StrToMD5('abc')"));
    });

    [Fact]
    public void Errors_of_other_threads_arrive_and_a_failed_upload_raises_no_other() => Play(static game =>
    {
        using var server = ReceiveErrors(game, status: 500);
        var workers = Enumerable.Range(0, 4).Select(static i => new Thread(() =>
        {
            for (int repeat = 0; repeat < 100; repeat++) JLog.LogError("worker {0}", i);
        })).ToList();
        workers.ForEach(static worker => worker.Start());
        workers.ForEach(static worker => worker.Join());
        // The 400 reports made by the threads shrink to four, one per distinct text, and are
        // handled as the game steps.
        game.StepUntil(() => game.CountLog("upload error log failed") == 4);
        game.Step(10);
        Assert.Equal(4, game.CountLog("start upload c# error"));
        // Each upload is tried three times before it is given up. The ten frames before this would
        // show any error that a failed upload had raised itself.
        Assert.Equal(4 * 3, server.Requests.Count);
        Assert.Contains(game.LogLines, static line => line.EndsWith("Http Status Code: InternalServerError"));
    });

    [Fact]
    public void Credentials_are_neither_shown_nor_uploaded() => Play(static game =>
    {
        using var server = ReceiveErrors(game);
        // The values in this login reply become known as secrets and are masked wherever they turn
        // up later, even without a name beside them.
        PlatformSDK.Instance.nativeLoginCallback("""local@f00d-9876543210@{"uid":"mara","access_token":"k3y-0123456789"}""");
        // Level 0 keeps Lua from putting a position in front of the text, so the message begins
        // with "got".
        game.Run("PlatformSDK.Instance:OpenLogin(function(result) "
            + "error('got ' .. result .. ' with k3y-0123456789 f00d-9876543210 for /pay?token=abc&x=1, password = \"hunter\"', 0) end)");
        game.AwaitLog("upload error log success");
        var form = server.Requests[0].Form;
        Assert.All([ShownError, form["msg"]], static text => Assert.StartsWith("got *** with *** *** for /pay?token=***&x=1, password = \"***\"", text));
        // The key is computed from the masked text, so it doesn't depend on the secret either.
        Assert.Equal(Md5(form["msg"].Length <= 200 ? form["msg"] : form["msg"][..199]), form["error_id"]);
    });

    /// <summary>
    /// Where a value ends depends on its notation. A bare one ends at a space or an ampersand, a
    /// quoted one at its closing quote, skipping escaped quotes, or at the line's end if that quote
    /// is missing; a header loses its whole line. Neighbouring values such as uid stay readable,
    /// but a full address loses its entire query.
    /// </summary>
    [Theory]
    [InlineData("token: abc next", "token: *** next")]
    [InlineData("access_token=a.b-c&uid=3", "access_token=***&uid=3")]
    [InlineData("""{"password":"a, \"b\"","uid":3}""", """{"password":"***","uid":3}""")]
    [InlineData("""body: "{\"token\":\"abc\",\"uid\":3}" failed""", """body: "{\"token\":\"***\",\"uid\":3}" failed""")]
    [InlineData("Authorization: Bearer abc.def==\nHost: game", "Authorization: ***\nHost: game")]
    [InlineData("headers['Authorization'] = 'Basic YWJj', 3", "headers['Authorization'] = '***', 3")]
    [InlineData("sent bearer abc.def to 3", "sent bearer *** to 3")]
    [InlineData("session_id = \"cut off\nnext line", "session_id = \"***\nnext line")]
    [InlineData("Set-Cookie: SESSION=abc; Path=/\nHost: game", "Set-Cookie: ***\nHost: game")]
    [InlineData("X-Api-Key: abc secret_key=abc", "X-Api-Key: *** secret_key=***")]
    [InlineData("token = \"12:ab\"", "token = \"***\"")]
    [InlineData("GET https://game/pay?sign=abc&data=%7B%22token%22%3A1%7D failed", "GET https://game/pay?*** failed")]
    public void A_value_named_as_a_credential_is_masked_in_any_notation(string text, string masked) => Assert.Equal(masked, Redaction.Apply(text));

    /// <summary>
    /// The counterpart to the cases above: "token = nil" looks like an assignment but holds no
    /// value, and "bearer" is followed by an ordinary word.
    /// </summary>
    [Theory]
    [InlineData("main.lua:3: unexpected token near 'end'")]
    [InlineData("login.lua:3: token = nil, uid = 3")]
    [InlineData("[string \"return token\"]:1: in method 'token:refresh()'")]
    [InlineData("the torch bearer has no model")]
    public void An_error_that_only_mentions_credentials_stays_readable(string text) => Assert.Equal(text, Redaction.Apply(text));

    [Fact]
    public void The_games_requests_do_not_wait_for_the_error_server_and_surplus_errors_are_dropped() => Play(static game =>
    {
        using var server = ReceiveErrors(game);
        server.Misbehave = static request => request.Path == "/errors" ? new() { Delay = TimeSpan.FromMinutes(1) } : null;
        // The texts differ in length, but those above 200 characters share a key, so about 200
        // distinct errors remain. Far fewer may start while the server is silent.
        game.Run("for i = 1, 1000 do stats:AlertWindow('lua', ('x'):rep(i), true) end");
        game.StepUntil(() => server.Requests.Count > 0);
        Assert.InRange(game.CountLog("start upload"), 5, 50);

        bool isAnswered = false;
        // Goes to another path of the same server, which answers at once, so any delay would come
        // from waiting behind the errors.
        HttpAccessor.Instance.StartRequestGetEx(server.Url + "/game", _ => isAnswered = true, 0, 0, null, null);
        game.StepUntil(() => isAnswered);
        // The error server has not even been given up.
        Assert.Equal(0, game.CountLog("http request WebException " + ClientInfo.error_url));
    });

    [Fact]
    public void A_long_reply_of_the_error_server_is_not_read() => Play(static game =>
    {
        using var server = ReceiveErrors(game);
        // The status is a success, but a reply beyond the size limit makes the upload count as
        // failed.
        server.Answer("/errors", new WebReply(200, new byte[10_000_000]));
        // All of it would take 50 seconds.
        server.Misbehave = static _ => new() { Pause = TimeSpan.FromSeconds(0.1), Piece = 20_000 };
        game.Run("stats:AlertWindow('lua', 'no lantern', true)");
        game.AwaitLog("upload error log failed: the reply is longer than");
    });

    [Theory, InlineData(true), InlineData(false)]
    public void The_box_draws_its_text_also_without_the_games_font(bool hasFont) => Play(game =>
    {
        if (!hasFont)
        {
            // The font file is deleted first and both caches are emptied after it, so the label
            // can't go on using a font loaded earlier.
            File.Delete(ModelGame.FileOf("gui/Font/semibold"));
            UILabel.ClearFont();
            FontCache.mDefaultFont = null;
        }
        game.Run("function everyFrame() local lantern; return lantern.flame end");
        game.Step(30);
        var picture = game.Screenshot(saveAs: ShotFile("error-box-" + hasFont));
        // Counts bright pixels in a strip 270 wide from column 100. The 40 rows with text hold
        // 10,800 pixels, so the upper bound of 3000 rules out a filled area as well as a blank
        // one; the rows above the text must have none.
        int Letters(int fromRow, int toRow) => Enumerable.Range(fromRow, toRow - fromRow)
            .Sum(y => picture.AsSpan(y * ModelGame.Width + 100, 270).ToArray().Count(static pixel => pixel.R > 170));
        Assert.InRange(Letters(200, 240), 30, 3000);
        Assert.Equal(0, Letters(90, 130));
    }, openGl: true);

    [Fact]
    public void The_portrait_box_fits_a_portrait_window_and_closes() => Play(static game =>
    {
        // The orientation and the interface size are set before the box is opened, so that it is
        // laid out for portrait.
        ClientInfo.IsHorizontal = false;
        var ui = GameUIManager.instance!;
        (ui.mWidth, ui.mHeight) = (720, 1280);
        ui.rate = 720 / 1280f;
        // The window is half the size of the interface with the same ratio, so a corner outside it
        // means a layout that is too wide or too high.
        game.Run("Util.SetScreenResolution(360, 640)");
        game.Run("StatHelper.Instance:AlertWindow('lua', ('a long line of words '):rep(9), true)");
        game.Step(30);
        foreach (var corner in BoxPart("")!.GetAllInChildren<UIWidget>().SelectMany(static widget => widget.worldCorners.ToArray()))
            Assert.True(ui.camera!.WorldToScreen(corner) is { X: >= 0 and <= 360, Y: >= 0 and <= 640 }, $"{corner} is off the screen");
        game.ClickOk();
        Assert.Null(ShownError);
    });
}
