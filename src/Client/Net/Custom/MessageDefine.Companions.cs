/*
 * Defines the numbered sub-messages for beasts, pets, pet islands, pet travel and wings, as enums
 * nested in the partial class MessageDefine. There is no logic here; a C2S enum and its S2C
 * partner are separate number spaces, so a value has meaning only together with its enum type.
 * Beast strengthening, for example, is 2 in the C2S enum and 0 in the S2C one.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum C2SBeastSubMsg
    {
        C2S_BEAST_PUT_ON = 0,
        C2S_BEAST_TAKE_OFF = 1,
        C2S_BEAST_STRENGTHEN = 2,
        C2S_BEAST_FIGHT = 3,
        C2S_BEAST_RECALL = 4,
        C2S_BEAST_EXPEND_FIGHT_NUM = 5,
        C2S_BEAST_ONEKEY_TAKE_OFF = 6,
    }

    public enum S2CBeastSubMsg { S2C_BEAST_STRENGTHEN = 0, S2C_BEAST_FIGHT = 1 }
    public enum C2S_ISLAND_ENUM { C2S_PET_ISLAND_CATCH = 1 }

    public enum C2S_Pet_Sub_Msg
    {
        C2S_PET_SUBMSG_REQUEST_FIGHT = 1,
        C2S_PET_SUBMSG_REQUEST_REST = 2,
        C2S_PET_SUBMSG_CHANGE_NAME = 3,
        C2S_PET_SUBMSG_SET_FREE = 4,
        C2S_PET_SUBMSG_LEARN_SKILL = 5,
        C2S_PET_SUBMSG_USE_EXP_ITEM = 6,
        C2S_PET_SUBMSG_USE_LIFE_ITEM = 7,
        C2S_PET_SUBMSG_REQUEST_BAPTISE = 8,
        C2S_PET_SUBMSG_REQUEST_ALCHEMIC_INLAY = 9,
        C2S_PET_SUBMSG_REQUEST_ALCHEMIC_UPGRADE = 10,
        C2S_PET_SUBMSG_REQUEST_ALCHEMIC_DESERT = 11,
    }

    /// <summary>
    /// Counts from 0 while C2S_Pet_Sub_Msg counts from 1 and in another order, so a request number
    /// can't be cast to its reply: CHANGE_NAME is 3 there and 0 here.
    /// </summary>
    public enum S2C_Pet_SubMsg
    {
        S2C_PET_SUBMSG_CHANGE_NAME = 0,
        S2C_PET_SUBMSG_LEARN_SKILL = 1,
        S2C_PET_SUBMSG_STATE = 2,
        S2C_PET_SUBMSG_SET_FREE = 3,
        S2C_PET_SUBMSG_ADD_EXP = 4,
        S2C_PET_SUBMSG_ADD_LIFE = 5,
        S2C_PET_SUBMSG_BAPTISE = 6,
        S2C_PET_SUBMSG_ALC_INLAY = 7,
        S2C_PET_SUBMSG_ALC_UPGRADE = 8,
        S2C_PET_SUBMSG_ALC_DESERT = 9,
    }

    public enum C2SPetTravelMsg { C2S_PET_TRAVEL_BEGIN = 1, C2S_PET_TRAVEL_END = 2 }
    public enum S2CPetTravelMsg { S2C_PET_TRAVEL_BEGIN = 1, S2C_PET_TRAVEL_END = 2, S2C_PET_TRAVEL_REWARD = 3 }
    public enum C2S_Wing_Sub_Msg { WING_C2S_LEVEL_UP = 0, WING_C2S_STEP_UP = 1, WING_C2S_MOTION_STATE = 2 }
    public enum S2C_Wing_Sub_Msg { WING_S2C_LEVEL_UP_SUC = 0, WING_S2C_STEP_UP_RESULT = 1 }
}
