/*
 * Runs a single action through enter, execute and exit. onUpdate moves the state on and may pass
 * through all three in one tick; onTransition cuts the action short. The state lies in the working
 * data under the action's key, not in the leaf, so one leaf can serve several owners.
 */
namespace Vela.BehaviorTree;

/// <summary>An action that does something itself: it enters, executes tick by tick until it is finished, and exits.</summary>
public abstract class BTActionLeaf() : BTAction(0)
{
    enum State { ACTION_READY, ACTION_RUNNING, ACTION_FINISHED }

    sealed class BTActionLeafContext : BTActionContext
    {
        public State status;
        public bool needExit;
        object? _userData;

        /// <summary>
        /// The first call fixes the type; asking for an unrelated one later fails in the cast.
        /// </summary>
        public T getUserData<T>() where T : class, new() => (T)(_userData ??= new T());
    }

    protected sealed override int onUpdate(TBTWorkingData wData)
    {
        var result = BTRunningStatus.FINISHED;
        var context = getContext<BTActionLeafContext>(wData);
        if (context.status == State.ACTION_READY)
        {
            // The state changes only after onEnter: if that throws, the leaf stays ready and no
            // exit is owed.
            onEnter(wData);
            (context.needExit, context.status) = (true, State.ACTION_RUNNING);
        }
        if (context.status == State.ACTION_RUNNING)
        {
            result = onExecute(wData);
            if (BTRunningStatus.IsFinished(result))
                context.status = State.ACTION_FINISHED;
        }
        if (context.status == State.ACTION_FINISHED)
            Exit(wData, context, result);
        return result;
    }

    protected sealed override void onTransition(TBTWorkingData wData) => Exit(wData, getContext<BTActionLeafContext>(wData), BTRunningStatus.TRANSITION);

    void Exit(TBTWorkingData wData, BTActionLeafContext context, int runningStatus)
    {
        // A leaf that was never entered gets no onExit. The user data outlives the exit, so
        // onEnter has to reset what must start afresh.
        if (context.needExit)
            onExit(wData, runningStatus);
        (context.status, context.needExit) = (State.ACTION_READY, false);
    }

    /// <summary>What the action itself keeps for an owner.</summary>
    protected T getUserContexData<T>(TBTWorkingData wData) where T : class, new() => getContext<BTActionLeafContext>(wData).getUserData<T>();

    protected virtual void onEnter(TBTWorkingData wData) { }
    protected virtual int onExecute(TBTWorkingData wData) => BTRunningStatus.FINISHED;
    /// <summary>
    /// Gets the finishing status, or TRANSITION when interrupted.
    /// </summary>
    protected virtual void onExit(TBTWorkingData wData, int runningStatus) { }
}
