namespace Vela.Client;

public partial class SoundControl // what objects of the world let hear
{
    /// <summary>A source with exactly this loudness stays when it has ended, to be played again.</summary>
    public const float mfUnLoadSoundFlag = .123456f;

    sealed record Sounding(SceneObject Owner)
    {
        public List<PlayingSound> Sounds { get; } = [];
        /// <summary>Else it only rests, and takes no place from others.</summary>
        public bool IsHeard => Sounds.Exists(static sound => !sound.IsOver);

        public PlayingSound? Find(SoundsTpl? row)
        {
            foreach (var sound in Sounds)
                if (row is not null && sound.Row == row)
                    return sound;
            return null;
        }

        public PlayingSound? FindResting(bool ofFilm)
        {
            foreach (var sound in Sounds)
                if (sound.IsAtRest && sound.IsOfFilm == ofFilm)
                    return sound;
            return null;
        }

        public void End(Predicate<PlayingSound> which)
        {
            for (var i = Sounds.Count - 1; i >= 0; i--)
                if (which(Sounds[i]))
                {
                    Sounds[i].End();
                    Sounds.RemoveAt(i);
                }
        }
    }

    static readonly List<Sounding> _sounding = [];

    /// <summary>So many objects are heard at once, the main camera with its music among them.</summary>
    static int miTotalMax = 8;

    static bool HasRoleSound => _sounding.Exists(static one => one.Sounds.Exists(static sound => sound.Row is { Type: SoundsTpl.OfRole }));

    /// <summary>Asked at each step of everybody near: it makes nothing.</summary>
    static Sounding? FindSounding(SceneObject? go)
    {
        foreach (var one in _sounding)
            if (go != null && one.Owner == go)
                return one;
        return null;
    }

    static bool IsMainCamera(SceneObject go) => Camera.Main is { } camera && camera.sceneObject == go;

    /// <summary>A sound that comes from an object of the world. Of too many such objects the farthest from the role is silent.</summary>
    /// <param name="id">A number, or the name of the file.</param>
    /// <param name="bCGAudio">It belongs to a film.</param>
    /// <param name="callback">Gets the clip when it begins.</param>
    public static bool PlayObjectAudio(SceneObject? go, string id, bool bCGAudio, Action<AudioClip>? callback = null) => Play(go, Find(id), bCGAudio, callback);
    public static bool PlayObjectAudio(SceneObject? go, int id, bool bCGAudio) => Play(go, Find(id), bCGAudio);

    static bool Play(SceneObject? go, SoundsTpl? sound, bool bCGAudio, Action<AudioClip>? callback = null)
    {
        if (go == null || Instance.Get<SoundControl>() is null || isTotlePlaying && !bCGAudio)
            return false;
        if (sound is not { } row || IsOff(row) || !bCGAudio && IsTooFar(go!, row) || Admit(go!) is not { } sounding)
            return false;
        foreach (var known in sounding.Sounds)
            if (known.Row == row && (row.Loop || known.TryAgain(bCGAudio)))
                return true;
        if (sounding.FindResting(bCGAudio) is not { } playing)
            sounding.Sounds.Add(playing = new(go!.Add<AudioSource>(), LevelOf) { IsOfFilm = bCGAudio });
        playing.Play(row, callback);
        if (row.Type == SoundsTpl.OfRole)
            RecoverBGVolume();
        return true;
    }

    /// <summary>It is over before anybody comes near enough, so it takes no place from what is heard: a far howl from nearer paws.</summary>
    static bool IsTooFar(SceneObject go, SoundsTpl row) =>
        row is { Loop: false, HasPlace: true } && AudioListener.Active is { } ears && Vector3.Distance(go.transform.position, ears.transform.position) > row.MaxDistance;

    /// <summary>The object's place among those that are heard, if there is one for it.</summary>
    static Sounding? Admit(SceneObject go)
    {
        var known = FindSounding(go);
        if (known is { IsHeard: true })
            return known;
        DropDestroyed();
        if (_sounding.Count(static one => one.IsHeard) >= miTotalMax && ObjectManager.mRole is { } role && Farthest(role.Position) is { } farthest)
        {
            // Music is never too far away.
            if (!IsMainCamera(go) && MathUtils.DistanceSqr2D(go.transform.position, role.Position) > MathUtils.DistanceSqr2D(farthest.transform.position, role.Position))
                return null;
            RemoveAudio(farthest);
        }
        if (known is not null)
            return known;
        var sounding = new Sounding(go);
        _sounding.Add(sounding);
        return sounding;
    }

    static SceneObject? Farthest(Vector3 from)
    {
        SceneObject? farthest = null;
        var distance = -1f;
        foreach (var one in _sounding)
            if (one.IsHeard && !IsMainCamera(one.Owner) && MathUtils.DistanceSqr2D(one.Owner.transform.position, from) is var d && d > distance)
                (farthest, distance) = (one.Owner, d);
        return farthest;
    }

    /// <summary>Whether the object has this sound.</summary>
    public static bool Isplaying(SceneObject? go, string id) => id.Length > 0 && FindSounding(go)?.Find(Find(id)) is not null;

    /// <summary>Plays a sound once more that the object still has.</summary>
    public static void PlayExistAudioSource(SceneObject? go, string id) => FindSounding(go)?.Find(Find(id))?.PlayAgain();

    public static bool StopObjectAudio(SceneObject? go, string id) => id.Length > 0 && Find(id) is var row && Stop(go, sound => sound.Row == row);
    public static bool StopLoopSound(SceneObject? go) => Stop(go, static sound => sound.Row is { Loop: true });
    /// <summary>The object is silent.</summary>
    public static bool RemoveAudio(SceneObject? go) => Stop(go, static _ => true);

    static bool Stop(SceneObject? go, Predicate<PlayingSound> which)
    {
        if (FindSounding(go) is not { } sounding)
            return false;
        var hadRoleSound = HasRoleSound;
        sounding.End(which);
        if (sounding.Sounds.Count == 0)
            _sounding.Remove(sounding);
        if (hadRoleSound)
            RecoverBGVolume();
        return true;
    }

    /// <summary>The loudness of all that goes on in the world.</summary>
    public static void BackSoundChange(float volume)
    {
        foreach (var sounding in _sounding)
            if (!IsMainCamera(sounding.Owner))
                foreach (var sound in sounding.Sounds)
                    if (sound.Row is { Loop: true, Type: not (SoundsTpl.Music or SoundsTpl.OfRole) })
                        sound.Level(SystemSetting.Sound ? volume : 0);
    }

    /// <summary>What has ended gives its clip back.</summary>
    public static void ClearAudios()
    {
        try
        {
            DropDestroyed();
            var hadRoleSound = HasRoleSound;
            for (var i = _sounding.Count - 1; i >= 0; i--)
            {
                // The music stays, also while its camera rests.
                if (IsMainCamera(_sounding[i].Owner))
                    _sounding[i].End(static sound => sound.Row is not { Loop: true } && sound.IsDone());
                else
                    _sounding[i].End(static sound => sound.IsDone());
                if (_sounding[i].Sounds.Count == 0)
                    _sounding.RemoveAt(i);
            }
            if (hadRoleSound)
                RecoverBGVolume();
            SweepShared();
        }
        catch (Exception e) // the next sweep begins afresh
        {
            LogHelper.Error(e.ToString());
        }
    }

    static void DropDestroyed()
    {
        for (var i = _sounding.Count - 1; i >= 0; i--)
            if (!_sounding[i].Owner.IsAlive())
            {
                _sounding[i].End(static _ => true);
                _sounding.RemoveAt(i);
            }
    }
}
