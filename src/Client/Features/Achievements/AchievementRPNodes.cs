namespace Vela.RedPoint;

/// <summary>The reward of an achievement waits.</summary>
public sealed class AchievementChangeRPNode : RedPointNode
{
    CRoleObject? _role;

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        _role?.RegisterAchievementItemChangeCallback(OnUpdateItem);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _role?.UnregisterAchievementItemChangeCallback(OnUpdateItem);
        _role = null;
    }

    void OnUpdateItem(Args? args) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _role?.achivementRecordData.HasAward() == true;
    }
}

/// <summary>The reward of a step waits.</summary>
public sealed class AchievementAwardRPNode : RedPointNode
{
    CRoleObject? _role;

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        _role?.RegisterAchievementPointAwardChangeCallback(OnUpdateItem);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _role?.UnregisterAchievementPointAwardChangeCallback(OnUpdateItem);
        _role = null;
    }

    void OnUpdateItem(Args? args) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _role?.achievementAwardRecordData.HasAward() == true;
    }
}

/// <summary>A reward waits among the achievements of "Welfare", in a group that is open.</summary>
public sealed class WelfarePanelJadeRPNode : RedPointNode
{
    SortedDictionary<int, List<AchieveItemTpl>> achieveDic = [];
    CRoleObject? _role;

    /// <summary>By sub type, whether something waits there.</summary>
    public Dictionary<int, bool> pointDic { get; } = [];
    /// <summary>After each look at the achievements.</summary>
    public UserDelegate userDelegate { get; } = new();

    public override void OnInit()
    {
        base.OnInit();
        achieveDic = AchievementRules.WelfareGroups();
    }

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        _role?.RegisterAchievementItemChangeCallback(OnUpdateItem);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        _role?.UnregisterAchievementItemChangeCallback(OnUpdateItem);
        _role = null;
    }

    void OnUpdateItem(Args? args)
    {
        if (args is [null or AchivementRecordItem { state: not 0, type: (int)EAchieveMainType.EACHIEVE_MAIN_TYPE_FULI }])
            Evaluate();
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = false;
        if (_role is not { } role || !role.CheckFuncActivity(CRoleObject.AFMFunction.AFM_JADE_MASTER, showTip: false))
            return;
        pointDic.Clear();
        var (states, place) = (AchievementRules.StatesOf(achieveDic.Values, row => role.GetAchivementRecordItem(row.ID)?.state ?? 0), 0);
        foreach (var (subType, group) in achieveDic)
            pointDic[subType] = AchievementRules.IsOpen(states, place++) && group.Exists(row => role.GetAchivementRecordItem(row.ID)?.IsReady == true);
        ShowRed = pointDic.ContainsValue(true);
        userDelegate.ExecuteCalls(null);
    }
}
