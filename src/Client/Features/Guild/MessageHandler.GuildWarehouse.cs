/*
 * Wraps requests about a guild's shared equipment, each method passing its own message id and
 * arguments to AskGuild.
 */
using static Vela.Client.MessageDefine.CSGuildMsg;

namespace Vela.Client;

public static partial class MessageHandler // equipment that a guild shares
{
    public static bool OnLogicGuildDonateEquip(string uid) => AskGuild(CS_GUILD_DONATE_EQUIP, uid);
    public static bool OnLogicGuildExhangeEquip(string uid, int count) => AskGuild(CS_GUILD_REDEEM_EQUIP, uid, count);
    public static bool OnLogicGuildEquipInfo() => AskGuild(CS_GUILD_QUERY_REPERTORY_ITEM);
    public static bool OnLogicGuildEquipLog() => AskGuild(CS_GUILD_QUERY_REPERTORY_LOGS);

    /// <summary>
    /// Puts the uids into one request and returns true whatever AskGuild gives; the other methods
    /// pass its result on.
    /// </summary>
    public static bool OnLogicGuildDelEquip(List<string> uids)
    {
        AskGuild(CS_GUILD_DELETE_EQUIP, [.. uids]);
        return true;
    }
}
