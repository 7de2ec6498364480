namespace Vela.Engine;

/// <summary>Something that happens at a moment of a timeline. It lies on the timeline's object or below it.</summary>
public abstract class TimelineEvent : Component
{
    /// <summary>Seconds from the start.</summary>
    [Authored] public float fireTime { get; set; }
    /// <summary>What it acts on.</summary>
    [Authored] public SceneObject? affectedObject { get; set; }

    /// <summary>Its moment has come.</summary>
    protected internal abstract void Fire();
}

/// <summary>Plays the events below it in their time, as in a cutscene.</summary>
public class Timeline : Script
{
    [Authored] public float length { get; set; } = 1;

    /// <summary>Once for each time it was played: at its end, or when it is stopped before.</summary>
    public event Action<Timeline>? Ended;

    public bool isPlaying { get; private set; }
    /// <summary>Seconds from the start.</summary>
    public float time { get; private set; }

    /// <summary>Starts it, or goes on after a pause.</summary>
    public void Play() => isPlaying = true;
    public void Pause() => isPlaying = false;
    public void Stop() => Ended?.Invoke(this);
}
