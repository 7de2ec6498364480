namespace Vela.Client.Tests.Features;

/// <summary>Draws of prizes, with the real server.</summary>
public class DrawTests : InWorldTests
{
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
        void Draw(string? line, Action<MessageDefine.LuckyDrawCategory> draw)
        {
            if (line is not null)
                Do(line, 0);
            draw(MessageDefine.LuckyDrawCategory.ITEM_DRAW);
            _game.Run(.5);
            Assert.That(UIManager.GetPanelScript<UILoadingPanel>() is { isShowing: true }, Is.False, "the server has answered");
        }
        Draw("money 1 270", MessageHandler.LuckyDrawTen);
        Assert.That(Role.moneyData.MGold, Is.EqualTo(270), "it isn't open yet");
        Draw("level 16", MessageHandler.LuckyDrawTen);
        Draw(null, MessageHandler.LuckyDrawTen);
        Draw(null, MessageHandler.LuckyDrawTen);
        Draw(null, MessageHandler.LuckyDrawTen);
        Assert.That((Role.moneyData.MGold, Role.moneyData.MLuckyDraw, Role.GetItemCountByItemId(Mare)), Is.EqualTo((0L, 30L, 1)).Or.EqualTo((0L, 30L, 2)));
        Draw(null, MessageHandler.LuckyDrawOne);
        Draw(null, MessageHandler.LuckyDrawOne);
        Assert.That((Role.moneyData.MLuckyDraw, Role.luckyDrawRecordData.GetFreeTimes(MessageDefine.LuckyDrawCategory.ITEM_DRAW)), Is.EqualTo((31L, 0)), "one a day is free");
    }
}
