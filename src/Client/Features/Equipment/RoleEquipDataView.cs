/*
 * Keeps the role's worn pieces by position, in step with a view whose objects come and go. An
 * added object is read into a piece and stored, a removed one is dropped, and then the listeners
 * hear the kind of change and the position. Creating or deleting the view empties the pieces
 * without telling anybody. Listeners either register a callback or use Follow, which leaves out
 * the arguments.
 */
namespace Vela.Client;

/// <summary>What the role wears.</summary>
public sealed class RoleEquipDataView() : RoleDataView(DataViewRecordNameDefine.RoleEquipDataViewId.ToString()), IChanging
{
    /// <param name="type">An <see cref="UpdataType"/>: a piece came or went.</param>
    /// <param name="index">Its position.</param>
    public delegate void EquipUpdataCallBack(int type, string index);

    readonly CallList<EquipUpdataCallBack> _callbacks = new();

    /// <summary>The pieces by their positions, from 1.</summary>
    public SortedDictionary<int, PackDataViewEquipmentItem> selfEquipDatas { get; } = [];

    public void AddEquipUpdataCallBack(EquipUpdataCallBack callback) => _callbacks.Add(callback);
    public void RemoveEquipUpdataCallBack(EquipUpdataCallBack callback) => _callbacks.Remove(callback);

    /// <summary>
    /// The wrapper made here is what has to be removed later, and only the returned action knows
    /// it, so the caller must keep that action to stop listening.
    /// </summary>
    public Action Follow(Action changed)
    {
        EquipUpdataCallBack callback = (_, _) => changed();
        AddEquipUpdataCallBack(callback);
        return () => RemoveEquipUpdataCallBack(callback);
    }

    /// <summary>Whether it is this very piece that the role wears.</summary>
    public bool IsInSelfRole(PackDataViewBaseItem? item) => item is not null && selfEquipDatas.GetValueOrDefault(item.index) == item;

    // Whoever listens goes on listening: badges and open pages see the new container, too.
    public override void on_create_view(string view_id, int capacity) => selfEquipDatas.Clear();
    public override void on_delete_view(string view_id) => selfEquipDatas.Clear();

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is not { } o)
            return;
        var piece = new PackDataViewEquipmentItem { index = int.Parse(obj_index) };
        var (config, color) = ("", 0);
        o.QueryPropString("UniqueID", ref piece.uniqueId);
        o.QueryPropInt("Amount", ref piece.stackNumber);
        o.QueryPropString("Config", ref config);
        o.QueryPropInt("ColorLevel", ref color);
        // The colour is part of the lookup, so both properties are read before. What isn't
        // equipment ends here: nothing is stored, and nobody is told.
        if (UtilsItem.GetItemInfo(config, color) is not EquipItemInfo info)
        {
            LogHelper.ErrorFormat("Can not find item:{0}", config);
            return;
        }
        // Star and package go into the info before the battle ability is worked out from it below.
        o.QueryPropInt("Star", ref info.star);
        o.QueryPropString("ModifyAddPackage", ref info.strModifyPackage);
        if (info.strModifyPackage.Length == 0)
            info.strModifyPackage = "0";
        (info.strID, info.uniqueId, info.equipPos) = (config, piece.uniqueId, piece.index);
        (piece.itemInfo, piece.battleAbility) = (info, UtilsProp.GetEquipBattleAbility(info));
        // Stored before the telling, so that a listener who reads the pieces finds the new one. A
        // piece already at this position is replaced, which is told as ADD too.
        selfEquipDatas[piece.index] = piece;
        Tell(UpdataType.ADD, obj_index);
    }

    public override void on_view_removeObject(string view_id, string obj_index)
    {
        selfEquipDatas.Remove(int.Parse(obj_index));
        Tell(UpdataType.REMOVE, obj_index);
    }

    void Tell(UpdataType type, string index)
    {
        // Each callback has its own try: one that throws is logged, and those after it still hear
        // of the change.
        foreach (var callback in _callbacks)
            try
            {
                callback((int)type, index);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
    }
}
