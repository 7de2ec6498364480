namespace Vela.Client;

/// <summary>A guard that follows the role, until its time is over.</summary>
public class PackDataViewGuardItem : PackDataViewBaseItem;

/// <summary>The guards that follow the role.</summary>
public sealed class GuardBoxDataView() : RoleDataView(DataViewRecordNameDefine.VIEWPORT_GUARD.ToString())
{
    /// <summary>By their places, from 1.</summary>
    public SortedDictionary<int, PackDataViewGuardItem> selfGuardDatas { get; } = [];

    const int MostWorn = 2;

    /// <summary>Whether there is a place for one more.</summary>
    public bool CanEquipped() => selfGuardDatas.Count < MostWorn;

    public bool BeEquipped() => selfGuardDatas.Count > 0;

    /// <summary>Whether one of this kind follows the role already.</summary>
    public bool BeEquipped(ItemInfo? guard) =>
        guard is not null && selfGuardDatas.Values.Any(worn => worn.itemInfo is { } info && (info.strID == guard.strID || info.iItemType == guard.iItemType));

    /// <inheritdoc cref="BeEquipped(ItemInfo)"/>
    public bool BeEquipped(int id) => BeEquipped(UtilsItem.GetItemInfo(id.ToString(), 0));

    public override void on_create_view(string view_id, int capacity) => selfGuardDatas.Clear();
    public override void on_delete_view(string view_id) => selfGuardDatas.Clear();

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is not { } o)
            return;
        var guard = new PackDataViewGuardItem { index = int.Parse(obj_index) };
        var config = "";
        o.QueryPropString("UniqueID", ref guard.uniqueId);
        o.QueryPropInt("Amount", ref guard.stackNumber);
        o.QueryPropInt64("Overdue", ref guard.endTime);
        o.QueryPropString("Config", ref config);
        guard.itemInfo = UtilsItem.GetItemInfo(config, 0);
        selfGuardDatas[guard.index] = guard;
    }

    public override void on_view_removeObject(string view_id, string obj_index) => selfGuardDatas.Remove(int.Parse(obj_index));
}
