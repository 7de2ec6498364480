using static Vela.Client.MessageDefine.CSGuildMsg;

namespace Vela.Client;

public static partial class MessageHandler // what members give to their guild, and what it gives to them
{
    /// <param name="kind">A row of <see cref="GuildDonateConfigData"/>.</param>
    public static bool OnLogicGuildDonation(int kind) => AskGuild(CS_GUILD_DONATE, kind);
    public static bool OnLoigcGuildSign() => AskGuild(CS_GUILD_SIGN_IN);
    public static bool OnLogicGetGuildSalary() => AskGuild(CS_GUILD_TAKE_SALARY);
    /// <summary>Asks what the salary goes by.</summary>
    public static bool OnLogicUseGuildWeeklyDonate() => AskGuild(CS_GUILD_GET_SALARY_INFO);
    public static bool OnLogicQueryGuildShop() => AskGuild(CS_GUILD_SHOP_LIST);
    public static bool OnLogicBuyGuildShopItem(int good, int count) => AskGuild(CS_GUILD_BUY_ITEM, good, count);
    public static bool OnLogicRequestGuildSkills() => AskGuild(CS_GUILD_GET_SKILL_LIST);
    public static bool OnLogicUpgradeGuildSkills(int skill) => AskGuild(CS_GUILD_SKILL_LEVEL_UP, skill);
    public static bool OnLogicOperateGuildSkill(int skill, int operation) => AskGuild(CS_GUILD_START_OPERATE_SKILL, skill, operation);
    /// <param name="building">A <see cref="GuildBuildingType"/>.</param>
    public static bool OnLogicGuildBuildLevelUp(int building) => AskGuild(CS_GUILD_BUILDING_LEVEL_UP, building);
}
