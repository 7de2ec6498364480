/*
 * Plays the server's part by hand to see how the client copes with late, repeated, missing or
 * unusual news. Say sends a message, Tell changes the server's objects and records, and Replace
 * swaps a configuration table; the tests then read the panels or the requests collected in Asked.
 * Tables, functions and levels are set before the panel or scene that reads them, as the order
 * decides what the client finds there. Many tests capture a value before the next step changes it
 * and compare several values in one tuple at the end. The battle tests at the end share Prepare,
 * AskForFlags and TimesAsked.
 */
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Bosses, vaults and the tower beside another server, and with other tables.</summary>
public class OutingsElsewhereTests : OwnServerTests
{
    const int Peaceful = 504, PeacefulBoss = 626411;

    /// <summary>
    /// The number of the sub-message goes first and the other values follow it flat: 600 and a kind
    /// after the sub-message make three values in all. The next two helpers do the same under their
    /// own callbacks.
    /// </summary>
    void SayVault(SingleCoppyS2CMsg what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_SINGLE_COPPY, [(int)what, .. more]);
    void SayTower(S2C_HEROPEDIGREE_SUBMSG what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_HERO_PEDIGREE, [(int)what, .. more]);
    void SayArena(MultiArenaS2CMsg what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_MELTI_ARENA, [(int)what, .. more]);

    /// <summary>
    /// Travels, then tells the time and runs two seconds, so a test that counts seconds has to
    /// reckon with these as well.
    /// </summary>
    void GoTo(int scene)
    {
        Travel(scene);
        TellTime();
        _game.Run(2);
    }

    [TestCase(AFMFunction.AFM_SECRET_BOSS, ChallengePanel.ChallengeType.VipBoss, 9, "CLIENT_CUSTOMMSG_ENTER_SECRET_SCENE [909]")]
    [TestCase(AFMFunction.AFM_ABYSS, ChallengePanel.ChallengeType.AbyssBoss, 6, "CLIENT_CUSTOMMSG_NORTH_ABYSS [0, 926]")]
    [TestCase(AFMFunction.AFM_BEAST_SOUL, ChallengePanel.ChallengeType.PoolBoss, 2, "CLIENT_CUSTOMMSG_BEAST_SOUL [0, 932]")]
    public void TheLastOfAllFloorsCanBeReached(AFMFunction function, ChallengePanel.ChallengeType tab, int floors, string asked)
    {
        // Scenes 901 to 909 and 921 to 926. The modes below split them into three, six and six:
        // the secret bosses have the first two groups, nine floors that end at 909, and the abyss
        // has the last, six floors that end at 926.
        IEnumerable<int> scenes = [.. Enumerable.Range(901, 9), .. Enumerable.Range(921, 6)];
        // The type is the scene less 930, so the pool's scenes 931 and 932 get the types 1 and 2,
        // while 901 gets -29.
        static string Bosses(IEnumerable<int> scenes) => $$"""[["ID","Type","sBossDataList"],{{string.Join(',', scenes.Select(static scene => $"""[{scene},{scene - 930},"BossID={PeacefulBoss} LevelLimit=0 AwardID=260311"]"""))}}]""";
        Replace<EnterBossSceneConfigData>($"""[["ID","Mode"],{string.Join(',', scenes.Select(static scene => $"[{scene},{(scene < 904 ? 1 : scene < 910 ? 2 : 3)}]"))}]""");
        Replace<SceneBossData>(Bosses(scenes));
        Replace<SecretBossData>(Bosses(scenes));
        Replace<BeastSoulBossData>(Bosses([931, 932]));
        Open(function);
        // The item's id is read from the configuration, so the test holds when another item is
        // named there.
        Do($"give {GameConfigManager.GetStrVal("NorthAbyssConsumeItem")} 9");
        var page = Show<ChallengePanel>(tab);
        var list = page.uiComBind!.Get<LoopList>("Floors")!;
        // A third cell must exist where there are more than two floors. The pool has two, so there
        // CellAt(2) has to be null.
        Assert.That((list.totalCount, list.CellAt(2) is not null), Is.EqualTo((floors, floors > 2)), "a third one looks in");
        // Brings the last floor into view first, because the row that is pressed next needs a
        // cell.
        list.RefillCells(floors - 1);
        Press(Row(page.uiComBind, "Floors", floors - 1).Get<Button>("Button"));
        Press(page, "Btn_Go");
        Assert.That(Asked, Does.Contain(asked));
        // Takes the errors that the made-up floors cause. One of another kind fails the test,
        // while no error at all passes, too.
        Assert.That(_game.TakeErrors(), Is.All.Contains("there is no text")); // for the names of these floors
    }

