namespace Vela.Client;

/// <summary>Something that the role has on sale.</summary>
public readonly record struct AuctionSellingRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>The stall, from 1.</summary>
    public int index => Values.GetInt32(column: 0, missing: 0);
    /// <summary>As buyers know it.</summary>
    public long id => Values.GetInt64(column: 1, missing: 0);
    public string strId => Values.GetString(column: 3, missing: "");
    public int num => Values.GetInt32(column: 4, missing: 0);
    public int sellNum => Values.GetInt32(column: 5, missing: 0);
    public int price => Values.GetInt32(column: 6, missing: 0);
    public string packStr => Values.GetString(column: 8, missing: "");
    /// <summary>Since then it can be bought, in the server's seconds.</summary>
    public long sellTime => Values.GetInt64(column: 9, missing: 0);
    /// <summary>Until then, in the server's seconds.</summary>
    public long putoutTime => Values.GetInt64(column: 10, missing: 0);
    public int color => ToItem().color;
    public int star => ToItem().star;

    /// <summary>The same as buyers see it. Its text is read each time: keep the answer.</summary>
    public MessageDefine.AuctionItem ToItem() => new MessageDefine.AuctionItem { id = id, strId = UtilTools.IntParse(strId), price = price, num = num, sellNum = sellNum, packStr = packStr }.ReadGrade();
}

public sealed class AuctionSellingRecordData() : RecordData<int, AuctionSellingRecordItem>(columns: 14, values => new(values))
{
    /// <param name="id">The stall.</param>
    public AuctionSellingRecordItem? GetItem(int id) => HasKey(id) ? GetValue(id) : null;

    /// <summary>Whether an entry is the role's own.</summary>
    public bool HasAuctionSelling(long id)
    {
        foreach (var stall in GetData().Values)
            if (stall.id == id)
                return true;
        return false;
    }
}
