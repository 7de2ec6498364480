/*
 * Mirrors a table of flower gifts as a list and tells listeners when it changes. The row callbacks
 * insert and remove by the table's row index, so the list follows the table's order, and a clear
 * reads again whatever rows the table still has. The role keeps two such records, one for gifts
 * received and one for gifts sent.
 */
namespace Vela.Client;

/// <summary>Somebody who gave the role flowers, or got some, and how many.</summary>
public readonly record struct GiftHistoryRecordItem(RecordItem Values) : IRecordItem
{
    public string id => Values.GetString(0, "");
    public string name => Values.GetWideStr(1, "");
    public int count => Values.GetInt32(2, 0);
    public int job => Values.GetInt32(3, 0);
    public int sex => Values.GetInt32(4, 0);
}

/// <summary>Who gave flowers, or got them, in the order of the server's rows.</summary>
public sealed class GiftHistoryRecordData() : RecordData<string, GiftHistoryRecordItem>(columns: 5, static values => new(values))
{
    readonly List<GiftHistoryRecordItem> listData = [];

    /// <summary>Called after each change.</summary>
    public UserDelegate OnRecordChange { get; } = new();
    public UserDelegate onRecordAdd { get; } = new();
    public bool hasRead { get; set; } = true;

    public List<GiftHistoryRecordItem> GetListData() => listData;

    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        if (!LoadRowData(out var item, table, nRow))
            return;
        // Insert throws beyond the end of the list, so a higher row is appended: with 3 items, row
        // 7 goes in at index 3.
        listData.Insert(Math.Min(nRow, listData.Count), item);
        // Both calls come after the insertion, so listeners already find the new item in the list;
        // those for any change run first.
        OnRecordChange.ExecuteCalls([]);
        onRecordAdd.ExecuteCalls([]);
    }

    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        if (nRow < listData.Count)
            listData.RemoveAt(nRow);
        OnRecordChange.ExecuteCalls([]);
    }

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol) => OnRecordChange.ExecuteCalls([]);

    public override void OnRecordClear(CGameObject obj, GameTable table)
    {
        // Emptied before the loop, or rows still in the table would be listed twice.
        listData.Clear();
        for (var row = 0; row < table.GetRowCount(); row++)
            if (LoadRowData(out var item, table, row))
                listData.Add(item);
        OnRecordChange.ExecuteCalls([]);
    }

    public override void OnRecordRemoved(CGameObject obj, string strName)
    {
        listData.Clear();
        OnRecordChange.ExecuteCalls([]);
    }

    /// <summary>
    /// Drops the items without telling the listeners, unlike OnRecordRemoved.
    /// </summary>
    public override void OnUnRegist(CGameObject obj, string strName) => listData.Clear();
}

public partial class CRoleObject // flowers that came and went
{
    [RoleTable(DataViewRecordNameDefine.ReceiveGift)]
    public GiftHistoryRecordData receiveGiftHistory { get; } = new();

    [RoleTable(DataViewRecordNameDefine.SendGift)]
    public GiftHistoryRecordData sendGiftHistory { get; } = new();
}
