namespace Vela.Server;

/// <summary>Finds rows of a record.</summary>
static class Records
{
    /// <summary>The row that begins with a number, or -1.</summary>
    public static int FindRow(this GameTable record, int number)
    {
        var row = record.GetRowCount() - 1;
        while (row >= 0 && record.GetRow(row)!.GetInt32(0, 0) != number)
            row--;
        return row;
    }

    /// <summary>The row that begins with a number. Where there is none it begins now, with zeros: a new day may have cleared the record a moment ago.</summary>
    public static int RowOf(this GameTable record, int number) =>
        record.FindRow(number) is >= 0 and var row ? row : record.AddRow([number, .. Enumerable.Repeat<object?>(0, record.GetColCount() - 1)]);

    /// <summary>One more in a column of that row.</summary>
    public static void Count(this GameTable record, int number, int column) =>
        record.SetInt(record.RowOf(number), column, record.GetRow(record.RowOf(number))!.GetInt32(column, 0) + 1);

    /// <summary>The row with this text, or -1.</summary>
    public static int FindText(this GameTable record, int column, string text)
    {
        var row = record.GetRowCount() - 1;
        while (row >= 0 && record.GetRow(row)!.GetString(column, "") != text)
            row--;
        return row;
    }
}
