namespace Vela.Client;

public static partial class UtilsItem // what was done to the role's equipment positions: strengthening and gems
{
    static OrderedDictionary<int, EquipRecordItem> Records => ObjectManager.mRole?.equipRecordData.GetData() ?? [];

    /// <summary>Steps of strengthening at a position.</summary>
    public static int GetEquipStrenCurLv(int index) => Records.GetValueOrDefault(index).strengthenLv;
    public static int GetEquipBoxLvByIndex(int index) => GetEquipStrenCurLv(index);
    /// <summary>The level that players see.</summary>
    public static int GetShowStrenCurLv(int index) => Records.GetValueOrDefault(index).showStrenLv;
    public static int GetTotalStrLv() => Records.Values.Sum(static row => row.strengthenLv);

    /// <summary>The last step for equipment of this step and colour; 0 when the data names none.</summary>
    public static int GetEquipStrenMaxLv(int equipLv, ItemDefine.ItemQuality quality) =>
        TemplateManager.GetTemplateData<EquipStrengthenLimitData>()?.GetTemplate(equipLv) is { } limit
            ? limit.Limits.ElementAtOrDefault((int)quality) : 0;

    /// <summary>Whether a worn piece can be strengthened and the role can pay all that it costs.</summary>
    public static bool IsCanEquip(PackDataViewEquipmentItem equipItem) => NextStep(equipItem) is { } next && next.capitalDic.All(CanPay);

    /// <summary>Whether the bag holds all items that the next step of a worn piece costs.</summary>
    public static bool HasStrengtheningItems(PackDataViewEquipmentItem equipItem) =>
        NextStep(equipItem) is { } next && next.itemDic.All(static cost => ObjectManager.mRole?.GetItemCountByItemId(cost.Key) >= cost.Value);

    /// <summary>The first worn piece that can be strengthened and for which the role has one of the currencies that it costs.</summary>
    public static PackDataViewEquipmentItem? GetCanEquipInfo() => Worn.Values.FirstOrDefault(static worn => NextStep(worn) is { } next && next.capitalDic.Any(CanPay));

    static EquipStrengthenTpl? NextStep(PackDataViewEquipmentItem worn)
    {
        var level = GetEquipStrenCurLv(worn.index);
        return worn.itemInfo is EquipItemInfo info && level < GetEquipStrenMaxLv(info.EquipStep, info.quality) ? EquipStrengthenData.GetTpl(level + 1, worn.index) : null;
    }

    static bool CanPay(KeyValuePair<int, long> cost) => ObjectManager.mRole?.moneyData.GetMoneyValueByType(cost.Key) >= cost.Value;

    // Gems

    /// <summary>What the record says of a place for a gem; see <see cref="EquipRecordItem.GetGemInfo"/>.</summary>
    public static bool IsGemPlaceLocked(string? place) => place == "-1";
    /// <inheritdoc cref="IsGemPlaceLocked"/>
    public static bool HasGem(string? place) => place is not (null or "" or "0" or "-1");

    /// <summary>Whether the role has the level that the gems of a position need.</summary>
    public static bool IsOldEnoughForGems(int position) => !(ObjectManager.mRole?.mLevel < JewelLimitData.GetTpl(position)?.LimitLevel);

    /// <summary>The gems at a position, by their ids; none when nothing is known of it.</summary>
    public static string[]? GetEquipJewel(int index) => Records.TryGetValue(index, out var row) ? row.GetGemInfo() : null;

    /// <summary>The gems of the piece that is worn at a position, with nothing for empty places.</summary>
    public static JewelItemInfo?[] GetGemInfoByIdx(int idx) =>
        GetEquipInfoByIdx(idx) is not null && GetEquipJewel(idx) is { } gems ? Array.ConvertAll(gems, Gem) : new JewelItemInfo?[ItemDefine.GEMNUM];

    /// <param name="boxIndex">The position.</param>
    /// <param name="slotIndex">The place there, from 1.</param>
    public static JewelItemInfo? GetBoxGemInfo(int boxIndex, int slotIndex) => Gem(GetEquipJewel(boxIndex)?.ElementAtOrDefault(slotIndex - 1));

    /// <summary>Where gems of the same kind sit: positions, and for each the last such place, from 1.</summary>
    public static Dictionary<int, int> GetGemInParts(string strId)
    {
        var kind = GetItemInfo(strId, 0)?.iItemType;
        var places = new Dictionary<int, int>();
        foreach (var gem in GetAllGemsInParts())
            if (gem.itemInfo!.iItemType == kind)
                places[gem.partIndex] = gem.gemIndex + 1;
        return places;
    }

    /// <summary>All gems that are set.</summary>
    public static List<PackDataViewJewelItem> GetAllGemsInParts()
    {
        var set = new List<PackDataViewJewelItem>();
        foreach (var (position, row) in Records)
            foreach (var (place, id) in row.GetGemInfo().Index())
                if (Gem(id) is { } gem)
                    set.Add(new() { stackNumber = 1, partIndex = position, gemIndex = place, itemInfo = gem });
        return set;
    }

    public static int GetTotalJewelLv() => GetAllGemsInParts().Sum(static gem => ((JewelItemInfo)gem.itemInfo!).iLevel);

    /// <summary>One gem of each kind that can be set into a place of a position.</summary>
    public static List<JewelItemInfo> GetGemByPos(int equipIdx, int gemIdx) =>
    [
        .. from use in TemplateManager.GetTemplateData<JewelUsePosData>()?.GetAll() ?? []
           where use.Fits(equipIdx, gemIdx)
           let gem = JewelData.GetInfoByType(use.ID)
           where gem is not null
           select gem,
    ];

    static JewelItemInfo? Gem(string? id) => GetItemInfo(id, 0) as JewelItemInfo;
}
