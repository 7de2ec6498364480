namespace Vela.Client;

public static partial class UtilsProp // what properties are worth in a fight
{
    public static float BaseCalcPower(string propName, float value) =>
        value == 0 || TemplateManager.GetTemplateData<RoleBattleAbilityValueClientData>()?.GetTemplate(propName) is not { } weight ? 0 : weight.Rate * value;

    /// <summary>The worth of a pack, each value times a ratio.</summary>
    public static int GetBattleAbility(BasePropTpl? pack, float ratio)
    {
        var sum = 0f;
        foreach (var (name, value) in pack?.GetPropsListWithoutZero() ?? [])
            if (name is not (nameof(BasePropTpl.HorseBattleAbility) or nameof(BasePropTpl.HorseBattleAbilityAdd)))
                sum += BaseCalcPower(name, value * ratio);
        return (int)MathF.Floor(sum);
    }

    /// <summary>The worth of a piece. Unlike packs it is rounded up.</summary>
    public static int GetEquipBattleAbility(EquipItemInfo? itemInfo)
    {
        var sum = 0f;
        foreach (var (name, value) in UtilsItem.GetEquipBaseProperty(itemInfo))
            sum += BaseCalcPower(name, value);
        foreach (var (name, value) in UtilsItem.GetEquipModifyProperty(itemInfo))
            sum += BaseCalcPower(name, value);
        return (int)MathF.Ceiling(sum);
    }
}
