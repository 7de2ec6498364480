/*
 * Reckons what a pet is worth from its kind, level, aptitude, character, skills and pills, and
 * handles the requests that change these. Skills and pills are rows in records of the pet;
 * TricksOf joins them into tricks with a power, which Strengthen and PetActor use. Whatever
 * changes a skill, a pill or the aptitude first checks everything, then takes the items, writes
 * the change, calls Strengthen and last ConfirmPet. Without Strengthen the stored attributes, the
 * pet in the room and StrongestPet would keep their old values.
 */
namespace Vela.Server;

public partial class Player // what its pets can do: attributes, tricks, pills, aptitude
{
    /// <summary>One of a pet's skills, and how much better pills make it: 1 for the usual.</summary>
    internal readonly record struct PetTrick(PetTrickTpl Kind, float Power);

    readonly record struct Pill(string Item, int Level);

    /// <summary>The power of the strongest pet, with what the servant has taught it.</summary>
    internal const string StrongestPet = "PetAttack";
    const string PetSkills = "pet_skill_rec", PetPills = "pet_alchemic_rec";
    const int KnowsThat = 619107, PillDoesNotFit = 619108, HasNoTrickForPill = 19554, TooYoungForPills = 19519, IsAtTheTop = 619109;
    const int PillColumn = 1, PillLevelColumn = 2, PillKindColumn = 3;

    static readonly string[] PetAttributes =
        ["Str", "Ing", "Dex", "Sta", "Spi", "PhysAttack", "MagicAttack", "PhysDefend", "MagicDefend", "Hit", "Miss", "Crit", "Toug", "PhysPenetrate", "MagicPenetrate", "PhysParry", "MagicParry"];

    /// <summary>What others may know of it before they have it.</summary>
    internal static readonly string[] PetsTold = ["Level", "Gift", "Character", "BattleAbility", "CurLife", .. PetAttributes];

    /// <summary>Chances of the grades of aptitude in percent, the best first. What remains is the worst.</summary>
    static readonly float[] GradeChances = [4, 12, 25, 45];

    /// <summary>What the character of a pet makes better.</summary>
    static readonly Dictionary<PetCharacter, string> Leanings = new()
    {
        [PetCharacter.Hostile] = "PhysAttack", [PetCharacter.Forbear] = "PhysDefend", [PetCharacter.Friendly] = "MaxHP",
    };

    /// <summary>Reckons its attributes anew.</summary>
    void Strengthen(GameViewObject pet)
    {
        const float fullAptitude = 200, leaning = .1f;
        var (kind, packs) = (KindOfPet(pet), World.Tables.Get<PetPackData>());
        var (first, more) = (packs.GetTemplate(kind.BasePackage)!, packs.GetTemplate(kind.LevelPackage)!);
        var tricks = TricksOf(pet).ToArray();
        pet.Set("MaxHP", (long)Reckon("MaxHP"));
        foreach (var name in PetAttributes)
            pet.Set(name, (int)Reckon(name));
        // With 1000 MaxHP, attacks of 50 and 50, defends of 20 and 30, and 2 tricks this is 200 +
        // 400 + 150 + 80 = 830. It comes after the loop, as it reads what was set there.
        pet.Set("BattleAbility", (int)(pet.Long("MaxHP") / 5 + 4 * (pet.Int("PhysAttack") + pet.Int("MagicAttack")) + 3 * (pet.Int("PhysDefend") + pet.Int("MagicDefend")) + 40 * tricks.Length));
        // BeginPet gets here from within Pets.Add, when the pet may not be among the items yet.
        // Counting it twice does not change the maximum.
        CountStrongestPet([.. Pets.Items, pet]);
        if (pet.Long("HP") > pet.Long("MaxHP"))
            pet.Set("HP", pet.Long("MaxHP"));
        if (_petOut?.Pet == pet)
            _petOut.Renew();

        // Percents of several tricks are added up, then the factors are multiplied. With 100 at
        // first, 10 for each level, level 11, a Gift of 50, tricks of 20 percent and a fitting
        // character: 200 * 1.25 * 1.2 * 1.1, about 330. A character without a leaning gives null,
        // which equals no name.
        float Reckon(string name)
        {
            var value = first[name] + more[name] * (pet.Int("Level") - 1);
            var percent = tricks.Where(trick => trick.Kind.Attribute == name).Sum(static trick => trick.Kind.Percent * trick.Power);
            return value * (1 + pet.Int("Gift") / fullAptitude) * (1 + percent / 100) * (Leanings.GetValueOrDefault((PetCharacter)pet.Int("Character")) == name ? 1 + leaning : 1);
        }
    }

