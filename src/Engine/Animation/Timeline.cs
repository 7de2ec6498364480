namespace Vela.Engine;

/// <summary>Something that happens at a moment of a timeline. It lies on the timeline's object or below it.</summary>
public abstract class TimelineEvent : Component
{
    /// <summary>Seconds from the start.</summary>
    [Authored] public float fireTime { get; set; }
    /// <summary>What it acts on.</summary>
    [Authored] public SceneObject? affectedObject { get => field.Alive(); set; }

    /// <summary>Its moment has come.</summary>
    protected internal abstract void Fire();
}

/// <summary>Plays the events below it in their time, as in a cutscene.</summary>
public class Timeline : Script
{
    readonly List<TimelineEvent> _events = [];
    int _next;
    bool _isUnderWay;

    [Authored] public float length { get; set; } = 1;

    /// <summary>Once for each time it was played: at its end, or when it is stopped before.</summary>
    public event Action<Timeline>? Ended;

    public bool isPlaying { get; private set; }
    /// <summary>Seconds from the start.</summary>
    public float time { get; private set; }

    /// <summary>Starts it, or goes on after a pause.</summary>
    public void Play()
    {
        if (!_isUnderWay)
        {
            _isUnderWay = true;
            (_next, time) = (0, 0);
            _events.Clear();
            sceneObject.GetAll(_events, children: true, inactive: true);
            var inOrder = _events.OrderBy(static e => e.fireTime).ToList();
            _events.Clear();
            _events.AddRange(inOrder);
        }
        isPlaying = true;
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
        // An event may pause: those after it wait until it goes on.
        while (isPlaying && _next < _events.Count && _events[_next].fireTime <= time)
            if (_events[_next++] is { IsDestroyed: false } due)
                Guard.Run(due, static e => e.Fire());
        if (isPlaying && time >= length)
            Stop();
    }
}

/// <summary>Shows or hides an object.</summary>
public class ShowEvent : TimelineEvent
{
    [Authored] public bool show { get; set; } = true;
    protected internal override void Fire() => affectedObject?.SetActive(show);
}

/// <summary>Has an object play a state of its animator, or else a clip of its player.</summary>
public class PlayEvent : TimelineEvent
{
    [Authored] public string animation { get; set; } = "";
    [Authored] public float fade { get; set; }

    protected internal override void Fire()
    {
        if (affectedObject?.Get<Animator>() is { } animator)
            animator.CrossFadeSeconds(Animator.Hash(animation), fade);
        else
            affectedObject?.Get<ClipPlayer>()?.CrossFade(animation, fade);
    }
}
