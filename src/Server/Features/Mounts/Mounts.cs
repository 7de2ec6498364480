/*
 * Keeps a player's mount as an element with type, level and experience, and raises it with food.
 * PrepareMount and BringMount create it once riding is open. OnFeedElement passes a request to
 * RaiseElement, which works out the meals, takes the food and hands the new level and experience
 * to SetElement. That one adds looks and, when the level changes, has CountMount renew the battle
 * ability and the attributes, both of which go by the level's pack.
 */
using static Vela.Client.CRoleObject;
using static Vela.Client.ElementType;

namespace Vela.Server;

public partial class Player // its mount, which grows by what it eats
{
    const int ElementsId = 16, ElementPlaces = 3;
    const int FeedElement = 0, ElementWasFed = 0;
    const int NoMountYet = 619301, NothingToFeed = 619302, FullyGrown = 619303;

    /// <summary>What the first step of a mount looks like.</summary>
    protected virtual int Horse => 3501;

    Container Elements => GetContainer(ElementsId, ElementPlaces);

    [Schema]
    static void DeclareElements(ServerSchema schema)
    {
        schema.AddProperty("ElementType", OuterDataType.OUTER_TYPE_DWORD);
        schema.AddProperty("Exp", OuterDataType.OUTER_TYPE_QWORD);
    }

    /// <summary>
    /// Null as long as the player has none of that type.
    /// </summary>
    public GameViewObject? ElementOf(ElementType type) => Elements.Items.FirstOrDefault(element => element.Int("ElementType") == (int)type);

    [Entering]
    void PrepareMount()
    {
        // Comes first, so that somebody who could already ride but had no mount gets one and goes
        // on below with it.
        BringMount();
        if (ElementOf(RIDE_ELEMENT) is not { } mount)
            return;
        TakeLooksOfSteps(RIDE_ELEMENT, mount.Int("Level")); // the data may have changed
        Object.Set("HorseBattleAbility", WorthOfMount);
    }

    [Deed]
    void BringMount(Opening opening) => BringMount();

    /// <summary>Who has learned to ride has a mount to raise.</summary>
    void BringMount()
    {
        // Called at each entry and each opening, so it has to stop when the mount is already
        // there.
        if (!IsOpen(AFMFunction.AFM_RIDE) || ElementOf(RIDE_ELEMENT) is not null)
            return;
        Elements.Add((int)RIDE_ELEMENT, static mount =>
        {
            mount.Set("ElementType", (int)RIDE_ELEMENT);
            mount.Set("Level", 1);
            mount.Set("Exp", 0L);
        });
        // Only after the element is added, since the pack is found through it.
        CountMount();
    }

    /// <summary>
    /// The packs of a type lie in a row behind its base: with a base of 1000, level 7 has pack
    /// 1007. Null without a mount.
    /// </summary>
    BasePropTpl? PackOfMount => ElementOf(RIDE_ELEMENT) is { } mount ? World.Tables.Get<ElementPackData>().GetTemplate(mount.Int("Level") + GrowthOf(RIDE_ELEMENT).LevelBasePak) : null;

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfMount() => [PackOfMount];

    /// <summary>
    /// Call it after any change to what the mount is worth, or the shown ability and the attributes
    /// stay at the old state.
    /// </summary>
    void CountMount()
    {
        Object.Set("HorseBattleAbility", WorthOfMount);
        UpdateAttributes();
    }

    /// <summary>
    /// Pack and stones are rounded down one by one: 10.6 and 5.6 give 15, not 16.
    /// </summary>
    int WorthOfMount => WorthOf(PackOfMount) + (ElementOf(RIDE_ELEMENT) is { } mount ? StonesIn(mount).Sum(WorthOf) : 0);

    int WorthOf(BasePropTpl? pack)
    {
        var weights = World.Tables.Get<RoleBattleAbilityValueClientData>();
        // Each property counts with its rate: 10 at 1.5 and 3 at .5 make 16.5, so 16. A property
        // without a rate adds nothing, and no pack is worth 0.
        return (int)MathF.Floor((pack?.GetPropsListWithoutZero() ?? []).Sum(property => property.Value * (weights.GetTemplate(property.Key, allowNull: true)?.Rate ?? 0)));
    }

    ElementMainTpl GrowthOf(ElementType type) => World.Tables.Get<ElementMainData>().GetTemplate((int)type)!;

