using static Vela.Client.GuildBuildingType;
using static Vela.Client.MoneyRecordData;

namespace Vela.RedPoint;

/// <summary>A badge of the guild that looks at once. Its entry on the open page of activities shows the same.</summary>
public abstract class GuildRPNode(GuildActivityMode entry = GuildActivityMode.NULL) : RoleRPNode
{
    public override void Evaluate() => OnEvaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (Role?.IsJionGuild() == true)
            UnionActivityPanel.Refresh(entry);
    }
}

/// <summary>Somebody would like to join, and the role may let people in. The server tells it once, and who opens the list has seen it.</summary>
public sealed class GuildApplyRPNode : RedPointNode
{
    public override void SetListeners()
    {
        base.SetListeners();
        if (ObjectManager.mRole is not { } role)
            return;
        Listeners.Add(role.ChangesOf("GuildName"), LookAtRight);
        Listeners.Add(role.ChangesOf("GuildPosition"), LookAtRight);
        Listeners.Add(role.guildRedPointApplyCallBack, args => ShowRed = args is [1]);
        ShowRed = role.BApplyState;
    }

    void LookAtRight() => ShowRed &= ObjectManager.mRole?.IsJionGuild() == true && CRoleObject.GetGuildRight(GuildPriv.GUILD_PRIV_RATIFY);

    public void SetState(bool isRed) => ShowRed = isRed;
}

/// <summary>The role can give to the guild today.</summary>
public sealed class GuildDonateRPNode : GuildRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("GuildName"), role.ChangesOf("GuildDonateTimes"), role.ChangesOf("VipLevel")];
    protected override bool IsRed(CRoleObject role) => role.IsJionGuild() && (int)VipRightData.GetVipRightTimes(VipRightType.vip_guild_donate_num) > role.GetGuildDonateTime();
}

/// <summary>A salary waits.</summary>
public sealed class GuildSalaryRPNode() : GuildRPNode(GuildActivityMode.Salary)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("GuildName"), role.ChangesOf("GuildTakeSalary"), role.guildWeeklyDonateCallback];
    protected override bool IsRed(CRoleObject role) => role.IsJionGuild() && !role.HasTakenGuildSalary && GuildSalaryConfigData.GetTier(role.LastWeekGD) is not null;
}

/// <summary>The role hasn't signed in today.</summary>
public sealed class GuildSignRPNode() : GuildRPNode(GuildActivityMode.Sign)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("GuildName"), role.ChangesOf("GuildSignIn")];
    protected override bool IsRed(CRoleObject role) => role.IsJionGuild() && role.ReadInt("GuildSignIn") == 0;
}

/// <summary>A city has earned something for the guild that holds it.</summary>
public sealed class GuildActivityRPNode() : GuildRPNode(GuildActivityMode.PlunderBattle)
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.loaderBattleCityStateDelegate];
    protected override bool IsRed(CRoleObject role) => role.dicLBStates.Values.Any(static city => city.bHaveReward);
}

/// <summary>Red when one below it is.</summary>
public abstract class GuildPageRPNode : RedPointNode
{
    protected override bool KnowsMore => false;
}

public sealed class GuildManagerRPNode : GuildPageRPNode;
public sealed class GuildWelfareRPNode : GuildPageRPNode;

/// <summary>A building can be raised, and the role may do that.</summary>
public sealed class GuildBuildRPNode : RoleRPNode
{
    static readonly GuildBuildingType[] Types = [BUILD_BUILDING_TYPE_MAIN_HOUSE, BUILD_BUILDING_TYPE_OFFICE, BUILD_BUILDING_TYPE_BANK, BUILD_BUILDING_TYPE_COLLEGE];

    readonly HashSet<GuildBuildingType> dicRPNode = [];

    /// <summary>Whether there is money and room for it, whoever may decide.</summary>
    public bool GetRPState(GuildBuildingType type) => dicRPNode.Contains(type);

    protected override IEnumerable<IChanging> Follows(CRoleObject role) =>
        [role.ChangesOf("GuildName"), role.ChangesOf("GuildPosition"), role.guildBuildLevelUpCallback, role.guildBuildInfoCallBack, role.guildNumInfoCallBack];

    public override void Evaluate()
    {
        dicRPNode.Clear();
        if (Role is { } role && role.IsJionGuild())
            foreach (var type in Types)
                if (role.GetGuildBuildInfo(type) is { } building && GuildGrowthRules.WhyNotRaise(GuildBuildingLevelUpConfigData.GetTpl((int)type, building.buildLevel + 1),
                    role.GetBuildLevel(BUILD_BUILDING_TYPE_MAIN_HOUSE), role.guildInfo?.guildCapital ?? 0) == GuildBuildingErr.BUILD_LVUP_RET_SUCCESS)
                    dicRPNode.Add(type);
        base.Evaluate();
    }

    protected override bool IsRed(CRoleObject role) => dicRPNode.Count > 0 && CRoleObject.GetGuildRight(GuildPriv.GUILD_PRIV_BUILDING_LEVEL_UP);

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (UIManager.GetPanelScript<UnionArchitecturePanel>() is { isShowing: true } buildings)
            buildings.RefreshTabRPState();
    }
}

/// <summary>A skill of the guild can be learned further.</summary>
public sealed class GuildSkillRPNode : RoleRPNode
{
    readonly List<int> listGuildSkills = [];

    public bool Check(int skill) => listGuildSkills.Contains(skill);

    protected override IEnumerable<IChanging> Follows(CRoleObject role) =>
    [
        role.ChangesOf("GuildName"), role.guildBuildLevelUpCallback, role.guildBuildInfoCallBack, role.passiveSkillRecordData, role.moneyData.ChangesOf(CapitalType.CAPITAL_GUILD_DONATE),
    ];

    /// <summary>Whoever has left the guild learns nothing there any more, and needn't wait to see it.</summary>
    public override void Evaluate()
    {
        ShowRed &= Role?.IsJionGuild() == true;
        base.Evaluate();
    }

    protected override bool IsRed(CRoleObject role)
    {
        listGuildSkills.Clear();
        if (role.IsJionGuild())
            foreach (var (id, skill) in role.passiveSkillRecordData.GetAllData())
                if (PassiveSkillRegData.GetTpl(skill.passiveSkillID)?.SkillPath == (int)PassiveSkillType.GuildSkill && GuildSkillRules.CanRaise(role, id, skill.level))
                    listGuildSkills.Add(id);
        return listGuildSkills.Count > 0;
    }

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        if (UIManager.GetPanelScript<UnionSkillPanel>() is { isShowing: true } skills)
            skills.OnRedPointChanged();
        UnionActivityPanel.Refresh(GuildActivityMode.Skill);
    }
}
