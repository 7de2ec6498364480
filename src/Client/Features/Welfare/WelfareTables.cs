using System.Globalization;

namespace Vela.Client;

/// <summary>What a day of the calendar brings.</summary>
public sealed class signinTpl : ITemplate<string>
{
    /// <summary>"YEAR/MONTH/DAY". Days of "0/0" are for all months without days of their own.</summary>
    public string ID = "";
    public int RewardID;
    /// <summary>VIPs of this level get it twice; below 2 nobody does.</summary>
    public int VipMultiLevel;

    int? _day;
    public int Day => _day ??= signinData.Parts(ID)?.Day ?? 0;
    public string GetKey() => ID;
}

public sealed class signinData : TemplateDict<string, signinTpl>
{
    ILookup<(int Year, int Month), signinTpl>? signDic;

    public static signinTpl? GetTpl(string id) => TemplateManager.GetTemplateData<signinData>()?.GetTemplate(id, allowNull: true);

    internal static (int Year, int Month, int Day)? Parts(string id) => id.Split('/') is [var year, var month, var day]
        && int.TryParse(year, CultureInfo.InvariantCulture, out var y) && int.TryParse(month, CultureInfo.InvariantCulture, out var m) && int.TryParse(day, CultureInfo.InvariantCulture, out var d) ? (y, m, d) : null;

    /// <summary>The days of a month, or none.</summary>
    public List<signinTpl>? GetCurMonthSignData(int year, int month)
    {
        signDic ??= GetData().Where(static row => IsDate(row.ID)).ToLookup(static row => Parts(row.ID) is { } date ? (date.Year, date.Month) : default);
        var days = signDic[(year, month)].ToList();
        if (days.Count == 0)
            days = [.. signDic[(0, 0)].Where(row => row.Day <= DateTime.DaysInMonth(year, month))];
        return days.Count > 0 ? days : null;
    }

    static bool IsDate(string id)
    {
        if (Parts(id) is not null)
            return true;
        LogHelper.Error($"[Welfare] \"{id}\" is no day to sign in");
        return false;
    }
}

/// <summary>A gift for time in the game.</summary>
public sealed class online_giftTpl : ITemplate<int>
{
    public int ID;
    /// <summary>In seconds, of all days together.</summary>
    public int OnlineTime;
    public int RewardID;

    public int GetKey() => ID;
}

public sealed class online_giftData : TemplateDict<int, online_giftTpl>
{
    public static online_giftTpl[] All => TemplateManager.GetTemplateData<online_giftData>()?.GetAll() ?? [];
    public static online_giftTpl? GetTpl(int id) => TemplateManager.GetTemplateData<online_giftData>()?.GetTemplate(id, allowNull: true);
}

/// <summary>A gift for a level.</summary>
public sealed class level_up_giftTpl : ITemplate<int>
{
    public int Level;
    public int RewardID;

    public int GetKey() => Level;
}

public sealed class level_up_giftData : TemplateDict<int, level_up_giftTpl>
{
    public static level_up_giftTpl[] All => TemplateManager.GetTemplateData<level_up_giftData>()?.GetAll() ?? [];
    public static level_up_giftTpl? GetTpl(int level) => TemplateManager.GetTemplateData<level_up_giftData>()?.GetTemplate(level, allowNull: true);
}

/// <summary>What the fund pays at a level.</summary>
public sealed class fund_itemsTpl : ITemplate<short>
{
    /// <summary>From 1 to 63: its bit in the fund's flag.</summary>
    public short ID;
    public int Level;
    public int RewardID;
    [TemplateStrPool] public string sicon = "";

    public short GetKey() => ID;
}

public sealed class fund_itemsData : TemplateDict<short, fund_itemsTpl>
{
    public static fund_itemsTpl[] All => TemplateManager.GetTemplateData<fund_itemsData>()?.GetAll() ?? [];
}

// What the role has taken

/// <summary>A day of this month on which the role signed in.</summary>
public readonly record struct SignRecordItem(RecordItem Values) : IRecordItem
{
    public int signInDay => Values.GetInt32(column: 0, missing: 0);
    /// <summary>The VIP level that it had.</summary>
    public int signInVip => Values.GetInt32(column: 1, missing: 0);
    /// <summary>1 for a day that was made up for.</summary>
    public int signType => Values.GetInt32(column: 2, missing: 0);
}

public sealed class SignRecordData() : RecordData<int, SignRecordItem>(columns: 3, static values => new(values))
{
    public UserDelegate SignDelegate { get; } = new();

    protected override void OnRowSet(int key) => SignDelegate.ExecuteCalls([]);
}

public readonly record struct OnlineRecordItem(RecordItem Values) : IRecordItem
{
    public int onlineRewardID => Values.GetInt32(column: 0, missing: 0);
}

public sealed class OnlineRecordData() : RecordData<int, OnlineRecordItem>(columns: 1, static values => new(values))
{
    public UserDelegate OnlineDelegate { get; } = new();

    protected override void OnRowSet(int key) => OnlineDelegate.ExecuteCalls([]);
}

public readonly record struct LvGiftRecordItem(RecordItem Values) : IRecordItem
{
    public int IndexLV => Values.GetInt32(column: 0, missing: 0);
}

public sealed class LvGiftRecordData() : RecordData<int, LvGiftRecordItem>(columns: 1, static values => new(values))
{
    public UserDelegate StateChangedCallBack { get; } = new();

    protected override void OnRowSet(int key) => StateChangedCallBack.ExecuteCalls([]);
}
