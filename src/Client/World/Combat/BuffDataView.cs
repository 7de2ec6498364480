namespace Vela.Client;

/// <summary>A buff that works on the role.</summary>
public sealed class BuffDataViewObjectItem
{
    /// <summary>Of the table BuffClient.</summary>
    public string bufferID = "";
    /// <summary>Its place among the buffs.</summary>
    public int objIndex;
    /// <summary>Milliseconds that it works, and when on the server's clock it began.</summary>
    public int miLifeTime;
    public long mlAddTime;

    /// <summary>Seconds that are left.</summary>
    public float remianTime => (mlAddTime + miLifeTime - UtilTools.ServerNowTicks()) / 1000f;
}

/// <summary>The buffs that work on the role.</summary>
public sealed class BuffDataView() : RoleDataView(DataViewRecordNameDefine.VIEWPORT_BUFFER.ToString())
{
    readonly SortedDictionary<int, BuffDataViewObjectItem> buffDataViewObjectItems = [];

    /// <summary>Each gets the buff, a <see cref="BuffDataViewObjectItem"/>. It changes when it begins anew.</summary>
    public UserDelegate mBuffAdd { get; } = new();
    /// <inheritdoc cref="mBuffAdd"/>
    public UserDelegate mBuffChange { get; } = new();
    /// <inheritdoc cref="mBuffAdd"/>
    public UserDelegate mBuffRemove { get; } = new();

    public IEnumerable<BuffDataViewObjectItem> Buffs => buffDataViewObjectItems.Values;

    public bool IsContainerDebuff(string id) => buffDataViewObjectItems.Values.Any(buff => buff.bufferID == id);

    /// <summary>It is made anew with each login, maybe for another role.</summary>
    public override void on_create_view(string view_id, int capacity) => buffDataViewObjectItems.Clear();
    public override void on_delete_view(string view_id) => buffDataViewObjectItems.Clear();

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is { } o)
            Take(o, int.Parse(obj_index));
    }

    /// <summary>Another one that had its place is over.</summary>
    void Take(IGameObject o, int index)
    {
        var buff = new BuffDataViewObjectItem { objIndex = index };
        o.QueryPropString("Config", ref buff.bufferID);
        o.QueryPropInt("LifeTime", ref buff.miLifeTime);
        o.QueryPropInt64("AddTime", ref buff.mlAddTime);
        if (buffDataViewObjectItems.GetValueOrDefault(index) is { } before && before.bufferID != buff.bufferID)
            Remove(index);
        buffDataViewObjectItems[index] = buff;
        mBuffAdd.ExecuteCalls([buff]);
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        if (!int.TryParse(obj.GetIdent(), out var index) || !buffDataViewObjectItems.TryGetValue(index, out var buff))
            return;
        var (id, began) = ("", buff.mlAddTime);
        obj.QueryPropString("Config", ref id);
        if (id != buff.bufferID)
        {
            Take(obj, index);
            return;
        }
        obj.QueryPropInt("LifeTime", ref buff.miLifeTime);
        obj.QueryPropInt64("AddTime", ref buff.mlAddTime);
        if (buff.mlAddTime != began)
            mBuffChange.ExecuteCalls([buff]);
    }

    public override void on_view_removeObject(string view_id, string obj_index) => Remove(int.Parse(obj_index));

    void Remove(int index)
    {
        if (buffDataViewObjectItems.Remove(index, out var buff))
            mBuffRemove.ExecuteCalls([buff]);
    }
}
