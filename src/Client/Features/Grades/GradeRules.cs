namespace Vela.Client;

/// <summary>Where a role is with its grades. Steps, tasks and badge ask here.</summary>
static class GradeRules
{
    /// <summary>Games may name their grades. Others are numbered.</summary>
    public static string NameOf(ImmortalGradeMainTpl grade) =>
        GetStringIfAny($"GradeName{grade.ID}", StringType.CommonLocal) ?? Local("SkillGrade", grade.ID);

    public static int Done(CRoleObject role, ImmortalGradeMainTpl grade) => grade.TaskLists.Count(task => role.taskCompleteRecordData.CheckTaskComplete(task.TaskId));

    public static bool IsClaimable(ImmortalGradeRecordItem? row, ImmortalGradeMainTpl grade) => row is not null && row.IsTake != 1 && row.Score >= grade.RewardScore;

    /// <summary>Its reward can be taken, or one of its tasks be handed in.</summary>
    public static bool HasNews(CRoleObject role, ImmortalGradeMainTpl grade) => role.immortalGradeRecordData.GetValue(grade.ID) is { } row
        && (IsClaimable(row, grade) || grade.TaskLists.Any(task => role.CheckTaskStage(task.TaskId)));

    /// <summary>What can be handed in comes first, then what is under way; what is over comes last.</summary>
    public static IEnumerable<T> InOrder<T>(IEnumerable<T> tasks, Func<T, (TaskStatus Status, int Id)> of) => tasks.OrderByDescending(task => of(task).Status switch
    {
        TaskStatus.TASK_STATUS_DONE => 3,
        TaskStatus.TASK_STATUS_DOING => 2,
        TaskStatus.TASK_STATUS_MAX => 1,
        _ => 0,
    }).ThenBy(task => of(task).Id);
}
