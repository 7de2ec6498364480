using System.Runtime.InteropServices;
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core.Net;

/// <summary>Hears of a connection on the main thread, in <see cref="IClientNetwork.Process"/>.</summary>
public interface IClientNetCallee
{
    void OnNetConnected(IClientNetwork net);
    void OnNetConnectFailed(IClientNetwork net, int nErrCode, string strErrMsg);
    void OnNetClosed(IClientNetwork net, EmSocketReason reason, int nErrCode);
    void OnNetLog(IClientNetwork net, string msg);
}

/// <summary>Makes messages out of the bytes that a connection receives.</summary>
public interface INetDataProcesser
{
    void SetSimpleProtocol(bool bUseSampleProtocol);
    bool IsUseSimpleProtocol();
    /// <summary>False when nothing more can be read from this connection: it is then closed.</summary>
    bool OnReciveData(ReadOnlySpan<byte> data);
    /// <summary>Hands on what an earlier frame had no time for; false when this one hasn't for all of it either.</summary>
    bool HandOnWaiting() => true;
    /// <summary>Forgets what has come of an unfinished message, and what still waits.</summary>
    void CleanUp();
}

public interface IClientNetwork
{
    /// <summary>Always true: only the attempt to connect can tell.</summary>
    bool IsNetworkAvailable() => true;

    /// <summary>Starts to connect; false when it cannot or is connected already. The owner keeps the time itself.</summary>
    bool Connect(string host, int port, int nTimeout);
    /// <param name="bForceClear">Forget at once what has come of an unfinished message.</param>
    void Close(EmSocketReason reason, bool bForceClear);
    bool IsConnected();

    /// <summary>Sends a message: its id, one byte, and its body.</summary>
    bool Send(ReadOnlySpan<byte> message);
    bool Send(IMessage msg);

    void SetProcesser(INetDataProcesser? processer);
    INetDataProcesser? GetProcesser();
    void SetCallee(IClientNetCallee? callee);
    IClientNetCallee? GetCallee();
    string GetHost();
    int GetPort();
    /// <summary>0: the connection sets no limit of its own.</summary>
    int GetMaxRecvMsgSize() => 0;
    int GetMaxSendMsgSize() => 0;

    /// <summary>Once a frame: hands on what has happened since the last one. False when there is more than this frame has room for.</summary>
    bool Process();

    // What the server wants of the heartbeat; intervals in seconds.
    void SetBeatIntval(uint seconds);
    uint GetBeatIntval();
    void SetBeatType(uint type);
    uint GetBeatType();
    void SetCheckIntval(uint seconds);
    uint GetCheckVal();

    /// <summary>Whole seconds of <see cref="Clock.RealTime"/>, which no change of the calendar moves.</summary>
    long GetLastSendTime();
    /// <summary>The other side has said something since the connection was made.</summary>
    bool HasHeard => true;
    long GetLastRecvTime();
}

/// <summary>
/// A connection that carries messages. The socket's thread only gathers what happens; decoder and owner are called on
/// the main thread. A server uses it too, over a socket that came in.
/// </summary>
public sealed class GameNetwork : IClientNetwork, IScocketCallee
{
    enum EventKind { Connected, ConnectFailed, Received, Closed }

    readonly record struct SocketEvent(EventKind Kind, int Count, EmSocketReason Reason = default, int Code = 0, string Text = "");

    /// <summary>What has happened, in order; the bytes of all receives lie one behind the other.</summary>
    sealed class Happened(int capacity)
    {
        public readonly List<SocketEvent> Events = [];
        public readonly BufferData Bytes = new(capacity);
        public int NextEvent, NextByte;
    }

    /// <summary>A server that sends without pause fills no more than this, and holds up no frame.</summary>
    const int MostWaiting = 4 << 20, MostInAFrame = 256 << 10;

    readonly IGameSocket m_clsSocket;
    readonly BufferData _frame;
    byte[] _message;
    readonly Lock _lock = new();
    Happened _gathered, _taken;
    long m_lastSendTime, m_lastRecvTime;
    volatile bool _hasHeard;
    uint m_nBeatInterval, m_nBeatType, m_nCheckInterval;
    INetDataProcesser? m_processer;
    IClientNetCallee? m_callee;

    /// <param name="nSendBlockSize">Usual size of a message sent, and of what is received in a frame: larger ones make room once.</param>
    /// <param name="socket">A connection that came in, or none to make one.</param>
    public GameNetwork(int nSendBlockSize, int nRecvBlockSize, IGameSocket? socket = null)
    {
        _message = new byte[nSendBlockSize];
        _frame = new BufferData(nSendBlockSize);
        _gathered = new Happened(nRecvBlockSize);
        _taken = new Happened(nRecvBlockSize);
        m_clsSocket = socket ?? SocketNetwork.Current.NewSocket();
        m_clsSocket.Callee = this;
    }

    public bool Connect(string host, int port, int nTimeout)
    {
        if (IsConnected())
            return false;
        m_nBeatInterval = m_nBeatType = m_nCheckInterval = 0; // the next server says itself what it wants
        return m_clsSocket.Connect(host, port);
    }

    public void Close(EmSocketReason reason, bool bForceClear)
    {
        m_clsSocket.Close(reason);
        if (bForceClear)
            m_processer?.CleanUp();
    }

    public bool IsConnected() => m_clsSocket.IsConnected;

