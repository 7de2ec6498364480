using System.Globalization;

namespace Vela.Client;

/// <summary>Things that have a container of their own, by their places from 1. Who listens takes itself back: the container is new in each scene.</summary>
/// <param name="keepsEntries">A thing that changes keeps its entry; otherwise it gets a new one.</param>
public abstract class BoxDataView<T>(int viewId, bool keepsEntries) : RoleDataView(viewId.ToString(CultureInfo.InvariantCulture)) where T : PackDataViewBaseItem, new()
{
    protected SortedDictionary<int, T> Entries { get; } = [];
    public IGameView? mPackView { get; private set; }
    /// <summary>How many things it can hold. Bags keep their size for as long as they are there.</summary>
    public int mCapactity { get; private set; }

    protected void ReadCapacity()
    {
        var capacity = 0;
        mPackView?.QueryPropInt("Capacity", ref capacity);
        mCapactity = capacity;
    }

    /// <summary>This very thing where it lies now: its place may have gone to another.</summary>
    public T? Find(string uniqueId)
    {
        foreach (var (_, entry) in Entries)
            if (entry.uniqueId == uniqueId)
                return entry;
        return null;
    }

    /// <summary>The first place without anything; 1 when all are taken.</summary>
    protected int FirstFree(int from)
    {
        for (var place = from; place <= mCapactity; place++)
            if (!Entries.ContainsKey(place))
                return place;
        return 1;
    }

    protected abstract void Read(T entry, IGameObject o);
    protected abstract void Tell(UpdataType type, string index);

    public override void on_create_view(string view_id, int capacity)
    {
        Entries.Clear();
        mPackView = GetView(view_id);
        ReadCapacity();
    }

    public override void on_delete_view(string view_id)
    {
        Entries.Clear();
        mPackView = null;
    }

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is { } o)
            FetchPackData(PlaceOf(obj_index), o, new());
        Tell(UpdataType.ADD, obj_index);
    }

    public override void on_view_removeObject(string view_id, string obj_index)
    {
        Entries.Remove(PlaceOf(obj_index));
        Tell(UpdataType.REMOVE, obj_index);
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        if (Entries.GetValueOrDefault(PlaceOf(obj.GetIdent())) is not { } entry)
            return;
        FetchPackData(entry.index, obj, keepsEntries ? entry : new());
        Tell(UpdataType.CHANAGE, obj.GetIdent());
    }

    protected static int PlaceOf(string ident) => int.Parse(ident, CultureInfo.InvariantCulture);

    void FetchPackData(int place, IGameObject o, T entry)
    {
        var config = "";
        o.QueryPropString("Config", ref config);
        if (UtilsItem.GetItemInfo(config, 0) is not { } info)
        {
            LogHelper.ErrorFormat("Can not find item:{0}", config);
            return;
        }
        (entry.itemInfo, entry.index) = (info, place);
        o.QueryPropString("UniqueID", ref entry.uniqueId);
        o.QueryPropInt("Amount", ref entry.stackNumber);
        info.uniqueId = entry.uniqueId;
        Read(entry, o);
        Entries[place] = entry;
    }
}