    /// <summary>At once: some servers answer late, and some not at all.</summary>
    [Test]
    public void WhoeverWaitsForAMatchNoLongerSeesNoMoreOfIt()
    {
        var waits = Main.sceneObject.FindRecursively("Img_time")!;
        // Says that a match is 60,000 away, which brings up the waiting sign that the next line
        // expects.
        Say(CallbackDefine.SERVER_CUSTOMMSG_CROSS_PVP, (int)S2C_PVP_SubMsg.S2C_PVP_SUBMSG_APPLY_COUNTDOWN, 60_000);
        Assert.That(waits.activeSelf);
        Press(waits.FindRecursively("Btn_close")!.Get<Button>());
        SayYes();
        // No answer is sent to the withdrawal, so the client must have cleared the sign and the
        // time by itself. The pause gives a count-down that still runs the chance to bring the
        // sign back.
        _game.Run(1.5);
        Assert.That((waits.activeSelf, Role.battleMatchTime, Asked.Last()), Is.EqualTo((false, 0, "CLIENT_CUSTOMMSG_CROSS_BATTLE_PVP [2]")));
    }

    /// <summary>Some servers name only those who are away.</summary>
    [Test]
    public void WhoeverIsNoLongerNamedIsThere()
    {
        Open(AFMFunction.AFM_SECRET_BOSS);
        var page = Show<ChallengePanel>(ChallengePanel.ChallengeType.VipBoss);
        // A list of one entry: the count 1, then the boss, its time, its scene and the name shown
        // as its killer.
        Say(CallbackDefine.SERVER_CUSTOMMSG_BOSS_INFO, (int)SC_BOSS_MSG.SC_SUBMSG_QUERY_BOSS_IN_SCENE, 1, PeacefulBoss.ToString(), -1L, Peaceful, new WideStr("Bo"));
        // A function and not a value, because the text has to be read again after the second
        // message.
        string State() => Row(page.uiComBind!, "UIScroll").Get<Text>("Tex_refresh")!.text;
        Assert.That((State().Contains("Away"), TextOf(page, "KillName")), Is.EqualTo((true, "Bo")));
        // The count is 0, so nobody is named. The boss from the first list must then stand there
        // again, with no killer.
        Say(CallbackDefine.SERVER_CUSTOMMSG_BOSS_INFO, (int)SC_BOSS_MSG.SC_SUBMSG_QUERY_BOSS_IN_SCENE, 0);
        Assert.That((State().Contains("Away"), TextOf(page, "KillName")), Is.EqualTo((false, "None")));
    }

    /// <summary>Their table may name the place where one collects, too.</summary>
    [Test]
    public void AllBossesOfAPoolAreListedAndItsPlaceOnce()
    {
        const int pool = 507, place = 626012;
        // Both tables may name the same boss, hence Distinct. Ten bosses at most are taken and the
        // place is put after them; as it is in the table already, the list may not add a row of
        // its own for it, and its length must equal that of this array.
        int[] all = [.. TemplateManager.GetTemplateData<SceneBossData>()!.GetBossItems().Concat(TemplateManager.GetTemplateData<SecretBossData>()!.GetBossItems()).Select(static boss => boss.BossID).Distinct().Take(10), place];
        // Has to come before the journey, so that the pool's panel is built from the new table.
        Replace<BeastSoulBossData>($"""[["ID","Type","sBossDataList"],[{pool},1,"{string.Join("; ", all.Select(static boss => $"BossID={boss} LevelLimit=1 AwardID=260317"))}"]]""");
        Travel(pool);
        _game.Run(1);
        Assert.That(Main.sceneObject.GetInChildren<CrossBossListPanel>()!.Get<UICommonBind>()!.Get<LoopList>("Rank")!.totalCount, Is.EqualTo(all.Length));
    }