    public bool Send(IMessage msg)
    {
        var writer = StoreArchive.Load(_message, _message.Length);
        writer.WriteUInt8((uint)msg.MsgId());
        if (msg.Store(writer))
        {
            _message = writer.GetData(); // it may have grown
            return Send(_message.AsSpan(0, writer.GetOffset()));
        }
        m_callee?.OnNetLog(this, "send msg failed, store message occure error.");
        return false;
    }

    public bool Send(ReadOnlySpan<byte> message)
    {
        _frame.Clear();
        FrameCodec.Write(_frame, message);
        if (!m_clsSocket.Send(_frame.Content))
        {
            m_callee?.OnNetLog(this, "socket closed or disconnected.");
            return false;
        }
        m_lastSendTime = Now;
        return true;
    }

    public void SetProcesser(INetDataProcesser? processer) => m_processer = processer;
    public INetDataProcesser? GetProcesser() => m_processer;
    public void SetCallee(IClientNetCallee? callee) => m_callee = callee;
    public IClientNetCallee? GetCallee() => m_callee;
    public string GetHost() => m_clsSocket.Host;
    public int GetPort() => m_clsSocket.Port;

    public void SetBeatIntval(uint seconds) => m_nBeatInterval = seconds;
    public uint GetBeatIntval() => m_nBeatInterval;
    public void SetBeatType(uint type) => m_nBeatType = type;
    public uint GetBeatType() => m_nBeatType;
    public void SetCheckIntval(uint seconds) => m_nCheckInterval = seconds;
    public uint GetCheckVal() => m_nCheckInterval;
    public long GetLastSendTime() => m_lastSendTime;
    public bool HasHeard => _hasHeard;
    public long GetLastRecvTime() => Volatile.Read(ref m_lastRecvTime);

    public bool Process()
    {
        var room = MostInAFrame;
        if (m_processer?.HandOnWaiting() == false || !HandOn(ref room)) // what an error or the last frame left over
            return false;
        lock (_lock)
            (_gathered, _taken) = (_taken, _gathered);
        return HandOn(ref room);
    }

    static long Now => (long)Clock.RealTime;

    /// <summary>False when there is more than this frame has room for.</summary>
    bool HandOn(ref int room)
    {
        while (_taken.NextEvent < _taken.Events.Count)
        {
            if (m_processer?.HandOnWaiting() == false)
                return false; // nothing overtakes it, not even the end of the connection
            var next = _taken.Events[_taken.NextEvent];
            if (next.Count > room)
            {
                _taken.Events[_taken.NextEvent] = next with { Count = next.Count - room };
                HandOn(next with { Count = room });
                room = 0;
                return false;
            }
            _taken.NextEvent++;
            room -= next.Count;
            HandOn(next);
        }
        _taken.Events.Clear();
        _taken.Bytes.Clear();
        _taken.NextEvent = _taken.NextByte = 0;
        return true;
    }

    void HandOn(SocketEvent happened)
    {
        switch (happened.Kind)
        {
            case EventKind.Connected:
                m_processer?.CleanUp();
                m_callee?.OnNetConnected(this);
                break;
            case EventKind.ConnectFailed:
                m_processer?.CleanUp();
                m_callee?.OnNetConnectFailed(this, happened.Code, happened.Text);
                break;
            case EventKind.Closed:
                m_processer?.CleanUp();
                m_callee?.OnNetClosed(this, happened.Reason, happened.Code);
                break;
            case EventKind.Received:
                var data = _taken.Bytes.Content.Slice(_taken.NextByte, happened.Count);
                _taken.NextByte += happened.Count;
                if (m_processer?.OnReciveData(data) == false)
                    Close(EmSocketReason.EM_SOCKET_CLOSE_ERROR, bForceClear: false);
                break;
        }
    }

    void Gather(SocketEvent happened)
    {
        lock (_lock)
            _gathered.Events.Add(happened);
    }

    bool IScocketCallee.IsFull
    {
        get
        {
            lock (_lock)
                return _gathered.Bytes.Length > MostWaiting;
        }
    }

    void IScocketCallee.OnSocketConnected(IGameSocket sock)
    {
        _hasHeard = false;
        Volatile.Write(ref m_lastRecvTime, Now);
        Gather(new SocketEvent(EventKind.Connected, 0));
    }

    void IScocketCallee.OnSocketConnectFail(IGameSocket sock, int nErrCode, string strError) =>
        Gather(new SocketEvent(EventKind.ConnectFailed, 0, Code: nErrCode, Text: strError));

    void IScocketCallee.OnSocketClose(IGameSocket sock, EmSocketReason reason, int nErrCode) =>
        Gather(new SocketEvent(EventKind.Closed, 0, reason, nErrCode));

    void IScocketCallee.OnSocketReceive(IGameSocket sock, ReadOnlySpan<byte> data)
    {
        Volatile.Write(ref m_lastRecvTime, Now);
        _hasHeard = true;
        lock (_lock)
        {
            _gathered.Bytes.Append(data);
            var events = CollectionsMarshal.AsSpan(_gathered.Events);
            if (events is [.., { Kind: EventKind.Received }])
                events[^1] = events[^1] with { Count = events[^1].Count + data.Length };
            else
                _gathered.Events.Add(new SocketEvent(EventKind.Received, data.Length));
        }
    }
}
