namespace Vela.Client;

// Gifts of kinds that this game has no rows for yet. A feature that adds rows finds them by these classes.

/// <summary>What a fund pays at a level.</summary>
public sealed class TplFundItem : ITemplate<int>
{
    public int ID, Level, Gold;
    /// <summary>How it stands with the role; no column.</summary>
    public int condition;

    public int GetKey() => ID;
}

public sealed class FundItemData : TemplateDict<int, TplFundItem>;

/// <summary>What so many days bring together.</summary>
public sealed class TplCumulativeAwards : ITemplate<int>
{
    public int ID;
    public string Award = "";
    public int NeedDay;

    public int GetKey() => ID;
}

public sealed class CumulativeAwardsData : TemplateDict<int, TplCumulativeAwards>;

/// <summary>A package that is sold on one day.</summary>
public sealed class TplLimitGift : ITemplate<int>
{
    public int ID;
    /// <summary>The day, and its place on it.</summary>
    public int Day, Index;
    public int GiftId, RealPrice, Price, Amount;
    public string Items = "";
    public int Discount;
    public bool CanBuy = true;

    public int GetKey() => ID;
}

public sealed class LimitGiftData : TemplateDict<int, TplLimitGift>
{
    public List<TplLimitGift> GetLimitGiftList(int day) => [.. QueryAll(gift => gift.Day == day)];
    public TplLimitGift? GetLimitData(int day, int index) => Query(gift => gift.Day == day && gift.Index == index);
}

/// <summary>Something to do on one of the first days, for stars.</summary>
public sealed class TplSevenDay : ITemplate<string>
{
    public int ID, AwardStar;
    public string AwardItem = "";
    public int IndexDay;
    public string Param = "", ConditionDes = "";
    public int Condition, FuncType, Type;
    /// <summary>How it stands with the role; no column.</summary>
    public int state;

    public string GetKey() => $"{IndexDay}_{Type}";
}

public sealed class SevenDayData : TemplateDict<string, TplSevenDay>
{
    public List<TplSevenDay> GetDayList(int day) => [.. QueryAll(task => task.IndexDay == day)];
    /// <summary>The days that have any, in the order of the table.</summary>
    public List<int> GetTotalDayList() => [.. GetData().Select(static task => task.IndexDay).Distinct()];
}

/// <summary>What so many stars bring.</summary>
public sealed class TplSevenDayAward : ITemplate<int>
{
    public int ID, Stars;
    public string ItemList = "";

    public int GetKey() => ID;
}

public sealed class SevenDayAwardData : TemplateDict<int, TplSevenDayAward>
{
    public int GetMaxStars() => Math.Max(GetData().Select(static award => award.Stars).DefaultIfEmpty().Max(), 0);
}

/// <summary>A package that is sold in the first days.</summary>
public sealed class TplSevenDayGiftItem : ITemplate<int>
{
    public int ID;
    public string GiftID = "";
    public int Price;
    public string Items = "";
    public int Discount;

    public int GetKey() => ID;
}

public sealed class SevenDayGiftItemData : TemplateDict<int, TplSevenDayGiftItem>;
