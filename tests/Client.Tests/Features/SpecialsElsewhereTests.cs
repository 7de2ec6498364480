/*
 * Plays a server by hand to put the client into situations with special activities that are set up
 * cell by cell. A test adds a row to the record of ongoing activities, sends the matching
 * description as a custom message, opens a panel and checks what it shows or which requests the
 * client sent. The row carries id, type, state and version, and later steps change its cells by
 * column: 2 for the state, 3 for the version. Row and description are separate, so tests can vary
 * their order or leave one out.
 */
using Vela.RedPoint;
using Vela.Server.Protocol;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.OPActivityType;

namespace Vela.Client.Tests.Features;

/// <summary>Special activities as another server may have them.</summary>
public class SpecialsElsewhereTests : OwnServerTests
{
    const int Id = 9001, Runs = (int)OPActivityState.OPA_STATE_BEGIN, AllInfo = 1, Draws = 2;

    /// <summary>
    /// Adds a running row with version 1; tests that begin an activity anew raise that version to
    /// 2.
    /// </summary>
    void Begin(OPActivityType type, int id = Id) => Tell(() => Record(OngoingOPARec).AddRow(id, (int)type, Runs, 1));

    /// <summary>
    /// Overwrites the id, start and end of the given data, so a test that needs times near the
    /// present has to write its message itself. The clean time stays as the caller set it.
    /// </summary>
    void Describe(OPActivityType type, OPADataBase data, int id = Id)
    {
        (data.ActivityID, data.ActivityStartTime, data.ActivityEndTime) = (id, "2029-12-30 00:00:00", "2030-02-01 00:00:00");
        // The daily charge type is described under sub-code 0, the others under AllInfo. The cells
        // of the data follow in the same flat argument list.
        Say(CallbackDefine.SERVER_CUSTOMMSG_OPA_LOGIC, [(int)type, type == OPACTIVITY_TYPE_ACCU_DAY_CHARGE ? 0 : AllInfo, .. data.Write(type, "0:0,1,2,3,4,5,6", "")]);
    }

    /// <summary>
    /// Opens the panel and returns the bindings of the view inside it. A panel without that view
    /// fails here rather than in a later check.
    /// </summary>
    UICommonBind View<TPanel, TView>() where TPanel : PanelLogic where TView : OPAViewBase => Show<TPanel>().sceneObject.GetInChildren<TView>()!.Get<UICommonBind>()!;

    [Test]
    public void EachNumberOfPaidDaysHasItsChest()
    {
        const int last = 5;
        Begin(OPACTIVITY_TYPE_ACCU_DAY_CHARGE);
        // Entries run from 0 to 5, but only five chests are expected, so day 0 gets none. DayCount
        // is twice the index, which keeps the two apart in the request: the chest for day 5 must
        // send 5 and not 10.
        Describe(OPACTIVITY_TYPE_ACCU_DAY_CHARGE, new OPAConChargeData
        {
            Panel = OPAPanelType.OPAContinuousChargePanel,
            dicCumulative = Enumerable.Range(0, last + 1).ToDictionary(static day => day, static day => new OPAConChargeData.DayShopInfo
            {
                DayIndex = day, DayCount = day * 2, dicAccInfo = new() { [0] = new() { DayIndex = day, CostCaptial = 60, Rewards = ";200021:1" } },
            }),
        });
        Tell(() => Record(OPAAccuDayRewardRec).AddRow(last, 0, 0));
        var chests = Row(View<OPAContinuousChargePanel, OPAContinuousChargeView>(), "LeftContent").Get<LoopList>("Chests")!;
        Assert.That((chests.totalCount, chests.CellAt(3) is not null), Is.EqualTo((last, true)), "a fourth one looks in");
        // The list makes cells only near the visible part, so it is scrolled to index 4 before
        // that cell is pressed.
        chests.RefillCells(last - 1);
        Press(chests.CellAt(last - 1)!.Get<UICommonBind>()!.Get<Button>("Btn_Reward"));
        Assert.That(Asked, Does.Contain($"CLIENT_CUSTOMMSG_OPA_LOGIC [20, 1, {Id}, {last}, 0]"));
    }

