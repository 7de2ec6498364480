namespace Vela.Client.Core;

/// <summary>
/// Reads the cells of a message one after the other. What the list no longer holds reads as 0, "" or false, and then
/// <see cref="IsShort"/>.
/// </summary>
public sealed class ValueReader(ValueList list, int first = 0)
{
    /// <summary>The cell that comes next.</summary>
    public int At { get; private set; } = first;
    /// <summary>More was asked for than there is.</summary>
    public bool IsShort { get; private set; }

    int Next()
    {
        IsShort |= At >= list.GetCount();
        return At++;
    }

    /// <summary>Passes over cells that say nothing here. They belong to their row all the same.</summary>
    public void Skip(int cells)
    {
        while (cells-- > 0)
            Next();
    }

    public int Int() => list.GetInt32(Next(), 0);
    public long Long() => list.GetInt64(Next(), 0);
    public float Float() => list.GetFloat(Next(), 0);
    public double Double() => list.GetDouble(Next(), 0);
    public string Text() => list.GetString(Next(), "");
    /// <summary>A text that players write, such as a name.</summary>
    public string WideText() => list.GetWideStr(Next(), "");
    public ObjectID Object() => list.GetObject(Next(), default);

    /// <summary>A count, and so many rows: as many of them as the list really holds whole.</summary>
    /// <param name="read">Reads the cells of a row; it may hold rows itself.</param>
    public List<T> Rows<T>(Func<ValueReader, T> read) => Rows(Int(), read);

    /// <summary>The same where the count stands elsewhere.</summary>
    public List<T> Rows<T>(int count, Func<ValueReader, T> read)
    {
        var rows = new List<T>(Math.Clamp(count, 0, list.GetCount())); // a garbled message may count more than it holds
        while (rows.Count < count && At < list.GetCount())
        {
            var start = At;
            var row = read(this);
            if (IsShort || At == start)
                break;
            rows.Add(row);
        }
        IsShort |= rows.Count < count; // a row around these isn't whole either
        return rows;
    }
}
