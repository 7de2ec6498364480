namespace Vela.Client;

/// <summary>A good in the list of a shop. It opens with a <see cref="GoodInfo"/> or a <see cref="ShopGoodItemParam"/>.</summary>
public class ShopGoodItem : SubPanelLogic
{
    UICommonBind _names = null!;
    ShopGoodItemParam _good = new();
    NormalItem? _item;

    public override void OnInit()
    {
        _names = Get<UICommonBind>()!;
        BindButton(_names.Get<Button>("btn_ItemBuy"), Buy);
        BindButton(_names.Get<Button>("btn_Refill"), () => MessageHandler.OnLogicRefreshShop((int)_good.shopType));
    }

    public void Buy() => UIManager.CreatePanel<ItemBuyPanel>(true, [_good]);

    public override void OnOpen(Args? args)
    {
        if (args is not [var good, ..] || (good is GoodInfo info ? new ShopGoodItemParam(info) : good as ShopGoodItemParam) is not { } param)
            return;
        _good = param;
        BindText(_names.Get<Text>("txt_ItemName"), param.name);
        BindIcon(_names.Get<UIImage>("img_ItemCostIcon"), UtilsItem.GetCapitalIcon(param.capitalType));
        _names.Get<Text>("txt_LimitNum")!.text = Local(param.limitNum < GameConfigManager.GetIntVal("NoBuyNumber") ? "451" : "579", param.limitNum);
        _names.Get<Button>("btn_ItemBuy")!.sceneObject.SetActive(param.limitNum != 0); // "Sold out" says it
        _names.Get<Button>("btn_Refill")!.sceneObject.SetActive(param.limitNum == 0 && ShopRules.Of((int)param.shopType).Refill is not null);
        ShowPrice();
        ShowVipLimit();
        GiveItemBack();
        _item = UIManager.CreateNormalItem(param.itemInfo, 0, tip: true);
        _item.Alive()?.transform.AttachTo(_names.Get<UIRect>("ItemIcon")!);
    }

    void ShowPrice()
    {
        var isCheaper = ShopRules.IsCheaper(_good.discount);
        var price = _names.Get<Text>("txt_ItemCostNum")!;
        price.sceneObject.SetActive(!isCheaper);
        price.text = _good.costPrice.ToString();
        _names.Get<SceneObject>("Discount")!.SetActive(isCheaper);
        _names.Get<Text>("LastNum")!.text = _good.costPrice.ToString();
        _names.Get<Text>("CostNum")!.text = ShopRules.ShownPrice(_good.costPrice, _good.discount).ToString();
    }

    void ShowVipLimit()
    {
        var limit = _names.Get<Text>("Tex_VipLimit")!;
        limit.sceneObject.SetActive(_good.showState == 1);
        limit.text = ShopManagerData.GetTpl((byte)_good.capitalType)?.GetVipLimit(_good.index) is { } level ? Local("ShopVipLimit", level) : "";
    }

    void GiveItemBack()
    {
        UIManager.RecycleNormalItem(_item);
        _item = null;
    }

    public override void OnClose()
    {
        base.OnClose();
        GiveItemBack();
    }
}
