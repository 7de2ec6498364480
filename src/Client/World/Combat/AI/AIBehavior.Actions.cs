/*
 * Holds the leaves of the behaviour trees by which a figure idles, fights and travels on its own.
 * They pass results on through the working data: a find leaf sets the target, a select leaf the
 * skill and its range, a move leaf walks there, and a strike leaf casts and clears the choice.
 * EXECUTING is answered while a walk or a blow is under way, FINISHED otherwise, even when nothing
 * was found. The move and strike leaves therefore need a target that was set before.
 */
using Vela.BehaviorTree;
using Vela.Skill;
using static Vela.BehaviorTree.BTRunningStatus;

namespace Vela.Client;

public static partial class AIBehavior // what branches do
{
    /// <summary>
    /// Seals onExecute so that a leaf sees only its own kind of data; the tree must be run with
    /// data that fits T.
    /// </summary>
    abstract class Node<T> : BTActionLeaf where T : AIEntityWorkingData
    {
        protected sealed override int onExecute(TBTWorkingData wData) => Execute(wData.As<T>());

        protected abstract int Execute(T data);
    }

    sealed class NOD_Sleep : Node<AIEntityWorkingData>
    {
        protected override int Execute(AIEntityWorkingData data)
        {
            // A frame that took longer counts for several, so that pauses last as long on every device.
            var frames = Math.Max((int)MathF.Round(Clock.Delta * FrameDriver.FramesPerSecond), 1);
            // Stops at the maximum however long the frame was: at 58 of 60, a frame that counts
            // for 5 gives 60, not 63.
            data.sleepFrame = Math.Min(data.sleepFrame + frames, data.maxSleepFrame);
            return FINISHED;
        }
    }

    sealed class NOD_IdleAction : Node<AutoIdleWorkingData>
    {
        protected override int Execute(AutoIdleWorkingData data)
        {
            // Cleared before the call, so that the pause starts anew and whatever the action
            // writes here stays.
            data.sleepFrame = 0;
            data.idleAction?.Invoke();
            return FINISHED;
        }
    }

    // Fighting and attacking

    class NOD_FindAttackTarget : Node<AutoAttackWorkingData>
    {
        /// <summary>Some seconds: behind doors nobody comes back.</summary>
        const int TriesBehindDoors = 25;

        protected override int Execute(AutoAttackWorkingData data)
        {
            data.target = GetAttackedTarget(data.caster);
            // Despite its name, hasStruck is set below once a target is found, not by a blow. This
            // test comes before the one for null, so the role can also stop when no target is
            // left.
            if (data.hasStruck && data.caster is CRoleObject role && role.HasHuntedEnough(data.target))
            {
                Instance.Get<LockTargetControl>()!.ClearLockTarget();
                role.AIIdle();
            }
            else if (data.target is null)
            {
                data.BackOff();
                // Equality, not "at least": the role is sent elsewhere at exactly this step, not
                // again at higher ones.
                if (data.sleepStep == TriesBehindDoors && !GameSceneManager.bInNormalScene())
                    (data.caster as CRoleObject)?.HuntElsewhere();
            }
            else
                (data.sleepStep, data.hasStruck) = (1, true);
            return FINISHED;
        }
    }

    sealed class NOD_FindFightTarget : NOD_FindAttackTarget;

    static DSkillControl Skills => Instance.Get<DSkillControl>()!;

    sealed class NOD_SelectAttack : Node<AutoAttackWorkingData>
    {
        protected override int Execute(AutoAttackWorkingData data)
        {
            Select(data, Skills.GetAttackId(data.caster));
            return FINISHED;
        }
    }

    sealed class NOD_SelectSkill : Node<AutoFightWorkingData>
    {
        protected override int Execute(AutoFightWorkingData data)
        {
            var key = GetNextSkillType(data.caster);
            // The type changes only if the skill was found, so that it always matches the id;
            // NOD_Skill chooses by it how to cast.
            if (Select(data, key == SkillMainTpl.AttackKey ? Skills.GetAttackId(data.caster) : Skills.GetSkillId(data.caster, key)))
                data.nextSkillType = key;
            return FINISHED;
        }
    }

    /// <summary>
    /// Without data for the id nothing changes, and the earlier choice stands with its range.
    /// </summary>
    static bool Select(AutoAttackWorkingData data, string id)
    {
        if (Skills.GetSkillData(id).Alive() is not { } skill)
            return false;
        (data.nextSkillId, data.targetOffset) = (id, skill.searchRangeRadius);
        return true;
    }

    class NOD_MoveToAattck : Node<AutoAttackWorkingData>
    {
        protected override int Execute(AutoAttackWorkingData data)
        {
            var (foe, nearEnough) = (data.target!, data.NearEnough);
            // Read once, so that the choice of the place and the note below rest on the same
            // answer.
            var isThere = data.CanStrike;
            var place = (data.caster as CRoleObject)?.PlaceToStrike(foe, isThere, data.FartherOff) ?? foe.Position;
            // Already in reach, so this walk is a step aside. It is noted before a way is sought,
            // so a failed search counts too: begun at 10 s, the next before this foe may start at
            // 13 s, before another foe at once.
            if (isThere && !IsOnItsWay(data))
                (data.besideOf, data.stepsAgainAt) = (foe, Clock.Time + BetweenSteps);
            // A place picked for the blow must be reached exactly; only the foe's own position may
            // be approached to within reach.
            if (GoOn(data, place, place == foe.Position ? nearEnough : 0, CRoleObject.AutoMoveType.Move) is { } status)
                return status;
            data.BackOff();
            return FINISHED;
        }
    }

