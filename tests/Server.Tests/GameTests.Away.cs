/*
 * Tests what outlasts an absence: a restart of the server, a player who has left, a damaged world
 * file, and a world clock that ran ahead and was set right. A test acts through client requests or
 * console lines, calls Run so that the world works through them, and then compares server state,
 * often as one tuple. StopServer followed by StartServer puts a new world over the stored one, so
 * clients must log in again and players must be looked up anew. Clock tests move SecondsAhead, and
 * the order of those moves is what they test.
 */
using System.Runtime.CompilerServices;
using Vela.Server.Protocol;
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // players come and go, and so does the game
{
    void LearnFrom(TestClient pupil, string master)
    {
        pupil.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERAPRTC_REQUEST_ADD_MASTER, new WideStr(master));
        Run(3); // those whom nobody plays think about it
    }

    /// <summary>
    /// Ties Ann to a villager as pupil, friend and giver, then checks that both sides of those ties
    /// are the same after a restart.
    /// </summary>
    [Test]
    public void VillagersRememberPlayersWhenTheGameBeginsAgain()
    {
        var ann = Play("Ann");
        _server.World.Console.Run("level 6", Find("Ann"));
        var villager = _server.World.Residents.First(static one => one.Level >= 12).Name;
        LearnFrom(ann, villager);
        _server.World.Console.Run($"apply {villager}", Find("Ann"));
        Run();
        Ask(ann, FriendMsg.CS_FRIEND_CONFIRM_ADD_FRIEND, villager, 0);
        Run();
        Find("Ann").Give(Daisy, 3);
        Ask(ann, FriendMsg.CS_FRIEND_SEND_GIFT, new WideStr(villager), int.Parse(Daisy), 3);
        Run();

        (int, int, int, int, int) Between()
        {
            // Everything is looked up at each call. The local function captures the variable ann
            // and not its first value, so after the restart it reads the new client and the new
            // villager.
            var there = _server.World.Person(villager)!;
            int Rows(string record) => ann.Me.GetTable(record)!.GetRowCount();
            return (Rows("master_rec"), Rows("masteraprtc_task"), there.Object.Int(Player.Charm), there.Object.Int("GiftsToday"), there.Record("friend_rec").GetRowCount());
        }
        var before = Between();
        // The charm is compared with itself and so isn't checked here. The other four are fixed:
        // one master, three tasks, the three daisies counted as gifts of today, and one friend on
        // the villager's side.
        Assert.That(before, Is.EqualTo((1, 3, before.Item3, 3, 1)));
        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That(Between(), Is.EqualTo(before));
    }

    [Test]
    public void SomebodyIsAlwaysALittleBetterThanThoseWhoPlay()
    {
        // The arrays are compared element by element, so a change in the order of the residents
        // would fail the test just as a changed level would.
        int[] Levels() => [.. _server.World.Residents.Select(static one => one.Level)];
        Play("Ann");
        var before = Levels();
        _server.World.Console.Run("grow 12", Find("Ann"));
        Assert.That(Levels(), Is.EqualTo(before), "there is enough in everybody's way");
        _server.World.Console.Run("grow 50", Find("Ann"));
        // For a player of level 50 the best resident reaches 53, three above, while the lowest
        // level stays where it was before.
        Assert.That((Levels().Max(), Levels().Min()), Is.EqualTo((53, before.Min())), "and whoever comes later meets somebody, too");
        // Growing to 20 would need no more than 23 by the same distance, so this shows that a
        // lower player doesn't pull the residents down from 53.
        _server.World.Console.Run("grow 20", Find("Ann"));
        Assert.That(Levels().Max(), Is.EqualTo(53), "nobody forgets anything");
    }

    [Test]
    public void WhoeverIsAwayGetsFlowersAndThePupilsThanks()
    {
        var (ann, ben) = AnnLearnsFromBen();
        Ask(ann, FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, new WideStr("Ben"), 0);
        Run();
        Ask(ben, FriendMsg.CS_FRIEND_CONFIRM_ADD_FRIEND, Find("Ann").Uid, 0);
        Run();
        // Ben has to be gone before the gift and the end of the lessons. Run lets the server
        // notice that he left, so what follows meets an absent player.
        ben.Dispose();
        _clients.Remove(ben);
        Run();
        Find("Ann").Give(Daisy, 3);
        Ask(ann, FriendMsg.CS_FRIEND_SEND_GIFT, new WideStr("Ben"), int.Parse(Daisy), 3);
        _server.World.Console.Run("practice", Find("Ann"));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MASTER_APPRENTICE, (int)CSMasterAprtMsg.CS_MASTERARPTC_INVITED_BECOME_MASTER);
        Run();
        // The restart comes before Ben's return, so the letters and the charm must come from the
        // store and not from memory.
        StopServer();
        StartServer();
        Play("Ben");
        // Intersect yields distinct titles, so 3 means that each of these letters came at least
        // once. Other letters in his box don't matter.
        Assert.That(Find("Ben").Mails.Select(static mail => mail.Title).Intersect(["16202", "16013", "16012"]).Count(), Is.EqualTo(3));
        // Three daisies gave three charm although he was away, and his row for the pupil is gone.
        Assert.That((Find("Ben").Object.Int(Player.Charm), Find("Ben").Record("apprentice_rec").GetRowCount()), Is.EqualTo((3, 0)));
    }

    [Test]
    public void AClockThatWasOnceAheadDoesNoLastingHarm()
    {
        const int year = 365 * 86400;
        var ann = Play("Ann");
        void ReadMails() => ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_RETRIEVE);
        Find("Ann").Post("Tib", "16003", "16003,Ann", "CapitalCopper:5");
        var world = _server.World;
        // The letter was posted by the true clock. She now looks at her mail a year later, which
        // must not cost her the letter once the clock is right again.
        world.SecondsAhead = year;
        ReadMails();
        // Both times are written by the wrong clock, so once it is set back they lie about a year
        // in the future. After the next login the date must read 0 and the row must be gone.
        Find("Ann").Object.Set("QuitGuildDate", world.Milliseconds / 1000);
        Find("Ann").Record("pet_travel_record").AddRow(1, 1, world.Milliseconds / 1000 + 600);
        Run();
        world.SecondsAhead = 0;
        Run(2);
        ReadMails();
        Run();
        _clients[0].Dispose();
        _clients.Clear();
        Run();
        ann = Play("Ann");
        Assert.That((Find("Ann").Mails.Count(static mail => mail.Title == "16003"), ann.Me.Long("QuitGuildDate"), Find("Ann").Record("pet_travel_record").GetRowCount()), Is.EqualTo((1, 0L, 0)));

        world.SecondsAhead = 40 * 86400; // and when it is true, letters end the next day
        ReadMails();
        Run();
        // The first look after 40 days still finds the letter, and only the look a day later,
        // below, finds it gone.
        Assert.That(Find("Ann").Mails.Count(static mail => mail.Title == "16003"), Is.EqualTo(1));
        world.SecondsAhead += 86400;
        ReadMails();
        Run();
        Assert.That(Find("Ann").Mails.Count(static mail => mail.Title == "16003"), Is.Zero);
    }

    [Test]
    public void WhatWasDoneWhileTheClockWasAheadDoesntTakeAYear()
    {
        var world = _server.World;
        int Specials() => world.Rows<SpecialRun>().Count(static run => run.State == OPActivityState.OPA_STATE_BEGIN);
        // The clock is moved before Ann first logs in, so all that her login and her requests
        // write down carries the wrong time.
        world.SecondsAhead = 365 * 86400; // from the first start on
        var client = Play("Ann");
        var ann = Find("Ann");
        Run(1);
        // Counted while the clock is ahead and compared at the end, so the same number must be
        // running once the clock is right.
        var specials = Specials();
        foreach (var line in (string[])["level 60", "money 1 5000", "set me HighestFloor 2", "set me HeroPedigreeSweepNum 1", "set me CloneCoin 0"])
            world.Console.Run(line, ann);
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_MONTH_INVESTMENT, (int)C2SMonthInvestmentMsg.C2S_MONTH_INVESTMENT_BUY);
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_BLESS, (int)C2SBlessMsg.C2S_BLESS_COPPER);
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_HERO_PEDIGREE, (int)C2S_Hero_Pedigree_SubMsg.C2S_HERO_PEDIGREE_SUBMSG_SWEEP, 0);
        Run(1);
        // Proves that the requests took effect and that something special was running. Without
        // this the zero expected of FreeTime at the end would show nothing.
        Assert.That((ann.Object.Int("MonthInvestmentDays"), ann.Object.Long("FreeTime") > 0, ann.Object.Long("TowerSweepTime") > 0, specials > 0), Is.EqualTo((1, true, true, true)));
        world.Console.Run("jail", ann);
        Run(1);

        world.SecondsAhead = 0;
        Run(30);
        // CloneCoin was set to 0 above, so the 3 has come since. IsHeld must be false although she
        // was jailed by the wrong clock.
        Assert.That((ann.Object.Int("MonthInvestmentDays"), ann.Object.Long("FreeTime"), ann.Record(DataViewRecordNameDefine.HeroRecord).GetRowCount(), ann.Object.Int("CloneCoin"), ann.IsHeld, Specials()),
            Is.EqualTo((1, 0L, 2, 3, false, specials)));
    }

    [Test]
    public void APartyThatBeganWhileTheClockWasAheadEndsWhenItIsRight()
    {
        // This must come before the wedding begins, so that the party's times are taken from the
        // wrong clock.
        _server.World.SecondsAhead = 365 * 86400;
        PlayWedding();
        Assert.That(Find("Ann").Room!.Kind.ID, Is.EqualTo(229));
        _server.World.SecondsAhead = 0;
        Run(3);
        Assert.That((Find("Ann").Room!.Kind.ID, StepOf("Ann")), Is.EqualTo((Meadow, (int)MARRY_STEP.MARRY_STEP_MARK)), "and they are married");
    }

    [Test]
    public void WhatEndsByAClockThatIsAheadGoesOnWhenItIsRight()
    {
        Play("Ann");
        var ann = Find("Ann");
        const int title = 11001, look = 32302;
        (bool, int, bool, bool) Has() => (ann.IsVip, ann.Object.Int("VipLevel"), ann.Record(DataViewRecordNameDefine.TitleRecordName).FindRow(title) >= 0, ann.HasLook(look));
        // The first two lines take seconds and the look takes days, so all three run for the same
        // 20 days.
        _server.World.Console.Run($"vip 3 {20 * 86400}", ann);
        _server.World.Console.Run($"title {title} {20 * 86400}", ann);
        _server.World.Console.Run($"look {look} 20", ann);
        _server.World.SecondsAhead = 365 * 86400;
        Run(2);
        Assert.That(Has(), Is.EqualTo((false, 0, false, false)));
        // Day 19 is one day short of the end, so everything must be back after it was gone on day
        // 365. Whatever ends these things may therefore not throw them away for good.
        _server.World.SecondsAhead = 19 * 86400;
        Run(2);
        Assert.That(Has(), Is.EqualTo((true, 3, true, true)));
        _server.World.SecondsAhead = 21 * 86400;
        Run(2);
        Assert.That(Has(), Is.EqualTo((false, 0, false, false)));
    }

    /// <summary>
    /// The step is the one to which Ann must return: 0 after an unanswered proposal, or the
    /// promised state after an appointment that nobody can keep.
    /// </summary>
    [TestCase(false, 0)]
    [TestCase(true, (int)MARRY_STEP.MARRY_STEP_YYHL)]
    public void NobodyWaitsAYearForAnAnswerOrAWedding(bool isReserved, int step)
    {
        _server.World.SecondsAhead = 365 * 86400;
        var (ann, _) = isReserved ? PlayPromised() : PlayTwoFriends();
        Marry(ann, isReserved ? C2S_MARRY_SUBMSG.C2S_MARRY_SUBMSG_ORDER_APPOINTMENT : C2S_MARRY_SUBMSG.C2S_MARRY_SUBMSG_PROPOSE, isReserved ? [7] : [new WideStr("Ben"), 1]);
        Run(1);
        // The request must first have moved her away from that step, or the last check would pass
        // without anything having happened.
        Assert.That(StepOf("Ann"), Is.Not.EqualTo(step));
        _server.World.SecondsAhead = 0;
        Run(3);
        Assert.That(StepOf("Ann"), Is.EqualTo(step));
    }

    [Test]
    public void WhenTheWorldsFileWasDamagedItsCopyGoesOnAndPlayersHearOfItOnce()
    {
        const string letter = "16005";
        var folder = Directory.CreateTempSubdirectory("vela-damaged-").FullName;
        StopServer();
        // A store in a folder of its own gives the test a file whose path it knows and may
        // overwrite.
        _store = new(folder);
        StartServer();
        Play("Ann");
        _server.World.Console.Run("level 7", Find("Ann"));
        StopServer();
        // The server is stopped before this, so it can't write over the damage. Level 7 can then
        // only come from the copy.
        File.WriteAllBytes(Path.Combine(folder, "world.db"), new byte[5000]);
        _store = new(folder);
        StartServer();
        // She logs in twice and must have one letter both times, which shows that the second login
        // doesn't post another.
        for (var i = 0; i < 2; i++)
        {
            var ann = Play("Ann");
            Assert.That((Find("Ann").Level, Find("Ann").Mails.Count(static mail => mail.Title == letter)), Is.EqualTo((7, 1)));
            _clients.Remove(ann);
            ann.Dispose();
            Run();
        }
        StopServer();
        // Exactly one error is expected, the one about the damage. The list is cleared because
        // that error belongs to the test.
        Assert.That(_errors, Has.Count.EqualTo(1).And.One.Contains("is damaged"));
        _errors.Clear();
        Directory.Delete(folder, recursive: true);
    }

    [Test]
    public void WhatFindsNoRoomComesByMailAsItWas()
    {
        var ann = Play("Ann");
        // ToArray takes a copy, since Remove changes the items while the loop goes through them.
        foreach (var item in Find("Ann").Bag.Items.ToArray())
            Find("Ann").Bag.Remove(item); // more would go to what it has
        FillBags(Find("Ann"));
        Find("Ann").Give(Coat, 1, color: 3, star: 2, isBound: true);
        Find("Ann").Give("200001", 7);
        // Makes room again, so that the coat and the seven others can be picked from the mail.
        foreach (var item in Find("Ann").Bag.Items.ToArray())
            Find("Ann").Bag.Remove(item);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SYSTEM_MAIL, (int)MailMsg.MAIL_SUB_MSG_PICK_ALL);
        Run();
        var coat = Find("Ann").Bag.Items.Single(static item => item.Text("Config") == Coat);
        Assert.That((coat.Int("ColorLevel"), coat.Int("Star"), coat.Int("BindStatus"), Owned(Find("Ann"), "200001")), Is.EqualTo((3, 2, 1, 7)));
    }

    /// <summary>
    /// Without inlining, the strong references to the client and the player end with this method's
    /// frame. Inlined, they could live on in the caller and keep the player from being collected.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    WeakReference ComeAndGo()
    {
        var client = Play("Ann");
        // These run for 1000000 seconds, more than eleven days, so they are still running when the
        // player leaves and could hold on to him.
        foreach (var line in (string[])["vip 3 1000000", "study .5 1000000", "title 11002 1000000"])
            _server.World.Console.Run(line, Find("Ann"));
        var player = new WeakReference(Find("Ann"));
        client.Dispose();
        _clients.Remove(client);
        Run();
        return player;
    }

    [Test]
    public void NobodyHoldsAPlayerWhoHasLeft()
    {
        // ToArray makes the five visits happen here, one after another, and not lazily during the
        // count.
        var before = Enumerable.Range(0, 5).Select(_ => ComeAndGo()).ToArray();
        Run(60);
        // An object with a finalizer is freed only by a collection after the finalizer has run, so
        // one round might not be enough.
        for (var i = 0; i < 3; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }
        Assert.That(before.Count(static player => player.IsAlive), Is.Zero);
    }
}
