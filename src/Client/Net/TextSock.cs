using System.Text;

namespace Vela.Client.Core.Net;

/// <summary>
/// One line out, one line in, as the list server speaks: ASCII, ended by CR LF. Its owner hears of it on the socket's
/// thread, and keeps the time and tries again itself. After a connection was closed the object is used up.
/// </summary>
public class TextSock : IScocketCallee
{
    public delegate void OnConnected(TextSock textSock);
    public delegate void OnConnectFailed(TextSock textSock);
    /// <param name="args">Valid during the call.</param>
    public delegate void OnRecieveData(TextSock textSock, ValueList args);

    const int LongestLine = 65536;

    readonly IGameSocket _socket = SocketNetwork.Current.NewSocket();
    readonly OnConnected? monConnected;
    readonly OnConnectFailed? monConnectFailed;
    readonly OnRecieveData? monRecieve;
    readonly byte[] mBuffer = new byte[LongestLine];
    int miIndex; // bytes in the buffer
    volatile SockState m_State = SockState.SOCKET_IDLE;
    volatile int m_nError;

    public TextSock(OnConnected? onConnected, OnConnectFailed? onConnectFailed, OnRecieveData? onRecieveData)
    {
        monConnected = onConnected;
        monConnectFailed = onConnectFailed;
        monRecieve = onRecieveData;
        _socket.Callee = this;
    }

    /// <summary>Where the last connection was to go.</summary>
    public string GetDestAddr() => _socket.Host;
    public int GetDestPort() => _socket.Port;

    // The two ends of the connection; "" and 0 without one.
    public string GetLocalAddr() => Connected() ? _socket.LocalEnd?.Address.ToString() ?? "" : "";
    public int GetLocalPort() => Connected() ? _socket.LocalEnd?.Port ?? 0 : 0;
    public string GetRemoteAddr() => Connected() ? _socket.RemoteEnd?.Address.ToString() ?? "" : "";
    public int GetRemotePort() => Connected() ? _socket.RemoteEnd?.Port ?? 0 : 0;

    public IGameSocket GetSocket() => _socket;
    public bool Connected() => _socket.IsConnected;
    public bool VerifyConnect() => m_State == SockState.SOCKET_CONNECTED && Connected();

    public SockState GetSockState() => m_State;
    public void SetSockState(SockState state) => m_State = state;
    /// <summary>Why the last connection failed or ended, 0 without an error.</summary>
    public int GetSockError() => m_nError;
    public void SetSockError(int error, string msg) => m_nError = error;

    /// <summary>Starts to connect, with an empty address to where it was last; false when it cannot.</summary>
    public bool Connect(string addr, int port)
    {
        if (m_State is not (SockState.SOCKET_IDLE or SockState.SOCKET_FAILED))
            return false;
        if (addr == "")
            (addr, port) = (GetDestAddr(), GetDestPort());
        m_nError = 0;
        miIndex = 0;
        m_State = SockState.SOCKET_CONNECTING;
        return _socket.Connect(addr, port);
    }

    /// <summary>Sends a line; false without a connection.</summary>
    public bool Send(string strSendInfo) => SendData(strSendInfo);
    public bool SendData(string strInfo) => _socket.Send(Encoding.ASCII.GetBytes(strInfo + "\r\n"));

    public bool Disconnect() => Close();

    public bool Close()
    {
        _socket.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF);
        return true;
    }

    /// <summary>Gives the connection up and tells the owner that it could not be made.</summary>
    public bool ConnectFail()
    {
        m_State = SockState.SOCKET_FAILED;
        monConnectFailed?.Invoke(this);
        return true;
    }

    /// <summary>A line came that cannot be read. It is dropped, and the next one may be better.</summary>
    protected virtual void OnUnreadableLine() { }

    void IScocketCallee.OnSocketConnected(IGameSocket sock)
    {
        m_State = SockState.SOCKET_CONNECTED;
        monConnected?.Invoke(this);
    }

    void IScocketCallee.OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError)
    {
        SetSockError(nErrCode, strError);
        ConnectFail();
    }

    // The owner waits for a line only as long as it likes, so it need not hear that none will come.
    void IScocketCallee.OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode) => m_nError = nErrCode;

    void IScocketCallee.OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data)
    {
        if (data.Length > mBuffer.Length - miIndex)
            return;
        data.CopyTo(mBuffer.AsSpan(miIndex));
        miIndex += data.Length;
        var end = mBuffer.AsSpan(0, miIndex).IndexOf("\r\n"u8);
        if (end < 0)
            return;

        miIndex = 0; // there is one answer, and nothing behind it counts
        var args = ValueList.Get();
        if (TextProtocal.DeocdeMessage(Encoding.ASCII.GetString(mBuffer, 0, end), args))
            monRecieve?.Invoke(this, args);
        else
            OnUnreadableLine();
        args.Release();
    }
}
