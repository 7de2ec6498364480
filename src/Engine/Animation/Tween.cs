namespace Vela.Engine;

/// <summary>
/// A value on its way over some time. It starts by itself, belongs to its target and ends silently with it.
/// The start value is read when the way begins, after the delay. Without another word it slows down towards the end.
/// </summary>
public abstract class Tween
{
    static readonly List<Tween> All = [];

    readonly float _seconds;
    Ease _ease = Engine.Ease.OutQuad;
    Curve? _curve;
    Action? _started, _updated, _ended;
    readonly int _born = Clock.FrameCount;
    float _time, _delay;
    int _loops = 1;
    bool _swings, _realTime, _hasBegun, _paused;

    static Tween() => Loop.On(FramePhase.Animate, StepAll);

    protected Tween(object? target, float seconds)
    {
        Target = target;
        _seconds = Math.Max(seconds, 0);
        All.Add(this);
    }

    /// <summary>What <see cref="KillAll"/> knows it by.</summary>
    public object? Target { get; private set; }

    public bool IsRunning { get; private set; } = true;

    /// <summary>Sets the value for a share of the way; some eases pass 0 and 1 for a moment.</summary>
    protected abstract void Apply(float share);

    /// <summary>Takes the start value, if that is still open.</summary>
    protected virtual void Begin() { }

    public Tween Ease(Ease ease) { (_ease, _curve) = (ease, null); return this; }
    public Tween Ease(Curve? curve) { _curve = curve; return this; }
    /// <summary>Runs so many times, -1 without end; each second time backward if it swings.</summary>
    public Tween Loops(int times, bool swing = false) { (_loops, _swings) = (times, swing); return this; }
    public Tween Delay(float seconds) { _delay = seconds; return this; }
    /// <summary>Goes on while game time stands still or runs slow.</summary>
    public Tween InRealTime() { _realTime = true; return this; }
    public Tween For(object target) { Target = target; return this; }
    public Tween OnStart(Action call) { _started += call; return this; }
    public Tween OnUpdate(Action call) { _updated += call; return this; }
    /// <summary>Called once when it arrives, not when it is killed on the way.</summary>
    public Tween OnEnd(Action call) { _ended += call; return this; }

    public void Pause() => _paused = true;
    public void Resume() => _paused = false;

    /// <summary>Ends it where it is, or else at the end of its way with the calls that belong there.</summary>
    public void Kill(bool complete = false)
    {
        if (!IsRunning)
            return;
        if (complete)
            Arrive();
        else
            IsRunning = false;
    }

    /// <summary>Ends all tweens of a target, for a scene object those of its components, and tells how many there were.</summary>
    public static int KillAll(object target, bool complete = false)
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

    public static bool IsAnyRunning(object target) => All.Exists(t => t.IsRunning && t.IsOf(target));

    bool IsOf(object target) => ReferenceEquals(Target, target) || target is SceneObject && Target is Component { Owner: { } owner } && ReferenceEquals(owner, target);

    /// <summary>From one value to another; the setter gets each one on the way.</summary>
    public static Tween Value(float from, float to, float seconds, Action<float> set) => new ValueTween<Action<float>, float>(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(int from, int to, float seconds, Action<int> set) => new ValueTween<Action<int>, int>(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(long from, long to, float seconds, Action<long> set) => new ValueTween<Action<long>, long>(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(Vector2 from, Vector2 to, float seconds, Action<Vector2> set) => new ValueTween<Action<Vector2>, Vector2>(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(Vector3 from, Vector3 to, float seconds, Action<Vector3> set) => new ValueTween<Action<Vector3>, Vector3>(set, from, to, seconds, static (s, v) => s(v));
    public static Tween Value(Color from, Color to, float seconds, Action<Color> set) => new ValueTween<Action<Color>, Color>(set, from, to, seconds, static (s, v) => s(v));

    /// <summary>
    /// From where a value of the target is then to another: float, int, long, <see cref="Vector2"/>, <see cref="Vector3"/>,
    /// <see cref="Vector4"/>, <see cref="Quaternion"/> or <see cref="Color"/>. With static lambdas it costs one small object.
    /// </summary>
    public static Tween To<TTarget, TValue>(TTarget target, Func<TTarget, TValue> get, Action<TTarget, TValue> set, TValue to, float seconds)
        where TTarget : class where TValue : struct =>
        new ValueTween<TTarget, TValue>(target, default, to, seconds, set, get);

    static void StepAll()
    {
        var count = All.Count; // those that start now have their first step in the next frame
        for (var i = 0; i < count; i++)
            Guard.Run(All[i], static t => t.Step());
        var kept = 0;
        for (var i = 0; i < All.Count; i++)
            if (All[i].IsRunning)
                All[kept++] = All[i];
        All.RemoveRange(kept, All.Count - kept);
    }

    void Step()
    {
        if (!IsRunning || _paused)
            return;
        if (Target is EngineObject { IsDestroyed: true })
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
        _ended?.Invoke();
    }

    void BeginOnce()
    {
        if (_hasBegun)
            return;
        _hasBegun = true;
        Begin();
        _started?.Invoke();
    }

    void Show(float t, bool backward)
    {
        if (backward)
            t = 1 - t;
        Apply(_curve?.Evaluate(t) ?? _ease.At(t));
        _updated?.Invoke();
    }
}

sealed class ValueTween<TTarget, TValue>(TTarget target, TValue from, TValue to, float seconds, Action<TTarget, TValue> set, Func<TTarget, TValue>? get = null)
    : Tween(target, seconds) where TTarget : class where TValue : struct
{
    static readonly Func<TValue, TValue, float, TValue> Mix = (Func<TValue, TValue, float, TValue>)Mixes.For(typeof(TValue));

    protected override void Begin()
    {
        if (get is not null)
            from = get(target);
    }

    protected override void Apply(float share) => set(target, share == 1 ? to : Mix(from, to, share));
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
