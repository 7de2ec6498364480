using System.Globalization;

namespace Vela.Client;

/// <summary>A rune, in its bag or in use.</summary>
public class PackDataViewPatternItem : PackDataViewBaseItem
{
    /// <summary>What only lies in the bag to be taken apart.</summary>
    public const int EliteType = 3102;

    public int level;

    public RuneItemInfo? Info => itemInfo as RuneItemInfo;
    public bool IsElite => itemInfo?.iItemType == EliteType;
    public override bool IsDear => !IsElite && (level > 1 || Instance.Get<PatternDataView>()!.mPackItems.Values.Any(worn => worn.itemInfo!.iColorLevel < itemInfo!.iColorLevel));
}

/// <summary>Runes of the role by their places, from 1. Listeners get an <see cref="UpdataType"/>, the place as text and, for a change, the property.</summary>
public abstract class PatternBaseDataView(int viewId) : RoleDataView(viewId.ToString())
{
    public IGameView? mPackView { get; private set; }
    public SortedDictionary<int, PackDataViewPatternItem> mPackItems { get; } = [];
    public UserDelegate packDataDelegate { get; } = new();
    /// <summary>There are more places, or fewer.</summary>
    public Signal Resized { get; } = new();

    public int Capacity
    {
        get
        {
            var capacity = 0;
            mPackView?.QueryPropInt("Capacity", ref capacity);
            return capacity;
        }
    }

    public void Clear() => mPackItems.Clear();

    /// <summary>This very rune where it lies now: its place may have gone to another.</summary>
    public PackDataViewPatternItem? Find(string uniqueId)
    {
        foreach (var (_, rune) in mPackItems)
            if (rune.uniqueId == uniqueId)
                return rune;
        return null;
    }

    /// <summary>Reads a rune anew: who holds its entry sees the change.</summary>
    public void FetchPackData(int index, IGameObject o)
    {
        var config = "";
        o.QueryPropString("Config", ref config);
        if (UtilsItem.GetItemInfo(config, 0) is not { } info)
        {
            LogHelper.ErrorFormat("Can not find item:{0}", config);
            return;
        }
        var rune = mPackItems.GetValueOrDefault(PlaceOf(o)) ?? new() { ratio = 1, bTrade = true };
        (rune.itemInfo, rune.index, rune.level) = (info, index, 0);
        o.QueryPropString("UniqueID", ref rune.uniqueId);
        o.QueryPropInt("Level", ref rune.level);
        o.QueryPropInt("Amount", ref rune.stackNumber);
        info.uniqueId = rune.uniqueId;
        mPackItems[index] = rune;
    }

    static int PlaceOf(IGameObject o) => int.Parse(o.GetIdent(), CultureInfo.InvariantCulture);

    public override void on_create_view(string view_id, int capacity)
    {
        Clear();
        mPackView = GetView(view_id);
        packDataDelegate.ExecuteCalls([UpdataType.CREATE]);
    }

    public override void on_delete_view(string view_id)
    {
        Clear();
        mPackView = null;
    }

    public override void on_view_property(string view_id, int count)
    {
        base.on_view_property(view_id, count);
        Resized.Raise();
    }

    public override void on_view_addObject(string view_id, string obj_index)
    {
        base.on_view_addObject(view_id, obj_index);
        if (GetView(view_id)?.GetObject(obj_index) is { } o)
            FetchPackData(int.Parse(obj_index, CultureInfo.InvariantCulture), o);
        packDataDelegate.ExecuteCalls([UpdataType.ADD, obj_index]);
    }

    public override void on_view_removeObject(string view_id, string obj_index)
    {
        if (mPackItems.Remove(int.Parse(obj_index, CultureInfo.InvariantCulture)))
            packDataDelegate.ExecuteCalls([UpdataType.REMOVE, obj_index]);
    }

    public override void on_view_object_prop_changed(IGameObject obj, string strName, Value value)
    {
        if (!mPackItems.ContainsKey(PlaceOf(obj)))
            return;
        FetchPackData(PlaceOf(obj), obj);
        packDataDelegate.ExecuteCalls([UpdataType.CHANAGE, obj.GetIdent(), strName]);
    }

    public override void on_view_object_table_new_row(IGameObject obj, GameTable table, int nRow)
    {
        base.on_view_object_table_new_row(obj, table, nRow);
        if (mPackItems.ContainsKey(PlaceOf(obj)))
            packDataDelegate.ExecuteCalls([UpdataType.ADD, obj.GetIdent()]);
    }
}

/// <summary>The runes that wait, and what is only good for taking apart.</summary>
public sealed class PatternBagDataView() : PatternBaseDataView(DataViewRecordNameDefine.VIEWPORT_RUNE_BOX);

/// <summary>The runes that the role wears.</summary>
public sealed class PatternDataView() : PatternBaseDataView(DataViewRecordNameDefine.VIEWPORT_RUNE)
{
    /// <summary>The places that are open.</summary>
    public int enableNum => Capacity;

    public int GetTotalLv() => mPackItems.Values.Sum(static rune => rune.level);
    public int GetTotalColor() => mPackItems.Values.Sum(static rune => rune.itemInfo?.iColorLevel ?? 0);

    /// <summary>Whether a worn rune stands in the way of another one.</summary>
    /// <param name="exceptAt">The place that the other one would take.</param>
    public bool Excludes(PackDataViewPatternItem rune, int exceptAt = 0)
    {
        foreach (var (place, worn) in mPackItems)
            if (place != exceptAt && rune.Info is { } info && worn.Info is { } other && RuneMutexData.IsExcluded(info.subType, other.subType))
                return true;
        return false;
    }

    [Growth(StrongerPanel.ActivityType.RuneLevel)] static int Levels(CRoleObject role) => Instance.Get<PatternDataView>()!.GetTotalLv();
    [Growth(StrongerPanel.ActivityType.RuneQuailty)] static int Colors(CRoleObject role) => Instance.Get<PatternDataView>()!.GetTotalColor();
}
