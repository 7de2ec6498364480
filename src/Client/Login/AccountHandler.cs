namespace Vela.Client;

/// <summary>
/// Logs the account in once a server is connected, and chooses or makes a role. It keeps the account, so that after a
/// lost connection, or on the way to another server, it can log in again by itself.
/// </summary>
public sealed class AccountHandler : HandlerBase<LogicLogin>
{
    readonly EventListeners _listeners = new();
    /// <summary>The server has said how it speaks, and may be asked.</summary>
    bool m_bHandledMsgVersion;

    /// <summary>The account, or its id at the account service.</summary>
    public string UserName { get; set; } = "";
    /// <summary>The password, or the account service's token.</summary>
    public string Password { get; set; } = "";
    /// <summary>What stands for the password: parameters of the web login, or a ticket to a fight server.</summary>
    public string LoginString { get; set; } = "";
    /// <summary>The role in play. With one, a login takes it up again.</summary>
    public string RoleName { get; set; } = "";
    public bool IsLogined { get; set; }
    /// <summary>The next login takes up the one that was interrupted.</summary>
    public bool IsContinueLogin { get; set; }
    public string ChargeValidString { get; set; } = "";

    public override bool Initilize(LogicBase? logic)
    {
        if (!base.Initilize(logic))
            return false;
        _listeners.Add<SysEventServerSetEncode>(OnEventServerSetEncode);
        _listeners.Add<SysEventServerMsgVersion>(OnEventServerMsgVersion);
        _listeners.Add<SysEventServerQueue>(OnEventServerQueue);
        _listeners.Add<SysEventServerChargeValidString>(OnEventServerChargeValidString);
        _listeners.Add<SysEventServerErrorCode>(OnEventServerErrorCode);
        _listeners.Add<SysEventServerLoginSucceed>(OnEventServerLoginSucceed);
        _listeners.Add<GameEventTerminate>(OnGameTerminate);
        _listeners.Add<GameEventSwitchMember>(OnSwitchMember);
        return true;
    }

    public override bool Release()
    {
        _listeners.Clear();
        return base.Release();
    }

    IGameCore Core => GetAppGame().GetCore();
    void Trace(EmLogType type, string format, params Args args) => GetAppGame().TraceLog(type, format, args);
    static string Time => Clock.Now.ToLongTimeString();

    public void ResetGame()
    {
        UserName = Password = LoginString = ChargeValidString = RoleName = "";
        (m_logic.IsNewRoleEntry, m_logic.NewRole) = (false, null);
        ForgetLogin();
    }

    void ForgetLogin() => IsLogined = IsContinueLogin = m_bHandledMsgVersion = false;

    void OnGameTerminate(GameEventTerminate e) => ResetGame();
    void OnSwitchMember(GameEventSwitchMember e) => ForgetLogin(); // the other server gets the same account and role

    void OnEventServerSetEncode(SysEventServerSetEncode e)
    {
        Trace(EmLogType.EM_LOG_DEBUG, "[{0}]on recv encode msg", Time);
        Core.GetMainRequester().OnRetEncode();
    }

    void OnEventServerMsgVersion(SysEventServerMsgVersion e)
    {
        m_bHandledMsgVersion = true;
        Trace(EmLogType.EM_LOG_TRACE, "[{0}]on recv server version, ready login...", Time);
        LoginSteps.End(LoginLogicLog.LogType.Login_msg_version, 1);
        if (!Login())
            GetAppGame().GameEndTip(PropmtTipText.PROPMT_TIP_LOGIN_ERROR);
    }

    /// <summary>False when nothing was sent.</summary>
    public bool Login()
    {
        if (!m_bHandledMsgVersion)
            return false;
        if (IsLogined && !IsContinueLogin)
            return Refuse("[login] user has been login.");
        if (UserName == "")
            return Refuse("[login] user name is empty.");
        if (LoginString == "" && Password == "")
            return Refuse("[login] param is empty.");
        LoginSteps.Start(LoginLogicLog.LogType.Login_user, ("UserName", UserName));
        m_logic.IsAnotherLogin = false;
        Trace(EmLogType.EM_LOG_DEBUG, "[login] user name:{0}", UserName);
        if (!SendLogin())
            return Refuse($"[login] user name:{UserName} failed(send message error)");
        Core.ResetGame(); // the server tells everything anew
        if (IsContinueLogin)
            SharedEvent.Fire<GameEventLoginContinuing>();
        return true;
    }

