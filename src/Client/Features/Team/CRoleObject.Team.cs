namespace Vela.Client;

public partial class CRoleObject // its team, and who asks it into one
{
    public const int MostTeamMembers = 3;
    /// <summary>Whoever is asked to come along with the team, on an adventure or into a battle, has so long.</summary>
    public const int SecondsToComeAlong = 5;
    const int MostApplications = 30, MostInvitations = 10;
    internal const string TeamTip = "Icon_Team_Tag";

    static readonly List<MemeberInfo> listTeamApply = [], listTeamRequest = []; // the oldest first

    /// <summary>It follows its leader, and fights when the leader does.</summary>
    public static bool followState { get; internal set; }

    [RoleTable(DataViewRecordNameDefine.TeamRecordName)]
    public TeamMemberRecord teamMemberRecordData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.TeamRequestReacordName)]
    public TeamRequestRecordData teamRequestRecordData { get; } = new();

    /// <summary>What the team is for, as the server said last: a row of <see cref="TeamTypeData"/>, 0 for nothing special, -1 when it hasn't said yet.</summary>
    public int TeamTargetID
    {
        get => teamTargetID;
        set => teamTargetID = value;
    }
    static int teamTargetID = -1;

    bool _keepsFollowing;

    /// <summary>Whoever goes a way of its own follows nobody any more.</summary>
    partial void OnSetOff()
    {
        if (followState && !_keepsFollowing)
            mPlayerMainPanel.Alive()?.SetFollowState(false);
    }

    /// <summary>Goes some steps without giving up the leader.</summary>
    internal void KeepFollowing(Action setOff)
    {
        _keepsFollowing = true;
        setOff();
        _keepsFollowing = false;
    }

    public TeamMemeberRecordItem? QueryMemByName(string name) => teamMemberRecordData.QueryMemByName(name);
    public bool MyselfIsTeamLeader() => QueryMemByName(Name) is { IsLeader: true };
    /// <summary>None while the role leads the team itself.</summary>
    public TeamMemeberRecordItem? GetTeamLeader() => MyselfIsTeamLeader() ? null : teamMemberRecordData.GetTeamLeader();
    /// <summary>All but the role.</summary>
    public List<TeamMemeberRecordItem> GetTeamMemberList() => [.. teamMemberRecordData.GetData().Values.Where(member => member.memName != Name)];
    /// <summary>The team is the role and whom it is married to.</summary>
    public bool CheckMarriedMember() => teamMemberRecordData.GetTeamMamberNum() == 2 && GetTeamMemberList() is [var other] && other.memName == marryName;

    // Players who ask something

    /// <param name="type">A <see cref="TeamRequestType"/>.</param>
    public void TeamReqAdd(int type, MemeberInfo player)
    {
        if (GetTeamReqAddList(type) is { } waiting)
        {
            if (!waiting.Exists(known => known.name == player.name)) // else it asks once more
                waiting.Add(player);
            if (waiting.Count > (waiting == listTeamApply ? MostApplications : MostInvitations))
                waiting.RemoveAt(0);
            SystemText.ShowNoneSystemText(Local($"TeamAsks{type}", player.name), 2);
        }
        ShowTeamTip(type);
    }

    /// <summary>The player has been answered.</summary>
    public void TeamReqDel(MemeberInfo player)
    {
        listTeamApply.Remove(player);
        listTeamRequest.Remove(player);
    }

    public List<MemeberInfo>? GetTeamReqAddList(int type) => (TeamRequestType)type switch
    {
        TeamRequestType.JoinTeam => listTeamApply,
        TeamRequestType.InviteTeam => listTeamRequest,
        _ => null,
    };

    /// <summary>What somebody waits for: a <see cref="TeamRequestType"/>, 0 for nothing.</summary>
    public int GetTeamRequestState() => listTeamApply.Count > 0 ? (int)TeamRequestType.JoinTeam : listTeamRequest.Count > 0 ? (int)TeamRequestType.InviteTeam : 0;

    partial void OnRoleReadyTeam()
    {
        teamMemberRecordData.RegistMemberAdd_RemoveCallBack(static _ => ObjectManager.RefreshName()); // companions have a colour of their own
        ShowWhoAsks();
    }

    internal void ShowWhoAsks()
    {
        if (GetTeamRequestState() is not 0 and var type && GameSceneManager.GetSceneMode() == SceneMode.Normal)
            ShowTeamTip(type);
    }

    void ShowTeamTip(int type) => mPlayerMainPanel.Alive()?.ShowFuncTip(TeamTip, OnClickTeamRequestBtn, [true, type]);

    static void OnClickTeamRequestBtn(Args? args)
    {
        if (args is [_, int type])
            UIManager.CreatePanel<TeamRequestPanel>(true, [type]);
    }

    // What the team is for

    public void ShowTeamInfo(int id, ValueList args, object? context)
    {
        GetTeamInfoCallBack(args);
        if (UIManager.GetPanelScript<MyTeamPanel>() is { isShowing: true } panel)
            panel.GetTeamInfoCallBack(args, 0);
    }

    public void GetTeamInfoCallBack(ValueList args) => TeamTargetID = args.GetInt32(3, 0);

    /// <summary>The team is full, or will be in a moment: its leader may begin.</summary>
    public void OnTeamMemberChanged(Args? args)
    {
        if (GameSceneManager.GetSceneMode() == SceneMode.Normal && MyselfIsTeamLeader() && TeamTargetID >= 1)
            Notices.Ask(NoticeKind.Asked, static () => SystemPrompt.ShowMsgBox("Tip1", Local("594"), PromptType.Style.CANCEL_OK, static _ => ObjectManager.mRole?.OnClickTeamGoEvent()),
                static () => ObjectManager.mRole is { } role && role.MyselfIsTeamLeader() && role.teamMemberRecordData.GetTeamMamberNum() >= MostTeamMembers);
    }

    /// <summary>Begins what the team is for.</summary>
    public void OnClickTeamGoEvent()
    {
        if (WayToTarget is { } begin)
            begin();
        else
            SystemText.ShowNoneSystemText("591", 2);
    }

    /// <summary>How the team gets to what it is for; none, when that is nowhere in particular.</summary>
    internal Action? WayToTarget
    {
        get
        {
            const int knowledge = 100, palace = 300, chaos = 401;
            return TeamTargetID switch
            {
                10 => static () => StartFirst<TeamInstaceExpData, TeamInstaceExpTpl>(TeamInstanceType.Team_Exp),
                TeamArenaPanel.TeamTarget when IsInMode(TeamArenaPanel.TeamTarget, SceneMode.MultiArena) => static () => MessageHandler.OnEnterArena(TeamArenaPanel.Together),
                >= 1 and <= 9 and var boss => () => StartTeamInstance(TeamInstanceType.Team_Boss, boss),
                >= 101 and <= 106 and var book => () => StartTeamInstance(TeamInstanceType.Team_Knowledge, book - knowledge),
                201 => static () => StartFirst<TeamInstaceGodData, TeamInstaceBossTpl>(TeamInstanceType.Team_God),
                MessageHandler.CoupleTarget => GoAsCouple,
                >= 301 and <= 306 and var floor => () => StartTeamInstance(TeamInstanceType.Team_Demon_Palace, floor - palace),
                chaos => GoToChaosBattle,
                _ => null,
            };
        }
    }

    static bool IsInMode(int target, SceneMode mode) =>
        TeamTypeData.GetTpl(target) is { } row && GameSceneManager.GetSceneType(SceneData.GetTpl(row.SceneID)?.sSceneMode ?? "") == (int)mode;

    static void StartTeamInstance(TeamInstanceType type, int id) => MessageHandler.OnRequestInstanceZoneStart((int)type, id, bTeam: true);

    static void StartFirst<T, TRow>(TeamInstanceType type) where T : TemplateDict<int, TRow> where TRow : TeamInstaceTpl, new()
    {
        if (TemplateManager.GetTemplateData<T>()?.GetAll() is [var first, ..])
            StartTeamInstance(type, first.ID);
    }

    void GoAsCouple()
    {
        if (GetTeamMemberList().Count == 0)
            SystemPrompt.ShowMsgBox("", Local("MarryZone1"), PromptType.Style.CANCEL_OK, _ => MessageHandler.OnLogicTeamInvite(marryName));
        else if (CheckMarriedMember())
            StartFirst<TeamInstaceCoupleData, TeamInstaceCoupleTpl>(TeamInstanceType.Team_Couple);
        else
            SystemText.ShowNoneSystemText("MarryZone2", 2);
    }

    internal void GoToChaosBattle()
    {
        const int onlyTheLeader = 1051;
        if (!MyselfIsTeamLeader())
            SystemText.ShowNoneSystemText(onlyTheLeader, null);
        else if (GetTeamMemberList().Count > 0)
            MessageHandler.OnCheckTeamMemberState();
        else
            SystemPrompt.ShowMsgBox("", Local("561"), PromptType.Style.CANCEL_OK, static _ => MessageHandler.OnCheckTeamMemberState());
    }
}

public static partial class CampManager
{
    static partial void FindTeamMember(string name, ref bool isMember) => isMember = ObjectManager.mRole?.teamMemberRecordData.CheckTeamMember(name) == true;
}
