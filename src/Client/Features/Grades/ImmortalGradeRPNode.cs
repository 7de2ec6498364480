namespace Vela.RedPoint;

/// <summary>A grade has a reward to take, or a task to hand in. Tasks of later grades are marked on their page alone.</summary>
public sealed class ImmortalGradeRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.immortalGradeRecordData, role.taskRecordData, role.taskCompleteRecordData, role.ChangesOf("ImmortalGrade")];

    protected override bool IsRed(CRoleObject role)
    {
        foreach (var row in role.immortalGradeRecordData.GetData().Values)
            if (ImmortalGradeMainData.GetTpl(row.ImmortalGrade) is { } grade && (GradeRules.IsClaimable(row, grade) || role.immortalGrade >= grade.ID && GradeRules.HasNews(role, grade)))
                return true;
        return false;
    }
}
