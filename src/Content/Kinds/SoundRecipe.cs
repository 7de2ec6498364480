using System.ComponentModel;
using System.Diagnostics;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>Sounds and music from a few voices: each <c>sound</c> goes to the <c>folder</c> of the file, under its <c>name</c>.</summary>
public sealed class SoundRecipe : Recipe
{
    public override string Folder => "sounds";

    public override void Make(Batch batch)
    {
        var root = new Unfolding(batch.Look, [.. Synthesizer.Voices, "sounds", "sound"]).Read(batch.Files[0]);
        var folder = root.Take("folder") ?? throw root.Error("which folder do they go to?");
        foreach (var sound in root.Children)
        {
            var name = sound.Take("name") ?? throw sound.Error("it needs a name");
            var wav = Synthesizer.Play(sound);
            batch.Add($"{folder.TrimEnd('/')}/{name}.ogg", nameof(AudioClip), ToOgg(wav) ?? wav);
        }
    }

    /// <summary>Nothing where the encoder isn't installed; the game plays wav as well, it only takes more room.</summary>
    static byte[]? ToOgg(byte[] wav)
    {
        var start = new ProcessStartInfo("oggenc", ["--quiet", "--quality", "3", "--serial", "1", "-"])
        {
            RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true,
        };
        try
        {
            using var encoder = Process.Start(start)!;
            var ogg = new MemoryStream();
            var reading = encoder.StandardOutput.BaseStream.CopyToAsync(ogg);
            encoder.StandardInput.BaseStream.Write(wav);
            encoder.StandardInput.Close();
            reading.Wait();
            encoder.WaitForExit();
            return encoder.ExitCode == 0 ? ogg.ToArray() : null;
        }
        catch (Exception e) when (e is Win32Exception or IOException)
        {
            return null;
        }
    }
}
