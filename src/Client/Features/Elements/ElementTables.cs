namespace Vela.Client;

/// <summary>What grows beside the role: by levels, and with each step into another look.</summary>
public enum ElementType { NONE_ELEMENT, RIDE_ELEMENT, SERVANT_ELEMENT, IMMORTAL_WEAPON_ELEMENT, MAX_ELEMENT_NUM }

/// <summary>What an element begins with. Its number is an <see cref="ElementType"/>.</summary>
public sealed class ElementTpl : ITemplate<int>
{
    public int ID, Type, Level, FightLevel;

    public int GetKey() => ID;
}

public sealed class ElementData : TemplateDict<int, ElementTpl>
{
    public static ElementTpl? GetTpl(int id) => TemplateManager.GetTemplateData<ElementData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>How an element grows. Its number is an <see cref="ElementType"/>, as in the tables of levels and steps.</summary>
public sealed class ElementMainTpl : ITemplate<int>
{
    public int ID, Config;
    /// <summary>Levels to a step.</summary>
    public int StepRate;
    /// <summary>With a level it makes the number of its pack in ElementPack.</summary>
    public int LevelBasePak;
    /// <summary>The same with a step.</summary>
    public int StepBasePak;
    /// <summary>What feeds it once: "219301:1".</summary>
    [TemplateStrPool] public string sExpConsumeItem = "";
    /// <summary>The experience that this brings.</summary>
    public int AddExp;
    /// <summary>The <see cref="CRoleObject.AFMFunction"/> that brings it to the role.</summary>
    public int FunctionId;

    public int GetKey() => ID;

    /// <summary>The step that a level belongs to: with ten levels to a step, 10 is of the first one and 11 of the second.</summary>
    public int StepAt(int level) => StepRate == 0 ? Math.Min(level, 1) : level / StepRate + (level % StepRate > 0 ? 1 : 0);
}

public sealed class ElementMainData : TemplateDict<int, ElementMainTpl>
{
    public static ElementMainTpl? GetTpl(ElementType type) => TemplateManager.GetTemplateData<ElementMainData>()?.GetTemplate((int)type, allowNull: true);
}

public sealed class ElementLevelTpl : ITemplate<int>
{
    public sealed class Level
    {
        public int Lvl;
        /// <summary>What it takes to reach the next one.</summary>
        public int Exp;
    }

    public int ID;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sLevels = "";

    public IReadOnlyList<Level> LevelInfos => field ??= TemplateRows.Inner<Level>(sLevels);
    public int MaxLevel => LevelInfos.Count;

    public int GetKey() => ID;

    public Level? GetLevelByLevel(int level) => LevelInfos.FirstOrDefault(info => info.Lvl == level);
}

public sealed class ElementLevelData : TemplateDict<int, ElementLevelTpl>
{
    public static ElementLevelTpl? GetTpl(ElementType type) => TemplateManager.GetTemplateData<ElementLevelData>()?.GetTemplate((int)type, allowNull: true);
}

public sealed class ElementStepTpl : ITemplate<int>
{
    public sealed class Step
    {
        public int StepLv;
        /// <summary>The look that comes with it.</summary>
        public int SkinId;
        /// <summary>The skills that it opens, as "630001:1:0,630002:1:0"; see <see cref="ElementSkill"/>.</summary>
        public string sSkill = "";
        /// <summary>The soul stone that can be fed from then on.</summary>
        public string sSoulStone = "";

        /// <summary>Skills of the passive kind: a step brings no others.</summary>
        public IReadOnlyList<ElementSkill> sSkillID => field ??= [.. ElementSkill.ReadAll(sSkill).Where(static skill => !skill.IsActive)];
    }

    public int ID;
    /// <summary>As <see cref="TemplateRows.Inner{T}"/> reads them.</summary>
    public string sSteps = "";

    IReadOnlyList<Step> Steps => field ??= TemplateRows.Inner<Step>(sSteps);
    public int MaxStep => Steps.Count;

    public int GetKey() => ID;

    public IReadOnlyList<Step> GetSteps() => Steps;
    public Step? GetStepByStep(int step) => Steps.FirstOrDefault(info => info.StepLv == step);
}

public sealed class ElementStepData : TemplateDict<int, ElementStepTpl>
{
    public static ElementStepTpl? GetTpl(ElementType type) => TemplateManager.GetTemplateData<ElementStepData>()?.GetTemplate((int)type, allowNull: true);
}

/// <summary>A skill that a step or a look of an element brings.</summary>
/// <param name="skillTarget">0: the role's own level of it counts. Otherwise it has it at this one.</param>
public readonly record struct ElementSkill(string skillID, int skilllv, int skillTarget)
{
    public bool IsActive => skillID.Contains("skill");
    /// <summary>As the rest of the game names it: a passive one with its level in three digits.</summary>
    public string sSkillID => IsActive ? skillID : $"{skillID}{skilllv:000}";

    /// <summary>What follows an empty entry doesn't count.</summary>
    public static IEnumerable<ElementSkill> ReadAll(string skills) => skills.Split(',').TakeWhile(static text => text.Length > 0).Select(static text =>
    {
        var parts = text.Split(':');
        int Number(int part) => TemplateUtilTools.IntParse(parts.ElementAtOrDefault(part) ?? "");
        return new ElementSkill(parts[0], Number(1), Number(2));
    });
}

/// <summary>What an element can look like.</summary>
/// <param name="UnlockCondition">As <see cref="ElementResoureTpl.UnlockCondition"/>.</param>
public readonly record struct ElementSkin(int SkinID, int UnlockCondition, string Icon, int colorLevel);

/// <summary>A row of a look, or of a soul stone that an element can take in.</summary>
public sealed class ElementResoureTpl : ITemplate<int>
{
    public int ID;
    /// <summary>An <see cref="ElementType"/>.</summary>
    public int Type;
    /// <summary>0 for a row of a stone.</summary>
    [TemplateReference(typeof(ResourceConfigData))] public int SkinID;
    [TemplateStrPool] public string sSkinIcon = "";
    /// <summary>1 for those that items unlock, as the row of <see cref="FashionData"/> says; 2 for those that come with a step.</summary>
    public int UnlockCondition;
    /// <summary>The soul stone; 0 for a row of a look.</summary>
    [TemplateReference(typeof(ItemData))] public int StoneID;
    public int colorLevel;

