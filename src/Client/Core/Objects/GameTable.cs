/*
 * Holds a record table as a TableDesc, which knows the name and column types, and a list of rows
 * that the table owns. TableDesc makes each empty row from the types known at that moment. The
 * typed getters and setters go through Read and Write, while GetValue and SetValue switch on a
 * type; both ways check the indexes first, and both tell the Listener after a write. Rewrite takes
 * over the rows of a second table and pairs them with the old ones by KeyOf, so that rows that
 * stay remain the same objects.
 */
namespace Vela.Client.Core;

/// <summary>Hears of every change of a table, inside the changing call and without old values.</summary>
public interface ITableDataListener
{
    /// <summary>After the row was inserted.</summary>
    void OnTableNewRow(GameTable table, int nRow);
    /// <summary>Before the row is removed: it can still be read.</summary>
    void OnTableRemovRow(GameTable table, int nRow);
    /// <summary>
    /// After the cell was written, even when the new value equals the old one.
    /// </summary>
    void OnTableValueChanged(GameTable table, int nRow, int nCol);
    /// <summary>After all rows were removed, but for those that were written anew at once. These may stand in another order.</summary>
    void OnTableClear(GameTable table);
}

/// <summary>Name and column types of a record table.</summary>
public sealed class TableDesc
{
    string m_strName = "";
    readonly List<VarType> m_colTypes = [];

    public void SetName(string name) => m_strName = name;
    public string GetName() => m_strName;

    public int GetCols() => m_colTypes.Count;

    /// <summary>Cuts columns from the end, or adds untyped ones.</summary>
    public void ResizeCols(int nSize)
    {
        // A negative size counts as zero and drops all columns.
        nSize = Math.Max(0, nSize);
        if (nSize < m_colTypes.Count)
            m_colTypes.RemoveRange(nSize, m_colTypes.Count - nSize);
        // Types have to follow through SetColType before rows are made, since NewRow reads them
        // only once for each row.
        while (m_colTypes.Count < nSize)
            m_colTypes.Add(VarType.VT_NONE);
    }

    public bool SetColType(int nIndex, VarType nType)
    {
        // The cast turns a negative index into a huge number, -1 into 4294967295, so one
        // comparison refuses both ends.
        if ((uint)nIndex >= (uint)m_colTypes.Count)
            return false;
        m_colTypes[nIndex] = nType;
        return true;
    }

    /// <summary>
    /// An index outside answers the same as an untyped column, so the result alone does not tell
    /// the two apart.
    /// </summary>
    public VarType GetColType(int nIndex) =>
        (uint)nIndex < (uint)m_colTypes.Count ? m_colTypes[nIndex] : VarType.VT_NONE;

    /// <summary>A row of empty cells. An untyped column gets none, so the cells after it move up.</summary>
    public ValueList NewRow()
    {
        var row = ValueList.Get();
        // With the types VT_INT32, VT_NONE, VT_STRING the row has two cells, and the text stands
        // at cell 1 instead of 2.
        foreach (var type in m_colTypes)
            row.Add(type);
        return row;
    }

    /// <summary>
    /// Counterpart of NewRow: whoever drops a row hands it back here once, after the last read of
    /// its cells.
    /// </summary>
    public void FreeRow(ValueList row) => row.Release();
}

/// <summary>
/// A record table of a mirrored object: rows of typed cells as the server keeps them.
/// Refused reads and writes are logged and leave the table as it was.
/// </summary>
public sealed class GameTable
{
    readonly TableDesc m_tableDesc = new();
    /// <summary>
    /// A row leaves this list through FreeRow or, in Rewrite, by passing to the other table.
    /// </summary>
    readonly List<ValueList> m_rows = [];

    public GameTable(int nCols) => m_tableDesc.ResizeCols(nCols);

    public ITableDataListener? Listener { get; set; }

