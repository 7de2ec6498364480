namespace Vela.Client;

public static partial class UtilsItem // what the role wears, and where
{
    static SortedDictionary<int, PackDataViewEquipmentItem> Worn => Instance.Get<RoleEquipDataView>()!.selfEquipDatas;
    static SortedDictionary<int, PackDataViewGuardItem> Guards => Instance.Get<GuardBoxDataView>()!.selfGuardDatas;

    static int[] PositionsOf(string type) => EquipmentConfigData.GetTpl(type)?.Positions ?? [0];

    public static PackDataViewEquipmentItem? GetEquipInfoByIdx(int idx) => Worn.GetValueOrDefault(idx);
    /// <summary>The first piece that the role wears.</summary>
    public static PackDataViewEquipmentItem? GetNotNullEquipInfo() => Worn.Values.FirstOrDefault();

    /// <summary>Where the role wears this very piece; 0 if it doesn't.</summary>
    public static int GetSelfEquipPosition(ItemInfo? info) => Worn.FirstOrDefault(worn => worn.Value.itemInfo is { } own && own.uniqueId == info?.uniqueId).Key;

    /// <summary>The usual position of a type of equipment; 0 for an unknown type.</summary>
    public static int GetEquipPosition(string type) => PositionsOf(type)[0];

    /// <summary>Where a piece would go: to a free position, or instead of the weakest one.</summary>
    public static int GetDressEquipPosition(string type)
    {
        var positions = PositionsOf(type);
        foreach (var position in positions)
            if (!Worn.ContainsKey(position))
                return position;
        return positions.MinBy(static position => Worn[position].battleAbility);
    }

    /// <summary>Where else a worn piece could go; -1 for nowhere.</summary>
    public static int GetOtherEquipPosition(int pos)
    {
        if (GetEquipInfoByIdx(pos)?.itemInfo is EquipItemInfo worn && EquipmentConfigData.GetTpl(worn.strEquipType) is not null)
            foreach (var position in PositionsOf(worn.strEquipType))
                if (position != pos)
                    return position;
        return -1;
    }

    /// <summary>Its step and what it is: "Tier 3 Sword".</summary>
    public static string GetEquipPositionName(EquipItemInfo itemInfo)
    {
        const int levelText = 12;
        var position = GetEquipPosition(itemInfo.strEquipType);
        // What jobs hold in their hands has a name for each.
        var isSpecial = GameConfigManager.GetStrVal("SpecialEquipPos").Split(',').Contains(position.ToString());
        return Local(levelText.ToString(), itemInfo.EquipStep)
            + GetString(position * 10 + (isSpecial ? itemInfo.iClasslimit : 0), StringType.Position);
    }

    public static string GetEquipPartName(EquipItemInfo itemInfo) => GetString(GetEquipPosition(itemInfo.strEquipType), StringType.EquipPart);

    /// <summary>Whether the role's job can wear it.</summary>
    public static bool IsMatchEquipJob(EquipItemInfo equipInfo) => equipInfo.iClasslimit == ItemInfo.AnyClass || equipInfo.iClasslimit == ObjectManager.mRole?.job;

    /// <summary>Whether the role can put it on now.</summary>
    public static bool CanWear(EquipItemInfo info) =>
        IsMatchEquipJob(info) && ObjectManager.mRole is { } role && role.mLevel >= info.iLimitLevel && role.RebirthLevel >= info.RebirthLevel;

    /// <summary>Whether the role is stronger with a piece of such a battle ability than with the one that it would replace.</summary>
    public static bool BeatsWorn(EquipItemInfo info, int battleAbility) =>
        WornInsteadOf(info) is null || GainBy(info, battleAbility) > 0;

    /// <summary>What a piece would replace.</summary>
    static PackDataViewEquipmentItem? WornInsteadOf(EquipItemInfo info) => GetEquipInfoByIdx(GetDressEquipPosition(info.strEquipType));

    /// <summary>What putting it on adds to the role's battle ability.</summary>
    public static int GainBy(EquipItemInfo info, int battleAbility) =>
        WorthWorn(info, battleAbility) - (WornInsteadOf(info) is { itemInfo: EquipItemInfo other } worn ? WorthWorn(other, worn.battleAbility) : 0);

    /// <summary>A piece's battle ability with what its stars add: those of all gear count together.</summary>
    static int WorthWorn(EquipItemInfo info, int battleAbility)
    {
        var others = GetTotalStarLv() - ((WornInsteadOf(info)?.itemInfo as EquipItemInfo)?.star ?? 0);
        return battleAbility + WorthOfStars(others + info.star) - WorthOfStars(others);
    }

    /// <summary>Its power, as its card has it, and for those who can wear it what they gain by it. Stars count in that, too: the text says so where the difference of the two powers is another number.</summary>
    public static string DescribeWorth(EquipItemInfo info, int battleAbility)
    {
        const string power = "392";
        if (!IsMatchEquipJob(info))
            return Local(power, battleAbility);
        var gain = GainBy(info, battleAbility);
        var compared = Local(gain == battleAbility - (WornInsteadOf(info)?.battleAbility ?? 0) ? "GearGain" : "GearGainWithStars", gain);
        return $"{Local(power, battleAbility)}, {(gain > 0 ? LabelTool.BattleGreen(compared) : compared)}";
    }

    static int WorthOfStars(int stars) => EquipStarSuitData.GetTpl(stars) is { } suit
        ? UtilsProp.GetBattleAbility(TemplateManager.GetTemplateData<EquipStarPackData>()?.GetTemplate(suit.StarActivePkg, allowNull: true), 1) : 0;

    /// <summary>Whether cells mark it with a green arrow: the role's job could gain by it, now or at a higher level.</summary>
    public static bool IsGain(PackDataViewBaseItem item) =>
        item is { battleAbility: > 0, itemInfo: EquipItemInfo { IsEquip: true } info } && IsMatchEquipJob(info) && BeatsWorn(info, item.battleAbility);

    /// <summary>Stars of all worn pieces.</summary>
    public static int GetTotalStarLv() => Worn.Values.Sum(static worn => (worn.itemInfo as EquipItemInfo)?.star ?? 0);
    /// <summary>Battle ability of all worn pieces.</summary>
    public static int GetTotalPower() => Worn.Values.Sum(static worn => worn.battleAbility);

    public static PackDataViewGuardItem? GetGuardInfoByIdx(int idx) => Guards.GetValueOrDefault(idx);
    /// <summary>Whether this very guard follows the role.</summary>
    public static bool InGuardBox(PackDataViewBaseItem? item) => item is not null && Guards.Values.Any(guard => guard.uniqueId == item.uniqueId);
}