    [Test]
    public void WhatADayHasBroughtGoesWithIt()
    {
        Begin(OPACTIVITY_TYPE_ACCU_DAY_CHARGE);
        var data = new OPAConChargeData { Panel = OPAPanelType.OPAContinuousChargePanel, dicCumulative = new() { [0] = new() { dicAccInfo = new() { [0] = new() { CostCaptial = 60, Rewards = ";200021:1" } } } } };
        Describe(OPACTIVITY_TYPE_ACCU_DAY_CHARGE, data);
        var now = ServerRole.World.Now;
        // Sets the clock to ten seconds before midnight. SecondsAhead is added because the line
        // takes a total offset: at 23:00:00 and already 100 ahead, it gets 3600 + 100 - 10 = 3690.
        Do($"clock {(int)(now.Date.AddDays(1) - now).TotalSeconds + ServerRole.World.SecondsAhead - 10}");
        // Today is read after the clock has moved, so the 60 paid, just what the reward costs,
        // counts for the day that is about to end.
        Tell(() => Record(OPAAccuDayChargeRec).AddRow(OPAManager.GetOPAData<OPAConChargeData>(Id)!.Today, 60, 0));
        var take = Row(View<OPAContinuousChargePanel, OPAContinuousChargeView>(), "RightContent").Get<Button>("Btn_Get")!;
        var before = take.looksOff;
        // Fifteen seconds carry the open page over midnight, after which the button must look off
        // without the page being opened again.
        _game.Run(15);
        Assert.That((before, take.looksOff), Is.EqualTo((false, true)));
    }

    [Test]
    public void ARaceThatEndsBeforeOnesEyesShowsHowLongItsResultsStay()
    {
        const OPActivityType race = OPACTIVITY_TYPE_RANK_RIDE;
        TellTime();
        Tell(() => Record(OngoingOPARec).AddRow(Id, (int)race, (int)OPActivityState.OPA_STATE_BEGIN, 1));
        static string In(int seconds) => UtilTools.GetLocalDataTime().AddSeconds(seconds).ToString("yyyy-MM-dd HH:mm:ss");
        // Ends after 4 seconds and is cleaned after 4000. Once the page has been open for about 7
        // seconds, some 3993 remain, which is 1 hour and 6 minutes, hence the "01 h" below.
        var data = new OPARankData { ActivityID = Id, ActivityStartTime = In(-100), ActivityEndTime = In(4), ActivityCleanTime = In(4000), Panel = OPAPanelType.NormalRankPanel };
        Say(CallbackDefine.SERVER_CUSTOMMSG_OPA_LOGIC, [(int)race, AllInfo, .. data.Write(race, "0:0,1,2,3,4,5,6", "")]);
        var time = Show<OPANormalRankPanel>(Id).sceneObject.GetInChildren<OPANormalRankView>()!.Get<UICommonBind>()!.Get<Text>("Text_Limittime")!;
        _game.Run(5);
        // The end time has passed by now, but the state in the row is changed separately, as a
        // server would do it. The page stays open throughout, so it has to switch to the clean
        // time by itself.
        Tell(() => Record(OngoingOPARec).SetInt(0, 2, (int)OPActivityState.OPA_STATE_END));
        _game.Run(2);
        Assert.That(time.text, Does.Contain("01 h"));
    }