    [Test]
    public void AroundABossThatAlwaysStandsThereItsRankingComesAtEachVisit()
    {
        const int lair = 218, meadow = 12;
        var boss = SceneFuncNpcData.GetSceneFuncNpcList(lair)!.First(static row => row.CheckPos == 1);
        Travel(lair);
        // The old coordinates and the role's position are taken together, before the row is
        // altered. The role's position is where travellers to the lair arrive.
        var (before, place) = ((boss.x, boss.y, boss.z), Role.Position);
        // Moves the boss to the place of arrival, so that the role is near it without a step.
        // Alter gets the old value, the new one and the setter for both.
        Alter(before, (place.X, place.Y, place.Z), to => (boss.x, boss.y, boss.z) = to);
        Alter(boss.Dynamic, (byte)0, to => boss.Dynamic = to);
        for (var visit = 1; visit <= 2; visit++)
        {
            // Leaves first, so that both visits are real arrivals, and the first one already finds
            // the altered row.
            Travel(meadow);
            Travel(lair);
            Meet();
        }
        Tell(() => Record(TaskRecordId).AddRow(TemplateManager.GetTemplateData<MainTaskData>()!.GetAll()![0].ID, (int)TaskStatus.TASK_STATUS_DOING, "0"));
        var role = Role;
        _game.Network.Cut();
        // The old role may still look ready just after the cut. Comparing with the one kept above
        // makes sure that the wait ends with the role from the new login.
        _game.RunUntil(() => Role is { IsRoleReady: true } && Role != role, seconds: 60);
        Meet();

        // The ranking must be open within five seconds of an arrival, be it by a journey or by a
        // new login.
        void Meet() => _game.RunUntil(static () => Main.sceneObject.GetInChildren<ActivityRankPanel>() is { IsOpened: true }, seconds: 5);
    }

    [Test]
    public void WhetherOneMayGoIsTheServersToSay()
    {
        // Opens both functions, but leaves the level where it is, so that the client has a reason
        // to refuse and must ask all the same.
        Open(AFMFunction.AFM_EXP_COPY, AFMFunction.AFM_COPPER_COPY);
        Press(Show<InstanceZoneTeamPanel>(InstanceZoneTeamPanel.ZoneType.Team_Exp), "btn_Join"); // at level 1
        SayYes();
        Press(Row(Show<InstanceZoneSinglePanel>().uiComBind!, "scroll_Events").Get<Button>("btn_Join"));
        Tell(() => ServerRole.Object.Set("CloneCoin", 1));
        Role.OnClickSweepBtn(null, 26501); // of which the record says nothing
        _game.Run(.5);
        // One request for each of the three presses, in whatever order and among whatever others.
        // In the last one, 26501 is the scene handed to OnClickSweepBtn.
        Assert.That(Asked, Is.SupersetOf(new[] { "CLIENT_CUSTOMMSG_TEAM_INSTANCE [1, 1, 1, 2]", "CLIENT_CUSTOMMSG_SINGLE_COPPY [1, 0, 1]", "CLIENT_CUSTOMMSG_QUERY_SCENE [6, 26501]" }));
    }

    [Test]
    public void InTheTowerTheServerSaysWhetherItGoesOn()
    {
        Tell(() =>
        {
            ServerRole.Object.Set("HighestFloor", 5);
            // The bound is inclusive: each kind from 0 up to gold gets 1000, so the purse is no
            // reason for the button to hold back.
            for (var kind = 0; kind <= (int)MoneyRecordData.CapitalType.CAPITAL_GOLD; kind++)
                Record(MoneyDataRecordId).AddRow(0, kind, 1000L);
        });
        var page = Show<HeroSweepPanel>();
        // The sweep must have begun before the button that ends it promptly is of use.
        SayTower(S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_BEGIN_SWEEP_SUC);
        Press(page, "Btn_Promptly");
        // The 3 told here comes back in the request that Btn_Continue sends: [0, 3].
        SayTower(S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_FAILUER, 3, 10000);
        var over = Shown<HeroOverPanel>();
        Assert.That(over.uiComBind!.Get<Button>("Btn_Continue")!.sceneObject.activeInHierarchy);
        _game.Run(.5); // one reads first
        Press(over, "Btn_Continue");
        Assert.That(Asked, Is.SupersetOf(new[] { "CLIENT_CUSTOMMSG_HERO_PEDIGREE [1, 1]", "CLIENT_CUSTOMMSG_HERO_PEDIGREE [0, 3]" }));
    }

