/*
 * Keeps a copy of a container view in mPackItems and reports its changes. The view callbacks drive
 * it: creating or deleting a view clears the entries, an added or changed object is read by
 * FetchPackData, and a removed one loses its entry. The copy is brought up to date before the
 * listener hears of it, except for REMOVE_BEFORE, which goes out while the piece can still be
 * looked up.
 */
namespace Vela.Client;

/// <summary>
/// A bag of the role: one entry for each slot with something in it. It has one listener, the role object, which tells all who
/// want to know of changes.
/// </summary>
public abstract partial class BagDataView(int viewId, ItemContainerType container) : RoleDataView(viewId.ToString())
{
    /// <param name="obj_index">The slot; none when it is about the whole bag.</param>
    /// <param name="name">For <see cref="UpdataType.CHANAGE"/>, which property changed.</param>
    public delegate void PackDataUpdataCallBack(UpdataType updataType, string? obj_index, string? name);

    PackDataUpdataCallBack? packDataUpdataCallBack;

    public IGameView? mPackView { get; private set; }
    public PackageDataViewItem packageViewProp { get; private set; } = new();

    /// <summary>By slot, from 1.</summary>
    public SortedDictionary<int, PackDataViewBaseItem> mPackItems { get; } = [];

    /// <summary>There is one listener: the role object.</summary>
    public void RegistPackageDataViewCallBack(PackDataUpdataCallBack callBack) => packDataUpdataCallBack = callBack;
    public void UnRegistPackageDataViewCallBack() => packDataUpdataCallBack = null;

    public virtual void Clear()
    {
        // A new object takes the place of the old one, so whoever kept the old one no longer sees
        // the sizes change.
        packageViewProp = new();
        mPackItems.Clear();
        _isCounted = false;
    }

    /// <summary>The piece is gone for good.</summary>
    protected virtual void Forget(PackDataViewBaseItem item) { }

    public override void on_create_view(string view_id, int capacity)
    {
        Clear();
        mPackView = GetView(view_id);
        // The sizes are read before the listener is told, so that it can already ask for free
        // slots.
        ReadSize();
        Tell(UpdataType.CREATE, null, nameof(on_create_view));
    }

    public override void on_delete_view(string view_id)
    {
        Clear();
        Tell(UpdataType.DELETE, null, nameof(on_delete_view));
    }

    public override void on_view_property(string view_id, int count)
    {
        base.on_view_property(view_id, count);
        ReadSize();
        Tell(UpdataType.PROPERTY, null, nameof(on_view_property));
    }

    protected virtual void ReadSize()
    {
        // Without a view nothing is read, and the sizes stay as they are.
        mPackView?.QueryPropInt("LockedSize", ref packageViewProp.mLockedGrid);
        mPackView?.QueryPropInt("Capacity", ref packageViewProp.mCapactity);
    }

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is { } item)
            FetchPackData(int.Parse(obj_index), item);
        // Told even if no entry was made, because the object or its item wasn't found: a listener
        // has to reckon with an empty slot.
        Tell(UpdataType.ADD, obj_index, nameof(on_view_addObject));
    }

    public override void on_view_removeObject(string view_id, string obj_index)
    {
        // A slot without an entry is passed over, and the listener hears nothing of it.
        if (!mPackItems.TryGetValue(int.Parse(obj_index), out var item))
            return;
        Tell(UpdataType.REMOVE_BEFORE, obj_index, nameof(on_view_removeObject) + " before");
        mPackItems.Remove(int.Parse(obj_index));
        _isCounted = false;
        // Subclasses let go of the piece after it has left mPackItems and before the listener
        // hears REMOVE.
        Forget(item);
        Tell(UpdataType.REMOVE, obj_index, nameof(on_view_removeObject));
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        var slot = int.Parse(obj.GetIdent());
        if (!mPackItems.ContainsKey(slot))
            return;
        // The whole piece is read again, whichever property changed. The listener is then called
        // directly, since Tell passes no property name.
        FetchPackData(slot, obj);
        packDataUpdataCallBack?.Invoke(UpdataType.CHANAGE, obj.GetIdent(), strName);
    }

    public override void on_view_object_table_new_row(IGameObject obj, GameTable table, int nRow)
    {
        base.on_view_object_table_new_row(obj, table, nRow);
        // A new row in a table of the piece is reported as ADD with the slot of the piece, whose
        // entry isn't read again.
        if (mPackItems.ContainsKey(int.Parse(obj.GetIdent())))
            packDataUpdataCallBack?.Invoke(UpdataType.ADD, obj.GetIdent(), null);
    }

    /// <summary>Reads a piece anew: what holds its entry sees the change.</summary>
    void FetchPackData(int slot, IGameObject o)
    {
        // This comes first because a read that ends early at an unknown item may already have
        // changed the amount or binding of an entry that is in the bag.
        _isCounted = false;
        var item = mPackItems.GetValueOrDefault(slot) ?? new();
        o.QueryPropString("UniqueID", ref item.uniqueId);
        o.QueryPropInt("Amount", ref item.stackNumber);
        o.QueryPropInt64("Overdue", ref item.endTime);
        o.QueryPropInt("CoolDownID", ref item.coolDownId);
        o.QueryPropInt("CoolDownTime", ref item.coolDownTime);
        var (isBound, config, color) = (0, "", 0);
        o.QueryPropInt("BindStatus", ref isBound);
        o.QueryPropString("Config", ref config);
        o.QueryPropInt("ColorLevel", ref color);
        item.bLock = isBound == 1;
        item.itemInfo = UtilsItem.GetItemInfo(config, 0);
        // With an unknown item, a new entry never reaches mPackItems, but one that was there stays
        // with itemInfo null. That is why the queries check for it.
        if (item.itemInfo is not { } info)
        {
            LogHelper.ErrorFormat("Can not find item:{0}", config);
            return;
        }
        info.iColorLevel = color;
        // Order matters: the color, the added properties and the star are filled in before the
        // equipment is handed to GetEquipBattleAbility.
        if (info is EquipItemInfo equipment)
        {
            o.QueryPropString("ModifyAddPackage", ref equipment.strModifyPackage);
            if (equipment.strModifyPackage.Length == 0)
                equipment.strModifyPackage = "0";
            // From here on, counts and lookups by strID go by the id that WithColor makes, and no
            // longer by the plain Config.
            if (equipment.IsEquip)
                equipment.strID = UtilsItem.WithColor(config, color);
            o.QueryPropInt("Star", ref equipment.star);
            if (!equipment.IsSpiritDebris) // whose worth stands in tables of its own
                item.battleAbility = UtilsProp.GetEquipBattleAbility(equipment);
        }
        (info.uniqueId, info.isShowButtonList, info.itemContainerType) = (item.uniqueId, container == ItemContainerType.Bag, container);
        (item.index, item.bTrade) = (slot, !item.bLock);
        mPackItems[slot] = item;
    }

    /// <summary>The bag stays right whatever its listener does.</summary>
    void Tell(UpdataType type, string? slot, string where)
    {
        // An exception is logged and goes no further, so the caller can finish. Otherwise a
        // listener that fails at REMOVE_BEFORE would leave the removed piece in mPackItems.
        try
        {
            packDataUpdataCallBack?.Invoke(type, slot, null);
        }
        catch (Exception e)
        {
            LogHelper.ErrorFormat("[{0}] is error, Exception : {1}", where, e);
        }
    }
}
