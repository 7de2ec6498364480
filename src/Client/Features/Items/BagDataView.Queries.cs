/*
 * Answers what the bag holds, from the entries that the view callbacks put into mPackItems.
 * Lookups by id or kind walk the entries at each call, whereas amounts per item come from _counts,
 * which is filled at the first question after a change. Code that changes an entry's amount,
 * binding or item, or takes entries out, must therefore set _isCounted to false.
 */
namespace Vela.Client;

public abstract partial class BagDataView // what it holds
{
    protected IEnumerable<PackDataViewBaseItem> Items => mPackItems.Values;
    /// <summary>Pieces that stay with the role, and those that can be traded.</summary>
    public IEnumerable<PackDataViewBaseItem> mBindPackItems => Items.Where(static item => item.bLock);
    /// <inheritdoc cref="mBindPackItems"/>
    public IEnumerable<PackDataViewBaseItem> mUnBindPackItems => Items.Where(static item => !item.bLock);

    /// <summary>
    /// Slots count from 1, so a cell with index 0 asks for slot 1. An empty slot gives null.
    /// </summary>
    public PackDataViewBaseItem? GetPackItemByIndex(int iIndex) => mPackItems.GetValueOrDefault(iIndex);

    /// <summary>The first slot that can take something; 0 when the bag is full.</summary>
    public int GetFreeBagPos()
    {
        // Locked slots are the last ones and can't take anything: with a capacity of 40 and 10
        // locked, slots 1 to 30 are tried.
        for (var slot = 1; slot <= packageViewProp.mCapactity - packageViewProp.mLockedGrid; slot++)
            if (!mPackItems.ContainsKey(slot))
                return slot;
        return 0;
    }

    public PackDataViewBaseItem? GetPackItemByUID(string uid) => Items.FirstOrDefault(item => item.uniqueId == uid);
    /// <summary>By the id that the description carries.</summary>
    public PackDataViewBaseItem? GetPackItemByUid(string uid) => Items.FirstOrDefault(item => item.itemInfo?.uniqueId == uid);

    /// <summary>Of each item: how many are bound to the role, and how many aren't. Badges ask all the time, so a change of the bag counts once.</summary>
    readonly Dictionary<string, (int Bound, int Free)> _counts = [];
    bool _isCounted;

    (int Bound, int Free) Count(string id)
    {
        if (!_isCounted)
        {
            _counts.Clear();
            foreach (var item in mPackItems.Values)
                if (item.itemInfo?.strID is { } of)
                {
                    // An item met for the first time starts from (0, 0). A bound stack of 5 and a
                    // free one of 3 end as (5, 3).
                    var (bound, free) = _counts.GetValueOrDefault(of);
                    _counts[of] = item.bLock ? (bound + item.StackNumber, free) : (bound, free + item.StackNumber);
                }
            _isCounted = true;
        }
        // An item that isn't in the bag gives (0, 0), so the three methods below return 0 for it.
        return _counts.GetValueOrDefault(id);
    }

    /// <summary>
    /// The pattern matches every pair and merely takes it apart to add it up: (5, 3) gives 8.
    /// </summary>
    public int GetPackItemCountByItemId(string itemid) => Count(itemid) is var (bound, free) ? bound + free : 0;
    public int GetBindPackItemCountByItemId(string itemid) => Count(itemid).Bound;
    public int GetUnBindPackItemCountByItemId(string itemid) => Count(itemid).Free;

    public bool HaveItemByItemId(string itemid) => Items.Any(item => item.itemInfo?.strID == itemid);
    /// <summary>
    /// The list is new, but its entries are the bag's own: a change to one of them is a change to
    /// the bag.
    /// </summary>
    public List<PackDataViewBaseItem> GetListByItemId(string itemId) => [.. Items.Where(item => item.itemInfo?.strID == itemId)];

    public List<PackDataViewBaseItem> GetCertainKindOfItemsByItemID(string itemID) => GetListByItemId(itemID);

    public int GetKindOfItemsCount(ItemInfoType type) => Items.Where(item => item.itemInfo?.itemType == type).Sum(static item => item.StackNumber);

    protected DictionaryEx<string, PackDataViewBaseItem> ByUid(Func<ItemInfo, bool> isWanted)
    {
        var found = new DictionaryEx<string, PackDataViewBaseItem>();
        foreach (var item in Items)
            if (item.itemInfo is { } info && isWanted(info))
                found[item.uniqueId] = item;
        return found;
    }

    /// <summary>Gems of the same kind and a lower level: what the given one can be made of.</summary>
    public List<PackDataViewJewelItem> GetComposeGemList(string strId)
    {
        // An id that is unknown or isn't a gem's gives an empty list.
        if (UtilsItem.GetItemInfo(strId, 0) is not JewelItemInfo wanted)
            return [];
        var found = new List<PackDataViewJewelItem>();
        foreach (var item in Items)
        {
            if (item.itemInfo is not JewelItemInfo gem || gem.iItemType != wanted.iItemType || gem.iLevel >= wanted.iLevel)
                continue;
            // Stacks of the same gem are added up in entries made for this list, because adding to
            // the bag's own would falsify its amounts. Stacks of 5 and 3 give one entry of 8 that
            // carries the uniqueId of the first.
            if (found.Find(other => other.itemInfo!.strID == gem.strID) is { } known)
                known.stackNumber += item.stackNumber;
            else
                found.Add(new() { uniqueId = item.uniqueId, itemInfo = gem, stackNumber = item.stackNumber });
        }
        return found;
    }

    // Stones that change properties

    protected static TplBianStoneMain? StoneRow(PackDataViewBaseItem item) =>
        TemplateManager.GetTemplateData<BianstoneMainData>()?.GetTemplate($"{item.itemInfo!.strID}{item.itemInfo.iColorLevel}", allowNull: true);

    protected IEnumerable<PackDataViewBaseItem> Stones => Items.Where(static item => item.itemInfo is { IsBianStone: true });

    public DictionaryEx<string, PackDataViewBaseItem> GetBianStoneWithSpecial()
    {
        const int lowestColor = 4;
        var found = new DictionaryEx<string, PackDataViewBaseItem>();
        // Stones has already left out entries without item info, so the info can be read here. A
        // stone without a row in the table fails the pattern and is skipped.
        foreach (var item in Stones)
            if (item.itemInfo!.iColorLevel >= lowestColor && StoneRow(item) is { ExtractionLib: >= 1 })
                found[item.uniqueId] = item;
        return found;
    }
}
