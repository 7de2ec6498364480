/*
 * Stores a pack of properties as an array of ints, one slot for each name in Keys. The named
 * properties reach their slot by a fixed number, while Add and the listings go by the name, so
 * both rest on the order of Keys. A marker value keeps "not set" apart from 0: Get hides it from
 * readers and sums, and GetPropsList uses it to leave slots out. Combining packs makes a new one
 * and leaves both sources as they were.
 */
namespace Vela.Client;

/// <summary>
/// A pack of combat and growth properties: a row of the many tables that hold such packs, and what comes of adding them.
/// Rates count in parts of ten thousand. A property that the pack doesn't set reads as 0, and only listings tell the difference.
/// </summary>
public class BasePropTpl : ITemplate<int>
{
    /// <summary>
    /// Marks a slot that was not set. Because it is an int like the others, a property can't hold
    /// this number as a value: assigning it clears the property, which then reads as 0 and drops
    /// out of the listings.
    /// </summary>
    protected const int Unset = int.MinValue;

    /// <summary>In the order in which panels show them.</summary>
    static readonly string[] Keys = """
        OneLevHP HPAdd HPRate LevHPAdd BaseHPRate ArmorHPAdd ArmorHPRate ThrLevAttack AttackAdd AttackRate
        WeaponAttackAdd WeaponAttackRate JewelryAttackAdd JewelryAttackRate DefendAdd DefendRate ArmorDefendAdd
        ArmorDefendRate FinalAttackAdd FinalAttackRate FinalDefendAdd FinalDefendRate Crit Hit Miss AttackPower
        RunSpeedAdd AddHurt DecHurt AddHurtRate DecHurtRate AddCritHurt DecCritHurt IgnoreDefense
        IgnoreDefenseRes FinalAdd FinalDec Fatal FatalHurt Block BlockDec RecoverHp SkillDec Penetrate
        AbsoluteMiss PetAttack Potion ExpAdd EquipAdd CopperAdd LevAttackAdd BaseAttackRate LevDefendAdd
        BaseDefendRate HitAdd HitRate LevHitAdd BaseHitRate MissAdd MissRate LevMissAdd BaseMissRate
        PetAttackAdd PetAttackRate HorseHPAdd HorseHPRate HorseAttackAdd HorseAttackRate HorseDefendAdd
        HorseDefendRate CritResistance BeastHPAdd BeastHPRate BeastAttackAdd BeastAttackRate BeastDefendAdd
        BeastDefendRate HorseBattleAbility HorseBattleAbilityAdd
        """.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    /// <summary>
    /// Slot i belongs to Keys[i]: HPAdd is the second name and so has slot 1. A name inserted in
    /// the middle of Keys moves the ones after it, and their numbers in the properties below must
    /// move too.
    /// </summary>
    readonly int[] _values = new int[Keys.Length];

    /// <summary>
    /// The key under which GetKey presents the row. Combining doesn't carry it over, so a sum has
    /// ID 0.
    /// </summary>
    public int ID;

    /// <summary>
    /// A new array holds zeros, which would count as set; filling it makes a fresh pack list
    /// nothing.
    /// </summary>
    public BasePropTpl() => Array.Fill(_values, Unset);

    public int GetKey() => ID;

    /// <summary>
    /// Sums must read through this and not from the array, or the marker would enter the arithmetic
    /// as a huge negative number.
    /// </summary>
    int Get(int i) => _values[i] == Unset ? 0 : _values[i];

    /// <summary>Adds to a property by its name. One that isn't among those of packs is left out.</summary>
    public void Add(string name, int value)
    {
        // The name must match in case, and an unknown one gives -1 and is ignored. An unset slot
        // counts from 0: adding 50 and then 20 gives 70. Adding 0 changes no reading but marks the
        // slot as set, so GetPropsList then shows it.
        if (Array.IndexOf(Keys, name) is >= 0 and var i)
            _values[i] = Get(i) + value;
    }

    /// <summary>The sum of both packs; nothing without the other.</summary>
    public BasePropTpl? CombinePack(BasePropTpl? other) => CombinePackWithRatio(other, 1);

    /// <summary>This pack and the other so many times, as for what each level adds.</summary>
    public BasePropTpl? CombinePackWithRatio(BasePropTpl? other, int ratio)
    {
        // A missing pack gives null, not a copy of this one, so callers that want this pack alone
        // must handle that case.
        if (other is null)
            return null;
        // The result is a plain BasePropTpl even when this pack is of a derived class.
        var sum = new BasePropTpl();
        sum.SetSum(this, other, ratio);
        return sum;
    }

