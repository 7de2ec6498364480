namespace Vela.Client;

/// <summary>A jade. Its texts, of the types JadeName and JadeDec, have its number.</summary>
public sealed class JadeMainTpl : ITemplate<int>
{
    /// <summary>One that is raised level by level; others have a skill and one level.</summary>
    public const int Levelled = 1;

    public int ID;
    /// <summary>What has to be found to have it: "item:count".</summary>
    [TemplateStrPool] public string ConsumeItem = "";
    /// <summary>What it looks like, a row of Avatar.</summary>
    public int ModelID;
    public int Type;
    /// <summary>A colour from 1 to 6.</summary>
    public int Quality;
    [TemplateStrPool] public string Icon = "";

    public int GetKey() => ID;
}

public sealed class JadeMainData : TemplateDict<int, JadeMainTpl>
{
    public static JadeMainTpl? GetTpl(int id) => TemplateManager.GetTemplateData<JadeMainData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The first jade of a type, otherwise the first one; 0 when there are none.</summary>
    public static int GetFristByType(int type) =>
        TemplateManager.GetTemplateData<JadeMainData>()?.data is { Length: > 0 } rows ? (Array.Find(rows, row => row.Type == type) ?? rows[0]).ID : 0;

    /// <summary>The jade that an item belongs to; 0 for none.</summary>
    public static int GetJadeByItemID(string itemID) =>
        TemplateManager.GetTemplateData<JadeMainData>()?.data is { } rows ? Array.Find(rows, row => row.ConsumeItem.Contains(itemID, StringComparison.Ordinal))?.ID ?? 0 : 0;
}

/// <summary>A level of a jade.</summary>
public sealed class JadeLevelTpl : ITemplate<int>
{
    public int ID, JadeId;
    /// <summary>From 1 on.</summary>
    public int Level;
    /// <summary>What it takes to come here from the level below: "item:count,item:count".</summary>
    [TemplateStrPool] public string sConsumeItem = "";
    /// <summary>What the jade gives at this level, a row of JadeAttributePack.</summary>
    public int PackageId;
    /// <summary>The passive skill that comes with it; 0 for none.</summary>
    public int SkillId;

    public int GetKey() => ID;
}

public sealed class JadeSkillInfo
{
    public int SkillID, UnLockLv;
}

public sealed class JadeLevelData : TemplateDict<int, JadeLevelTpl>
{
    Dictionary<int, List<JadeSkillInfo>>? dicJadeSkills;

    public static JadeLevelTpl? GetTpl(int id) => TemplateManager.GetTemplateData<JadeLevelData>()?.GetTemplate(id, allowNull: true);
    public static JadeLevelTpl? GetTplByLevel(int id, int level) => TemplateManager.GetTemplateData<JadeLevelData>()?.Find(id, level);

    /// <summary>All skills of a jade, in the order of the table.</summary>
    public static List<JadeSkillInfo> GetJadeSkillList(int jadeID) => TemplateManager.GetTemplateData<JadeLevelData>()?.SkillsOf(jadeID) ?? [];

    /// <summary>None beyond the highest level.</summary>
    public JadeLevelTpl? Find(int jade, int level) => Query(row => row.JadeId == jade && row.Level == level);

    public List<JadeSkillInfo> SkillsOf(int jade)
    {
        dicJadeSkills ??= (data ?? []).Where(static row => row.SkillId != 0).GroupBy(static row => row.JadeId)
            .ToDictionary(static rows => rows.Key, static rows => rows.Select(static row => new JadeSkillInfo { SkillID = row.SkillId, UnLockLv = row.Level }).ToList());
        return dicJadeSkills.GetValueOrDefault(jade) ?? [];
    }

    public override void Init()
    {
        dicJadeSkills = null;
        base.Init();
    }
}

/// <summary>What levels of jades give.</summary>
public sealed class JadeAttributePackData : TemplateDict<int, BasePropTpl>
{
    public static BasePropTpl? GetTpl(int id) => TemplateManager.GetTemplateData<JadeAttributePackData>()?.GetTemplate(id, allowNull: true);
}