    /// <summary>
    /// The second flag is static, so it holds for whichever caster is asked about.
    /// </summary>
    static bool IsOnItsWay(AIEntityWorkingData data) => data.caster is CRoleObject { IsAutoMove: true } || FindRoadTool.isAutoMoving;

    /// <summary>Seconds until it steps aside again before the same foe, who may have made room for others.</summary>
    const float BetweenSteps = 3;

    /// <summary>Before a blow.</summary>
    static bool StepsAside(AutoAttackWorkingData data) =>
        data.caster is CRoleObject role && role.Hides(data.target!) && (IsOnItsWay(data) || (data.besideOf != data.target || Clock.Time >= data.stepsAgainAt) && role.CanMove());

    sealed class NOD_EndWay : Node<AutoAttackWorkingData>
    {
        protected override int Execute(AutoAttackWorkingData data)
        {
            (data.caster as CRoleObject)?.mRoleControl.Alive()?.BreakFindPath();
            return FINISHED;
        }
    }

    sealed class NOD_MoveToSkill : NOD_MoveToAattck;

    /// <summary>Walks there, or goes on with it. Nothing when there is no way now.</summary>
    static int? GoOn(AIEntityWorkingData data, Vector3 place, float nearEnough, CRoleObject.AutoMoveType kind)
    {
        if (data.caster is not CRoleObject role)
            return FINISHED;
        // A walk under way is not sought anew, so a place that has changed meanwhile counts only
        // after it ends.
        if (IsOnItsWay(data))
            return EXECUTING;
        // No scene given means the one that it is in.
        var scene = data.sceneId.Length > 0 ? data.sceneId : GameSceneManager.sceneID.ToString();
        if (!role.FindPath(scene, place.X, place.Y, place.Z, nearEnough, data.callback, kind))
            return null;
        // A way was found, so the waiting starts over from its first step, as it does when a
        // target is found.
        data.sleepStep = 1;
        return EXECUTING;
    }

    sealed class NOD_Attack : Node<AutoAttackWorkingData>
    {
        protected override int Execute(AutoAttackWorkingData data) => Strike(data);
    }

    /// <summary>A normal attack; it waits until it is accepted.</summary>
    static int Strike(AutoAttackWorkingData data)
    {
        if (Skills.GetSkillData(data.nextSkillId) == null)
            return FINISHED;
        // Done at each try, since the foe may have moved while the blow was not yet accepted.
        data.caster.mDynamicUnit?.LookAt(data.target!.Position);
        // A refused blow keeps its id and is tried again in the next run.
        if (Skills.CastAttack(data.nextSkillId))
            data.nextSkillId = "";
        return EXECUTING;
    }

    sealed class NOD_Skill : Node<AutoFightWorkingData>
    {
        protected override int Execute(AutoFightWorkingData data)
        {
            if (data.nextSkillType == SkillMainTpl.AttackKey)
                return Strike(data);
            if (Skills.GetSkillData(data.nextSkillId).Alive() is not { } skill)
                return FINISHED;
            data.caster.mDynamicUnit?.LookAt(data.target!.Position);
            // Position and direction come from the same object: the foe for a skill cast at a
            // point, else the caster itself.
            var anchor = skill.IsCastAtPoint ? data.target! : data.caster;
            Skills.CastSkill(data.nextSkillId, anchor.Position, anchor.Forward);
            // Cleared whether or not the cast succeeded, unlike in Strike: a skill gets one try,
            // then another must be selected.
            data.nextSkillId = "";
            return EXECUTING;
        }
    }

    // Going

    sealed class NOD_FindTarget : Node<AutoFindWorkingData>
    {
        protected override int Execute(AutoFindWorkingData data)
        {
            // NOD_FindMoveTo walks to this copy, so a new findTarget counts only once this leaf
            // runs again.
            data.lastFindTarget = data.findTarget;
            return FINISHED;
        }
    }

    sealed class NOD_FindMoveTo : Node<AutoFindWorkingData>
    {
        protected override int Execute(AutoFindWorkingData data)
        {
            // Halts at most 2 short of the goal: an offset of 5 gives 2, one of .5 stays .5.
            if (GoOn(data, data.lastFindTarget, Math.Min(2, data.targetOffset), CRoleObject.AutoMoveType.None) is { } status)
                return status;
            // No way was found: the pause begins anew before the next try.
            data.sleepFrame = 0;
            return FINISHED;
        }
    }

    /// <summary>The server has put it there: the trip is over without a last step.</summary>
    sealed class NOD_FindArrived : Node<AutoFindWorkingData>
    {
        protected override int Execute(AutoFindWorkingData data)
        {
            if (data.caster is not CRoleObject { IsAutoMove: false } role || FindRoadTool.isAutoMoving)
                return FINISHED;
            // Taken out first, so that it is still called whatever AIIdle does to the data. It
            // runs last, so that AIIdle can't cut off something that it starts.
            var end = data.callback;
            role.AIIdle();
            end?.Invoke();
            return FINISHED;
        }
    }
}
