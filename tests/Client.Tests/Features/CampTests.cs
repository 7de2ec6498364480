/*
 * Checks camps, their elections and offices, and the sale of the treasury, from plain rules for
 * dates and prices up to open windows. Tests on InWorldTests change the server's state by commands
 * and requests, and read the client's Role and panels after a short run. Those on OwnServerTests
 * say the server's messages themselves, and so can choose their order and leave parts out.
 * Requests are answered only while the game runs, so the waits between the steps are needed.
 */
using static Vela.Client.MessageDefine;
using static Vela.Client.MessageDefine.ENationOfficialType;
using static Vela.Client.MessageDefine.SCNationOfficialMsg;

namespace Vela.Client.Tests.Features;

public class CampRuleTests
{
    /// <summary>
    /// The election is on Sunday at ten. Monday noon is 5 days and 22 hours before it. At ten sharp
    /// the next one counts, so the answer is seven whole days and not 0.
    /// </summary>
    const int Hour = 3600, Day = 24 * Hour;

    // 2026-06-07 is a Sunday.
    [TestCase("2026-06-01 12:00", 5 * Day + 22 * Hour)]
    [TestCase("2026-06-06 10:00", Day)]
    [TestCase("2026-06-07 09:00", Hour)]
    [TestCase("2026-06-07 10:00", 7 * Day)]
    [TestCase("2026-06-07 11:00", 7 * Day - Hour)]
    public void TheElectionIsOnSundayAtTen(string now, int seconds) => Assert.That(CampPanel.SecondsToElection(DateTime.Parse(now)), Is.EqualTo(seconds));

    /// <summary>
    /// Counts to the next beginning, even while the hours run: at 21:00 the next 20:00 is 23 hours
    /// away. A range written without seconds, or an empty one, gives 0.
    /// </summary>
    [TestCase("20:00:00-22:00:00", 21 * Hour, 23 * Hour)]
    [TestCase("20:00:00-22:00:00", 19 * Hour, Hour)]
    [TestCase("20:00-22:00", 19 * Hour, 0)]
    [TestCase("", 19 * Hour, 0)]
    public void WhatHasHoursSaysHowLongUntilThen(string range, int now, int seconds) => Assert.That(CampPanel.ActivityItem.LeftSeconds(range, now), Is.EqualTo(seconds));

    /// <summary>
    /// The borders are midnight after Wednesday and Sunday at ten, and the first moment belongs to
    /// the new phase. Sunday's border is the one that SecondsToElection counts to, so client and
    /// server have to change together.
    /// </summary>
    [TestCase("2026-06-03 23:59", ENationOfficialState.NATION_OFFICIAL_apply)]
    [TestCase("2026-06-04 00:00", ENationOfficialState.NATION_OFFICIAL_vote)]
    [TestCase("2026-06-07 09:59", ENationOfficialState.NATION_OFFICIAL_vote)]
    [TestCase("2026-06-07 10:00", ENationOfficialState.NATION_OFFICIAL_apply)]
    public void OneStandsForOfficeUntilWednesdayAndVotesUntilSunday(string now, ENationOfficialState phase) =>
        Assert.That(Vela.Server.CampWeek.PhaseOf(DateTime.Parse(now)), Is.EqualTo(phase));
}

/// <summary>What the server tells of a camp and its offices, also in odd lengths.</summary>
public class CampTests : InWorldTests
{
    /// <summary>
    /// A panel is ready only some time after CreatePanel, so this waits until it shows, and a
    /// second more for its contents.
    /// </summary>
    T Open<T>(params Args arguments) where T : PanelLogic
    {
        UIManager.CreatePanel<T>(true, arguments);
        _game.RunUntil(static () => UIManager.GetPanelScript<T>() is { isShowing: true });
        _game.Run(1);
        return UIManager.GetPanelScript<T>()!;
    }

