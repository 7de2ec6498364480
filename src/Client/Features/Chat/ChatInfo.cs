namespace Vela.Client;

/// <summary>Where a line is said. The numbers are those of the server.</summary>
public enum ChatType
{
    Private = 0, World = 1, System = 2, Guild = 3, Team = 4, TeamInvite = 5,
    /// <summary>Called over the horn, to everybody.</summary>
    Speaker = 6,
    Scene = 7, InterAct = 11,
    /// <summary>All channels together.</summary>
    Complex = 99,
    CrossServer = 100, None = 101,
}

/// <summary>A line of the chat, with what its reader sees of who said it.</summary>
public sealed class ChatInfo
{
    public ChatType type = ChatType.None;

    public string name
    {
        get;
        set
        {
            field = value;
            IsMainPlayer |= ObjectManager.mRole is { } role && role.Name == value;
        }
    } = "";

    /// <summary>With its links and faces, in one line.</summary>
    public string text { get; set => field = value.Replace("\n", ""); } = "";

    /// <summary>In seconds of the server. A line without a time is of now.</summary>
    public long time { get; set => field = value == 0 ? UtilTools.GetUtcSconds() : value; } = UtilTools.GetUtcSconds();

    /// <summary>The player said it.</summary>
    public bool IsMainPlayer { get; private set; }

    // Who said it
    public int Level, vip, Sex, Job, GuildTitle, CountryTitle, serverID;
    public string guildName = "", headIcon = "", sign = "";
    /// <summary>The role's id, with private lines.</summary>
    public string uid = "";

    /// <summary>Who hears a private line.</summary>
    public string targetName = "";
    public MessageDefine.PrivateChatType specialType;

    /// <summary>Where the recording lies; empty for written lines.</summary>
    public string VoiceID = "";
    /// <summary>Its length in seconds.</summary>
    public int VoiceDate;
    /// <summary>The words of a recording are to be read.</summary>
    public bool bTranslate;

    /// <summary>The main screen may show it.</summary>
    public bool bPMP = true;

    /// <summary>A system line, whichever channel it stands in.</summary>
    public bool IsSystem => type == ChatType.System || isFromGame;
    /// <summary>The game said it, and no player, whatever the name is.</summary>
    public bool isFromGame;

    /// <summary>It stands in another channel, too: among the lines of all channels it would be read twice.</summary>
    public bool isEcho;

    /// <summary>When it was said, on the player's clock: "18:05:30".</summary>
    public string showTime => UtilTools.ConverLocSecsToTime(time);

    public ChatInfo Clone() => (ChatInfo)MemberwiseClone();
}

/// <summary>Lines come at the pace of talk: a new one costs less than to find out who still holds a used one.</summary>
public static class ChatInfoPool
{
    public static ChatInfo Get() => new();
    public static void Recycle(ChatInfo? line) { }
}
