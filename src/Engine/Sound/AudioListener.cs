namespace Vela.Engine;

/// <summary>The ear. One hears: the one that was switched on last.</summary>
public class AudioListener : Component
{
    static readonly List<AudioListener> On = [];

    public static AudioListener? Active => On.Count > 0 ? On[^1] : null;

    /// <summary>Whose left and right it has: those of the eye, so that one hears on the side where one sees. Else its own.</summary>
    public Transform? turnsWith { get; set; }

    protected override void Enabled() => On.Add(this);
    protected override void Disabled() => On.Remove(this);
}
