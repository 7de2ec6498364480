/*
 * Shows the role's team and passes the player's wishes about it to the server. OnInit binds the
 * buttons; OnOpen adds the listeners, asks how the team stands and fills the places of the
 * members. Buttons such as the one for automatic joining only send a message, and the fields
 * follow when GetTeamInfoCallBack runs and redraws. OnLeave takes back the chat callbacks and
 * clears the choice and the members.
 */
namespace Vela.Client;

/// <summary>The role's team: who is in it, what it is for, and what its leader can do with it. It goes when the role has no team.</summary>
public partial class MyTeamPanel : PanelLogic
{
    const string TeamID = "TeamID";

    /// <summary>What the team is for, a row of <see cref="TeamTypeData"/>; 0 for nothing special.</summary>
    int currentSelectBtnID;
    /// <summary>
    /// As the server last told them, or as Decide has just set them from the leader's plan.
    /// </summary>
    int lowerLevel, higherLevel;
    /// <summary>Whoever wants to join is let in without a question; and the server looks for members.</summary>
    bool isAutogree, isAutoMatch;
    /// <summary>
    /// The call for companions, made by ShowTeamTarget and sent by CallTeam. It keeps its last
    /// wording while the target has no row.
    /// </summary>
    string teamTargetText = "";

    /// <summary>
    /// Looked up through Role at each use, so it is null without a role and callers have to allow
    /// for that.
    /// </summary>
    static TeamMemberRecord? Team => Role?.teamMemberRecordData;

    void BindChild(string child, Action action) => BindButton(ChildAt<Button>(child), action);

    public override void OnInit()
    {
        base.OnInit();
        BindChild("BG/Quit/Button", HideSelf);
        BindChild("BG/Teamoperate/Button", static () => MessageHandler.OnLogicTeamLeave());
        // Sends the opposite of the state at the moment of the click; isAutogree itself changes
        // only in GetTeamInfoCallBack.
        BindChild("BG/TeamLeaderContainer/AutoAgree/Button", () => MessageHandler.OnLogicTeamAutoJoin(isAutogree ? 0 : 1));
        BindChild("BG/TeamLeaderContainer/Btn_ApplyList", static () => UIManager.CreatePanel<TeamRequestPanel>(true, [(int)TeamRequestType.JoinTeam]));
        BindChild("Btn_AutoMate", () => MessageHandler.OnLogicTeamAutoMatch(1, currentSelectBtnID));
        BindChild("Btn_AutoMateCancel", () => MessageHandler.OnLogicTeamAutoMatch(0, currentSelectBtnID));
        BindChild("Btn_CallTeam", CallTeam);
        BindChild("GoBtn", static () => Role?.OnClickTeamGoEvent());
        BindChild("Btn_TeamChat", () =>
        {
            UIManager.CreatePanel<ChatPanel>(true, [ChatType.Team]);
            HideSelf();
        });
        // Makes _targets, which OnLeave needs through CloseCondition even if the choice was never
        // opened.
        InitCondition();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role, TeamID, OnTeamIDChanged);
        RegistMembers();
        MessageHandler.OnLogicTeamInfo();
        ShowSelfMemberInfo();
        Follow(ShowFriendButtons, Role?.friendRecord);
        // The button starts out usable; if the channel is resting, the next OnCallRests writes the
        // seconds and disables it.
        OnCallRested(ChatType.TeamInvite);
        // These two are added to ChatModule directly and not through Listeners, so OnLeave has to
        // remove them by hand.
        ChatModule.StartChatCDCallback += OnCallRests;
        ChatModule.DelChatCDCallback += OnCallRested;
    }

    /// <summary>It shows itself what changes.</summary>
    public override void OnRefresh(Args? showParams) { }

    protected override void OnLeave()
    {
        ChatModule.StartChatCDCallback -= OnCallRests;
        ChatModule.DelChatCDCallback -= OnCallRested;
        CloseCondition();
        ClearMembers();
    }

    void OnTeamIDChanged(IGameSceneObject? obj)
    {
        // Stays 0 without an object, so that hides the panel, too.
        var team = 0;
        obj?.QueryPropInt(TeamID, ref team);
        if (team == 0)
            HideSelf();
    }

    // What the team is for

    /// <summary>The server tells how the team stands.</summary>
    public void GetTeamInfoCallBack(ValueList args, int index)
    {
        isAutogree = args.GetInt32(1, 0) == 1;
        currentSelectBtnID = args.GetInt32(3, 0);
        if (Role is { } role)
            role.TeamTargetID = currentSelectBtnID;
        ChildAt<Button>("GoBtn").ShowReady(Role?.WayToTarget is not null);
        isAutoMatch = args.GetInt32(4, 0) == 1;
        // In this scene mode matching can't be started from here, but one under way can still be
        // cancelled.
        var mayMatch = GameSceneManager.GetSceneMode() != SceneMode.PlunderBattle;
        ChildAt("Btn_AutoMate").SetActive(!isAutoMatch && mayMatch);
        ChildAt("Btn_AutoMateCancel").SetActive(isAutoMatch);
        (lowerLevel, higherLevel) = (args.GetInt32(5, 0), args.GetInt32(6, 0));
        // Has to follow the assignments above, as it writes the target and the levels out.
        ShowTeamTarget();
        CheckFriendAddBuff();
        var isCouple = currentSelectBtnID == MessageHandler.CoupleTarget;
        // A team for a couple isn't filled by matching, so one that is running is called off.
        if (isCouple && isAutoMatch)
            MessageHandler.OnLogicTeamAutoMatch(0, MessageHandler.CoupleTarget);
        // Touches the last slot only if its place is recorded as empty; before the places are
        // filled, the lookup gives null and nothing happens. For a couple, the lock stands where
        // others could be invited.
        if (PosNameDic.GetValueOrDefault(CRoleObject.MostTeamMembers) == "")
        {
            var slot = Slot(CRoleObject.MostTeamMembers);
            slot.FindRecursively("notHavePeople")!.SetActive(!isCouple);
            slot.FindRecursively("LockPart")!.SetActive(isCouple);
        }
    }

    void ShowTeamTarget()
    {
        ChildAt("AutoMark").SetActive(isAutogree);
        if (TeamTypeData.GetTpl(currentSelectBtnID) is not { } row)
            return;
        Args values = [GetString(row.ID, StringType.TeamSubName), lowerLevel, higherLevel];
        WriteAt("TeamLevel", Local("32", values));
        // The placeholder is added after Local has run; inside the text it would be taken for the
        // first of the values, the target's name.
        teamTargetText = Local(row.InviteStr.ToString(), values) + "{0}"; // where the way into the team goes
    }

    // Calling for companions

    void CallTeam()
    {
        if (currentSelectBtnID != 0)
            ChatModule.AddTeamChat(teamTargetText, ChatType.TeamInvite);
        else
            SystemText.ShowNoneSystemText("42", 2);
    }

    void OnCallRests(ChatType channel, int seconds) => ShowCall(channel, $"({seconds}s)", canCall: false);
    void OnCallRested(ChatType channel) => ShowCall(channel, Local("668"), canCall: true);

    void ShowCall(ChatType channel, string text, bool canCall)
    {
        // The callbacks carry a channel, and a rest in another one must not disable this button.
        if (channel != ChatType.TeamInvite)
            return;
        WriteAt("CallCD", text);
        ChildAt<Button>("Btn_CallTeam").interactable = canCall;
    }

    /// <summary>Has the server take the role to its leader.</summary>
    public static void Transfer(object? option) => MessageHandler.SendTeam(SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_TRANSFER_CAPTAIN_SITE);
}
