/*
 * Tests the client's pages and role data against a server that clears a table and writes its rows
 * again, sends rows late, or has no rows yet. A typical test writes to the server role's tables
 * inside Tell, opens a page with Show, lets the rows come anew with Renew or Rewrite, and then
 * reads the page or the requests gathered in Asked. Order matters: what the player chose or was
 * told must be in place before the rows come anew, because the test compares the state on both
 * sides of that moment. Where a test compares "before" with "after", the first value proves that
 * the set-up took effect, so the second can't pass by accident.
 */
using Vela.RedPoint;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Servers may write a row anew, have none as long as nothing was done, and tell of it later than of what it is about.</summary>
public class RenewedRowsTests : OwnServerTests
{
    [Test]
    public void AWayThatIsKnownIsSweptAlsoTomorrow()
    {
        const int path = 26501;
        Tell(() =>
        {
            ServerRole.Object.Set("CloneCoin", 1);
            Record(CloneSceneRecordID).AddRow(path, 1, 3, 0, 0, 2, 3, 0);
        });
        // The page is handed the data object looked up before the renewal, so the press below
        // happens while the page may still hold an object whose row has since been replaced. The
        // request must carry the same path all the same.
        var page = Show<SecretCloneEnterPanel>(TemplateManager.GetTemplateData<SecretItemData>()!.GetTemplate(path), Role.cloneSceneRecordData.QueryCloneSceneDataByID(path));
        Renew(CloneSceneRecordID);
        Press(page, "BtnSweep");
        Assert.That(Asked, Does.Contain($"CLIENT_CUSTOMMSG_QUERY_SCENE [6, {path}]"));
    }

    [Test]
    public void TheFirstStepAndTheFirstGemShow()
    {
        const string ruby = "300101";
        Do("dress");
        Open(AFMFunction.AFM_EQUIP_STRENTH);
        // Emptying the table gives the position no row at all, which is what a server has before
        // the first strengthening. The page must then read "0", "0" and show no gem, instead of
        // failing on the missing row.
        Tell(() => Record(EquStrengthenRecordId).Clear());
        var page = Show<EquipPanel>(ItemDefine.EquipPanelTab.Strengthen);
        var position = page.GetSelectEquipPos();
        // GetSelectEquipPos counts from one and the children of the list from zero, hence position
        // - 1. Both parts are fetched once, so the later reading shows whether these same objects
        // were updated.
        var (row, part) = (page.uiComBind!.Get<UIScroll>("EquipSR")!.content!.GetChild(position - 1).Get<UICommonBind>()!, page.uiComBind!.Get<UICommonBind>("StrenPart")!);
        (string, string, bool) Seen() => (row.Get<Text>("strenLv")!.text, part.Get<Text>("StrenBefore")!.text, row.Get<SceneObject>("Gem1")!.activeSelf);
        var before = Seen();
        // Strengthening is stored in steps and shown in levels: 2 * StepsPerShownLevel steps must
        // read as "2" both in the list and in the part beside it. The ruby in the first gem cell
        // has to switch Gem1 on.
        Tell(() => Record(EquStrengthenRecordId).AddRow(position, 2 * StrengthenRules.StepsPerShownLevel, 0, 0, ruby, "", "", ""));
        Assert.That((before, Seen()), Is.EqualTo((("0", "0", false), ("2", "2", true))));
    }

    /// <summary>The finger is still down, on the second of two.</summary>
    void Press(PanelLogic panel, string button, Action meanwhile)
    {
        // ElementAt(1) takes the second button whose name begins with the given text and throws if
        // there are fewer than two. Acting on the second one lets a test tell the right target
        // from a fall back to the first.
        var place = (UIRect)panel.sceneObject.All<Button>().Where(found => found.name.StartsWith(button)).ElementAt(1).transform;
        // Input events carry screen positions, so the centre of the button's rectangle goes from
        // its own space to world space and then through the UI camera. The position is taken once,
        // before the rows change; the release lands there even if the button has been rebuilt.
        var at = UIManager.uiCamera!.WorldToScreen(place.TransformPoint(new(place.rect.Center, 0)));
        void Send(InputKind kind) => InputEvents.Add(new(kind, new(at.X, at.Y), Code: kind == InputKind.MouseMove ? 0 : 1));
        Send(InputKind.MouseMove);
        Send(InputKind.MouseDown);
        // This has to run between MouseDown and MouseUp. After the release the click would already
        // be decided, and the test would no longer cover a button that changes under the finger.
        meanwhile();
        Send(InputKind.MouseUp);
        _game.Run(.5);
    }

