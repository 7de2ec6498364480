using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What is said in the game. Lines come in through a short queue, so that a burst of them costs no frame.</summary>
public static partial class ChatModule
{
    const int MAXCHATITEMS = 64;
    const int CHATINFOMAXLIMIT = 6;
    const float ChatInfoDelayTimer = .02f;
    const string TIMESPEECHKEY = "ChatManagerSpeech";
    const string TeamBarrage = "<color=#F8835A>{0}</color>:{1}";

    static readonly Queue<ChatInfo> Incoming = [];
    static readonly Dictionary<ChatType, List<ChatInfo>> Lists = [];
    static double _nextOnMainScreen;

    /// <summary>A new line. When too many come at once, the oldest go unread.</summary>
    public static void AddSpeechInfos(ChatInfo line)
    {
        if (Incoming.Count >= CHATINFOMAXLIMIT)
            Incoming.Dequeue();
        Incoming.Enqueue(line);
        if (!TimerManager.IsHaveTimer(TIMESPEECHKEY))
            TimerManager.AddTimerRepeat(TIMESPEECHKEY, ChatInfoDelayTimer, static _ => TakeIn());
    }

    /// <summary>The game itself says something in a channel.</summary>
    public static void SendToChannelBySystem(ChatType channel, string content, bool bPMP) =>
        AddSpeechInfos(new() { type = channel, name = GetChannelName(ChatType.System), text = content, time = UtilTools.GetTotleSeconds(), bPMP = bPMP });

    static void TakeIn()
    {
        while (Incoming.TryDequeue(out var line))
        {
            AddChatInfo(line);
            AddInfoToMainPanel(line);
            if (line.type == ChatType.Team)
                SystemText.ShowBarrage(string.Format(TeamBarrage, line.name, line.text), bRandomSpeed: false);
        }
        TimerManager.Destroy(TIMESPEECHKEY);
    }

    /// <summary>Keeps a line, in its channel and among all.</summary>
    public static void AddChatInfo(ChatInfo line)
    {
        Keep(GetShowList(line.type), line);
        Keep(GetShowList(ChatType.Complex), line);
    }

    static void Keep(List<ChatInfo> list, ChatInfo line)
    {
        if (list.Count >= MAXCHATITEMS)
            list.RemoveAt(0);
        list.Add(line);
    }

    /// <summary>The lines of a channel, the oldest first. Channels without a list of their own share that of the world.</summary>
    public static List<ChatInfo> GetShowList(ChatType channel)
    {
        if (channel is not (ChatType.System or ChatType.Guild or ChatType.Team or ChatType.TeamInvite or ChatType.Scene or ChatType.Complex))
            channel = ChatType.World;
        return Lists.TryGetValue(channel, out var list) ? list : Lists[channel] = [];
    }

    /// <summary>The main screen has room for a line now and then; what the player says always shows.</summary>
    static void AddInfoToMainPanel(ChatInfo line)
    {
        if (!line.bPMP || Clock.RealTime < _nextOnMainScreen && line.name != ObjectManager.mRole?.Name)
            return;
        _nextOnMainScreen = Clock.RealTime + SystemSetting.pmpChatDealy;
        UIManager.GetPanelScript<PlayerMainPanel>()?.AddChat(line);
    }

    public static string GetChannelName(ChatType channel) => GetString((int)channel, StringType.ChannelName);
    public static string GetChannelColor(ChatType channel) => GameConfigManager.GetStrVal($"ChatChannelColor{(int)channel}");

    /// <summary>The world is left: the next role hears nothing of what was said.</summary>
    public static void ClearShowList()
    {
        Incoming.Clear();
        Lists.Clear();
        TimerManager.Destroy(TIMESPEECHKEY);
    }
}

public sealed partial class FrameDriver
{
    partial void ClearChat() => ChatModule.ClearShowList();
}
