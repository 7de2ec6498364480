namespace Vela.Client;

/// <summary>Something that was paid.</summary>
public readonly record struct PayRecordItem(RecordItem Values) : IRecordItem
{
    public string OrderId => Values.GetString(column: 0, missing: "");
    /// <summary>The days on which it was ordered and paid, such as "2030-01-31".</summary>
    public string CDateStr => Values.GetString(column: 1, missing: "");
    public string UDateStr => Values.GetString(column: 2, missing: "");
    public string ProductId => Values.GetString(column: 3, missing: "");
    /// <summary>"ITEM:NUMBER" with "," between them: what it was, and what came along.</summary>
    public string Items => Values.GetString(column: 4, missing: "");
    public string Rewards => Values.GetString(column: 5, missing: "");
    public float Amount => Values.GetFloat(column: 6, missing: 0);
}

/// <summary>All that the role has paid, by its orders.</summary>
public sealed class PayRecordData() : RecordData<string, PayRecordItem>(columns: 7, static values => new(values))
{
    public const string Table = "pay_rec";

    public bool IsFirstPay(string itemId) => !GetData().Values.Any(row => row.ProductId == itemId);
}

public partial class CRoleObject
{
    [RoleTable(PayRecordData.Table)]
    public PayRecordData payRecordData { get; } = new();
}
