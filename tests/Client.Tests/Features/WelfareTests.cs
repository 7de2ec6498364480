/*
 * Checks the gifts a player can claim from the real server: for first days, signing in, time
 * online, levels, the fund, free daily awards and the prize wheel. Most tests follow one pattern:
 * ask too early, in time and again, and compare the item counts. A request is answered only while
 * the game runs, so each is followed by some time. Commands given to Do bring the role into the
 * state needed, such as a level, VIP or a later clock.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Gifts of the game, with the real server.</summary>
public class WelfareTests : InWorldTests
{
    [Test]
    public void EachOfTheFirstDaysBringsItsGiftOnce()
    {
        (int Books, int Combs) Have() => (Role.GetItemCountByItemId("200005"), Role.GetItemCountByItemId("211512"));
        (int Books, int Combs) Take(int day)
        {
            MessageHandler.OnRequestSevenDayReward(day);
            _game.Run(.5);
            return Have();
        }
        var before = Have();
        // Tuple members are evaluated from left to right, so day 2 is asked for before day 1. Day
        // 1 brings two books, and asking again changes nothing.
        Assert.That((Take(2), Take(1), Take(1)), Is.EqualTo((before, (before.Books + 2, 0), (before.Books + 2, 0))), "too early, in time, and again");
        // 86400 seconds are one day, which makes this the second login day; its gift is a comb and
        // no further books.
        Do("clock 86400", 2);
        Assert.That((Role.mLoginDays, Take(2)), Is.EqualTo((2, (before.Books + 2, 1))));
    }

    [Test]
    public void EachGiftIsThereOnceAndInTime()
    {
        void Run(string line)
        {
            Do(line);
        }
        // Returns the count after the answer and not the gain, so callers compare it with a count
        // taken before.
        int After(string item, Action request)
        {
            request();
            _game.Run(.5);
            return Role.GetItemCountByItemId(item);
        }
        // Signing goes by the day of the month on the server's clock, not on that of the machine.
        var today = _game.Server.World.Date.Day;
        Assert.That((After("200001", () => MessageHandler.OnRequestSign(0, today + 1)), Role.signRecData.HasKey(today + 1)), Is.EqualTo((Role.GetItemCountByItemId("200001"), false)), "that is tomorrow");
        After("200001", () => MessageHandler.OnRequestSign(0, today));
        Assert.That((Role.signRecData.HasKey(today), Role.CumulativeDay), Is.EqualTo((true, 1)));

        // Counted anew, because signing in may have changed the number.
        var draughts = Role.GetItemCountByItemId("200001");
        Run("played 5");
        Assert.That((After("200001", static () => MessageHandler.OnRequestOnlineGift(2)), After("200001", static () => MessageHandler.OnRequestOnlineGift(1)), After("200001", static () => MessageHandler.OnRequestOnlineGift(1))),
            Is.EqualTo((draughts, draughts + 8, draughts + 8)), "too early, in time, again");

        Run("level 5");
        // Counted again after the change of level, so that only the level gifts can make the
        // difference of 10.
        draughts = Role.GetItemCountByItemId("200001");
        Assert.That((After("200001", static () => MessageHandler.OnRequestLvGiftReward(6)), After("200001", static () => MessageHandler.OnRequestLvGiftReward(3)), After("200001", static () => MessageHandler.OnRequestLvGiftReward(3))),
            Is.EqualTo((draughts, draughts + 10, draughts + 10)));
    }

    [Test]
    public void TheFundPaysWhoHasBoughtIt()
    {
        Do("level 12");
        // The command takes effect before the request, so the purchase is refused with the money
        // at hand, for want of VIP alone.
        Do("money 1 500", MessageHandler.OnRequestBuyFund);
        Assert.That(Role.HasFund, Is.False, "that is for VIPs");
        Do("vip 1 0", MessageHandler.OnRequestBuyFund);
        Do(null, static () => MessageHandler.OnRequestFundReward(3)); // level 14
        Do(null, static () => MessageHandler.OnRequestFundReward(2));
        // Bit 0 stands for the purchase and bit 2 for reward 2. Bit 3 stays clear, since reward 3
        // needs level 14 and the role has 12.
        Assert.That(Role.fundFlag, Is.EqualTo(0b101));
    }

    [Test]
    public void AnOfferThatIsTakenAwayTakesItsButtonAlong()
    {
        bool IsOffered() => Main.HudButtons.Find("Btn_RushItem")!.activeSelf;
        // Reporting a lack of gold is what makes the offer and its button appear.
        MessageHandler.OnLogicRushItemNoEnough((int)MoneyRecordData.CapitalType.CAPITAL_GOLD);
        _game.Run(.5);
        Assert.That(IsOffered());
        // The row is removed on the server's side, so the button has to follow the record and not
        // a click of the player.
        ServerRole.Record(DataViewRecordNameDefine.RushItemRec).DeleteRow(0);
        _game.Run(.5);
        Assert.That(IsOffered(), Is.False);
    }

    [Test]
    public void EachDayHasItsGiftAndVipsHaveMore()
    {
        int Draughts() => Role.GetItemCountByItemId("200001");
        var before = Draughts();
        Assert.That((Role.HasFreeAward(1), Role.HasFreeAward(2)), Is.EqualTo((true, false)));
        Do(null, () => Role.GetFreeAward(2));
        Do(null, () => Role.GetFreeAward(1));
        Do(null, () => Role.GetFreeAward(1));
        // Three requests bring 3 draughts in all: award 2 is refused without VIP, and award 1 is
        // given once.
        Assert.That((Draughts(), Role.HasFreeAward(1)), Is.EqualTo((before + 3, false)), "not as a VIP, and once");
        Do("vip 1 0", () => Role.GetFreeAward(2));
        Assert.That(Draughts(), Is.EqualTo(before + 6));
        // A day later both awards are open again, while a third stays closed at VIP level 1.
        Do("clock 86400");
        Assert.That((Role.HasFreeAward(1), Role.HasFreeAward(2), Role.HasFreeAward(3)), Is.EqualTo((true, true, false)));
    }

    [Test]
    public void TheDailyWheelGivesEachPrizeOnceInARound()
    {
        var (won, refused) = (new List<int>(), new List<int>());
        // A call with a single int is a prize. Any other shape is a refusal, whose last argument
        // is the result code.
        Role.rouletteResultCallback.AppendCalls(args => (args is [int prize] ? won : refused).Add((int)args![^1]!));
        static void Turn(EmRoulettePickType type) => MessageHandler.PlayRoulette((int)type);
        // Taking the money away first shows that the free turn needs none, and lets the paid turn
        // below fail for lack of gold.
        Do("money 3 -99999", static () => Turn(EmRoulettePickType.Free));
        Assert.That((won.Count, Role.HasFreeTurn, Role.rouletteDayTotalNum), Is.EqualTo((1, false, 5)));
        Do(null, static () => Turn(EmRoulettePickType.Free));
        Do(null, static () => Turn(EmRoulettePickType.Pay));
        Assert.That(refused, Is.EqualTo(new[] { (int)EmRouletteResult.EM_ROULETTE_RESULT_NO_CD, (int)EmRouletteResult.EM_ROULETTE_RESULT_NO_GOLD }));
        Do("money 3 9999");
        // The free turn already won one prize, so seven paid ones complete the round. Eight
        // distinct numbers mean that none came twice; then no prize is left over and the wheel is
        // at level 2.
        while (won.Count < 8)
            Do("turns", static () => Turn(EmRoulettePickType.Pay));
        Assert.That((won.Distinct().Count(), Role.noUseRouletteAwardList.Count, Role.rouletteLevel), Is.EqualTo((8, 0, 2)));
    }

    [TestCase(.5)]
    [TestCase(0, Description = "before the server has answered")]
    public void WhoeverLeavesTheWheelWhileItTurnsSeesThePrizeAtOnce(double seconds)
    {
        Do(null, static () => UIManager.CreatePanel<RoulettePanel>());
        // With .5 the page closes while the wheel turns, with 0 before the answer is there. In
        // both cases the prize must wait for the closing.
        Do(UIManager.GetPanelScript<RoulettePanel>()!.uiComBind!.Get<Button>("Btn_Turn")!.onClick.Raise, seconds);
        Assert.That(UIManager.HasPanel<RewardPanel>(), Is.False);
        Do(null, static () => UIManager.HidePanel(nameof(RoulettePanel)));
        _game.Run(.5); // until the page can't be seen any more
        // The clock of the wheel has to stop with the page, or it would tick on for a page that is
        // gone.
        Assert.That((UIManager.HasPanel<RewardPanel>(), TimerManager.IsHaveTimer("RouletteClock")), Is.EqualTo((true, false)));
        UIManager.HidePanel(nameof(RewardPanel));
    }
}
