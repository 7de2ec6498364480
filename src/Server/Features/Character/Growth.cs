/*
 * Turns experience into levels, and level, profession and packs into the properties of the role.
 * UpdateAttributes gathers the packs of all methods marked Packs in a fresh Attributes and writes
 * the results to the game object, so running it again doesn't add anything twice. AddExp stores
 * the experience and leaves a rise to SetLevel, which reckons the attributes anew, fills HP and
 * tells of the Growth.
 */
namespace Vela.Server;

public partial class Player // level, experience and what they and equipment make of the role
{
    public const int HighestLevel = 100;
    const char Weapon = '1', Armour = '2', Jewellery = '3'; // the second digit of gear

    /// <summary>
    /// Found once for the class. Their order doesn't matter, as Attributes only adds up what they
    /// yield.
    /// </summary>
    static readonly Func<Player, IEnumerable<BasePropTpl?>>[] Packs =
        [.. Marks.Calls<PacksAttribute, Func<Player, IEnumerable<BasePropTpl?>>>().Select(static marked => marked.Call)];

    /// <summary>What a profession makes of its body: warriors last, mages strike hard, archers lie between them.</summary>
    private protected readonly record struct Build(double Health, double Attack, double Defence);

    static readonly Dictionary<int, Build> Builds = new() { [1] = new(1.25, .9, 1.3), [4] = new(1, 1, 1), [5] = new(.8, 1.15, .7) };

    /// <summary>
    /// Only the last digit of the job counts: 11 is built like 1. A digit without a build gets 1
    /// for everything.
    /// </summary>
    private protected static Build BuildOf(int job) => Builds.GetValueOrDefault(job % 10, new(1, 1, 1));

    float _extraSpeed;

    public override int Attack => Object.Int("Attack");
    public override int Defend => Object.Int("Defend");

    /// <summary>The tenth level ends the first hour, also for those who have helped everybody: from there on a level takes its time.</summary>
    internal static long ExpFor(int level) => (long)((level < 10 ? 220 : 380) * Math.Pow(level, 1.3));

    /// <summary>After bag and skills, which may be new.</summary>
    [Entering(10)]
    void PrepareAttributes()
    {
        Object.Set("PlayerUpgradeExp", ExpFor(Level));
        UpdateAttributes();
        // Comes after UpdateAttributes, which sets the MaxHP that a living role without HP is
        // filled to.
        if (HP <= 0 && !IsDead)
            Object.Set("HP", MaxHP);
        Object.Set("Dead", IsDead ? 1 : 0);
        Object.Set("FightState", 0);
    }