    public void SetName(string name) => m_tableDesc.SetName(name);
    public string GetName() => m_tableDesc.GetName();
    /// <summary>
    /// Changes only the description. Rows that exist keep their cells: after widening from 2 to 3
    /// columns an old row still has 2, and HasCell refuses column 2 for it.
    /// </summary>
    public void SetColCount(int nCount) => m_tableDesc.ResizeCols(nCount);
    public int GetColCount() => m_tableDesc.GetCols();
    public bool SetColType(int index, VarType type) => m_tableDesc.SetColType(index, type);
    public VarType GetColType(int col) => m_tableDesc.GetColType(col);
    public int GetRowCount() => m_rows.Count;

    /// <summary>The row itself, still owned by the table.</summary>
    public ValueList? GetRow(int rowIndex) => (uint)rowIndex < (uint)m_rows.Count ? m_rows[rowIndex] : null;

    /// <summary>Inserts an empty row, at the end when the index lies beyond it. Answers where it is, or -1.</summary>
    public int InsertRow(int rowIndex)
    {
        if (rowIndex < 0)
        {
            LogHelper.Exception(new ArgumentOutOfRangeException(nameof(rowIndex), rowIndex, $"insert row, table:{GetName()}"));
            return -1;
        }
        // With 3 rows, index 10 becomes 3, and both the listener and the caller get 3.
        rowIndex = Math.Min(rowIndex, m_rows.Count);
        m_rows.Insert(rowIndex, m_tableDesc.NewRow());
        Listener?.OnTableNewRow(this, rowIndex);
        return rowIndex;
    }

    public bool DeleteRow(int rowIndex)
    {
        // An index past the end is refused silently, a negative one is logged as an error.
        if (rowIndex >= m_rows.Count)
            return false;
        if (rowIndex < 0)
        {
            LogHelper.ErrorFormat("delete row:{0} table:{1} exp:{2}", rowIndex, GetName(), "the index is negative");
            return false;
        }
        // Must come before the release, or the listener would read freed cells. The index is used
        // again afterwards, so a listener must not insert or delete rows in this call.
        Listener?.OnTableRemovRow(this, rowIndex);
        m_tableDesc.FreeRow(m_rows[rowIndex]);
        m_rows.RemoveAt(rowIndex);
        return true;
    }

    public void Clear()
    {
        // Rows are released and gone before the listener is called, so unlike in DeleteRow it has
        // nothing left to read.
        foreach (var row in m_rows)
            m_tableDesc.FreeRow(row);
        m_rows.Clear();
        Listener?.OnTableClear(this);
    }

    /// <summary>What tells rows apart when they are written anew: their places, unless whoever follows the table knows better.</summary>
    public Func<GameTable, int, object> KeyOf { get; set; } = static (_, row) => row;

    /// <summary>Its rows become those of another table, which has none then. The listener only hears what is otherwise, and whoever keeps a row that stays can go on reading it.</summary>
    public void Rewrite(GameTable written)
    {
        // Keys of all old rows are taken before any row moves, because the default key is the
        // row's place. KeyOf runs on both tables, so it must read from the table it is given, and
        // it must not answer null.
        var gone = m_rows.Select((cells, row) => (Cells: cells, Key: KeyOf(this, row))).ToList();
        // Holds, for each written row, the old row that lives on in its place, or null where the
        // written row is new.
        var known = new ValueList?[written.m_rows.Count];
        for (var row = 0; row < known.Length; row++)
        {
            var key = KeyOf(written, row);
            // Equals lets boxed places match by value. The match is struck from the list below, so
            // an old row is used once at most: two old and three written rows with one key give
            // two pairs and one new row.
            var at = gone.FindIndex(one => one.Key.Equals(key));
            if (at < 0)
                continue;
            known[row] = gone[at].Cells;
            gone.RemoveAt(at);
        }
        // The old rows that stay, in the order of the written table; the list of gone rows now
        // holds just the others.
        var stay = known.OfType<ValueList>().ToArray();
        // Differs when a row left or the order changed. With old keys A, B, C and written keys C,
        // D, A, B is gone and C, A stay, so the list is rebuilt and the listener starts over. If
        // rows were merely added at any place, this is skipped.
        if (!m_rows.SequenceEqual(stay))
        {
            m_rows.Clear();
            m_rows.AddRange(stay);
            Listener?.OnTableClear(this);
            // Released only after the listener ran, so a row that it kept from before can still be
            // read during the call.
            foreach (var (cells, _) in gone)
                m_tableDesc.FreeRow(cells);
        }
        // Going upward keeps all places before this one final, so a known row already stands at
        // its index when its turn comes. In the example C is at 0, then D goes in at 1 and pushes
        // A to 2.
        for (var row = 0; row < known.Length; row++)
        {
            var cells = written.m_rows[row];
            if (known[row] is not { } before)
            {
                // The cells change owner instead of being copied, so they are not freed here. The
                // listener meets a row that is already filled, unlike after InsertRow.
                m_rows.Insert(row, cells);
                Listener?.OnTableNewRow(this, row);
                continue;
            }
            // The type is that of the written cell, not of the column. SetValue tells the listener
            // whether or not the value is new, so equal cells have to be left out here.
            for (var col = 0; col < cells.GetCount(); col++)
                if (!IsEqual(cells.GetType(col), before.GetValue(col)!, cells.GetValue(col)!, ignoreCase: false))
                    SetValue(row, col, cells.GetValue(col)!);
            m_tableDesc.FreeRow(cells);
        }
        // Each row has been taken over or released by now, so just the list is emptied. Calling
        // Clear on the other table would free rows that this one owns.
        written.m_rows.Clear();
    }

