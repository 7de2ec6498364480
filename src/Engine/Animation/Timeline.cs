namespace Vela.Engine;

/// <summary>Something that happens at a moment of a timeline. It lies on the timeline's object or below it.</summary>
public abstract class TimelineEvent : Component
{
    /// <summary>Seconds from the start.</summary>
    [Authored] public float fireTime { get; set; }
    /// <summary>So many seconds it goes on; 0 for a moment.</summary>
    [Authored] public float duration { get; set; }
    /// <summary>What it acts on.</summary>
    [Authored] public SceneObject? affectedObject { get => field.Alive(); set; }

    /// <summary>Its moment has come.</summary>
    protected internal virtual void Fire() { }
    /// <summary>Each frame while it goes on, and once at its end.</summary>
    /// <param name="since">Seconds since it began.</param>
    protected internal virtual void Step(float since) { }
}

/// <summary>Plays the events below it in their time, as in a cutscene.</summary>
public class Timeline : Script
{
    readonly List<TimelineEvent> _events = [], _goingOn = [];
    int _next;
    bool _isUnderWay;

    [Authored] public float length { get; set; } = 1;

    /// <summary>Once for each time it was played: at its end, or when it is stopped before.</summary>
    public event Action<Timeline>? Ended;

    public bool isPlaying { get; private set; }
    /// <summary>Seconds from the start.</summary>
    public float time { get; private set; }

    /// <summary>Starts it, or goes on after a pause. What happens at its start does so at once.</summary>
    public void Play()
    {
        isPlaying = true;
        if (_isUnderWay)
            return;
        _isUnderWay = true;
        (_next, time) = (0, 0);
        _goingOn.Clear();
        _events.Clear();
        sceneObject.GetAll(_events, children: true, inactive: true);
        var inOrder = _events.OrderBy(static e => e.fireTime).ToList();
        _events.Clear();
        _events.AddRange(inOrder);
        FireDue();
    }

    public void Pause() => isPlaying = false;

    public void Stop()
    {
        isPlaying = false;
        if (!_isUnderWay)
            return;
        _isUnderWay = false;
        Ended?.Invoke(this);
    }

    protected internal override void Frame()
    {
        if (!isPlaying)
            return;
        time += Clock.Delta;
        for (var i = 0; i < _goingOn.Count; i++)
            GoOn(_goingOn[i]);
        _goingOn.RemoveAll(static e => e.IsDestroyed || e.duration <= 0);
        FireDue();
        if (isPlaying && time >= length)
            Stop();
    }

    /// <summary>An event may pause: those after it wait until it goes on.</summary>
    void FireDue()
    {
        while (isPlaying && _next < _events.Count && _events[_next].fireTime <= time)
            if (_events[_next++] is { IsDestroyed: false } due)
            {
                Guard.Run(due, static e => e.Fire());
                if (due.duration <= 0)
                    continue;
                _goingOn.Add(due);
                GoOn(due);
            }
    }

    void GoOn(TimelineEvent e)
    {
        if (!e.IsDestroyed)
            Guard.Run((e, since: Math.Min(time - e.fireTime, e.duration)), static at => at.e.Step(at.since));
    }
}

/// <summary>Shows or hides an object.</summary>
public class ShowEvent : TimelineEvent
{
    [Authored] public bool show { get; set; } = true;
    protected internal override void Fire() => affectedObject?.SetActive(show);
}

/// <summary>Has an object, or the figure below it, play a state of its animator, or else a clip of its player.</summary>
public class PlayEvent : TimelineEvent
{
    [Authored] public string animation { get; set; } = "";
    /// <summary>The figure has these clips from now on.</summary>
    [Authored] public AnimatorController? controller { get => field.Alive(); set; }
    [Authored] public float fade { get; set; }
    /// <summary>The share of the state's clip at which it begins when nothing fades: of several who walk, nobody marches.</summary>
    [Authored] public float begin { get; set; }

    protected internal override void Fire()
    {
        if (affectedObject?.GetInChildren<Animator>() is not { } animator)
        {
            affectedObject?.Get<ClipPlayer>()?.CrossFade(animation, fade);
            return;
        }
        if (controller is { } clips)
            animator.controller = clips;
        if (fade > 0)
            animator.CrossFadeSeconds(Animator.Hash(animation), fade);
        else
            animator.Play(animation, normalizedTime: begin);
    }
}
