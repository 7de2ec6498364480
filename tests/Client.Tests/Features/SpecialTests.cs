/*
 * Covers timed special activities twice: as bare data that is written to cells and read back, and
 * as live events in a running world. The data tests need no world; they rebuild the client's
 * object from the server's cells and compare a second writing with the first. The live tests type
 * console lines to start, end, restart or clear an activity, wait until the client's own state
 * shows the effect, and then buy, exchange or claim through the client's message handler. Waiting
 * on client state matters, since a request sent earlier could find no data.
 */
using Vela.RedPoint;
using static Vela.Client.OPActivityType;

namespace Vela.Client.Tests.Features;

public class SpecialDataTests
{
    /// <summary>
    /// One sample for each kind of data object, with at least one nested entry where the kind has a
    /// dictionary, so that the loops over entries in Write and Read are run too.
    /// </summary>
    static IEnumerable<TestCaseData> Kinds()
    {
        yield return Of(OPACTIVITY_TYPE_TOTAL_CHARGE, new OPATotalData { CurProgress = 5, dicShopItemInfos = new() { [2] = new() { Index = 2, TotalProgress = 60, ItemIDs = "200001:5", State = 1 } } });
        yield return Of(OPACTIVITY_TYPE_LIMIT_SHOP, new OPALimitShopData { dicShopItemInfos = new() { [1] = new() { Index = 1, Items = "200001:5", Flags = "1,20,4", DiscountCost = 1.5f, BuyLimitTimes = 3 } } });
        yield return Of(OPACTIVITY_TYPE_TOTAL_LOGIN, new OPAAccLoginData { dicItemInfos = new() { [3] = new() { DayCount = 3, ItemRewards = "200001:5" } } });
        yield return Of(OPACTIVITY_TYPE_EXCHANGE, new OPAExchangeData { diccShopItemInfos = new() { [1] = new() { Index = 1, GlobalBuyLimit = 9, SelfBuyLimit = 2, CostItem = "200001:5" } } });
        // The rank value is above int.MaxValue (2147483647), so this sample fails if the value is
        // cut to 32 bits on its way.
        yield return Of(OPACTIVITY_TYPE_RANK_BA, new OPARankData { MyRankValue = 5_000_000_000, dicRankItemInfos = new() { ["1_1_3_0"] = new() { bDependRank = 1, StartRank = 1, EndRank = 3 } } });
        yield return Of(OPACTIVITY_TYPE_OPEN_SERVER, new OPAOpenServerData { ListIDs = [7, 8], ListTypes = [6, 11] });
        yield return Of(OPACTIVITY_TYPE_LIMIT_CHARGE, new OPALimitChargeData { dicShopItemInfos = new() { [1] = new() { Index = 1, Cost = 6, BuyLimitTimes = 1 } } });
        yield return Of(OPACTIVITY_TYPE_MAKE_MONEY, new MakeMoneyInfo { actCost = 10, actTotalTimes = 3, actChargeLimit = 60 });
        yield return Of(OPACTIVITY_TYPE_LIMIT_BOSS, new OPALimitBossData { dicBossItemInfos = new() { [1] = new() { Index = 1, BossID = "9", Level = 10, PosX = -3.5f } } });
        yield return Of(OPACTIVITY_TYPE_FESTIVE_EXCHANGE, new OPATreatureData { ActivityType = FestiveExchangeType.FESTIVE_EXCHANGE_DROP, dicShopItemInfos = new() { [1] = new() { Index = 1, CostCapital = "CapitalCopper:5" } } });
        yield return Of(OPACTIVITY_TYPE_PRIZE_WHEEL, new OPAPrizeWheelData { poolTotalGold = 100, listPoolItemInfos = [new() { Index = 1, bBest = true, ratio = .5f }] });
        yield return Of(OPACTIVITY_TYPE_ACCU_DAY_CHARGE, new OPAConChargeData
        {
            dicCumulative = new() { [1] = new() { DayIndex = 1, DayCount = 3, dicAccInfo = new() { [0] = new() { CostCaptial = 6, Rewards = "200001:5" }, [1] = new() { CostCaptial = 30 } } } },
        });
        yield return Of(OPACTIVITY_TYPE_GUILD, new OPAGuildData { dicGuildInfos = new() { [OPAGuildRewardType.BE_LEADER] = new() { RewardType = OPAGuildRewardType.BE_LEADER, AimValue = 1, Rewards = "200001:5" } } });
        yield return Of(OPACTIVITY_TYPE_EXP_RATE, new OPADoubleExpData { SceneIDs = ["11", "12"], ExpRaid = 1.5f });
        yield return Of(OPACTIVITY_TYPE_GOTO, new OPANormalParticpateData { Type = 2, ParamStr = "42" });
        yield return Of(OPACTIVITY_TYPE_RANK_WEDDING, new OPAMarryData { MyRank = 2, dicItemInfos = new() { ["1-3"] = new() { StartIndex = 1, EndIndex = 3, ItemReward = "200001:5" } } });

        // Names the test case by the activity type alone, which keeps the data object's type name
        // out of the test's title.
        static TestCaseData Of(OPActivityType type, OPADataBase data) => new TestCaseData(type, data).SetArgDisplayNames(type.ToString());
    }

