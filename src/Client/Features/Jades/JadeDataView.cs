/*
 * Mirrors the server's jade view into a dictionary keyed by the number parsed from a jade's
 * "Config" text. The on_view overrides are driven by view events: an added object becomes an
 * entry, a changed level is written into that entry, and a removed object takes its entry away.
 * Those three then tell the current role by jade number, after the dictionary is up to date, so a
 * listener can look the jade up at once.
 */
namespace Vela.Client;

/// <summary>A jade that the role has.</summary>
public sealed class JadeDataViewObjectItem
{
    public int level, objIndex;
    public string jadeID = "";
}

/// <summary>The jades that the role has, by their numbers.</summary>
public sealed class JadeDataView() : RoleDataView(DataViewRecordNameDefine.VIEW_JADE)
{
    const string JadeConfig = "Config", JadeLevel = "Level";

    Dictionary<int, JadeDataViewObjectItem>? mDicJadeDataViewObject;

    /// <summary>None before the server has told of any.</summary>
    public IReadOnlyDictionary<int, JadeDataViewObjectItem>? dicJadeDataViewObject => mDicJadeDataViewObject;

    /// <summary>None for a jade that the role hasn't got.</summary>
    public JadeDataViewObjectItem? GetDataViewItem(int id) => mDicJadeDataViewObject?.GetValueOrDefault(id);

    public override void on_create_view(string view_id, int capacity)
    {
        base.on_create_view(view_id, capacity);
        mDicJadeDataViewObject = []; // another role may have had some before
    }

    public override void on_delete_view(string view_id)
    {
        base.on_delete_view(view_id);
        mDicJadeDataViewObject?.Clear();
    }

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        // Read back from the view, which is why the base call has to come first.
        if (GetView(view_id)?.GetObject(obj_index) is not { } o)
            return;
        var jade = new JadeDataViewObjectItem { objIndex = UtilTools.IntParse(obj_index) };
        o.QueryPropString(JadeConfig, ref jade.jadeID);
        o.QueryPropInt(JadeLevel, ref jade.level);
        var id = UtilTools.IntParse(jade.jadeID);
        (mDicJadeDataViewObject ??= [])[id] = jade; // a raised one may come before the old one goes
        ObjectManager.mRole?.OnJadeDataViewAdd(id);
    }

    public override void on_view_removeObject(string view_id, string obj_index)
    {
        base.on_view_removeObject(view_id, obj_index);
        // The loop walks a copy, since the body removes entries and calls out to the role.
        foreach (var jade in mDicJadeDataViewObject?.Values.ToArray() ?? [])
        {
            // Matched by place and not by number: if jade 7 came anew at index 5 while its old
            // object sat at index 3, removing 3 finds no match and the new entry stays.
            if (jade.objIndex != UtilTools.IntParse(obj_index))
                continue;
            var id = UtilTools.IntParse(jade.jadeID);
            mDicJadeDataViewObject!.Remove(id);
            ObjectManager.mRole?.OnJadeDataViewDel(id);
        }
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        base.on_view_object_prop_changed(obj, strName, value);
        var config = "";
        obj.QueryPropString(JadeConfig, ref config);
        var id = UtilTools.IntParse(config);
        if (strName != JadeLevel || GetDataViewItem(id) is not { } jade)
            return;
        // Written into the existing item, so whoever holds it sees the new level.
        obj.QueryPropInt(JadeLevel, ref jade.level);
        ObjectManager.mRole?.OnJadeDateViewChanged(JadeLevel, id);
    }
}
