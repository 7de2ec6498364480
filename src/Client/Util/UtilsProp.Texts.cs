/*
 * Turns property values, amounts, jobs and items into the strings that players see: numbers, names
 * and icon paths. Values and amounts are formatted from the arguments alone, with the unit words
 * taken from the game's texts. The icon methods narrow down step by step: an id is resolved to an
 * item, the item gets the sex of the present role, and equipment then picks one of its two photos.
 * A path that can't be found comes back as an empty string, not as null or an exception.
 */
using System.Globalization;

namespace Vela.Client;

public static partial class UtilsProp // properties and amounts, as players read them
{
    /// <summary>
    /// Amounts are divided as whole numbers, so the remainder is dropped and not rounded: 199,999
    /// is shown as 19 units of ten thousand.
    /// </summary>
    const long TenThousand = 10_000, HundredMillion = 100_000_000;
    /// <summary>
    /// Shortening starts at ten units, not at one: 99,999 is still written in full, and 100,000
    /// becomes 10 units. Negative amounts fall below both limits and stay in full.
    /// </summary>
    const long SmallestShortened = 100_000;

    /// <summary>Properties that count in parts of ten thousand.</summary>
    static readonly HashSet<string> Rates =
    [
        .. """
        HPRate BaseHPRate ArmorHPRate AttackRate WeaponAttackRate JewelryAttackRate DefendRate ArmorDefendRate FinalAttackRate FinalDefendRate
        Crit AttackPower AddHurtRate DecHurtRate AddCritHurt DecCritHurt IgnoreDefense IgnoreDefenseRes FinalAdd FinalDec Fatal FatalHurt Block
        BlockDec RecoverHp SkillDec Penetrate AbsoluteMiss ExpAdd EquipAdd CopperAdd BaseAttackRate BaseDefendRate HitRate BaseHitRate MissRate
        BaseMissRate PetAttackRate HorseHPRate HorseAttackRate HorseDefendRate CritResistance BeastHPRate BeastAttackRate BeastDefendRate
        SpiritHPRate GoldenAttackRate WoodAttackRate WaterAttackRate FireAttackRate SoilAttackRate GoldenDefendRate WoodDefendRate
        WaterDefendRate FireDefendRate SoilDefendRate FullAttributeAttackRate FullAttributeDefendRate AttributeAddHurtRate AttributeDecHurtRate
        """.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries),
    ];

    /// <summary>
    /// The name decides the format and must match the set exactly, case included: 1250 reads
    /// "12.50%" for "Crit", but "1250" for a name outside it.
    /// </summary>
    public static string GetPorpValueStr(string propName, int value) => Rates.Contains(propName) ? Percent(value) : value.ToString();

    /// <summary>Parts of ten thousand.</summary>
    internal static string Percent(int value) => string.Create(CultureInfo.InvariantCulture, $"{value / 100f:f2}%");

    /// <summary>Long numbers in units of ten thousand or a hundred million.</summary>
    public static string GetBigNum(long num) => num switch
    {
        >= HundredMillion => string.Format(Local("NormalItem_Yi"), num / HundredMillion),
        >= SmallestShortened => string.Format(Local("NormalItem_Wang"), num / TenThousand),
        _ => num.ToString(),
    };

    /// <summary>A job has another name after each rebirth.</summary>
    public static string GetJobName(int job, int rebirthLevel) => GetString(job + rebirthLevel * 10, StringType.JobName);

    // Icons: equipment has one for each sex

    public static string GetEquipIconPath(int sex, EquipItemInfo info)
    {
        if (sex is 1 or 2)
            return sex == 1 ? info.strMalePhoto : info.strFemalePhoto;
        LogHelper.ErrorFormat("Get equip icon error, undefined gender {0}", sex);
        return "";
    }

    /// <summary>
    /// The sex of 0 without a role does no harm: the overload returns before it looks at the sex of
    /// equipment, and other items don't use it.
    /// </summary>
    public static string GetItemIconPath(ItemInfo? itemInfo) => GetItemIconPath(itemInfo, ObjectManager.mRole?.sex ?? 0);

    /// <summary>
    /// Debris of beasts and spirits is equipment by type but has a single photo, so the pattern
    /// lets it through to the last arm.
    /// </summary>
    public static string GetItemIconPath(ItemInfo? itemInfo, int sex) => itemInfo switch
    {
        null => "",
        EquipItemInfo { IsBeastDebris: false, IsSpiritDebris: false } equipment => ObjectManager.mRole is null ? "" : GetEquipIconPath(sex, equipment),
        _ => itemInfo.strPhoto,
    };

    public static string GetItemIconPath(string itemId)
    {
        // An unknown id is logged and gives an empty path, while a null item passed directly gives
        // one silently.
        if (UtilsItem.GetItemInfo(itemId, 0) is { } info)
            return GetItemIconPath(info);
        LogHelper.ErrorFormat("ItemInfo is null, id is {0}", itemId);
        return "";
    }
}
