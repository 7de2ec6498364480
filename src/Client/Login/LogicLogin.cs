namespace Vela.Client;

public enum EmLoginResult
{
    EM_LOGIN_RESULT_SUCCEED = 0,
    EM_LOGIN_RESULT_ACC_ERROR = 1,
    EM_LOGIN_RESULT_CON_ERROR = 2,
    EM_LOGIN_RESULT_TRANS_FAILED = 3,
    EM_LOGIN_RESULT_WEB_FAILED = 4,
    EM_LOGIN_RESULT_WEB_ST_FAILED = 5,
    EM_LOGIN_RESULT_PAY_ST_FAILED = 6,
    EM_LOGIN_RESULT_PAY_TRANS_FAILED = 7,
    EM_LOGIN_RESULT_SHOP_CONFIG_FAILED = 8,
    EM_LOGIN_RESULT_SHOP_ITEM_FAILED = 9,
    EM_LOGIN_RESULT_PAY_REATE_FAILED = 10,
}

public delegate void LoginCallback(EmLoginResult result, string errorCode);

/// <summary>
/// Logs the player in: over the web or straight at a game server, chooses the role again after a lost connection, and
/// moves between game and fight servers. Its stages begin a login; after that the server leads, and the handlers follow.
/// </summary>
public sealed class LogicLogin : LogicBase
{
    readonly LogicLoginUI m_pLoginUi = new();
    readonly AccountHandler m_handlerAccount = new();
    readonly ConnectHandler m_handlerConn = new();

    /// <summary>Told when a login cannot begin. Later failures are shown in boxes.</summary>
    public LoginCallback? LoginCB { get; set; }

    public SequenceStage StageSeq { get; } = new();
    public ParallelStage StageParal { get; } = new();
    public WebLoginStage StageLoginWeb { get; } = new();
    public GameLoginStage StageLoginGame { get; } = new();

    /// <summary>The account service has answered for the player, not a password.</summary>
    public bool IsChargeLogin { get; set; }
    /// <summary>The account has logged in elsewhere.</summary>
    public bool IsAnotherLogin { get; set; }
    /// <summary>The role that enters was just made.</summary>
    public bool IsNewRoleEntry { get; set; }
    /// <summary>The role that the player is about to make. A line that breaks meanwhile takes away nothing of it.</summary>
    internal (int Job, int Sex, string Name)? NewRole { get; set; }
    /// <summary>After the next login <see cref="SelectedRole"/> is chosen at once.</summary>
    public bool IsAutoEntrySelectedRole { get; set; }
    /// <summary>The next login may lead on to the fight server that a role is on.</summary>
    public bool isCheckFight { get; set; } = true;

    // Seconds.
    public float ListServerConnTimeout { get; private set; }
    public float GameServerConnTimeout { get; private set; }
    /// <summary>Before each try to connect again.</summary>
    public float GameReconnectTimer { get; private set; }
    /// <summary>After which the box of a failed connection tries again by itself.</summary>
    public int GameReConnTimeout { get; private set; }

    public string UserName { get => m_handlerAccount.UserName; set => m_handlerAccount.UserName = value; }
    public string Password { get => m_handlerAccount.Password; set => m_handlerAccount.Password = value; }
    public string LoginString { get => m_handlerAccount.LoginString; set => m_handlerAccount.LoginString = value; }
    public string SelectedRole { get => m_handlerAccount.RoleName; set => m_handlerAccount.RoleName = value; }
    public bool IsContinueLogined => m_handlerAccount.IsContinueLogin;

    public AccountHandler GetAccountHandler() => m_handlerAccount;
    public ConnectHandler GetConnectHandler() => m_handlerConn;
    public override EmLogicType GetLogicType() => EmLogicType.EM_LOGIC_TYPE_LOGIN;

    public override bool Initilize(Game appGame)
    {
        base.Initilize(appGame);
        StartUpdate();
        // When everything ends, the connection goes before the account.
        m_handlerConn.Initilize(this);
        m_handlerAccount.Initilize(this);
        ListServerConnTimeout = Seconds("NET_LIST_CONN_TIME_OUT", 15);
        GameCore.SecondsToGreet = GameServerConnTimeout = Seconds("NET_GAME_CONN_TIME_OUT", 15);
        GameReconnectTimer = Seconds("NET_GAME_CONN_RETRY_TIMER", 1);
        GameReConnTimeout = GameConfigManager.GetIntVal("NET_RECONN_TIME_OUT") is > 0 and var seconds ? seconds : 10;
        m_pLoginUi.Initialize(appGame);
        StageLoginWeb.SetLogic(this);
        StageLoginGame.SetLogic(this);
        return true;
    }

