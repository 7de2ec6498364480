/*
 * Plays jail, hostage and night city scenes with a client and its server running side by side.
 * `Do` gives the server a text command, while requests of the player go out through
 * `MessageHandler` or `GameCommand`. Nothing is answered at once: `_game.Run` or `_game.RunUntil`
 * has to let time pass before `Role` (what the client knows) or `ServerRole` (what the server
 * holds) shows the result. A check placed before that wait would read the state from before the
 * request.
 */
namespace Vela.Client.Tests.Features;

/// <summary>Whoever has struck down too many sits in jail until the time is over, however it tries to leave.</summary>
public class JailTests : InWorldTests
{
    const int Jail = 228;

    /// <summary>
    /// Lets .6 seconds pass after the request so that the answer is in before the next assertion.
    /// That time also runs off a jail term, so the ranges below leave some slack.
    /// </summary>
    void Ask(Action request)
    {
        request();
        _game.Run(.6);
    }

    int Scene => ServerRole.Room!.Kind.ID;
    /// <summary>
    /// `inJailTime` is the moment when the term ends, on the same clock as `GetSconds`, so the
    /// difference is the seconds still to sit. It is 0 after release, which makes this far below
    /// zero.
    /// </summary>
    static int Left => Role.inJailTime - (int)UtilTools.GetSconds();

    /// <summary>
    /// The command returns before the journey is over, so this waits for the room of the server and
    /// for both sides of the role. Without that, `Left` could be read before the term has reached
    /// the client.
    /// </summary>
    void GoToJail(string by = "crime 50")
    {
        Do(by);
        _game.RunUntil(() => Scene == Jail && Role.IsRoleReady && ServerRole.IsReady);
        _game.Run(1);
    }

    [Test]
    public void NobodyWalksOutBeforeTheTime()
    {
        GoToJail();
        // The term for 50 crimes is 300 seconds; up to 20 may have gone by while the scene loaded.
        Assert.That(Left, Is.InRange(280, 300));
        Ask(MessageHandler.ConfirmLeaveJail);
        Ask(static () => MessageHandler.TransferCrossScene(11, 0, 0));
        Do("goto 0 -22");
        Assert.That(Scene, Is.EqualTo(Jail), "neither by asking, nor by the map or the stairs");
        // Being moved by command is no way out either: the role has to be back in jail and ready
        // before `free` is tried on it.
        Do("scene 11");
        _game.RunUntil(() => Scene == Jail && ServerRole.IsReady);
        // `free` ends the term but the role still has to ask. The same request that did nothing
        // above now leads to scene 11.
        Do("free");
        _game.Run(1.5);
        Ask(MessageHandler.ConfirmLeaveJail);
        _game.RunUntil(static () => GameSceneManager.sceneID == 11 && Role.IsRoleReady);
        Assert.That((Scene, Role.criminalValue, Role.inJailTime), Is.EqualTo((11, 0, 0)));
    }

    /// <summary>
    /// The role has 30 crimes before it is jailed. After `jail` none are left, while `jail 2`
    /// leaves the 30 as they were.
    /// </summary>
    [TestCase("jail", 0)]
    [TestCase("jail 2", 30, Description = "for a lost revenge")]
    public void ItPaysForItsCrimesOnlyWhenItSitsForThem(string reason, int crimes)
    {
        Do("crime 30");
        GoToJail(reason);
        Do("free");
        _game.Run(1.5);
        Ask(MessageHandler.ConfirmLeaveJail);
        _game.RunUntil(static () => GameSceneManager.sceneID == 11 && Role.IsRoleReady);
        Assert.That(Role.criminalValue, Is.EqualTo(crimes));
    }

