namespace Vela.Server;

/// <summary>A special activity: one that comes for some days, and comes again.</summary>
public sealed class SpecialTpl : ITemplate<int>
{
    public int ID;
    public OPActivityType Type;
    public OPAPanelType Panel;
    /// <summary>On which day it comes first, counted from 0 on the day on which this world began.</summary>
    public int FirstDay;
    /// <summary>How many days it lasts, how many its results stay, and after how many it comes again.</summary>
    public int Days, ResultDays, Every = 14;
    /// <summary>"10:00:00-12:00:00,20:00:00-22:00:00"; empty for all day.</summary>
    public string Hours = "";
    public string Name = "", Desc = "";
    /// <summary>What the kind needs to know.</summary>
    public string Param = "";

    public int GetKey() => ID;
}

public sealed class SpecialData : TemplateDict<int, SpecialTpl>;

/// <summary>One of the things that a special activity holds: a step, an offer, an exchange, a place, a prize. Each kind has its own use for some of these columns.</summary>
public sealed class SpecialEntryTpl : ITemplate<string>
{
    public int Activity, Index;
    /// <summary>What it gives: "CapitalGold:10;200021:3", money by its names, then things.</summary>
    public string Items = "";
    /// <summary>What must be reached.</summary>
    public int Goal;
    /// <summary>What it costs of things that one has.</summary>
    public string CostCapital = "", CostItem = "";
    /// <summary>What it costs in a shop, before and now. A product is paid with money.</summary>
    public MoneyRecordData.CapitalType Money;
    public float OldPrice, Price;
    public string Product = "";
    /// <summary>How many a player can have, in which time, and how many there are for all.</summary>
    public int Limit;
    public LimitTimeType Cycle;
    public int ForAll;
    /// <summary>The levels that it needs.</summary>
    public int Level, Vip;
    public string Name = "";
    /// <summary>How it is shown.</summary>
    public string Shows = "";
    /// <summary>The places of a race, or the day of savings.</summary>
    public int First, Last;

    public string GetKey() => $"{Activity}-{Index}";
}

public sealed class SpecialEntryData : TemplateDict<string, SpecialEntryTpl>;
