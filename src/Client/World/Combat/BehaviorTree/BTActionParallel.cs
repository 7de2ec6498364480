/*
 * Updates several children in the same tick. onEvaluate notes which of them can go on, and
 * onUpdate works from those notes, so it has to follow an Evaluate on the same working data. The
 * statuses are kept between ticks, until the whole is finished or interrupted. Two settings say
 * whether all children or one decide about beginning and about finishing.
 */
namespace Vela.BehaviorTree;

/// <summary>Does its children side by side.</summary>
public class BTActionParallel : BTAction
{
    /// <summary>Whether all of them count, or one is enough.</summary>
    public enum ECHILDREN_RELATIONSHIP { AND, OR }

    sealed class BTActionParallelContext : BTActionContext
    {
        public readonly List<bool> evaluationStatus = [];
        public readonly List<int> runningStatus = [];
    }

    /// <summary>
    /// By default all must be able to begin, and the first to finish ends the whole.
    /// </summary>
    ECHILDREN_RELATIONSHIP _evaluationRelationship = ECHILDREN_RELATIONSHIP.AND, _runningStatusRelationship = ECHILDREN_RELATIONSHIP.OR;

    /// <summary>How many must be able to begin.</summary>
    public BTActionParallel SetEvaluationRelationship(ECHILDREN_RELATIONSHIP relationship)
    {
        _evaluationRelationship = relationship;
        return this;
    }

    /// <summary>How many must be finished, so that all is.</summary>
    public BTActionParallel SetRunningStatusRelationship(ECHILDREN_RELATIONSHIP relationship)
    {
        _runningStatusRelationship = relationship;
        return this;
    }

    void initListTo<T>(List<T> list, T value)
    {
        list.Clear();
        for (var i = 0; i < GetChildCount(); i++)
            list.Add(value);
    }

    protected override bool onEvaluate(TBTWorkingData wData)
    {
        var can = getContext<BTActionParallelContext>(wData).evaluationStatus;
        initListTo(can, false);
        // Stays false without children, so an empty parallel can't begin under either setting.
        var any = false;
        for (var i = 0; i < can.Count; i++)
        {
            // Under OR the loop doesn't stop at the first success, since onUpdate needs the answer
            // for the later children too.
            can[i] = GetChild<BTAction>(i)!.Evaluate(wData);
            if (!can[i] && _evaluationRelationship == ECHILDREN_RELATIONSHIP.AND)
                return false;
            any |= can[i];
        }
        return any;
    }

    protected override int onUpdate(TBTWorkingData wData)
    {
        var context = getContext<BTActionParallelContext>(wData);
        var running = context.runningStatus;
        // The list is empty before the first update; filling it anew also drops statuses when the
        // number of children has changed.
        if (running.Count != GetChildCount())
            initListTo(running, BTRunningStatus.EXECUTING);
        var (isOneFinished, isOneExecuting) = (false, false);
        for (var i = 0; i < context.evaluationStatus.Count; i++)
        {
            if (!context.evaluationStatus[i])
                continue;
            // A finished child keeps its status and isn't updated again while the others run.
            if (!BTRunningStatus.IsFinished(running[i]))
                running[i] = GetChild<BTAction>(i)!.Update(wData);
            if (BTRunningStatus.IsFinished(running[i]))
                isOneFinished = true;
            else
                isOneExecuting = true;
        }
        // With one child finished and one executing, OR is done and AND goes on. Children skipped
        // above don't count for either.
        if (_runningStatusRelationship == ECHILDREN_RELATIONSHIP.OR ? !isOneFinished : isOneExecuting)
            return BTRunningStatus.EXECUTING;
        initListTo(running, BTRunningStatus.EXECUTING);
        // An error of a child counts as finished, but isn't passed on.
        return BTRunningStatus.FINISHED;
    }

    protected override void onTransition(TBTWorkingData wData)
    {
        // This reaches children that never began as well; a leaf ignores it then.
        for (var i = 0; i < GetChildCount(); i++)
            GetChild<BTAction>(i)!.Transition(wData);
        initListTo(getContext<BTActionParallelContext>(wData).runningStatus, BTRunningStatus.EXECUTING);
    }
}
