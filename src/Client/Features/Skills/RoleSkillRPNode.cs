using Vela.Client;
using Vela.Client.Core;

namespace Vela.RedPoint;

/// <summary>One of the passive skills that belong to the role's active ones can be raised.</summary>
public sealed class RoleSkillRPNode : RedPointNode
{
    const string SkillExp = "SkillExp";

    CRoleObject? _role;

    public override void SetListeners()
    {
        base.SetListeners();
        _role = ObjectManager.mRole;
        if (_role is null)
            return;
        BindPropManager.BindProp(_role, SkillExp, OnSkillExpChange);
        _role.passiveSkillRecordData.RegistCallback(OnPassiveSkill);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        if (_role is null)
            return;
        BindPropManager.UnBindProp(_role, SkillExp, OnSkillExpChange);
        _role.passiveSkillRecordData.UnRegistCallback(OnPassiveSkill);
        _role = null;
    }

    void OnSkillExpChange(IGameSceneObject? role) => Evaluate();
    void OnPassiveSkill(RecordMode mode, int id, PassiveSkillRecordItem skill) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _role is { } role && (TemplateManager.GetTemplateData<SkillMainData>()?.GetSkillIdListByJob(role.job) ?? [])
            .SelectMany(static id => CRoleObject.GetPassiveSkillsOf(SkillMainData.GetTpl(id)!))
            .Any(id => PassiveSkillRegData.GetTpl(id) is { } skill && role.WhyNotRaise(skill) is null);
    }
}
