namespace Vela.Client;

/// <summary>A day of the 28 whose payout was taken.</summary>
public readonly record struct VIPInvestmentRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>From 1 on.</summary>
    public int RewardDay => Values.GetInt32(column: 0, missing: 0);
    public int RewardId => Values.GetInt32(column: 1, missing: 0);
}

public sealed class VIPInvestmentRecordData() : RecordData<int, VIPInvestmentRecordItem>(columns: 2, static values => new(values))
{
    public UserDelegate StateChangedCallBack { get; } = new();

    protected override void OnRowSet(int key) => StateChangedCallBack.ExecuteCalls([]);
}

/// <summary>A day of the month card whose payout was taken.</summary>
public readonly record struct MCInvestmentRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>0 for what comes with the purchase.</summary>
    public int RewardDay => Values.GetInt32(column: 0, missing: 0);
}

public sealed class MCInvestmentRecordData() : RecordData<int, MCInvestmentRecordItem>(columns: 1, static values => new(values))
{
    public UserDelegate StateChangedCallBack { get; } = new();

    protected override void OnRowSet(int key) => StateChangedCallBack.ExecuteCalls([]);
}

/// <summary>What the growth investment has given back at one of its levels.</summary>
public readonly record struct GoldInvestmentRecordItem(RecordItem Values) : IRecordItem
{
    public int RewardIndex => Values.GetInt32(column: 0, missing: 0);
    public int BindGoldNum => Values.GetInt32(column: 1, missing: 0);
}

public sealed class GoldInvestmentRecordData() : RecordData<int, GoldInvestmentRecordItem>(columns: 2, static values => new(values))
{
    public UserDelegate StateChangedCallBack { get; } = new();

    protected override void OnRowSet(int key) => StateChangedCallBack.ExecuteCalls([]);
}

public partial class CRoleObject // what it has invested
{
    /// <summary>Which day it is, from 1 on; 0 for who hasn't invested.</summary>
    public int monthInvestmentDays, vipInvestmentDays;
    /// <summary>The tier; 0 for none.</summary>
    public int goldInvestmentLv;

    [RoleTable(DataViewRecordNameDefine.GoldInvestmentRecordData)]
    public GoldInvestmentRecordData goldInvestmentRecordData { get; } = new();
    [RoleTable(DataViewRecordNameDefine.VIPInvestmentRecordData)]
    public VIPInvestmentRecordData vipInvestmentRecordData { get; } = new();
    [RoleTable(DataViewRecordNameDefine.MCInvestmentRecordData)]
    public MCInvestmentRecordData mcInvestmentRecordData { get; } = new();
}
