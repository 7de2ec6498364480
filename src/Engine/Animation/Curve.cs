namespace Vela.Engine;

/// <summary>A point of a curve with its slopes before and after. Written as [time, value] or [time, value, in, out].</summary>
public readonly record struct CurveKey(float Time, float Value, float InSlope = float.NaN, float OutSlope = float.NaN);

/// <summary>A value over time through its keys. Keys without slopes are passed smoothly; outside the keys it keeps the end values.</summary>
public sealed class Curve : IImmutable
{
    CurveKey[] _keys = [];

    public Curve() { }
    public Curve(params CurveKey[] keys) => Keys = keys;

    [Authored]
    public CurveKey[] Keys
    {
        get => _keys;
        private set => _keys = WithSlopes(value);
    }

    /// <summary>A straight line.</summary>
    public static Curve Line(float fromTime, float from, float toTime, float to)
    {
        var slope = (to - from) / (toTime - fromTime);
        return new(new(fromTime, from, slope, slope), new(toTime, to, slope, slope));
    }

    /// <summary>From one value to another, slow at both ends.</summary>
    public static Curve Smooth(float fromTime, float from, float toTime, float to) =>
        new(new(fromTime, from, 0, 0), new(toTime, to, 0, 0));

    /// <summary>The time of the last key.</summary>
    public float Length => _keys.Length > 0 ? _keys[^1].Time : 0;

    public float Evaluate(float time)
    {
        var keys = _keys;
        if (keys.Length == 0)
            return 0;
        if (!(time > keys[0].Time))
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        int low = 0, high = keys.Length - 1;
        while (high - low > 1)
        {
            var middle = (low + high) / 2;
            if (keys[middle].Time <= time) low = middle;
            else high = middle;
        }
        ref readonly var a = ref keys[low];
        ref readonly var b = ref keys[high];
        if (float.IsInfinity(a.OutSlope) || float.IsInfinity(b.InSlope))
            return a.Value; // a step
        var span = b.Time - a.Time;
        var t = (time - a.Time) / span;
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.OutSlope +
               (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.InSlope;
    }

    static CurveKey[] WithSlopes(CurveKey[] keys)
    {
        var sorted = keys.OrderBy(static k => k.Time).ToArray();
        var result = new CurveKey[sorted.Length];
        for (var i = 0; i < sorted.Length; i++)
        {
            var (before, after) = (sorted[Math.Max(i - 1, 0)], sorted[Math.Min(i + 1, sorted.Length - 1)]);
            var through = after.Time > before.Time ? (after.Value - before.Value) / (after.Time - before.Time) : 0;
            result[i] = sorted[i] with
            {
                InSlope = float.IsNaN(sorted[i].InSlope) ? through : sorted[i].InSlope,
                OutSlope = float.IsNaN(sorted[i].OutSlope) ? through : sorted[i].OutSlope,
            };
        }
        return result;
    }
}
