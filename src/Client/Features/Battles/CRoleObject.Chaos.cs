namespace Vela.Client;

/// <summary>One line of the ranking in a chaos battle.</summary>
public sealed class ChaosRankParam
{
    public string roleName = "", icon = "";
    public int rank, teamNo, killNum, deadNum, assistNum, teamScore, job, sex, level, serverID;

    internal static ChaosRankParam Read(ValueReader row) => new()
    {
        roleName = row.WideText(), teamNo = row.Int(), killNum = row.Int(), deadNum = row.Int(), assistNum = row.Int(), teamScore = row.Int(),
        job = row.Int(), sex = row.Int(), level = row.Int(), serverID = row.Int(), icon = row.Text(),
    };
}

public partial class CRoleObject // on the way to a chaos battle, and in it
{
    const int FirstMemberNotice = 160061, ChaosDoors = 4;

    static DesperateApplyType _desperateApplyType = DesperateApplyType.CHAOS_APPLY_TYPE_TEAM;

    /// <summary>How it has applied last, maybe in another scene.</summary>
    public DesperateApplyType desperateApplyType { get => _desperateApplyType; set => _desperateApplyType = value; }

    /// <summary>Gets the seconds that the phase still lasts.</summary>
    public UserDelegate chaosBattleTimeDelegate { get; } = new();
    /// <summary>Gets the <see cref="ChaosBattleHelpType"/> and who calls.</summary>
    public UserDelegate chaosBattleHelpDelegate { get; } = new();
    /// <summary>Gets the <see cref="ChaosBattleHelpType"/>, the boss and a list of places.</summary>
    public UserDelegate chaosBattleBossRefreshDelegate { get; } = new();
    /// <summary>Gets a list of <see cref="ChaosRankParam"/>.</summary>
    public UserDelegate chaosBattleRankDelegate { get; } = new();

    public void OnChaosMatchStarted()
    {
        UIManager.ClearCachePanelList();
        UIManager.HidePanel(nameof(ChaosEntrancePanel));
        UIManager.HidePanel(nameof(MyTeamPanel));
        UIManager.HidePanel(nameof(MatchSetPanel)); // it may have missed that somebody agreed
        SetMatch(MatchBattleType.Chaos, GameConfigManager.GetIntVal("CHAOSMATCHTIME"));
    }

    public void OnChaosMatchEnded() => SetMatch(MatchBattleType.Chaos, 0);

    public void OnChaosMatchReady() => UIManager.CreatePanel<MatchSetPanel>(true, [(int)MatchBattleType.Chaos]);

    public void OnChaosMatchMemberStateCallBack(string name, MemberAgreeStatus status)
    {
        if (status == MemberAgreeStatus.MEMBER_AGREE_STATUS_YES)
        {
            UIManager.Tell<MatchSetPanel>(panel => panel.SetTeamState(name));
            return;
        }
        LogChaosMatchTeammateState(status, name);
        UIManager.HidePanel(nameof(MatchSetPanel));
    }

    /// <summary>Says why somebody keeps the team from going.</summary>
    public static void LogChaosMatchTeammateState(MemberAgreeStatus status, string name)
    {
        if (Enum.IsDefined(status) && status != MemberAgreeStatus.MEMBER_AGREE_STATUS_YES)
            SystemText.ShowNoneSystemText(FirstMemberNotice + (int)status, [name]);
    }

    public void OnChaosTeammateStateCallBack(TeammateStatusResult result, string name, MemberAgreeStatus status)
    {
        if (result == TeammateStatusResult.TEAMMATE_STATUS_RESULT_YES)
            MessageHandler.OnMatchChaos(DesperateApplyType.CHAOS_APPLY_TYPE_TEAM);
        else if (name.Length > 0)
            LogChaosMatchTeammateState(status, name);
    }

    public void OnChaosCallHelp(ChaosBattleHelpType kind, string name) => chaosBattleHelpDelegate.ExecuteCalls([kind, name]);
    public void OnChaosBossRefresh(string boss, List<Vector2> places) => chaosBattleBossRefreshDelegate.ExecuteCalls([ChaosBattleHelpType.CHAOS_HELP_BOSSREFRESH, boss, places]);

    public void OnChaosRankRefresh(List<ChaosRankParam> ranking)
    {
        foreach (var (place, line) in ranking.Index())
            line.rank = place + 1;
        chaosBattleRankDelegate.ExecuteCalls([ranking]);
    }

    public void CloseChaosDoor() => StartDoor(CampBattlePassData.GetDataByType(ChaosDoors, Door));
    public void OpenChaosDoor() => OverDoor();
}
