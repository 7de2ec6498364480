/*
 * Holds the sub-message numbers for elements, guards, grades, the god road, jade, muhon, spirits
 * and train state, all as plain enums in the partial class MessageDefine. Each direction is
 * numbered on its own, so code must pick the enum by direction before it reads a number.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum ElementC2SMsg
    {
        ELEMENT_C2S_LEVEL_UP = 0,
        ELEMENT_C2S_USE_SOUL_STONE = 1,
        ELEMENT_C2S_EXCHANGE_ITEM = 2,
        ELEMENT_C2S_CHANGE_RIDE_SELECT = 3,
    }

    /// <summary>
    /// Replies are packed from 0 without gaps for requests that have none here, so the item
    /// exchange is 2 in ElementC2SMsg but 1 here.
    /// </summary>
    public enum ElementS2CMsg { ELEMENT_S2C_LEVEL_UP_SUC = 0, ELEMENT_S2C_EXCHANGE_ITEM_SUC = 1 }

    public enum C2SGuardMsg
    {
        C2S_GUARD_RENEW = 1,
        C2S_GUARD_GET_OFF = 2,
        C2S_GUARD_DISCARD = 3,
        C2S_GUARD_PUT_ON = 4,
        C2S_GUARD_QUERY_OUTDATA = 5,
    }

    public enum S2CGuardMsg { S2C_GUARD_REPLY_OUTDATA = 1 }
    public enum ImmGradeS2CMsg { IGM_S2C_GRADE_UP = 0, IGM_S2C_TAKE_REWARD = 1 }
    /// <summary>
    /// IGM_S2C_TAKE_REWARD also exists in ImmGradeS2CMsg, where it is 1 rather than 0; the enum
    /// qualifier decides which number is used.
    /// </summary>
    public enum ImmGradeC2SMsg { IGM_S2C_TAKE_REWARD = 0 }

    public enum C2S_GOD_ROAD_SUBMSG
    {
        C2S_GOD_ROAD_SUBMSG_TAKE_AWARD = 0,
        C2S_GOD_ROAD_SUBMSG_LAST_RANK = 1,
        C2S_GOD_ROAD_SUBMSG_CURS_RANK = 2,
    }

    public enum S2C_GOD_ROAD_SUBMSG
    {
        S2C_GOD_ROAD_SUBMSG_AWARD_RSP = 0,
        S2C_GOD_ROAD_SUBMSG_LAST_RANK_INFO = 1,
        S2C_GOD_ROAD_SUBMSG_CURS_RANK_INFO = 2,
    }

    public enum JadeC2SMsg { JADE_C2S_LEVEL_UP = 0, JADE_C2S_COMPOSE = 1 }
    public enum JadeS2CMsg { JADE_S2C_LEVEL_UP_SUC = 0 }
    public enum S2CMuhonSubMsg { S2C_MUHON_SUBMSG_DECPOSE = 0, S2C_MUHON_SUBMSG_COMPOSE = 1, S2C_MUHON_SUBMSG_CLEARBOX = 2 }
    /// <summary>
    /// COMPOSE is 1 in both Muhon enums, but DECPOSE is 2 here and 0 in S2CMuhonSubMsg, so one
    /// matching value does not make the two interchangeable.
    /// </summary>
    public enum C2SMuhonSubMsg { C2S_MUHON_SUBMSG_LEVELUP = 0, C2S_MUHON_SUBMSG_COMPOSE = 1, C2S_MUHON_SUBMSG_DECPOSE = 2 }

    public enum C2SpiritSubMsg
    {
        C2S_SPIRIT_PUT_ON = 0,
        C2S_SPIRIT_TAKE_OFF = 1,
        C2S_SPIRIT_UP_GRADE = 2,
        C2S_SPIRIT_RECAST = 3,
        C2S_SPIRIT_DECOMPOSE = 4,
        C2S_SPIRIT_AUTO_SELL = 5,
    }

    public enum S2CSpiritSubMsg { S2C_SPIRIT_UP_GRADE = 0, S2C_SPIRIT_RECAST = 1 }
    public enum C2STrainStateMsg { C2S_TRAIN_STATE_LEVEL_UP = 1 }
}
