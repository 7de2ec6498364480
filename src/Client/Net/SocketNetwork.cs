using System.Net;
using System.Net.Sockets;

namespace Vela.Client.Core.Net;

/// <summary>Where connections come from: TCP, or the memory of this process for a game on stepped time.</summary>
public abstract class SocketNetwork
{
    public static SocketNetwork Current { get; set; } = new TcpNetwork();

    public abstract IGameSocket NewSocket();

    /// <summary>
    /// Accepts connections until disposed. Whoever takes a socket sets its callee at once and sends when that hears
    /// that it is connected.
    /// </summary>
    public abstract SocketListener Listen(IPAddress address, int port, Action<IGameSocket> accept);
}

public abstract class SocketListener(int port) : IDisposable
{
    /// <summary>The port in use, also where any free one was asked for with 0.</summary>
    public int Port { get; } = port;

    public abstract void Dispose();
}

public sealed class TcpNetwork : SocketNetwork
{
    public override IGameSocket NewSocket() => new AsyncSocket();

    public override SocketListener Listen(IPAddress address, int port, Action<IGameSocket> accept)
    {
        var socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
        try
        {
            socket.Bind(new IPEndPoint(address, port));
            socket.Listen();
        }
        catch
        {
            socket.Dispose();
            throw;
        }
        return new Listener(socket, accept);
    }

    sealed class Listener : SocketListener
    {
        readonly Socket _socket;
        readonly Action<IGameSocket> _accept;

        public Listener(Socket socket, Action<IGameSocket> accept) : base(((IPEndPoint)socket.LocalEndPoint!).Port)
        {
            _socket = socket;
            _accept = accept;
            _ = AcceptAll();
        }

        public override void Dispose() => _socket.Dispose();

        async Task AcceptAll()
        {
            while (true)
            {
                try
                {
                    var accepted = new AsyncSocket(await _socket.AcceptAsync().ConfigureAwait(false));
                    _accept(accepted);
                    accepted.Start();
                }
                catch (Exception e) when (e is ObjectDisposedException or SocketException { SocketErrorCode: SocketError.OperationAborted })
                {
                    return;
                }
                catch (Exception e) // one bad connection must not shut the door
                {
                    LogHelper.Exception(e);
                }
            }
        }
    }
}