    [Test]
    public void ABetTakesHalfAMinuteOrNothing()
    {
        GoToJail();
        Assert.That(Role.moneyData.MTSilver, Is.EqualTo(40), "lent for two bets");
        Do("jailbet 1");
        // Each bet costs 20 of the 40 silver, won or lost. After `jailbet 1` the bet on 0 takes no
        // time off and the bet on 1 takes 30 seconds. The 5 seconds of slack cover what passes
        // during the requests. A third bet that counted would bring the difference to 60, so
        // staying below 40 shows that it was refused.
        var before = Left;
        Ask(static () => MessageHandler.BeginGamble(0));
        Assert.That(before - Left, Is.LessThan(5));
        Ask(static () => MessageHandler.BeginGamble(1));
        Assert.That(before - Left, Is.InRange(30, 35));
        Ask(static () => MessageHandler.BeginGamble(1));
        Assert.That((before - Left < 40, Role.moneyData.MTSilver), Is.EqualTo((true, 0L)), "without silver there is no bet");
        Do("scene 11");
        _game.RunUntil(() => Scene == Jail && ServerRole.IsReady);
        _game.Run(1);
        Assert.That(Role.moneyData.MTSilver, Is.Zero, "and nobody gets more by coming back");
    }

    [Test]
    public void SilverForBetsStaysOwedUntilItIsPaidBack()
    {
        // Round one: 40 are lent and spent, so the role leaves owing 40. Round two: nothing new is
        // lent while that is open, so it starts with 0, then gets 100. Once it is out again the 40
        // have been taken back, and 60 remain.
        foreach (var (spent, had) in new[] { (40, 40L), (0, 0L) })
        {
            GoToJail();
            Assert.That(Role.moneyData.MTSilver, Is.EqualTo(had));
            Do($"money 2 {-spent}");
            if (spent == 0)
                Do("money 2 100");
            Do("free");
            _game.Run(1.5);
            Ask(MessageHandler.ConfirmLeaveJail);
            _game.RunUntil(static () => GameSceneManager.sceneID == 11 && Role.IsRoleReady);
        }
        Assert.That(Role.moneyData.MTSilver, Is.EqualTo(60));
    }

    /// <summary>
    /// Starting from 30 crimes and 100 gold, each crime costs 2 gold: 12 leave 18 crimes and 76
    /// gold, all 30 leave 40 gold. More than there are, zero or a negative count is refused as a
    /// whole and changes neither number.
    /// </summary>
    [TestCase(31, 30, 100)]
    [TestCase(0, 30, 100)]
    [TestCase(-5, 30, 100)]
    [TestCase(30, 0, 40)]
    [TestCase(12, 18, 76)]
    public void OnlyABadNameThatIsThereCanBeBoughtOff(int count, int crimes, int gold)
    {
        Do("money 1 100");
        Do("crime 30");
        Ask(() => MessageHandler.BuyOffCrime(count));
        Assert.That((Role.criminalValue, Role.moneyData.MGold), Is.EqualTo((crimes, (long)gold)));
    }

    [Test]
    public void WithAllOfItsCrimesGoesAllOfTheTime()
    {
        // At 2 gold each, 100 gold pays for exactly the 50 crimes bought off below. The first 25
        // are half of them and take half of the 300 seconds, hence 130 to 150 left.
        Do("money 1 100");
        GoToJail();
        Ask(static () => MessageHandler.BuyOffCrime(25));
        Assert.That(Left, Is.InRange(130, 150));
        Ask(static () => MessageHandler.BuyOffCrime(25));
        Assert.That(Left, Is.LessThanOrEqualTo(0));
    }

    [Test]
    public void VisitorsPleadForTheirOwnAndSplashTheOthers()
    {
        Do("level 20");
        Do("camp 1");
        // The first number says what is asked: 1 pleads for a prisoner and 2 splashes one, both by
        // name, while 3 in the request below brings the visitor to the jail.
        void Visit(int what, string name) => Ask(() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, [what, WideStr.Make(name)]));
        static int[] Counts() => [Role.pleadNum, Role.insultNum];
        Visit(1, "Silas");
        Assert.That(Counts(), Is.EqualTo(new[] { 0, 0 }), "not from the village");
        Ask(static () => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_PRISONER, [3]));
        _game.RunUntil(() => Scene == Jail && Role.IsRoleReady && ServerRole.IsReady);
        // None of these counts, even inside the jail: a plea for Cedric, who is not of the own
        // camp, one for a name that nobody has, a splash at Silas, who is of the own camp, and
        // either for Ann.
        foreach (var (what, name) in new[] { (1, "Cedric"), (1, "Ann"), (1, "Nobody"), (2, "Silas"), (2, "Ann") })
            Visit(what, name);
        Assert.That(Counts(), Is.EqualTo(new[] { 0, 0 }));
        // Seven pleas are sent and five count. The splash after them still counts, so the two have
        // separate limits.
        for (var i = 0; i < 7; i++)
            Visit(1, "Silas");
        Visit(2, "Cedric");
        Assert.That(Counts(), Is.EqualTo(new[] { 5, 1 }), "five pleas are enough for a day");
    }
}

