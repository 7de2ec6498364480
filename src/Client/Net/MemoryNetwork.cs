/*
 * Joins pairs of sockets inside the process by direct calls, with a table of listeners by port.
 * Connect looks up the port, creates the opposite socket and hands it to the listener; after that
 * Send and Close call straight into the other end's callee. Callbacks therefore run nested, before
 * the call that caused them returns.
 */
using System.Net;
using System.Net.Sockets;

namespace Vela.Client.Core.Net;

/// <summary>
/// Connections within this process, without threads: what one end does, the other hears at once.
/// Both ends belong to one thread. Only the port counts, not the host.
/// </summary>
public sealed class MemoryNetwork : SocketNetwork
{
    readonly Dictionary<int, Listener> _listeners = [];

    public override IGameSocket NewSocket() => new MemorySocket(this);

    public override SocketListener Listen(IPAddress address, int port, Action<IGameSocket> accept)
    {
        // Port 0 asks for the lowest free port: with 1 and 2 taken it becomes 3.
        if (port == 0)
            for (port = 1; _listeners.ContainsKey(port);)
                port++;
        var listener = new Listener(this, port, accept);
        if (!_listeners.TryAdd(port, listener))
            throw new SocketException((int)SocketError.AddressAlreadyInUse);
        return listener;
    }

    sealed class Listener(MemoryNetwork network, int port, Action<IGameSocket> accept) : SocketListener(port)
    {
        public Action<IGameSocket> Accept => accept;
        /// <summary>
        /// Frees the port for a new listener; connections already made stay open.
        /// </summary>
        public override void Dispose() => network._listeners.Remove(Port);
    }

    sealed class MemorySocket(MemoryNetwork network) : IGameSocket
    {
        MemorySocket? _other;

        public override bool Connect(string host, int nPort)
        {
            if (State is SockState.SOCKET_CONNECTING or SockState.SOCKET_CONNECTED)
                return false;
            Host = host;
            Port = nPort;
            if (!network._listeners.TryGetValue(nPort, out var listener))
            {
                State = SockState.SOCKET_FAILED;
                Callee?.OnSocketConnectFail(this, (int)SocketError.ConnectionRefused, $"nobody listens at port {nPort}");
                // True only means that the attempt began; the refusal has already reached the
                // callee.
                return true;
            }
            _other = new MemorySocket(network) { _other = this, State = SockState.SOCKET_CONNECTING };
            RemoteEnd = _other.LocalEnd = new IPEndPoint(IPAddress.Loopback, nPort);
            LocalEnd = _other.RemoteEnd = new IPEndPoint(IPAddress.Loopback, 0);
            // The listener runs before either end counts as connected, so it can set the callee in
            // time to hear OnSocketConnected. Sending from within it returns false.
            listener.Accept(_other);
            State = _other.State = SockState.SOCKET_CONNECTED;
            Callee?.OnSocketConnected(this);
            if (_other.IsConnected) // not closed by the first call
                _other.Callee?.OnSocketConnected(_other);
            return true;
        }

        public override void Close(EmSocketReason reason)
        {
            if (!IsConnected)
                return;
            // The state changes before anyone is told, so a Close from within a callback returns
            // at once and the two ends do not call each other forever.
            State = SockState.SOCKET_CLOSED;
            Callee?.OnSocketClose(this, reason, 0);
            if (_other is { IsConnected: true })
                _other.Close(EmSocketReason.EM_SOCKET_CLOSE_PEER);
        }

        public override bool Send(ReadOnlySpan<byte> data)
        {
            if (!IsConnected)
                return false;
            // The receiver reads the sender's own bytes, not a copy.
            _other!.Callee?.OnSocketReceive(_other, data);
            return true;
        }
    }
}
