using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What comes back of payments: a share each day, in two kinds of money.</summary>
public sealed class RebatePanel : PanelLogic
{
    OneRequest _request;

    static OpActivityDoingRecordItem? Activity => Role?.opActivityDoingRecordData.GetItemByType((int)OPActivityType.OPACTIVITY_TYPE_RETURN_CASH);

    public override void OnInit()
    {
        BindButton(uiComBind!.Get<Button>("CloseBtn"), HideSelf);
        BindButton(uiComBind.Get<Button>("CancelBtn"), HideSelf);
        BindButton(uiComBind.Get<Button>("ReceiveBtn"), () =>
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
        uiComBind!.Get<Button>("ReceiveBtn")!.ShowReady(false);
        MessageHandler.SendCheckOPAData(activity.ActivityID, activity.ActivityType);
    }

    void TopUpRebateCallBack(Args? args)
    {
        if (args is not [CRoleObject.RebateParams rebate])
            return;
        _request.End();
        uiComBind!.Get<Text>("MoneyTxt")!.text = GetString("254", StringType.CommonLocal, [rebate.payMoney]);
        uiComBind.Get<Text>("ByTheEndTimeTxt")!.text = rebate.endTime;
        Show("OneCurrencyImg", "TodayGoldNumTxt", "GoldSlider", "GoldValue", rebate.oneMoneyType, rebate.todayGoldNum, rebate.totalGoldNum, rebate.remainGoldNum);
        Show("TwoCurrencyImg", "TodayBindNumTxt", "BindSlider", "BindValue", rebate.twoMoneyType, rebate.todayBindNum, rebate.totalBindNum, rebate.remainBindNum);
        var (isNothing, isTaken) = (rebate is { todayGoldNum: 0, todayBindNum: 0 }, rebate is { goldReceive: 1, bindReceive: 1 });
        uiComBind.Get<SceneObject>("HaveToReceiveTxt")!.SetActive(isTaken && !isNothing);
        uiComBind.Get<SceneObject>("ReceiveBtn")!.SetActive(!isTaken || isNothing);
        uiComBind.Get<SceneObject>("CancelBtn")!.SetActive(!isTaken || isNothing);
        uiComBind.Get<Button>("ReceiveBtn")!.ShowReady(isNothing ? GetString("NothingToday", StringType.CommonLocal) : null);
    }

    void Show(string icon, string todayText, string bar, string text, int money, int today, int total, int left)
    {
        BindIcon(uiComBind!.Get<UIImage>(icon), UtilsItem.GetCapitalIcon((MoneyRecordData.CapitalType)money));
        uiComBind.Get<Text>(todayText)!.text = today.ToString();
        uiComBind.Get<UISlider>(bar)!.value = total <= 0 ? 0 : (total - left) / (float)total;
        uiComBind.Get<Text>(text)!.text = $"{total - left}/{total}";
    }
}
