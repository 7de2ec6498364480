using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>A button of the menu about a player. What it does gets what is known of that player.</summary>
public sealed record SystemBtnItem(string name, Action<FriendRecordItem> fun);

/// <summary>The player whom the menu is about; the id may be empty.</summary>
public sealed record Information(string name, string id);

/// <summary>
/// Who somebody is and what can be done about it. Whoever opens it brings the buttons, the player and something of its own. It
/// shows once the server has told of the player; without an answer it goes again.
/// </summary>
public class InteractivePanel : PanelLogic
{
    const string INTERACTIVEPANELTIMERKEY = "InteractivePanelTimerKey", ButtonPool = "Prefab_InteractiveItem";
    const int SecondsToWait = 3;

    SceneObject _baseButton = null!;
    Transform _buttons = null!;
    IReadOnlyList<SystemBtnItem> _offered = [];
    Information _person = new("", "");

    // Buttons that several menus offer

    public static SystemBtnItem GetAddFriendBtn() => Button("AddFriend", static player => MessageHandler.OnLogicAddFriend(player.name));
    public static SystemBtnItem GetInviteTeamBtn(string roleName) => Button("InviteTeam", _ => MessageHandler.OnLogicTeamInvite(roleName));
    public static SystemBtnItem GetBlackListBtn(string roleName) => Button("BlackList", _ => MessageHandler.OnLogicAddBlackList(roleName));
    public static SystemBtnItem GetRemoveBlackListBtn(string roleName) => Button("RemoveBlackList", _ => MessageHandler.OnLogicRemoveBlackList(roleName));

    static SystemBtnItem Button(string key, Action<FriendRecordItem> action) => new(GetString(key, StringType.Null), player =>
    {
        action(player);
        UIManager.HidePanel(nameof(InteractivePanel));
    });

    // The panel

    public override void OnInit()
    {
        base.OnInit();
        (_baseButton, _buttons) = (uiComBind!.Get<SceneObject>("BaseButton")!, uiComBind.Get<SceneObject>("BtnRoot")!.transform);
        BindButton(uiComBind.Get<Button>("BtnClose"), HideSelf);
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
        (_offered, _person) = (buttons, person);
        ObjectManager.mRole?.searchInfoDelegate.AppendCalls(OnPersonCallBack);
        MessageHandler.OnLogicSearchPlayer(person.name, MessageDefine.QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE, bNow: true);
        sceneObject.SetActive(false);
        TimerManager.AddTimer(INTERACTIVEPANELTIMERKEY, SecondsToWait, _ => UIManager.HidePanel(nameof(InteractivePanel)));
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void OnPersonCallBack(Args? args)
    {
        if (ObjectManager.mRole?.searchPlayerInfoDic.GetValueOrDefault(_person.name) is not { } player)
            return; // the answer was about somebody else
        TimerManager.Destroy(INTERACTIVEPANELTIMERKEY);
        sceneObject.SetActive(true);
        UpdateRoleInfo(player);
        ClearButtons();
        foreach (var offered in _offered)
            AddButton(offered, player);
    }

    void UpdateRoleInfo(FriendRecordItem player)
    {
        var names = uiComBind!;
        names.Get<Text>("RoleName")!.text = player.name;
        names.Get<Text>("GuildName")!.text = player.guildname.Length > 0 ? player.guildname : GetString("307", StringType.CommonLocal);
        names.Get<Text>("Level")!.text = player.level.ToString();
        BindIcon(names.Get<UIImage>("ImageSex"), UtilTools.GetSexIcon(player.sex));
        BindIcon(names.Get<UIImage>("ImageJob"), UtilTools.GetJobIconSpriteName(player.job));
        BindPhoto(names.Get<UIImage>("RoleHead"), player.name, player.headIcon, player.job, player.sex);
    }

    void AddButton(SystemBtnItem offered, FriendRecordItem player)
    {
        if (PoolManagerUtils.PopPrefab(ButtonPool, _baseButton) is not { } made)
            return;
        made.transform.AttachTo(_buttons);
        made.SetActive(true);
        made.FindChild<Text>("Text")!.text = offered.name;
        BindButton(made.Get<Button>(), () => offered.fun(player));
    }

    void ClearButtons()
    {
        for (var i = _buttons.childCount - 1; i >= 0; i--)
            PoolManagerUtils.PushPrefab(ButtonPool, _buttons.GetChild(i).sceneObject);
    }

    public override void OnClose(bool forceClose)
    {
        base.OnClose(forceClose);
        TimerManager.Destroy(INTERACTIVEPANELTIMERKEY);
        ObjectManager.mRole?.searchInfoDelegate.RemoveCalls(OnPersonCallBack);
        ClearButtons();
    }
}
