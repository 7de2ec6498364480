namespace Vela.Client;

public partial class PlayerMainPanel // following the team's leader
{
    const int FollowNotHere = 160057;

    /// <summary>So near, the role is with the leader; and seconds between two trips to the leader.</summary>
    float followDistance, transferDistance;
    /// <summary>When the last trip was offered.</summary>
    double lastFollowTime;
    /// <summary>Where the leader was when the role was last asked along; 0 once it is there, too.</summary>
    int askedToScene;
    /// <summary>The role has come into this scene after its leader, and hasn't looked yet whether there is a fight.</summary>
    bool hasComeAfterLeader;

    /// <summary>Offers to take the role to its leader.</summary>
    public void TeamLeaderPosChanged(Args? args)
    {
        if (Role is not { IsRoleReady: true } role || role.teamMemberRecordData.GetTeamLeader() is not { IsRole: false } leader)
            return;
        if (DownloadPanel.HoldsBack(leader.roleSceneId))
            return;
        var since = Clock.RealTime - lastFollowTime;
        if (since < transferDistance)
        {
            SystemText.ShowNoneSystemText(Local("859", (int)(transferDistance - since)), 2);
            return;
        }
        lastFollowTime = Clock.RealTime;
        if (!role.IsDead)
            SystemPrompt.ShowMsgBox("47", Local("860"), PromptType.Style.CANCEL_OK, _ =>
            {
                MyTeamPanel.Transfer(null);
                OnArrivedLeader(bCheckFight: true);
            });
    }

    /// <summary>The role follows its leader and fights when the leader does, or goes its own way again.</summary>
    public void SetFollowState(bool flag)
    {
        if (!flag)
            CRoleObject.followState = false;
        ShowFollowText();
        if (Role is not { } role || role.teamMemberRecordData.GetTeamLeader() is not { } leader)
            return;
        if (flag)
        {
            CancelSlider();
            role.AIIdle();
            if (GameSceneManager.GetSceneMode() == SceneMode.GuildStation ? leader.guildName != role.mstrGuildName : !GameSceneManager.bInNormalScene())
            {
                SystemText.ShowNoneSystemText(FollowNotHere, null);
                return;
            }
            CRoleObject.followState = true;
            if (leader.roleSceneId == GameSceneManager.sceneID && role.teamMemberRecordData.GetDisBetweenLeader() <= followDistance)
                OnArrivedLeader(bCheckFight: true);
            else
                TeamLeaderPosChanged(null);
        }
        MessageHandler.OnLogicTeamSetFollow(flag ? 1 : 0);
        ShowFollowText();
    }

    /// <summary>The leader goes on to another scene: whoever follows is asked along, once, and there takes part in the fight.</summary>
    void GoOnWithLeader()
    {
        if (!CRoleObject.followState || IsTalking || Role?.teamMemberRecordData.GetTeamLeader() is not { IsRole: false, online: 1 } leader)
            return;
        if (leader.roleSceneId == GameSceneManager.sceneID)
        {
            askedToScene = 0;
            if (!hasComeAfterLeader)
                return;
            hasComeAfterLeader = false;
            OnArrivedLeader(bCheckFight: true);
        }
        else if (leader.roleSceneId != askedToScene && GameSceneManager.IsNormalScene(leader.roleSceneId) && GameSceneManager.bInNormalScene() && Clock.RealTime - lastFollowTime >= transferDistance)
        {
            askedToScene = leader.roleSceneId;
            Notices.Ask(NoticeKind.Asked, () => TeamLeaderPosChanged(null), () => this.IsAlive() && CRoleObject.followState && askedToScene != 0);
        }
    }

    /// <summary>As long as the player leaves the role to itself.</summary>
    void WalkAfterLeader()
    {
        const float behind = 6, beside = 3;
        if (CRoleObject.followState && !IsTalking && Role is { IsDead: false, InAIIdle: true, HangUp: false, mDynamicUnit.moving: false } role &&
            role.teamMemberRecordData.GetTeamLeader() is { IsRole: false, online: 1 } leader && leader.roleSceneId == GameSceneManager.sceneID && role.teamMemberRecordData.GetDisBetweenLeader() > behind)
        {
            var height = GameSceneManager.scene?.SampleHeight(new(leader.posX, role.Position.Y, leader.posY), interpolation: true) ?? role.Position.Y;
            role.KeepFollowing(() => role.AutoMove(leader.roleSceneId.ToString(), leader.posX, height, leader.posY, beside, null, 0, CRoleObject.AutoMoveMode.FOOT));
        }
    }

    /// <summary>Somebody talks to the player, who isn't pulled out of that.</summary>
    internal static bool IsTalking => UIManager.HasPanel<NpcDialogPanel>() || UIManager.HasPanel<TaskDialoguePanel>();

    void ShowFollowText() => uileftMiddle.Write("txtTeamFollow", Local(CRoleObject.followState ? "858" : "857"));

    void TeamLeaderFightStateCallBack(Args? args)
    {
        if (CRoleObject.followState && !IsTalking && args is [TeamMemeberRecordItem leader] && Role is { bPVP: false } role && // it may be the leader whom it duels with
            (leader.roleSceneId == GameSceneManager.sceneID || role.teamMemberRecordData.GetDisBetweenLeader() <= followDistance))
            OnArrivedLeader(bCheckFight: true);
    }

    void OnArrivedLeader(bool bCheckFight)
    {
        if (Role is not { } role || role.teamMemberRecordData.GetTeamLeader() is not { IsRole: false } leader)
            return;
        if (bCheckFight && !IsTalking)
        {
            if (leader.fightState == 1)
                CRoleObject.ForceHangUp();
            else
                role.UseHangUp(CRoleObject.HangUpType.Stop);
        }
        if (leader.roleSceneId == GameSceneManager.sceneID && leader.ServerLine != role.curBranchNo)
            MessageHandler.OnRequestBranchScene(leader.ServerLine);
    }

    /// <summary>Whoever has followed the leader into this scene takes part in the team's task.</summary>
    partial void SwitchSceneTeamOffer()
    {
        if (CRoleObject.followState && Role is { } role && role.teamMemberRecordData.GetTeamLeader()?.roleSceneId == GameSceneManager.sceneID && role.taskRecordData.ContainTask(TaskType.TaskTypes.TASK_TYPE_TEAMOFFER))
            MessageHandler.OnLogicTeamOfferSwitchGroup();
    }

    /// <summary>An adventure begins: with its end, what the screen shows of it goes.</summary>
    public void OnEnterTeamSecret() => GameSceneManager.mSceneChanged.AppendCalls(OnTeamSecretLeft);

    void OnTeamSecretLeft(Args? args)
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnTeamSecretLeft);
        HideAdventure();
    }
}
