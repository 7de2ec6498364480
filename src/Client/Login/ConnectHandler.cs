/*
 * Drives the connection part of a login as a small state machine. ConnectListServer asks for an
 * address, OnListServerCompleted passes it to Connect, and the network then answers through
 * OnNetConnected, OnNetConnectFailed or OnNetClosed. Failed tries and dropped lines meet in
 * OnReconnHandle, which either sets a timer for the next try or asks the player. One pair of
 * fields, m_eCurrentSrvType and m_eConnectState, describes the current attempt, so callbacks check
 * it before they act. Initilize must run first, since it hooks up the list server's answer and the
 * terminate event.
 */
using System.Net.Sockets;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Client.Core.Util;

namespace Vela.Client;

public enum ServerType { ListServer, GameServer, FightServer }

public enum EmConnectState
{
    EM_CONNECT_STATE_IDLE = 0,
    EM_CONNECT_STATE_CONNECTING = 1,
    EM_CONNECT_STATE_CONNECTED = 2,
    /// <summary>
    /// Kept apart from idle so that OnNetClosed can tell a try that ran out of time from a
    /// connection that was given up.
    /// </summary>
    EM_CONNECT_STATE_TIMEOUT = 3,
}

/// <summary>Where a kind of server was last.</summary>
public sealed class Server
{
    public ServerType SrvType = ServerType.GameServer;
    public string SrvIP = "";
    public int SrvPort;
}

/// <summary>
/// Makes the connections of a login and keeps them: asks the list server for a game server, connects to that or to a fight
/// server, and connects again when the line drops; after some tries the player decides.
/// </summary>
public sealed class ConnectHandler : HandlerBase<LogicLogin>, IClientNetCallee
{
    /// <summary>
    /// Each key names one timer, so that OnResetState and the callbacks can destroy it without
    /// holding a reference.
    /// </summary>
    const string m_strListServerTimerKey = "__Fx_List_Server_Conn__", m_strGameServerTimerKey = "__Fx_Game_Server_Conn__",
        m_strReconnectingTimeKey = "__FX_Reconnecting_Timer__";
    const int m_nMaxConnRetries = 3, ListRetries = 3;
    const int m_nMaxRecvMsgSize = 4096, SendBlock = 128, ReceiveBlock = 1024;
    /// <summary>Connecting took long enough to be noted, in ticks.</summary>
    const long SlowTicks = 2010000;
    /// <summary>A server that ends a connection this soon doesn't want it.</summary>
    const double ShortestSeconds = 1;

    readonly Dictionary<ServerType, Server> m_dictServerList = [];
    readonly PerformanceCounter m_counter = new();
    readonly ServerMsgFactory m_msgFactory = new();
    readonly ListServer m_listServer = new();
    readonly EventListeners _listeners = new();

    /// <summary>
    /// Set before an attempt starts; a callback for another kind of server is only logged.
    /// </summary>
    ServerType m_eCurrentSrvType;
    EmConnectState m_eConnectState;
    /// <summary>
    /// A closed network stays here until the next Connect of its kind replaces it, so TypeOf still
    /// recognises its late callbacks.
    /// </summary>
    GameNetwork? m_gameNetwork, m_fightNetwork;
    /// <summary>
    /// The request number grows with each question and each full reset, which makes older answers
    /// recognisable. The retry count goes back to zero on a successful connection or a reset.
    /// </summary>
    int m_nListReqId, m_nConnRetries;
    double m_dtLastConnectedTime;
    /// <summary>
    /// The first outlives a failed try, so the retry is still a switch. The second is the
    /// permission for the reconnect timer to act.
    /// </summary>
    bool m_bSwitchingServer, m_bReconnecting;

    public override bool Initilize(LogicBase? logic)
    {
        if (!base.Initilize(logic))
            return false;
        m_listServer.Complected = OnListServerCompleted;
        _listeners.Add<GameEventTerminate>(OnTerminate);
        return true;
    }

