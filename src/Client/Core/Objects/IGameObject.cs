namespace Vela.Client.Core;

/// <summary>Hears of an object's properties, inside the changing call and without old values. Implement what matters.</summary>
public interface IGamePropDataListener
{
    /// <summary>A property was set for the first time.</summary>
    void OnPropAdd(IGameObject obj, string strName, Value value) { }
    /// <summary>A property was set again, maybe to an equal value.</summary>
    void OnPropValueChanged(IGameObject obj, string strName, Value value) { }
}

/// <summary>Hears of an object's record tables; for the timing see <see cref="ITableDataListener"/>.</summary>
public interface IGameTableDataListener
{
    void OnTableAdd(IGameObject obj, GameTable table) { }
    void OnTableNewRow(IGameObject obj, GameTable table, int nRow) { }
    void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) { }
    void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) { }
    void OnTableClear(IGameObject obj, GameTable table) { }
    /// <summary>A whole table is gone. None goes before its object, so nobody sends this.</summary>
    void OnTableRemoved(IGameObject obj, string strName) { }
}

public interface IGameObjectDataListener : IGamePropDataListener, IGameTableDataListener;

/// <summary>
/// What the client knows of an object of the server. A property keeps the kind of its first value.
/// Queries answer false and leave the result as it was when there is no such thing of that kind.
/// </summary>
public interface IGameObject
{
    /// <summary>Sets a property and owns the value from then on, unless it answers false.</summary>
    bool SetProp(string name, Value val);
    VarType GetPropType(string name);
    bool FindProp(string name);
    /// <summary>The value itself, still owned by the object.</summary>
    Value? QueryProp(string name);

    bool QueryPropBool(string strName, ref bool result);
    bool QueryPropInt(string strName, ref int result);
    bool QueryPropInt64(string strName, ref long result);
    bool QueryPropFloat(string strName, ref float result);
    bool QueryPropDouble(string strName, ref double result);
    bool QueryPropString(string strName, ref string result);
    bool QueryPropWideStr(string strName, ref string result);
    bool QueryPropObject(string strName, ref ObjectID result);

    bool SetPropBool(string strName, bool value);
    bool SetPropInt(string strName, int value);
    bool SetPropInt64(string strName, long value);
    bool SetPropFloat(string strName, float value);
    bool SetPropDouble(string strName, double value);
    bool SetPropString(string strName, string value);
    bool SetPropWideStr(string strName, string value);
    bool SetPropObject(string strName, ObjectID value);

    /// <summary>Appends the names of all properties, oldest first; answers how long the list is then.</summary>
    int GetPropList(ValueList result);
    int GetPropCount();

    bool AddTable(string name, GameTable record);
    GameTable? GetTable(string name);
    int GetTableCols(string name);
    int GetTableRows(string name);
    bool FindTable(string name);
    VarType GetTableColType(string name, int col);
    /// <summary><see cref="FindTableRow"/> that takes upper and lower case for the same.</summary>
    int FindTableRowCI(string name, int col, Value key, int begRow);
    int FindTableRow(string name, int col, Value key, int begRow);

    /// <summary>The cell itself, still owned by the table.</summary>
    Value? QueryTableData(string name, int row, int col);
    bool QueryTableBool(string name, int row, int col, ref bool result);
    bool QueryTableInt(string name, int row, int col, ref int result);
    bool QueryTableInt64(string name, int row, int col, ref long result);
    bool QueryTableFloat(string name, int row, int col, ref float result);
    bool QueryTableDouble(string name, int row, int col, ref double result);
    bool QueryTableString(string name, int row, int col, ref string result);
    bool QueryTableWideStr(string name, int row, int col, ref string result);
    bool QueryTableObject(string name, int row, int col, ref ObjectID result);

    bool SetTableBool(string name, int row, int col, bool value);
    bool SetTableInt(string name, int row, int col, int value);
    bool SetTableInt64(string name, int row, int col, long value);
    bool SetTableFloat(string name, int row, int col, float value);
    bool SetTableDouble(string name, int row, int col, double value);
    bool SetTableString(string name, int row, int col, string value);
    bool SetTableWideStr(string name, int row, int col, string value);
    bool SetTableObject(string name, int row, int col, ObjectID value);

    /// <summary>Appends the names of all tables, oldest first.</summary>
    void GetTableList(ValueList result);

    /// <summary>The key under which the object's container keeps it.</summary>
    string GetIdent();
    void SetIdent(string value);
    ObjectID GetObjId();
    void SetObjId(ObjectID id);
    /// <summary>Hash of the ident, set with it by the container.</summary>
    uint GetHash();
    void SetHash(uint hash);

    void SetDataListener(IGameObjectDataListener? listener);
    IGameObjectDataListener? GetDataListener();
    /// <summary>Without it changes are made silently.</summary>
    void EnableDataListener(bool bEnable);
    bool IsEnableDataListener();
}
