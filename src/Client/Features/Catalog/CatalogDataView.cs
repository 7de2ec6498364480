/*
 * Mirrors the role's card box in two dictionaries that share the same stack objects, one by place
 * and one by card number. The view's callbacks keep them in step: FetchPackData reads an object
 * into its stack, and removal takes it out of both. After a change packDataDelegate tells the
 * listeners, which can then ask Has and CountOf.
 */
namespace Vela.Client;

/// <summary>A stack of a card of the catalog.</summary>
public sealed class PackDataViewCatalogItem : PackDataViewBaseItem
{
    public PackDataViewCatalogItem() => (ratio, bTrade) = (1, true);

    /// <summary>
    /// Null when the stack's item isn't a card of the catalog.
    /// </summary>
    public CatalogItemInfo? Card => itemInfo as CatalogItemInfo;
}

/// <summary>The cards that the role has.</summary>
public sealed class CatalogDataView() : RoleDataView(DataViewRecordNameDefine.VIEWPORT_CATALOG_BOX.ToString())
{
    public IGameView? mPackView { get; private set; }
    /// <summary>By their places.</summary>
    public Dictionary<int, PackDataViewCatalogItem> mPackItems { get; } = [];
    /// <summary>By the numbers of the cards.</summary>
    public Dictionary<int, PackDataViewCatalogItem> mPackItems2 { get; } = [];
    /// <summary>Gets an <see cref="UpdataType"/>, the place, and what of it has changed.</summary>
    public UserDelegate packDataDelegate { get; } = new();

    public bool Has(int card) => mPackItems2.ContainsKey(card);

    /// <summary>How many there are of a card, on all stacks.</summary>
    public int CountOf(string card) => mPackItems.Values.Where(stack => stack.itemInfo?.strID == card).Sum(static stack => stack.stackNumber);

    public override void on_create_view(string view_id, int capacity)
    {
        base.on_create_view(view_id, capacity);
        Clear();
        mPackView = GetView(view_id);
        // CREATE comes without a place, so listeners must look at the type before they read
        // further arguments.
        packDataDelegate.ExecuteCalls([UpdataType.CREATE]);
    }

    public override void on_delete_view(string view_id)
    {
        base.on_delete_view(view_id);
        Clear();
    }

    void Clear()
    {
        mPackItems.Clear();
        mPackItems2.Clear();
    }

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is { } o)
            FetchPackData(obj_index, o);
        packDataDelegate.ExecuteCalls([UpdataType.ADD, obj_index]);
    }

    public override void on_view_removeObject(string view_id, string obj_index)
    {
        base.on_view_removeObject(view_id, obj_index);
        if (!mPackItems.Remove(UtilTools.IntParse(obj_index), out var gone))
            return;
        var card = UtilTools.IntParse(gone.itemInfo?.strID);
        // The card index holds one stack per card, so another stack of the same card has to take
        // over. If card 501 lies at places 3 and 7 and 7 goes, 501 points to the stack at 3; only
        // when that goes too does Has(501) turn false.
        if (mPackItems.Values.FirstOrDefault(stack => stack.itemInfo?.strID == gone.itemInfo?.strID) is { } other)
            mPackItems2[card] = other;
        else
            mPackItems2.Remove(card);
        packDataDelegate.ExecuteCalls([UpdataType.REMOVE, obj_index]);
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        base.on_view_object_prop_changed(obj, strName, value);
        // Objects that were never stored as cards are passed over, without a call to the
        // listeners.
        if (!mPackItems.ContainsKey(UtilTools.IntParse(obj.GetIdent())))
            return;
        FetchPackData(obj.GetIdent(), obj);
        packDataDelegate.ExecuteCalls([UpdataType.CHANAGE, obj.GetIdent(), strName]);
    }

    public override void on_view_object_table_new_row(IGameObject obj, GameTable table, int nRow)
    {
        base.on_view_object_table_new_row(obj, table, nRow);
        if (mPackItems.ContainsKey(UtilTools.IntParse(obj.GetIdent())))
            packDataDelegate.ExecuteCalls([UpdataType.ADD, obj.GetIdent()]);
    }

    void FetchPackData(string index, IGameObject o)
    {
        var place = UtilTools.IntParse(index);
        // A known place keeps its stack object, so whoever holds it sees the new values.
        var stack = mPackItems.GetValueOrDefault(place) ?? new PackDataViewCatalogItem();
        var config = "";
        o.QueryPropString("UniqueID", ref stack.uniqueId);
        o.QueryPropInt("Amount", ref stack.stackNumber);
        o.QueryPropString("Config", ref config);
        // A card without item data is logged and not entered in either dictionary.
        if (UtilsItem.GetItemInfo(config, 0) is not { } info)
        {
            LogHelper.ErrorFormat("Can not find item:{0}", config);
            return;
        }
        info.uniqueId = stack.uniqueId;
        (stack.itemInfo, stack.index) = (info, place);
        // With several stacks of a card, the one read last stands in mPackItems2. Its number is
        // that of one stack; CountOf adds up all of them.
        mPackItems[place] = mPackItems2[UtilTools.IntParse(config)] = stack;
    }
}
