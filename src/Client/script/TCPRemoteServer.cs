using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Threading.Channels;
using Client.Core;
using EbonEngine;

namespace Client.Script;

/// <summary>
/// The developer console: runs Lua text from a local tool in the next frame. It is off until a script enables it, and listens on
/// loopback only. There is no framing: each read is one chunk. A full queue blocks the sender.
/// </summary>
public static class TCPRemoteServer
{
    const int MaxConnections = 8, MaxQueued = 256, ChunkLength = 4096;

    static readonly Channel<string> msgs = Channel.CreateBounded<string>(MaxQueued);
    static TcpListener? tcpListener;
    /// <summary>The most recent connection. Earlier ones are still read.</summary>
    static Socket? connectedTcpClient;
    static int connections;

    /// <summary>0 takes any free port.</summary>
    internal static int Port { get; set; } = 9096;
    public static bool Started => tcpListener is not null;

    public static void StartListener()
    {
        if (Started) return;
        var listener = new TcpListener(IPAddress.Loopback, Port) { ExclusiveAddressUse = true };
        try { listener.Start(); }
        catch (SocketException e)
        {
            JLog.LogError("the developer console cannot listen on port {0}: {1}", Port, e.Message);
            return;
        }
        tcpListener = listener;
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        Log.Info("Server is listening");
        _ = ListenForIncommingRequests(listener);
    }

    /// <summary>Runs the queued chunks. Main thread, once per frame.</summary>
    public static void RunPendingMsgs()
    {
        if (!Started) return;
        for (int waiting = msgs.Reader.Count; waiting > 0 && msgs.Reader.TryRead(out string? lua); waiting--)
            LuaScriptMgr.Instance.DoString(lua);
    }

    /// <summary>Sends to the most recent connection, if there is one.</summary>
    public static void SendBackMsg(string msg)
    {
        if (connectedTcpClient is { } client) _ = Write(client, Encoding.ASCII.GetBytes(msg));
    }

    static async Task ListenForIncommingRequests(TcpListener listener)
    {
        while (true)
        {
            try
            {
                var client = await listener.AcceptSocketAsync().ConfigureAwait(false);
                if (Interlocked.Increment(ref connections) <= MaxConnections) _ = Read(connectedTcpClient = client);
                else Close(client);
            }
            catch (SocketException) { await Task.Delay(100).ConfigureAwait(false); }   // the next accept may succeed
        }
    }

    static async Task Read(Socket client)
    {
        byte[] buff = new byte[ChunkLength];
        try
        {
            bool begins = true;
            while (await client.ReceiveAsync(buff).ConfigureAwait(false) is > 0 and var length)
            {
                if (begins && IsWebRequest(buff)) break;
                begins = false;
                await msgs.Writer.WriteAsync(Encoding.ASCII.GetString(buff, 0, length)).ConfigureAwait(false);
            }
        }
        catch (SocketException) { }   // the connection was reset
        Interlocked.CompareExchange(ref connectedTcpClient, null, client);
        Close(client);
    }

    /// <summary>
    /// Any web page in a browser on this machine can send one, with Lua text in its body. No Lua text begins with capitals and " /".
    /// </summary>
    static bool IsWebRequest(ReadOnlySpan<byte> text) =>
        text.IndexOfAnyExceptInRange((byte)'A', (byte)'Z') is > 0 and var end && text[end..].StartsWith(" /"u8);

    static async Task Write(Socket client, byte[] text)
    {
        try { await client.SendAsync(text).ConfigureAwait(false); }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) { }   // the read loop detects the disconnect
    }

    static void Close(Socket client)
    {
        client.Dispose();
        Interlocked.Decrement(ref connections);
    }
}
