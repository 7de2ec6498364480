namespace Vela.Client;

/// <summary>What can go wrong with a recording. Those of which the player hears have a text with their number: "GVoiceError5".</summary>
public enum VoiceError { None, NotLoggedIn, NoMicrophone, NotRecording, Busy, TooShort, NotSent, NotFetched, NotPlayable, NoRoom }

/// <summary>Records what the player says, puts it where others can get it, and plays what others said. Its answers come on the main thread.</summary>
sealed class VoiceService : Script
{
    const float ShortestRecording = .5f, LongestPlayed = 60, FetchTimeOut = 20;
    const int LargestFile = 3 << 20;

    readonly HashSet<string> _rooms = [];
    AudioSource _loudspeaker = null!;
    string _user = "", _wanted = "";
    bool _isPlaying, _isSending;

    public event Action<VoiceError>? LoggedIn;
    /// <summary>A recording has ended: its address, and its length in seconds.</summary>
    public event Action<VoiceError, string, int>? Recorded;
    /// <summary>A recording of others is there: its address, and the file.</summary>
    public event Action<VoiceError, string, string>? Fetched;
    public event Action<VoiceError>? Played;

    bool IsLoggedIn => _user.Length > 0;

    protected override void Created()
    {
        _loudspeaker = sceneObject.Add<AudioSource>();
        _loudspeaker.spatialBlend = 0;
    }

    /// <summary>The game's own login has let the player in: there is no password that others could have, too.</summary>
    public VoiceError Login(string user)
    {
        if (user.Length == 0)
            return VoiceError.NotLoggedIn;
        _user = user;
        LoggedIn?.Invoke(VoiceError.None);
        return VoiceError.None;
    }

    public void Logout()
    {
        CancelRecording();
        _loudspeaker.Stop();
        (_user, _wanted, _isPlaying) = ("", "", false);
    }

    // Speaking

    public VoiceError StartRecording() =>
        !IsLoggedIn ? VoiceError.NotLoggedIn : _isSending ? VoiceError.Busy : Microphone.Start() ? VoiceError.None : VoiceError.NoMicrophone;

    public VoiceError StopRecording()
    {
        if (!Microphone.IsRecording)
            return VoiceError.NotRecording;
        var (wav, seconds) = Microphone.Stop();
        if (seconds < ShortestRecording)
            return VoiceError.TooShort;
        StartRoutine(Send(wav, (int)MathF.Ceiling(seconds)));
        return VoiceError.None;
    }

    public VoiceError CancelRecording()
    {
        if (!Microphone.IsRecording)
            return VoiceError.NotRecording;
        Microphone.Stop();
        return VoiceError.None;
    }

    IEnumerator Send(byte[] wav, int seconds)
    {
        var (user, file, address) = (_user, Path.Combine(Config.mstrLocalRootPath, "Spoken.wav"), "");
        _isSending = true;
        if (AssetFileUtils.WriteLocalAsset(file, wav))
            yield return UploadUtils.UploadFile(file, place => address = place);
        _isSending = false;
        FileUtils.DeleteFile(file);
        if (user == _user) // else another role plays now
            Recorded?.Invoke(address.Length > 0 ? VoiceError.None : VoiceError.NotSent, address, seconds);
    }

    // Listening

    /// <summary>Of several that are asked for, the last one comes, and what plays stops for it.</summary>
    public VoiceError Fetch(string address, string file)
    {
        if (!IsLoggedIn)
            return VoiceError.NotLoggedIn;
        if (!UploadUtils.IsUploaded(address)) // others choose it
            return VoiceError.NotFetched;
        (_wanted, _isPlaying) = (address, false);
        _loudspeaker.Stop();
        StartRoutine(Fetching(address, file));
        return VoiceError.None;
    }

    IEnumerator Fetching(string address, string file)
    {
        using var request = WebRequest.Get(address);
        (request.TimeOut, request.MostBytes) = (FetchTimeOut, LargestFile);
        yield return request.Send();
        if (_wanted != address)
            yield break;
        _wanted = "";
        Fetched?.Invoke(!request.IsError && AssetFileUtils.WriteLocalAsset(file, request.Bytes) ? VoiceError.None : VoiceError.NotFetched, address, file);
    }

    public VoiceError Play(string file)
    {
        if (Read(file) is not { } clip)
            return VoiceError.NotPlayable;
        (_loudspeaker.clip, _isPlaying) = (clip, true);
        _loudspeaker.Play();
        return VoiceError.None;
    }

    /// <summary>Players make these files: nothing but plain samples is taken.</summary>
    static AudioClip? Read(string file)
    {
        if (FileUtils.ReadBinary(file) is not { } bytes || !bytes.AsSpan().StartsWith("RIFF"u8))
            return null;
        try
        {
            var clip = new AudioClip { name = "voice" };
            clip.Decode(bytes, static (_, _) => null);
            return clip.length is > 0 and <= LongestPlayed ? clip : null;
        }
        catch (Exception e) when (e is FormatException or ArgumentException)
        {
            return null;
        }
    }

    protected override void Frame()
    {
        if (!_isPlaying || _loudspeaker.isPlaying)
            return;
        _isPlaying = false;
        Played?.Invoke(VoiceError.None);
    }

    // Rooms, in which all would hear each other: nothing is sent there yet

    public VoiceError Introduce(string name, string server, string platform) => IsLoggedIn ? VoiceError.None : VoiceError.NotLoggedIn;
    public VoiceError FetchAtOnce(bool on) => IsLoggedIn ? VoiceError.None : VoiceError.NotLoggedIn;

    public VoiceError Join(string room) => !IsLoggedIn ? VoiceError.NotLoggedIn : _rooms.Add(room) ? VoiceError.None : VoiceError.Busy;
    public VoiceError Leave(string room) => _rooms.Remove(room) ? VoiceError.None : VoiceError.NoRoom;

    public VoiceError LeaveAll()
    {
        _rooms.Clear();
        return VoiceError.None;
    }

    /// <summary>The game goes out of sight: nobody is recorded there.</summary>
    public void Pause(bool paused)
    {
        if (paused)
            CancelRecording();
    }
}
