/*
 * Lua scripts send HTTP requests to a local WebServer here, and the tests compare what the script
 * callbacks hear with what the server received. The constructor registers two script classes,
 * starts a new HttpAccessor and defines the Lua function request, whose callback passes its
 * arguments on to hear. Replies reach the scripts while frames run, so a test starts its requests
 * with scripts.Run and then calls Hear, which runs frames until enough events have come.
 * HttpAccessor and the ClientInfo flags are static state shared by the tests, so they are set up
 * and cleared around each one.
 */
using System.Text;
using Client.Core;
using Client.Net;
using Client.Platform;
using Client.Script;
using Client.Start;
using Client.Toolbox;
using EbonEngine;
using TestServer;

namespace Net.Tests;

public sealed class ScriptRequestTests : IDisposable
{
    const string Key = "0123456789abcdef0123456789abcdef", Vector = "fedcba9876543210";
    readonly Scripts scripts = new();
    readonly WebServer server = new();

    public ScriptRequestTests()
    {
        // Single throws when a class is missing from Pending or listed twice, so a registration
        // that has gone wrong stops the setup here and not later as a nil value inside Lua.
        foreach (string name in (string[])["HttpManager", "UploadFile"])
            LuaClasses.Pending.Single(c => c.Name == name).Register!(LuaScriptMgr.Instance.GetL());
        // The accessor is a singleton, so the one of an earlier test is destroyed before a new one
        // is started. Start, OnUpdate and OnDestroy are called by hand throughout these tests.
        HttpAccessor.DestroyInstance();
        HttpAccessor.Instance.Start();
        // With two dollar signs only doubled braces are filled in, which leaves Lua's single
        // braces alone. Parameters are a flat list read in steps of two, so {'n', '1', 'b', '2'}
        // becomes two SetParams calls, and nil counts as an empty list. The callback keeps the
        // path given to request and puts it first in each event.
        scripts.Run($$"""
            server = '{{server.Url}}'
            function request(path, parameters)
                local it = HttpManager.New()
                it:SetUrl(server .. path)
                it:SetConnectTimeOut(5)
                it:SetCallBackFunc(function(...) hear(path, ...) end)
                for i = 1, #(parameters or {}), 2 do it:SetParams(parameters[i], parameters[i + 1]) end
                return it
            end
            """);
    }

    public void Dispose()
    {
        // Both flags are static and would make the requests of a later test go out encrypted.
        ClientInfo.IsPrivateCfuLink = false;
        ClientInfo.IsTimeCfuLink = false;
        HttpAccessor.Instance.OnDestroy();
        server.Dispose();
        scripts.Dispose();
    }

    /// <summary>Runs frames until the scripts have reported that many events.</summary>
    string[] Hear(int count = 1)
    {
        // Reading scripts.Heard takes the events out, so they are gathered in a list over the
        // frames. One frame may bring several events, hence the result can be longer than count.
        // After 60 seconds the assertion fails and names what was heard until then.
        var heard = new List<string>();
        Assert.True(SpinWait.SpinUntil(() =>
        {
            HttpAccessor.Instance.OnUpdate();
            scripts.Host.Stage.Step();
            heard.AddRange(scripts.Heard);
            return heard.Count >= count;
        }, 60_000), string.Join("; ", heard));
        return [.. heard];
    }

    [Fact]
    public void Parameters_go_out_in_their_order_as_a_query_or_a_form()
    {
        server.Answer("/a", WebReply.Text("你好"));
        server.Answer("/none", new WebReply(204, []));
        scripts.Run("local it = request('/a', {'n', '1', 'b', 'x&y#z %2B', 'n', '3'}) it:AsyncHttpRequest() "
            + "it:SetIsPost(true) it:AsyncHttpRequest() request('/none'):AsyncHttpRequest()");
        // After the path come the result code, the text, its length and a flag. The length counts
        // characters: 你好 gives 2, though it has 6 bytes in UTF-8. An empty 204 reply is reported
        // as -1.
        Assert.Equal(["/a,1,你好,2,true", "/a,1,你好,2,true", "/none,-1,,0,true"], Hear(3));
        // The second value for n replaces the first but keeps its place before b. In the query &,
        // # and the blank are escaped while the %2B already there stays as it is; in the form
        // below the same text comes back unchanged.
        Assert.Equal("/a?n=3&b=x%26y%23z%20%2B", server.Requests[0].Target);
        Assert.Equal(("/a", "3", "x&y#z %2B"), (server.Requests[1].Target, server.Requests[1].Form["n"], server.Requests[1].Form["b"]));
        Assert.Equal(["n", "b"], server.Requests[1].Form.Keys);
        Assert.DoesNotContain(scripts.Log, line => line.Contains("%26"));

        scripts.Run("local it = request('/a?x=1', {'a', '1'}) it:SetParams(nil, 'b') it:AsyncHttpRequest()");
        Hear();
        // The parameters are appended with a question mark of their own even if the URL has a
        // query, and a parameter whose name is nil is left out.
        Assert.Equal("/a?x=1?a=1", server.Requests[^1].Target);
    }

