using System.Net;
using System.Net.Sockets;

namespace Travix;

/// <summary>
/// One TCP connection, from the connect attempt to its close. Connecting runs in the background; the result, the messages and the
/// disconnect are delivered when the owner polls.
/// </summary>
sealed class Connection : Link
{
    readonly string host;
    readonly ushort port;
    readonly TimeSpan timeout;
    readonly CancellationTokenSource? limit;
    readonly Task<Socket>? attempt;
    volatile MessageStream? stream;
    bool isClosed;

    /// <summary>Starts connecting. The host is an IP address, or a name that is resolved in the background.</summary>
    public Connection(uint id, string host, ushort port, TimeSpan timeout) : base(id)
    {
        this.host = host;
        this.port = port;
        this.timeout = timeout;
        limit = new CancellationTokenSource(timeout);
        attempt = Task.Run(() => Connect(limit.Token));
    }

    /// <summary>Wraps an accepted connection.</summary>
    public Connection(uint id, Socket connected) : base(id)
    {
        host = "";
        stream = new MessageStream(connected);
    }

    public string PeerName => stream?.Peer.ToString() ?? "";

    public bool Send(ReadOnlySpan<byte> message) => stream is { } open && open.Send(message);

    /// <summary>Blocks until the attempt finishes or times out. Returns null on success, otherwise the error.</summary>
    public string? WaitForOutcome()
    {
        Task.WaitAny(attempt!);   // unlike Wait, it does not throw when the attempt has failed
        return CompleteAttempt();
    }

    public override bool Deliver(NetworkManager owner)
    {
        if (IsOver) return false;
        if (stream is null)
        {
            if (!attempt!.IsCompleted) return false;
            string? error = CompleteAttempt();
            IsOver = error is not null;
            owner.Connected(Id, error, stream?.Peer ?? new IPEndPoint(IPAddress.TryParse(host, out var asked) ? asked : IPAddress.Any, port));
            return true;
        }

        stream.Flush();
        if (stream.TryRead(out var message))
        {
            owner.Received(Id, message);
            return true;
        }
        if (stream.EndReason is not { } reason) return false;
        IsOver = true;
        stream.Dispose();
        owner.Ended(Id, reason);
        return true;
    }

    public override void Close()
    {
        if (IsOver) return;
        isClosed = true;
        if (stream is not null)
        {
            stream.Dispose();
            return;
        }
        limit!.Cancel();
        attempt!.ContinueWith(static late => late.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
    }

    /// <summary>Takes the socket from a finished attempt. Returns null on success, otherwise the error.</summary>
    string? CompleteAttempt()
    {
        limit!.Dispose();
        if (isClosed) return "the connection was closed here";
        if (attempt!.IsCompletedSuccessfully)
        {
            stream = new MessageStream(attempt.Result);
            return null;
        }
        return attempt.IsCanceled
            ? $"{host}:{port} did not answer within {timeout.TotalMilliseconds} ms"
            : $"{host}:{port}: {attempt.Exception!.InnerException!.Message}";
    }

    /// <summary>
    /// A lookup that has begun cannot be cancelled. It is left alone instead, on a thread of its own, and its late answer or error is dropped.
    /// </summary>
    Task<IPAddress[]> Resolve(CancellationToken stop) =>
        Task.Factory.StartNew(() => Dns.GetHostAddresses(host), stop, TaskCreationOptions.LongRunning, TaskScheduler.Default).WaitAsync(stop);

    async Task<Socket> Connect(CancellationToken stop)
    {
        SocketException? refusal = null;
        foreach (var address in IPAddress.TryParse(host, out var literal) ? [literal] : await Resolve(stop))
        {
            var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            try
            {
                await socket.ConnectAsync(new IPEndPoint(address, port), stop);
                _ = socket.RemoteEndPoint;   // fails if the peer has reset the connection; otherwise the socket keeps it
                // A network that vanishes reports nothing, so the connection ends after 90 seconds without an answer. TCP doubles the pause
                // between its attempts: with a limit of 60 seconds, an outage of 40 could end the connection too.
                socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
                socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, 10);
                socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, 10);
                if (OperatingSystem.IsLinux()) socket.SetRawSocketOption(6, 18, BitConverter.GetBytes(90_000)); // TCP_USER_TIMEOUT
                return socket;
            }
            catch (SocketException e)
            {
                socket.Dispose();
                refusal = e;
            }
            catch (OperationCanceledException)
            {
                socket.Dispose();
                throw;
            }
        }
        throw refusal ?? new SocketException((int)SocketError.HostNotFound);
    }
}
