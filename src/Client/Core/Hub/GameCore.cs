/*
 * Ties the connections to the game: the main one and any numbered extra ones, each with its
 * listeners by message id and by custom command. OnMessage first settles record tables that wait
 * for their rows, then dispatches the message, and reports one that nobody ever registered for.
 * Update has to be called again and again: it runs the main connection, ends clearings that are
 * overdue and watches for silence. Sending without a connection returns false.
 */
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;

namespace Vela.Client.Core;

public sealed partial class GameCore : IGameCore, INetMessageDispatcher
{
    /// <summary>A connection and who listens to it.</summary>
    sealed class NetInfo
    {
        /// <summary>
        /// Null until a connection is set. The listeners do not depend on it: they can register
        /// earlier and stay when it is exchanged.
        /// </summary>
        public IClientNetwork? Network;
        public readonly TIntCallback<IMessage> Dispatcher = new();
        public readonly TIntCallback<ValueList> Customer = new();
    }

    readonly NetInfo m_mainNetInfo = new();
    /// <summary>
    /// Update does not run these connections; an entry only holds the network and its listeners.
    /// </summary>
    readonly Dictionary<int, NetInfo> m_dictExtraNets = [];
    readonly Requester m_mainRequester;

    public GameCore()
    {
        // Registered before anyone else can be, and Dispatch keeps the order of registration, so
        // these handlers run before later listeners of the same message.
        new ServerHandle(this, m_mainNetInfo.Dispatcher, m_mainNetInfo.Customer).RegisterHandler();
        m_mainRequester = new Requester(this);
    }

    public void Update()
    {
        if (m_mainNetInfo.Network is not { } network)
            return;
        // Only while the line is up: if it breaks in the middle of a rewrite, the old rows stay
        // visible instead of half of the new ones.
        if (network.Process() && network.IsConnected() && Clock.RealTime > _clearedAt + SecondsTorn)
            EndClearing(onlyWhole: false);
        ProcessHeartbeat((int)EmNetId.EM_NET_MAIN, network);
    }

    /// <summary>A server speaks first, and a busy one takes its time.</summary>
    public static float SecondsToGreet { get; set; } = 15;

    static void ProcessHeartbeat(int nNetId, IClientNetwork network)
    {
        if (!network.IsConnected())
            return;
        var now = (long)Clock.RealTime;
        var silence = now - network.GetLastRecvTime();
        // Until the server has said anything, SecondsToGreet is the limit instead of the check
        // value.
        if (!network.HasHeard && silence >= SecondsToGreet)
        {
            network.Close(EmSocketReason.EM_SOCKET_CLOSE_HB_TIMEOUT, bForceClear: false);
            return;
        }
        // A beat type or interval of 0 turns off the beats and also the silence check below.
        if (network.GetBeatType() == 0 || network.GetBeatIntval() == 0)
            return;
        // Both directions must be quiet. With an interval of 10, 12 seconds without receiving and
        // 4 since sending give no beat. Once both reach 10 it fires, and again with each Update
        // until something is sent.
        if (silence >= network.GetBeatIntval() && now - network.GetLastSendTime() >= network.GetBeatIntval())
        {
            SharedEvent.Fire<SysEventNetHeartbeat, (uint type, int net)>((network.GetBeatType(), nNetId),
                static (e, it) => (e.HeartType, e.NetId) = it);
        }
        // With an interval of 10 and a check value of 30, a silent server has from second 10 to
        // second 30 to answer a beat.
        if (silence >= network.GetCheckVal())
            network.Close(EmSocketReason.EM_SOCKET_CLOSE_HB_TIMEOUT, bForceClear: false);
    }

