/*
 * Checks the life of a guild: founding, joining, ranks, refusals, votes against a leader,
 * renaming, invitations and what survives a restart. Most tests start from Gather, which builds
 * the guild Crumpets by the same requests a player would send, and then go on with Ask and Run.
 * Describe turns a guild into one line of text, so that a test can compare the whole state before
 * and after a request. Where waiting would take days, the tests change the guild's fields
 * directly.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.CSGuildMsg;

namespace Vela.Server.Tests;

public partial class GameTests // guilds
{
    /// <summary>
    /// Puts the number of the request in front of its arguments, since the server expects both in
    /// one flat list.
    /// </summary>
    static void Ask(TestClient client, CSGuildMsg what, params Args more) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_GUILD, [(int)what, .. more]);

    TestClient PlayGrown(string name, int gold = 0)
    {
        // Level 7 is enough for guilds; a player fresh from Play is refused, as
        // WhoIsTooYoungForGuildsIsTold shows.
        var client = Play(name);
        _server.World.Console.Run("level 7", Find(name));
        _server.World.Console.Run($"money 1 {gold}", Find(name));
        return client;
    }

    /// <summary>Ann leads the guild Crumpets; Bob is its deputy, Cay a member, and Dan asks to join.</summary>
    (TestClient Ann, TestClient Bob, TestClient Cay, TestClient Dan) Gather()
    {
        var (ann, bob, cay, dan) = (PlayGrown("Ann", 100), PlayGrown("Bob"), PlayGrown("Cay"), PlayGrown("Dan"));
        // Each Run closes a step the next one builds on: the guild must exist before anybody
        // applies, and the applications must be in before Ann accepts them. Accepting Bob and
        // promoting him can share a Run, because requests are handled in the order they were sent.
        Ask(ann, CS_GUILD_CREATE, new WideStr("Crumpets"), 2, new WideStr("Butter is here."));
        Run();
        foreach (var client in new[] { bob, cay, dan })
            Ask(client, CS_GUILD_APPLY_JOIN, new WideStr("Crumpets"));
        Run();
        Ask(ann, CS_GUILD_ACCEPT_APPLY, new WideStr("Bob"));
        Ask(ann, CS_GUILD_ACCEPT_APPLY, new WideStr("Cay"));
        Ask(ann, CS_GUILD_PROMOTION, new WideStr("Bob"), (int)GuildPosition.VICE_MASTER);
        Run();
        // Empties the four clients, so that a test sees no notices from the founding.
        foreach (var client in new[] { ann, bob, cay, dan })
            client.TakeCustoms();
        return (ann, bob, cay, dan);
    }

    /// <summary>
    /// Gives name, flag, funds, notice, declaration, members with rank, applicants and the second
    /// title, for instance: Crumpets 2 700 "Bring jam." "Butter is here." [Ann:0 Bob:1 Cay:4] [Dan]
    /// Toaster. Rank 0 leads, 1 is the deputy and 4 a plain member. Without a title the line ends
    /// in a space, which the expected texts below have to keep. The log isn't part of it.
    /// </summary>
    string Describe(string guild) => _server.World.Guilds.Find(guild) is { } found
        ? $"{found.Name} {found.Flag} {found.Funds} \"{found.Notice}\" \"{found.Declaration}\" [{string.Join(' ', found.Members.Select(static m => $"{m.Name}:{(int)m.Position}"))}] [{string.Join(' ', found.Applicants.Select(static m => m.Name))}] {found.Titles[1]}"
        : "none";

    [Test]
    public void GuildsOutlastARestart()
    {
        var (ann, _, _, _) = Gather();
        Assert.That((ann.Me.Text("GuildName"), ann.Me.Int("GuildPosition")), Is.EqualTo(("Crumpets", 0)));
        Ask(ann, CS_GUILD_NOTICE, new WideStr("Bring jam."));
        // Five titles are sent, one for each rank; Describe shows the second, which is why the
        // word stands there.
        Ask(ann, CS_GUILD_EDIT_POSITION, new WideStr(""), new WideStr("Toaster"), new WideStr(""), new WideStr(""), new WideStr(""));
        _server.World.Console.Run("funds 700", Find("Ann"));
        Run();
        // Taken before the restart and compared after it. The log is counted separately, as
        // Describe leaves it out.
        var (before, log) = (Describe("Crumpets"), _server.World.Guilds.Find("Crumpets")!.Log.Count);
        Assert.That(before, Is.EqualTo("Crumpets 2 700 \"Bring jam.\" \"Butter is here.\" [Ann:0 Bob:1 Cay:4] [Dan] Toaster"));
        StopServer();
        StartServer();
        var bob = Play("Bob");
        Assert.That((Describe("Crumpets"), _server.World.Guilds.Find("Crumpets")!.Log.Count), Is.EqualTo((before, log)));
        Assert.That((bob.Me.Text("GuildName"), bob.Me.Int("GuildPosition")), Is.EqualTo(("Crumpets", 1)));

        _server.World.Guilds.Find("Crumpets")!.End(); // while Ann is away
        // Ann hasn't played since the restart, so the name has to be gone when she comes back to a
        // guild that no longer exists.
        Assert.That(Play("Ann").Me.Text("GuildName"), Is.Empty);
    }

    /// <summary>
    /// The number is the notice expected, and what follows it are the arguments of the request; for
    /// a new guild these are name, flag and declaration. Dan owns no gold, yet the bad names and
    /// the bad flag bring their own notices, so those checks come before the price. Bob has none
    /// either and hears of his guild first. The small letters of crumpets show that case doesn't
    /// make a name free.
    /// </summary>
    [TestCase("Dan", CS_GUILD_CREATE, 618004, "crumpets", 0, "!", Description = "A taken name")]
    [TestCase("Dan", CS_GUILD_CREATE, 618005, "Two ", 0, "!", Description = "An odd name")]
    [TestCase("Dan", CS_GUILD_CREATE, 618005, "Seventeen Letters", 0, "!", Description = "An overlong name")]
    [TestCase("Dan", CS_GUILD_CREATE, 618012, "Jam", 99, "!", Description = "A flag that is not")]
    [TestCase("Dan", CS_GUILD_CREATE, 618008, "Jam", 0, "!", Description = "Too little gold")]
    [TestCase("Bob", CS_GUILD_CREATE, 618007, "Jam", 0, "!", Description = "A second guild")]
    [TestCase("Dan", CS_GUILD_ACCEPT_APPLY, 618001, "Dan", Description = "A stranger lets himself in")]
    [TestCase("Cay", CS_GUILD_ACCEPT_APPLY, 618002, "Dan", Description = "A member lets somebody in")]
    [TestCase("Cay", CS_GUILD_NOTICE, 618002, "Mine", Description = "A member writes the notice")]
    [TestCase("Bob", CS_GUILD_NOTICE, 618012, "<color=red>Mine", Description = "Markup in the notice")]
    [TestCase("Bob", CS_GUILD_FIRE, 618003, "Ann", Description = "A deputy sends the leader away")]
    [TestCase("Bob", CS_GUILD_PROMOTION, 618003, "Bob", 0, Description = "A deputy rises by himself")]
    [TestCase("Bob", CS_GUILD_DISMISS, 618002, Description = "A deputy ends the guild")]
    [TestCase("Ann", CS_GUILD_QUIT, 618011, Description = "A leader leaves")]
    [TestCase("Ann", CS_GUILD_CAPTAIN_TRANSFER, 618002, "Cay", Description = "A member is to lead")]
    public void GuildsRefuse(string who, CSGuildMsg what, int notice, params object[] arguments)
    {
        var (ann, bob, cay, dan) = Gather();
        var before = Describe("Crumpets");
        var client = who switch { "Ann" => ann, "Bob" => bob, "Cay" => cay, _ => dan };
        // An attribute can't hold a WideStr, so texts are wrapped here and numbers pass as they
        // are.
        Ask(client, what, [.. arguments.Select(static argument => argument is string text ? new WideStr(text) : argument)]);
        Run();
        Assert.That(Notices(client), Is.EqualTo(new[] { notice }));
        // A refusal must leave no trace: Crumpets is unchanged and no guild named Jam has come
        // into being.
        Assert.That((Describe("Crumpets"), Describe("Jam")), Is.EqualTo((before, "none")));
    }

    [Test]
    public void WhoIsTooYoungForGuildsIsTold()
    {
        Gather();
        var eve = Play("Eve");
        // Clears what logging in has sent, so that the refusal is the one notice left.
        eve.TakeCustoms();
        Ask(eve, CS_GUILD_APPLY_JOIN, new WideStr("Crumpets"));
        Run();
        Assert.That(Notices(eve), Is.EqualTo(new[] { GuildNotice.NotOpen }));
    }

    [Test]
    public void WhoLeavesHasToWaitAndWhoIsSentAwayHasNot()
    {
        var (ann, bob, cay, dan) = Gather();
        Ask(cay, CS_GUILD_QUIT);
        Ask(ann, CS_GUILD_FIRE, new WideStr("Bob"));
        Run();
        Assert.That((cay.Me.Text("GuildName"), bob.Me.Text("GuildName"), bob.Me.Int("GuildPosition")), Is.EqualTo(("", "", -1)));
        // Drops the notices about leaving and being sent away before both apply again.
        Notices(cay);
        Notices(bob);
        Ask(cay, CS_GUILD_APPLY_JOIN, new WideStr("Crumpets"));
        Ask(bob, CS_GUILD_APPLY_JOIN, new WideStr("Crumpets"));
        Run();
        Assert.That((Notices(cay), Notices(bob)), Is.EqualTo((new[] { 618009 }, new[] { GuildNotice.Invited })));
        // Bob's application joins the end of the list, behind Dan's, while Cay's is missing.
        Assert.That(Describe("Crumpets"), Does.Contain("[Ann:0] [Dan Bob]"));
    }

    [Test]
    public void WhoWasLetInWhileAwayHasJoinedAllTheSame()
    {
        const int joinAGuild = 20031, state = 4, ready = 1;
        var (ann, _, _, dan) = Gather();
        // Dan's application from Gather stays when he goes, so Ann can still accept it. What
        // joining earns him has to be there at his next login.
        dan.Dispose();
        Run();
        Ask(ann, CS_GUILD_ACCEPT_APPLY, new WideStr("Dan"));
        Run();
        Play("Dan");
        var achievements = Find("Dan").Record(DataViewRecordNameDefine.AchievementRecordName);
        Assert.That(achievements.GetRow(achievements.FindRow(joinAGuild))!.GetInt32(state, 0), Is.EqualTo(ready));
    }

    [Test]
    public void MembersChooseAnotherLeaderWhenTheirsStaysAway()
    {
        var (ann, bob, cay, _) = Gather();
        var guild = _server.World.Guilds.Find("Crumpets")!;
        Ask(bob, CS_GUILD_IMPEACH_START);
        Run();
        Assert.That(Notices(bob), Is.EqualTo(new[] { 618013 }), "he has just come");
        // Moves everybody's entry four days back, so that Bob is no longer too new to ask for a
        // vote.
        guild.Members.ForEach(static member => member.Joined -= 4 * 86400);
        Ask(bob, CS_GUILD_IMPEACH_START);
        Run();
        ann.Dispose();
        Run();
        // Ann's last visit is moved back after she has gone and the server has noticed it. Her
        // absence alone starts no vote, so Cay's response has nothing to count for.
        guild.Leader.LastSeen -= 4 * 86400;
        Ask(cay, CS_GUILD_IMPEACH_RESPOND);
        Run();
        Assert.That(Describe("Crumpets"), Does.Contain("[Ann:0 Bob:1 Cay:4]"), "she was there, and then nobody had asked for a vote");
        Ask(bob, CS_GUILD_IMPEACH_START);
        // Asking for the vote already counts as Bob's voice, and his response adds nothing. Cay's
        // is the second, and two of three members are enough: Bob gets rank 0 and Ann falls to 4.
        Ask(bob, CS_GUILD_IMPEACH_RESPOND);
        Run();
        Assert.That(Describe("Crumpets"), Does.Contain("[Ann:0 Bob:1 Cay:4]"), "nobody votes twice");
        Ask(cay, CS_GUILD_IMPEACH_RESPOND);
        Run();
        Assert.That((Describe("Crumpets"), bob.Me.Int("GuildPosition")), Is.EqualTo(("Crumpets 2 0 \"\" \"Butter is here.\" [Ann:4 Bob:0 Cay:4] [Dan] ", 0)));
        Notices(bob);
        Ask(bob, CS_GUILD_DISMISS);
        Run();
        // A deputy gets 618002 for this request; Bob leads now and is refused for another reason.
        // The guild found is still the same object.
        Assert.That((Notices(bob), _server.World.Guilds.Find("Crumpets")), Is.EqualTo((new[] { 618014 }, guild)), "he can't take it from the others at once");
    }

    [Test]
    public void AVoteAgainstALeaderDoesntFallOnTheNextOne()
    {
        var (ann, _, _, _) = Gather();
        // Sets up a vote that has one voice and doesn't run out by itself.
        var guild = _server.World.Guilds.Find("Crumpets")!;
        (guild.Challenger, guild.Votes, guild.VoteEnds) = ("Cay", ["Cay"], long.MaxValue);
        Ask(ann, CS_GUILD_CAPTAIN_TRANSFER, new WideStr("Bob"));
        Run();
        // Ann's voice would be the second, which was enough in the test before. Bob stays leader,
        // so the vote against her ended when she handed the guild over.
        Ask(ann, CS_GUILD_IMPEACH_RESPOND);
        Run();
        Assert.That(guild.Leader.Name, Is.EqualTo("Bob"));
    }

    [Test]
    public void WhoIsAwayBearsTheGuildsNameAsLongAsHeBelongsToIt()
    {
        var (ann, _, cay, _) = Gather();
        cay.Dispose();
        Run();
        // Reads the name from the stored person, which works for Cay too while he is away.
        string NameOf(string who) => _server.World.Person(who)!.Object.Text("GuildName");
        // Ann gets item 218001 before she asks for the new name.
        _server.World.Console.Run("give 218001", Find("Ann"));
        Ask(ann, CS_GUILD_CHANGE_NAME, new WideStr("Scones"));
        Run();
        Assert.That((NameOf("Ann"), NameOf("Cay"), Describe("Crumpets")), Is.EqualTo(("Scones", "Scones", "none")));
        Ask(ann, CS_GUILD_FIRE, new WideStr("Cay"));
        Run();
        Assert.That(NameOf("Cay"), Is.Empty);
    }

    [Test]
    public void WhenALeadersRoleIsDeletedTheNextOneLeads()
    {
        Gather();
        // Calls the guilds' part of deleting a role directly, so no Run is needed. The deputy
        // moves up when the leader goes, and the guild ends with its last member.
        void Delete(string name) => _server.World.Guilds.Forget(Find(name).Uid);
        Delete("Ann");
        Assert.That(Describe("Crumpets"), Does.Contain("[Bob:0 Cay:4]"));
        Delete("Cay");
        Delete("Bob");
        Assert.That(Describe("Crumpets"), Is.EqualTo("none"));
    }

    [Test]
    public void OnlyTheLastInvitationCanBeAccepted()
    {
        var (_, bob, cay, dan) = Gather();
        // The acceptance names no guild, so it rests on an invitation the server remembers. First
        // there is none, and then Cay's doesn't count because a plain member may not invite.
        Ask(dan, CS_GUILD_INVITE_JOIN_GUILD_RSP);
        Ask(cay, CS_GUILD_INVITE_JOIN_GUILD, new WideStr("Dan")); // who may not
        Ask(dan, CS_GUILD_INVITE_JOIN_GUILD_RSP);
        Run();
        Assert.That(dan.Me.Text("GuildName"), Is.Empty);
        Ask(bob, CS_GUILD_INVITE_JOIN_GUILD, new WideStr("Dan"));
        Run();
        Ask(dan, CS_GUILD_INVITE_JOIN_GUILD_RSP);
        Run();
        Assert.That((dan.Me.Text("GuildName"), Describe("Crumpets")), Is.EqualTo(("Crumpets", "Crumpets 2 0 \"\" \"Butter is here.\" [Ann:0 Bob:1 Cay:4 Dan:4] [] ")));
        // Toren has no client and sends no acceptance; he has to join on his own while the server
        // runs on.
        ScriptedPlayer.Add(Find("Bob").Room!, "Toren", job: 4, sex: 1, level: 7);
        Ask(bob, CS_GUILD_INVITE_JOIN_GUILD, new WideStr("Toren")); // whom nobody plays
        Run(3);
        Assert.That(Describe("Crumpets"), Does.Contain(" Toren:4]"));
    }

    [Test]
    public void AFullGuildTakesNobody()
    {
        var (ann, _, _, _) = Gather();
        var guild = _server.World.Guilds.Find("Crumpets")!;
        // Fills the guild up to its own limit, whatever that is. The guests have nothing but a
        // name, numbered from the count so far.
        while (!guild.IsFull)
            guild.Members.Add(new() { Name = $"Guest {guild.Members.Count}" });
        Ask(ann, CS_GUILD_ACCEPT_APPLY, new WideStr("Dan"));
        Run();
        Assert.That((Notices(ann), guild.Members.Exists(static member => member.Name == "Dan")), Is.EqualTo((new[] { 618006 }, false)));
    }

    [Test]
    public void SixtyMembersComeInTwoPartsAndEighteenGuildsOnTwoPages()
    {
        var ann = PlayGrown("Ann");
        _server.World.Console.Run("guild Slow Lanterns", Find("Ann"));
        ann.TakeCustoms();
        Ask(ann, CS_GUILD_MEMBER_LIST);
        for (var page = 0; page < 3; page++)
            Ask(ann, CS_GUILD_GUILD_LIST, page);
        Run();
        var answers = ann.TakeCustoms();
        // With Ann there are 61 members, sent as 50 and 11. A part has 5 leading values, with the
        // total and its own count among them, and 12 for each member: 605 and 137 values.
        Assert.That(answers.Where(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_GUILD, (int)SCGuildMsg.SC_GUILD_MEMBER_LIST, ..]).Select(static custom => (custom[3], custom[4], custom.Length)),
            Is.EqualTo(new (object?, object?, int)[] { (61, 50, 5 + 50 * 12), (61, 11, 5 + 11 * 12) }));
        // After 2 leading values there are 11 for each guild, so 15 guilds make 167 values. The
        // third page exists but is empty, which gives 0.
        Assert.That(answers.Where(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_VIRTUALREC_ADD).Select(static custom => (custom.Length - 2) / 11), Is.EqualTo(new[] { 15, 3, 0 }));
    }
}
