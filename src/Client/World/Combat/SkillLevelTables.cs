/*
 * Three tables about raising skills: the effects of each level, the skills of each job, and the
 * costs. Each keeps the rows by their own key and files them in OnRowFinished under a second key,
 * by which the instance lookups find them. Those lookups give null when nothing matches, so
 * callers have to check.
 */
namespace Vela.Client;

/// <summary>What a skill does at one of its levels.</summary>
public sealed class SkillUpgradeClientTpl : ITemplate<int>
{
    /// <summary>
    /// GetSkillDec reads the fields of this row by name through reflection: "{$data1}" takes data1.
    /// After renaming a field, descriptions that ask for the old name get an empty text and a
    /// logged warning.
    /// </summary>
    public int ID;
    [TemplateStrPool] public string sSkillId = "";
    public byte Level;
    public int AttackAdd;
    public float SkillDamageRate;
    /// <summary>For the description.</summary>
    public float data1, data2, data3, data4, data5;

    public int GetKey() => ID;
}

public sealed partial class SkillUpgradeClientData : TemplateDict<int, SkillUpgradeClientTpl>
{
    /// <summary>
    /// Holds one row for each pair of skill and level.
    /// </summary>
    readonly Dictionary<(string Skill, int Level), SkillUpgradeClientTpl> tplMap_IDAndLv = [];

    public static SkillUpgradeClientTpl? GetTpl(int id) => TemplateManager.GetTemplateData<SkillUpgradeClientData>()?.GetTemplate(id, allowNull: true);

    public SkillUpgradeClientTpl? GetTplByIDAndLv(string skillId, int lv) => tplMap_IDAndLv.GetValueOrDefault((skillId, lv));

    protected override void OnRowFinished(SkillUpgradeClientTpl template)
    {
        // TryAdd keeps the row that came first; a later one for the same pair is only reported.
        if (!tplMap_IDAndLv.TryAdd((template.sSkillId, template.Level), template))
            LogHelper.Warning($"[Skill] row {template.ID}: skill {template.sSkillId} has another row for level {template.Level}, which counts");
    }
}

/// <summary>When a job learns a skill, and how far it can be raised.</summary>
public sealed class SkillUpgradeConfigTpl : ITemplate<string>
{
    /// <summary>The skill.</summary>
    [TemplateReference(typeof(SkillMainData))] public string ID = "";
    [TemplateStrPool] public string sName = "";
    /// <summary>The job.</summary>
    public int CareerID;
    /// <summary>Place among the job's skills.</summary>
    public int SeqNo;
    public int LevelToUnlock, MaxLevel;

    public string GetKey() => ID;
}

public sealed class SkillUpgradeConfigData : TemplateDict<string, SkillUpgradeConfigTpl>
{
    readonly Dictionary<int, List<SkillUpgradeConfigTpl>> tplMap_Career = [];

    public static SkillUpgradeConfigTpl? GetTpl(string id) => TemplateManager.GetTemplateData<SkillUpgradeConfigData>()?.GetTemplate(id, allowNull: true);

    /// <summary>
    /// Hands out the table's own list, not a copy, so callers must not sort or change it. The rows
    /// stand in the order they were read, not by SeqNo.
    /// </summary>
    public List<SkillUpgradeConfigTpl>? GetTplsByCareerID(int careerId) => tplMap_Career.GetValueOrDefault(careerId);

    protected override void OnRowFinished(SkillUpgradeConfigTpl template)
    {
        // The first row of a job creates its list, so a job without rows has none rather than an
        // empty one.
        if (!tplMap_Career.TryGetValue(template.CareerID, out var rows))
            tplMap_Career[template.CareerID] = rows = [];
        rows.Add(template);
    }
}

/// <summary>What it costs to raise a skill to a level, by its place among the job's skills.</summary>
public sealed class SkillLevelCostConfigTpl : ITemplate<int>
{
    public int ID, SkillSeqNo, Level;
    /// <summary>The currency, a <see cref="MoneyRecordData.CapitalType"/>.</summary>
    public int CapitalType;
    public int CapitalAmount;

    public int GetKey() => ID;
}

public sealed class SkillLevelCostConfigData : TemplateDict<int, SkillLevelCostConfigTpl>
{
    /// <summary>
    /// The job is not part of the key: skills at the same place cost the same in all jobs.
    /// </summary>
    readonly Dictionary<(int Index, int Level), SkillLevelCostConfigTpl> tplMap_IndexAndLv = [];

    public static SkillLevelCostConfigTpl? GetTpl(int id) => TemplateManager.GetTemplateData<SkillLevelCostConfigData>()?.GetTemplate(id, allowNull: true);

    public SkillLevelCostConfigTpl? GetTplByIndexAndLv(int index, int lv) => tplMap_IndexAndLv.GetValueOrDefault((index, lv));

    /// <summary>
    /// Here the last row for a place and level wins, without a warning, unlike in
    /// SkillUpgradeClientData.
    /// </summary>
    protected override void OnRowFinished(SkillLevelCostConfigTpl template) => tplMap_IndexAndLv[(template.SkillSeqNo, template.Level)] = template;
}
