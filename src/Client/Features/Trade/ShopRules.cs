using static Vela.Client.MessageDefine.ShopType;
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Pages of the shop panel.</summary>
public enum ShopPage { Null, GoldShop, BindGoldShop, TSilverShop, OtherShop, CatalogShop, SiliverShop }

/// <summary>What all shops have in common, for the client and the server.</summary>
public static class ShopRules
{
    const int FullPrice = 100;

    /// <param name="Rule">Finds a good by its number. Shops without a table have none.</param>
    /// <param name="Table">The class of the table, an <see cref="IShopRules"/>.</param>
    /// <param name="Refill">What the player buys who has its shelves filled before the next day. None in most shops.</param>
    public readonly record struct Shop(
        MessageDefine.ShopType Type, ShopPage Page, CapitalType Money, Func<int, ShopRuleTpl?>? Rule = null, Type? Table = null, MessageDefine.ShopBuyCountType? Refill = null);

    static readonly Shop[] Shops =
    [
        new(SHOP_TYPE_GOLD, ShopPage.GoldShop, CapitalType.CAPITAL_GOLD, GoldShopRuleData.GetTplByIndex, typeof(GoldShopRuleData)),
        new(SHOP_TYPE_BINDGOLD, ShopPage.BindGoldShop, CapitalType.CAPITAL_BIND_GOLD, BindGoldShopRuleData.GetTplByIndex, typeof(BindGoldShopRuleData)),
        new(SHOP_TYPE_AREAN, ShopPage.OtherShop, CapitalType.CAPITAL_AREAN, ArenaShopRuleData.GetTplByIndex, typeof(ArenaShopRuleData), MessageDefine.ShopBuyCountType.VIP_BUY_ARENA_REFRESH),
        new(SHOP_TYPE_GENIE, ShopPage.OtherShop, CapitalType.CAPITAL_GENIE, GenieShopRuleData.GetTplByIndex, typeof(GenieShopRuleData)),
        new(SHOP_TYPE_COPPER, ShopPage.TSilverShop, CapitalType.CAPITAL_COPPER, CapitalCopperShopRuleData.GetTplByIndex, typeof(CapitalCopperShopRuleData)),
        new(SHOP_TYPE_CHIVALRY, ShopPage.OtherShop, CapitalType.CAPITAL_SMELT, ChivalryShopRuleData.GetTplByIndex, typeof(ChivalryShopRuleData), MessageDefine.ShopBuyCountType.VIP_BUY_FUSIONSHOP_REFRESH),
        new(SHOP_TYPE_TOKEN, ShopPage.OtherShop, CapitalType.CAPITAL_Token, TokenShopRuleData.GetTplByIndex, typeof(TokenShopRuleData), MessageDefine.ShopBuyCountType.VIP_BUY_EXPLOITSHOP_REFRESH),
        new(SHOP_TYPE_CATALOG, ShopPage.CatalogShop, CapitalType.CAPTIAL_CATALOG),
        new(SHOP_TYPE_LUCKY, ShopPage.OtherShop, CapitalType.CAPITAL_LUCKY_DRAW, LuckyDrawShopRuleData.GetTplByIndex, typeof(LuckyDrawShopRuleData)),
        new(SHOP_TYPE_WEDDING, ShopPage.OtherShop, CapitalType.CAPTIAL_WEDDING, WeddingShopRuleData.GetTplByIndex, typeof(WeddingShopRuleData)),
        new(SHOP_TYPE_SPIRIT, ShopPage.OtherShop, CapitalType.CAPITAL_SPIRIT, SpiritShopRuleData.GetTplByIndex, typeof(SpiritShopRuleData)),
        new(SHOP_TYPE_SLIVER, ShopPage.SiliverShop, CapitalType.CAPITAL_TSILVER, SilverShopRuleData.GetTplByIndex, typeof(SilverShopRuleData)),
    ];

    public static Shop Of(int shopType) => (uint)(shopType - 1) < (uint)Shops.Length ? Shops[shopType - 1] : new(SHOP_TYPE_NONE, ShopPage.OtherShop, CapitalType.CAPITAL_COPPER);

    /// <summary>What so many pieces cost together; parts of a coin are dropped.</summary>
    /// <param name="discount">The percentage that is paid.</param>
    public static long Price(int costPrice, float discount, int count = 1) => (long)Exact(costPrice, discount, count);

    /// <summary>The price of one piece as lists show it, which is never less than what is paid.</summary>
    public static long ShownPrice(int costPrice, float discount) => (long)Math.Ceiling(Exact(costPrice, discount, 1));

    public static bool IsCheaper(float discount) => discount is >= 0 and < FullPrice;

    // Large prices times large numbers are exact here.
    static decimal Exact(int costPrice, float discount, int count) => (IsCheaper(discount) ? (decimal)discount : FullPrice) * costPrice * count / FullPrice;
}
