using System.Diagnostics.CodeAnalysis;

namespace Vela.Client;

/// <summary>A special activity that is there.</summary>
public sealed class OpActivityDoingRecordItem(RecordItem values) : IRecordItem
{
    public RecordItem Values { get; } = values;
    // These two outlast the row.
    public int ActivityID { get; } = values.GetInt32(column: 0, missing: 0);
    /// <summary>An <see cref="OPActivityType"/>.</summary>
    public int ActivityType { get; } = values.GetInt32(column: 1, missing: 0);
    /// <summary>An <see cref="OPActivityState"/>.</summary>
    public int ActivityState => Values.GetInt32(column: 2, missing: 0);
    /// <summary>Another one when it begins anew.</summary>
    public int ActivityVersion => Values.GetInt32(column: 3, missing: 0);

    /// <summary>The state in which the role has seen it last.</summary>
    public int OpaType { get; set; } = -1;
}

/// <summary>The special activities that the server has open.</summary>
public sealed class OpActivityDoingRecordData() : RecordData<int, OpActivityDoingRecordItem>(columns: 4, static values => new(values))
{
    readonly Dictionary<int, int> dicVersion = [];

    public OpActivityDoingRecordItem? GetItemByID(int id) => GetValue(id);

    /// <summary>The first of a kind that runs, or else one that is over: it may keep its row.</summary>
    public OpActivityDoingRecordItem? GetItemByType(int type)
    {
        OpActivityDoingRecordItem? found = null;
        foreach (var (_, item) in GetData())
            if (item.ActivityType == type && (found is null || item.ActivityState < found.ActivityState))
                found = item;
        return found;
    }

    /// <summary>Whether it has begun anew since this was asked last.</summary>
    public bool CheckVersion(int id, int version)
    {
        if (!dicVersion.TryGetValue(id, out var seen) || seen == version)
            return false;
        dicVersion[id] = version;
        return true;
    }

    /// <summary>A row with fewer cells comes in, too: they read as 0.</summary>
    protected override bool LoadRowData([MaybeNullWhen(false)] out OpActivityDoingRecordItem item, GameTable table, int nRow)
    {
        item = new(new(table.GetRow(nRow)));
        dicVersion.TryAdd(item.ActivityID, item.ActivityVersion);
        return true;
    }

    /// <summary>Where rows are written anew, one with another version is another one.</summary>
    public override void OnRecordAdd(CGameObject obj, GameTable table) => table.KeyOf = static (rows, row) => (rows.GetRow(row)!.GetInt32(0, 0), rows.GetRow(row)!.GetInt32(3, 0));

    /// <summary>Each of them ends that has gone.</summary>
    public override void OnRecordClear(CGameObject obj, GameTable table)
    {
        var before = GetData().ToArray();
        base.OnRecordClear(obj, table);
        foreach (var (id, item) in before)
            if (!HasKey(id))
                SendCallBack(RecordMode.REMOVE, id, item);
    }
}