    /// <summary>
    /// The two schedule arguments are given to Write apart from the data, so the same strings must
    /// be passed in both writings for the cells to match.
    /// </summary>
    [TestCaseSource(nameof(Kinds))]
    public void WhatTheServerWritesTheClientReads_AndAShortListDoesNoHarm(OPActivityType type, OPADataBase data)
    {
        (data.ActivityID, data.ActivityEndTime, data.ActivityCleanTime, data.ActivityName, data.ActivityDesc, data.Panel) = (20501, "2026-06-14 00:00:00", "2026-06-16 00:00:00", "Fair", "One[n]two[t]three", OPAPanelType.SplendidActivityPanel);
        var written = data.Write(type, "0:1,3", "10:00:00-12:00:00,20:00:00-22:00:00");
        var read = Read(written);
        Assert.That(read.Write(type, "0:1,3", "10:00:00-12:00:00,20:00:00-22:00:00").Select(Plain), Is.EqualTo(written.Select(Plain)));
        // Markers in the description turn into real characters: [n] into a line break and [t] into
        // a wide space. Hours become seconds since midnight, split into starts and ends: 10:00
        // gives 36000, 12:00 gives 43200, 20:00 gives 72000 and 22:00 gives 79200.
        Assert.That((read.ActivityDesc, read.ActivityStartAt, read.ActivityEndAt), Is.EqualTo(("One\ntwo\u3000three", (int[])[36000, 72000], (int[])[43200, 79200])));
        // Tries each shorter length from no cells up to one fewer than all, so a list that breaks
        // off anywhere, even within a nested entry, must not throw.
        for (var cut = 0; cut < written.Length; cut++)
            Assert.DoesNotThrow(() => Read(written[..cut]));

        OPADataBase Read(Args cells)
        {
            var list = new ValueList();
            // The runtime type of a cell picks the Add method, so Read meets the types Write
            // chose. A cell of a type not listed here would be left out and shift those after it,
            // so a new type in Write needs a case here.
            foreach (var cell in cells)
                switch (cell)
                {
                    case int number: list.AddInt32(number); break;
                    case long number: list.AddInt64(number); break;
                    case float number: list.AddFloat(number); break;
                    case string text: list.AddString(text); break;
                    case WideStr text: list.AddWideStr(text.Content); break;
                }
            var made = OPAManager.New(type)!;
            made.Read(type, new(list));
            return made;
        }

        // Unwraps wide strings to their text, so that cells from two writings are compared by
        // content.
        static object? Plain(object? cell) => cell is WideStr text ? text.Content : cell;
    }
}

public class SpecialTests : InWorldTests
{
    const int LongEvenings = 20522;

    /// <summary>
    /// Sends a console line and then runs the game until the client shows its effect, so the next
    /// step can rely on it.
    /// </summary>
    void Run(string line, Func<bool> until)
    {
        Do(line, 0);
        _game.RunUntil(until);
    }

