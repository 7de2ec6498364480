namespace Vela.Client;

/// <summary>
/// Lets the player choose how much to buy for gold. Opened with a description, the price of one, the least and the most,
/// an action that gets the number, and maybe a <see cref="PurchaseT"/>.
/// </summary>
public class PurchasePromptPanel : DialogPanel
{
    public enum PurchaseT
    {
        Normal = 0,
        /// <summary>The player buys off a bad name, or all of it at once.</summary>
        Criminal = 1,
    }

    Text des = null!, cost = null!, _evilValue = null!;
    SceneObject addTenBtn = null!, allClearBtn = null!, normalBuyObj = null!, criminalObj = null!, criminalBuyObj = null!;
    HowMany _count = null!;
    Action<int>? actionCallBack;
    int basePrice;
    string _evilFormat = "";

    /// <summary>May be more than 32 bits hold.</summary>
    long Price => (long)basePrice * _count.Value;

    public override void OnInit()
    {
        base.OnInit();
        (des, cost, _count, _evilValue) = (Child<Text>("desc"), Child<Text>("Price"), Child<HowMany>("Count"), Child<Text>("EvilValue"));
        _evilFormat = _evilValue.text;
        (addTenBtn, allClearBtn) = (Child("btnAddTen"), Child("btnAll"));
        (normalBuyObj, criminalObj, criminalBuyObj) = (Child("TextBuy"), _evilValue.sceneObject, Child("TextPay"));
        BindButton(Child<Button>("btnAll"), () => TakeAll(Role?.criminalValue ?? 0));
        BindButton(Child<Button>("sure"), Buy);
        BindButton(Child<Button>("CloseBtn"), HideSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [var description, int price, int least, int most, var action, ..])
            return;
        des.text = description as string ?? "";
        (basePrice, actionCallBack) = (price, action as Action<int>);
        var isCriminal = showParams.Length > 5;
        normalBuyObj.SetActive(!isCriminal);
        addTenBtn.SetActive(!isCriminal);
        criminalObj.SetActive(isCriminal);
        criminalBuyObj.SetActive(isCriminal);
        allClearBtn.SetActive(isCriminal);
        if (isCriminal)
            _evilValue.text = _evilFormat.Replace("{0}", $"{Role?.criminalValue ?? 0}");
        _count.Begin(least, most, least, _ => RefreshPrice());
    }

    /// <summary>All of a bad name, even when that is more than one could choose.</summary>
    void TakeAll(int evil)
    {
        _count.SetRange(_count.Least, Math.Max(_count.Most, evil));
        _count.Set(evil);
    }

    public void RefreshPrice() => cost.text = Price.ToString();

    void Buy()
    {
        if (Role?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, Price, jumpTo: true, completeCallBack: null, showTip: true) != true)
            return;
        var action = actionCallBack;
        action?.Invoke(_count.Value);
        HideSelf();
    }
}
