/*
 * Polls a listening TCP socket without blocking and hands accepted connections to the manager;
 * closing releases the socket at once, but the next delivery reports it.
 */
using System.Net;
using System.Net.Sockets;

namespace Travix;

/// <summary>A listening socket. Each accepted connection gets its own id.</summary>
sealed class ListeningPort : Link
{
    readonly Socket socket;
    bool isClosed;

    public ListeningPort(uint id, IPEndPoint address, int backlog) : base(id)
    {
        socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { Blocking = false };
        try
        {
            socket.Bind(address);
            socket.Listen(backlog);
        }
        catch (SocketException)
        {
            // The caller gets no object on failure, so the socket must be released here.
            socket.Dispose();
            throw;
        }
    }

    public override bool Deliver(NetworkManager owner)
    {
        if (IsOver) return false;
        // Must precede the poll, which would throw an uncaught ObjectDisposedException on the
        // closed socket.
        if (isClosed)
        {
            // Set before the callback, so the manager drops the port even if the callback throws.
            IsOver = true;
            owner.Ended(Id, "the port was closed here");
            return true;
        }
        try
        {
            if (!socket.Poll(0, SelectMode.SelectRead)) return false;
            owner.Accepted(socket.Accept());
            return true;
        }
        catch (SocketException)
        {
            return false; // the peer gave up between the two calls
        }
    }

    public override void Close()
    {
        isClosed = true;
        socket.Dispose();
    }
}