    [Test]
    public void AnOfferForMoneyStandsThereWithItsPriceAtAnyHour()
    {
        Reword(("675", "¥"));
        Begin(OPACTIVITY_TYPE_LIMIT_SHOP);
        Describe(OPACTIVITY_TYPE_LIMIT_SHOP, new OPALimitShopData
        {
            Panel = OPAPanelType.OPAFashionPanel,
            dicShopItemInfos = new()
            {
                [1] = new()
                {
                    Index = 1, ShopType = LimitShopSubType.LIMIT_SHOP_SUBTYPE_RMB, Items = ";200021:1", Flags = "1,100,5", OrgCost = 12, DiscountCost = 6.5f, BuyLimitTimes = 1,
                    StartTime = "2031-01-01 00:00:00", EndTime = "2031-02-01 00:00:00",
                },
            },
        });
        Assert.That(Row(View<OPAFashionPanel, OPAFashionView>(), "Content").Get<Text>("text_nownum")!.text, Is.EqualTo("¥6.5"));
    }

    [Test]
    public void AGiftSaysForWhomItIsAndHowOften()
    {
        // Placeholder 0 takes VipLimit and 1 the cycle, which gives "3 a week" for the first gift;
        // BuyLimitTimes is 1 and so cannot be the 3. The second gift has no cycle and shows the
        // bare level in red.
        Reword(("LimitGiftVip0", "{0} a {1}"));
        Begin(OPACTIVITY_TYPE_LIMIT_SHOP);
        Describe(OPACTIVITY_TYPE_LIMIT_SHOP, new OPALimitShopData
        {
            Panel = OPAPanelType.VipPanel,
            dicShopItemInfos = new()
            {
                [1] = new() { Index = 1, Items = ";200021:1", VipLimit = 3, BuyLimitTimes = 1, CycleType = LimitTimeType.LTT_WEEK_TIME },
                [2] = new() { Index = 2, Items = ";200021:1", VipLimit = 3, BuyLimitTimes = 1, OrgCost = 5, DiscountCost = 5 },
            },
        });
        Show<VipPanel>(VipPanelScript.SaleCharge);
        var gifts = Shown<VipPanel>().sceneObject.GetInChildren<OPACycleBuyView>()!.Get<UICommonBind>()!;
        Assert.That(new[] { 0, 1 }.Select(index => Row(gifts, "Content", index).Get<Text>("Txt_VipLimit")!.text), Is.EqualTo(new[] { "3 a week", LabelTool.RedString("3") }));
    }

    [Test]
    public void ItsDrawsMayComeBeforeAGameIsDescribed()
    {
        Begin(OPACTIVITY_TYPE_MAKE_MONEY);
        Say(CallbackDefine.SERVER_CUSTOMMSG_OPA_LOGIC, (int)OPACTIVITY_TYPE_MAKE_MONEY, Draws, Id, 1, new WideStr("Bo"), 10, 15);
        // This description carries no draws, so the name found below can only come from the
        // earlier message, which must survive it.
        Describe(OPACTIVITY_TYPE_MAKE_MONEY, new MakeMoneyInfo());
        Assert.That(OPAManager.GetOPAData<MakeMoneyInfo>(Id)!.makeMoneyRecords.Select(static draw => draw.playerName), Is.EqualTo(new[] { "Bo" }));
    }

    /// <summary>Its row may stay for a while, and tell so.</summary>
    [Test]
    public void AnActivityThatIsOverHasNoEntryAndNoBadge()
    {
        Begin(OPACTIVITY_TYPE_TOTAL_LOGIN);
        Describe(OPACTIVITY_TYPE_TOTAL_LOGIN, new OPAAccLoginData { Panel = OPAPanelType.SplendidActivityPanel });
        // Reads the entry button and the red badge together. The game runs for a second before
        // each reading, to let both catch up with the record.
        static (bool, bool) Seen() => (Main.sceneObject.FindRecursively("BtnSplendidActivity")!.activeSelf, Instance.Get<RedPointControl>()!.GetRPNode("PlayerMainPanel_239_RedPoint")!.ShowRed);
        _game.Run(1);
        var before = Seen();
        // Only the state cell changes and the row stays, so a client that merely looks for the row
        // would still show the entry.
        Tell(() => Record(OngoingOPARec).SetInt(0, 2, (int)OPActivityState.OPA_STATE_CLEAN));
        _game.Run(1);
        Assert.That((before, Seen()), Is.EqualTo(((true, true), (false, false))));
    }