    /// <summary>
    /// The arguments are the type, the kind of call and, for an automatic one, the most to feed.
    /// Any other kind feeds a single meal.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, FeedElement)]
    void OnFeedElement(ValueList args)
    {
        var isAll = args.GetInt32(2, 0) == (int)ElementUpgradeCallType.AUTO;
        var type = (ElementType)args.GetInt32(1, 0);
        if (RaiseElement(type, isAll ? args.GetInt32(3, 0) : 1) is not 0 and var refusal)
            Notify(refusal);
        else
        {
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ELEMENT, ElementWasFed);
            Did(new Trying(type switch { SERVANT_ELEMENT => "servant", IMMORTAL_WEAPON_ELEMENT => "relic", _ => "mount" }));
        }
    }

    /// <summary>Feeds it, but no more than it can use. Answers the notice that says why it can't be; 0 when it was done.</summary>
    /// <param name="most">Of the first thing that it eats.</param>
    int RaiseElement(ElementType type, int most)
    {
        if (ElementOf(type) is not { } element)
            return NoMountYet;
        var (growth, levels) = (GrowthOf(type), World.Tables.Get<ElementLevelData>().GetTemplate((int)type)!);
        var (level, exp) = (element.Int("Level"), element.Long("Exp"));
        if (level >= levels.MaxLevel)
            return FullyGrown;
        // What is missing up to the highest level: at level 3 of 5, with steps of 100 and 150 and
        // 30 already there, 220.
        var wanted = levels.LevelInfos.Where(info => info.Lvl >= level && info.Lvl < levels.MaxLevel).Sum(static info => (long)info.Exp) - exp;
        // Pairs of item and count, which together make one meal. The first pair is the one that
        // most is measured in.
        var meal = TemplateUtilTools.FormatKeyNumber(growth.sExpConsumeItem, [','], [':']).ToArray();
        // At least one meal, even if most is less than a portion, and no more than needed, rounded
        // up. With 12 offered at 2 a meal there are 6, but 220 at 50 each need only (220 + 49) /
        // 50 = 5.
        var meals = (int)Math.Min(Math.Max(most / meal[0].Value, 1), (wanted + growth.AddExp - 1) / growth.AddExp);
        // The scarcest part decides. It is settled before anything is taken, so a refusal costs no
        // food.
        meals = Math.Min(meals, meal.Min(part => CountInBag(part.Key) / part.Value));
        if (meals <= 0)
            return NothingToFeed;
        foreach (var (item, count) in meal)
            Take(item, count * meals);

        exp += (long)growth.AddExp * meals;
        // One feeding can bring several levels: 30 + 250 = 280 pays 100 for level 4 and 150 for
        // level 5.
        while (level < levels.MaxLevel && levels.GetLevelByLevel(level) is { } info && exp >= info.Exp)
        {
            exp -= info.Exp;
            level++;
        }
        // At the highest level the rest, 30 in that case, is dropped.
        SetElement(element, type, level, level < levels.MaxLevel ? exp : 0);
        return 0;
    }

    void SetElement(GameViewObject element, ElementType type, int level, long exp)
    {
        TakeLooksOfSteps(type, level); // clients put the new one on as soon as they hear of the level
        element.Set("Exp", exp);
        // Without a new level the pack stays the same, so nothing has to be counted again.
        if (element.Int("Level") == level)
            return;
        element.Set("Level", level);
        CountMount();
    }

    void TakeLooksOfSteps(ElementType type, int level)
    {
        // Goes through all steps up to this level and not just the newest, so that levels jumped
        // over, or steps added to the data, still bring their looks.
        foreach (var step in World.Tables.Get<ElementStepData>().GetTemplate((int)type)!.GetSteps())
            if (step.StepLv <= GrowthOf(type).StepAt(level) && !HasLook(step.SkinId))
                AddLook(step.SkinId);
    }

    /// <summary>
    /// The level is kept between 1 and the highest, while the experience is set as given.
    /// </summary>
    [Command("mountlevel N [EXP]")]
    void SetMountLevel(int level, int exp = 0) => SetElement(ElementOf(RIDE_ELEMENT) ?? throw new ArgumentException("it can't ride yet"), RIDE_ELEMENT,
        Math.Clamp(level, 1, World.Tables.Get<ElementLevelData>().GetTemplate((int)RIDE_ELEMENT)!.MaxLevel), exp);
}
