using static Vela.Client.MoneyRecordData;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>Buys courage for an adventure: each makes the role strike harder until it is over. Opened with a <see cref="TeamInstanceType"/>.</summary>
public sealed class InspirePrompt : PanelLogic
{
    CapitalType curMoneyType;
    CourageOffer? curTpl;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("BtnOneKey"), () =>
        {
            MessageHandler.OnRequestInstanceZoneOneKey();
            HideSelf();
        });
        BindButton(uiComBind.Get<Button>("BtnBuy"), () => curTpl?.Buy(curMoneyType), coolTime: .5f);
        BindButton(uiComBind.Get<Button>("CloseBtn"), HideSelf);
        BindButton(uiComBind.Get<Button>("Close"), HideSelf);
        BindToggle(uiComBind.Get<UIToggle>("CopperToggle"), on => Choose(on, CapitalType.CAPITAL_COPPER));
        BindToggle(uiComBind.Get<UIToggle>("GoldToggle"), on => Choose(on, CapitalType.CAPITAL_GOLD));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if ((curTpl = CourageOffer.Of(showParams is [{ } type, ..] ? Convert.ToInt32(type) : -1)) is null)
        {
            HideSelf();
            return;
        }
        uiComBind!.Get<UIToggle>("CopperToggle")!.Set(true);
        Choose(true, CapitalType.CAPITAL_COPPER);
        uiComBind.Get<Text>("LabelGold")!.text = GetString("658", StringType.CommonLocal);
        Follow(Draw, ObjectManager.mRole?.ChangesOf(ObjPropDefine.WBEncourage));
        Follow(() => Choose(true, curMoneyType), ObjectManager.mRole?.moneyData);
        Draw();
    }

    void Choose(bool on, CapitalType money)
    {
        if (!on)
            return;
        curMoneyType = money;
        if (curTpl is { } offer)
            uiComBind!.Get<PriceTag>("Price")!.Show(money, offer.PriceIn(money));
    }

    void Draw() => uiComBind!.Get<Text>("CurrentState")!.text = CourageOffer.State;
}
