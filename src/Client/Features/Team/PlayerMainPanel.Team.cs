/*
 * Runs the team part of the main screen: its buttons, the list of members and the regular look at
 * the leader. InitTeam binds the buttons; OpenTeam and CloseTeam belong together around a stay in
 * a scene, the one registering callbacks on the role's record and the other removing them. A new
 * team id goes through TeamChangeCallBack, which starts or stops the timer for LookForLeader,
 * while joining or leaving members redraw the list. Both ways lead to ShowRights, which decides on
 * the buttons. CRoleObject.followState is shared with the following code and outlasts the scene.
 */
namespace Vela.Client;

public partial class PlayerMainPanel // the role's team
{
    /// <summary>
    /// The first names the timer that TeamChangeCallBack starts; the same name is needed to stop
    /// it.
    /// </summary>
    const string freshLeaderPosKey = "freshLeaderPosKey", MemberPool = PoolManagerUtils.PoolKey.Prefab_CommenTeamItem;
    const int HelpUnlocked = 223, HelpRest = 220; // of the role's cool-downs
    const int SceneWithoutTeams = 401;

    /// <summary>By their ids.</summary>
    readonly Dictionary<string, TeamMemberInfo> teamMemberDic = [];

    /// <summary>
    /// Null without a role, and also while the role's own row hasn't arrived.
    /// </summary>
    static TeamMemeberRecordItem? OwnRow => Role is { } role ? role.QueryMemByName(role.Name) : null;

    void BindTeamButton(string name, Action action) => BindButton(uileftMiddle.Get<Button>(name), action);

    partial void InitTeam()
    {
        (followDistance, transferDistance) = (GameConfigManager.GetFloatVal("FollowDistance"), GameConfigManager.GetFloatVal("TransferDistance"));
        uileftMiddle.Show("BtnTeamHelp", Role?.skillCDData.GetSkillCd(HelpUnlocked) > 0);
        BindTeamButton("InviteBtn", static () => UIManager.CreatePanel<TeamInviteListPanel>());
        BindTeamButton("LeaveTeamBtn", static () => SystemPrompt.ShowMsgBox("47", Local("851"), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicTeamLeave()));
        // Offers a single trip to the leader, whereas FollowSwitch below turns lasting following
        // on and off.
        BindTeamButton("FollowBtn", () => TeamLeaderPosChanged(null));
        BindTeamButton("QuickCreateTeam", static () => MessageHandler.OnLogicTeamCreate(0));
        BindTeamButton("QuickFindBtn", static () => UIManager.CreatePanel<TeamPanel>());
        BindTeamButton("QuickTeamChatBtn", static () => UIManager.CreatePanel<ChatPanel>(true, [ChatType.Team]));
        BindTeamButton("BtnTeamHelp", OnClickTeamCallBtn);
        // Another player, tapped in the world, shows above; from there one gets to know each other.
        BindButton(uiLeftTop.Get<UICommonBind>("PlayerHP")!.Get<Button>("BtnPlayer"), () => ChatModule.ShowButtonList(new() { name = targetHP?.Name ?? "", guildName = targetHP?.mstrGuildName ?? "" }), ButtonAniType.none);
        BindTeamButton("FollowSwitch", () => SetFollowState(!CRoleObject.followState));
    }

    /// <summary>The role has come into a scene.</summary>
    partial void OpenTeam()
    {
        if (Role is not { } role)
            return;
        var team = role.teamMemberRecordData;
        team.RegistMemberAdd_RemoveCallBack(TeamMemberAddCallBack);
        team.RegistMemberHPChangedCallBack(TeamMemberChangeCallBack);
        team.RegistTeamLeaderFightStateCallBack(TeamLeaderFightStateCallBack);
        ListMembers();
        // Comes before followState is read below, because without a team it ends the following.
        OnTeamIDChanged();
        role.NewsOf(TeamID).Follow(OnTeamIDChanged); // ends with the object
        if (CRoleObject.followState || GameSceneManager.lastSceneId != GameSceneManager.sceneID) // whoever has only chosen another line stays there
            OnArrivedLeader(bCheckFight: false);
        // The call above looks only at the leader's line. This flag leaves the fight to
        // GoOnWithLeader, on a tick when the leader is in this scene, too. Following from scene 5
        // to 8 sets it; changing the line within 5 doesn't.
        hasComeAfterLeader = CRoleObject.followState && GameSceneManager.lastSceneId != GameSceneManager.sceneID;
        if (CRoleObject.followState)
            MessageHandler.OnLogicTeamSetFollow(1); // leaving the last scene has ended it for the server
    }

    /// <summary>The role leaves the scene, and its record goes with it.</summary>
    partial void CloseTeam()
    {
        // Only the server is told; followState stays as it is, so OpenTeam can report it again in
        // the next scene.
        MessageHandler.OnLogicTeamSetFollow(0);
        TimerManager.Destroy(freshLeaderPosKey);
        // Stands before the check for a role, so the entries go back to the pool even without one.
        TakeOffMembers();
        if (Role is not { } role)
            return;
        // Whatever OpenTeam registers on the record needs its counterpart here.
        var team = role.teamMemberRecordData;
        team.UnMemberAdd_RemoveCallBack(TeamMemberAddCallBack);
        team.UnRegistMemberHPChangedCallBack(TeamMemberChangeCallBack);
        team.UnRegistTeamLeaderFightStateCallBack(TeamLeaderFightStateCallBack);
    }

