/*
 * Games are closed in the middle of things, and the tests check what players own or are told when
 * they come back. Restart stops the server in an orderly way, while Kill starts another from what
 * was last saved; End chooses between them. After either one the old clients are of no use, so a
 * test calls Play again before it uses Find. Other tests move SecondsAhead to pass nights and
 * midnights. Sums are mostly compared with one taken before, so that other income doesn't count.
 */
using Vela.Client.Core.Net;
using static Vela.Client.MessageDefine;
using static Vela.Client.MoneyRecordData;

namespace Vela.Server.Tests;

public partial class GameTests // what is under way when the game is closed
{
    /// <summary>
    /// Rooms, outings and clients from before don't carry over; callers have to log in again.
    /// </summary>
    void Restart()
    {
        StopServer();
        StartServer();
    }

    /// <summary>The next one finds what was stored last: nobody has said that it ends.</summary>
    void Kill()
    {
        _server.Save();
        // The clients are dropped without Dispose, as that would tell the old server that they
        // leave. The new network keeps the old server's connections away from the new one.
        _clients.Clear();
        SocketNetwork.Current = new MemoryNetwork();
        StartServer();
    }

    void End(bool isKilled)
    {
        if (isKilled)
            Kill();
        else
            Restart();
    }

    [TestCase(false)]
    [TestCase(true)]
    public void WhoeverClosesTheGameInAVaultHasWhatWasFoundThere(bool isKilled)
    {
        var ann = Begin(12, CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, Vault(SingleCoppyType.CopperCoppy));
        var before = Find("Ann").Money(CapitalType.CAPITAL_COPPER);
        // The array keeps the first number of foes, which the expected share needs after most of
        // them are dead.
        var foes = Find("Ann").Room!.Actors.OfType<Npc>().ToArray();
        // One foe stays alive, so the vault isn't finished when the game closes.
        foreach (var foe in foes[1..])
            foe.Die(Find("Ann"));
        Run(1);
        End(isKilled);
        Play("Ann");
        Run(1);
        // The vault is worth 3000, shared evenly among its foes and rounded down: with 10 foes, 9
        // dead ones bring 2700.
        Assert.That(Find("Ann").Money(CapitalType.CAPITAL_COPPER) - before, Is.EqualTo(3000 * (foes.Length - 1) / foes.Length));
    }

    const string StarsTicket = "226001";

