using Vela.BehaviorTree;

namespace Vela.Client;

public static partial class AIBehavior // what the trees work with
{
    public class AIEntityWorkingData(CGameObject caster) : TBTWorkingData
    {
        public CGameObject caster { get; } = caster;
        /// <summary>It is there when it is nearer than that.</summary>
        public float targetOffset;
        /// <summary>Where it goes; none for this scene.</summary>
        public string sceneId = "";
        /// <summary>It pauses for so many frames, and has done so for so many.</summary>
        public int maxSleepFrame, sleepFrame;
        /// <summary>Pauses get longer with each vain try, up to the last step.</summary>
        public int sleepStep = 1, maxSleepStep = 1;
        /// <summary>When a way is at its end.</summary>
        public Action? callback;

        public virtual void Clear() => (sleepFrame, sleepStep) = (0, 1);

        /// <summary>No pause before it begins.</summary>
        public void WakeUp() => (sleepFrame, sleepStep) = (maxSleepFrame, 1);

        /// <summary>It was in vain: a pause, and a longer one the next time.</summary>
        internal void BackOff()
        {
            sleepFrame = (int)MathF.Round((1 - (float)sleepStep / maxSleepStep) * maxSleepFrame);
            sleepStep = Math.Min(sleepStep + 1, maxSleepStep);
        }

        internal bool IsWithinReach(Vector3 place) => MathUtils.Distance2D(place, caster.Position) < targetOffset;
    }

    public class AutoAttackWorkingData(CGameObject caster) : AIEntityWorkingData(caster)
    {
        public CGameObject? target;
        public string nextSkillId = "";
        /// <summary>For this one it has stepped aside, so that the player sees both.</summary>
        internal CGameObject? besideOf;
        internal double stepsAgainAt;
        /// <summary>It has had a target since it began.</summary>
        public bool hasStruck;

        /// <summary>A large body begins sooner: so much farther from its middle one stands and strikes.</summary>
        internal float FartherOff => Math.Max(0, ((target as CNpcObject)?.Girth ?? 0) - 1);

        /// <summary>There it stands when it has walked up: not farther off than it reaches.</summary>
        internal float NearEnough => Math.Min(2, targetOffset) + FartherOff;

        internal bool CanStrike => MathUtils.Distance2D(target!.Position, caster.Position) < targetOffset + FartherOff;

        public override void Clear() => (target, nextSkillId) = (null, "");
    }

    public sealed class AutoFightWorkingData(CGameObject caster) : AutoAttackWorkingData(caster)
    {
        /// <summary>The key of the skill.</summary>
        public byte nextSkillType = SkillMainTpl.AttackKey;
    }

    public sealed class AutoFindWorkingData(CGameObject caster) : AIEntityWorkingData(caster)
    {
        /// <summary>Where it is asked to go, and where it goes.</summary>
        public Vector3 findTarget, lastFindTarget;

        /// <summary>Otherwise it is on its way through other scenes.</summary>
        public bool IsInItsScene => sceneId.Length == 0 || FindRoadBase.SceneNumber(sceneId) == GameSceneManager.sceneID;

        public override void Clear() => (findTarget, lastFindTarget, sceneId, callback) = (default, default, "", null);
    }

    public sealed class AutoIdleWorkingData(CGameObject caster) : AIEntityWorkingData(caster)
    {
        /// <summary>What it does when the wait is over.</summary>
        public Action? idleAction;

        public override void Clear() => (idleAction, sceneId) = (null, "");
    }
}
