/*
 * Sends what a player does in the guild's hall: entering and leaving, the meal, the dancer's award
 * and the guild's boss. Hall, meal and boss each have their own header and their own enum of
 * sub-message numbers, which have to be paired rightly. The two ways in differ just in the place
 * that EnterStation is given. The boss to set is sent as a string, unlike the other arguments
 * here, which are ints.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client;

public static partial class MessageHandler // the guild's hall, and what goes on there
{
    public static bool OnLogicEnterGuildStation() => EnterStation(EnterStationType.GUILD_STATION_ENTRY_BORN);
    /// <summary>To the fire at once.</summary>
    public static bool OnLogicEnterGuildDineStation() => EnterStation(EnterStationType.GUILD_STATION_ENTRY_DINE);
    public static bool OnLogicLeaveGuildStation() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, [(int)CS_GUILD_STATION.CS_GUILD_STATION_LEAVE]);

    /// <summary>
    /// Entering takes a second number for the place to arrive at; leaving sends its sub-message
    /// number alone.
    /// </summary>
    static bool EnterStation(EnterStationType where) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, [(int)CS_GUILD_STATION.CS_GUILD_STATION_ENTRY, (int)where]);

    public static bool OnLogicGuildDineChick() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_DINE, [(int)CS_GUILD_DINE.CS_GUILD_DINE_CHICK]);
    public static bool OnLogicRequestGuildAwardDancer(int type) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_DINE, [(int)CS_GUILD_DINE.CS_GUILD_AWARD_DANCING_GIRL, type]);

    /// <param name="boss">A row of <see cref="GuildBossData"/>.</param>
    public static bool OnLogicGuildBossSet(int boss) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_BOSS, [(int)C2SGuildBoss.GB_C2S_SET_BOSS, boss.ToString()]);
    /// <summary>Asks how the fight for the guild's boss stands.</summary>
    public static bool OnLogicGuildInfo() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_BOSS, [(int)C2SGuildBoss.GB_C2S_BOSS_INFO]);
}