    void Tell(SCNationOfficialMsg what, params Args arguments)
    {
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_NATION_OFFICIAL_MODULE, [(int)what, .. arguments]);
        _game.Run(.3);
    }

    static string Text(PanelLogic panel, string path) => panel.sceneObject.FindChild<Text>(path)!.text;

    [Test]
    public void OfficesAreFiveWhateverComes()
    {
        // Names and offices come in pairs. Cay's office is missing, so that name is dropped, while
        // Bob's pair before it still counts.
        Tell(SC_NATION_OFFICIAL_MODULE_appoint_info, new WideStr("Bob"), 4, new WideStr("Cay"));
        Assert.That(Role.officialDic.Where(static post => post.Value.name.Length > 0).Select(static post => (post.Key, post.Value.name)), Is.EqualTo(new[] { (NATION_OFFICIAL_TZh, "Bob") }));
        // An empty message clears the five names but keeps the five entries, so whoever looks up
        // an office still finds one.
        Tell(SC_NATION_OFFICIAL_MODULE_appoint_info);
        Assert.That(Role.officialDic.Values.Select(static post => post.name), Is.EqualTo(new[] { "", "", "", "", "" }));
        // Office 2 gets the rights 6. The 3 has no rights after it and is left out, and the other
        // offices read 0.
        Tell(SC_NATION_OFFICIAL_MODULE_GET_AUTHORITY, 2, 6L, 3);
        Assert.That(Role.authorityList.OrderBy(static right => right.Key).Select(static right => right.Value), Is.EqualTo(new[] { 0, 6, 0, 0, 0 }));
    }

    [Test]
    public void ANoticeOfAnUnknownKindHidesNoOther()
    {
        Do("camp 1");
        var panel = Open<CampPanel>();
        const string notice = "MaskBG/Buttom/HonorPart/Right/OfficialPanel/KingNotice/Notice";
        // After the 5 come pairs of kind and text. Kind 1 must not replace the soup of kind 0, and
        // when it comes alone the field falls back to the text for no notice.
        Tell(SC_NATION_OFFICIAL_MODULE_official_notice, 5, 0, new WideStr("Soup!"), 1, new WideStr("Bread"));
        Assert.That(panel.sceneObject.FindChild<UIInputField>(notice)!.text, Is.EqualTo("Soup!"));
        Tell(SC_NATION_OFFICIAL_MODULE_official_notice, 5, 1, new WideStr("Bread"));
        Assert.That(panel.sceneObject.FindChild<UIInputField>(notice)!.text, Is.EqualTo(TextManager.Local("CampPanel_NoticeNone1_1")));
    }

    [Test]
    public void CandidatesThatComeInPartsAppearOnce()
    {
        Do("camp 1");
        var panel = Open<CampSelectionPanel>();
        var list = panel.sceneObject.FindChild<LoopList>("MaskBG/Buttom/Layer3/Scroll View")!;
        // The first number is 3 in each part and the second counts the parts, so the list is whole
        // after the third. Each part has to add to the ones before instead of replacing them.
        Args Part(int part, string name) => [3, part, 1, part, new WideStr(name), 0, new WideStr(""), 1, 1];
        Tell(SC_NATION_OFFICIAL_MODULE_apply_info, Part(1, "Bob"));
        Tell(SC_NATION_OFFICIAL_MODULE_apply_info, Part(2, "Cay"));
        Tell(SC_NATION_OFFICIAL_MODULE_apply_info, Part(3, "Dee"));
        Assert.That((list.totalCount, string.Join(' ', Role.applyers.Select(static one => one.name))), Is.EqualTo((3, "Bob Cay Dee")));
        Tell(SC_NATION_OFFICIAL_MODULE_vote_result, 16, new WideStr("Cay"), 7);
        // Eve doesn't stand for office, so her votes change nothing. Votes find their candidate by
        // name and not by place.
        Tell(SC_NATION_OFFICIAL_MODULE_vote_result, 16, new WideStr("Eve"), 9);
        Assert.That(Role.applyers.Select(static one => one.count), Is.EqualTo(new[] { 0, 7, 0 }));
    }

    [Test]
    public void GiftsWaitForEachOther()
    {
        Do("camp 1");
        Do("campgift Bob 1");
        Do("campgift Cay 2");
        List<string> givers = [];
        // Up to 15 looks, 1.5 seconds apart. A look at which the panel doesn't show is skipped, so
        // the test needs no fixed moment for the gifts. Receiving Bob's makes room for Cay's.
        for (var tries = 0; tries < 15; tries++) // other news may come first
        {
            _game.Run(1.5);
            if (UIManager.GetPanelScript<CampRewardPanel>() is not { isShowing: true } panel)
                continue;
            givers.Add(Text(panel, "Root/Desc"));
            panel.sceneObject.FindChild<Button>("Root/BtnReceive")!.onClick.Raise();
        }
        Assert.That(givers, Is.EqualTo(new[] { "Bob", "Cay" }.Select(static name => TextManager.Local("CampRewardPanel_Desc1", name))));
    }

    [Test]
    public void OnlyAKingDoesWhatKingsDo()
    {
        Do("camp 1");
        // The server's own state is read here, because what the client shows would not prove that
        // the server refused.
        var offices = _game.Server.World.Own<Vela.Server.CampState>().Lamps;
        string Helper() => offices.Officials.GetValueOrDefault(2, "");
        // Kept to compare with, since somebody may hold the office before the test touches it.
        var before = Helper();
        void Try(Action request)
        {
            request();
            _game.Run(1);
        }
        // An empty name clears the office. The same request does so further down, once the role is
        // king, and must do nothing here.
        Try(static () => MessageHandler.OnLogicAppoint("", 2));
        Try(static () => MessageHandler.OnLogicEditOfficialNotice("Mine now"));
        Assert.That((Helper(), offices.Notice), Is.EqualTo((before, "")), "anybody could say it");
        Do("post 5");
        Try(static () => MessageHandler.OnLogicAppoint("", 2));
        Try(static () => MessageHandler.OnLogicEditOfficialNotice("Mine now"));
        Try(static () => MessageHandler.OnLogicEditOfficialNotice("  "));
        Assert.That((Helper(), offices.Notice), Is.EqualTo(("", "Mine now")), "and no notice is empty");
        Try(static () => MessageHandler.OnLogicAppoint("Bram", 2));
        Assert.That(Helper(), Is.Empty, "he is of the other camp");
        // 0b1011 asks for bits 0, 1 and 3. Only bits 1 and 2 stand for rights, so bit 1 is what
        // remains.
        Try(static () => MessageHandler.OnLogicSetAuthority(new() { [NATION_OFFICIAL_TZh] = 0b1011 }));
        Assert.That(offices.Rights[4], Is.EqualTo(0b10), "there are two rights, from bit 1 on");
    }
}

