using Client.Core;
using EbonEngine;

namespace Client.Net;

/// <summary>
/// Tells the game server at a steady rate that the client is there, whatever the main thread is doing. Scripts start and
/// stop it; after its lifetime it stops by itself.
/// </summary>
public sealed class HeartbeatThread : Singleton<HeartbeatThread>
{
    const int DefaultLifetime = 1800;
    /// <summary>The runtime calls nothing on a thread with less.</summary>
    const int LeastStackSize = 256 * 1024;

    internal static int threadStackSize = 0x20000;
    /// <summary>In seconds, for the next start.</summary>
    public static int heartbeat_lifetime { get; set; } = DefaultLifetime;

    readonly Lock changing = new();
    /// <summary>The worker of the present run. An earlier one that wakes up sees that it is not meant any more.</summary>
    volatile Thread? thread;
    internal int client_heartbeat_rate = 8000;
    internal uint msg_type, net_id;

    public bool GetHBThreadState() => thread is not null;

    public void Run(uint msg_type, uint net_id)
    {
        lock (changing)
        {
            if (thread is not null)
            {
                JLog.Log("[keypath] Warning : Another heatbeat thread is runing, can't open new thread");
                return;
            }
            JLog.Log($"[keypath] HeartbeatThread run msg_type: {msg_type} ,net_id : {net_id}, lifetime: {heartbeat_lifetime}");
            (this.msg_type, this.net_id) = (msg_type, net_id);
            thread = new Thread(() => Beat(msg_type, net_id), Math.Max(threadStackSize, LeastStackSize)) { IsBackground = true, Name = "heartbeat" };
            thread.Start();
        }
    }

    /// <summary>The lifetime is <see cref="heartbeat_lifetime"/> here too.</summary>
    public void Run(uint msg_type, uint net_id, int lifetime) => Run(msg_type, net_id);

    public void Stop()
    {
        lock (changing)
        {
            if (thread is null) return;
            thread = null;
            msg_type = net_id = 0;
            JLog.Log("[keypath] HeartbeatThread stop sucess");
        }
    }

    void Beat(uint type, uint connection)
    {
        if (heartbeat_lifetime <= 0) heartbeat_lifetime = DefaultLifetime;
        byte[] message = BitConverter.GetBytes(type);
        for (long left = heartbeat_lifetime * 1000L; left > 0 && IsMeant(); left -= client_heartbeat_rate)
        {
            NetManager.GetInstance(0)?.Send(connection, message, message.Length);
            Thread.Sleep(client_heartbeat_rate);
        }
        lock (changing)
            if (IsMeant()) Stop();

        bool IsMeant() => thread == Thread.CurrentThread;
    }

    /// <summary>A countdown in real time.</summary>
    public class Timer(float seconds)
    {
        readonly int timeout = (int)MathF.Round(seconds + Time.RealNow);
        public bool timesup => Time.RealNow - timeout > 0.001f;
    }
}
