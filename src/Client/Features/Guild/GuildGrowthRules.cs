namespace Vela.Client;

/// <summary>What a guild and its members can raise, give and earn: badges, buttons and the server ask the same.</summary>
public static class GuildGrowthRules
{
    /// <param name="next">The building's next level; none when it has the last one.</param>
    public static GuildBuildingErr WhyNotRaise(GuildBuildingLevelUpConfigTpl? next, int mainHouse, long funds) =>
        next is null ? GuildBuildingErr.BUILD_LVUP_RET_ERROR
        : mainHouse < next.CheckGuildJuYiTingBuildLv ? GuildBuildingErr.BUILD_LVUP_RET_NO_ENOUGH_GUILD_BUILD_MAIN_HOUSE_LEVEL
        : funds < next.CostCapital ? GuildBuildingErr.BUILD_LVUP_RET_NO_ENOUGH_GUILD_CAPITAL
        : GuildBuildingErr.BUILD_LVUP_RET_SUCCESS;

    /// <summary>Whether a bank of this level takes a kind of gift.</summary>
    public static bool Takes(GuildBankLvConfigTpl? bank, GuildDonateTpl kind) => bank?.DonateType >= kind.ID;
}
