/*
 * Carries the sockets of one program over to another, which makes the real connections. Connect,
 * Send and Close on a FarSocket only queue SocketNews in Untold; SocketNews.Write and Read take
 * them across, and NearEnds.Hear repeats them on a socket of its own network. What that socket
 * calls back returns through the Untold of NearEnds and FarNetwork.Hear to the callee. The id that
 * FarNetwork gives a connection ties both ends together.
 */
using System.Net;
using System.Net.Sockets;
using Vela.Client.Core.Net;

namespace Vela.Drive;

/// <summary>What one end of a connection between two programs has the other know.</summary>
readonly record struct SocketNews(int Socket, SocketNews.Kinds Kind, int Number, byte[] Data)
{
    /// <summary>
    /// Crosses as one byte, so both programs need the same order of values.
    /// </summary>
    public enum Kinds : byte
    {
        /// <summary>With the port.</summary>
        Connect,
        /// <summary>
        /// Failed has the error code as its number; the other two leave it at 0.
        /// </summary>
        Connected, Failed, Data,
        /// <summary>With the reason.</summary>
        Closed,
    }

    /// <summary>
    /// Empties the queue. The count goes first, so nothing may be added until the loop is done.
    /// </summary>
    public static void Write(BinaryWriter to, Queue<SocketNews> news)
    {
        to.Write(news.Count);
        while (news.TryDequeue(out var next))
        {
            to.Write(next.Socket);
            to.Write((byte)next.Kind);
            to.Write(next.Number);
            to.Write(next.Data.Length);
            to.Write(next.Data);
        }
    }

    /// <summary>
    /// Arguments are evaluated from left to right, which has to match the order in Write; the last
    /// one reads the length and then as many bytes.
    /// </summary>
    public static SocketNews[] Read(BinaryReader from)
    {
        var news = new SocketNews[from.ReadInt32()];
        for (var i = 0; i < news.Length; i++)
            news[i] = new(from.ReadInt32(), (Kinds)from.ReadByte(), from.ReadInt32(), from.ReadBytes(from.ReadInt32()));
        return news;
    }
}

/// <summary>The network of a program whose server is in another one: all of it goes there and comes from there, frame by frame.</summary>
sealed class FarNetwork : SocketNetwork
{
    readonly Dictionary<int, FarSocket> _sockets = [];
    int _last;

    /// <summary>What the other program doesn't know yet.</summary>
    public Queue<SocketNews> Untold { get; } = [];

    public override IGameSocket NewSocket() => new FarSocket(this);

    public override SocketListener Listen(IPAddress address, int port, Action<IGameSocket> accept) => throw new SocketException((int)SocketError.OperationNotSupported);

    /// <summary>
    /// News for an id that is gone is dropped: it may have been under way when the socket closed
    /// here.
    /// </summary>
    public void Hear(SocketNews news)
    {
        if (_sockets.TryGetValue(news.Socket, out var socket))
            socket.Hear(news);
    }

    sealed class FarSocket(FarNetwork network) : IGameSocket
    {
        int _id;

        public override bool Connect(string host, int nPort)
        {
            if (State is SockState.SOCKET_CONNECTING or SockState.SOCKET_CONNECTED)
                return false;
            (Host, Port, State) = (host, nPort, SockState.SOCKET_CONNECTING);
            // Each Connect takes a new id, so late news of an earlier connection can't reach this
            // one. Only the port is told; the host stays here.
            network._sockets[_id = ++network._last] = this;
            Tell(SocketNews.Kinds.Connect, nPort);
            return true;
        }

        public override void Close(EmSocketReason reason)
        {
            if (State is not (SockState.SOCKET_CONNECTING or SockState.SOCKET_CONNECTED))
                return;
            // The other end hears that its peer closed, whatever the reason; the callee here gets
            // the real one at once, without waiting for an answer.
            Tell(SocketNews.Kinds.Closed, (int)EmSocketReason.EM_SOCKET_CLOSE_PEER);
            End(reason);
        }

