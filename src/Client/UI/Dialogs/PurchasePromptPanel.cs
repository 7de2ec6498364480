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

    const int Many = 10;

    Text des = null!, cost = null!, showNum = null!, _evilValue = null!;
    SceneObject addTenBtn = null!, allClearBtn = null!, normalBuyObj = null!, criminalObj = null!, criminalBuyObj = null!;
    Action<int>? actionCallBack;
    int basePrice, num = 1, minNum, maxNum;

    /// <summary>May be more than 32 bits hold.</summary>
    long Price => (long)basePrice * num;

    public override void OnInit()
    {
        base.OnInit();
        var names = uiComBind!;
        (des, cost, showNum, _evilValue) = (names.Get<Text>("desc")!, names.Get<Text>("Price")!, names.Get<Text>("textBuyCount")!, names.Get<Text>("EvilValue")!);
        (addTenBtn, allClearBtn) = (names.Get<SceneObject>("btnAddTen")!, names.Get<SceneObject>("btnAll")!);
        (normalBuyObj, criminalObj, criminalBuyObj) = (names.Get<SceneObject>("TextBuy")!, _evilValue.sceneObject, names.Get<SceneObject>("TextPay")!);
        BindButton(names.Get<Button>("btnSubCount"), () => Take(-1));
        BindButton(names.Get<Button>("btnAddCount"), () => Take(1));
        BindButton(names.Get<Button>("btnSubTen"), () => Take(-Many));
        BindButton(names.Get<Button>("btnAddTen"), () => Take(Many));
        BindButton(names.Get<Button>("btnAll"), () => SetNum(ObjectManager.mRole?.criminalValue ?? num));
        BindButton(names.Get<Button>("sure"), Buy);
        BindButton(names.Get<Button>("CloseBtn"), HideSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is not [var description, int price, int least, int most, var action, ..])
            return;
        des.text = description as string ?? "";
        (basePrice, minNum, maxNum, actionCallBack) = (price, least, most, action as Action<int>);
        var isCriminal = showParams.Length > 5;
        normalBuyObj.SetActive(!isCriminal);
        addTenBtn.SetActive(!isCriminal);
        criminalObj.SetActive(isCriminal);
        criminalBuyObj.SetActive(isCriminal);
        allClearBtn.SetActive(isCriminal);
        if (isCriminal)
            _evilValue.text = TextManager.GetString("EvilValue", TextManager.StringType.CommonLocal, [ObjectManager.mRole?.criminalValue ?? 0]);
        SetNum(minNum);
    }

    void Take(int more) => SetNum((int)Math.Clamp((long)num + more, minNum, Math.Max(minNum, maxNum)));

    void SetNum(int value)
    {
        num = value;
        RefreshPrice();
    }

    public void RefreshPrice()
    {
        showNum.text = num.ToString();
        cost.text = Price.ToString();
    }

    void Buy()
    {
        if (ObjectManager.mRole?.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, Price, jumpTo: true, completeCallBack: null, showTip: true) != true)
            return;
        var action = actionCallBack;
        action?.Invoke(num);
        HideSelf();
    }
}
