namespace Vela.Client;

/// <summary>Where a passive skill comes from.</summary>
public enum PassiveSkillType { None, RoleSkill, ServantSkill, JadeSkill, SacredgearSkill, GodWeaponSkill, GuildSkill, MountSkill }

public sealed class PassiveSkillRegTpl : ITemplate<string>
{
    /// <summary>The passive skill's number.</summary>
    public string ID = "";
    [TemplateStrPool] public string sIcon = "";
    /// <summary>A <see cref="PassiveSkillType"/>.</summary>
    public byte SkillPath;
    /// <summary>The text that names its form.</summary>
    public int SkillForm;
    /// <summary>The highest level.</summary>
    public int Max;

    public string GetKey() => ID;
}

public sealed class PassiveSkillRegData : TemplateDict<string, PassiveSkillRegTpl>
{
    readonly Dictionary<PassiveSkillType, List<string>> passiveSkillMap = [];

    public static PassiveSkillRegTpl? GetTpl(string id) => TemplateManager.GetTemplateData<PassiveSkillRegData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The skills from one source; none when there are none.</summary>
    public List<string>? GetTplList(PassiveSkillType type) => passiveSkillMap.GetValueOrDefault(type);

    protected override void OnRowFinished(PassiveSkillRegTpl template)
    {
        if (!passiveSkillMap.TryGetValue((PassiveSkillType)template.SkillPath, out var ids))
            passiveSkillMap[(PassiveSkillType)template.SkillPath] = ids = [];
        ids.Add(template.ID);
    }
}

/// <summary>One level of a passive skill, and what it costs to reach it.</summary>
public sealed class PassiveSkillTpl : ITemplate<string>
{
    /// <summary>The skill's number and the level in three digits.</summary>
    public string id = "";
    /// <summary>"PlayerPropAdd", a property and what is added, separated by commas.</summary>
    [TemplateStrPool] public string PropList = "";
    /// <summary>"item:count".</summary>
    [TemplateStrPool] public string ConsumeItem = "";
    /// <summary>"skill:level", on the first level.</summary>
    [TemplateStrPool] public string UnlockTerm = "";
    public int ConsumeSkillExp;
    /// <summary>Without the item, and with it.</summary>
    [TemplateStrPool] public string UpgradeRate = "";

    public string GetKey() => id;
}

public sealed class PassiveSkillData : TemplateDict<string, PassiveSkillTpl>
{
    public static PassiveSkillTpl? GetTpl(string key) => TemplateManager.GetTemplateData<PassiveSkillData>()?.GetTemplate(key, allowNull: true);
    public static PassiveSkillTpl? GetPassivitySkillGradeInfo(int id, int level) => TemplateManager.GetTemplateData<PassiveSkillData>()?.GetGrade(id, level);
    public PassiveSkillTpl? GetGrade(int id, int level) => GetTemplate($"{id}{level:000}", allowNull: true);

    /// <summary>What a level adds, for the player to read.</summary>
    public static string GetPassivitySkillDes(int id, int level)
    {
        if (GetPassivitySkillGradeInfo(id, level)?.PropList.Split(',') is not ["PlayerPropAdd", var name, var text])
            return "";
        _ = int.TryParse(text, out var value);
        return $"{Local(name)}+{UtilsProp.GetPorpValueStr(name, value)}";
    }
}
