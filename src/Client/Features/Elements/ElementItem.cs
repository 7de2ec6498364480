namespace Vela.Client;

/// <summary>An element of the player's role, and all that its tables say of it.</summary>
public sealed class ElementItem
{
    public int index;
    public ElementType ElementType;
    public int ElementLevel;
    /// <summary>Gathered at the present level.</summary>
    public long ElementExp;
    /// <summary>How far a servant is trained.</summary>
    public int ElementFightLevel;
    public long ElementFightExp;
    /// <summary>The soul stones that it has taken in, by the rows of their record.</summary>
    public Dictionary<int, ElementSoulRecordItem> ElementSoulRecord { get; } = [];
    /// <summary>The looks that it got in exchange, in the same way.</summary>
    public Dictionary<int, ElementServantRecordItem> ElementServantRecord { get; } = [];

    ElementMainTpl Main => ElementMainData.GetTpl(ElementType) ?? new();
    ElementLevelTpl Levels => ElementLevelData.GetTpl(ElementType) ?? new();
    ElementStepTpl Steps => ElementStepData.GetTpl(ElementType) ?? new();

    public int StepRate => Main.StepRate;
    public int ElementStep => Main.StepAt(ElementLevel);
    public int MaxLevel => Levels.MaxLevel;
    public int MaxStep => Steps.MaxStep;
    /// <summary>What it takes to reach the next level.</summary>
    public int NeedExp => Levels.GetLevelByLevel(ElementLevel)?.Exp ?? 0;
    /// <summary>What feeding it once costs, each as "219301:1".</summary>
    public string[] UpgradeCost => Main.sExpConsumeItem.Split(',');

    public int MaxFightLevel => TemplateManager.GetTemplateData<ServantLevelData>()?.GetAll().Length ?? 0;
    /// <summary>What it takes to be trained further.</summary>
    public int NeedFightExp => ServantLevelData.GetTpl(ElementFightLevel)?.Exp ?? 0;

    // What it gives

    public BasePropTpl? curProp => Pack(ElementLevel);
    public BasePropTpl? nextProp => Pack(ElementLevel + 1);

    /// <summary>What it gives at the first level of a step.</summary>
    public BasePropTpl? GetStepPack(int step) => Pack(StepRate * (Math.Clamp(step, 1, Math.Max(MaxStep, 1)) - 1) + 1);

    public int GetStepPackID(int step) => Math.Clamp(step, 1, Math.Max(MaxStep, 1)) + Main.StepBasePak;

    BasePropTpl? Pack(int level) => TemplateManager.GetTemplateData<ElementPackData>()?.GetTemplate(GetLevelPackID(level));
    public int GetLevelPackID(int level) => Math.Clamp(level, 1, Math.Max(MaxLevel, 1)) + Main.LevelBasePak;

    /// <summary>The pack of a level of training.</summary>
    public int GetFightPack(int level) => ServantLevelData.GetTpl(Math.Clamp(level, 1, Math.Max(MaxFightLevel, 1)))?.LevelPak ?? 0;

    // What it can learn

    /// <summary>Those of all steps, as <see cref="ElementSkill.sSkillID"/> has them.</summary>
    public IEnumerable<string> ElementSkills => AllSkills.Select(static skill => skill.Skill.sSkillID).Where(static id => id.Length > 0);

    IEnumerable<(ElementSkill Skill, int Step)> AllSkills => Steps.GetSteps().SelectMany(static step => step.sSkillID.Select(skill => (skill, step.StepLv)));

    public IReadOnlyList<ElementSkill> GetSkillsByStep(int step) => Steps.GetSteps().LastOrDefault(info => info.StepLv == step)?.sSkillID ?? [];

    /// <summary>What the next level of each costs, where it costs anything.</summary>
    public IEnumerable<string> UpgradeSkillCost => AllSkills
        .Select(static skill => PassiveSkillData.GetTpl($"{skill.Skill.skillID}{skill.Skill.skilllv + 1:000}")?.ConsumeItem ?? "").Where(static cost => cost.Length > 0);

