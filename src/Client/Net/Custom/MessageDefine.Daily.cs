/*
 * Groups the numbers for achievements, daily activities and their awards, the bull, convoy, answer
 * and exam events, and treasure collection, as enums in the partial class MessageDefine. Some
 * enums name a zero value, others start at 1 and leave a default-initialised variable without a
 * matching member.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    /// <summary>
    /// MAX is one past the last category, so categories run from 0 to 6 and an array of length MAX
    /// has a slot for each. A new category has to go before MAX, and MAX must rise with it.
    /// </summary>
    public enum EAchieveMainType
    {
        EACHIEVE_MAIN_TYPE_EXERCISE = 0,
        EACHIEVE_MAIN_TYPE_FIGHT = 1,
        EACHIEVE_MAIN_TYPE_GUILD = 2,
        EACHIEVE_MAIN_TYPE_SOCIAL = 3,
        EACHIEVE_MAIN_TYPE_PET = 4,
        EACHIEVE_MAIN_TYPE_EQUIP = 5,
        EACHIEVE_MAIN_TYPE_FULI = 6,
        EACHIEVE_MAIN_TYPE_MAX = 7,
    }

    /// <summary>
    /// Starts at 1201, so these values can't serve directly as small array indexes, and a default
    /// of 0 matches no member.
    /// </summary>
    public enum EAchieveSubType
    {
        EACHIEVE_SUB_TYPE_FULI_QKS = 1201,
        EACHIEVE_SUB_TYPE_FULI_LYH = 1202,
        EACHIEVE_SUB_TYPE_FULI_QXG = 1203,
        EACHIEVE_SUB_TYPE_FULI_BTS = 1204,
    }

    public enum DailyActState { DAILY_ACTIVITY_STATE_NON = 0, DAILY_ACTIVITY_STATE_DONE = 1 }

    public enum DailyActAwdState
    {
        DAILY_ACTIVITY_AWARD_STATE_NON = 0,
        DAILY_ACTIVITY_AWARD_STATE_EXIST = 1,
        DAILY_ACTIVITY_AWARD_STATE_ACCEPTED = 2,
    }

    public enum DailyActivityTypes { DAILY_ACTIVITY_TYPE_NON = 0, DAILY_ACTIVITY_TYPE_TOTAL = 1 }
    /// <summary>
    /// TOTAL is an exclusive upper bound, not a count: numbering starts at 1, so TOTAL is 2 with a
    /// single message below it.
    /// </summary>
    public enum DailyActSubServerMsg { SERVER_SUB_DAILY_ACT_SHOW_AWD = 1, SERVER_SUB_DAILY_ACT_TOTAL = 2 }
    public enum DailyActSubClientMsg { CLIENT_SUB_DAILY_ACT_TAKE_AWD = 1, CLIENT_SUB_DAILY_ACT_TOTAL = 2 }
    public enum S2C_Bull_Sub_Msg { S2C_BULL_SUB_MSG_NONE = 0, S2C_BULL_SUB_MSG_BULL_LOCATION = 1, S2C_BULL_SUB_MSG_COUNTDOWN = 2 }
    public enum C2S_Bull_Sub_Msg { C2S_BULL_SUB_MSG_NONE = 0, C2S_BULL_SUB_MSG_REQUEST_GOTO = 1, C2S_BULL_SUB_MSG_HERD = 2 }
    public enum C2S_Convoy_SubMsg { C2S_CONVOY_SUBMSG_REQUEST_REFRESH = 1, C2S_CONVOY_SUBMSG_REQUEST_CONVOY = 2 }
    public enum S2C_Convoy_Sub_Msg { S2C_CONVOY_SUB_MSG_NONE = 0, S2C_CONVOY_SUB_MSG_SHOW_REWARD = 1 }
    public enum ConvoyStage { CONVOY_STAGE_NONE = 0, CONVOY_STAGE_DOING = 1, CONVOY_STAGE_SUCCESS = 2, CONVOY_STAGE_FAILUER = 3 }
    public enum C2S_Answer_SubMsg { C2S_ANSWER_SUBMSG_RESOPND = 1, C2S_ANSWER_SUBMSG_STOP = 2 }
    public enum S2C_Answer_SubMsg { S2C_ANSWER_SUBMSG_START = 1, S2C_ANSWER_SUBMSG_STOP = 2 }
    public enum C2SExamAnswerMsg { C2S_EXAM_ANSWER_BEGIN = 1 }
    public enum S2CExamAnswerMsg { S2C_EXAM_ANSWER_RESULT = 1, S2C_EXAM_ANSWER_CLOSE = 2 }
    public enum CS_TreasureSubMsgID { CS_HUNT_TREASURE_COLLECT_FINISH = 1 }
    public enum SC_TreasureSubMsgID { SC_HUNT_TREASURE_COLLECT_FINISH = 1 }
}
