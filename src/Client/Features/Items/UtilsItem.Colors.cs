/*
 * Wraps property texts in colour markup. Three tables, for equipment, beast debris and spirit
 * gear, lead from a property name to a key in the game configuration, and ColorOf reads the colour
 * itself from there at each call. InColor then puts the markup round the text. Refined properties
 * go past the tables: their colour follows from a number that comes with the value.
 */
namespace Vela.Client;

public static partial class UtilsItem // properties in the colours of their worth
{
    /// <summary>Extra properties, the rarest first.</summary>
    static readonly string[] ShownOrder =
    [
        "IgnoreDefense", "Block", "IgnoreDefenseRes", "SkillDec", "DecCritHurt", "AbsoluteMiss", "HPRate", "DefendRate", "DecHurtRate", "AttackPower",
        "AttackRate", "AddHurtRate", "Crit", "AddCritHurt", "Fatal", "FatalHurt", "OneLevHP", "ThrLevAttack", "EquipAdd", "ExpAdd", "CopperAdd",
    ];

    /// <summary>
    /// The groups match ShownOrder: its first six names are in ItemColor4, the next ten in
    /// ItemColor3 and the last five in ItemColor2. MissAdd, HitAdd and PetAttackRate have a colour
    /// but no place there, so GetPropIndex gives -1 for them.
    /// </summary>
    static readonly Dictionary<string, string> EquipColors = Colors(
        ("ItemColor2", "MissAdd ExpAdd OneLevHP EquipAdd ThrLevAttack CopperAdd HitAdd PetAttackRate"),
        ("ItemColor3", "FatalHurt Crit DefendRate DecHurtRate AddCritHurt AttackRate HPRate AttackPower Fatal AddHurtRate"),
        ("ItemColor4", "SkillDec AbsoluteMiss Block DecCritHurt IgnoreDefenseRes IgnoreDefense"));

    /// <summary>
    /// Block, DecCritHurt and IgnoreDefenseRes are in ItemColor3 here but in ItemColor4 for
    /// equipment, so the two tables can't be merged.
    /// </summary>
    static readonly Dictionary<string, string> BeastColors = Colors(
        ("ItemColor2", "MissAdd EquipAdd CopperAdd HitAdd PetAttackRate"),
        ("ItemColor3", "DecHurtRate AddCritHurt Block DecCritHurt AddHurtRate IgnoreDefenseRes"));

    static readonly Dictionary<string, string> SpiritColors = Colors(("ItemColor3", """
        HPRate GoldenAttackAdd WoodAttackAdd WaterAttackAdd FireAttackAdd SoilAttackAdd FullAttributeAttackAdd
        GoldenAttackRate WoodAttackRate WaterAttackRate FireAttackRate SoilAttackRate FullAttributeAttackRate
        GoldenDefendAdd WoodDefendAdd WaterDefendAdd FireDefendAdd SoilDefendAdd FullAttributeDefendAdd
        GoldenDefendRate WoodDefendRate WaterDefendRate FireDefendRate SoilDefendRate FullAttributeDefendRate
        AttributeAddHurtRate AttributeDecHurtRate
        """));

    /// <summary>
    /// A null separator splits at any white space, so line breaks part names as well as blanks do.
    /// A name listed twice in one table makes ToDictionary throw while the class is being
    /// initialised, which makes all of UtilsItem unusable.
    /// </summary>
    static Dictionary<string, string> Colors(params (string Color, string Props)[] groups) =>
        groups.SelectMany(static group => group.Props.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries), static (group, prop) => (prop, group.Color)).ToDictionary();

    /// <summary>
    /// An unlisted property gets an empty colour, which InColor takes as "no markup".
    /// </summary>
    static string ColorOf(Dictionary<string, string> colors, string propName) => colors.TryGetValue(propName, out var color) ? GameConfigManager.GetStrVal(color) : "";

    static string InColor(string color, string text) => color.Length == 0 ? text : $"<color={color}>{text}</color>";

    /// <summary>The place of an extra property in lists; -1 for any other.</summary>
    public static int GetPropIndex(string propName) => Array.IndexOf(ShownOrder, propName);

    public static string GetPropColor(string propName) => ColorOf(EquipColors, propName);
    public static string GetBeastDebrisTPropColor(string propName) => ColorOf(BeastColors, propName);
    public static string GetSpiritTPropColor(string propName) => ColorOf(SpiritColors, propName);

    /// <summary>A text in the colour of a property, as markup.</summary>
    public static string GetPropColorName(string propName, string value) => InColor(GetPropColor(propName), value);
    public static string GetBeastDebrisPropColorName(string propName, string value) => InColor(GetBeastDebrisTPropColor(propName), value);
    public static string GetSpiritPropColorName(string propName, string value) => InColor(GetSpiritTPropColor(propName), value);

    // Refined properties: how good a value is says its colour

    static string RefineColor(int color) => GameConfigManager.GetStrVal($"BapitseColor{color}");

    /// <summary>
    /// The number becomes part of the configuration key: colour 3 asks for BapitseColor3.
    /// </summary>
    public static string GetRefineColorStr(string name, int value, int color) =>
        InColor(RefineColor(color), $"{Local(name)}:{UtilsProp.GetPorpValueStr(name, value)}");

    public static string GetRefineColorStr(string name, int color) => InColor(RefineColor(color), Local(name));
}