    void OnTeamIDChanged()
    {
        TeamChangeCallBack(Role?.mDataObject);
        ResetLeftTabs();
        CheckTeamTabState();
    }

    /// <summary>The role has come into a team, or is in none any more.</summary>
    public void TeamChangeCallBack(IGameSceneObject? obj)
    {
        // Stays 0 without an object, which then counts as having no team.
        var team = 0;
        obj?.QueryPropInt(TeamID, ref team);
        uileftMiddle.Show("TeamingGroup", team != 0);
        uileftMiddle.Show("NoTeamGroup", team == 0);
        if (team != 0)
            TimerManager.AddTimerRepeat(freshLeaderPosKey, 1, _ => LookForLeader());
        else
        {
            TimerManager.Destroy(freshLeaderPosKey);
            if (CRoleObject.followState)
                SetFollowState(false); // the next leader is another matter
        }
        SetTabState(EnumLeftFunc.Team, GameSceneManager.sceneID != SceneWithoutTeams, false);
        ShowRights();
    }

    /// <summary>Leaders invite and call for help, the others follow. The role's row may come after the team's id.</summary>
    void ShowRights()
    {
        // The id alone isn't enough: until the own row is there, the buttons stay hidden.
        // ListMembers and TeamMemberChangeCallBack come here again, so they appear once it has
        // arrived.
        var (isIn, leads) = (Role is { teamID: not 0 } && OwnRow is not null, OwnRow is { IsLeader: true });
        uileftMiddle.Show("FollowBtn", isIn && !leads);
        uileftMiddle.Show("FollowSwitch", isIn && !leads);
        uileftMiddle.Show("InviteBtn", isIn && leads && Role!.teamMemberRecordData.GetTeamMamberNum() < CRoleObject.MostTeamMembers);
        uileftMiddle.Show("BtnTeamHelp", isIn && leads);
        // SetFollowState clears the flag first, so the next run doesn't enter this branch again.
        if (leads && CRoleObject.followState)
            SetFollowState(false); // nobody follows himself
        ShowFollowText();
    }

    void LookForLeader()
    {
        if (Role is not { teamID: not 0 })
            return;
        // An entry may have been destroyed since it was listed; Alive lets it be skipped.
        foreach (var member in teamMemberDic.Values)
            member.Alive()?.UpdateFollowState();
        // This one sees to a leader in another scene and to the fight after arriving; the next
        // walks after a leader in the same scene.
        GoOnWithLeader();
        WalkAfterLeader();
    }

    // The members

    void TakeOffMembers()
    {
        // The entries are given back for use elsewhere, so the dictionary must forget them, or a
        // later change would refresh an entry that isn't this member's any more.
        foreach (var member in teamMemberDic.Values)
            PoolManagerUtils.PushPrefab(MemberPool, member.Alive()?.sceneObject);
        teamMemberDic.Clear();
    }

    /// <summary>
    /// Hears of joining and leaving alike, so it has the whole list drawn anew and needs nothing
    /// from args.
    /// </summary>
    void TeamMemberAddCallBack(Args? args) => DrawSoon(ListMembers);

    void ListMembers()
    {
        // Returns the old entries before new ones are taken, so the pool can hand them out again
        // below.
        TakeOffMembers();
        foreach (var row in (Role?.GetTeamMemberList() ?? []).Take(CRoleObject.MostTeamMembers))
        {
            if (PoolManagerUtils.PopPrefab(MemberPool, uileftMiddle.Get<SceneObject>("TeamMemberInfo")) is not { } made)
                return;
            // An entry that has been in use before already carries the component and must not get
            // a second one.
            var member = made.GetOrAdd<TeamMemberInfo>();
            made.SetActive(true);
            made.transform.AttachTo(uileftMiddle.Get<UIRect>("TeamItemParent"));
            member.Init();
            member.Open([row]);
            teamMemberDic[row.uid] = member;
        }
        ShowRights();
    }

    void TeamMemberChangeCallBack(Args? args)
    {
        if (args is not [TeamMemeberRecordItem row])
            return;
        // A member without an entry, such as one beyond MostTeamMembers, is passed over.
        teamMemberDic.GetValueOrDefault(row.uid).Alive()?.Refresh(args);
        // The role may have become leader, or lost the lead, and its buttons depend on that.
        if (row.IsRole)
            ShowRights();
    }

    public void OnClickTeamCallBtn()
    {
        // Without a role this is 0 and the question is asked. A rest is rounded up for the
        // message, so .4 shows as 1 and not as 0.
        var rest = Role?.skillCDData.GetSkillCd(HelpRest) ?? 0;
        if (rest > 0)
            SystemText.ShowNoneSystemText(GetString("1", StringType.CallHelp, [(int)MathF.Ceiling(rest)]), 2);
        else
            SystemPrompt.ShowMsgBox("", GetString("2", StringType.CallHelp), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnLogicRequestCallHelp(CallTypeDefine.CALL_TYPE_TEAM));
    }
}