    /// <summary>Ann has given her only ticket, and is on her way into a vault.</summary>
    TestClient PayForStars()
    {
        // Returns before the vault has loaded. A caller that wants to be inside calls Arrive.
        var ann = Play("Ann");
        foreach (var line in (string[])["level 23", $"give {StarsTicket} 1"])
            _server.World.Console.Run(line, Find("Ann"));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, Vault(SingleCoppyType.StarsPalace));
        Run();
        return ann;
    }

    [TestCase(true, false)]
    [TestCase(true, true)]
    [TestCase(false, false, Description = "the vault is still loading")]
    public void ATicketThatHasBroughtNothingComesBack(bool hasBegun, bool isKilled)
    {
        var ann = PayForStars();
        if (hasBegun)
            Arrive(ann);
        // The ticket is taken at the request, so it is gone also while the vault is still loading.
        Assert.That(Find("Ann").CountOf(StarsTicket), Is.Zero);
        End(isKilled);
        Play("Ann");
        Assert.That(Find("Ann").CountOf(StarsTicket), Is.EqualTo(1));
    }

    /// <summary>
    /// The last two numbers are invitations and gold after the restart, and equal what she had
    /// before. In the third case she has no invitation, so the gold comes back and no invitation is
    /// made out of it.
    /// </summary>
    [TestCase(2, 1, 30, 1, 30, Description = "a VIP needs only an invitation")]
    [TestCase(0, 1, 30, 1, 30)]
    [TestCase(2, 0, 30, 0, 30, Description = "without one the VIP pays for it")]
    public void WhoeverClosesTheGameBeforeHisBossFallsHasBackAllThatItCost(int vip, int tickets, int gold, int ticketsAfterwards, int goldAfterwards)
    {
        const string invitation = "226003";
        var ann = Play("Ann");
        Line(ann, "level 28");
        Find("Ann").Object.Set("VipLevel", vip);
        // Adds the difference to what she has, so that she owns exactly the wanted gold.
        Find("Ann").AddMoney(CapitalType.CAPITAL_GOLD, gold - Find("Ann").Money(CapitalType.CAPITAL_GOLD));
        // Bound gold is emptied, so it can't pay in place of the gold that is checked.
        Find("Ann").AddMoney(CapitalType.CAPITAL_BIND_GOLD, -Find("Ann").Money(CapitalType.CAPITAL_BIND_GOLD));
        if (tickets > 0)
            Line(ann, $"give {invitation} {tickets}");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, (int)SingleCoppyC2SMsg.SINGLE_COPPY_C2S_QUERY_CHALLENGE, (int)SingleCoppyType.BossCoppy, 2);
        Arrive(ann);
        Assert.That((Find("Ann").CountOf(invitation), Find("Ann").Outing is null), Is.EqualTo((0, false)));
        Restart();
        Play("Ann");
        Assert.That((Find("Ann").CountOf(invitation), Find("Ann").Money(CapitalType.CAPITAL_GOLD)), Is.EqualTo((ticketsAfterwards, (long)goldAfterwards)));
    }

    [Test]
    public void WhoeverLeavesAVaultWithTheLastBlowHasItsReward()
    {
        var ann = Begin(12, CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, Vault(SingleCoppyType.CopperCoppy));
        var before = Find("Ann").Money(CapitalType.CAPITAL_COPPER);
        foreach (var foe in Find("Ann").Room!.Actors.OfType<Npc>().ToArray())
            foe.Die(Find("Ann"));
        // Sent right after the last foe has died, with no Run between, so the server has had no
        // time to finish the vault by itself.
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, (int)SingleCoppyC2SMsg.SINGLE_COPPY_C2S_GIVE_UP);
        Run(2);
        Assert.That((Find("Ann").Money(CapitalType.CAPITAL_COPPER) - before, Find("Ann").Record(DataViewRecordNameDefine.SingleCoppyChallengeRecord).GetRowCount()), Is.EqualTo((3000L, 1)));
    }

    /// <summary>
    /// The counterpart to ATicketThatHasBroughtNothingComesBack: whoever walks out by choice
    /// doesn't get the ticket again.
    /// </summary>
    [Test]
    public void WhoeverLeavesAVaultHasHadHisTicket()
    {
        var ann = PayForStars();
        Arrive(ann);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, (int)SingleCoppyC2SMsg.SINGLE_COPPY_C2S_QUERY_LEAVE);
        Run(2);
        Assert.That(Find("Ann").CountOf(StarsTicket), Is.Zero);
    }

    [Test]
    public void ABountyIsHuntedAlsoByThoseWhoReadItBeforeTheGameWasClosed()
    {
        Play("Ann");
        ScriptedPlayer.Add(Find("Ann").Room!, "Toren", job: 4, sex: 1, level: 30);
        _server.World.Bounties.Add(Party.Of(Find("Ann")), new("Wen", "Wen", 4, 2, 20, 0), price: 60);
        Restart();
        Play("Ann");
        // The hunter is a scripted player in a room that is gone with the old server, so he is
        // added again after each restart.
        ScriptedPlayer.Add(Find("Ann").Room!, "Toren", job: 4, sex: 1, level: 30);
        Run(30);
        // Single fails on a second hunter as well as on none, so the bounty must have been taken
        // up just once.
        Assert.That(_server.World.Bounties.Of(Find("Ann")).Single().Hunters.Single().Who.Name, Is.EqualTo("Toren"));

        Restart(); // while he is on his way
        Play("Ann");
        ScriptedPlayer.Add(Find("Ann").Room!, "Toren", job: 4, sex: 1, level: 30);
        Run(125);
        Assert.That(_server.World.Bounties.Of(Find("Ann")).Single().State, Is.EqualTo(MyWantedItemData.Completed));
    }

    /// <summary>
    /// Both ways out must pay the same 100: a lost line and a restart during the fight, or leaving
    /// after "timeup" before the end has been shown.
    /// </summary>
    [TestCase(false)]
    [TestCase(true)]
    public void TheArenaPaysAlsoWhoeverIsGoneBeforeTheLastBow(bool isLineLost)
    {
        var ann = Begin(20, CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, (int)MultiArenaC2SMsg.C2S_MULTI_ARENA_MSG_ENTRY_SCENE, 1);
        var before = Find("Ann").Money(CapitalType.CAPITAL_COPPER);
        _server.World.Console.Run("doors", Find("Ann"));
        Run(1);
        if (isLineLost)
        {
            ann.Dispose();
            Restart();
            Play("Ann");
        }
        else
        {
            _server.World.Console.Run("timeup", Find("Ann"));
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_MULTI_ARENA, (int)MultiArenaC2SMsg.C2S_MULTI_ARENA_MSG_LEAVE);
            Run(10);
        }
        Assert.That(Find("Ann").Money(CapitalType.CAPITAL_COPPER) - before, Is.EqualTo(100));
    }

    /// <summary>The clock begins at midnight. She looks in at eight in the morning and at ten in the evening, and then not for some days.</summary>
    [TestCase(10, 420, 60, Description = "together what a day brings")]
    [TestCase(3, 60, 420, Description = "what is left of the day went before")]
    [TestCase(7 * 24, 1200, 480)]
    public void WhoeverLooksInTwiceOnADayHuntsInTheNightAllTheSameButNoMoreThanADayBrings(int hoursAway, int minutes, int minutesAfterwards)
    {
        // Logs out, moves the time and logs in again. The result is the minutes the offline
        // message names, or 0 if none came. Run before the jump lets the server note the hour at
        // which she left.
        int Return(int hours)
        {
            foreach (var client in _clients)
                client.Dispose();
            _clients.Clear();
            Run();
            _server.World.SecondsAhead += hours * 3600;
            var found = Play("Ann");
            Run(5);
            return found.TakeCustoms().FirstOrDefault(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO)?[1] as int? ?? 0;
        }
        Play("Ann");
        _server.World.Console.Run("level 30", Find("Ann"));
        // The clock begins at midnight, so this return is at 8 and the next at 22. What they bring
        // isn't checked, but it uses up the day.
        Return(8);
        Return(14);
        // The calls run in this order, the second 14 hours after the first. In the first two cases
        // they add up to 480 minutes, as 420 and 60 or 60 and 420. A week away brings 1200, and
        // the next return a full 480 again.
        Assert.That((Return(hoursAway), Return(14)), Is.EqualTo((minutes, minutesAfterwards)));
    }

    [TestCase(480, 480)]
    [TestCase(60, 60, Description = "it was used up on the day before")]
    public void WhoeverComesEachEveningHuntsEightHoursEachNight(int rest, int restAfterwards)
    {
        // She starts at nine in the evening, and each round comes back at the same hour a day
        // later.
        _server.World.SecondsAhead = 21 * 3600;
        Play("Ann");
        _server.World.Console.Run("level 30", Find("Ann"));
        Find("Ann").Object.Set("OfflineTotalTime", rest);
        for (var evening = 0; evening < 3; evening++)
        {
            _clients[0].Dispose();
            _clients.Clear();
            Run();
            _server.World.SecondsAhead += 24 * 3600;
            var ann = Play("Ann");
            Run(5);
            // Of the 24 hours away 480 minutes are paid each time. What was left in
            // OfflineTotalTime, 480 or 60, stays the same from evening to evening.
            Assert.That((ann.TakeCustoms().First(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO)[1], Find("Ann").Object.Int("OfflineTotalTime")), Is.EqualTo((480, restAfterwards)));
        }
    }

    [Test]
    public void ALineThatBreaksAtMidnightMakesNoMorning()
    {
        Play("Ann").Dispose();
        _clients.Clear();
        // Five seconds before midnight. She comes and goes at once, and the ten seconds below
        // carry the server past midnight without her.
        _server.World.SecondsAhead = 24 * 3600 - 5;
        Play("Ann").Dispose();
        _clients.Clear();
        Run(10);
        var ann = Play("Ann");
        Run(5);
        // Tib's mail is there, but there is no report of a hunt, as she was away for a few seconds
        // only.
        Assert.That((Find("Ann").Mails.Count(static mail => mail.Sender == "Tib") > 0, ann.TakeCustoms().Any(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO)), Is.EqualTo((true, false)));
    }

    [Test]
    public void MidnightTakesNeitherASoulThatIsBeingGatheredNorTheWayIntoTheAbyss()
    {
        const int pool = 507, abyss = 506, commonSoul = 1;
        var ann = Begin(60, CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, (int)CS_PoolBOSS_MSG.BS_C2S_ENTER_SCENE, pool);
        var (player, kind) = (Find("Ann"), _server.World.Tables.Get<BeastSoulCollectData>().GetTemplate(commonSoul)!);
        // NpcId lists several kinds with commas, so the numbers are compared whole: 12 must not
        // match 123.
        var soul = player.Room!.Actors.OfType<Npc>().First(npc => kind.NpcId.Split(',').Contains(npc.Kind.ID.ToString()));
        player.Put(soul.Place);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, (int)CS_PoolBOSS_MSG.BS_C2S_REQUEST_COLLECT, soul.Id);
        // Half of the time passes before midnight and a full one after it, so the gathering is
        // surely done if the change of day didn't break it off.
        Run(kind.CollectTime / 2f);
        _server.World.SecondsAhead += 24 * 3600;
        Run(kind.CollectTime);
        Assert.That(player.Record("beast_soul_collect_rec").GetRow(0)?.GetInt32(1, 0), Is.EqualTo(1));

        // She has to be out of the pool and have arrived again before she can ask for the abyss.
        player.Outing!.Leave(player);
        Arrive(ann);
        _server.World.Console.Run($"give {player.ConstantText("NorthAbyssConsumeItem")} 9", player);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_NORTH_ABYSS, 0, abyss);
        Arrive(ann);
        player.Object.Set("AbyssFag", 0);
        player.Did(new Victory(soul));
        Run(1);
        _server.World.SecondsAhead += 24 * 3600;
        // One second longer than AbyssExitTime, so if the way out were still being counted she
        // would be gone by now.
        Run(player.Constant("AbyssExitTime") + 1);
        Assert.That(player.Room!.Kind.ID, Is.EqualTo(abyss));
    }

    [TestCase(false)]
    [TestCase(true)]
    public void AGloveThatWaitsForItsAnswerComesBackWhenTheGameIsClosed(bool isKilled)
    {
        const string glove = "227001";
        var (ann, _) = (Fighter("Ann"), Fighter("Ben"));
        Line(ann, "wrong Ben");
        Line(ann, $"give {glove} 1");
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REVENGE_RING, 0, new WideStr("Ben"));
        Run();
        // Ben has not answered, but the glove is already taken. Only because of that does the 1 at
        // the end show that it came back.
        Assert.That(Body(ann).CountOf(glove), Is.Zero);
        End(isKilled);
        Play("Ann");
        Assert.That(Find("Ann").CountOf(glove), Is.EqualTo(1));
    }

    [Test]
    public void TwoWhoPlayGoOnWhereTheyWereWhenTheGameWasClosed()
    {
        var (ann, ben) = PlayTwoFriends();
        Marry(ann, C2S_MARRY_SUBMSG.C2S_MARRY_SUBMSG_PROPOSE, new WideStr("Ben"), 1);
        Run();
        // Read after the proposal was paid for, so the refusal below must bring back exactly
        // Copper1.
        var copper = Find("Ann").Money(CapitalType.CAPITAL_COPPER);
        Restart();
        (ann, ben) = (Play("Ann"), Play("Ben"));
        Run(1);
        Assert.That(Told(ben, CallbackDefine.SERVER_CUSTOMMSG_MARRY).Count(static told => told[1] is (int)S2C_MARRY_SUBMSG.S2C_MARRY_SUBMSG_RECEVE_APPLY), Is.EqualTo(1), "he is asked again");
        // The 0 refuses, which takes both back to step 0 and returns the money.
        Marry(ben, C2S_MARRY_SUBMSG.C2S_MARRY_SUBMSG_PROPOSE_REPLY, new WideStr("Ann"), 0);
        Run();
        Assert.That((StepOf("Ann"), StepOf("Ben"), Find("Ann").Money(CapitalType.CAPITAL_COPPER) - copper), Is.EqualTo((0, 0, Copper1)));
    }

    [Test]
    public void ARaidThatEndsWithTheGameTellsLaterWhatItBrought()
    {
        Begin(15, CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, (int)TeamInstanceType.Team_Exp, 1, 2);
        _server.World.Console.Run("kill 80", Find("Ann"));
        Run(1);
        Restart();
        var ann = Play("Ann");
        Run(3);
        var result = Told(ann, CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE).Single(static told => told[1] is (int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD);
        // She is back on the meadow, and the message names what the raid taught her. The second
        // condition keeps two zeros from passing as equal.
        Assert.That((ann.Scene!.Int("ID"), result[5]), Is.EqualTo((Meadow, Find("Ann").FoundOf(Raid.Learned))).And.Not.EqualTo((Meadow, 0L)));
    }

    [Test]
    public void FindsOfASecretPlaceAreSharedWhenTheGameEndsBeforeAllHaveRolled()
    {
        BeginRollWithoutBen();
        Restart();
        Play("Ann");
        Play("Ben");
        // Who gets which find isn't fixed, so only the sum is: the items in the letters to both
        // must be three, none lost and none doubled.
        Assert.That(new[] { "Ann", "Ben" }.Sum(name => Find(name).Mails.Where(static mail => mail.Sender == "Mortise").Sum(static mail => mail.Items.Split(',').Length)), Is.EqualTo(3));
    }

    [TestCase(true)]
    [TestCase(false)]
    public void ABattleThatEndsWithTheGamePaysWhatWasWonSoFar(bool isChaos)
    {
        var ann = Fighter("Ann", 26);
        if (isChaos)
        {
            Chaos(ann, C2S_Sub_Match_Msg.C2S_SUB_MSG_REQUEST_APPLY, Alone);
            // An applicant alone is called after a few seconds; only then does Arrive have a
            // battle to enter.
            Run(6);
        }
        else
        {
            Waits(ann);
            Line(ann, "flags ask");
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_GENIE_BATTLE, 5, (int)BattleConfirmType.BATTLE_CONFIM_CONFIRM);
        }
        Arrive(ann);
        Line(ann, "doors");
        Run(1);
        var money = isChaos ? CapitalType.CAPITAL_SPIRIT : CapitalType.CAPITAL_GENIE;
        // Shows that the fight is under way and has paid nothing yet, so the money found after the
        // restart comes from its being closed.
        Assert.That((Body(ann).Outing is Battle { IsFighting: true }, Body(ann).Money(money)), Is.EqualTo((true, 0L)));
        Restart();
        Assert.That(Body(Play("Ann")).Money(money), Is.GreaterThan(0));
    }
}
