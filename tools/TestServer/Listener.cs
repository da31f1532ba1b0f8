using System.Net;
using System.Net.Sockets;

namespace TestServer;

/// <summary>
/// A TCP listener on 127.0.0.1, on a free port unless one is given. It serves connections until it is disposed or its lifetime ends.
/// </summary>
public abstract class Listener : IDisposable
{
    /// <summary>The server stops after this time even if it is never disposed.</summary>
    public static readonly TimeSpan MaxLifetime = TimeSpan.FromHours(1);

    readonly TcpListener listener;
    readonly CancellationTokenSource life = new(MaxLifetime);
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

    /// <summary>Serves one connection, numbered from 1. The connection is closed when this returns.</summary>
    protected abstract Task Serve(TcpClient client, int number, CancellationToken stop);

    /// <summary>Starts accepting connections. Subclasses call it at the end of their constructor.</summary>
    protected void Start() => Task.Run(async () =>
    {
        for (int number = 1; !stop.IsCancellationRequested; number++)
        {
            TcpClient client;
            try { client = await listener.AcceptTcpClientAsync(stop); }
            catch (Exception e) when (e is OperationCanceledException or SocketException or ObjectDisposedException or InvalidOperationException) { return; }
            int served = number;
            _ = Task.Run(() => ServeAndClose(client, served));
        }
    });

    async Task ServeAndClose(TcpClient client, int number)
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
                // A broken or closed connection does not affect the others.
            }
            finally
            {
                lock (open)
                    open.Remove(client);
            }
        }
    }

    /// <summary>Closes every open connection. The server keeps listening.</summary>
    public void CloseConnections()
    {
        lock (open)
            foreach (var client in open)
                client.Close();
    }

    /// <summary>Aborts a connection, so that the peer sees a reset.</summary>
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