    [Test]
    public void ASweepThatTheServerHasEndedMeanwhileIsOver()
    {
        Tell(() => ServerRole.Object.Set("HighestFloor", 9));
        SayTower(S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_BEGIN_SWEEP_SUC);
        // Kept from before the logout, to prove that a sweep was under way; otherwise Ready at the
        // end would say nothing. The server was only made to say that it began and has none to
        // tell of at the next login.
        var before = HeroSweep.State;
        _game.Login.ExitRole();
        // A role can be chosen when the login has come back to that stage, so the wait must stand
        // before the choice.
        _game.RunUntil(() => _game.Stage == LoginLauncher.LoginStage.ChooseRole);
        _game.ChooseRole("Ann");
        _game.RunUntil(static () => Role is { IsRoleReady: true });
        Assert.That((before, HeroSweep.State), Is.EqualTo((HeroSweep.Phase.Sweeping, HeroSweep.Phase.Ready)));
    }

    /// <summary>On an old path, from one room to the next.</summary>
    [Test]
    public void WhoFightsWithHisOwnHandsDoesSoInTheNextRoomToo([Values] bool isByItself)
    {
        GoTo(508);
        // Action stands for the room: 1 here and 2 further down, where the role should walk on if
        // it fights by itself.
        Tell(() => ServerRole.Object.Set("Action", 1));
        SayVault(SingleCoppyS2CMsg.SINGLE_COPPY_S2C_COUNTDOWN_FIGHT_TIME, 600, (int)SingleCoppyType.DailyTaskCoppy);
        _game.Run(10);
        Assert.That(Role.HangUp, "it has walked to those who wait there");
        // One of the two runs takes over by hand here. The other leaves the fighting as it began.
        if (!isByItself)
            Role.UseHangUp(HangUpType.Stop);
        var place = Role.Position;
        Tell(() => ServerRole.Object.Set("Action", 2));
        _game.Run(10);
        // Both values must equal isByItself: he who stopped it may neither be set fighting again
        // nor be moved more than 5 from his place.
        Assert.That((Role.HangUp, Vector3.Distance(place, Role.Position) > 5), Is.EqualTo((isByItself, isByItself)));
    }

    /// <summary>In the tower, from one try to the next.</summary>
    [Test]
    public void WhoFightsWithHisOwnHandsDoesSoOnTheNextFloorToo([Values] bool isByItself)
    {
        GoTo(513);
        // It fights by itself from the arrival on, which is the state that the stop below has to
        // end.
        Assert.That(Role.HangUp);
        if (!isByItself)
            Role.UseHangUp(HangUpType.Stop);
        // Death and rising are told one after the other, so that the client goes through both
        // changes and doesn't just find the last value.
        foreach (var isDead in new[] { 1, 0 })
            Tell(() => ServerRole.Object.Set("Dead", isDead));
        SayTower(S2C_HEROPEDIGREE_SUBMSG.S2C_HEROPEDIGREE_SUBMSG_CHALLENGE_COUNTDOWN, 0, 60_000);
        // Long enough for the new try to switch the fighting on again, which it may do just for
        // the one who hadn't stopped it.
        _game.Run(6);
        Assert.That(Role.HangUp, Is.EqualTo(isByItself));
    }