    [TestCase(0)]
    [TestCase(.05, Description = "The list is empty for a moment")]
    public void AnOfferIsBoughtThoughAllComeAnewUnderTheFinger(double secondsBetween)
    {
        // The first inner array names the columns, the other two are offers 1 and 2, alike except
        // for their ID. The request expected below ends in 2 because the helper presses the second
        // button.
        Replace<FlashSaleData>("""[["ID","CapitalType","Count","ItemID","Num"],[1,3,3,200002,5],[2,3,3,200002,5]]""");
        Tell(() =>
        {
            foreach (var offer in new[] { 1, 2 })
                Record(RushItemRec).AddRow(offer, 0, 0L, 0L, (int)RushState.RUSH_STATE_CBUY);
        });
        Press(Show<FlashSalePanel>(), "Btn_Buy", () => Renew(RushItemRec, secondsBetween));
        Assert.That(Asked, Does.Contain("CLIENT_CUSTOMMSG_RUSH_ACTIVITY [0, 2]"));
    }

    [Test]
    public void AMenuAnswersThoughThePlayerIsToldOfAnewUnderTheFinger()
    {
        // Button i adds i, so the sum tells which button answered: the second one adds 1, the
        // first would leave 0, and a click that counted twice would give 2.
        var pressed = 0;
        // This local function hides the inherited Tell within the test. It sends the player's data
        // for "bo", the same id that the menu was opened with.
        void Tell() => Say(CallbackDefine.SERVER_CUSTOMMSG_QUERY_DATA_RSP, (int)S2CQueryDataSubMsg.S2C_QUERYDATA_SUBMSG_ATTR, 1, (int)QUERY_DATA_TYPE.QUERY_DATA_TYPE_BASE,
            "bo", new WideStr("Bo"), 9, 1, 1, new WideStr(""), 1, 0, "");
        // The first menu has three buttons and is hidden, the second has two and stays open for
        // the press. A spare button is thereby left over while the second menu is in use.
        foreach (var buttons in new[] { 3, 2 }) // one is left of the first menu
        {
            UIManager.CreatePanel<InteractivePanel>(true, [Enumerable.Range(0, buttons).Select(i => new SystemBtnItem($"{i}", _ => pressed += i)).ToList(), new Information("Bo", "bo"), null]);
            _game.Run(.5);
            Tell();
            if (buttons == 3)
                UIManager.HidePanel(nameof(InteractivePanel));
            _game.Run(.5);
        }
        Press(Shown<InteractivePanel>(), "BaseButton", Tell);
        Assert.That(pressed, Is.EqualTo(1));
    }

    /// <summary>Some servers add a row, and write its cells afterwards.</summary>
    [Test]
    public void WhatWasPassedWithoutAFaultIsKnownOnceItsRowIsWritten()
    {
        Tell(() =>
        {
            var passed = Record(teamInsPerfectRecordData);
            for (var trial = 1; trial <= 2; trial++)
            {
                // The row is added with 0 in both cells and gets its trial number only by SetInt,
                // so the client can't rely on what a row held when it was added. The last index is
                // taken afresh because the table grows by one in each round.
                passed.AddRow(0, 0);
                passed.SetInt(passed.GetRowCount() - 1, 1, trial);
            }
        });
        // Trials 1 and 2 must be found under the numbers written afterwards. Trial 3 was not
        // written and must be null, which shows that the lookup doesn't simply find something for
        // any number.
        Assert.That(Enumerable.Range(1, 3).Select(static trial => Role.teamInsPerfectRecordData.GetItem((int)TeamInstanceType.Team_Boss, trial) is not null), Is.EqualTo(new[] { true, true, false }));
    }

