namespace Vela.Client;

/// <summary>Why somebody sits in jail: a crime of its own, or a player who has had it brought there.</summary>
public readonly record struct JailPunishRecordItem(RecordItem Values) : IRecordItem
{
    /// <summary>A <see cref="MessageDefine.JailPunishType"/>.</summary>
    public int type => Values.GetInt32(column: 0, missing: 0);
    public string name => Values.GetString(column: 1, missing: "");
    /// <summary>Seconds.</summary>
    public int addTime => Values.GetInt32(column: 2, missing: 0);
    public long time => Values.GetInt64(column: 3, missing: 0);
}

public sealed class JailPunishRecordData() : RecordData<long, JailPunishRecordItem>(columns: 4, static values => new(values), keyColumn: 3)
{
    public JailPunishRecordItem GetFirstReson() => GetData().Values.FirstOrDefault();
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.JailPunishRec)]
    public JailPunishRecordData jailPunishRecrod { get; } = new();
}