    bool Refuse(string why)
    {
        Trace(EmLogType.EM_LOG_ERROR, "{0}", why);
        return false;
    }

    bool SendLogin()
    {
        var game = GetAppGame();
        var (requester, device, platform) = (Core.GetMainRequester(), game.GetDeviceUID(), game.GetPlatform());
        var text = LoginString != "" ? LoginString
            : m_logic.IsChargeLogin ? JsonUtil.DictionaryToJsonParams([new("token", Password), new("ver", game.GetLocalNumberVersion().ToString())])
            : Password;
        if (RoleName != "")
            return requester.OnLoginReconnect(UserName, Password, text, device, platform, in_stub: false, RoleName, game.GetLastRoleInfo());
        return LoginString is "" or "0"
            ? requester.OnLogin(UserName, Password, text, device, platform)
            : requester.OnLoginByString(UserName, text, device, platform);
    }

    void OnEventServerQueue(SysEventServerQueue e) =>
        SharedEvent.Fire<GameEventServerQueueFull, int>(e.Position, static (full, position) => full.position = position);

    void OnEventServerChargeValidString(SysEventServerChargeValidString e) =>
        Trace(EmLogType.EM_LOG_DEBUG, "[{0}]on recv chrge valid msg", Time);

    void OnEventServerLoginSucceed(SysEventServerLoginSucceed e)
    {
        Trace(EmLogType.EM_LOG_TRACE, "[{0}]login succeed.", Time);
        GetAppGame().GameState = EmGameState.EM_GAME_STATE_GAMING;
        IsLogined = true;
        var chosen = m_logic.IsAutoEntrySelectedRole && RoleName != "" && HasRole(RoleName) && ChooseRole(RoleName);
        SharedEvent.Fire<GameEventLoginSucceed, (bool Chosen, int Count)>((chosen, Core.GetRoleCount()),
            static (done, it) => (done.IsAutoChooseRole, done.RoleCount) = it);
    }

    bool HasRole(string name)
    {
        for (var i = 0; i < Core.GetRoleCount(); i++)
            if (Core.GetRole(i) is { Deleted: 0 } role && role.Name == name)
                return true;
        return false;
    }

    /// <summary>False when nothing was sent.</summary>
    public bool ChooseRole(string strRoleName)
    {
        if (!IsLogined)
            return false;
        RoleName = strRoleName;
        return Core.GetMainRequester().OnChooseRole(strRoleName);
    }

    public bool CreateRole(int nIndex, string strRoleName, int nJob, int nSex, int nCamp)
    {
        RoleName = "";
        return Core.GetMainRequester().OnCreateRole(nIndex, strRoleName, nJob, nSex, nCamp);
    }

    const int AccountQueued = 20125, LoggedInElsewhere = 20116, NameTaken = 21101, CreateRoleFailed = 21125, AppTooOld = 90001;

    void OnEventServerErrorCode(SysEventServerErrorCode e)
    {
        var code = e.ErrorCode;
        Trace(EmLogType.EM_LOG_ERROR, "login server error(code:{0})", code);
        if (code == AccountQueued)
            return;
        LoginSteps.End(LoginLogicLog.LogType.Login_ServerErrorCode, 0, ("ServerErrorCode", code));
        if (code == AppTooOld)
        {
            m_bHandledMsgVersion = false;
            GetAppGame().GameVersionLowerTip();
            return;
        }
        if (code == LoggedInElsewhere)
            m_logic.IsAnotherLogin = true;
        if (code is NameTaken or CreateRoleFailed && ObjectManager.mRole is null) // in the world it is about another name
            ForgetNewRole();
        UIManager.GetPanelScript<CreateRolePanel>()?.ServerAnswered();
        if (GetAppGame().GameState is not (EmGameState.EM_GAME_STATE_LOGINING or EmGameState.EM_GAME_STATE_GAMING))
            return;

        var (text, ends) = Explain(code);
        if (ends)
        {
            m_bHandledMsgVersion = false;
            GetAppGame().GameEndTip(text);
        }
        else
            GetAppGame().ShowMessageBox(text, PromptType.Style.OK, null, null, Config.GetUdpateLangage("SureBtn"));
    }

