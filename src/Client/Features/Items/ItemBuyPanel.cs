/*
 * Sells one shop good at a time: it shows the price for the chosen count and sends the purchase.
 * OnOpen takes the good, sets the range of the count and listens to the good's currency; each
 * change of count or money comes back to ShowPrice. OnBuyItem checks the card, the count and the
 * purse in that order, then locks the button and calls the good's own btnAction or, without one,
 * the shop message. EndShow undoes what OnOpen set up, and runs both on leaving and before a
 * refresh.
 */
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

    Text txt_Name = null!, txt_ItemPrice = null!, lblOwn = null!;
    UIImage img_PriceType = null!, ownImage = null!;
    Button btn_Buy = null!;
    ShopGoodItemParam param = new();
    NormalItem? item;
    HowMany _count = null!;

    public override void OnInit()
    {
        base.OnInit();
        (txt_Name, txt_ItemPrice, lblOwn, _count) = (Child<Text>("txt_Name"), Child<Text>("txt_ItemPrice"), Child<Text>("OwnNum"), Child<HowMany>("Count"));
        (img_PriceType, ownImage, btn_Buy) = (Child<UIImage>("img_PriceType"), Child<UIImage>("OwnImage"), Child<Button>("btn_Buy"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        BindButton(btn_Buy, OnBuyItem);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [ShopGoodItemParam good, ..])
            param = good;
        // An earlier opening may have ended while the button was locked, and EndShow destroys the
        // timer that would have freed it.
        WaitForAnswer(false);
        txt_Name.text = param.name;
        item = UIManager.CreateNormalItem(param.itemInfo, 0);
        item.Alive()?.transform.AttachTo(Child<UIRect>("trs_ItemInfo"));
        BindIcon(img_PriceType, UtilsItem.GetCapitalIcon(param.capitalType));
        BindIcon(ownImage, UtilsItem.GetCapitalIcon(param.capitalType));
        Write("OwnName", Local("YourMoney", MoneyName));
        // The lower end is 0 only when limitNum is 0 or less, which OnBuyItem then reports as none
        // left. With limitNum 5, a price of 100 and 250 owned, the range is 1 to 2, while up to 5
        // may be typed.
        _count.Begin(Math.Min(1, MostPieces), Most, 1, _ => ShowPrice(), TellWhy, typedMost: MostPieces);
        Role?.moneyData.RegistMoneyCallback(param.capitalType, OnCapitalCallback);
    }

    public override void OnRefresh(Args? showParams)
    {
        // Has to come before OnOpen replaces param, because the money callback is removed by the
        // capital type of the old good.
        EndShow();
        OnOpen(showParams);
    }

    protected override void OnLeave() => EndShow();

    void EndShow()
    {
        Role?.moneyData.UnRegistMoneyCallback(param.capitalType, OnCapitalCallback);
        TimerManager.Destroy(AnswerTimer);
        UIManager.RecycleNormalItem(item);
        item = null;
    }

    /// <summary>By the time that something was bought, the window may be about another good.</summary>
    internal bool IsAbout(int shop, int good) => ((int)param.shopType, param.index) == (shop, good);

    // How many

    long Owned => Role?.moneyData.GetMoneyValueByType((int)param.capitalType) ?? 0;
    long Total => ShopRules.Price(param.costPrice, param.discount, _count.Value);
    int MostPieces => Math.Clamp(param.limitNum, 0, MostAtOnce);

    /// <summary>How many the purse is good for; one even when it isn't, to show what it costs.</summary>
    int Most => Math.Min(MostPieces, (int)Math.Clamp(Affordable, 1, MostAtOnce));
    /// <summary>
    /// A price of 0 or less gives 0 instead of a division by zero; Most then still allows one
    /// piece.
    /// </summary>
    long Affordable => ShopRules.Price(param.costPrice, param.discount) is > 0 and var price ? Owned / price : 0;
    string MoneyName => GetString((int)param.capitalType, StringType.CapitalType);

    /// <summary>
    /// Finds which limit stopped the wanted count. With limitNum 5 and money for 8, the shop is the
    /// limit; with money for only 2, the purse is. If both are equal, the shop is named.
    /// </summary>
    void TellWhy(long wanted)
    {
        if (wanted > MostAtOnce)
            SystemText.ShowNoneSystemText(TooMany, null);
        else if (param.limitNum <= Affordable)
            SystemText.ShowNoneSystemText(NoneLeft, null);
        else
            SystemText.ShowNoneSystemText(TooExpensive, [MoneyName]);
    }

    void ShowPrice()
    {
        var (owned, total) = (Owned, Total);
        txt_ItemPrice.text = $"<color={(owned < total ? TextColors.Less : TextColors.More)}>{total}</color>";
        lblOwn.text = owned < total ? LabelTool.RedString(owned.ToString()) : owned.ToString();
    }

    /// <summary>Also after buying: that less can be bought then is no news.</summary>
    void OnCapitalCallback(long amount)
    {
        // Both ends are worked out anew, since the money has changed, and the price is redrawn
        // because its colour depends on the purse even if the count stays.
        _count.SetRange(Math.Min(1, MostPieces), Most);
        ShowPrice();
    }

    // Buying

    public void OnBuyItem()
    {
        if (param.itemInfo?.iItemType == VipCard && Role?.IsVipPerpetual == true)
        {
            SystemText.ShowNoneSystemText(VipForEver, null);
            return;
        }
        if (_count.Value == 0)
        {
            SystemText.ShowNoneSystemText(NoneLeft, null);
            HideSelf();
            return;
        }
        // Without a role the result is null, which counts as not enough. The window closes here,
        // as the check is asked to jump elsewhere and show its own tip.
        if (Role?.HaveEnoughMoney(param.capitalType, Total, jumpTo: true, completeCallBack: null, showTip: true) != true)
        {
            HideSelf();
            return;
        }
        // Locked before the request goes out, so that no click can fall between the two.
        WaitForAnswer(true);
        if (param.btnAction is { } buy)
            buy(param.index, _count.Value);
        else
            MessageHandler.OnLogicBuyShop((int)param.shopType, param.index, _count.Value);
    }

    /// <summary>A second click before the answer would buy all of it again.</summary>
    void WaitForAnswer(bool waits)
    {
        btn_Buy.interactable = !waits;
        // Frees the button after AnswerSeconds, even if no answer has come; otherwise a lost
        // answer would leave it locked until the next OnOpen.
        if (waits)
            TimerManager.AddTimer(AnswerTimer, AnswerSeconds, _ => btn_Buy.interactable = true);
    }
}
