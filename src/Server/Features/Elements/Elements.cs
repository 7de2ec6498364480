/*
 * Lets elements such as the mount pay items for passive skills and take in soul stones for lasting
 * properties. A request to feed a stone goes through TakeIn, which checks the stone, the element's
 * step and the limit of that stone, then spends one from the bag and counts it in a record kept on
 * the element. The packs are later read back from that same record. Skills and stones share
 * ReachedStep as their gate, and both change nothing until their checks have passed.
 */
using static Vela.Client.ElementType;
using static Vela.Client.PassiveSkillType;

namespace Vela.Server;

public partial class Player // what its mount, and whoever else grows beside it, learn and take in
{
    const int FeedStone = 1;
    const int OfLaterStep = 630001, TakesNoMore = 630002, NoSuchStone = 630003;
    const string SoulStones = ObjPropDefine.ElementSoulRec;

    static readonly Dictionary<PassiveSkillType, ElementType> Learners = new()
    {
        [MountSkill] = RIDE_ELEMENT, [ServantSkill] = SERVANT_ELEMENT, [SacredgearSkill] = IMMORTAL_WEAPON_ELEMENT,
    };

    // The stone, and how many of it.
    [Schema]
    static void DeclareSoulStones(ServerSchema schema) => schema.AddRecord(SoulStones, OuterDataType.OUTER_TYPE_STRING, OuterDataType.OUTER_TYPE_DWORD);

    /// <summary>The first step of an element that brings something, if it has come so far; 0 otherwise.</summary>
    int ReachedStep(ElementType type, Func<ElementStepTpl.Step, bool> brings) =>
        ElementOf(type) is { } element && World.Tables.Get<ElementStepData>().GetTemplate((int)type, allowNull: true)?.GetSteps().FirstOrDefault(brings) is { } step
            && GrowthOf(type).StepAt(element.Int("Level")) >= step.StepLv ? step.StepLv : 0;

    // Skills

    /// <summary>They cost only things, and always succeed. Answers the notice that says why not.</summary>
    int? RaiseSkillOf(ElementType type, PassiveSkillRegTpl skill)
    {
        // No element yet, no step that lists the skill and a step still ahead all come back as 0,
        // so they share one notice.
        if (ReachedStep(type, step => step.sSkillID.Any(one => one.skillID == skill.ID)) == 0)
            return OfLaterStep;
        var id = int.Parse(skill.ID);
        var level = PassiveLevel(id);
        // The price stands in the grade to be reached: going from level 2 to 3 pays what grade 3
        // asks, and a missing grade 3 ends the skill even below Max.
        if (level >= skill.Max || World.Tables.Get<PassiveSkillData>().GetGrade(id, level + 1) is not { } next)
            return PassiveSkillRules.IsLastGrade;
        var costs = TemplateUtilTools.FormatKeyNumber(next.ConsumeItem, [','], [':']);
        // Looks at the whole price before taking anything, so a refusal leaves the bag as it was.
        if (costs.Any(cost => CountInBag(cost.Key) < cost.Value))
            return PassiveSkillRules.ItemMissing;
        foreach (var (item, count) in costs)
            Take(item, count);
        SetPassiveLevel(id, level + 1);
        return null;
    }

    // Soul stones

    [Request(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, FeedStone)]
    void OnFeedStone(ValueList args)
    {
        if (TakeIn(args.GetString(1, "")) is not 0 and var refusal)
            Notify(refusal);
    }

    /// <summary>Answers the notice that says why not; 0 when it was done.</summary>
    int TakeIn(string stone)
    {
        // Rows without a stone have StoneID 0 and are passed over, so a request for "0" finds
        // nothing. The id is compared as text and must match exactly.
        if (World.Tables.Get<ElementResoureData>().GetAll().FirstOrDefault(row => row.StoneID != 0 && row.StoneID.ToString() == stone) is not { } row
            || World.Tables.Get<SoulStoneData>().GetTemplate(row.StoneID, allowNull: true) is not { } rule)
            return NoSuchStone;
        var type = (ElementType)row.Type;
        if (ReachedStep(type, step => step.sSoulStone == stone) == 0)
            return OfLaterStep;
        // The element can't be null here: ReachedStep answers 0 without one.
        var record = Record(ElementOf(type)!, SoulStones);
        var at = record.FindText(0, stone);
        // A stone that was never eaten has no row and counts as 0. With MaxUseNum 10, the tenth is
        // accepted at a count of 9 and the eleventh refused.
        var taken = at < 0 ? 0 : record.GetRow(at)!.GetInt32(1, 0);
        if (taken >= rule.MaxUseNum)
            return TakesNoMore;
        // Comes after the other checks, because it spends the stone; the count goes up only once
        // the stone is gone.
        if (!Take(stone, 1))
            return NoSuchStone;
        if (at < 0)
            record.AddRow(stone, 1);
        else
            record.SetInt(at, 1, taken + 1);
        CountMount();
        return 0;
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfSoulStones() => Elements.Items.SelectMany(StonesIn);

    /// <summary>What they give, a pack for each.</summary>
    IEnumerable<BasePropTpl?> StonesIn(IGameObject element)
    {
        if (element.GetTable(SoulStones) is not { } record)
            yield break;
        // The count in column 1 repeats the pack: a stone eaten three times yields its pack three
        // times. Stones without a template give nothing.
        for (var row = 0; row < record.GetRowCount(); row++)
            if (World.Tables.Get<SoulStoneData>().GetTemplate(int.Parse(record.GetRow(row)!.GetString(0, "0")), allowNull: true) is { } rule)
                foreach (var pack in Enumerable.Repeat(World.Tables.Get<ElementPackData>().GetTemplate(rule.BasePak), record.GetRow(row)!.GetInt32(1, 0)))
                    yield return pack;
    }
}
