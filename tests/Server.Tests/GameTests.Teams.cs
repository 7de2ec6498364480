/*
 * Tries out teams from the first question to the last companion's leaving. Most tests speak as
 * clients do: Ask puts a question, Agree answers it under the name of whoever asked, and Tell
 * sends the other team messages. Run has to follow before anything can be seen, since requests are
 * handled and tables sent only as time passes. Other tests build a Team on the server directly,
 * where the way into it doesn't matter. Results are read from the client's own table through
 * Members, or from the messages it was sent.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // companions
{
    /// <summary>
    /// Reads the table as this client has it, in its order, with a star behind the leader: rows for
    /// Ann (column 7 is 1) and Bob give "Ann* Bob". Without a table or without rows the text is
    /// empty.
    /// </summary>
    static string Members(TestClient client)
    {
        var record = client.Me.GetTable("team_rec");
        return string.Join(' ', Enumerable.Range(0, record?.GetRowCount() ?? 0).Select(row => record!.GetRow(row)!).Select(static row => row.GetString(1, "") + (row.GetInt32(7, 0) == 1 ? "*" : "")));
    }

    static void Ask(TestClient client, TeamRequestType type, string name) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_REQUEST, (int)type, new WideStr(name));
    /// <summary>
    /// The name is that of whoever asked, be it a leader who invites or somebody who wants to join.
    /// The last 1 means yes; a 0 there means no.
    /// </summary>
    static void Agree(TestClient client, TeamRequestType type, string name) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_ANSWER, (int)type, new WideStr(name), 1);
    static void Tell(TestClient client, SubTeamMsg what, params Args more) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_TEAM, [(int)what, .. more]);

    [Test]
    public void NoScriptedPlayerTakesAVictoryAway()
    {
        const int fox = 600001;
        Play("Ann").Requester.OnReady();
        Run(1);
        var ann = Find("Ann");
        var other = ScriptedPlayer.Add(ann.Room!, "Toren", job: 4, sex: 1, level: 7);
        long Learned(bool hasStruck)
        {
            // What she knows is noted before the blow, so anything learned from striking would
            // count as well. The beast dies by Toren's hand in both cases, and only her blow makes
            // the difference.
            var (beast, before) = (Npc.Add(ann.Room!, fox, ann.Place), ann.Object.Long("PlayerExp"));
            if (hasStruck)
                ann.Strike(beast, "", cast: 1, rate: .1f);
            beast.Die(other);
            return ann.Object.Long("PlayerExp") - before;
        }
        Assert.That(Learned(hasStruck: false), Is.Zero);
        Assert.That(Learned(hasStruck: true), Is.Positive);
    }

    [Test]
    public void ATeamThatGrowsIsStillOne()
    {
        const int goWithATeam = 20042, progress = 2;
        // Others may have been in teams before.
        foreach (var name in (string[])["Pip", "Roz", "Una"])
            Play(name);
        // Pip is in the team for both additions and the others for fewer. Were the goal counted at
        // each addition, Pip would have 2; it must be 1 for all three.
        var team = new Team(Find("Pip"), target: 0);
        team.Add(Find("Roz"));
        team.Add(Find("Una"));
        Assert.That(team.Members.Select(static member => member.Record(DataViewRecordNameDefine.AchievementRecordName)).Select(static goals => goals.GetRow(goals.FindRow(goWithATeam))!.GetInt32(progress, 0)), Is.All.EqualTo(1));
    }

    [Test]
    public void WhoHasFallenInAFightSharesItsVictory()
    {
        const int fox = 600001;
        Play("Ann");
        Play("Bob");
        Play("Cay");
        Run(1);
        var (ann, bob, cay) = (Find("Ann"), Find("Bob"), Find("Cay"));
        var team = new Team(ann, target: 0);
        team.Add(bob);
        team.Add(cay);
        var beast = Npc.Add(ann.Room!, fox, ann.Place);
        bob.Strike(beast, "", cast: 1, rate: .1f);
        // One point short of the next level, so that even the smallest share lifts him.
        bob.Object.Set("PlayerExp", bob.Object.Long("PlayerUpgradeExp") - 1);
        var learned = cay.Object.Long("PlayerExp");
        // Both are dead when the beast falls. Bob has struck it before and gets his share, while
        // Cay is in the same team but has done nothing, so being a companion isn't enough for the
        // fallen.
        foreach (var fallen in new[] { bob, cay })
            fallen.Die(beast);
        var level = bob.Level;
        beast.Die(ann);
        Assert.That(bob.Level, Is.EqualTo(level + 1));
        Assert.That(bob.IsDead, "nobody gets up from it");
        Assert.That(cay.Object.Long("PlayerExp"), Is.EqualTo(learned), "she hasn't fought");
    }

    [Test]
    public void ABossLeavesScriptedPlayersForWhoeverPlays()
    {
        const int stonehorn = 610003;
        Play("Ann").Requester.OnReady();
        Run(1);
        var ann = Find("Ann");
        var other = ScriptedPlayer.Add(ann.Room!, "Toren", job: 4, sex: 1, level: 7);
        var boss = Npc.Add(ann.Room!, stonehorn, ann.Place + new Vector2(9, 0));
        // Toren strikes first, so a boss that simply held on to its first opponent would stay with
        // him.
        other.Strike(boss, "", cast: 1, rate: .1f);
        ann.Strike(boss, "", cast: 2, rate: .1f);
        Run(3);
        Assert.That(boss.Threatens(ann.Place), "his first blow shows where she stands");
    }

    [Test]
    public void WhoHasAnotherNameMeanwhileIsLetInAllTheSame()
    {
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CREATE, 0);
        Run();
        Ask(bob, TeamRequestType.JoinTeam, "Ann");
        Run();
        // Between the question and the yes the name changes. Ann's client still answers with the
        // old one, so the question has to be tied to the person and not to what he is called now.
        Rename(bob, "Bob", "Wilma");
        Agree(ann, TeamRequestType.JoinTeam, "Bob");
        Run();
        Assert.That(Members(ann), Is.EqualTo("Ann* Wilma"));
    }

    [Test]
    public void OnlyWhoIsAskedJoinsAndOnlyTheLeaderSendsAway()
    {
        var (ann, bob, cay) = (Play("Ann"), Play("Bob"), Play("Cay"));
        Agree(bob, TeamRequestType.InviteTeam, "Ann");
        Run();
        Assert.That(Members(bob), Is.Empty, "nobody has asked Bob");

        Ask(ann, TeamRequestType.InviteTeam, "Bob");
        Run();
        // Behind the header stand the kind of message, the kind of question and who asks; the
        // client needs the name to answer.
        Assert.That(bob.TakeCustoms().Last(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_TEAM)[1..4],
            Is.EqualTo(new object[] { (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQ_ADD_TEAM, (int)TeamRequestType.InviteTeam, "Ann" }));
        Agree(bob, TeamRequestType.InviteTeam, "Ann");
        Ask(cay, TeamRequestType.JoinTeam, "Ann");
        Run();
        // Cay has asked Ann, so a yes from Bob, though he is in the team, must do nothing. The
        // question has to survive it, for Ann's own yes counts right after.
        Agree(bob, TeamRequestType.JoinTeam, "Cay");
        Run();
        Assert.That(Members(bob), Is.EqualTo("Ann* Bob"), "Bob has nobody to let in");
        Agree(ann, TeamRequestType.JoinTeam, "Cay");
        Run();
        Assert.That((Members(ann), Members(bob), Members(cay)), Is.EqualTo(("Ann* Bob Cay", "Ann* Bob Cay", "Ann* Bob Cay")));

        // Neither message may have an effect when it comes from somebody who doesn't lead.
        Tell(bob, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_KICKOUT, new WideStr("Cay"));
        Tell(bob, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_DESTROY);
        Run();
        Assert.That(Members(cay), Is.EqualTo("Ann* Bob Cay"));
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_DESTROY, new WideStr("Cay")); // with a name it means only that one
        Run();
        // Whoever is sent away must lose the table as well as the TeamID, or the client would go
        // on showing a team.
        Assert.That((Members(ann), Members(cay), cay.Me.Int("TeamID")), Is.EqualTo(("Ann* Bob", "", 0)));
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_LEAVE);
        Run(.3f); // a table that was cleared could still be written anew
        Assert.That((Members(ann), Members(bob)), Is.EqualTo(("", "Bob*")), "the next one leads");
    }

    [TestCase("Ann leaves", 100506)]
    [TestCase("Ann asks for level 20", 100507)]
    [TestCase("Cay joins Bob", 100501)]
    [TestCase("Bob and Dan join", 100505)]
    public void AYesThatCantCountIsToldToBoth(string meanwhile, int notice)
    {
        var (ann, bob, cay, dan) = (Play("Ann"), Play("Bob"), Play("Cay"), Play("Dan"));
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CREATE, 0);
        Run();
        Ask(cay, TeamRequestType.JoinTeam, "Ann");
        Run();
        if (meanwhile == "Ann leaves")
            Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_LEAVE);
        else if (meanwhile == "Ann asks for level 20")
            Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_SET_TEAM_LIMIT_LEVEL, 20, 30);
        else if (meanwhile == "Cay joins Bob")
            new Team(Find("Bob"), target: 0).Add(Find("Cay"));
        else
            foreach (var name in new[] { "Bob", "Dan" })
                Find("Ann").Team!.Add(Find(name));
        Run();
        // What has been said so far is thrown away, so that only the answer to the yes is
        // compared: exactly one notice for each of the two.
        foreach (var client in new[] { ann, cay })
            client.TakeCustoms();
        Agree(ann, TeamRequestType.JoinTeam, "Cay");
        Run();
        foreach (var client in new[] { ann, cay })
            Assert.That(Told(client), Is.EqualTo(new[] { notice }));
    }

    [Test]
    public void WhoLosesTheConnectionKeepsThePlace()
    {
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        Ask(ann, TeamRequestType.InviteTeam, "Bob");
        Run();
        Agree(bob, TeamRequestType.InviteTeam, "Ann");
        Run();
        ann.Dispose();
        Run(1);
        // Column 16 tells whether a member is there. The fallback of -1 keeps a missing value from
        // passing as "away".
        Assert.That(bob.Me.GetTable("team_rec")!.GetRow(0)!.GetInt32(16, -1), Is.Zero, "Ann is away");
        ann = Play("Ann");
        Run(1);
        Assert.That((Members(ann), Members(bob), ann.Me.Int("TeamID")), Is.EqualTo(("Ann* Bob", "Ann* Bob", bob.Me.Int("TeamID"))));

        ann.Dispose();
        // A short absence keeps the place, but after 125 seconds it is lost and the lead passes
        // on.
        Run(125);
        Assert.That(Members(bob), Is.EqualTo("Bob*"));
    }

    [Test]
    public void WhoSeeksCompanyFindsOthersWhoDo()
    {
        const int wolves = 502;
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        foreach (var client in new[] { ann, bob })
            Tell(client, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH, 1, wolves);
        Run(15);
        // Comparing the two teams alone would also succeed if neither had one; the target rules
        // that out, as it would be null.
        Assert.That((Find("Ann").Team?.Target, Find("Ann").Team), Is.EqualTo((wolves, Find("Bob").Team)));
    }

    [Test]
    public void WhoSaysNoIsNotAskedAgain()
    {
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CREATE, 0);
        Tell(bob, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH, 1, 0);
        Run(3);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_ANSWER, (int)TeamRequestType.JoinTeam, new WideStr("Bob"), 0);
        Run(10);
        // The messages haven't been taken since the beginning, so this counts the question before
        // the no together with whatever came in the ten seconds after it. Bob goes on seeking all
        // the while.
        Assert.That(ann.TakeCustoms().Count(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_REQ_ADD_TEAM, ..]), Is.EqualTo(1));
    }

    [Test]
    public void YoungCompanionsAreCalledToTheirLeader()
    {
        const int nobodyThere = 100516;
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CREATE, 0);
        Run();
        ann.TakeCustoms();
        // Alone in the team she calls nobody and gets a notice. The second call follows at once,
        // so a call in vain must not start the waiting time.
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_CALLHELP, 1);
        Run();
        Assert.That(Told(ann), Is.EqualTo(new[] { nobodyThere }));
        Find("Ann").Team!.Add(Find("Bob"));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_CALLHELP, 1);
        Run();
        Assert.That(bob.TakeCustoms().Any(static custom => custom is [(int)CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_CONVENE]), "she wasn't made to wait for the call that nobody heard");
    }

    [Test]
    public void WhoCameAlongIsFreeWhenTheLeaderGoes()
    {
        Play("Ann").Requester.OnReady();
        Run(1);
        var ann = Find("Ann");
        var toren = ScriptedPlayer.Add(ann.Room!, "Toren", job: 4, sex: 1, level: 7);
        var team = new Team(ann, target: 0);
        team.Add(toren);
        team.Remove(ann);
        // Unlike a player, who takes over the lead, a scripted companion must not stay behind in a
        // team of his own.
        Assert.That(toren.Team, Is.Null);
    }

    [Test]
    public void AnInvitationOutlivesABrokenLine()
    {
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        Ask(ann, TeamRequestType.InviteTeam, "Bob");
        Run();
        // No team exists yet, only the question. It has to outlast Ann's connection, and Bob's yes
        // has to find her after she has come back.
        ann.Dispose();
        Run(1);
        ann = Play("Ann");
        Run(1);
        Agree(bob, TeamRequestType.InviteTeam, "Ann");
        Run();
        Assert.That((Members(ann), Members(bob)), Is.EqualTo(("Ann* Bob", "Ann* Bob")));
    }

    [Test]
    public void CompanionsLearnFromEachOthersVictories()
    {
        var (ann, bob, cay) = (Play("Ann"), Play("Bob"), Play("Cay"));
        Ask(ann, TeamRequestType.InviteTeam, "Bob");
        Run();
        Agree(bob, TeamRequestType.InviteTeam, "Ann");
        Run();
        var leader = _server.World.Players.First(static player => player.Name == "Ann");
        _server.World.Console.Run("spawn 600001", leader);
        _server.World.Console.Run("kill 6", leader);
        Run();
        // Bob has done nothing but be alive and in the team, and learns as much as Ann. Cay stands
        // outside the team and shows that being nearby isn't enough.
        Assert.That(bob.Me.Long("PlayerExp"), Is.GreaterThan(0).And.EqualTo(ann.Me.Long("PlayerExp")));
        Assert.That(cay.Me.Long("PlayerExp"), Is.Zero);
    }
}
