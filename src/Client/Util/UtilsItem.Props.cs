namespace Vela.Client;

public static partial class UtilsItem // what equipment gives
{
    const int PacksPerColor = 1000;
    const int FirstExtra = 500, ExtraUnit = 100_000;

    static readonly string[] Extras =
    [
        "HPRate", "DefendRate", "DecHurtRate", "OneLevHP", "EquipAdd", "ThrLevAttack", "ExpAdd", "AttackPower", "AttackRate", "AddHurtRate", "CopperAdd",
        "Crit", "AddCritHurt", "IgnoreDefense", "Block", "IgnoreDefenseRes", "SkillDec", "DecCritHurt", "AbsoluteMiss", "Fatal", "FatalHurt",
    ];

    /// <summary>The key of an extra property by its number; empty for any other number.</summary>
    public static string GetPropNameById(int id) => Extras.ElementAtOrDefault(id - FirstExtra) ?? "";

    /// <summary>What a piece gives in its colour.</summary>
    public static Dictionary<string, int> GetEquipBaseProperty(EquipItemInfo? itemInfo) =>
        itemInfo is not null && TemplateManager.GetTemplateData<EquipBasePackData>()?.GetTemplate(itemInfo.strBasePackage + itemInfo.iColorLevel * PacksPerColor) is { } pack
            ? pack.GetPropsList(1) : [];

    public static Dictionary<string, int> GetEquipModifyProperty(EquipItemInfo? itemInfo) => GetEquipModifyProperty(itemInfo?.strModifyPackage ?? "");

    /// <summary>The extra properties of a piece: numbers separated by commas, each the property's own and its value in one.</summary>
    public static Dictionary<string, int> GetEquipModifyProperty(string strModifyPackage)
    {
        var found = new Dictionary<string, int>();
        foreach (var entry in strModifyPackage.Split(',', StringSplitOptions.RemoveEmptyEntries))
            if (int.TryParse(entry, out var code) && GetPropNameById(code / ExtraUnit) is { Length: > 0 } name)
                found[name] = found.GetValueOrDefault(name) + code % ExtraUnit;
        return found;
    }
}
