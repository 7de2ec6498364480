/*
 * Moves, scales, turns and shakes transforms over time. The plain movements hand Tween.To a
 * getter, a setter and a goal, while shakes and paths are TweenWays whose Apply sets the transform
 * for a share of the run from 0 to 1. A ShakeTween is taken from a stack and goes back to it in
 * Forget; a PathTween is made for each call and measures its path beforehand.
 */
namespace Vela.Engine;

/// <summary>Movements of objects. All belong to the object's transform.</summary>
public static class TransformTweens
{
    public static Tween MoveTo(this Transform t, Vector3 world, float seconds) => Tween.To(t, static t => t.position, static (t, v) => t.position = v, world, seconds);
    public static Tween LocalMoveTo(this Transform t, Vector3 local, float seconds) => Tween.To(t, static t => t.localPosition, static (t, v) => t.localPosition = v, local, seconds);
    public static Tween ScaleTo(this Transform t, Vector3 scale, float seconds) => Tween.To(t, static t => t.localScale, static (t, v) => t.localScale = v, scale, seconds);
    public static Tween ScaleTo(this Transform t, float scale, float seconds) => t.ScaleTo(new Vector3(scale), seconds);
    public static Tween LocalRotateTo(this Transform t, Quaternion local, float seconds) => Tween.To(t, static t => t.localRotation, static (t, v) => t.localRotation = v, local, seconds);
    /// <summary>Turns the local angles as they are given: by more than 360 degrees in full turns.</summary>
    public static Tween TurnTo(this Transform t, Vector3 degrees, float seconds) => Tween.To(t, static t => t.localEulerAngles, static (t, v) => t.localEulerAngles = v, degrees, seconds);

    /// <summary>Trembles about the local position it has now and comes back to it.</summary>
    public static Tween Shake(this Transform t, float seconds, Vector3 strength, int swings = 10, bool fades = true) =>
        ShakeTween.Start(t, seconds, strength, swings, fades, turns: false);

    /// <summary>The same with the local angles, in degrees.</summary>
    public static Tween ShakeRotation(this Transform t, float seconds, Vector3 degrees, int swings = 10, bool fades = true) =>
        ShakeTween.Start(t, seconds, degrees, swings, fades, turns: true);

    /// <summary>
    /// Along Bezier curves at even speed: the start, then two control points and an end for each curve.
    /// It may look where it goes.
    /// </summary>
    public static Tween MoveAlong(this Transform t, Vector3[] path, float seconds, bool looksAhead = false) => new PathTween(t, path, looksAhead).Start(seconds);
}

sealed class ShakeTween : TweenWay
{
    static readonly Stack<ShakeTween> Spare = [];

    Transform target = null!;
    Vector3 strength, _rest;
    int swings;
    bool fades, turns;

    public static Tween Start(Transform target, float seconds, Vector3 strength, int swings, bool fades, bool turns)
    {
        // A spare one still holds the settings of its last run, so all of them are set anew, and
        // before Begin, since TakeStart and Apply read them.
        var way = Spare.TryPop(out var spare) ? spare : new();
        (way.target, way.strength, way.swings, way.fades, way.turns) = (target, strength, swings, fades, turns);
        return way.Begin(target, seconds);
    }

    protected override void TakeStart() => _rest = turns ? target.localEulerAngles : target.localPosition;

    /// <summary>
    /// Lets go of the transform before waiting in the stack. From the push on, the next shake may
    /// take this instance, so nothing may use it for the old run.
    /// </summary>
    protected override void Forget()
    {
        target = null!;
        Spare.Push(this);
    }

    protected override void Apply(float share)
    {
        // Three waves that don't meet: no two swings are the same, and each run is.
        var phase = share * swings * MathF.PI;
        var wave = new Vector3(MathF.Sin(phase), MathF.Sin(phase * 1.13f + 1), MathF.Sin(phase * .87f + 2));
        // The waves seldom end at zero, so the last step sets the rest itself. With 10 swings and
        // fading, share .05 gives phase π/2 and wave.X 1, so X is off by .95 of its strength.
        var at = share >= 1 ? _rest : _rest + wave * strength * (fades ? 1 - share : 1);
        if (turns) target.localEulerAngles = at;
        else target.localPosition = at;
    }
}

sealed class PathTween : TweenWay
{
    const int StepsPerCurve = 24;
    readonly Transform _target;
    readonly Vector3[] _path;
    readonly bool _looksAhead;
    /// <summary>
    /// Four points are one curve and give 25 entries, the first 0. The lengths are measured once,
    /// so the array of points must not change afterwards.
    /// </summary>
    readonly float[] _reached; // the way from the start to each step

    public PathTween(Transform target, Vector3[] path, bool looksAhead)
    {
        if (path.Length < 4 || path.Length % 3 != 1)
            throw new ArgumentException($"A path has a start and three points for each curve, not {path.Length} points.");
        (_target, _path, _looksAhead) = (target, path, looksAhead);
        _reached = new float[path.Length / 3 * StepsPerCurve + 1];
        for (var i = 1; i < _reached.Length; i++)
            _reached[i] = _reached[i - 1] + Vector3.Distance(At((i - 1f) / StepsPerCurve), At((float)i / StepsPerCurve));
    }

    public Tween Start(float seconds) => Begin(_target, seconds);

    protected override void Apply(float share)
    {
        var way = Math.Clamp(share, 0, 1) * _reached[^1];
        var i = Array.BinarySearch(_reached, way);
        // Between two entries the search gives the complement of the next larger one's index. With
        // entries 0, 2, 6 and a way of 3 that is 2, so the place is a quarter into the second
        // step: 1.25 / 24 of a curve.
        if (i < 0)
            i = Math.Clamp(~i, 1, _reached.Length - 1);
        var before = Math.Max(i - 1, 0);
        var length = _reached[i] - _reached[before];
        // A step without length, as when points coincide or at the very start, would divide by
        // zero.
        var at = (before + (length > 0 ? (way - _reached[before]) / length : 0)) / StepsPerCurve;
        _target.position = At(at);
        // The direction comes from two places close around this one; at the ends At clamps one of
        // them. Where both are equal, the object keeps its direction.
        if (_looksAhead && At(at + .01f) - At(at - .01f) is { } ahead && ahead != Vector3.Zero)
            _target.forward = ahead;
    }

    Vector3 At(float curves)
    {
        curves = Math.Clamp(curves, 0, _path.Length / 3);
        // The end belongs to the last curve with t = 1: for 7 points, curves = 2 gives first = 1
        // and p = 3, so the result is point 6 and no index runs over.
        var first = Math.Min((int)curves, _path.Length / 3 - 1);
        var (t, p) = (curves - first, first * 3);
        var u = 1 - t;
        return _path[p] * (u * u * u) + _path[p + 1] * (3 * u * u * t) + _path[p + 2] * (3 * u * t * t) + _path[p + 3] * (t * t * t);
    }
}
