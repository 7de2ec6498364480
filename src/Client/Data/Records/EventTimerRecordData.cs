namespace Vela.Client;

/// <summary>When the timed effects of the role end: 1 is the experience bonus of an item, 2 the VIP time.</summary>
public sealed class EventTimerRecordData() : RecordData<int, EventTimerRecordItem>(columns: 2, values => new(values))
{
    public EventTimerRecordItem? GetItem(int id) => GetValue(id);
}

public sealed record EventTimerRecordItem(RecordItem Values) : IRecordItem
{
    public int uid => Values.GetInt32(column: 0, missing: 0);

    /// <summary>In seconds of the server's clock; 0 for no end.</summary>
    public long endTime => Values.GetInt64(column: 1, missing: 0);
}
