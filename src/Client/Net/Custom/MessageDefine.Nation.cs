/*
 * Covers the nation features: camps and camp gifts, official posts and their elections, jail,
 * kidnapping and king worship. Most of it is enums for states, results and sub-messages, with two
 * small mutable classes that carry camp choice and worship chat data. The enums do not share one
 * convention for zero: it can mean none, failure, success or a real case, so check the enum before
 * relying on a default or a non-zero test.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum CampRela { NONE = 0, NATION_BATTLE_FRIEND = 1, NATION_BATTLE_ENEMY = 2 }

    /// <summary>
    /// A new variable of this type holds 0, which is idl and not init; code that needs the init
    /// state must assign -1 itself. Negative values also rule out using the state directly as an
    /// array index.
    /// </summary>
    public enum ENationOfficialState
    {
        NATION_OFFICIAL_init = -1,
        NATION_OFFICIAL_idl = 0,
        NATION_OFFICIAL_nominate = 1,
        NATION_OFFICIAL_apply = 2,
        NATION_OFFICIAL_vote = 3,
        NATION_OFFICIAL_end_vote = 4,
    }

    /// <summary>
    /// The posts are 1 to 5, strictly between None and Max. A loop over them starts at 1 and stops
    /// before Max, which is 6.
    /// </summary>
    public enum ENationOfficialType
    {
        NATION_OFFICIAL_None = 0,
        NATION_OFFICIAL_ZhFW = 1,
        NATION_OFFICIAL_ZhFSh = 2,
        NATION_OFFICIAL_JSh = 3,
        NATION_OFFICIAL_TZh = 4,
        NATION_OFFICIAL_ZhHSh = 5,
        NATION_OFFICIAL_Max = 6,
    }

    /// <summary>
    /// Values are neither ordered nor contiguous, and success is 16. Compare with SUCCEED by name:
    /// a non-zero test would also accept APPLY_OFFICIAL_CANT, which is 6, and a greater-than test
    /// would accept HAS_OFFICIAL, which is 26.
    /// </summary>
    public enum EResultType
    {
        FAIL = 0,
        SUCCEED = 16,
        NATION_OFFICIAL_HAS = 2,
        HAS_OFFICIAL = 26,
        OFFICIAL_REC_FULL = 27,
        REPEAT_OFFICIAL = 28,
        APPLY_OFFICIAL_FAIL = 17,
        APPLY_OFFICIAL_CANT = 6,
    }

    public enum ENationOfficialOTPType { NATION_OFFICIAL_OTP_king = 0, NATION_OFFICIAL_OTP_official = 1, NATION_OFFICIAL_OTP_max = 2 }

    public enum ENationOfficialOTPLogType
    {
        NATION_OFFICIAL_OTP_LOG_king_change = 0,
        NATION_OFFICIAL_OTP_LOG_official_set = 1,
        NATION_OFFICIAL_OTP_LOG_king_grant = 2,
        NATION_OFFICIAL_OTP_LOG_country_fate = 3,
        NATION_OFFICIAL_OTP_LOG_max = 4,
    }

    /// <summary>
    /// Success is 0 here, the reverse of EResultType, where 0 is FAIL; the two results can't go
    /// through one shared check.
    /// </summary>
    public enum EmOfficialActivityOpenResult
    {
        EM_OFFICIAL_ACTIVITY_RESULT_SUCCEED = 0,
        EM_OFFICIAL_ACTIVITY_RESULT_OPENED = 1,
        EM_OFFICIAL_ACTIVITY_RESULT_GRANT = 2,
        EM_OFFICIAL_ACTIVITY_RESULT_GOLD = 3,
        EM_OFFICIAL_ACTIVITY_RESULT_MAX_TIMES = 4,
        EM_OFFICIAL_ACTIVITY_RESULT_NOT_TIME = 5,
    }

    /// <summary>
    /// YES is 0, so a default value means show, and casting a 0 or 1 flag straight to this enum
    /// inverts it.
    /// </summary>
    public enum ShowGiftIcon { SHOW_GIFT_ICON_YES = 0, SHOW_GIFT_ICON_NO = 1 }
    public enum CampGiftCategory { CAMP_GIFT_CATEGORY_GIVE = 0, CAMP_GIFT_CATEGORY_ACCEPT = 1 }
    public enum CampGiftAcceptStates { CAMP_GIFT_STATE_UNACCEPT = 0, CAMP_GIFT_STATE_ACCEPTED = 1 }

    /// <summary>
    /// Numbered apart from CSNationOfficialModuleMsg even where names match: GET_AUTHORITY is 15
    /// here and 20 there, and OPEN_ACTIVITY is 16 here and 21 there.
    /// </summary>
    public enum SCNationOfficialMsg
    {
        SC_NATION_OFFICIAL_MODULE_nominate_info = 0,
        SC_NATION_OFFICIAL_MODULE_apply_info = 1,
        SC_NATION_OFFICIAL_MODULE_apply_result = 2,
        SC_NATION_OFFICIAL_MODULE_appoint_info = 3,
        SC_NATION_OFFICIAL_MODULE_state_info = 4,
        SC_NATION_OFFICIAL_MODULE_grant_info = 5,
        SC_NATION_OFFICIAL_MODULE_self_apply_state = 6,
        SC_NATION_OFFICIAL_MODULE_vote_result = 7,
        SC_NATION_OFFICIAL_MODULE_use_skill_cast = 8,
        SC_NATION_OFFICIAL_MODULE_country_fate_info = 9,
        SC_NATION_OFFICIAL_MODULE_country_fate_start_cast = 10,
        SC_NATION_OFFICIAL_MODULE_official_notice = 11,
        SC_NATION_OFFICIAL_MODULE_official_opt_log = 12,
        SC_NATION_OFFICIAL_MODULE_jinjian_info = 13,
        SC_NATION_OFFICIAL_MODULE_jinjian_info_icon = 14,
        SC_NATION_OFFICIAL_MODULE_GET_AUTHORITY = 15,
        SC_NATION_OFFICIAL_MODULE_OPEN_ACTIVITY = 16,
        SC_NATION_OFFICIAL_MODULE_New_ACTIVITY = 17,
        SC_NATION_OFFICIAL_MODULE_CURRENT_ACTIVITY = 18,
        SC_NATION_OFFICIAL_MODULE_LIST_ACTIVITY = 19,
        SC_NATION_OFFICIAL_MODULE_APPOINT_CD = 20,
    }

    public enum S2C_Nation_SubMsg
    {
        S2C_NATION_SUBMSG_NONE = 0,
        S2C_NATION_SUBMSG_CAMP_VALUE = 1,
        S2C_NATION_SUBMSG_CAMP_SELECT = 2,
        S2C_NATION_SUBMSG_CAMP_GIFT_DATA = 3,
        S2C_NATION_SUBMSG_CAMP_GIFT_GAVE = 4,
        S2C_NATION_SUBMSG_CAMP_GIFT_THANKS = 5,
    }

    /// <summary>
    /// Values run from 0 to 23 and then jump to 100 for HELP_FLAG, so a table sized by the number
    /// of members would be too short to index by value.
    /// </summary>
    public enum CSNationOfficialModuleMsg
    {
        CS_NATION_OFFICIAL_MODULE_lookup_nominate = 0,
        CS_NATION_OFFICIAL_MODULE_lookup_apply = 1,
        CS_NATION_OFFICIAL_MODULE_apply = 2,
        CS_NATION_OFFICIAL_MODULE_vote = 3,
        CS_NATION_OFFICIAL_MODULE_lookup_appoint = 4,
        CS_NATION_OFFICIAL_MODULE_appoint = 5,
        CS_NATION_OFFICIAL_MODULE_king_grant = 6,
        CS_NATION_OFFICIAL_MODULE_lookup_state = 7,
        CS_NATION_OFFICIAL_MODULE_remove_appoint = 8,
        CS_NATION_OFFICIAL_MODULE_lookup_grant_state = 9,
        CS_NATION_OFFICIAL_MODULE_lookup_self_apply_state = 10,
        CS_NATION_OFFICIAL_MODULE_start_country_fate = 11,
        CS_NATION_OFFICIAL_MODULE_lookup_country_fate_state = 12,
        CS_NATION_OFFICIAL_MODULE_lookup_official_notice = 13,
        CS_NATION_OFFICIAL_MODULE_edit_official_notice = 14,
        CS_NATION_OFFICIAL_MODULE_lookup_official_opt_log = 15,
        CS_NATION_OFFICIAL_MODULE_lookup_jinjian_info = 16,
        CS_NATION_OFFICIAL_MODULE_lookup_jinjian_info_icon = 17,
        CS_NATION_OFFICIAL_MODULE_jinjian_pass = 18,
        CS_NATION_OFFICIAL_MODULE_SET_AUTHORITY = 19,
        CS_NATION_OFFICIAL_MODULE_GET_AUTHORITY = 20,
        CS_NATION_OFFICIAL_MODULE_OPEN_ACTIVITY = 21,
        CS_NATION_OFFICIAL_MODULE_QUERY_ACTIVITY = 22,
        CS_NATION_OFFICIAL_MODULE_QUERY_APPOINT_CD = 23,
        CS_NATION_OFFICIAL_MODULE_HELP_FLAG = 100,
    }

    /// <summary>
    /// Values 0 to 2 carry the same names as in S2C_Nation_SubMsg, but the gift values part ways: 4
    /// is ACCEPT here and GAVE there.
    /// </summary>
    public enum C2S_Nation_SubMsg
    {
        C2S_NATION_SUBMSG_NONE = 0,
        C2S_NATION_SUBMSG_CAMP_VALUE = 1,
        C2S_NATION_SUBMSG_CAMP_SELECT = 2,
        C2S_NATION_SUBMSG_CAMP_GIFT_OPEN = 3,
        C2S_NATION_SUBMSG_CAMP_GIFT_ACCEPT = 4,
    }

    public enum JailC2SMsg { JAIL_C2S_BEGIN_GAMBLE = 1, JAIL_C2S_CONFIRM_LEAVE_JAIL = 2 }
    public enum JailS2CMsg { JAIL_S2C_GAMBLE_RESULT = 1, JAIL_S2C_LEAVE_JAIL = 2, JAIL_S2C_START_BE_JAIL = 3 }
    /// <summary>
    /// The empty value is -1, so a default-initialised reason reads as JR_DEAD_JAIL; set
    /// JR_NONE_TYPE explicitly where no reason applies.
    /// </summary>
    public enum JailReason { JR_NONE_TYPE = -1, JR_DEAD_JAIL = 0, JR_FORCE_JAIL = 1, JR_OFFER_REWARD_JAIL = 2 }
    public enum JailPunishType { JPT_CRIME_STATE = 0, JPT_OFFER_REWARD = 1 }
    public enum S2C_Kidnap_SubMsg { S2C_KIDNAP_SUBMSG_NONE = 0, S2C_KIDNAP_SUBMSG_SHOW_PANEL = 1, S2C_KIDNAP_SUBMSG_SPEEDUP_CD = 2 }

    /// <summary>
    /// Speeding up is 3 here and 2 in S2C_Kidnap_SubMsg, because accepting has a number only on
    /// this side.
    /// </summary>
    public enum C2S_Kidnap_SubMsg
    {
        C2S_KIDNAP_SUBMSG_NONE = 0,
        C2S_KIDNAP_SUBMSG_REQUEST_PANEL = 1,
        C2S_KIDNAP_SUBMSG_REQUEST_ACCEPT = 2,
        C2S_KIDNAP_SUBMSG_REQUEST_SPEEDUP = 3,
    }

    public enum C2S_WORSHIP_KING_SUB_MSG
    {
        C2S_WORSHIP_KING_FLOWER = 0,
        C2S_WORSHIP_KING_BOMB = 1,
        C2S_WORSHIP_KING_WORSHIP = 2,
        C2S_WORSHIP_KING_GET_WORSHIP_WORD = 3,
    }

    /// <summary>
    /// Mirrors C2S_WORSHIP_KING_SUB_MSG value for value, 0 to 3; a change to one side alone would
    /// end that match.
    /// </summary>
    public enum S2C_WORSHIP_KING_SUB_MSG
    {
        S2C_WORSHIP_KING_FLOWER = 0,
        S2C_WORSHIP_KING_BOMB = 1,
        S2C_WORSHIP_KING_WORSHIP = 2,
        S2C_WORSHIP_KING_GET_WORSHIP_WORD = 3,
    }

    public sealed class CampChoose
    {
        public CampType campType;
        public bool bChoose;
        public float ratio;
    }

    /// <summary>
    /// The strings start empty rather than null, so a fresh instance can be read before it is
    /// filled.
    /// </summary>
    public sealed class WorshipChat
    {
        public string name = "";
        public int vip;
        public string content = "";

        /// <summary>
        /// Puts the three fields back to their initial values in place, so the object can be
        /// reused. Whoever else holds a reference to it sees the cleared values too; copy the data
        /// first if it is still needed.
        /// </summary>
        public void Clear() => (name, vip, content) = ("", 0, "");
    }
}
