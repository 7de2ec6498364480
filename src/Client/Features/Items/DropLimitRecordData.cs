namespace Vela.Client;

/// <summary>How many foes of a kind have given the role their loot today; there is a limit to it.</summary>
public readonly record struct DropLimitRecordDataItem(RecordItem Values) : IRecordItem
{
    public int DrpoType => Values.GetInt32(column: 0, missing: 0);
    public int NpcCount => Values.GetInt32(column: 1, missing: 0);
    public int BossCount => Values.GetInt32(column: 2, missing: 0);
}

public sealed class DropLimitRecordData() : RecordData<int, DropLimitRecordDataItem>(columns: 3, static values => new(values))
{
    /// <summary>Gets the <see cref="DropLimitRecordDataItem"/> that came or changed.</summary>
    public UserDelegate DropLimitRecCallback { get; } = new();

    public DropLimitRecordDataItem? GetItem(int type) => HasKey(type) ? GetValue(type) : null;
    public int GetKillMonsterCount(int type) => GetValue(type).NpcCount;
    public int GetKillBossCount(int type) => GetValue(type).BossCount;

    protected override void OnRowSet(int type) => DropLimitRecCallback.ExecuteCalls([GetItem(type)]);
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.DropLimitRec)]
    public DropLimitRecordData dropLimitRecordData { get; } = new();
}
