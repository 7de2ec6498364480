namespace Vela.Client;

/// <summary>
/// The sounds of the client. Each is a row of the table Sounds, by its number or by the name of its file: music, which comes
/// from the main camera's object, answers of the interface, voices of great moments, and what objects of the world let hear.
/// </summary>
public partial class SoundControl : Script
{
    /// <summary>Has the next piece of a scene's music follow.</summary>
    public const string BGMusicTimer = "BGMusicTimer";

    const int FramesBetweenSweeps = 30;

    /// <summary>Sources that stand in the scene for good.</summary>
    public static Dictionary<string, AudioSource> sceneAudioDic { get; } = [];

    protected override void Created()
    {
        Instance.Set(this);
        SystemSetting.imageQualityCallback.AppendCalls(UpdateSoundQuality);
        SystemSetting.musicCallback.AppendCalls(OnMusicEvent);
        SystemSetting.musicVoiceCallback.AppendCalls(OnMusicVoiceEvent);
        SystemSetting.soundCallback.AppendCalls(OnSoundEvent);
        SystemSetting.soundVoiceCallback.AppendCalls(OnSoundEvent);
        UpdateSoundQuality(null);
    }

    protected override void Destroyed()
    {
        SystemSetting.imageQualityCallback.RemoveCalls(UpdateSoundQuality);
        SystemSetting.musicCallback.RemoveCalls(OnMusicEvent);
        SystemSetting.musicVoiceCallback.RemoveCalls(OnMusicVoiceEvent);
        SystemSetting.soundCallback.RemoveCalls(OnSoundEvent);
        SystemSetting.soundVoiceCallback.RemoveCalls(OnSoundEvent);
        EndShared();
        _sounding.ForEach(static one => one.End(static _ => true));
        _sounding.Clear();
        Instance.Clean<SoundControl>();
    }

    protected override void Frame()
    {
        if (Clock.FrameCount % FramesBetweenSweeps == 0)
            ClearAudios();
    }

    // What the player set

    static void UpdateSoundQuality(Args? args) => miTotalMax = SystemSetting.soundNum;

    void OnMusicEvent(Args? args)
    {
        if (SystemSetting.Music)
            ObjectManager.mRole?.PlayBGSound(bStopBgSound: false);
        else
            StopMusicBack();
    }

    static void OnMusicVoiceEvent(Args? args) => RecoverBGVolume();
    static void OnSoundEvent(Args? args) => BackSoundChange(SystemSetting.SoundVoice);

    /// <summary>How loud the settings have a sound now.</summary>
    static float LevelOf(SoundsTpl row) => row.Type switch
    {
        SoundsTpl.OfRole => 1,
        SoundsTpl.Music => SystemSetting.Music && !HasRoleSound ? SystemSetting.MusicVoice : 0,
        _ => SystemSetting.Sound ? SystemSetting.SoundVoice : 0,
    };

    /// <summary>The settings don't let it begin. What goes on for ever begins unheard, to be there when sounds are switched on.</summary>
    static bool IsOff(SoundsTpl row) => row.Type switch
    {
        SoundsTpl.Music => !SystemSetting.Music,
        SoundsTpl.Flat or SoundsTpl.WithPlace => !SystemSetting.Sound && !row.Loop,
        SoundsTpl.OfRole => !SystemSetting.RoleSound,
        _ => false,
    };

    // Films

    /// <summary>A film plays that has the sounds of the world for itself.</summary>
    static bool isTotlePlaying => AskFilm().IsBusy;
    /// <summary>A film brings its own music.</summary>
    internal static bool bHasSound => AskFilm().HasSound;

    static (bool IsBusy, bool HasSound) AskFilm()
    {
        var (isBusy, hasSound) = (false, false);
        AskFilm(ref isBusy, ref hasSound);
        return (isBusy, hasSound);
    }

    static partial void AskFilm(ref bool isTotlePlaying, ref bool bHasSound);

    // The table

    /// <summary>Sounds without a row that the log has told of already.</summary>
    static readonly HashSet<string> Missing = [];

    /// <summary>The row with this number, or with this file.</summary>
    static SoundsTpl? Find(string id)
    {
        if (id.Length == 0)
            return null;
        if (int.TryParse(id, out var number))
            return Find(number);
        return TemplateManager.GetTemplateData<SoundsData>()?.GetTplByName(id) ?? Missed(id);
    }

    static SoundsTpl? Find(int id) => id == 0 ? null : TemplateManager.GetTemplateData<SoundsData>()?.GetTemplate(id, allowNull: true) ?? Missed(id.ToString());

    static SoundsTpl? Missed(string id)
    {
        if (TemplateManager.GetTemplateData<SoundsData>() is not null && Missing.Add(id))
            LogHelper.Warning("not found sound file : " + id);
        return null;
    }

    // Music

    /// <summary>The music changes to this one, unless it plays already.</summary>
    /// <param name="callback">Gets the clip when it begins.</param>
    /// <param name="bCGAudio">It may begin during a film.</param>
    public bool PlayMusicBg(string id, Action<AudioClip>? callback = null, bool bCGAudio = true)
    {
        if (Camera.Main is not { } camera || id.Length == 0)
            return false;
        if (Isplaying(camera.sceneObject, id))
            return true;
        StopMusicBack();
        return PlayObjectAudio(camera.sceneObject, id, bCGAudio, callback);
    }

    public bool StopMusicBack()
    {
        TimerManager.Destroy(BGMusicTimer);
        return Camera.Main is not { } camera || RemoveAudio(camera.sceneObject);
    }

    /// <summary>The music goes on at this loudness: softly, for one, while somebody speaks.</summary>
    public static void BackMusicChange(float volume)
    {
        if (Camera.Main is not { } camera || FindSounding(camera.sceneObject) is not { } sounding)
            return;
        foreach (var sound in sounding.Sounds)
            if (sound.Row is { Type: SoundsTpl.Music })
                sound.Level(SystemSetting.Music ? volume : 0);
    }

    /// <summary>Back to what the player set, once no voice of the role is heard.</summary>
    public static void RecoverBGVolume() => BackMusicChange(HasRoleSound ? 0 : SystemSetting.MusicVoice);
}