    [Test]
    public void AButtonOfTwoTellsHowLongTheLastOneLasts()
    {
        TellTime();
        static string In(int hours) => UtilTools.GetLocalDataTime().AddHours(hours).ToString("yyyy-MM-dd HH:mm:ss");
        foreach (var (id, hours) in new[] { (Id, 5), (Id + 1, 3) })
        {
            Begin(OPACTIVITY_TYPE_LIMIT_SHOP, id);
            // One activity ends in 5 hours and the other in 3. The countdown must follow the later
            // one and begin with 04, as a little less than 5 hours is left; the earlier one would
            // give 02.
            var data = new OPALimitShopData { ActivityID = id, ActivityStartTime = In(-1), ActivityEndTime = In(hours), Panel = OPAPanelType.SaleChargePanel };
            Say(CallbackDefine.SERVER_CUSTOMMSG_OPA_LOGIC, [(int)OPACTIVITY_TYPE_LIMIT_SHOP, AllInfo, .. data.Write(OPACTIVITY_TYPE_LIMIT_SHOP, "0:0,1,2,3,4,5,6", "")]);
        }
        var time = Main.sceneObject.FindRecursively("TimeSaleCharge")!.Get<Text>()!;
        var shown = new HashSet<string>();
        // Samples the text over 3 seconds, so a label that switches between the two activities is
        // caught as well. The set keeps each different hour once.
        for (var i = 0; i < 20; i++)
        {
            _game.Run(.15);
            shown.Add(time.text[..2]);
        }
        Assert.That(shown, Is.EqualTo(new[] { "04" }));
    }

    [Test]
    public void TheTabOfOneThatIsOverGoesAndAnotherOneShows()
    {
        foreach (var id in new[] { Id, Id + 1 })
        {
            Begin(OPACTIVITY_TYPE_TOTAL_LOGIN, id);
            Describe(OPACTIVITY_TYPE_TOTAL_LOGIN, new OPAAccLoginData { Panel = OPAPanelType.SplendidActivityPanel, ActivityName = $"Days {id}" }, id);
        }
        var page = Show<SplendidActivityPanel>().uiComBind!;
        // Puts the tabs into one line and marks the selected one with "!", so that order, number
        // and selection are checked in a single comparison.
        string Seen() => string.Join(' ', Enumerable.Range(0, page.Get<LoopList>("ToggleContent")!.cellCount).Select(index => Row(page, "ToggleContent", index)).Select(static tab => tab.Get<Text>("Text_01")!.text + (tab.Get<SceneObject>("Select")!.activeSelf ? "!" : "")));
        var before = Seen();
        Tell(() => Record(OngoingOPARec).SetInt(0, 2, (int)OPActivityState.OPA_STATE_CLEAN));
        Assert.That((before, Seen()), Is.EqualTo(($"Days {Id}! Days {Id + 1}", $"Days {Id + 1}!")));
    }

    [TestCase(false, 1)]
    [TestCase(true, 2, Description = "it has begun anew, and has other rewards")]
    public void APageStaysOpenWhileItsRowComesAnew(bool beginsAnew, int timesAsked)
    {
        Begin(OPACTIVITY_TYPE_TOTAL_LOGIN);
        Describe(OPACTIVITY_TYPE_TOTAL_LOGIN, new OPAAccLoginData { Panel = OPAPanelType.SplendidActivityPanel });
        var page = Show<SplendidActivityPanel>();
        // Rewrite puts the row back with version 2, and the client must ask for the data again and
        // close the page. Renew brings the row back as it was, so the page stays and the one
        // request from the beginning remains the only one.
        if (beginsAnew)
            Rewrite(OngoingOPARec, Id, (int)OPACTIVITY_TYPE_TOTAL_LOGIN, Runs, 2);
        else
            Renew(OngoingOPARec);
        _game.Run(1);
        Assert.That((page.isShowing, Times("CLIENT_CUSTOMMSG_OPA_LOGIC [4")), Is.EqualTo((!beginsAnew, timesAsked)), string.Join('|', Asked));
    }

