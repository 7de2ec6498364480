using static Vela.Client.AssemblerControl;

namespace Vela.Client;

public enum FirstChargeRewardType
{
    /// <summary>A model.</summary>
    Prefab = 1,
    /// <summary>The player's own figure in other clothes.</summary>
    Assemble,
}

/// <summary>
/// What comes with a step of payments, and how it is shown off: on both sides of the panel, and in the bubble on the main screen. Texts
/// about models have an entry for each job, "1:…,4:…".
/// </summary>
public sealed class FirstChargeTpl : ITemplate<int>
{
    /// <summary>The step, from 1 on.</summary>
    public int ID;
    /// <summary>The path of a model.</summary>
    [TemplateStrPool] public string sRewardLeftModel = "";
    /// <summary>Two pictures, "INTRODUCTION,POWER".</summary>
    [TemplateStrPool] public string sRewardLeftDesc = "";
    /// <summary>The stage, and the place on it.</summary>
    [TemplateStrPool] public string sRewardLeftSceneBox = "", sRewardLeftModelPoint = "";
    /// <summary>A <see cref="FirstChargeRewardType"/>. For a figure the model is "1:HAIR,CLOTHES;4:HAIR,CLOTHES".</summary>
    public byte RewardRightLoadType;
    [TemplateStrPool] public string sRewardRightModel = "", sRewardRightDesc = "", sRewardRightSceneBox = "", sRewardRightModelPoint = "";
    public byte QuickShowLoadType;
    [TemplateStrPool] public string sQuickShowModel = "", sQuickShowSceneBox = "", sQuickShowModelPoint = "", sQuickShowDesc = "";
    public int RewardPackageID;
    /// <summary>The button on the main screen, and the ground of the panel.</summary>
    [TemplateStrPool] public string sBtnSprite = "", sTitleSprite = "";

    public int GetKey() => ID;
}

public sealed class FirstChargeData : TemplateDict<int, FirstChargeTpl>
{
    /// <summary>What stands on one stage.</summary>
    public sealed class ShowParams
    {
        public FirstChargeRewardType modelType;
        /// <summary>Hair and clothes.</summary>
        public string[] modelIds = [];
        public string prefabPath = "", introSpritePath = "", fightSpritePath = "", scenebox = "";
        public int sceneboxPoint;

        public void ShowOn(UISceneBox box, LoadModelEnum slot)
        {
            if (Instance.Get<AssemblerControl>() is not { } models || ObjectManager.mRole is not { } role)
                return;
            if (modelType == FirstChargeRewardType.Prefab && prefabPath.Length > 0)
                models.LoadUIModelByResPath(slot, scenebox, sceneboxPoint, box, prefabPath, null, isChangeRot: false);
            else if (modelIds is [var hair, var cloth] && AssembleRoleForCustom.Of(role.sex, role.job, UtilTools.IntParse(hair), UtilTools.IntParse(cloth), 0, 0, 0) is { } look)
                models.LoadThirdRoleModel(slot, scenebox, sceneboxPoint, box, look, null, isChangeRot: true);
        }
    }

    public static FirstChargeTpl? GetTpl(int step) => TemplateManager.GetTemplateData<FirstChargeData>()?.GetTemplate(step, allowNull: true);

    public static ShowParams? GetLeftData(FirstChargeTpl? tpl, int job) => tpl is null ? null
        : Read((byte)FirstChargeRewardType.Prefab, tpl.sRewardLeftModel, tpl.sRewardLeftDesc, tpl.sRewardLeftSceneBox, tpl.sRewardLeftModelPoint, job);

    public static ShowParams? GetRightData(FirstChargeTpl? tpl, int job) => tpl is null ? null
        : Read(tpl.RewardRightLoadType, tpl.sRewardRightModel, tpl.sRewardRightDesc, tpl.sRewardRightSceneBox, tpl.sRewardRightModelPoint, job);

    public static ShowParams? GetQuickShowData(FirstChargeTpl? tpl, int job) => tpl is null ? null
        : Read(tpl.QuickShowLoadType, tpl.sQuickShowModel, tpl.sQuickShowDesc, tpl.sQuickShowSceneBox, tpl.sQuickShowModelPoint, job);

    static ShowParams Read(byte type, string model, string pictures, string stage, string place, int job)
    {
        var shown = new ShowParams { modelType = (FirstChargeRewardType)type, scenebox = ForJob(stage, ',', job), sceneboxPoint = UtilTools.IntParse(ForJob(place, ',', job)) };
        if (pictures.Split(',') is [var introduction, var power])
            (shown.introSpritePath, shown.fightSpritePath) = (introduction, power);
        if (shown.modelType == FirstChargeRewardType.Assemble)
            shown.modelIds = ForJob(model, ';', job).Split(',');
        else if (shown.modelType == FirstChargeRewardType.Prefab)
            shown.prefabPath = ForJob(model, ',', job);
        return shown;
    }

    /// <summary>The first entry that begins with the job; empty without one.</summary>
    static string ForJob(string entries, char separator, int job)
    {
        foreach (var entry in entries.Split(separator))
            if (entry.Split(':', 2) is [var owner, var value] && UtilTools.IntParse(owner) == job)
                return value;
        return "";
    }
}
