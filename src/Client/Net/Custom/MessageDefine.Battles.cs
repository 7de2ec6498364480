/*
 * Defines the numbers and data shapes that the battle features share: sub-messages, states and
 * kinds of battles, lookups on them, and classes that hold what is known of flags, rankings,
 * auctions and results. Enums marked C2S and S2C number the two directions separately, so a number
 * means something only together with its enum. Both sides must agree on these numbers, so a new
 * member needs a free one and the present ones must not shift. GetFlagColor and GetFlagColorEffect
 * turn a BattleColorLevel into the look of a flag, and AsuraBatleFlagInfo works out whether the
 * player may take it.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    /// <summary>
    /// Runs from 1 to 14, so an unset 0 names no message. Many names return in S2C_WASTE_SUB_MSG
    /// under other numbers, so the two can't share a handler that goes by number.
    /// </summary>
    public enum S2C_GENIE_BATTLE_SUB_MSG
    {
        S2C_GENIE_BATTLE_SUB_MSG_PLAYER_POS = 1,
        S2C_GENIE_BATTLE_SUB_MSG_SHOW_SCALE_BAR = 2,
        S2C_GENIE_BATTLE_SUB_MSG_SHOW_COUNT_DOWN_TIME = 3,
        S2C_GENIE_BATTLE_SUB_MSG_SHOW_MEMBER_RANK = 4,
        S2C_GENIE_BATTLE_SUB_MSG_PLAYER_DATA = 5,
        /// <summary>
        /// This and HIDE_DOOR have no counterpart in S2C_WASTE_SUB_MSG, which turns the offset
        /// around: PLAYER_DATA is 5 here and 6 there, but COMM_KILL is 8 here and 7 there.
        /// </summary>
        S2C_GENIE_BATTLE_SUB_MSG_SHOW_GENIE_BTN = 6,
        S2C_GENIE_BATTLE_SUB_MSG_HIDE_DOOR = 7,
        S2C_GENIE_BATTLE_SUB_MSG_COMM_KILL = 8,
        S2C_GENIE_BATTLE_SUB_MSG_FLAGE_BE_HOLD = 9,
        S2C_GENIE_BATTLE_SUB_MSG_SHOW_MAP_EFFECT = 10,
        S2C_GENIE_BATTLE_SUB_MSG_FIRST_KILLER_NAME = 11,
        S2C_GENIE_BATTLE_SUB_MSG_UPPER_LEVEL_KILLER = 12,
        /// <summary>
        /// The member of this name in C2S_GENIE_BATTLE_SUB_MSG is 5, so this number can't be used
        /// to send the confirmation.
        /// </summary>
        S2C_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY = 13,
        S2C_GENIE_BATTLE_SUB_MSG_REWARD_INFO = 14,
    }

    public enum S2C_BATTLE_APPLY_SUB_MSG { S2C_BATTLE_APPLY_SUB_MSG_SHOW_CUTDOWN_TIME = 1 }
    /// <summary>
    /// BEGIN is 0, so a value that was never set reads as a real request, whereas 0 names nothing
    /// in the S2C enum above.
    /// </summary>
    public enum C2S_BATTLE_APPLY_SUB_MSG { C2S_BATTLE_APPLY_SUB_MSG_BEGIN = 0, C2S_BATTLE_APPLY_SUB_MSG_CANCEL = 1 }

    /// <summary>
    /// Has the same five requests under the same numbers as C2S_WASTE_SUB_MSG, although the S2C
    /// enums of the two battles differ. The number alone therefore doesn't tell which battle is
    /// meant.
    /// </summary>
    public enum C2S_GENIE_BATTLE_SUB_MSG
    {
        C2S_GENIE_BATTLE_SUB_MSG_ACTIVE_FLAGE = 1,
        C2S_GENIE_BATTLE_SUB_MSG_REQUEST_LEAVE = 2,
        C2S_GENIE_BATTLE_SUB_MSG_SHOW_MEMBER_RANK = 3,
        C2S_GENIE_BATTLE_SUB_MSG_SHOW_MAP_EFFECT = 4,
        C2S_GENIE_BATTLE_SUB_MSG_CONFIRM_ENTRY = 5,
    }

    /// <summary>
    /// AsuraBatleFlagInfo.bCarryFlag is true in FLAGE_STATE_CANACT at most; in NONE and ACTIVED the
    /// flag can't be taken, whatever the camp.
    /// </summary>
    public enum GenieFlageNpcState { FLAGE_STATE_NONE = 0, FLAGE_STATE_CANACT = 1, FLAGE_STATE_ACTIVED = 2 }
    public enum GenieShowMapEffectType { GENIE_MAP_EFFECT_TYPE_DENGER = 1, GENIE_MAP_EFFECT_TYPE_SAFE = 2 }
    /// <summary>
    /// GetFlagColor and GetFlagColorEffect have a case for each of 1 to 4. None falls to their
    /// default, and so would a level added here without a case there.
    /// </summary>
    public enum BattleColorLevel { None = 0, FirstOwn = 1, SecOwn = 2, FirstEnemy = 3, SecEnemy = 4 }
    /// <summary>
    /// Can't be cast to CrossBattleTypes: Chaos is 4 in both, but 1 is Asura here and PVP there.
    /// </summary>
    public enum MatchBattleType { None = 0, Asura = 1, Cross = 2, CrossAsura = 3, Chaos = 4 }
    /// <summary>
    /// NONE is -1 because 0 is a real type, so a field left at its default means PLUNDER. TOTAL
    /// equals the count of the real types and has to grow with them.
    /// </summary>
    public enum BattleTypes { BATTLE_TYPE_NONE = -1, BATTLE_TYPE_PLUNDER = 0, BATTLE_TYPE_GENIE = 1, BATTLE_TYPE_TOTAL = 2 }

    /// <summary>
    /// The real types are 1 to 4; MAX stands one above the last and must move when one is added.
    /// GetBeTopSceneId gives a scene for PVP and 0 for the others.
    /// </summary>
    public enum CrossBattleTypes
    {
        CROSS_BATTLE_TYPE_NONE = 0,
        CROSS_BATTLE_TYPE_PVP = 1,
        CROSS_BATTLE_BEAST_SOUL = 2,
        CROSS_BATTLE_TYPE_WASTE = 3,
        CROSS_BATTLE_TYPE_CHAOS = 4,
        CROSS_BATTLE_TYPE_MAX = 5,
    }

    /// <summary>
    /// From INIT to END the numbers rise with the course of a battle. A new GuildBatleFight starts
    /// at NONE until its state is set.
    /// </summary>
    public enum BattleState
    {
        BATTLE_STATE_NONE = 0,
        BATTLE_STATE_INIT = 1,
        BATTLE_STATE_PREPARE = 2,
        BATTLE_STATE_START = 3,
        BATTLE_STATE_COUNTDOWN = 4,
        BATTLE_STATE_END = 5,
    }

    public enum BaseBattleResult { None = 0, Success = 1, Fail = 2 }
    /// <summary>
    /// bCarryFlag casts these to int and compares them with the role's Camp, so Attack and Defend
    /// must keep the numbers that Camp uses.
    /// </summary>
    public enum EnumCamp { None = 0, Attack = 1, Defend = 2 }

    /// <summary>
    /// Requests and messages about the same matter needn't share a number: REQUEST_RANK is 7 here,
    /// while in S2C_Sub_Match_Msg SCORE_RANK is 8 and 7 is BOSS_POS.
    /// </summary>
    public enum C2S_Sub_Match_Msg
    {
        C2S_SUB_MSG_REQUEST_APPLY = 1,
        C2S_SUB_MSG_CANCE_APPLY = 2,
        C2S_SUB_MSG_AGREE_APPLY = 3,
        C2S_SUB_MSG_CHECK_TEAMMATE_STATUS = 4,
        C2S_SUB_MSG_REQUEST_LEAVE_ROOM = 5,
        C2S_SUB_MSG_REQUEST_HELP = 6,
        C2S_SUB_MSG_REQUEST_RANK = 7,
    }

    public enum S2C_Sub_Match_Msg
    {
        S2C_SUB_MSG_APPLY_SUCCESS = 1,
        S2C_SUB_MSG_APPLY_CANCE = 2,
        S2C_SUB_MSG_APPLY_REQUEST_MEMBER_READY = 3,
        S2C_SUB_MSG_APPLY_RESPONSE_MEMBER_STATUS = 4,
        S2C_SUB_MSG_APPLY_TEAMMATE_STATUS = 5,
        S2C_SUB_MSG_CAMP_MATE_HELP = 6,
        S2C_SUB_MSG_BOSS_POS = 7,
        S2C_SUB_MSG_SCORE_RANK = 8,
    }

    /// <summary>
    /// Holds more than an answer: beside NO and YES there are events and obstacles such as
    /// TEAMMATE_LEAVE and OFFLINE. Agreement is the value 1, and a test for "not NO" would let the
    /// others through.
    /// </summary>
    public enum MemberAgreeStatus
    {
        MEMBER_AGREE_STATUS_NO = 0,
        MEMBER_AGREE_STATUS_YES = 1,
        MEMBER_AGREE_STATUS_UNACTIVITY = 2,
        MEMBER_AGREE_STATUS_ISDOING = 3,
        MEMBER_AGREE_STATUS_NO_PARTICIPATE_NUM = 4,
        MEMBER_AGREE_STATUS_OTHER_ACTION = 5,
        MEMBER_AGREE_STATUS_TEAMMATE_ADD = 6,
        MEMBER_AGREE_STATUS_TEAMMATE_LEAVE = 7,
        MEMBER_AGREE_STATUS_IN_ROOM = 8,
        MEMBER_AGREE_STATUS_OFFLINE = 9,
    }

    /// <summary>
    /// The other way round than MemberAgreeStatus: YES is 0 and NO is 1 here, so a cast between the
    /// two would reverse the answer.
    /// </summary>
    public enum TeammateStatusResult { TEAMMATE_STATUS_RESULT_YES = 0, TEAMMATE_STATUS_RESULT_NO = 1 }
    /// <summary>
    /// Has no member for 0, so a value left at its default names neither kind.
    /// </summary>
    public enum DesperateApplyType { CHAOS_APPLY_TYPE_ONE = 1, CHAOS_APPLY_TYPE_TEAM = 2 }
    public enum ChaosBattleHelpType { CHAOS_HELP_RESCUE = 0, CHAOS_HELP_DANGEROUS = 1, CHAOS_HELP_BOSSREFRESH = 2 }

    /// <summary>
    /// Begins at 0 with a real message, CANCEL_APPLY. From PLAYER_POS to PLAYER_DATA the numbers
    /// are one above those of S2C_GENIE_BATTLE_SUB_MSG, from COMM_KILL to UPPER_LEVEL_KILLER one
    /// below.
    /// </summary>
    public enum S2C_WASTE_SUB_MSG
    {
        S2C_WASTE_SUB_MSG_CANCEL_APPLY = 0,
        S2C_WASTE_SUB_MSG_CONFIRM_ENTRY = 1,
        S2C_WASTE_SUB_MSG_PLAYER_POS = 2,
        S2C_WASTE_SUB_MSG_SHOW_SCALER_BAR = 3,
        S2C_WASTE_SUB_MSG_SHOW_COUNT_DOWN_TIME = 4,
        S2C_WASTE_SUB_MSG_SHOW_MEMBER_RANK = 5,
        S2C_WASTE_SUB_MSG_PLAYER_DATA = 6,
        S2C_WASTE_SUB_MSG_COMM_KILL = 7,
        S2C_WASTE_SUB_MSG_FLAGE_BE_HOLD = 8,
        S2C_WASTE_SUB_MSG_SHOW_MAP_EFFECT = 9,
        S2C_WASTE_SUB_MSG_FIRST_KILLER_NAME = 10,
        S2C_WASTE_SUB_MSG_UPPER_LEVEL_KILLER = 11,
        S2C_WASTE_SUB_MSG_REWARD_INFO = 12,
    }

    /// <summary>
    /// CONFIRM_ENTRY is 5 here but 1 in S2C_WASTE_SUB_MSG, so the number that came in can't be sent
    /// back as it is.
    /// </summary>
    public enum C2S_WASTE_SUB_MSG
    {
        C2S_WASTE_SUB_MSG_ACTIVE_FLAGE = 1,
        C2S_WASTE_SUB_MSG_REQUEST_LEAVE = 2,
        C2S_WASTE_SUB_MSG_SHOW_MEMBER_RANK = 3,
        C2S_WASTE_SUB_MSG_SHOW_MAP_EFFECT = 4,
        C2S_WASTE_SUB_MSG_CONFIRM_ENTRY = 5,
    }

    /// <summary>
    /// The real types are 1 and 2, between NONE and MAX. GENIE is 1 in BattleTypes as well, but 2
    /// is WASTE here and TOTAL there.
    /// </summary>
    public enum BattleApplyType
    {
        BATTLE_APPLY_TYPE_NONE = 0,
        BATTLE_APPLY_TYPE_GENIE = 1,
        BATTLE_APPLY_TYPE_WASTE = 2,
        BATTLE_APPLY_TYPE_MAX = 3,
    }

    public enum BattleConfirmType { BATTLE_CONFIM_CANCLE = 0, BATTLE_CONFIM_CONFIRM = 1 }
    /// <summary>
    /// AUCTION is 0 and CLOSE is -1, so a value never set reads as a running auction, and a test
    /// for "above 0" would miss that stage.
    /// </summary>
    public enum GuildPlunderState { GUILD_PLUNDER_STATE_CLOSE = -1, GUILD_PLUNDER_STATE_AUCTION = 0, GUILD_PLUNDER_STATE_GUESS = 1 }
    public enum GuessingFunc { None = 0, GuildBattle = 1 }

    /// <summary>
    /// Messages don't carry the number of their request: CUR_GUILD_CAPITAL is 8 here and its
    /// request 7, CITY_AUCTION_INFO is 7 and its request 5.
    /// </summary>
    public enum S2C_Guild_Plunder_Sub_Msg
    {
        S2C_GUILD_PLUNDER_SUB_MSG_NONE = 0,
        S2C_GUILD_PLUNDER_SUB_MSG_CITY_SUMMARY_INFO = 1,
        S2C_GUILD_PLUNDER_SUB_MSG_CITY_DETAIL_INFO = 2,
        S2C_GUILD_PLUNDER_SUB_MSG_STATE = 3,
        S2C_GUILD_PLUNDER_SUB_MSG_CITY_INFO = 4,
        S2C_GUILD_PLUNDER_SUB_MSG_WAR_INFO = 5,
        S2C_GUILD_PLUNDER_SUB_MSG_MY_GUILD_AUCTION_PRICE = 6,
        S2C_GUILD_PLUNDER_SUB_MSG_CITY_AUCTION_INFO = 7,
        S2C_GUILD_PLUNDER_SUB_MSG_CUR_GUILD_CAPITAL = 8,
    }

    /// <summary>
    /// The two have their requests in different enums: GUESS_INFO in C2S_Guild_Plunder_Sub_Msg as
    /// 8, the stake in C2SGuessMsg as 1.
    /// </summary>
    public enum S2CGuessMsg { S2C_GUESS_INFO = 1, S2C_GUESS_STAKE_REPLY = 2 }

    public enum C2S_Guild_Plunder_Sub_Msg
    {
        C2S_GUILD_PLUNDER_SUB_MSG_NONE = 0,
        C2S_GUILD_PLUNDER_SUB_MSG_CITY_SUMMARY_INFO = 1,
        C2S_GUILD_PLUNDER_SUB_MSG_CITY_DETAIL_INFO = 2,
        C2S_GUILD_PLUNDER_SUB_MSG_RECEIVE_INCOME = 3,
        C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CITY_INFO = 4,
        C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CITY_AUCTION_INFO = 5,
        C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_AUCTION = 6,
        C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CUR_GUILD_CAPITAL = 7,
        C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_GUESS_INFO = 8,
    }

    public enum C2SGuessMsg { C2S_GUESS_STAKE_REQUEST = 1 }

    /// <summary>
    /// The real messages are 1 to 10; TOTAL stands one above the last and has to move up with each
    /// new one.
    /// </summary>
    public enum S2C_Plunder_Logic_Sub_Msg
    {
        S2C_PLUNDER_LOGIC_SUB_MSG_NONE = 0,
        S2C_PLUNDER_LOGIC_SUB_MSG_STATE = 1,
        S2C_PLUNDER_LOGIC_SUB_MSG_CUT_SHORT = 2,
        S2C_PLUNDER_LOGIC_SUB_MSG_MAP_CAMP_DATA = 3,
        S2C_PLUNDER_LOGIC_SUB_MSG_MAP_PERSONAL_DATA = 4,
        S2C_PLUNDER_LOGIC_SUB_MSG_DETAIL = 5,
        S2C_PLUNDER_LOGIC_SUB_MSG_LOCATION_TEAM = 6,
        S2C_PLUNDER_LOGIC_SUB_MSG_LOCATION_FLAG = 7,
        S2C_PLUNDER_LOGIC_SUB_MSG_STAT_RESULT = 8,
        S2C_PLUNDER_LOGIC_SUB_MSG_STAT_RANKING = 9,
        S2C_PLUNDER_LOGIC_SUB_MSG_ENEMY_LOCATION = 10,
        S2C_PLUNDER_LOGIC_SUB_MSG_TOTAL = 11,
    }

    /// <summary>
    /// The real requests are 1 to 4, below TOTAL. REQUEST_DETAIL is 4 here, while DETAIL is 5 in
    /// S2C_Plunder_Logic_Sub_Msg.
    /// </summary>
    public enum C2S_Plunder_Logic_Sub_Msg
    {
        C2S_PLUNDER_LOGIC_SUB_MSG_NONE = 0,
        C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_CARRY_FLAG = 1,
        C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_PLANT_FLAG = 2,
        C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_LEAVE = 3,
        C2S_PLUNDER_LOGIC_SUB_MSG_REQUEST_DETAIL = 4,
        C2S_PLUNDER_LOGIC_SUB_MSG_TOTAL = 5,
    }

    /// <summary>
    /// JOIN is the one real request; NONE and TOTAL enclose it at 0 and 2.
    /// </summary>
    public enum C2S_Plunder_Sub_Msg { C2S_PLUNDER_SUB_MSG_NONE = 0, C2S_PLUNDER_SUB_MSG_JOIN = 1, C2S_PLUNDER_SUB_MSG_TOTAL = 2 }

    /// <summary>
    /// The own information and the candidates have 1 and 2 in both directions, but that is no rule:
    /// REQUEST_FIGHT_RESULT is 6 here and REV_FIGHT_RESULT_DATA 7 in ArenaS2CMsg.
    /// </summary>
    public enum ArenaC2SMsg
    {
        ARENA_C2S_QUERY_SELF_INFO = 1,
        ARENA_C2S_GET_CANDIDATE = 2,
        ARENA_C2S_CHALLENGE_SOMEONE = 3,
        ARENA_C2S_GIVE_UP = 4,
        ARENA_C2S_CHALLENGE_CLEAR_CD = 5,
        ARENA_C2S_REQUEST_FIGHT_RESULT = 6,
        ARENA_C2S_REQUEST_SCORE_REWARD = 7,
        ARENA_C2S_GET_SCORE_REWARD = 8,
        ARENA_C2S_LEAVE_AREAN = 9,
        ARENA_C2S_REQUEST_BUY_CHANCE = 10,
        ARENA_C2S_REQUEST_BUY_INFO = 11,
    }

    /// <summary>
    /// The two messages about score rewards stand two above their requests: 9 for 7 and 10 for 8.
    /// </summary>
    public enum ArenaS2CMsg
    {
        ARENA_S2C_REV_SELF_INFO = 1,
        ARENA_S2C_REV_CANDIDATE_INFO = 2,
        ARENA_S2C_COUNTDOWN_BEFORE_FIGHT = 3,
        ARENA_S2C_FIGHT = 4,
        ARENA_S2C_CHALLENGE_END = 5,
        ARENA_S2C_BUY_CHANCE_SUCCESS = 6,
        ARENA_S2C_REV_FIGHT_RESULT_DATA = 7,
        ARENA_S2C_FIGHT_RESULT_CHANGE_TIP = 8,
        ARENA_S2C_SCORE_REWARD = 9,
        ARENA_S2C_GET_SCORE_REWARD = 10,
        ARENA_S2C_VIP_BUY_CHANCE_INFO = 11,
    }

    /// <summary>
    /// Success is 0 here, unlike in BaseBattleResult, where 0 is None and Success is 1.
    /// </summary>
    public enum ArenaErrorType { Success = 0, NoChallengeNum = 1, InCD = 2 }
    public enum C2SCampaignBeTopBattleMsg { C2S_BETOP_BATTLE_SUB_MSG_APPLY = 0, C2S_BETOP_BATTLE_SUB_MSG_LEAVE = 1 }

    /// <summary>
    /// Counts from 0 like its C2S enum, so an unset value reads as RESULT here and as APPLY there.
    /// </summary>
    public enum S2CCampaignBeTopBattleMsg
    {
        S2C_BETOP_BATTLE_SUB_MSG_RESULT = 0,
        S2C_BETOP_BATTLE_SUB_MSG_SHOW_READY = 1,
        S2C_BETOP_BATTLE_SUB_MSG_SHOW_BATTLE_END_TIME = 2,
    }

    /// <summary>
    /// Applying is 1 and leaving 3 here, but 0 and 1 in C2SCampaignBeTopBattleMsg; sent to the
    /// wrong battle, a request to leave would read as one to apply.
    /// </summary>
    public enum C2S_PVP_SubMsg { C2S_PVP_SUBMSG_REQUEST_APPLY = 1, C2S_PVP_SUBMSG_CANCEL_APPLY = 2, C2S_PVP_SUBMSG_REQUEST_LEAVE = 3 }
    public enum S2C_PVP_SubMsg { S2C_PVP_SUBMSG_APPLY_COUNTDOWN = 1, S2C_PVP_SUBMSG_APPLY_CANCEL = 2 }

    /// <summary>
    /// Starts at 200, clear of the 1 and 2 in S2C_PVP_SubMsg, whose members have the same prefix,
    /// so the number is enough to tell the two enums apart.
    /// </summary>
    public enum ROOM_S2C_PVP_SUB_MSG
    {
        S2C_PVP_SUBMSG_SHOW_READY_TIME = 200,
        S2C_PVP_SUBMSG_SHOW_BATTLE_TIME = 201,
        S2C_PVP_SUBMSG_END_BATTLE_INFO = 202,
    }

    public enum CROSS_BATTLE_ENTER { S2C_CROSS_BATTLE_ENTER_ROOM = 1, S2C_CROSS_BATTLE_LEAVE_ROOM = 2 }
    /// <summary>
    /// Has no member for "not answered yet", whereas InformalPVPResult keeps 0 for NONE.
    /// </summary>
    public enum InformalPVPResponse { INFORMAL_PVP_RESPONSE_AGREE = 1, INFORMAL_PVP_RESPONSE_REFUSE = 2, INFORMAL_PVP_RESPONSE_OT = 3 }
    public enum InformalPVPResult { INFORMAL_PVP_RESULT_NONE = 0, INFORMAL_PVP_RESULT_WIN = 1, INFORMAL_PVP_RESULT_LOSE = 2 }

    /// <summary>
    /// REQUEST is 1 in both directions, but 2 is READY_TIME here and RESPONSE in
    /// C2S_InformalPVP_SubMsg.
    /// </summary>
    public enum S2C_InformalPVP_SubMsg
    {
        S2C_INFORMAL_PVP_SUBMSG_NONE = 0,
        S2C_INFORMAL_PVP_SUBMSG_REQUEST = 1,
        S2C_INFORMAL_PVP_SUBMSG_READY_TIME = 2,
        S2C_INFORMAL_PVP_SUBMSG_PVP_TIME = 3,
        S2C_INFORMAL_PVP_SUBMSG_PVP_RESULT = 4,
    }

    public enum C2S_InformalPVP_SubMsg
    {
        C2S_INFORMAL_PVP_SUBMSG_NONE = 0,
        C2S_INFORMAL_PVP_SUBMSG_REQUEST = 1,
        C2S_INFORMAL_PVP_SUBMSG_RESPONSE = 2,
        C2S_INFORMAL_PVP_SUBMSG_GIVEUP = 3,
    }

    /// <summary>
    /// 0 is a real request, ENTRY_SCENE. The confirmation is 2, while REQUEST_ENTRY in
    /// MultiArenaS2CMsg is 5.
    /// </summary>
    public enum MultiArenaC2SMsg
    {
        C2S_MULTI_ARENA_MSG_ENTRY_SCENE = 0,
        C2S_MULTI_ARENA_MSG_LEAVE = 1,
        C2S_MULTI_ARENA_MSG_CONFIRM_ENTRY = 2,
    }

    /// <summary>
    /// The range is 0 to 8 with a meaning for each number, so none is left to stand for "no
    /// message".
    /// </summary>
    public enum MultiArenaS2CMsg
    {
        S2C_MULTI_ARENA_MSG_BEFORE_ENTRY_TIME = 0,
        S2C_MULTI_ARENA_MSG_WAR_METER_INFO = 1,
        S2C_MULTI_ARENA_MSG_WAR_END_INFO = 2,
        S2C_MULTI_ARENA_MSG_NEXT_ROUND_TIME = 3,
        S2C_MULTI_ARENA_MSG_BATTLE_READY_TIME = 4,
        S2C_MULTI_ARENA_MSG_REQUEST_ENTRY = 5,
        S2C_MULTI_ARENA_MSG_PLAYER_QUIT_SCENE = 6,
        S2C_MULTI_ARENA_MSG_SHOW_HP_PERCENT = 7,
        S2C_MULTI_ARENA_MSG_WAIT_QUIT = 8,
    }

    public enum E_TownStepStatus { E_TownStep_Ready = 0, E_TownStep_Work = 1, E_TownStep_End = 2, E_TownStep_Close = 3 }

    /// <summary>
    /// Numbered in blocks by subject: towns from 1, plunder from 100, occupation from 200, nation
    /// from 300, petition from 400. A new request goes to the free end of its block, such as 106
    /// for plunder, and leaves the other blocks as they are.
    /// </summary>
    public enum C2S_Battle_Sub_Msg
    {
        MSG2_CS_GUILD_BATTLE_TOWN_SUMMARY = 1,
        MSG2_CS_GUILD_BATTLE_TOWN_LIST = 2,
        MSG2_CS_GUILD_BATTLE_TOWN_ACTIVITY = 3,
        MSG2_CS_GUILD_BATTLE_TOWN_ACTIVITY_TODAY = 4,
        MSG2_CS_GUILD_BATTLE_PLUNDER_AUCTION = 100,
        MSG2_CS_GUILD_BATTLE_PLUNDER_AUCTION_SUMMARY = 101,
        MSG2_CS_GUILD_BATTLE_PLUNDER_AUCTION_LIST = 102,
        MSG2_CS_GUILD_BATTLE_PLUNDER_WAR_SUMMARY = 103,
        MSG2_CS_GUILD_BATTLE_PLUNDER_WAR_LIST = 104,
        MSG2_CS_GUILD_BATTLE_PLUNDER_WAR_HISTORY_LIST = 105,
        MSG2_CS_GUILD_BATTLE_OCCUPY_AUCTION = 200,
        MSG2_CS_GUILD_BATTLE_OCCUPY_AUCTION_SUMMARY = 201,
        MSG2_CS_GUILD_BATTLE_OCCUPY_AUCTION_LIST = 202,
        /// <summary>
        /// Occupation has no WAR_SUMMARY, so from here on the blocks don't run in parallel:
        /// WAR_LIST is 203 here and 104 for plunder. Adding 100 to a plunder number works only up
        /// to 102.
        /// </summary>
        MSG2_CS_GUILD_BATTLE_OCCUPY_WAR_LIST = 203,
        MSG2_CS_GUILD_BATTLE_OCCUPY_WAR_HISTORY_LIST = 204,
        MSG2_CS_GUILD_NATION_POSITION_LIST = 300,
        MSG2_CS_GUILD_NATION_POSITION_APPOINT = 301,
        MSG2_CS_GUILD_NATION_MOTTO_SET = 302,
        MSG2_CS_GUILD_PETITION_AUCTION_REQ = 400,
        MSG2_CS_GUILD_PETITION_AUCTION_LIST = 401,
    }

    /// <summary>
    /// Repeats the numbers of C2S_Battle_Sub_Msg, so a message has the number of its request.
    /// TOWN_ACTIVITY_TODAY_CHANGE and TOWN_NOTE_EVENT have no request, so 5 and 6 should stay free
    /// in the other enum to keep the pairs.
    /// </summary>
    public enum S2C_Battle_Sub_Msg
    {
        MSG2_SC_GUILD_BATTLE_TOWN_SUMMARY = 1,
        MSG2_SC_GUILD_BATTLE_TOWN_LIST = 2,
        MSG2_SC_GUILD_BATTLE_TOWN_ACTIVITY = 3,
        MSG2_SC_GUILD_BATTLE_TOWN_ACTIVITY_TODAY = 4,
        MSG2_SC_GUILD_BATTLE_TOWN_ACTIVITY_TODAY_CHANGE = 5,
        MSG2_SC_GUILD_BATTLE_TOWN_NOTE_EVENT = 6,
        MSG2_SC_GUILD_BATTLE_PLUNDER_AUCTION = 100,
        MSG2_SC_GUILD_BATTLE_PLUNDER_AUCTION_SUMMARY = 101,
        MSG2_SC_GUILD_BATTLE_PLUNDER_AUCTION_LIST = 102,
        MSG2_SC_GUILD_BATTLE_PLUNDER_WAR_SUMMARY = 103,
        MSG2_SC_GUILD_BATTLE_PLUNDER_WAR_LIST = 104,
        MSG2_SC_GUILD_BATTLE_PLUNDER_WAR_HISTORY_LIST = 105,
        MSG2_SC_GUILD_BATTLE_OCCUPY_AUCTION = 200,
        MSG2_SC_GUILD_BATTLE_OCCUPY_AUCTION_SUMMARY = 201,
        MSG2_SC_GUILD_BATTLE_OCCUPY_AUCTION_LIST = 202,
        MSG2_SC_GUILD_BATTLE_OCCUPY_WAR_LIST = 203,
        MSG2_SC_GUILD_BATTLE_OCCUPY_WAR_HISTORY_LIST = 204,
        MSG2_SC_GUILD_NATION_POSITION_LIST = 300,
        MSG2_SC_GUILD_NATION_POSITION_APPOINT = 301,
        MSG2_SC_GUILD_NATION_MOTTO_SET = 302,
        MSG2_SC_GUILD_PETITION_AUCTION_REQ = 400,
        MSG2_SC_GUILD_PETITION_AUCTION_LIST = 401,
    }

    /// <summary>How the material of a battle's flag glows.</summary>
    public static Color GetFlagColor(BattleColorLevel level) => level switch
    {
        BattleColorLevel.FirstOwn => Color.FromBytes(103, 110, 255),
        BattleColorLevel.SecOwn => Color.FromBytes(0, 12, 255),
        BattleColorLevel.FirstEnemy => Color.FromBytes(208, 127, 127),
        BattleColorLevel.SecEnemy => Color.Red,
        _ => Color.White,
    };

    /// <summary>The effect that shows on a battle's flag.</summary>
    public static int GetFlagColorEffect(BattleColorLevel level) => level switch
    {
        BattleColorLevel.FirstOwn => 32419,
        BattleColorLevel.SecOwn => 32418,
        BattleColorLevel.FirstEnemy => 32416,
        BattleColorLevel.SecEnemy => 32417,
        _ => 32415,
    };

    /// <summary>The scene for which a battle between servers is counted; 0 for those without one.</summary>
    public static int GetBeTopSceneId(CrossBattleTypes type) => type == CrossBattleTypes.CROSS_BATTLE_TYPE_PVP ? 904 : 0;

    /// <summary>
    /// With the state at FLAGE_STATE_CANACT and curProcess at -30, bCarryFlag is true for a role
    /// whose Camp is 1, Attack; at 30 for one whose Camp is 2, Defend. At 0 the camp isn't looked
    /// at, so it is true even without a role, while at other values a missing role gives false.
    /// </summary>
    public sealed class AsuraBatleFlagInfo
    {
        public int flagID;
        public ObjectID objId;
        public EnumCamp camp;
        public GenieFlageNpcState state;
        /// <summary>Below 0 it leans to the attackers, above 0 to the defenders.</summary>
        public int curProcess;
        /// <summary>Where it went last: below 0 towards the attackers.</summary>
        public int way;

        /// <summary>Whether the player may take the flag.</summary>
        public bool bCarryFlag => state == GenieFlageNpcState.FLAGE_STATE_CANACT
            && (curProcess == 0 || ObjectManager.mRole?.Camp == (int)(curProcess < 0 ? EnumCamp.Attack : EnumCamp.Defend));
    }

    /// <summary>
    /// A row of BaseBattleInfo.rankList. The rank is stored with it, so sorting the list anew
    /// doesn't change it.
    /// </summary>
    public sealed class BattleRankInfo
    {
        public int rank;
        public string name = "";
        public int job, sex, lv, killNum, dieNum, helpNum, point, serverId;
    }

    public sealed class CampBattleMapInfo
    {
        public int FlagIndex;
        public CampType OwnCampType;
        public int Hp, curHp, totalHp, Nation, type;
        public string buildingId = "";
        public int money;
        public string treId = "";
        public int treNum;
    }

    /// <summary>
    /// Each instance starts with a list of its own, so rows can be added at once; camp and result
    /// stay None until they are set.
    /// </summary>
    public sealed class BaseBattleInfo
    {
        public string guildName = "";
        public int point;
        public EnumCamp camp;
        public BaseBattleResult result;
        public List<BattleRankInfo> rankList = [];
    }

    public sealed class BaseBattleMapUnitInfo
    {
        public string name = "";
        public EnumCamp camp;
        public int job, sex, level;
        public Vector3 pos;
        public bool bInCarry;
    }

    /// <summary>
    /// Both fields are null in a new instance, so a reader has to expect a pass without its
    /// template or without its object in the scene.
    /// </summary>
    public sealed class BattlePassInfo
    {
        public CampBattlePassTpl? tpl;
        public SceneObject? obj;
    }

    /// <summary>
    /// Puts the two leading bids side by side with the owner. GuildBattleAuctionInfo instead
    /// describes one guild with its rank and price, and GuildBattleAuctionPrice has nothing but an
    /// id and a price.
    /// </summary>
    public sealed class GuildBattleAuction
    {
        public int id;
        public string ownGuild = "", firstName = "", secondName = "";
        public int firstPrice, secondPrice;
    }

    public sealed class GuildBattleAuctionInfo
    {
        public int rank;
        public string guildName = "";
        public int flag, guildLv;
        public string masterName = "";
        public int price;
    }

    public sealed class GuildBatleFight
    {
        public int id;
        public BattleState battleState;
        public int sceneId;
    }

    public sealed class GuildBattleAuctionPrice
    {
        public int id, price;
    }

    /// <summary>
    /// fight is a long, unlike the other numbers here, so it must not pass through an int on its
    /// way in or out.
    /// </summary>
    public sealed class BeTopResult
    {
        public string name = "";
        public int job, sex, level;
        public long fight;
        public int point;
        public string headIcon = "";
    }

    public sealed class CampBattleApplyer
    {
        public int rank;
        public string name = "";
        public int count;
        /// <summary>
        /// Written directly, this field keeps an empty name as it is; the replacement text comes
        /// from the setter of GuildName.
        /// </summary>
        public string guildName = "";

        /// <summary>
        /// A null or empty name is replaced when it is set, not when it is read, so the text stays
        /// what Local gave at that moment. Until the setter has run, the getter returns an empty
        /// text.
        /// </summary>
        public string GuildName
        {
            get => guildName;
            set => guildName = string.IsNullOrEmpty(value) ? Local("CampBattle_None") : value;
        }
    }
}
