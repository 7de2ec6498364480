namespace Vela.Client;

/// <summary>How a position is refined: with luck that is bought, or with a finer stone. <see cref="Max"/> is none of them.</summary>
public enum EquipBaptiseType { None, Normal, Gold, Item1, Item2, Max }

/// <summary>A position that can be refined. The table has them in the order of the list.</summary>
public sealed class BaptisePosTpl : ITemplate<int>
{
    public int ID;
    /// <summary>Of the role.</summary>
    public int OpenLevel;

    public int GetKey() => ID;
}

public sealed class BaptisePosData : TemplateDict<int, BaptisePosTpl>;

/// <summary>Between which values a refined property lies.</summary>
public sealed class BaptisePropTpl : ITemplate<string>
{
    public string ID = "";
    public int MinValue, MaxValue;

    public string GetKey() => ID;
}

public sealed class BaptisePropData : TemplateDict<string, BaptisePropTpl>;

/// <summary>How far a property can come in a slot, for a job and at some levels of strengthening.</summary>
public sealed class BaptisePropLimitTpl : ITemplate<int>
{
    public int ID;
    public int Index, Job;
    [TemplateStrPool] public string Property = "";
    /// <summary>Both belong to it.</summary>
    public int LowerStrLvl, UpperStrLvl;
    public int MaxValue;

    public int GetKey() => ID;

    public bool Fits(int index, int job, int strenLv) => Index == index && Job == job && LowerStrLvl <= strenLv && strenLv <= UpperStrLvl;
}

public sealed class BaptisePropLimitData : TemplateDict<int, BaptisePropLimitTpl>
{
    /// <summary>0 for a property that the slot can't have.</summary>
    public int GetMaxValue(int index, int job, int strenLv, string propName) =>
        Query(row => row.Property == propName && row.Fits(index, job, strenLv))?.MaxValue ?? 0;
}

/// <summary>What it takes to refine once, in one way and with so many properties locked.</summary>
public sealed class BaptiseConsumeTpl : ITemplate<int>
{
    public int ID;
    public int BaptiseType, LockPropNum;
    /// <summary>Ids with a colon and a count, separated by commas: what it always takes, and the finer stone.</summary>
    [TemplateStrPool] public string sRequiredItems = "", sOptionalItems = "";
    /// <summary>Types of currencies, with their amounts.</summary>
    [TemplateStrPool] public string sOptionalCapitals = "";
    /// <summary>The text that says what the stone does.</summary>
    [TemplateStrPool] public string Desc = "";

    // In the order of the texts
    public Dictionary<string, int> requireDic { get; private set; } = [];
    public Dictionary<string, int> optionDic { get; private set; } = [];
    public Dictionary<int, int> captialDic { get; private set; } = [];

    public int GetKey() => ID;

    void ITemplate.Init()
    {
        requireDic = TemplateUtilTools.FormatKeyNumber(sRequiredItems, [','], [':']);
        optionDic = TemplateUtilTools.FormatKeyNumber(sOptionalItems, [','], [':']);
        captialDic = [];
        foreach (var (type, amount) in TemplateUtilTools.FormatKeyNumber(sOptionalCapitals, [','], [':']))
            captialDic[TemplateUtilTools.IntParse(type)] = amount;
    }
}

public sealed class BaptiseConsumeData : TemplateDict<int, BaptiseConsumeTpl>
{
    readonly Dictionary<(int Type, int Locked), BaptiseConsumeTpl> _byWay = [];

    public override void Init()
    {
        _byWay.Clear();
        base.Init();
    }

    protected override void OnRowFinished(BaptiseConsumeTpl row) => _byWay.TryAdd((row.BaptiseType, row.LockPropNum), row);

    public BaptiseConsumeTpl? GetTpl(EquipBaptiseType type, int slotCount) => _byWay.GetValueOrDefault(((int)type, slotCount));

    /// <summary>The finer stones, each once.</summary>
    public List<string> GetUpgradeItemIDs() => [.. QueryAll(static row => row.optionDic.Count > 0).Select(static row => row.optionDic.First().Key).Distinct()];

    /// <summary>The way that takes an item; <see cref="EquipBaptiseType.Max"/> when none does.</summary>
    public EquipBaptiseType GetIDByItemID(string itemID) =>
        (EquipBaptiseType)(Query(row => row.optionDic.ContainsKey(itemID))?.BaptiseType ?? (int)EquipBaptiseType.Max);

    public BaptiseConsumeTpl? GetTplByItemID(string itemID, int count) => Query(row => row.LockPropNum == count && row.optionDic.ContainsKey(itemID));
}