    /// <summary>
    /// Overwrites all slots of this pack with first plus ratio times second. Each slot is read from
    /// both packs before it is written, so this pack may itself be one of the two.
    /// </summary>
    protected void SetSum(BasePropTpl first, BasePropTpl second, int ratio)
    {
        // With HPAdd 100 in the first pack, 20 in the second and ratio 3, the slot becomes 160. A
        // property that neither pack sets becomes a real 0, so GetPropsList on a sum lists every
        // name.
        for (var i = 0; i < Keys.Length; i++)
            _values[i] = first.Get(i) + ratio * second.Get(i);
    }

    /// <summary>What the pack sets, zeros too, times a ratio and cut to whole numbers, in the order of display.</summary>
    public Dictionary<string, int> GetPropsList(float ratio)
    {
        var list = new Dictionary<string, int>();
        // Walking the slots by index gives the order of Keys. The test is on the raw slot, since
        // Get would make unset and 0 look alike.
        for (var i = 0; i < Keys.Length; i++)
            if (_values[i] != Unset)
                list.Add(Keys[i], (int)(_values[i] * ratio));
        return list;
    }

    /// <summary>The properties that make a difference, in the order of display.</summary>
    public Dictionary<string, int> GetPropsListWithoutZero()
    {
        var list = new Dictionary<string, int>();
        for (var i = 0; i < Keys.Length; i++)
            if (Get(i) != 0)
                // The weights of battle ability know this one property by another spelling.
                list.Add(Keys[i] == nameof(HorseHPRate) ? "HorseHpRate" : Keys[i], _values[i]);
        return list;
    }