public class HostageTests : InWorldTests
{
    [Test]
    public void AWalkThatAJourneyBreaksOffDoesNotCount()
    {
        Do("camp 1");
        Do("crowd 2");
        Do("hostage");
        // `HostageLevel` is negative for whoever leads, positive for the one being led and 0 for
        // others. `UsedKidnapNum` rises only when the walk is finished, as `hostage free` does at
        // the end; the change to scene 12 ends the walk but leaves the count at 0.
        Assert.That((ServerRole.Object.Int("UsedKidnapNum"), ServerRole.Object.Int("HostageLevel")), Is.EqualTo((0, -1)), "nor does one that the end of the game breaks off");
        Do("scene 12");
        Assert.That((ServerRole.Object.Int("UsedKidnapNum"), ServerRole.Object.Int("HostageLevel")), Is.EqualTo((0, 0)));
        Do("scene 11");
        Do("crowd 2");
        Do("hostage");
        Do("hostage free");
        Assert.That(ServerRole.Object.Int("UsedKidnapNum"), Is.EqualTo(1));
    }

    [Test]
    public void WhoeverStrikesDownTheOneWhoLeadsFreesTheOther()
    {
        Do("camp 1");
        Do("crowd 2"); // one for each camp
        Do("hostage led");
        Assert.That((Role.bKidnap, ServerRole.Mount()), Is.EqualTo((true, false)), "on foot");
        static int Of(Vela.Server.Player player, string property)
        {
            var value = 0;
            player.Object.QueryPropInt(property, ref value);
            return value;
        }
        // Here the role itself is led, so the leader is the one player in the room with a negative
        // level. He has to be found before he dies.
        var leader = ServerRole.Room!.Players.Single(static player => Of(player, "HostageLevel") < 0);
        Assert.That((Of(leader, "CrimeState"), Of(leader, "Nation")), Is.EqualTo((1, 2)));
        leader.Die(ServerRole);
        _game.Run(1.5);
        Assert.That((Role.bKidnap, ServerRole.Mount()), Is.EqualTo((false, true)));
    }

    [Test]
    public void WhoeverWantsAHostageBackHarmsNobodyElseAndGoesHome()
    {
        Do("camp 1");
        Do("crowd 2");
        Do("hostage");
        var hostage = ServerRole.Room!.Players.Single(static player => player.Object.Int("HostageLevel") > 0);
        Do("hostage rescue");
        var rescuer = ServerRole.Room!.Players.OfType<Vela.Server.ScriptedPlayer>().Single(static one => one.IsInBattle);
        // The level from his template is what the rescuer must have again once he is offline,
        // whatever he fought with. His `CrimeState` and `PKModel` must be back at 0 as well.
        var usual = _game.Server.World.Tables.Get<Vela.Server.ResidentData>().GetTemplate(rescuer.Name)!.Level;
        _game.RunUntil(() => ServerRole.IsDead, 60);
        _game.Run(1);
        Assert.That((hostage.HP == hostage.MaxHP, hostage.Object.Int("HostageLevel")), Is.EqualTo((true, 0)));
        _game.RunUntil(() => !rescuer.IsOnline, 60);
        Assert.That((rescuer.Level, rescuer.Object.Int("CrimeState"), rescuer.Object.Int("PKModel")), Is.EqualTo((usual, 0, 0)));
    }
}

public class NightCityTests : InWorldTests
{
    /// <summary>Whoever hunts by itself is sent to where its level does well, and not into a city where all may fight all.</summary>
    [Test]
    public void NobodyIsSentThereToHunt() =>
        Assert.That(Enumerable.Range(1, 100).Select(static level => SceneIdComparisionData.GetTplByLv(level)?.sceneId), Has.All.InRange(11, 16));