    /// <summary>The count-down begins outside, where he may still go through a door.</summary>
    [Test]
    public void WhoHasFoughtInTheTeamArenaMayRiseAgainAfterwards([Values] bool goesElsewhereFirst)
    {
        const int seconds = 20;
        // Has the server offer the dead panel and tells whether it came up. The answer is taken
        // before the panel is hidden, and it is hidden so that the next question doesn't find the
        // old one.
        bool IsAsked()
        {
            Say(CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_DEAD_PANEL, 0L, 1, "600001");
            _game.Run(1);
            var isAsked = UIManager.GetPanelScript<DeadPromptPanel>() is { isShowing: true };
            UIManager.HidePanel(nameof(DeadPromptPanel));
            return isAsked;
        }
        SayArena(MultiArenaS2CMsg.S2C_MULTI_ARENA_MSG_BEFORE_ENTRY_TIME, (long)seconds);
        // Either he goes through a door while the 20 seconds still run, or he waits them out where
        // he is. Both ways then lead into the arena.
        if (goesElsewhereFirst)
            GoTo(12);
        else
            _game.Run(seconds);
        GoTo(604);
        // Must be asked while he is in scene 604. The second question is put in the assertion,
        // after he has gone to scene 11, where the panel has to come again.
        var inArena = IsAsked();
        _game.Run(seconds);
        GoTo(11);
        Assert.That((inArena, IsAsked()), Is.EqualTo((false, true)));
    }

    /// <summary>When it ends may be told once for all floors, and which one it is a moment after the count-down.</summary>
    [Test]
    public void EachGroundOfTheTeamArenaHasItsFloorAndTheEndOfTheFight()
    {
        // Looks the panel up at each call, so it can be used when the arena's side panel is there,
        // after GoTo.
        string Text(string name) => Main.GetSpecialTabScript<TeamArenaSidePanel>()!.sceneObject.FindRecursively(name)!.Get<UIText>()!.text;
        // The end is told as seconds since midnight, 20 minutes from now. A few seconds later a
        // little over 19 minutes are left, so the text begins with "00:1".
        SayArena(MultiArenaS2CMsg.S2C_MULTI_ARENA_MSG_WAR_METER_INFO, 0, (long)ServerRole.World.Now.AddMinutes(20).TimeOfDay.TotalSeconds, 1);
        GoTo(604);
        SayArena(MultiArenaS2CMsg.S2C_MULTI_ARENA_MSG_BATTLE_READY_TIME, 0);
        // Comes after the ready time on purpose: the panel has to take up the floor when it
        // changes, not just when the fight begins.
        Tell(() => ServerRole.Object.Set("MultiArenaFloor", 2));
        _game.Run(2);
        Assert.That((Text("txt_CurStep"), Text("txt_FightCutDown").StartsWith("00:1")), Is.EqualTo(("Floor 2", true)));
    }

    /// <summary>His ranking takes the place of the count-down for a while.</summary>
    [Test]
    public void WhoWaitsForTheTeamArenaMayMeetABoss()
    {
        TellTime();
        SayArena(MultiArenaS2CMsg.S2C_MULTI_ARENA_MSG_BEFORE_ENTRY_TIME, 30L);
        Main.OnEnterBossFight();
        _game.Run(5);
        Main.OnExitBossFight(null);
        _game.Run(1.5);
        var page = Main.GetSpecialTabScript<TeamArenaSidePanel>()!.Get<UICommonBind>()!.Get<UICommonBind>("page_Prepare")!;
        // Of the 30 seconds, 5 and 1.5 have passed, so some 23 are left and the text reads 00:00:2
        // and one more digit. That shows both that the page is back and that its clock ran on
        // behind the ranking.
        Assert.That((page.sceneObject.activeSelf, page.Get<UIText>("txt_PrepareCutDown")!.text[..7]), Is.EqualTo((true, "00:00:2")));
    }

    /// <summary>Its scene also stands in the table of paths.</summary>
    [Test]
    public void AVaultIsLeftAsVaultsAre()
    {
        GoTo(516);
        // Tells which kind of vault this is; the way out must then send the vault's own request,
        // whatever the table of paths says of the scene.
        SayVault(SingleCoppyS2CMsg.SINGLE_COPPY_S2C_COUNTDOWN_FIGHT_TIME, 600, (int)SingleCoppyType.CopperCoppy);
        Press(Main.sceneObject.FindRecursively("QuitActivity")!.Get<Button>());
        SayYes();
        Assert.That(Asked, Does.Contain("CLIENT_CUSTOMMSG_SINGLE_COPPY [2]"));
    }

