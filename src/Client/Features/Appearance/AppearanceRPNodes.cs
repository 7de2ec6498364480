using Vela.Client;
using Vela.Client.Core;

namespace Vela.RedPoint;

/// <summary>There is enough experience for the next level of the appearance.</summary>
public abstract class AppearanceRPNode(bool unlocks) : RedPointNode
{
    CRoleObject? _role;

    public override void SetListeners()
    {
        base.SetListeners();
        if ((_role = ObjectManager.mRole) is not { } role)
            return;
        BindPropManager.BindProp(role, "ActyApprncExp", OnChange);
        BindPropManager.BindProp(role, "ActyApprncLevel", OnChange);
    }

    public override void UnsetListeners()
    {
        base.UnsetListeners();
        if (_role is not { } role)
            return;
        BindPropManager.UnBindProp(role, "ActyApprncExp", OnChange);
        BindPropManager.UnBindProp(role, "ActyApprncLevel", OnChange);
        _role = null;
    }

    void OnChange(IGameSceneObject? role) => Evaluate();

    public override void OnEvaluate()
    {
        base.OnEvaluate();
        ShowRed = _role is { } role && TemplateManager.GetTemplateData<ActvtyApprncMainData>()?.Next(role.AppearanceLevel, role.AppearanceExp) is { } next && next.UnlockConfig != 0 == unlocks;
    }
}

public sealed class AALvUpRPNode() : AppearanceRPNode(unlocks: false);
public sealed class AAUnLockRPNode() : AppearanceRPNode(unlocks: true);
