namespace Vela.Client;

/// <summary>How many foes of a kind have given the role their loot today; there is a limit to it.</summary>
public readonly record struct DropLimitRecordDataItem(RecordItem Values) : IRecordItem
{
    public int type => Values.GetInt32(column: 0, missing: 0);
    public int killMonsterCount => Values.GetInt32(column: 1, missing: 0);
    public int killBossCount => Values.GetInt32(column: 2, missing: 0);
}

public sealed class DropLimitRecordData() : RecordData<int, DropLimitRecordDataItem>(columns: 3, static values => new(values))
{
    /// <summary>Gets the <see cref="DropLimitRecordDataItem"/> that came or changed.</summary>
    public UserDelegate DropLimitRecCallback { get; } = new();

    public DropLimitRecordDataItem? GetItem(int type) => HasKey(type) ? GetValue(type) : null;
    public int GetKillMonsterCount(int type) => GetValue(type).killMonsterCount;
    public int GetKillBossCount(int type) => GetValue(type).killBossCount;

    protected override void OnRowSet(int type) => DropLimitRecCallback.ExecuteCalls([GetItem(type)]);
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.DropLimitRec)]
    public DropLimitRecordData dropLimitRecordData { get; } = new();
}
