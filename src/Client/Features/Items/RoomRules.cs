using static Vela.Client.DataViewRecordNameDefine;

namespace Vela.Client;

/// <summary>Where a thing will lie, and whether there is room for it: loot, the storage, letters and trade ask this.</summary>
public static class RoomRules
{
    /// <summary>Some kinds have a bag of their own; all else lies in the bag.</summary>
    public static int HomeOf(ItemInfo? info) => info switch
    {
        RuneItemInfo => VIEWPORT_RUNE_BOX,
        MuhonItemInfo => VIEWPORT_MUHON_BOX,
        BeastDebrisItemInfo or BeastStoneItemInfo => VIEWPORT_BEAST_BOX,
        SpiritEquipItemInfo => VIEWPORT_SPIRIT_BOX,
        CatalogItemInfo => VIEWPORT_CATALOG_BOX,
        _ => VIEWPORT_ITEM_BOX,
    };

    /// <summary>How many more the own role has room for. None before the server has told of the container.</summary>
    public static long RoomFor(ItemInfo info, bool isBound = false) => ViewOf(info) is { } view ? RoomIn(view, info, isBound) : 0;

    /// <summary>Of those, how many lie on stacks that are there.</summary>
    public static long RoomOnStacks(ItemInfo info, bool isBound) => ViewOf(info) is { } view ? RoomOnStacks(view, info, isBound) : 0;

    /// <summary>Places that the own role has free where such a thing lies.</summary>
    public static int FreePlacesFor(ItemInfo? info) => ViewOf(info) is { } view ? FreePlaces(view) : 0;

    /// <summary>The container that has to have room. One of its own that names no size leaves it to the bag.</summary>
    internal static IGameView? ViewOf(ItemInfo? info) => ViewOf(HomeOf(info)) is { } own && own.FindProp("Capacity") ? own : ViewOf(VIEWPORT_ITEM_BOX);
    static IGameView? ViewOf(int container) => Instance.Get<Game>()!.GetCore().GetView(container.ToString());

    /// <summary>Places of a container that can take something.</summary>
    public static int FreePlaces(IGameView view)
    {
        var (capacity, locked) = (0, 0);
        view.QueryPropInt("Capacity", ref capacity);
        view.QueryPropInt("LockedSize", ref locked);
        return Math.Max(capacity - locked - view.ObjectCount(), 0);
    }

    /// <summary>How many more of a thing find room in a container.</summary>
    public static long RoomIn(IGameView view, ItemInfo info, bool isBound = false) =>
        FreePlaces(view) * (long)Math.Max(1, info.iMaxAmount) + RoomOnStacks(view, info, isBound);

    /// <summary>How many more lie on stacks that are there.</summary>
    public static long RoomOnStacks(IGameView view, ItemInfo info, bool isBound)
    {
        var room = 0L;
        if (info.iMaxAmount <= 1)
            return room;
        foreach (var stack in view.GetObjectList())
        {
            var (config, amount, bound) = ("", 0, 0);
            stack.QueryPropString("Config", ref config);
            stack.QueryPropInt("Amount", ref amount);
            stack.QueryPropInt("BindStatus", ref bound);
            if (config == info.strID && bound == 1 == isBound)
                room += Math.Max(info.iMaxAmount - amount, 0);
        }
        return room;
    }
}
