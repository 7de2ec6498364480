/*
 * Plays adventures for one or two people (vaults, raids, paths, tower fights, bosses) and checks
 * what is paid, counted and told when they end, often with a player's connection closed at that
 * moment. Begin brings Ann in by a client's request, while other tests build the outing
 * themselves. Console lines such as "kill" and "late" drive it to its end, Dispose cuts the line,
 * Run lets time pass, and Play or LogIn brings the player back. The role may be another object
 * after that, so the tests look it up again with Find or Body.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // adventures that end while somebody's line is down
{
    /// <summary>
    /// Level, item and VIP level are set before the request goes out, because the server judges the
    /// request by the role as it is then. Arrive finishes the change of scene, so the caller gets a
    /// client that already stands in the outing.
    /// </summary>
    TestClient Begin(int level, CustomHeader command, params Args arguments)
    {
        var ann = Play("Ann");
        foreach (var line in new[] { $"level {level}", "give 226003 1", "set me VipLevel 2" })
            _server.World.Console.Run(line, Find("Ann"));
        ann.Send(command, arguments);
        Arrive(ann);
        return ann;
    }

    /// <summary>
    /// A change of scene has two halves: the server sends the client off, and the client says with
    /// OnReady that it is there. The first Run makes room for the one, the second lets the server
    /// act on the other.
    /// </summary>
    void Arrive(TestClient client)
    {
        Run(1);
        client.Requester.OnReady();
        Run(1);
    }

    static Args Vault(SingleCoppyType type) => [(int)SingleCoppyC2SMsg.SINGLE_COPPY_C2S_QUERY_CHALLENGE, (int)type, 1];

    [TestCase(5)]
    [TestCase(90)]
    public void FindsOfAVaultWaitForWhoeverLostTheLine(float secondsAway)
    {
        var ann = Begin(12, CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, Vault(SingleCoppyType.CopperCoppy));
        // Looks Ann up at each call, since one value is read before the line is cut and the other
        // after she has logged in again.
        long Copper() => Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        _server.World.Console.Run("kill 80", Find("Ann"));
        // Read once the foes are dead, so the 3000 is what comes after that, and it is the same
        // whether she stays away 5 seconds or 90.
        var before = Copper();
        ann.Dispose();
        Run(secondsAway);
        ann = Play("Ann");
        Run(15);
        Arrive(ann);
        Assert.That((ann.Scene!.Int("ID"), Copper() - before), Is.EqualTo((Meadow, 3000L)));
    }

    /// <summary>It counts for the day when its player hears of it.</summary>
    [TestCase(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, 1)]
    [TestCase(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, 3)]
    public void NobodyBeginsAnotherBeforeHeHasHeardHowTheLastOneEnded(CustomHeader command, int stages)
    {
        Args arguments = command == CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY ? Vault(SingleCoppyType.CopperCoppy) : [(int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, (int)TeamInstanceType.Team_Boss, Bramble];
        var ann = Begin(12, command, arguments);
        for (; stages > 0; stages--)
        {
            // Time passes before the kill and not after it, so that the foes of the next stage can
            // come first: once for the vault, three times for the team's instance.
            Run(1);
            _server.World.Console.Run("kill 200", Find("Ann"));
        }
        ann.Dispose();
        Run(1);
        ann = LogIn("Ann");
        // The role is chosen but OnReady is held back, which leaves her in the state that the
        // first call of Goes is about.
        ann.Requester.OnChooseRole("Ann");
        // Sends the same request both times and judges by the scene alone: still in Meadow means
        // refused. OnReady lies between the two calls and has to make the difference.
        bool Goes()
        {
            Run();
            ann.Send(command, arguments);
            Run(1);
            return ann.Scene!.Int("ID") != Meadow;
        }
        var before = Goes();
        ann.Requester.OnReady();
        Assert.That((before, Goes()), Is.EqualTo((false, true)));
    }

    /// <summary>
    /// Asks for two souls one after the other, standing at each when she asks. The marks are in the
    /// order of asking, so 0 and 1 mean that the first was let go and the second is held. With
    /// fewer than two souls in the room the sequences differ in length and the test fails.
    /// </summary>
    [Test]
    public void WhoeverGathersAnotherSoulLetsGoOfTheOneBefore()
    {
        const int pool = 507;
        var ann = Begin(60, CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, (int)CS_PoolBOSS_MSG.BS_C2S_ENTER_SCENE, pool);
        // NpcId holds several ids in one string, parted by commas, so the kinds are compared as
        // text.
        var kind = _server.World.Tables.Get<BeastSoulCollectData>().GetData().First().NpcId.Split(',');
        var souls = Find("Ann").Room!.Actors.OfType<Npc>().Where(npc => kind.Contains(npc.Kind.ID.ToString())).Take(2).ToArray();
        foreach (var soul in souls)
        {
            Find("Ann").Put(soul.Place);
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_BEAST_SOUL, (int)CS_PoolBOSS_MSG.BS_C2S_REQUEST_COLLECT, soul.Id);
            Run();
        }
        Assert.That(souls.Select(static soul => soul.Object.Int("IsCollecting")), Is.EqualTo(new[] { 0, 1 }));
    }

    [Test]
    public void WhoeverRunsAwayWithTheCopperIsCaughtByHandAndNotByBlows()
    {
        var ann = Begin(12, CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, Vault(SingleCoppyType.CopperCoppy));
        var moths = Find("Ann").Room!.Actors.OfType<Npc>().Where(static npc => npc.CanFight).ToArray();
        Assert.That(moths, Has.Length.EqualTo(12));
        Assert.That(moths.Any(Find("Ann").IsEnemy), Is.False);
        // No blow is struck: she is put where the first moth is, and a fifth of a second is enough
        // to catch it. That not all twelve are dead shows that being near did it, and not
        // something that befell the whole room.
        Find("Ann").Put(moths[0].Place);
        Run(.2f);
        Assert.That((moths[0].IsDead, moths.All(static moth => moth.IsDead)), Is.EqualTo((true, false)));
    }

    [TestCase(CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY)]
    [TestCase(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE)]
    public void WhoeverLiesThereWhenTimeIsUpGetsUpToSeeWhatHeBringsHome(CustomHeader command)
    {
        Begin(15, command, command == CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY ? Vault(SingleCoppyType.BeautyCoppy) : [(int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, (int)TeamInstanceType.Team_Exp, 1, 2]);
        foreach (var line in new[] { "die", "late" })
            _server.World.Console.Run(line, Find("Ann"));
        // Kept before time goes on, so that the check can tell whether she is still in this very
        // outing once it is over.
        var outing = Find("Ann").Outing;
        Run(1);
        Assert.That((outing!.IsOver, Find("Ann").Outing == outing, Find("Ann").IsDead), Is.EqualTo((true, true, false)));
    }

    [Test]
    public void ARaidTellsLaterHowItEnded()
    {
        var ann = Begin(15, CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, (int)TeamInstanceType.Team_Exp, 1, 2);
        _server.World.Console.Run("kill 80", Find("Ann"));
        Run(1);
        ann.Dispose();
        Run(90);
        ann = Play("Ann");
        Run(3);
        // The pattern fixes the first two values, the callback and the sub-message, and lets
        // anything follow. So index 5 below is the fourth value after that pair.
        var results = ann.TakeCustoms().Where(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, (int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD, ..]).ToArray();
        Assert.That(results, Has.Length.EqualTo(1));
        Assert.That(results[0][5], Is.GreaterThan(0L), "what it learned there");
    }

    /// <summary>
    /// One kill before time is up pays nothing, two pay. The message and the item she holds are
    /// checked against the same flag, so one cannot say "paid" without the other.
    /// </summary>
    [TestCase(1, false)]
    [TestCase(2, true)]
    public void ARaidPaysWhoeverHasBeatenEnough(int times, bool isPaid)
    {
        var ann = Begin(15, CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, (int)TeamInstanceType.Team_Exp, 1, 2);
        for (var i = 0; i < times; i++)
        {
            Line(ann, "kill 80");
            Run(1);
        }
        Line(ann, "late");
        Run(1);
        var result = ann.TakeCustoms().Single(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_TEAM_INSTANCE, (int)S2C_TeamInstance_Sub_Msg.S2C_TEAM_INSTANCE_SUB_MSG_SHOW_REWARD, ..]);
        Assert.That((result[2] is not 0, Find("Ann").CountOf("226002") > 0), Is.EqualTo((isPaid, isPaid)));
    }

    [Test]
    public void ARaidThatWasBegunIsSpentOnItsPageAndInTheListOfTheDay()
    {
        const int timesUsed = 1, timesJoined = 1;
        var ann = Begin(15, CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_ENTRY, (int)TeamInstanceType.Team_Exp, 1, 2);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TEAM_INSTANCE, (int)C2S_TeamInstance_Sub_Msg.C2S_TEAM_INSTANCE_SUB_MSG_QUIT);
        Arrive(ann);
        // Finds a row by its key and reads one number of it; the constants above are the columns.
        // The "is var" only gives the record a name within the expression.
        int Told(string record, int key, int column) => Find("Ann").Record(record) is var rows ? rows.GetRow(rows.FindRow(key))!.GetInt32(column, 0) : 0;
        Assert.That((Told(DataViewRecordNameDefine.teamInsChallengeRecordData, (int)TeamInstanceType.Team_Exp, timesUsed), Told(DataViewRecordNameDefine.ActivityRecord, (int)DailyActivityType.ExpTeamZone, timesJoined)), Is.EqualTo((1, 1)));
    }

    [Test]
    public void TheCrazyWarIsSpentWithItsFirstStage()
    {
        const int war = 601;
        var ann = Begin(27, CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, (int)C2S_CRAZY.WF_C2S_ENTRY_SCENE);
        // After a score of 0 she leaves and gets in again, so the second round begins in the war.
        // After 10 the exit is counted, WildnessJoin becomes 1 and the next request leaves her in
        // Meadow.
        foreach (var (score, comesAgain) in new[] { (0, war), (10, Meadow) })
        {
            Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(war));
            Line(ann, $"crazy {score}");
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, (int)C2S_CRAZY.WF_C2S_EXIT_SCENE);
            Arrive(ann);
            Assert.That(ann.Me.Int("WildnessJoin"), Is.EqualTo(comesAgain == war ? 0 : 1), "as its page says");
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_WILDNESS, (int)C2S_CRAZY.WF_C2S_ENTRY_SCENE);
            Arrive(ann);
            Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(comesAgain));
        }
    }

    [Test]
    public void AnOwnBossTeachesWhatItPromises()
    {
        Begin(23, CustomHeader.CLIENT_CUSTOMMSG_SINGLE_COPPY, Vault(SingleCoppyType.BossCoppy));
        _server.World.Console.Run("kill 80", Find("Ann"));
        // Read between the kill and the next Run, so the 2600 has to come within the second that
        // follows.
        var before = Find("Ann").Object.Long("PlayerExp");
        Run(1);
        Assert.That(Find("Ann").Object.Long("PlayerExp") - before, Is.GreaterThanOrEqualTo(2600));
    }

    /// <summary>The line breaks with the last blow.</summary>
    [TestCase(false, 90, Description = "nobody comes back in time")]
    [TestCase(true, 90)]
    [TestCase(true, 20, Description = "the time of the path is up meanwhile")]
    public void WhoeverLosesTheLineWithTheLastBlowHasWonAllTheSame(bool isPath, float secondsAway)
    {
        const int path = 26501, secondsUntilFoesCome = 2;
        var ann = Fighter("Ann", 40);
        var kind = _server.World.Tables.Get<SecretItemData>().GetTemplate(path)!;
        // Built here and not asked for by the client, because the test needs the object itself for
        // RunOut once the line is cut.
        Outing outing = isPath ? new PathRun(Body(ann), kind) : new TowerFight(Body(ann));
        Arrive(ann);
        // A path has as many rooms as its pass row lists, a tower fight has one. The wait in each
        // round is needed because a kill before the foes have come would hit nobody.
        for (var rooms = isPath ? _server.World.Tables.Get<SecretPassData>().GetTemplate(kind.SceneID.ToString())!.Pass.Length : 1; rooms > 0; rooms--)
        {
            Run(secondsUntilFoesCome);
            Line(ann, "kill 200");
        }
        var before = Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER);
        ann.Dispose();
        Run(1);
        // Called a second after the line broke: whatever it does to the outing must not cost her
        // the win.
        outing.RunOut();
        Run(secondsAway);
        ann = Play("Ann");
        Run(2);
        Assert.That(Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_COPPER), Is.GreaterThan(before));
    }

    [Test]
    public void WhoeverLosesTheLineBeforeTheGuildsBossFallsHasHisShare()
    {
        const string draught = "200002";
        var (ann, ben) = (ComeToHall("Ann"), ComeToHall("Ben"));
        Line(ann, "boss");
        Run(2);
        var boss = Body(ann).Room!.Actors.OfType<Npc>().Single(static npc => npc.Kind.ID == MotherBrood);
        boss.Object.Set("HP", boss.MaxHP / 2);
        // Ben's part in the fight is entered under his profile while he is still there. The last
        // blow is Ann's and falls when he is gone, so it cannot be what earns him the draught.
        Body(ann).Room!.Run!.Damage[Find("Ben").Profile] = 1000;
        var before = Owned(Find("Ben"), draught);
        ben.Dispose();
        Run(1);
        boss.Die(Body(ann));
        Run(2);
        ben = Play("Ben");
        Assert.That((Owned(Find("Ben"), draught) > before, Told(ben, CallbackDefine.SERVER_CUSTOMMSG_ITEM_REMIND).Length), Is.EqualTo((true, 1)), "and he hears of it");
    }

    [Test]
    public void ABullThatIsHomeWasDrivenThereWhateverBecomesOfTheLine()
    {
        const int kind = 620010, pen = 620010, bullOfDay = 20007;
        var ann = Fighter("Ann", 40);
        var places = _server.World.Tables.Get<TargetPositionData>();
        // The two places are 620010 and 620021, that is 620010 + 11. No Run lies between Bring and
        // the cut of the line, so the arrival has to count although nobody is there when time goes
        // on.
        var drive = new BullDrive(Body(ann), kind, places.GetTemplate(pen)!, places.GetTemplate(pen + 11)!, 600);
        drive.Bring();
        ann.Dispose();
        Run(2);
        Play("Ann");
        Assert.That(DailyActivities.HasJoined(Find("Ann"), bullOfDay));
    }

    [Test]
    public void AChaosBossIsAlsoThatOfAMateWhoseLineIsDown()
    {
        var (ann, ben) = (Fighter("Ann", 26), Fighter("Ben", 26));
        // Both stand in one team. Ben goes after the boss was called and before Ann kills it, so
        // his row has to come from his place in the team.
        var battle = new ChaosBattle(_server.World, [[Body(ann), Body(ben)]]);
        Run(1);
        ann.Requester.OnReady();
        ben.Requester.OnReady();
        Run(2);
        Line(ann, "doors");
        Run(1);
        battle.CallBoss();
        ben.Dispose();
        Run(1);
        Body(ann).Room!.Actors.OfType<Npc>().Single(static npc => npc.IsBoss).Die(Body(ann));
        Run(1);
        Play("Ben");
        Assert.That(Find("Ben").Record(DataViewRecordNameDefine.ChaosBossKillRecordData).GetRowCount(), Is.EqualTo(1));
    }
}