    /// <summary>The first row from <paramref name="begRow"/> on whose cell equals the key, or -1.</summary>
    /// <param name="key">Of the column's kind.</param>
    public int FindRow(int nCol, Value key, int begRow, bool ignoreCase)
    {
        if (nCol >= GetColCount())
        {
            WarnOfColumn(nCol);
            return -1;
        }
        var type = GetColType(nCol);
        // A negative column ends here too, as GetColType answers VT_NONE for it.
        if (type is VarType.VT_NONE or >= VarType.VT_COUNT)
        {
            LogHelper.WarningFormat("param nCol type error[table:{0} type:{1} param col:{2}]", GetName(), (int)type, nCol);
            return -1;
        }
        // The start must not be negative; one past the end gives -1. To go on to the next match,
        // pass the last answer plus one.
        for (var row = begRow; row < m_rows.Count; row++)
        {
            // A missing cell ends the search, without a look at later rows.
            if (m_rows[row].GetValue(nCol) is not { } cell)
            {
                WarnOfColumn(nCol);
                return -1;
            }
            if (IsEqual(type, cell, key, ignoreCase))
                return row;
        }
        return -1;
    }

    /// <summary>
    /// The case flag counts for the two text types alone. A type not listed, such as VT_DATA, never
    /// compares equal, so FindRow finds no row by it.
    /// </summary>
    static bool IsEqual(VarType type, Value cell, Value key, bool ignoreCase) => type switch
    {
        VarType.VT_BOOL => cell.GetBool() == key.GetBool(),
        VarType.VT_INT32 => cell.GetInt32() == key.GetInt32(),
        VarType.VT_INT64 => cell.GetInt64() == key.GetInt64(),
        VarType.VT_F32 => Tools.FloatEqual(cell.GetFloat(), key.GetFloat()),
        VarType.VT_F64 => Tools.DoubleEqual(cell.GetDouble(), key.GetDouble()),
        VarType.VT_STRING => SameText(cell.GetString(), key.GetString(), ignoreCase),
        VarType.VT_WIDESTR => SameText(cell.GetWideStr(), key.GetWideStr(), ignoreCase),
        VarType.VT_OBJECT => cell.GetObject() == key.GetObject(),
        _ => false,
    };

    static bool SameText(string a, string b, bool ignoreCase) =>
        string.Equals(a, b, ignoreCase ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal);

