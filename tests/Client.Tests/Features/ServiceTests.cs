/*
 * Checks small calculations and lookups that need no panel: worth by VIP level, prayer prices,
 * skill texts, ranking rows and health bars. Most cases hand values straight to one method and
 * compare the result; the last class needs a world, because there the answers come from the
 * server.
 */
namespace Vela.Client.Tests.Features;

/// <summary>Small things that many features ask for.</summary>
public class ServiceTests
{
    /// <summary>
    /// Loaded tables are kept in TemplateManager beyond a test, so they are dropped before the next
    /// one.
    /// </summary>
    [TearDown]
    public void ForgetTables() => TemplateManager.UnInit();

    /// <summary>
    /// The level picks an entry counted from 0 and is held within the list: -1 takes the first, 12
    /// the last. An empty list is worth 0.
    /// </summary>
    [TestCase("1,2,3", 0, 1)]
    [TestCase("1,2,3", 12, 3)]
    [TestCase("1,2,3", -1, 1)]
    [TestCase("", 3, 0)]
    public void ARightIsWorthWhatItsVipLevelSays(string worth, int level, float expected) => Assert.That(new VipRightTpl { sValueArray = worth }.WorthAt(level), Is.EqualTo(expected));

    [TestCase(0, 0)]
    [TestCase(2, 10)]
    [TestCase(3, null)] // no price is known
    public void EachPrayerHasItsPrice(int made, int? price) => Assert.That(PrayRules.PriceAfter(new() { Gold = "0,5,10" }, made), Is.EqualTo(price));

    [TestCase("Hits for {$AttackAdd}.", "Hits for 120.")]
    [TestCase("[{$data1}*2] and {#x}.", "3 and .")]
    [TestCase("{*Length} letters", "5 letters")]
    public void DescriptionsHoldTheNumbersOfTheLevel(string text, string expected)
    {
        // Two rows share skill and level, and the first one counts: 120, not 7. The product is 1.5
        // * 2, an unknown name leaves nothing, and "texts" has a Length of 5. Level 3 has no row,
        // so its text comes back untouched.
        var levels = TestTables.Make<SkillUpgradeClientData>("""[["ID","sSkillId","Level","AttackAdd","data1"],[1,"cut",2,120,1.5],[2,"cut",2,7,0]]""");
        Assert.That(levels.GetSkillDec("cut", 2, text, "texts"), Is.EqualTo(expected));
        Assert.That(levels.GetSkillDec("cut", 3, text), Is.EqualTo(text));
    }

    [Test]
    public void RankingsAreReadByTheirColumns()
    {
        TestTables.Load<RankInfoData>("""[["RankName","ColumnsName"],["power","player_name,player_level"]]""");
        var answer = ValueList.Get();
        Args cells = [1, 5, "power", 1, 0, 100, 4, /* rows */ 0, 1, WideStr.Make("Mira"), 57, 0, 2, WideStr.Make("Bram"), 40, 0, 3];
        foreach (var value in cells)
            answer.AddBoxed(value);
        // The rows begin at cell 7, after the seven of the head. Each has two cells before the
        // columns named in the table; the third breaks off there and is left out.
        var rows = RankManager.OnRankCallBack(answer, 100, 4, 7, 1);
        Assert.That(rows.Select(static row => row["player_name"] + row["player_level"]), Is.EqualTo(new[] { "Mira57", "Bram40" }), "the server has named more rows than came");
        answer.Release();
    }

    /// <summary>
    /// 650 of 1000 in five lines of 200 is 3.25: three whole lines below and a quarter on top. Full
    /// health gives four below and a full one, not five and an empty one. Two points make only two
    /// lines.
    /// </summary>
    [TestCase(650, 1000, 5, 3, .25f)]
    [TestCase(1000, 1000, 5, 4, 1f)]
    [TestCase(1001, 1001, 5, 5, 1f, Description = "the rest has a line of its own")]
    [TestCase(2, 2, 5, 1, 1f)]
    [TestCase(30_000_000_000, 50_000_000_000, 5, 2, 1f)]
    public void HealthIsCutIntoLines(long health, long most, int wanted, int below, float top)
    {
        var (lines, full) = BossStatusUI.Split(BossStatusUI.HealthInLines(health, most, BossStatusUI.CountLines(most, wanted)));
        Assert.That((lines, MathF.Round(full, 3)), Is.EqualTo((below, top)));
    }

    [Test]
    public void NobodyIsAskedWithoutAnAddress() => Assert.That(RankManager.GetGlobalRank("power", 0, 10), Is.False);
}

public class ServicesInWorldTests : InWorldTests
{
    [Test]
    public void AnAnswerGoesToWhoAskedLast()
    {
        var heard = new List<string>();
        RankManager.QueryRankProp(1, "power", 1, 10, (_, rows, _, _, _) => heard.Add($"first {rows}"));
        RankManager.QueryRankProp(1, "power", 1, 10, (_, rows, _, _, _) => heard.Add($"second {rows}"));
        // Two answers come for two questions, but the first asker has been replaced and the second
        // hears just one of them.
        for (var i = 0; i < 2; i++)
            ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_RANKING, 1, 1, "power", 1, 0, 0, 4);
        _game.Run(.5f);
        Assert.That(heard, Is.EqualTo(new[] { "second 0" }));
    }
}
