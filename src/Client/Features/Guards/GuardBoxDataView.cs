namespace Vela.Client;

/// <summary>A guard that follows the role, until its time is over.</summary>
public class PackDataViewGuardItem : PackDataViewBaseItem;

/// <summary>The guards that follow the role.</summary>
public sealed class GuardBoxDataView() : RoleDataView(DataViewRecordNameDefine.VIEWPORT_GUARD.ToString()), IChanging
{
    /// <param name="type">A guard came, went or changed.</param>
    /// <param name="index">Its place.</param>
    public delegate void GuardUpdateCallback(UpdataType type, string index);

    const int MostWorn = 2;

    readonly CallList<GuardUpdateCallback> guardUpdateCallback = new();

    /// <summary>By their places, from 1.</summary>
    public SortedDictionary<int, PackDataViewGuardItem> selfGuardDatas { get; } = [];

    /// <summary>The piece that the player wants to follow the role: it is presented as soon as it does.</summary>
    internal string Awaited { get; set; } = "";

    /// <summary>Whether there is a place for one more.</summary>
    public bool CanEquipped() => selfGuardDatas.Count < MostWorn;

    public bool BeEquipped() => selfGuardDatas.Count > 0;

    /// <summary>Whether one of this kind follows the role already.</summary>
    public bool BeEquipped(ItemInfo? guard) =>
        guard is not null && selfGuardDatas.Values.Any(worn => worn.itemInfo is { } info && (info.strID == guard.strID || info.iItemType == guard.iItemType));

    /// <inheritdoc cref="BeEquipped(ItemInfo)"/>
    public bool BeEquipped(int id) => BeEquipped() && BeEquipped(UtilsItem.GetItemInfo(id.ToString(), 0));

    public void RegistGuardUpdateCallback(GuardUpdateCallback callback) => guardUpdateCallback.Add(callback);
    public void UnRegistGuardUpdateCallback(GuardUpdateCallback callback) => guardUpdateCallback.Remove(callback);

    public Action Follow(Action changed)
    {
        GuardUpdateCallback callback = (_, _) => changed();
        RegistGuardUpdateCallback(callback);
        return () => UnRegistGuardUpdateCallback(callback);
    }

    // Whoever listens goes on listening: an open page sees the new container, too.

    public override void on_create_view(string view_id, int capacity)
    {
        base.on_create_view(view_id, capacity);
        selfGuardDatas.Clear();
    }

    public override void on_delete_view(string view_id)
    {
        base.on_delete_view(view_id);
        selfGuardDatas.Clear();
    }

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is not { } o)
            return;
        var guard = new PackDataViewGuardItem { index = int.Parse(obj_index), ratio = 1, bTrade = true };
        var config = "";
        o.QueryPropString("UniqueID", ref guard.uniqueId);
        o.QueryPropInt("Amount", ref guard.stackNumber);
        o.QueryPropInt64("Overdue", ref guard.endTime);
        o.QueryPropString("Config", ref config);
        guard.itemInfo = UtilsItem.GetItemInfo(config, 0);
        if (guard.itemInfo is { } info)
            info.strID = config;
        selfGuardDatas[guard.index] = guard;
        Tell(UpdataType.ADD, obj_index);
        if (Awaited.Length == 0 || Awaited != guard.uniqueId)
            return;
        Awaited = "";
        GuardShow.Present(config);
    }

    public override void on_view_removeObject(string view_id, string obj_index)
    {
        base.on_view_removeObject(view_id, obj_index);
        selfGuardDatas.Remove(int.Parse(obj_index));
        Tell(UpdataType.REMOVE, obj_index);
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        base.on_view_object_prop_changed(obj, strName, value);
        if (int.TryParse(obj.GetIdent(), out var place) && selfGuardDatas.ContainsKey(place))
            Tell(UpdataType.CHANAGE, obj.GetIdent());
    }

    void Tell(UpdataType type, string index) => guardUpdateCallback.Tell(call => call(type, index));
}