    [Test]
    public void WhoeverIsTalkedToHearsAlsoOfATaskThatComesJustThen()
    {
        const int warden = 600101, welcome = 100101;
        Tell(() => Record(TaskRecordId).Clear());
        // The dialogue is opened while the task table is empty, and its content object is kept.
        // The offer must therefore appear in the open dialogue, without it being shown again.
        var offers = Show<NpcDialogPanel>(warden).uiComBind!.Get<UIRect>("Content")!;
        var before = offers.childCount;
        Tell(() => Record(TaskRecordId).AddRow(welcome, 0, "0"));
        Assert.That(offers.childCount - before, Is.EqualTo(1));
    }

    [TestCase(false)]
    [TestCase(true, Description = "All rows come anew")]
    public void WhatPointsOfTheWeekBringIsToldOnce(bool renews)
    {
        const int tasksOfWeek = 2;
        Open(AFMFunction.AFM_DAILY_ACTIVITY);
        Rewrite(WeeklyTaskScoreRewardRec, 20, 1);
        var page = Show<EventEntrancePanel>(tasksOfWeek);
        Press(page.sceneObject.FindRecursively("UIAwardScroll")!.Get<LoopList>()!.CellAt(0)!.FindChild<Button>("ButtonGo"));
        // Both ways leave the same value, 2, in the second cell: one writes the whole row anew,
        // the other only that cell. The page has to recognise the news by the state it already
        // knew, not by the kind of message.
        void Answer()
        {
            if (renews)
                Rewrite(WeeklyTaskScoreRewardRec, 20, 2);
            else
                Tell(() => Record(WeeklyTaskScoreRewardRec).SetInt(0, 1, 2));
        }
        // The first answer follows the press and may bring the reward window, which CloseReward
        // shuts. The second answer repeats the same state, so a window that shows at the end could
        // only come from telling it twice.
        Answer();
        CloseReward();
        Answer();
        Assert.That(IsRewardTold, Is.False);
    }

    /// <summary>Nothing was done yet for the first group.</summary>
    [Test]
    public void ARewardWaitsAlsoBehindAchievementsThatTheServerDoesNotKnow()
    {
        const int secondGroup = 1202;
        var deed = AchievementRules.WelfareGroups()[secondGroup][0];
        Open(AFMFunction.AFM_JADE_MASTER);
        // With the table emptied and only a deed of the second group added, the first group has no
        // row. A search for rewards that stopped at the first unknown achievement would miss the
        // one waiting here.
        Tell(() => Record(AchievementRecordName).Clear());
        // The client gets a second with the empty table before the row arrives, so it has to cope
        // with both states one after the other.
        _game.Run(1);
        Tell(() => Record(AchievementRecordName).AddRow(deed.ID, deed.MainType, 1, 1, (int)ACHIEVEMENT_STATE_TYPE.ACHIEVEMENT_STATE_TYPE_CANGETREWARD));
        _game.Run(1);
        Assert.That(Instance.Get<RedPointControl>()!.GetRPNode("WelfarePanel_6_RedPoint")!.ShowRed);
        var page = Show<WelfarePanel>((int)WelfareKind.Jade).sceneObject.GetInChildren<JadeIdent>()!;
        Press(Row(page.Get<UICommonBind>()!, "UIScroll").Get<Button>("awardBtn"));
        Assert.That(Asked, Does.Contain($"CLIENT_CUSTOMMSG_ACHIEVEMENT [0, {deed.ID}]"));
    }

    [TestCase(0)]
    [TestCase(.1, Description = "The rows come in a later frame")]
    public void TheChosenCartStaysChosen(double secondsBetween)
    {
        Do("carts 1 2 3");
        var carts = Show<EscortPanel>().uiComBind!.Get<UIToggleGroup>("ChoseBiaoChe")!.sceneObject.All<UIToggle>();
        // Lists the indices of the toggles that are on, joined by blanks. Two chosen carts would
        // read "1 2" and none would read as an empty text, so comparing with "2" also proves that
        // just one is on.
        string Chosen() => string.Join(' ', carts.Index().Where(static cart => cart.Item.isOn).Select(static cart => cart.Index));
        // The last of the three carts is chosen, so a fall back to the first one would show as
        // "0".
        carts[^1].isOn = true;
        var before = Chosen();
        Renew(ConvoyRecord, secondsBetween);
        Assert.That((before, Chosen()), Is.EqualTo(("2", "2")));
    }