    /// <summary>
    /// From here on each number must be the position of the property's own name in Keys, counted
    /// from 0. The compiler can't check this: a wrong number would make a property read and write
    /// another one's slot, and the listings would show the value under that other name.
    /// </summary>
    public int OneLevHP { get => Get(0); set => _values[0] = value; }
    public int HPAdd { get => Get(1); set => _values[1] = value; }
    /// <summary>
    /// As a rate, 500 means 500 of 10000, or 5 percent. The pack only stores and adds such numbers;
    /// it doesn't apply them to anything.
    /// </summary>
    public int HPRate { get => Get(2); set => _values[2] = value; }
    public int LevHPAdd { get => Get(3); set => _values[3] = value; }
    public int BaseHPRate { get => Get(4); set => _values[4] = value; }
    public int ArmorHPAdd { get => Get(5); set => _values[5] = value; }
    public int ArmorHPRate { get => Get(6); set => _values[6] = value; }
    public int ThrLevAttack { get => Get(7); set => _values[7] = value; }
    public int AttackAdd { get => Get(8); set => _values[8] = value; }
    public int AttackRate { get => Get(9); set => _values[9] = value; }
    public int WeaponAttackAdd { get => Get(10); set => _values[10] = value; }
    public int WeaponAttackRate { get => Get(11); set => _values[11] = value; }
    public int JewelryAttackAdd { get => Get(12); set => _values[12] = value; }
    public int JewelryAttackRate { get => Get(13); set => _values[13] = value; }
    public int DefendAdd { get => Get(14); set => _values[14] = value; }
    public int DefendRate { get => Get(15); set => _values[15] = value; }
    public int ArmorDefendAdd { get => Get(16); set => _values[16] = value; }
    public int ArmorDefendRate { get => Get(17); set => _values[17] = value; }
    public int FinalAttackAdd { get => Get(18); set => _values[18] = value; }
    public int FinalAttackRate { get => Get(19); set => _values[19] = value; }
    public int FinalDefendAdd { get => Get(20); set => _values[20] = value; }
    public int FinalDefendRate { get => Get(21); set => _values[21] = value; }
    public int Crit { get => Get(22); set => _values[22] = value; }
    public int Hit { get => Get(23); set => _values[23] = value; }
    public int Miss { get => Get(24); set => _values[24] = value; }
    public int AttackPower { get => Get(25); set => _values[25] = value; }
    /// <summary>
    /// Setters replace the value, while Add builds on it. Setting 0 here counts as set, so
    /// GetPropsList shows the property and GetPropsListWithoutZero doesn't.
    /// </summary>
    public int RunSpeedAdd { get => Get(26); set => _values[26] = value; }
    public int AddHurt { get => Get(27); set => _values[27] = value; }
    public int DecHurt { get => Get(28); set => _values[28] = value; }
    public int AddHurtRate { get => Get(29); set => _values[29] = value; }
    public int DecHurtRate { get => Get(30); set => _values[30] = value; }
    public int AddCritHurt { get => Get(31); set => _values[31] = value; }
    public int DecCritHurt { get => Get(32); set => _values[32] = value; }
    public int IgnoreDefense { get => Get(33); set => _values[33] = value; }
    public int IgnoreDefenseRes { get => Get(34); set => _values[34] = value; }
    public int FinalAdd { get => Get(35); set => _values[35] = value; }
    public int FinalDec { get => Get(36); set => _values[36] = value; }
    public int Fatal { get => Get(37); set => _values[37] = value; }
    public int FatalHurt { get => Get(38); set => _values[38] = value; }
    public int Block { get => Get(39); set => _values[39] = value; }
    public int BlockDec { get => Get(40); set => _values[40] = value; }
    public int RecoverHp { get => Get(41); set => _values[41] = value; }
    public int SkillDec { get => Get(42); set => _values[42] = value; }
    public int Penetrate { get => Get(43); set => _values[43] = value; }
    public int AbsoluteMiss { get => Get(44); set => _values[44] = value; }
    public int PetAttack { get => Get(45); set => _values[45] = value; }
    public int Potion { get => Get(46); set => _values[46] = value; }
    public int ExpAdd { get => Get(47); set => _values[47] = value; }
    public int EquipAdd { get => Get(48); set => _values[48] = value; }
    public int CopperAdd { get => Get(49); set => _values[49] = value; }
    public int LevAttackAdd { get => Get(50); set => _values[50] = value; }
    public int BaseAttackRate { get => Get(51); set => _values[51] = value; }
    public int LevDefendAdd { get => Get(52); set => _values[52] = value; }
    public int BaseDefendRate { get => Get(53); set => _values[53] = value; }
    public int HitAdd { get => Get(54); set => _values[54] = value; }
    public int HitRate { get => Get(55); set => _values[55] = value; }
    public int LevHitAdd { get => Get(56); set => _values[56] = value; }
    public int BaseHitRate { get => Get(57); set => _values[57] = value; }
    public int MissAdd { get => Get(58); set => _values[58] = value; }
    public int MissRate { get => Get(59); set => _values[59] = value; }
    public int LevMissAdd { get => Get(60); set => _values[60] = value; }
    public int BaseMissRate { get => Get(61); set => _values[61] = value; }
    public int PetAttackAdd { get => Get(62); set => _values[62] = value; }
    public int PetAttackRate { get => Get(63); set => _values[63] = value; }
    public int HorseHPAdd { get => Get(64); set => _values[64] = value; }
    /// <summary>
    /// Slot 65 is the one that GetPropsListWithoutZero lists under another spelling. The check
    /// there uses nameof, so renaming this property without its entry in Keys would end that
    /// exception.
    /// </summary>
    public int HorseHPRate { get => Get(65); set => _values[65] = value; }
    public int HorseAttackAdd { get => Get(66); set => _values[66] = value; }
    public int HorseAttackRate { get => Get(67); set => _values[67] = value; }
    public int HorseDefendAdd { get => Get(68); set => _values[68] = value; }
    public int HorseDefendRate { get => Get(69); set => _values[69] = value; }
    public int CritResistance { get => Get(70); set => _values[70] = value; }
    public int BeastHPAdd { get => Get(71); set => _values[71] = value; }
    public int BeastHPRate { get => Get(72); set => _values[72] = value; }
    public int BeastAttackAdd { get => Get(73); set => _values[73] = value; }
    public int BeastAttackRate { get => Get(74); set => _values[74] = value; }
    public int BeastDefendAdd { get => Get(75); set => _values[75] = value; }
    public int BeastDefendRate { get => Get(76); set => _values[76] = value; }
    public int HorseBattleAbility { get => Get(77); set => _values[77] = value; }
    /// <summary>
    /// The last slot: Keys has 79 names, so 78 is the highest number that fits. A new property can
    /// go after it with its name at the end of Keys, which leaves the other numbers alone; without
    /// the name, its getter would run past the array and throw.
    /// </summary>
    public int HorseBattleAbilityAdd { get => Get(78); set => _values[78] = value; }
}
