using System.Net;
using System.Net.Sockets;
using Client.Core;
using static Travix.NetManaInterface;

namespace Client.Net;

/// <summary>
/// The game's connections, which scripts open, pump and close. Call <see cref="OnInit"/> and <see cref="Start"/> once, then
/// <see cref="Update"/> in every frame. During that call the client calls global functions, which the game defines in "main.lua":
/// OnNetAsyncConnected(succeeded, manager, connection), OnNetRecv(type, connection) and OnNetDisconnect(connection). A connection is a
/// number; -1 means none. OnNetRecv must be there when the game's "start" ends: a function that replaces it later is not called.
/// </summary>
public sealed class NetManager : Singleton<NetManager>
{
    /// <summary>How long a DNS lookup may block the frame. A slower one continues in the background.</summary>
    const int LookupMilliseconds = 200;

    int m_net_manager;

    /// <summary>For scripts only.</summary>
    public int login_async_handle { get; set; } = -1;
    /// <summary>The game's connection, which a script sets here. <see cref="OnDestroy"/> closes it.</summary>
    public uint net_id { get; set; }

    public void OnInit()
    {
        JLog.Log("NetManager Init");
        m_net_manager = NetworkManager_Init(m_net_manager);
    }

    /// <summary>After <see cref="OnInit"/>. Without it no connection can be opened.</summary>
    public void Start()
    {
        JLog.Log("NetManager Start");
        NetworkManager_RegisterCallback(m_net_manager,
            ProtocalAnalyze.OnAccept, ProtocalAnalyze.OnRecv, ProtocalAnalyze.OnDisconnect, ProtocalAnalyze.OnConnect);
        NetworkManager_Start(m_net_manager);
    }

    /// <summary>Call this once per frame: it delivers what has arrived.</summary>
    public void Update() => NetworkManager_Update(m_net_manager);
    /// <summary>Closes all connections. OnNetDisconnect is not called.</summary>
    public void Stop() => NetworkManager_Stop(m_net_manager);

    /// <summary>As <see cref="Stop"/>.</summary>
    public void OnDestroy()
    {
        JLog.Log("NetManager ondestroy");
        NetworkManager_Disconnect(m_net_manager, net_id);
        NetworkManager_Stop(m_net_manager);
    }

    /// <summary>Accepts connections. A script learns the number of one with its first message.</summary>
    /// <param name="backlog">How many connections may wait to be accepted.</param>
    /// <param name="bind_ip">The address of this machine to listen at; "" stands for all.</param>
    /// <returns>A number for <see cref="Disconnect"/>, which stops the listening, or -1. It is not the port.</returns>
    public int Listen(ushort port, int backlog, string bind_ip) =>
        Id(NetworkManager_Listen(m_net_manager, port, backlog, out uint id, bind_ip), id);

    /// <summary>Blocks until it has connected or timed out. OnNetAsyncConnected is not called.</summary>
    /// <param name="ip">An IPv4 address as a number: 0x7F000001 is 127.0.0.1.</param>
    /// <param name="time_out">Milliseconds; 0 means 10 seconds.</param>
    /// <returns>The connection, or -1.</returns>
    public int Connect(uint ip, ushort port, ulong time_out) =>
        Id(NetworkManager_Connect(m_net_manager, ip, port, out uint id, time_out), id);

    /// <summary>
    /// Starts to connect, after <see cref="OnInit"/> and <see cref="Start"/>. The outcome comes with OnNetAsyncConnected, whose third
    /// argument is the number that was returned here.
    /// </summary>
    /// <param name="ip">
    /// An address or a host's name. Looking up a name may hold up the frame for 0.2 seconds; <see cref="ConnectAsynByWithDns"/>
    /// never does.
    /// </param>
    /// <param name="time_out">Milliseconds; 0 means 10 seconds.</param>
    /// <returns>The connection, or -1 if the host does not exist or the manager has not been started. Then no call follows.</returns>
    public int ConnectAsyn(string ip, ushort port, ulong time_out)
    {
        try
        {
            if (Resolve(ip) is not { } address) return ConnectAsynByWithDns(ip, port, time_out);
            bool isIPV6 = address.AddressFamily == AddressFamily.InterNetworkV6;
            JLog.Log("[KeyPath] Connect IP ip[{0}] ipType[{1}] isIPV6[{2}]", address, address.AddressFamily, isIPV6);
            return isIPV6 ? ConnectAsynByWithDns(address.ToString(), port, time_out) : ConnectLogged(address.ToString(), port, time_out);
        }
        catch (Exception e)
        {
            return Refuse(ip, e);
        }
    }