    /// <summary>
    /// Looks the data up again at each use, so a replaced object is noticed and null means that the
    /// client has none.
    /// </summary>
    static OPADoubleExpData? Data => OPAManager.GetOPAData<OPADoubleExpData>(LongEvenings);

    [TestCase(true)]
    [TestCase(false, Description = "Another one takes its place at once")]
    public void OneThatGoesComesAgainWithNewData(bool isGone)
    {
        // The listeners are attached before the start, or the first "added" would be missed.
        // Additions and removals are noted for whichever activity they concern, data changes only
        // for this one.
        var heard = new List<string>();
        Role.OnOPAAddCallback.AppendCalls(_ => heard.Add("added"));
        Role.OnOPADelCallback.AppendCalls(_ => heard.Add("removed"));
        Role.OnOPAChangeCallback.AppendCalls(args =>
        {
            if (args is [LongEvenings])
                heard.Add("data");
        });
        Run($"special start {LongEvenings} 2", static () => Data is not null);
        // The 2 in the start line stands for hours: the time left must be near 7200 seconds, with
        // 10 allowed for the run so far.
        Assert.That(OPAManager.GetOPATimeDown(Data!, (int)OPActivityState.OPA_STATE_BEGIN), Is.InRange(7190, 7200));
        var first = Data;
        if (isGone)
            Run($"special end {LongEvenings}", static () => Data is null); // it has no results to show
        // Compares object identity: with no end in between, Data may still hold the old object,
        // and a mere null check would pass at once.
        Run($"special restart {LongEvenings}", () => Data is not null && Data != first);
        // Both cases must give the same five events, so a direct restart also has to report a
        // removal before the new addition.
        Assert.That(heard, Is.EqualTo(new[] { "added", "data", "removed", "added", "data" }));
        Assert.That((Role.CheckOPAOpen1(LongEvenings), Role.GetOPAItems((int)OPAPanelType.SplendidActivityPanel).Contains(LongEvenings)), Is.EqualTo((true, true)));
    }

    [Test]
    public void ABadgeGoesWithTheLastPiece()
    {
        const int swapMeet = 20505;
        // False as well when the control or the node does not exist yet, which lets it serve as a
        // waiting condition from the start.
        static bool IsRed() => Instance.Get<RedPointControl>()?.GetRPNode("PlayerMainPanel_240_RedPoint") is OPAActivityRPNode exchanges && exchanges.GetValue(swapMeet);
        Do("level 12", 0);
        Do("give 200011 4", 0);
        Run($"special start {swapMeet}", IsRed);
        MessageHandler.OnLogicBuyOPAExItem((int)OPACTIVITY_TYPE_EXCHANGE, swapMeet, 1, 1);
        // Waits for the counted purchase before looking at the badge; otherwise the badge could be
        // judged by the state before the exchange.
        _game.RunUntil(static () => OPAManager.GetOPAData<OPAExchangeData>(swapMeet)!.diccShopItemInfos[1].SelfBuyCount == 1);
        Assert.That(IsRed(), "there are two still");
        MessageHandler.OnLogicBuyOPAExItem((int)OPACTIVITY_TYPE_EXCHANGE, swapMeet, 1, 1);
        _game.RunUntil(static () => !IsRed());
    }

    [Test]
    public void WhatOneHasFoundCanBeExchangedUntilThePageGoes()
    {
        const int finds = 20516, forCopper = 3;
        Do("money 0 5000", 0);
        Run($"special start {finds} 2", static () => OPAManager.GetOPAData<OPATreatureData>(finds) is not null);
        // The end is awaited in the activity record and not through missing data, because this
        // kind keeps its data after the end and the exchange below needs it.
        Run($"special end {finds}", static () => ObjectManager.mRole!.opActivityDoingRecordData.GetItemByID(finds)?.ActivityState == (int)OPActivityState.OPA_STATE_END);
        MessageHandler.OnLogicBuyOPAExItem((int)OPACTIVITY_TYPE_FESTIVE_EXCHANGE, finds, forCopper, 1);
        _game.RunUntil(static () => OPAManager.GetOPAData<OPATreatureData>(finds)!.dicShopItemInfos[forCopper].SelfBuyCount == 1);
    }

