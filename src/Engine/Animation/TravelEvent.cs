namespace Vela.Engine;

/// <summary>
/// Takes an object along a way at an even pace, as somebody who walks or a camera that flies. Where several do so at once, the one that
/// began last counts.
/// </summary>
public class TravelEvent : TimelineEvent
{
    Way? _way, _looks;

    /// <summary>Through these points, in the space of the event's object. One alone is a place to stay at.</summary>
    [Authored] public Vector3[] points { get; set; } = [];
    /// <summary>What it looks at, from the beginning to the end; without any, ahead and upright.</summary>
    [Authored] public Vector3[] looks { get; set; } = [];
    /// <summary>It looks there instead, at a place in the other's space.</summary>
    [Authored] public SceneObject? watched { get => field.Alive(); set; }
    [Authored] public Vector3 watchedPlace { get; set; }
    /// <summary>A camera's angle of view at the beginning and the end; 0 leaves it.</summary>
    [Authored] public Vector2 view { get; set; }
    /// <summary>How it sets off and arrives.</summary>
    [Authored] public Ease ease { get; set; }

    protected internal override void Fire()
    {
        _way = points.Length > 0 ? new(points) : null;
        _looks = looks.Length > 0 ? new(looks) : null;
    }

    protected internal override void Step(float since)
    {
        if (affectedObject?.transform is not { } moved)
            return;
        var share = ease.At(since / duration);
        if (_way is not null)
            moved.position = transform.TransformPoint(_way.At(share));
        if (watched is { } other)
            moved.LookAt(other.transform.TransformPoint(watchedPlace));
        else if (_looks is not null)
            moved.LookAt(transform.TransformPoint(_looks.At(share)));
        else if (_way is not null && _way.Ahead(share) with { Y = 0 } is var ahead && ahead != Vector3.Zero)
            moved.forward = transform.TransformDirection(ahead);
        if (view.X > 0 && moved.sceneObject.Get<Camera>() is { } camera)
            camera.fieldOfView = view.X + (view.Y - view.X) * share;
    }
}

/// <summary>A smooth line through points, measured so that equal shares are equally long.</summary>
public sealed class Way
{
    const int StepsBetween = 16;

    readonly Vector3[] _points;
    readonly float[] _reached; // the way from the start to each step

    public Way(Vector3[] points)
    {
        _points = points;
        _reached = new float[(points.Length - 1) * StepsBetween + 1];
        for (var i = 1; i < _reached.Length; i++)
            _reached[i] = _reached[i - 1] + Vector3.Distance(Through((i - 1f) / StepsBetween), Through((float)i / StepsBetween));
    }

    public float Length => _reached[^1];

    public Vector3 At(float share)
    {
        var way = Math.Clamp(share, 0, 1) * Length;
        var i = Array.BinarySearch(_reached, way);
        if (i >= 0)
            return Through((float)i / StepsBetween);
        i = Math.Clamp(~i, 1, _reached.Length - 1);
        var step = _reached[i] - _reached[i - 1];
        return Through((i - 1 + (step > 0 ? (way - _reached[i - 1]) / step : 0)) / StepsBetween);
    }

    /// <summary>Where it leads there; nowhere for a single place.</summary>
    public Vector3 Ahead(float share)
    {
        const float near = .01f;
        return At(share + near) - At(share - near);
    }

    /// <summary>The line turns at each point towards the one after the next, and is straight at its ends.</summary>
    Vector3 Through(float at)
    {
        var last = _points.Length - 1;
        var i = Math.Clamp((int)at, 0, Math.Max(last - 1, 0));
        var t = at - i;
        var (b, c) = (_points[i], _points[Math.Min(i + 1, last)]);
        var a = i > 0 ? _points[i - 1] : b + b - c;
        var d = i + 2 <= last ? _points[i + 2] : c + c - b;
        return .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * (b - c) + d - a) * (t * t * t));
    }
}
