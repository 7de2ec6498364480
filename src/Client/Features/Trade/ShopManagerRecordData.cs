namespace Vela.Client;

/// <summary>How often the goods of a shop can be changed for others.</summary>
public readonly record struct ShopManagerRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>A <see cref="MessageDefine.ShopType"/>.</summary>
    public int type => Values.GetInt32(column: 0, missing: 0);
    public int curFreeNum => Values.GetInt32(column: 1, missing: 0);
    public int curPayNum => Values.GetInt32(column: 2, missing: 0);
    public int maxFreeNum => Values.GetInt32(column: 3, missing: 0);
    /// <summary>The currency, and how much of it one more change costs.</summary>
    public int moneyType => Values.GetInt32(column: 4, missing: 0);
    public int refreshPrice => Values.GetInt32(column: 5, missing: 0);
}

public sealed class ShopManagerRecordData() : RecordData<int, ShopManagerRecordItem>(columns: 7, values => new(values))
{
    public ShopManagerRecordItem? GetItem(int shopType) => HasKey(shopType) ? GetValue(shopType) : null;
}