    /// <summary>The step that opens a skill; 0 for one that isn't of a step.</summary>
    public int GetStepBySkillID(string skill) => (dic_skill_step ??= FirstOf(AllSkills.Select(static one => (one.Skill.sSkillID, one.Step)))).GetValueOrDefault(skill);

    /// <summary>What a look brings that came in exchange.</summary>
    public IReadOnlyList<ElementSkill> GetSkillsByFashinID(int look) => ElementExchangeData.GetTplBySkinID(look)?.sSkills ?? [];
    /// <summary>What the server is asked for to get a look in exchange; 0 when it doesn't come so.</summary>
    public int GetServantIDBySkin(int skin) => ElementExchangeData.GetTplBySkinID(skin)?.ID ?? 0;

    // What it takes in

    public IEnumerable<int> ElementSouls => ElementResoureData.GetResoureTplByType(ElementType).Where(static row => row.StoneID != 0).Select(static row => row.StoneID);
    /// <summary>The same as items.</summary>
    public IEnumerable<string> UpgradeSoulCost => ElementSouls.Select(static stone => stone.ToString());
    /// <summary>The step from which it can take a stone in.</summary>
    public int GetStepBySoulID(string stone) => (dic_skill_soul ??= FirstOf(Steps.GetSteps().Select(static step => (step.sSoulStone, step.StepLv)))).GetValueOrDefault(stone);
    /// <summary>How many it has taken in.</summary>
    public int GetSoulNumByID(string stone) => ElementSoulRecord.Values.FirstOrDefault(row => row.SoulID == stone).SoulNum;

    // How it looks

    public int CurStepSkin => Steps.GetStepByStep(Math.Min(ElementStep, MaxStep))?.SkinId ?? GetElementSkinByStep(ElementStep);
    /// <summary>The look of the next step; of the last one its own.</summary>
    public int NextSkin => Steps.GetStepByStep(ElementStep + 1)?.SkinId ?? CurStepSkin;

    public int GetElementSkinByStep(int step) => Steps.GetStepByStep(Math.Clamp(step, 1, Math.Max(MaxStep, 1)))?.SkinId ?? 0;

    /// <summary>The step that brings a look; 0 for one that comes otherwise.</summary>
    public int GetStepBySkinID(int skin) => (dic_skin_step ??= FirstOf(Steps.GetSteps().Select(static step => (step.SkinId, step.StepLv)))).GetValueOrDefault(skin);

    /// <summary>The look that the role has chosen.</summary>
    public int CurSkin => (ElementType switch
    {
        ElementType.RIDE_ELEMENT => ObjectManager.mRole?.selectRideId,
        ElementType.SERVANT_ELEMENT => ObjectManager.mRole?.servantAvatar,
        ElementType.IMMORTAL_WEAPON_ELEMENT => ObjectManager.mRole?.immortalAvatar,
        _ => 0,
    }) is > 0 and var chosen ? chosen : CurStepSkin;

    public IEnumerable<ElementSkin> ElementSkins =>
        ElementResoureData.GetResoureTplByType(ElementType).Where(static row => row.SkinID != 0).Select(static row => new ElementSkin(row.SkinID, row.UnlockCondition, row.sSkinIcon, row.colorLevel));

    public ElementSkin? GetElementSkin(int skin) => (dic_Skin ??= FirstOf(ElementSkins.Select(static look => (look.SkinID, look)))).TryGetValue(skin, out var found) ? found : null;

    // Badges and lists ask for these again and again. Tables don't change.

    Dictionary<string, int>? dic_skill_step, dic_skill_soul;
    Dictionary<int, int>? dic_skin_step;
    Dictionary<int, ElementSkin>? dic_Skin;

    static Dictionary<TKey, T> FirstOf<TKey, T>(IEnumerable<(TKey Key, T Value)> pairs) where TKey : notnull => pairs.DistinctBy(static pair => pair.Key).ToDictionary();
}

public readonly record struct ElementSoulRecordItem(string SoulID, int SoulNum);

public readonly record struct ElementServantRecordItem(int ServantID);
