using Vela.Client.Core;
using Vela.RedPoint;
using Vela.Server;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Servers may answer before a row or a thing is there, write rows anew that nobody has changed, and end what never began.</summary>
public class NewsInAnyOrderTests : OwnServerTests
{
    const int Taken = 2;

    static bool IsRewardTold => Notices.Has(nameof(RewardPanel));

    void CloseReward()
    {
        Shown<RewardPanel>();
        UIManager.HidePanel(nameof(RewardPanel));
        _game.Run(1);
    }

    [TestCase(1000, false)]
    [TestCase(0, true)]
    public void AVipIsOfferedACardOnceHisOwnIsOver(int secondsLeft, bool isOffered)
    {
        TellTime();
        Tell(() => Record(EventTimerRecord).AddRow(2, ServerRole.World.Milliseconds / 1000 + 1000));
        if (secondsLeft > 0)
            Renew(EventTimerRecord);
        else
            Tell(() => Record(EventTimerRecord).Clear());
        _game.Run(2);
        Assert.That(UIManager.HasPanel<VipexperiencePanel>(), Is.EqualTo(isOffered));
    }

    [Test]
    public void WhoFoughtForACityIsListedWhicheverSideIsToldLater()
    {
        void Hear(S2C_Plunder_Logic_Sub_Msg what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_PLUNDER_BATTLE_LOGIC, [(int)what, .. more]);
        void List(EnumCamp side, string name) => Hear(S2C_Plunder_Logic_Sub_Msg.S2C_PLUNDER_LOGIC_SUB_MSG_DETAIL, (int)side, 1, 1, new WideStr(name), 0, 1, 1, 30, 2, 0, 0, 5);
        Main.LoadBattlePart<PlunderBattlePanel>(null);
        Tell(() => ServerRole.Object.Set("Camp", (int)EnumCamp.Attack));
        Hear(S2C_Plunder_Logic_Sub_Msg.S2C_PLUNDER_LOGIC_SUB_MSG_MAP_CAMP_DATA, 2, (int)EnumCamp.Attack, new WideStr("Ours"), 0, (int)EnumCamp.Defend, new WideStr("Theirs"), 0);
        Main.baseBattlePart!.OpenRank();
        List(EnumCamp.Attack, "Ann");
        var board = Shown<BattleResultPanel>().uiComBind!;
        int[] Seen() => [board.Get<LoopList>("SelfScroll")!.totalCount, board.Get<LoopList>("EnemyScroll")!.totalCount];
        var before = Seen();
        List(EnumCamp.Defend, "Bo");
        Assert.That((before, Seen()), Is.EqualTo((new[] { 1, 0 }, new[] { 1, 1 })));
    }

    [TestCase(JailS2CMsg.JAIL_S2C_START_BE_JAIL, 0, 0)]
    [TestCase(JailS2CMsg.JAIL_S2C_LEAVE_JAIL, 30_000, 1)]
    public void WhatIsAskedAgainWhileItStillShowsIsAnsweredOnce(JailS2CMsg news, int value, int answers)
    {
        for (var i = 0; i < 3; i++)
        {
            Say(CallbackDefine.SERVER_CUSTOMMSG_JAIL, (int)news, value);
            _game.Run(1);
        }
        SayYes();
        _game.Run(2);
        Assert.That((UIManager.HasPanel<SystemPrompt>(), Times("CLIENT_CUSTOMMSG_JAIL [2]")), Is.EqualTo((false, answers)));
    }

    [Test]
    public void ATicketForASaleMayComeOnceItIsOpen()
    {
        const string ticket = "200021";
        const int isOpen = 1, forTickets = 1;
        Replace<GameConstClientData>($$"""[["ID","sValue"],["EnterAuctionItem","{{ticket}}"]]""");
        Say(CallbackDefine.SERVER_CUSTOMMSG_FRONTIER_TREASURY, (int)EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_STATE_PSH, isOpen, forTickets, 0);
        static bool HasWay() => Main.btnAuction.sceneObject.activeSelf;
        var before = HasWay();
        Do($"give {ticket}");
        Assert.That((before, HasWay()), Is.EqualTo((false, true)));
    }

