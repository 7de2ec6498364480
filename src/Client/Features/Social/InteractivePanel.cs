namespace Vela.Client;

/// <summary>A button of the menu about a player. What it does gets what is known of that player.</summary>
public sealed record SystemBtnItem(string name, Action<FriendRecordItem> fun);

/// <summary>The player whom the menu is about; the id may be empty.</summary>
public sealed record Information(string name, string id);

/// <summary>
/// Who somebody is and what can be done about it. Whoever opens it brings the buttons, the player and something of its own. It
/// shows once the server has told of the player; without an answer it goes again.
/// </summary>
public sealed partial class InteractivePanel : PanelLogic
{
    public const string INTERACTIVEPANELTIMERKEY = "InteractivePanelTimerKey";
    const string ButtonPool = "Prefab_InteractiveItem";
    const int SecondsToWait = 3;

    SceneObject baseButton = null!;
    Transform btnRoot = null!, ManagerBtnRoot = null!;
    readonly List<SceneObject> _shownButtons = [];
    IReadOnlyList<SystemBtnItem> btnList = [];
    List<SystemBtnItem> ManagerbtnList = [];
    Information personInfo = new("", "");
    FriendRecordItem? _shown;

    public override void OnInit()
    {
        base.OnInit();
        (baseButton, btnRoot, ManagerBtnRoot) = (Child("BaseButton"), Child("BtnRoot").transform, Child("ManagerBtnRoot").transform);
        BindButton(Child<Button>("BtnClose"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [IReadOnlyList<SystemBtnItem> buttons, Information person, _])
        {
            LogHelper.Info("InteractivePanel OpenParam Error");
            HideSelf();
            return;
        }
        (btnList, personInfo, ManagerbtnList, _shown) = (buttons, person, SupervisionOf(person.name, Role?.SuperviseLevel ?? 0), null);
        Listeners.Add(Role?.searchInfoDelegate, OnPersonCallBack);
        if (person.id.Length > 0)
            MessageHandler.OnLogicSearchPlayerByUID(person.id, QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bRefresh: true);
        else
            MessageHandler.OnLogicSearchPlayer(person.name, QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bNow: true);
        const float besideNews = 210; // in the world these have the place left of the middle
        Child<UIRect>("Menu").anchoredPosition = new(UIManager.IsMainPanelCovered ? 0 : besideNews, 0);
        sceneObject.SetActive(false);
        TimerManager.AddTimer(INTERACTIVEPANELTIMERKEY, SecondsToWait, static _ => HideMenu());
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    static void HideMenu() => UIManager.HidePanel(nameof(InteractivePanel));

    void OnPersonCallBack(Args? args)
    {
        var player = personInfo.id.Length > 0 ? Role?.searchPlayerInfoDicWithUID.GetValueOrDefault(personInfo.id) : Role?.searchPlayerInfoDic.GetValueOrDefault(personInfo.name);
        if (player is null || player == _shown)
            return; // the answer was about somebody else
        var isKnown = _shown?.guildname == player.guildname;
        _shown = player;
        TimerManager.Destroy(INTERACTIVEPANELTIMERKEY);
        sceneObject.SetActive(true);
        UpdateRoleInfo(player);
        if (isKnown)
            return; // one of the buttons may just be pressed
        ClearButtons();
        GenerateButtons(player);
    }

    void UpdateRoleInfo(FriendRecordItem player)
    {
        personInfo = personInfo with { id = player.id };
        Write("RoleName", player.name);
        Write("GuildName", player.guildname.Length > 0 ? player.guildname : Local("307"));
        Show("LevelIns", player.level > 0);
        Write("Level", player.level.ToString());
        Write("FriendValue", player.intimacyExp.ToString());
        Write("MeiValue", player.sumCharm.ToString());
        BindIcon(Child<UIImage>("ImageSex"), UtilTools.GetSexIcon(player.sex));
        BindIcon(Child<UIImage>("ImageJob"), UtilTools.GetJobIconSpriteName(player.job));
        BindPhoto(Child<UIImage>("RoleHead"), player.name, player.headIcon, player.job, player.sex);
    }

    void GenerateButtons(FriendRecordItem player)
    {
        var inviteGuild = GetString("InviteGuild", StringType.Null);
        foreach (var offered in btnList)
            if (player.guildname.Length == 0 || offered.name != inviteGuild) // nobody is in two guilds
                AddButton(btnRoot, offered, player);
        ManagerBtnRoot.sceneObject.SetActive(ManagerbtnList.Count > 0);
        foreach (var offered in ManagerbtnList)
            AddButton(ManagerBtnRoot, offered, player);
    }

    void AddButton(Transform root, SystemBtnItem offered, FriendRecordItem player)
    {
        if (PoolManagerUtils.PopPrefab(ButtonPool, baseButton) is not { } made)
            return;
        _shownButtons.Add(made);
        made.transform.AttachTo(root);
        made.transform.SetAsLastSibling();
        made.SetActive(true);
        made.FindChild<Text>("Text")!.text = offered.name;
        BindButton(made.Get<Button>(), () => offered.fun(player));
    }

    void ClearButtons()
    {
        foreach (var button in _shownButtons)
            PoolManagerUtils.PushPrefab(ButtonPool, button);
        _shownButtons.Clear();
    }

    protected override void OnLeave()
    {
        TimerManager.Destroy(INTERACTIVEPANELTIMERKEY);
        ClearButtons();
    }
}
