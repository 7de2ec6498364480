namespace Vela.Client;

/// <summary>The first screen of the game: the player agrees to the terms, picks a server and logs in.</summary>
public sealed partial class LoginPanel : PanelLogic
{
    const string RefreshTimer = "LoginPanelRequestServerList";
    const float RefreshSeconds = 15;
    const string ViewId = "LoginView";
    const int EnterSound = 2;

    InputField _name = null!, _password = null!;
    Text _serverName = null!;
    UIImage _serverState = null!;
    UIToggle _terms = null!;

    /// <summary>Once is enough: whoever presses beside a field has left it.</summary>
    bool _hasKeys;

    /// <summary>Where the next login goes.</summary>
    ServerInfo? _server;
    /// <summary>The id of the one that the player chose, now or last time: it may be missing from the list for a moment.</summary>
    string _chosen = "";

    public override Button? EnterButton => IsQuestionComing ? null : Child<Button>("BtnLoginIn");

    /// <summary>A key that was pressed for it is not for the login.</summary>
    static bool IsQuestionComing => UIManager.IsComing<NoticePanel>() || UIManager.IsComing<QualitySelectPanel>();

    static LogicLogin? Logic => Instance.Get<Game>()?.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN);

    public override void OnInit()
    {
        base.OnInit();
        Config.isNorLogin = false;
        (_name, _password) = (Child<InputField>("InputUserId"), Child<InputField>("InputPassWord"));
        (_serverName, _serverState) = (Child<Text>("ServerListBtnText"), Child<UIImage>("Icon"));
        _terms = Child<UIToggle>("UIToggle");
        UpdateUIDepth();
        BindButton(Child<Button>("BtnLoginIn"), OnClickLoginBtn, soundIndex: EnterSound);
        _name.onSubmit.Add(_ => _password.Activate()); // a field keeps the key for itself
        _password.onSubmit.Add(_ => EnterButton.Alive()?.onClick.Raise());
        BindButton(Child<Button>("BtnServerList"), OpenServerList);
        BindButton(Child<Button>("BtnNotice"), () => UIManager.CreatePanel<NoticePanel>(true, [NoticePanel.NoticeStyle.NOTICE, null, (Action)OnClickNoticeComfirmBtn]));
        BindButton(Child<Button>("BtnChangeUser"), ShowTerms);
        BindButton(Child<Button>("BtnChangeUser2"), ShowTerms);
        BindToggle(_terms, static accepted => Config.agreeProtocol = accepted);
        InitServerList(Child<UICommonBind>("ServerListPanel"));
        Config.protocolDelegate.AppendCalls(ProtocolCallBack);
        ProtocolCallBack(null);
    }

    /// <summary>Parts with an order of their own go by the panel's.</summary>
    public void UpdateUIDepth() => LoginSubView.Match(sceneObject, Get<Canvas>());

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (!LoginLauncher.IsIn(LoginLauncher.LoginStage.LoginRole))
        {
            HideSelf();
            return;
        }
        Show("SdkLoginPanel", PluginManager.IsEnableUser());
        Show("LocalLoginPanel", !PluginManager.IsEnableUser());
        SetLocalInfo();
        _hasKeys = false;
        LoadConfig();
        if (Config.isFirstNotice)
        {
            ShowNotive();
            PlatformUtils.CallAdjustEvent("Init", -1);
            Config.isFirstNotice = false;
        }
        if (Logic is { } logic)
            logic.LoginCB = OnLoginResult;
        TimerManager.AddTimerRepeat(RefreshTimer, RefreshSeconds, _ => RequestServerList());
        RequestServerList();
        Write("LblVersion", Config.packageInfo.versionName);
        UpdateLoginView();
        Instance.Get<LoginLauncher>()?.LoginRole();
    }

    /// <summary>The first empty field has the keys while nothing lies in front, such as a notice or a message; Tab begins with the name.</summary>
    protected override void Frame()
    {
        if (UIManager.IsScreenTaken || IsQuestionComing)
        {
            _name.Deactivate(); // either may have had them before
            _password.Deactivate();
            _hasKeys = false;
            return;
        }
        if (_name.isFocused || _password.isFocused || !_name.IsActive)
            return;
        if (Input.GetKeyDown(Key.Tab))
            _name.Activate();
        else if (!_hasKeys)
            (_name.text == "" ? _name : _password.text == "" ? _password : null)?.Activate();
        _hasKeys = true;
    }

    public override void OnClose(bool pushSelf)
    {
        base.OnClose(pushSelf);
        Config.protocolDelegate.RemoveCalls(ProtocolCallBack);
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(RefreshTimer);
        if (Logic is { } logic)
            logic.LoginCB = null;
    }

    /// <summary>What the player logged in with last.</summary>
    public void SetLocalInfo()
    {
        string name = "", password = "";
        Config.GetLocalLoginInfo(ref name, ref password, ref _chosen);
        if (ServerStateManager.GetInstance().serverList.TryGetValue(_chosen, out var last))
        {
            Config.mCurServerInfo = last;
            SetLogicLogin(last);
        }
        (_name.text, _password.text) = (name, password);
        SetServerInfo();
    }

    /// <summary>Where accounts are checked.</summary>
    public void LoadConfig()
    {
        if (Logic is { } logic)
            logic.StageLoginWeb.Url = Config.GetStringHttpVal("AccLoginUrl");
    }

    // The notice and the terms

    /// <summary>By itself it comes at each start; then it is found behind its button.</summary>
    public void ShowNotive()
    {
        if (!UIManager.HasPanel<NoticePanel>())
            UIManager.CreatePanel<NoticePanel>(true, [NoticePanel.NoticeStyle.NOTICE, null, (Action)AfterFirstNotice]);
    }

    void AfterFirstNotice()
    {
        OnClickNoticeComfirmBtn();
        if (SystemSetting.First)
            UIManager.CreatePanel<QualitySelectPanel>();
    }

    public void OnClickNoticeComfirmBtn()
    {
        if (UIManager.HasPanel<NoticePanel>())
            UIManager.HidePanel(nameof(NoticePanel));
    }

    static void ShowTerms() => UIManager.CreatePanel<NoticePanel>(true, [NoticePanel.NoticeStyle.PROTOCOL]);

    /// <summary>The terms are accepted here or on their own page.</summary>
    public void ProtocolCallBack(Args? args) => _terms.isOn = Config.agreeProtocol;

    static LoginViewTpl? View => LoginViewData.GetTpl(Config.channel) ?? LoginViewData.First;

    /// <summary>Name and picture of the game, as this channel has them.</summary>
    public void UpdateLoginView()
    {
        if (View is { } row)
            SubUIManager.OpenSubUI(panelName, row.sPanelPath, Child<UIRect>("LoginViewPos"), customID: ViewId, args: [Get<Canvas>()]);
    }

    internal bool IsViewThere => View is not { } row || SubUIManager.IsShowing(panelName, row.sPanelPath, ViewId);
}
