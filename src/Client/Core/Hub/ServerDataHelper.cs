namespace Vela.Client.Core;

/// <summary>
/// Reads what messages tell of objects: properties, rows and cells. They carry no types; the server's schemas have them.
/// What cannot be read is logged with one line. What came before it stays.
/// </summary>
public static class ServerDataHelper
{
    /// <summary>Sets properties, each behind its place in the schema; false when one cannot be read.</summary>
    public static bool LoadProperty(IGameObject obj, LoadArchive loadAr, int nCount)
    {
        for (var i = 0; i < nCount; i++)
        {
            var index = -1;
            if (!loadAr.ReadInt16(ref index) || !PropertyTables.Instance().GetPropByIndex(index, out var prop)
                || ParseValue(loadAr, prop.nType) is not { } value)
            {
                LogHelper.ErrorFormat("load property failed(object:{0} property:{1} number {2} of {3})", obj.GetIdent(), index, i + 1, nCount);
                return false;
            }
            if (!obj.SetProp(prop.strName, value))
            {
                value.Release();
                return false;
            }
        }
        return true;
    }

    /// <summary>Reads a value of an <see cref="OuterDataType"/>, for the caller to release; none when it cannot.</summary>
    static Value? ParseValue(LoadArchive ar, int type)
    {
        var (number, text, id) = (0, "", ObjectID.zero);
        var (big, single, real) = (0L, 0f, 0d);
        return (OuterDataType)type switch
        {
            OuterDataType.OUTER_TYPE_BYTE when ar.ReadInt8(ref number) => IntValue.Of(number),
            OuterDataType.OUTER_TYPE_WORD when ar.ReadInt16(ref number) => IntValue.Of(number),
            OuterDataType.OUTER_TYPE_DWORD when ar.ReadInt32(ref number) => IntValue.Of(number),
            OuterDataType.OUTER_TYPE_QWORD when ar.ReadInt64(ref big) => LongValue.Of(big),
            OuterDataType.OUTER_TYPE_FLOAT when ar.ReadFloat(ref single) => FloatValue.Of(single),
            OuterDataType.OUTER_TYPE_DOUBLE when ar.ReadDouble(ref real) => DoubleValue.Of(real),
            OuterDataType.OUTER_TYPE_STRING when ar.ReadString(ref text) => StringValue.Of(text),
            OuterDataType.OUTER_TYPE_WIDESTR when ar.ReadWideStr(ref text) => WideStrValue.Of(text),
            OuterDataType.OUTER_TYPE_OBJECT when ar.ReadObject(ref id) => ObjectValue.Of(id),
            _ => null,
        };
    }

    public static VarType ColumnType(int type) => (OuterDataType)type switch
    {
        OuterDataType.OUTER_TYPE_BYTE or OuterDataType.OUTER_TYPE_WORD or OuterDataType.OUTER_TYPE_DWORD => VarType.VT_INT32,
        OuterDataType.OUTER_TYPE_QWORD => VarType.VT_INT64,
        OuterDataType.OUTER_TYPE_FLOAT => VarType.VT_F32,
        OuterDataType.OUTER_TYPE_DOUBLE => VarType.VT_F64,
        OuterDataType.OUTER_TYPE_STRING => VarType.VT_STRING,
        OuterDataType.OUTER_TYPE_WIDESTR => VarType.VT_WIDESTR,
        OuterDataType.OUTER_TYPE_OBJECT => VarType.VT_OBJECT,
        _ => VarType.VT_NONE,
    };

    /// <summary>Adds rows to the object's table of that record, which is made when it is missing.</summary>
    public static bool AddObjectTableRow(IGameObject obj, RecData desc, int nRow, int nRows, LoadArchive loadAr) =>
        (obj.GetTable(desc.strName) ?? AddObjectTable(obj, desc)) is { } table && LoadRecordRow(table, loadAr, nRow, nRows, desc);

    /// <summary>Gives the object an empty table of that record.</summary>
    public static GameTable? AddObjectTable(IGameObject obj, RecData desc)
    {
        var table = NewTable(desc);
        return obj.AddTable(desc.strName, table) ? table : null;
    }

    public static GameTable NewTable(RecData desc)
    {
        var table = new GameTable(desc.nCols);
        table.SetName(desc.strName);
        for (var col = 0; col < desc.nCols; col++)
            table.SetColType(col, ColumnType(desc.GetColType(col)));
        return table;
    }

    /// <summary>Inserts rows and fills them. Listeners hear of each row once, when it is complete.</summary>
    public static bool LoadRecordRow(GameTable rec, LoadArchive loadAr, int row, int count, RecData desc)
    {
        var listener = rec.Listener;
        rec.Listener = null;
        try
        {
            for (var i = 0; i < count && desc.nCols > 0; i++) // rows without cells would only cost memory
            {
                var inserted = rec.InsertRow(row + i); // beyond the end it is the last one
                if (inserted < 0 || !FillRow(rec, loadAr, inserted, desc))
                    return false;
                listener?.OnTableNewRow(rec, inserted);
            }
            return true;
        }
        finally
        {
            rec.Listener = listener;
        }
    }

    static bool FillRow(GameTable rec, LoadArchive loadAr, int row, RecData desc)
    {
        for (var col = 0; col < desc.nCols; col++)
        {
            if (ParseValue(loadAr, desc.GetColType(col)) is not { } value)
            {
                LogHelper.ErrorFormat(ColumnType(desc.GetColType(col)) == VarType.VT_NONE
                    ? "unknown type when add new record:{0} row:{1} col:{2}"
                    : "read row data failed when add new record:{0} row:{1} col:{2}", rec.GetName(), row, col);
                return false;
            }
            if (!SetCell(rec, row, col, value))
                return false;
        }
        return true;
    }

    /// <summary>Sets single cells, each behind its row and column. Listeners hear of each.</summary>
    public static bool LoadTableGridData(GameTable rec, int nGridCount, LoadArchive loadAr, RecData desc)
    {
        for (var i = 0; i < nGridCount; i++)
        {
            var (row, col) = (-1, -1);
            if (!loadAr.ReadInt16(ref row) || !loadAr.ReadInt8(ref col) || ParseValue(loadAr, desc.GetColType(col)) is not { } value)
            {
                LogHelper.ErrorFormat("parse grid data error(record:{0} row:{1} col:{2})", rec.GetName(), row, col);
                return false;
            }
            if (!SetCell(rec, row, col, value))
                return false;
        }
        return true;
    }

    static bool SetCell(GameTable rec, int row, int col, Value value)
    {
        var isSet = rec.SetValue(row, col, value);
        value.Release();
        return isSet;
    }
}
