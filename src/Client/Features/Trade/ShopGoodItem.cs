/*
 * Shows one good of a shop and offers to buy it or, when it is sold out, to refill the shop.
 * OnOpen keeps the good in _good, and the buttons, bound once in OnInit, read it when pressed, so
 * a row opened again acts on its new good. The icon item comes from UIManager and goes back on
 * reopening and on closing.
 */
namespace Vela.Client;

/// <summary>A good in the list of a shop. It opens with a <see cref="GoodInfo"/> or a <see cref="ShopGoodItemParam"/>.</summary>
public class ShopGoodItem : SubPanelLogic
{
    ShopGoodItemParam _good = new();
    NormalItem? _item;

    public override void OnInit()
    {
        BindButton(Child<Button>("btn_ItemBuy"), Buy);
        BindButton(Child<Button>("btn_Refill"), () => MessageHandler.OnLogicRefreshShop((int)_good.shopType));
    }

    public void Buy() => UIManager.CreatePanel<ItemBuyPanel>(true, [_good]);

    public override void OnOpen(Args? args)
    {
        // A GoodInfo is wrapped in a new param and a ShopGoodItemParam is used as it is; anything
        // else leaves the row unchanged.
        if (args is not [var good, ..] || (good is GoodInfo info ? new ShopGoodItemParam(info) : good as ShopGoodItemParam) is not { } param)
            return;
        _good = param;
        BindText(Child<Text>("txt_ItemName"), param.name);
        BindIcon(Child<UIImage>("img_ItemCostIcon"), UtilsItem.GetCapitalIcon(param.capitalType));
        Write("txt_LimitNum", Local(param.limitNum < GameConfigManager.GetIntVal("NoBuyNumber") ? "451" : "579", param.limitNum));
        Show("btn_ItemBuy", param.limitNum != 0); // "Sold out" says it
        // Stands in for the buy button at 0, if the shop has a rule for refilling.
        Show("btn_Refill", param.limitNum == 0 && ShopRules.Of((int)param.shopType).Refill is not null);
        ShowPrice();
        ShowVipLimit();
        // Must come before _item is overwritten, or the former icon would not be recycled.
        GiveItemBack();
        _item = UIManager.CreateNormalItem(param.itemInfo, 0, tip: true);
        _item.Alive()?.transform.AttachTo(Child<UIRect>("ItemIcon"));
    }

    void ShowPrice()
    {
        // Decides which display is active, the plain price or "Discount"; the texts of both are
        // written either way.
        var isCheaper = ShopRules.IsCheaper(_good.discount);
        var price = Child<Text>("txt_ItemCostNum");
        price.sceneObject.SetActive(!isCheaper);
        price.text = _good.costPrice.ToString();
        Show("Discount", isCheaper);
        Write("LastNum", _good.costPrice.ToString());
        Write("CostNum", ShopRules.ShownPrice(_good.costPrice, _good.discount).ToString());
    }

    void ShowVipLimit()
    {
        var limit = Child<Text>("Tex_VipLimit");
        limit.sceneObject.SetActive(_good.showState == 1);
        limit.text = ShopManagerData.GetTpl((byte)_good.capitalType)?.GetVipLimit(_good.index) is { } level ? Local("ShopVipLimit", level) : "";
    }

    void GiveItemBack()
    {
        UIManager.RecycleNormalItem(_item);
        // Cleared so that a later call does not recycle the same item twice.
        _item = null;
    }

    public override void OnClose()
    {
        base.OnClose();
        GiveItemBack();
    }
}
