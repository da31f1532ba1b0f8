/*
 * Runs the network manager against a local game server, with scripts receiving its events. The
 * constructor registers the script classes, defines three script callbacks that report through
 * hear, and starts a new manager. A test acts through Connect, a script or the server and then
 * calls Hear, which runs frames until enough reports have come. The manager and the Protocal
 * buffers are static, so the state is set up anew for each test, and Dispose stops the heartbeat
 * and the manager before the server and the scripts go.
 */
using Client.Core;
using Client.Net;
using Client.Script;
using TestServer;

namespace Net.Tests;

public sealed class GameLinkTests : IDisposable
{
    readonly Scripts scripts = new();
    readonly GameServer server = new();
    readonly NetManager network;

    public GameLinkTests()
    {
        // Instance is read only after this, so that the test does not go on with a manager an
        // earlier test has used.
        NetManager.DestroyInstance();
        network = NetManager.Instance;
        foreach (string name in (string[])["Singleton_NetManager", "NetManager", "Protocal"])
            LuaClasses.Pending.Single(c => c.Name == name).Register!(LuaScriptMgr.Instance.GetL());
        // The first callback keeps the connection's id in the global link. The others compare
        // their id with it, so a reported true means that the event belongs to this connection.
        scripts.Run("""
            function OnNetAsyncConnected(success, handle, id) hear('connected', success) link = id end
            function OnNetDisconnect(id) hear('ended', id == link) end
            function OnNetRecv(type, id) hear(type, id == link, Protocal.ReadFMT('is8')) end
            """);
        ProtocalAnalyze.RegisterRecvCallback();
        network.OnInit();
        network.Start();
    }

    public void Dispose()
    {
        HeartbeatThread.Instance.Stop();
        network.OnDestroy();
        server.Dispose();
        scripts.Dispose();
    }

    /// <summary>Runs frames until the scripts have reported that many events.</summary>
    string[] Hear(int count)
    {
        var heard = new List<string>();
        // Heard yields only what came since it was last read, so the reports are gathered over the
        // frames. The text is joined after the wait has ended and so lists what did arrive before
        // a timeout.
        Assert.True(SpinWait.SpinUntil(() => { network.Update(); heard.AddRange(scripts.Heard); return heard.Count >= count; }, 60_000),
            string.Join("; ", heard));
        return [.. heard];
    }

    void Connect(string host = "127.0.0.1")
    {
        scripts.Run($"id = NetManager.GetInstance():ConnectAsyn('{host}', {server.Port}, 3000)");
        Assert.Equal(["connected,true"], Hear(1));
        // The id that the call returned must be the one that the callback was given.
        scripts.Run("assert(id == link)");
        // The client can know of the connection before the server has counted it.
        Assert.True(SpinWait.SpinUntil(() => server.Connections == 1, 60_000));
    }

    [Theory]
    [InlineData("127.0.0.1"), InlineData("localhost")]
    public void Scripts_talk_with_the_game_server(string host)
    {
        Connect(host);
        scripts.Run("Protocal.WriteBegin(701) Protocal.WriteFMT('is8', -5, 'hello') Protocal.Send(link)");
        Assert.Equal(["701,true,-5,hello"], Hear(1));
        // Low byte first: type 701 (0x2BD), then -5, then the text filled up to eight bytes, 16
        // bytes in all.
        Assert.Equal("BD020000FBFFFFFF68656C6C6F000000", Convert.ToHexString(server.Received[0]));
        // Sending again without a WriteBegin must not repeat the message: what comes back has type
        // 0 and empty fields.
        scripts.Run("Protocal.Send(link)");
        Assert.Equal(["0,true,0,"], Hear(1));
        server.CloseConnections();
        Assert.Equal(["ended,true"], Hear(1));
        // The prefix has 23 characters, so at least three characters of error text must follow it.
        Assert.Contains(scripts.Log, line => line.StartsWith("OnDisconnect ErrorCode ") && line.Length > 25);
        Assert.Contains(scripts.Log, line => line.EndsWith($" ip:127.0.0.1 port:{server.Port}"));
    }