    [Fact]
    public void A_reply_saved_to_a_file_reports_success_only_when_it_was_written()
    {
        server.Put("/dl/a.zip", [1, 2, 3]);
        scripts.Run("""
            for _, folder in ipairs({'dl', '../dl'}) do
                local it = request('/dl/a.zip')
                it:SetWriteFileMode(true)
                it:SetDownloadPath(folder)
                it:AsyncHttpRequest()
            end
            local missing = request('/missing.zip')
            missing:SetWriteFileMode(true)
            missing:AsyncHttpRequest()
            """);
        // Replies may arrive in any order, so they are sorted; '-' comes before '1' in ordinal
        // order. The folder '../dl' leads out of the writable folder and nothing is written there.
        // The flag at the end is false where a file was asked for and none was saved.
        Assert.Equal(["/dl/a.zip,-1,a.zip could not be written,26,false", "/dl/a.zip,1,a.zip,5,true", "/missing.zip,-1,404 Error,9,false"],
            Hear(3).Order(StringComparer.Ordinal));
        Assert.Equal([1, 2, 3], File.ReadAllBytes(Util.GetWritablePath("dl/a.zip")));
    }

    [Fact]
    public void Encrypted_parameters_reach_the_gateway_and_only_its_replies_are_decrypted()
    {
        ClientInfo.IsPrivateCfuLink = true;
        ClientInfo.IsTimeCfuLink = true;
        ConfuseParamUtil.myKey = Key;
        ConfuseParamUtil.myIV = Vector;
        server.Answer("/api/gateway_v2.php", static request => new WebReply(200, request.Body)); // an echo is encrypted with the same key
        // The last part of the path is exchanged for gateway_v2 and its extension is kept:
        // /fail/api/login goes to /fail/api/gateway_v2, and /api/login.php to /api/gateway_v2.php.
        server.Answer("/fail/api/gateway_v2", WebReply.Text("no", 500));
        server.Answer("/plain", WebReply.Text("plain"));
        scripts.Run("""
            local it = request('/fail/api/login')
            it:AsyncHttpRequest()
            it:SetUrl(server .. '/plain')
            it:AsyncHttpRequest()
            request('/api/login.php?v=1', {'name', 'a"b&c=d\\', 'name2', 'ü'}):AsyncHttpRequest()
            """);
        string[] heard = Hear(3);
        // Both events begin with /fail/api/login because the callback holds the path given to
        // request, not the URL set later. The error and the plain reply arrive as readable text,
        // so neither went through decryption.
        Assert.Equal(["/fail/api/login,-1,500 Error,9,true", "/fail/api/login,1,plain,5,true"], heard[..2]);
        // The echo shows what was enciphered: ts_module comes from the file name login, v from the
        // query, then the parameters with quote and backslash escaped for JSON. More fields
        // follow, hence StartsWith.
        Assert.StartsWith("""/api/login.php?v=1,1,{"ts_module":"login","v":"1","name":"a\"b&c=d\\","name2":"ü",""", heard[2]);
        Assert.All(server.Requests.Where(request => request.Path != "/plain"),
            request => Assert.Equal(("POST", false), (request.Method, request.Target.Contains('?'))));

        ConfuseParamUtil.myKey = "";
        scripts.Run("request('/api/login.php', {'password', 'x'}):AsyncHttpRequest()");
        Assert.StartsWith("/api/login.php,-1,the parameters could not be enciphered", Hear()[0]);
        // Three requests came before this one, so the count proves that parameters which cannot be
        // enciphered are not sent at all.
        Assert.Equal(3, server.Requests.Count);
    }

