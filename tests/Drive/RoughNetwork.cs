using System.Net;
using System.Net.Sockets;
using Vela.Client.Core.Net;

namespace Vela.Drive;

public enum Line
{
    Good,
    /// <summary>What the server says takes its time.</summary>
    Slow,
    /// <summary>All that is said waits, and then comes at once.</summary>
    Jerky,
    /// <summary>Connections fail at once.</summary>
    Dead,
    /// <summary>Connections are never made.</summary>
    Silent,
}

/// <summary>A network whose connections can be cut, and whose servers can be out of reach.</summary>
sealed class RoughNetwork(SocketNetwork inner) : SocketNetwork
{
    /// <summary>Of the game, there and back on a slow line.</summary>
    const double SlowSeconds = 1.5;
    /// <summary>A jerky line rests so long.</summary>
    const double JerkySeconds = 2;

    readonly List<IGameSocket> _made = [];
    readonly Queue<(double Due, Action Arrive)> _underWay = [];

    public Line Line { get; set; }

    bool Holds => Line is Line.Slow or Line.Jerky;
    double Due => Line == Line.Jerky ? (Math.Floor(Clock.RealTime / JerkySeconds) + 1) * JerkySeconds : Clock.RealTime + SlowSeconds;

    /// <summary>Connections tried while the line was not good.</summary>
    public int Failures { get; private set; }

    public override IGameSocket NewSocket()
    {
        if (Line != Line.Good && !Holds)
            return new LostSocket(this);
        var made = inner.NewSocket();
        lock (_made)
            _made.Add(made);
        return new SlowSocket(this, made);
    }

    /// <summary>Hands over what has come by now.</summary>
    public void Deliver()
    {
        lock (_made)
            _made.RemoveAll(static old => old.State == SockState.SOCKET_CLOSED);
        while (_underWay.TryPeek(out var next) && (next.Due <= Clock.RealTime || !Holds))
            _underWay.Dequeue().Arrive();
    }

    /// <summary>Of all servers, in the order in which they began to listen.</summary>
    public List<int> Ports { get; } = [];

    public override SocketListener Listen(IPAddress address, int port, Action<IGameSocket> accept)
    {
        var listener = inner.Listen(address, port, accept);
        Ports.Add(listener.Port);
        return listener;
    }

    /// <summary>All connections made here end, as if the other side had closed them.</summary>
    public void Cut()
    {
        IGameSocket[] sockets;
        lock (_made)
            sockets = [.. _made];
        foreach (var socket in sockets)
            socket.Close(EmSocketReason.EM_SOCKET_CLOSE_PEER);
    }

    /// <summary>One end of a connection. While the line is slow, what it hears comes late and in order.</summary>
    sealed class SlowSocket : IGameSocket, IScocketCallee
    {
        readonly RoughNetwork _network;
        readonly IGameSocket _inner;

        public SlowSocket(RoughNetwork network, IGameSocket inner)
        {
            (_network, _inner) = (network, inner);
            inner.Callee = this;
        }

        public override bool IsConnected => _inner.IsConnected;
        bool IScocketCallee.IsFull => Callee?.IsFull == true;

        public override bool Connect(string host, int nPort)
        {
            (Host, Port) = (host, nPort);
            return _inner.Connect(host, nPort);
        }

        public override void Close(EmSocketReason reason) => _inner.Close(reason);

        public override bool Send(ReadOnlySpan<byte> data)
        {
            if (_network.Line != Line.Jerky)
                return _inner.Send(data);
            var copy = data.ToArray();
            _network._underWay.Enqueue((_network.Due, () => _inner.Send(copy)));
            return IsConnected;
        }

        void Know() => (State, LocalEnd, RemoteEnd) = (_inner.State, _inner.LocalEnd, _inner.RemoteEnd);

        void IScocketCallee.OnSocketConnected(IGameSocket sock)
        {
            Know();
            Callee?.OnSocketConnected(this);
        }

        void IScocketCallee.OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError)
        {
            Know();
            Callee?.OnSocketConnectFail(this, nErrCode, strError);
        }

        void IScocketCallee.OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode)
        {
            Know();
            Callee?.OnSocketClose(this, reason, nErrCode);
        }

        void IScocketCallee.OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data)
        {
            if (!_network.Holds && _network._underWay.Count == 0)
            {
                Callee?.OnSocketReceive(this, data);
                return;
            }
            var copy = data.ToArray();
            _network._underWay.Enqueue((_network.Due, () =>
            {
                if (IsConnected)
                    Callee?.OnSocketReceive(this, copy);
            }));
        }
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
