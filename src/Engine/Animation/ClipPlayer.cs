namespace Vela.Engine;

/// <summary>Plays clips by name on an object and the parts below it.</summary>
public class ClipPlayer : Component
{
    [Authored] public List<AnimationClip?> clips { get; set; } = [];
    /// <summary>The clip that starts with the object.</summary>
    [Authored] public AnimationClip? clip { get; set; }
    [Authored] public bool playsAtStart { get; set; } = true;
    [Authored] public float speed { get; set; } = 1;

    public bool isPlaying => false;
    /// <summary>The clip that plays or played last.</summary>
    public AnimationClip? current => null;
    /// <summary>How often it went through: 1.25 is a quarter into the second time.</summary>
    public float normalizedTime { get; set; }

    /// <summary>False when there is no clip of this name.</summary>
    public bool Play(string name = "") => CrossFade(name, 0);
    public bool CrossFade(string name, float seconds) => false;
    public void Stop() { }
}
