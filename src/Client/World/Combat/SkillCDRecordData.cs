namespace Vela.Client;

/// <summary>Cool-downs of the role that the server keeps, by their kind: skills, items, chat and more. 1 is that of all skills.</summary>
public sealed class SkillCDRecordData() : RecordData<int, SkillCDRecordItem>(columns: 3, values => new(values))
{
    public SkillCDRecordItem QuerySkillCDID(int type) => GetValue(type);

    /// <summary>Seconds that are left; 0 without a row, negative when it is over.</summary>
    public float GetSkillCd(int type) => GetValue(type).GetSkillCd();
    public float GetWorldCDTime(int type) => GetSkillCd(type);
    /// <summary>Seconds from its beginning to its end.</summary>
    public float GetSkillTotalCd(int type) => GetValue(type).GetSkillTotalCd();
}

public readonly record struct SkillCDRecordItem(RecordItem Values) : IRecordItem
{
    public int miCooldownType => Values.GetInt32(column: 0, missing: 0);
    /// <summary>In milliseconds of the server's clock.</summary>
    public long mlStartTime => Values.GetInt64(column: 1, missing: 0);
    public long mlEndTime => Values.GetInt64(column: 2, missing: 0);

    public float GetSkillCd() => Values.IsValid() ? (mlEndTime - UtilTools.ServerNowTicks()) / 1000f : 0;
    public float GetSkillTotalCd() => (mlEndTime - mlStartTime) / 1000f;
}