    /// <summary>As <see cref="ConnectAsyn"/>.</summary>
    public int ConnectAsynOld(string ip, ushort port, ulong time_out)
    {
        try
        {
            bool isName = !IPAddress.TryParse(ip, out _);
            if (Resolve(ip) is not { } address) return ConnectAsynByWithDnsOld(ip, port, time_out);
            JLog.Log("[KeyPath] Connect IP {0}", address);
            return isName && address.AddressFamily == AddressFamily.InterNetworkV6
                ? ConnectAsynByWithDnsOld(address.ToString(), port, time_out) : ConnectLogged(address.ToString(), port, time_out);
        }
        catch (Exception e)
        {
            return Refuse(ip, e);
        }
    }

    /// <summary>As <see cref="ConnectAsyn"/>, for addresses only.</summary>
    public int ConnectAsynByDotted(string ip, ushort port, ulong time_out) =>
        Id(NetworkManager_ConnectAsynByDotted(m_net_manager, ip, port, out uint id, time_out), id);

    /// <summary>As <see cref="ConnectAsyn"/>, but an unknown host is reported by OnNetAsyncConnected.</summary>
    public int ConnectAsynByWithDns(string ip, ushort port, ulong time_out)
    {
        int id = Id(NetworkManager_ConnectAsynByWithDns(m_net_manager, ip, port, out uint started, time_out), started);
        if (id == -1) JLog.Log("[KeyPath] NetManaInterface.NetworkManager_ConnectAsynByWithDns False");
        return id;
    }

    /// <summary>As <see cref="ConnectAsynByWithDns"/>.</summary>
    public int ConnectAsynByWithDnsOld(string ip, ushort port, ulong time_out) =>
        Id(NetworkManager_ConnectAsynByWithDnsOld(m_net_manager, ip, port, out uint id, time_out), id);

    /// <summary>
    /// Sends any bytes as a message; <see cref="Protocal.Send"/> sends what was written there. For any thread. The bytes are copied.
    /// </summary>
    /// <param name="msg">The message's type in the first 4 bytes, then its fields. At most 131072 bytes.</param>
    /// <param name="length">How many bytes of it to send.</param>
    public bool Send(uint net_id, byte[] msg, int length) => NetworkManager_Send(m_net_manager, net_id, msg.AsSpan(0, length));

    /// <summary>OnNetDisconnect follows, or OnNetAsyncConnected with a failure if it was still connecting.</summary>
    public void Disconnect(uint net_id) => NetworkManager_Disconnect(m_net_manager, net_id);
    /// <summary>The address and port at the other end.</summary>
    public string GetPeerName(uint net_id) => NetworkManager_GetPeerName(m_net_manager, net_id);
    /// <summary>The message of the last error. During OnNetDisconnect it tells why the connection has ended.</summary>
    public string GetErrorCode() => NetworkManager_GetErrorString(m_net_manager);

    /// <param name="count">The most messages and other events that one <see cref="Update"/> delivers. 0 means 256.</param>
    public void SetFrameDealCount(int count)
    {
        JLog.Log("[keypath] NetManager.SetFrameDelaCount    {0}", count);
        NetworkManager_SetFrameDealCount(count);
    }

    int Refuse(string host, Exception cause)
    {
        JLog.LogError("[keypath] ConnectAsyn Exception: {0} ", cause.Message);
        NetworkManager_SetErrorString(m_net_manager, $"{host}: {cause.Message}");
        return -1;
    }

    int ConnectLogged(string ip, ushort port, ulong time_out)
    {
        int id = ConnectAsynByDotted(ip, port, time_out);
        if (id == -1) JLog.Log("[KeyPath] NetManaInterface.NetworkManager_ConnectAsynByDotted False");
        return id;
    }

    /// <summary>Null when the lookup takes too long for a frame. A host that doesn't exist throws.</summary>
    static IPAddress? Resolve(string host)
    {
        ArgumentException.ThrowIfNullOrWhiteSpace(host); // which a lookup would take for this machine
        if (IPAddress.TryParse(host, out var address)) return address;
        var lookup = Dns.GetHostAddressesAsync(host);
        return Task.WaitAny([lookup], LookupMilliseconds) == 0 ? lookup.GetAwaiter().GetResult()[0] : null;
    }

    static int Id(bool started, uint id) => started ? (int)id : -1;
}
