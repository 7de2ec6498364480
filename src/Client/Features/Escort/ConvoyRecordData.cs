/*
 * Holds the carts on offer, keyed by row number, and keeps key and id equal when a row comes or
 * goes in the middle. A cart reads colour, status and reward from its record values at each
 * access. Its keeper is instead drawn by chance and kept: once when the row is loaded, and again
 * when its colour changes.
 */
namespace Vela.Client;

/// <summary>A cart that the role may bring to its buyer.</summary>
public sealed class ConvoyRecordItem(RecordItem values, int id) : IRecordItem
{
    public RecordItem Values => values;
    /// <summary>Its place among the carts.</summary>
    public int id { get; internal set; } = id;
    public int color => values.GetInt32(column: 0, missing: 0);
    /// <summary>A <see cref="MessageDefine.ConvoyStage"/>.</summary>
    public int status => values.GetInt32(column: 1, missing: 0);
    public int rewardId => values.GetInt32(column: 2, missing: 0);
    /// <summary>Who has it, as long as it keeps its colour; 0 for nobody.</summary>
    public int npcId { get; private set; }

    internal ConvoyRecordItem ChooseNpc()
    {
        npcId = ConvoyAcceptData.GetNpcId(color);
        return this;
    }
}

/// <summary>The carts on offer, by their places.</summary>
public sealed class ConvoyRecordData() : RecordData<int, ConvoyRecordItem>(columns: 3, static values => new(values, id: 0))
{
    const int Color = 0;

    public override int GetKey(GameTable table, int nRow) => nRow;

    protected override bool LoadRowData([System.Diagnostics.CodeAnalysis.MaybeNullWhen(false)] out ConvoyRecordItem item, GameTable table, int nRow)
    {
        if (!base.LoadRowData(out item, table, nRow))
            return false;
        // The factory gives every cart the id 0; its real place is known only here.
        item.id = nRow;
        item.ChooseNpc();
        return true;
    }

    /// <summary>Those behind it make room.</summary>
    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        var rows = GetData();
        // From the last to the first, so that each moves into a free place: when a new row 1 comes
        // to 0, 1, 2, first 2 becomes 3, then 1 becomes 2. The other way round, 1 would replace 2
        // and then be removed in its stead.
        foreach (var row in rows.Values.Where(row => row.id >= nRow).OrderByDescending(static row => row.id).ToArray())
        {
            rows.Remove(row.id);
            rows[++row.id] = row;
        }
        base.OnRecordNewRow(obj, table, nRow);
    }

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        if (nCol == Color)
            GetValue(nRow)?.ChooseNpc();
        base.OnRecordValueChanged(obj, table, nRow, nCol);
    }

    /// <summary>Those behind it move up.</summary>
    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        var rows = GetData();
        // Taken before the others move, because afterwards this key belongs to the next cart.
        var gone = GetValue(nRow);
        var behind = rows.Values.Where(row => row.id > nRow).OrderBy(static row => row.id).ToArray();
        rows.Remove(nRow);
        foreach (var row in behind)
        {
            rows.Remove(row.id);
            rows[--row.id] = row;
        }
        // Told last, so that listeners see the carts at their new places.
        if (gone is not null)
            SendCallBack(RecordMode.REMOVE, nRow, gone);
    }
}

public partial class CRoleObject // carts
{
    [RoleTable(DataViewRecordNameDefine.ConvoyRecord)]
    public ConvoyRecordData convoyRecordData { get; } = new();
}
