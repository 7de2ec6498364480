/*
 * Sells the month card and lists what its days bring. OnOpen writes the preview and the price,
 * while ShowMCInvestItems also runs again when the records or the day count change. A
 * monthInvestmentDays of 0 means that the card can be bought, and both the button and
 * OnBuyMonthCard go by it.
 */
namespace Vela.Client;

/// <summary>The page "Month card": bound gold with the purchase, and then on each day on which one comes for it.</summary>
public sealed class VipPanelMonthCard : InvestPage
{
    /// <summary>Shows what one gets by it.</summary>
    const int Preview = 1601;

    protected override int PictureEffect => 34070;

    static int Constant(string name) => GameConfigManager.GetIntVal("ENV_VALUE_MONTH_INVESTMENT_" + name);

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Buy"), OnBuyMonthCard);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Follow(ShowMCInvestItems, Role?.mcInvestmentRecordData, Role?.ChangesOf("MonthInvestmentDays"));
        Child<ItemRow>("scroll_Reward").Show(Preview);
        Write("txt_Price", Constant("GOLD").ToString());
        ShowMCInvestItems();
    }

    void OnBuyMonthCard()
    {
        // Without a role the left side is null, which doesn't equal 0, so nothing is asked.
        if (Role?.monthInvestmentDays == 0)
            AskToBuy(Local("623", Constant("GOLD")), Constant("GOLD"), MessageHandler.OnBuyMCInvestment);
    }

    void ShowMCInvestItems()
    {
        if (Role is not { } role)
            return;
        var today = role.monthInvestmentDays;
        ShowBuy(today == 0);
        Show("tip_CanInvest", today == 0);
        Show("tip_HasInvest", today != 0);
        // Day 0 is the purchase itself, hence the + 1: 30 reward days give 31 rows. OrderBy is
        // stable, so days of the same state stay in the order of their numbers.
        MCInvestParam[] days =
        [
            .. Enumerable.Range(0, Constant("REWARD_DAYS") + 1).Select(day => new MCInvestParam(InvestRules.OfDay(day, today, role.mcInvestmentRecordData.HasKey(day)), day,
                day == 0 ? Local("617") : Local("618", day), Constant(day == 0 ? "BUY_REWARD" : "DAY_REWARD"))).OrderBy(static day => day.state),
        ];
        Child<LoopList>("scroll_MCReward").Show(days, static (MCInvestItem row, MCInvestParam day) => row.Open([day]));
    }
}
