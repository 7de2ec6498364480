namespace Vela.Client;

/// <summary>A step of wings: it groups some levels, and has a look of its own. Steps are numbered from 1.</summary>
public sealed class WingStepConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>What it takes to come to this step, as "105080001:1;105070001:5".</summary>
    [TemplateStrPool] public string sConsumeItem = "";
    /// <summary>In percent.</summary>
    [TemplateStrPool] public string sProbability = "";
    /// <summary>Limits of what one failed try gives to the next ones, in percent.</summary>
    public byte MinBless, MaxBless;
    public short StepUpBlessVal, StepUpMaxVal;
    /// <summary>The highest level of this step. Levels count on from step to step.</summary>
    public short MaxWingLevel;
    /// <summary>The look that comes with it.</summary>
    public ushort Fashion;
    /// <summary>A key of the table WingAttributePack.</summary>
    public int PackageID;

    public int GetKey() => ID;
}

public sealed class WingStepConfigData : TemplateDict<int, WingStepConfigTpl>
{
    Dictionary<int, int>? dic_skill_step;

    public static int MaxStep => TemplateManager.GetTemplateData<WingStepConfigData>()?.GetAll().Count() ?? 0;
    public static WingStepConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<WingStepConfigData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The step that a look belongs to; 0 for looks that come by other ways.</summary>
    public static int GetStepBySkinID(int skinid) => TemplateManager.GetTemplateData<WingStepConfigData>()?.StepOf(skinid) ?? 0;

    int StepOf(int look) => (dic_skill_step ??= GetAll().ToDictionary(static row => (int)row.Fashion, static row => row.ID)).GetValueOrDefault(look);
}

/// <summary>What it takes to come to a level of wings, and what they give there.</summary>
public sealed class WingLevelConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>As "0:100": the kind of money and how much.</summary>
    [TemplateStrPool] public string sConsumeCapital = "", sConsumeItem = "";
    /// <summary>A key of the table WingAttributePack.</summary>
    [TemplateStrPool] public string sPropertyPak = "";

    public int GetKey() => ID;

    public int Pack => TemplateUtilTools.IntParse(sPropertyPak);
}

public sealed class WingLevelConfigData : TemplateDict<int, WingLevelConfigTpl>
{
    public static WingLevelConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<WingLevelConfigData>()?.GetTemplate(id, allowNull: true);
}
