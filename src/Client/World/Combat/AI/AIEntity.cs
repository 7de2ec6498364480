using Vela.BehaviorTree;

namespace Vela.Client;

/// <summary>
/// Acts for the role while the player doesn't steer it: one of four trees says what it does. It stands on the role's visual
/// object. Which tree runs, the role decides.
/// </summary>
public sealed class AIEntity : Script
{
    public enum AIType { None, IdleAI, FightAI, FindAI, AttackAI }

    const float UsualReach = 3;
    const int LongestPause = 30, StepsToLongestPause = 100;

    CGameObject? caster;
    BTAction? behaviorTree, fightBT, findBT, attackBT, idleBT;
    AIBehavior.AIEntityWorkingData? behaviorWorkingData;

    public AIType CurAIType { get; private set; }

    // Each is there from its first use on.
    public AIBehavior.AutoFightWorkingData? fightWordingData { get; private set; }
    public AIBehavior.AutoFindWorkingData? findWordingData { get; private set; }
    public AIBehavior.AutoAttackWorkingData? attackWorkingData { get; private set; }
    public AIBehavior.AutoIdleWorkingData? idleWorkingData { get; private set; }

    public void Init(CGameObject caster) => this.caster = caster;

    /// <summary>Forgets what it was about, and for whom.</summary>
    public void UnInit()
    {
        Enter(AIType.None);
        (fightBT, findBT, attackBT, idleBT) = (null, null, null, null);
        (fightWordingData, findWordingData, attackWorkingData, idleWorkingData, caster) = (null, null, null, null, null);
    }

    protected override void Frame()
    {
        if (behaviorTree is not { } tree || behaviorWorkingData is not { } data)
            return;
        if (tree.Evaluate(data))
            tree.Update(data);
        else
            tree.Transition(data);
    }

    /// <summary>False when it does that already.</summary>
    public bool Enter(AIType type)
    {
        if (type == CurAIType || caster is null)
            return false;
        behaviorWorkingData?.Clear();
        CurAIType = type;
        (behaviorTree, behaviorWorkingData) = Choose(type, caster);
        if (behaviorTree is { } tree && behaviorWorkingData is { } data)
            tree.Transition(data); // what was left when it ran last
        return true;
    }

    /// <summary>False when it does something else.</summary>
    public bool Exit(AIType type) => type == CurAIType && Enter(AIType.None);

    (BTAction?, AIBehavior.AIEntityWorkingData?) Choose(AIType type, CGameObject caster)
    {
        switch (type)
        {
            case AIType.IdleAI:
                return (idleBT ??= AIBehavior.GetAutoIdleAI(), idleWorkingData ??= new(caster) { targetOffset = UsualReach });
            case AIType.FightAI:
                fightWordingData ??= new(caster) { targetOffset = UsualReach, maxSleepFrame = LongestPause, maxSleepStep = StepsToLongestPause };
                fightWordingData.WakeUp();
                return (fightBT ??= AIBehavior.GetAutoFightAI(), fightWordingData);
            case AIType.AttackAI:
                attackWorkingData ??= new(caster) { targetOffset = UsualReach, maxSleepFrame = LongestPause, maxSleepStep = StepsToLongestPause };
                attackWorkingData.WakeUp();
                return (attackBT ??= AIBehavior.GetAutoAttackAI(), attackWorkingData);
            case AIType.FindAI:
                findWordingData ??= new(caster);
                (findWordingData.targetOffset, findWordingData.maxSleepFrame) = (UsualReach, LongestPause);
                findWordingData.WakeUp();
                return (findBT ??= AIBehavior.GetAutoFindAI(), findWordingData);
            default:
                return (null, null);
        }
    }
}