    [Test]
    public void EachChapterBringsItsRewardOnceHoweverOftenItsRowComes()
    {
        Tell(() => Record(TaskChapterRec).Clear());
        Tell(() => Record(TaskChapterRec).AddRow(1, 0, Taken));
        Open(AFMFunction.AFM_DAILY_TASK);
        Show<TaskPanel>();
        Renew(TaskChapterRec);
        Assert.That(IsRewardTold, Is.False, "that was long ago");
        Tell(() => Record(TaskChapterRec).AddRow(2, 0, Taken));
        CloseReward();
        Renew(TaskChapterRec);
        Assert.That(IsRewardTold, Is.False);
    }

    [Test]
    public void WhatAnAchievementBringsShowsAlsoWhereItsRowComesAnew()
    {
        var deed = AchievementRules.WelfareGroups().Values.First()[0];
        void Write(ACHIEVEMENT_STATE_TYPE state) => Tell(() =>
        {
            Record(AchievementRecordName).Clear();
            Record(AchievementRecordName).AddRow(deed.ID, deed.MainType, 1, 1, (int)state);
        });
        Open(AFMFunction.AFM_JADE_MASTER);
        Write(ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_CANGETREWARD);
        var page = Show<WelfarePanel>((int)WelfareKind.Jade).sceneObject.GetInChildren<JadeIdent>()!;
        Press(Row(page.Get<UICommonBind>()!, "UIScroll").Get<Button>("awardBtn"));
        Write(ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_FINISHED);
        CloseReward();
        Renew(AchievementRecordName);
        Assert.That(IsRewardTold, Is.False);
    }

    [Test]
    public void WhoeverWasNotFoughtAfterAllHearsOfTheNextChallenge()
    {
        Role.ReplyChallenge(1);
        Travel(12);
        Say(CallbackDefine.SERVER_CUSTOMMSG_REVENGE_ARENA, 5, 30_000, new WideStr("Bo"), 0L);
        Shown<EnemyChallengePanel>();
    }

    [Test]
    public void AroundABossThatAlwaysStandsThereItsRankingComesAtEachVisit()
    {
        const int lair = 218, meadow = 12;
        var boss = SceneFuncNpcData.GetSceneFuncNpcList(lair)!.First(static row => row.CheckPos == 1);
        Travel(lair);
        var (before, place) = ((boss.x, boss.y, boss.z), Role.Position);
        Alter(before, (place.X, place.Y, place.Z), to => (boss.x, boss.y, boss.z) = to);
        Alter(boss.Dynamic, (byte)0, to => boss.Dynamic = to);
        for (var visit = 1; visit <= 2; visit++)
        {
            Travel(meadow);
            Travel(lair);
            Meet();
        }
        Tell(() => Record(TaskRecordId).AddRow(TemplateManager.GetTemplateData<MainTaskData>()!.GetAll()![0].ID, (int)TaskStatus.TASK_STATUS_DOING, "0"));
        var role = Role;
        _game.Network.Cut();
        _game.RunUntil(() => Role is { IsRoleReady: true } && Role != role, seconds: 60);
        Meet();

        void Meet() => _game.RunUntil(static () => Main.sceneObject.GetInChildren<ActivityRankPanel>() is { IsOpened: true }, seconds: 5);
    }

