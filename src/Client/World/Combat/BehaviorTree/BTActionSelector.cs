/*
 * Chooses one child per tick and runs it. onEvaluate writes the choice to currentSelectedIndex,
 * and onUpdate compares it with lastSelectedIndex, the child that is still running, to interrupt
 * that one when the choice has changed. Evaluate therefore has to come before Update.
 */
namespace Vela.BehaviorTree;

/// <summary>Does the first of its children that can be done. It interrupts one that runs for one before it.</summary>
public class BTActionPrioritizedSelector : BTAction
{
    /// <summary>
    /// GetChild is asked with this too, and the code counts on null for it.
    /// </summary>
    const int None = -1;

    protected sealed class BTActionPrioritizedSelectorContext : BTActionContext
    {
        public int currentSelectedIndex = None, lastSelectedIndex = None;
    }

    protected override bool onEvaluate(TBTWorkingData wData)
    {
        var context = getContext<BTActionPrioritizedSelectorContext>(wData);
        // lastSelectedIndex is left alone: if no child can go on, a Transition still finds the
        // running one.
        context.currentSelectedIndex = None;
        for (var i = 0; i < GetChildCount(); i++)
            if (GetChild<BTAction>(i)!.Evaluate(wData))
            {
                context.currentSelectedIndex = i;
                return true;
            }
        return false;
    }

    protected override int onUpdate(TBTWorkingData wData)
    {
        var context = getContext<BTActionPrioritizedSelectorContext>(wData);
        // If child 2 was running and child 0 can now go on, 2 is told to stop before 0 gets its
        // first update.
        if (context.currentSelectedIndex != context.lastSelectedIndex)
        {
            GetChild<BTAction>(context.lastSelectedIndex)?.Transition(wData);
            context.lastSelectedIndex = context.currentSelectedIndex;
        }
        if (GetChild<BTAction>(context.lastSelectedIndex) is not { } selected)
            return BTRunningStatus.FINISHED;
        var status = selected.Update(wData);
        if (BTRunningStatus.IsFinished(status))
            context.lastSelectedIndex = None;
        return status;
    }

    protected override void onTransition(TBTWorkingData wData)
    {
        var context = getContext<BTActionPrioritizedSelectorContext>(wData);
        GetChild<BTAction>(context.lastSelectedIndex)?.Transition(wData);
        context.lastSelectedIndex = None;
    }
}

/// <summary>Stays with the child that it has chosen for as long as that one can go on.</summary>
public class BTActionNonPrioritizedSelector : BTActionPrioritizedSelector
{
    /// <summary>
    /// The earlier children aren't asked while the chosen one can go on. The choice outlasts its
    /// end, so the same child is asked first again.
    /// </summary>
    protected override bool onEvaluate(TBTWorkingData wData) =>
        GetChild<BTAction>(getContext<BTActionPrioritizedSelectorContext>(wData).currentSelectedIndex)?.Evaluate(wData) == true || base.onEvaluate(wData);
}
