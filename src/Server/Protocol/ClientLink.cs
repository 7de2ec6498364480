using System.Diagnostics;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;

namespace Vela.Server.Protocol;

/// <summary>The server's end of one client's connection. All happens in <see cref="Process"/>, on the server's thread.</summary>
public sealed class ClientLink : IClientNetCallee, INetDataProcesser
{
    const int WorthPacking = 256;
    readonly GameNetwork _network;
    readonly FrameReader _stream = new();
    readonly MessageFactory<ClientMessage> _messages = new();
    [ThreadStatic] static MessagePacker? _sharedPacker;
    [ThreadStatic] static MessageWriter? _sharedWriter;
    /// <summary>All links of a thread write into the same: whoever comes in gets so much that it would take long to make room for it anew.</summary>
    static MessagePacker Packer => _sharedPacker ??= new();
    static MessageWriter Writer => _sharedWriter ??= new();
    /// <summary>What has come but had no time yet, and what is heard of it now.</summary>
    BufferData _unheard = new(), _heard = new();
    long _turnBegan;

    /// <param name="socket">As it came in: see <see cref="SocketNetwork.Listen"/>.</param>
    public ClientLink(IGameSocket socket)
    {
        _network = new GameNetwork(256, 1024, socket);
        _network.SetCallee(this);
        _network.SetProcesser(this);
    }

    /// <summary>The client is connected and waits for the first message.</summary>
    public event Action? Opened;
    public event Action? Closed;
    /// <summary>The message is valid during the call, with all that it holds.</summary>
    public event Action<ClientMessage>? Received;

    /// <summary>Commands of features are written at once, and leave so many seconds later: then what changes in the world comes first.</summary>
    public double Delay { get; init; }
    /// <summary>The same for everything else.</summary>
    public double WorldDelay { get; init; }
    readonly Queue<(double Time, byte[] Message)> _delayed = [];

    /// <summary>The line rests: what is said from now on arrives so many seconds later than what was said before.</summary>
    public void Rest(double seconds) => _restsUntil = Math.Max(_restsUntil, Clock.RealTime) + seconds;
    readonly Queue<(double Time, byte[] Packet)> _resting = [];
    double _restsUntil;

    public bool IsOpen => _network.IsConnected();
    /// <summary>Changes when the client says something.</summary>
    public long LastHeard => _network.GetLastRecvTime();

    public void Process()
    {
        while (_resting.TryPeek(out var next) && next.Time <= Clock.RealTime)
            _network.Send(_resting.Dequeue().Packet);
        while (_delayed.TryPeek(out var next) && next.Time <= Clock.RealTime)
            Send(_delayed.Dequeue().Message);
        _turnBegan = Stopwatch.GetTimestamp();
        (_unheard, _heard) = (_heard, _unheard);
        _unheard.Clear();
        if (_heard.Length > 0 && !Hear(_heard.Content))
            Close();
        if (_unheard.Length == 0)
            _network.Process();
    }

    /// <summary>Of a frame, for what this client asks. The rest, but for one message, is heard in the next one.</summary>
    public TimeSpan Turn { get; set; } = TimeSpan.MaxValue;

    public void Close() => _network.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: false);

    public void Send(ServerMessage message) => Send(Writer.Write(message), WorldDelay);

    void Send(ReadOnlySpan<byte> message, double delay)
    {
        if (delay > 0)
            _delayed.Enqueue((Clock.RealTime + delay, message.ToArray()));
        else
            Send(message);
    }

    void Send(ReadOnlySpan<byte> message) => SendPacked(message.Length < WorthPacking ? message : Packer.Pack(message));

    void SendPacked(ReadOnlySpan<byte> packet)
    {
        if (_resting.Count > 0 || _restsUntil > Clock.RealTime)
            _resting.Enqueue((_restsUntil, packet.ToArray()));
        else
            _network.Send(packet);
    }

    /// <summary>Sends many small messages packed together, in their order.</summary>
    public void SendBatch(IReadOnlyList<ServerMessage> messages)
    {
        if (WorldDelay > 0)
        {
            foreach (var message in messages)
                Send(message);
            return;
        }
        Packer.BeginBatch();
        var hasSome = false;
        foreach (var message in messages)
        {
            if (Packer.AddToBatch(Writer.Write(message)))
            {
                hasSome = true;
                continue;
            }
            if (hasSome)
                SendPacked(Packer.TakeBatch());
            hasSome = Packer.AddToBatch(Writer.Write(message));
            if (!hasSome)
                Send(message); // too big for any
        }
        if (hasSome)
            SendPacked(Packer.TakeBatch());
    }

    /// <summary>Sends a command of a feature. The client reads each argument by its exact kind.</summary>
    public void SendCustom(int command, params Args arguments) =>
        Send(Writer.Write(command, arguments), (CallbackDefine)command is CallbackDefine.SERVER_CUSTOMMSG_ITEM_REMIND or CallbackDefine.SERVER_CUSTOMMSG_TOOL_BOX ? Math.Max(Delay, WorldDelay) : Delay); // they offer what is in the bag by then

    void IClientNetCallee.OnNetConnected(IClientNetwork net) => Opened?.Invoke();
    void IClientNetCallee.OnNetConnectFailed(IClientNetwork net, int nErrCode, string strErrMsg) { }
    void IClientNetCallee.OnNetClosed(IClientNetwork net, EmSocketReason reason, int nErrCode) => Closed?.Invoke();
    void IClientNetCallee.OnNetLog(IClientNetwork net, string msg) { } // a client that left while it was told something

    void INetDataProcesser.SetSimpleProtocol(bool bUseSampleProtocol) { }
    bool INetDataProcesser.IsUseSimpleProtocol() => false;

    void INetDataProcesser.CleanUp()
    {
        _stream.Reset();
        _unheard.Clear();
    }

    bool INetDataProcesser.OnReciveData(ReadOnlySpan<byte> data)
    {
        if (_unheard.Length == 0)
            return Hear(data);
        _unheard.Append(data);
        return true;
    }

    /// <summary>Whoever sends what no client would say is cut off.</summary>
    bool Hear(ReadOnlySpan<byte> data)
    {
        while (_stream.Next(ref data, out var length))
        {
            if (length == 0 || _messages.CreateMessage(_stream.Data[0]) is not { } message)
                return Refuse(length == 0 ? "an empty message" : $"an unknown message {_stream.Data[0]}");
            var archive = LoadArchive.Load(_stream.Data, 1, length);
            var isRead = message.Load(archive);
            if (isRead && !archive.HasNoNumber) // with such a one nothing could be compared
                Handle((ClientMessage)message);
            _messages.DestoryMessage(message);
            if (!isRead)
                return Refuse($"a damaged message {message.MsgId()}");
            if (Stopwatch.GetElapsedTime(_turnBegan) < Turn)
                continue;
            _unheard.Append(data);
            return true;
        }
        return !_stream.Overflowed || Refuse("a message without end");
    }

    void Handle(ClientMessage message)
    {
        try
        {
            Received?.Invoke(message);
        }
        catch (Exception e) // one request that fails must not end the game for all
        {
            LogHelper.Exception(e);
        }
    }

    bool Refuse(string what)
    {
        LogHelper.Warning($"[Server] {_network.GetHost()}:{_network.GetPort()} sent {what} and is cut off");
        return false;
    }
}
