/*
 * Defines the sub-message numbers for runes, equipment souls, forging, jewels, baptise, the
 * equipment elf and god weapons, as enums in the partial class MessageDefine whose request and
 * reply numbers are assigned separately.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum C2SRuneSubMsg { C2S_RUNE_SUB_MSG_LEVEL_UP = 0, C2S_RUNE_SUB_MSG_DECOMPOSE = 1, C2S_RUNE_SUB_MSG_COMPOSE = 2 }
    /// <summary>
    /// Decomposition is 1 in C2SRuneSubMsg, but its success reply is 0 here, and 1 here is the skip
    /// reply.
    /// </summary>
    public enum S2CRuneSubMsg { S2C_RUNE_SUB_MSG_DECOMPOS_SUC = 0, S2C_RUNE_SUB_MSG_SKIP_DECOMPOS = 1 }

    public enum MSGTYPE
    {
        EQUIP_SOUL_INLAY = 1,
        EQUIP_SOUL_INLAY_ALL = 2,
        EQUIP_SOUL_UP = 3,
        EQUIP_SOUL_DISMANTLE = 4,
        EQUIP_SOUL_ADVANCE = 5,
        EQUIP_SOUL_LEARN_SKILL = 6,
    }

    public enum S2C_FORGING_SUBMSG { S2C_FORGING_SUBMSG_SUCCESS = 1 }
    public enum C2S_Forging_SubMsg { C2S_FORGING_SUBMSG_EXECUTE = 1 }
    public enum C2S_JEWEL_SubMsg { C2S_JEWEL_SUBMSG_INLAY = 1, C2S_JEWEL_SUBMSG_DISMANTLE = 2, C2S_JEWEL_SUBMSG_UPGRADE = 3 }

    public enum C2S_Baptise_SubMsg
    {
        C2S_BAPTISE_SUBMSG_EXCUTE = 1,
        C2S_BAPTISE_SUBMSG_SET_LOCK_STATE = 2,
        C2S_BAPTISE_SUBMSG_OPEN_PROP = 3,
    }

    public enum C2S_EQUIP_ELF_SUB_MSG { C2S_EQUIP_ELF_LEVEL_UP = 0 }
    public enum S2C_EQUIP_ELF_SUB_MSG { S2C_EQUIP_ELF_LEVEL_UP = 0 }
    public enum C2SGodWeaponMsg { C2S_GOD_WEAPON_FORGE = 1, C2S_GOD_WEAPON_ONE_KEY_FORGE = 2, C2S_GOD_WEAPON_STOP_ONE_KEY = 3 }
    /// <summary>
    /// The stop message is 2 here and 3 in C2SGodWeaponMsg, since the reply enum has no member for
    /// a single forge.
    /// </summary>
    public enum S2CGodWeaponMsg { S2C_GOD_WEAPON_BEGIN_ONE_KEY = 1, S2C_GOD_WEAPON_STOP_ONE_KEY = 2 }
}
