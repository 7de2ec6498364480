namespace Vela.Client;

/// <summary>What is said in the game. New lines come in through a short queue, so that a burst of them costs no frame.</summary>
[OfRole]
public static partial class ChatModule
{
    /// <summary>Characters that a line may have; a face counts as one.</summary>
    public const int MAXINPUTLIMIT = 50, MAXSPEAKERINPUTLIMIT = 30;

    const int MAXCHATITEMS = 64;
    const int CHATINFOMAXLIMIT = 6;
    const float ChatInfoDelayTimer = .02f;
    const string TIMESPEECHKEY = "ChatManagerSpeech";
    const string TeamBarrage = $"<color={TextColors.TeamTalk}>" + "{0}</color>:{1}";

    static readonly List<ChatInfo> Incoming = [];
    static readonly Dictionary<ChatType, List<ChatInfo>> Lists = [];
    static double _nextOnMainScreen;
    static bool _hasHistory;

    /// <summary>The channel that the player speaks in.</summary>
    public static ChatType CurChatChannel { get; set; } = ChatType.None;
    /// <summary>Whom private lines go to.</summary>
    public static string CurSelectRoleName { get; set; } = "";
    /// <summary>What was written and not sent: the chat begins with it when it opens again.</summary>
    public static string CurInputContent { get; set; } = "";
    public static bool HavePrivateChat { get; set; }
    /// <summary>Roles of several servers fight each other: they talk in their scene only.</summary>
    public static bool bInCrossServer { get; private set; }
    /// <summary>From which level on a role may speak to the world.</summary>
    public static int worldLimitLevel => GameConfigManager.GetIntVal("ChatWorldLevelLimit");

    public static void SetChatWarMode(bool isWar) => bInCrossServer = isWar;

