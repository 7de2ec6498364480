using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>A coin with a number, the element <c>price</c>: red while the player has less.</summary>
public sealed class PriceTag : Script
{
    [Authored] public UIImage? coin { get; set; }
    [Authored] public Text? amount { get; set; }

    /// <param name="judge">Whether it turns red when the player can't pay it; not for what one gets.</param>
    public void Show(CapitalType money, long price, bool judge = true)
    {
        if (coin.Alive() is { } picture)
            picture.spriteName = UtilsItem.GetCapitalIcon(money);
        var lacks = judge && price > (ObjectManager.mRole?.moneyData.GetMoneyValueByType((int)money) ?? 0);
        amount!.text = lacks ? LabelTool.RedString(price.ToString()) : price.ToString();
    }
}
