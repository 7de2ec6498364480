using Vela.Client.Core;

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

    /// <summary>The row with this text, or -1.</summary>
    public static int FindText(this GameTable record, int column, string text)
    {
        var row = record.GetRowCount() - 1;
        while (row >= 0 && record.GetRow(row)!.GetString(column, "") != text)
            row--;
        return row;
    }
}
