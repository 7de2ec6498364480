/*
 * Keeps records of a single integer column, which index reads as 0 when missing and writes
 * straight into the row.
 */
namespace Vela.Client;

public readonly record struct GuildMutualRecordItem(RecordItem Values) : IRecordItem
{
    public int index
    {
        get => Values.GetInt32(column: 0, missing: 0);
        set => Values.m_pValues?.SetInt(0, value);
    }
}

/// <summary>Whom the guild helps.</summary>
public sealed class GuildMutualRecordData() : RecordData<int, GuildMutualRecordItem>(columns: 1, static values => new(values));