    [Fact]
    public void The_host_can_send_requests_for_scripts_and_each_gets_its_own_reply()
    {
        server.Answer("/a", WebReply.Text("from the host"));
        server.Answer("/b", WebReply.Text("b"));
        // The reply to /a is held back so that /b could overtake it; the events below must still
        // pair each path with its own text.
        server.Misbehave = static request => request.Path == "/a" ? new Trouble { Delay = TimeSpan.FromMilliseconds(200) } : null;
        _ = new GameObject("GameMain");
        Client.Start.ClientHooks.Bind();
        PlatformMsgHandler.Init();
        scripts.Run("request('/a', {'b', '2'}):AsyncHttpGetRequest() request('/none'):AsyncHttpGetRequest() request('/b'):AsyncHttpGetRequest()");
        // Nothing is registered for /none. Sent this way, the failure arrives with an empty text
        // instead of '404 Error'.
        Assert.Equal(["/a,1,from the host,13,true", "/none,-1,,0,true", "/b,1,b,1,true"], Hear(3));
        Assert.Equal("2", server.Requests[0].Query["b"]);
    }

    [Fact]
    public void An_upload_is_cancelled_when_a_request_is_answered_but_not_when_another_upload_is()
    {
        Directory.CreateDirectory(Application.Folders.Writable);
        File.WriteAllText(Util.GetWritablePath("voice.amr"), "sound");
        server.Answer("/up", WebReply.Text("stored"));
        server.Answer("/a", WebReply.Text("a"));
        // The global again is nil at first, so the first reply starts a second upload from inside
        // the callback and later replies start none.
        scripts.Run("""
            upload = request('/up', {'id', '7', 'ID', '8'})
            upload:SetContentType('audio/amr')
            upload:SetUpLoadPath('voice', 'voice.amr')
            upload:SetCallBackFunc(function(...)
                hear('/up', ...)
                if not again then again = true upload:StartToUploadFile() end
            end)
            upload:StartToUploadFile()
            """);
        Assert.Equal(["/up,1,stored,6,true", "/up,1,stored,6,true"], Hear(2));
        // Names that differ only in case stay two separate fields, and the file follows them as
        // the last part.
        Assert.Equal([("id", "7"), ("ID", "8"), ("voice", "sound")], server.Requests[0].Parts.Select(part => (part.Name, part.Text)));
        Assert.Equal("voice.amr", server.Requests[0].Parts[^1].FileName);

        var heard = new ManualResetEventSlim();
        int uploads = 0;
        server.Misbehave = _ =>
        {
            if (Interlocked.Increment(ref uploads) == 2) heard.Wait(60_000);
            return null;
        };
        scripts.Run("upload:StartToUploadFile()");
        // No frame runs while this waits, so the first reply is still undelivered when the second
        // upload starts. That second one is held by the server, and the first must be heard
        // nevertheless.
        Assert.True(SpinWait.SpinUntil(() => server.Requests.Count == 3, 60_000));
        scripts.Run("upload:StartToUploadFile()");
        Assert.Equal(["/up,1,stored,6,true"], Hear());
        heard.Set();
        Assert.Equal(["/up,1,stored,6,true"], Hear());

        heard.Reset();
        server.Misbehave = request =>
        {
            if (request.Path == "/up") heard.Wait(60_000);
            return null;
        };
        scripts.Run("upload:StartToUploadFile() upload:SetUrl(server .. '/a') upload:AsyncHttpRequest()");
        Assert.Equal(["/up,1,a,1,true"], Hear());
        heard.Set();
        // The released upload gets time to answer, and the single update after it would deliver
        // that answer if the request to /a had not cancelled the upload.
        Thread.Sleep(100);
        HttpAccessor.Instance.OnUpdate();
        Assert.Empty(scripts.Heard);

        // The URL is still /a here. The callback starts an upload while that answer is being
        // delivered, so older uploads must be cancelled before the callback runs, or 'stored'
        // would not be heard.
        scripts.Run("""
            upload:SetCallBackFunc(function(_, text)
                hear(text)
                if text == 'a' then upload:SetUrl(server .. '/up') upload:StartToUploadFile() end
            end)
            upload:AsyncHttpRequest()
            """);
        Assert.Equal(["a", "stored"], Hear(2));
    }