    public void OnMessage(int nNetId, int nMsgId, IMessage msg)
    {
        var kind = (GlobalServerMsg)nMsgId;
        // Clear and add-row messages build up the waiting tables, so they end nothing. The kinds
        // listed below end all clearing, even of incomplete tables; the rest take only those that
        // have at least their old number of rows.
        if (kind is not (GlobalServerMsg.SERVER_RECORD_CLEAR or GlobalServerMsg.SERVER_RECORD_ADDROW))
            EndClearing(onlyWhole: kind is not (GlobalServerMsg.SERVER_CUSTOM or GlobalServerMsg.SERVER_RECORD_DELROW or GlobalServerMsg.SERVER_RECORD_GRID
                or GlobalServerMsg.SERVER_ENTRY_SCENE or GlobalServerMsg.SERVER_EXIT_SCENE)); // whoever follows properties and containers follows the tables, too
        // An unknown connection gives null, which counts as unhandled, like an id that never had a
        // listener.
        if (GetNetInfo(nNetId)?.Dispatcher.Dispatch(nMsgId, msg) == true)
            return;
        SharedEvent.Fire<SysEventUnHandleMsg, (int net, int id, IMessage msg)>((nNetId, nMsgId, msg),
            static (e, it) => (e.NetId, e.MsgId, e.Msg) = it);
    }

    NetInfo? GetNetInfo(int nNetId) =>
        nNetId == (int)EmNetId.EM_NET_MAIN ? m_mainNetInfo : m_dictExtraNets.GetValueOrDefault(nNetId);

    /// <summary>
    /// Makes the entry on first use, so listeners can be set before the connection. Sending and
    /// removing only look it up and leave no empty entries behind.
    /// </summary>
    NetInfo MakeExtraNetInfo(int nExtraId)
    {
        if (!m_dictExtraNets.TryGetValue(nExtraId, out var info))
            m_dictExtraNets[nExtraId] = info = new NetInfo();
        return info;
    }

    public IClientNetwork? GetMainNet() => m_mainNetInfo.Network;
    public void SetMainNet(IClientNetwork? net) => m_mainNetInfo.Network = net;
    public IClientNetwork? GetExtraNet(int nExtraId) => m_dictExtraNets.GetValueOrDefault(nExtraId)?.Network;
    public void SetExtraNet(int nExtraId, IClientNetwork? net) => MakeExtraNetInfo(nExtraId).Network = net;

    public bool SendMainMessage(IMessage msg) => GetMainNet()?.Send(msg) ?? false;
    public bool SendExtraMessage(int nExtraId, IMessage msg) => GetExtraNet(nExtraId)?.Send(msg) ?? false;
    public Requester GetMainRequester() => m_mainRequester;

    public void SetMainListener(int nMsgId, TIntCallback<IMessage>.FnCallBack callback, object? context) =>
        m_mainNetInfo.Dispatcher.RegistListener(nMsgId, callback, context);
    public void SetMainCustomListener(int nCustomId, TIntCallback<ValueList>.FnCallBack callback, object? context) =>
        m_mainNetInfo.Customer.RegistListener(nCustomId, callback, context);
    public void SetExtraListener(int nExtraId, int nMsgId, TIntCallback<IMessage>.FnCallBack callback, object? context) =>
        MakeExtraNetInfo(nExtraId).Dispatcher.RegistListener(nMsgId, callback, context);
    public void SetExtraCustomListener(int nExtraId, int nCustomId, TIntCallback<ValueList>.FnCallBack callback, object? context) =>
        MakeExtraNetInfo(nExtraId).Customer.RegistListener(nCustomId, callback, context);

    public void RemoveMainListener(int nMsgId, TIntCallback<IMessage>.FnCallBack callback) =>
        m_mainNetInfo.Dispatcher.RemoveListener(nMsgId, callback);
    public void RemoveMainCustomListener(int nCustomId, TIntCallback<ValueList>.FnCallBack callback) =>
        m_mainNetInfo.Customer.RemoveListener(nCustomId, callback);
    public void RemoveExtraListener(int nExtraId, int nMsgId, TIntCallback<IMessage>.FnCallBack callback) =>
        m_dictExtraNets.GetValueOrDefault(nExtraId)?.Dispatcher.RemoveListener(nMsgId, callback);
    public void RemoveExtraCustomListener(int nExtraId, int nCustomId, TIntCallback<ValueList>.FnCallBack callback) =>
        m_dictExtraNets.GetValueOrDefault(nExtraId)?.Customer.RemoveListener(nCustomId, callback);

    public string? GetPropertyTableMd5() => PropertyTables.Instance().GetMd5();
    public string? GetRecordTableMd5() => RecordTables.Instance().GetMd5();
}
