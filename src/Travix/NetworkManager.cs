using System.Net;
using System.Net.Sockets;
using static Travix.NetManaInterface;

namespace Travix;

/// <summary>
/// A set of connections. The owning thread opens, polls and closes them; any thread may send. Events are delivered only by
/// <see cref="Update"/>.
/// </summary>
sealed class NetworkManager(int handle)
{
    const string NotStarted = "the network manager is not started";

    volatile Link[] links = []; // copy-on-write, so other threads can look up an id
    uint lastId;
    int turn;
    bool isStarted, isUpdating;
    volatile string lastError = "";

    public AcceptCallback? OnAccept;
    public RecvCallback? OnReceive;
    public DisconnectCallback? OnDisconnect;
    public ConnectCallback? OnConnect;

    /// <summary>The last error or disconnect reason.</summary>
    public string LastError => lastError;

    public void Start() => isStarted = true;

    /// <summary>Closes all connections, without disconnect events.</summary>
    public void Stop()
    {
        isStarted = false;
        foreach (var link in links)
            link.Close();
        links = [];
    }

    /// <summary>Delivers pending events round-robin across the links, until none are left or the limit is reached.</summary>
    public void Update(int eventLimit)
    {
        if (!isStarted || isUpdating) return;
        isUpdating = true;
        try
        {
            // A callback may add links or stop everything.
            for (int idle = 0; eventLimit > 0 && idle < links.Length; idle++)
            {
                turn = (turn + 1) % links.Length;
                if (!links[turn].Deliver(this)) continue;
                eventLimit--;
                idle = -1;
            }
        }
        finally
        {
            isUpdating = false;
            if (Array.Exists(links, static link => link.IsOver)) links = Array.FindAll(links, static link => !link.IsOver);
        }
    }

    /// <summary>Starts connecting; the result is delivered as an event. The host is an address or a name.</summary>
    public bool Connect(string host, ushort port, TimeSpan timeout, out uint id)
    {
        id = 0;
        if (!isStarted) return Fail(NotStarted);
        id = Add(new Connection(++lastId, host, port, timeout));
        return true;
    }

    /// <summary>Connects synchronously, blocking up to the timeout. No connect event is delivered.</summary>
    public bool ConnectNow(IPAddress address, ushort port, TimeSpan timeout, out uint id)
    {
        id = 0;
        if (!isStarted) return Fail(NotStarted);
        var connection = new Connection(++lastId, address.ToString(), port, timeout);
        if (connection.WaitForOutcome() is { } error) return Fail(error);
        id = Add(connection);
        return true;
    }

    public bool Listen(IPAddress address, ushort port, int backlog, out uint id)
    {
        id = 0;
        if (!isStarted) return Fail(NotStarted);
        try
        {
            id = Add(new ListeningPort(++lastId, new IPEndPoint(address, port), backlog));
            return true;
        }
        catch (SocketException e)
        {
            return Fail($"{address}:{port}: {e.Message}");
        }
    }

    /// <summary>Thread-safe, also while the owning thread is inside another call.</summary>
    public bool Send(uint id, ReadOnlySpan<byte> message)
    {
        if (message.Length > MaxMessageLength)
            return Fail($"a message of {message.Length} bytes is too long to send");
        return Find(id) is Connection connection && connection.Send(message) || Fail($"connection {id} takes no messages");
    }

    /// <summary>Closes it now. A later <see cref="Update"/> delivers the disconnect, or the failed connect.</summary>
    public void Disconnect(uint id) => Find(id)?.Close();

    public string PeerName(uint id) => (Find(id) as Connection)?.PeerName ?? "";

    public bool Fail(string error)
    {
        lastError = error;
        return false;
    }

    // Called by the links to deliver their events.

    internal void Accepted(Socket connected)
    {
        Add(new Connection(++lastId, connected));
        OnAccept?.Invoke();
    }

    internal void Connected(uint id, string? error, IPEndPoint peer)
    {
        if (error is not null) lastError = error;
        OnConnect?.Invoke(error is null, handle, id, NumberOf(peer.Address), (ushort)peer.Port);
    }

    internal void Received(uint id, ReadOnlySpan<byte> message) => OnReceive?.Invoke(id, message);

    internal void Ended(uint id, string reason)
    {
        lastError = reason;
        OnDisconnect?.Invoke(id);
    }

    Link? Find(uint id)
    {
        foreach (var link in links)
            if (link.Id == id) return link;
        return null;
    }

    uint Add(Link link)
    {
        links = [.. links, link];
        return link.Id;
    }
}
