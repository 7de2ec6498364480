namespace Vela.Client;

/// <summary>Flies an effect in a bow towards something that may move, and ends it there.</summary>
public sealed class BezierMove : Script
{
    const float Arrived = 1, Lost = 1000;

    public int id { get; set; }
    /// <summary>Where it is, and the place towards which it leaves.</summary>
    public Vector3 start { get; set; }
    /// <inheritdoc cref="start"/>
    public Vector3 middle { get; set; }
    public Transform? end { get; set; }
    /// <summary>How much longer than a second it takes.</summary>
    public float time { get; set; } = 1;
    public float BezierTime { get; private set; }
    /// <summary>It has arrived.</summary>
    public Action? callBack { get; set; }

    protected override void Frame()
    {
        if (!ReferenceEquals(end, null) && end == null) // its goal is gone for good
        {
            End();
            return;
        }
        if (end.Alive() is not { sceneObject.activeInHierarchy: true } goal)
        {
            BezierTime = 0;
            return;
        }
        BezierTime += Clock.Delta / time;
        var left = 1 - BezierTime;
        start = left * left * start + 2 * BezierTime * left * middle + BezierTime * BezierTime * goal.position;
        transform.position = start;
        var distance = Vector3.Distance(start, goal.position);
        if (distance is >= Arrived and <= Lost)
            return;
        if (distance < Arrived)
        {
            transform.position = goal.position;
            callBack?.Invoke();
        }
        End();
    }

    void End()
    {
        enabled = false;
        Instance.Get<DEffectControl>()?.DestroyEffect(id, sceneObject);
    }

    /// <summary>The next effect that its object becomes may not fly at all.</summary>
    protected override void Disabled() => (end, callBack, BezierTime) = (null, null, 0);
}
