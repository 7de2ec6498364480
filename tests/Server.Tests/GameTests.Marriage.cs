/*
 * Takes couples through proposal, reservation, party, marriage and parting, by the messages a
 * client would send. PlayTwoFriends, PlayPromised and PlayWedding build on each other and leave
 * the pair ready to ask, promised or at the party, so each test begins at the stage it needs.
 * Progress is read from MarryStep on the server and from the notices a client gets; notices are
 * taken before an action so that old ones don't count. Console lines, SecondsAhead and Begins
 * stand in for long waits.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.C2S_MARRY_SUBMSG;
using static Vela.Client.MessageDefine.C2S_WeddingParty_SubMsg;

namespace Vela.Server.Tests;

public partial class GameTests // from the question to the party, and apart
{
    const int Copper1 = 5000; // what the first wedding costs

    /// <summary>
    /// The sub-message always goes first and the arguments follow it, as AtParty does for the
    /// party's own messages.
    /// </summary>
    static void Marry(TestClient client, C2S_MARRY_SUBMSG what, params Args args) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_MARRY, [(int)what, .. args]);
    static void AtParty(TestClient client, C2S_WeddingParty_SubMsg what, params Args args) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_WEDDING_PARTY, [(int)what, .. args]);

    /// <summary>
    /// As the tests go through them: 0 is free, 1 has asked, 2 promised, 3 has a reserved hour, 4
    /// is in the time of the party, 5 married. Find needs the person to be in the world.
    /// </summary>
    int StepOf(string name) => Find(name).Object.Int("MarryStep");

    void Line(string name, string line) => _server.World.Console.Run(line, Find(name));

    /// <summary>Two who could marry at once.</summary>
    (TestClient Ann, TestClient Ben) PlayTwoFriends()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        // Level, closeness and copper are just enough, so a test can spoil a single one of them
        // and see the matching refusal.
        Line("Ann", "level 19");
        Line("Ben", "level 19");
        Line("Ann", "closeness Ben 1000");
        Line("Ann", $"money 0 {Copper1}");
        Run();
        // Clears the notices that this preparation caused, since tests compare the last notice or
        // the whole list.
        Notices(ann);
        Notices(ben);
        return (ann, ben);
    }

    (TestClient Ann, TestClient Ben) PlayPromised()
    {
        var (ann, ben) = PlayTwoFriends();
        Marry(ann, C2S_MARRY_SUBMSG_PROPOSE, new WideStr("Ben"), 1);
        Run();
        // The 1 is the yes; both stand at step 2 afterwards.
        Marry(ben, C2S_MARRY_SUBMSG_PROPOSE_REPLY, new WideStr("Ann"), 1);
        Run();
        return (ann, ben);
    }

    (TestClient Ann, TestClient Ben) PlayWedding()
    {
        var (ann, ben) = PlayPromised();
        Marry(ann, C2S_MARRY_SUBMSG_ORDER_APPOINTMENT, 7);
        Run();
        // Starts the reserved party now instead of at its hour. It needs the appointment made just
        // before.
        Line("Ann", "wedding");
        Run(2.5f);
        foreach (var guest in new[] { ann, ben })
        {
            Marry(guest, C2S_MARRY_SUBMSG_JOIN_WEDDING);
            Run();
            // Joining changes the scene, so each guest has to report ready after the Run that
            // moves him and before he does anything there.
            guest.Requester.OnReady();
            Run();
            Notices(guest);
        }
        return (ann, ben);
    }

    /// <summary>
    /// Each case spoils one condition: closeness 999 is one short of 1000, and 5000 - 2000 leaves
    /// 3000 copper, too little for the price. The empty line leaves Ann as she is and has Ben go
    /// away instead.
    /// </summary>
    [TestCase("closeness Ben 999", MarriageNotice.NotClose)]
    [TestCase("money 0 -2000", MarriageNotice.TooDear)]
    [TestCase("", 0)]
    public void WeddingQuestionsThatAreRefusedCostNothing(string line, int notice)
    {
        var (ann, ben) = PlayTwoFriends();
        if (line.Length > 0)
            Line("Ann", line);
        // Read after the spoiling line, so the comparison shows only what the question itself
        // took.
        var copper = Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        // Zero marks the case of the absent partner; the notice to expect is filled in once Ben is
        // gone.
        if (notice == 0)
        {
            ben.Dispose();
            Run(1);
            notice = MarriageNotice.Away;
        }
        Marry(ann, C2S_MARRY_SUBMSG_PROPOSE, new WideStr("Ben"), 1);
        Run();
        Assert.That((Notices(ann).Last(), StepOf("Ann"), Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER)), Is.EqualTo((notice, 0, copper)));
    }

    [Test]
    public void AWeddingQuestionCostsNothingUntilItIsAYes()
    {
        var (ann, ben) = PlayTwoFriends();
        var copper = Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        Marry(ann, C2S_MARRY_SUBMSG_PROPOSE, new WideStr("Ben"), 1);
        Marry(ann, C2S_MARRY_SUBMSG_PROPOSE, new WideStr("Ben"), 1); // a second tap
        Run();
        // The price is held from the moment of asking, and the second tap must not take it again:
        // 5000 - 5000 leaves 0.
        Assert.That((StepOf("Ann"), StepOf("Ben"), Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER)), Is.EqualTo((1, 0, copper - Copper1)));
        // Long enough for the question to lapse, which sets Ann back to step 0 and returns the
        // copper.
        Run(122);
        Assert.That((StepOf("Ann"), Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER)), Is.EqualTo((0, copper)), "nobody answered");
        Notices(ben);
        // A yes after the question has lapsed must change nothing and only bring TooLate.
        Marry(ben, C2S_MARRY_SUBMSG_PROPOSE_REPLY, new WideStr("Ann"), 1);
        Run();
        Assert.That((StepOf("Ann"), Notices(ben).Last()), Is.EqualTo((0, MarriageNotice.TooLate)));
    }

    [Test]
    public void AWeddingMakesASpouseAndItLasts()
    {
        var (ann, _) = PlayWedding();
        // Scene 229 is the party; the couple is in it but not yet married.
        Assert.That((StepOf("Ann"), StepOf("Ben"), Find("Ann").Room!.Kind.ID), Is.EqualTo((4, 4, 229)));
        // Ends the party at once. That marries the two and puts them back in scene 11.
        Line("Ann", "wedding 1");
        Run(3);
        // Goes through Known and not Find, as the last check reads Ben while he isn't playing.
        string[] Spouses() => [_server.World.Known("Ann")!.Object.Text("MarryName"), _server.World.Known("Ben")!.Object.Text("MarryName")];
        Assert.That((StepOf("Ann"), Find("Ann").Room!.Kind.ID), Is.EqualTo((5, 11)));
        Assert.That(Spouses(), Is.EqualTo(new[] { "Ben", "Ann" }));
        ann.Requester.OnReady();
        Run();
        Notices(ann);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, (int)TeamInstanceType.Team_Couple, 1, 2);
        Run();
        Assert.That(Notices(ann), Is.EqualTo(new[] { MarriageNotice.OnlyTwo }), "alone nobody finds the bay");
        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That((StepOf("Ann"), Find("Ann").Spouse), Is.EqualTo((5, "Ben")));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_FRIEND, (int)FriendMsg.CS_FRIEND_REQUEST_DELETE_FRIEND, new WideStr("Ben"));
        Run();
        Assert.That(Find("Ann").IsFriend(_server.World.Person("Ben")!), "nobody strikes off a spouse");
        Line("Ann", "money 3 60");
        // With 1 Ann parts without waiting for an answer, which Ben couldn't give, as he hasn't
        // come back since the restart. The 60 given just before are there for this way.
        Marry(ann, C2S_MARRY_SUBMSG_BREAK_MARRY, 1);
        Run();
        Assert.That(Spouses(), Is.EqualTo(new[] { "", "" }), "also for whoever is away");
    }

    [Test]
    public void ThePostBringsWeddingGiftsOnceAlsoToWhoeverIsAway()
    {
        const string letter = "29002";
        var (_, ben) = PlayWedding();
        Line("Ann", "wedding 1");
        Run(3);
        // Ben leaves before any gift is due, so his must wait for him.
        ben.Dispose();
        Run(2);
        int Gifts(string name) => Find(name).Mails.Count(static mail => mail.Title == letter);
        // 7 * 86400 - 60 = 604740 seconds, a minute before the week is full; the next step adds
        // the missing 60.
        _server.World.SecondsAhead += 7 * 86400 - 60;
        Run(3);
        Assert.That(Gifts("Ann"), Is.Zero);
        _server.World.SecondsAhead += 60;
        Run(3);
        Assert.That(Gifts("Ann"), Is.EqualTo(1));
        // After the restart Ann must still have one gift and not a second, while Ben finds his on
        // coming back.
        StopServer();
        StartServer();
        Play("Ben");
        Play("Ann");
        Run(3);
        Assert.That((Gifts("Ann"), Gifts("Ben")), Is.EqualTo((1, 1)));
        foreach (var (days, fireworks) in new[] { (15, 1), (30, 3) })
        {
            // Assigned and not added, so the days count from the real clock: 15 days, then 30.
            _server.World.SecondsAhead = days * 86400;
            Run(3);
            // Picks the letters whose text ends in the day, such as ",15", and compares their
            // first item. Day 15 brings 105160004:1 and day 30 brings 105160004:3, and a second
            // letter for the same day would fail.
            foreach (var name in new[] { "Ann", "Ben" })
                Assert.That(Find(name).Mails.Where(mail => mail.Title == letter && mail.Text.EndsWith($",{days}")).Select(static mail => mail.Items.Split(',')[0]), Is.EqualTo(new[] { $"105160004:{fireworks}" }));
        }
    }

    [Test]
    public void WhoeverMissesTheWeddingReservesAgain()
    {
        var (ann, _) = PlayPromised();
        Marry(ann, C2S_MARRY_SUBMSG_ORDER_APPOINTMENT, 7);
        Run();
        Assert.That(StepOf("Ben"), Is.EqualTo(3));
        int[] Almonds() => [Find("Ann").CountOf("229001"), Find("Ben").CountOf("229001")];
        Assert.That(Almonds(), Is.EqualTo(new[] { 5, 5 }), "both get what the page shows");
        var marriage = _server.World.Weddings.Of(Find("Ann").Uid)!;
        // Moves the beginning back so that 4 seconds of the party remain. After Run(2) it still
        // goes on (step 4); after 5 more it is over, and the two are only promised again (step 2).
        marriage.Begins = _server.World.Weddings.Now - MarriageRules.PartySeconds + 4;
        Run(2);
        Assert.That(StepOf("Ann"), Is.EqualTo(4));
        Run(5);
        Assert.That(StepOf("Ann"), Is.EqualTo(2));
        Marry(ann, C2S_MARRY_SUBMSG_ORDER_APPOINTMENT, 9);
        Run();
        // The second reservation works, but the count stays at 5 and doesn't become 10.
        Assert.That((StepOf("Ann"), Almonds()[0]), Is.EqualTo((3, 5)), "once");
    }

    [Test]
    public void WhoeverIsOldEnoughNowHearsOfTheWeddingThatGoesOn()
    {
        PlayWedding();
        // Cid comes in while the party goes on and is still too young to be told; the queue is
        // emptied before the level changes, so the one message must come from growing up.
        var cid = Play("Cid");
        Run();
        cid.TakeCustoms();
        Line("Cid", "level 19");
        Run(2);
        Assert.That(cid.TakeCustoms().Count(static args => args is [(int)CallbackDefine.SERVER_CUSTOMMSG_MARRY, (int)S2C_MARRY_SUBMSG.S2C_MARRY_SUBMSG_BEGINING_WEDDING, ..]), Is.EqualTo(1));
    }

    [Test]
    public void TwoWhoAskToPartAtOnceNeedOneAnswer()
    {
        var (ann, ben) = PlayPromised();
        // With 0 each asks the other to agree, so two requests are open at once.
        Marry(ann, C2S_MARRY_SUBMSG_BREAK_MARRY, 0);
        Marry(ben, C2S_MARRY_SUBMSG_BREAK_MARRY, 0);
        Run();
        Marry(ben, C2S_MARRY_SUBMSG_REPOSE_BREAK, 1);
        // By now Ben's yes has parted them, and this further answer must leave both at 0.
        Marry(ann, C2S_MARRY_SUBMSG_REPOSE_BREAK, 1);
        Run();
        Assert.That((StepOf("Ann"), StepOf("Ben")), Is.EqualTo((0, 0)));
    }

    [Test]
    public void AWeddingHourIsForOneCouple()
    {
        var (ann, ben) = PlayPromised();
        var (cid, dan) = (Play("Cid"), Play("Dan"));
        Line("Cid", "level 19");
        Line("Dan", "level 19");
        Line("Cid", "closeness Dan 1000");
        // Has Dan ask Cid, as the yes that follows comes from Cid and names Dan.
        Line("Cid", "propose Dan");
        Marry(cid, C2S_MARRY_SUBMSG_PROPOSE_REPLY, new WideStr("Dan"), 1);
        Run();
        Marry(ann, C2S_MARRY_SUBMSG_ORDER_APPOINTMENT, 7);
        Run();
        Notices(cid);
        Marry(cid, C2S_MARRY_SUBMSG_ORDER_APPOINTMENT, 7);
        Run();
        // The hour is Ann's already, so Cid keeps step 2 and may choose another.
        Assert.That((StepOf("Cid"), Notices(cid)), Is.EqualTo((2, new[] { MarriageNotice.HourTaken })));
        // They may ask to come, and somebody lets them in.
        Marry(dan, C2S_MARRY_SUBMSG_ASK_INVITATION, new WideStr("Ann"), new WideStr("Ben"));
        Run();
        // Ben answers for the couple: either of the two can let guests in, and this message names
        // nobody.
        Marry(ben, C2S_MARRY_SUBMSG_ONEKEY_AGREE);
        Run();
        Line("Ann", "wedding");
        Run(2.5f);
        // Dan asked and was let in, so he reaches 229. Cid never asked and stays in 11, although
        // her own partner is invited.
        foreach (var (guest, scene) in new[] { (dan, 229), (cid, 11) })
        {
            Marry(guest, C2S_MARRY_SUBMSG_JOIN_WEDDING);
            Run();
            Assert.That(Find(guest.Me.Text("Name")).Room!.Kind.ID, Is.EqualTo(scene), "only whoever is invited");
        }
    }

    [Test]
    public void AThirdStaysOutOfTheBay()
    {
        var (ann, ben) = PlayWedding();
        Line("Ann", "wedding 1");
        Run(3);
        // The end of the party has changed their scene again, so both must report ready before the
        // bay is tried.
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Play("Cid");
        Line("Cid", "level 19");
        var team = new Team(Find("Ann"), target: 0);
        team.Add(Find("Ben"));
        team.Add(Find("Cid"));
        // Clears old notices first, so what is read after it belongs to this attempt alone.
        void Go()
        {
            Notices(ann);
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, (int)TeamInstanceType.Team_Couple, 1, 1);
            Run();
        }
        Go();
        Assert.That((Notices(ann).Last(), Find("Ann").Adventure is null), Is.EqualTo((MarriageNotice.OnlyTwo, true)));
        // Nothing but the third member changes between the two attempts, so he alone must have
        // been the obstacle.
        team.Remove(Find("Cid"));
        Run();
        Go();
        Assert.That((Notices(ann), Find("Ann").Adventure is not null, Find("Cid").Adventure is null), Is.EqualTo((Array.Empty<int>(), true, true)));
    }

    /// <summary>Also where the two have said yes already.</summary>
    [Test]
    public void APartyGoesOnAfterARestart()
    {
        var (ann, ben) = PlayWedding();
        // Near enough to the table to eat; from (0, 10) the same request is refused.
        Line("Ann", "goto 0 -18");
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_EAT);
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_DANCER, 2);
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_CEREMONY);
        Run();
        // The yes is given before the restart, while the party still goes on afterwards.
        AtParty(ben, C2S_WEDDING_PARTY_SUBMSG_RESPONSE_CEREMONY, 1);
        Run();
        StopServer();
        StartServer();
        ann = Play("Ann");
        Run(2.5f);
        ann.TakeCustoms();
        Marry(ann, C2S_MARRY_SUBMSG_JOIN_WEDDING);
        Run();
        ann.Requester.OnReady();
        Run();
        // Empties the queue, finds the newest party message of the wanted kind and drops the two
        // leading numbers. It throws if none has come, so each message can be looked for only
        // once.
        object?[] Last(S2C_WeddingParty_SubMsg what) => [.. ann.TakeCustoms().Last(args => args is [(int)CallbackDefine.SERVER_CUSTOMMSG_WEDDING_PARTY, int sub, ..] && sub == (int)what)[2..]];
        Assert.That(Find("Ann").Room!.Kind.ID, Is.EqualTo(229));
        // One meal gives 1, the dancer 10 and the ceremony 30, so the heat must still be 41 of 120
        // after the restart.
        Assert.That(Last(S2C_WeddingParty_SubMsg.S2C_WEDDING_PARTY_SUBMSG_PARTY_HOT), Is.EqualTo(new object[] { 1 + 10 + 30, 120 }));
        // Asked for once before the restart already, so the dancer must be refused as still
        // dancing.
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_DANCER, 2);
        Run();
        Assert.That(Notices(ann).Last(), Is.EqualTo(PartyNotice.Dances));
        // Ends the party although the ceremony was held before the restart; they leave it married,
        // at step 5.
        Line("Ann", "wedding 1");
        Run(3);
        Assert.That((StepOf("Ann"), Find("Ann").Room!.Kind.ID), Is.EqualTo((5, 11)));
    }

    [Test]
    public void AtAWeddingNobodyGetsMoreThanThereIs()
    {
        var (ann, ben) = PlayWedding();
        Line("Ann", "goto 0 10");
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_EAT);
        Run();
        Assert.That(Notices(ann), Is.EqualTo(new[] { PartyNotice.FarFromTable }));
        Line("Ann", "goto 0 -18");
        // One more than a guest may eat: five count and the sixth brings Full.
        for (var i = 0; i < 6; i++)
            AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_EAT);
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_DANCER, 2);
        // The first request got Danced, this one Dances, and only the first adds to the heat.
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_DANCER, 2);
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_FIREWORK, 2);
        Run();
        // Compares the whole list in order, so the five meals that were allowed must have brought
        // no notice.
        Assert.That(Notices(ann), Is.EqualTo(new[] { PartyNotice.Full, PartyNotice.Danced, PartyNotice.Dances, PartyNotice.NoFirework }));
        AtParty(ann, C2S_WEDDING_PARTY_SUBMSG_REQUEST_CEREMONY);
        Run();
        AtParty(ben, C2S_WEDDING_PARTY_SUBMSG_RESPONSE_CEREMONY, 1);
        Run();
        // The ceremony marries them at once, without waiting for the party to end.
        Assert.That((StepOf("Ann"), Find("Ben").Spouse), Is.EqualTo((5, "Ann")));
        var heat = ann.TakeCustoms().Last(static args => args is [(int)CallbackDefine.SERVER_CUSTOMMSG_WEDDING_PARTY, (int)S2C_WeddingParty_SubMsg.S2C_WEDDING_PARTY_SUBMSG_PARTY_HOT, ..]);
        // Five meals, one dancer and the ceremony make 45; the refused requests added nothing.
        Assert.That(heat[2..], Is.EqualTo(new object[] { 5 + 10 + 30, 120 }));
        // Whoever comes late may still be let in.
        var cid = Play("Cid");
        Line("Cid", "level 19");
        Marry(cid, C2S_MARRY_SUBMSG_ASK_INVITATION, new WideStr("Ann"), new WideStr("Ben"));
        Run();
        // Here Ann lets in one guest by name, while the party is already going on.
        Marry(ann, C2S_MARRY_SUBMSG_AGREE_INVITATION, new WideStr("Cid"));
        Marry(cid, C2S_MARRY_SUBMSG_JOIN_WEDDING);
        Run();
        Assert.That(Find("Cid").Room!.Kind.ID, Is.EqualTo(229));
        cid.Requester.OnReady();
        AtParty(cid, C2S_WEDDING_PARTY_SUBMSG_REQUEST_LEAVE);
        Run();
        Assert.That(Find("Cid").Room!.Kind.ID, Is.EqualTo(11));
        cid.Requester.OnReady();
        Run();
        // No second invitation is asked for: the first still holds after he has left.
        Marry(cid, C2S_MARRY_SUBMSG_JOIN_WEDDING);
        Run();
        Assert.That(Find("Cid").Room!.Kind.ID, Is.EqualTo(229), "and may come back while it goes on");
    }
}
