/*
 * Gives a role its servant and its relic once their functions open, and lets them add to its
 * attributes. Both are elements like the mount, with a level and experience; the servant also has
 * training, a second level that TrainServant raises. BringCompanions runs on entering and on each
 * opening, and creates only what is missing. TakeForm trades things for a further look of either,
 * together with its passive skills.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;
using static Vela.Client.ElementType;

namespace Vela.Server;

public partial class Player // its servant and its relic, which grow as its mount does
{
    const int ExchangeForm = 2, FormIsThere = 1, NoCompanionYet = 631701;
    const string Exchanges = "exchange_item_rec", TrainingLevel = "FightLevel", TrainingExp = "FightExp";

    /// <summary>Who they are, and the property that says how they look.</summary>
    static readonly Dictionary<ElementType, string> Companions = new() { [SERVANT_ELEMENT] = "ServantAvatar", [IMMORTAL_WEAPON_ELEMENT] = "ImmortalAvatar" };

    [Schema]
    static void DeclareCompanions(ServerSchema schema)
    {
        // Training has properties of its own, apart from the "Level" and "Exp" that an element
        // grows by.
        schema.AddProperty(TrainingLevel, OUTER_TYPE_DWORD);
        schema.AddProperty(TrainingExp, OUTER_TYPE_QWORD);
        schema.AddRecord(Exchanges, OUTER_TYPE_DWORD);
    }

    [Entering]
    void PrepareCompanions()
    {
        // Companions that became available in the meantime come first, so that the loop below
        // covers them as well.
        BringCompanions();
        foreach (var type in Companions.Keys)
            if (ElementOf(type) is { } element)
                TakeLooksOfSteps(type, element.Int("Level")); // the data may have changed
    }

    [Deed]
    void BringCompanions(Opening opening) => BringCompanions();

    void BringCompanions()
    {
        foreach (var (type, look) in Companions)
        {
            // One that the role already has is skipped, so repeated calls never set its level back
            // to 1.
            if (World.Tables.Get<ElementMainData>().GetTemplate((int)type, allowNull: true) is not { } growth || !IsOpen((AFMFunction)growth.FunctionId) || ElementOf(type) is not null)
                continue;
            Elements.Add((int)type, element =>
            {
                element.Set("ElementType", (int)type);
                element.Set("Level", 1);
                element.Set("Exp", 0L);
                element.Set(TrainingLevel, 1);
                element.Set(TrainingExp, 0L);
            });
            // The looks of the first step are taken before the property makes the role show one of
            // them.
            TakeLooksOfSteps(type, 1);
            Object.Set(look, World.Tables.Get<ElementStepData>().GetTemplate((int)type)!.GetStepByStep(1)!.SkinId);
        }
    }

    [Packs]
    IEnumerable<BasePropTpl?> PacksOfCompanions()
    {
        // The row is the level plus an offset of the type: level 5 with an offset of 1000 reads
        // row 1005. Training adds a pack for the servant alone, on top of that of its level.
        var packs = World.Tables.Get<ElementPackData>();
        foreach (var type in Companions.Keys)
            if (ElementOf(type) is { } element)
                yield return packs.GetTemplate(element.Int("Level") + GrowthOf(type).LevelBasePak, allowNull: true);
        if (ElementOf(SERVANT_ELEMENT) is { } servant && World.Tables.Get<ServantLevelData>().GetTemplate(servant.Int(TrainingLevel), allowNull: true) is { } training)
            yield return packs.GetTemplate(training.LevelPak, allowNull: true);
    }

    /// <summary>Which of them has this look, if one has.</summary>
    ElementType? CompanionWith(int look) =>
        World.Tables.Get<ElementResoureData>().GetAll().FirstOrDefault(row => row.SkinID == look) is { } row && Companions.ContainsKey((ElementType)row.Type) ? (ElementType)row.Type : null;

    /// <summary>The servant gets a form for things, with what whoever wears it remembers.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_ELEMENT, ExchangeForm)]
    void OnExchangeForm(ValueList args)
    {
        if (TakeForm(args.GetInt32(1, 0)) is not 0 and var refusal)
            Notify(refusal);
    }

    /// <summary>Answers the notice that says why not; 0 when it was done.</summary>
    int TakeForm(int id)
    {
        // The checks that cost nothing come first and Pay last, so a refusal leaves the things
        // with the player.
        if (World.Tables.Get<ElementExchangeData>().GetTemplate(id, allowNull: true) is not { } exchange)
            return NoSuchLook;
        if (ElementOf((ElementType)exchange.ElementType) is not { } element)
            return NoCompanionYet;
        if (HasLook(exchange.FashionId))
            return HasLookAlready;
        if (!Pay(exchange.sConsumeItem))
            return TooFewForLook;
        AddLook(exchange.FashionId);
        // The exchange is noted on the companion itself, not on the role.
        Record(element, Exchanges).AddRow(id);
        // Active skills are left out here. A passive one is only ever raised, so a form with a
        // lower level doesn't weaken what the role has.
        foreach (var skill in exchange.sSkills.Where(static skill => !skill.IsActive))
            if (PassiveLevel(int.Parse(skill.skillID)) < skill.skilllv)
                SetPassiveLevel(int.Parse(skill.skillID), skill.skilllv);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_ELEMENT, FormIsThere);
        return 0;
    }

    /// <summary>It learns of what is smelted down.</summary>
    void TrainServant(long exp)
    {
        if (exp <= 0 || ElementOf(SERVANT_ELEMENT) is not { } servant)
            return;
        var levels = World.Tables.Get<ServantLevelData>();
        var (before, level) = (servant.Int(TrainingLevel), servant.Int(TrainingLevel));
        // What was left from the last time counts, too.
        exp += servant.Long(TrainingExp);
        // Each row's Exp is the price of leaving that level. With 100 for level 1 and 200 for
        // level 2, 50 held and 300 gained make 350: 100 go for level 2, 200 for level 3, and 50
        // stay if there is a level 4. The check for a next row stops at the last level, so one
        // gain can climb several levels but not past the table.
        while (levels.HasTemplate(level + 1) && exp >= levels.GetTemplate(level)!.Exp)
            exp -= levels.GetTemplate(level++)!.Exp;
        if (level > before)
            servant.Set(TrainingLevel, level);
        // At the last level nothing is saved up; the rest is dropped.
        servant.Set(TrainingExp, levels.HasTemplate(level + 1) ? exp : 0L);
        // Attributes depend on the training level and not on its experience, so a gain without a
        // new level needs no update.
        if (level > before)
            UpdateAttributes();
    }

    [Command("training EXP")]
    void TrainServantByLine(int exp) => TrainServant(exp);

    /// <summary>2 is the servant, 3 the relic.</summary>
    [Command("companion TYPE LEVEL [EXP]")]
    void SetCompanion(int type, int level, int exp = 0) => SetElement(ElementOf((ElementType)type) ?? throw new ArgumentException("the role hasn't that yet"), (ElementType)type,
        Math.Clamp(level, 1, World.Tables.Get<ElementLevelData>().GetTemplate(type)!.MaxLevel), exp);
}
