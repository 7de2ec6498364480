/*
 * Tests the trials that a team enters: who may begin one, how members are asked, what becomes of
 * those who leave or drop out, and what is paid at the end. The tests send requests as clients do,
 * through Begin and Answer, let the server work with Run, and compare what Told drains from a
 * client with scenes and records read on the server. PlayTogether sets the usual stage, with Ann
 * as leader and Ben as member. Before the fights of a trial both clients report OnReady.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // trials
{
    /// <summary>
    /// Trials is the scene number that players have during a trial, while Bramble and Lampmoth are
    /// trials to ask for. ComesAlong is 0, so a test that wants no answer at all has to use a
    /// negative number.
    /// </summary>
    const int Trials = 520, Bramble = 1, Lampmoth = 2, Together = 1, ComesAlong = 0, StaysHere = 1;

    (TestClient Leader, TestClient Member) PlayTogether(int level)
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        foreach (var name in new[] { "Ann", "Ben" })
            _server.World.Console.Run($"level {level}", Find(name));
        // The team is made directly on the server, so nobody has to invite or accept. Ann leads
        // it, since it is made with her, and the tests rely on that when Ben's requests are
        // refused.
        new Team(Find("Ann"), target: 0).Add(Find("Ben"));
        Run();
        return (ann, ben);
    }

    static void Begin(TestClient client, int trial) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, 0, trial, Together);
    static void Answer(TestClient client, int answer) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_AGREE, answer);

    /// <summary>What trials have told a client since the last time: kinds of messages, and numbers of notices.</summary>
    static int[] Told(TestClient client) =>
    [
        .. client.TakeCustoms().Where(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE or (int)CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, int, ..]).Select(static told => (int)told[1]!),
    ];

    /// <summary>
    /// Each case differs in one thing from a leader of level 8 asking for Bramble, which works in
    /// the tests below: another trial number, a member who asks in the leader's place, or a trial
    /// that level 8 does not open. Each has its own notice, so one check answering for another
    /// would show.
    /// </summary>
    [TestCase(8, 99, false, 617001)]
    [TestCase(8, Bramble, true, 617002)]
    [TestCase(8, Lampmoth, false, 617003)]
    public void ATrialIsRefusedWithAReason(int level, int trial, bool byMember, int notice)
    {
        var (ann, ben) = PlayTogether(level);
        var client = byMember ? ben : ann;
        // Whatever joining and making the team has sent is thrown away, as the list below must
        // hold the one notice and nothing else.
        client.TakeCustoms();
        Begin(client, trial);
        Run(12);
        Assert.That(Told(client), Is.EqualTo(new[] { notice }));
        Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(Meadow));
    }

    [TestCase(StaysHere, 617007)]
    [TestCase(-1, 617008)] // says nothing
    public void NobodyGoesWhereOneStays(int answer, int notice)
    {
        var (ann, ben) = PlayTogether(8);
        ann.TakeCustoms();
        Begin(ann, Bramble);
        Run();
        // Asking again while Ben is still being asked brings notice 617005 and no second question:
        // the expected list holds QUERY_AGREE once.
        Begin(ann, Bramble);
        if (answer >= 0)
            Answer(ben, answer);
        // With -1 no answer is sent, so this wait must outlast the time that members have for one.
        // Only then does 617008 come, where a refusal brings 617007.
        Run(20);
        Assert.That(Told(ann), Is.EqualTo(new[] { (int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_QUERY_AGREE, 617005, (int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_MEM_REFUSE, notice }));
        Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(Meadow));
    }

    [Test]
    public void ATrialGoesOnWithoutWhoeverLeavesIt()
    {
        var (ann, ben) = PlayTogether(8);
        // Three full rounds use up the rewards of one day, which the last request of this test
        // needs. Ben quits in the first round only and is asked again in the later ones.
        for (var times = 3; times > 0; times--)
        {
            Begin(ann, Bramble);
            Run();
            Answer(ben, ComesAlong);
            Run(1);
            Assert.That((ann.Scene!.Int("ID"), ben.Scene!.Int("ID")), Is.EqualTo((Trials, Trials)));
            ann.Requester.OnReady();
            ben.Requester.OnReady();
            Run(1);
            if (times == 3)
            {
                ben.Dispose();
                Run(1);
                ben = Play("Ben");
                Assert.That(ben.Scene!.Int("ID"), Is.EqualTo(Trials), "a line that breaks costs nobody the trial");
                ben.Send(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_QUIT);
                Run(1);
                ben.Requester.OnReady();
                // Ben asks to be brought to his captain, who is still inside. After quitting this
                // must leave him in the Meadow, whereas after the broken line he came back into
                // the trial by himself.
                Tell(ben, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_TRANSFER_CAPTAIN_SITE);
                Run(1);
                Assert.That(ben.Scene!.Int("ID"), Is.EqualTo(Meadow), "there is no way back in");
            }
            for (var stage = 0; stage < 3; stage++)
            {
                var room = Find("Ann").Room!;
                // The next foes come after the kill and the Run below, so the living are counted
                // at the start of each stage: 6, then 4, then 1.
                Assert.That(room.Actors.OfType<Npc>().Count(static npc => !npc.IsDead), Is.EqualTo(new[] { 6, 4, 1 }[stage]));
                _server.World.Console.Run("kill 200", Find("Ann"));
                Run(1);
            }
            Run(20);
            Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(Meadow));
            ann.Requester.OnReady();
            ben.Requester.OnReady();
            Run(1);
        }
        // Three rounds at two things each make 6. The number hangs on the weekday of the world's
        // clock, so moving its date can change it.
        Assert.That(ann.View(17).GetObjectList().Cast<Client.Core.IGameObject>().Count(static item => item.Text("Config") == "120501701"), Is.EqualTo(6), "on a Tuesday it pays twice");
        ann.TakeCustoms();
        Begin(ann, Bramble);
        Run();
        Assert.That(Told(ann), Is.EqualTo(new[] { 617004 }), "three rewards are enough for one day");
    }

    [TestCase(false, 0)]
    [TestCase(true, 1)]
    public void ATrialThatPlaysItselfGetsNoBestGrade(bool byHand, int perfect)
    {
        var (ann, ben) = PlayTogether(8);
        Begin(ann, Bramble);
        Run();
        Answer(ben, ComesAlong);
        Run(1);
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Run(1);
        // The only difference between the two cases is this one message: with it Ann gets one row
        // in the record of perfect trials, without it none, though the same foes fall in the same
        // way.
        if (byHand)
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TASK_MSG, (int)C2S_Task_SubMsg.C2S_TASK_SUBMSG_USE_ITEM, 0, "hand");
        // Ben drops out before the first stage and stays away until all three are over, so his
        // result has to wait for him.
        ben.Dispose();
        for (var stage = 0; stage < 3; stage++)
        {
            Run();
            _server.World.Console.Run("kill 200", Find("Ann"));
            Run(1);
        }
        int Perfect(string name) => Find(name).Record(DataViewRecordNameDefine.teamInsPerfectRecordData).GetRowCount();
        Assert.That(Perfect("Ann"), Is.EqualTo(perfect));
        ben = Play("Ben");
        // Nothing is taken from Ben's messages between his return and this line, since the result
        // arrives while he joins and would be lost.
        var seesResult = Told(ben, CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE).Any(static told => told is [_, (int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD, ..]);
        Assert.That((ben.Scene!.Int("ID"), Perfect("Ben"), seesResult), Is.EqualTo((Meadow, 0, true)), "whoever had no line at the end gets a part of it at home, but no honours");
    }

    /// <summary>Scores and rewards on the way go by names.</summary>
    [Test]
    public void NobodyTakesAnotherNameInTheMiddleOfATrial()
    {
        var ann = Play("Ann");
        _server.World.Console.Run("level 8", Find("Ann"));
        var card = Find("Ann").ConstantText("ChangeNameItem").Split(',')[0];
        _server.World.Console.Run($"give {card} 5", Find("Ann"));
        ann.Requester.OnReady();
        Begin(ann, Bramble);
        Run();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_PHOTO_SIGH, 2, new WideStr("Wilma"));
        Run();
        // Both halves matter: the trial still runs, and all 5 cards are left, so the refused
        // change of name has cost nothing. Amounts are summed because the cards may lie in more
        // than one place.
        Assert.That((Find("Ann").Outing is not null, Find("Ann").Bag.Items.Where(item => item.Text("Config") == card).Sum(static item => item.Int("Amount"))), Is.EqualTo((true, 5)));
    }

    [Test]
    public void CompanyIsSoughtForATrialThatTheLeaderMayPass()
    {
        const int tooYoung = 100013, ended = 100512, leads = 100513;
        var (ann, ben) = PlayTogether(8);
        ann.TakeCustoms();
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH, 1, Lampmoth);
        Run();
        // A refused search must leave no trace: the target stays 0 as the team was made, and Ben's
        // client does not show that anything is sought.
        Assert.That((Told(ann).Single(), Find("Ann").Team!.Target, ben.Me.Int("AutoMatch")), Is.EqualTo((tooYoung, 0, 0)));
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH, 1, Bramble);
        Run();
        Assert.That((Find("Ann").Team!.Target, ben.Me.Int("AutoMatch")), Is.EqualTo((Bramble, 1)));
        ben.TakeCustoms();
        Tell(ben, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_AUTO_MATCH, 0, Bramble);
        Run();
        // Only the leader may call the search off. Ben gets exactly one message, which Single
        // demands, and the team goes on seeking.
        Assert.That((Told(ben).Single(), Find("Ann").Team!.Seeks), Is.EqualTo((leads, true)));
        Tell(ann, SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_DESTROY);
        Run();
        Assert.That((Told(ben).Single(), ben.Me.Int("AutoMatch")), Is.EqualTo((ended, 0)));
    }
}
