namespace Vela.Client;

/// <summary>Ranks in a guild: the lower, the higher.</summary>
public enum GuildPosition { MASTER, VICE_MASTER, ELDERS, ELITE, GUILDER }

/// <summary>What a position may do. See <see cref="GuildPositionConfigData"/>.</summary>
public enum GuildPriv
{
    GUILD_PRIV_SET_POSITION = 1, GUILD_PRIV_RATIFY, GUILD_PRIV_FIRE, GUILD_PRIV_ANNOUNCEMENT, GUILD_PRIV_RECRUIT, GUILD_PRIV_BUILDING_LEVEL_UP,
    GUILD_PRIV_CHANGE_DECLARATION, GUILD_PRIV_START_IMPEACH, GUILD_PRIV_EDIT_POSITION, GUILD_PRIV_SET_GUILD_BOSS, GUILD_PRIV_DEL_REPERTORY_ITEM,
    GUILD_PRIV_CHANGE_NAME,
}

public enum GuildBuildingType
{
    BUILD_BUILDING_TYPE_MAIN_HOUSE = 1, BUILD_BUILDING_TYPE_OFFICE, BUILD_BUILDING_TYPE_BANK, BUILD_BUILDING_TYPE_COLLEGE, BUILD_BUILDING_TYPE_MAX,
}

/// <summary>What a guild has a number of: funds, stability, prosperity, points for actions, health.</summary>
public enum GuildNumType { GUILD_NUM_CAPITAL = 1, GUILD_NUM_ANDINGDU, GUILD_NUM_FANRONGDU, GUILD_NUM_XINGDONGLI, GUILD_NUM_JIANKANDU, None }

public enum GuildRareTreasureType { GUILD_RARE_TREASURE_WELKIN = 1, GUILD_RARE_TREASURE_STOPPING_WAR, None }

/// <summary>What a line of the guild's log is about.</summary>
public enum GuildLogType { ALL = -1, GLT_POSITION_CHANGE, GLT_GUILD_ACTIVITIY, GLT_GUILD_NEWS, GLT_MEMBER_NEWS, None }

/// <summary>What members can do together. Below 20 it has its hours, from there on it is welfare.</summary>
public enum GuildActivityMode
{
    NULL = -1, Task, Barbecue, Quiz, BattleApply, BattleAuction, PlunderBattle, Raid, Boss, Plunder = 10, Occupy = 11,
    Sign = 20, RedPackage, Salary, Shop, Skill, Ware, OTHER,
}

/// <summary>How an activity stands by its plan for the week. Not to be taken for <see cref="GuildActivitysState"/>.</summary>
public enum GuildActivityState { NonMeet, NonOpen, Open, End, UnKnow, Prepare }

/// <summary>How an activity in the guild's hall stands, as the server tells it.</summary>
public enum GuildActivitysState { NonMeet, NonOpen, Open, End, KillEnd, DancesWillBegin, DancesNoOpen, DancesWillOpen, DancesOpen, DancesEnd, UnKnow }

/// <summary>Why a building was raised, or why not. Its names are keys of texts.</summary>
public enum GuildBuildingErr
{
    BUILD_LVUP_RET_ERROR = -1, BUILD_LVUP_RET_SUCCESS, BUILD_LVUP_RET_NO_ENOUGH_GUILD_CAPITAL, BUILD_LVUP_RET_NO_ENOUGH_GUILD_BUILD_MAIN_HOUSE_LEVEL,
}

public enum GuildBoss { GUILD_BOSS_CLOSE = -1, GUILD_BOSS_START_SET, GUILD_BOSS_READY, GUILD_BOSS_START, GUILD_BOSS_WILL_END, GUILD_BOSS_NONE }

public enum BossState { GUILD_BOSS_NOT_BORN, GUILD_BOSS_BORN, GUILD_BOSS_BE_KILLED, GUILD_BOSS_NONE }
