namespace Vela.Client;

/// <summary>One who belongs to the role's team. It reads the server's row, which is worth nothing once the member has left.</summary>
public sealed record TeamMemeberRecordItem(RecordItem Values) : IRecordItem
{
    const float Nowhere = 1000;
    const int Columns = 24;

    public static int GetFieldCount() => Columns;

    /// <summary>The member's id.</summary>
    public string uid => Values.GetString(column: 0, missing: "");
    public string memName => Values.GetString(column: 1, missing: "");
    public int level => Values.GetInt32(column: 2, missing: 0);
    public int job => Values.GetInt32(column: 3, missing: 0);
    public int sex => Values.GetInt32(column: 4, missing: 0);
    public int battleAbility => Values.GetInt32(column: 5, missing: 0);
    public long preOffLineTime => Values.GetInt64(column: 6, missing: 0);
    /// <summary>1 for the leader.</summary>
    public int teamDuty => Values.GetInt32(column: 7, missing: 0);
    public int roleSceneId => Values.GetInt32(column: 8, missing: 0);
    public string buffer => Values.GetString(column: 9, missing: "");
    public long curHp => Values.GetInt64(column: 10, missing: 0);
    public string guildName => Values.GetString(column: 11, missing: "");
    public long maxHp => Values.GetInt64(column: 12, missing: 0);
    /// <summary>1 for one who follows the leader.</summary>
    public int followState => Values.GetInt32(column: 13, missing: 0);
    public int ready => Values.GetInt32(column: 14, missing: 0);
    public int zoneID => Values.GetInt32(column: 15, missing: 0);
    public int online => Values.GetInt32(column: 16, missing: 0);
    public float posX => Values.GetFloat(column: 17, missing: Nowhere);
    /// <summary>Along the ground, as z of the world.</summary>
    public float posY => Values.GetFloat(column: 18, missing: Nowhere);
    public int kick => Values.GetInt32(column: 19, missing: 0);
    /// <summary>1 for one who fights.</summary>
    public int fightState => Values.GetInt32(column: 20, missing: 0);
    public int vipLevel => Values.GetInt32(column: 21, missing: 0);
    /// <summary>Of a scene with several lines, the one where the member is.</summary>
    public int ServerLine => Values.GetInt32(column: 22, missing: 0);
    public string headIcon => Values.GetString(column: 23, missing: "");

    public bool IsLeader => teamDuty == 1;
    public bool IsRole => memName == ObjectManager.mRole?.Name;
}

/// <summary>The role's team, the role itself among its members. Whether there is a team at all says the role's property "TeamID".</summary>
public sealed class TeamMemberRecord() : RecordData<string, TeamMemeberRecordItem>(TeamMemeberRecordItem.GetFieldCount(), static values => new(values))
{
    const int Scene = 8, PosX = 17, PosY = 18, FightState = 20, Line = 22;

    /// <summary>Gets the new member's row.</summary>
    public UserDelegate MemberAddCallBack { get; } = new();
    /// <summary>Who belongs to the team has changed.</summary>
    public UserDelegate MemberAdd_RemoveCallBack { get; } = new();
    /// <summary>Anything has changed.</summary>
    public UserDelegate GroupEscortMemberChangeCallBack { get; } = new();
    /// <summary>Gets the row of the member who leaves.</summary>
    public UserDelegate MemberRemoveCallBack { get; } = new();
    /// <summary>Gets the row of which any cell has changed.</summary>
    public UserDelegate MemberHpChangeCallBack { get; } = new();
    /// <summary>Gets the leader's row: the leader is elsewhere.</summary>
    public UserDelegate MemberPosChanged { get; } = new();
    /// <inheritdoc cref="MemberHpChangeCallBack"/>
    public UserDelegate MemberChangeDelegate { get; } = new();
    /// <summary>Gets the name of one who came or leaves.</summary>
    public UserDelegate MemberHeadNameChange { get; } = new();
    /// <summary>All have gone at once.</summary>
    public UserDelegate teamRecordClear { get; } = new();
    /// <summary>Gets the leader's row: the leader begins or ends a fight, or has changed the line.</summary>
    public UserDelegate teamLeaderFightState { get; } = new();

