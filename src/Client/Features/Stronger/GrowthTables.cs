/*
 * Holds the rows of growth tables and the collections that look them up. Each row class names its
 * key through GetKey, and the TemplateDict declared after it uses the same key type, so the two
 * have to change together. Collections without a body only tie a row type to its key. Those with a
 * body add one lookup, by key or by a range of levels, and answer null where nothing fits, so
 * callers have to check.
 */
namespace Vela.Client;

// Tables about growth that the game has no rows for yet.

public sealed class PowerTipTpl : ITemplate<int>
{
    public int ID;
    public string LinkID = "", Desc = "";

    public int GetKey() => ID;
}

public sealed class PowerTipData : TemplateDict<int, PowerTipTpl>;

public sealed class TplPropMapping : ITemplate<string>
{
    public string ID = "", Val = "";

    public string GetKey() => ID;
}

public sealed class PropMappingData : TemplateDict<string, TplPropMapping>;

public sealed class TplWorldLevelExpBase : ITemplate<int>
{
    public int ID, ExpBase;

    public int GetKey() => ID;
}

public sealed class WorldLevelExpBaseData : TemplateDict<int, TplWorldLevelExpBase>;

/// <summary>How much faster those learn who are so many levels behind the world.</summary>
public sealed class TplWorldLevelExpRate : ITemplate<int>
{
    public int ID, MinLevelDiff, MaxLevelDiff;
    public float AddExpRate;

    public int GetKey() => ID;
}

public sealed class WorldLevelExpRateData : TemplateDict<int, TplWorldLevelExpRate>
{
    /// <summary>
    /// Both ends count: a row from 5 to 10 takes a difference of 5 and of 10. Where ranges overlap,
    /// the first row that GetData yields wins; a difference outside them all gives null.
    /// </summary>
    public TplWorldLevelExpRate? GetRateData(int difference) => GetData().FirstOrDefault(row => row.MinLevelDiff <= difference && difference <= row.MaxLevelDiff);
}

public sealed class RoleBattleAbilityFormulaTpl : ITemplate<string>
{
    public string ID = "";
    public float CalType;
    [TemplateStrPool] public string sCalFormula = "";

    public string GetKey() => ID;
}

public sealed class RoleBattleAbilityFormulaData : TemplateDict<string, RoleBattleAbilityFormulaTpl>
{
    /// <summary>
    /// With allowNull a missing formula is an expected answer, and the caller gets null.
    /// </summary>
    public RoleBattleAbilityFormulaTpl? GetTpl(string id) => GetTemplate(id, allowNull: true);
}

public sealed class LevelPropTpl : ITemplate<int>
{
    public int ID, HPAdd, MPAdd, Str, Dex, Sta, Ing, Spi, PhysAttackAdd, MagicAttackAdd, PhysDefendAdd, MagicDefendAdd;

    public int GetKey() => ID;
}

public sealed class LevelPropData : TemplateDict<int, LevelPropTpl>
{
    public LevelPropTpl? GetTpl(int id) => GetTemplate(id, allowNull: true);
}

public sealed class RolePropByJobTpl : ITemplate<int>
{
    public int ID;
    public string MainProp = "", SNHDesc = "", AgileDesc = "", PNYDesc = "", TotalDesc = "";

    public int GetKey() => ID;
}

public sealed class RolePropByJobData : TemplateDict<int, RolePropByJobTpl>;

/// <summary>How refined properties are called.</summary>
public sealed class RefinePropName : ITemplate<string>
{
    public string ID = "", One = "", Two = "", Three = "", Four = "";
    public string Pos = "";

    public string GetKey() => ID;
}

public sealed class WuliPropNameData : TemplateDict<string, RefinePropName>;
