namespace Vela.Client;

public static partial class MathUtils
{
    public static Vector3 BLStart { get; private set; }
    public static Vector3 BLMiddle { get; private set; }
    public static Vector3 BLEnd { get; private set; }

    /// <summary>Sets the one curve that <see cref="GetBezierQuadraticPoint"/> reads, for all callers.</summary>
    public static void BezierQuadratic(Vector3 start, Vector3 middle, Vector3 end) => (BLStart, BLMiddle, BLEnd) = (start, middle, end);

    public static Vector3 GetBezierQuadraticPoint(float t) =>
        (1 - t) * (1 - t) * BLStart + 2 * t * (1 - t) * BLMiddle + t * t * BLEnd;
}

public static class Interpolate
{
    /// <summary>
    /// A smooth line through all points, with <paramref name="slices"/> more between each two. A looped line never ends.
    /// </summary>
    public static IEnumerable<Vector3> NewCatmullRom2(IReadOnlyList<Vector3> points, int slices, bool loop, float tension)
    {
        if (points.Count < 2)
            yield break;
        yield return points[0];
        var last = points.Count - 1;
        for (var start = 0; loop || start < last; start = start == last ? 0 : start + 1)
        {
            var previous = start > 0 ? start - 1 : loop ? last : start;
            var end = start < last ? start + 1 : 0;
            var next = end < last ? end + 1 : loop ? 0 : end;
            for (var step = 1; step <= slices + 1; step++)
                yield return At(step / (slices + 1f), points[previous], points[start], points[end], points[next], tension);
        }
    }

    /// <summary>The same for an open line, into a list that the caller uses again and again.</summary>
    public static void NewCatmullRom2(List<Vector3> points, int slices, float tension, List<Vector3> into)
    {
        into.Clear();
        if (points.Count < 2)
            return;
        into.Add(points[0]);
        for (var i = 0; i + 1 < points.Count; i++)
            for (var step = 1; step <= slices + 1; step++)
                into.Add(At(step / (slices + 1f), points[Math.Max(i - 1, 0)], points[i], points[i + 1], points[Math.Min(i + 2, points.Count - 1)], tension));
    }

    static Vector3 At(float t, Vector3 previous, Vector3 start, Vector3 end, Vector3 next, float tension)
    {
        float t2 = t * t, t3 = t2 * t;
        return previous * (tension * (-t3 + 2 * t2 - t))
            + start * ((2 - tension) * t3 + (tension - 3) * t2 + 1)
            + end * ((tension - 2) * t3 + (3 - 2 * tension) * t2 + tension * t)
            + next * (tension * (t3 - t2));
    }
}
