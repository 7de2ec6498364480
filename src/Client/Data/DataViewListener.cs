namespace Vela.Client;

/// <summary>
/// Base of the client's views of the server's containers. Register it with <see cref="ViewSystem"/> under the text of the
/// container's number; it then also hears of what changes in the items, from the moment each comes in.
/// </summary>
public abstract class DataViewListener : IDataViewListener
{
    /// <summary>Hands on what the items tell.</summary>
    sealed class ViewObjectListener(DataViewListener owner) : IGameObjectDataListener
    {
        public void OnPropAdd(IGameObject obj, string strName, Value value) => owner.on_view_object_prop_add(obj, strName, value);
        public void OnPropValueChanged(IGameObject obj, string strName, Value value)
        {
            owner.on_view_object_prop_changed(obj, strName, value);
            if (owner._ofProperties.TryGetValue(strName, out var calls))
                calls.ExecuteCalls([obj, strName, value]);
        }
        public void OnTableAdd(IGameObject obj, GameTable table) => owner.on_view_object_table_add(obj, table);
        public void OnTableNewRow(IGameObject obj, GameTable table, int nRow) => owner.on_view_object_table_new_row(obj, table, nRow);
        public void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) => owner.on_view_object_table_remove_row(obj, table, nRow);
        public void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) => owner.on_view_object_table_value_changed(obj, table, nRow, nCol);
        public void OnTableClear(IGameObject obj, GameTable table) => owner.on_view_object_table_clear(obj, table);
        public void OnTableRemoved(IGameObject obj, string strName) => owner.on_view_object_table_removed(obj, strName);
    }

    readonly ViewObjectListener _items;
    readonly Dictionary<string, UserDelegate> _ofProperties = [];

    protected DataViewListener() => _items = new(this);

    protected static IGameView? GetView(string view_id) => Instance.Get<Game>()!.GetCore().GetView(view_id);

    public virtual void on_create_view(string view_id, int capacity) { }
    public virtual void on_delete_view(string view_id) { }

    public virtual void on_view_property(string view_id, int count)
    {
        if (GetView(view_id) is not { } view)
            return;
        var capacity = 0;
        view.QueryPropInt("Capacity", ref capacity);
        view.SetCapacity(capacity);
    }

    /// <summary>Call this first, then take the item in.</summary>
    public virtual void on_view_addObject(string view_id, string obj_index) => GetView(view_id)?.GetObject(obj_index)?.SetDataListener(_items);

    public virtual void on_view_removeObject(string view_id, string obj_index) { }

    /// <summary>Calls back, with the item, the property's name and its value, whenever this property of any item changes.</summary>
    public virtual void RegistViewObjPropChangedCallBack(string propName, UserDelegate.OnCallBack callBack)
    {
        if (!_ofProperties.TryGetValue(propName, out var calls))
            _ofProperties[propName] = calls = new();
        calls.AppendCalls(callBack);
    }

    /// <summary>For views that lend out values of their container; others leave the value as it is.</summary>
    public virtual void ReadViewProperty(string propName, ref Value propValue) { }

    /// <summary>For views that lend out values of their items; others leave the value as it is.</summary>
    public virtual void ReadViewObjectProperty(IGameObject obj, string propName, ref Value propValue) { }

    public virtual void on_view_object_prop_add(IGameObject obj, string strName, Value value) { }
    public virtual void on_view_object_prop_changed(IGameObject obj, string strName, Value value) { }
    public virtual void on_view_object_table_add(IGameObject obj, GameTable table) { }
    public virtual void on_view_object_table_clear(IGameObject obj, GameTable table) { }
    public virtual void on_view_object_table_new_row(IGameObject obj, GameTable table, int nRow) { }
    public virtual void on_view_object_table_removed(IGameObject obj, string strName) { }
    public virtual void on_view_object_table_remove_row(IGameObject obj, GameTable table, int nRow) { }
    public virtual void on_view_object_table_value_changed(IGameObject obj, GameTable table, int nRow, int nCol) { }
}
