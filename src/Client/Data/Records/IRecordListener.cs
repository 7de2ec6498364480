namespace Vela.Client;

/// <summary>Follows a record table of an entity. The role hands on the events of its tables by their names.</summary>
public interface IRecordListener
{
    void OnRecordAdd(CGameObject obj, GameTable table);
    void OnRecordNewRow(CGameObject obj, GameTable table, int nRow);
    /// <summary>Before the row goes: it can still be read.</summary>
    void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow);
    void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol);
    /// <summary>All rows are gone, but for those that were written anew at once.</summary>
    void OnRecordClear(CGameObject obj, GameTable table);
    void OnRecordRemoved(CGameObject obj, string strName);
    /// <summary>The listener won't hear of this table any more.</summary>
    void OnUnRegist(CGameObject obj, string strName);
}
