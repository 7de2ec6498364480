using System.Net;
using System.Net.Sockets;
using Vela.Client.Core.Net;

namespace Vela.Drive;

public enum Line
{
    Good,
    /// <summary>Connections fail at once.</summary>
    Dead,
    /// <summary>Connections are never made.</summary>
    Silent,
}

/// <summary>A network whose connections can be cut, and whose servers can be out of reach.</summary>
sealed class RoughNetwork(SocketNetwork inner) : SocketNetwork
{
    readonly List<IGameSocket> _accepted = [];

    public Line Line { get; set; }

    /// <summary>Connections tried while the line was not good.</summary>
    public int Failures { get; private set; }

    public override IGameSocket NewSocket() => Line == Line.Good ? inner.NewSocket() : new LostSocket(this);

    /// <summary>Of all servers, in the order in which they began to listen.</summary>
    public List<int> Ports { get; } = [];

    public override SocketListener Listen(IPAddress address, int port, Action<IGameSocket> accept)
    {
        var listener = inner.Listen(address, port, socket =>
        {
            lock (_accepted)
            {
                _accepted.RemoveAll(static old => old.State == SockState.SOCKET_CLOSED);
                _accepted.Add(socket);
            }
            accept(socket);
        });
        Ports.Add(listener.Port);
        return listener;
    }

    /// <summary>All connections end.</summary>
    public void Cut()
    {
        IGameSocket[] sockets;
        lock (_accepted)
            sockets = [.. _accepted];
        foreach (var socket in sockets)
            socket.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF);
    }

    sealed class LostSocket(RoughNetwork network) : IGameSocket
    {
        public override bool Connect(string host, int nPort)
        {
            (Host, Port) = (host, nPort);
            network.Failures++;
            State = SockState.SOCKET_CONNECTING;
            if (network.Line != Line.Silent)
                Fail((int)SocketError.ConnectionRefused);
            return true;
        }

        public override void Close(EmSocketReason reason)
        {
            if (State == SockState.SOCKET_CONNECTING)
                Fail(0);
        }

        void Fail(int code)
        {
            State = SockState.SOCKET_FAILED;
            Callee?.OnSocketConnectFail(this, code, "out of reach");
        }

        public override bool Send(ReadOnlySpan<byte> data) => false;
    }
}