    public override bool Release()
    {
        OnResetState(true);
        m_listServer.Complected = null;
        _listeners.Clear();
        return base.Release();
    }

    public Server GetServer(ServerType type)
    {
        // Creates the entry on first use. Such an entry has an empty address and port 0, which
        // Connect refuses.
        if (!m_dictServerList.TryGetValue(type, out var server))
            m_dictServerList[type] = server = new Server { SrvType = type };
        return server;
    }

    public Server GetCurrentServer() => GetServer(m_eCurrentSrvType);
    public void SetCurServer(ServerType type) => m_eCurrentSrvType = type;

    /// <summary>
    /// Idle on the list server is the one list state from which IsFreeFor lets a game or fight
    /// connection start.
    /// </summary>
    public void Reset()
    {
        m_eCurrentSrvType = ServerType.ListServer;
        m_eConnectState = EmConnectState.EM_CONNECT_STATE_IDLE;
    }

    void OnTerminate(GameEventTerminate e) => OnResetState(true);

    /// <summary>Ends all connections, and what would make new ones.</summary>
    void OnResetState(bool bResetListSrv)
    {
        m_nConnRetries = 0;
        // Must detach the networks before anything else is reset: a close reported to this handler
        // could otherwise start a reconnect.
        LeaveServers();
        GetAppGame().GetCore().SetMainNet(null);
        // Without the permission a reconnect callback that still runs does nothing.
        m_bSwitchingServer = m_bReconnecting = false;
        TimerManager.Destroy(m_strListServerTimerKey);
        TimerManager.Destroy(m_strGameServerTimerKey);
        TimerManager.Destroy(m_strReconnectingTimeKey);
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_NONE;
        // A full reset also forgets the list server attempt. Otherwise only the state of a game or
        // fight server goes back to idle, and a list server state stays as it is.
        if (bResetListSrv)
        {
            Reset();
            m_nListReqId++; // an answer still on its way is ignored
        }
        else if (m_eCurrentSrvType != ServerType.ListServer)
            m_eConnectState = EmConnectState.EM_CONNECT_STATE_IDLE;
    }

    void OnConnectBegin()
    {
        SharedEvent.Fire<ClientEventConnectBegin>();
        m_counter.Reset();
        m_counter.Start();
    }

    void OnConnectEnd()
    {
        var ticks = m_counter.ElapsedTicks;
        // With 10000 ticks to a millisecond, the limit of 2010000 means that waits from 201 ms on
        // are logged.
        if (ticks >= SlowTicks)
            Trace(EmLogType.EM_LOG_DEBUG, "request server '{0}' consume ticks: {1}({2}ms)", m_eCurrentSrvType, ticks, ticks / TimeSpan.TicksPerMillisecond);
        m_counter.Reset();
    }

    void Trace(EmLogType type, string format, params Args args) => GetAppGame().TraceLog(type, format, args);

    // The list server

    public bool ConnectListServer(string strHost, int nPort)
    {
        if (strHost == "")
            return false;
        var server = GetServer(ServerType.ListServer);
        // A second call during an attempt leaves that attempt alone. It returns true for the same
        // host and port, since what was asked for is already under way, and false for another
        // address.
        if (m_eCurrentSrvType == ServerType.ListServer && m_eConnectState == EmConnectState.EM_CONNECT_STATE_CONNECTING)
        {
            var same = (server.SrvIP, server.SrvPort) == (strHost, nPort);
            Trace(EmLogType.EM_LOG_DEBUG, same ? "logic error, list server connecting( ip:{0} port:{1}" : "logic error, another list server connecting( ip:{0} port:{1}",
                server.SrvIP, server.SrvPort);
            return same;
        }
        // After a timeout the state has to be cleared as well, so the reset is a full one.
        OnResetState(m_eConnectState == EmConnectState.EM_CONNECT_STATE_TIMEOUT);
        m_eCurrentSrvType = ServerType.ListServer;
        (server.SrvIP, server.SrvPort) = (strHost, nPort);
        var request = ListServer.Question;
        // The answer may come within the request.
        m_eConnectState = EmConnectState.EM_CONNECT_STATE_CONNECTING;
        // The number is raised before the call, because OnListServerCompleted compares it even
        // when the answer comes from inside Request.
        if (!m_listServer.Request(++m_nListReqId, strHost, nPort, request, ListRetries))
        {
            m_eConnectState = EmConnectState.EM_CONNECT_STATE_IDLE;
            return false;
        }
        TimerManager.AddDelayTimer(m_strListServerTimerKey, m_logic.ListServerConnTimeout, OnConnectTimeout);
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_LISTING;
        OnConnectBegin();
        LoginSteps.Start(LoginLogicLog.LogType.Login_list_srv, ("ConnectIP", strHost), ("Port", nPort), ("RequestInfo", request));
        return true;
    }

