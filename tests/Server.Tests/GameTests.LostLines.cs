/*
 * Checks what survives when a player's line breaks, a loading screen hides messages or the server
 * restarts. The usual path is to act, replace the client through ComeBack, and then look at the
 * new client's messages with Told or at the server's player with Body. OnHeatBeat and OnReady mark
 * what a client has received or is ready for, so where they stand in a test decides whether a
 * message is told again.
 */
using static Vela.Client.CallbackDefine;

namespace Vela.Server.Tests;

public partial class GameTests // who comes back is a new object, but not a new person
{
    /// <summary>
    /// Reads the name before closing the line, drops the client from _clients and lets the server
    /// notice through Run. The result is a new TestClient, so callers must put it in place of the
    /// old one.
    /// </summary>
    TestClient ComeBack(TestClient client)
    {
        var name = client.Me.Text("Name");
        client.Dispose();
        _clients.Remove(client);
        Run();
        return Play(name);
    }

    /// <summary>
    /// Empties the whole queue and keeps only the given command. Messages of other kinds are lost
    /// with it, and a second call sees only what came since.
    /// </summary>
    static Args[] Told(TestClient client, CallbackDefine command) => [.. client.TakeCustoms().Where(told => told[0] is int id && id == (int)command)];

    [Test]
    public void WhatIsSaidBehindTheLoadingScreenIsHeardAfterwards()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        // The change of scene leaves her loading until OnReady, which is held back until after Ben
        // has spoken.
        Line(ann, $"scene {Tarn}");
        Run();
        ann.TakeCustoms();
        Body(ben).Say(ChatType.Private, "Is it cold?", "Ann");
        Run();
        Assert.That(Told(ann, SERVER_CUSTOMMSG_SPEECH), Is.Empty, "it would be lost there");
        ann.Requester.OnReady();
        Run();
        Assert.That(Told(ann, SERVER_CUSTOMMSG_SPEECH).Select(static told => told[3]), Is.EqualTo(new[] { "Is it cold?" }));
    }

    [Test]
    public void TheFallenStayWhereTheyAreWhateverBecomesOfTheLine()
    {
        const int nearby = 1;
        var ann = Play("Ann");
        Line(ann, "goto 12 -9");
        Line(ann, "spawn 600003");
        // Names the killer, whose ID the revive message must repeat after she comes back.
        Line(ann, "die 600003");
        Run();
        ann = ComeBack(ann);
        Assert.That((ann.Me.Int("Dead"), ann.Me.Long("HP")), Is.EqualTo((1, 0L)));
        Assert.That(Told(ann, SERVER_CUSTOMMSG_REVIVE).Single()[3..], Is.EqualTo(new object[] { 1, "600003" }));
        // Being dead must outlast the server too, not only the connection.
        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That(ann.Me.Int("Dead"), Is.EqualTo(1), "the next day, too");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REVIVE, 0, nearby);
        Run();
        Assert.That((ann.Me.Int("Dead"), ann.Me.Long("HP")), Is.EqualTo((0, ann.Me.Long("MaxHP"))));

        Line(ann, "revival 1"); // nobody is asked
        Line(ann, "die");
        ann = ComeBack(ann);
        Assert.That(ann.Me.Int("Dead"), Is.EqualTo(1));
        // No revive request is sent this time; the wait alone must raise her.
        Run(6);
        Assert.That(ann.Me.Int("Dead"), Is.EqualTo(0), "they rise by themselves");
    }

    [Test]
    public void OneComesBackWhereOneStoodWithoutWhatABattleLends()
    {
        var ann = Play("Ann");
        var run = _server.World.Open(Tarn, [Find("Ann")]);
        // Set before she enters, as the test expects her back in this very run after the line is
        // lost.
        run.TakesBack = true;
        run.Enter(Find("Ann"));
        Line(ann, "goto 9 -14");
        var place = Find("Ann").Place;
        // Three values set to 2 on the old object; the new one must start with 0 in each.
        foreach (var lent in new[] { "FlagCamp", "GVG_SkillEffect", "ChaosBattleTeamNo" })
            Line(ann, $"set Ann {lent} 2");
        Run();
        ann = ComeBack(ann);
        Assert.That((ann.Scene!.Int("ID"), Vector2.Distance(ann.Place, place) < 1), Is.EqualTo((Tarn, true)));
        Assert.That((ann.Me.Int("FlagCamp"), ann.Me.Int("GVG_SkillEffect"), ann.Me.Int("ChaosBattleTeamNo")), Is.EqualTo((0, 0, 0)));
    }

    [Test]
    public void WhatLiesOnTheGroundAndWhatWasWonComeAlong()
    {
        const string draught = "200001";
        const int oneDraw = 1, ofItems = 1, rewards = 1;
        var ann = Fighter("Ann", 40);
        Line(ann, "money 1 100000");
        Run(2);
        int Draughts() => Body(ann).Bag.Items.Where(static item => item.Text("Config") == draught).Sum(static item => item.Int("Amount"));
        var before = Draughts();
        // Left lying on purpose: nobody picks the three draughts up before the line goes.
        Line(ann, $"drop {draught} 3");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_LUCKY_DRAW, oneDraw, ofItems);
        _server.Step(); // it is heard, and the answer goes nowhere
        ann = ComeBack(ann);
        // At least 3, since the draw may have won some draughts as well.
        Assert.That(Draughts() - before, Is.GreaterThanOrEqualTo(3));
        Assert.That(Told(ann, SERVER_CUSTOMMSG_ITEM_REMIND).Count(static told => told[1] is rewards), Is.EqualTo(1));
        Run(2);
        // The heartbeat after Run confirms what has arrived, so the next return must not repeat
        // it.
        ann.Requester.OnHeatBeat();
        Run();
        Assert.That(Told(ComeBack(ann), SERVER_CUSTOMMSG_ITEM_REMIND), Is.Empty, "by now she has heard it");
    }

    [Test]
    public void WhatHadNoRoomInTheBagIsKeptElsewhere()
    {
        const string sword = "11010001";
        var ann = Play("Ann");
        // Fills each slot with swords, so the one dropped afterwards finds no place in the bag.
        while (Body(ann).Bag.FreeSlot > 0)
            Body(ann).Give(sword, 1);
        Line(ann, $"drop {sword} 1");
        var before = Body(ann).Storage.Items.Count();
        ann = ComeBack(ann);
        Assert.That(Body(ann).Storage.Items.Count(), Is.EqualTo(before + 1));
    }

    [Test]
    public void WhatGuildAndTeamHaveSaidIsToldAnew()
    {
        var (ann, bob, _, _) = Gather();
        new Team(Body(ann), 0).Add(Body(bob));
        Body(bob).Say(ChatType.Guild, "Bread is out.");
        Body(bob).Say(ChatType.Team, "Left or right?");
        ann = ComeBack(ann);
        // Throws away what came with her return, so that only the answer to the history request is
        // left.
        ann.TakeCustoms();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REQUEST_CHAT_HISTORY);
        Run();
        // Compares without regard to order, as guild and team talk may come in either one.
        Assert.That(Told(ann, SERVER_CUSTOMMSG_HISTORY_SPEECH).Select(static told => ((ChatType)(int)told[1]!, told[4])),
            Is.EquivalentTo(new[] { (ChatType.Guild, (object)"Bread is out."), (ChatType.Team, "Left or right?") }));
    }

    [Test]
    public void AGloveComesBackToItsOwnerWhateverBecameOfTheLine()
    {
        const int challenge = 0;
        var (ann, ben) = (Fighter("Ann"), Fighter("Ben"));
        Line(ann, "wrong Ben");
        Line(ann, "give 227001 1");
        // The challenge takes the glove out of the bag at once. Ben never answers, so after the
        // wait it must be back with Ann, although she is a new object by then.
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, challenge, new WideStr("Ben"));
        Run();
        int Gloves() => Body(ann).Bag.Items.Count(static item => item.Text("Config") == "227001");
        Assert.That(Gloves(), Is.EqualTo(0));
        ann = ComeBack(ann);
        Run(60);
        Assert.That(Gloves(), Is.EqualTo(1));
    }

    [Test]
    public void AChangedClientStrikesNoFoeTwiceWithOneHit()
    {
        const string skill = "11001";
        var ann = Play("Ann");
        Line(ann, "spawn 600003");
        var fox = Body(ann).Room!.Actors.OfType<Npc>().First(static npc => npc.Kind.ID == 600003);
        // Puts her right on the fox, so distance can't be why hits are refused.
        Body(ann).Put(fox.Place);
        Assert.That(Body(ann).UseSkill(skill, fox.Place));
        // One use of the skill is followed by 40 claimed hits on the same foe, and only one of
        // them may count.
        Assert.That(Enumerable.Range(0, 40).Count(_ => Body(ann).Hit(skill, number: -1, fox)), Is.EqualTo(1));
    }

    [Test]
    public void WhatTheWheelBringsIsToldAfterALostLine()
    {
        var ann = Fighter("Ann", 40);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_ROULETTE, (int)MessageDefine.EmMsgRouletteCS.EM_MSG_CS_ROULETTE_PICK, (int)MessageDefine.EmRoulettePickType.Free);
        _server.Step(); // it is heard, and the answer goes nowhere
        ann = ComeBack(ann);
        // The server must have recorded one win, and the new client must be told of it exactly
        // once.
        Assert.That((Body(ann).Record("roulette_won_rec").GetRowCount(), Told(ann, SERVER_CUSTOMMSG_ITEM_REMIND).Count(static told => told[1] is 1)), Is.EqualTo((1, 1)));
    }

    [TestCase(false)]
    [TestCase(true, Description = "the line dies behind a loading screen")]
    public void WhatIsWrittenToADeadLineIsReadWithTheNextOne(bool isLoading)
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        void Write(string text)
        {
            Body(ben).Say(ChatType.Private, text, "Ann");
            Run(3);
        }
        Write("Are you there?");
        // Confirms the first text. It must therefore be missing below, where only the second is
        // expected.
        ann.Requester.OnHeatBeat();
        Run();
        if (isLoading)
        {
            // She never calls OnReady after this, so the line dies while she still loads.
            Line(ann, $"scene {Tarn}");
            Run(3);
            ann.Requester.OnHeatBeat();
            Run();
        }
        _clients.Remove(ann); // nobody reads there any more, and the server hasn't noticed
        Write("The bread is out.");
        // Makes sure the text was written while the server still took the old line for a living
        // one, which is the case under test.
        Assert.That(Find("Ann").Profile.IsOnline);
        ann = Play("Ann");
        Assert.That(Told(ann, SERVER_CUSTOMMSG_SPEECH).Select(static told => told[3]), Is.EqualTo(new[] { "The bread is out." }));
    }
}
