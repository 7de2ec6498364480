namespace Vela.Client;

public static partial class UtilsItem // what the role wears, and where
{
    static SortedDictionary<int, PackDataViewEquipmentItem> Worn => Instance.Get<RoleEquipDataView>()!.selfEquipDatas;

    static int[] PositionsOf(string type) => EquipmentConfigData.GetTpl(type)?.sPosition.Split(',').Select(int.Parse).ToArray() ?? [];

    public static PackDataViewEquipmentItem? GetEquipInfoByIdx(int idx) => Worn.GetValueOrDefault(idx);
    /// <summary>The first piece that the role wears.</summary>
    public static PackDataViewEquipmentItem? GetNotNullEquipInfo() => Worn.Values.FirstOrDefault();

    /// <summary>The usual position of a type of equipment; 0 for an unknown type.</summary>
    public static int GetEquipPosition(string type) => PositionsOf(type).FirstOrDefault();

    /// <summary>Where a piece would go: to a free position, or instead of the weakest one.</summary>
    public static int GetDressEquipPosition(string type)
    {
        var positions = PositionsOf(type);
        foreach (var position in positions)
            if (!Worn.ContainsKey(position))
                return position;
        return positions.Length == 0 ? 0 : positions.MinBy(static position => Worn[position].battleAbility);
    }

    /// <summary>Its step and what it is: "Tier 3 Sword".</summary>
    public static string GetEquipPositionName(EquipItemInfo itemInfo)
    {
        const int levelText = 12;
        var position = GetEquipPosition(itemInfo.strEquipType);
        // What jobs hold in their hands has a name for each.
        var isSpecial = GameConfigManager.GetStrVal("SpecialEquipPos").Split(',').Contains(position.ToString());
        return TextManager.GetString(levelText.ToString(), TextManager.StringType.CommonLocal, [itemInfo.EquipStep])
            + TextManager.GetString(position * 10 + (isSpecial ? itemInfo.iClasslimit : 0), TextManager.StringType.Position);
    }

    /// <summary>Whether the role's job can wear it.</summary>
    public static bool IsMatchEquipJob(EquipItemInfo equipInfo) => equipInfo.iClasslimit == ItemInfo.AnyClass || equipInfo.iClasslimit == ObjectManager.mRole?.job;

    /// <summary>The gems at a position, by their ids; none when nothing is known of it.</summary>
    public static string[]? GetEquipJewel(int index) =>
        ObjectManager.mRole?.equipRecordData.GetValue(index) is { } row && row.Values.IsValid() ? row.GetGemInfo() : null;

    /// <summary>The gems of the piece that is worn at a position, with nothing for empty places.</summary>
    public static JewelItemInfo?[] GetGemInfoByIdx(int idx)
    {
        var gems = GetEquipInfoByIdx(idx) is null ? null : GetEquipJewel(idx);
        return gems is null ? new JewelItemInfo?[ItemDefine.GEMNUM] : [.. gems.Select(static id => GetItemInfo(id, 0) as JewelItemInfo)];
    }
}
