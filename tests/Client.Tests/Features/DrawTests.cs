/*
 * Tests the lucky draw from three sides: which place of the pool a prize belongs to, what the real
 * server takes and counts, and which price the panel shows for the next draw. DrawTests sends its
 * draws through MessageHandler to the server of the world. DrawsElsewhereTests plays the server
 * itself and changes the record and the bag step by step, in an order in which the result comes
 * before the count.
 */
using Vela.Server.Protocol;
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Draws of prizes, with the real server.</summary>
public class DrawTests : InWorldTests
{
    /// <summary>
    /// The entries start with item, colour and number, and a place is an index into this list.
    /// 12010001 is found with colour 3 at place 1 but not with 2, and 200003 with number 3 but not
    /// with 2. A miss gives -1.
    /// </summary>
    const string Mare = "232303", Pool = "200003:0:3:1,12010001:3:1:1,215112:0:1:1,215113:0:1:1";

    // Gear is found by its colour, other things by their number, and a rune under another one of its colour.
    [TestCase("200003", 3, 0)]
    [TestCase("200003", 2, -1)]
    [TestCase("12010001", 3, 1)]
    [TestCase("12010001", 2, -1)]
    [TestCase("215122", 1, 2)]
    [TestCase("215194", 1, -1)]
    [ChangesNothing]
    public void EachPrizeHasItsPlace(string item, int number, int place) =>
        Assert.That(CRoleObject.GetLuckyDrawTargetIndex(CRoleObject.LuckyDrawItemInfo.ReadAll(Pool), new() { sRandomRune = "215112,215113" }, item, number), Is.EqualTo(place));

    [Test]
    public void TheBestPrizeComesInTheEndAndARefusedDrawHoldsNobody()
    {
        // Sends one draw and makes sure that the loading panel is gone half a second later, after
        // a refusal too; otherwise the player would be stuck behind it.
        void Draw(string? line, Action<LuckyDrawCategory> draw)
        {
            if (line is not null)
                Do(line, 0);
            draw(LuckyDrawCategory.ITEM_DRAW);
            _game.Run(.5);
            Assert.That(UIManager.GetPanelScript<UILoadingPanel>() is { isShowing: true }, Is.False, "the server has answered");
        }
        Draw("money 1 270", MessageHandler.LuckyDrawTen);
        Assert.That(Role.moneyData.MGold, Is.EqualTo(270), "it isn't open yet");
        Draw("level 16", MessageHandler.LuckyDrawTen);
        Draw(null, MessageHandler.LuckyDrawTen);
        Draw(null, MessageHandler.LuckyDrawTen);
        Draw(null, MessageHandler.LuckyDrawTen);
        // Four draws of ten were asked for, but 270 gold pays for three at 90, so the count stops
        // at 30 and the fourth is refused. The mare has come at least once by then, and luck may
        // add a second.
        Assert.That((Role.moneyData.MGold, Role.moneyData.MLuckyDraw, Role.GetItemCountByItemId(Mare)), Is.EqualTo((0L, 30L, 1)).Or.EqualTo((0L, 30L, 2)));
        Draw(null, MessageHandler.LuckyDrawOne);
        Draw(null, MessageHandler.LuckyDrawOne);
        // The first single draw is the free one and makes 31; for the second there is neither a
        // free draw nor gold.
        Assert.That((Role.moneyData.MLuckyDraw, Role.luckyDrawRecordData.GetFreeTimes(LuckyDrawCategory.ITEM_DRAW)), Is.EqualTo((31L, 0)), "one a day is free");
    }
}

/// <summary>Draws beside a server that counts them after it has told what was won.</summary>
public class DrawsElsewhereTests : OwnServerTests
{
    [TestCase(LuckyDrawCategory.ITEM_DRAW, "10")]
    [TestCase(LuckyDrawCategory.RUNE_DRAW, "12")]
    public void WhatTheNextDrawCostsFollowsWhatIsLeft(LuckyDrawCategory category, string gold)
    {
        var (kind, ticket) = ((int)category, CRoleObject.TicketFor(category));
        Tell(() =>
        {
            // The second value is the number of free draws left, which is set to 0 further down.
            Record(DataViewRecordNameDefine.LuckyDrawRecord).AddRow(kind, 1, 0);
            ServerRole.Give(ticket, 1);
        });
        // The prize is told while the record still holds the free draw, so the panel first offers
        // the next one for free. It has to follow each later change by itself: a ticket comes
        // next, and gold when the ticket is gone.
        Say(CallbackDefine.SERVER_CUSTOMMSG_LUCKY_DRAW, 1, kind, 1, 1, "200003", 3);
        var panel = Shown<GetAwardPanel>();
        (string, string) Price() => (panel.uiComBind!.Get<UIImage>("Img_capital")!.spriteName, TextOf(panel, "text_totalcost"));
        var coin = UtilsItem.GetCapitalIcon(MoneyRecordData.CapitalType.CAPITAL_GOLD);
        Assert.That(Price(), Is.EqualTo((coin, TextManager.GetString(1, TextManager.StringType.LuckyDraw))));
        Tell(() => Record(DataViewRecordNameDefine.LuckyDrawRecord).SetInt(0, 1, 0));
        Assert.That(Price(), Is.EqualTo((UtilsProp.GetItemIconPath(ticket), "1")));
        Tell(() => ServerRole.Take(ticket, 1));
        Assert.That(Price(), Is.EqualTo((coin, gold)));
    }
}
