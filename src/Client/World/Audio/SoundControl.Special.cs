namespace Vela.Client;

public partial class SoundControl // sounds that share a source: the interface, great moments, feet
{
    /// <summary>The moments; the data has sounds for each, to choose from by chance.</summary>
    public enum SoundKind : byte { None, Normal, TaskDialog, FuncActivity, RoleCreate, InstanceZone, RoleLvUp, MountLvUp, RoleDeath, Daily, GotItem, GotFashion }

    static PlayingSound? _interface, _special;
    static readonly List<PlayingSound> _feet = [];

    /// <summary>A source of the main camera's object; a new one when that is another.</summary>
    static PlayingSound? OnCamera(ref PlayingSound? place)
    {
        if (!SystemSetting.Sound || Camera.Main is not { } camera || Instance.Get<SoundControl>() is null)
            return null;
        if (place?.Source is not null)
            return place;
        place?.End();
        return place = Shared(camera.sceneObject.Add<AudioSource>());
    }

    static PlayingSound Shared(AudioSource source) => new(source, static _ => SystemSetting.SoundVoice);

    /// <summary>A sound of the interface takes the place of the last one.</summary>
    public static void PlayUIAudio(int id)
    {
        if (Find(id.ToString()) is { } row && !IsOff(row))
            OnCamera(ref _interface)?.Play(row);
    }

    /// <summary>A voice in a talk. It doesn't speak over another one.</summary>
    public static void PlayUIAudio_TaskDialogue(int id)
    {
        if (Find(id.ToString()) is { } row && !IsOff(row) && OnCamera(ref _special) is { IsPlaying: false } free)
            free.Play(row);
    }

    /// <summary>Plays one of the sounds of a moment, unless another one still plays.</summary>
    /// <param name="args">
    /// What the sound must fit, one for each of its parameters: of <see cref="SoundKind.GotItem"/>, for one, the kind and the colour level.
    /// </param>
    public static void PlaySpecAudio(SoundKind kind, Args? args)
    {
        if (TemplateManager.GetTemplateData<SoundsData>()?.GetListByKind(kind) is not { } rows || OnCamera(ref _special) is not { IsPlaying: false } free)
            return;
        var fitting = HasParameters(kind) ? rows.FindAll(row => row.Fits(args)) : rows;
        if (fitting.Count > 0 && fitting[Chance.Range(0, fitting.Count)] is var chosen && !IsOff(chosen))
            free.Play(chosen);
    }

    static bool HasParameters(SoundKind kind) => kind is SoundKind.FuncActivity or SoundKind.RoleCreate or SoundKind.InstanceZone or SoundKind.GotItem or SoundKind.GotFashion;

    public static void StopSpecAudio() => _special?.Silence();

    /// <summary>A sound of feet, by the name of its file, on a source that the caller keeps.</summary>
    public static bool PlayObjectFootAudio(AudioSource? source, string name)
    {
        if (!SystemSetting.Sound || source == null || name.Length == 0)
            return false;
        var feet = _feet.Find(sound => sound.Source == source);
        if (feet is { IsPlaying: true } && feet.Row!.sPath == name)
            return true;
        feet?.Silence();
        if (TemplateManager.GetTemplateData<SoundsData>()?.GetTplByName(name) is not { } row || IsOff(row))
            return false;
        if (feet is null)
            _feet.Add(feet = Shared(source!));
        feet.Play(row);
        return true;
    }

    public static void StopObjectFootAudio(AudioSource? source)
    {
        if (source != null)
            _feet.Find(sound => sound.Source == source)?.Silence();
    }

    static void SweepShared()
    {
        foreach (var sound in (ReadOnlySpan<PlayingSound?>)[_interface, _special])
            if (sound is { IsOver: true })
                sound.Silence();
        for (var i = _feet.Count - 1; i >= 0; i--)
            if (_feet[i].IsOver)
            {
                _feet[i].Silence();
                _feet.RemoveAt(i);
            }
    }

    static void EndShared()
    {
        _interface?.End();
        _special?.End();
        _feet.ForEach(static sound => sound.Silence());
        _feet.Clear();
        (_interface, _special) = (null, null);
    }
}
