using Vela.Skill;

namespace Vela.Client;

/// <summary>Acts for the role while the player doesn't steer it. It stands on the role's visual object.</summary>
public sealed partial class AIEntity : Script
{
    const float BetweenWays = .4f, WorthAnotherWay = 1, StandsBefore = .8f;

    CRoleObject? _role;
    string _attack = "";
    float _nextWay;
    Vector3 _goal;

    public void Init(CRoleObject role) => _role = role;

    public void UnInit()
    {
        _role = null;
        EngineObject.Destroy(this);
    }

    protected override void Frame()
    {
        if (_role is { InAIAttack: true } role)
            Attack(role);
    }

    /// <summary>One blow after the other, from where they reach.</summary>
    void Attack(CRoleObject role)
    {
        var skills = Instance.Get<DSkillControl>()!;
        if (Instance.Get<LockTargetControl>()!.LockTarget is not { IsDead: false } target)
        {
            role.AIIdle();
            return;
        }
        if (!role.CanPlaySkill() || role.InDelCD)
            return;
        if (_attack.Length == 0)
            _attack = skills.GetAttackId(role);
        var reach = skills.GetSkillData(_attack).Alive()?.searchRangeRadius ?? 0;
        if (MathUtils.Distance2DMoreEqual(role.Position, target.Position, reach))
        {
            Approach(role, target, reach * StandsBefore);
            return;
        }
        role.mRoleControl.Alive()?.BreakFindPath();
        if (!skills.CastAttack(_attack))
            role.AIIdle(); // it can't, whatever the reason: the player has to see to it
        _attack = "";
    }

    void Approach(CRoleObject role, CGameObject target, float distance)
    {
        if (Clock.Time < _nextWay || role.mRoleControl.Alive() is { IsAutoMove: true } && !MathUtils.Distance2DMoreEqual(_goal, target.Position, WorthAnotherWay))
            return;
        (_nextWay, _goal) = (Clock.Time + BetweenWays, target.Position);
        role.FindPath(GameSceneManager.sceneID.ToString(), _goal.X, _goal.Y, _goal.Z, distance, null, CRoleObject.AutoMoveType.Move);
    }
}
