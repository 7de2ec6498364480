/*
 * Checks the card catalog, first the sums and hours that need no game and then requests sent into
 * a running one. CatalogRulesTests hands a small table to the rules and compares the results with
 * plain values. CatalogTests gives the role cards and money, sends requests through MessageHandler
 * and runs the game for a moment so that they take effect. It then judges by card counts, records
 * and the server's money.
 */
using Vela.RedPoint;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client.Tests.Features;

public class CatalogRulesTests
{
    /// <summary>
    /// Pack 1 has a Hit of 0 and no entry below names pack 4, so Hit must not turn up in the
    /// totals. The 99 of the second entry has no row here and must add nothing.
    /// </summary>
    static readonly CatalogAttributePackData Packs = TestTables.Make<CatalogAttributePackData>("""
        [["ID","HPAdd","AttackAdd","Hit"],[1,100,10,0],[2,50,null,null],[3,30,7,null],[4,null,4,5]]
        """);

    // The rates of both halves of its stars; none for an entry that isn't active.
    [ChangesNothing]
    [TestCase(null, null, "HPAdd 0, AttackAdd 0", Description = "what it could give is named")]
    [TestCase(0f, 0f, "HPAdd 100, AttackAdd 10", Description = "without stars it gives what it gives")]
    [TestCase(1f, 0f, "HPAdd 100, AttackAdd 10", Description = "the second half goes before the first")]
    [TestCase(0f, .5f, "HPAdd 115, AttackAdd 13")]
    public void AChapterGivesWhatItsEntriesGive(float? rate1, float? rate2, string expected)
    {
        // At rates 0 and .5 half of pack 3 comes on top of pack 1: 100 + 15 = 115 HPAdd, while 10
        // + 3.5 is cut to 13 AttackAdd. At 1 and 0 the 50 of pack 2 stays out, though its own rate
        // is full.
        Catalog[] entries = [new() { id = 1, prop = 1, maxProp1 = 2, maxProp2 = 3 }, new() { id = 2, prop = 99, maxProp1 = 99 }];
        var totals = CatalogRules.Totals(entries, Packs, _ => rate1 is null ? null : (rate1.Value, rate2!.Value));
        Assert.That(string.Join(", ", totals.Select(static total => $"{total.Key} {total.Value}")), Is.EqualTo(expected));
    }

    /// <summary>
    /// The wait runs to the next hour strictly after now, in seconds of the day: at 13:00 that is
    /// hour 0 of the next day, 11 hours off, and at exactly 12:00 the 12 no longer counts.
    /// </summary>
    [ChangesNothing]
    [TestCase("0,12", 13 * 3600, "0", 11 * 3600)]
    [TestCase("06,12", 5 * 3600, "06", 3600, Description = "written as it stands")]
    [TestCase("0,12", 12 * 3600, "0", 12 * 3600)]
    public void OtherCardsComeAtTheNextOfTheHours(string hours, int now, string hour, int wait) => Assert.That(BiographyShop.NextChange(hours, now), Is.EqualTo((hour, wait)));
}

public class CatalogTests : InWorldTests
{
    const string Halla = "231101", Pim = "231102", Tib = "231103";
    const int Supper = 31011, Iron = 31013, Locked = 31015;

    static CatalogDataView Cards => Instance.Get<CatalogDataView>()!;
    CatalogActiveRecordItem? Entry(int id) => Role.CatalogActiveRecordData.GetItem(id);

    void Begin()
    {
        Do("level 17", seconds: 1);
        Do($"give {Halla} 30");
        Do($"give {Pim} 30");
        Do("money 12 100");
    }

    string State => $"{Cards.CountOf(Halla)} {Cards.CountOf(Pim)} {Cards.CountOf(Tib)} {ServerRole.Money(CapitalType.CAPTIAL_CATALOG)}";

    /// <summary>
    /// Lays out a decompose request: the number of pairs, then card and amount for each, as in 2,
    /// Halla, 3, Tib, 1.
    /// </summary>
    static ValueList Some(params Args values)
    {
        var list = ValueList.Get();
        foreach (var value in values)
            list.AddBoxed(value);
        return list;
    }

