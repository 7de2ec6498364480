namespace Vela.Client;

/// <summary>Players who have got the better of the role, and whom it hasn't forgiven.</summary>
public sealed class EnemyRecordData() : FriendBaseRecordData(columns: 13)
{
    public override bool ReadItemData(FriendRecordItem item, GameTable table, int row, int col) => col switch
    {
        <= Guild => base.ReadItemData(item, table, row, col),
        8 => table.GetInt(row, col, ref item.online),
        9 => table.GetInt(row, col, ref item.hatred),
        10 => table.GetInt64(row, col, ref item.time),
        11 => table.GetInt(row, col, ref item.vipLevel),
        _ => false,
    };
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.EnemyRecordID)]
    public EnemyRecordData enemyRecord { get; } = new();
}