    /// <summary>A role has come into a scene. What was said before its time, the server tells once.</summary>
    public static void OnRoleReady(string uid)
    {
        bInCrossServer = false;
        if (!_hasHistory)
            _hasHistory = GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_CHAT_HISTORY, []);
        LogInVoice(uid);
    }

    // Lines come in

    /// <summary>A new line. When too many come at once, the oldest go unread; private ones never do, as nobody else keeps them.</summary>
    public static void AddSpeechInfos(ChatInfo line)
    {
        if (Incoming.Count >= CHATINFOMAXLIMIT && Incoming.FindIndex(static waiting => waiting.type != ChatType.Private) is >= 0 and var oldest)
            Incoming.RemoveAt(oldest);
        Incoming.Add(line);
        if (!TimerManager.IsHaveTimer(TIMESPEECHKEY))
            TimerManager.AddTimerRepeat(TIMESPEECHKEY, ChatInfoDelayTimer, static _ => TakeIn());
    }

    /// <summary>The game itself says something in a channel.</summary>
    /// <param name="isEcho">See <see cref="ChatInfo.isEcho"/>.</param>
    public static void SendToChannelBySystem(ChatType channel, string content, bool bPMP, bool isEcho = false) =>
        AddSpeechInfos(new() { type = channel, name = GetChannelName(ChatType.System), text = content, bPMP = bPMP, isFromGame = true, isEcho = isEcho });

    /// <summary>Somebody calls over the horn.</summary>
    public static void AddSpeakerInfos(ChatInfo line)
    {
        AddSpeechInfos(line);
        SystemText.ShowSpeakerInfo($"{line.name}:{line.text}");
        if (line.IsMainPlayer) // nobody hears who was silenced
            Hint("310");
    }

    /// <summary>A line from before the role came. What was said behind the loading screen has been told already.</summary>
    public static void AddHistoryInfos(ChatInfo line)
    {
        bool IsSame(ChatInfo known) => known.type == line.type && known.name == line.name && known.text == line.text && Math.Abs(known.time - line.time) <= 1;
        if (Incoming.Exists(IsSame) || GetShowList(line.type).Exists(IsSame))
            return;
        if (line.type != ChatType.Private)
            AddInfoToChatPanel(line);
        AddChatInfo(line);
    }

    static void TakeIn()
    {
        while (Incoming is [var line, ..])
        {
            Incoming.RemoveAt(0);
            if (line.type == ChatType.Private)
            {
                AddPrivateToLocal(line, bSend: false);
                return; // it goes to a file: the others wait for the next turn
            }
            Show(line);
        }
        TimerManager.Destroy(TIMESPEECHKEY);
    }

    static void Show(ChatInfo line)
    {
        if (line.type is ChatType.Guild or ChatType.Team && !line.IsMainPlayer && !(line.type == CurChatChannel && SubUIManager.GetAllSubUIs<SubChatPanel>().Any()))
            UIManager.GetPanelScript<PlayerMainPanel>()?.SetChatRPState(line.type, true);
        AddChatInfo(line);
        AddInfoToChatPanel(line);
        AddInfoToMainPanel(line);
        if (line.type == ChatType.Team && line.VoiceID.Length == 0)
            SystemText.ShowBarrage(string.Format(TeamBarrage, line.name, line.text), bRandomSpeed: false);
    }

    /// <summary>Keeps a line, in its channel and among all.</summary>
    public static void AddChatInfo(ChatInfo line)
    {
        var all = GetShowList(ChatType.Complex);
        if (Keep(GetShowList(line.type), line) is { } dropped)
            all.Remove(dropped);
        if (!line.isEcho)
            Keep(all, line);
    }

    /// <summary>In its place by the time, which is most often the end. Answers the oldest line when it has to go.</summary>
    static ChatInfo? Keep(List<ChatInfo> list, ChatInfo line)
    {
        var at = list.Count;
        while (at > 0 && list[at - 1].time > line.time)
            at--;
        list.Insert(at, line);
        if (list.Count <= MAXCHATITEMS)
            return null;
        var oldest = list[0];
        list.RemoveAt(0);
        return oldest;
    }

    /// <summary>The lines of a channel, the oldest first. Channels without a list of their own share that of the world.</summary>
    public static List<ChatInfo> GetShowList(ChatType channel)
    {
        if (channel is not (ChatType.System or ChatType.Guild or ChatType.Team or ChatType.TeamInvite or ChatType.Scene or ChatType.Complex))
            channel = ChatType.World;
        return Lists.TryGetValue(channel, out var list) ? list : Lists[channel] = [];
    }

    public static void AddInfoToChatPanel(ChatInfo line)
    {
        foreach (var part in SubUIManager.GetAllSubUIs<SubChatPanel>())
            (part as SubChatPanel)?.ServerAdd(line);
    }

    /// <summary>The main screen has room for a line now and then; what the player says always shows.</summary>
    public static void AddInfoToMainPanel(ChatInfo line)
    {
        if (!line.bPMP || Clock.RealTime < _nextOnMainScreen && !line.IsMainPlayer)
            return;
        _nextOnMainScreen = Clock.RealTime + SystemSetting.pmpChatDealy;
        UIManager.GetPanelScript<PlayerMainPanel>()?.AddChat(line);
    }

    /// <summary>What no longer holds isn't read any more.</summary>
    public static void TakeBack(Predicate<ChatInfo> isOver)
    {
        Incoming.RemoveAll(isOver);
        foreach (var list in Lists.Values)
            list.RemoveAll(isOver);
        UIManager.GetPanelScript<PlayerMainPanel>()?.TakeChatBack(isOver);
    }

    /// <summary>The line was lost for a while: what the server tells anew goes, so that nothing stands there twice. Recordings and what the game said stay.</summary>
    public static void AskAgain()
    {
        static bool IsToldAnew(ChatInfo line) => line is { type: ChatType.World or ChatType.Guild or ChatType.Team, isFromGame: false, VoiceID: "" };
        foreach (var list in Lists.Values)
            list.RemoveAll(IsToldAnew);
        Incoming.RemoveAll(IsToldAnew);
        _hasHistory = false;
    }

    /// <summary>The world is left: the next role hears nothing of what was said.</summary>
    public static void ClearShowList()
    {
        Incoming.Clear();
        Lists.Clear();
        ClearEncounters();
        CurSelectRoleName = "";
        HavePrivateChat = _hasHistory = false;
        ClearCoolDowns();
        ClearNotices();
        TimerManager.Destroy(TIMESPEECHKEY);
    }

    // How lines look

    public static string GetChannelName(ChatType channel) => GetChannelName((int)channel);
    public static string GetChannelName(int channel) => GetString(channel, StringType.ChannelName);
    public static string GetChannelColor(ChatType channel) => GameConfigManager.GetStrVal($"ChatChannelColor{(int)channel}");

    public static string GetChannelIcon(ChatType channel) => channel switch
    {
        ChatType.World => "common_chattag_shijie_01",
        ChatType.Guild => "common_chattag_gonghui_01",
        ChatType.Team => "common_chattag_duiwu_01",
        ChatType.Scene => "common_chattag_zhanchang_01",
        _ => "common_chattag_shixitong_01",
    };

    /// <summary>A name in the colour of its VIP level.</summary>
    public static string GetColorName(string name, int vipLevel) =>
        GameConfigManager.GetStrVal($"VipColorName{vipLevel}") is { Length: > 0 } format ? format.Replace("{0}", name) : name;

    /// <summary>The same behind the sign of that level.</summary>
    public static string GenerateVipName(int vipLevel, string nameStr) =>
        vipLevel < 1 ? nameStr : Local("VipName", UtilTools.GetVipSpriteByVipLevel(vipLevel), GetColorName(nameStr, vipLevel)).Trim();

    public static string GetFormatPrivateContent(string content, bool from) =>
        Local(from ? "ChatFormatPrivateChatFrom" : "ChatFormatPrivateChatTo", content);

    public static string GetMainChatStr(string str, ChatType channel) => $"<color={GetChannelColor(channel)}>{str}</color>";
}

public sealed partial class FrameDriver
{
    partial void ClearChat()
    {
        ChatModule.WriteAll();
        ChatModule.ClearShowList();
        ChatModule.CurInputContent = ""; // it was another role's
        ChatModule.mUrlList.Clear();
    }

    partial void UpdateChat() => ChatModule.Update();
}

public partial class CRoleObject // it can talk
{
    partial void ChatIsReady()
    {
        ChatModule.OnRoleReady(mstrUid);
        ChatModule.FindApplicants(this);
    }

    partial void InitPrivateChat() => ChatModule.InitPrivateChatModule();
}
