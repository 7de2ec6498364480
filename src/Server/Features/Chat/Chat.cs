using System.Text.RegularExpressions;

namespace Vela.Server;

public partial class Player // what it says
{
    const int WorldChatCoolDown = 52; // the client counts this one too
    const int LongestLine = 600, MostLetters = 120, MostCalled = 30, LongestRecording = 31;

    /// <summary>When each channel may be used again.</summary>
    readonly Dictionary<ChatType, double> _rests = [];

    /// <summary>Tells everybody one of the data's messages.</summary>
    [Command("tell MESSAGE [WORD…]")]
    static void TellAll(Player player, int message, string[] words)
    {
        foreach (var hearer in player.World.Players)
            hearer.Notify(message, [.. words.Select(static word => new WideStr(word))]);
    }

    /// <summary>Tells everybody a notice, so many times with so many seconds between them.</summary>
    [Command("notice TIMES SECONDS WORD…")]
    static void Announce(Player player, int times, int seconds, string[] words)
    {
        const int add = 0, shown = 1, anHour = 3600;
        foreach (var hearer in player.World.Players)
            hearer.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GMCC, add, 1, 1L, new WideStr(string.Join(' ', words)), times - 1, seconds, shown, 0,
                player.World.Milliseconds / 1000 + (times > 1 ? anHour : 0));
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_CHAT)]
    void OnChat(ValueList args)
    {
        if (SilentSeconds > 0)
        {
            TellSilence();
            return;
        }
        // A recording has its address and its length before the text.
        var (channel, isVoice) = ((ChatType)args.GetInt32(0, -1), args.GetInt32(1, 0) != 0);
        var at = isVoice ? 4 : 2;
        var (text, voice) = (args.GetString(at, ""), isVoice ? new Recording(args.GetString(2, ""), args.GetInt32(3, 0)) : default);
        if (isVoice && (channel == ChatType.Speaker || voice.Seconds is <= 0 or > LongestRecording || !World.Uploads.Has(voice.Address))
            || !IsProper(text, channel == ChatType.Speaker ? MostCalled : MostLetters) || _rests.GetValueOrDefault(channel) > World.Time || !MaySpeak(channel))
            return;
        var seconds = channel == ChatType.World && World.Tables.Get<VipRuleData>().GetTemplate((byte)Math.Min(Object.Int("VipLevel"), byte.MaxValue), allowNull: true) is { } rule && Object.Int("VipLevel") > 0
            ? rule.WorldChatCD : Constant($"Chat{channel}");
        _rests[channel] = World.Time + seconds - .3; // the client's clock may run ahead
        if (channel == ChatType.World)
            CoolDown(WorldChatCoolDown, seconds * 1000);
        Say(channel, text, channel == ChatType.Private ? args.GetString(at + 1, "") : "", voice);
    }

    /// <summary>Letters count as they are seen: a link by its name, and a face as one.</summary>
    static bool IsProper(string text, int most) => text.Length <= LongestLine && Markup().Replace(text, static code => code.Value[0] == '{' ? "*" : "") is { Length: > 0 } seen && seen.Length <= most;

    [GeneratedRegex(@"<[^<>]*>|\{b_\d+\}")]
    private static partial Regex Markup();

    bool MaySpeak(ChatType channel) => channel switch
    {
        ChatType.World => Level >= Constant("ChatWorldLevelLimit"),
        ChatType.Guild => Object.Text("GuildName").Length > 0,
        ChatType.Team => Object.Int("TeamID") != 0,
        ChatType.Speaker => Level >= Constant("ChatSpeakerLevelLimit") && IsVip && Take(ConstantText("ChatSpeakerItem"), 1),
        ChatType.Private or ChatType.Scene or ChatType.TeamInvite => true,
        _ => false,
    };

    /// <summary>Another player says something in a channel.</summary>
    [Command("say CHANNEL WORD…")]
    void SayByLine(int channel, string[] words) => (World.Players.FirstOrDefault(player => player != this) ?? this).Say((ChatType)channel, string.Join(' ', words), Name);

    /// <summary>What somebody said aloud: where it lies, and its length.</summary>
    public readonly record struct Recording(string Address, int Seconds);

    /// <param name="to">The name of the player who hears a private line.</param>
    public void Say(ChatType channel, string text, string to = "", Recording voice = default)
    {
        if (SilentSeconds > 0)
            return;
        var hearers = channel switch
        {
            ChatType.Private => World.Players.Where(player => player.Name == to && player.Record(BlackListRecord).FindText(0, Uid) < 0),
            ChatType.Scene => Room!.Players,
            // Lines of the console are heard by those who have neither guild nor team, too.
            ChatType.Guild => World.Players.Where(player => player.Object.Text("GuildName") == Object.Text("GuildName")),
            ChatType.Team => World.Players.Where(player => player.Object.Int("TeamID") == Object.Int("TeamID")),
            _ => World.Players,
        };
        if (voice == default && SaidIn(channel) is { } said)
            Remember(said, text);
        Args line =
        [
            (int)channel, .. voice == default ? new object[] { 0 } : [1, voice.Address, voice.Seconds], new WideStr(text), new WideStr(Name), Level, new WideStr(Object.Text("GuildName")), Object.Int("Sex"), Object.Int("Job"),
            Object.Int("VipLevel"), Object.Text("HeadPhoto"), Object.Int("ServerID"), World.Milliseconds / 1000,
            .. channel switch { ChatType.Scene => [Object.Int("Camp")], ChatType.Private => [Object.Text("Uid")], _ => Array.Empty<object?>() },
        ];
        if (channel == ChatType.Private)
            KeepFor(to, line);
        foreach (var player in hearers.ToArray())
        {
            if (channel == ChatType.Scene && Object.Int("Camp") == 0) // who belongs to no camp is heard by both
                line[^1] = player.Object.Int("Camp");
            player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SPEECH, line);
            if (channel == ChatType.Private)
                player.MindWritten(line);
            if (player != this)
                player.Hear(this, channel, text, voice);
        }
    }

    /// <summary>Somebody has said something.</summary>
    protected virtual void Hear(Player speaker, ChatType channel, string text, Recording voice) { }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_CHAT_HISTORY)]
    void OnAskedForHistory(ValueList args)
    {
        foreach (var channel in (ReadOnlySpan<ChatType>)[ChatType.World, ChatType.Guild, ChatType.Team])
            if (SaidIn(channel) is { Count: > 0 } said)
                SendCustom(CallbackDefine.SERVER_CUSTOMMSG_HISTORY_SPEECH, [(int)channel, said.Count, .. said.SelectMany(static line => line)]);
    }

    /// <summary>The last lines of a channel as they are told to those who come later; none of those that nobody remembers.</summary>
    Queue<Args>? SaidIn(ChatType channel) => channel switch { ChatType.World => World.Said, ChatType.Guild => Guild?.Said, ChatType.Team => Team?.Said, _ => null };

    void Remember(Queue<Args> said, string text)
    {
        const int most = 20;
        if (said.Count == most)
            said.Dequeue();
        said.Enqueue([new WideStr(Name), new WideStr(text), new WideStr(Object.Text("GuildName")), Object.Int("Sex"), Object.Int("Job"), Object.Int("VipLevel"), World.Milliseconds / 1000, Level, Object.Text("HeadPhoto")]);
    }
}

public sealed partial class World
{
    public Queue<Args> Said { get; } = [];
}

public sealed partial class Guild
{
    internal Queue<Args> Said { get; } = [];
}