    [Test]
    public void TheGreatElfStaysChosenWhereRowsComeAnew()
    {
        Tell(() => Record(EquipElfRec).Clear());
        Open(AFMFunction.AFM_EQUIP_ELF_LOW);
        Open(AFMFunction.AFM_EQUIP_ELF_HIGH);
        var page = Show<EquipPanel>(ItemDefine.EquipPanelTab.Mind);
        var elves = page.uiComBind!.Get<UICommonBind>("MindPart")!;
        (bool, bool) Seen() => (elves.Get<SceneObject>("NonePart")!.activeSelf, elves.Get<SceneObject>("HighEff")!.activeSelf);
        Assert.That(Seen().Item1);
        Tell(() => Record(EquipElfRec).AddRow(page.GetSelectEquipPos(), 0, 0, 0, 0, 0, 0, 0, 0, 0, 0));
        Assert.That(Seen(), Is.EqualTo((false, false)));
        Tell(() => Record(EquStrengthenRecordId).AddRow(page.GetSelectEquipPos(), 0, 0, 0, "", "", "", ""));
        Press(elves.Get<UICommonBind>("highPoint")!.Get<Button>("Button"));
        Assert.That(Seen(), Is.EqualTo((false, true)));
        foreach (var record in (string[])[EquipElfRec, EquStrengthenRecordId])
        {
            Renew(record);
            Assert.That(Seen(), Is.EqualTo((false, true)), record);
        }
        Renew(View(RoleEquipDataViewId), page.GetSelectEquipPos());
        Assert.That(Seen(), Is.EqualTo((false, true)), "the piece itself");
    }

    [Test]
    public void EachOfASeriesIsPaidWithOthersThoughTheBagFollowsLater()
    {
        Replace<ItemComposeData>("""[["ID","Maintype","ConsumeItem"],[200002,1,"200001:3"]]""");
        Do("bound 200001 5");
        Open(AFMFunction.AFM_ITEM_COMPOSE);
        var part = Show<ComposePanel>(0).uiComBind!.Get<UICommonBind>("CommonPart")!;
        part.Get<HowMany>("Count")!.Set(3);
        Press(part.Get<Button>("Btn_compose"));
        for (var made = 0; made < 3; made++)
            Say(CallbackDefine.SERVER_CUSTOMMSG_ITEM_COMPOSE, 1);
        Assert.That(AskedFor("CLIENT_CUSTOMMSG_COMPOSE_ITEM").Select(static asked => asked[^6..]), Is.EqualTo(new[] { " 0, 3]", " 1, 2]", " 3, 0]" }));
    }

    [Test]
    public void APieceIsPutOnFromWhereItLiesByThen()
    {
        const int elsewhere = 30, weapon = 1;
        Do("give 11010001-10");
        var sword = Role.GetPackageItemData().mPackItems.Values.Last(static item => item.itemInfo!.IsEquip);
        Tell(() =>
        {
            var before = ServerRole.Bag[sword.index]!;
            ServerRole.Bag.Add(elsewhere, Container.CopyOf(before));
            ServerRole.Bag.Remove(before);
        });
        MessageHandler.OnLogicDressEquip(sword, weapon);
        _game.Run(.3);
        Assert.That(Asked, Has.Some.EqualTo($"CLIENT_CUSTOMMSG_TOOL_BOX [5, {VIEWPORT_ITEM_BOX}, {elsewhere}, {RoleEquipDataViewId}, {weapon}]"));
    }

    /// <summary>The first one leads.</summary>
    void Join(params string[] names)
    {
        foreach (var name in names)
            Record(TeamRecordName).AddRow(name, name, 20, 1, 1, 1, 0L, name == "Ann" ? 1 : 0, 11, "", 1L, "", 1L, 0, 0, 0, 1, 0f, 0f, 0, 0, 0, 1, "");
    }

