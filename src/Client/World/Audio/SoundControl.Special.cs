namespace Vela.Client;

public partial class SoundControl // sounds for great moments
{
    /// <summary>The moments; the data has sounds for each, to choose from by chance.</summary>
    public enum SoundKind : byte { None, Normal, TaskDialog, FuncActivity, RoleCreate, InstanceZone, RoleLvUp, MountLvUp, RoleDeath, Daily, GotItem, GotFashion }

    AudioSource? _special;

    /// <summary>Plays one of the sounds of a moment, unless another one still plays.</summary>
    /// <param name="args">
    /// What the sound must fit, one for each of its parameters: of <see cref="SoundKind.GotItem"/>, for one, the kind and the colour level.
    /// </param>
    public static void PlaySpecAudio(SoundKind kind, Args? args)
    {
        if (!SystemSetting.Sound || Instance.Get<SoundControl>() is not { } control || control._special.Alive() is { isPlaying: true })
            return;
        var fitting = TemplateManager.GetTemplateData<SoundsData>()?.QueryAll(row => row.Kind == kind && (!HasParameters(kind) || row.Fits(args))) ?? [];
        if (fitting.Length > 0)
            control.PlaySpecial(fitting[Chance.Range(0, fitting.Length)]);
    }

    /// <summary>A voice in a talk. It doesn't speak over another one.</summary>
    public static void PlayUIAudio_TaskDialogue(int id)
    {
        if (SystemSetting.Sound && Instance.Get<SoundControl>() is { } control && control._special.Alive() is not { isPlaying: true } &&
            TemplateManager.GetTemplateData<SoundsData>()?.GetTemplate(id) is { } row)
            control.PlaySpecial(row);
    }

    void PlaySpecial(SoundsTpl row) => Play(_special = _special.Alive() ?? sceneObject.Add<AudioSource>(), row, SystemSetting.SoundVoice);

    static bool HasParameters(SoundKind kind) => kind is SoundKind.FuncActivity or SoundKind.RoleCreate or SoundKind.InstanceZone or SoundKind.GotItem or SoundKind.GotFashion;

    public static void StopSpecAudio()
    {
        if (Instance.Get<SoundControl>()?._special.Alive() is { } special)
            special.Stop();
    }
}