    void OnListServerCompleted(int nReqId, EmListServerResult eResult, string strListIP, int nListPort,
        string strMemberName, string strMemberAddr, int nMemberPort, int nLoad)
    {
        // Drops answers to questions that a newer request or a full reset has overtaken.
        if (nReqId != m_nListReqId)
            return;
        if (m_eCurrentSrvType != ServerType.ListServer)
        {
            Trace(EmLogType.EM_LOG_WARNING, "server connect type not match when list server completed");
            return;
        }
        TimerManager.Destroy(m_strListServerTimerKey);
        OnConnectEnd();
        // A timeout keeps the request number, so a late answer passes the check above and is
        // stopped here by the state.
        if (m_eConnectState != EmConnectState.EM_CONNECT_STATE_CONNECTING)
        {
            Trace(EmLogType.EM_LOG_INFO, "list server connect time out when list server completed");
            return;
        }
        LoginSteps.End(LoginLogicLog.LogType.Login_list_srv, 1, ("IP", strListIP), ("Port", nListPort));
        // Has to come before ConnectGameServer, because IsFreeFor refuses while the list server
        // isn't idle.
        m_eConnectState = EmConnectState.EM_CONNECT_STATE_IDLE;
        if (eResult == EmListServerResult.EM_RESULT_SUCCESS)
        {
            // A port in Config wins over the one in the answer: with memberPort 0 and an answer of
            // 7000 it connects to 7000, with memberPort 8000 to 8000.
            if (!ConnectGameServer(strMemberAddr, Config.memberPort != 0 ? Config.memberPort : nMemberPort, false))
                GetAppGame().GameEndTip(PropmtTipText.PROPMT_TIP_CONN_FAILED_END);
            return;
        }
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_NONE;
        // These two results end the login with a tip; any other failure offers the player another
        // try at the same address.
        if (eResult is EmListServerResult.EM_RESULT_DATA_ERROR or EmListServerResult.EM_RESULT_VERSION_ERROR)
            GetAppGame().GameEndTip(PropmtTipText.PROPMT_TIP_VER_LOWER);
        else
            AskListServerAgain(strListIP, nListPort);
    }

    /// <summary>
    /// Yes repeats the question, and a refusal to start ends in the tip; no goes back to a clean
    /// login.
    /// </summary>
    void AskListServerAgain(string host, int port) =>
        GetAppGame().ShowMessageBox(PropmtTipText.PROPMT_TIP_CONN_FAILED, PromptType.Style.CANCEL_OK,
            _ =>
            {
                if (!ConnectListServer(host, port))
                    GetAppGame().GameEndTip(PropmtTipText.PROPMT_TIP_CONN_FAILED_END);
            },
            _ => GetAppGame().TerminateGame());

    // Game and fight servers

    public bool ConnectGameServer(bool bSwitch) => ConnectMember(ServerType.GameServer, bSwitch);
    public bool ConnectFightServer(bool bSwitch) => ConnectMember(ServerType.FightServer, bSwitch);