        public override bool Send(ReadOnlySpan<byte> data)
        {
            // The span is valid only during this call, but the news waits in the queue, hence the
            // copy.
            if (IsConnected)
                Tell(SocketNews.Kinds.Data, 0, data.ToArray());
            return IsConnected;
        }

        void Tell(SocketNews.Kinds kind, int number, byte[]? data = null) => network.Untold.Enqueue(new(_id, kind, number, data ?? []));

        void End(EmSocketReason reason)
        {
            // The entry and the state change before the callee hears of it, so that it can call
            // Connect again from there.
            network._sockets.Remove(_id);
            State = SockState.SOCKET_CLOSED;
            Callee?.OnSocketClose(this, reason, 0);
        }

        public void Hear(SocketNews news)
        {
            switch (news.Kind)
            {
                case SocketNews.Kinds.Connected:
                    (LocalEnd, RemoteEnd, State) = (new(IPAddress.Loopback, 0), new(IPAddress.Loopback, Port), SockState.SOCKET_CONNECTED);
                    Callee?.OnSocketConnected(this);
                    break;
                case SocketNews.Kinds.Failed:
                    network._sockets.Remove(_id);
                    State = SockState.SOCKET_FAILED;
                    Callee?.OnSocketConnectFail(this, news.Number, $"nobody listens at port {Port}");
                    break;
                case SocketNews.Kinds.Data: Callee?.OnSocketReceive(this, news.Data); break;
                case SocketNews.Kinds.Closed: End((EmSocketReason)news.Number); break;
            }
        }
    }
}

/// <summary>The other end of a <see cref="FarNetwork"/>: makes its connections here.</summary>
sealed class NearEnds(SocketNetwork network) : IScocketCallee, IDisposable
{
    readonly Dictionary<int, IGameSocket> _sockets = [];

    public Queue<SocketNews> Untold { get; } = [];

    /// <summary>
    /// For Closed, the entry goes before the socket is closed, so that the resulting callback finds
    /// no id and sends nothing back.
    /// </summary>
    public void Hear(SocketNews news)
    {
        if (news.Kind == SocketNews.Kinds.Connect)
        {
            // The entry and the callee are set before Connect, so that even a callback during that
            // call finds its id.
            var made = _sockets[news.Socket] = network.NewSocket();
            made.Callee = this;
            made.Connect("127.0.0.1", news.Number);
        }
        else if (!_sockets.TryGetValue(news.Socket, out var socket))
            return; // it has ended here meanwhile
        else if (news.Kind == SocketNews.Kinds.Data)
            socket.Send(news.Data);
        else if (_sockets.Remove(news.Socket))
            socket.Close((EmSocketReason)news.Number);
    }

    public void Dispose()
    {
        // Goes over a copy, because a callback to End takes entries out meanwhile.
        foreach (var socket in _sockets.Values.ToArray())
            socket.Close(EmSocketReason.EM_SOCKET_CLOSE_PEER);
    }

    /// <summary>
    /// Callbacks know only the socket, so its id is searched for; without an entry nothing is told.
    /// </summary>
    void Tell(IGameSocket socket, SocketNews.Kinds kind, int number = 0, byte[]? data = null)
    {
        foreach (var (id, known) in _sockets)
            if (known == socket)
            {
                Untold.Enqueue(new(id, kind, number, data ?? []));
                return;
            }
    }

    void IScocketCallee.OnSocketConnected(IGameSocket sock) => Tell(sock, SocketNews.Kinds.Connected);
    void IScocketCallee.OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError) => End(sock, SocketNews.Kinds.Failed, nErrCode);
    void IScocketCallee.OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data) => Tell(sock, SocketNews.Kinds.Data, 0, data.ToArray());

    void IScocketCallee.OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode) => End(sock, SocketNews.Kinds.Closed, (int)reason);

    void End(IGameSocket sock, SocketNews.Kinds kind, int number)
    {
        // Must come before the removal, as Tell needs the entry to find the id.
        Tell(sock, kind, number);
        foreach (var (id, known) in _sockets)
            if (known == sock)
                _sockets.Remove(id);
    }
}
