/*
 * Answers the questions by which the trees choose a branch. Condition<T> turns the tree's working
 * data into the type that a test needs and hands it on. The tests that measure the way to a target
 * take it as not null, so a tree has to ask for a valid target before them.
 */
using Vela.BehaviorTree;

namespace Vela.Client;

public static partial class AIBehavior // what branches ask
{
    abstract class Condition<T> : BTPreconditionLeaf where T : AIEntityWorkingData
    {
        public sealed override bool IsTrue(TBTWorkingData wData) => IsTrue(wData.As<T>());

        protected abstract bool IsTrue(T data);
    }

    sealed class CON_HasOutSleep : Condition<AIEntityWorkingData>
    {
        /// <summary>
        /// With a limit of 30, a sleepFrame set back to 15 keeps this false until it has risen by
        /// 15; 0 of 0 is true at once.
        /// </summary>
        protected override bool IsTrue(AIEntityWorkingData data) => data.sleepFrame >= data.maxSleepFrame;
    }

    // Fighting and attacking

    class CON_HasFoundAttackTarget : Condition<AutoAttackWorkingData>
    {
        protected override bool IsTrue(AutoAttackWorkingData data) => IsValidTarget(data.caster, data.target);
    }

    sealed class CON_HasFoundFightTarget : CON_HasFoundAttackTarget;

    /// <summary>It is time to choose what comes next.</summary>
    class COD_HasSelectedAttack : Condition<AutoAttackWorkingData>
    {
        /// <summary>
        /// True while no skill is chosen yet. A caster that is no CRoleObject passes too, since
        /// null != false.
        /// </summary>
        protected override bool IsTrue(AutoAttackWorkingData data) => data.nextSkillId.Length == 0 && (data.caster as CRoleObject)?.CanPlaySkill() != false;
    }

    sealed class COD_HasSelectedSkill : COD_HasSelectedAttack;

    class CON_HasReachedAttackTarget : Condition<AutoAttackWorkingData>
    {
        /// <summary>
        /// While StepsAside answers true the target counts as not reached, even within striking
        /// distance, so the move branch stays open.
        /// </summary>
        protected override bool IsTrue(AutoAttackWorkingData data) => data.CanStrike && !StepsAside(data);
    }

    sealed class CON_HasReachedSkillTarget : CON_HasReachedAttackTarget;

    /// <summary>It is near enough now, and hides nobody: on the rest of its way it would walk into its foe.</summary>
    sealed class CON_MeetsTarget : Condition<AutoAttackWorkingData>
    {
        /// <summary>
        /// With a targetOffset of 3 and a Girth of 2 it can strike below 4, but this holds only
        /// below min(2, 3) + 1 = 3.
        /// </summary>
        protected override bool IsTrue(AutoAttackWorkingData data) =>
            IsOnItsWay(data) && MathUtils.Distance2D(data.target!.Position, data.caster.Position) < data.NearEnough && (data.caster as CRoleObject)?.Hides(data.target) == false;
    }

    /// <summary>It could strike now.</summary>
    class CON_TargetCantAttack : Condition<AutoAttackWorkingData>
    {
        /// <summary>
        /// Holds when the caster can play a skill; one that is no CRoleObject never passes.
        /// </summary>
        protected override bool IsTrue(AutoAttackWorkingData data) => (data.caster as CRoleObject)?.CanPlaySkill() == true;
    }

    sealed class CON_TargetCantSkill : CON_TargetCantAttack;

    // Going

    sealed class CON_HasFoundTarget : Condition<AutoFindWorkingData>
    {
        protected override bool IsTrue(AutoFindWorkingData data) => data.lastFindTarget == data.findTarget;
    }

    sealed class CON_HasReachedFindTarget : Condition<AutoFindWorkingData>
    {
        /// <summary>
        /// The scene is asked first: a distance to a place in another scene means nothing.
        /// </summary>
        protected override bool IsTrue(AutoFindWorkingData data) => data.IsInItsScene && data.IsWithinReach(data.lastFindTarget);
    }
}
