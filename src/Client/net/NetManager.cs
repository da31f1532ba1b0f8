using System.Net;
using System.Net.Sockets;
using Client.Core;
using static Travix.NetManaInterface;

namespace Client.Net;

/// <summary>
/// The game's connections, which scripts open, pump and close. Network events reach the
/// scripts during <see cref="Update"/>. A connection is an id; -1 means none.
/// </summary>
public sealed class NetManager : Singleton<NetManager>
{
    /// <summary>How long a DNS lookup may block the frame. A slower one continues in the background.</summary>
    const int LookupMilliseconds = 200;

    int m_net_manager;

    public int login_async_handle { get; set; } = -1;
    /// <summary>The game's connection, which is closed when the manager is destroyed.</summary>
    public uint net_id { get; set; }

    public void OnInit()
    {
        JLog.Log("NetManager Init");
        m_net_manager = NetworkManager_Init(m_net_manager);
    }

    public void Start()
    {
        JLog.Log("NetManager Start");
        NetworkManager_RegisterCallback(m_net_manager,
            ProtocalAnalyze.OnAccept, ProtocalAnalyze.OnRecv, ProtocalAnalyze.OnDisconnect, ProtocalAnalyze.OnConnect);
        NetworkManager_Start(m_net_manager);
    }

    /// <summary>Once per frame.</summary>
    public void Update() => NetworkManager_Update(m_net_manager);
    public void Stop() => NetworkManager_Stop(m_net_manager);

    public void OnDestroy()
    {
        JLog.Log("NetManager ondestroy");
        NetworkManager_Disconnect(m_net_manager, net_id);
        NetworkManager_Stop(m_net_manager);
    }

    public int Listen(ushort port, int backlog, string bind_ip) =>
        Id(NetworkManager_Listen(m_net_manager, port, backlog, out uint id, bind_ip), id);

    /// <summary>Blocks until it has connected or timed out.</summary>
    public int Connect(uint ip, ushort port, ulong time_out) =>
        Id(NetworkManager_Connect(m_net_manager, ip, port, out uint id, time_out), id);

    /// <summary>Starts to connect to an address or a host. -1 when the host does not exist; otherwise the result is reported later.</summary>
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

    /// <summary>As <see cref="ConnectAsyn"/>, but an IPv6 address must come from a host's name.</summary>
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

    public int ConnectAsynByDotted(string ip, ushort port, ulong time_out) =>
        Id(NetworkManager_ConnectAsynByDotted(m_net_manager, ip, port, out uint id, time_out), id);

    public int ConnectAsynByWithDns(string ip, ushort port, ulong time_out)
    {
        int id = Id(NetworkManager_ConnectAsynByWithDns(m_net_manager, ip, port, out uint started, time_out), started);
        if (id == -1) JLog.Log("[KeyPath] NetManaInterface.NetworkManager_ConnectAsynByWithDns False");
        return id;
    }

    public int ConnectAsynByWithDnsOld(string ip, ushort port, ulong time_out) =>
        Id(NetworkManager_ConnectAsynByWithDnsOld(m_net_manager, ip, port, out uint id, time_out), id);

    /// <summary>For any thread. The bytes are copied.</summary>
    public bool Send(uint net_id, byte[] msg, int length) => NetworkManager_Send(m_net_manager, net_id, msg.AsSpan(0, length));

    public void Disconnect(uint net_id) => NetworkManager_Disconnect(m_net_manager, net_id);
    public string GetPeerName(uint net_id) => NetworkManager_GetPeerName(m_net_manager, net_id);
    /// <summary>The message of the last error.</summary>
    public string GetErrorCode() => NetworkManager_GetErrorString(m_net_manager);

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
