namespace Vela.Client;

public enum VipItemType { VipLvItem, VipCardItem }

/// <summary>A VIP level, or a card that brings one.</summary>
public sealed class VipLvParam
{
    public delegate void ClickCallBack(VipLvItem item);

    public VipItemType itemType;
    /// <summary>The level, or that of the card.</summary>
    public int vipLevel;
    /// <summary>The row of the level or of the card.</summary>
    public int ID;
    public int itemID;
    /// <summary>A card's sign and its picture.</summary>
    public string iconPath = "", picPath = "";
    public int cardType, titleID;
    /// <summary>Where the card is sold; the row fills it in.</summary>
    public MessageDefine.GoodInfo? goodInfo;
    public ClickCallBack? onClick;

    public VipLvParam(VipRuleTpl level) => (itemType, ID, vipLevel, titleID) = (VipItemType.VipLvItem, level.ID, level.ID, level.TitleId);

    public VipLvParam(VipCardTpl card)
    {
        (itemType, ID, itemID, vipLevel) = (VipItemType.VipCardItem, card.ID, card.ItemId, card.VipLevel);
        (iconPath, picPath, cardType, titleID) = (card.sVipCardImg, card.sName, card.CardType, card.TitleId);
    }
}

/// <summary>A row of a list of VIP levels or cards. Opened with a <see cref="VipLvParam"/>.</summary>
public sealed class VipLvItem : ChoiceItem
{
    public VipLvParam? data { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_Item"), () => data?.onClick?.Invoke(this));
    }

    public override void OnOpen(Args? args)
    {
        if (args is not [VipLvParam param, ..])
            return;
        data = param;
        IsSelect = false;
        var isCard = param.itemType == VipItemType.VipCardItem;
        Show("page_card", isCard);
        Show("page_Lv", !isCard && param.vipLevel == Role?.VipLevel);
        Write("txt_Content", isCard ? "" : Local("251", param.vipLevel));
        Write("txt_VipLv", isCard ? "" : param.vipLevel.ToString());
        if (!isCard)
            return;
        param.goodInfo = Role?.GetShopInfoByItemid(param.itemID.ToString());
        BindIcon(Child<UIImage>("img_Icon"), param.iconPath);
        Write("txt_Name", UtilsItem.GetColorName(UtilsItem.GetItemInfo(param.itemID.ToString(), 0)));
        Write("txt_CapitalNum", (param.goodInfo?.costNomal ?? 0).ToString());
    }
}
