namespace Vela.Client;

/// <summary>A source with the sound that it plays: it remembers the row, and gives back the clip that it holds.</summary>
/// <param name="levelOf">How loud the settings have a sound now, from 0 to 1.</param>
sealed class PlayingSound(AudioSource source, Func<SoundsTpl, float> levelOf)
{
    const float Closest = .96f, Widest = 1.05f;
    const int MostSweepsAtRest = 30;

    // Its own, so that what is heard changes nothing of what happens.
    static readonly Random Variation = new(24);

    AudioClip? _clip;
    Ticket? _coming;
    bool _waitsForFilm;
    int _sweepsAtRest;

    /// <summary>What was asked for last.</summary>
    public SoundsTpl? Row { get; private set; }
    public AudioSource? Source => source.Alive();

    bool IsComing => _coming is { IsOpen: true };
    public bool IsPlaying => IsComing || source != null && source.isPlaying;
    /// <summary>Nobody will hear it again.</summary>
    public bool IsOver => !IsComing && (source == null || !source.isPlaying && !_waitsForFilm && source.volume != SoundControl.mfUnLoadSoundFlag);

    /// <summary>It has given its clip back, and its source is free for the next sound of the figure.</summary>
    public bool IsAtRest => Row is null && !IsComing && source != null;

    /// <summary>Asked at each sweep. What was over rests for a while, as steps and blows come again soon.</summary>
    public bool IsDone()
    {
        if (!IsOver || Row is { Type: SoundsTpl.Music or SoundsTpl.OfRole })
            return IsOver;
        if (Row is not null)
        {
            Silence();
            (Row, _sweepsAtRest) = (null, 0);
        }
        return ++_sweepsAtRest > MostSweepsAtRest;
    }

    /// <summary>It is heard wherever the film shows.</summary>
    public bool IsOfFilm { get; init; }

    /// <summary>Has the source play another sound. Until that one is loaded, the last one goes on.</summary>
    /// <param name="callback">Gets the clip when it begins.</param>
    public void Play(SoundsTpl row, Action<AudioClip>? callback = null)
    {
        Row = row;
        var ticket = Ticket.Renew(ref _coming);
        AssetManager.LoadAsync(row.Path, AssetManager.TYPERES.ETE_MUSIC_OGG, (sound: this, row, ticket, callback), static (asset, to) =>
        {
            var clip = asset as AudioClip;
            if (to.ticket.Take() && to.sound.Source != null)
                to.sound.Begin(to.row, clip, to.callback);
            else
                AssetManager.Unload(clip);
        }, AssetManager.LoadingPriority.Low);
    }

    void Begin(SoundsTpl row, AudioClip? clip, Action<AudioClip>? callback)
    {
        Silence();
        if (clip is null)
        {
            source.volume = 0;
            return;
        }
        source.clip = _clip = clip;
        (source.loop, source.volume) = (row.Loop, row.Volume * levelOf(row));
        source.spatialBlend = row.HasPlace && !IsOfFilm ? 1 : 0;
        if (row.HasPlace)
            (source.minDistance, source.maxDistance) = (row.MinDistance, row.MaxDistance);
        Vary(row);
        _waitsForFilm = row.Type == SoundsTpl.Music && SoundControl.bHasSound;
        if (!_waitsForFilm)
            source.Play();
        callback?.Invoke(clip);
    }

    /// <summary>No step and no blow sounds quite like the last one.</summary>
    void Vary(SoundsTpl row) => source.pitch = row.HasPlace && !row.Loop ? float.Lerp(Closest, Widest, Variation.NextSingle()) : 1;

    /// <summary>Plays the same once more, when it is over and still has its clip: steps and blows of one figure do so all the time.</summary>
    public bool TryAgain(bool ofFilm)
    {
        if (Row is not { Type: not SoundsTpl.Music } row || ofFilm != IsOfFilm || !IsOver || source == null || _clip == null)
            return false;
        source.volume = row.Volume * levelOf(row);
        Vary(row);
        source.Play();
        return true;
    }

    public void PlayAgain()
    {
        if (source != null)
            source.Play();
    }

    /// <summary>A loop takes on what the settings say now.</summary>
    public void Level(float volume)
    {
        if (source != null)
            source.volume = Row!.Volume * volume;
    }

    /// <summary>It ends, and the clip goes back.</summary>
    public void Silence()
    {
        _coming?.Close();
        if (source != null)
            source.clip = null;
        AssetManager.Unload(_clip.Alive());
        (_clip, _waitsForFilm) = (null, false);
    }

    /// <summary>The same, for good.</summary>
    public void End()
    {
        Silence();
        EngineObject.Destroy(source);
    }
}