    /// <summary>To where this kind of server was last.</summary>
    public bool ConnectMember(ServerType srvType, bool bSwitch)
    {
        // Only game and fight servers are members, so a request for the list server is treated as
        // one for the fight server.
        if (srvType == ServerType.ListServer)
            srvType = ServerType.FightServer;
        var server = GetServer(srvType);
        return Connect(srvType, server.SrvIP, server.SrvPort, bSwitch);
    }

    public bool ConnectGameServer(string ip, int nPort, bool bSwitch) => Connect(ServerType.GameServer, ip, nPort, bSwitch);
    public bool ConnectFightServer(string ip, int nPort, bool bSwitch) => Connect(ServerType.FightServer, ip, nPort, bSwitch);

    /// <summary>
    /// Starts one attempt and returns whether it is under way, not whether it succeeded; that comes
    /// later through the network callbacks. A false return has already been logged, and telling the
    /// player is left to the caller.
    /// </summary>
    bool Connect(ServerType type, string ip, int nPort, bool bSwitch)
    {
        var kind = type == ServerType.GameServer ? "game" : "fight";
        if (ip == "" || nPort == 0)
            return Refuse($"connect {kind} server failed, ip or port is zero");
        // Checked before LeaveServers, so a refused call doesn't cut the connection that exists.
        if (!IsFreeFor(type, kind))
            return false;
        LeaveServers(); // a login given up may still be connecting
        // A reconnect timer that is still pending now finds its permission gone and can't start a
        // second attempt.
        m_bReconnecting = false;

        var network = CreateNet(EmNetId.EM_NET_MAIN);
        if (type == ServerType.GameServer)
            m_gameNetwork = network;
        else
            m_fightNetwork = network;
        GetAppGame().GetCore().SetMainNet(network);
        m_eCurrentSrvType = type;
        // The address is stored before the try, so ConnectMember can repeat it even when this one
        // fails.
        var server = GetServer(type);
        (server.SrvIP, server.SrvPort) = (ip, nPort);
        // The setting is in seconds and the network takes milliseconds: 5 becomes 5000.
        if (!network.Connect(ip, nPort, (int)(m_logic.GameServerConnTimeout * 1000)))
        {
            GetAppGame().GetCore().SetMainNet(null); // whoever asked is told now, not again in the next frame
            GetAppGame().GameState = EmGameState.EM_GAME_STATE_NONE;
            return Refuse($"connect {kind} server failed(unknown)");
        }
        TimerManager.AddDelayTimer(m_strGameServerTimerKey, m_logic.GameServerConnTimeout, OnConnectTimeout);
        OnConnectBegin();
        if (type == ServerType.GameServer)
        {
            LoginSteps.End(LoginLogicLog.LogType.Login_net_broken, 1);
            LoginSteps.Start(LoginLogicLog.LogType.Login_game_srv, ("ConnectIP", ip), ("Port", nPort));
        }
        m_eConnectState = EmConnectState.EM_CONNECT_STATE_CONNECTING;
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_CONNECTING;
        m_bSwitchingServer = bSwitch;
        // Leaving the scene also turns off the ping in Game, so the change of server isn't shown
        // as a bad line.
        if (bSwitch)
        {
            SharedEvent.Fire<GameEventSwitchMember, ServerType>(type, static (e, type) => e.SrvType = (int)type);
            SharedEvent.Fire<SysEventServerExitScene>();
        }
        return true;
    }

    /// <summary>No connection is being made to the same kind of server, nor to the list.</summary>
    bool IsFreeFor(ServerType type, string kind)
    {
        // While the list server is current, even a timed-out attempt blocks. For a member server a
        // timeout counts as idle.
        if (m_eCurrentSrvType == ServerType.ListServer)
            return m_eConnectState == EmConnectState.EM_CONNECT_STATE_IDLE || Refuse($"connect {kind} server failed, it's connecting list server");
        if (m_eConnectState == EmConnectState.EM_CONNECT_STATE_TIMEOUT)
            m_eConnectState = EmConnectState.EM_CONNECT_STATE_IDLE;
        // Another kind is free in any state, the same kind only when idle. With a game server
        // connecting or connected, a fight server may be tried but a second game connection is
        // refused.
        return m_eCurrentSrvType != type || m_eConnectState == EmConnectState.EM_CONNECT_STATE_IDLE || Refuse($"connect {kind} server failed, previous not yet.");
    }

