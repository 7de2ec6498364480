namespace Vela.Client;

public sealed partial class PackageDataView // what the bag holds
{
    const int DevourColor = 3;

    /// <summary>By their unique ids; of this colour level or a higher one.</summary>
    public DictionaryEx<string, PackDataViewBaseItem> GetCertainKindOfItems(ItemInfoType type, int limitColor) =>
        ByUid(info => info.itemType == type && info.iColorLevel >= limitColor);

    public DictionaryEx<string, PackDataViewBaseItem> GetCertainColorOfItems(ItemInfoType type, int limitColor) =>
        ByUid(info => info.itemType == type && info.iColorLevel == limitColor);

    /// <param name="type">A whole type number.</param>
    public DictionaryEx<string, PackDataViewBaseItem> GetCertainKindOfItems(int type) => ByUid(info => info.iItemType == type);

    /// <summary>How many there are of each item of a type.</summary>
    public Dictionary<string, int> GetSubCertainKindOfItems(int type)
    {
        var found = new Dictionary<string, int>();
        foreach (var item in Items)
            if (item.itemInfo is { } info && info.iItemType == type)
                found[info.strID] = found.GetValueOrDefault(info.strID) + item.stackNumber;
        return found;
    }

    // Equipment that can be given away, but for that of some positions

    static bool IsOnLimitedPosition(EquipItemInfo info) =>
        GameConfigManager.GetStrVal("EquipDevourLimitPos").Split(',').Contains(UtilsItem.GetEquipPosition(info.strEquipType).ToString());

    static bool IsFineEquipment(ItemInfo? info) => info is EquipItemInfo { IsEquip: true } && info.iColorLevel >= GameConfigManager.GetIntVal("EquipLimitColor");

    /// <summary>What goes when all that is spare is sold at once, also of what waits in the storage.</summary>
    public List<PackDataViewBaseItem> GetSpare() => SpareRules.Of(Items.Concat(Instance.Get<TempPackageDataView>()!.mPackItems.Values), ObjectManager.mRole?.mLevel ?? 0, static item => (item.itemInfo, item.StackNumber), UtilsItem.IsGain);

    public List<PackDataViewBaseItem> GetDevourEquips() =>
        [.. Items.Where(static item => item.itemInfo is EquipItemInfo { IsEquip: true, iColorLevel: DevourColor, star: 0 } info && !IsOnLimitedPosition(info))];

    public List<PackDataViewBaseItem> GetDevourItems() =>
        [.. Items.Where(static item => item.itemInfo is { } info && SmeltRules.CanSmelt(info, GameConfigManager.GetIntVal("EquipLimitColor"),
            info is EquipItemInfo gear ? UtilsItem.GetEquipPosition(gear.strEquipType) : 0, GameConfigManager.GetStrVal("EquipDevourLimitPos")))];

    public List<PackDataViewBaseItem> GetTaskEquipItems() =>
        [.. Items.Where(static item => IsFineEquipment(item.itemInfo) && item.itemInfo is EquipItemInfo { star: >= 1 } info && !IsOnLimitedPosition(info))];

    public List<PackDataViewBaseItem> GetGuildDonateItems() =>
        [.. Items.Where(static item => item is { bTrade: true, itemInfo: EquipItemInfo { IsEquip: true, star: > 0 } info } && info.iColorLevel >= GameConfigManager.GetIntVal("GuildEquipLimitColor"))];

    public List<PackDataViewBaseItem> GetBianStoneListByColorAndSuit(int color, bool isSuit) =>
        [.. Stones.Where(item => item.itemInfo!.iColorLevel <= color && StoneRow(item) is { } row && (isSuit || row.ExtractionLib < 1))];
}
