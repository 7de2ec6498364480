/*
 * Sells the fund and lists what it pays at each level. OnOpen writes price and return from the
 * game config, then ShowRewards draws the button and the rows, again whenever the fund's flag or
 * the level changes. Buying goes through OnBuyFund; the rows take their own rewards.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>The page "Fund": bought once, it pays with the levels. Only the ways to bound gold lead there.</summary>
public sealed class WelfarePanelFund : SubPanelLogic
{
    const int NeedsVip = 19702;

    OneRequest _buy;

    static int Price => GameConfigManager.GetIntVal("fund_cost");

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_Buy"), OnBuyFund);
    }

    public override void OnOpen(Args? args)
    {
        Follow(ShowRewards, Role?.ChangesOf("PlayerFundFlag"), Role?.ChangesOf("Level"));
        BindIcon(Child<UIImage>("img_priceIcon"), UtilsItem.GetCapitalIcon(CapitalType.CAPITAL_GOLD));
        Write("txt_Price", Price.ToString());
        Write("txt_Reward", GameConfigManager.GetIntVal("fund_return").ToString());
        ShowRewards();
    }

    void OnBuyFund()
    {
        if (Role is not { HasFund: false } role)
            return;
        // VIP level, then gold, then Begin: the request is marked as begun only when nothing else
        // refuses, so a failed try doesn't block the next one.
        if (role.VipLevel < GameConfigManager.GetIntVal("fund_need_vip"))
            SystemText.ShowNoneSystemText(NeedsVip, null);
        else if (role.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, Price, jumpTo: true, null, showTip: true) && _buy.Begin())
            MessageHandler.OnRequestBuyFund();
    }

    void ShowRewards()
    {
        if (Role is not { } role)
            return;
        Show("btn_Buy", !role.HasFund);
        Write("txt_btnBuy", Local("221"));
        // Sorted by the numbers of WelfareState: what can be taken (0) comes first, what was taken
        // (3) last, and equal states go by ID. Reordering that enum reorders this list.
        GrowthParam[] rows = [.. fund_itemsData.All.Select(row => new GrowthParam(row.ID, row.Level, row.sicon, row.RewardID, role.GetFundState(row))).OrderBy(static row => row.state).ThenBy(static row => row.index)];
        Child<LoopList>("scroll_Growths").Show(rows, static (GrowthItem row, GrowthParam step) => row.Open([step]));
    }
}