/// <summary>A new week begins, whoever asks first.</summary>
public class CampWeekTests : InWorldTests
{
    [Test]
    public void TheWindowThatStaysOpenShowsWhoIsElected()
    {
        Stand();
        // Sets the clock to ten seconds before the election. The 3 seconds before the first look
        // stay short of it, and the 12 after it go past. The panel is opened once, so the new name
        // has to reach a window that is already open.
        Do($"clock {CampPanel.SecondsToElection(_game.Server.World.Now) - 10}");
        UIManager.CreatePanel<CampPanel>();
        _game.Run(3);
        string Read(string child) => UIManager.GetPanelScript<CampPanel>()!.sceneObject.FindChild<Text>("MaskBG/Buttom/HonorPart/Right/OfficialPanel/" + child)!.text;
        Assert.That(Read("headbg0/Name"), Is.Not.EqualTo("Ann"));
        _game.Run(12);
        // What a countdown at 0 would read. That the panel reads otherwise shows that it counts
        // towards the next election and hasn't stopped.
        var noTimeLeft = TextManager.Local("CampPanel_CountDown", UtilTools.ChangeSecsToTime(0));
        Assert.That((Read("headbg0/Name"), Read("ApplyCountDown") == noTimeLeft), Is.EqualTo(("Ann", false)));
    }

    /// <summary>Nobody of the camp has brought it more honour.</summary>
    void Stand()
    {
        foreach (var line in new[] { "level 10", "camp 1", "money 1 100", "election apply", "honour 5000" })
            Do(line);
        MessageHandler.OnLogicApply();
        _game.Run(.5);
    }

    [Test]
    public void TheMostDiligentIsKingOnceTheWeekIsOver()
    {
        Stand();
        // Moves the server's clock on by a whole week, 604800 seconds, so an election lies
        // between, whatever the time at the start.
        _game.Server.World.SecondsAhead += 7 * 24 * 3600;
        // Only a question is sent after the jump, and its answer must already be that of the new
        // week.
        MessageHandler.OnLogicQueryOfficialCd();
        _game.Run(1);
        Assert.That((Role.officialDic[NATION_OFFICIAL_ZhHSh].name, Role.mOfficial, Role.CurCampValue), Is.EqualTo(("Ann", NATION_OFFICIAL_ZhHSh, 0)));
    }
}