    [Test]
    public void ThePupilOfAQuestionIsThatOfItsAnswer()
    {
        Tell(() => Record(ApprenticeRecordId).AddRow("id1", "Osk", 9, 1, 1, 100, "", 0L, 0L));
        Press(Show<FriendPanel>((int)FriendDefine.FriendTab.Master).uiComBind!.Get<UICommonBind>("MasterPart")!.Get<Button>("Btn_GetMail"));
        // The question is already open when the row comes anew. The answer must still name id1,
        // the first cell of the pupil's row, so it can't depend on the row object from before.
        Renew(ApprenticeRecordId);
        SayYes();
        Assert.That(Asked, Has.Some.EndsWith(", id1]"));
    }

    // What was there before is no news

    [TestCase(1)]
    [TestCase(2, Description = "what comes twice does no harm")]
    public void ATitleIsTakenNoteOfOnce(int timesCleared)
    {
        Tell(() => Record(TitleRecordName).AddRow(TemplateManager.GetTemplateData<TitleItemData>()!.GetAll().First().ID, 0, 0L, 0L));
        // The title is told of once, rightly, and that panel is closed here. Without this step the
        // check at the end would find the first panel and not a second telling.
        Shown<GetTitlePanel>().HideSelf();
        // The loop starts at 1, so timesCleared = 1 sends nothing here, while 2 sends one Clear
        // message ahead of the renewal.
        for (var more = 1; more < timesCleared; more++)
            ServerRole.Send(ServerRole.World.Messages.Clear(ServerRole.Object, Record(TitleRecordName)));
        Renew(TitleRecordName);
        _game.Run(5);
        // The pattern is false both for a panel that doesn't exist and for one that is hidden;
        // either means that nothing was told again. The five seconds before it give a late panel
        // time to show.
        Assert.That(UIManager.GetPanelScript<GetTitlePanel>() is { isShowing: true }, Is.False);
    }

    [Test]
    public void ATitleIsToldOfThoughItComesAnewMeanwhile()
    {
        Record(TitleRecordName).AddRow(TemplateManager.GetTemplateData<TitleItemData>()!.GetAll().First().ID, 0, 0L, 0L);
        // Ten rounds of clearing and sending the table, .05 seconds apart, cover half a second.
        // The title keeps vanishing and returning while its panel should be on its way, and the
        // panel must come in spite of that.
        for (var i = 0; i < 10; i++)
        {
            ServerRole.Send(ServerRole.World.Messages.Clear(ServerRole.Object, Record(TitleRecordName)));
            ServerRole.Send(ServerRole.World.Messages.Table(ServerRole.Object, Record(TitleRecordName)));
            _game.Run(.05);
        }
        Assert.That(Shown<GetTitlePanel>().uiComBind, Is.Not.Null);
    }

    [Test]
    public void ButtonsStayWhileTheirFunctionsComeAnew()
    {
        static bool Shows() => Main.sceneObject.FindRecursively("BtnJiaoyi") is { activeSelf: true };
        foreach (var function in Enum.GetValues<AFMFunction>())
            Record(ActivatyFunctionRecord).AddRow((int)function);
        // The rows above are added outside Tell, so this wait is what ensures that the button has
        // appeared. Only then does the renewal test whether it stays.
        _game.RunUntil(Shows);
        Renew(ActivatyFunctionRecord);
        Assert.That(Shows());
    }

    /// <summary>The server has emptied all tables, and writes that of what is open last.</summary>
    [Test]
    public void WhatIsOpenStaysOpenWhileOtherRowsComeAnew()
    {
        var (messages, functions) = (ServerRole.World.Messages, Record(ActivatyFunctionRecord));
        Do("dress");
        Open(AFMFunction.AFM_EQUIP_ELF_LOW);
        Tell(() => Record(EquStrengthenRecordId).AddRow(1, 1, 0, 0, "", "", "", ""));
        Show<EquipPanel>(ItemDefine.EquipPanelTab.Mind);
        // The order makes the case: the functions are emptied, another table comes anew while they
        // are missing, and only then are they sent again. In between, the open page must not
        // conclude that its function is closed and bring up a prompt.
        ServerRole.Send(messages.Clear(ServerRole.Object, functions));
        Renew(EquStrengthenRecordId);
        ServerRole.Send(messages.Table(ServerRole.Object, functions));
        Assert.That(UIManager.HasPanel<SystemPrompt>(), Is.False);
    }

