using System.Buffers.Binary;
using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Travix;

/// <summary>
/// The game's TCP transport. Messages arrive whole, up to <see cref="MaxMessageLength"/> bytes. One thread owns a manager and
/// makes all calls except <see cref="NetworkManager_Send"/>, which is thread-safe. Callbacks run only inside
/// <see cref="NetworkManager_Update"/>, and only <see cref="NetworkManager_Connect"/> blocks. Timeouts are in milliseconds; 0
/// means 10 seconds. IPv4 addresses are numbers with the first octet in the highest byte; an IPv6 address is reported as 0.
/// </summary>
public static class NetManaInterface
{
    public delegate void AcceptCallback();

    /// <param name="net_id">The connection.</param>
    /// <param name="message">The whole message, valid until the callback returns.</param>
    public delegate void RecvCallback(uint net_id, ReadOnlySpan<byte> message);

    public delegate void DisconnectCallback(uint net_id);

    public delegate void ConnectCallback(bool is_suc, int handle, uint net_id, uint address, ushort port);

    public const int MaxMessageLength = 128 * 1024;

    const int DefaultEventLimit = 256;

    static readonly ConcurrentDictionary<int, NetworkManager> managers = [];
    static int lastHandle;
    static int eventLimit = DefaultEventLimit;

    /// <summary>Returns the given handle if it is valid; otherwise creates a manager and returns its handle.</summary>
    public static int NetworkManager_Init(int handle)
    {
        if (managers.ContainsKey(handle)) return handle;
        handle = Interlocked.Increment(ref lastHandle);
        managers[handle] = new NetworkManager(handle);
        return handle;
    }

    public static void NetworkManager_RegisterCallback(int handle, AcceptCallback accept, RecvCallback recv, DisconnectCallback disconnect,
        ConnectCallback connect)
    {
        if (managers.TryGetValue(handle, out var manager))
        {
            manager.OnAccept = accept;
            manager.OnReceive = recv;
            manager.OnDisconnect = disconnect;
            manager.OnConnect = connect;
        }
    }

    public static void NetworkManager_Start(int handle) => managers.GetValueOrDefault(handle)?.Start();

    /// <summary>Delivers pending events up to the per-update limit; the rest wait for the next call.</summary>
    public static void NetworkManager_Update(int handle) => managers.GetValueOrDefault(handle)?.Update(eventLimit);

    /// <summary>Closes every connection immediately. No callback runs until the manager is started again.</summary>
    public static void NetworkManager_Stop(int handle) => managers.GetValueOrDefault(handle)?.Stop();

    /// <summary>Listens on a port. An empty address means all local interfaces.</summary>
    public static bool NetworkManager_Listen(int handle, ushort port, int backlog, out uint net_id, string address)
    {
        net_id = 0;
        if (!managers.TryGetValue(handle, out var manager)) return false;
        return IPAddress.TryParse(address is "" ? "0.0.0.0" : address, out var bound)
            ? manager.Listen(bound, port, backlog, out net_id)
            : manager.Fail($"'{address}' is not an address");
    }

    /// <summary>Connects synchronously, blocking up to the timeout. The connect callback is not called.</summary>
    public static bool NetworkManager_Connect(int handle, uint address, ushort port, out uint net_id, ulong timeout)
    {
        net_id = 0;
        byte[] number = new byte[4];
        BinaryPrimitives.WriteUInt32BigEndian(number, address);
        return managers.TryGetValue(handle, out var manager) && manager.ConnectNow(new IPAddress(number), port, Span(timeout), out net_id);
    }

    /// <summary>Starts connecting to a numeric IP address.</summary>
    public static bool NetworkManager_ConnectAsynByDotted(int handle, string address, ushort port, out uint net_id, ulong timeout)
    {
        net_id = 0;
        if (!managers.TryGetValue(handle, out var manager)) return false;
        return IPAddress.TryParse(address, out _)
            ? manager.Connect(address, port, Span(timeout), out net_id)
            : manager.Fail($"'{address}' is not an address");
    }

    /// <summary>Starts connecting to an IP address or a host name.</summary>
    public static bool NetworkManager_ConnectAsynByWithDns(int handle, string address, ushort port, out uint net_id, ulong timeout)
    {
        net_id = 0;
        if (!managers.TryGetValue(handle, out var manager)) return false;
        return string.IsNullOrWhiteSpace(address) // which a lookup would take for this machine
            ? manager.Fail("there is no address")
            : manager.Connect(address, port, Span(timeout), out net_id);
    }

    /// <summary>The same as <see cref="NetworkManager_ConnectAsynByWithDns"/>.</summary>
    public static bool NetworkManager_ConnectAsynByWithDnsOld(int handle, string address, ushort port, out uint net_id, ulong timeout) =>
        NetworkManager_ConnectAsynByWithDns(handle, address, port, out net_id, timeout);

    /// <summary>Copies the message and sends it as soon as the socket accepts it.</summary>
    public static bool NetworkManager_Send(int handle, uint net_id, ReadOnlySpan<byte> message) =>
        managers.TryGetValue(handle, out var manager) && manager.Send(net_id, message);

    /// <summary>Closes a connection; the disconnect callback follows. A pending connect attempt fails instead.</summary>
    public static void NetworkManager_Disconnect(int handle, uint net_id) => managers.GetValueOrDefault(handle)?.Disconnect(net_id);

    /// <summary>The peer's address and port, or an empty text.</summary>
    public static string NetworkManager_GetPeerName(int handle, uint net_id) => managers.GetValueOrDefault(handle)?.PeerName(net_id) ?? "";

    /// <summary>The last error. Inside the disconnect callback, the reason for the disconnect.</summary>
    public static string NetworkManager_GetErrorString(int handle) => managers.GetValueOrDefault(handle)?.LastError ?? "";

    /// <summary>For an error that the caller has met, such as an unknown host.</summary>
    public static void NetworkManager_SetErrorString(int handle, string error) => managers.GetValueOrDefault(handle)?.Fail(error);

    /// <summary>Sets the maximum number of events per update. A count of 0 or less restores the default of 256.</summary>
    public static void NetworkManager_SetFrameDealCount(int count) => eventLimit = count > 0 ? count : DefaultEventLimit;

    /// <summary>An IPv4 address as a number with the first octet in the highest byte; 0 for other address families.</summary>
    internal static uint NumberOf(IPAddress address) =>
        address.AddressFamily == AddressFamily.InterNetwork ? BinaryPrimitives.ReadUInt32BigEndian(address.GetAddressBytes()) : 0;

    static TimeSpan Span(ulong timeout) => timeout == 0 ? TimeSpan.FromSeconds(10) : TimeSpan.FromMilliseconds(Math.Min(timeout, int.MaxValue));
}