    /// <summary>Its row may stay for a while, and tell so.</summary>
    [Test]
    public void GiftsForVipsGoWhenTheirTimeIsOver()
    {
        Begin(OPACTIVITY_TYPE_LIMIT_SHOP);
        Describe(OPACTIVITY_TYPE_LIMIT_SHOP, new OPALimitShopData { Panel = OPAPanelType.VipPanel });
        // The tab is fetched once and kept, since the open panel itself must hide it when the
        // state changes.
        var tab = Show<VipPanel>(VipPanelScript.SaleCharge).uiComBind!.Get<UIToggle>("Btn_CycleBuy")!.sceneObject;
        var before = tab.activeSelf;
        Tell(() => Record(OngoingOPARec).SetInt(0, 2, (int)OPActivityState.OPA_STATE_CLEAN));
        Assert.That((before, tab.activeSelf), Is.EqualTo((true, false)));
    }

    [Test]
    public void ThePageOfARaceThatIsOverCloses()
    {
        Begin(OPACTIVITY_TYPE_RANK_RIDE);
        // The clean time lies a month after the end, so it is the state in the row that closes the
        // page and not a time that has run out.
        Describe(OPACTIVITY_TYPE_RANK_RIDE, new OPARankData { Panel = OPAPanelType.NormalRankPanel, ActivityCleanTime = "2030-03-01 00:00:00" });
        var page = Show<OPANormalRankPanel>(Id);
        var before = page.isShowing;
        Tell(() => Record(OngoingOPARec).SetInt(0, 2, (int)OPActivityState.OPA_STATE_CLEAN));
        Assert.That((before, page.isShowing), Is.EqualTo((true, false)));
    }

    [TestCase(false)]
    [TestCase(true)]
    public void OneThatGoesAndComesBackIsToldOnceAndItsVersionIsRemembered(bool isCleared)
    {
        const int later = 2;
        var table = Record(OngoingOPARec);
        Begin(OPACTIVITY_TYPE_TOTAL_LOGIN);
        var ended = 0;
        // Counts removals from here on. Clearing the table and deleting its single row reach the
        // client in different ways, but both must be told exactly once.
        Role.OnOPADelCallback.AppendCalls(_ => ended++);
        Tell(() =>
        {
            if (isCleared)
                table.Clear();
            else
                table.DeleteRow(0);
        });
        // Lets the removal take full effect before the row returns, so that the two are not taken
        // for one change.
        _game.Run(1);
        Tell(() => table.AddRow(Id, (int)OPACTIVITY_TYPE_TOTAL_LOGIN, Runs, later));
        Assert.That((ended, Role.opActivityDoingRecordData.CheckVersion(Id, later)), Is.EqualTo((1, true)));
    }

    [Test]
    public void WhatBeginsAnewIsAskedForAnewWhicheverCellComesFirst([Values] bool isStateFirst)
    {
        // Each pair is a column and its new value: state in column 2, version in column 3. The row
        // starts as ended with version 1, so both cells have to change.
        var (table, state, version) = (Record(OngoingOPARec), (2, (int)OPActivityState.OPA_STATE_BEGIN), (3, 2));
        Tell(() => table.AddRow(Id, (int)OPACTIVITY_TYPE_TOTAL_LOGIN, (int)OPActivityState.OPA_STATE_END, 1));
        Describe(OPACTIVITY_TYPE_TOTAL_LOGIN, new OPAAccLoginData());
        // Forgets the request made when the row was added; it has the same text and would satisfy
        // the check below.
        Asked.Clear();
        Tell(() =>
        {
            foreach (var (column, value) in isStateFirst ? new[] { state, version } : [version, state])
                table.SetInt(0, column, value);
        });
        Assert.That(Asked, Does.Contain($"CLIENT_CUSTOMMSG_OPA_LOGIC [4, 1, {Id}]"));
    }