    [Test]
    public void AnEffectIsPutOnByItselfOnce()
    {
        var effect = ActvtyApprncMainData.GetAddEffectList()[0].UnlockConfig;
        Show<ActivityAppearancePanel>();
        Tell(() => Record(ActivityApprncRecord).AddRow(effect.ToString()));
        Renew(ActivityApprncRecord);
        // Counts all requests and not just those for the effect, so any additional one fails the
        // test too. The message lists them, which shows what was asked too often.
        Assert.That(Asked, Has.Count.EqualTo(1), string.Join(' ', Asked));
    }

    /// <summary>The page of the first seven, with one of them chosen.</summary>
    UICommonBind OpenDay(int day)
    {
        // Shows the page and presses the button of the day, as a player would. Callers may go on
        // using the binding they got first when they open another day, since the same page is
        // shown again.
        var page = Show<WelfarePanel>((int)WelfareKind.SevenDay).sceneObject.GetInChildren<WelfarePanelSevenDay>()!.Get<UICommonBind>()!;
        Press(page.Get<SevenDayItem>($"item_Day{day}")!.Get<UICommonBind>()!.Get<Button>("btn_Day"));
        return page;
    }

    [Test]
    public void TheChosenDayStaysChosen()
    {
        var page = OpenDay(7);
        string Day() => page.Get<Text>("txt_CurDay")!.text;
        var before = Day();
        // The row says that the gift of day 1 has been taken. Neither its arrival nor the renewal
        // after it may move the choice away from day 7.
        Tell(() => Record(SevenDayRecord).AddRow(1));
        Renew(SevenDayRecord);
        Assert.That((before, Day()), Is.EqualTo(("Day 7", "Day 7")));
    }

    [Test]
    public void WhoLooksAtADayWhoseGiftHeHasStaysThere()
    {
        Tell(() => ServerRole.Object.Set("LoginDays", 3));
        var page = OpenDay(2);
        Press(page.Get<Button>("btn_GetReward"));
        // The answer for day 2 arrives while day 3 is open, and the player then goes back to day
        // 2. The renewal repeats a gift that is already known, so it must not send him on as a
        // fresh answer would.
        OpenDay(3);
        Tell(() => Record(SevenDayRecord).AddRow(2));
        OpenDay(2);
        Renew(SevenDayRecord);
        Assert.That(page.Get<Text>("txt_CurDay")!.text, Is.EqualTo("Day 2"));
    }

    [Test]
    public void AfterTheGiftOfTheChosenDayTheNextHasItsTurnHoweverLateTheServerAnswers()
    {
        Tell(() => ServerRole.Object.Set("LoginDays", 3));
        var page = OpenDay(2);
        Press(page.Get<Button>("btn_GetReward"));
        // Four seconds pass between asking and the answer, so moving on must hang on the row that
        // arrives and not on a short wait after the press.
        _game.Run(4);
        Tell(() => Record(SevenDayRecord).AddRow(2));
        // Three days have been reached and day 2 is now taken, which leaves 1 and 3. The page is
        // expected to go to 1, not simply to the day that follows.
        Assert.That(page.Get<Text>("txt_CurDay")!.text, Is.EqualTo("Day 1"));
    }

    /// <summary>The next step of strengthening is for that position.</summary>
    [Test]
    public void TheChosenPositionStaysChosenWhileAnotherPieceComes()
    {
        Do("dress");
        Open(AFMFunction.AFM_EQUIP_STRENTH);
        var (page, worn) = (Show<EquipPanel>(ItemDefine.EquipPanelTab.Strengthen), View(RoleEquipDataViewId));
        var position = UtilsItem.GetNotNullEquipInfo()!.index + 1;
        Press(page.uiComBind!.Get<UIScroll>("EquipSR")!.content!.GetChild(position - 1).Get<UICommonBind>()!.Get<Button>("button"));
        // The copy has to be made before the piece is removed, because afterwards the position
        // holds nothing to copy from.
        var (before, next) = (page.GetSelectEquipPos(), Container.CopyOf(worn[position]!));
        // Removing and adding are told separately, so the position is empty for a moment. A page
        // that looks for the next worn piece at that point would lose the choice.
        Tell(() => worn.Remove(worn[position]!));
        Tell(() => worn.Add(position, next));
        Assert.That((before, page.GetSelectEquipPos()), Is.EqualTo((position, position)));
    }

