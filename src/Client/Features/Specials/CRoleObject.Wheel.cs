using static Vela.Client.GetAwardPanel;

namespace Vela.Client;

public partial class CRoleObject // turns the wheel, also from the panel that shows what it has won
{
    const int TurnsAtOnce = 10;

    readonly List<string> lotteryRewardsStr = [];
    int indexForWait;
    OneRequest _turn;
    GetAwardParams? lrParams;

    /// <summary>Ten turns have brought all their prizes: gets the <see cref="GetAwardParams"/>.</summary>
    public UserDelegate TestLuckyDrawAwardCallback { get; } = new();

    OPAPrizeWheelData? Wheel => opActivityDoingRecordData.GetItemByType((int)OPActivityType.OPACTIVITY_TYPE_PRIZE_WHEEL) is { } row ? OPAManager.GetOPAData<OPAPrizeWheelData>(row.ActivityID) : null;

    /// <summary>False when there isn't enough gold, or no wheel.</summary>
    public bool LuckyTurnTableOne(int cost) => Turn(cost, OPALotteryWay.OPA_LOTTERY_WAY_ONE);
    /// <inheritdoc cref="LuckyTurnTableOne"/>
    public bool LuckyTurnTableTen(int cost) => Turn(cost, OPALotteryWay.OPA_LOTTERY_WAY_TEN);

    bool Turn(int cost, OPALotteryWay way)
    {
        const int isOver = 620501;
        if (Wheel is null)
            SystemText.ShowNoneSystemText(isOver, null);
        if (_turn.IsWaitingFor((int)way) || Wheel is not { } wheel || !HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, cost, jumpTo: true, completeCallBack: null, showTip: false))
            return false;
        _turn.Begin((int)way);
        (lrParams, indexForWait) = (null, 0);
        lotteryRewardsStr.Clear();
        return MessageHandler.OnLogicBuyOPAPrizeWheelItem(wheel.ActivityID, (int)way);
    }

    /// <summary>A prize came. One by itself shows when the wheel stands still; of ten the last one shows them all.</summary>
    public void OnLuckyTurnTableReward(LotteryRewardItem item)
    {
        var isOne = item.lotteryType == (int)OPALotteryWay.OPA_LOTTERY_WAY_ONE;
        if (isOne || indexForWait == 0) // it begins anew
            lotteryRewardsStr.Clear();
        if (PrizeOf(item.rewardType, item.rewardData) is { itemInfo: { } won, StackNumber: var count })
            lotteryRewardsStr.Add($"{won.strID}:{count}");
        if (Wheel is not { } wheel || !isOne && WaitForTenLottery())
            return;
        _turn.End();
        var cost = isOne ? wheel.oneCostGold : wheel.tenCostGold;
        lrParams = new()
        {
            type = isOne ? GetAwardType.ItemLuckyDrawOneAward : GetAwardType.ItemLuckyDrawTenAward,
            awards = [.. lotteryRewardsStr.SelectMany(UtilsItem.ConvertItemToList)],
            moneySpriteName = UtilsItem.GetCapitalIcon(MoneyRecordData.CapitalType.CAPITAL_GOLD), moneyNum = cost.ToString(),
            againBtnContent = Local(isOne ? "LuckyDraw01" : "LuckyDraw02"),
            againAction = () => _ = isOne ? LuckyTurnTableOne(cost) : LuckyTurnTableTen(cost),
        };
        if (UIManager.GetPanelScript<LuckyTurnTablePanel>() is { isShowing: true } panel)
            panel.StartRun(isOne ? item.index : 0, ShowLottetyReward);
        else
            ShowLottetyReward();
        if (!isOne)
            TestLuckyDrawAwardCallback.ExecuteCalls([lrParams]);
    }

    /// <summary>Counts one of ten prizes. False for the last one.</summary>
    bool WaitForTenLottery()
    {
        if (++indexForWait < TurnsAtOnce)
            return true;
        indexForWait = 0;
        return false;
    }

    /// <summary>What somebody has won: a thing, or gold.</summary>
    internal static PackDataViewBaseItem? PrizeOf(int kind, string what) => kind == (int)OPAPrizeType.OPA_PRIZE_TYPE_NORMAL
        ? GetOPARewardList(what)?.FirstOrDefault()
        : new() { itemInfo = UtilsItem.GetCapitalItemInfo(MoneyRecordData.CapitalType.CAPITAL_GOLD), stackNumber = UtilTools.IntParse(what) };

    public void ShowLottetyReward()
    {
        if (lrParams is not null)
            UIManager.CreatePanel<GetAwardPanel>(true, [lrParams]);
    }
}