    [Fact]
    public void Messages_arrive_whole_and_in_order_and_those_of_invalid_length_are_dropped()
    {
        Connect();
        // Three bytes cannot hold the four-byte type, and 131073 is one more than the longest
        // message. Neither is reported, and the connection must outlive both for the next ones to
        // arrive.
        server.Push([1, 2, 3]);
        server.PushRaw(GameServer.Framed(new byte[131073]));
        // The type is a signed number, so 0x80000001 arrives as -2147483647. The one byte after it
        // reads as the int 5, with the missing three bytes taken as zero.
        server.Push([1, 0, 0, 0x80, 5]);
        byte[] longest = new byte[131072];
        longest[0] = 9;
        longest[^1] = 77;
        server.Push(longest);
        Assert.Equal(["-2147483647,true,5,", "9,true,0,"], Hear(2));
        Assert.Equal(77, Protocal.g_read_msg[^1]);
        // A message of four bytes must also clear the end of the buffer, where the longest one
        // left its 77.
        server.Push([8, 0, 0, 0]);
        Hear(1);
        Assert.Equal(0, Protocal.g_read_msg[^1]);

        // With no script function to take it, a message is expected in the log instead.
        scripts.Run("OnNetRecv = nil");
        ProtocalAnalyze.RegisterRecvCallback();
        server.Push([7, 0, 0, 0]);
        Assert.True(SpinWait.SpinUntil(() => { network.Update(); return scripts.Log.Any(static line => line.StartsWith("message 7 ")); }, 60_000));
    }

    [Fact]
    public void A_host_that_does_not_exist_gives_no_connection()
    {
        // DNS does not permit names of 300 characters, so the lookup fails whatever network the
        // machine is on.
        Assert.Equal(-1, network.ConnectAsyn(new string('x', 300), 1, 1000));
        Assert.Contains("xxx", network.GetErrorCode());
        Assert.Equal(-1, network.ConnectAsynOld(new string('x', 300), 1, 1000));
        scripts.Run("local net = NetManager.GetInstance() hear(net:ConnectAsyn(nil, 1, 9), net:ConnectAsynOld('', 1, 9), net:ConnectAsynByWithDns(' ', 1, 9))");
        Assert.Equal(["-1,-1,-1"], scripts.Heard);
        Assert.Equal(4, scripts.Log.Count(line => line.StartsWith("[keypath] ConnectAsyn Exception: ")));
        // A valid address gets an id at once. That nothing answers is told later, through the
        // callback.
        Assert.True(network.ConnectAsyn("::1", 1, 1000) >= 0);
        Assert.Contains("[KeyPath] Connect IP ip[::1] ipType[InterNetworkV6] isIPV6[True]", scripts.Log);
        Assert.Equal(["connected,false"], Hear(1));
    }

    [Fact]
    public void The_heartbeat_goes_out_until_its_lifetime_ends_and_one_run_never_disturbs_the_next()
    {
        server.Echo = false;
        Connect();
        uint link = Convert.ToUInt32(LuaScriptMgr.Instance.DoString("return link")![0]);
        var heart = new HeartbeatThread { client_heartbeat_rate = 500 };
        HeartbeatThread.heartbeat_lifetime = 1;
        heart.Run(1001, link, 60);
        // A Run during another is refused with a warning. Its type 5 must not reach the server
        // either, as the last check on the types leaves room only for 1001 and 1002.
        heart.Run(5, 5);
        Assert.Contains("[keypath] Warning : Another heatbeat thread is runing, can't open new thread", scripts.Log);
        Assert.True(SpinWait.SpinUntil(() => server.Received.Count > 0, 60_000));
        heart.Stop();
        heart.client_heartbeat_rate = 100;
        var time = System.Diagnostics.Stopwatch.StartNew();
        // A lifetime of one second at one heartbeat per 100 milliseconds makes 1000 / 100 = 10
        // heartbeats.
        heart.Run(1002, link);
        Assert.Equal((true, 1002u), (heart.GetHBThreadState(), heart.msg_type));
        Assert.True(SpinWait.SpinUntil(() => !heart.GetHBThreadState(), 60_000));
        Assert.InRange(time.Elapsed.TotalSeconds, 0.9, 60);   // a pause after each of the ten
        Assert.Equal((0u, 0u), (heart.msg_type, heart.net_id));
        Assert.True(SpinWait.SpinUntil(() => Types().Count(1002.Equals) >= 10, 60_000));
        // On a busy machine the first run may have sent another one before it was stopped.
        Assert.Equal(Enumerable.Repeat(1002, 10), Types().SkipWhile(1001.Equals));

        // A lifetime of 0 is replaced by 1800 once the run is under way, hence the wait.
        HeartbeatThread.heartbeat_lifetime = 0;
        heart.Run(1, link);
        Assert.True(SpinWait.SpinUntil(() => HeartbeatThread.heartbeat_lifetime == 1800, 60_000));
        heart.Stop();

        IEnumerable<int> Types() => server.Received.Select(static message => BitConverter.ToInt32(message));
    }
}
