namespace Vela.Client;

/// <summary>Players who have got the better of the role, and whom it hasn't forgiven.</summary>
public sealed class EnemyRecordData() : FriendBaseRecordData(columns: 13, static player =>
{
    var row = player.Values;
    (player.level, player.job, player.sex, player.power) = (row.GetInt32(2, 0), Job(row.GetInt32(3, 0)), row.GetInt32(4, 0), row.GetInt32(5, 0));
    (player.guildname, player.online, player.vipLevel) = (row.GetWideStr(6, ""), row.GetInt32(8, 0), row.GetInt32(11, 0));
});

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.EnemyRecordID)]
    public EnemyRecordData enemyRecord { get; } = new();
}
