namespace Vela.Client;

/// <summary>
/// Recordings for the chat: what the player says while a button is held goes there as a line, and those of others are fetched when
/// they are tapped. The game is quiet meanwhile.
/// </summary>
public sealed class GVoiceModule : Script
{
    const float Quiet = .1f;

    VoiceService? gVoice;
    /// <summary>Where the player spoke, and to whom: both may have changed when the recording is there.</summary>
    static (ChatType Channel, string Partner) _spokenIn;

    public static string GVoiceUserUID { get; private set; } = "";
    /// <summary>The player can speak and listen.</summary>
    public static bool GVoiceModuleInited { get; private set; }
    public static bool bStartTalk { get; private set; }

    static VoiceService? Service => Instance.Get<GVoiceModule>().Alive()?.gVoice.Alive();

    public static void Init()
    {
        if (Service.IsAlive())
            return;
        var module = new SceneObject(nameof(GVoiceModule));
        module.KeepAcrossScenes();
        module.Add<GVoiceModule>();
    }

    protected override void Created()
    {
        Instance.Set(this);
        gVoice = sceneObject.Add<VoiceService>();
        gVoice.LoggedIn += OnLogin;
        gVoice.Recorded += OnStopAudioSpeechStatus;
        gVoice.Fetched += OnDownloadByUrl;
        gVoice.Played += OnPlayCompletion;
    }

    protected override void Destroyed()
    {
        Logout();
        if (Instance.Get<GVoiceModule>() == this)
            Instance.Clean<GVoiceModule>();
    }

    protected override void Paused(bool paused)
    {
        if (paused && bStartTalk)
            CancelAudioMessage();
        gVoice.Alive()?.Pause(paused);
    }

    static bool Check(out VoiceService service)
    {
        service = Service!;
        if (service == null)
            LogHelper.Error("gVoice is null");
        return service != null;
    }

    public static bool Check() => Check(out _);

    /// <summary>Logs what went wrong, and tells the player if there is a text for it.</summary>
    public static bool CheckErrorCode(string prefix, VoiceError ret)
    {
        if (ret == VoiceError.None)
            return true;
        LogHelper.Info($"{prefix} {ret}");
        if (GetStringIfAny(((int)ret).ToString(), StringType.GVoiceError) is { } text)
            SystemText.ShowNoneSystemText(text, 2);
        return false;
    }

    // In and out

    public static void Login(string uid)
    {
        if (!Check(out var service))
            return;
        GVoiceUserUID = uid;
        CheckErrorCode("Login", service.Login(uid));
    }

    static void OnLogin(VoiceError error)
    {
        GVoiceModuleInited = CheckErrorCode("OnLogin", error);
        if (GVoiceModuleInited)
            SetDownloadAudioMessageSwitch(false); // what nobody wants to hear costs nothing
    }

    public static void Logout()
    {
        if (!GVoiceModuleInited)
            return;
        if (bStartTalk)
            CancelAudioMessage();
        GVoiceModuleInited = false;
        if (Service.Alive() is not { } service)
            return;
        CheckErrorCode("LeaveAllChatRooms", service.LeaveAll());
        service.Logout();
        ChatModule.CurVoicePlayingItem = null;
        SetLoud();
    }

    // Speaking

    public static void StartAudioSpeech() => Talk(nameof(StartAudioSpeech), (ChatModule.CurChatChannel, ChatModule.CurSelectRoleName));

    /// <summary>The player speaks to all of a channel, whichever is chosen.</summary>
    public static void SendAudioMessage(ChatType type) => Talk(nameof(SendAudioMessage), (type, ""));

    static void Talk(string prefix, (ChatType Channel, string Partner) to)
    {
        if (!Check(out var service) || !CheckErrorCode(prefix, service.StartRecording()))
            return;
        _spokenIn = to;
        SetQuiet();
        SystemText.ShowVoiceTip(true);
        bStartTalk = true;
    }

