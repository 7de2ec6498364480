namespace Vela.Engine;

/// <summary>Something that finishes later. Routines can wait for it.</summary>
public class Operation
{
    public bool Done { get; private set; }
    public float Progress { get; set; }
    public object? Result { get; private set; }

    /// <summary>Raised once on the main thread.</summary>
    public event Action<Operation>? Completed;

    public void Finish(object? result)
    {
        if (Done)
            return;
        Result = result;
        Progress = 1;
        Done = true;
        Completed?.Invoke(this);
    }
}

/// <summary>What a routine yields to wait for more than the next frame (which is null).</summary>
public sealed class Wait
{
    internal enum Kind { Seconds, RealSeconds, FrameEnd, FixedStep }

    internal readonly Kind For;
    internal readonly float Length;

    Wait(Kind kind, float length = 0) => (For, Length) = (kind, length);

    /// <summary>Until this frame is drawn.</summary>
    public static readonly Wait FrameEnd = new(Kind.FrameEnd);
    public static readonly Wait FixedStep = new(Kind.FixedStep);
    /// <summary>Game seconds: they stand still while game time does.</summary>
    public static Wait Seconds(float seconds) => new(Kind.Seconds, seconds);
    public static Wait RealSeconds(float seconds) => new(Kind.RealSeconds, seconds);
}

/// <summary>
/// Steps that go on over frames. They may yield null (next frame), a <see cref="Wait"/>, an <see cref="Operation"/>,
/// another routine or plain steps, which then run first.
/// </summary>
public sealed class Routine
{
    static readonly IEnumerator NoSteps = Enumerable.Empty<object>().GetEnumerator();
    internal static readonly Routine Ended = new(NoSteps, null) { Done = true };

    /// <summary>None once it has ended: whoever still holds it needn't hold what they were about.</summary>
    IEnumerator _steps;
    readonly Script? _owner;
    object? _waitsFor;
    double _due;
    List<Routine>? _waiters;

    internal Routine(IEnumerator steps, Script? owner) => (_steps, _owner) = (steps, owner);

    public bool Done { get; private set; }

    /// <summary>What was yielded last: the result, for routines that hand one on. Of inner steps it is theirs.</summary>
    public object? Value { get => field is Routine inner ? inner.Value : field; private set; }

    /// <summary>Starts steps that belong to no object.</summary>
    public static Routine Run(IEnumerator steps)
    {
        var routine = new Routine(steps, null);
        Loop.Start(routine);
        return routine;
    }

    public void Stop()
    {
        if (Done)
            return;
        Done = true;
        (_waitsFor as Routine)?.Stop();
        (_steps as IDisposable)?.Dispose();
        _steps = NoSteps;
    }

    /// <summary>Goes on if what it waits for has come at this moment of the frame.</summary>
    internal void Resume(Wait.Kind? moment)
    {
        if (Done || !IsDue(moment))
            return;
        _waitsFor = null;
        bool more;
        ProfilerSampler.BeginSample(_steps);
        try
        {
            more = _steps.MoveNext();
        }
        catch (Exception e)
        {
            Log.Exception(e);
            more = false;
        }
        ProfilerSampler.EndSample();
        if (Done)
            return; // stopped by its own step
        if (!more)
        {
            (Done, _steps) = (true, NoSteps);
            foreach (var waiter in _waiters ?? [])
                waiter.Resume(null); // goes on in the same frame
            return;
        }
        Value = _waitsFor = _steps.Current;
        switch (_waitsFor)
        {
            case Wait { For: Wait.Kind.Seconds } w: _due = Clock.Time + w.Length; break;
            case Wait { For: Wait.Kind.RealSeconds } w: _due = Clock.RealTime + w.Length; break;
            case IEnumerator inner:
                var routine = new Routine(inner, _owner) { _waiters = [this] };
                _waitsFor = Value = routine;
                Loop.Start(routine);
                break;
            case Routine { Done: false } other: (other._waiters ??= []).Add(this); break;
        }
    }

    bool IsDue(Wait.Kind? moment) => _waitsFor switch
    {
        Wait { For: Wait.Kind.FrameEnd } => moment == Wait.Kind.FrameEnd,
        Wait { For: Wait.Kind.FixedStep } => moment == Wait.Kind.FixedStep,
        _ when moment is not null => false,
        Wait { For: Wait.Kind.Seconds } => Clock.Time >= _due,
        Wait { For: Wait.Kind.RealSeconds } => Clock.RealTime >= _due,
        Operation o => o.Done,
        Routine r => r.Done,
        _ => true,
    };
}
