/*
 * Draws products for money as cards and leads a tap to an order. OnOpen asks the server for a
 * fresh list, follows the shop's changes and draws what is already known, so the page is redrawn
 * when the answer comes. A tap on gold goes straight to Ask, while a package first shows its
 * contents in a shared part whose "sure" button leads to Ask. The two pages differ in their list
 * and in when a card is marked as the only one.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>The page "Top up": gold, and packages.</summary>
public sealed class VipRecharge : ProductPage
{
    /// <summary>
    /// Without a role the page is empty instead of failing.
    /// </summary>
    protected override List<PayShopItem> Products => Role?.payShopsInfo ?? [];
    protected override bool IsOnlyOne(PayShopItem product) => product.totalBuyNum == 1;
}

/// <summary>The page "Gifts" beside it.</summary>
public sealed class PayGift : ProductPage
{
    protected override List<PayShopItem> Products => Role?.payGiftInfo ?? [];
    /// <summary>
    /// Stricter than on the other page: a gift with a total of 1 gets the mark only under the daily
    /// rule.
    /// </summary>
    protected override bool IsOnlyOne(PayShopItem product) => product is { totalBuyNum: 1, ruleType: EmProductRule.EM_PRODUCT_RULE_DAILY };
}

/// <summary>Products for money: a card for each, with its price and what comes along. A tap asks first, and then orders.</summary>
public abstract class ProductPage : SubPanelLogic
{
    const string UsualPicture = "commonbg_growthcapital_09";
    const int SoldOut = 160019;

    readonly RewardCells _contents = new();
    UICommonBind buyBind = null!;

    protected abstract List<PayShopItem> Products { get; }
    /// <summary>The card says that there is one only.</summary>
    protected abstract bool IsOnlyOne(PayShopItem product);

    /// <summary>
    /// The invariant culture keeps the decimal point the same on each device: 4.5 gives "4.5" with
    /// "0.##" and "4.50" with "f2".
    /// </summary>
    static string Price(double price, string format) => Local("RechargeNum", price.ToString(format, CultureInfo.InvariantCulture));

    public override void OnInit()
    {
        buyBind = Child<UICommonBind>("ContentsView");
        BindButton(buyBind.sceneObject.Get<Button>(), ClearBuyPart, ButtonAniType.none);
        BindButton(buyBind.Get<Button>("cancel"), ClearBuyPart);
        BindButton(Child<Button>("Btn_CommonTip"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["Gift"]));
    }

    public override void OnOpen(Args? args)
    {
        Show("Text", !Config.mbVerifyVersion);
        MessageHandler.OnLogicGetShopList();
        Follow(ShowRechargeInfo, Role?.onPaySuccess);
        ShowRechargeInfo();
        PlatformUtils.QueryConsumeable();
    }

    void ShowRechargeInfo() => Child<LoopList>("scroll_Recharge").Show(Products, Draw);

    protected override void OnLeave() => ClearBuyPart();

    void Draw(UICommonBind card, PayShopItem product)
    {
        var (isPackage, isCheaper) = (product.type == EmGoodsType.EM_GOODS_TYPE_REAL, product.discount < 100);
        // What comes along with gold: the first time perhaps more.
        var isFirst = !isPackage && product is { firstItems.Count: > 0, allNum: 0 };
        // Null for a package or an empty list, which hides the extra text and its label below.
        // Gold never bought before, with first items listed, shows those instead of the usual
        // ones.
        var along = isPackage ? null : (isFirst ? product.firstItems : product.giveItems).FirstOrDefault();
        card.Show("FlashSale", isCheaper);
        card.Show("Normal", !isCheaper);
        card.Show("MoneyTitle", !isPackage);
        card.Show("ItemTitle", isPackage);
        card.Show("OnlyPart", isPackage && IsOnlyOne(product));
        card.Show("FirstPart", isFirst && !Config.mbVerifyVersion);
        card.Show("ExtraPart", along is not null && !isFirst && !Config.mbVerifyVersion);
        card.Show("AdditionalTxt", along is not null);
        card.Show("Mask", product.IsSoldOut);
        BindRawImage(card.Get<RawImage>("Icon"), product.productIcon.Length > 0 ? product.productIcon : UsualPicture);
        card.Write("ItemTitle", GetStringOrText(product.productName));
        card.Write("AdditionalTxt", along?.StackNumber.ToString() ?? "");
        card.Write("GoldNum", isPackage ? "" : product.subItems.FirstOrDefault()?.StackNumber.ToString() ?? "");
        foreach (var label in (string[])["PayMoney", "PayMoney2"])
            card.Write(label, Price(product.itemPrice, "0.##"));
        // The discount is the percentage still to pay: a price of 10 with 80 gives "8.00", and 100
        // or more counts as no discount.
        card.Write("Discount", isCheaper ? Price(product.itemPrice * (double)product.discount / 100, "f2") : "");
        BindButton(card.Get<Button>("Button"), () =>
        {
            // Read again at the tap, so a purchase booked after the card was drawn counts.
            if (product.IsSoldOut)
                SystemText.ShowNoneSystemText(SoldOut, null);
            else if (isPackage)
                ShowContents(product);
            else
                Ask(product);
        }, ButtonAniType.none);
    }

    /// <summary>What is in a package, before it is bought.</summary>
    void ShowContents(PayShopItem package)
    {
        // The part is shared by all packages, so the contents of the last one must go before new
        // ones are added.
        ClearBuyPart();
        buyBind.sceneObject.SetActive(true);
        foreach (var thing in package.subItems)
            _contents.Add(thing, buyBind.Get<UIScroll>("UIScroll")!.content!);
        // Bound anew for each package, so that "sure" orders the one now shown.
        BindButton(buyBind.Get<Button>("sure"), () =>
        {
            ClearBuyPart();
            Ask(package);
        });
    }

    /// <summary>
    /// Serves the cancel button, a tap on the part itself, "sure" and leaving the page, so it must
    /// also work when nothing is open.
    /// </summary>
    void ClearBuyPart()
    {
        _contents.Clear();
        buyBind.sceneObject.SetActive(false);
    }

    /// <summary>
    /// The order is sent from the message box's callback, not by the tap on the card.
    /// </summary>
    static void Ask(PayShopItem product) => SystemPrompt.ShowMsgBox("HW007", Local("HW006", GetStringOrText(product.productName)), PromptType.Style.CANCEL_OK,
        _ => MessageHandler.OnLogicShopOrder(product.productId), sureText: "573");
}