    /// <summary>What the servant adds to the attack of each pet.</summary>
    internal int TaughtToPets { get; private set; }

    /// <summary>
    /// The pets need no Strengthen: PetActor.Attack reads TaughtToPets each time, and it is no part
    /// of BattleAbility. It is set first because CountStrongestPet adds it.
    /// </summary>
    void TeachPets(int attack)
    {
        TaughtToPets = attack;
        CountStrongestPet(Pets.Items);
    }

    /// <summary>
    /// Without pets the maximum is 0, and what was taught remains.
    /// </summary>
    void CountStrongestPet(IEnumerable<GameViewObject> pets) => Object.Set(StrongestPet, pets.Select(static pet => pet.Int("BattleAbility")).DefaultIfEmpty().Max() + TaughtToPets);

    // Skills

    IEnumerable<string> SkillsOf(GameViewObject pet)
    {
        var record = Record(pet, PetSkills);
        for (var row = 0; row < record.GetRowCount(); row++)
            yield return record.GetRow(row)!.GetString(0, "");
    }

    /// <summary>
    /// Pills that add 25 percent give a power of 1.25. The query runs anew for each reader and
    /// expects a PetTrickTpl for every learned skill.
    /// </summary>
    internal IEnumerable<PetTrick> TricksOf(GameViewObject pet) => SkillsOf(pet).Select(skill => new PetTrick(World.Tables.Get<PetTrickData>().GetTemplate(skill)!, 1 + PillsFor(pet, skill) / 100));

    void LearnTrick(GameViewObject pet, string book)
    {
        if (FoodOf(book)?.Skill is not { Length: > 0 } skill)
            return;
        var known = SkillsOf(pet).ToArray();
        // Checked before Take, so that no book is lost on a skill it knows or has no place for. If
        // both are so, it is told that it knows the skill.
        if (known.Contains(skill) || known.Length >= PetRules.MostSkills)
        {
            Notify(known.Contains(skill) ? KnowsThat : IsAtTheTop);
            return;
        }
        if (!Take(book, 1))
        {
            Notify(TooFewThings);
            return;
        }
        Record(pet, PetSkills).AddRow(skill);
        Strengthen(pet);
        ConfirmPet(S2C_Pet_SubMsg.S2C_PET_SUBMSG_LEARN_SKILL, pet);
    }

    // Pills

    IEnumerable<Pill> PillsOf(GameViewObject pet)
    {
        var record = Record(pet, PetPills);
        for (var row = 0; row < record.GetRowCount(); row++)
            if (record.GetRow(row)! is var cells && cells.GetString(PillColumn, "") is { Length: > 0 } item)
                yield return new(item, cells.GetInt32(PillLevelColumn, 0));
    }

    /// <summary>By how many percent its pills make a skill better.</summary>
    float PillsFor(GameViewObject pet, string skill) => PillsOf(pet).Where(pill => SkillFor(pet, pill.Item) == skill)
        .Sum(pill => World.Tables.Get<SkillUpgradeClientData>().GetTplByIDAndLv(pill.Item, pill.Level)?.data1 ?? 0);

    /// <summary>
    /// A pill works on a skill that the pet has learned; null when there is none. The text must be
    /// a number, which PutPillIn checks before it calls this.
    /// </summary>
    string? SkillFor(GameViewObject pet, string pill) => World.Tables.Get<PetAlchemicData>().GetTemplate(int.Parse(pill), allowNull: true)?.FindSkill(skill => SkillsOf(pet).Contains(skill));

    PetAlchemicUpgradeTpl? LevelOfPill(int level) => World.Tables.Get<PetAlchemicUpgradeData>().GetTemplate((byte)level, allowNull: true);
    int InPill(int level) => LevelOfPill(level)?.TotalNum ?? 0;

    /// <summary>The row of a place; -1 when there is none.</summary>
    int FindPill(GameViewObject pet, int place) => Record(pet, PetPills).FindRow(place);

