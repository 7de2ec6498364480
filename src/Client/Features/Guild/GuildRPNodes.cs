using static Vela.Client.GuildBuildingType;
using static Vela.Client.MoneyRecordData;

namespace Vela.RedPoint;

/// <summary>A badge of the guild: it knows the role for as long as it listens, and looks again whenever one of these properties changes.</summary>
public abstract class GuildRPNode(params string[] properties) : RedPointNode
{
    protected CRoleObject? Role { get; private set; }
    protected bool IsMember => Role?.IsJionGuild() == true;

    public override void SetListeners()
    {
        base.SetListeners();
        Role = ObjectManager.mRole;
        foreach (var property in properties)
            BindPropManager.BindProp(Role, property, Look, FirstCall: true);
        if (Role is { } role)
            foreach (var calls in Signals(role))
                calls.AppendCalls(Look);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        foreach (var property in properties)
            BindPropManager.UnBindProp(Role, property, Look);
        if (Role is { } role)
            foreach (var calls in Signals(role))
                calls.RemoveCalls(Look);
        Role = null;
    }

    void Look(IGameSceneObject? role) => Check();
    void Look(Args? args) => Check();

    /// <summary>What else it goes by.</summary>
    protected virtual UserDelegate[] Signals(CRoleObject role) => [];
    protected abstract void Check();

    /// <summary>The entry on the page of activities shows the badge, too.</summary>
    protected static void RefreshActivity(GuildActivityMode type) =>
        (UIManager.GetPanelScript<UnionPanel>()?.GetSubPanel(UnionPanel.SubUIType.ActivityOrWelfare) as UnionActivityPanel).Alive()?.RefreshActivityItem(type);
}

/// <summary>Somebody would like to join, and the role may let people in.</summary>
public sealed class GuildApplyRPNode() : GuildRPNode("GuildName", "GuildPosition")
{
    public override void SetListeners()
    {
        base.SetListeners();
        Role?.guildRedPointApplyCallBack.AppendCalls(OnApplicants);
        ShowRed = Role?.BApplyState == true;
    }

    public override void UnsetListeners()
    {
        Role?.guildRedPointApplyCallBack.RemoveCalls(OnApplicants);
        base.UnsetListeners();
    }

    void OnApplicants(Args? args) => ShowRed = args is [1];

    protected override void Check()
    {
        Evaluate();
        if (!IsMember || !CRoleObject.GetGuildRight(GuildPriv.GUILD_PRIV_RATIFY))
            ShowRed = false;
    }

    public void SetState(bool isRed) => ShowRed = isRed;
}

/// <summary>The role can give to the guild today.</summary>
public sealed class GuildDonateRPNode() : GuildRPNode("GuildName", "GuildDonateTimes", "VipLevel")
{
    protected override void Check() => ShowRed = IsMember && (int)VipRightData.GetVipRightTimes(VipRightType.vip_guild_donate_num) > Role!.GetGuildDonateTime();
}

/// <summary>A salary waits.</summary>
public sealed class GuildSalaryRPNode() : GuildRPNode("GuildName", "GuildTakeSalary")
{
    protected override UserDelegate[] Signals(CRoleObject role) => [role.guildWeeklyDonateCallback];

    protected override void Check()
    {
        ShowRed = IsMember && !Role!.HasTakenGuildSalary && GuildSalaryConfigData.GetTier(Role.LastWeekGD) is not null;
        if (IsMember)
            RefreshActivity(GuildActivityMode.Salary);
    }
}

/// <summary>The role hasn't signed in today.</summary>
public sealed class GuildSignRPNode() : GuildRPNode("GuildName", "GuildSignIn")
{
    protected override void Check()
    {
        var signedIn = 0;
        Role?.mDataObject?.QueryPropInt("GuildSignIn", ref signedIn);
        ShowRed = IsMember && signedIn == 0;
        if (IsMember)
            RefreshActivity(GuildActivityMode.Sign);
    }
}

/// <summary>A city has earned something for the guild that holds it.</summary>
public sealed class GuildActivityRPNode() : GuildRPNode()
{
    public override void SetListeners()
    {
        base.SetListeners();
        Check(); // the cities may have come first
    }

    protected override UserDelegate[] Signals(CRoleObject role) => [role.loaderBattleCityStateDelegate];

