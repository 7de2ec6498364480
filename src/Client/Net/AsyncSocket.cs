/*
 * Carries a connection over a TCP socket and tells the Callee of its start, its data and its end.
 * Connect starts Open, which finds the address and hands a socket to Run; an accepted socket gets
 * to Run through Start. Run connects if it must, then receives until the other side closes, an
 * error comes or Close shuts the socket down, and then reports the end. Send adds to _waiting and
 * starts SendWaiting unless it is already at work. Under _lock, _attempt and _socket tell work
 * left over from an earlier connection from that of the present one.
 */
using System.Net;
using System.Net.Sockets;

namespace Vela.Client.Core.Net;

/// <summary>
/// A TCP connection. One loop on the system's own threads connects, receives and reports the end,
/// so the callee hears everything in order. Bytes to send wait in one buffer while another is on its way.
/// </summary>
public sealed class AsyncSocket : IGameSocket
{
    const int ReceiveSize = 16384, PauseWhenFull = 5;
    /// <summary>The other side has stopped reading then.</summary>
    const int MostWaiting = 8 << 20;

    readonly Lock _lock = new();
    Socket? _socket; // none while the host's address is looked up
    int _attempt;
    volatile bool _ending; // by this side, for this reason
    EmSocketReason _endReason;
    /// <summary>
    /// Send adds to _waiting while _leaving is on its way; SendWaiting swaps the two, so a buffer
    /// isn't changed while it is being sent.
    /// </summary>
    BufferData _waiting = new(), _leaving = new();
    /// <summary>
    /// True while a SendWaiting is at work. A second one beside it could mix up the order of the
    /// bytes.
    /// </summary>
    bool _sending;

    public AsyncSocket() { }

    /// <summary>Takes over a connection that came in; <see cref="Start"/> opens it.</summary>
    internal AsyncSocket(Socket accepted)
    {
        _socket = accepted;
        State = SockState.SOCKET_CONNECTING;
        if (accepted.RemoteEndPoint is IPEndPoint peer)
            (Host, Port) = (peer.Address.ToString(), peer.Port);
    }

    /// <summary>
    /// False as soon as Close has begun, although State stays SOCKET_CONNECTED until the loop has
    /// ended.
    /// </summary>
    public override bool IsConnected => base.IsConnected && !_ending;

    internal void Start() => Task.Run(() => Run(_socket!, connectTo: null));

    /// <summary>
    /// True means that an attempt has begun; its outcome comes through the callee. After a close or
    /// a failure the same object can connect again, but not while it is connecting or connected.
    /// </summary>
    public override bool Connect(string host, int nPort)
    {
        int attempt;
        lock (_lock)
        {
            if (State is SockState.SOCKET_CONNECTING or SockState.SOCKET_CONNECTED)
                return false;
            State = SockState.SOCKET_CONNECTING;
            _socket = null;
            _ending = false;
            (_waiting, _leaving, _sending) = (new(), new(), false); // the last connection may still be busy with its own
            attempt = ++_attempt;
        }
        Host = host;
        Port = nPort;
        Task.Run(() => Open(host, nPort, attempt)); // to look up a name can take seconds
        return true;
    }

    public override void Close(EmSocketReason reason)
    {
        lock (_lock)
        {
            if (_ending || State is not (SockState.SOCKET_CONNECTING or SockState.SOCKET_CONNECTED))
                return;
            if (_socket == null)
            {
                // No loop runs yet that could report the end, so it is told here. State is then no
                // longer SOCKET_CONNECTING, which makes Open drop its socket when the lookup
                // returns.
                Fail(0, "closed before the address was known");
                return;
            }
            _endReason = reason;
            _ending = true;
            End(_socket); // the loop then reports it
        }
    }

    /// <summary>
    /// True means that the bytes are queued, not that they have left.
    /// </summary>
    public override bool Send(ReadOnlySpan<byte> data)
    {
        Socket socket;
        lock (_lock)
        {
            if (!IsConnected)
                return false;
            // The limit is 8388608 bytes and counts what waits, without the buffer that is already
            // on its way. Close may take the lock again because this thread holds it.
            if (_waiting.Length + data.Length > MostWaiting)
            {
                Close(EmSocketReason.EM_SOCKET_CLOSE_ERROR);
                return false;
            }
            _waiting.Append(data);
            if (_sending)
                return true;
            _sending = true;
            socket = _socket!;
        }
        // Started outside the lock, since it runs on the caller's thread up to the first send that
        // has to wait.
        _ = SendWaiting(socket);
        return true;
    }

    /// <summary>
    /// State changes before the callee is told, so the callee may call Connect again from within
    /// OnSocketConnectFail.
    /// </summary>
    void Fail(int code, string text)
    {
        lock (_lock)
        {
            State = SockState.SOCKET_FAILED;
            Callee?.OnSocketConnectFail(this, code, text);
        }
    }

