/*
 * Repeats its only child and counts the finished rounds per owner. onEvaluate refuses once the
 * rounds are used up, and only onTransition sets the count back to 0.
 */
namespace Vela.BehaviorTree;

/// <summary>Does its child again and again, or so many times.</summary>
public class BTActionLoop() : BTAction(1)
{
    public const int INFINITY = -1;

    sealed class BTActionLoopContext : BTActionContext
    {
        public int currentCount;
    }

    int _loopCount = INFINITY;

    public BTActionLoop SetLoopCount(int count)
    {
        _loopCount = count;
        return this;
    }

    /// <summary>
    /// A count of 0 never begins, nor does a negative one other than INFINITY.
    /// </summary>
    bool GoesOn(BTActionLoopContext context) => _loopCount == INFINITY || context.currentCount < _loopCount;

    protected override bool onEvaluate(TBTWorkingData wData) => GoesOn(getContext<BTActionLoopContext>(wData)) && GetChild<BTAction>(0)?.Evaluate(wData) == true;

    protected override int onUpdate(TBTWorkingData wData)
    {
        if (GetChild<BTAction>(0) is not { } child)
            return BTRunningStatus.FINISHED;
        var context = getContext<BTActionLoopContext>(wData);
        var status = child.Update(wData);
        if (!BTRunningStatus.IsFinished(status))
            return status;
        // A round that ended in an error counts too.
        context.currentCount++;
        // With a count of 3, the first two rounds answer EXECUTING and the third the child's own
        // status.
        return GoesOn(context) ? BTRunningStatus.EXECUTING : status;
    }

    protected override void onTransition(TBTWorkingData wData)
    {
        GetChild<BTAction>(0)?.Transition(wData);
        getContext<BTActionLoopContext>(wData).currentCount = 0;
    }
}