    void PutPillIn(GameViewObject pet, int place, string item)
    {
        var (record, row) = (Record(pet, PetPills), FindPill(pet, place));
        if (row < 0 || !int.TryParse(item, out var id) || World.Tables.Get<PetAlchemicData>().GetTemplate(id, allowNull: true) is not { } pill)
            return;
        var cells = record.GetRow(row)!;
        // The place must be empty and of the pill's colour, and the pet must know a skill for it.
        // Take is the last condition, so a refused pill stays in the bag.
        if (pet.Int("Level") < Constant("PillLeastLv"))
            Notify(TooYoungForPills, Constant("PillLeastLv"));
        else if (cells.GetString(PillColumn, "").Length > 0 || cells.GetInt32(PillKindColumn, 0) != pill.Color)
            Notify(PillDoesNotFit);
        else if (SkillFor(pet, item) is null)
            Notify(HasNoTrickForPill);
        else if (Take(item, 1))
            ChangePill(pet, row, item, level: 1, S2C_Pet_SubMsg.S2C_PET_SUBMSG_ALC_INLAY);
        else
            Notify(TooFewThings);
    }

    void RaisePill(GameViewObject pet, int place)
    {
        if (FindPill(pet, place) is not (>= 0 and var row) || Record(pet, PetPills).GetRow(row)! is var cells && cells.GetString(PillColumn, "") is not { Length: > 0 })
            return;
        var (item, level) = (cells.GetString(PillColumn, ""), cells.GetInt32(PillLevelColumn, 0));
        // The next level must exist, but the price stands at the present one: from 2 to 3 it looks
        // for level 3 and takes the UpgradeNum of level 2.
        if (World.Tables.Get<SkillUpgradeClientData>().GetTplByIDAndLv(item, level + 1) is null || LevelOfPill(level) is not { } cost)
            Notify(IsAtTheTop);
        else if (Take(item, cost.UpgradeNum))
            ChangePill(pet, row, item, level + 1, S2C_Pet_SubMsg.S2C_PET_SUBMSG_ALC_UPGRADE);
        else
            Notify(TooFewThings);
    }

    void TakePillOut(GameViewObject pet, int place)
    {
        if (FindPill(pet, place) is not (>= 0 and var row) || Record(pet, PetPills).GetRow(row)! is var cells && cells.GetString(PillColumn, "") is not { Length: > 0 })
            return;
        // Reckoned before ChangePill empties the row. The count is cut to a whole number: a share
        // of .5 of 5 pills gives back 2.
        var (item, returned) = (cells.GetString(PillColumn, ""), (int)(Share("PillForget") * InPill(cells.GetInt32(PillLevelColumn, 0))));
        ChangePill(pet, row, "", level: 0, S2C_Pet_SubMsg.S2C_PET_SUBMSG_ALC_DESERT);
        Give(item, returned);
    }

    void ChangePill(GameViewObject pet, int row, string item, int level, S2C_Pet_SubMsg done)
    {
        // The kind of the place is left alone, so an emptied place still takes pills of the same
        // colour.
        var record = Record(pet, PetPills);
        record.SetString(row, PillColumn, item);
        record.SetInt(row, PillLevelColumn, level);
        Strengthen(pet);
        ConfirmPet(done, pet);
    }

    // Aptitude

    int RollAptitude(PetConfigTpl kind)
    {
        // The best grade comes first, to match GradeChances. Each chance applies to what the
        // better ones left: of five grades the best has 4 percent, the second 12 percent of the
        // other 96, about 11.5, and the worst about 34.8. A kind needs one to five grades; with
        // fewer the best chances are used and the last grade takes the rest.
        var grades = kind.Grades.Reverse().ToArray();
        for (var i = 0; i < grades.Length - 1; i++)
            if (Succeeds(GradeChances[i]))
                return Within(grades[i]);
        return Within(grades[^1]);

        // Next leaves out its upper bound, so the 1 lets Most itself come up.
        int Within((float Least, float Most) grade) => World.Random.Next((int)grade.Least, (int)grade.Most + 1);
    }

    void ChangeAptitude(GameViewObject pet)
    {
        var kind = KindOfPet(pet);
        var costs = TemplateUtilTools.FormatKeyNumber(kind.sBaptiseConsume, [','], [':']);
        if (kind.Grades.Count() < 2)
            return;
        // All costs are checked before the first is taken, so nothing is lost when one of them is
        // short.
        if (costs.Any(cost => CountInBag(cost.Key) < cost.Value))
        {
            Notify(TooFewThings);
            return;
        }
        foreach (var (item, count) in costs)
            Take(item, count);
        pet.Set("Gift", RollAptitude(kind));
        Strengthen(pet);
        ConfirmPet(S2C_Pet_SubMsg.S2C_PET_SUBMSG_BAPTISE, pet);
    }
}
