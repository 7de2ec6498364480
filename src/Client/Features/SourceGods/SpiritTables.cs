namespace Vela.Client;

/// <summary>Where gear of a source god is worn.</summary>
public enum GodEquipType { None, Head, Clothes, Trousers, Shoes, Weapons, Hand, Necklace, Ring }

public sealed partial class SpiritEquipConfigData
{
    /// <summary>The stone that helps when pieces are put together.</summary>
    public static string Stone => GameConfigManager.GetStrVal("SourceGodStone");

    /// <summary>The piece of a slot and colour.</summary>
    public string? GetStrId(int slotType, int colorLevel) =>
        GetAll().FirstOrDefault(row => row.slotType == slotType && row.iColorLevel == colorLevel && row.strID != Stone)?.strID;
}

/// <summary>What three pieces of a colour become.</summary>
public sealed class SpiritUpgradePropClientTp1 : ITemplate<int>
{
    public int Id;
    /// <summary>That of the three.</summary>
    public int color;
    /// <summary>The colours that may come of it, one or two: "3,4".</summary>
    [TemplateStrPool] public string Maybe = "";
    /// <summary>For each number of stones, from none on, the chances of all colours from 2 on, in percent: "0,90,10,0;0,75,25,0".</summary>
    [TemplateStrPool] public string Random = "";

    public int GetKey() => Id;
}

public sealed class SpiritUpgradePropClientData : TemplateDict<int, SpiritUpgradePropClientTp1>
{
    const int FirstColor = 2;

    IEnumerable<SpiritUpgradePropClientTp1> RowsOf(int color) => GetAll().Where(row => row.color == color);

    /// <summary>The colours that may come of three pieces; none for those that become nothing better.</summary>
    public List<string> MayGetColorLever(int color) => [.. RowsOf(color).SelectMany(static row => row.Maybe.Split(',', StringSplitOptions.RemoveEmptyEntries))];

    /// <summary>Their chances in percent with so many stones.</summary>
    public List<string> GetProbability(int color, int number)
    {
        var chances = new List<string>();
        foreach (var row in RowsOf(color))
        {
            var groups = row.Random.Split(';');
            var parts = groups[Math.Clamp(number, 0, groups.Length - 1)].Split(',');
            chances.AddRange(row.Maybe.Split(',').Take(2).Select(maybe => parts.ElementAtOrDefault(TemplateUtilTools.IntParse(maybe) - FirstColor) ?? "0"));
        }
        return chances;
    }

    /// <summary>How many stones an order takes at most.</summary>
    /// <param name="limits">The constant "SourceGodEquipStoneNum": a number for each colour, from 2 on.</param>
    /// <param name="color">Of the pieces; 0 while there are none.</param>
    public static int MostStones(string limits, int color) => TemplateUtilTools.IntParse(limits.Split(',').ElementAtOrDefault(Math.Max(color - FirstColor, 0)) ?? "");
}

/// <summary>What is added to a piece by chance.</summary>
public sealed class SpiritRandomPropTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The piece.</summary>
    public int SpiritEquipID;
    /// <summary>Blue packs to choose from, and how many of them.</summary>
    [TemplateStrPool] public string RandomWeight1 = "";
    public int Num1;
    /// <summary>The same of purple ones. The first three are shown of a piece that nobody has yet.</summary>
    [TemplateStrPool] public string RandomWeight2 = "";
    public int Num2;

    public int GetKey() => ID;
}

public sealed class SpiritRandomPropData : TemplateDict<int, SpiritRandomPropTpl>
{
    readonly Dictionary<int, SpiritRandomPropTpl> _byPiece = [];

    public override void Init()
    {
        _byPiece.Clear();
        base.Init();
    }

    protected override void OnRowFinished(SpiritRandomPropTpl template) => _byPiece.TryAdd(template.SpiritEquipID, template);

    public SpiritRandomPropTpl? GetTpl(int equipId) => _byPiece.GetValueOrDefault(equipId);
}

/// <summary>Packs of spirit gear by their numbers.</summary>
public static class SpiritPacks
{
    public static SpiritAttributePackTp1 Sum(IEnumerable<int> packs)
    {
        var (sum, rows) = (new SpiritAttributePackTp1(), TemplateManager.GetTemplateData<SpiritAttributePackData>());
        foreach (var pack in packs)
            sum = sum.CombinePack(rows?.GetTemplate(pack, allowNull: true)) ?? sum; // an unknown one is empty
        return sum;
    }

    public static SpiritAttributePackTp1 Sum(string packs) => Sum(BeastPacks.Numbers(packs));
}
