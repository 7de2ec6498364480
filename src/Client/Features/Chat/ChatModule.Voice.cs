namespace Vela.Client;

public static partial class ChatModule // recordings
{
    /// <summary>Shows the line whose recording is heard.</summary>
    public static ChatItem? CurVoicePlayingItem
    {
        get => field.Alive();
        set
        {
            field.Alive()?.SetVoicePlayState(false);
            field = value;
            CurVoiceLine = value.Alive()?.Line;
        }
    }

    /// <summary>The line whose recording is heard, wherever the list shows it.</summary>
    public static ChatInfo? CurVoiceLine { get; private set; }

    /// <summary>Where the button of the main screen speaks, and whether it may.</summary>
    public static ChatType CurPmpVoiceChannel { get; set; } = ChatType.None;
    /// <inheritdoc cref="CurPmpVoiceChannel"/>
    public static bool BPmpVoiceOpen { get; set; }
    /// <summary>The player wants to hear recordings without a tap.</summary>
    public static bool BAutoPlayVoice { get; set; }

    /// <summary>Has a recording fetched and played.</summary>
    public static void PlayVoice(string address)
    {
        if (GVoiceModule.GVoiceModuleInited)
            GVoiceModule.DownloadFileByUrl(address);
    }

    static void LogInVoice(string uid)
    {
        if (!GVoiceModule.GVoiceModuleInited)
            GVoiceModule.Login(uid);
    }
}
