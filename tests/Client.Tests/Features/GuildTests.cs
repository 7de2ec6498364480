/*
 * Hands guild messages to the client's game core as a server's would come, and checks what they
 * leave in the role and which callbacks they run. Enter makes a new log and role for each test and
 * adds the role. Tell addresses the core and not the role, so its effects on _role depend on that
 * step. The cases at the end need no messages: they call GuildMemberRules for the order of members
 * and the wording of their absence.
 */
using Vela.Client.Core.Protocol;
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.SCGuildMsg;

namespace Vela.Client.Tests.Features;

/// <summary>What the server tells of the guild, and what becomes of it.</summary>
public class GuildTests
{
    CRoleObject _role = null!;
    LogLines _log = null!;

    [SetUp]
    public void Enter()
    {
        _log = new();
        _role = new();
        _role.on_add_object();
    }

    /// <summary>
    /// Takes back what on_add_object did, so that the role of one test is gone before the next one
    /// adds its own.
    /// </summary>
    [TearDown]
    public void Leave()
    {
        _role.OnRemoveObjectBefore(bImmediatelyDelete: false);
        _log.Dispose();
    }

    /// <summary>
    /// The guild message's own number goes first and the arguments follow in the order given, each
    /// boxed with the type it has, so an int and a long stay different. Without arguments only the
    /// number is sent. Tests look at the outcome right after the call, so they rely on OnMessage
    /// having done its work when it returns.
    /// </summary>
    static void Tell(SCGuildMsg what, params Args arguments)
    {
        var message = new MessageServerCustom { Cmd = (int)CallbackDefine.SERVER_CUSTOMMSG_GUILD };
        message.Args.AddInt32((int)what);
        foreach (var argument in arguments)
            message.Args.AddBoxed(argument);
        ((GameCore)Instance.Get<Game>()!.GetCore()).OnMessage((int)EmNetId.EM_NET_MAIN, (int)GlobalServerMsg.SERVER_CUSTOM, message);
    }

    static WideStr Wide(string text) => new(text);

    [Test]
    public void AnswersFillTheState()
    {
        var told = new List<string>();
        _role.guildInfoCallBack.AppendCalls(_ => told.Add("info"));
        _role.guildBuildInfoCallBack.AppendCalls(_ => told.Add("buildings"));
        _role.guildSkillListCallBack.AppendCalls(args => told.Add($"{((List<GuildSkillUnit>)args![0]!).Count} skills"));
        // The values are known by their place alone. Five pairs of position and nickname end the
        // message, and only position 1 has a name here, which must come back for VICE_MASTER.
        Tell(SC_GUILD_GUILD_INFO, [Wide("Nine Oars"), Wide("Bram"), 2, 34, 75, Wide("Row!"), 900, 1, 3, 5, Wide("We fish."), 48000, 2, 1_700_000_000_000L, 0,
            .. Enumerable.Range(0, 5).SelectMany(static i => new object[] { i, Wide(i == 1 ? "Mate" : "") })]);
        Tell(SC_GUILD_BUILDING_INFO, 1, 2, 3, 1, 4); // the last one is half a pair
        Tell(SC_GUILD_SKILL_LIST, 618001, 2, 618002, 1);
        var info = _role.guildInfo!;
        Assert.That((info.guildName, info.captainName, info.level, info.num, info.maxNum, info.Announcement, info.selfGuildPosition, info.rank, info.declaration, info.guildPower, info.fireCount, info.guildCreateTime),
            Is.EqualTo(("Nine Oars", "Bram", 2, 34, 75, "Row!", 3, 5, "We fish.", 48000, 2, 1_700_000_000_000L)));
        Assert.That(_role.GetPositionNickName(GuildPosition.VICE_MASTER), Is.EqualTo("Mate"));
        // Types 1 and 3 were told with levels 2 and 1. Type 2 was not mentioned and type 4 came
        // without its level, so both read 0.
        Assert.That(Enumerable.Range(1, 4).Select(type => _role.GetBuildLevel((GuildBuildingType)type)), Is.EqualTo(new[] { 2, 0, 1, 0 }));
        Assert.That(_role.GetGuildSkillInfo(618001)!.skillLevel, Is.EqualTo(2));
        // Each answer runs its own callback once, in the order in which the answers came.
        Assert.That(told, Is.EqualTo(new[] { "info", "buildings", "2 skills" }));
    }

    [Test]
    public void ShortAnswersDoNoHarm()
    {
        // GetValues repeats a value for each name that shares it, so Distinct keeps the same
        // message from being sent twice.
        foreach (var what in Enum.GetValues<SCGuildMsg>().Distinct())
            Tell(what);
        // Exceptions are looked for in the log, since one that is caught on the way would not
        // reach this test.
        Assert.That(_log.Take().Where(static line => line.Contains("Exception")), Is.Empty);
        Assert.That((_role.guildInfo!.guildName, _role.listGuildLog.Count), Is.EqualTo(("", 0)));
    }

