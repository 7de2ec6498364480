namespace Vela.Client;

/// <summary>
/// Lets the player choose how many pieces of a good to buy, as far as the shop has them and the money goes. Opened with a
/// <see cref="ShopGoodItemParam"/>.
/// </summary>
public class ItemBuyPanel : PanelLogic
{
    const int MostAtOnce = 999;
    const int TooMany = 130012, NoneLeft = 101004, TooExpensive = 160055, VipForEver = 100024;
    const int VipCard = 753;
    const string AnswerTimer = "ItemBuyPanel_Answer";
    const float AnswerSeconds = 3;

    Text txt_Name = null!, txt_ItemNum = null!, txt_ItemPrice = null!, lblOwn = null!;
    UIImage img_PriceType = null!, ownImage = null!;
    Button btn_Buy = null!;
    ShopGoodItemParam param = new();
    NormalItem? item;
    int curNum = 1;

    public override void OnInit()
    {
        base.OnInit();
        var names = uiComBind!;
        (txt_Name, txt_ItemNum, txt_ItemPrice, lblOwn) = (names.Get<Text>("txt_Name")!, names.Get<Text>("txt_ItemNum")!, names.Get<Text>("txt_ItemPrice")!, names.Get<Text>("OwnNum")!);
        (img_PriceType, ownImage, btn_Buy) = (names.Get<UIImage>("img_PriceType")!, names.Get<UIImage>("OwnImage")!, names.Get<Button>("btn_Buy")!);
        BindButton(names.Get<Button>("btn_Close"), HideSelf);
        BindButton(names.Get<Button>("btn_Add"), () => SetNum(curNum + 1, bTip: true), ButtonAniType.none);
        BindButton(names.Get<Button>("btn_Down"), () => SetNum(curNum - 1, bTip: true), ButtonAniType.none);
        BindButton(names.Get<Button>("btn_Max"), () => SetNum(MostPieces, bTip: false), ButtonAniType.none);
        BindButton(names.Get<Button>("btn_Min"), () => SetNum(1, bTip: false), ButtonAniType.none);
        BindButton(names.Get<Button>("BtnInput"), () => NumInputPanel.ShowInputPanel(1, MostPieces, curNum, number => SetNum(number, bTip: true)));
        BindButton(btn_Buy, OnBuyItem);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [ShopGoodItemParam good, ..])
            param = good;
        WaitForAnswer(false);
        txt_Name.text = param.name;
        item = UIManager.CreateNormalItem(param.itemInfo, 0);
        item.Alive()?.transform.AttachTo(uiComBind!.Get<UIRect>("trs_ItemInfo")!);
        BindIcon(img_PriceType, UtilsItem.GetCapitalIcon(param.capitalType));
        BindIcon(ownImage, UtilsItem.GetCapitalIcon(param.capitalType));
        SetNum(Math.Min(1, param.limitNum), bTip: true);
        ObjectManager.mRole?.moneyData.RegistMoneyCallback(param.capitalType, OnCapitalCallback);
    }

    public override void OnRefresh(Args? showParams)
    {
        EndShow();
        OnOpen(showParams);
    }

    protected override void OnLeave() => EndShow();

    void EndShow()
    {
        ObjectManager.mRole?.moneyData.UnRegistMoneyCallback(param.capitalType, OnCapitalCallback);
        TimerManager.Destroy(AnswerTimer);
        UIManager.RecycleNormalItem(item);
        item = null;
    }

    // How many

    long Owned => ObjectManager.mRole?.moneyData.GetMoneyValueByType((int)param.capitalType) ?? 0;
    long Total => ShopRules.Price(param.costPrice, param.discount, curNum);
    int MostPieces => Math.Clamp(param.limitNum, 0, MostAtOnce);

    /// <summary>Chooses a number as near to the wanted one as it can be.</summary>
    /// <param name="bTip">Tells the player what keeps it lower.</param>
    void SetNum(long wanted, bool bTip)
    {
        var price = ShopRules.Price(param.costPrice, param.discount);
        var affordable = price == 0 ? 0 : Owned / price;
        var most = Math.Min(MostPieces, (int)Math.Clamp(affordable, 1, MostAtOnce));
        curNum = (int)Math.Clamp(wanted, Math.Min(1, most), most);
        if (bTip && wanted > most)
            TellWhy(wanted, affordable);
        ShowPrice();
    }

    void TellWhy(long wanted, long affordable)
    {
        if (wanted > MostAtOnce)
            SystemText.ShowNoneSystemText(TooMany, null);
        else if (param.limitNum <= affordable)
            SystemText.ShowNoneSystemText(NoneLeft, null);
        else
            SystemText.ShowNoneSystemText(TooExpensive, [TextManager.GetString((int)param.capitalType, TextManager.StringType.CapitalType)]);
    }

    void ShowPrice()
    {
        var (owned, total) = (Owned, Total);
        txt_ItemNum.text = curNum.ToString();
        txt_ItemPrice.text = $"<color={(owned < total ? "#ff0000ff" : "#00FF00FF")}>{total}</color>";
        lblOwn.text = owned < total ? LabelTool.RedString(owned.ToString()) : owned.ToString();
    }

    /// <summary>Also after buying: that less can be bought then is no news.</summary>
    void OnCapitalCallback(long amount) => SetNum(curNum, bTip: false);

    // Buying

    public void OnBuyItem()
    {
        if (param.itemInfo?.iItemType == VipCard && ObjectManager.mRole?.IsVipPerpetual == true)
        {
            SystemText.ShowNoneSystemText(VipForEver, null);
            return;
        }
        if (curNum == 0)
        {
            SystemText.ShowNoneSystemText(NoneLeft, null);
            HideSelf();
            return;
        }
        if (ObjectManager.mRole?.HaveEnoughMoney(param.capitalType, Total, jumpTo: true, completeCallBack: null, showTip: true) != true)
        {
            HideSelf();
            return;
        }
        WaitForAnswer(true);
        if (param.btnAction is { } buy)
            buy(param.index, curNum);
        else
            MessageHandler.OnLogicBuyShop((int)param.shopType, param.index, curNum);
    }

    /// <summary>A second click before the answer would buy all of it again.</summary>
    void WaitForAnswer(bool waits)
    {
        btn_Buy.interactable = !waits;
        if (waits)
            TimerManager.AddTimer(AnswerTimer, AnswerSeconds, _ => btn_Buy.interactable = true);
    }
}
