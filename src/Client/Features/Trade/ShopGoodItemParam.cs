using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>What a row of a shop shows and <see cref="ItemBuyPanel"/> sells.</summary>
public sealed class ShopGoodItemParam
{
    /// <summary>In the colour of its quality.</summary>
    public string name = "";
    /// <summary>The number of the good in its shop.</summary>
    public int index = -1;
    /// <summary>How many can be bought now.</summary>
    public int limitNum = 99;
    public CapitalType capitalType = CapitalType.CAPITAL_GOLD;
    public MessageDefine.ShopType shopType;
    /// <summary>For one piece, before the discount.</summary>
    public int costPrice;
    /// <summary>1 for goods that need a VIP level.</summary>
    public int showState;
    /// <summary>The percentage that is paid.</summary>
    public float discount;
    /// <summary>Gets the number of the good and how many, where buying goes another way than in the shops.</summary>
    public Action<int, int>? btnAction;
    public long ownCapital;
    public ItemInfo? itemInfo;

    public ShopGoodItemParam() { }

    public ShopGoodItemParam(GoodInfo good, Action<int, int>? action = null)
    {
        (itemInfo, name, index, limitNum) = (good.ItemInfo, UtilsItem.GetColorName(good.ItemInfo), good.index, good.count);
        (shopType, capitalType) = ((MessageDefine.ShopType)good.shopType, CRoleObject.GetCapitalType(good.shopType));
        (costPrice, discount, showState, btnAction) = (good.costNomal, good.discount, good.showState, action);
    }

    public ShopGoodItemParam(GuildShopUnit good, Action<int, int>? action)
    {
        itemInfo = UtilsItem.GetItemInfo(good.itemID, 0);
        (name, index, limitNum) = (UtilsItem.GetColorName(itemInfo), good.index, good.num);
        (capitalType, costPrice) = (CapitalType.CAPITAL_GUILD_DONATE, good.GeTpl()?.DecCapital.Split(':') is [_, var price] ? TemplateUtilTools.IntParse(price) : 0);
        (discount, showState, btnAction) = (100, 1, action);
    }
}