    /// <summary>The next gem goes there.</summary>
    [Test]
    public void TheChosenPlaceForAGemStaysChosen()
    {
        Do("dress");
        Open(AFMFunction.AFM_JEWEL_INLAY);
        Tell(() => ServerRole.Object.Set("Level", 60));
        var page = Show<EquipPanel>(ItemDefine.EquipPanelTab.GemMount);
        var part = page.uiComBind!.Get<UICommonBind>("GemPart")!;
        Rewrite(EquStrengthenRecordId, page.GetSelectEquipPos(), 1, 0, 0, "", "", "", "");
        // The chosen place is known by the parent of the highlight, which is moved beneath the
        // slot in use. Reading the parent's name each time shows where it is now.
        string Chosen() => part.Get<UIRect>("SelectBG")!.parent!.name;
        Press(part.Get<SceneObject>("GemMountGrid")!.FindChild("GemItem2")!.Get<UICommonBind>()!.Get<Button>("Button"));
        var before = Chosen();
        Renew(EquStrengthenRecordId);
        Assert.That((before, Chosen()), Is.EqualTo(("GemItem2", "GemItem2")));
    }

    [Test]
    public void WhatWasWonIsListedOnce()
    {
        Tell(() => Record(OPALotteryRec).AddRow(1L, 1, 1, ""));
        Renew(OPALotteryRec);
        // A list that only grew with each row that arrives would hold two entries after the
        // renewal.
        Assert.That(Role.GetSelfLotteryRecordList(), Has.Count.EqualTo(1));
    }

    [TestCase(0)]
    [TestCase(.1, Description = "The rows come in a later frame")]
    public void TheGuideGoesOn(double secondsBetween)
    {
        const int guide = 21001;
        Tell(() => Record(GuideRecordId).AddRow(guide, 1));
        Tell(() => Record(GuideRecordId).SetInt(0, 1, 5));
        // Looks up the steps by the keys kept at that moment and puts them in a new array, so the
        // one taken before the renewal isn't altered by it.
        GuideStepContainer[] Steps() => [.. Role.doingGuides.mList.Select(static key => Role.doingGuides[key])];
        var before = Steps();
        Renew(GuideRecordId, secondsBetween);
        // The length is checked as well, because two empty lists would also be equal and would
        // hide a guide that never began or was lost.
        Assert.That(Steps(), Is.EqualTo(before).And.Length.EqualTo(1));
    }

    [Test]
    public void WhatBossesHaveLeftFliesToItsButtonOnce()
    {
        Tell(() => Record(BeastSoulDropRec).AddRow("1", 1));
        var award = Main.sceneObject.FindRecursively("AwardTarget")!;
        var before = award.activeSelf;
        // The target is switched off by hand after the first drop has switched it on. If the same
        // row counted as a new drop, the renewal would switch it on again.
        award.SetActive(false);
        Renew(BeastSoulDropRec);
        Assert.That((before, award.activeSelf), Is.EqualTo((true, false)));
    }

    /// <summary>It goes to the examiner by itself when the exam begins, and then as the player likes.</summary>
    [Test]
    public void TheRoleSetsOffToItsExaminerOnce()
    {
        var question = TemplateManager.GetTemplateData<AnswerData>()!.GetAll().First().ID;
        Tell(() => Record(ExamAnswerRec).AddRow((int)AnswerFunctionTypes.ANSWER_FUCTION_TYPE_EXAM_SECOND_ROUND, 0L, 0, 0, question));
        _game.RunUntil(static () => Role.IsAutoMove);
        // Stopping the walk stands for a player who wants to go elsewhere. The exam is still on
        // when its row comes anew, and that alone must not set the role walking again.
        Role.mRoleControl.Alive()!.InterruptAutoMove();
        Renew(ExamAnswerRec);
        _game.Run(1);
        Assert.That(Role.IsAutoMove, Is.False);
    }
}
