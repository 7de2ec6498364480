/*
 * Draws one cell of the guild shop's scrolling list and starts a purchase from it. OnOpen takes
 * the good and Draw fills in icon, stock, price and lock state; the buy button opens an amount
 * dialog whose callback is Buy, which checks the count before it sends the request. The cell
 * doesn't lower the stock itself: the panel holds the good, updates it on the server's answer and
 * draws the list again.
 */
namespace Vela.Client;

/// <summary>A good of <see cref="UnionShopPanel"/>. Opened with a <see cref="GuildShopUnit"/>.</summary>
public sealed class UnionShopItem : SubPanelLogic
{
    /// <summary>
    /// A maxNum above this, so from 999999 on, is shown as a text instead of a number.
    /// </summary>
    const int AnyNumber = 999998;
    const int NotSoMany = 147, HowMany = 148;

    GuildShopUnit? data;
    NormalItem? norItem;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(sceneObject.Get<Button>(), ShowTip, ButtonAniType.none);
        BindButton(Child<Button>("btn_ItemBuy"), AskHowMany);
    }

    void ShowTip()
    {
        if (data?.itemID is { Length: > 0 } id)
            Instance.Get<ShowTip>()!.ShowItemTip(UtilsItem.GetItemInfo(id, 0), Client.ShowTip.OpenType.None);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [GuildShopUnit good])
        {
            LogHelper.Info("GuildShopItem OpenParam Error");
            Hide();
            return;
        }
        data = good;
        Draw(good);
    }

    void Draw(GuildShopUnit good)
    {
        var (info, row) = (UtilsItem.GetItemInfo(good.itemID, 0), good.GeTpl());
        // One cell draws many goods in turn, so the icon of the last one goes back first;
        // otherwise icons would pile up under img_ItemBG.
        UIManager.RecycleNormalItem(norItem);
        norItem = UIManager.CreateNormalItem(info, good.num, tip: true);
        norItem.Alive()?.transform.AttachTo(Child("img_ItemBG").transform);
        Write("Txt_Num", good.maxNum > AnyNumber ? Local("579") : good.maxNum.ToString());
        Write("txt_ItemName", UtilsItem.GetColorName(info));
        var price = GuildPrice.Amount(row?.DecCapital ?? "");
        // Without a role the comparison with null is false, and the price is red as if merit were
        // short.
        Write("txt_ItemCostNum", Role?.GetGuildContribution() >= price ? price.ToString() : LabelTool.RedString(price.ToString()));
        Show("LimitBuy", !good.bLock);
        Show("UnLockLv", good.bLock);
        if (good.bLock)
            Write("UnLockLv", Local("575", row?.UnlockLevel ?? 0));
        else
            Write("txt_LimitNum", good.num.ToString());
        Child<Button>("btn_ItemBuy").interactable = good.num > 0;
    }

    void AskHowMany()
    {
        if (data is { } good) // meanwhile this cell may come to show another one
            UIManager.CreatePanel<ItemBuyPanel>(true, [new ShopGoodItemParam(good, (_, count) => Buy(good, count))]);
    }

    static void Buy(GuildShopUnit good, int count)
    {
        // With 3 left, a count of 4 gives NotSoMany and 0 gives HowMany; just 1 to 3 reach the
        // server.
        if (good.num < count)
            SystemText.ShowNoneSystemText(NotSoMany, null);
        else if (count <= 0)
            SystemText.ShowNoneSystemText(HowMany, null);
        else
        {
            MessageHandler.OnLogicBuyGuildShopItem(good.index, count);
            UIManager.HidePanel(nameof(ItemBuyPanel));
        }
    }

    public override void OnClose()
    {
        base.OnClose();
        UIManager.RecycleNormalItem(norItem);
        norItem = null;
    }
}
