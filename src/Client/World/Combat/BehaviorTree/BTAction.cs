namespace Vela.BehaviorTree;

/// <summary>What an update answers. From <see cref="USER_EXECUTING"/> and <see cref="USER_FINISHED"/> on, actions have their own; negative ones are errors.</summary>
public static class BTRunningStatus
{
    public const int EXECUTING = 0, FINISHED = 1;
    /// <summary>Not answered, but told to a leaf that is interrupted.</summary>
    public const int TRANSITION = 2;
    public const int USER_EXECUTING = 100, USER_FINISHED = 1000;

    public static bool IsOK(int status) => status is FINISHED or >= USER_FINISHED;
    public static bool IsError(int status) => status < 0;
    public static bool IsFinished(int status) => IsOK(status) || IsError(status);
    public static bool IsExecuting(int status) => !IsFinished(status);
}

/// <summary>
/// Something that a tree does. In each tick its owner asks <see cref="Evaluate"/>, and then calls <see cref="Update"/>, or
/// <see cref="Transition"/> when it may not go on.
/// </summary>
public abstract class BTAction(int maxChildCount) : BTTreeNode(maxChildCount)
{
    static int sUNIQUEKEY;

    readonly int _uniqueKey = genUniqueKey();
    BTPrecondition? _precondition;

    protected BTAction() : this(defaultChildCount) { }

    static int genUniqueKey() => sUNIQUEKEY = sUNIQUEKEY == int.MaxValue ? 0 : sUNIQUEKEY + 1;

    public override int GetHashCode() => _uniqueKey;

    public BTAction SetPrecondition(BTPrecondition? precondition)
    {
        _precondition = precondition;
        return this;
    }

    /// <summary>Whether it can be done now.</summary>
    public bool Evaluate(TBTWorkingData wData) => _precondition?.IsTrue(wData) != false && onEvaluate(wData);
    /// <summary>Goes on with it; answers a <see cref="BTRunningStatus"/>.</summary>
    public int Update(TBTWorkingData wData) => onUpdate(wData);
    /// <summary>Something else takes its place.</summary>
    public void Transition(TBTWorkingData wData) => onTransition(wData);

    protected virtual bool onEvaluate(TBTWorkingData wData) => true;
    protected virtual int onUpdate(TBTWorkingData wData) => BTRunningStatus.FINISHED;
    protected virtual void onTransition(TBTWorkingData wData) { }

    /// <summary>What this action remembers for an owner.</summary>
    protected T getContext<T>(TBTWorkingData wData) where T : BTActionContext, new()
    {
        if (wData.context.TryGetValue(_uniqueKey, out var known))
            return (T)known;
        var made = new T();
        wData.context[_uniqueKey] = made;
        return made;
    }
}
