using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;
using static Travix.NetManaInterface;

namespace Travix;

/// <summary>
/// Message framing over a connected socket: each message has a 4-byte little-endian length prefix. No call blocks: unsent and
/// partly received data is buffered. One thread reads; any thread may send.
/// </summary>
sealed class MessageStream : IDisposable
{
    const int PrefixLength = 4;

    /// <summary>An oversized message is skipped, but a length beyond this means that the framing is lost.</summary>
    const int MaxSkippedLength = 16 * MaxMessageLength;

    /// <summary>The send buffer limit. A peer that falls this far behind is disconnected.</summary>
    const int MaxPendingLength = 4 << 20;

    /// <summary>How long a locally closed connection may keep flushing its pending data.</summary>
    static readonly TimeSpan LingerTime = TimeSpan.FromSeconds(10);

    readonly Socket socket;
    readonly Lock sending = new();
    readonly ByteQueue outgoing = new(4 * 1024);
    readonly ByteQueue incoming = new(16 * 1024);
    int toSkip;
    bool sendingFailed, isClosed;
    volatile string? end;

    public MessageStream(Socket connected)
    {
        socket = connected;
        socket.Blocking = false;
        socket.NoDelay = true;
        Peer = (IPEndPoint)socket.RemoteEndPoint!;
    }

    public IPEndPoint Peer { get; }

    /// <summary>Why the connection ended; null while it is open.</summary>
    public string? EndReason => end;

    /// <summary>Queues a copy of the message and sends as much as the socket accepts.</summary>
    public bool Send(ReadOnlySpan<byte> message)
    {
        lock (sending)
        {
            if (end is not null || sendingFailed) return false;
            if (outgoing.Length + PrefixLength + message.Length > MaxPendingLength)
            {
                end = "the peer has stopped taking data";
                return false;
            }
            BinaryPrimitives.WriteInt32LittleEndian(outgoing.Room(PrefixLength), message.Length);
            outgoing.Added(PrefixLength);
            message.CopyTo(outgoing.Room(message.Length));
            outgoing.Added(message.Length);
            return SendPending();
        }
    }

    /// <summary>Sends as much pending data as the socket accepts.</summary>
    public void Flush()
    {
        lock (sending)
            if (outgoing.Length > 0 && end is null) SendPending();
    }

    /// <summary>Gets the next complete message. The span is valid until the next call.</summary>
    public bool TryRead(out ReadOnlySpan<byte> message)
    {
        message = default;
        while (end is null)
        {
            int skipped = Math.Min(toSkip, incoming.Length);
            incoming.Take(skipped);
            toSkip -= skipped;

            int needed = PrefixLength;
            if (incoming.Length >= PrefixLength)
            {
                int length = BinaryPrimitives.ReadInt32LittleEndian(incoming.Content);
                if (length is < 0 or > MaxSkippedLength)
                {
                    end = $"the peer announced a message of {length} bytes";
                    return false;
                }
                needed += length;
                if (length > MaxMessageLength)
                {
                    toSkip = needed;
                    continue;
                }
                if (incoming.Length >= needed)
                {
                    message = incoming.Take(needed)[PrefixLength..];
                    return true;
                }
            }
            if (!ReadSocket(needed - incoming.Length)) return false;
        }
        return false;
    }

    /// <summary>Closes the connection gracefully: pending data still reaches the peer.</summary>
    public void Dispose()
    {
        lock (sending)
        {
            if (isClosed) return;
            isClosed = true;
            if (end is not null || sendingFailed) socket.Close();
            else _ = CloseGracefully(outgoing.Content.ToArray());
            end ??= "the connection was closed here";
        }
    }

    /// <summary>
    /// Sends the pending data, then drains input until the peer closes. Closing a socket with unread input would reset the
    /// connection and discard data in flight.
    /// </summary>
    async Task CloseGracefully(ReadOnlyMemory<byte> rest)
    {
        using var limit = new CancellationTokenSource(LingerTime);
        try
        {
            while (rest.Length > 0) rest = rest[await socket.SendAsync(rest, limit.Token)..];
            socket.Shutdown(SocketShutdown.Send);
            byte[] unread = new byte[4 * 1024];
            while (await socket.ReceiveAsync(unread, limit.Token) > 0) { }
        }
        catch (Exception e) when (e is SocketException or OperationCanceledException) { } // the peer is gone, or the timeout expired
        socket.Close();
    }

    /// <summary>False if sending has failed. Data already received can still be read, and the reader then detects the end.</summary>
    bool SendPending()
    {
        while (outgoing.Length > 0)
        {
            int sent = socket.Send(outgoing.Content, SocketFlags.None, out var error);
            if (error == SocketError.WouldBlock) return true;
            if (error != SocketError.Success)
            {
                outgoing.Take(outgoing.Length);
                sendingFailed = true;
                Shut();
                return false;
            }
            outgoing.Take(sent);
        }
        return true;
    }

    void Shut()
    {
        try { socket.Shutdown(SocketShutdown.Both); }
        catch (SocketException) { } // the connection is gone already
    }

    bool ReadSocket(int wanted)
    {
        int read = socket.Receive(incoming.Room(wanted), SocketFlags.None, out var error);
        if (error == SocketError.WouldBlock) return false;
        if (error != SocketError.Success || read == 0)
        {
            end ??= error == SocketError.Success ? "the peer closed the connection" : new SocketException((int)error).Message;
            return false;
        }
        incoming.Added(read);
        return true;
    }

    /// <summary>A FIFO byte buffer in one array, which grows but never shrinks.</summary>
    sealed class ByteQueue(int size)
    {
        byte[] bytes = new byte[size];
        int start, end;

        public int Length => end - start;

        public ReadOnlySpan<byte> Content => bytes.AsSpan(start, Length);

        /// <summary>The free space after the content, grown to at least the wanted size.</summary>
        public Span<byte> Room(int wanted)
        {
            if (start == end) start = end = 0;
            if (bytes.Length - end < wanted)
            {
                byte[] to = Length + wanted <= bytes.Length ? bytes : new byte[Math.Max(Length + wanted, 2 * bytes.Length)];
                Content.CopyTo(to);
                bytes = to;
                end = Length;
                start = 0;
            }
            return bytes.AsSpan(end);
        }

        public void Added(int count) => end += count;

        public ReadOnlySpan<byte> Take(int count)
        {
            start += count;
            return bytes.AsSpan(start - count, count);
        }
    }
}