    /// <summary>Reckons anew what the role can do.</summary>
    public void UpdateAttributes()
    {
        var build = BuildOf(Object.Int("Job"));
        var attributes = new Attributes();
        foreach (var packs in Packs)
            foreach (var pack in packs(this))
                attributes.Add(pack);
        // Adds up one value over the worn gear of a kind; a piece without a pack counts 0. OfGear
        // needs this sum to apply the rate of that kind to it alone.
        int Given(char kind, Func<BasePropTpl, int> what) => Worn.Items.Where(item => item.Text("Config")[1] == kind).Sum(item => Pack(item) is { } pack ? what(pack) : 0);
        // Without any packs, a role of level 10 with a Health of 1.25 gets (160 + 450) * 1.25 =
        // 762.5, cut to 762.
        SetMaxHP(attributes.Grown("HP", Level, (160 + 45 * Level) * build.Health,
            attributes["OneLevHP"] * Level + attributes.OfGear("ArmorHP", Given(Armour, static pack => pack.HPAdd))));
        // Level / 3 is a whole number, so ThrLevAttack counts once for every three full levels:
        // twice at level 8.
        Object.Set("Attack", (int)attributes.Grown("Attack", Level, (22 + 7 * Level) * build.Attack, attributes["ThrLevAttack"] * (Level / 3)
            + attributes.OfGear("WeaponAttack", Given(Weapon, static pack => pack.AttackAdd)) + attributes.OfGear("JewelryAttack", Given(Jewellery, static pack => pack.AttackAdd))));
        Object.Set("Defend", (int)attributes.Grown("Defend", Level, (3 + 2 * Level) * build.Defence, attributes.OfGear("ArmorDefend", Given(Armour, static pack => pack.DefendAdd))));
        foreach (var name in (ReadOnlySpan<string>)["Hit", "Miss"])
            Object.Set(name, (int)attributes.Grown(name, Level, own: 0, attributes[name]));
        foreach (var name in (ReadOnlySpan<string>)["FinalAttack", "FinalDefend"])
            Object.Set(name, (int)attributes.Grown(name, Level, own: 0));
        // Names that no pack mentions are written too, as 0, or a bonus would stay after its gear
        // is taken off.
        foreach (var name in Attributes.Plain)
            Object.Set(name, attributes[name]);
        foreach (var element in Attributes.Elements)
            foreach (var side in (ReadOnlySpan<string>)["Attack", "Defend"])
                Object.Set(element + side, attributes.OfElement(element, side));
        TeachPets(attributes["PetAttackAdd"]);
        _extraSpeed = attributes["RunSpeedAdd"] * .1f;
        SetPace();
        var weights = World.Tables.Get<RoleBattleAbilityValueClientData>();
        // Reads back the properties set above, so it has to come after them. A name without a
        // weight counts 0.
        Object.Set("BattleAbility", (int)(MaxHP / 5 + Attack * 4 + Defend * 4
            + Attributes.Plain.Concat(["Hit", "Miss"]).Sum(name => Object.Int(name) * (weights.GetTemplate(name, allowNull: true)?.Rate ?? 0))
            + TaughtToPets * (weights.GetTemplate("PetAttackAdd", allowNull: true)?.Rate ?? 0)));
        BreakThroughByItself();
        // Only a new highest value is told, so taking gear off and putting it on again doesn't
        // repeat the deed.
        if (Object.Int("BattleAbility") <= Object.Int("HighestBattleAbility"))
            return;
        Object.Set("HighestBattleAbility", Object.Int("BattleAbility"));
        Did(new MorePower(Object.Int("BattleAbility")));
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfGear() => Worn.Items.Select(Pack).Concat(Worn.Items.Select(ExtrasOf));

    /// <summary>
    /// The colour picks the row: package 25 with ColorLevel 3 is row 3025. Without such a row the
    /// answer is null, which Attributes.Add takes as nothing.
    /// </summary>
    private protected BasePropTpl? Pack(IGameObject item) =>
        World.Tables.Get<EquipBasePackData>().GetTemplate(((EquipItemInfo)Describe(item.Text("Config"))!).strBasePackage + 1000 * item.Int("ColorLevel"), allowNull: true);

    /// <returns>What it has learned, with all that adds to it.</returns>
    public long AddExp(long exp)
    {
        // Renews LvDiffExpRatio, which the next line reads.
        UpdateLearning();
        // The shares are added to each other, not multiplied: .25 and .5 make 175 of 100.
        exp += (long)(exp * (Object.Float("LvDiffExpRatio") + Object.Float("ItemKNExpRate") + Object.Int("ExpAdd") / 10_000f + VipRight(VipRightType.vip_pick_up_exp_add_rate)));
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_KILL_MONSTER_EXP, exp, 0);
        var total = Object.Long("PlayerExp") + exp;
        var level = Level;
        // One gain may bring several levels, each taking its price off the total. At level 1,
        // which costs 220, a total of 300 leaves 80 at level 2. At the highest level the rest just
        // piles up.
        while (level < HighestLevel && total >= ExpFor(level))
            total -= ExpFor(level++);
        Object.Set("PlayerExp", total);
        if (level > Level)
            SetLevel(level);
        return exp;
    }

    /// <summary>A leap: what opens on the way isn't celebrated, as with <see cref="SetLevel"/>.</summary>
    [Command("level N")]
    void LeapTo(int level)
    {
        OpensQuietly = true;
        try
        {
            SetLevel(level);
        }
        finally
        {
            // Also when SetLevel throws, or later openings would stay quiet.
            OpensQuietly = false;
        }
    }

    [Command("grow N")]
    private protected void SetLevel(int level)
    {
        Object.Set("PlayerUpgradeExp", ExpFor(level));
        Object.Set("Level", Math.Clamp(level, 1, HighestLevel));
        UpdateAttributes();
        // Filled only after UpdateAttributes, as MaxHP is that of the old level until then; the
        // dead stay without it.
        if (!IsDead)
            Object.Set("HP", MaxHP);
        Room?.TellCustom(CallbackDefine.SERVER_CUSTOMMSG_EFFECT, Id, "Level_Up");
        Did(new Growth(Level));
    }
}
