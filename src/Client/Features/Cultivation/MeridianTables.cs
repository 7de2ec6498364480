using static Vela.Client.TemplateUtilTools;

namespace Vela.Client;

/// <summary>A place on a skill's list of meridians. Each type has six.</summary>
public sealed class Meridian
{
    const int PlacesOfType = 6;

    public int type, index, ID, Pos;
    public string name = "", spriteName = "";

    /// <summary>Counted through all types, from 1.</summary>
    public int pos => type * PlacesOfType + index + 1;
}

/// <summary>What a level of a meridian takes.</summary>
public sealed class MeridianLvUpTemplate : ITemplate<string>
{
    public string id = "";
    public int roleLimitLv, costSkillPoint, capitalType, capitalAmount;
    public string propList = "";
    /// <summary>"skill,level" and "item,count". They are empty once they were read.</summary>
    public string meridianNeedTerm = "", costItem = "";

    public int preSkillId { get; private set; }
    public int preSkillLv { get; private set; }
    public string costItemId { get; private set; } = "";
    public int costItemCount { get; private set; }

    public string GetKey() => id;

    public void Init()
    {
        if (meridianNeedTerm.Split(',') is [var skill, var level])
            (preSkillId, preSkillLv) = (IntParse(skill, 1), IntParse(level, 1));
        if (costItem.Split(',') is [var item, var count])
            (costItemId, costItemCount) = (item, IntParse(count, 1));
        meridianNeedTerm = costItem = "";
    }
}

public sealed class MeridianLvUpData : TemplateDict<string, MeridianLvUpTemplate>;

/// <summary>An item that brings experience to meridians, so many times.</summary>
public sealed class TplMeridianExpItem : ITemplate<string>
{
    public int AddExp, MaxUseNum;
    public string ID = "";

    public string GetKey() => ID;
}

public sealed class MeridianExpItemData : TemplateDict<string, TplMeridianExpItem>;

public sealed class TplMeridianLevel : ITemplate<int>
{
    public int ID, NeedExp;
    /// <summary>What the level gives: a row of TrainStatePack.</summary>
    public int PropertyPak;

    public BasePropTpl? Pack => TrainStatePackData.GetTpl(PropertyPak);

    public int GetKey() => ID;
}

public sealed class MeridianLevelData : TemplateDict<int, TplMeridianLevel>
{
    public static TplMeridianLevel? GetTpl(int level) => TemplateManager.GetTemplateData<MeridianLevelData>()?.GetTemplate(level, allowNull: true);
}

/// <summary>What a type of meridians is for, for each job.</summary>
public sealed class TplMeridianTrend : ITemplate<string>
{
    public int ID, Job, Type;
    public string Des = "";

    public string GetKey() => $"{Job}_{Type}";
}

public sealed class MeridianTrendData : TemplateDict<string, TplMeridianTrend>;

/// <summary>A point that opens a skill, after another one.</summary>
public sealed class AcupointTemplate : ITemplate<int>
{
    public int id, prevSkillId, prevSkillLv, activeSkillId;
    public string consumeItem = "";

    public int GetKey() => id;
}

public sealed class AcupointData : TemplateDict<int, AcupointTemplate>
{
    public AcupointTemplate? GetAcupointBySkillId(int skill) => Array.Find(GetAll(), row => row.activeSkillId == skill);
    /// <summary>The one that follows a skill.</summary>
    public AcupointTemplate? GetAcupointByPrevId(int skill) => Array.Find(GetAll(), row => row.prevSkillId == skill);
    public AcupointTemplate? GetAcupointInfoById(int id) => GetTemplate(id, allowNull: true);
    public bool IsAcupoint(int skill) => GetAcupointBySkillId(skill) is not null;
}

/// <summary>A point with the gem that is set there.</summary>
public sealed class AcupointInfo
{
    public AcupointTemplate? acupointTemlate;
    public string? gemId;
    public int gemLv;

    public void Reset() => (gemId, gemLv) = (null, 0);
}

/// <summary>How many of an item the role has used for its meridians.</summary>
public readonly record struct MeridianUseItem(RecordItem Values) : IRecordItem
{
    public string itemId => Values.GetString(column: 0, missing: "");
    public int useNum => Values.GetInt32(column: 1, missing: 0);
}

public sealed class UseMeridianItemRecordData() : RecordData<string, MeridianUseItem>(columns: 2, static values => new(values))
{
    public int GetUseNumById(string item) => HasKey(item) ? GetValue(item).useNum : 0;
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.UseMeridianItemRec)]
    public UseMeridianItemRecordData useMeridianItem { get; } = new();
}
