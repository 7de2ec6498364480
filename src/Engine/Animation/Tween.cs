namespace Vela.Engine;

/// <summary>
/// A value on its way over some time. It starts by itself, belongs to its target and ends silently with it.
/// The start value is read when the way begins, after the delay. Without another word it slows down towards the end.
/// Whoever keeps one may ask it at any time: when its way has ended it does nothing more, though what it was made of goes on to others.
/// </summary>
public readonly struct Tween
{
    readonly TweenWay _way;
    readonly int _use;

    internal Tween(TweenWay way) => (_way, _use) = (way, way.Use);

    /// <summary>None once another has it.</summary>
    TweenWay? Way => _way is { } way && way.Use == _use ? way : null;

    public bool IsRunning => Way is { IsRunning: true };

    public Tween Ease(Ease ease) { Way?.SetEase(ease, null); return this; }
    public Tween Ease(Curve? curve) { Way?.SetEase(null, curve); return this; }
    /// <summary>Runs so many times, -1 without end; each second time backward if it swings.</summary>
    public Tween Loops(int times, bool swing = false) { Way?.SetLoops(times, swing); return this; }
    public Tween Delay(float seconds) { Way?.SetDelay(seconds); return this; }
    /// <summary>Goes on while game time stands still or runs slow.</summary>
    public Tween InRealTime() { Way?.SetRealTime(); return this; }
    public Tween For(object target) { Way?.SetTarget(target); return this; }
    public Tween OnStart(Action call) { if (Way is { } way) way.Started += call; return this; }
    public Tween OnUpdate(Action call) { if (Way is { } way) way.Updated += call; return this; }
    /// <summary>Called once when it arrives, not when it is killed on the way.</summary>
    public Tween OnEnd(Action call) { if (Way is { } way) way.Ended += call; return this; }

    public void Pause() => Way?.SetPaused(true);
    public void Resume() => Way?.SetPaused(false);

    /// <summary>Ends it where it is, or else at the end of its way with the calls that belong there.</summary>
    public void Kill(bool complete = false) => Way?.Kill(complete);

    /// <summary>Ends all tweens of a target, for a scene object those of its components, and tells how many there were.</summary>
    public static int KillAll(object target, bool complete = false) => TweenWay.KillAll(target, complete);

    /// <summary>From one value to another; the setter gets each one on the way.</summary>
    public static Tween Value(float from, float to, float seconds, Action<float> set) => ValueTween<Action<float>, float>.Start(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(int from, int to, float seconds, Action<int> set) => ValueTween<Action<int>, int>.Start(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(long from, long to, float seconds, Action<long> set) => ValueTween<Action<long>, long>.Start(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(Vector2 from, Vector2 to, float seconds, Action<Vector2> set) => ValueTween<Action<Vector2>, Vector2>.Start(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(Vector3 from, Vector3 to, float seconds, Action<Vector3> set) => ValueTween<Action<Vector3>, Vector3>.Start(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(Color from, Color to, float seconds, Action<Color> set) => ValueTween<Action<Color>, Color>.Start(set, from, to, seconds, static (s, v) => s(v));

    /// <summary>
    /// From where a value of the target is then to another: float, int, long, <see cref="Vector2"/>, <see cref="Vector3"/>,
    /// <see cref="Vector4"/>, <see cref="Quaternion"/> or <see cref="Color"/>. With static lambdas it allocates nothing.
    /// </summary>
    public static Tween To<TTarget, TValue>(TTarget target, Func<TTarget, TValue> get, Action<TTarget, TValue> set, TValue to, float seconds)
        where TTarget : class where TValue : struct =>
        ValueTween<TTarget, TValue>.Start(target, default, to, seconds, set, get);
}

/// <summary>What a <see cref="Tween"/> is made of. When its way has ended, another may begin in the same object.</summary>
abstract class TweenWay
{
    static readonly List<TweenWay> All = [];

    float _seconds, _time, _delay;
    Ease _ease;
    Curve? _curve;
    int _born, _loops;
    bool _swings, _realTime, _hasBegun, _paused;
    object? _target;

    static TweenWay() => Loop.On(FramePhase.Animate, StepAll);

    /// <summary>Counts the ways that have ended in this object.</summary>
    public int Use { get; private set; }
    public bool IsRunning { get; private set; }
    public Action? Started, Updated, Ended;

    protected Tween Begin(object? target, float seconds)
    {
        (_target, _seconds, _born) = (target, Math.Max(seconds, 0), Clock.FrameCount);
        (_time, _delay, _loops, _ease, _curve) = (0, 0, 1, Engine.Ease.OutQuad, null);
        (_swings, _realTime, _hasBegun, _paused, IsRunning) = (false, false, false, false, true);
        All.Add(this);
        return new(this);
    }

    /// <summary>Sets the value for a share of the way; some eases pass 0 and 1 for a moment.</summary>
    protected abstract void Apply(float share);

    /// <summary>Takes the start value, if that is still open.</summary>
    protected virtual void TakeStart() { }

    /// <summary>Nobody knows this way any more: it lets go of what it held, and may wait for the next one.</summary>
    protected virtual void Forget() { }

    public void SetEase(Ease? ease, Curve? curve) => (_ease, _curve) = (ease ?? _ease, curve);
    public void SetLoops(int times, bool swing) => (_loops, _swings) = (times, swing);
    public void SetDelay(float seconds) => _delay = seconds;
    public void SetRealTime() => _realTime = true;
    public void SetTarget(object target) => _target = target;
    public void SetPaused(bool paused) => _paused = paused;

    public void Kill(bool complete)
    {
        if (!IsRunning)
            return;
        if (complete)
            Arrive();
        else
            IsRunning = false;
    }

    public static int KillAll(object target, bool complete)
    {
        var count = 0;
        for (var i = All.Count - 1; i >= 0; i--)
            if (All[i].IsRunning && All[i].IsOf(target))
            {
                count++;
                Guard.Run((All[i], complete), static t => t.Item1.Kill(t.complete));
            }
        return count;
    }

    bool IsOf(object target) => ReferenceEquals(_target, target) || target is SceneObject && _target is Component { Owner: { } owner } && ReferenceEquals(owner, target);

    static void StepAll()
    {
        var count = All.Count; // those that start now have their first step in the next frame
        for (var i = 0; i < count; i++)
            Guard.Run(All[i], static t => t.Step());
        var kept = 0;
        for (var i = 0; i < All.Count; i++)
            if (All[i].IsRunning)
                All[kept++] = All[i];
            else
                All[i].End();
        All.RemoveRange(kept, All.Count - kept);
    }

    void End()
    {
        Use++;
        (_target, _curve, Started, Updated, Ended) = (null, null, null, null, null);
        Forget();
    }

    void Step()
    {
        if (!IsRunning || _paused)
            return;
        if (_target is EngineObject { IsDestroyed: true })
        {
            IsRunning = false;
            return;
        }
        // The time of the frame in which it was made lies before it.
        if (_born != Clock.FrameCount)
            _time += _realTime ? Clock.RealDelta : Clock.Delta;
        if (_time < _delay)
            return;
        var rounds = _seconds > 0 ? (_time - _delay) / _seconds : float.PositiveInfinity;
        if (_loops >= 0 ? rounds >= _loops : _seconds <= 0)
        {
            Arrive();
            return;
        }
        BeginOnce();
        if (!IsRunning)
            return;
        var round = MathF.Floor(rounds);
        Show(rounds - round, backward: _swings && round % 2 == 1);
    }

    void Arrive()
    {
        IsRunning = false;
        BeginOnce();
        Show(1, backward: _swings && _loops > 0 && _loops % 2 == 0);
        Ended?.Invoke();
    }

    void BeginOnce()
    {
        if (_hasBegun)
            return;
        _hasBegun = true;
        TakeStart();
        Started?.Invoke();
    }

    void Show(float t, bool backward)
    {
        if (backward)
            t = 1 - t;
        Apply(_curve?.Evaluate(t) ?? _ease.At(t));
        Updated?.Invoke();
    }
}

sealed class ValueTween<TTarget, TValue> : TweenWay where TTarget : class where TValue : struct
{
    const int MostSpare = 64;
    static readonly Stack<ValueTween<TTarget, TValue>> Spare = [];
    static readonly Func<TValue, TValue, float, TValue> Mix = (Func<TValue, TValue, float, TValue>)Mixes.For(typeof(TValue));

    TTarget? _of;
    TValue _from, _to;
    Action<TTarget, TValue>? _set;
    Func<TTarget, TValue>? _get;

    public static Tween Start(TTarget target, TValue from, TValue to, float seconds, Action<TTarget, TValue> set, Func<TTarget, TValue>? get = null)
    {
        var way = Spare.TryPop(out var spare) ? spare : new();
        (way._of, way._from, way._to, way._set, way._get) = (target, from, to, set, get);
        return way.Begin(target, seconds);
    }

    protected override void TakeStart()
    {
        if (_get is not null)
            _from = _get(_of!);
    }

    protected override void Apply(float share) => _set!(_of!, share == 1 ? _to : Mix(_from, _to, share));

    protected override void Forget()
    {
        (_of, _set, _get) = (null, null, null);
        if (Spare.Count < MostSpare)
            Spare.Push(this);
    }
}

/// <summary>How a value between two others is found, also beyond them.</summary>
static class Mixes
{
    static readonly Dictionary<Type, Delegate> All = new()
    {
        [typeof(float)] = new Func<float, float, float, float>(static (a, b, t) => a + (b - a) * t),
        [typeof(int)] = new Func<int, int, float, int>(static (a, b, t) => (int)Math.Round(a + ((double)b - a) * t)),
        [typeof(long)] = new Func<long, long, float, long>(static (a, b, t) => (long)Math.Round(a + ((double)b - a) * t)),
        [typeof(Vector2)] = new Func<Vector2, Vector2, float, Vector2>(static (a, b, t) => a + (b - a) * t),
        [typeof(Vector3)] = new Func<Vector3, Vector3, float, Vector3>(static (a, b, t) => a + (b - a) * t),
        [typeof(Vector4)] = new Func<Vector4, Vector4, float, Vector4>(static (a, b, t) => a + (b - a) * t),
        [typeof(Color)] = new Func<Color, Color, float, Color>(static (a, b, t) => (Vector4)a + ((Vector4)b - (Vector4)a) * t),
        [typeof(Quaternion)] = new Func<Quaternion, Quaternion, float, Quaternion>(Quaternion.Slerp),
    };

    public static Delegate For(Type type) => All.TryGetValue(type, out var mix) ? mix
        : throw new NotSupportedException($"{type.Name} can't be tweened.");
}