    public int GetKey() => ID;
}

public sealed class ElementResoureData : TemplateDict<int, ElementResoureTpl>
{
    readonly Dictionary<int, List<ElementResoureTpl>> dic_Type = [];

    protected override void OnRowFinished(ElementResoureTpl template)
    {
        if (!dic_Type.TryGetValue(template.Type, out var rows))
            dic_Type[template.Type] = rows = [];
        rows.Add(template);
    }

    /// <summary>In the table's order, to be read only.</summary>
    public static IReadOnlyList<ElementResoureTpl> GetResoureTplByType(ElementType type) =>
        TemplateManager.GetTemplateData<ElementResoureData>().Alive()?.dic_Type.GetValueOrDefault((int)type) ?? [];

    public static ElementResoureTpl? GetResoureTplByTypeSkinID(ElementType type, int skin) => GetResoureTplByType(type).FirstOrDefault(row => row.SkinID == skin);
}

/// <summary>A look of a servant that comes in exchange for things.</summary>
public sealed class ElementExchangeTpl : ITemplate<int>
{
    public int ID;
    /// <summary>An <see cref="Client.ElementType"/>.</summary>
    public int ElementType;
    [TemplateStrPool] public string sConsumeItem = "";
    /// <summary>The skills that it brings, as "630011:1".</summary>
    [TemplateStrPool] public string sAddSkill = "";
    /// <summary>The look.</summary>
    public int FashionId;
    /// <summary>The power that the player reads beside it.</summary>
    public int ShowFight;

    public IReadOnlyList<ElementSkill> sSkills => field ??= [.. ElementSkill.ReadAll(sAddSkill)];

    public int GetKey() => ID;
}

public sealed class ElementExchangeData : TemplateDict<int, ElementExchangeTpl>
{
    readonly Dictionary<int, ElementExchangeTpl> dic_skin = [];
    readonly Dictionary<string, ElementExchangeTpl> dic_skll = [];

    protected override void OnRowFinished(ElementExchangeTpl template)
    {
        dic_skin[template.FashionId] = template;
        foreach (var skill in template.sSkills)
            dic_skll[skill.sSkillID] = template;
    }

    static ElementExchangeData? Table => TemplateManager.GetTemplateData<ElementExchangeData>();

    public static ElementExchangeTpl? GetTpl(int id) => Table.Alive()?.GetTemplate(id, allowNull: true);
    public static ElementExchangeTpl? GetTplBySkinID(int skin) => Table.Alive()?.dic_skin.GetValueOrDefault(skin);
    /// <summary>By a skill that it brings: see <see cref="ElementSkill.sSkillID"/>.</summary>
    public static ElementExchangeTpl? GetTplBySkllID(string skill) => Table.Alive()?.dic_skll.GetValueOrDefault(skill);
}

/// <summary>A stone that an element takes in for good.</summary>
public sealed class SoulStoneTpl : ITemplate<int>
{
    /// <summary>The item.</summary>
    public int ID;
    /// <summary>How many of them one element can take in.</summary>
    public int MaxUseNum;
    /// <summary>What each gives: a row of <see cref="ElementPackData"/>.</summary>
    public int BasePak;

    public int GetKey() => ID;
}

public sealed class SoulStoneData : TemplateDict<int, SoulStoneTpl>
{
    public static SoulStoneTpl? GetTpl(int id) => TemplateManager.GetTemplateData<SoulStoneData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>A level of the servant's training, which goes on beside its growth.</summary>
public sealed class ServantLevelTpl : ITemplate<int>
{
    public int ID;
    /// <summary>What it takes to reach the next one.</summary>
    public int Exp;
    /// <summary>What this one gives: a row of <see cref="ElementPackData"/>.</summary>
    public int LevelPak;

    public int GetKey() => ID;
}

public sealed class ServantLevelData : TemplateDict<int, ServantLevelTpl>
{
    public static ServantLevelTpl? GetTpl(int level) => TemplateManager.GetTemplateData<ServantLevelData>()?.GetTemplate(level, allowNull: true);
}

/// <summary>A skill that the panel of servants shows beforehand.</summary>
public sealed class ServantSkillShowTpl : ITemplate<int>
{
    public int ID;
    /// <summary>With its level, as <see cref="ElementSkill.sSkillID"/> has it.</summary>
    public int SkillID;
    public int SkillOpen;

    public int GetKey() => ID;
}

public sealed class ServantSkillShowData : TemplateDict<int, ServantSkillShowTpl>
{
    public static ServantSkillShowTpl? GetTpl(int id) => TemplateManager.GetTemplateData<ServantSkillShowData>()?.GetTemplate(id, allowNull: true);
}
