namespace Vela.Engine;

/// <summary>Plays one clip. An object may have several.</summary>
public class AudioSource : Component
{
    [Authored] public AudioClip? clip { get; set; }
    [Authored] public bool playsAtStart { get; set; }
    [Authored] public bool loop { get; set; }
    [Authored] public float volume { get; set; } = 1;
    /// <summary>The speed: 2 is twice as fast and an octave higher.</summary>
    [Authored] public float pitch { get; set; } = 1;
    /// <summary>0 sounds the same everywhere, 1 comes from the object's place.</summary>
    [Authored] public float spatialBlend { get; set; }
    /// <summary>Up to here it is heard in full.</summary>
    [Authored] public float minDistance { get; set; } = 1;
    /// <summary>From here on it is silent.</summary>
    [Authored] public float maxDistance { get; set; } = 500;

    public bool isPlaying => false;
    /// <summary>Seconds into the clip.</summary>
    public float time { get; set; }

    /// <summary>From the start.</summary>
    public void Play() { }
    public void Stop() { }
    public void Pause() { }
    public void Resume() { }
}

/// <summary>The ear. One is active: the one that was switched on last.</summary>
public class AudioListener : Component
{
    public static AudioListener? Active => null;
}

/// <summary>The loudspeaker. A machine without one plays everything all the same, unheard.</summary>
public static class Sound
{
    /// <summary>Over everything, from 0 to 1.</summary>
    public static float Volume { get; set; } = 1;
}