    [Test]
    public void ATeamThatIsFullMaySetOffWhicheverNewsComesFirst()
    {
        Tell(() => Join("Ann", "Bo"));
        Say(CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_GET_TEAM_INFO, 0, 0, 101, 0, 1, 100);
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_TEAM, (int)SubTeamMsg.CLIENT_CUSTOMMSG_TEAM_FULL_FOR_INS);
        Join("Cy");
        Shown<SystemPrompt>();
    }

    [Test]
    public void AFriendWhoComesIsHereWhicheverCellComesFirst()
    {
        const int isHere = 7, since = 8;
        var friends = Record(FriendMemRecordId);
        Tell(() => friends.AddRow("id1", "Osk", 40, 1, 1, 100, "", 0, 0L, 0, 0, 0, 0, 0, 0, 0, 0, "", 0L, 0, 0, "", 0, "", ""));
        Tell(() =>
        {
            friends.SetInt64(0, since, 5);
            friends.SetInt(0, isHere, 1);
        });
        _game.Run(1);
        Assert.That(UI.GamePanels.Told, Is.EqualTo(new[] { "Osk is here." }));
    }

    [Test]
    public void WhoeverWalksPastSomebodyStaysForTheTalk()
    {
        var (place, hasArrived) = (Role.Position, false);
        void Go(Vector3 to, float near, Action? there) => Role.AutoMove(GameSceneManager.sceneID.ToString(), to.X, to.Y, to.Z, near, there, 0, AutoMoveMode.FOOT);
        Go(place + new Vector3(0, 0, 30), 1, null);
        _game.RunUntil(static () => Role.IsAutoMove);
        _game.Run(.5);
        Go(Role.Position, 3, () => hasArrived = true);
        _game.Run(.5);
        Assert.That((hasArrived, Role.IsAutoMove), Is.EqualTo((true, false)));
    }

    [Test]
    public void WhoeverJoinsTheTeamShowsBeforeTheArena()
    {
        Open(AFMFunction.AFM_MULTI_ARENA);
        var page = Show<TeamArenaPanel>();
        Tell(() => Join("Ann", "Bo"));
        var second = page.uiComBind!.Get<SceneObject>("role_Player2")!.Get<UICommonBind>()!;
        Assert.That((second.Get<SceneObject>("page_People")!.activeSelf, second.Get<UIText>("txt_Name")!.text), Is.EqualTo((true, "Bo")));
    }

    void AddRune(int place) => Tell(() => View(VIEWPORT_RUNE_BOX, 100).Add(place, rune =>
    {
        rune.Set("UniqueID", $"rune{place}");
        rune.Set("Config", "215112");
        rune.Set("Level", 1);
        rune.Set("Amount", 1);
    }));

    [Test]
    public void RunesThatWereTakenApartGoWhicheverNewsComesFirst()
    {
        AddRune(1);
        AddRune(2);
        var part = Show<BattlePatternPanel>((int)BattlePatternPanel.BattlePatternTab.Decompose).uiComBind!.Get<UICommonBind>("ResolveModel")!;
        var list = part.Get<LoopList>("UIScroll")!;
        void Choose(int index) => list.CellAt(index)!.Get<UICommonBind>()!.Get<SceneObject>("Point")!.GetInChildren<NormalItem>()!.param.btnAction!();
        Say(CallbackDefine.SERVER_CUSTOMMSG_RUNE, (int)S2CRuneSubMsg.S2C_RUNE_SUB_MSG_DECOMPOS_SUC, 10L);
        Choose(0);
        Choose(1);
        Tell(() => View(VIEWPORT_RUNE_BOX).Remove(View(VIEWPORT_RUNE_BOX).Items.First()));
        Assert.That((list.totalCount, list.CellAt(0)!.Get<UICommonBind>()!.Get<SceneObject>("Select")!.activeSelf), Is.EqualTo((1, true)));
        Press(part.Get<Button>("DecomposeBtn"));
        Assert.That(Asked, Has.Some.EndsWith("[1, 1, 2]"), "the other one is still chosen");
    }

    [Test]
    public void WhatIsLeftIsChosenForTheFireAlsoWhereTheRestGoesAfterTheAnswer()
    {
        foreach (var line in new[] { "give 11010001-20", "wear 11010001", "give 11010001-10 22" })
            Do(line);
        string[] Smelted() => AskedFor("CLIENT_CUSTOMMSG_SMELT");
        var panel = Show<PetReSolvePanel>();
        Press(panel, "Btn_ReSolve");
        Say(CallbackDefine.SERVER_CUSTOMMSG_SMELT, 20);
        Tell(() =>
        {
            foreach (var sword in ServerRole.Bag.Items.Where(thing => Smelted()[0].Contains(thing.Text("UniqueID"))).ToArray())
                ServerRole.Bag.Remove(sword);
        });
        Press(panel, "Btn_ReSolve");
        Assert.That(Smelted().Select(static asked => asked.Count(static c => c == ',')), Is.EqualTo(new[] { 20, 2 }));
    }

    [TestCase(0, false, Description = "it was only told once more")]
    [TestCase(1, true)]
    public void ABreakthroughHasItsFilm(int steps, bool hasFilm)
    {
        Open(AFMFunction.AFM_TRAIN_STATE);
        Show<TrainStatePanel>();
        Tell(() => ServerRole.Object.Set("TrainStateLevel", Role.trainStateLevel + steps));
        TellAgain("TrainStateLevel");
        _game.Run(2);
        Assert.That(UIManager.HasPanel<CGPanel>(), Is.EqualTo(hasFilm));
    }

    [Test]
    public void ARankingThatComesLateIsNotTakenForTheOther()
    {
        Open(AFMFunction.AFM_IMMORTALGRADE);
        var names = Show<ImmortalGradePanel>((int)ImmortalGradePanel.ImmortalGradeShowType.Emperor).uiComBind!.Get<UICommonBind>("bind_Emperor")!;
        void Rank(S2C_GOD_ROAD_SUBMSG which, string first) =>
            Say(CallbackDefine.SERVER_CUSTOMMSG_GOD_ROAD, (int)which, 2, 0, /* the role */ 7, WideStr.Make(Role.Name), 10, 0, 1, WideStr.Make(first), 90, 0);
        Rank(S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_CURS_RANK_INFO, "Bo");
        Rank(S2C_GOD_ROAD_SUBMSG.S2C_GOD_ROAD_SUBMSG_LAST_RANK_INFO, "Cy");
        Assert.That(Row(names, "scroll_Rank").Get<Text>("txt_Name")!.text, Is.EqualTo("Bo"));
    }

    [Test]
    public void ANewLookHasItsBadgeUntilItIsSeenWhereverTheRoleGoes()
    {
        bool IsLitIn(int scene)
        {
            Travel(scene);
            _game.Run(1);
            return Instance.Get<RedPointControl>()!.GetRPNode("FashionPanel_12_RedPoint")!.ShowRed;
        }
        Open(AFMFunction.AFM_FASHION);
        Tell(() => Record(FashionUnLockRecord).AddRow(3121, (int)FashionType.FASHION_TYPE_CLOTH, 0L, 0L));
        var before = IsLitIn(12);
        Show<FashionPanel>().HideSelf();
        Assert.That((before, IsLitIn(11)), Is.EqualTo((true, false)));
    }

    [Test]
    public void ALookThatComesIsMarkedWhileAnotherIsChosen()
    {
        Open(AFMFunction.AFM_FASHION);
        var list = Show<FashionPanel>().uiComBind!.Get<UICommonBind>("RightView")!.Get<LoopList>("Vscr_Item")!;
        var cells = Enumerable.Range(list.firstCell, list.cellCount).Select(index => list.CellAt(index)!.Get<FashionItem>()!).ToArray();
        var locked = cells.Last(static cell => !Role.IsFashionUnlock(cell.Data!.id));
        bool IsOwned() => locked.Get<UICommonBind>()!.Get<SceneObject>("HaveIt")!.activeSelf;
        var before = IsOwned();
        Tell(() => Record(FashionUnLockRecord).AddRow((int)locked.Data!.id, (int)locked.Data.type, 0L, 0L));
        Assert.That((before, IsOwned()), Is.EqualTo((false, true)));
    }

    [Test]
    public void ASkillThatComesWhileItIsReadAboutIsNoLongerLocked()
    {
        Open(AFMFunction.AFM_SKILL);
        var skills = View(int.Parse(SKILLVIEWID), 1);
        var page = Show<RoleSkillPanel>().uiComBind!.Get<SceneObject>("ActiveView")!.Get<UICommonBind>()!;
        int Locked() => Enumerable.Range(0, page.Get<LoopList>("UILVScroll")!.cellCount).Count(i => page.Get<LoopList>("UILVScroll")!.CellAt(i)!.FindRecursively("Img_Lock")!.activeSelf);
        var before = Locked();
        Tell(() => skills.Add(1, item =>
        {
            item.Set("Config", TemplateManager.GetTemplateData<SkillMainData>()!.GetSkillIdListByJob(Role.job)!.Last());
            item.Set("Level", 1);
        }));
        Assert.That((before > 0, Locked()), Is.EqualTo((true, before - 1)));
    }

    [Test]
    public void WhatAnOrderOfSpiritsHasMadeShowsAsSoonAsItIsInTheBag()
    {
        Open(AFMFunction.AFM_SPIRIT);
        _ = View(VIEWPORT_SPIRIT_BOX, 100);
        Show<SourceGodPanel>((int)PageType.Order);
        Say(CallbackDefine.SERVER_CUSTOMMSG_SPIRIT, (int)S2CSpiritSubMsg.S2C_SPIRIT_UP_GRADE, "made");
        Tell(() => View(VIEWPORT_SPIRIT_BOX).Add(1, piece =>
        {
            piece.Set("UniqueID", "made");
            piece.Set("Config", "230314");
            piece.Set("Amount", 1);
        }));
        CloseReward();
        Tell(() => View(VIEWPORT_SPIRIT_BOX).Remove(View(VIEWPORT_SPIRIT_BOX).Items.First()));
        Assert.That(IsRewardTold, Is.False);
    }

    [Test]
    public void ABuffThatComesAnewInAnotherPlaceGoesOn()
    {
        TellTime();
        var buffs = View(VIEWPORT_BUFFER, 2);
        Tell(() => ServerRole.AddBuff("refreshed"));
        Tell(() =>
        {
            var before = buffs.Items.Single();
            buffs.Add(2, Container.CopyOf(before));
            buffs.Remove(before);
        });
        Assert.That(PlayerMainPanel.ShowsBuffs);
    }

    [Test]
    public void WhatABeastWearsMayComeAnewWithItsNextLevel()
    {
        var worn = View(VIEWPORT_BEAST_EQUIP_BOX, 100);
        void Wear(int level) => Tell(() =>
        {
            if (worn[1] is { } before)
                worn.Remove(before);
            worn.Add(1, piece =>
            {
                piece.Set("UniqueID", "worn");
                piece.Set("Config", "219421");
                piece.Set("Level", level);
            });
        });
        Open(AFMFunction.AFM_BEAST);
        Wear(0);
        var part = Show<BeastPanel>((int)BeastPage.Upgrade).uiComBind!.Get<UICommonBind>("root_Upgrade")!;
        Wear(1);
        Assert.That(part.Get<Text>("Txt_lvnow")!.text, Is.EqualTo("Lv1"));
    }

    [Test]
    public void WhateverCameBackLastIsOffTheMainScreenThoughItsOfferWentFirst()
    {
        const CallbackDefine missed = CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD;
        Say(missed, 0);
        Say(missed, 1, 0);
        Say(missed, 2, 0, (int)CompensateType.CompensateType_ExpCopy, 0);
        Assert.That(MessageHandler.IsActivityReturn, Is.False);
    }

    /// <summary>Where its end is told, the server knows the role in the next one.</summary>
    [Test]
    public void WhoeverIsCalledAwayFromTheFilmOfASceneHasNotSeenThatOfTheNext()
    {
        const int meadow = 11, village = 12;
        Travel(village);
        Travel(meadow);
        _game.RunUntil(static () => SequenceControl.IsShowing);
        Asked.Clear();
        Travel(village);
        Assert.That(Asked, Has.None.Contains(nameof(CustomHeader.CLIENT_CUSTOMMSG_RECORD_PLAY_CG_SCENE)).And.Not.Empty);
    }
}
