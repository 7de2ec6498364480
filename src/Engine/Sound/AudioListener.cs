namespace Vela.Engine;

/// <summary>The ear. One hears: the one that was switched on last.</summary>
public class AudioListener : Component
{
    static readonly List<AudioListener> On = [];

    public static AudioListener? Active => On.Count > 0 ? On[^1] : null;

    protected override void Enabled() => On.Add(this);
    protected override void Disabled() => On.Remove(this);
}
