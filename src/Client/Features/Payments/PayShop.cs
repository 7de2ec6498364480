/*
 * Keeps the products sold for money and tells listeners when they change. Take replaces the whole
 * stock from a server list, and Book adjusts it after a payment; both end by calling Changed,
 * which the pages, the gift panel and the main panel's buttons follow. One PayShopItem object can
 * stand in several collections at once, so a count raised through Listed shows on the pages too.
 * The role exposes these collections under its own names and asks for the first list in
 * QueryProducts.
 */
namespace Vela.Client;

/// <summary>What is sold for money, as the server told it last.</summary>
public sealed class PayShop
{
    /// <summary>The page "Top up", and the gifts, in the server's order.</summary>
    public List<PayShopItem> Products { get; } = [];
    public List<PayShopItem> Gifts { get; } = [];
    /// <summary>Those of both pages by their ids, and what special activities sell.</summary>
    public Dictionary<string, PayShopItem> Listed { get; } = [];
    public Dictionary<string, PayShopItem> Others { get; } = [];
    /// <summary>A list has come.</summary>
    public bool IsKnown { get; private set; }
    /// <summary>After each list, and each purchase.</summary>
    public UserDelegate Changed { get; } = new();

    /// <summary>
    /// A product of the two pages wins over one in Others with the same id.
    /// </summary>
    public PayShopItem? Find(string productId) => Listed.GetValueOrDefault(productId) ?? Others.GetValueOrDefault(productId);

    /// <param name="rows">A count, and so many rows.</param>
    public void Take(ValueReader rows)
    {
        Products.Clear();
        Gifts.Clear();
        Listed.Clear();
        Others.Clear();
        foreach (var (item, isProduct, isGift) in rows.Rows(Read))
        {
            // A gift that is no product lands in Others as well as in Listed.
            if (isProduct)
                Products.Add(item);
            else
                Others[item.productId] = item;
            // A one-time gift with curBuyNum 1 stays off the page, yet it still enters Listed
            // below, so IsBuyGift can answer true for it.
            if (isGift && !(item.ruleType == EmProductRule.EM_PRODUCT_RULE_ONCE && item.curBuyNum == 1))
                Gifts.Add(item);
            // Of two rows with the same id the first is kept here, while in Others the last one
            // wins.
            if (isProduct || isGift)
                Listed.TryAdd(item.productId, item);
        }
        IsKnown = true;
        // Comes last, since listeners read the lists at once and would otherwise see them half
        // filled.
        Changed.ExecuteCalls([]);
    }

    static (PayShopItem Item, bool IsProduct, bool IsGift) Read(ValueReader row)
    {
        // Initialisers run in written order and each call takes the next value, so moving a member
        // here or below would shift all that follow.
        var item = new PayShopItem
        {
            productId = row.Text(), itemPrice = row.Float(), totalBuyNum = row.Int(), type = (EmGoodsType)row.Int(), allNum = row.Int(), curBuyNum = row.Int(),
            subItems = UtilsItem.ConvertItemToList(row.Text()), giveItems = UtilsItem.ConvertItemToList(row.Text()), firstItems = UtilsItem.ConvertItemToList(row.Text()),
        };
        var isProduct = row.Int() != 0;
        (item.productName, item.productIcon, item.discount) = (row.WideText(), row.Text(), row.Float());
        var isGift = row.Int() == 1;
        item.ruleType = (EmProductRule)row.Int();
        return (item, isProduct, isGift);
    }

    /// <summary>The money has arrived.</summary>
    public void Book(string productId)
    {
        if (Listed.GetValueOrDefault(productId) is { } bought)
        {
            // Raising allNum from 0 also ends the first-purchase bonus that ProductPage shows.
            bought.curBuyNum++;
            bought.allNum++;
        }
        // Leaves the page only; the entry in Listed keeps its count, which hides the offer in
        // ThirdChargePanel.
        if (Gifts.FindIndex(gift => gift.productId == productId && gift.ruleType == EmProductRule.EM_PRODUCT_RULE_ONCE) is >= 0 and var once)
            Gifts.RemoveAt(once);
        Changed.ExecuteCalls([]);
    }
}

public partial class CRoleObject // what it can buy for money
{
    public PayShop payShop { get; } = new();

    /// <summary>
    /// These hand out the shop's own collections, which Take clears and refills in place; a caller
    /// that needs a lasting list must copy it.
    /// </summary>
    public List<PayShopItem> payShopsInfo => payShop.Products;
    public List<PayShopItem> payGiftInfo => payShop.Gifts;
    public Dictionary<string, PayShopItem> payShopTotalList => payShop.Listed;
    public Dictionary<string, PayShopItem> opaTotalList => payShop.Others;
    public UserDelegate onPaySuccess => payShop.Changed;

    partial void QueryProducts()
    {
        // A new list, a purchase and a changed award record can each alter which payment button is
        // due, so all three redraw them.
        foreach (var change in (ReadOnlySpan<UserDelegate>)[onPaySuccess, frontPayAwardRecordData.awardAdd, frontPayAwardRecordData.awardStateChange])
            change.AppendCalls(static _ => UIManager.GetPanelScript<PlayerMainPanel>().Alive()?.ShowPayButtons());
        MessageHandler.SyncPaymentConnectID();
        MessageHandler.OnLogicGetShopList();
    }

    /// <summary>Those who count what players pay hear of a purchase.</summary>
    public void SendSDKEvent(string productId)
    {
        if (payShopTotalList.GetValueOrDefault(productId) is { } product)
            PlatformUtils.CallAdjustEvent(productId, product.itemPrice);
    }

    /// <summary>
    /// False for an id that is not in Listed, because a comparison with null is false.
    /// </summary>
    public bool IsBuyGift(string productId) => payShopTotalList.GetValueOrDefault(productId)?.curBuyNum > 0;
}

public sealed partial class FrameDriver
{
    partial void SyncPayment() => MessageHandler.SyncPaymentConnectID();
}
