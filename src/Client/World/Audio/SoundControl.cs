namespace Vela.Client;

/// <summary>The sounds of the client.</summary>
public partial class SoundControl : Script
{
    /// <summary>Has the next piece of a scene's music follow.</summary>
    public const string BGMusicTimer = "BGMusicTimer";

    AudioSource? _music, _interface;
    string _musicId = "";

    protected override void Created()
    {
        Instance.Set(this);
        SystemSetting.musicCallback.AppendCalls(OnSettingChanged);
        SystemSetting.musicVoiceCallback.AppendCalls(OnSettingChanged);
    }

    protected override void Destroyed()
    {
        SystemSetting.musicCallback.RemoveCalls(OnSettingChanged);
        SystemSetting.musicVoiceCallback.RemoveCalls(OnSettingChanged);
        Instance.Clean<SoundControl>();
    }

    static float MusicVolume => SystemSetting.Music ? SystemSetting.MusicVoice : 0;

    void OnSettingChanged(Args? args)
    {
        if (_music.Alive() is { clip: not null } music && Find(_musicId) is { } row)
            music.volume = row.Volume * MusicVolume;
    }

    /// <summary>Sounds without a row that the log has told of already.</summary>
    static readonly HashSet<int> Missing = [];

    static SoundsTpl? Find(string id)
    {
        if (!int.TryParse(id, out var number))
            return null;
        var row = TemplateManager.GetTemplateData<SoundsData>()?.GetTemplate(number, allowNull: true);
        if (row is null && number > 0 && Missing.Add(number))
            LogHelper.Warning($"[Sound] no row: {number}");
        return row;
    }

    /// <summary>The music changes to this one, unless it plays already.</summary>
    /// <param name="callback">Gets the clip when it begins.</param>
    public bool PlayMusicBg(string id, Action<AudioClip>? callback = null)
    {
        if (Find(id) is not { } row)
            return false;
        if (id == _musicId && _music != null)
            return true;
        StopMusicBack();
        _musicId = id;
        Play(_music = sceneObject.Add<AudioSource>(), row, MusicVolume, callback);
        return true;
    }

    public bool StopMusicBack()
    {
        TimerManager.Destroy(BGMusicTimer);
        _musicId = "";
        Destroy(_music);
        _music = null;
        return true;
    }

    /// <summary>A sound of the interface takes the place of the last one.</summary>
    public static void PlayUIAudio(int id)
    {
        if (SystemSetting.Sound && Instance.Get<SoundControl>() is { } control && Find(id.ToString()) is { } row)
            Play(control._interface = control._interface.Alive() ?? control.sceneObject.Add<AudioSource>(), row, SystemSetting.SoundVoice);
    }

    /// <summary>A sound that comes from an object of the world, in place of its last one.</summary>
    public static bool PlayObjectAudio(SceneObject? go, string id, bool bCGAudio)
    {
        if (go == null || !SystemSetting.Sound || Find(id) is not { } row)
            return false;
        var source = go.GetOrAdd<AudioSource>();
        source.spatialBlend = 1;
        Play(source, row, SystemSetting.SoundVoice);
        return true;
    }

    static void Play(AudioSource source, SoundsTpl row, float volume, Action<AudioClip>? callback = null) =>
        AssetManager.LoadAsync("Sounds/" + row.sPath, AssetManager.TYPERES.ETE_MUSIC_OGG, args =>
        {
            if (args is not [AudioClip clip] || source == null)
                return;
            (source.clip, source.loop, source.volume) = (clip, row.Loop, row.Volume * volume);
            source.Play();
            callback?.Invoke(clip);
        }, AssetManager.LoadingPriority.Low);
}
