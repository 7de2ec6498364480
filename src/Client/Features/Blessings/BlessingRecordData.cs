namespace Vela.Client;

/// <summary>Somebody and a milestone. It keeps what the row held when it came, also when the row is gone.</summary>
public sealed class BlessingRecordItem(RecordItem values) : IRecordItem
{
    public RecordItem Values { get; } = values;
    public string Name { get; } = values.GetWideStr(0, "");
    public int Job { get; } = values.GetInt32(1, 0);
    public int Sex { get; } = values.GetInt32(2, 0);
    /// <summary>A <see cref="MessageDefine.BlessingType"/>.</summary>
    public int Type { get; } = values.GetInt32(3, 0);
    /// <summary>The level or the power.</summary>
    public int BlessValue { get; } = values.GetInt32(4, 0);

    public const int GetFieldCount = 5;
}

public abstract class BlessingsRecordData() : RecordData<string, BlessingRecordItem>(BlessingRecordItem.GetFieldCount, static values => new(values))
{
    const double LongestWait = 2;

    GameTable? _table;
    double _waitsUntil;

    /// <summary>The rows as the server has them.</summary>
    public List<BlessingRecordItem> Rows => [.. GetData().Values.OrderBy(GetDataIndex)];

    /// <summary>Where the row of somebody's milestone stands now, as the server counts; nothing when it is gone.</summary>
    public int? GetDataIndex(BlessingRecordItem item)
    {
        var key = KeyOf(item.Name, item.Type, item.BlessValue);
        for (var row = 0; row < _table?.GetRowCount(); row++)
            if (GetKey(_table, row) == key || _table!.GetRow(row) == item.Values.m_pValues) // somebody may have taken another name
                return row;
        return null;
    }

    /// <summary>Asks the server for something with a row. Rows move up when one goes, so the next question waits for the answer.</summary>
    /// <param name="send">Gets the place of the row.</param>
    public void Ask(BlessingRecordItem item, Func<int, bool> send)
    {
        if (Clock.RealTime >= _waitsUntil && GetDataIndex(item) is { } index && send(index))
            _waitsUntil = Clock.RealTime + LongestWait + GameCommand.LineSeconds;
    }

    public override string GetKey(GameTable table, int nRow) => table.GetRow(nRow) is { } row ? KeyOf(row.GetWideStr(0, ""), row.GetInt32(3, 0), row.GetInt32(4, 0)) : "";

    static string KeyOf(string name, int type, int value) => $"{name}{type}{value}";

    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        _table = table;
        base.OnRecordNewRow(obj, table, nRow);
    }

    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        _waitsUntil = 0;
        base.OnRecordRemovRow(obj, table, nRow);
    }

    /// <summary>Somebody has another name: the row counts as a new one.</summary>
    public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
    {
        base.OnRecordRemovRow(obj, table, nRow);
        base.OnRecordNewRow(obj, table, nRow);
    }

    public override void OnUnRegist(CGameObject obj, string strName)
    {
        _table = null;
        base.OnUnRegist(obj, strName);
    }
}

/// <summary>Whom the player may congratulate.</summary>
public sealed class SendBlessingRecordData : BlessingsRecordData;

/// <summary>Who has congratulated the player.</summary>
public sealed class GetBlessingRecordData : BlessingsRecordData;
