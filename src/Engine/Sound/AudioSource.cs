namespace Vela.Engine;

/// <summary>Plays one clip. An object may have several.</summary>
public class AudioSource : Component
{
    static readonly ActiveSet<AudioSource> Active = new(static s => s.Step());

    Voice? _voice;
    float _time;
    bool _isPaused;

    static AudioSource() => Loop.On(FramePhase.Layout, Active.Run);

    /// <summary>Another clip silences what plays.</summary>
    [Authored]
    public AudioClip? clip
    {
        get => field.Alive();
        set
        {
            if (field == value)
                return;
            Stop();
            field = value;
        }
    }

    [Authored] public bool playsAtStart { get; set; }
    [Authored] public bool loop { get; set; }
    [Authored] public float volume { get; set; } = 1;
    /// <summary>The speed: 2 is twice as fast and an octave higher.</summary>
    [Authored] public float pitch { get; set; } = 1;
    /// <summary>0 sounds the same everywhere, 1 comes from the object's place. Taken when it starts to play.</summary>
    [Authored] public float spatialBlend { get; set; }
    /// <summary>Up to here it is heard in full.</summary>
    [Authored] public float minDistance { get; set; } = 1;
    /// <summary>From here on it is silent.</summary>
    [Authored] public float maxDistance { get; set; } = 500;

    public bool isPlaying { get; private set; }

    /// <summary>Seconds into the clip.</summary>
    public float time
    {
        get => _time;
        set
        {
            _time = Math.Clamp(value, 0, clip?.length ?? 0);
            if (isPlaying)
                Begin();
        }
    }

    /// <summary>From the start; only while the object is active.</summary>
    public void Play()
    {
        Stop();
        if (!IsActive || clip is null)
            return;
        isPlaying = true;
        Begin();
    }

    public void Stop()
    {
        Pause();
        _isPaused = false;
        _time = 0;
    }

    public void Pause()
    {
        _isPaused |= isPlaying;
        isPlaying = false;
        _voice?.Stop();
        _voice = null;
    }

    /// <summary>Goes on after a pause.</summary>
    public void Resume()
    {
        if (!_isPaused || clip is null)
            return;
        (_isPaused, isPlaying) = (false, true);
        Begin();
    }

    void Begin()
    {
        _voice?.Stop();
        _voice = Sound.Start(clip!, _time, loop, flat: spatialBlend <= 0);
        Tune();
    }

    protected override void Enabled()
    {
        Active.Add(this);
        if (playsAtStart)
            Play();
    }

    protected override void Disabled()
    {
        Active.Remove(this);
        Stop();
    }

    void Step()
    {
        if (!isPlaying)
            return;
        if (clip is not { } playing)
        {
            Stop(); // it was unloaded
            return;
        }
        _time += Clock.RealDelta * pitch;
        if (_time >= playing.length)
        {
            if (!loop)
            {
                // The last bit is still on its way to the loudspeaker.
                _voice = null;
                Stop();
                return;
            }
            _time %= Math.Max(playing.length, 1e-3f);
        }
        Tune();
    }

    void Tune()
    {
        if (_voice is null)
            return;
        _voice.Loops = loop;
        var (left, right) = Loudness();
        _voice.Tune(left * volume, right * volume, pitch);
    }

    /// <summary>How loud each ear hears it, from 0 to 1.</summary>
    public (float Left, float Right) Loudness()
    {
        if (spatialBlend <= 0)
            return (1, 1);
        if (AudioListener.Active is not { } listener)
            return (1 - spatialBlend, 1 - spatialBlend);
        var way = (listener.turnsWith.Alive() ?? listener.transform).InverseTransformDirection(transform.position - listener.transform.position);
        var distance = way.Length();
        var near = 1 - Math.Clamp((distance - minDistance) / Math.Max(maxDistance - minDistance, 1e-3f), 0, 1);
        // What is close is around the head; farther off, the ear that is turned away hears less.
        var side = distance > 1e-3f ? way.X / distance * Math.Min(distance / Math.Max(minDistance, 1e-3f), 1) : 0;
        var loud = near * near;
        return (1 - spatialBlend + spatialBlend * loud * (1 - .7f * Math.Max(side, 0)), 1 - spatialBlend + spatialBlend * loud * (1 - .7f * Math.Max(-side, 0)));
    }
}