    [Test]
    public void GiftsOfTheWeekComeAnewOnMondays()
    {
        const int daily = 20532, ofDay = 1, ofWeek = 2;
        const int day = 24 * 60 * 60;
        static int Taken(int gift) => OPAManager.GetOPAData<OPALimitShopData>(daily)!.dicShopItemInfos[gift].BuyTimes;
        // DayOfWeek counts from Sunday as 0, so this turns Monday into 0 and Sunday into 6. On a
        // Sunday the next Monday is 1 day off; on a Monday it is a full 7 days off.
        var sinceMonday = ((int)_game.Server.World.Now.DayOfWeek + 6) % 7;
        var toMonday = (7 - sinceMonday) * day;
        Run($"clock {toMonday}", () => _game.Server.World.Now.DayOfWeek == DayOfWeek.Monday);
        Run("vip 1 0", static () => ObjectManager.mRole!.vipLevel > 0);
        // 500 hours are more than 20 days, while the clock goes at most 14 days ahead here, so the
        // activity outlasts both resets.
        Run($"special restart {daily} 500", static () => OPAManager.GetOPAData<OPALimitShopData>(daily) is not null);
        foreach (var gift in (int[])[ofDay, ofWeek])
            MessageHandler.OnLogicBuyOPALSItem((int)OPACTIVITY_TYPE_LIMIT_SHOP, daily, gift, 1);
        _game.RunUntil(static () => (Taken(ofDay), Taken(ofWeek)) == (1, 1));
        // The clock line takes a total offset, not a further step: toMonday plus one day is the
        // Tuesday after that Monday. The daily count falls to 0 while the weekly one has to stay.
        Run($"clock {toMonday + day}", static () => Taken(ofDay) == 0);
        Assert.That(Taken(ofWeek), Is.EqualTo(1), "it is Tuesday");
        Run($"clock {toMonday + 7 * day}", static () => Taken(ofWeek) == 0);
    }

    [Test]
    public void ARaceOfTheOpeningDaysThatHasGoneIsNoLongerListed()
    {
        const int levels = 20506, power = 20511;
        // Copied into an array so that the list patterns below can check the exact ids, their
        // order and their number at once.
        int[] Listed() => [.. Role.GetOPAItems((int)OPAPanelType.OpenServerActivityPanel)];
        Run($"special restart {levels} 2", () => Listed() is [levels, power]);
        Run($"special clear {levels}", () => Listed() is [power]);
    }

    [Test]
    public void ACoupleGetsWhatItsPlaceBrings()
    {
        const int couples = 20524;
        OPAMarryData Race() => OPAManager.GetOPAData<OPAMarryData>(couples)!;
        // Picks a scripted person who has no partner yet, then writes each name on the other's
        // object, so the marriage holds from both sides before the race starts.
        var spouse = ServerRole.World.People.First(static person => person.IsScripted && person.Object.Text("MarryName").Length == 0).Player;
        ServerRole.Object.SetWide("MarryName", spouse.Name);
        spouse.Object.SetWide("MarryName", ServerRole.Name);
        Run($"special start {couples} 2", static () => OPAManager.GetOPAData<OPAMarryData>(couples) is not null);
        MessageHandler.OnLogicRequestMyRank((int)OPACTIVITY_TYPE_RANK_WEDDING, couples);
        _game.RunUntil(() => Race().RankName2 == spouse.Name);
        Assert.That((Race().MyRank, Race().CheckOPARPState()), Is.EqualTo((5, false)), "four couples of the village are liked better, and it isn't over");
        UIManager.CreatePanel("OPANormalRankPanel", true, false, [couples]);
        _game.Run(1);
        // Waits for the name as well as the state, so the claim is sent only when the final
        // ranking has the couple in it.
        Run($"special end {couples}", () => Race().CheckOPARPState() && Race().RankName2 == spouse.Name);
        UIManager.HidePanel("OPANormalRankPanel");
        MessageHandler.OnLogicGetOPAMarryReward((int)OPACTIVITY_TYPE_RANK_WEDDING, couples);
        _game.RunUntil(() => Race().dicItemInfos.Values.First().RewardState == OPARewardState.OPA_REWARD_STATE_RECEIVED);
    }
}
