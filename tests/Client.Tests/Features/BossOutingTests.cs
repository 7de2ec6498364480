/*
 * Checks three plain functions without a world: which boss to show at a time of day, which floor a
 * tower page begins with, and what courage costs.
 */
using static Vela.Client.WorldBossActiveStatus;

namespace Vela.Client.Tests.Features;

/// <summary>Which boss is due, and which floor of the tower comes next.</summary>
public class BossOutingTests
{
    static NpcWorldBossTpl Boss(int id, int start) => new() { ID = id, SceneID = id, StartTime = start };

    /// <summary>
    /// The bosses begin at 3600 and 7200 and have 600 seconds each. At 3700 the first is within its
    /// time but closed, so it counts as over; at 5000 its time is past and the second is shown.
    /// </summary>
    [TestCase(0, false, 1, false, TestName = "before the first of the day")]
    [TestCase(3700, false, 1, true, TestName = "the first has been beaten in its hour")]
    [TestCase(5000, false, 2, false, TestName = "between both")]
    [TestCase(5000, true, 2, false, TestName = "the second came early")]
    [TestCase(9999, false, 1, false, TestName = "after the last comes the first of tomorrow")]
    public void TheBossOfTheHourIsShown(int now, bool isSecondOpen, int expected, bool isOver)
    {
        NpcWorldBossTpl[] all = [Boss(1, 3600), Boss(2, 7200)];
        var told = all.Select(boss => new WorldBossInfo { tplBoss = boss, state = isSecondOpen && boss.ID == 2 ? STATE_WBOSS_ACTIVE_OPEN : STATE_WBOSS_ACTIVE_CLOSE });
        var boss = CRoleObject.ChooseBoss(told, all, now, 600)!;
        Assert.That((boss.tplBoss.ID, boss.bEnd), Is.EqualTo((expected, isOver)));
    }

    /// <summary>
    /// A page has eight floors. Floor 9 of 10 would begin a page at 9, but the start is drawn back
    /// to 10 - 8 + 1 = 3, and not below 1.
    /// </summary>
    [TestCase(1, 10, 1)]
    [TestCase(8, 10, 1)]
    [TestCase(9, 10, 3, TestName = "the last page is full")]
    [TestCase(9, 30, 9)]
    [TestCase(3, 5, 1, TestName = "fewer floors than a page has")]
    public void EachFloorStandsOnItsPage(int floor, int count, int first) => Assert.That(HeroComposePanel.PageOf(floor, count), Is.EqualTo(first));

    /// <summary>
    /// The price begins at 10 and rises by 5, so ten at once cost 10 + 15 + ... + 55 = 325.
    /// </summary>
    [Test]
    public void CourageCostsMoreEachTime() => Assert.That((InspirePrompt1.Price(0, 1), InspirePrompt1.Price(2, 1), InspirePrompt1.Price(0, 10)), Is.EqualTo((10, 20, 325)));
}