    public void RegistAddMemberCallBack(UserDelegate.OnCallBack? callback) => MemberAddCallBack.AppendCalls(callback);
    public void UnRegistAddMemberCallBack(UserDelegate.OnCallBack? callback) => MemberAddCallBack.RemoveCalls(callback);
    public void RegistMemberAdd_RemoveCallBack(UserDelegate.OnCallBack? callback) => MemberAdd_RemoveCallBack.AppendCalls(callback);
    public void UnMemberAdd_RemoveCallBack(UserDelegate.OnCallBack? callback) => MemberAdd_RemoveCallBack.RemoveCalls(callback);
    public void RegistGroupEscortMemberChangeCallBack(UserDelegate.OnCallBack? callback) => GroupEscortMemberChangeCallBack.AppendCalls(callback);
    public void UnRegistGroupEscortMemberChangeCallBack(UserDelegate.OnCallBack? callback) => GroupEscortMemberChangeCallBack.RemoveCalls(callback);
    public void RegistRemoveMemberCallBack(UserDelegate.OnCallBack? callback) => MemberRemoveCallBack.AppendCalls(callback);
    public void UnRegistRemoveMemberCallBack(UserDelegate.OnCallBack? callback) => MemberRemoveCallBack.RemoveCalls(callback);
    public void RegistMemberHPChangedCallBack(UserDelegate.OnCallBack? callback) => MemberHpChangeCallBack.AppendCalls(callback);
    public void UnRegistMemberHPChangedCallBack(UserDelegate.OnCallBack? callback) => MemberHpChangeCallBack.RemoveCalls(callback);
    public void RegistMemberPosChangedCallBack(UserDelegate.OnCallBack? callback) => MemberPosChanged.AppendCalls(callback);
    public void UnRegistMemberPosChangedCallBack(UserDelegate.OnCallBack? callback) => MemberPosChanged.RemoveCalls(callback);
    public void RegistMemberChangeDelegateCallBack(UserDelegate.OnCallBack? callback) => MemberChangeDelegate.AppendCalls(callback);
    public void UnRegistMemberChangeDelegateCallBack(UserDelegate.OnCallBack? callback) => MemberChangeDelegate.RemoveCalls(callback);
    public void RegistMemberHeadNameChangeCallBack(UserDelegate.OnCallBack? callback) => MemberHeadNameChange.AppendCalls(callback);
    public void UnMemberHeadNameChangeCallBack(UserDelegate.OnCallBack? callback) => MemberHeadNameChange.RemoveCalls(callback);
    public void RegistTeamRecordClearCallBack(UserDelegate.OnCallBack? callback) => teamRecordClear.AppendCalls(callback);
    public void UnRegistTeamRecordClearCallBack(UserDelegate.OnCallBack? callback) => teamRecordClear.RemoveCalls(callback);
    public void RegistTeamLeaderFightStateCallBack(UserDelegate.OnCallBack? callback) => teamLeaderFightState.AppendCalls(callback);
    public void UnRegistTeamLeaderFightStateCallBack(UserDelegate.OnCallBack? callback) => teamLeaderFightState.RemoveCalls(callback);

    // Who is in it

    public TeamMemeberRecordItem? QueryMemByName(string name)
    {
        foreach (var member in GetData().Values)
            if (member.memName == name)
                return member;
        return null;
    }

    public TeamMemeberRecordItem? GetTeamLeader()
    {
        foreach (var member in GetData().Values)
            if (member.IsLeader)
                return member;
        return null;
    }

    /// <summary>Whether the role leads it.</summary>
    public bool CheckIsTeamLeader() => GetTeamLeader() is { IsRole: true };
    public bool CheckTeamMember(string name) => QueryMemByName(name) is not null;
    public int GetTeamMamberNum() => GetData().Count;
    /// <summary>How many are in this scene, the role among them.</summary>
    public int GetSameSceneMemberNum() => GetData().Values.Count(static member => member.roleSceneId == GameSceneManager.sceneID);
    public int GetTeamTotalPower() => GetData().Values.Sum(static member => member.battleAbility);

    /// <summary>How far the role is from the leader; 0 without one.</summary>
    public float GetDisBetweenLeader() => GetTeamLeader() is { } leader && ObjectManager.mRole?.Position is { } place
        ? Vector2.Distance(new(place.X, place.Z), new(leader.posX, leader.posY))
        : 0;

    // What the server changes

    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        base.OnRecordNewRow(obj, table, nRow);
        var member = Row(table, nRow);
        MemberAdd_RemoveCallBack.ExecuteCalls([]);
        MemberAddCallBack.ExecuteCalls([member]);
        MemberHeadNameChange.ExecuteCalls([member.memName]);
        GroupEscortMemberChangeCallBack.ExecuteCalls([]);
        Remember(member);
    }

    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        base.OnRecordRemovRow(obj, table, nRow);
        var member = Row(table, nRow);
        MemberRemoveCallBack.ExecuteCalls([member]);
        MemberHeadNameChange.ExecuteCalls([member.memName]);
        MemberAdd_RemoveCallBack.ExecuteCalls([]);
        GroupEscortMemberChangeCallBack.ExecuteCalls([]);
    }

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        base.OnRecordValueChanged(obj, table, nRow, nCol);
        GroupEscortMemberChangeCallBack.ExecuteCalls([]);
        var member = Row(table, nRow);
        Remember(member);
        Args args = [member];
        MemberHpChangeCallBack.ExecuteCalls(args);
        MemberChangeDelegate.ExecuteCalls(args);
        if (!member.IsLeader)
            return;
        if (nCol is Scene or PosX or PosY)
            MemberPosChanged.ExecuteCalls(args);
        else if (nCol is FightState or Line)
            teamLeaderFightState.ExecuteCalls(args);
    }

    protected override void OnCleared()
    {
        teamRecordClear.ExecuteCalls([]);
        TellOfAll();
    }

    public override void OnRecordRemoved(CGameObject obj, string strName)
    {
        base.OnRecordRemoved(obj, strName);
        TellOfAll();
    }

    void TellOfAll()
    {
        MemberAdd_RemoveCallBack.ExecuteCalls([]);
        GroupEscortMemberChangeCallBack.ExecuteCalls([]);
    }

    static TeamMemeberRecordItem Row(GameTable table, int row) => new(new RecordItem(table.GetRow(row)));

    static void Remember(TeamMemeberRecordItem member) =>
        ChatModule.AddToEncounter(member.memName, member.sex, member.job, member.battleAbility, member.level, ChatModule.QueryInfoType.Team);
}