    /// <summary>
    /// The static lambdas capture nothing, so the column is handed to them as a parameter and no
    /// closure is made for each call.
    /// </summary>
    public bool GetBool(int row, int col, ref bool result) => Read(row, col, ref result, static (cells, col) => cells.GetBool(col, false));
    public bool GetInt(int row, int col, ref int result) => Read(row, col, ref result, static (cells, col) => cells.GetInt32(col, 0));
    public bool GetInt64(int row, int col, ref long result) => Read(row, col, ref result, static (cells, col) => cells.GetInt64(col, 0));
    public bool GetFloat(int row, int col, ref float result) => Read(row, col, ref result, static (cells, col) => cells.GetFloat(col, 0));
    public bool GetDouble(int row, int col, ref double result) => Read(row, col, ref result, static (cells, col) => cells.GetDouble(col, 0));
    public bool GetString(int row, int col, ref string result) => Read(row, col, ref result, static (cells, col) => cells.GetString(col, ""));
    public bool GetWideStr(int row, int col, ref string result) => Read(row, col, ref result, static (cells, col) => cells.GetWideStr(col, ""));
    public bool GetObject(int row, int col, ref ObjectID result) => Read(row, col, ref result, static (cells, col) => cells.GetObject(col, default));

    public bool SetBool(int row, int col, bool value) => Write(row, col, value, static (cells, col, value) => cells.SetBool(col, value));
    public bool SetInt(int row, int col, int value) => Write(row, col, value, static (cells, col, value) => cells.SetInt(col, value));
    public bool SetInt64(int row, int col, long value) => Write(row, col, value, static (cells, col, value) => cells.SetInt64(col, value));
    public bool SetFloat(int row, int col, float value) => Write(row, col, value, static (cells, col, value) => cells.SetFloat(col, value));
    public bool SetDouble(int row, int col, double value) => Write(row, col, value, static (cells, col, value) => cells.SetDouble(col, value));
    public bool SetString(int row, int col, string value) => Write(row, col, value, static (cells, col, value) => cells.SetString(col, value));
    public bool SetWideStr(int row, int col, string value) => Write(row, col, value, static (cells, col, value) => cells.SetWideStr(col, value));
    public bool SetObject(int row, int col, ObjectID value) => Write(row, col, value, static (cells, col, value) => cells.SetObject(col, value));

    /// <summary>Copies a cell into a value of the column's kind. An empty object id or empty bytes count as nothing there.</summary>
    public bool GetValue(int row, int col, Value result)
    {
        if (!HasCell(row, col))
            return false;
        var cells = m_rows[row];
        try
        {
            // The column's type picks the getter, whatever kind the result had before.
            switch (GetColType(col))
            {
                case VarType.VT_BOOL: result.SetBool(cells.GetBool(col, false)); return true;
                case VarType.VT_INT32: result.SetInt32(cells.GetInt32(col, 0)); return true;
                case VarType.VT_INT64: result.SetInt64(cells.GetInt64(col, 0)); return true;
                case VarType.VT_F32: result.SetFloat(cells.GetFloat(col, 0)); return true;
                case VarType.VT_F64: result.SetDouble(cells.GetDouble(col, 0)); return true;
                case VarType.VT_STRING: result.SetString(cells.GetString(col, "")); return true;
                case VarType.VT_WIDESTR: result.SetWideStr(cells.GetWideStr(col, "")); return true;
                // An empty id fails the condition and falls to the next case, which warns and
                // leaves the result as it was.
                case VarType.VT_OBJECT when cells.GetObject(col, default) is { IsNull: false } id: result.SetObject(id); return true;
                case VarType.VT_OBJECT: return WarnOfNothing("object", row, col);
                case VarType.VT_DATA when cells.GetUserData(col, null) is { Length: > 0 } bytes: result.SetUserData(bytes); return true;
                case VarType.VT_DATA: return WarnOfNothing("user data", row, col);
                default: return RefuseType(GetColType(col), row, col);
            }
        }
        catch (InvalidCastException e)
        {
            return RefuseCell(row, col, e);
        }
    }

