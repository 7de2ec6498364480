namespace Vela.Client;

/// <summary>A place for gear of a beast.</summary>
public enum BeastSlotType { Horn = 1, Tooth, Paw, Armour, Tail }

/// <summary>A piece of a beast's gear, or a stone that feeds such pieces.</summary>
public class PackDataViewBeastBoxItem : PackDataViewBaseItem
{
    public int level, star;
    /// <summary>All that was ever put into it.</summary>
    public long totalExp;
    /// <summary>What it gives when another piece uses it up, and the gold that doubles this.</summary>
    public int smeltExp, goldNum;
    /// <summary>Rows of <see cref="BeastAttributePackData"/>: what it gives by itself, and, with its level added, what strengthening gives.</summary>
    public int basePackage, strPackage;
    /// <summary>Rows of <see cref="BeastDebrisModifyMapData"/>, separated by commas.</summary>
    public string modifyAddPackage = "";
    public bool isBattleAbilityDirty;
    int m_BattleAbility;

    /// <summary>None for a stone.</summary>
    public BeastDebrisItemInfo? Piece => itemInfo as BeastDebrisItemInfo;

    /// <summary>All that it gives. Packs that aren't there give nothing.</summary>
    public BasePropTpl TotalProp => BeastPacks.Sum([BeastPacks.Row(basePackage), BeastPacks.Row(strPackage + level), BeastPacks.Extras(modifyAddPackage)]);

    public override bool IsDear => totalExp > 0 || BeastRules.IsGain(this);

    public int BattleAbility
    {
        get
        {
            if (battleAbility != 0)
                return battleAbility;
            if (m_BattleAbility == 0 || isBattleAbilityDirty)
                (m_BattleAbility, isBattleAbilityDirty) = (UtilsProp.GetBattleAbility(TotalProp, 1), false);
            return m_BattleAbility;
        }
    }
}

/// <summary>A piece that a beast wears.</summary>
public sealed class PackDataViewBeastEquipBoxItem : PackDataViewBeastBoxItem
{
    /// <summary>On the way to the next level.</summary>
    public long curExp;
}

/// <summary>What beasts and their gear add.</summary>
public static class BeastPacks
{
    public static BasePropTpl? Row(int id) => TemplateManager.GetTemplateData<BeastAttributePackData>()?.GetTemplate(id, allowNull: true);

    /// <summary>The further properties of a piece, together.</summary>
    public static BasePropTpl Extras(string rows) => Extras(Numbers(rows));

    /// <inheritdoc cref="Extras(string)"/>
    public static BasePropTpl Extras(IEnumerable<int> rows) =>
        Sum(rows.Select(static id => TemplateManager.GetTemplateData<BeastDebrisModifyMapData>()?.GetTemplate(id, allowNull: true)));

    /// <summary>"401,402".</summary>
    public static IEnumerable<int> Numbers(string list)
    {
        foreach (var part in list.Split(',', StringSplitOptions.RemoveEmptyEntries))
            if (int.TryParse(part, out var number))
                yield return number;
    }

    public static BasePropTpl Sum(IEnumerable<BasePropTpl?> packs)
    {
        var sum = new BasePropTpl();
        foreach (var pack in packs)
            sum = sum.CombinePack(pack) ?? sum;
        return sum;
    }
}