    [Test]
    public void MoreExperienceIsToldUntilItEnds()
    {
        // The finished activity takes row 0 and the running one row 1, so a client that stops at
        // the first row of this type would miss the bonus. The state change below therefore goes
        // to row 1.
        foreach (var (id, state) in new[] { (Id - 1, OPActivityState.OPA_STATE_CLEAN), (Id, OPActivityState.OPA_STATE_BEGIN) }) // the last one may keep its row
            Tell(() => Record(OngoingOPARec).AddRow(id, (int)OPACTIVITY_TYPE_EXP_RATE, (int)state, 1));
        Describe(OPACTIVITY_TYPE_EXP_RATE, new OPADoubleExpData { SceneIDs = [GameSceneManager.sceneID.ToString()], ExpRaid = 1.5f });
        static bool IsTold() => Main.sceneObject.FindRecursively("ActivityExpRate")!.activeSelf;
        var before = IsTold();
        Tell(() => Record(OngoingOPARec).SetInt(1, 2, (int)OPActivityState.OPA_STATE_END));
        Assert.That((before, IsTold()), Is.EqualTo((true, false)));
    }

    /// <summary>Not only when it has just been fetched.</summary>
    [Test]
    public void ABannerOfTheServersOwnShowsAtEachVisit()
    {
        const string address = "https://game.test/banner.png";
        // The picture is in the cache before the view opens, so it is there without a download and
        // the header must still become visible.
        Config.cacheTextureDic[address] = new Texture(8, 8);
        Begin(OPACTIVITY_TYPE_ACCU_DAY_CHARGE);
        Describe(OPACTIVITY_TYPE_ACCU_DAY_CHARGE, new OPAConChargeData { Panel = OPAPanelType.OPAContinuousChargePanel, ActivityIcon = address });
        Assert.That(View<OPAContinuousChargePanel, OPAContinuousChargeView>().Get<UIRawImage>("Img_Header")!.sceneObject.activeSelf);
    }

    [Test]
    public void WhatTheOpeningDaysBringHasItsTabsBeforeAnyOfItIsOpen()
    {
        Begin(OPACTIVITY_TYPE_OPEN_SERVER);
        // Neither of the two listed ids has a row or a description of its own, so the tabs have to
        // come from these lists alone.
        Describe(OPACTIVITY_TYPE_OPEN_SERVER, new OPAOpenServerData { ListIDs = [9002, 9003], ListTypes = [6, 11] });
        Assert.That(Show<OpenServerActivityPanel>().uiComBind!.Get<LoopList>("ToggleContent")!.totalCount, Is.EqualTo(2));
    }

    /// <summary>
    /// With 0 the rows return at once, with .1 there is a short gap in which they are missing; the
    /// page must outlast both.
    /// </summary>
    [TestCase(0)]
    [TestCase(.1)]
    public void ThePageOfTheOpeningDaysStaysOpenWhileTheirRowsComeAnew(double secondsBetween)
    {
        const int race = Id - 1;
        Begin(OPACTIVITY_TYPE_RANK_LEVELUP, race);
        Begin(OPACTIVITY_TYPE_OPEN_SERVER);
        // The opening activity lists the race by id and type, and both name the same panel, so the
        // page depends on two rows that are renewed.
        Describe(OPACTIVITY_TYPE_OPEN_SERVER, new OPAOpenServerData { Panel = OPAPanelType.OpenServerActivityPanel, ListIDs = [race], ListTypes = [(int)OPACTIVITY_TYPE_RANK_LEVELUP] });
        Describe(OPACTIVITY_TYPE_RANK_LEVELUP, new OPARankData { Panel = OPAPanelType.OpenServerActivityPanel }, race);
        var page = Show<OpenServerActivityPanel>();
        Renew(OngoingOPARec, secondsBetween);
        Assert.That(page.isShowing);
    }
}
