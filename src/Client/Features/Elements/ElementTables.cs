namespace Vela.Client;

/// <summary>What grows beside the role: by levels, and with each step into another look.</summary>
public enum ElementType { NONE_ELEMENT, RIDE_ELEMENT, SERVANT_ELEMENT, IMMORTAL_WEAPON_ELEMENT, MAX_ELEMENT_NUM }

/// <summary>How an element grows. Its number is an <see cref="ElementType"/>, as in the tables of levels and steps.</summary>
public sealed class ElementMainTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Levels to a step.</summary>
    public int StepRate;
    /// <summary>With a level it makes the number of its pack in ElementPack.</summary>
    public int LevelBasePak;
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

/// <summary>A look that an element can have.</summary>
public sealed class ElementResoureTpl : ITemplate<int>
{
    public int ID;
    /// <summary>An <see cref="ElementType"/>.</summary>
    public int Type;
    [TemplateReference(typeof(ResourceConfigData))] public int SkinID;
    [TemplateStrPool] public string sSkinIcon = "";
    /// <summary>1 for those that items unlock, as the row of <see cref="FashionData"/> says; 2 for those that come with a step.</summary>
    public int UnlockCondition;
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
}