    protected override void Check()
    {
        ShowRed = Role?.dicLBStates.Values.Any(static city => city.bHaveReward) == true;
        RefreshActivity(GuildActivityMode.PlunderBattle);
    }
}

/// <summary>Red when one below it is.</summary>
public abstract class GuildPageRPNode : RedPointNode
{
    protected override bool KnowsMore => false;
}

public sealed class GuildManagerRPNode : GuildPageRPNode;
public sealed class GuildWelfareRPNode : GuildPageRPNode;

/// <summary>A building can be raised, and the role may do that.</summary>
public sealed class GuildBuildRPNode() : GuildRPNode("GuildName", "GuildPosition")
{
    static readonly GuildBuildingType[] Types = [BUILD_BUILDING_TYPE_MAIN_HOUSE, BUILD_BUILDING_TYPE_OFFICE, BUILD_BUILDING_TYPE_BANK, BUILD_BUILDING_TYPE_COLLEGE];

    Dictionary<GuildBuildingType, bool> dicRPNode = [];

    /// <summary>Whether there is money and room for it, whoever may decide.</summary>
    public bool GetRPState(GuildBuildingType type) => dicRPNode.GetValueOrDefault(type);

    public override void SetListeners()
    {
        dicRPNode = [];
        base.SetListeners();
    }

    protected override UserDelegate[] Signals(CRoleObject role) => [role.guildBuildLevelUpCallback, role.guildBuildInfoCallBack, role.guildNumInfoCallBack];

    protected override void Check()
    {
        dicRPNode.Clear();
        if (IsMember)
            foreach (var type in Types)
                if (Role!.GetGuildBuildInfo(type) is { } building)
                    dicRPNode[type] = GuildGrowthRules.WhyNotRaise(GuildBuildingLevelUpConfigData.GetTpl((int)type, building.buildLevel + 1),
                        Role.GetBuildLevel(BUILD_BUILDING_TYPE_MAIN_HOUSE), Role.guildInfo?.guildCapital ?? 0) == GuildBuildingErr.BUILD_LVUP_RET_SUCCESS;
        Evaluate();
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = CRoleObject.GetGuildRight(GuildPriv.GUILD_PRIV_BUILDING_LEVEL_UP) && dicRPNode.ContainsValue(true);
        if (UIManager.GetPanelScript<UnionArchitecturePanel>() is { isShowing: true } buildings)
            buildings.RefreshTabRPState();
    }
}

/// <summary>A skill of the guild can be learned further.</summary>
public sealed class GuildSkillRPNode() : GuildRPNode("GuildName")
{
    readonly List<int> listGuildSkills = [];

    public bool Check(int skill) => listGuildSkills.Contains(skill);

    protected override UserDelegate[] Signals(CRoleObject role) => [role.guildBuildLevelUpCallback, role.guildBuildInfoCallBack];

    public override void SetListeners()
    {
        base.SetListeners();
        Role?.passiveSkillRecordData.RegistGuildSkillUpgradeCallBack(OnSkill);
        Role?.moneyData.RegistMoneyCallback(CapitalType.CAPITAL_GUILD_DONATE, OnMerit, firstCall: true);
    }

    public override void UnsetListeners()
    {
        Role?.passiveSkillRecordData.UnRegistGuildSkillUpgradeCallBack(OnSkill);
        Role?.moneyData.UnRegistMoneyCallback(CapitalType.CAPITAL_GUILD_DONATE, OnMerit);
        base.UnsetListeners();
        listGuildSkills.Clear();
    }

    void OnSkill(Args? args) => Evaluate();
    void OnMerit(long merit) => Evaluate();

    protected override void Check()
    {
        if (!IsMember)
            ShowRed = false;
        Evaluate();
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        listGuildSkills.Clear();
        if (IsMember)
            foreach (var (id, skill) in Role!.passiveSkillRecordData.GetAllData())
                if (PassiveSkillRegData.GetTpl(skill.passiveSkillID)?.SkillPath == (int)PassiveSkillType.GuildSkill && GuildSkillRules.CanRaise(Role, id, skill.level))
                    listGuildSkills.Add(id);
        ShowRed = listGuildSkills.Count > 0;
        if (UIManager.GetPanelScript<UnionSkillPanel>() is { isShowing: true } skills)
            skills.OnRedPointChanged();
        RefreshActivity(GuildActivityMode.Skill);
    }
}