    /// <summary>
    /// A share of 30% has the plain words, 15% and exactly 10% the words for 20, and anything lower
    /// those for 10. That includes 4 of 1000, which is below one percent, and 0 of 0, where a plain
    /// division would fail.
    /// </summary>
    [TestCase(300, 1000, "NighCity_Behurt")]
    [TestCase(150, 1000, "NighCity_Behurt_20")]
    [TestCase(100, 1000, "NighCity_Behurt_20")]
    [TestCase(50, 1000, "NighCity_Behurt_10")]
    [TestCase(4, 1000, "NighCity_Behurt_10")]
    [TestCase(0, 0, "NighCity_Behurt_10")]
    public void AFlagInNeedAlwaysHasWords(long now, long most, string text) => Assert.That(MessageHandler.TextOfShare(MessageHandler.ShareOf(now, most)), Is.EqualTo(text));

    [Test]
    public void AGuildRaisesItsFlagAndHasItsThanksOnce()
    {
        Do("level 24");
        Do("guild Slow Lanterns");
        Do("scene 300");
        _game.RunUntil(() => ServerRole.IsReady && Role.IsRoleReady);
        UIManager.CreatePanel<PointInfoPanel>(true, [NightCityPointData.GetTpl(2)!]);
        _game.Run(1);
        Button Own() => UIManager.GetPanelScript<PointInfoPanel>()!.sceneObject.FindRecursively("flagBtn")!.Get<Button>()!;
        void Tap()
        {
            Own().onClick.Raise();
            _game.Run(1.5);
        }
        // One button does different things by turns: the first tap raises the flag, the second
        // brings 2500 copper, and the third brings nothing more.
        Tap();
        Assert.That(MessageHandler.sceneFlagDic[2].guildName, Is.EqualTo("Slow Lanterns"));
        var copper = Role.moneyData.MCopper;
        Tap();
        Assert.That(Role.moneyData.MCopper, Is.EqualTo(copper + 2500));
        Tap();
        Assert.That(Role.moneyData.MCopper, Is.EqualTo(copper + 2500), "once a day");
        Do("scene 11");
        _game.RunUntil(() => ServerRole.IsReady && Role.IsRoleReady);
        UIManager.CreatePanel<PointInfoPanel>(true, [NightCityPointData.GetTpl(3)!]);
        _game.Run(1);
        Assert.That(Own().sceneObject.activeSelf, Is.False, "from elsewhere nobody raises one");
    }

    [Test]
    public void WhoeverComesInTimeSavesTheFlag()
    {
        Do("level 24");
        Do("guild Slow Lanterns");
        Do("scene 300");
        _game.RunUntil(() => ServerRole.IsReady && Role.IsRoleReady);
        Do("goto 27 4");
        _game.Run(2);
        Assert.That(_game.Server.World.Own<NightFlagOwners>().Guilds, Does.ContainValue("Slow Lanterns"), "it is there when the game starts again");
        // The role must be away while the flag is struck, because its coming back is what restores
        // the flag to full health.
        Do("goto 0 -42");
        Do("flagraid");
        _game.Run(4);
        var flag = ServerRole.Room!.Actors.OfType<Npc>().Single(static npc => npc.IsFlag && npc.Object.Text("GuildName") == "Slow Lanterns");
        Assert.That(flag.HP, Is.LessThan(flag.MaxHP));
        Do("goto 27 4");
        _game.Run(2);
        Assert.That(flag.HP, Is.EqualTo(flag.MaxHP));
    }

    [Test]
    public void SixtyBeastsADayTeachTwice()
    {
        Do("level 24");
        Do("scene 300");
        _game.RunUntil(() => ServerRole.IsReady && Role.IsRoleReady);
        // Eight rounds of 8 make 64 beasts, four more than count. Each of the 60 is worth 8 + 6 *
        // 24 = 152 at level 24, together 9120.
        for (var i = 0; i < 8; i++)
        {
            Do("spawn 628401 8");
            Do("kill 12");
        }
        _game.Run(1);
        Assert.That((Role.NCAddExpNum, Role.NCAddExp), Is.EqualTo((60, 60 * (8L + 6 * 24))));
    }
}
