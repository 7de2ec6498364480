/*
 * Runs its children in order, at most one per tick. onEvaluate asks only the child whose turn it
 * is and notes its index; onUpdate runs that one and moves the index on when it has finished. Its
 * end, an error that stops it, or a Transition sets the index back, and the next run begins with
 * the first child.
 */
namespace Vela.BehaviorTree;

/// <summary>Does its children one after the other. An error ends it, unless it may go on.</summary>
public class BTActionSequence : BTAction
{
    const int None = -1;

    sealed class BTActionSequenceContext : BTActionContext
    {
        public int currentSelectedIndex = None;
    }

    bool _continueIfErrorOccors;

    public BTActionSequence SetContinueIfErrorOccors(bool goesOn)
    {
        _continueIfErrorOccors = goesOn;
        return this;
    }

    protected override bool onEvaluate(TBTWorkingData wData)
    {
        var context = getContext<BTActionSequenceContext>(wData);
        var index = IsIndexValid(context.currentSelectedIndex) ? context.currentSelectedIndex : 0;
        // On a refusal the index stays as it was, so a Transition still reaches the running child.
        if (GetChild<BTAction>(index)?.Evaluate(wData) != true)
            return false;
        context.currentSelectedIndex = index;
        return true;
    }

    protected override int onUpdate(TBTWorkingData wData)
    {
        var context = getContext<BTActionSequenceContext>(wData);
        if (GetChild<BTAction>(context.currentSelectedIndex) is not { } child)
            return BTRunningStatus.FINISHED;
        var status = child.Update(wData);
        // With _continueIfErrorOccors an error falls through and counts as finished.
        if (BTRunningStatus.IsError(status) && !_continueIfErrorOccors)
            context.currentSelectedIndex = None;
        else if (BTRunningStatus.IsFinished(status))
        {
            // Of three children, the end of the first makes the index 1 and answers EXECUTING; the
            // end of the third makes it 3, which is not valid, and the last child's own status is
            // answered, even an error.
            if (IsIndexValid(++context.currentSelectedIndex))
                return BTRunningStatus.EXECUTING;
            context.currentSelectedIndex = None;
        }
        return status;
    }

    protected override void onTransition(TBTWorkingData wData)
    {
        var context = getContext<BTActionSequenceContext>(wData);
        GetChild<BTAction>(context.currentSelectedIndex)?.Transition(wData);
        context.currentSelectedIndex = None;
    }
}