    void Open(string host, int port, int attempt)
    {
        Socket? socket = null;
        IPEndPoint? end = null;
        var (code, error) = (0, $"parse ip or dns failed(host:{host} port:{port})");
        try
        {
            if (IPHelper.GetIpAddress(host, port) is { } address)
            {
                end = new IPEndPoint(address, port);
                socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp);
            }
        }
        catch (ArgumentOutOfRangeException e)
        {
            error = $"host name lengh overflow(host:{host} msg:{e})";
        }
        catch (ArgumentException e)
        {
            error = $"host name or addr invalid(host:{host} msg:{e})";
        }
        catch (SocketException e)
        {
            (code, error) = ((int)e.SocketErrorCode, $"socket exception(host:{host} msg:{e})");
        }

        lock (_lock)
        {
            // State alone wouldn't do: after a Close and a new Connect it is SOCKET_CONNECTING
            // again, but _attempt is 2 while this Open still holds 1.
            if (attempt != _attempt || State != SockState.SOCKET_CONNECTING) // closed meanwhile
            {
                socket?.Dispose();
                return;
            }
            if (socket == null)
            {
                Fail(code, error);
                return;
            }
            _socket = socket;
        }
        _ = Run(socket, end);
    }

    async Task Run(Socket socket, IPEndPoint? connectTo)
    {
        try
        {
            socket.NoDelay = true;
            if (connectTo is not null)
                await socket.ConnectAsync(connectTo).ConfigureAwait(false);
            LocalEnd = socket.LocalEndPoint as IPEndPoint;
            RemoteEnd = socket.RemoteEndPoint as IPEndPoint;
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException) // disposed when closed meanwhile
        {
            // A Close while the connection is being made ends here too, so the callee hears
            // OnSocketConnectFail and not OnSocketClose.
            socket.Dispose();
            Fail(e is SocketException s ? (int)s.SocketErrorCode : 0, e.ToString());
            return;
        }

        var reason = EmSocketReason.EM_SOCKET_CLOSE_PEER;
        var code = 0;
        try
        {
            // Set before the callee is told, because Send refuses until then and a callee such as
            // ServerStateSock sends from within OnSocketConnected.
            State = SockState.SOCKET_CONNECTED;
            Callee?.OnSocketConnected(this);
            var buffer = new byte[ReceiveSize];
            int count;
            while ((count = await socket.ReceiveAsync(buffer.AsMemory()).ConfigureAwait(false)) > 0)
            {
                // The next receive fills the same buffer, so the callee must take what it needs
                // before it returns.
                Callee?.OnSocketReceive(this, buffer.AsSpan(0, count));
                // While nothing is received the system's buffer fills up and TCP slows the sender
                // down. _ending breaks the wait when the callee stays full.
                while (Callee is { IsFull: true } && !_ending)
                    await Task.Delay(PauseWhenFull).ConfigureAwait(false);
            }
        }
        catch (SocketException e)
        {
            reason = EmSocketReason.EM_SOCKET_CLOSE_ERROR;
            code = (int)e.SocketErrorCode;
        }
        catch (ObjectDisposedException)
        {
            reason = EmSocketReason.EM_SOCKET_CLOSE_ERROR;
        }
        catch (Exception e) // the callee's fault, but this connection is lost
        {
            LogHelper.Exception(e);
            reason = EmSocketReason.EM_SOCKET_CLOSE_ERROR;
        }

        // Told under the lock, so that nothing of a next connection comes before it.
        lock (_lock)
        {
            End(socket);
            State = SockState.SOCKET_CLOSED;
            // The shutdown by Close ends the receive with 0 or an exception, which would pass for
            // a close by the peer or an error; the reason given to Close replaces that.
            if (_ending)
                (reason, code) = (_endReason, 0);
            Callee?.OnSocketClose(this, reason, code);
        }
    }

    async Task SendWaiting(Socket socket)
    {
        try
        {
            while (true)
            {
                BufferData leaving;
                lock (_lock)
                {
                    // Connect has set up new buffers and a new _sending for the next connection,
                    // which this older loop must leave alone.
                    if (socket != _socket)
                        return;
                    // Everything in _leaving has been sent by now, so once emptied it can become
                    // the new _waiting.
                    _leaving.Clear();
                    (_waiting, _leaving) = (_leaving, _waiting);
                    leaving = _leaving;
                    if (leaving.Length == 0)
                    {
                        // Reset under the same lock that found the buffer empty; otherwise a Send
                        // in between could add bytes and rely on a loop that is about to stop.
                        _sending = false;
                        return;
                    }
                }
                // A send may take just a part: if 600 of 1000 bytes went, the next round starts at
                // 600.
                for (var sent = 0; sent < leaving.Length;)
                    sent += await socket.SendAsync(leaving.Data.AsMemory(sent..leaving.Length)).ConfigureAwait(false);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The receiving loop meets the same end and reports it.
        }
    }

    /// <summary>
    /// Both Close and Run may call this for the same socket, so the second call has to get by with
    /// one that is already disposed.
    /// </summary>
    static void End(Socket socket)
    {
        try
        {
            if (socket.Connected)
                socket.Shutdown(SocketShutdown.Both);
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // Someone was faster.
        }
        socket.Dispose();
    }
}
