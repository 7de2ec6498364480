/*
 * Holds the template tables for companions, their looks, level costs and skins, and the record of
 * the skins that the role has. The static lookups fetch their table through TemplateManager and
 * give null, 0 or an empty list while it isn't loaded. A level cost is found by a composed key,
 * while looks and skins are filtered from the whole table by companion. MarkLevelUp.Init has to
 * turn the cost texts into item and count before the costs are read. The record tells its
 * listeners of each new row.
 */
namespace Vela.Client;

/// <summary>A companion that the role collects and raises.</summary>
public sealed class Mark : ITemplate<string>
{
    public string id = "", markName = "";
    public int level;
    public string model = "", icon = "";
    public int type;
    /// <summary>Its size while it runs, and otherwise.</summary>
    public float runScale, Scale;
    public string comeFrom = "", Effect = "";
    public float EffectTime;
    public string Story = "", skillId = "", skillName = "", skillIcon = "", skillDes = "";

    public bool isHave { get; set; }
    public bool isNew { get; set; }

    public string GetKey() => id;

    /// <summary>As before the role had it.</summary>
    public void Reset() => (level, isHave, isNew) = (1, false, false);
}

public sealed class MarkData : TemplateDict<string, Mark>;

/// <summary>How a companion looks from a level on.</summary>
public sealed class TplMarkModel : ITemplate<string>
{
    /// <summary>Of the companion.</summary>
    public string ID = "";
    public int Level;
    public string Resource = "", Effect = "", Icon = "";

    public string GetKey() => $"{ID}_{Level}";
}

public sealed class MarkModelData : TemplateDict<string, TplMarkModel>
{
    static IEnumerable<TplMarkModel> RowsOf(string name) => TemplateManager.GetTemplateData<MarkModelData>()?.GetData().Where(row => row.ID == name) ?? [];

    /// <summary>The rows at which the icon changes.</summary>
    public static List<TplMarkModel> GetDifferentIconList(string name)
    {
        // Compares each row with the one before, so the result depends on the order of the table.
        // Icons a, a, b, a give the first, third and fourth row; a leading row with an empty icon
        // is left out, since the start is empty too.
        var (icon, changes) = ("", new List<TplMarkModel>());
        foreach (var row in RowsOf(name))
            if (row.Icon != icon)
            {
                icon = row.Icon;
                changes.Add(row);
            }
        return changes;
    }

    public static int GetMarkMaxLevel(string name) => RowsOf(name).Select(static row => row.Level).DefaultIfEmpty().Max();
}

/// <summary>What the next level of a companion costs.</summary>
public sealed class MarkLevelUp : ITemplate<string>
{
    /// <summary>So much of an item.</summary>
    public readonly record struct ItemCostInfo(string iteId, int num);

    public string markID = "";
    public int level, lvUpCoin, onceCost;
    /// <summary>"item:count"</summary>
    public string onceCostList = "", lvCostList = "";
    public string extraDes = "";
    public int extraPackage, activatePropPackage;

    /// <summary>
    /// Unset until Init has run: iteId is null then, not empty.
    /// </summary>
    ItemCostInfo _levelUp, _once;

    public string lvUpId => _levelUp.iteId;
    public int lvUpNum => _levelUp.num;
    public string batiseItemID => _once.iteId;
    public int batisNum => _once.num;

    public string GetKey() => $"{markID}_{level}";

    /// <summary>
    /// Has to run once per row, after its texts are set. "100:5" becomes item "100" and count 5;
    /// "100" or "100:5:1" isn't a pair and costs nothing.
    /// </summary>
    public void Init()
    {
        (_levelUp, _once) = (Cost(lvCostList), Cost(onceCostList));
        // The texts aren't needed any more. A second Init would parse the empty ones and turn both
        // costs to nothing.
        lvCostList = onceCostList = "";
    }

    /// <summary>A text of another form costs nothing.</summary>
    static ItemCostInfo Cost(string text) => text.Split(':') is [var item, var count] ? new(item, TemplateUtilTools.IntParse(count)) : new("", 0);
}

public sealed class MarkLevelUpData : TemplateDict<string, MarkLevelUp>
{
    /// <summary>
    /// The key has to be put together as in MarkLevelUp.GetKey, or nothing is found.
    /// </summary>
    public static MarkLevelUp? GetMarkLevelUp(string markId, int level) => TemplateManager.GetTemplateData<MarkLevelUpData>()?.GetTemplate($"{markId}_{level}");
}

/// <summary>A skin of a companion.</summary>
public sealed class TplMarkApperance : ITemplate<string>
{
    public string MarkID = "";
    public int ID, PropPackage;
    public string SkinID = "", ItemCost = "";
    public int NeedMarkLv;
    public string NeedSkinID = "", Effect = "", MarkSkinLevel = "";

    /// <summary>
    /// A companion can have several skins, so the key is the skin and not MarkID.
    /// </summary>
    public string GetKey() => SkinID;
}

public sealed class MarkApperanceData : TemplateDict<string, TplMarkApperance>
{
    public static List<TplMarkApperance> GetMarkApperanceList(string markID) =>
        [.. TemplateManager.GetTemplateData<MarkApperanceData>()?.GetData().Where(row => row.MarkID == markID) ?? []];

    /// <summary>The one with the highest number; of equal ones the last.</summary>
    public static TplMarkApperance? GetMaxMark(List<TplMarkApperance> rows) => Enumerable.Reverse(rows).MaxBy(static row => row.ID);
}

/// <summary>The skins that the role has.</summary>
public sealed class MarkAppearanceRecordData() : RecordData<string, MarkAppearanceRecordItem>(columns: 2, values => new(values), keyColumn: 1, missingKey: "")
{
    public UserDelegate AddMarkAppearanceCallBack { get; } = new();

    /// <summary>The number of the skin, as a text.</summary>
    public override string GetKey(Core.GameTable table, int nRow) => new RecordItem(table.GetRow(nRow)).GetInt32(1, missing: 0).ToString();

    public override void OnRecordNewRow(CGameObject obj, Core.GameTable table, int nRow)
    {
        // The base class handles the row first; listeners get no arguments and have to read the
        // record themselves.
        base.OnRecordNewRow(obj, table, nRow);
        AddMarkAppearanceCallBack.ExecuteCalls([]);
    }
}

public readonly record struct MarkAppearanceRecordItem(RecordItem Values) : IRecordItem
{
    public int id => Values.GetInt32(column: 0, missing: 0);
    public int skinID => Values.GetInt32(column: 1, missing: 0);
}