    /// <summary>Copies a value into a cell of its kind; the caller keeps the value. Booleans go through <see cref="SetBool"/>.</summary>
    public bool SetValue(int row, int col, Value value)
    {
        if (!HasCell(row, col))
            return false;
        var cells = m_rows[row];
        try
        {
            // Here the value's own type decides, not the column's. A type without a case is
            // refused before the listener hears anything.
            switch (value.ValueType)
            {
                case VarType.VT_INT32: cells.SetInt(col, value.GetInt32()); break;
                case VarType.VT_INT64: cells.SetInt64(col, value.GetInt64()); break;
                case VarType.VT_F32: cells.SetFloat(col, value.GetFloat()); break;
                case VarType.VT_F64: cells.SetDouble(col, value.GetDouble()); break;
                case VarType.VT_STRING: cells.SetString(col, value.GetString()); break;
                case VarType.VT_WIDESTR: cells.SetWideStr(col, value.GetWideStr()); break;
                case VarType.VT_OBJECT: cells.SetObject(col, value.GetObject()); break;
                case VarType.VT_DATA: cells.SetUserData(col, value.GetUserData()); break;
                default: return RefuseType(value.ValueType, row, col);
            }
        }
        catch (InvalidCastException e)
        {
            return RefuseCell(row, col, e);
        }
        Listener?.OnTableValueChanged(this, row, col);
        return true;
    }

    bool Read<T>(int row, int col, ref T result, Func<ValueList, int, T> read)
    {
        // On refusal the result keeps what the caller put in, so it can carry a default. Only the
        // table's column count is checked; a row with fewer cells is left to the ValueList getter.
        if (!IsInside(row, col))
            return false;
        try
        {
            result = read(m_rows[row], col);
            return true;
        }
        catch (InvalidCastException e)
        {
            return RefuseCell(row, col, e);
        }
    }

    bool Write<T>(int row, int col, T value, Func<ValueList, int, T, bool> write)
    {
        if (!IsInside(row, col))
            return false;
        try
        {
            // The row may refuse by answering false as well as by throwing; neither reaches the
            // listener.
            if (!write(m_rows[row], col, value))
                return false;
        }
        catch (InvalidCastException e)
        {
            return RefuseCell(row, col, e);
        }
        // Stands outside the try, so an InvalidCastException from a listener is not taken for a
        // refused cell.
        Listener?.OnTableValueChanged(this, row, col);
        return true;
    }

    bool IsInside(int row, int col)
    {
        if ((uint)row < (uint)m_rows.Count && (uint)col < (uint)GetColCount())
            return true;
        LogHelper.WarningFormat("param nCol greater col count or row greater row count[table:{0} rows:{1} cols:{2} param row:{3} param col:{4}]",
            GetName(), m_rows.Count, GetColCount(), row, col);
        return false;
    }

    bool HasCell(int row, int col)
    {
        if (!IsInside(row, col))
            return false;
        // Needed on top of IsInside because a row can have fewer cells than the table has columns,
        // through untyped columns or columns added later.
        var cells = m_rows[row].GetCount();
        if (col < cells)
            return true;
        LogHelper.ErrorFormat("row has cols:{0} param row:{1} param col:{2} table:{3}", cells, row, col, GetName());
        return false;
    }

    void WarnOfColumn(int nCol) =>
        LogHelper.WarningFormat("param nCol greater col count[table:{0} count:{1} param col:{2}]", GetName(), GetColCount(), nCol);

    /// <summary>
    /// Answers false, like the two Refuse methods, so that a caller can log and give up in one
    /// return.
    /// </summary>
    bool WarnOfNothing(string what, int row, int col)
    {
        LogHelper.WarningFormat("table get value col error({0} is null)[param row:{1} param col:{2} table:{3}]", what, row, col, GetName());
        return false;
    }

    bool RefuseType(VarType type, int row, int col)
    {
        LogHelper.ErrorFormat("typer error type:{0} param row:{1} param col:{2} table:{3}", (int)type, row, col, GetName());
        return false;
    }

    bool RefuseCell(int row, int col, InvalidCastException e)
    {
        LogHelper.ErrorFormat("table:{0} param row:{1} param col:{2} ex:{3}", GetName(), row, col, e.Message);
        return false;
    }
}
