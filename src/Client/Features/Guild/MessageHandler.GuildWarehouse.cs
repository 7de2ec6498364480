using static Vela.Client.MessageDefine;

namespace Vela.Client;

public static partial class MessageHandler // equipment that a guild shares
{
    public static void OnLogicGuildDonateEquip(string uid) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD, [(int)CSGuildMsg.CS_GUILD_DONATE_EQUIP, uid]);
    public static void OnLogicGuildExhangeEquip(string uid, int count) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD, [(int)CSGuildMsg.CS_GUILD_REDEEM_EQUIP, uid, count]);
}
