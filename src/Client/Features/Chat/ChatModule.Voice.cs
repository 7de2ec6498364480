namespace Vela.Client;

public static partial class ChatModule // recordings
{
    /// <summary>The line whose recording is heard.</summary>
    public static ChatItem? CurVoicePlayingItem
    {
        get => field.Alive();
        set
        {
            field.Alive()?.SetVoicePlayState(false);
            field = value;
        }
    }

    /// <summary>Has a recording fetched and played.</summary>
    public static void PlayVoice(string address) => DownloadVoice(address);

    static partial void DownloadVoice(string address);
}
