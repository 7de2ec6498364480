using static Vela.Client.AssemblerControl;

namespace Vela.Client;

/// <summary>A level, or a rebirth, that brings something. Texts name parts for the role's figure or one model, see <see cref="PartsFor"/>.</summary>
public sealed class LevelRewardTpl : ITemplate<int>
{
    public int ID;
    /// <summary>From this level on it is the next goal.</summary>
    public int PreLevel;
    /// <summary>Either of them is enough; 0 for neither.</summary>
    public int Level, Rebirth;
    /// <summary>0 for none.</summary>
    public int RewardID;
    [TemplateStrPool] public string sResourceID = "", sMainTitleTex = "", sMainConditionDec = "", sPopTitleDec = "", sPopShowTex = "", sPopConditionDec = "";
    /// <summary>What the model does: <see cref="LevelShowAction"/>.</summary>
    [TemplateStrPool] public string sAniStr = "";

    public int GetKey() => ID;
    public bool IsReached(int level, int rebirth) => Level != 0 && level >= Level || Rebirth != 0 && rebirth >= Rebirth;

    /// <summary>Puts what it brings on a stage, where that shows off.</summary>
    internal void ShowModel(UISceneBox stage, LoadModelEnum slot, int place, string timer) =>
        Instance.Get<AssemblerControl>()?.LoadUIModel(slot, LEVELSTAGE, place, stage, PartsFor(sResourceID, ObjectManager.mRole?.job ?? 0), (model, look) =>
        {
            if (look is not null)
                Instance.Get<AssemblerControl>()!.EditWeaponState(look, inFight: true);
            LevelShowAction(timer, sAniStr, model);
        }, isChangeRot: true);
}

public sealed class LevelRewardData : TemplateDict<int, LevelRewardTpl>
{
    public static LevelRewardTpl[] All => TemplateManager.GetTemplateData<LevelRewardData>()?.GetAll() ?? [];
    public static LevelRewardTpl? GetTpl(int id) => TemplateManager.GetTemplateData<LevelRewardData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>A milestone whose reward was taken.</summary>
public readonly record struct LevelRewardItem(RecordItem Values) : IRecordItem
{
    public int rewardId => Values.GetInt32(column: 0, missing: 0);
}

public sealed class LevelRewardRecordData() : RecordData<int, LevelRewardItem>(columns: 1, static values => new(values));

public partial class CRoleObject // its milestones
{
    [RoleTable(DataViewRecordNameDefine.LvRewardRecord)]
    public LevelRewardRecordData levelRewardRecordData { get; } = new();

    public bool HasReached(LevelRewardTpl milestone) => milestone.IsReached(mLevel, RebirthLevel);

    /// <summary>The first whose reward waits, or that comes soon.</summary>
    public LevelRewardTpl? NextMilestone => Array.Find(LevelRewardData.All, milestone =>
        HasReached(milestone) ? milestone.RewardID != 0 && !levelRewardRecordData.HasKey(milestone.ID) : mLevel >= milestone.PreLevel);
}

public static partial class MessageHandler
{
    public static void OnLogicGetLvReward(int id) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_LEVEL_UP_GIFT, [(int)C2SLevelUpGiftMsg.C2S_GET_LEVEL_REWARD_REQUEST, id]);
}
