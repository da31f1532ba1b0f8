/*
 * Checks the remote console over real local TCP connections: Lua text sent by a tool runs when the
 * script host is updated, and messages go back to the tool. Send writes a text and then updates
 * frames until the global ran holds the value the text assigns, so one exchange finishes before
 * the next begins.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Client.Core;
using Client.Script;
using Client.Toolbox;

namespace Script.Tests;

public sealed class ConsoleTests : IDisposable
{
    readonly GameScripts scripts = new();

    public void Dispose() => scripts.Dispose();

    [Fact]
    public async Task Lua_sent_by_a_local_tool_runs_in_the_next_frame()
    {
        // Port 0 lets the system choose a free port, which Port holds once the server is enabled.
        // Enabling it again must keep that port.
        TCPRemoteServer.Port = 0;
        Util.EnableRemoteDebug();
        int port = TCPRemoteServer.Port;
        Util.EnableRemoteDebug();
        Assert.Equal(port, TCPRemoteServer.Port);

        // The text fails after setting ran, and its tool disconnects; the server must still serve
        // the next one.
        using (var tool = await Connect()) await Send(tool, "ran = 'first' nothing()");
        using var next = await Connect();
        await Send(next, "ran = 'second \u00e9'");
        Assert.Contains(scripts.LuaLog, line => line.Contains("attempt to call global 'nothing'"));
        TCPRemoteServer.SendBackMsg("answer");
        byte[] answer = new byte[6];
        await next.GetStream().ReadExactlyAsync(answer, TestContext.Current.CancellationToken);
        Assert.Equal("answer", Encoding.ASCII.GetString(answer));

        // The body of a web page's request would come with a later read.
        using var browser = await Connect();
        browser.ReceiveTimeout = 60_000;
        browser.GetStream().Write("POST / HTTP/1.1\r\n\r\n"u8);
        // Reading 0 bytes means the server closed the connection. The timeout turns a hang into a
        // failure.
        Assert.Equal(0, browser.GetStream().Read(answer));
        using var third = await Connect();
        // Starting with GET does not make a text a web request, so this one still runs.
        await Send(third, "GET = 'third' ran = GET");

        async Task<TcpClient> Connect()
        {
            var client = new TcpClient();
            await client.ConnectAsync(IPAddress.Loopback, port);
            return client;
        }

        // Steps frames until the text has run.
        async Task Send(TcpClient tool, string lua)
        {
            await tool.GetStream().WriteAsync(Encoding.Latin1.GetBytes(lua));
            // Takes the text between the first pair of quotes. The é is sent as a single Latin-1
            // byte and is expected to arrive as a question mark.
            string expected = lua.Split('\'')[1].Replace('\u00e9', '?');
            for (int frame = 0; !expected.Equals(scripts.Get("ran")); frame++)
            {
                Assert.True(frame < 10_000, "the text has not run");
                await Task.Delay(5);
                scripts.Host.Update();
            }
        }
    }
}
