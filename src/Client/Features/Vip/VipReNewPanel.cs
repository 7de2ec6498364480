/*
 * Lists every VIP card as a cell with its price and a button that opens the purchase. OnOpen takes
 * one cell per row of VipCardData from the common UIs and remembers it in vipItems. OnRefresh and
 * OnLeave give these cells back through DestoryVipItems, so each OnOpen has to start with an empty
 * list.
 */
namespace Vela.Client;

/// <summary>The VIP cards for sale.</summary>
public sealed class VipReNewPanel : PanelLogic
{
    const string Pool = "prefab_VipRenewItem";

    readonly List<VipRenewItem> vipItems = [];

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        foreach (var card in VipCardData.All)
            if (UIManager.LoadCommonUIs<VipRenewItem>(Pool, Child("prefab_VipRenewItem")) is { } cell)
            {
                cell.transform.AttachTo(Child<UIRect>("scroll_Items"));
                cell.Open([new VipRenewParam(card.ItemId, card.sName, card.sVipCardImg, card.CardType)]);
                vipItems.Add(cell);
            }
    }

    public override void OnRefresh(Args? showParams)
    {
        // OnOpen only adds: without this, three cards would become six after one refresh.
        DestoryVipItems();
        OnOpen(showParams);
    }

    protected override void OnLeave() => DestoryVipItems();

    void DestoryVipItems()
    {
        foreach (var cell in vipItems)
            UIManager.RecycleCommonUI<VipRenewItem>(Pool, cell.Alive()?.sceneObject);
        // Cells that were given back must not be given back again at the next refresh or on
        // leaving.
        vipItems.Clear();
    }
}

public sealed record VipRenewParam(int itemID, string picPath, string iconPath, int cardType);

/// <summary>A card with its price. Opened with a <see cref="VipRenewParam"/>.</summary>
public sealed class VipRenewItem : SubPanelLogic
{
    GoodInfo? goodInfo;

    public override void OnOpen(Args? args)
    {
        if (args is not [VipRenewParam param, ..])
            return;
        var id = param.itemID.ToString();
        BindIcon(Child<UIImage>("img_Icon"), UtilsProp.GetItemIconPath(id));
        Write("txt_Name", UtilsItem.GetColorName(UtilsItem.GetItemInfo(id, 0)));
        Write("txt_Dec", GetString(id, StringType.ItemDec));
        // Null when there is no role or no such good: the price then reads 0 and the button does
        // nothing.
        goodInfo = Role?.GetShopInfoByItemid(id);
        Write("txt_Price", (goodInfo?.costNomal ?? 0).ToString());
        BindButton(Child<Button>("btn_Buy"), () =>
        {
            if (goodInfo is not null)
                UIManager.CreatePanel<ItemBuyPanel>(true, [new ShopGoodItemParam(goodInfo)]);
        });
    }
}
