/*
 * Sells the investment of 28 days and lists the rewards of one period. OnOpen writes the price,
 * and ShowVipInvestItems builds the rest, on opening and after each change of the records or the
 * day count. A vipInvestmentDays of 0 means not bought yet; otherwise it tells which days can be
 * claimed and how many remain.
 */
namespace Vela.Client;

/// <summary>The page "28 days": things for each day on which one comes for them, shown a week at a time.</summary>
public sealed class VipPanelVipInvest : InvestPage
{
    protected override int PictureEffect => 34077;

    static int Constant(string name) => GameConfigManager.GetIntVal("ENV_VALUE_VIP_INVESTMENT_" + name);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Buy"), OnBuyVipInvest);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(ShowVipInvestItems, Role?.vipInvestmentRecordData, Role?.ChangesOf("VipInvestmentDays"));
        Write("txt_Price", Constant("GOLD").ToString());
        ShowVipInvestItems();
    }

    void OnBuyVipInvest()
    {
        if (Role?.vipInvestmentDays == 0)
            AskToBuy(Local("624", Constant("GOLD")), Constant("GOLD"), MessageHandler.OnBuyVIPInvestment);
    }

    void ShowVipInvestItems()
    {
        if (Role is not { } role || TemplateManager.GetTemplateData<VipInvestmentData>() is not { } rewards)
            return;
        var (today, total, length) = (role.vipInvestmentDays, Constant("REWARD_DAYS"), Constant("RATE_DAYS"));
        ShowBuy(today == 0);
        Show("tip_CanInvest", today == 0);
        Show("tip_HasInvest", today != 0);
        Show("Remain", today != 0);
        // Held at 0 once the run is over: of 28 days, day 5 leaves 23 and day 30 leaves 0.
        Write("txt_RemainDay", today == 0 ? "0" : Math.Max(total - today, 0).ToString());
        var period = InvestRules.PeriodOf(today, total, length);
        // Periods count from 0 and days within them from 1: with a length of 7, day 3 of period 1
        // is number 10, by which both the table and the records are asked. Days without a row for
        // the role's level are left out. Enumerable.Range throws on a negative count, so the
        // length is held at 0 or more.
        VipInvestParam[] days =
        [
            .. from day in Enumerable.Range(1, Math.Max(length, 0))
               let number = period * length + day
               let row = rewards.GetTplsByIndexAndLevel(number, role.mLevel)
               where row is not null
               let state = InvestRules.OfDay(number, today, role.vipInvestmentRecordData.HasKey(number))
               orderby state
               select new VipInvestParam(state, number, Local("633", period + 1, day), row.RewardID),
        ];
        Child<LoopList>("scroll_Items").Show(days, static (VipInvestItem row, VipInvestParam day) => row.Open([day]));
    }
}
