/*
 * Tries the arithmetic of strengthening and the choice of gems on small made-up data, without a
 * world or a server. Costs are passed in as a function and gems are written as short strings that
 * Gems turns into items, whose uniqueId is that same string, so results can be compared as text.
 * Only the last test needs a table, which it loads and unloads itself.
 */
namespace Vela.Client.Tests.Features;

public class EquipmentRulesTests
{
    [TestCase(0, 0f)]
    [TestCase(1, 1 / 6f)]
    [TestCase(2, .5f)]
    [TestCase(3, 0f, Description = "a new level begins")]
    [TestCase(4, 1f, Description = "all that is known of its cost is paid")]
    [TestCase(6, 0f, Description = "nothing is known of the next level")]
    public void TheRingShowsTheShareOfTheLevelThatIsPaid(int level, float share)
    {
        // Steps 1 to 3 make up one level and cost 600 together, so step 1 is 100/600 and step 2 is
        // 300/600. The last cost does not fit an int, so sums must be long. Past the end a cost is
        // 0, and at step 6 the whole level costs 0, which must give 0 and not a division by zero.
        long[] costs = [0, 100, 200, 300, 4_000_000_000];
        Assert.That(StrengthenRules.Progress(level, step => costs.ElementAtOrDefault(step)), Is.EqualTo(share));
    }

    /// <summary>Gems as "KIND LEVEL COUNT", with "!" for one that is too good for the role.</summary>
    static PackDataViewBaseItem[] Gems(string gems) =>
    [
        .. gems.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(static gem => gem.Trim().Split(' ') switch
        {
            [var kind, var level, var count, ..] parts => new PackDataViewBaseItem
            {
                uniqueId = string.Join(' ', parts), stackNumber = int.Parse(count),
                itemInfo = new JewelItemInfo { iItemType = kind[0], iLevel = int.Parse(level), iUpLevel = parts.Length > 3 ? 50 : 1 },
            },
            _ => throw new ArgumentException(gem),
        }),
    ];

    /// <summary>
    /// Higher levels come first, and of equal levels the larger stack: nine gems of level 5 stand
    /// before four.
    /// </summary>
    [TestCase("A 3 1, B 1 1, A 5 4, A 5 9", "", "A 5 9, A 5 4, A 3 1, B 1 1")]
    [TestCase("B 9 1, A 1 1", "B", "A 1 1, B 9 1", Description = "kinds that are set already come last")]
    [TestCase("A 9 1 !, A 1 1, B 2 1", "", "A 1 1, B 2 1, A 9 1 !", Description = "so do gems that are too good")]
    public void TheGemsThatThePlayerWantsComeFirst(string bag, string set, string expected) =>
        Assert.That(string.Join(", ", GemRules.InOrder(Gems(bag), [.. set.Select(static kind => (int)kind)], roleLevel: 10).Select(static gem => gem.uniqueId)), Is.EqualTo(expected));

    // Places with the levels of their gems, 0 for empty ones
    [TestCase("0 2 0", "A 4 2", "1:A 4 2, 3:A 4 2", Description = "a stack is used as far as it goes")]
    [TestCase("3 1", "A 2 9, B 4 1", "2:B 4 1", Description = "the weakest chooses first")]
    [TestCase("4 4", "A 4 9", "")]
    public void TheBestGemsGoWhereTheyGainMost(string places, string bag, string expected)
    {
        // Places count from 1. With "3 1" the second place is weaker and takes the only B of level
        // 4; the first keeps its gem, as level 2 is below its 3. A gem of equal level is no gain,
        // so "4 4" gets nothing from A 4.
        var set = places.Split(' ').Select(static (level, i) => (i + 1, level == "0" ? null : new JewelItemInfo { iLevel = int.Parse(level) }));
        var gems = Gems(bag);
        Assert.That(string.Join(", ", GemRules.BestForAll(set, _ => gems).Select(static planned => $"{planned.Place}:{planned.Gem.uniqueId}")), Is.EqualTo(expected));
    }

    /// <summary>
    /// At 12 the limits of a and c are met, which gives 2. At 99 the answer is 3 although e has
    /// level 5, since there is no gem of level 4 to lead there.
    /// </summary>
    [TestCase(4, 0)]
    [TestCase(12, 2)]
    [TestCase(99, 3)]
    public void TheLevelOfTheRoleSaysHowGoodItsGemsCanBe(int roleLevel, int best)
    {
        TestTables.Load<JewelData>("""[["strID","iItemType","iLevel","iLimitLevel"],["a",201,1,5],["b",202,2,1],["c",201,2,10],["d",201,3,20],["e",201,5,30]]""");
        Assert.That(JewelData.GetGemMountMaxLv(roleLevel), Is.EqualTo(best));
        // The manager is shared by the tests, so this small table must not stay in it.
        TemplateManager.UnInit();
    }
}
