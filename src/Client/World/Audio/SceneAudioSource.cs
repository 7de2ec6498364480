namespace Vela.Client;

/// <summary>
/// Has a source that stands in a scene for good, such as a brook or a fire, follow the player's settings. It takes no place
/// of those that come and go.
/// </summary>
public sealed class SceneAudioSource : Script
{
    AudioSource? _source;
    float _volume;

    /// <summary>Its name in <see cref="SoundControl.sceneAudioDic"/>.</summary>
    public string id { get; private set; } = "";

    protected override void FirstFrame()
    {
        if (Get<AudioSource>() is not { clip: { } clip } source)
            return;
        id = $"{clip.name}_{Clock.Now.Ticks}";
        SoundControl.sceneAudioDic[id] = _source = source;
        _volume = source.volume;
        SystemSetting.soundCallback.AppendCalls(Follow);
        SystemSetting.soundVoiceCallback.AppendCalls(Follow);
        Follow(null);
    }

    protected override void Destroyed() => Destory();

    public void Destory()
    {
        SystemSetting.soundCallback.RemoveCalls(Follow);
        SystemSetting.soundVoiceCallback.RemoveCalls(Follow);
        SoundControl.sceneAudioDic.Remove(id);
    }

    void Follow(Args? args)
    {
        if (_source != null)
            _source.volume = SystemSetting.Sound ? _volume * SystemSetting.SoundVoice : 0;
    }
}
