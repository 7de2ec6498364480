/*
 * Checks what becomes of teams, bids, ladders, guilds, carts, orders and lessons when a role is
 * deleted or gets another name. Many tests give Ann or Bob something, call Delete, and let a new
 * role take the name with Play: the newcomer must neither inherit nor be blamed. Those that call
 * Rename check the opposite, that what was earned stays with the same role. Preparations go
 * through console lines or straight into the world's objects, and Run gives the server time
 * between the steps. Some tests restart the server as well, to see that the stored state agrees.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.CSGuildMsg;
using static Vela.Client.OPActivityType;

namespace Vela.Server.Tests;

public partial class GameTests // roles that are no more, and others who are called so next
{
    /// <summary>Whoever plays the role is sent away first.</summary>
    void Delete(string name)
    {
        // Logs in to the account of the same name, which takes the place of whoever is playing it.
        // LogIn leaves its client at the end of _clients, and its empty list of roles shows that
        // the deletion went through; an account with a second role would fail here.
        LogIn(name).Requester.OnDeleteRole(name);
        Run();
        Assert.That(_clients[^1].Roles, Is.Empty);
    }

    [TestCase(false)]
    [TestCase(true, Description = "somebody else takes the name")]
    public void ADeletedRoleLeavesItsTeamForGood(bool isNew)
    {
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        new Team(Body(ann), 0).Add(Body(bob));
        // Both leave, so the team is kept only for their return. Bob comes back in time, Ann is
        // deleted while away, and the lead must pass to him at once.
        foreach (var client in new[] { ann, bob })
            client.Dispose();
        Run(1);
        bob = Play("Bob");
        Delete("Ann");
        Assert.That((bob.Me.GetTable("team_rec")!.GetRowCount(), Body(bob).Team!.Leader.Name), Is.EqualTo((1, "Bob")));
        if (isNew)
            Assert.That(Body(Play("Ann")).Team, Is.Null);
        // Waits until the time for returning is over, then restarts: neither may bring the deleted
        // role back, so the account has one role if a new Ann was made and none otherwise.
        Run(Team.SecondsToReturn + 5);
        Restart();
        Assert.That(LogIn("Ann").Roles.Count(), Is.EqualTo(isNew ? 1 : 0));
    }

    [Test]
    public void WhoeverIsNoMoreBuysNoTreasure()
    {
        var (ann, xan) = (Fighter("Ann", 40), Fighter("Xan", 40));
        Line(ann, "money 1 100");
        Line(xan, "money 1 100000");
        Line(ann, "treasury");
        _server.World.Treasury.Bid(Body(ann), 0, 90);
        _server.World.Treasury.Bid(Body(xan), 0, 100_000);
        // Xan has outbid Ann and goes before the end. Ann must have her full 100 afterwards; if
        // her 90 had won in Xan's place, only 10 would be left.
        Delete("Xan");
        Line(ann, "treasury end");
        Assert.That(GoldOf("Ann"), Is.EqualTo(100));
    }

    [Test]
    public void ATreasureIsForWhoeverHasBidUnderWhateverName()
    {
        var ann = Fighter("Ann", 40);
        Line(ann, "money 1 100000");
        Line(ann, "treasury");
        _server.World.Treasury.Bid(Body(ann), 0, 90_000);
        // The bid is older than the name. Wilma must pay it and get the thing: 100000 less 90000
        // leaves 10000, and one treasure is hers.
        Rename(ann, "Ann", "Wilma");
        Line(ann, "treasury next");
        Assert.That((GoldOf("Wilma"), Find("Wilma").Own<WonTreasures>().Things.Count), Is.EqualTo((10_000, 1)));
    }

    /// <summary>Ann is everything to somebody, is deleted, and another one takes her name.</summary>
    [TestCase(false)]
    [TestCase(true, Description = "who was away then")]
    public void NobodyKnowsWhoeverIsNoMore(bool isAway)
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        Line(ann, "level 6");
        Line(ben, "level 12");
        Line(ann, "closeness Ben 1");
        Line(ben, "wrong Ann");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER, new WideStr("Ben"));
        Run();
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERARPTC_CONFIRM_MASTER_APPLY, new WideStr("Ann"), 0);
        Run();
        // Counts in each of Ben's four tables the rows that have Ann in column 1. The pattern with
        // var matches whatever comes and only gives the record a name, so the 0 after the colon is
        // never used.
        int[] Known() => [.. new[] { "friend_rec", DataViewRecordNameDefine.EnemyRecordID, "apprentice_rec", "masteraprtc_task" }.Select(record =>
            Find("Ben").Record(record) is var rows ? Enumerable.Range(0, rows.GetRowCount()).Count(row => rows.GetRow(row)!.GetWideStr(1, "") == "Ann") : 0)];
        Assert.That(Known(), Is.EqualTo(new[] { 1, 1, 1, 3 }));
        // If Ben is away, his tables can't be put right before his eyes; they have to be clear by
        // the time he is back. The new Ann comes before the count, so that a row kept by name
        // would show.
        if (isAway)
            ben.Dispose();
        Run();
        Delete("Ann");
        Play("Ann");
        if (isAway)
            Play("Ben");
        Assert.That(Known(), Is.EqualTo(new[] { 0, 0, 0, 0 }));
    }

    [TestCase(false)]
    [TestCase(true, Description = "they were deleted before the ladder forgot them")]
    public void WhoeverIsNoMoreStandsInNobodysWayOnTheLadder(bool isOld)
    {
        const int rivals = 3;
        static void AskArena(TestClient client, ArenaC2SMsg what) => client.Send(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, (int)what);
        // Puts nine places of nobody onto the ladder. The old way writes numbers that belong to no
        // role straight into the list and restarts; the other lets Bob enter by asking about
        // himself and deletes him, nine times over.
        for (var i = 0; i < 9; i++)
            if (isOld)
                _server.World.Own<Ladder>().Places = [.. Ladder.Of(_server.World).Places, $"{123456789 + i}"];
            else
            {
                AskArena(Play("Bob"), ArenaC2SMsg.ARENA_C2S_QUERY_SELF_INFO);
                Delete("Bob");
            }
        if (isOld)
        {
            _server.World.Own<Ladder>().Changed();
            Restart();
        }
        var ann = Fighter("Ann", 20);
        AskArena(ann, ArenaC2SMsg.ARENA_C2S_GET_CANDIDATE);
        Run();
        // Ann must still be offered three rivals, although the places next to hers belonged to
        // roles that are gone.
        Assert.That(ann.TakeCustoms().Single(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_ARENA_MSG, (int)ArenaS2CMsg.ARENA_S2C_REV_CANDIDATE_INFO, ..])[2], Is.EqualTo(rivals));
    }

    [Test]
    public void WhoWasRebornCanBeChallenged()
    {
        const int reborn = 11;
        var (ann, ben) = (Fighter("Ann", 20), Fighter("Ben", 20));
        // Changes the job behind the game's back, to see that the arena can set up an opponent
        // with this one too. The fight is made from Ben's profile, and he has to turn up in Ann's
        // room.
        Body(ben).Object.Set("Job", reborn);
        _ = new ArenaFight(Body(ann), Body(ben).Profile);
        Arrive(ann);
        Run(7);
        Assert.That(Body(ann).Room!.Players.Select(static player => player.Name), Has.Member("Ben"));
    }

    [Test]
    public void AFightForAPlaceEndsWithTheRole()
    {
        var (ann, ben) = (Fighter("Ann", 20), Fighter("Ben", 20));
        Line(ben, "rung 1");
        Line(ann, "rung 2");
        // Making the fight is enough to set it going, so the object isn't kept. Ann is deleted in
        // the middle of it, and the 30 seconds let it run out: Ben keeps the first place, and no
        // place may go to a role that is no more.
        _ = new ArenaFight(Body(ann), Body(ben).Profile);
        Arrive(ann);
        Delete("Ann");
        Run(30);
        Assert.That((Ladder.Of(_server.World).Places[0], Ladder.Of(_server.World).Places.Exists(_server.World.Roles.IsNoMore)), Is.EqualTo((Body(ben).Uid, false)));
    }

    [Test]
    public void APrizeIsForWhoeverHasWonIt()
    {
        const int notYet = 620502;
        Fighter("Ann", 30);
        _server.World.Console.Run($"special end {FarOnTheWay}");
        Run();
        // The ranking was closed while the first Ann stood in it at level 30. The new one has the
        // name but not the level, so asking for the prize must bring only the refusal.
        Delete("Ann");
        Assert.That(AskSpecial(Play("Ann"), OPACTIVITY_TYPE_RANK_LEVELUP, 2, FarOnTheWay), Is.EqualTo(new[] { notYet }));
    }

    [TestCase(false)]
    [TestCase(true)]
    public void AFlagStaysWithItsGuild(bool isOver)
    {
        var (ann, _, _, dan) = Gather();
        _server.World.NightFlags.Raise(2, "Crumpets");
        if (isOver)
            _server.World.Guilds.Find("Crumpets")!.End();
        else
        {
            // The constant lists several values separated by commas; the first is the item that
            // pays for another name.
            Line(ann, $"give {Body(ann).ConstantText("ENV_VALUE_CHANGE_GUILD_NAME_CARD").Split(',')[0]} 5");
            Ask(ann, CS_GUILD_CHANGE_NAME, new WideStr("Scones"));
            Run();
        }
        Line(dan, "money 1 100");
        // The name Crumpets is free again in both cases, and Dan founds a guild with it. A flag
        // kept by name would now be his; it must be with Scones instead, or with nobody if the old
        // guild has ended.
        Ask(dan, CS_GUILD_CREATE, new WideStr("Crumpets"), 2, new WideStr("!"));
        Run();
        (bool, bool) Flags() => (_server.World.NightFlags.Has("Scones"), _server.World.NightFlags.Has("Crumpets"));
        Assert.That((Body(dan).Guild!.Name, Flags()), Is.EqualTo(("Crumpets", (!isOver, false))));
        Restart();
        Assert.That(Flags(), Is.EqualTo((!isOver, false)));
    }

    [Test]
    public void VotesAreForWhoeverHasAskedForThem()
    {
        Gather();
        var guild = _server.World.Guilds.Find("Crumpets")!;
        (guild.Challenger, guild.Votes, guild.VoteEnds) = ("Bob", ["Cay"], _server.World.Seconds + 3600);
        Delete("Bob");
        Play("Bob");
        guild.LetIn(GuildMember.Of(Find("Bob")));
        Assert.That(guild.IsVoting, Is.False);
    }

    /// <summary>No error line, either.</summary>
    [Test]
    public void ACartIsForWhoeverSetOffWithIt()
    {
        SetOff(PlayByTheRoad(), GreenCarts);
        Run(1);
        Delete("Ann");
        PlayByTheRoad();
        SetOff(_clients[^1], GreenCarts);
        Run(1);
        // The cart of the deleted Ann is still on its way beside the one of the new Ann, hence two
        // convoys. After another 95 seconds at least one of them must have come to its end without
        // its owner.
        Assert.That((Stages, _server.World.Convoys.Count), Is.EqualTo(("100", 2)));
        Run(95);
        Assert.That(_server.World.Convoys.Count, Is.LessThan(2));
    }

    [Test]
    public void GuestsMissNothingWhenOneOfTheTwoIsNoMore()
    {
        const int notYet = 629110;
        var (ann, ben, cay) = (Play("Ann"), Play("Ben"), Play("Cay"));
        // The marriage is put into the world as it stands during a party, which spares the
        // proposal and the booking. Cay must be on the list of guests before joining.
        var marriage = new Marriage
        {
            One = Body(ann).Uid, Other = Body(ben).Uid, Step = MARRY_STEP.MARRY_STEP_WEDD, Begins = _server.World.Seconds, Guests = [Body(cay).Uid], Party = new() { IsOn = true, IsHeld = true },
        };
        _server.World.Rows<Marriage>().Add(marriage);
        Run(2);
        _server.World.Weddings.Join(Body(cay));
        Arrive(cay);
        Delete("Ann");
        // Drops what the deletion and the arrival have caused, so that the one notice left is the
        // answer to Cay's request. It shows that the request is answered although one of the
        // couple can't be found.
        Notices(cay);
        cay.Send(CustomHeader.CLIENT_CUSTOMMSG_WEDDING_PARTY, (int)C2S_WeddingParty_SubMsg.C2S_WEDDING_PARTY_SUBMSG_REQUEST_REPEAT_CG);
        Run();
        Assert.That(Notices(cay), Is.EqualTo(new[] { notYet }));
    }

    [Test]
    public void AnotherNameTakesNobodysShareOfTheGuildsBoss()
    {
        const string draught = "200002";
        var ann = ComeToHall("Ann");
        Line(ann, "boss");
        Run(2);
        var boss = Body(ann).Room!.Actors.OfType<Npc>().Single(static npc => npc.Kind.ID == MotherBrood);
        // The burning makes Ann one of those who have hurt the boss, and it happens before she
        // changes her name. If her share were noted under the name, Wilma would get no draughts
        // for it.
        boss.AddBuff("burning", by: Body(ann));
        Run(2);
        Rename(ann, "Ann", "Wilma");
        var before = Owned(Find("Wilma"), draught);
        boss.Die(Find("Wilma"));
        Run(2);
        Assert.That(Owned(Find("Wilma"), draught), Is.GreaterThan(before));
    }

    [Test]
    public void NobodyIsCongratulatedOnWhatAnotherHasReached()
    {
        var (ann, ben) = (Play("Ann"), Play("Ben"));
        Line(ann, "level 20");
        ben.Dispose();
        Run();
        Delete("Ann");
        Play("Ann");
        ben = Play("Ben");
        // Makes sure that there is something to bless. Without a row here the zero at the end
        // would prove nothing.
        Assert.That(Body(ben).Record(DataViewRecordNameDefine.SendBless).GetRowCount(), Is.GreaterThan(0), "he still knows of her");
        ben.Send(CustomHeader.CLIENT_CUSTOMMSG_BLESSING, (int)CSBlessSubMsg.C2S_BLESSING_SEND_BLESSING, -1);
        Run();
        Assert.That(Find("Ann").Record(DataViewRecordNameDefine.GetBless).GetRowCount(), Is.Zero);
    }

    [Test]
    public void WhoeverWasTheFirstOnAFloorStaysSo()
    {
        const int floor = 9;
        var ann = Fighter("Ann", 20);
        Tower.Pass(Body(ann), floor);
        Rename(ann, "Ann", "Wilma");
        Assert.That(_server.World.Own<TowerNames>().First[floor], Is.EqualTo("Wilma"));
        // Forgetting must clear both places where the name is kept: the ranking list and the first
        // on the floor.
        _server.World.Forget(Find("Wilma").Profile);
        Assert.That(Rankings.Of(_server.World, "tower_rank_list").Select(static row => row[0]!.ToString()), Has.None.Contains("Wilma"));
        Assert.That(_server.World.Own<TowerNames>().First[floor], Is.Not.EqualTo("Wilma"), "nor whoever is called so next");
    }

    [Test]
    public void AnotherNameSavesNobodyFromRevengeOnTheLadder()
    {
        var (ann, ben) = (Fighter("Ann", 20), Fighter("Ben", 20));
        Line(ben, "rung 2");
        Line(ann, "rung 1");
        Arena.StrikeBack(_server.World, Body(ben).Uid, Body(ann).Uid, wins: true);
        Rename(ben, "Ben", "Wilbur");
        // Ann still asks for the old name. The chance for revenge was noted between two Uids, so
        // the fight must come about although nobody is called Ben now.
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_ARENA_MSG, (int)ArenaC2SMsg.ARENA_C2S_CHALLENGE_SOMEONE, new WideStr("Ben"));
        Arrive(ann);
        Run(2);
        Assert.That(Body(ann).Outing, Is.InstanceOf<ArenaFight>());
    }

    // What is paid

    string OrderOf(TestClient client, string product)
    {
        // Each order needs a ticket of the account. The newest order is the last in the list, so
        // its id has to be read before another one is made.
        Body(client).Order(product, _server.World.Accounts!.GiveTicket(Body(client).Profile.Account));
        return _server.World.PayOrders.Of(Body(client).Uid)[^1].Id;
    }

    [Test]
    public void NobodyDrivesOutTheOrdersOfOthers()
    {
        var (ann, bob) = (Fighter("Ann", 60), Fighter("Bob", 60));
        var order = OrderOf(ann, "gold300");
        // Bob orders 501 times but has only two orders in the end, one for each product: ordering
        // the same thing again doesn't add to the list. Ann's older order must survive this flood
        // and still be payable.
        for (var i = 0; i < 501; i++)
            OrderOf(bob, i % 2 == 0 ? "gold100" : "gold300");
        Assert.That((_server.World.PayOrders.Pay(order, "Ann"), _server.World.PayOrders.Of(Body(bob).Uid).Length), Is.EqualTo((true, 2)));
    }

    [Test]
    public void NobodyPaysForARoleThatIsNoMore()
    {
        var order = OrderOf(Fighter("Ann", 60), "gold300");
        Delete("Ann");
        Assert.That(_server.World.PayOrders.Pay(order, "Ann"), Is.False);
    }

    [TestCase("thirdGift")]
    [TestCase("specialParcel", Description = "one that a special activity sells")]
    public void WhatIsSoldOnceIsPaidOnce(string product)
    {
        const int bigParcels = 20513;
        var ann = Fighter("Ann", 60);
        Line(ann, $"special start {bigParcels}");
        void Order()
        {
            var ticket = _server.World.Accounts!.GiveTicket("Ann");
            if (product == "thirdGift")
                ann.Send(CustomHeader.CLIENT_CUSTOMMSG_COMMERCE, (int)C2S_Commerce_Sub_Msg.CS_SHOP_PAY_PRODUCT_ORDER_REQ, product, ticket);
            else
                ann.Send(CustomHeader.CLIENT_CUSTOMMSG_OPA_LOGIC, (int)OPACTIVITY_TYPE_LIMIT_CHARGE, (int)C2S_OPALimitChargeMsg.C2S_OPA_LIMIT_CHARGE_MSG_BUY, bigParcels, 1, ticket);
            Run(.05f);
        }
        for (var i = 0; i < 5; i++)
        {
            // Two orders in quick succession, then payment of whatever is open, five times over.
            // That tries both ways to pay twice: two orders at once, and a new one after the first
            // was paid. One row in the table of payments must come of it.
            Order();
            Order();
            foreach (var order in _server.World.PayOrders.Of(Body(ann).Uid))
                _server.World.PayOrders.Pay(order.Id, "Ann");
        }
        Run(2);
        Assert.That(Body(ann).Record(PayRecordData.Table).GetRowCount(), Is.EqualTo(1));
    }

    // Lessons

    [Test]
    public void ALessonIsPaidOnce()
    {
        var (ann, ben) = AnnLearnsFromBen();
        // Counts the copper of both, because master and pupil may each be paid for a lesson.
        long Paid() => Copper(ann) + Copper(ben);
        var before = Paid();
        Line(ann, "practice");
        Run();
        var first = Paid() - before;
        Assert.That(first, Is.GreaterThan(0));
        // Parting and coming together again must not make the same lessons new. Three more rounds
        // leave the sum where it was after the first.
        for (var i = 0; i < 3; i++)
        {
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERARPTC_REQUEST_DELETE_MASTER, Body(ben).Uid);
            Run();
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER, new WideStr("Ben"));
            Run();
            ben.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERARPTC_CONFIRM_MASTER_APPLY, new WideStr("Ann"), 0);
            Run();
            Line(ann, "practice");
        }
        Run();
        Assert.That(Paid() - before, Is.EqualTo(first));
    }

    [Test]
    public void AVillagerLearnsFromEachMasterOnce()
    {
        const int nothingLeft = 616320;
        const string pupil = "Rosalind";
        // The master asks the villager here, not the other way round; the pauses give her time to
        // agree and then to finish. The result has all lesson letters so far, so a second call
        // that again gives one means that nothing was added.
        string[] Learn(TestClient master)
        {
            Line(master, "level 12");
            Notices(master);
            master.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER, new WideStr(pupil));
            Run(4);
            _server.World.Console.Run("practice", _server.World.Person(pupil));
            Run(42);
            return [.. Body(master).Mails.Select(static mail => mail.Title).Where(static title => title == "16012")];
        }
        var ann = Play("Ann");
        Assert.That(Learn(ann), Has.Length.EqualTo(1));
        Assert.That((Learn(ann).Length, Notices(ann)[0]), Is.EqualTo((1, nothingLeft)));
        Assert.That(Learn(Play("Ben")), Has.Length.EqualTo(1), "others have something to teach, too");
    }
}