    [Test]
    public void WhatCantBeChangesNothing()
    {
        Begin();
        var before = State;
        // Each request must fail as a whole. The first may not take the three Halla that are
        // there. The second names Halla twice, and 20 + 20 exceeds the 30 though neither does
        // alone.
        Action[] asks =
        [
            () => MessageHandler.OnLogicCatalogDecompose(Some(2, Halla, 3, Tib, 1)), // there is no Tib
            () => MessageHandler.OnLogicCatalogDecompose(Some(2, Halla, 20, Halla, 20)),
            () => MessageHandler.OnLogicCatalogDecompose(Some(1, Halla, 0)),
            () => MessageHandler.OnLogicCatalogDecompose(Some(1, Halla, -5)),
            () => MessageHandler.OnLogicCatalogDecompose(Some(0)),
            () => MessageHandler.OnLogicCatalogCompose(Tib, 2), // that takes 120
            () => MessageHandler.OnLogicCatalogCompose(Tib, 0),
            () => MessageHandler.OnLogicCatalogCompose(Tib, -1),
            () => MessageHandler.OnLogicCatalogCompose("200001", 1),
            () => MessageHandler.OnLogicCatalogActive(Iron),
            () => MessageHandler.OnLogicCatalogActive(Locked),
            () => MessageHandler.OnLogicCatalogRedraw(Supper), // it isn't active
        ];
        foreach (var ask in asks)
        {
            ask();
            // Without this time a change could come after the comparison and be blamed on a later
            // request.
            _game.Run(.3f);
            Assert.That((State, Role.CatalogActiveRecordData.GetData().Count), Is.EqualTo((before, 0)), $"request {Array.IndexOf(asks, ask) + 1}");
        }
        // Valid requests do get through: four cards bring 50 and one Tib costs 60, so 100 + 50 -
        // 60 leaves 90.
        MessageHandler.OnLogicCatalogDecompose(Some(2, Halla, 3, Pim, 1));
        MessageHandler.OnLogicCatalogCompose(Tib, 1);
        _game.Run(.5f);
        Assert.That(State, Is.EqualTo("27 29 1 90"));
    }

    [Test]
    public void TheTenthDrawBringsAllStars()
    {
        Begin();
        static bool IsLit() => Instance.Get<RedPointControl>()!.GetRPNode("CatalogPanel_0_RedPoint")?.ShowRed == true;
        _game.Run(1);
        var (wasLit, power) = (IsLit(), Role.power);
        MessageHandler.OnLogicCatalogActive(Supper);
        _game.Run(1);
        Assert.That((wasLit, IsLit(), Role.power > power, Cards.CountOf(Halla)), Is.EqualTo((true, false, true, 29)));
        // Two draws more than count: ten take a card each, 29 to 19, and the last two must take
        // none.
        for (var i = 0; i < 12; i++)
        {
            MessageHandler.OnLogicCatalogRedraw(Supper);
            _game.Run(.3f);
        }
        Assert.That((Entry(Supper)?.num, Entry(Supper)?.rate1, Entry(Supper)?.rate2, Cards.CountOf(Halla)), Is.EqualTo((10, 1f, 1f, 19)), "there is no eleventh");
    }

    [Test]
    public void OfTwoStacksOneIsEnough()
    {
        Do("level 17", seconds: 1);
        // Begin isn't called, as its 30 cards would change the sum: 1200 lie in two stacks, and
        // 999 taken leave 201 in one.
        Do($"give {Halla} 1200");
        var stacks = Cards.mPackItems.Count;
        MessageHandler.OnLogicCatalogDecompose(Some(1, Halla, 999));
        _game.Run(.5f);
        Assert.That((stacks, Cards.mPackItems.Count, Cards.Has(int.Parse(Halla)), Cards.CountOf(Halla)), Is.EqualTo((2, 1, true, 201)));
    }
}