    /// <summary>Until then there stands when the visit before it began.</summary>
    [TestCase(512, SingleCoppyType.BossCoppy, "CountDown")]
    [TestCase(516, SingleCoppyType.CopperCoppy, "TxtTime")]
    public void AVaultHasItsClockAlsoWhereItsBeginningIsToldLater(int scene, SingleCoppyType kind, string clock)
    {
        GoTo(scene);
        // The record holds the beginning in seconds, while the server's clock counts milliseconds.
        var now = ServerRole.World.Milliseconds / 1000;
        var fight = Record(SingleCoppyFightRecord);
        // The visit before began 10,000 seconds ago. Measured against that, the 600 seconds of
        // this one are long over, so a clock that kept the old beginning would have no time left
        // to show.
        Tell(() => fight.AddRow((int)kind, 1, now - 10_000, 0));
        SayVault(SingleCoppyS2CMsg.SINGLE_COPPY_S2C_COUNTDOWN_FIGHT_TIME, 600, (int)kind);
        Tell(() => fight.Clear());
        Tell(() => fight.AddRow((int)kind, 1, now, 0));
        // The pattern takes 00:00 to 09:59, which fits a visit of 600 seconds that has just begun.
        Assert.That(Main.sceneObject.FindRecursively(clock)!.Get<Text>()!.text, Does.Match("^0[0-9]:[0-5][0-9]$"));
    }

    /// <summary>It may end before its time, and be told so twice.</summary>
    [Test]
    public void AChaosBattleEndsOnce()
    {
        const int fight = 1, end = 2;
        // Sets the phase at the server's scene, from where the client hears it as a changed
        // property.
        void Begin(int phase) => Tell(() => ServerRole.Room!.Scene.Set("BattleState", phase));
        GoTo(907);
        // The battle began 100 seconds ago, and it is set before the phase, so that the panel
        // finds the beginning when the fight starts.
        Tell(() => ServerRole.Room!.Scene.Set("StartTime", ServerRole.World.Milliseconds / 1000 - 100));
        Begin(fight);
        var panel = Show<ChaosBattlePanel>();
        Begin(end);
        // The reward panel has to come at the first end, and is closed, so that a second one would
        // be noticed.
        Shown<ChaosRewardPanel>().HideSelf();
        _game.Run(1);
        // The value is the same as before, so the property is sent by hand to tell the client of
        // the end once more.
        ServerRole.Send(_game.Server.World.Messages.Property(ServerRole.Room!.Scene, "BattleState"));
        _game.Run(1);
        Assert.That((TextOf(panel, "txt_CountDown"), UIManager.HasPanel<ChaosRewardPanel>()), Is.EqualTo(("00:00:00", false)));
    }

    /// <summary>It may be told after the end, and cleared while the player still looks at it.</summary>
    [Test]
    public void WhatTheLastBlowBringsStillShows()
    {
        static string Things(PanelLogic page)
        {
            return string.Join(' ', page.sceneObject.FindRecursively("root_Rewards")!.All<Text>().Select(static text => text.text));
        }
        SayVault(SingleCoppyS2CMsg.SINGLE_COPPY_S2C_CHALLENGE_END, 0, 60L, (int)SingleCoppyType.StarsPalace);
        var vault = Shown<InstanceZoneRewardPanel>();
        // The vault's end is told before any reward is, so the panel opens with nothing in it.
        Assert.That(Things(vault), Is.Empty);
        Tell(() => Record(SingleCoppyDropRecord).AddRow("200001", 3L, 0, 0));
        // Clears the record at once: the 3 that came with the row must stay on the open panel.
        Tell(() => Record(SingleCoppyDropRecord).Clear());
        Assert.That(Things(vault), Does.Contain("3"));
        vault.HideSelf();

        // Opened with a score of 0; the real score and the boss come afterwards, while it is open.
        var battle = Show<ChaosRewardPanel>(0);
        Tell(() => ServerRole.Object.Set("ChaosBattleScore", 40));
        Tell(() => Record(DataViewRecordNameDefine.ChaosBossKillRecordData).AddRow("627161", 1));
        var late = (TextOf(battle, "txt_Score"), Things(battle));
        battle.HideSelf();
        // A panel opened anew with the score 40 is the measure: what came late must look just as
        // if it had been there from the start.
        Assert.That(late, Is.EqualTo(("40", Things(Show<ChaosRewardPanel>(40)))));
    }