public class AuctionRuleTests
{
    /// <summary>
    /// The price times the factor, at least one more, and at most the gold at hand. 10 × 1.05 is
    /// 10.5 and becomes 11, and 1000 × 1.5 is cut to a purse of 1200. 2000000000 × 1.5 is beyond an
    /// int and stops at its largest value instead of wrapping round.
    /// </summary>
    [TestCase(1000, 1.05, 10000L, 1050)]
    [TestCase(1000, 1.1, 10000L, 1100)]
    [TestCase(1000, 1.5, 10000L, 1500)]
    [TestCase(1000, 1.5, 1200L, 1200)]
    [TestCase(10, 1.05, 1200L, 11)]
    [TestCase(2000000000, 1.5, 9000000000L, int.MaxValue)]
    public void ABidGrowsByOneAtLeastAndNeverBeyondThePurse(int price, double factor, long gold, int next) => Assert.That(AuctionRules.Raise(price, factor, gold), Is.EqualTo(next));

    /// <summary>
    /// With no bid yet the first price counts, and after that one more than the leading bid. At
    /// exactly the worth of 12 the same bid may be made again, as luck decides between equals; a
    /// leading 13 asks for 14.
    /// </summary>
    [TestCase(4, 0, 12, 4)]
    [TestCase(4, 6, 12, 7)]
    [TestCase(4, 12, 12, 12)]
    [TestCase(4, 13, 12, 14)]
    public void TheLowestBidIsAboveTheOthersExceptWhereLuckDecides(int first, int leading, int worth, int lowest) => Assert.That(AuctionRules.Lowest(first, leading, worth), Is.EqualTo(lowest));

    /// <summary>
    /// The rate's part of the profit is divided and cut to a whole number: 700 / 3 gives 233, and
    /// 2.7 / 4 gives 0. With 0 persons the answer is 1, without a division by zero.
    /// </summary>
    [TestCase(.7f, 1000, 3, 233)]
    [TestCase(.7f, 1000, 0, 1)]
    [TestCase(.3f, 9, 4, 0)]
    public void AllWhoBidShareWhatCameIn(float rate, int profit, int persons, int share) => Assert.That(AuctionRules.Share(rate, profit, persons), Is.EqualTo(share));

    /// <summary>
    /// Steps are split at semicolons, and each needs both a time and a number. A half one is
    /// dropped from both lists, so they stay equally long and can be read side by side.
    /// </summary>
    [TestCase("60,10;120,5", "60 120", "10 5")]
    [TestCase("60,10;120", "60", "10")]
    [TestCase("", "", "")]
    public void OnlyWholeStepsCount(string steps, string times, string numbers)
    {
        TestTables.Load<MeleeBattleTimeData>($$"""[["ID","Eliminate"],[1,"{{steps}}"]]""");
        var row = TemplateManager.GetTemplateData<MeleeBattleTimeData>()!.GetTemplate(1)!;
        Assert.That((string.Join(' ', row.meliminateTimeList), string.Join(' ', row.meliminateNumList)), Is.EqualTo((times, numbers)));
    }
}

/// <summary>The sale of the frontier's treasure, as the server refuses and clients show it.</summary>
public class TreasuryTests : InWorldTests
{
    /// <summary>
    /// Bids on whatever is being sold now. A refusal isn't reported here; it shows only in
    /// curAuctionInfo, which then doesn't name the role.
    /// </summary>
    void Bid(int price)
    {
        MessageHandler.OnLogicBid(Role.curAuctionIdx, price);
        _game.Run(.4);
    }

