namespace Vela.Client;

/// <summary>Players whom this one doesn't want to hear, by their ids.</summary>
public sealed class BlackListRecordData() : RecordData<string, BlackListRecordItem>(columns: 6, values => new(values));

public readonly record struct BlackListRecordItem(RecordItem Values) : IRecordItem
{
    public string name => Values.GetWideStr(column: 1, missing: "");
}
