/*
 * Shows today's share of a rebate on payments and lets the player take it. OnOpen subscribes to
 * rebateCallBack and sends a check. TopUpRebateCallBack fills texts, bars and buttons from the
 * answer and frees the request that the button began.
 */
namespace Vela.Client;

/// <summary>What comes back of payments: a share each day, in two kinds of money.</summary>
public sealed class RebatePanel : PanelLogic
{
    /// <summary>
    /// Lets one request for the reward run at a time: the button sends only when Begin succeeds,
    /// and the callback ends it.
    /// </summary>
    OneRequest _request;

    static OpActivityDoingRecordItem? Activity => Role?.opActivityDoingRecordData.GetItemByType((int)OPActivityType.OPACTIVITY_TYPE_RETURN_CASH);

    public override void OnInit()
    {
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("CancelBtn"), HideSelf);
        BindButton(Child<Button>("ReceiveBtn"), () =>
        {
            if (Activity is { } activity && _request.Begin())
                MessageHandler.GetRebateReward(activity.ActivityType, activity.ActivityID);
        });
    }

    public override void OnOpen(Args? showParams)
    {
        if (Activity is not { } activity)
        {
            HideSelf(); // it is over
            return;
        }
        Listeners.Add(Role?.rebateCallBack, TopUpRebateCallBack);
        // The button waits for the answer, as only that tells whether there is something to take.
        Child<Button>("ReceiveBtn").ShowReady(false);
        MessageHandler.SendCheckOPAData(activity.ActivityID, activity.ActivityType);
    }

    void TopUpRebateCallBack(Args? args)
    {
        if (args is not [CRoleObject.RebateParams rebate])
            return;
        _request.End();
        Write("MoneyTxt", Local("254", rebate.payMoney));
        Write("ByTheEndTimeTxt", rebate.endTime);
        Show("OneCurrencyImg", "TodayGoldNumTxt", "GoldSlider", "GoldValue", rebate.oneMoneyType, rebate.todayGoldNum, rebate.totalGoldNum, rebate.remainGoldNum);
        Show("TwoCurrencyImg", "TodayBindNumTxt", "BindSlider", "BindValue", rebate.twoMoneyType, rebate.todayBindNum, rebate.totalBindNum, rebate.remainBindNum);
        // Nothing means that both amounts are 0; taken means that both kinds were received. If
        // just one was, the buttons stay.
        var (isNothing, isTaken) = (rebate is { todayGoldNum: 0, todayBindNum: 0 }, rebate is { goldReceive: 1, bindReceive: 1 });
        Show("HaveToReceiveTxt", isTaken && !isNothing);
        // On a day with nothing the button stays visible but isn't ready, and says why.
        Show("ReceiveBtn", !isTaken || isNothing);
        Show("CancelBtn", !isTaken || isNothing);
        Child<Button>("ReceiveBtn").ShowReady(isNothing ? Local("NothingToday") : null);
    }

    void Show(string icon, string todayText, string bar, string text, int money, int today, int total, int left)
    {
        BindIcon(Child<UIImage>(icon), UtilsItem.GetCapitalIcon((MoneyRecordData.CapitalType)money));
        Write(todayText, today.ToString());
        // The bar shows the part already given: with total 200 and 50 left it stands at 0.75
        // beside "150/200". The cast keeps the fraction, and a total of 0 or less gives 0 instead
        // of a division.
        Child<UISlider>(bar).value = total <= 0 ? 0 : (total - left) / (float)total;
        Write(text, $"{total - left}/{total}");
    }
}
