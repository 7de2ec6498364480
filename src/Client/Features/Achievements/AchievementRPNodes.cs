namespace Vela.RedPoint;

/// <summary>The reward of an achievement waits.</summary>
public sealed class AchievementChangeRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.achivementRecordData];
    protected override bool IsRed(CRoleObject role) => role.achivementRecordData.HasAward();
}

/// <summary>The reward of a step waits.</summary>
public sealed class AchievementAwardRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.achievementAwardRecordData];
    protected override bool IsRed(CRoleObject role) => role.achievementAwardRecordData.HasAward();
}

/// <summary>A reward waits among the achievements of "Welfare", in a group that is open.</summary>
public sealed class WelfarePanelJadeRPNode : RoleRPNode
{
    SortedDictionary<int, List<AchieveItemTpl>> achieveDic = [];

    /// <summary>By sub type, whether something waits there.</summary>
    public Dictionary<int, bool> pointDic { get; } = [];
    /// <summary>After each look at the achievements.</summary>
    public UserDelegate userDelegate { get; } = new();

    public override void OnInit()
    {
        base.OnInit();
        achieveDic = AchievementRules.WelfareGroups();
    }

    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.achivementRecordData];

    bool IsOpen => Role?.CheckFuncActivity(CRoleObject.AFMFunction.AFM_JADE_MASTER, showTip: false) == true;

    protected override bool IsRed(CRoleObject role)
    {
        if (!IsOpen)
            return false;
        pointDic.Clear();
        var (states, place) = (AchievementRules.StatesOf(achieveDic.Values, row => role.GetAchivementRecordItem(row.ID)?.state), 0);
        foreach (var (subType, group) in achieveDic)
            pointDic[subType] = AchievementRules.IsOpen(states, place++) && group.Exists(row => role.GetAchivementRecordItem(row.ID)?.IsReady == true);
        return pointDic.ContainsValue(true);
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (IsOpen)
            userDelegate.ExecuteCalls(null);
    }
}
