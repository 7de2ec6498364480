namespace Vela.Client;

/// <summary>What the server does by itself with things that come into the bag.</summary>
public sealed class AutoSetRecordData() : RecordData<int, AutoSetRecordItem>(columns: 2, values => new(values))
{
    public const int Sell = 0, Devour = 1;

    /// <summary>The toggles of the settings, with what each one switches.</summary>
    public static readonly (string Toggle, int Kind)[] Switches = [("UI_sell", Sell), ("UI_devour", Devour)];

    public AutoSetRecordItem? GetItem(int id) => GetValue(id);
}

public sealed record AutoSetRecordItem(RecordItem Values) : IRecordItem
{
    public int uid => Values.GetInt32(column: 0, missing: 0);

    /// <summary>1 is on.</summary>
    public int auto => Values.GetInt32(column: 1, missing: 0);
}

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.AutoSetRec)]
    public AutoSetRecordData autoSetRecordData { get; } = new();
}
