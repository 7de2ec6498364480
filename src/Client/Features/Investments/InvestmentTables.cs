namespace Vela.Client;

/// <summary>What a day of the 28 brings, to roles of some levels.</summary>
public sealed class VipInvestmentTpl : ITemplate<int>
{
    public int ID;
    /// <summary>From 1 on.</summary>
    public int Day;
    /// <summary>Both are among them.</summary>
    public int LowerLevel, UpperLevel;
    public int RewardID;

    public int GetKey() => ID;
}

public sealed class VipInvestmentData : TemplateDict<int, VipInvestmentTpl>
{
    ILookup<int, VipInvestmentTpl>? dic_VipInvestmentIndexLevel;

    public static VipInvestmentTpl? GetTpl(int id) => TemplateManager.GetTemplateData<VipInvestmentData>()?.GetTemplate(id, allowNull: true);

    /// <summary>What a day brings to a role of this level; none for one that isn't named.</summary>
    public VipInvestmentTpl? GetTplsByIndexAndLevel(int index, int level) =>
        (dic_VipInvestmentIndexLevel ??= GetData().ToLookup(static row => row.Day))[index].FirstOrDefault(row => row.LowerLevel <= level && level <= row.UpperLevel);
}

/// <summary>A tier of the growth investment.</summary>
public sealed class GoldInvestmentClientTpl : ITemplate<int>
{
    /// <summary>From 1 on, without gaps.</summary>
    public int ID;
    /// <summary>Its price in gold.</summary>
    public int Level;

    public int GetKey() => ID;
}

public sealed class GoldInvestmentClientData : TemplateDict<int, GoldInvestmentClientTpl>
{
    public static GoldInvestmentClientTpl[] All => TemplateManager.GetTemplateData<GoldInvestmentClientData>()?.GetAll() ?? [];
    public static GoldInvestmentClientTpl? GetTpl(int id) => TemplateManager.GetTemplateData<GoldInvestmentClientData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>What the growth investment gives back at a level.</summary>
public sealed class GoldInvestmentTpl : ITemplate<int>
{
    int[]? _gold;

    public int ID;
    /// <summary>Of the role; 0 for at once.</summary>
    public int Level;
    /// <summary>Bound gold for each tier, from 1 on, with "," between them. The first holds for tiers without a number.</summary>
    [TemplateStrPool] public string sGold = "";

    public int GetKey() => ID;

    public int GoldFor(int tier) => (_gold ??= TemplateUtilTools.FormatIntDot(sGold)) is { Length: > 0 } gold ? gold[tier > 0 && tier <= gold.Length ? tier - 1 : 0] : 0;
}

public sealed class GoldInvestmentData : TemplateDict<int, GoldInvestmentTpl>
{
    public static GoldInvestmentTpl[] All => TemplateManager.GetTemplateData<GoldInvestmentData>()?.GetAll() ?? [];
    public static GoldInvestmentTpl? GetTpl(int id) => TemplateManager.GetTemplateData<GoldInvestmentData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>Gold that is sold in bars, with something on top.</summary>
public sealed class GoldIngot : ITemplate<string>
{
    public string ID = "";
    public int Additional, Price, Num;

    public string GetKey() => ID;
}

public sealed class GoldIngotData : TemplateDict<string, GoldIngot>;
