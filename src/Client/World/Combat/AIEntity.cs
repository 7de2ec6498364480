/*
 * Drives a role frame by frame according to the role's own state flags: it attacks the locked
 * target, resumes fighting after a pause, or sets out. Attack keeps one chosen blow until the
 * target is within its reach, and leaves the walking to Approach, which limits how often a new
 * path is sought. Init has to hand over the role first; without one a frame does nothing.
 */
using Vela.Skill;

namespace Vela.Client;

/// <summary>Acts for the role while the player doesn't steer it. It stands on the role's visual object.</summary>
public sealed partial class AIEntity : Script
{
    const float BetweenWays = .4f, WorthAnotherWay = 1, StandsBefore = .8f;

    CRoleObject? _role;
    string _attack = "";
    /// <summary>
    /// Both are compared with Clock.Time. _pausedSince moves on only in frames where Frame has
    /// nothing else to do, so it stands still during a pause and FightOn can measure from it.
    /// </summary>
    float _nextWay, _pausedSince;
    Vector3 _goal;

    public void Init(CRoleObject role) => _role = role;

    public void UnInit()
    {
        // Cleared before the destruction, so that a frame that still comes returns at once.
        _role = null;
        EngineObject.Destroy(this);
    }

    protected override void Frame()
    {
        if (_role is not { } role)
            return;
        // && binds first: an ordered attack doesn't look for a new target, while a fight without
        // one falls through to the cases below.
        if (role.InAIAttack || role.InAIFight && HasTarget(role))
            Attack(role);
        else if (role is { InAIIdle: true, hangUpType: CRoleObject.HangUpType.Pause })
            FightOn(role);
        else if (role.InAIMove)
            role.SetOut();
        else
            _pausedSince = Clock.Time;
    }

    /// <summary>Whoever fights by itself takes the next one around.</summary>
    static bool HasTarget(CRoleObject role)
    {
        var locks = Instance.Get<LockTargetControl>()!;
        if (locks.LockTarget is not { IsDead: false })
            locks.SwitchLockTarget(role, SkillTargetType.Enemy);
        // Read again, since the switch may have found nobody.
        return locks.LockTarget is { IsDead: false };
    }

    /// <summary>The player has let go for a while.</summary>
    void FightOn(CRoleObject role)
    {
        if (Clock.Time - _pausedSince > GameConfigManager.GetIntVal("AutoHandUpDelTime4"))
            role.UseHangUp(CRoleObject.HangUpType.Play);
    }

    /// <summary>One blow after the other, from where they reach.</summary>
    void Attack(CRoleObject role)
    {
        var skills = Instance.Get<DSkillControl>()!;
        if (Instance.Get<LockTargetControl>()!.LockTarget is not { IsDead: false } target)
        {
            // An ordered attack ends with its target.
            if (role.InAIAttack)
                role.AIIdle();
            return;
        }
        if (!role.CanPlaySkill() || role.InDelCD)
            return;
        // Kept over frames while the role walks up, so that the reach doesn't change on the way.
        if (_attack.Length == 0)
            _attack = skills.GetAttackId(role);
        var reach = skills.GetSkillData(_attack).Alive()?.searchRangeRadius ?? 0;
        if (MathUtils.Distance2DMoreEqual(role.Position, target.Position, reach))
        {
            // With a reach of 5 it walks up to 4, so a small step of the target doesn't put it out
            // of reach again.
            Approach(role, target, reach * StandsBefore);
            return;
        }
        role.mRoleControl.Alive()?.BreakFindPath();
        if (!skills.CastAttack(_attack) && role.InAIAttack)
            role.AIIdle(); // it can't, whatever the reason: the player has to see to it
        // Emptied after a failed cast too: the next blow is chosen anew.
        _attack = "";
    }

    void Approach(CRoleObject role, CGameObject target, float distance)
    {
        // At least .4 lies between two searches. While the role still walks, the target must also
        // have moved 1 or more from the old goal: after .5 the old path stays, after 1.5 a new one
        // is sought.
        if (Clock.Time < _nextWay || role.mRoleControl.Alive() is { IsAutoMove: true } && !MathUtils.Distance2DMoreEqual(_goal, target.Position, WorthAnotherWay))
            return;
        (_nextWay, _goal) = (Clock.Time + BetweenWays, target.Position);
        role.FindPath(GameSceneManager.sceneID.ToString(), _goal.X, _goal.Y, _goal.Z, distance, null, CRoleObject.AutoMoveType.Move);
    }
}
