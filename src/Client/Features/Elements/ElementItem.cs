namespace Vela.Client;

/// <summary>An element of the player's role, and all that its tables say of it.</summary>
public sealed class ElementItem
{
    public int index;
    public ElementType ElementType;
    public int ElementLevel;
    /// <summary>Gathered at the present level.</summary>
    public long ElementExp;

    ElementMainTpl Main => ElementMainData.GetTpl(ElementType) ?? new();
    ElementLevelTpl Levels => ElementLevelData.GetTpl(ElementType) ?? new();
    ElementStepTpl Steps => ElementStepData.GetTpl(ElementType) ?? new();

    public int StepRate => Main.StepRate;
    public int ElementStep => Main.StepAt(ElementLevel);
    public int MaxLevel => Levels.MaxLevel;
    public int MaxStep => Steps.MaxStep;
    /// <summary>What it takes to reach the next level.</summary>
    public int NeedExp => Levels.GetLevelByLevel(ElementLevel)?.Exp ?? 0;
    /// <summary>What feeding it once costs, as "219301:1".</summary>
    public string UpgradeCost => Main.sExpConsumeItem;

    // What it gives

    public BasePropTpl? curProp => Pack(ElementLevel);
    public BasePropTpl? nextProp => Pack(ElementLevel + 1);

    /// <summary>What it gives at the first level of a step.</summary>
    public BasePropTpl? GetStepPack(int step) => Pack(StepRate * (Math.Clamp(step, 1, Math.Max(MaxStep, 1)) - 1) + 1);

    BasePropTpl? Pack(int level) => TemplateManager.GetTemplateData<ElementPackData>()?.GetTemplate(GetLevelPackID(level));
    public int GetLevelPackID(int level) => Math.Clamp(level, 1, Math.Max(MaxLevel, 1)) + Main.LevelBasePak;

    // How it looks

    public int CurStepSkin => GetElementSkinByStep(ElementStep);
    /// <summary>The look of the next step; of the last one its own.</summary>
    public int NextSkin => Steps.GetStepByStep(ElementStep + 1)?.SkinId ?? CurStepSkin;

    public int GetElementSkinByStep(int step) => Steps.GetStepByStep(Math.Clamp(step, 1, Math.Max(MaxStep, 1)))?.SkinId ?? 0;

    /// <summary>The step that brings a look; 0 for one that comes otherwise.</summary>
    public int GetStepBySkinID(int skin) => Steps.GetSteps().FirstOrDefault(step => step.SkinId == skin)?.StepLv ?? 0;

    /// <summary>The look that the role has chosen.</summary>
    public int CurSkin => (ElementType switch
    {
        ElementType.RIDE_ELEMENT => ObjectManager.mRole?.selectRideId,
        ElementType.SERVANT_ELEMENT => ObjectManager.mRole?.servantAvatar,
        ElementType.IMMORTAL_WEAPON_ELEMENT => ObjectManager.mRole?.immortalAvatar,
        _ => 0,
    }) is > 0 and var chosen ? chosen : CurStepSkin;

    public IEnumerable<ElementResoureTpl> ElementSkins => ElementResoureData.GetResoureTplByType(ElementType).Where(static row => row.SkinID != 0);
}
