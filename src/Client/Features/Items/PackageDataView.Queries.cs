namespace Vela.Client;

public sealed partial class PackageDataView // what the bag holds
{
    const int DevourColor = 3;

    IEnumerable<PackDataViewBaseItem> Items => mPackItems.Values;
    /// <summary>Pieces that stay with the role, and those that can be traded.</summary>
    public IEnumerable<PackDataViewBaseItem> mBindPackItems => Items.Where(static item => item.bLock);
    /// <inheritdoc cref="mBindPackItems"/>
    public IEnumerable<PackDataViewBaseItem> mUnBindPackItems => Items.Where(static item => !item.bLock);

    public PackDataViewBaseItem? GetPackItemByIndex(int iIndex) => mPackItems.GetValueOrDefault(iIndex);

    /// <summary>The first slot that can take something; 0 when the bag is full.</summary>
    public int GetFreeBagPos()
    {
        for (var slot = 1; slot <= packageViewProp.mCapactity - packageViewProp.mLockedGrid; slot++)
            if (!mPackItems.ContainsKey(slot))
                return slot;
        return 0;
    }

    public PackDataViewBaseItem? GetPackItemByUID(string uid) => Items.FirstOrDefault(item => item.uniqueId == uid);
    /// <summary>By the id that the description carries.</summary>
    public PackDataViewBaseItem? GetPackItemByUid(string uid) => Items.FirstOrDefault(item => item.itemInfo?.uniqueId == uid);

    static int Count(IEnumerable<PackDataViewBaseItem> items, string id) => items.Where(item => item.itemInfo?.strID == id).Sum(static item => item.StackNumber);

    public int GetPackItemCountByItemId(string itemid) => Count(Items, itemid);
    public int GetBindPackItemCountByItemId(string itemid) => Count(mBindPackItems, itemid);
    public int GetUnBindPackItemCountByItemId(string itemid) => Count(mUnBindPackItems, itemid);

    public bool HaveItemByItemId(string itemid) => Items.Any(item => item.itemInfo?.strID == itemid);
    public List<PackDataViewBaseItem> GetListByItemId(string itemId) => [.. Items.Where(item => item.itemInfo?.strID == itemId)];
    public List<PackDataViewBaseItem> GetCertainKindOfItemsByItemID(string itemID) => GetListByItemId(itemID);

    public int GetKindOfItemsCount(ItemInfoType type) => Items.Where(item => item.itemInfo?.itemType == type).Sum(static item => item.StackNumber);

    /// <summary>By their unique ids; of this colour level or a higher one.</summary>
    public DictionaryEx<string, PackDataViewBaseItem> GetCertainKindOfItems(ItemInfoType type, int limitColor) =>
        ByUid(info => info.itemType == type && info.iColorLevel >= limitColor);

    public DictionaryEx<string, PackDataViewBaseItem> GetCertainColorOfItems(ItemInfoType type, int limitColor) =>
        ByUid(info => info.itemType == type && info.iColorLevel == limitColor);

    /// <param name="type">A whole type number.</param>
    public DictionaryEx<string, PackDataViewBaseItem> GetCertainKindOfItems(int type) => ByUid(info => info.iItemType == type);

    DictionaryEx<string, PackDataViewBaseItem> ByUid(Func<ItemInfo, bool> isWanted)
    {
        var found = new DictionaryEx<string, PackDataViewBaseItem>();
        foreach (var item in Items)
            if (item.itemInfo is { } info && isWanted(info))
                found[item.uniqueId] = item;
        return found;
    }

    /// <summary>How many there are of each item of a type.</summary>
    public Dictionary<string, int> GetSubCertainKindOfItems(int type)
    {
        var found = new Dictionary<string, int>();
        foreach (var item in Items)
            if (item.itemInfo is { } info && info.iItemType == type)
                found[info.strID] = found.GetValueOrDefault(info.strID) + item.stackNumber;
        return found;
    }

    /// <summary>Gems of the same kind and a lower level: what the given one can be made of.</summary>
    public List<PackDataViewJewelItem> GetComposeGemList(string strId)
    {
        if (UtilsItem.GetItemInfo(strId, 0) is not JewelItemInfo wanted)
            return [];
        var found = new List<PackDataViewJewelItem>();
        foreach (var item in Items)
        {
            if (item.itemInfo is not JewelItemInfo gem || gem.iItemType != wanted.iItemType || gem.iLevel >= wanted.iLevel)
                continue;
            if (found.Find(other => other.itemInfo!.strID == gem.strID) is { } known)
                known.stackNumber += item.stackNumber;
            else
                found.Add(new() { uniqueId = item.uniqueId, itemInfo = gem, stackNumber = item.stackNumber });
        }
        return found;
    }

    // Equipment that can be given away, but for that of some positions

    static bool IsOnLimitedPosition(EquipItemInfo info) =>
        GameConfigManager.GetStrVal("EquipDevourLimitPos").Split(',').Contains(UtilsItem.GetEquipPosition(info.strEquipType).ToString());

    static bool IsFineEquipment(ItemInfo? info) => info is EquipItemInfo { IsEquip: true } && info.iColorLevel >= GameConfigManager.GetIntVal("EquipLimitColor");

    public List<PackDataViewBaseItem> GetDevourEquips() =>
        [.. Items.Where(static item => item.itemInfo is EquipItemInfo { IsEquip: true, iColorLevel: DevourColor, star: 0 } info && !IsOnLimitedPosition(info))];

    public List<PackDataViewBaseItem> GetDevourItems() =>
        [.. Items.Where(static item => IsFineEquipment(item.itemInfo) ? !IsOnLimitedPosition((EquipItemInfo)item.itemInfo!) : item.itemInfo is { StrScript: "ServantExpItem" })];

    public List<PackDataViewBaseItem> GetTaskEquipItems() =>
        [.. Items.Where(static item => IsFineEquipment(item.itemInfo) && item.itemInfo is EquipItemInfo { star: >= 1 } info && !IsOnLimitedPosition(info))];

    public List<PackDataViewBaseItem> GetGuildDonateItems() =>
        [.. Items.Where(static item => item is { bTrade: true, itemInfo: EquipItemInfo { IsEquip: true, star: > 0 } info } && info.iColorLevel >= GameConfigManager.GetIntVal("GuildEquipLimitColor"))];

    // Stones that change properties

    static TplBianStoneMain? StoneRow(PackDataViewBaseItem item) =>
        TemplateManager.GetTemplateData<BianstoneMainData>()?.GetTemplate($"{item.itemInfo!.strID}{item.itemInfo.iColorLevel}", allowNull: true);

    IEnumerable<PackDataViewBaseItem> Stones => Items.Where(static item => item.itemInfo is { IsBianStone: true });

    public List<PackDataViewBaseItem> GetBianStoneListByColorAndSuit(int color, bool isSuit) =>
        [.. Stones.Where(item => item.itemInfo!.iColorLevel <= color && StoneRow(item) is { } row && (isSuit || row.ExtractionLib < 1))];

    public DictionaryEx<string, PackDataViewBaseItem> GetBianStoneWithSpecial()
    {
        const int lowestColor = 4;
        var found = new DictionaryEx<string, PackDataViewBaseItem>();
        foreach (var item in Stones)
            if (item.itemInfo!.iColorLevel >= lowestColor && StoneRow(item) is { ExtractionLib: >= 1 })
                found[item.uniqueId] = item;
        return found;
    }
}
