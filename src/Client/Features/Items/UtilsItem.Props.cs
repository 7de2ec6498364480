namespace Vela.Client;

public static partial class UtilsItem // what items give
{
    const int PacksPerColor = 1000;
    const int FirstStrengthening = 1_000_000, StrengtheningsPerSlot = 10_000;
    const int LastRuneLevel = 180;
    const int FirstExtra = 500, ExtraUnit = 100_000;

    static readonly string[] Extras =
    [
        "HPRate", "DefendRate", "DecHurtRate", "OneLevHP", "EquipAdd", "ThrLevAttack", "ExpAdd", "AttackPower", "AttackRate", "AddHurtRate", "CopperAdd",
        "Crit", "AddCritHurt", "IgnoreDefense", "Block", "IgnoreDefenseRes", "SkillDec", "DecCritHurt", "AbsoluteMiss", "Fatal", "FatalHurt",
    ];

    static Dictionary<string, int> Pack<T>(int key, float ratio = 1, bool mayLack = false) where T : TemplateDict<int, BasePropTpl> =>
        TemplateManager.GetTemplateData<T>()?.GetTemplate(key, mayLack)?.GetPropsList(ratio) ?? [];

    /// <summary>What a piece gives in its colour.</summary>
    public static Dictionary<string, int> GetEquipBaseProperty(EquipItemInfo? itemInfo) =>
        itemInfo switch
        {
            null => [],
            BeastDebrisItemInfo => BeastPacks.Row(itemInfo.strBasePackage)?.GetPropsList(1) ?? [], // it has one pack, whatever its colour
            _ => Pack<EquipBasePackData>(itemInfo.strBasePackage + itemInfo.iColorLevel * PacksPerColor),
        };

    /// <inheritdoc cref="GetEquipBaseProperty"/>
    public static Dictionary<string, int> GetBeastBaseProperty(BeastDebrisItemInfo? itemInfo) => GetEquipBaseProperty(itemInfo);

    // Extra properties of one piece

    /// <summary>The key of an extra property by its number; empty for any other number.</summary>
    public static string GetPropNameById(int id) => Extras.ElementAtOrDefault(id - FirstExtra) ?? "";

    public static Dictionary<string, int> GetEquipModifyProperty(EquipItemInfo? itemInfo) => GetEquipModifyProperty(itemInfo?.strModifyPackage);

    /// <summary>The extra properties of a piece: numbers separated by commas, each the property's own and its value in one.</summary>
    public static Dictionary<string, int> GetEquipModifyProperty(string? strModifyPackage)
    {
        var found = new Dictionary<string, int>();
        foreach (var entry in (strModifyPackage ?? "").Split(',', StringSplitOptions.RemoveEmptyEntries))
            if (int.TryParse(entry, out var code) && GetPropNameById(code / ExtraUnit) is { Length: > 0 } name)
                found[name] = found.GetValueOrDefault(name) + code % ExtraUnit;
        return found;
    }

    /// <summary>The extra properties that pieces of this colour and star can have.</summary>
    public static Dictionary<string, int> GetEquipModifyRang(EquipItemInfo? itemInfo) =>
        GetEquipModifyProperty(itemInfo is null ? null : EquipShowPropData.GetTpl(itemInfo)?.prop);

    // Strengthening, elves and runes

    public static Dictionary<string, int> GetStrenAddPackByLv(EquipItemInfo? itemInfo, int strengthenLv) =>
        itemInfo is null ? [] : Pack<EquipStrPackData>(FirstStrengthening + GetEquipPosition(itemInfo.strEquipType) * StrengtheningsPerSlot + strengthenLv, mayLack: strengthenLv == 0);

    /// <summary>The same at the last whole level that players see.</summary>
    public static Dictionary<string, int> GetStrenAddPackByFalseLv(EquipItemInfo? itemInfo, int strengthenLv) =>
        GetStrenAddPackByLv(itemInfo, strengthenLv / StrengthenRules.StepsPerShownLevel * StrengthenRules.StepsPerShownLevel);

    public static Dictionary<string, int> GetStrenMindPack(int packId) => packId == 0 ? [] : Pack<EquipElfAttributePackData>(packId);

    /// <summary>What a rune gives at a level.</summary>
    public static Dictionary<string, int> GetPatternProperty(RuneItemInfo? itemInfo, int level) =>
        itemInfo is null or { strBasePackage: 0 } || level > LastRuneLevel ? []
            : UtilsProp.CombinePropDic(Pack<RuneBasePackData>(itemInfo.strBasePackage), GetPatternAddPackByLv(itemInfo, level));

    /// <summary>What a rune's levels after the first add.</summary>
    public static Dictionary<string, int> GetPatternAddPackByLv(RuneItemInfo? itemInfo, int level) =>
        itemInfo is null ? [] : Pack<RuneStrPackData>(itemInfo.strStrPackage, level - 1);
}
