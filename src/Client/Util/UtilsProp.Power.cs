namespace Vela.Client;

public static partial class UtilsProp // what properties are worth in a fight
{
    public static float BaseCalcPower(string propName, float propValue) =>
        propValue == 0 || TemplateManager.GetTemplateData<RoleBattleAbilityValueClientData>()?.GetTemplate(propName) is not { } weight ? 0 : weight.Rate * propValue;

    /// <summary>The worth of a pack, each value times a ratio.</summary>
    public static int GetBattleAbility(BasePropTpl? basePropPack, float ratio) => (int)MathF.Floor(Worth(basePropPack?.GetPropsListWithoutZero(), ratio));

    /// <inheritdoc cref="GetBattleAbility"/>
    public static int GetSpiritBattleAbility(SpiritAttributePackTp1? basePropPack, float ratio) =>
        (int)MathF.Floor(Worth(basePropPack?.GetSpiritPropsListWithoutZero(), ratio));

    /// <summary>The worth of a piece. Unlike packs it is rounded up.</summary>
    public static int GetEquipBattleAbility(EquipItemInfo? equipInfo) =>
        (int)MathF.Ceiling(Worth(UtilsItem.GetEquipModifyProperty(equipInfo), 1, Worth(UtilsItem.GetEquipBaseProperty(equipInfo), 1)));

    /// <inheritdoc cref="GetEquipBattleAbility"/>
    public static int GetBeastBattleAbility(BeastDebrisItemInfo? itemInfo) => (int)MathF.Ceiling(Worth(UtilsItem.GetBeastBaseProperty(itemInfo), 1));

    /// <param name="sum">What was counted before: the server adds one by one too, and rounds the same.</param>
    static float Worth(Dictionary<string, int>? props, float ratio, float sum = 0)
    {
        foreach (var (name, value) in props ?? [])
            if (name is not (nameof(BasePropTpl.HorseBattleAbility) or nameof(BasePropTpl.HorseBattleAbilityAdd)))
                sum += BaseCalcPower(name, value * ratio);
        return sum;
    }
}
