namespace Vela.Client;

/// <summary>What the role has done in a battle for flags.</summary>
public readonly record struct AsuraFightRecordItem(RecordItem Values) : IRecordItem
{
    public int score => Values.GetInt32(column: 0, missing: 0);
    public int kill => Values.GetInt32(column: 1, missing: 0);
    public int dead => Values.GetInt32(column: 2, missing: 0);
    public int assist => Values.GetInt32(column: 3, missing: 0);
}

/// <summary>It holds one row at most: a new one takes the place of the last.</summary>
public sealed class AsuraFightRecordData() : RecordData<int, AsuraFightRecordItem>(columns: 4, static values => new(values))
{
    /// <summary>Gets the row, and whether it was there before.</summary>
    public UserDelegate OnRecordValueChange { get; } = new();

    public AsuraFightRecordItem GetCurItem() => GetData().Values.FirstOrDefault();

    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        GetData().Clear();
        base.OnRecordNewRow(obj, table, nRow);
        if (GetData().Count > 0)
            OnRecordValueChange.ExecuteCalls([GetCurItem(), false]);
    }

    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        base.OnRecordValueChanged(obj, table, nRow, nCol);
        OnRecordValueChange.ExecuteCalls([GetCurItem(), true]);
    }

    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        base.OnRecordRemovRow(obj, table, nRow);
        GetData().Clear();
    }
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.AsuraFightRec)]
    public AsuraFightRecordData asuraFightRecordData { get; } = new();
}