    static float Seconds(string id, float usual) => GameConfigManager.GetFloatVal(id) is > 0 and var value ? value : usual;

    public override void Release()
    {
        StopUpdate();
        m_handlerAccount.Release();
        m_handlerConn.Release();
        m_pLoginUi.Release();
        StageLoginWeb.SetLogic(null);
        StageLoginGame.SetLogic(null);
    }

    public override void Update(int nTick)
    {
        StageSeq.Update(nTick);
        StageParal.Update(nTick);
    }

    /// <summary>The next login starts from the list server.</summary>
    public void Reset()
    {
        isCheckFight = true;
        m_handlerConn.Reset();
    }

    /// <summary>Begins a login, and shows that the client is connecting.</summary>
    public void StartWith(LogicStage stage)
    {
        SharedEvent.Fire<ClientEventConnectBegin>();
        Start(stage);
    }

    public void Start(LogicStage stage)
    {
        if (stage == StageLoginGame)
            Config.memberPort = 0; // of an earlier login over the web, perhaps to another server
        StageSeq.ReplaceStage(stage);
    }

    // Each answers whether the connection has begun.

    public bool ConnectListServer(string strLSrvIP, int nLSrvPort, string strUserName, string strPassword, string loginString) =>
        m_handlerConn.ConnectListServer(strLSrvIP, nLSrvPort) && SetAccount(strUserName, strPassword, loginString);

    public bool ConnectGameServer(string ip, int nPort, string strUserName, string strPassword, string loginString) =>
        m_handlerConn.ConnectGameServer(ip, nPort, false) && SetAccount(strUserName, strPassword, loginString);

    bool SetAccount(string userName, string password, string loginString)
    {
        m_handlerAccount.ResetGame();
        (UserName, Password, LoginString) = (userName, password, loginString);
        IsAnotherLogin = false;
        return true;
    }

    /// <summary>Back to the game server, as from a fight server.</summary>
    public bool ConnectGameServer(bool bSwith)
    {
        LoginString = "";
        isCheckFight = false;
        IsChargeLogin = PluginManager.IsEnableUser() || Config.mCurServerInfo is { IsHttp: 1 };
        return m_handlerConn.ConnectGameServer(bSwith);
    }

    public bool ConnectGameServer(string ip, int nPort, bool bSwith) => m_handlerConn.ConnectGameServer(ip, nPort, bSwith);
    public bool ConnectFightServer(bool bSwith) => m_handlerConn.ConnectFightServer(bSwith);

    public bool ConnectFightServer(string ip, int nPort, string loginString, bool bSwith)
    {
        LoginString = loginString;
        IsChargeLogin = false;
        return m_handlerConn.ConnectFightServer(ip, nPort, bSwith);
    }

    public bool ConnectMember(ServerType srvType, bool bSwith) => m_handlerConn.ConnectMember(srvType, bSwith);

    public bool ChooseRole(string strRoleName) => m_handlerAccount.ChooseRole(strRoleName);
    public bool CreateRole(int nIndex, string strRoleName, int nJob, int nSex, int nCamp) =>
        m_handlerAccount.CreateRole(nIndex, strRoleName, nJob, nSex, nCamp);

    /// <summary>Out of the world and back to the choice of a role.</summary>
    public void ExitRole()
    {
        GetAppGame().GetCore().GetMainRequester().OnCustom((int)CustomHeader.CLIENT_CUSTOMMSG_CHECKED_SELECTROLE, []);
        IsAutoEntrySelectedRole = false;
        LoginSteps.Start(LoginLogicLog.LogType.Login_ExitRole);
    }

    /// <summary>After a login: goes on to the first fight server that one of the account's roles is on.</summary>
    public bool CheckConnectFightServer()
    {
        if (!isCheckFight)
        {
            isCheckFight = true; // the player just came back from there
            return false;
        }
        var core = GetAppGame().GetCore();
        for (var i = 0; i < core.GetRoleCount(); i++)
        {
            if (core.GetRole(i)!.Serverinfo.Split(':') is not [var host, var port, var ticket, ..] || CRoleObject.ReadAddress($"{host}:{port}") is not { } place)
                continue; // it is on none
            ConnectFightServer(place.Host, place.Port, ticket, true);
            return true;
        }
        return false;
    }
}
