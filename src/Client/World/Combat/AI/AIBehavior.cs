using Vela.BehaviorTree;
using Vela.Skill;

namespace Vela.Client;

/// <summary>The trees by which a role acts by itself. Of their branches the first one that can go on does, anew in each frame.</summary>
public static partial class AIBehavior
{
    /// <summary>Stands, and does something on its own after a while.</summary>
    public static BTAction GetAutoIdleAI() => Tree(
        When(Not(new CON_HasOutSleep()), new NOD_Sleep()),
        new NOD_IdleAction());

    /// <summary>Fights all enemies around, with all its skills.</summary>
    public static BTAction GetAutoFightAI() => Tree(
        When(Not(new CON_HasOutSleep()), new NOD_Sleep()),
        When(Not(new CON_HasFoundFightTarget()), new NOD_FindFightTarget()),
        When(new CON_MeetsTarget(), new NOD_EndWay()),
        When(new COD_HasSelectedSkill(), new NOD_SelectSkill()),
        When(Not(new CON_HasReachedSkillTarget()), new NOD_MoveToSkill()),
        When(new CON_TargetCantSkill(), new NOD_Skill()));

    /// <summary>Strikes the locked target until it is dead, and the next one then.</summary>
    public static BTAction GetAutoAttackAI() => Tree(
        When(Not(new CON_HasOutSleep()), new NOD_Sleep()),
        When(Not(new CON_HasFoundAttackTarget()), new NOD_FindAttackTarget()),
        When(new CON_MeetsTarget(), new NOD_EndWay()),
        When(new COD_HasSelectedAttack(), new NOD_SelectAttack()),
        When(Not(new CON_HasReachedAttackTarget()), new NOD_MoveToAattck()),
        When(new CON_TargetCantAttack(), new NOD_Attack()));

    /// <summary>Goes to a place.</summary>
    public static BTAction GetAutoFindAI() => Tree(
        When(Not(new CON_HasFoundTarget()), new NOD_FindTarget()),
        When(Not(new CON_HasOutSleep()), new NOD_Sleep()),
        When(Not(new CON_HasReachedFindTarget()), new NOD_FindMoveTo()),
        new NOD_FindArrived());

    static BTAction Tree(params ReadOnlySpan<BTAction> branches)
    {
        var root = new BTActionPrioritizedSelector();
        foreach (var branch in branches)
            root.AddChild(branch);
        return root;
    }

    static BTAction When(BTPrecondition condition, BTAction action)
    {
        var branch = new BTActionPrioritizedSelector().SetPrecondition(condition);
        branch.AddChild(action);
        return branch;
    }

    static BTPreconditionNOT Not(BTPrecondition condition) => new(condition);

    /// <summary>The locked enemy, or another one near by. Only the role has one.</summary>
    public static CGameObject? GetAttackedTarget(CGameObject caster) =>
        caster is CRoleObject ? Instance.Get<LockTargetControl>()!.FindLockTarget(caster, SkillTargetType.Enemy) : null;

    public static bool IsValidTarget(CGameObject caster, CGameObject? target) =>
        target is { mDataObject: not null, IsDead: false } && (target.mFBX == null || target.mFBX.activeInHierarchy) &&
        CampManager.IsFoe(caster, target);

    /// <summary>The key of the skill that a role should use now; that of normal attacks when none is ready.</summary>
    public static byte GetNextSkillType(CGameObject caster)
    {
        const byte attack = SkillMainTpl.AttackKey;
        if (caster is not CRoleObject role)
            return attack;
        if (RoleConfigData.GetTemplate(role.sex, role.job) is not { } config)
        {
            LogHelper.ErrorFormat("RoleConfig is null, sex : {0}, job : {1}", role.sex, role.job);
            return attack;
        }
        if (NpcSkilUseLogicData.GetLogicMap(config.AiRule) is not { } rule)
        {
            LogHelper.ErrorFormat("logicMap is null, logicId : {0}", config.AiRule);
            return attack;
        }
        var health = role.mMaxHP == 0 ? 1 : Math.Min(Math.Abs(role.mHp / (float)role.mMaxHP), 1);
        NpcSkilUseLogicTpl? now = null;
        foreach (var row in rule)
            if (now is null && row.MinHPercent <= health && health <= row.MaxHPPercent)
                now = row;
        if (now is not { SkillTypes: { Length: > 0 } allowed })
        {
            LogHelper.ErrorFormat("PriorOrder is error, logicId :{0}", config.AiRule);
            return attack;
        }
        if (TemplateManager.GetTemplateData<SkillMainData>()?.GetSkillIdListByJob(role.job) is { } skills)
            foreach (var id in skills)
                if (SkillMainData.GetTpl(id) is { } skill && allowed.Contains(skill.SkillType) && role.CanPlaySkill(id, ignoreCD: false) && (!IsStepBack(id) || IsBeset(role)))
                    return skill.KeyCode;
        return attack;
    }

    /// <summary>It throws its caster back: that is for those who have come close.</summary>
    static bool IsStepBack(string skill) => Skills.GetSkillData(skill).Alive() is { } data && Array.Exists(data.moveEvents, static move => move.moveSpeed < 0);

    static bool IsBeset(CRoleObject role) =>
        Instance.Get<LockTargetControl>()!.LockTarget is { } foe && MathUtils.Distance2D(foe.Position, role.Position) < CRoleObject.UponIt;
}
