using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public partial class CRoleObject // what it can pay
{
    /// <summary>Whether it has that much of a currency; else the player is told, and shown where to get more, as far as that is wanted.</summary>
    /// <param name="needMoney">-1 only tells.</param>
    /// <param name="jumpTo">Opens the tip of the currency.</param>
    /// <param name="completeCallBack">Not called.</param>
    public bool HaveEnoughMoney(CapitalType type, long needMoney, bool jumpTo, Action? completeCallBack, bool showTip)
    {
        const int fewCatalogPoints = 410;
        if (needMoney != -1 && moneyData.GetMoneyValueByType((int)type) >= needMoney)
            return true;
        MessageHandler.TellOfShortage((int)type);
        if (showTip)
            switch (type)
            {
                case CapitalType.CAPITAL_COPPER: SystemText.ShowNoneSystemText("194", 2); break;
                case CapitalType.CAPITAL_GOLD: SystemText.ShowNoneSystemText("196", 2); break;
                case CapitalType.CAPITAL_TSILVER: SystemText.ShowNoneSystemText("195", 2); break;
                case CapitalType.CAPTIAL_CATALOG: SystemText.ShowNoneSystemText(fewCatalogPoints, null); break;
            }
        if (jumpTo)
            UIManager.CreatePanel<ItemTipsPanel>(true, [UtilsItem.GetCapitalItemInfo(type), true]);
        return false;
    }

    /// <summary>In bound gold or, where that is short, in gold; only then the player hears of lacking any.</summary>
    public bool HaveEnoughGold(long price) =>
        HaveEnoughMoney(CapitalType.CAPITAL_BIND_GOLD, price, jumpTo: false, null, showTip: false) || HaveEnoughMoney(CapitalType.CAPITAL_GOLD, price, jumpTo: true, null, showTip: true);
}
