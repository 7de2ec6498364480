/*
 * Checks what a role is offered for time it missed, for levels it reached, for its death and for
 * resting, with the real server. Most tests follow one pattern: they ask too early or with too
 * little money, then when it is due, and then once more. The amounts afterwards must show that
 * only the proper request was paid. Money and goods are first set to known values, as the tests
 * compare exact sums.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>What a role has missed or reached, with the real server.</summary>
public class AwayTests : InWorldTests
{
    [Test]
    public void WhatWasMissedComesBackOnceAndForMoney()
    {
        static void Buy(CompensateType kind, CompensateGetType way) => MessageHandler.OnLogicAcceptActivityReturn(kind, way);
        int Draughts() => Role.GetItemCountByItemId("200001");
        Do("level 12");
        Do("clock 86400");
        // Both kinds of money are emptied, so that what is left later comes only from what the
        // test gives.
        Do("money 3 -99999");
        Do("money 0 -99999", MessageHandler.OnLogicGetActivityReturnDetail);
        // The draughts are counted before anything is bought, and the later checks only look at
        // the difference.
        var (offer, before) = (Role.activityReturnDic[CompensateType.CompensateType_DailyTask], Draughts());
        Assert.That((offer.num, offer.costCopper, MessageHandler.IsActivityReturn), Is.EqualTo((4, 60L, true)));
        Do(null, () => Buy(CompensateType.CompensateType_DailyTask, CompensateGetType.CompensateGet_Copper));
        Assert.That((Draughts(), Role.activityReturnDic.Count), Is.EqualTo((before, 3)), "there is no copper");
        // Four at 60 would be the full 240. Copper buys six tenths for six tenths of the price, so
        // 144 are paid and 96 remain.
        Do("money 0 240", () => Buy(CompensateType.CompensateType_DailyTask, CompensateGetType.CompensateGet_Copper));
        Assert.That((Draughts(), Role.activityReturnDic.Count, Role.moneyData.MCopper), Is.EqualTo((before + 4, 2, 96L)), "six tenths of eight, and of the copper");
        // This kind has already been bought, so asking again must bring no more draughts. The
        // request for all kinds then clears the two that are left, and the gold falls only from
        // 100 to 86.
        Do("money 1 100", () => Buy(CompensateType.CompensateType_DailyTask, CompensateGetType.CompensateGet_Trade_Sliver));
        Do(null, () => Buy(CompensateType.CompensateType_Max, CompensateGetType.CompensateGet_Trade_Sliver));
        Assert.That((Draughts(), Role.activityReturnDic.Count, Role.moneyData.MGold, MessageHandler.IsActivityReturn), Is.EqualTo((before + 4, 0, 86L, false)), "gold pays for the rest, once");
    }

    [Test]
    public void AMilestoneIsTakenOnceAndNotBefore()
    {
        int Feathers() => Role.GetItemCountByItemId("105070001");
        // At level 4 the reward isn't due: no feathers come and the milestone stays the next one.
        // At level 5 it pays ten, and asking again adds nothing.
        Do("level 4", static () => MessageHandler.OnLogicGetLvReward(1));
        Assert.That((Feathers(), Role.NextMilestone?.ID), Is.EqualTo((0, 1)));
        Do("level 5", static () => MessageHandler.OnLogicGetLvReward(1));
        Do(null, static () => MessageHandler.OnLogicGetLvReward(1));
        Assert.That((Feathers(), Role.NextMilestone?.ID), Is.EqualTo((10, default(int?))));
    }

    /// <summary>With rates of all kinds, and none for who rests no longer.</summary>
    [Test]
    public void TheReportIsWhatTheRoleHasLearned()
    {
        Do("level 12");
        Do("study 0.5 600");
        // Level and time left are noted before the absence, as the report is compared with them.
        var (level, left) = (Role.mLevel, Role.offlineTotalTime);
        Assert.That(OfflinePanel.GetAddRate(), Is.EqualTo(50).Within(.01f));
        Do("away 60");
        // The minute away is taken off the time that can still be spent resting, and the level in
        // the report is the one from before.
        Assert.That((Role.offlineInfo.time, Role.offlineInfo.exp, Role.offlineInfo.lv, Role.offlineInfo.totalNum, Role.offlineTotalTime), Is.EqualTo((60, 990L, level, 2, left - 60)));
        _game.RunUntil(static () => UIManager.HasPanel<OnLinePanel>());
        // No level was gained, so the line for the next level has to stay hidden.
        Assert.That((Role.offlineInfo.curlv, UIManager.GetPanelScript<OnLinePanel>()!.sceneObject.FindRecursively("Txt_next")!.activeSelf), Is.EqualTo((level, false)), "its level is told once");
    }

    [Test]
    public void TheDeadAreOfferedSomethingOnce()
    {
        int Draughts() => Role.GetItemCountByItemId("200002");
        Do("money 3 -99999");
        // The purchase fails for want of money, and the offer must outlast that.
        Do("die", MessageHandler.OnLogicBuyDeathGift);
        Assert.That(Role.HasDeathGift, "who can't pay yet may come back");
        Do("money 3 20", MessageHandler.OnLogicBuyDeathGift);
        Do(null, MessageHandler.OnLogicBuyDeathGift);
        // Twenty less the price of 10 leaves 10, and five draughts are one delivery. The third
        // request has therefore neither paid nor delivered again.
        Assert.That((Role.deathGift?.curPrice, Role.deathGift?.itemsList.Single().stackNumber, Draughts(), Role.moneyData.GetMoneyValueByType((int)MoneyRecordData.CapitalType.CAPITAL_BIND_GOLD)), Is.EqualTo((10, 5, 5, 10L)));
    }

    /// <summary>After that, nothing is drawn anew for it.</summary>
    [Test]
    public void AnOfferToTheDeadEndsOnce()
    {
        const int seconds = 2, things = 0;
        // The end is given as a moment in whole seconds on the server's clock, two seconds from
        // now, and the offer holds no things.
        ServerRole.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_DEAD_SYSTEM, (int)MessageDefine.EmMsgDeadSC.EM_MSG_SC_BUY_LIMIT_GIFT_SYNC, "1", 10, 20, ServerRole.World.Milliseconds / 1000 + seconds, things);
        _game.Run(.5);
        Assert.That(Role.HasDeathGift);
        var told = 0;
        // The counting starts only after the offer has arrived, so its arrival isn't counted.
        // Eight seconds leave ample time for a second call, which must not come.
        Role.flashSaleRecordData.rushItemChangeCallback.AppendCalls(_ => told++);
        _game.Run(8);
        Assert.That((Role.HasDeathGift, told), Is.EqualTo((false, 1)));
    }

    /// <summary>More time than can be kept would be lost.</summary>
    [Test]
    public void AnHourglassIsNotTurnedInVain()
    {
        const string hourglass = "211001";
        // Asks to use as many as the role has in all, under the id of the first stack. The list
        // must not be empty, which holds here because six are left over.
        void UseAll() => MessageHandler.OnLogicUseItem(Role.GetPackageItemData().GetListByItemId(hourglass)[0].uniqueId, Role.GetItemCountByItemId(hourglass));
        var most = GameConfigManager.GetIntVal("HangupTimeMax");
        Do("give 211001 12");
        Do(null, UseAll);
        var left = Role.GetItemCountByItemId(hourglass);
        // Twelve were given and all were asked for, but only the six that bring the time to its
        // maximum are used up. Once it is full, the next request takes none.
        Assert.That((Role.offlineTotalTime, left), Is.EqualTo((most, 6)), "eight hours were there");
        Do(null, UseAll);
        Assert.That(Role.GetItemCountByItemId(hourglass), Is.EqualTo(left));
    }
}
