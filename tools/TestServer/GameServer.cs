using System.Buffers.Binary;
using System.Net.Sockets;

namespace TestServer;

/// <summary>
/// A stand-in for the game server. Each message has a 4-byte little-endian length prefix. Messages are echoed to their sender unless
/// <see cref="Echo"/> is off, and one of type <see cref="CloseRequest"/> closes the connection.
/// </summary>
public sealed class GameServer : Listener
{
    /// <summary>The type (first 4 bytes) of a message that asks the server to close its connection.</summary>
    public const int CloseRequest = 9999;

    const int MaxMessageLength = 128 * 1024, WriteTimeoutMilliseconds = 500;

    readonly List<byte[]> received = [];
    readonly List<NetworkStream> streams = [];

    public GameServer(int port = 0) : base(port) => Start();

    public bool Echo { get; set; } = true;
    /// <summary>Broadcasts every message to all connections, so that players see each other. A client that stops reading is disconnected.</summary>
    public bool Shared { get; set; }

    /// <summary>Every message so far, of all connections, in the order of arrival.</summary>
    public IReadOnlyList<byte[]> Received
    {
        get
        {
            lock (received)
                return [.. received];
        }
    }

    /// <summary>The number of connections that are open now.</summary>
    public int Connections
    {
        get
        {
            lock (streams)
                return streams.Count;
        }
    }

    /// <summary>Sends a message to every connection.</summary>
    public void Push(ReadOnlySpan<byte> message) => PushRaw(Framed(message));

    /// <summary>Sends bytes to every connection without framing, to test half a message, a wrong length or garbage.</summary>
    public void PushRaw(ReadOnlySpan<byte> bytes)
    {
        lock (streams)
            foreach (var stream in streams)
                try { stream.Write(bytes); }
                catch (Exception e) when (e is IOException or ObjectDisposedException) { stream.Dispose(); } // the client has left or stopped reading
    }

    public static byte[] Framed(ReadOnlySpan<byte> message)
    {
        byte[] frame = new byte[4 + message.Length];
        BinaryPrimitives.WriteInt32LittleEndian(frame, message.Length);
        message.CopyTo(frame.AsSpan(4));
        return frame;
    }

    protected override async Task Serve(TcpClient client, int number, CancellationToken stop)
    {
        var stream = client.GetStream();
        if (Shared) stream.WriteTimeout = WriteTimeoutMilliseconds;
        lock (streams)
            streams.Add(stream);
        try
        {
            byte[] head = new byte[4];
            while (true)
            {
                await stream.ReadExactlyAsync(head, stop);
                int length = BinaryPrimitives.ReadInt32LittleEndian(head);
                if (length is < 0 or > MaxMessageLength) throw new InvalidDataException($"a message of {length} bytes");
                byte[] message = new byte[length];
                await stream.ReadExactlyAsync(message, stop);
                lock (received)
                    received.Add(message);
                if (length >= 4 && BinaryPrimitives.ReadInt32LittleEndian(message) == CloseRequest) return;
                if (Shared) Push(message);
                else if (Echo)
                    lock (streams)
                        stream.Write(Framed(message));
            }
        }
        finally
        {
            lock (streams)
                streams.Remove(stream);
        }
    }
}
