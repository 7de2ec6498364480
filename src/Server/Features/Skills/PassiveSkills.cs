/*
 * Keeps the role's passive skills as rows of id and level, and the skill experience that pays for
 * raising them. A victory over an Npc that has a lesson adds experience; a request from the client
 * spends it, with an item if the player wants, and the raise can still fail by chance.
 * SetPassiveLevel writes the new level before it calls UpdateAttributes, because
 * PacksOfPassiveSkills reads the bonuses from those rows.
 */
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

/// <summary>What a victory over somebody teaches.</summary>
public sealed class SkillLessonTpl : ITemplate<int>
{
    public int Npc;
    /// <summary>Skill experience.</summary>
    public int Exp;

    public int GetKey() => Npc;
}

public sealed class SkillLessonData : TemplateDict<int, SkillLessonTpl>;

public partial class Player // passive skills, and the experience that raises them
{
    const string PassiveSkills = DataViewRecordNameDefine.PassivitySkillRecordName, SkillExp = "SkillExp";

    static readonly Dictionary<string, TemplateRows.Column> PackColumns = TemplateRows.Columns(typeof(BasePropTpl));

    [Schema]
    static void DeclarePassiveSkills(ServerSchema schema) => schema.AddRecord(PassiveSkills, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering]
    void PreparePassiveSkills() => Record(PassiveSkills);

    /// <summary>
    /// A skill without a row has level 0, so its first raise asks for grade 1.
    /// </summary>
    int PassiveLevel(int id) => Record(PassiveSkills).FindRow(id) is >= 0 and var row ? Record(PassiveSkills).GetRow(row)!.GetInt32(1, 0) : 0;

    /// <summary>What each grade adds: "PlayerPropAdd,AttackAdd,12".</summary>
    [Packs]
    IEnumerable<BasePropTpl?> PacksOfPassiveSkills()
    {
        var record = Record(PassiveSkills);
        for (var row = 0; row < record.GetRowCount(); row++)
            yield return PackOfPassiveSkill(record.GetRow(row)!.GetInt32(0, 0), record.GetRow(row)!.GetInt32(1, 0));
    }

    /// <summary>
    /// Null when there is no such grade, when PropList hasn't exactly three parts, or when the name
    /// isn't a column of BasePropTpl. The first part is ignored: "PlayerPropAdd,AttackAdd,12" sets
    /// only AttackAdd, to 12.
    /// </summary>
    BasePropTpl? PackOfPassiveSkill(int id, int level)
    {
        if (World.Tables.Get<PassiveSkillData>().GetGrade(id, level)?.PropList.Split(',') is not [_, var name, var value] || !PackColumns.TryGetValue(name, out var attribute))
            return null;
        var pack = new BasePropTpl();
        attribute.Set(pack, int.Parse(value));
        return pack;
    }

    [Deed]
    void Learn(Victory victory)
    {
        if (victory.Loser is Npc loser && World.Tables.Get<SkillLessonData>().GetTemplate(loser.Kind.ID, allowNull: true) is { } lesson)
            AddSkillExp(lesson.Exp);
    }

    [Command("skillexp N")]
    void AddSkillExp(int exp)
    {
        const int gained = 612001;
        Object.Set(SkillExp, Object.Long(SkillExp) + exp);
        Notify(gained, exp);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_PASSIVE_SKILL_UPGRADE)]
    void OnRaisePassiveSkill(ValueList args)
    {
        if (RaisePassiveSkill(args.GetInt32(0, 0), withItem: args.GetInt32(1, 0) == 1) is { } notice)
            Notify(notice);
    }

    /// <summary>Raises a passive skill if the role may, and the luck is with it; otherwise the notice that says why not.</summary>
    int? RaisePassiveSkill(int id, bool withItem)
    {
        const int failed = 612002;
        var (tables, grades) = (World.Tables, World.Tables.Get<PassiveSkillData>());
        bool IsActive(string skill) => tables.Get<SkillMainData>().GetTemplate(skill, allowNull: true) is not null;
        var skill = tables.Get<PassiveSkillRegData>().GetTemplate(id.ToString(), allowNull: true);
        // This comes before the check of AFM_HEART_POWER, so a skill with a learner doesn't need
        // that function here.
        if (skill is not null && Learners.TryGetValue((PassiveSkillType)skill.SkillPath, out var learner))
            return RaiseSkillOf(learner, skill);
        if (skill is not { SkillPath: (int)PassiveSkillType.RoleSkill } || !IsOpen(CRoleObject.AFMFunction.AFM_HEART_POWER))
            return PassiveSkillRules.Locked;
        if (PassiveSkillRules.WhyNot(skill, grades, new(known => FindSkill(known) is not null, PassiveLevel, Object.Long(SkillExp)), IsActive) is { } reason)
            return reason;
        var level = PassiveLevel(id);
        // The lookup isn't checked for null: it counts on WhyNot having refused when there is no
        // further grade.
        var next = grades.GetGrade(id, level + 1)!;
        // Take runs only if the player wants the item and ConsumeItem reads "id:count". When this
        // step refuses, no experience has been spent yet.
        if (withItem && !(next.ConsumeItem.Split(':') is [var item, var count] && Take(item, int.Parse(count))))
            return PassiveSkillRules.ItemMissing;
        // Experience and item are paid before the roll, so a failure costs as much as a success.
        Object.Set(SkillExp, Object.Long(SkillExp) - next.ConsumeSkillExp);
        Did(new Trying("passive")); // also when it fails
        var chances = next.UpgradeRate.Split(':');
        // Next(100) gives 0 to 99. With "30:60" the role succeeds on 0 to 29 without the item, and
        // on 0 to 59 with it; a single figure holds for both.
        if (World.Random.Next(100) >= int.Parse(chances[withItem ? ^1 : 0]))
            return failed;
        SetPassiveLevel(id, level + 1);
        return null;
    }

    void SetPassiveLevel(int id, int level)
    {
        var record = Record(PassiveSkills);
        if (record.FindRow(id) is >= 0 and var row)
            record.SetInt(row, 1, level);
        else
            record.AddRow(id, level);
        UpdateAttributes();
    }
}