    /// <summary>The role that the player asked for isn't there: a reconnect must not ask for it. An earlier request may have made it, though.</summary>
    void ForgetNewRole()
    {
        if (RoleName != "" && HasRole(RoleName))
            return;
        RoleName = "";
        m_logic.IsNewRoleEntry = m_logic.IsAutoEntrySelectedRole = Config.isCreateLogin = false;
    }

    /// <summary>What the player reads, and whether the attempt ends with it.</summary>
    static (string Text, bool Ends) Explain(int code) => code switch
    {
        20102 => (PropmtTipText.PROPMT_TIP_ERR_REPEAT_LOGIN, true),
        20104 => (PropmtTipText.PROPMT_TIP_ERR_NO_CONNECT, true),
        20105 => (PropmtTipText.PROPMT_TIP_ERR_BLOCK_MOMENT, true),
        20106 => (PropmtTipText.PROPMT_TIP_ERR_TIME_OUT, true),
        20107 => (PropmtTipText.PROPMT_TIP_ERR_QUEUE_FULL, true),
        20112 => (PropmtTipText.PROPMT_TIP_ERR_ACCOUNT_INVALID, true),
        20114 => (PropmtTipText.PROPMT_TIP_ERR_PLAYER_FULL, true),
        LoggedInElsewhere => (PropmtTipText.PROPMT_TIP_LOGIN_ANOTHER, true),
        20120 => (PropmtTipText.PROPMT_TIP_ERR_ACCOUNT_IN_GAME, true),
        20122 => (PropmtTipText.PROPMT_TIP_ERR_SUPERVISOR_KICK_OUT, true),
        NameTaken => (PropmtTipText.PROPMT_TIP_ERR_ROLE_DUPLICATE, false),
        21123 => (PropmtTipText.PROPMT_TIP_ERR_LOAD_ROLE_FAILED, HasNoScreen),
        21124 => (PropmtTipText.PROPMT_TIP_ERR_GET_ROLES_FAILED, HasNoScreen),
        CreateRoleFailed => (PropmtTipText.PROPMT_TIP_ERR_CREATE_ROLE_FAILED, false),
        21126 => (PropmtTipText.PROPMT_TIP_ERR_DELETE_ROLE_FAILED, false),
        50000 => (PropmtTipText.PROPMT_TIP_ERR_VALIDATE_FAILED, true),
        51002 or 51006 => (PropmtTipText.PROPMT_TIP_USR_OR_PWD_ERROR, true),
        51003 => (PropmtTipText.PROPMT_TIP_ERR_ACCOUNT_BLOCK, true),
        51004 => (PropmtTipText.PROPMT_TIP_ERR_ACCOUNT_ONLY, true),
        51011 => (PropmtTipText.PROPMT_TIP_ERR_ACCOUNT_LOGGED, true),
        _ => (string.Format(PropmtTipText.PROPMT_TIP_ERR_CODE, code), EndsUnexplained(code)),
    };

    /// <summary>A role in the world was to be taken up again: there is no list of roles to go on from.</summary>
    static bool HasNoScreen => Instance.Get<LoginLauncher>() is null;

    static bool EndsUnexplained(int code) => code is 1000 or 20109 or 20111 or 20113 or 20123 or 21122 or 21129 or 50003
        or 51001 or 51005 or >= 51007 and <= 51010 or 51012 or 51014 or 51015 or 51087;
}
