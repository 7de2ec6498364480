/*
 * Gives names to the numbers of skill messages, skill stages and events, and kinds of hit, target
 * and display, as nested types of the static class MessageDefine. There is no logic here, so the
 * values themselves are the contract. Each one is written out, so inserting or moving a member
 * does not renumber the others, while changing a value changes what a number already stored or
 * sent means.
 */
namespace Vela.Client;

public static partial class MessageDefine
{
    public enum CustomSkillSetupMsg
    {
        C2S_ESKILL_UPGRADE_SKILL = 1,
        C2S_ESKILL_UPGRADE_MULTI = 2,
        ESKILL_SETUP_SKILL_UNLOCKED = 3,
        ESKILL_PASSIVE_SKILL_RESET_SUC = 4,
    }

    public enum ESkillStageType
    {
        SKILL_STAGE_TYPE_NONE = 0,
        SKILL_STAGE_TYPE_BEGIN = 1,
        SKILL_STAGE_TYPE_PREPARE = 2,
        SKILL_STAGE_TYPE_LEAD = 3,
        SKILL_STAGE_TYPE_EFFECT = 4,
        SKILL_STAGE_TYPE_BREAK = 5,
        SKILL_STAGE_TYPE_FINISH = 6,
        SKILL_STAGE_TYPE_RESET_DEST = 7,
        /// <summary>
        /// One above the last stage, so it serves as an exclusive bound: 7 is still a stage, 8 is
        /// not.
        /// </summary>
        SKILL_STAGE_TYPE_MAX = 8,
    }

    public enum ESkillEventType
    {
        UNKNOW_TYPE = 0,
        SKILL_BEGIN = 1,
        SKILL_PREPARE = 2,
        SKILL_AFTER_PREPARE = 3,
        SKILL_BEFORE_HIT = 4,
        SKILL_HIT_DAMAGE = 5,
        SKILL_FINISH = 6,
        SKILL_BREAK = 7,
        SKILL_AFTER_HIT = 8,
        /// <summary>
        /// Does not follow on from the last event: 9 to 29 have no member, so a loop up to this
        /// value meets unnamed numbers.
        /// </summary>
        MAX_EVENT_TYPE = 30,
    }

    public enum EHIT_TYPE
    {
        /// <summary>
        /// Has to be negative because 0 is a real result. A field left at its default reads as
        /// HIT_TYPE_DECHP, not as invalid.
        /// </summary>
        TYPE_INVALID = -1,
        HIT_TYPE_DECHP = 0,
        HIT_TYPE_MISS = 1,
        HIT_TYPE_ADDHP = 2,
        HIT_TYPE_CRIT = 3,
        HIT_TYPE_PENETRATE = 4,
        HIT_TYPE_BLOCK = 5,
        HIT_TYPE_FATAL = 6,
        BUFF_TYPE_DECHP = 7,
        BUFF_TYPE_ADDHP = 8,
        PARTNER_TYPE_DECHP = 9,
        SKILL_TYPE_FlAG = 10,
        HIT_TYPE_CRIT_FLAG = 11,
    }

    /// <summary>
    /// Runs one higher than EHIT_TYPE for the same outcomes, because 0 means None here: Crit is 4
    /// here and 3 there. A plain cast between the two enums lands on a neighbouring outcome.
    /// </summary>
    public enum ESkillStageEffectType
    {
        eSkillStageEffectType_None = 0,
        eSkillStageEffectType_DecHP = 1,
        eSkillStageEffectType_Miss = 2,
        eSkillStageEffectType_AddHP = 3,
        eSkillStageEffectType_Crit = 4,
        eSkillStageEffectType_Penetrate = 5,
        eSkillStageEffectType_Block = 6,
        eSkillStageEffectType_Fatal = 7,
        eSkillStageEffectType_Max = 8,
    }

    public enum ESkillStageTargetType
    {
        SKILL_STAGE_TARGET_TYPE_NONE = 0,
        SKILL_STAGE_TARGET_TYPE_TARGET = 1,
        SKILL_STAGE_TARGET_TYPE_POSITION = 2,
        SKILL_STAGE_TARGET_TYPE_MULTI_POSITION = 3,
        SKILL_STAGE_TARGET_TYPE_MULTI_TARGET = 4,
    }

    public enum CustomDisplayType
    {
        CUSTOM_ADD_HP = 0,
        CUSTOM_DEC_HP_WITH_EFFECT = 1,
        CUSTOM_PLAY_CG = 2,
        CUSTOM_ADD_EFFECT_TO_OBJ = 3,
        CUSTOM_ADD_EFFECT_TO_POS = 4,
        CUSTOM_PET_SKILL_EFFECT = 5,
    }

    public enum EPassiveSkillUpgradeType { ROLE_PU_NO_ITEMS = 0, ROLE_PU_USE_ITEMS = 1, MAX_ROLE_PU_TYPE_NUM = 2 }
}