    /// <summary>These ask for just the values that they get everywhere.</summary>
    [Test]
    public void NoTextLacksAValue()
    {
        // Each text is cut down to its placeholders, so that what the callers hand over can be
        // read straight from the panels, and a missing value shows at once.
        Reword(("482", "{0}, {1}"), ("LevelLimit", "{0} {1}"), ("DailyTimes", "({0})"), ("PeopleLimit", "for {0}"), ("186", "a"), ("187", "b"), ("DailyZonePanel_SweepTip", "{0}!"), ("215", "{0}.{1}.{2}"));
        // One free chance, and a price of 70. The question that Btn_Go brings fills both places of
        // text 482 with that price, hence "70, 70".
        Replace<BossCoppyConfigData>("""[["ID","NpcId","SceneID","FreeChance","VipLevel","VipCost"],[1,626401,512,1,9,70]]""");
        Open(AFMFunction.AFM_EXP_COPY, AFMFunction.AFM_SINGLE_BOSS);
        Tell(() => ServerRole.Object.Set("Level", 30));

        var raid = Show<InstanceZoneTeamPanel>(InstanceZoneTeamPanel.ZoneType.Team_Exp);
        // At level 30 the demanded 15 is reached, so the colour for that stands before it. Only
        // the first four letters of the type are compared, as the number of people follows.
        Assert.That((TextOf(raid, "txt_Level"), TextOf(raid, "txt_Time"), TextOf(raid, "txt_Type")[..4]), Is.EqualTo(($"{TextColors.LevelReached} 15", "(2/2)", "for ")));
        Press(Show<ChallengePanel>(ChallengePanel.ChallengeType.PersonBoss), "Btn_Go");
        Assert.That(TextOf(Shown<SystemPrompt>(), "content"), Is.EqualTo("70, 70"));
        var over = Show<HeroOverPanel>(true, 1, 10, true, new int[0]);
        Assert.That((TextOf(over, "Txt_WResult").EndsWith(" a b"), TextOf(over, "Txt_WPower")), Is.EqualTo((true, "1380")));
        Assert.That(TextOf(Show<DailyZonePanel>(), "NeedMoney"), Is.EqualTo($"{GameConfigManager.GetIntVal("DailyZoneSweep")}!"));
        // Text 215 gets the month, the day and the time: the fifth of March at 7:08 becomes
        // "3.5.07:08".
        Assert.That(UtilTools.ConvertMoment(new(2030, 3, 5, 7, 8, 0)), Is.EqualTo("3.5.07:08"));
    }

    /// <summary>Near the world's boss, also while the page that sells it is closed.</summary>
    [Test]
    public void TheButtonIsMarkedWhileThereIsCourageToBuy()
    {
        // The mark is the button's first child, and whether it is active is read anew at each
        // call.
        static bool IsMarked() => Main.sceneObject.FindRecursively("btn_BuyExpBuff")!.transform.GetChild(0).sceneObject.activeSelf;
        GoTo(201);
        var atFirst = IsMarked();
        // With the highest number bought there is nothing left to buy, so the mark must go.
        Tell(() => ServerRole.Object.Set("WBEncourage", GameConfigManager.GetIntVal("WorldBossMaxBuyNum")));
        var atLast = IsMarked();
        // There is courage to buy again, so that at the next place the scene is the reason for the
        // missing mark.
        Tell(() => ServerRole.Object.Set("WBEncourage", 0));
        GoTo(12);
        Assert.That((atFirst, atLast, IsMarked()), Is.EqualTo((true, false, false)));
    }

    /// <summary>In each round: the signs are at hand by the second one.</summary>
    [Test]
    public void SignsLeadOutOfTheYards()
    {
        const int fight = 2, seconds = 3;
        GoTo(901);
        var signs = CampBattlePassData.GetDataByType(2, 2).Count;
        for (var round = 1; round <= 2; round++)
        {
            // Three seconds more than the time at which the guiding ends. After one second two of
            // them are left and the signs stand; after three more the count is one second below
            // that time, and they must be gone.
            Say(CallbackDefine.SERVER_CUSTOMMSG_GENIE_BATTLE, (int)S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_SHOW_COUNT_DOWN_TIME, GameConfigManager.GetIntVal("AsuraBattleOverGuideTime") + seconds, fight);
            _game.Run(1);
            Assert.That(Role.guideList, Has.Count.EqualTo(signs), $"round {round}");
            _game.Run(seconds);
            Assert.That(Role.guideList, Is.Empty);
        }
    }

