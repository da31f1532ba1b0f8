using System.Net;
using System.Net.Sockets;

namespace TestServer;

/// <summary>A port on 127.0.0.1, a free one unless a number is given, whose connections are served until the server is disposed of or its life-time ends.</summary>
public abstract class Listener : IDisposable
{
    /// <summary>No server outlives this, whatever becomes of its owner.</summary>
    public static readonly TimeSpan LongestLife = TimeSpan.FromHours(1);

    readonly TcpListener listener;
    readonly CancellationTokenSource life = new(LongestLife);
    readonly CancellationToken stop;
    readonly HashSet<TcpClient> open = [];

    protected Listener(int port)
    {
        listener = new TcpListener(IPAddress.Loopback, port);
        stop = life.Token;
        listener.Start();
        Port = ((IPEndPoint)listener.LocalEndpoint).Port;
        stop.Register(Stop);
    }

    public int Port { get; }

    /// <summary>Serves one connection, counted from 1; it is closed when this returns.</summary>
    protected abstract Task Serve(TcpClient client, int number, CancellationToken stop);

    /// <summary>Called by the constructor of the finished server.</summary>
    protected void Start() => Task.Run(async () =>
    {
        for (int number = 1; !stop.IsCancellationRequested; number++)
        {
            TcpClient client;
            try { client = await listener.AcceptTcpClientAsync(stop); }
            catch (Exception e) when (e is OperationCanceledException or SocketException or ObjectDisposedException or InvalidOperationException) { return; }
            int served = number;
            _ = Task.Run(() => Attend(client, served));
        }
    });

    async Task Attend(TcpClient client, int number)
    {
        using (client)
        {
            lock (open)
                open.Add(client);
            try
            {
                client.NoDelay = true;
                if (!stop.IsCancellationRequested) await Serve(client, number, stop);
            }
            catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException or OperationCanceledException or InvalidDataException)
            {
                // The client went away, or was sent away: the next connection is another matter.
            }
            finally
            {
                lock (open)
                    open.Remove(client);
            }
        }
    }

    /// <summary>Closes every connection that is open now. The server goes on.</summary>
    public void CloseConnections()
    {
        lock (open)
            foreach (var client in open)
                client.Close();
    }

    /// <summary>Ends a connection at once, so that the other side sees a reset.</summary>
    protected static void Reset(TcpClient client)
    {
        client.LingerState = new LingerOption(true, 0);
        client.Close();
    }

    void Stop()
    {
        listener.Stop();
        CloseConnections();
    }

    public void Dispose()
    {
        life.Cancel();
        life.Dispose();
        GC.SuppressFinalize(this);
    }
}
