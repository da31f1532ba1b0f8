using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Travix;

/// <summary>
/// The game's TCP transport. A message arrives whole or not at all, at most <see cref="MaxMessageLength"/> bytes of it.
/// One thread owns a manager and makes all calls but <see cref="NetworkManager_Send"/>, which any thread may make at any time.
/// Callbacks run only inside <see cref="NetworkManager_Update"/>. Apart from <see cref="NetworkManager_Connect"/>, nothing waits for the network.
/// Time-outs are in milliseconds; 0 stands for 10 seconds. Addresses are numbers with their first part in the highest byte;
/// an IPv6 address has none, which 0 says.
/// </summary>
public static class NetManaInterface
{
    public delegate void AcceptCallback();

    /// <param name="net_id">The connection.</param>
    /// <param name="message">The whole message, good until the callback returns.</param>
    public delegate void RecvCallback(uint net_id, ReadOnlySpan<byte> message);

    public delegate void DisconnectCallback(uint net_id);

    public delegate void ConnectCallback(bool is_suc, int handle, uint net_id, uint address, ushort port);

    public const int MaxMessageLength = 128 * 1024;

    const int DefaultEventLimit = 256;

    static readonly ConcurrentDictionary<int, NetworkManager> managers = [];
    static int lastHandle;
    static int eventLimit = DefaultEventLimit;

    /// <summary>The handle of a manager: the one given when it has one already, else a new one.</summary>
    public static int NetworkManager_Init(int handle)
    {
        if (managers.ContainsKey(handle)) return handle;
        handle = Interlocked.Increment(ref lastHandle);
        managers[handle] = new NetworkManager(handle);
        return handle;
    }

    public static void NetworkManager_RegisterCallback(int handle, AcceptCallback accept, RecvCallback recv, DisconnectCallback disconnect, ConnectCallback connect)
    {
        if (managers.TryGetValue(handle, out var manager))
            (manager.OnAccept, manager.OnReceive, manager.OnDisconnect, manager.OnConnect) = (accept, recv, disconnect, connect);
    }

    public static void NetworkManager_Start(int handle) => managers.GetValueOrDefault(handle)?.Start();

    /// <summary>Hands over the waiting events, as many as the limit allows; the rest waits for the next call.</summary>
    public static void NetworkManager_Update(int handle) => managers.GetValueOrDefault(handle)?.Update(eventLimit);

    /// <summary>Ends every connection at once. No callback follows until the manager is started again.</summary>
    public static void NetworkManager_Stop(int handle) => managers.GetValueOrDefault(handle)?.Stop();

    /// <summary>Takes connections in on a port. An empty address stands for all of this machine's.</summary>
    public static bool NetworkManager_Listen(int handle, ushort port, int backlog, out uint net_id, string address)
    {
        net_id = 0;
        if (!managers.TryGetValue(handle, out var manager)) return false;
        return IPAddress.TryParse(address is "" ? "0.0.0.0" : address, out var bound)
            ? manager.Listen(bound, port, backlog, out net_id)
            : manager.Fail($"'{address}' is no address");
    }

    /// <summary>Connects before it returns: the caller waits, at most as long as the time-out says. No callback tells the outcome.</summary>
    public static bool NetworkManager_Connect(int handle, uint address, ushort port, out uint net_id, ulong timeout)
    {
        net_id = 0;
        byte[] number = new byte[4];
        BinaryPrimitives.WriteUInt32BigEndian(number, address);
        return managers.TryGetValue(handle, out var manager) && manager.ConnectNow(new IPAddress(number), port, Span(timeout), out net_id);
    }

    /// <summary>Starts to connect to an address given in figures.</summary>
    public static bool NetworkManager_ConnectAsynByDotted(int handle, string address, ushort port, out uint net_id, ulong timeout)
    {
        net_id = 0;
        if (!managers.TryGetValue(handle, out var manager)) return false;
        return IPAddress.TryParse(address, out _)
            ? manager.Connect(address, port, Span(timeout), out net_id)
            : manager.Fail($"'{address}' is no address");
    }

    /// <summary>Starts to connect to an address, or to a host whose name is looked up on the way.</summary>
    public static bool NetworkManager_ConnectAsynByWithDns(int handle, string address, ushort port, out uint net_id, ulong timeout)
    {
        net_id = 0;
        return managers.TryGetValue(handle, out var manager) && manager.Connect(address, port, Span(timeout), out net_id);
    }

    /// <summary>The same as <see cref="NetworkManager_ConnectAsynByWithDns"/>.</summary>
    public static bool NetworkManager_ConnectAsynByWithDnsOld(int handle, string address, ushort port, out uint net_id, ulong timeout) =>
        NetworkManager_ConnectAsynByWithDns(handle, address, port, out net_id, timeout);

    /// <summary>Takes a copy of the message, which goes out at once or as soon as the peer has room for it.</summary>
    public static bool NetworkManager_Send(int handle, uint net_id, ReadOnlySpan<byte> message) =>
        managers.TryGetValue(handle, out var manager) && manager.Send(net_id, message);

    /// <summary>Ends a connection; the disconnect callback follows. An attempt to connect fails instead.</summary>
    public static void NetworkManager_Disconnect(int handle, uint net_id) => managers.GetValueOrDefault(handle)?.Disconnect(net_id);

    /// <summary>The peer's address and port, or an empty text.</summary>
    public static string NetworkManager_GetPeerName(int handle, uint net_id) => managers.GetValueOrDefault(handle)?.PeerName(net_id) ?? "";

    /// <summary>What last went wrong; in the disconnect callback, why that connection ended.</summary>
    public static string NetworkManager_GetErrorString(int handle) => managers.GetValueOrDefault(handle)?.LastError ?? "";

    /// <summary>Sets how many events one update hands over at most: 256 unless set, and again for a count of 0 or less.</summary>
    public static void NetworkManager_SetFrameDealCount(int count) => eventLimit = count > 0 ? count : DefaultEventLimit;

    /// <summary>An IPv4 address as a number with its first part in the highest byte, 0 for any other.</summary>
    internal static uint NumberOf(IPAddress address) =>
        address.AddressFamily == AddressFamily.InterNetwork ? BinaryPrimitives.ReadUInt32BigEndian(address.GetAddressBytes()) : 0;

    static TimeSpan Span(ulong timeout) => timeout == 0 ? TimeSpan.FromSeconds(10) : TimeSpan.FromMilliseconds(Math.Min(timeout, int.MaxValue));
}