    /// <summary>What they still bring is of the past, also what came together with the message that is being handled.</summary>
    void LeaveServers()
    {
        foreach (var network in new[] { m_gameNetwork, m_fightNetwork }.OfType<GameNetwork>())
        {
            ((NetDataProcesser)network.GetProcesser()!).Dispatcher = null;
            // Cleared before Close, so that the end of this network doesn't come back to
            // OnNetClosed.
            network.SetCallee(null);
            network.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: false);
        }
    }

    /// <summary>
    /// Returns false in every case, so a caller can log and refuse in one expression, also as the
    /// last operand of an "or".
    /// </summary>
    bool Refuse(string why)
    {
        Trace(EmLogType.EM_LOG_ERROR, "{0}", why);
        return false;
    }

    GameNetwork? NetworkOf(ServerType type) => type == ServerType.GameServer ? m_gameNetwork : m_fightNetwork;
    /// <summary>
    /// Whatever isn't the current game network counts as fight, including a game network that has
    /// been replaced.
    /// </summary>
    ServerType TypeOf(IClientNetwork net) => net == m_gameNetwork ? ServerType.GameServer : ServerType.FightServer;
    static string NameOf(ServerType type) => type == ServerType.GameServer ? "[NET_MAIN]" : "[NET_FIGHT]";

    /// <summary>
    /// Only prepares the network: its events come to this handler and its messages go to the game
    /// core. Connecting is up to the caller.
    /// </summary>
    public GameNetwork CreateNet(EmNetId netId)
    {
        var network = new GameNetwork(SendBlock, ReceiveBlock);
        network.SetCallee(this);
        network.SetProcesser(new NetDataProcesser(m_nMaxRecvMsgSize, m_msgFactory)
        {
            Dispatcher = (INetMessageDispatcher)GetAppGame().GetCore(), NetID = (int)netId, HasTime = GameSceneManager.HasTimeForMessages,
        });
        return network;
    }

    void OnConnectTimeout(Args? args)
    {
        // The timer may fire after the attempt has ended in some other way; then there is nothing
        // left to give up.
        if (m_eConnectState != EmConnectState.EM_CONNECT_STATE_CONNECTING)
            return;
        // Set before Close, since OnNetClosed treats a close in this state as a failed try. Unlike
        // in LeaveServers the callee stays set, so that report does arrive.
        m_eConnectState = EmConnectState.EM_CONNECT_STATE_TIMEOUT;
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_NONE;
        OnConnectEnd();
        if (m_eCurrentSrvType == ServerType.ListServer)
        {
            m_listServer.Cancel(m_nListReqId);
            var server = GetServer(ServerType.ListServer);
            AskListServerAgain(server.SrvIP, server.SrvPort);
        }
        else // its end is reported like that of any other try
            NetworkOf(m_eCurrentSrvType)?.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: false);
    }

    public void OnNetConnected(IClientNetwork net)
    {
        OnConnectEnd();
        TimerManager.Destroy(m_strGameServerTimerKey);
        // The network came up after its time had run out. The step is logged as failed and no
        // login begins on it.
        if (m_eConnectState != EmConnectState.EM_CONNECT_STATE_CONNECTING)
        {
            LoginSteps.End(LoginLogicLog.LogType.Login_game_srv, 0);
            Trace(EmLogType.EM_LOG_INFO, "game server connect time out when game connected");
            return;
        }
        LoginSteps.End(LoginLogicLog.LogType.Login_game_srv, 1);
        LoginSteps.Start(LoginLogicLog.LogType.Login_msg_version);
        // OnHandleClosed measures from here whether the server ended the connection at once.
        m_dtLastConnectedTime = Clock.RealTime;
        var type = TypeOf(net);
        if (type == ServerType.GameServer)
            Trace(EmLogType.EM_LOG_INFO, "[NET_MAIN] connected.");
        OnHandleConnected(type);
    }

    void OnHandleConnected(ServerType type)
    {
        if (type != m_eCurrentSrvType)
        {
            Trace(EmLogType.EM_LOG_WARNING, "current connect type not match when connected(server type:{0})", type);
            return;
        }
        m_nConnRetries = 0;
        m_eConnectState = EmConnectState.EM_CONNECT_STATE_CONNECTED;
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_LOGINING;
        var account = m_logic.GetAccountHandler();
        // A login is continued only on a reconnect to the same session; a switch of servers needs
        // a new one. The flag must be read before the next line clears it.
        account.IsContinueLogin = account.IsLogined && !m_bSwitchingServer;
        m_bSwitchingServer = false;
    }

    public void OnNetConnectFailed(IClientNetwork net, int nErrCode, string strErrMsg)
    {
        Trace(EmLogType.EM_LOG_ERROR, "net connect failed(code:{0} msg:{1}", nErrCode, strErrMsg);
        TimerManager.Destroy(m_strGameServerTimerKey);
        OnConnectEnd();
        Trace(EmLogType.EM_LOG_INFO, "{0} connect failed.", NameOf(TypeOf(net)));
        OnHandleConnectFailed(TypeOf(net));
    }

    void OnHandleConnectFailed(ServerType type)
    {
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_NONE;
        // The switch flag is handed on, so that a retry fires the switch events again and isn't
        // taken for a continued login.
        if (type == m_eCurrentSrvType)
            OnReconnHandle(type, m_bSwitchingServer);
        else
            Trace(EmLogType.EM_LOG_WARNING, "current connect type not match when connect failed(server type:{0})", type);
    }

    public void OnNetClosed(IClientNetwork net, EmSocketReason reason, int nErrCode)
    {
        TimerManager.Destroy(m_strGameServerTimerKey);
        OnConnectEnd();
        var type = TypeOf(net);
        if (m_eConnectState != EmConnectState.EM_CONNECT_STATE_CONNECTED)
        {
            Trace(EmLogType.EM_LOG_INFO, "game server connect time out when game connect close");
            if (m_eConnectState == EmConnectState.EM_CONNECT_STATE_TIMEOUT) // it came up just when its time was over
                OnHandleConnectFailed(type);
            return;
        }
        Trace(EmLogType.EM_LOG_INFO, "{0} closed by {1}.", NameOf(type), reason);
        if (reason == EmSocketReason.EM_SOCKET_CLOSE_HB_TIMEOUT && !net.HasHeard)
            m_nConnRetries = m_nMaxConnRetries; // it would say nothing the next time, either
        OnHandleClosed(type, reason, nErrCode);
    }

    void OnHandleClosed(ServerType type, EmSocketReason reason, int nErrCode)
    {
        if (type != m_eCurrentSrvType)
        {
            Trace(EmLogType.EM_LOG_WARNING, "current connect type not match when net close(server type:{0})", type);
            return;
        }
        // Idle comes before the early returns, so a later connect to the same kind of server isn't
        // refused.
        m_eConnectState = EmConnectState.EM_CONNECT_STATE_IDLE;
        // A close of the client's own making, or one on the way home, needs no reconnect.
        if (reason == EmSocketReason.EM_SOCKET_CLOSE_SELF || CRoleObject.IsAboutToGoHome)
            return;
        // No game state means that the attempt or session is already over, so a reconnect would
        // bring back what was ended.
        if (GetAppGame().GameState == EmGameState.EM_GAME_STATE_NONE)
        {
            Trace(EmLogType.EM_LOG_WARNING, "network closed, don't any processing, please determine whether in the game is running");
            return;
        }
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_NONE;
        SharedEvent.Fire<ClientEventNetBroken>();
        // After a login elsewhere the player is asked at once, and none of the automatic tries is
        // made.
        if (reason == EmSocketReason.EM_SOCKET_CLOSE_PEER && m_logic.IsAnotherLogin)
        {
            Trace(EmLogType.EM_LOG_WARNING, "login by another place");
            GetAppGame().ShowMessageBox(PropmtTipText.PROPMT_TIP_LOGIN_ANOTHER, PromptType.Style.CANCEL_OK,
                _ => ConnectOrEnd(type, false), _ => GetAppGame().TerminateGame());
            return;
        }
        // A close after 0.4 s with code 0 uses up the tries, so the player is asked next. The same
        // close with ConnectionReset still gets its automatic tries.
        if (!IsNetworkTrouble(nErrCode) && Clock.RealTime - m_dtLastConnectedTime < ShortestSeconds)
            m_nConnRetries = m_nMaxConnRetries;
        OnReconnHandle(type, false);
    }

    /// <summary>
    /// Codes that blame the line or the host rather than a decision of the server. Code 0 is
    /// SocketError.Success and so is not among them.
    /// </summary>
    static bool IsNetworkTrouble(int code) => (SocketError)code is SocketError.NetworkDown or SocketError.NetworkUnreachable
        or SocketError.ConnectionReset or SocketError.ConnectionRefused or SocketError.HostDown or SocketError.HostUnreachable;

    /// <summary>Some tries by itself, then the player decides; without an answer it goes on trying.</summary>
    void OnReconnHandle(ServerType type, bool bSwitch)
    {
        m_eConnectState = EmConnectState.EM_CONNECT_STATE_IDLE;
        // After a drop the count goes 0, 1, 2, 3: three timed tries, then the box.
        if (m_nConnRetries < m_nMaxConnRetries)
        {
            m_nConnRetries++;
            m_bReconnecting = true;
            TimerManager.AddDelayTimer(m_strReconnectingTimeKey, m_logic.GameReconnectTimer, _ => OnReconnectServer(type, bSwitch));
            return;
        }
        GetAppGame().ShowMessageBox(PropmtTipText.PROPMT_TIP_CONN_FAILED, PromptType.Style.CANCEL_OK,
            _ =>
            {
                // The try that follows counts as the first, so two timed ones remain before the
                // box returns.
                m_nConnRetries = 1;
                ConnectOrEnd(type, bSwitch);
            },
            _ => GetAppGame().TerminateGame(), limitTimeToSure: m_logic.GameReConnTimeout);
    }

    void OnReconnectServer(ServerType type, bool bSwitch)
    {
        // Connect and OnResetState withdraw the permission, so a timer they have overtaken ends
        // here.
        if (!m_bReconnecting)
            return;
        m_bReconnecting = false;
        ConnectOrEnd(type, bSwitch);
    }

    void ConnectOrEnd(ServerType type, bool bSwitch)
    {
        try
        {
            // True only means that the try has begun; its failure comes back through
            // OnReconnHandle. A refusal or an exception brings no callback, so both run on to the
            // tip at the end.
            if (ConnectMember(type, bSwitch))
                return;
            Trace(EmLogType.EM_LOG_ERROR, "reconnect member server failed(server type:{0})", type);
        }
        catch (Exception e) // whatever it was, the player must not wait for ever
        {
            Trace(EmLogType.EM_LOG_EXCEPTION, "reconnect member server exception(msg:{0})", e.Message);
        }
        GetAppGame().GameEndTip(PropmtTipText.PROPMT_TIP_CONN_FAILED_END);
    }

    public void OnNetLog(IClientNetwork net, string msg) => Trace(EmLogType.EM_LOG_INFO, "{0} {1})", NameOf(TypeOf(net)), msg);
}
