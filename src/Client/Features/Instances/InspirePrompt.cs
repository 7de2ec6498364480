/*
 * Sells courage for one kind of adventure, paid in copper or gold. OnOpen finds the offer for the
 * given type, and the toggles decide the currency that both the shown prices and the buy button
 * use. Draw runs again when the courage or the money of the role changes.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Buys courage for an adventure: each makes the role strike harder until it is over. Opened with a <see cref="TeamInstanceType"/>.</summary>
public sealed class InspirePrompt : PanelLogic
{
    CapitalType curMoneyType;
    CourageOffer? curTpl;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("BtnOneKey"), () =>
        {
            MessageHandler.OnRequestInstanceZoneOneKey();
            HideSelf();
        });
        BindButton(Child<Button>("BtnBuy"), () => curTpl?.Buy(curMoneyType), rest: .5f);
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("Close"), HideSelf);
        BindToggle(Child<UIToggle>("CopperToggle"), on => Choose(on, CapitalType.CAPITAL_COPPER));
        BindToggle(Child<UIToggle>("GoldToggle"), on => Choose(on, CapitalType.CAPITAL_GOLD));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Convert accepts a boxed enum as well as a plain int, which an int pattern would not.
        // Without an offer the panel hides before it follows anything.
        if ((curTpl = CourageOffer.Of(showParams is [{ } type, ..] ? Convert.ToInt32(type) : -1)) is null)
        {
            HideSelf();
            return;
        }
        Child<UIToggle>("CopperToggle").Set(true);
        Choose(true, CapitalType.CAPITAL_COPPER);
        Write("LabelGold", Local("658"));
        Follow(Draw, Role?.ChangesOf(ObjPropDefine.WBEncourage), Role?.moneyData);
        Draw();
    }

    void Choose(bool on, CapitalType money)
    {
        // Switching currency also reports the toggle that goes off; only the one going on may set
        // the money.
        if (!on)
            return;
        curMoneyType = money;
        Draw();
    }

    void Draw()
    {
        Write("CurrentState", CourageOffer.State);
        curTpl?.ShowPrices(Child<PriceTag>("Price"), Child<PriceTag>("AllPrice"), curMoneyType);
    }
}
