using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;

namespace Vela.Client;

/// <summary>
/// A client with nothing around it, to see what a server bears: it logs in, makes a role, enters the world with it and goes
/// after half a minute. The events of the client's core are shared, so a robot hears them only while its own messages are read.
/// </summary>
public sealed class Robot : IClientNetCallee
{
    const int m_nMaxRecvMsgSize = 4096, SendBlock = 128, ReceiveBlock = 1024, maxRoleCount = 3, Retries = 3, NameTaken = 21101, MostNames = 20;
    const float SecondsToChoose = 2.5f, SecondsToStay = 30, SecondsToAnswer = 30;

    readonly ListServer ls = new();
    readonly GameCore gc = new();
    readonly Requester requester;
    readonly GameNetwork gameNetwork = new(SendBlock, ReceiveBlock);
    readonly EventListeners _listeners = new();
    readonly CreateRobot _row;
    readonly Func<string, string> _otherName;
    double _start, _choice;
    int listReqId, _names = 1;
    float time;
    bool bFirstCreate, bChoose, bOffLine, _isReading;

    /// <param name="otherName">Gives a name that is not the one before.</param>
    public Robot(CreateRobot row, string roleName, Func<string, string> otherName)
    {
        (_row, curRoleName, _otherName) = (row, roleName, otherName);
        requester = new Requester(gc);
        Hear<SysEventServerLoginSucceed>(OnEventServerLoginSucceed);
        Hear<SysEventServerMsgVersion>(_ => OnLogin());
        Hear<SysEventServerErrorCode>(OnError);
        ls.Complected = OnListServerCompleted;
        gameNetwork.SetCallee(this);
        gameNetwork.SetProcesser(new NetDataProcesser(m_nMaxRecvMsgSize, new ServerMsgFactory()) { Dispatcher = gc });
    }

    public string userName => _row.userName;
    public string curRoleName { get; private set; }
    /// <summary>From the first request to the account's roles; none before.</summary>
    public double? SecondsToLogIn { get; private set; }
    /// <summary>From the choice of the role to the world; none before.</summary>
    public double? SecondsToEnter { get; private set; }
    /// <summary>Why it will not come into the world.</summary>
    public string? Failure { get; private set; }

    void Hear<T>(Action<T> listener) => _listeners.Add<T>(e =>
    {
        if (_isReading)
            listener(e);
    });

    // The way in

    /// <summary>Asks a list server for a game server.</summary>
    public void Connect(string ip, int port)
    {
        _start = Clock.RealTime;
        if (!ls.Request(++listReqId, ip, port, ListServer.Question, Retries))
            Fail("the list server can't be asked");
    }

    void OnListServerCompleted(int nReqId, EmListServerResult eResult, string strListIP, int nListPort, string strMemberName, string strMemberAddr, int nMemberPort, int nLoad)
    {
        gc.SetMainNet(gameNetwork);
        if (!gameNetwork.Connect(strMemberAddr, nMemberPort, 0))
            Fail($"no game server: {eResult}");
    }

    public void OnNetConnected(IClientNetwork net) => OnLogin();

    void OnLogin()
    {
        if (SecondsToLogIn is null)
            requester.OnLogin(_row.userName, _row.password, "0", Config.GetMacAddress(), PlatformInfo.GetCurPlatform());
    }

    void OnEventServerLoginSucceed(SysEventServerLoginSucceed e)
    {
        if (bFirstCreate)
            return;
        bFirstCreate = true;
        SecondsToLogIn = Clock.RealTime - _start;
        CreateRoleAndEnterGame();
    }

    void CreateRoleAndEnterGame()
    {
        var places = Enumerable.Range(0, gc.GetRoleCount()).Select(i => gc.GetRole(i)!.RoleIndex).ToArray();
        if (places.Length >= maxRoleCount)
        {
            Fail($"the account has {places.Length} roles already");
            return;
        }
        var index = Enumerable.Range(0, maxRoleCount).First(i => i != places.ElementAtOrDefault(i) && !places.Contains(i)); // a new account's first place stays free
        if (!requester.OnCreateRole(index, curRoleName, _row.job, _row.sex, _row.camp, _row.lv))
        {
            Fail("the line is gone");
            return;
        }
        LogHelper.Info($"Create Role Success: index:{index}, role name:{curRoleName}    job:{_row.job}     SEx:{_row.sex}     camp:{_row.camp}");
        (bChoose, time) = (true, 0);
    }

    void OnError(SysEventServerErrorCode e)
    {
        if (e.ErrorCode == NameTaken && _names++ < MostNames)
        {
            curRoleName = _otherName(curRoleName);
            CreateRoleAndEnterGame();
        }
        else
            Fail($"the server refuses: {e.ErrorCode}");
    }

    // Each frame

    public void Update()
    {
        _isReading = true;
        gameNetwork.Process();
        _isReading = false;
        if (_choice > 0 && SecondsToEnter is null && gc.GetCurrentPlayer() is not null)
            SecondsToEnter = Clock.RealTime - _choice;
        time += Clock.Delta;
        if (bChoose && time > SecondsToChoose)
        {
            (bChoose, bOffLine, time, _choice) = (false, true, 0, Clock.RealTime);
            if (requester.OnChooseRole(curRoleName))
                LogHelper.Info($"Choose Role Enter Game:{curRoleName}");
        }
        else if (bOffLine && time > SecondsToStay)
        {
            Fail($"not in the world after {SecondsToStay} s");
            Leave();
        }
        else if (!bFirstCreate && Failure is null && time > SecondsToAnswer)
        {
            Fail($"no answer to the login after {SecondsToAnswer} s");
            Leave();
        }
    }

    public void Leave()
    {
        (bChoose, bOffLine) = (false, false);
        ls.Complected = null; // or a late answer would bring it back
        gameNetwork.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: false);
        _listeners.Clear();
    }

    /// <summary>The first reason counts, and none once it is in the world.</summary>
    void Fail(string why)
    {
        if (SecondsToEnter is null)
            Failure ??= why;
    }

    public void OnNetConnectFailed(IClientNetwork net, int nErrCode, string strErrMsg)
    {
        LogHelper.Info("OnNetConnectFailed");
        Fail($"no connection: {strErrMsg.Split('\n')[0].TrimEnd()}"); // the stack below it is the same for all
    }

    public void OnNetClosed(IClientNetwork net, EmSocketReason reason, int nErrCode)
    {
        LogHelper.Info("OnNetClosed");
        Fail("the server has closed the line");
    }

    public void OnNetLog(IClientNetwork net, string msg) => LogHelper.Info("OnNetLog");
}
