namespace Vela.Client;

public partial class CRoleObject // what it has of an item
{
    public PackDataViewBaseItem? GetItemByUID(string uid) => GetPackageItemData().GetPackItemByUID(uid);

    public int GetItemCountByItemId(string? itemid) => string.IsNullOrEmpty(itemid) ? 0 : GetPackageItemData().GetPackItemCountByItemId(itemid);

    /// <summary>The piece to spend first: one that is bound to the role.</summary>
    public string? GetFirstUIDByItemId(string itemid) => BoundFirst(itemid).FirstOrDefault()?.uniqueId;

    /// <summary>Pieces to spend until there are so many, or all.</summary>
    public List<PackDataViewBaseItem> GetUIDsByItemId(string itemid, int num)
    {
        var (found, count) = (new List<PackDataViewBaseItem>(), 0);
        foreach (var item in BoundFirst(itemid))
        {
            found.Add(item);
            count += item.StackNumber;
            if (count >= num)
                break;
        }
        return found;
    }

    IEnumerable<PackDataViewBaseItem> BoundFirst(string id) => GetPackageItemData().GetListByItemId(id).OrderBy(static item => !item.bLock);

    /// <summary>A slot; -1 without any.</summary>
    public int GetIndexByItemId(string itemid) => GetPackageItemData().GetListByItemId(itemid) is [var first, ..] ? first.index : -1;

    /// <param name="type">An <see cref="ItemInfoType"/>.</param>
    public DictionaryEx<string, PackDataViewBaseItem> GetCertainKindOfItems(int type) => GetPackageItemData().GetCertainKindOfItems((ItemInfoType)type, 0);
    /// <inheritdoc cref="GetCertainKindOfItems"/>
    public int GetCountOfKindItems(int type) => GetCertainKindOfItems(type).Count;

    // Gems

    /// <summary>Gems of the bag that the role can set into its gear.</summary>
    /// <param name="JewelPos">The position of the gear.</param>
    /// <param name="gemIndex">The place there, from 1; -1 for any.</param>
    public DictionaryEx<string, PackDataViewBaseItem> GetCertainJewel(int JewelPos, int gemIndex)
    {
        var found = new DictionaryEx<string, PackDataViewBaseItem>();
        foreach (var item in GetCertainKindOfItems((int)ItemInfoType.Jewel).Values)
            if (item.itemInfo!.iLimitLevel <= mLevel && PlacesOf(item.itemInfo, JewelPos).Any(place => gemIndex == -1 || place == gemIndex))
                found[item.uniqueId] = item;
        return found;
    }

    /// <summary>Places at a position that take this kind of gem.</summary>
    static IEnumerable<int> PlacesOf(ItemInfo gem, int position) =>
        TemplateManager.GetTemplateData<JewelUsePosData>()?.GetTemplate(gem.iItemType, allowNull: true)?.PlacesAt(position) ?? [];

    /// <summary>The place at a position that a gem of the bag can fill or improve; 1 without any.</summary>
    public int GetOwnGemIndex(int equipIndex)
    {
        var set = UtilsItem.GetEquipJewel(equipIndex) ?? [];
        foreach (var gem in GetCertainJewel(equipIndex, -1).Values)
        {
            var place = PlacesOf(gem.itemInfo!, equipIndex).First();
            if (UtilsItem.GetItemInfo(set.ElementAtOrDefault(place - 1), 0) is not JewelItemInfo old || old.iLevel < ((JewelItemInfo)gem.itemInfo!).iLevel)
                return place;
        }
        return 1;
    }

    /// <summary>The first gem of the kind that fits there.</summary>
    public JewelItemInfo? GetFirstGemId(int equipIndex, int gemIndex) =>
        TemplateManager.GetTemplateData<JewelUsePosData>()?.Query(row => row.PlacesAt(equipIndex).Take(1).Contains(gemIndex)) is { } use
            ? JewelData.GetInfoByType(use.ID) : null;

    // Money

    /// <summary>The name of a currency that can be exchanged: 0 to 3.</summary>
    public string GetCapitalName(int srcType) => srcType switch
    {
        0 => "CapitalCopper",
        1 => "CapitalGold",
        2 => "CapitalSilver",
        3 => "CapitalBindGold",
        _ => "",
    };

    public CapitalExchangeTpl? GetExchangeRatio(int srcType, int exType) =>
        TemplateManager.GetTemplateData<CapitalExchangeData>()?.Query(row => row.SrcCapital == GetCapitalName(srcType) && row.DesCapital == GetCapitalName(exType));

    /// <summary>How often it was born again.</summary>
    public int RebirthLevel => ReadInt("Job") / 10;

    /// <summary>By how much an item raises what kills give.</summary>
    public float GetExpUpRateByID(string id)
    {
        const string constant = "ExpItems"; // "id:rate,id:rate"
        var rates = GameConfigManager.GetStrVal(constant);
        if (rates.Length == 0)
            LogHelper.ErrorFormat("ID:{0} in GameConstClient.xml Errpr", constant);
        foreach (var pair in rates.Split(','))
            if (pair.Split(':') is [var item, var rate] && item == id)
                return TemplateUtilTools.FloatParse(rate);
        return 0;
    }
}
