using Vela.Client;

namespace Vela.Drive;

public sealed partial class Scenario // what is heard
{
    /// <summary>Waits until a sound plays, by the name of its file; alone it lists what plays, with how much of it reaches the role.</summary>
    [Step("hear [NAME] [SECONDS]")]
    void Hear(string name = "", float seconds = 10)
    {
        if (name.Length > 0)
            Until(() => Heard().Exists(source => source.clip!.name.Contains(name, StringComparison.OrdinalIgnoreCase)), seconds, () => $"nothing plays \"{name}\"");
        else
            foreach (var source in Heard())
                output.WriteLine($"         {source.clip!.name}, {source.volume * Math.Max(source.Loudness().Left, source.Loudness().Right):0.00}, from {source.sceneObject.name}");
    }

    static List<AudioSource> Heard()
    {
        var sources = new List<AudioSource>();
        SceneObject.FindAll(sources);
        return sources.FindAll(static source => source.isPlaying && source.clip is not null);
    }
}