    [Fact]
    public void Images_are_uploaded_under_a_fixed_name_and_saved_in_the_requested_format()
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        string folder = Application.Folders.Writable + "/heads";
        Directory.CreateDirectory(folder);
        byte[] picture = new Image(3, 2).EncodePng();
        File.WriteAllBytes(folder + "/mine.png", picture);
        server.Answer("/up", WebReply.Text("stored"));
        server.Put("/head.png", picture);
        server.Put("/head.jpg", new Image(3, 2).EncodeJpeg());
        server.Put("/text", [1, 2, 3]);
        scripts.Run($$"""
            function told(name) return function(...) hear(name, ...) end end
            pictures = UploadFile.New()
            pictures:SetParams('user', 'a&b')
            pictures:StartUploadFile(server .. '/up', '{{folder}}/mine.png', told('up'))
            """);
        Assert.Equal(["up,true,stored"], Hear());
        // The part is called myFile and head.jpg although the file was mine.png, and its content
        // is sent without conversion.
        Assert.Equal([("user", null, "a&b"), ("myFile", "head.jpg", Encoding.UTF8.GetString(picture))],
            server.Requests[0].Parts.Select(part => (part.Name, part.FileName, part.Text)));

        scripts.Run($$"""
            pictures:StartDownLoadFile(server .. '/head.png', told('jpg'), '{{folder}}/new/a.jpg')
            pictures:StartDownLoadPngFile(server .. '/head.jpg', told('png'), '{{folder}}/new/a.png')
            pictures:StartDownLoadFile(server .. '/text', told('text'), '{{folder}}/b.jpg')
            pictures:StartDownLoadFile(server .. '/missing', told('missing'), '{{folder}}/c.jpg')
            pictures:StartDownLoadFile(server .. '/head.png', told('unwritable'), '{{folder}}/mine.png/d.jpg')
            pictures:StartUploadFile(server .. '/up', '{{folder}}/nothing', told('none'))
            """);
        // Six calls give five events: the upload of a file that does not exist reports nothing,
        // and the exact lists expected further down would reveal a late event. The folder new is
        // created on demand, but none can be made below the file mine.png.
        Assert.Equal([
            "jpg,true", "missing,false,404 Error", "png,true", "text,false,the answer is no picture",
            $"unwritable,false,{folder}/mine.png/d.jpg could not be written",
        ], Hear(5).Order(StringComparer.Ordinal));
        // A JPEG begins with FF D8 and a PNG with 89 followed by 'PNG'. The server sent the
        // opposite format in both cases, so the pictures were really converted.
        Assert.Equal([0xFF, 0xD8], File.ReadAllBytes(folder + "/new/a.jpg")[..2]);
        byte[] png = File.ReadAllBytes(folder + "/new/a.png");
        Assert.Equal("\u0089PNG", Encoding.Latin1.GetString(png[..4]));
        Assert.Equal(3, Image.Decode(png, "").Width);
        // Parameters set on the object go along with downloads too, and the & in the value was
        // escaped.
        Assert.Equal("a&b", server.Requests[1].Query["user"]);

        // A relative path is below the writable folder.
        scripts.Run("pictures:StartDownLoadPngFile(server .. '/head.png', told('relative'), 'heads/b.png')");
        Assert.Equal(["relative,true"], Hear());
        Assert.True(File.Exists(folder + "/b.png"));
        scripts.Run("pictures:StartUploadFile(server .. '/up', 'heads/b.png', told('again'))");
        Assert.Equal(["again,true,stored"], Hear());
    }

    [Fact]
    public void A_script_may_delete_an_image_as_soon_as_its_upload_has_begun_and_hears_of_an_unreadable_one()
    {
        new GameObject("main").Add<yClientProxy>().Enabled = false;
        string path = Application.Folders.Writable + "/photo.jpg";
        Directory.CreateDirectory(Application.Folders.Writable);
        File.WriteAllText(path, "a photo");
        server.Answer("/up", WebReply.Text("stored"));
        string upload = $"UploadFile.New():StartUploadFile(server .. '/up', '{path}', function(...) hear(...) end)";
        // The file is removed in the same script, before another frame runs, so the upload cannot
        // wait for a later frame to open it.
        scripts.Run(upload + $" os.remove('{path}')");
        Assert.Equal(["true,stored"], Hear());
        Assert.Equal("a photo", server.Requests[0].Parts[0].Text);

        // The exclusive handle stays open to the end of the test, so opening the file for the
        // upload fails, and the callback gets the reason as its second value.
        using var locked = new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.None);
        scripts.Run(upload);
        Assert.StartsWith("false,The process cannot access the file", Hear()[0]);
    }
}
