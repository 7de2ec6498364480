namespace Vela.Client;

/// <summary>A beast that comes along.</summary>
public sealed class BeastConfigTpl : ITemplate<int>
{
    /// <summary>From 1 on: it says which places for gear are the beast's.</summary>
    public int ID;
    /// <summary>What it gives by itself: a row of <see cref="BeastAttributePackData"/>.</summary>
    public int PackID;
    /// <summary>Passive skills with their levels: "619401:1,619402:2".</summary>
    [TemplateStrPool] public string Skills = "";
    [TemplateStrPool] public string Icon = "";

    public int GetKey() => ID;
}

public sealed class BeastConfigData : TemplateDict<int, BeastConfigTpl>;

/// <summary>A place for gear of a beast.</summary>
public sealed class BeastBoxConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The lowest colour level that it takes.</summary>
    public int LowColor;
    public int BeastId;
    /// <summary>A <see cref="BeastSlotType"/>.</summary>
    public int SlotType;

    public int GetKey() => ID;
}

public sealed class BeastBoxConfigData : TemplateDict<int, BeastBoxConfigTpl>
{
    /// <summary>By beast.</summary>
    public Dictionary<int, List<BeastBoxConfigTpl>> tDic { get; } = [];

    public override void Init()
    {
        tDic.Clear();
        base.Init();
    }

    protected override void OnRowFinished(BeastBoxConfigTpl row)
    {
        if (!tDic.TryGetValue(row.BeastId, out var places))
            tDic[row.BeastId] = places = [];
        places.Add(row);
    }

    /// <summary>The lowest colour that a place takes; 0 for one without a row.</summary>
    public int LowColorOf(int beast, int slot)
    {
        foreach (var place in tDic.GetValueOrDefault(beast) ?? [])
            if (place.SlotType == slot)
                return place.LowColor;
        return 0;
    }

    /// <inheritdoc cref="LowColorOf"/>
    public static int GetColor(int id, int slotType) => TemplateManager.GetTemplateData<BeastBoxConfigData>()?.LowColorOf(id, slotType) ?? 0;
}

/// <summary>A level to which a piece of one colour can be strengthened.</summary>
public sealed class BeastStrConfigTpl : ITemplate<int>
{
    public int ID;
    /// <summary>From this level to the next.</summary>
    public int NeedExp;
    /// <summary>Numbers.</summary>
    [TemplateStrPool] public string ColorLevel = "", Level = "";

    public int GetKey() => ID;
}

public sealed class BeastStrConfigData : TemplateDict<int, BeastStrConfigTpl>
{
    /// <summary>By colour level and level: see <see cref="KeyOf"/>.</summary>
    public Dictionary<int, BeastStrConfigTpl> allMap { get; } = [];

    public static int KeyOf(int color, int level) => color << 16 | level;

    public override void Init()
    {
        allMap.Clear();
        base.Init();
    }

    protected override void OnRowFinished(BeastStrConfigTpl row)
    {
        if (!allMap.TryAdd(KeyOf(int.Parse(row.ColorLevel), int.Parse(row.Level)), row))
            LogHelper.Debug($"[Beasts] colour {row.ColorLevel} has the level {row.Level} twice");
    }

    /// <summary>What it takes to the next level; -1 for a level that there isn't.</summary>
    public int NeedOf(int color, int level) => allMap.GetValueOrDefault(KeyOf(color, level))?.NeedExp ?? -1;

    /// <summary>Whether this level lies above the last one.</summary>
    public static bool IsFullLv(int colorLv, int lv) => TemplateManager.GetTemplateData<BeastStrConfigData>()?.allMap.ContainsKey(KeyOf(colorLv, lv)) != true;

    /// <inheritdoc cref="NeedOf"/>
    public static int GetNeedExp(int colorLv, int lv) => TemplateManager.GetTemplateData<BeastStrConfigData>()?.NeedOf(colorLv, lv) ?? -1;
}

/// <summary>Which further properties a piece with so many stars gets: numbers of <see cref="BeastDebrisModifyMapData"/>, and how many of them.</summary>
public sealed class BeastDebrisRandomPropTpl : ITemplate<int>
{
    public int ID, DebrisID, Star;
    [TemplateStrPool] public string RandomWeight1 = "", RandomWeight2 = "";
    public int Num1, Num2;

    public int GetKey() => ID;
}

public sealed class BeastDebrisRandomPropData : TemplateDict<int, BeastDebrisRandomPropTpl>
{
    readonly Dictionary<(int Piece, int Stars), BeastDebrisRandomPropTpl> _byPiece = [];

    public override void Init()
    {
        _byPiece.Clear();
        base.Init();
    }

    protected override void OnRowFinished(BeastDebrisRandomPropTpl row) => _byPiece[(row.DebrisID, row.Star)] = row;

    public BeastDebrisRandomPropTpl? Find(int id, int star) => _byPiece.GetValueOrDefault((id, star));

    public static BeastDebrisRandomPropTpl? GetTplByIDandStar(int id, int star) => TemplateManager.GetTemplateData<BeastDebrisRandomPropData>()?.Find(id, star);
}