    [TestCase(0, 2)]
    [TestCase(4, 0, Description = "the chaos battle has gates of its own")]
    public void WhoeverComesInTheFightFindsTheGatesOpen(int kind, int gates)
    {
        const int fight = 2;
        GoTo(901);
        // The kind has to be known before the count-down is told, as it decides whether gates are
        // opened.
        Tell(() => ServerRole.Room!.Scene.Set("CrossBattleType", kind));
        // The first news he gets is that of a fight with 600 seconds to go; nothing was told of
        // the time before it.
        Say(CallbackDefine.SERVER_CUSTOMMSG_GENIE_BATTLE, (int)S2C_GENIE_BATTLE_SUB_MSG.S2C_GENIE_BATTLE_SUB_MSG_SHOW_COUNT_DOWN_TIME, 600, fight);
        _game.Run(1);
        Assert.That(Role.effectList, Has.Count.EqualTo(gates));
    }

    // Waiting for battles

    void AskForFlags()
    {
        // Goes the way of a link in a text: Of finds the action for the panel's name, and it is
        // called with 0. The half second lets a request go out.
        LinkAttribute.Of(nameof(AsuraBattlePanel))!(0);
        _game.Run(.5);
    }

    /// <summary>
    /// Counted anew at each use, over the requests so far in the test, so the number can only grow.
    /// </summary>
    int TimesAsked => Times("CLIENT_CUSTOMMSG_BATTLE_APPLY [0, 1]");

    [Test]
    public void WhoeverWaitsForABattleAsksForNoOtherUntilTheNextScene()
    {
        Prepare();
        // Says that he waits for a flag battle, with 600,000 left. While that stands, the link may
        // not send another request.
        Say(CallbackDefine.SERVER_CUSTOMMSG_BATTLE_APPLY, (int)S2C_BATTLE_APPLY_SUB_MSG.S2C_BATTLE_APPLY_SUB_MSG_SHOW_CUTDOWN_TIME, (int)BattleApplyType.BATTLE_APPLY_TYPE_GENIE, 600_000);
        AskForFlags();
        Assert.That(TimesAsked, Is.Zero);
        // The next scene ends the wait, so the same link must now ask, and the count goes from 0
        // to 1.
        Travel(12);
        AskForFlags();
        Assert.That(TimesAsked, Is.EqualTo(1));
    }

    [Test]
    public void AMatchOfTwoIsNoWaitForFlags()
    {
        Prepare();
        // The end time of a match of two is a count-down as well, but may not be taken for a wait
        // for flags, so the request has to go out.
        Say(CallbackDefine.SERVER_CUSTOMMSG_BETOP_BATTLE, (int)S2CCampaignBeTopBattleMsg.S2C_BETOP_BATTLE_SUB_MSG_SHOW_BATTLE_END_TIME, 120);
        AskForFlags();
        Assert.That(TimesAsked, Is.EqualTo(1));
    }

    [Test]
    public void WhoeverIsFoundAMatchAsksForNoOther()
    {
        Open(CRoleObject.AFMFunction.AFM_BETOP_BATTLE);
        UIManager.CreatePanel<BeTopPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<BeTopPanel>() is { isShowing: true });
        UIManager.GetPanelScript<BeTopPanel>()!.uiComBind!.Get<Button>("Start")!.onClick.Raise();
        UIManager.HidePanel(nameof(BeTopPanel)); // the match comes all the same
        // Leaves time for the match to be found. A client that asked again after its panel was
        // hidden would bring the count above one.
        _game.Run(12);
        Assert.That(Times("CLIENT_CUSTOMMSG_BETOP_BATTLE"), Is.EqualTo(1));
    }

    /// <summary>
    /// To be called before AskForFlags: level and function must be in place, or a missing request
    /// could have another reason than the wait.
    /// </summary>
    void Prepare()
    {
        Tell(() => ServerRole.Object.Set("Level", 40));
        Open(AFMFunction.AFM_GENIE);
    }
}
