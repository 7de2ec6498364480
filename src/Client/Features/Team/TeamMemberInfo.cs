/*
 * Draws one companion on the main screen and builds the menu of what can be done about it. OnOpen
 * and OnRefresh keep the row in teamInfo and draw it, and UpdateFollowState can later redraw the
 * follow mark alone from that row. A click leads to ShowMenu, which collects buttons and hands
 * them to an InteractivePanel. ButtonsFor also serves the team's page: a makeWay action marks that
 * caller and decides how a member is removed. Handing over the lead, removing a member and
 * dismissing the team go through a prompt first.
 */
namespace Vela.Client;

/// <summary>A companion on the main screen: who it is, how it is, and what can be done about it.</summary>
public sealed class TeamMemberInfo : SubPanelLogic
{
    const float FaintAlpha = .3f;

    /// <summary>
    /// Null until a first row arrives; until then UpdateFollowState and ShowMenu do nothing.
    /// </summary>
    TeamMemeberRecordItem? teamInfo;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Get<Button>(), ShowMenu, ButtonAniType.none);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        OnRefresh(args);
    }

    /// <param name="args">The member's row.</param>
    public override void OnRefresh(Args? args)
    {
        if (args is not [TeamMemeberRecordItem row])
            return;
        teamInfo = row;
        var isOnline = row.online == 1;
        Show("Die", row.curHp < 1);
        Show("Offline", !isOnline);
        // Three cases: the bare name when offline, grey for a companion online in another scene,
        // and the team's label otherwise. The role itself is never greyed for its scene.
        Write("PlayerName", !isOnline ? row.memName
            : !row.IsRole && row.roleSceneId != GameSceneManager.sceneID ? LabelTool.GreyString(row.memName) : LabelTool.TeamMemberName(row.memName));
        Child<CanvasGroup>("CanvasGroup").alpha = isOnline ? 1 : FaintAlpha;
        BindIcon(Child<UIImage>("JobIcon"), UtilTools.GetJobIconSpriteName(row.job));
        Write("PlayerLevel", row.level.ToString());
        UpdateFollowState();
        Show("leaderFlag", row.IsLeader);
        // The cast comes before the division, since whole numbers would give 0 for anything below
        // full: 750 of 1000 fills 0.75. With a maximum of 0 the bar is empty and nothing is
        // divided.
        Child<UIImage>("MemberHpSlider").fillAmount = row.maxHp > 0 ? (float)row.curHp / row.maxHp : 0;
    }

    /// <summary>Marks one who has fallen behind although it follows the leader.</summary>
    public void UpdateFollowState()
    {
        if (teamInfo is not { } member)
            return;
        var leader = Role?.teamMemberRecordData.GetTeamLeader();
        // Without a leader the distance is 0. A leader at (10, 10) and a member at (13, 14) are 5
        // apart, so the mark shows only if followDistance is below 5.
        var distance = leader is null ? 0 : Vector2.Distance(new(leader.posX, leader.posY), new(member.posX, member.posY));
        Show("followObj", member is { followState: 1, IsLeader: false, online: 1 } && distance > GameConfigManager.GetFloatVal("followDistance"));
    }

    // What can be done

    void ShowMenu()
    {
        // Besides a missing row or role, three scene modes keep the menu shut.
        if (teamInfo is not { } member || Role is not { } role || GameSceneManager.GetSceneMode() is SceneMode.TeamEquip or SceneMode.TeamExp or SceneMode.TeamBookScene)
            return;
        // On the role's own entry only leaving is offered, and dismissing if it leads the team.
        List<SystemBtnItem> buttons = member.IsRole ? [] : ButtonsFor(member);
        if (role.MyselfIsTeamLeader())
            buttons.Add(Button("TeamPanel_DismissTeam", Dismiss));
        buttons.Add(Button("TeamPanel_BtnLeave", static () => MessageHandler.OnLogicTeamLeave()));
        UIManager.CreatePanel<InteractivePanel>(true, [buttons, new Information(member.memName, member.uid), member]);
    }

    static SystemBtnItem Button(string key, Action action) => new(Local(key), _ =>
    {
        // The menu goes first, so that a prompt or page opened by the action comes up after it has
        // closed.
        UIManager.HidePanel(nameof(InteractivePanel));
        action();
    });

    /// <summary>What can be done about a companion, on the main screen and on the team's page.</summary>
    /// <param name="makeWay">Another page opens, and the team's makes way.</param>
    internal static List<SystemBtnItem> ButtonsFor(TeamMemeberRecordItem member, Action? makeWay = null)
    {
        // Name and uid are copied now because the buttons are pressed later, when the member may
        // have left and its row no longer counts.
        var (name, uid, buttons) = (member.memName, member.uid, new List<SystemBtnItem>());
        if (Role is not { } role)
            return buttons;
        if (role.MyselfIsTeamLeader())
        {
            buttons.Add(Button("Team_SetLeader", () => HandOver(name)));
            buttons.Add(Button("Team_RemoveMember", () => Remove(name, isOnPage: makeWay is not null)));
        }
        // Offered to any role, leader or not, as long as the companion is not yet a friend.
        if (!role.IsInFriendList(name))
            buttons.Add(Button("Team_AddFriend", () => MessageHandler.OnLogicAddFriend(name)));
        AddWay("Team_ShowInfo", () => ThirdRolePanel.Show(name));
        AddWay("GuildInfoPanel_MemberChat", () => ChatModule.OpenChatForPrivate(name, uid));
        return buttons;

        void AddWay(string key, Action open) => buttons.Add(Button(key, () =>
        {
            // The new page opens before the team's page makes way; on the main screen makeWay is
            // null and only the first step happens.
            open();
            makeWay?.Invoke();
        }));
    }

    static void Ask(string content, PromptType.CallFunction sure) => SystemPrompt.ShowMsgBox("TeamPanel_Title", content, PromptType.Style.CANCEL_OK, sure);

    static void HandOver(string name) =>
        SystemPrompt.ShowMsgBox("", Local("TeamPanel_SetLeader", name), PromptType.Style.CANCEL_OK, _ => MessageHandler.OnLogicTeamSetLeader(name));

    /// <summary>The main screen asks with the number that ends a team, and says whom it means.</summary>
    static void Remove(string name, bool isOnPage) => Ask(Local("TeamPanel_RemoveMember", name), _ =>
    {
        if (isOnPage)
            MessageHandler.OnLogicTeamRemoveMember(name);
        else
            MessageHandler.SendTeam(MessageDefine.SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_DESTROY, WideStr.Make(name));
    });

    static void Dismiss() => Ask(Local("TeamPanel_DismissTeamConfirm"), static _ => MessageHandler.OnLogicTeamDestroy());
}
