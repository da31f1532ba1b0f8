using Client.Core;
using EbonEngine;

namespace Client.Net;

/// <summary>
/// Sends the game server a message without fields every 8 seconds, even while the main thread is busy. Scripts start and stop it; after its
/// lifetime it stops by itself.
/// </summary>
public sealed class HeartbeatThread : Singleton<HeartbeatThread>
{
    const int DefaultLifetime = 1800;
    /// <summary>In bytes. With a smaller stack the first call on the thread overflows it.</summary>
    const int MinStackSize = 256 * 1024;

    internal static int threadStackSize = 0x20000;
    /// <summary>In seconds, for the next start. 0 means half an hour.</summary>
    public static int heartbeat_lifetime { get; set; } = DefaultLifetime;

    readonly Lock changing = new();
    /// <summary>The current worker. An earlier one that wakes up sees that it has been replaced, and ends.</summary>
    volatile Thread? thread;
    internal int client_heartbeat_rate = 8000;
    internal uint msg_type, net_id;

    /// <summary>True while it runs.</summary>
    public bool GetHBThreadState() => thread is not null;

    /// <summary>Does nothing while it runs: for a new connection call <see cref="Stop"/> first.</summary>
    /// <param name="net_id">The connection, as <see cref="NetManager.ConnectAsyn"/> returned it.</param>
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
            this.msg_type = msg_type;
            this.net_id = net_id;
            thread = new Thread(() => Beat(msg_type, net_id), Math.Max(threadStackSize, MinStackSize)) { IsBackground = true, Name = "heartbeat" };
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
        for (long left = heartbeat_lifetime * 1000L; left > 0 && IsCurrent(); left -= client_heartbeat_rate)
        {
            NetManager.GetInstance(0)?.Send(connection, message, message.Length);
            Thread.Sleep(client_heartbeat_rate);
        }
        lock (changing)
            if (IsCurrent()) Stop();

        bool IsCurrent() => thread == Thread.CurrentThread;
    }

    /// <summary>A countdown in real time. The heartbeat itself does not use it.</summary>
    public class Timer(float seconds)
    {
        /// <summary>A whole second, so the countdown may end up to half a second early or late.</summary>
        readonly int timeout = (int)MathF.Round(seconds + Time.RealNow);
        public bool timesup => Time.RealNow - timeout > 0.001f;
    }
}
