namespace Vela.RedPoint;

/// <summary>One of the passive skills that belong to the role's active ones can be raised.</summary>
public sealed class RoleSkillRPNode : RoleRPNode
{
    protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.ChangesOf("SkillExp"), role.passiveSkillRecordData, Instance.Get<SkillDataView>()!.Changes];

    protected override bool IsRed(CRoleObject role) => (TemplateManager.GetTemplateData<SkillMainData>()?.GetSkillIdListByJob(role.job) ?? [])
        .SelectMany(static id => CRoleObject.GetPassiveSkillsOf(SkillMainData.GetTpl(id)!))
        .Any(id => PassiveSkillRegData.GetTpl(id) is { } skill && role.WhyNotRaise(skill) is null);
}
