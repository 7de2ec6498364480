/*
 * Groups the growth rows of the table by companion and level, so that callers can ask what a
 * property is worth at a mark's level or at the next. Each finished row becomes one Attri in
 * OnRowFinished; the static lookups then reach the loaded table through TemplateManager and answer
 * 0 where something is missing. The Attri objects also hold the current progress in value, so
 * table and progress share one object, and ResetMarkValue wipes the progress without touching what
 * was loaded.
 */
namespace Vela.Client;

public enum AttrType { NULL, HP, ATT, DEF, CRITICAL, DOD, HIT, THOUGH, MISS, Str, Dex, Sta }

/// <summary>One property of a companion at a level, and how far the role has raised it.</summary>
public sealed class Attri
{
    public AttrType type;
    public float rate;
    /// <summary>Full at this value.</summary>
    public int conciseMax;
    public string propName = "";
    /// <summary>
    /// haveValue comes from the value column of the table, while value starts at 0 and holds the
    /// progress that canBreak compares with conciseMax.
    /// </summary>
    public int value, haveValue;

    public bool canBreak => value >= conciseMax;

    public void Reset() => value = 0;
}

/// <summary>How the properties of a companion grow.</summary>
public sealed class MarkPropGrowInfo
{
    /// <summary>By level.</summary>
    public Dictionary<int, List<Attri>> attrDic { get; } = [];

    /// <summary>All properties of a level are full, so the next one can come.</summary>
    public bool CanBreak(int level) => attrDic.TryGetValue(level, out var all) && all.TrueForAll(static one => one.canBreak);
}

public sealed class MarkPropGrowTemplate : ITemplate<string>
{
    public string ID = "", markID = "";
    public int level;
    public string propName = "";
    public int value;
    public float rate;
    public int conciseMax, min, max;

    public string GetKey() => ID;
}

public sealed class MarkPropGrowData : TemplateDict<string, MarkPropGrowTemplate>
{
    /// <summary>By companion.</summary>
    public Dictionary<string, MarkPropGrowInfo> markPropGrowDic { get; } = [];

    public override void Init()
    {
        // OnRowFinished only adds, so a second Init without this would leave the old entries
        // beside the new ones.
        markPropGrowDic.Clear();
        base.Init();
    }

    protected override void OnRowFinished(MarkPropGrowTemplate row)
    {
        if (!markPropGrowDic.TryGetValue(row.markID, out var info))
            markPropGrowDic[row.markID] = info = new();
        if (!info.attrDic.TryGetValue(row.level, out var level))
            info.attrDic[row.level] = level = [];
        level.Add(new() { type = getAttType(row.propName), haveValue = row.value, rate = row.rate, propName = row.propName, conciseMax = row.conciseMax });
    }

    public static MarkPropGrowInfo? GetMarkPropById(string markId) => TemplateManager.GetTemplateData<MarkPropGrowData>()?.markPropGrowDic.GetValueOrDefault(markId);

    /// <summary>
    /// levelsOn is 0 for the mark's own level and 1 for the next. The match is on propName, not on
    /// the AttrType, and the first row wins if a property comes twice.
    /// </summary>
    static Attri? Find(Mark? mark, int levelsOn, string type) =>
        mark is null ? null : GetMarkPropById(mark.id)?.attrDic.GetValueOrDefault(mark.level + levelsOn)?.Find(one => one.propName == type);

    public static int GetHaveValueByIDAndPropType(Mark? mark, string type) => Find(mark, 0, type)?.haveValue ?? 0;
    public static int GetNextLvHaveValueByIDAndPropType(Mark? mark, string type) => Find(mark, 1, type)?.haveValue ?? 0;
    /// <summary>
    /// Gives the ceiling of the next level, conciseMax, not what the property is worth there.
    /// </summary>
    public static int GetNextLvPropByIDAndPropType(Mark? mark, string type) => Find(mark, 1, type)?.conciseMax ?? 0;

    public static int getMaxLevel(string markId) => GetMarkPropById(markId)?.attrDic.Keys.DefaultIfEmpty().Max() ?? 0;

    public static void ResetMarkValue()
    {
        foreach (var info in TemplateManager.GetTemplateData<MarkPropGrowData>()?.markPropGrowDic.Values.ToArray() ?? [])
            foreach (var one in info.attrDic.Values.SelectMany(static all => all))
                one.Reset();
    }

    /// <summary>
    /// Case counts: "Str" is known, "str" gives NULL.
    /// </summary>
    public static AttrType getAttType(string att) => att switch
    {
        "HPAdd" => AttrType.HP,
        "AttackAdd" => AttrType.ATT,
        "DefendAdd" => AttrType.DEF,
        "CritAdd" => AttrType.CRITICAL,
        "DOD" => AttrType.DOD,
        "HitAdd" => AttrType.HIT,
        "TougAdd" => AttrType.THOUGH,
        "MissAdd" => AttrType.MISS,
        "Str" => AttrType.Str,
        "Dex" => AttrType.Dex,
        "Sta" => AttrType.Sta,
        _ => AttrType.NULL,
    };
}
