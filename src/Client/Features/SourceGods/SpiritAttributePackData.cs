/*
 * Holds 27 further properties of a pack in one int array, beside those of the base template. A
 * property's place in Keys is its index in the array and also the number written in its accessor,
 * so the three must stay in step. Entries start as Unset and read as 0 through Get. CombinePack
 * adds two packs into a new one, and GetSpiritPropsListWithoutZero turns a pack into rows for
 * display.
 */
namespace Vela.Client;

/// <summary>A pack that has properties of the five elements too.</summary>
public sealed class SpiritAttributePackTp1 : BasePropTpl
{
    /// <summary>In the order in which panels show them, after those of every pack.</summary>
    static readonly string[] Keys = """
        SpiritHPRate GoldenAttackAdd WoodAttackAdd WaterAttackAdd FireAttackAdd SoilAttackAdd GoldenDefendAdd WoodDefendAdd
        WaterDefendAdd FireDefendAdd SoilDefendAdd FullAttributeAttackAdd FullAttributeDefendAdd GoldenAttackRate
        WoodAttackRate WaterAttackRate FireAttackRate SoilAttackRate GoldenDefendRate WoodDefendRate WaterDefendRate
        FireDefendRate SoilDefendRate FullAttributeAttackRate FullAttributeDefendRate AttributeAddHurtRate
        AttributeDecHurtRate
        """.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// Same length and order as Keys. A key put in the middle of the list shifts all later indexes,
    /// and their accessors have to move with it.
    /// </summary>
    readonly int[] _values = new int[Keys.Length];

    /// <summary>
    /// A new array holds zeros, which would look like values that were set.
    /// </summary>
    public SpiritAttributePackTp1() => Array.Fill(_values, Unset);

    int Get(int i) => _values[i] == Unset ? 0 : _values[i];

    /// <summary>The sum of both packs; nothing without the other.</summary>
    public SpiritAttributePackTp1? CombinePack(SpiritAttributePackTp1? basePropPack)
    {
        // A missing pack gives null and not this pack, so a caller that adds up packs must handle
        // that itself.
        if (basePropPack is null)
            return null;
        var sum = new SpiritAttributePackTp1();
        // The base part is summed by the base class, which can't see the private array, so the
        // loop adds the rest. Reading through Get keeps Unset out of the sum: unset here and 30
        // there gives 0 + 30 = 30.
        sum.SetSum(this, basePropPack, 1);
        for (var i = 0; i < Keys.Length; i++)
            sum._values[i] = Get(i) + basePropPack.Get(i);
        return sum;
    }

    /// <summary>The properties that make a difference, in the order of display.</summary>
    public Dictionary<string, int> GetSpiritPropsListWithoutZero()
    {
        // The base properties go in first. Add throws on a key that is already there, so Keys must
        // not repeat a name that the base list gives.
        var list = GetPropsListWithoutZero();
        for (var i = 0; i < Keys.Length; i++)
            if (Get(i) != 0)
                list.Add(Keys[i], _values[i]);
        return list;
    }

    /// <summary>
    /// Reading turns Unset into 0, while writing stores the number as it comes. The index is the
    /// place in Keys: GoldenDefendAdd uses 6 because six names stand before it.
    /// </summary>
    public int SpiritHPRate { get => Get(0); set => _values[0] = value; }
    public int GoldenAttackAdd { get => Get(1); set => _values[1] = value; }
    public int WoodAttackAdd { get => Get(2); set => _values[2] = value; }
    public int WaterAttackAdd { get => Get(3); set => _values[3] = value; }
    public int FireAttackAdd { get => Get(4); set => _values[4] = value; }
    public int SoilAttackAdd { get => Get(5); set => _values[5] = value; }
    public int GoldenDefendAdd { get => Get(6); set => _values[6] = value; }
    public int WoodDefendAdd { get => Get(7); set => _values[7] = value; }
    public int WaterDefendAdd { get => Get(8); set => _values[8] = value; }
    public int FireDefendAdd { get => Get(9); set => _values[9] = value; }
    public int SoilDefendAdd { get => Get(10); set => _values[10] = value; }
    public int FullAttributeAttackAdd { get => Get(11); set => _values[11] = value; }
    public int FullAttributeDefendAdd { get => Get(12); set => _values[12] = value; }
    public int GoldenAttackRate { get => Get(13); set => _values[13] = value; }
    public int WoodAttackRate { get => Get(14); set => _values[14] = value; }
    public int WaterAttackRate { get => Get(15); set => _values[15] = value; }
    public int FireAttackRate { get => Get(16); set => _values[16] = value; }
    public int SoilAttackRate { get => Get(17); set => _values[17] = value; }
    public int GoldenDefendRate { get => Get(18); set => _values[18] = value; }
    public int WoodDefendRate { get => Get(19); set => _values[19] = value; }
    public int WaterDefendRate { get => Get(20); set => _values[20] = value; }
    public int FireDefendRate { get => Get(21); set => _values[21] = value; }
    public int SoilDefendRate { get => Get(22); set => _values[22] = value; }
    public int FullAttributeAttackRate { get => Get(23); set => _values[23] = value; }
    public int FullAttributeDefendRate { get => Get(24); set => _values[24] = value; }
    public int AttributeAddHurtRate { get => Get(25); set => _values[25] = value; }
    public int AttributeDecHurtRate { get => Get(26); set => _values[26] = value; }
}

public sealed class SpiritAttributePackData : TemplateDict<int, SpiritAttributePackTp1>;
