namespace Vela.Client;

/// <summary>What a step of strengthening costs at a position.</summary>
public sealed class EquipStrengthenTpl : ITemplate<int>
{
    public int ID;
    /// <summary>The step that is reached.</summary>
    public int Level;
    public int EquipPos;
    /// <summary>Types of currencies and ids of items, each with a colon and an amount, separated by commas.</summary>
    [TemplateStrPool] public string sCapitals = "", sItems = "";

    /// <summary>The amount of each currency, in the order of the data.</summary>
    public Dictionary<int, long> capitalDic { get; } = [];
    public Dictionary<string, int> itemDic { get; private set; } = [];

    public int GetKey() => ID;

    void ITemplate.Init()
    {
        foreach (var cost in sCapitals.Split(',', StringSplitOptions.RemoveEmptyEntries))
            if (cost.Split(':') is [var type, var amount])
                capitalDic[int.Parse(type)] = long.Parse(amount);
        itemDic = TemplateUtilTools.FormatKeyNumber(sItems, [','], [':']);
    }
}

public sealed class EquipStrengthenData : TemplateDict<int, EquipStrengthenTpl>
{
    readonly Dictionary<(int Level, int Position), EquipStrengthenTpl> _steps = [];

    public static EquipStrengthenTpl? GetTpl(int lv, int pos) => TemplateManager.GetTemplateData<EquipStrengthenData>()?._steps.GetValueOrDefault((lv, pos));

    protected override void OnRowFinished(EquipStrengthenTpl template) => _steps.TryAdd((template.Level, template.EquipPos), template);
}

/// <summary>How far equipment of a step can be strengthened.</summary>
public sealed class EquipStrengthenLimitTpl : ITemplate<int>
{
    /// <summary>The <see cref="EquipItemInfo.EquipStep"/>.</summary>
    public int ID;
    /// <summary>The last step for each colour level from 0, separated by commas.</summary>
    [TemplateStrPool] public string sLimitArgs = "";

    /// <summary><see cref="sLimitArgs"/>, taken apart.</summary>
    public int[] Limits => field ??= TemplateUtilTools.FormatIntDot(sLimitArgs);

    public int GetKey() => ID;
}

public sealed class EquipStrengthenLimitData : TemplateDict<int, EquipStrengthenLimitTpl>;

/// <summary>What strengthening gives: a million, ten thousand for each position, and the step.</summary>
public sealed class EquipStrPackData : TemplateDict<int, BasePropTpl>;

/// <summary>What the elves of equipment give.</summary>
public sealed class EquipElfAttributePackData : TemplateDict<int, BasePropTpl>;
