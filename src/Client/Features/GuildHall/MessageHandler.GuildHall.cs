/*
 * Carries the messages of the guild's hall between client and server. Each sender ends in one
 * SendCustom and returns its result. The methods marked with Reply read their values by position,
 * with a default for what is missing. Most of what they read goes to the role, whose methods and
 * callbacks pass it on to the quiz, the hunt and the panels. An answer to a choice of boss is the
 * exception: it leads to a new request.
 */
using static Vela.Client.AnswerFunctionTypes;
using static Vela.Client.CallbackDefine;
using static Vela.Client.GuildActivitysState;

namespace Vela.Client;

public static partial class MessageHandler // the guild's hall, and what goes on there
{
    public static bool OnLogicEnterGuildStation() => EnterStation(EnterStationType.GUILD_STATION_ENTRY_BORN);
    /// <summary>To the fire at once.</summary>
    public static bool OnLogicEnterGuildDineStation() => EnterStation(EnterStationType.GUILD_STATION_ENTRY_DINE);
    public static bool OnLogicLeaveGuildStation() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, [(int)CS_GUILD_STATION.CS_GUILD_STATION_LEAVE]);

    /// <summary>
    /// Entry and leave share a header and differ in the first value; only the entry has a second
    /// one, for the place where the role comes in.
    /// </summary>
    static bool EnterStation(EnterStationType where) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_STATION, [(int)CS_GUILD_STATION.CS_GUILD_STATION_ENTRY, (int)where]);

    public static bool OnLogicGuildDineChick() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_DINE, [(int)CS_GUILD_DINE.CS_GUILD_DINE_CHICK]);
    public static bool OnLogicRequestGuildAwardDancer(int type) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_DINE, [(int)CS_GUILD_DINE.CS_GUILD_AWARD_DANCING_GIRL, type]);

    /// <param name="boss">A row of <see cref="GuildBossData"/>.</param>
    public static bool OnLogicGuildBossSet(int boss) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_BOSS, [(int)C2SGuildBoss.GB_C2S_SET_BOSS, boss.ToString()]);
    /// <summary>Asks how the fight for the guild's boss stands.</summary>
    public static bool OnLogicGuildInfo() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_BOSS, [(int)C2SGuildBoss.GB_C2S_BOSS_INFO]);

    // The quiz

    /// <summary>The player leans to an answer: all others hear of it.</summary>
    public static bool OnLogicQuiz(string content) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_ANSWER, [(int)CS_GUILD_QUIZ.CS_GUILD_ANSWER_SELECT, content]);

    /// <param name="type">One of <see cref="AnswerFunctionTypes"/>.</param>
    /// <param name="answer">The key of the option.</param>
    public static bool OnLogicAnswerQusetion(int type, int id, string answer) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_ANSWER, [1, type, id, answer]);

    /// <summary>
    /// Values by place: 0 is question or end, 1 the type, 2 the question, 3 its seconds. With 1,
    /// the guild's type, 57 and 20, the role gets StartGuildQuiz(57, 20).
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_ANSWER)]
    static void OnShowAnswerPandel(int id, ValueList args, object? context)
    {
        const int question = 1, end = 2;
        // The header serves other types of question too; those must not touch the guild's question
        // that the role keeps.
        if (args.GetInt32(1, 0) != (int)ANSWER_FUCTION_TYPE_GUILD)
            return;
        if (args.GetInt32(0, 0) == question)
            ObjectManager.mRole?.StartGuildQuiz(args.GetInt32(2, 0), args.GetInt32(3, 0));
        else if (args.GetInt32(0, 0) == end)
            ObjectManager.mRole?.EndGuildQuiz();
    }

    /// <summary>Somebody leans to an answer. The text has its marks in brackets, which a player's name can't have.</summary>
    [Reply(SERVER_CUSTOMMSG_GUILD_ANSWER, SC_GUILD_QUIZ.SC_GUILD_ANSWER_SHOW_SELECT)]
    static void OnMsgGuildQuizCallback(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is null)
            return;
        var colour = LabelTool.RandowColor();
        // The brackets are turned before the name and the question go in, so brackets in those
        // stay as they are. The name loses its angle brackets below and so adds no marks of its
        // own.
        var text = Local("134").Replace('[', '<').Replace(']', '>');
        // Each part of the colour, from 0 to 1, becomes two hex digits: 1, 0.5 and 0 give 255, 127
        // and 0, which is FF7F00.
        SystemText.ShowBarrage(string.Format(text, $"{(int)(colour.R * 255):X2}{(int)(colour.G * 255):X2}{(int)(colour.B * 255):X2}",
            args.GetWideStr(2, "").Replace("<", "").Replace(">", ""), GetString(args.GetString(1, ""), StringType.Question)), false);
    }

    // The fire, the hunt and the boss

    [Reply(SERVER_CUSTOMMSG_GUILD_DINE)]
    static void OnMsgGuildDineCallBack(int id, ValueList args, object? context)
    {
        if (ObjectManager.mRole is not { } role || role.mPlayerMainPanel == null)
            return;
        // A sub-message that isn't listed gives null and leaves the state of the activity as it
        // is.
        GuildActivitysState? state = (SC_GUILD_DINE)args.GetInt32(0, 0) switch
        {
            SC_GUILD_DINE.SC_GUILD_DANCING_GIRL_NO_START => DancesNoOpen,
            SC_GUILD_DINE.SC_GUILD_DANCING_GIRL_OPENING => DancesOpen,
            SC_GUILD_DINE.SC_GUILD_DANCING_GIRL_END => DancesEnd,
            SC_GUILD_DINE.SC_GUILD_DANCING_GIRL_WILL_BEING => DancesWillBegin,
            _ => null,
        };
        // The dances have no mode of their own: they are kept as states of the barbecue. The last
        // value is 1 only while they are open.
        if (state is { } now)
            role.SetGuildActivityState([GuildActivityMode.Barbecue, now, now == DancesOpen ? 1 : 0]);
    }

    [Reply(SERVER_CUSTOMMSG_GUILD_KILL_CHICK)]
    static void OnMsgGuildRaid(int id, ValueList args, object? context)
    {
        // The default is -1 so that a message without values doesn't pass for a sub-message
        // numbered 0.
        var what = (S2CGuildRaid)args.GetInt32(0, -1);
        if (what == S2CGuildRaid.GKC_S2C_KILL_CHICK_INFO)
            ObjectManager.mRole?.OnGuildRaidCount(args.GetInt32(1, 0));
        else if (what is S2CGuildRaid.GKC_S2C_KILL_CHICK_START or S2CGuildRaid.GKC_S2C_KILL_CHICK_OVER)
            ObjectManager.mRole?.OnGuildRaidState(what == S2CGuildRaid.GKC_S2C_KILL_CHICK_START);
    }

    /// <summary>
    /// The cards aren't changed on the strength of this message. It asks for the whole state again,
    /// and the reply below brings the new choice to the panel.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD_BOSS, S2CGuildBoss.GB_S2C_SET_BOSS_SUC)]
    static void OnGuildBossSet(int id, ValueList args, object? context) => OnLogicGuildInfo();

    /// <summary>
    /// Order and types must fit the pattern in ConsortiaBossPanel.OnGuildBossInfos, which ignores
    /// anything else without a word. That is why the bosses are made a List and the numbers are
    /// cast to their enums.
    /// </summary>
    [Reply(SERVER_CUSTOMMSG_GUILD_BOSS, S2CGuildBoss.GB_S2C_SET_BOSS_INFO)]
    static void OnMsgGuildBoss(int id, ValueList args, object? context) =>
        ObjectManager.mRole?.guildBossInfoCallback.ExecuteCalls([GuildBossInfo.ReadAll(args, 5).ToList(), (GuildBoss)args.GetInt32(1, 0), args.GetInt64(2, 0), (BossState)args.GetInt32(3, 0)]);
}