    [Test]
    public void OnlyAHigherBidThatCanBePaidCounts()
    {
        Do("level 20");
        Do("money 1 50");
        Do("treasury");
        // The test relies on this being below 50, or the last bid could not be paid from the
        // purse.
        var worth = Role.curAuctionDic[0].maxPrice;
        Bid(51);
        Assert.That(Role.curAuctionInfo.auctionName, Is.Not.EqualTo("Ann"), "above the purse");
        Bid(1);
        Assert.That(Role.curAuctionInfo.auctionName, Is.Not.EqualTo("Ann"), "below the first bid");
        Bid(worth + 1);
        Assert.That((Role.curAuctionInfo.auctionName, Role.curAuctionInfo.auctionPoint, Role.moneyData.MGold), Is.EqualTo(("Ann", worth + 1, 50)), "nobody pays before the end");
        Do("treasury next");
        // Payment and prize come together once the sale is over: 50 less the bid of worth + 1, and
        // one thing waiting.
        Assert.That((Role.moneyData.MGold, Role.curAuctionAwardItems.Count), Is.EqualTo((50 - worth - 1, 1)));
    }

    [Test]
    public void WhatOthersBidChangesNothingInTheField()
    {
        Do("level 20");
        Do("money 1 500");
        Do("treasury");
        UIManager.CreatePanel<BorderAuctionPanel>();
        _game.Run(.5);
        string Read(string path) => UIManager.GetPanelScript<BorderAuctionPanel>()!.sceneObject.FindChild<Text>("BGRoot/Right/" + path)!.text;
        var first = Read("AuctionBottom/Money/Text");
        Assert.That(first, Is.EqualTo(Read("BasePrice/Text")));
        Bid(int.Parse(first));
        _game.RunUntil(() => Role.curAuctionInfo.auctionPoint > int.Parse(first)); // others soon outbid whoever isn't one of them
        _game.Run(.1);
        Assert.That(Read("AuctionBottom/Money/Text"), Is.EqualTo(first), "a tap offers what the player has read");
    }

    /// <summary>Also the last thing, whose sale ends with all seconds gone.</summary>
    [Test]
    public void WhoLooksLaterSeesWhatIsLeftAndWhatCameOfIt()
    {
        Do("level 20");
        Do("money 1 500");
        Do("treasury");
        // No panel is open yet, so the time has to run in the role's data and not in a window.
        var before = Role.curAuctionLeftTime;
        _game.Run(1.2);
        Assert.That(Role.curAuctionLeftTime, Is.LessThan(before), "nobody looks, and the time runs");
        // Five rounds lead from the first thing to the one at index 5. A single command may stop
        // at a step between two sales, so the inner loop goes on until bids are taken.
        for (var i = 0; i < 5; i++)
        {
            Do("treasury next");
            while (Role.curAuctionState != EmFrontierTreasuryAuctionState.EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING)
                Do("treasury next");
        }
        Bid(Role.curAuctionDic[5].maxPrice + 1);
        UIManager.CreatePanel<BorderAuctionPanel>();
        _game.Run(.5);
        Role.curAuctionLeftTime = 0;
        Do("treasury next");
        var panel = UIManager.GetPanelScript<BorderAuctionPanel>();
        Assert.That(panel is { isShowing: true }, "the result of the last thing can be seen");
        // Hidden and opened again, the panel has to build the result from what is kept, not from a
        // message that it saw while open.
        panel!.HideSelf();
        _game.Run(.5);
        UIManager.CreatePanel<BorderAuctionPanel>();
        _game.Run(.5);
        string Read(string path) => UIManager.GetPanelScript<BorderAuctionPanel>()!.sceneObject.FindChild<Text>("BGRoot/Right/" + path)!.text;
        Assert.That((Read("AuctionMid/MaxName/Text"), Read("ResultBottom/Result")), Is.EqualTo(("Ann", "Sold to whoever bid most.")));
    }

    [Test]
    public void ASecondTapTakesNoSecondPrize()
    {
        Do("level 20");
        Do("money 1 500");
        Do("treasury");
        // Wins two things in a row: of the two commands after each bid, one closes the sale and
        // the other goes on to the next thing.
        for (var i = 0; i < 2; i++)
        {
            Bid(Role.curAuctionDic[Role.curAuctionIdx].maxPrice + 1);
            Do("treasury next");
            Do("treasury next");
        }
        Do("treasury end");
        Assert.That(Role.curAuctionAwardItems, Has.Count.EqualTo(2));
        UIManager.CreatePanel<AuctionAwardPanel>();
        _game.Run(1);
        // Looks up the first entry anew at each tap, so a tap hits whatever stands first in the
        // list by then.
        void Tap() => UIManager.GetPanelScript<AuctionAwardPanel>()!.sceneObject.FindChild<UIScroll>("Root/Scroll View")!.content!.GetChild(0).sceneObject.FindChild<Button>("Btn")!.onClick.Raise();
        Tap();
        _game.Run(.3);
        // Only .3 seconds after the first tap, this one must be ignored, or the second prize would
        // go with it. A second later a tap counts again.
        Tap();
        _game.Run(1);
        Assert.That(Role.curAuctionAwardItems, Has.Count.EqualTo(1));
        Tap();
        _game.Run(1);
        Assert.That(Role.curAuctionAwardItems, Is.Empty, "the next one a moment later");
    }