    /// <summary>The recording is sent.</summary>
    public static void StopAudioSpeech()
    {
        if (!bStartTalk || !Check(out var service))
            return;
        EndTalk();
        CheckErrorCode("StopAudioSpeech", service.StopRecording());
    }

    /// <summary>The recording is dropped.</summary>
    public static void CancelAudioMessage()
    {
        if (!Check(out var service))
            return;
        EndTalk();
        CheckErrorCode("CancleAudioMessage", service.CancelRecording());
    }

    static void EndTalk()
    {
        bStartTalk = false;
        SetLoud();
        SystemText.ShowVoiceTip(false);
    }

    /// <summary>Nobody writes down what was said: a text of the table stands for it, as lines without words aren't sent.</summary>
    static void OnStopAudioSpeechStatus(VoiceError error, string address, int seconds)
    {
        if (!CheckErrorCode("OnStopAudioSpeechStatus", error))
            return;
        var words = Local("VoiceWithoutWords");
        ChatModule.SendMessage(_spokenIn.Channel, _spokenIn.Partner, words, specialSend: false, new(seconds, address, words));
    }

    // Listening

    /// <summary>Has a recording fetched and then played.</summary>
    public static void DownloadFileByUrl(string strFromUrl)
    {
        if (Check(out var service) && !CheckErrorCode("DownloadFileByUrl", service.Fetch(strFromUrl, GetChatFilePath(strFromUrl))))
            ChatModule.CurVoicePlayingItem = null;
    }

    static void OnDownloadByUrl(VoiceError error, string address, string file)
    {
        if (CheckErrorCode("OnDownloadByUrl", error))
            StartPlayAudio(file);
        else
            EndPlaying();
    }

    public static void StartPlayAudio(string strSavePath)
    {
        if (!Check(out var service))
            return;
        if (CheckErrorCode("StartPlayAudio", service.Play(strSavePath)))
            SetQuiet();
        else
            EndPlaying();
    }

    static void OnPlayCompletion(VoiceError error)
    {
        CheckErrorCode("OnPlayCompletion", error);
        EndPlaying();
    }

    static void EndPlaying()
    {
        ChatModule.CurVoicePlayingItem = null;
        if (!bStartTalk) // else the game would talk into it
            SetLoud();
    }

    /// <summary>Each role has one file: the next recording takes its place. Others have made it, so no file of the game's own may have this name.</summary>
    public static string GetChatFilePath(string url) => Path.Combine(Config.mstrLocalRootPath, $"Heard{ObjectManager.mRole?.mstrUid}.wav");

    static void SetQuiet()
    {
        SoundControl.BackMusicChange(Quiet);
        SoundControl.BackSoundChange(Quiet);
    }

    static void SetLoud()
    {
        SoundControl.RecoverBGVolume();
        SoundControl.BackSoundChange(SystemSetting.SoundVoice);
    }

    // Rooms, in which all would hear each other: the game opens none

    public static string GetChatRoomID(ChatType type) => type.ToString();

    public static void JoinChatRoom(ChatType type)
    {
        if (Check(out var service))
            CheckErrorCode("JoinChatRoom", service.Join(GetChatRoomID(type)));
    }

    public static void LeaveChatRoom(ChatType type)
    {
        if (Check(out var service))
            CheckErrorCode("LeaveChatRoom", service.Leave(GetChatRoomID(type)));
    }

    public static void LeaveAllChatRooms()
    {
        if (Check(out var service))
            CheckErrorCode("LeaveAllChatRooms", service.LeaveAll());
    }

    /// <summary>How others see the player there.</summary>
    public static void SetUserInfo(string name, string server, string platform)
    {
        if (Check(out var service))
            CheckErrorCode("SetUserInfo", service.Introduce(name, server, platform));
    }

    /// <summary>Whether what is said there comes at once, or first when the player wants to hear it.</summary>
    public static void SetDownloadAudioMessageSwitch(bool b)
    {
        if (Check(out var service))
            CheckErrorCode("SetDownloadAudioMessageSwitch", service.FetchAtOnce(b));
    }
}
