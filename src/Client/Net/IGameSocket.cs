using System.Net;

namespace Vela.Client.Core.Net;

public enum SockState
{
    SOCKET_IDLE = 0,
    SOCKET_CONNECTING = 1,
    SOCKET_CONNECTED = 2,
    SOCKET_LISTENING = 3,
    SOCKET_FAILED = 4,
    SOCKET_CLOSED = 5,
}

/// <summary>Why a connection ended.</summary>
public enum EmSocketReason
{
    EM_SOCKET_CLOSE_PEER = 0,
    EM_SOCKET_CLOSE_SELF = 1,
    EM_SOCKET_CLOSE_HB_TIMEOUT = 2,
    EM_SOCKET_CLOSE_ERROR = 3,
}

/// <summary>
/// Hears of a socket on whatever thread it runs, one call at a time and in order:
/// connected, then what is received, then closed; or a failed connect. It must not block.
/// </summary>
public interface IScocketCallee
{
    void OnSocketConnected(IGameSocket sock);
    void OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError);
    /// <param name="data">Valid during the call.</param>
    void OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data);
    void OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode);
    /// <summary>So much waits here that the socket should read nothing more for now.</summary>
    bool IsFull => false;
}

/// <summary>
/// One end of a connection that carries bytes. Error codes are those of <see cref="System.Net.Sockets.SocketError"/>
/// on every system, 0 when there is none.
/// </summary>
public abstract class IGameSocket
{
    volatile SockState m_state;

    public IScocketCallee? Callee { get; set; }
    public string Host { get; protected set; } = "";
    public int Port { get; protected set; }
    public SockState State
    {
        get => m_state;
        protected set => m_state = value;
    }

    /// <summary>The two ends of the connection, known once it is made.</summary>
    public IPEndPoint? LocalEnd { get; protected set; }
    public IPEndPoint? RemoteEnd { get; protected set; }

    public virtual bool IsConnected => State == SockState.SOCKET_CONNECTED;

    /// <summary>Starts to connect; false when it cannot, or is connecting or connected already.</summary>
    public abstract bool Connect(string host, int nPort);

    /// <summary>Ends the connection; the callee is told with this reason. Nothing happens without one.</summary>
    public abstract void Close(EmSocketReason reason);

    /// <summary>Sends the bytes after all earlier ones; false when not connected.</summary>
    public abstract bool Send(ReadOnlySpan<byte> data);
}
