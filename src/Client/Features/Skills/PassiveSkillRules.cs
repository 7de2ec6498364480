namespace Vela.Client;

/// <summary>What the rules of passive skills ask about a role.</summary>
/// <param name="Knows">Whether it has learned an active skill.</param>
/// <param name="LevelOf">The grade of a passive skill, 0 for one that it hasn't.</param>
/// <param name="Exp">Its skill experience.</param>
public readonly record struct SkilledRole(Func<string, bool> Knows, Func<int, int> LevelOf, long Exp);

/// <summary>When a passive skill can be raised: panel, badge and server ask the same.</summary>
public static class PassiveSkillRules
{
    // Notices
    public const int Locked = 176980, IsLastGrade = 15002, ItemMissing = 15003, TooLittleExp = 15005;

    /// <summary>Whether something has to be learned first.</summary>
    /// <param name="first">The skill's first grade.</param>
    public static bool IsLocked(PassiveSkillTpl? first, SkilledRole role, Func<string, bool> isActiveSkill) =>
        first is null || first.UnlockTerm.Length > 0 && !(first.UnlockTerm.Split(':') is [var skill, var level] &&
            (isActiveSkill(skill) ? role.Knows(skill) : int.TryParse(skill, out var passive) && role.LevelOf(passive) is > 0 and var has && has >= UtilTools.IntParse(level)));

    /// <summary>The notice that says why a passive skill can't be raised now; none when it can. Whether one should is up to its <see cref="PassiveSkillRegTpl.Max"/>.</summary>
    public static int? WhyNot(PassiveSkillRegTpl skill, PassiveSkillData grades, SkilledRole role, Func<string, bool> isActiveSkill)
    {
        var id = int.Parse(skill.ID);
        var level = role.LevelOf(id);
        if (level == 0 && IsLocked(grades.GetGrade(id, 1), role, isActiveSkill))
            return Locked;
        if (grades.GetGrade(id, level + 1) is not { } next)
            return IsLastGrade;
        return role.Exp < next.ConsumeSkillExp ? TooLittleExp : null;
    }
}

public partial class CRoleObject // its passive skills
{
    internal static bool IsActiveSkill(string id) => SkillMainData.GetTpl(id) is not null;

    internal SkilledRole Skilled => new(Instance.Get<SkillDataView>()!.IsUnLock, GetPassiveSkillLevel, skillExp);

    /// <summary>0 for one that it hasn't.</summary>
    public int GetPassiveSkillLevel(int id) => passiveSkillRecordData.GetPassiveSkillInfoByID(id)?.level ?? 0;

    /// <inheritdoc cref="PassiveSkillRules.WhyNot"/>
    public int? WhyNotRaise(PassiveSkillRegTpl skill) =>
        TemplateManager.GetTemplateData<PassiveSkillData>() is { } grades ? PassiveSkillRules.WhyNot(skill, grades, Skilled, IsActiveSkill) : PassiveSkillRules.IsLastGrade;

    /// <summary>The passive skills that belong to an active one.</summary>
    public static string[] GetPassiveSkillsOf(SkillMainTpl skill) => skill.sPassiveSkill.Split(',', StringSplitOptions.RemoveEmptyEntries);
}
