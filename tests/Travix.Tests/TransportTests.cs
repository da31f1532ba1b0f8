/*
 * Tests the network manager over loopback, mostly against a GameServer that echoes messages unless
 * Echo is off. Client wraps one manager handle: callbacks run inside its Update and record events
 * and messages, and Until keeps updating until a condition holds or a minute has passed. Nothing
 * is therefore reported to a test unless it pumps updates. Message builds payloads whose type and
 * length determine every byte, so Same can detect loss, reordering and corruption.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using TestServer;
using static Travix.NetManaInterface;

namespace Travix.Tests;

public sealed class TransportTests : IDisposable
{
    /// <summary>
    /// The longest payload that Send accepts; one byte more is refused when sending and skipped
    /// when receiving.
    /// </summary>
    const int LongestMessage = 131072;

    readonly GameServer server = new();
    readonly Client client = new();

    public void Dispose()
    {
        client.Dispose();
        server.Dispose();
    }

    [Fact]
    public void Messages_of_every_length_round_trip()
    {
        uint id = client.Connect(server.Port);
        Assert.Equal($"connected {id} 127.0.0.1:{server.Port}", client.Events.Single());
        Assert.Equal($"127.0.0.1:{server.Port}", NetworkManager_GetPeerName(client.Handle, id));

        // Mixes the empty message, the longest one and lengths from 4 to 204, 205 messages in all.
        // The empty one is a literal because Message needs at least 4 bytes.
        byte[][] messages = [Message(1, 4), [], Message(2, LongestMessage), Message(3, 5), Message(4, 70_000),
            .. Enumerable.Range(5, 200).Select(n => Message(n, n))];
        foreach (byte[] message in messages)
            Assert.True(NetworkManager_Send(client.Handle, id, message));
        // The server echoes, so once everything is back it has also received everything.
        client.Until(() => client.Received.Count == messages.Length);
        Same(messages, server.Received);
        Same(messages, client.Received);

        Assert.False(NetworkManager_Send(client.Handle, id, new byte[LongestMessage + 1]));
        Assert.Contains("131073", NetworkManager_GetErrorString(client.Handle));
        Assert.False(NetworkManager_Send(client.Handle, id + 1, Message(1, 4)));
    }

    [Fact]
    public void Fragments_are_reassembled_and_an_oversized_message_is_skipped()
    {
        client.Connect(server.Port);
        // The client can see the connection established before the server has accepted it, and
        // data pushed before then would have no receiver.
        client.Until(() => server.Connections == 1);
        byte[] bytes = [.. GameServer.Framed(Message(1, 300)), .. GameServer.Framed(new byte[LongestMessage + 1]), .. GameServer.Framed(Message(2, 9))];
        for (int sent = 0; sent < bytes.Length;)
        {
            // Single bytes for the first 400 break the first frame and the start of the oversized
            // one at every position; the bulk then moves in pieces of 50,000 to keep the loop
            // short.
            int piece = sent is < 400 or > LongestMessage + 300 ? 1 : 50_000;
            piece = Math.Min(piece, bytes.Length - sent);
            server.PushRaw(bytes.AsSpan(sent, piece));
            sent += piece;
            client.Update();
        }
        client.Until(() => client.Received.Count == 2);
        Assert.Equal([Message(1, 300), Message(2, 9)], client.Received);
    }

    /// <summary>
    /// Read as a length, either pattern is far above the limit in any byte order. Unlike a message
    /// one byte too long, which is skipped, such a length ends the connection.
    /// </summary>
    [Theory]
    [InlineData(new byte[] { 255, 255, 255, 255 })]
    [InlineData(new byte[] { (byte)'H', (byte)'T', (byte)'T', (byte)'P' })]
    public void A_peer_with_invalid_framing_is_disconnected(byte[] noise)
    {
        uint id = client.Connect(server.Port);
        client.Until(() => server.Connections == 1);
        server.PushRaw(noise);
        client.Until(() => client.Events.Contains($"ended {id}"));
        Assert.Contains("announced a message of", client.EndReason);
    }

    [Fact]
    public void Data_sent_before_the_peer_closed_arrives_before_the_disconnect()
    {
        uint id = client.Connect(server.Port);
        client.Until(() => server.Connections == 1);
        for (int i = 0; i < 500; i++)
            server.Push(Message(i, 1000));
        // The request travels behind nothing else from the client, while 500 messages are already
        // on their way back; all must be delivered before the end is reported.
        NetworkManager_Send(client.Handle, id, Message(GameServer.CloseRequest, 4));
        client.Until(() => client.Events.Contains($"ended {id}"));
        Assert.Equal(500, client.Received.Count);
        Assert.Equal("the peer closed the connection", client.EndReason);
        Assert.False(NetworkManager_Send(client.Handle, id, Message(1, 4)));
    }

    [Fact]
    public void Data_sent_before_a_local_close_reaches_a_peer_that_is_still_sending()
    {
        server.Echo = false;
        uint id = client.Connect(server.Port);
        client.Until(() => server.Connections == 1);
        // Closing a socket that holds unread data makes TCP send a reset, which can destroy data
        // still in flight. This message sets up that case.
        server.Push(Message(1, 1000)); // nobody will read it
        byte[][] messages = Enumerable.Range(0, 25).Select(i => Message(i, LongestMessage)).ToArray();
        foreach (byte[]? message in messages)
            Assert.True(NetworkManager_Send(client.Handle, id, message));
        // Called straight after queueing about 3.2 MB, so the close has to let the queue drain
        // first.
        NetworkManager_Disconnect(client.Handle, id);
        client.Until(() => client.Events.Contains($"ended {id}") && server.Connections == 0);
        Same(messages, server.Received);
    }

    [Fact]
    public void A_failed_attempt_is_reported_to_the_connect_callback_with_its_cause()
    {
        // Nothing accepts here and the backlog holds one connection, so the next attempt times out.
        using var deaf = new Socket(SocketType.Stream, ProtocolType.Tcp);
        deaf.Bind(new IPEndPoint(IPAddress.IPv6Loopback, 0));
        deaf.Listen(0);
        using var queued = new Socket(SocketType.Stream, ProtocolType.Tcp);
        queued.Connect(deaf.LocalEndPoint!);
        ushort deafPort = (ushort)((IPEndPoint)deaf.LocalEndPoint!).Port;

        ushort closedPort = FreePort();
        // Arguments are evaluated from left to right, so the id set by the out parameter is the
        // one passed on next.
        Fails(NetworkManager_ConnectAsynByDotted(client.Handle, "127.0.0.1", closedPort, out uint id, 0), id, "refused");
        Fails(NetworkManager_ConnectAsynByWithDns(client.Handle, "::1", deafPort, out id, 200), id, "within 200 ms");
        // The .invalid domain is reserved and does not resolve.
        Fails(NetworkManager_ConnectAsynByWithDns(client.Handle, "no-such-host.invalid", 80, out id, 1000), id, "no-such-host.invalid");
        // This variant takes numeric addresses, so a host name fails at once through the return
        // value and not through the callback.
        Assert.False(NetworkManager_ConnectAsynByDotted(client.Handle, "localhost", closedPort, out _, 0));
        // The address is a number with its first part in the highest byte: 0x7F000001 is
        // 127.0.0.1. This call reports failure directly by returning false.
        Assert.False(NetworkManager_Connect(client.Handle, 0x7F000001, closedPort, out _, 0));
        Assert.True(NetworkManager_Connect(client.Handle, 0x7F000001, (ushort)server.Port, out id, 0));
        Assert.True(NetworkManager_Send(client.Handle, id, Message(1, 4)));

        void Fails(bool started, uint id, string cause)
        {
            Assert.True(started);
            // The space after the id keeps id 1 from matching an event of id 10.
            client.Until(() => client.Events.Any(line => line.StartsWith($"failed {id} ")));
            Assert.Contains(cause, NetworkManager_GetErrorString(client.Handle));
        }
    }

    [Fact]
    public void A_server_that_resets_each_connection_at_once_only_refuses_or_ends_it()
    {
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        // Delays of 0 to 18 ms move the reset from during the connect to after it, so either
        // outcome is accepted below.
        for (int delay = 0; delay < 20; delay += 2)
        {
            Assert.True(NetworkManager_ConnectAsynByDotted(client.Handle, "127.0.0.1", (ushort)((IPEndPoint)server.LocalEndpoint).Port, out uint id, 60_000));
            using (var accepted = server.AcceptSocket())
            {
                Thread.Sleep(delay);
                // Lingering for zero seconds makes the close send a reset instead of an orderly
                // end.
                accepted.LingerState = new(true, 0);
            }
            client.Until(() => client.Events.Any(line => line.StartsWith($"failed {id} ") || line == $"ended {id}"));
        }
    }

    [Fact]
    public void Messages_sent_from_two_threads_are_not_interleaved()
    {
        const int Count = 3_000;
        server.Echo = false;
        uint id = client.Connect(server.Port);
        // The second thread sends types -1 to -3000 and this one 0 to 2999, so the sign tells the
        // sender. Differing lengths make any mixing of frames visible.
        var heartbeat = new Thread(() => { for (int i = 0; i < Count; i++) NetworkManager_Send(client.Handle, id, Message(-i - 1, 4)); }, 256 * 1024);
        heartbeat.Start();
        for (int i = 0; i < Count; i++)
        {
            NetworkManager_Send(client.Handle, id, Message(i, 4 + i));
            client.Update();
        }
        heartbeat.Join();
        client.Until(() => server.Received.Count == 2 * Count);

        // Order is promised within each thread, not between the two, so each half is compared
        // separately.
        var types = server.Received.ToLookup(message => BinaryPrimitives.ReadInt32LittleEndian(message) >= 0);
        Same(Enumerable.Range(0, Count).Select(i => Message(i, 4 + i)), types[true]);
        Same(Enumerable.Range(0, Count).Select(i => Message(-i - 1, 4)), types[false]);
    }

    [Fact]
    public void Sending_never_blocks_and_a_peer_that_does_not_read_is_eventually_dropped()
    {
        using var slow = new Client();
        ushort port = FreePort();
        Assert.True(NetworkManager_Listen(slow.Handle, port, 4, out _, "127.0.0.1"));
        uint id = client.Connect(port);

        // More than the socket buffer holds, while the peer is not reading: all of it arrives once the peer reads.
        const int Count = 60;
        for (int i = 0; i < Count; i++)
            Assert.True(NetworkManager_Send(client.Handle, id, Message(i, LongestMessage)));
        // One thread drives both managers. Reading starts here, after about 7.8 MB was accepted by
        // Send without waiting.
        slow.Until(() => { client.Update(); return slow.Received.Count == Count; });
        Assert.Equal(["accepted"], slow.Events);
        Same(Enumerable.Range(0, Count).Select(i => Message(i, LongestMessage)), slow.Received);

        // The other side is no longer updated, so the backlog grows until Send returns false.
        // Accepting more than about 131 MB fails the test.
        for (int sent = 0; NetworkManager_Send(client.Handle, id, Message(1, LongestMessage)); sent++)
            Assert.InRange(sent, 0, 1_000);
        client.Until(() => client.Events.Contains($"ended {id}"));
        Assert.Contains("stopped taking data", client.EndReason);
    }

    [Fact]
    public void An_update_delivers_at_most_the_event_limit_and_nothing_after_a_stop()
    {
        uint first = client.Connect(server.Port);
        uint second = client.Connect(server.Port);
        client.Until(() => server.Connections == 2);
        try
        {
            // The limit takes no handle and so outlives this client; the finally block sets it
            // back to 0 for other tests.
            NetworkManager_SetFrameDealCount(1);
            server.Push(Message(1, 4));
            server.Push(Message(2, 4));
            // Gives all four messages, two on each connection, time to arrive, so that each update
            // has one to deliver.
            Thread.Sleep(50);
            for (int updates = 1; updates <= 4; updates++)
            {
                client.Update();
                Assert.Equal(updates, client.Received.Count);
            }
            Assert.Equal([1, 1, 2, 2], client.Received.Select(message => (int)message[0])); // the two take turns
        }
        finally
        {
            NetworkManager_SetFrameDealCount(0);
        }

        server.Push(Message(3, 4));
        // Message 3 goes to both connections, but the closed one must drop its copy: four messages
        // plus one make 5.
        NetworkManager_Disconnect(client.Handle, first);
        client.Until(() => client.Received.Count >= 5 && client.Events.Contains($"ended {first}"));
        // A further update would reveal an end that is reported twice.
        client.Update();
        Assert.Single(client.Events, line => line == $"ended {first}");
        Assert.Equal(5, client.Received.Count); // the closed connection delivers nothing more

        server.Push(Message(4, 4));
        // Message 4 is still undelivered here. Stopping discards it, and neither it nor an end of
        // the second connection may appear after a restart.
        NetworkManager_Stop(client.Handle);
        client.Update();
        NetworkManager_Start(client.Handle);
        client.Update();
        Assert.Equal(5, client.Received.Count);
        Assert.DoesNotContain($"ended {second}", client.Events);
    }

    [Fact]
    public void A_callback_may_close_its_connection_stop_the_manager_or_throw()
    {
        uint id = client.Connect(server.Port);
        client.Until(() => server.Connections == 1);
        client.OnMessage = _ => throw new InvalidOperationException("a script's fault");
        server.Push(Message(1, 4));
        // The condition cannot come true, so the wait ends through the callback's exception, which
        // passes out of the update. The connection has to survive it, as the next messages use it.
        Assert.Throws<InvalidOperationException>(() => client.Until(() => false));
        // Closing from within the callback for message 2 must hold back message 3, even if it has
        // already arrived.
        client.OnMessage = _ => NetworkManager_Disconnect(client.Handle, id);
        server.Push(Message(2, 4));
        server.Push(Message(3, 4));
        client.Until(() => client.Events.Contains($"ended {id}"));
        Assert.Equal([1, 2], client.Received.Select(message => (int)message[0]));

        client.Connect(server.Port);
        client.OnMessage = _ => NetworkManager_Stop(client.Handle);
        client.Until(() => server.Connections == 1);
        server.Push(Message(4, 4));
        client.Until(() => client.Received.Count == 3 && server.Connections == 0);
    }

    [Fact]
    public void Idle_updates_and_messages_allocate_nothing()
    {
        int count = 0;
        int handle = NetworkManager_Init(0);
        // Uses a bare manager because Client's recording allocates for each message.
        NetworkManager_RegisterCallback(handle, () => { }, (_, _) => count++, _ => { }, (_, _, _, _, _) => { });
        NetworkManager_Start(handle);
        Assert.True(NetworkManager_Connect(handle, 0x7F000001, (ushort)server.Port, out uint id, 0));
        byte[] message = Message(1, 100);
        // Warms up code and buffers, so that the 500 round trips measured next may allocate no
        // more than 1,000 bytes together.
        Run(50);
        long before = GC.GetAllocatedBytesForCurrentThread();
        Run(500);
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 1_000);
        NetworkManager_Stop(handle);

        void Run(int more)
        {
            // Sends one message at a time and spins until its echo is counted, so many of the
            // updates find nothing to do.
            for (int end = count + more; count < end;)
            {
                int last = count;
                NetworkManager_Send(handle, id, message);
                while (count == last) NetworkManager_Update(handle);
            }
        }
    }

    /// <summary>Compares megabytes quickly.</summary>
    static void Same(IEnumerable<byte[]> expected, IEnumerable<byte[]> actual)
    {
        // Zip stops at the shorter sequence, so a missing message would go unnoticed without this
        // check.
        Assert.Equal(expected.Count(), actual.Count());
        Assert.All(expected.Zip(actual), pair => Assert.True(pair.First.AsSpan().SequenceEqual(pair.Second)));
    }

    static ushort FreePort()
    {
        // Port 0 lets the system choose an unused port. The listener is closed on return, so a
        // connection attempt there is refused.
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        return (ushort)((IPEndPoint)listener.LocalEndpoint).Port;
    }

    static byte[] Message(int type, int length)
    {
        byte[] message = new byte[length];
        // Bytes 0 to 3 hold the type in little-endian order and the rest count up from it:
        // Message(3, 5) is 3, 0, 0, 0, 7. A length below 4 throws.
        for (int i = 4; i < length; i++)
            message[i] = (byte)(type + i);
        BinaryPrimitives.WriteInt32LittleEndian(message, type);
        return message;
    }

    /// <summary>A manager whose callbacks record their events, and fail if they are called outside an update.</summary>
    sealed class Client : IDisposable
    {
        /// <summary>
        /// The id of the thread inside Update, or 0 outside it. Managed thread ids are not 0, so a
        /// callback from another thread or outside an update fails its assertion.
        /// </summary>
        int updating;

        public Client()
        {
            Handle = NetworkManager_Init(0);
            // Callbacks are registered before the manager starts. A message is recorded before
            // OnMessage runs, so it counts even when the hook throws or closes the connection.
            NetworkManager_RegisterCallback(Handle,
                () => Note("accepted"),
                (id, message) => { Assert.Equal(updating, Environment.CurrentManagedThreadId); Received.Add(message.ToArray()); OnMessage?.Invoke(id); },
                id => { EndReason = NetworkManager_GetErrorString(Handle); Note($"ended {id}"); },
                (success, handle, id, address, port) =>
                {
                    Assert.Equal(Handle, handle);
                    Note($"{(success ? "connected" : "failed")} {id} {address >> 24}.{(byte)(address >> 16)}.{(byte)(address >> 8)}.{(byte)address}:{port}");
                });
            NetworkManager_Start(Handle);
        }

        public int Handle { get; }
        public List<string> Events { get; } = [];
        public List<byte[]> Received { get; } = [];
        public string EndReason { get; private set; } = "";
        public Action<uint>? OnMessage { get; set; }

        public uint Connect(int port)
        {
            // A failed attempt does not end the wait early; it shows as a timeout of Until.
            Assert.True(NetworkManager_ConnectAsynByDotted(Handle, "127.0.0.1", (ushort)port, out uint id, 60_000));
            Until(() => Events.Any(line => line.StartsWith($"connected {id} ")));
            return id;
        }

        public void Update()
        {
            updating = Environment.CurrentManagedThreadId;
            // The finally block resets the id even when a callback throws, which one test does on
            // purpose.
            try { NetworkManager_Update(Handle); }
            finally { updating = 0; }
        }

        public void Until(Func<bool> happened)
        {
            // The condition is checked before each update, so nothing is pumped if it already
            // holds.
            for (var end = DateTime.UtcNow.AddSeconds(60); !happened(); Thread.Sleep(1))
            {
                Assert.True(DateTime.UtcNow < end, "it did not happen");
                Update();
            }
        }

        public void Dispose() => NetworkManager_Stop(Handle);

        void Note(string line)
        {
            Assert.Equal(updating, Environment.CurrentManagedThreadId);
            Events.Add(line);
        }
    }
}