    [Test]
    public void AFullBagLeavesThePrizeWhereItIs()
    {
        Do("level 20");
        Do("money 1 500");
        Do("treasury");
        Bid(Role.curAuctionDic[0].maxPrice + 1);
        Do("treasury end");
        Assert.That(Role.curAuctionAwardItems, Has.Count.EqualTo(1));
        // The bag is filled only after the prize is won, so it is the taking that fails, and the
        // prize must then stay in the list.
        Do("give 211503 200");
        MessageHandler.OnLogicGetSelfAuction(0);
        _game.Run(.5);
        Assert.That(Role.curAuctionAwardItems, Has.Count.EqualTo(1));
    }
}

/// <summary>Elections and sales of servers that say less than ours, or have a place for it.</summary>
public class CampsElsewhereTests : OwnServerTests
{
    [Test]
    public void WhoeverMayStandForOfficeCanWhereNobodyTellsThePhase()
    {
        UIManager.CreatePanel<CampSelectionPanel>();
        _game.RunUntil(static () => UIManager.GetPanelScript<CampSelectionPanel>() is { isShowing: true });
        // The message of the phase comes without a phase, so the client can't know which it is.
        // The next one says that the role may stand for office, and that has to be enough for the
        // button.
        Say(CallbackDefine.SERVER_CUSTOMMSG_NATION_OFFICIAL_MODULE, (int)SC_NATION_OFFICIAL_MODULE_state_info);
        Say(CallbackDefine.SERVER_CUSTOMMSG_NATION_OFFICIAL_MODULE, (int)SC_NATION_OFFICIAL_MODULE_self_apply_state, 1, 0);
        Assert.That(UIManager.GetPanelScript<CampSelectionPanel>()!.sceneObject.FindChild("MaskBG/Buttom/ApplyBtn")!.activeInHierarchy);
    }

    [Test]
    public void WhatItsPlaceBringsIsToldToWhoeverAsks()
    {
        var page = Show<AuctionDropPanel>().sceneObject;
        // The ranking message is the same both times, so a different outcome comes from the press
        // in between: the panel opens only for a question asked from this page.
        bool IsToldNow()
        {
            Say(CallbackDefine.SERVER_CUSTOMMSG_RANKING, (int)RankManager.ERankingSubMsg.RANKING_SUB_MSG_QUERY_SELF_RANK, 3, 10);
            _game.Run(1);
            return UIManager.HasPanel<BorderAwardPanel>();
        }
        var before = IsToldNow(); // another page has asked
        page.FindChild<Button>("BtnPlace")!.onClick.Raise();
        Assert.That((before, IsToldNow()), Is.EqualTo((false, true)));
    }

    void SaySale(EmMsgFrontierTreasuryS2C what, params Args more) => Say(CallbackDefine.SERVER_CUSTOMMSG_FRONTIER_TREASURY, [(int)what, .. more]);
    /// <summary>
    /// Null both when there is no such panel and when it is hidden, so one check covers both.
    /// </summary>
    static BorderAuctionPanel? Page() => UIManager.GetPanelScript<BorderAuctionPanel>() is { isShowing: true } page ? page : null;

