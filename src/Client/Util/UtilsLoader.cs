namespace Vela.Client;

/// <summary>Runs the named steps of a start, one each frame, and reports when all of them have ended.</summary>
public sealed class UtilsLoader
{
    /// <summary>A step: it calls <paramref name="done"/> at its end, perhaps many frames later.</summary>
    public delegate void CallBack(Action done);

    const string Timer = "UtilsLoader";

    readonly Dictionary<string, CallBack> _calls = [];
    readonly Queue<string> _next = new();
    HashSet<string> _open = []; // not ended yet
    Action? _completed;

    public void Clear()
    {
        _completed = null;
        _calls.Clear();
        _open = []; // a step that still runs ends unheard
        _next.Clear();
    }

    /// <summary>A second step of the same name is ignored.</summary>
    public void AddCall(string strKey, CallBack call)
    {
        if (!_calls.TryAdd(strKey, call))
            return;
        _open.Add(strKey);
        _next.Enqueue(strKey);
    }

    public void Call(Action? completed)
    {
        _completed = completed;
        TimerManager.AddTimerRepeat(Timer, 0, _ => StartNext());
    }

    void StartNext()
    {
        if (!_next.TryDequeue(out var key))
        {
            TimerManager.Destroy(Timer);
            return;
        }
        var open = _open;
        try
        {
            _calls[key](() => End(open, key));
        }
        catch (Exception e) // a step that fails must not keep the game from starting
        {
            LogHelper.Exception(e);
            End(open, key);
        }
    }

    void End(HashSet<string> open, string key)
    {
        if (open.Remove(key) && open.Count == 0 && open == _open)
            _completed?.Invoke();
    }

    static readonly List<(Action<Args?> Call, Args? Args)> Waiting = [];

    /// <summary>Keeps a call for <see cref="AnsycCall"/>, until the next scene.</summary>
    public static void AddAnsycCall(Action<Args?> onWaitFrame, Args? args) => Waiting.Add((onWaitFrame, args));

    public static void AnsycCall()
    {
        for (var i = 0; i < Waiting.Count; i++)
            Waiting[i].Call(Waiting[i].Args);
    }

    public static void ClearAnsycCalls() => Waiting.Clear();
}
