namespace Vela.Client;

public delegate void UserDelegateFun(UserDelegateTriggle triggle, Args? args);
public delegate void UserDelegateLinkerFun(UserDelegateTriggleLinker triggleLinker, Args args);

/// <summary>
/// Waits for one event and then calls a function once. A <see cref="UserDelegateTriggleLinker"/> joins several:
/// the function of each then hands its result to the linker.
/// </summary>
public sealed class UserDelegateTriggle
{
    static readonly Queue<UserDelegateTriggle> Free = new();

    UserDelegateFun? _call; // none while it is free
    Args? _context;
    UserDelegateTriggleLinker? _linker;

    public static UserDelegateTriggle GetTriggle(UserDelegateFun ud, Args? args)
    {
        if (!Free.TryDequeue(out var triggle))
            triggle = new UserDelegateTriggle();
        (triggle._call, triggle._context) = (ud, args);
        return triggle;
    }

    public Args? GetContexts() => _context;
    public void SetContext(Args? args) => _context = args;
    public void SetDelegateFun(UserDelegateFun? ud) => _call = ud;
    public UserDelegateTriggleLinker? GetTriggleLinker() => _linker;
    public void SetTriggleLinker(UserDelegateTriggleLinker? linker) => _linker = linker;

    /// <summary>Calls the function. True when nobody needs the trigger any more; a linker still does.</summary>
    public bool Triggle(Args? args)
    {
        if (_call == null)
            return true;
        try
        {
            _call(this, args);
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
        return _linker == null;
    }

    /// <summary>The event came: calls the function and takes the trigger back unless a linker needs it.</summary>
    public static void Triggle(UserDelegateTriggle? triggle, Args? args)
    {
        if (triggle != null && triggle.Triggle(args))
            triggle.Collect();
    }

    public static void CollectTriggle(Args args)
    {
        foreach (var triggle in args.OfType<UserDelegateTriggle>())
            triggle.Collect();
    }

    public void Clear() => (_call, _linker) = (null, null);

    void Collect()
    {
        if (_call == null)
            return; // it is free already
        Clear();
        Free.Enqueue(this);
    }
}

/// <summary>Calls a function once the results of several triggers are in.</summary>
public sealed class UserDelegateTriggleLinker
{
    Args _triggles = [];
    Args _results = [];
    UserDelegateLinkerFun? _call;
    bool _waits; // from its set-up to its call

    public static UserDelegateTriggleLinker SetTriggleLinker(Args args)
    {
        var linker = new UserDelegateTriggleLinker { _triggles = args };
        foreach (var triggle in args.OfType<UserDelegateTriggle>())
            triggle.SetTriggleLinker(linker);
        return linker;
    }

    public void SetLinker(int iArgsCount, UserDelegateLinkerFun? func) => (_results, _call, _waits) = (new object?[iArgsCount], func, true);

    public bool CheckArgsFull() => !_results.Contains(null);

    public void SetLinkerArgs(int iIndex, object? o)
    {
        if (!_waits)
            return;
        if (iIndex >= 0 && iIndex < _results.Length)
            _results[iIndex] = o;
        if (!CheckArgsFull())
            return;
        _waits = false;
        try
        {
            _call?.Invoke(this, _results);
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
        UserDelegateTriggle.CollectTriggle(_triggles);
    }
}