    [Test]
    public void ASaleGoesOnThoughItsStepsAreToldLast()
    {
        string Entry() => string.Join(' ', ((string[])["AuctionBottom", "ResultBottom"]).Where(static part => Page()!.sceneObject.FindChild("BGRoot/Right/" + part)!.activeSelf));
        void Step(int item, EmFrontierTreasuryAuctionState state) => SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_STATE_PSH, item, (int)state);

        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_LIST_RSP, 2, 0, "200003", 0, 1, 12, 1, "200003", 0, 1, 12);
        Step(0, EmFrontierTreasuryAuctionState.EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT);
        Show<BorderAuctionPanel>();
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_RESULT_PSH, 0, 0, new WideStr("Osk"), 12, 5);
        // The news of thing 1 comes before the step that opens its sale, and further down its
        // result comes before the step of the result. A client that took them only after their
        // step would lose them or stay with the old entry.
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_INFO_PSH, 1, new WideStr(""), 0, 30);
        Step(1, EmFrontierTreasuryAuctionState.EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING);
        var next = Entry();
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_RESULT_PSH, 1, 0, new WideStr("Osk"), 12, 5);
        Step(1, EmFrontierTreasuryAuctionState.EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT);
        Assert.That((next, Entry()), Is.EqualTo(("AuctionBottom", "ResultBottom")), "one can bid for the next, and sees what comes of it");
    }

    [Test]
    public void OneGoesToTheSaleBeforeItBeginsAndSeesItToTheEnd()
    {
        var way = Main.btnAuction;
        // In this state the sale hasn't begun. The press sends a question to the server and opens
        // no page, while the same button opens the page once the state is 2.
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_STATE_PSH, 1, 0, 0);
        way.onClick.Raise();
        _game.Run(1);
        Assert.That((Page() is null, Asked.LastOrDefault()), Is.EqualTo((true, "CLIENT_CUSTOMMSG_FRONTIER_TREASURY [1]")));

        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_STATE_PSH, 2, 0, 2);
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_STATE_PSH, 0, (int)EmFrontierTreasuryAuctionState.EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING);
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_INFO_PSH, 0, new WideStr(""), 0, 30);
        way.onClick.Raise();
        _game.RunUntil(static () => Page() is not null);
        _game.Run(.3);
        Assert.That(Asked[^1], Is.EqualTo("CLIENT_CUSTOMMSG_FRONTIER_TREASURY [3]"));
        // The list comes after the page has opened and asked, so the page has to fill itself late
        // instead of only when it is shown.
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_LIST_RSP, 1, 0, "200003", 0, 1, 12);
        Assert.That(Page()!.sceneObject.FindChild("BGRoot/Right")!.activeSelf, "what is sold came last, and shows");
        string Price() => Page()!.sceneObject.FindChild<Text>("BGRoot/Right/AuctionBottom/Money/Text")!.text;
        var price = Price();
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_INFO_PSH, 0, new WideStr("Osk"), 500, 30);
        Assert.That(Price(), Is.EqualTo(price), "one bids what one has read");

        static bool IsTyping() => UIManager.GetPanelScript<NumInputPanel>() is { isShowing: true };
        NumInputPanel.ShowInputPanel(1, 500, 45, null);
        _game.RunUntil(IsTyping);
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_STATE_PSH, 0, (int)EmFrontierTreasuryAuctionState.EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT);
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_AUCTION_RESULT_PSH, 0, 0, new WideStr("Osk"), 12, 5);
        Assert.That(IsTyping(), Is.False, "it would be a price for the next thing");
        // This ends the whole sale. The page outlives it, so that the last result can be read, and
        // is gone within the 5 seconds that follow.
        SaySale(EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_STATE_PSH, 0, 0, 0);
        Assert.That(Page(), Is.Not.Null, "the result still shows");
        _game.Run(5);
        Assert.That(Page(), Is.Null);
    }

    [Test]
    public void ATicketForASaleMayComeOnceItIsOpen()
    {
        const string ticket = "200021";
        const int isOpen = 1, forTickets = 1;
        // Names the ticket in the table that the client reads, so the item given below is sure to
        // be the one it looks for.
        Replace<GameConstClientData>($$"""[["ID","sValue"],["EnterAuctionItem","{{ticket}}"]]""");
        Say(CallbackDefine.SERVER_CUSTOMMSG_FRONTIER_TREASURY, (int)EmMsgFrontierTreasuryS2C.EM_MSG_FRONTIER_TREASURY_SC_STATE_PSH, isOpen, forTickets, 0);
        static bool HasWay() => Main.btnAuction.sceneObject.activeSelf;
        var before = HasWay();
        // No new state is told after this: gaining the ticket alone must bring the button out.
        Do($"give {ticket}");
        Assert.That((before, HasWay()), Is.EqualTo((false, true)));
    }
}
