using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Encouragement for an adventure: how much there is, and buying more. Two panels have such a page.</summary>
sealed class CourageOffer(TeamInsBuyEncourageTpl offer)
{
    const int BraveEnough = 752, PercentOfEach = 10;

    /// <summary>The offer of a kind of adventure; none, and a line in the log, where the data has none.</summary>
    public static CourageOffer? Of(int type)
    {
        if (TemplateManager.GetTemplateData<TeamInsBuyEncourageData>()?.GetTemplate(type, allowNull: true) is { } row)
            return new(row);
        LogHelper.Error($"Type:{type} is Null in TeamInsBuyEncourage.xml");
        return null;
    }

    static int Bought => ExpRaidPanel.Read(ObjPropDefine.WBEncourage);
    public int Left => Math.Max(0, offer.MaxBuyNum - Bought);

    public static string State => Local("645", Bought, Bought * PercentOfEach);

    int PriceIn(CapitalType money) => money == CapitalType.CAPITAL_COPPER ? offer.CopperPrice : offer.GoldPrice;

    /// <summary>What one more costs, and what all that are left cost together: those go for copper.</summary>
    public void ShowPrices(PriceTag one, PriceTag all, CapitalType money)
    {
        one.Show(money, PriceIn(money));
        all.Show(CapitalType.CAPITAL_COPPER, (long)Left * offer.CopperPrice);
    }

    /// <param name="money">Copper or gold.</param>
    public void Buy(CapitalType money)
    {
        if (Left == 0)
            SystemText.ShowNoneSystemText(BraveEnough, null);
        else if (ObjectManager.mRole?.HaveEnoughMoney(money, PriceIn(money), jumpTo: true, null, showTip: true) == true)
            MessageHandler.OnRequestInstanceZoneEncourage((int)money);
    }
}