    [Test]
    public void TheLogBeginsWithTheNewestAndKeepsTheOrderOfEquals()
    {
        // The leading 4 is the number of entries; each is 0, its ID, its time and a text. By time,
        // newest first, that gives 4 (90) and 2 (70), then 1 and 3, which share 50 and stay as
        // they came.
        Tell(SC_GUILD_LOG, [4, .. new[] { (1, 50L), (2, 70L), (3, 50L), (4, 90L) }.SelectMany(static line => new object[] { 0, line.Item1, line.Item2, Wide("") })]);
        Assert.That(_role.listGuildLog.Select(static line => line.logID), Is.EqualTo(new[] { 4, 2, 1, 3 }));
    }

    [Test]
    public void TheFlagOfAGuildThatOneLooksAtIsNotTheOwn()
    {
        var told = new List<int>();
        _role.guildSysmbolCallback.AppendCalls(args => told.Add(args!.Length));
        Tell(SC_GUILD_GUILD_SYSMBOL, 3);
        _role.FlagAskedFor = "Nine Oars";
        Tell(SC_GUILD_IDENTIFYING_RESULT, 4); // somebody changes the own one meanwhile
        Tell(SC_GUILD_GUILD_SYSMBOL, 7);
        // The numbers told are argument counts: one for the own flag, two for that of another
        // guild. While FlagAskedFor is set, a change of the own flag still counts, so 3 becomes 4,
        // but the 7 is the answer for Nine Oars and leaves the own flag at 4.
        Assert.That((_role.curGuildFlag, string.Join(' ', told)), Is.EqualTo((4, "1 1 2")));
    }

    [Test]
    public void AnotherGuildReadsAsItWasWritten()
    {
        // Write and the reader behind the message must agree on the order of all values; the
        // numbers differ from each other so that two swapped ones would show.
        var sent = new ThirdGuildInfo { guildName = "Nine Oars", masterName = "Bram", memberCount = 34, maxCount = 75, power = 48000, rank = 5, health = 100 };
        (sent.dicFlag[0], sent.dicBuild[GuildBuildingType.BUILD_BUILDING_TYPE_BANK]) = (12, 3);
        ThirdGuildInfo? got = null;
        _role.guildThirdInfoCallback.AppendCalls(args => got = (ThirdGuildInfo)args![0]!);
        Tell(SC_GUILD_OTHER_GUILD_INFO, sent.Write());
        Assert.That((got!.guildName, got.masterName, got.memberCount, got.maxCount, got.power, got.rank, got.health), Is.EqualTo(("Nine Oars", "Bram", 34, 75, 48000, 5, 100)));
        // Flag part 0 was sent as 12; part 1 was never set and reads as -1, not as 0.
        Assert.That((got.GetFlagID(0), got.GetFlagID(1), got.GetBuildLevel(GuildBuildingType.BUILD_BUILDING_TYPE_BANK)), Is.EqualTo((12, -1, 3)));
    }

    // Name, level, position, power, merit, online, hours away
    static readonly GuildMemberUnit[] Members =
    [
        .. new[] { ("Ann", 9, 4, 700, 50, 1, 0), ("Ben", 12, 0, 900, 10, 0, 30), ("Cay", 7, 1, 950, 90, 1, 0), ("Dan", 12, 3, 300, 90, 0, 2) }.Select(static m => new GuildMemberUnit
            { name = m.Item1, level = m.Item2, guildPosition = m.Item3, fight = m.Item4, maxContribution = m.Item5, online = m.Item6, offlinehours = m.Item7 }),
    ];

    /// <summary>
    /// Reversing turns the comparison round, not the finished list, so equals keep their order both
    /// ways: Ben and Dan share level 12, and Ben stands before Dan in either column. Position puts
    /// the smallest number first, while level, power and merit put the largest first. Presence has
    /// those online first, then whoever left most recently.
    /// </summary>
    [TestCase(GuildMemberOrder.Level, "Ben Dan Ann Cay", "Cay Ann Ben Dan")]
    [TestCase(GuildMemberOrder.Position, "Ben Cay Dan Ann", "Ann Dan Cay Ben")]
    [TestCase(GuildMemberOrder.Power, "Cay Ben Ann Dan", "Dan Ann Ben Cay")]
    [TestCase(GuildMemberOrder.Merit, "Cay Dan Ann Ben", "Ben Ann Cay Dan")]
    [TestCase(GuildMemberOrder.Presence, "Ann Cay Dan Ben", "Ben Dan Ann Cay")]
    public void MembersHaveFiveOrders(GuildMemberOrder order, string first, string reversed) =>
        Assert.That((Names(order, false), Names(order, true)), Is.EqualTo((first, reversed)));

    static string Names(GuildMemberOrder order, bool isReversed) => string.Join(' ', GuildMemberRules.Sort(Members, order, isReversed).Select(static member => member.name));

    /// <summary>
    /// Whoever is online or has been away for less than an hour gets a text without a number. 23
    /// hours are told as hours; longer absences as whole days, so 47 hours are 1 day and 48 are 2.
    /// </summary>
    [TestCase(1, 0, "168", 0)]
    [TestCase(0, 0, "169", 0)]
    [TestCase(0, 23, "170", 23)]
    [TestCase(0, 47, "171", 1)]
    [TestCase(0, 48, "171", 2)]
    public void AbsenceIsToldInHoursAndDays(int online, int hours, string key, int number) =>
        Assert.That(GuildMemberRules.Absence(new() { online = online, offlinehours = hours }), Is.EqualTo((key, number)));
}
