/*
 * Lists int attributes of another player in one table that serves both ways: ThirdRoleBaseInfo
 * finds an entry by the server's name and stores the number through Of, and ThirdRolePanel goes
 * through All and makes the texts with Write. Numbers stay raw in RoleInfo and are formatted only
 * when shown. A new entry needs a field in RoleInfo and, in that panel, a label named "txt_" and
 * its Name.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>An attribute of another player: where it is kept, and how it is written. Rates count in parts of ten thousand.</summary>
public sealed record RoleValue(string Name, RoleValue.Place Of, Func<int, string> Write)
{
    /// <summary>
    /// Returns a reference, so that one delegate can both read a field and be assigned to, as in
    /// known.Of(mRoleInfo) = number.
    /// </summary>
    public delegate ref int Place(RoleInfo info);

    public static readonly RoleValue[] All =
    [
        new("Attack", static i => ref i.PropAttack, Whole), new("Defend", static i => ref i.PropDefend, Whole),
        new("Hit", static i => ref i.PropHit, Whole), new("Miss", static i => ref i.PropMiss, Whole),
        new("FinalAttack", static i => ref i.PropFinalAttack, Whole), new("FinalDefend", static i => ref i.PropFinalDefend, Whole),
        new("AddHurt", static i => ref i.PropAddHurt, Whole), new("DecHurt", static i => ref i.PropDecHurt, Whole),
        new("FinalAdd", static i => ref i.PropFinalAdd, Whole), new("FinalDec", static i => ref i.PropFinalDec, Whole),
        new("GoldenAttack", static i => ref i.PropGoldenAttack, Whole), new("GoldenDefend", static i => ref i.PropGoldenDefend, Whole),
        new("WoodAttack", static i => ref i.PropWoodAttack, Whole), new("WoodDefend", static i => ref i.PropWoodDefend, Whole),
        new("WaterAttack", static i => ref i.PropWaterAttack, Whole), new("WaterDefend", static i => ref i.PropWaterDefend, Whole),
        new("FireAttack", static i => ref i.PropFireAttack, Whole), new("FireDefend", static i => ref i.PropFireDefend, Whole),
        new("SoilAttack", static i => ref i.PropSoilAttack, Whole), new("SoilDefend", static i => ref i.PropSoilDefend, Whole),
        new("Crit", static i => ref i.PropCrit, Short), new("Fatal", static i => ref i.PropFatal, Short),
        new("AddCritHurt", static i => ref i.PropAddCritHurt, Short), new("DecCritHurt", static i => ref i.PropDecCritHurt, Short),
        new("IgnoreDefense", static i => ref i.PropIgnoreDefense, Short), new("IgnoreDefenseRes", static i => ref i.PropIgnoreDefenseRes, Short),
        new("AttackPower", static i => ref i.PropAttackPower, static value => Short(value + Hundred)),
        new("AddHurtRate", static i => ref i.PropAddHurtRate, Rounded), new("DecHurtRate", static i => ref i.PropDecHurtRate, Rounded),
        new("FatalHurt", static i => ref i.PropFatalHurt, UtilsProp.Percent), new("RecoverHp", static i => ref i.PropRecoverHp, UtilsProp.Percent),
        new("Block", static i => ref i.PropBlock, UtilsProp.Percent), new("BlockDec", static i => ref i.PropBlockDec, UtilsProp.Percent),
        new("SkillDec", static i => ref i.PropSkillDec, UtilsProp.Percent), new("Penetrate", static i => ref i.PropPenetrate, UtilsProp.Percent),
        new("AbsoluteMiss", static i => ref i.PropAbsoluteMiss, UtilsProp.Percent),
        new("AttributeAddHurtRate", static i => ref i.PropAttributeAddHurtRate, UtilsProp.Percent),
        new("AttributeDecHurtRate", static i => ref i.PropAttributeDecHurtRate, UtilsProp.Percent),
    ];

    /// <summary>
    /// Added to AttackPower only when it is written: a raw 500 becomes 10,500 and is shown as 105%.
    /// </summary>
    const int Hundred = 10_000; // percent
    const float PerPercent = 100;

    /// <summary>
    /// Static fields are set in the order of the text, so this has to stay below All. Two entries
    /// with the same name would make ToDictionary throw and leave the type unusable.
    /// </summary>
    static readonly Dictionary<string, RoleValue> ByName = All.ToDictionary(static value => value.Name);

    /// <summary>
    /// Null for an unknown name, by which Take passes over properties that have no entry.
    /// </summary>
    public static RoleValue? Find(string name) => ByName.GetValueOrDefault(name);

    static string Whole(int value) => value.ToString(CultureInfo.InvariantCulture);
    /// <summary>
    /// Keeps the fraction: 1234 becomes 12.34%.
    /// </summary>
    static string Short(int value) => string.Create(CultureInfo.InvariantCulture, $"{value / PerPercent}%");
    /// <summary>
    /// Divides as int, which cuts the fraction off towards zero: 1299 becomes 12%.
    /// </summary>
    static string Rounded(int value) => string.Create(CultureInfo.InvariantCulture, $"{value / (int)PerPercent}%");
}
