using static Vela.Client.MessageDefine;

namespace Vela.Client;

public static partial class MessageHandler // cities that guilds hold
{
    /// <summary>Asks how they stand.</summary>
    public static bool OnLogicLoaderBattleCityState() =>
        GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_PLUNDER, [(int)C2S_Guild_Plunder_Sub_Msg.C2S_GUILD_PLUNDER_SUB_MSG_CITY_SUMMARY_INFO]);
}
