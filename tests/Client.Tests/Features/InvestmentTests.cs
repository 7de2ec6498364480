/*
 * Checks the rules for investments by themselves, then the purchase and payment on a running
 * server, and last the tier list beside a server with unknown tiers. The static cases call
 * InvestRules only. The payment test is one long sequence in which each step builds on the gold
 * and days of the one before, so its steps cannot change places.
 */
using static Vela.Client.InvestState;

namespace Vela.Client.Tests.Features;

/// <summary>What investments pay, and when.</summary>
public class InvestmentTests : InWorldTests
{
    // Day, which day it is, whether it was taken.
    [TestCase(1, 0, false, ExpectedResult = Disable)]
    [TestCase(0, 1, false, ExpectedResult = CanGet)]
    [TestCase(1, 1, false, ExpectedResult = CanGet)]
    [TestCase(0, 2, false, ExpectedResult = Miss)]
    [TestCase(1, 3, true, ExpectedResult = HasGet)]
    [TestCase(2, 3, false, ExpectedResult = Miss)]
    [TestCase(4, 3, false, ExpectedResult = Disable)]
    public static InvestState EachDayHasItsState(int day, int today, bool isTaken) => InvestRules.OfDay(day, today, isTaken);

    /// <summary>
    /// Periods count from 0 and days from 1: day 8 gives (8 - 1) / 7 = 1. Day 29 is held to the
    /// total of 28 and stays in period 3, where it would otherwise reach 4. Day 0 and a length of 0
    /// both give period 0.
    /// </summary>
    [TestCase(0, 28, 7, ExpectedResult = 0)]
    [TestCase(7, 28, 7, ExpectedResult = 0)]
    [TestCase(8, 28, 7, ExpectedResult = 1)]
    [TestCase(29, 28, 7, ExpectedResult = 3)]
    [TestCase(5, 28, 0, ExpectedResult = 0)]
    public static int DaysAreShownByWeeks(int day, int total, int length) => InvestRules.PeriodOf(day, total, length);

    // Tier to look at, own tier, level, taken so far.
    [TestCase(1, 0, 30, 0, ExpectedResult = "Disable 100")]
    [TestCase(1, 1, 13, 0, ExpectedResult = "Disable 100")]
    [TestCase(1, 1, 14, 0, ExpectedResult = "CanGet 100")]
    [TestCase(2, 1, 14, 100, ExpectedResult = "Disable 300")]
    [TestCase(2, 2, 14, 100, ExpectedResult = "CanFill 200")]
    [TestCase(2, 2, 14, 300, ExpectedResult = "HasGet 300")]
    [TestCase(3, 3, 14, 0, ExpectedResult = "CanGet 100")]
    public static string GrowthMakesUpForAHigherTier(int tier, int own, int level, int taken)
    {
        // The amounts belong to tiers 1 and 2. Whoever took 100 and now holds tier 2 gets the
        // missing 300 - 100 = 200. Tier 3 has no amount of its own and gets the first.
        var (state, gold) = InvestRules.OfLevel(new() { ID = 1, Level = 14, sGold = "100,300" }, tier, own, level, taken);
        return $"{state} {gold}";
    }

    [Test]
    public void TheServerPaysOnceAndInTime()
    {
        var before = 0L;
        // Reads before at each call, so setting it later moves the zero point for all the checks
        // that follow.
        long Bound() => Role.moneyData.GetMoneyValueByType((int)MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD) - before;
        long After(Action request)
        {
            request();
            _game.Run(.5);
            return Bound();
        }
        Do("level 14", 0);
        Do("money 1 299");
        before = Bound(); // levels bring some, too
        After(MessageHandler.OnBuyMCInvestment);
        Assert.That(Role.monthInvestmentDays, Is.Zero, "too little gold");
        // The one piece that was missing: 299 did not suffice, 300 do.
        Do("money 1 1", 0);
        Assert.That(After(MessageHandler.OnBuyMCInvestment), Is.Zero);
        // The calls run from left to right and each result is the sum so far, so the second 300
        // means that asking again added nothing.
        Assert.That((After(static () => MessageHandler.OnGetRewardMCInvestment(2)), After(static () => MessageHandler.OnGetRewardMCInvestment(0)), After(static () => MessageHandler.OnGetRewardMCInvestment(0))),
            Is.EqualTo((0L, 300L, 300L)), "too early, in time, again");
        // 172800 seconds are two days, so the day of purchase, day 1, becomes day 3. Day 2 adds
        // nothing any more, and day 3 brings 50 to make 350.
        Do("clock 172800", 2);
        Assert.That((Role.monthInvestmentDays, After(static () => MessageHandler.OnGetRewardMCInvestment(2)), After(static () => MessageHandler.OnGetRewardMCInvestment(3))), Is.EqualTo((3, 300L, 350L)), "day 2 is lost");
        Do("investday 31");
        Assert.That(Role.monthInvestmentDays, Is.Zero, "and can be bought again");
    }
}

/// <summary>Investments beside a server that has sold more than the table knows.</summary>
public class InvestmentsElsewhereTests : OwnServerTests
{
    [Test]
    public void WhoHoldsAHigherTierThanThereIsSeesTheLast()
    {
        const int last = 3;
        Tell(() => ServerRole.Object.Set("GoldInvestmentLv", last + 1));
        var choice = Show<VipPanel>(VipPanelScript.GoldInvest).sceneObject.FindRecursively("dropdown_InvestLevel")!.Get<UIDropdown>()!;
        // Goes from the unknown tier to a known one and back, so the list has to follow both ways.
        // Its values count from 0: tier 4 is held to 3 and shows as 2, tier 1 as 0.
        foreach (var held in new[] { last + 1, 1, last + 1 })
        {
            Tell(() => ServerRole.Object.Set("GoldInvestmentLv", held));
            Assert.That(choice.value, Is.EqualTo(Math.Min(held, last) - 1), $"holds {held}");
        }
        // The role still holds the unknown tier from the last round, so choosing the first entry
        // must spring back to 2.
        choice.value = 0;
        Assert.That(choice.value, Is.EqualTo(last - 1), "nobody goes back");
    }
}
