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

    /// <summary>Holds a button to speak. The microphone hears this file of the content; whoever slides up at the end says nothing. A picture shows the moment before it is let go.</summary>
    [Step("speak PATH FILE SECONDS [UP] [PICTURE]")]
    void Speak(string path, string file, float seconds, float up = 0, string picture = "")
    {
        Microphone.StandIn = AssetManager.Load(file, AssetManager.TYPERES.ETE_MUSIC_OGG) as AudioClip ?? throw new StepFailed($"there is no sound {file}");
        var place = WaitFor(path);
        InputEvents.Add(new(InputKind.MouseMove, place));
        InputEvents.Add(new(InputKind.MouseDown, place, Code: 1));
        game.Run(seconds);
        for (var i = 0; i <= 4 && up != 0; i++)
        {
            InputEvents.Add(new(InputKind.MouseMove, place + new Vector2(0, 20 + up * i / 4)));
            game.Frame();
        }
        if (picture.Length > 0)
            Shot(picture);
        InputEvents.Add(new(InputKind.MouseUp, place + new Vector2(0, up), Code: 1));
        game.Run(.1f);
        Microphone.StandIn = null;
    }

    static List<AudioSource> Heard()
    {
        var sources = new List<AudioSource>();
        SceneObject.FindAll(sources);
        return sources.FindAll(static source => source.isPlaying && source.clip is not null);
    }
}
