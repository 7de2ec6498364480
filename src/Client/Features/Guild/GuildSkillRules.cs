namespace Vela.Client;

public static class GuildSkillRules
{
    /// <summary>Whether the role has the merit for the next level of a skill, and the college teaches it.</summary>
    public static bool CanRaise(CRoleObject role, int skill, int level) =>
        GuildSkillLevelUpCostData.GetTpl(skill, level + 1) is { } next && role.GetGuildBuildInfo(GuildBuildingType.BUILD_BUILDING_TYPE_COLLEGE) is { } college
        && GuildSkillConfigData.GetTpl(skill, college.buildLevel, level + 1) is not null && role.GetGuildContribution() >= GuildPrice.Amount(next.CostCapital);
}
