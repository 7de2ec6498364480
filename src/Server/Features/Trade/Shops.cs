namespace Vela.Server;

/// <summary>What is sold, and for how much. Where it stands in which shop says the table of that shop.</summary>
public sealed class ShopGoodTpl : ITemplate<string>
{
    public string ID = "";
    public string Item = "";
    /// <summary>The colour level of equipment.</summary>
    public int Color;
    public int Price;
    /// <summary>The percentage that is paid.</summary>
    public float Discount = 100;
    /// <summary>How many a role can buy on one day; 0 for any number.</summary>
    public int Daily;
    /// <summary>1 for goods that need the VIP level named for their currency.</summary>
    public int ForVip;

    public string GetKey() => ID;
}

public sealed class ShopGoodData : TemplateDict<string, ShopGoodTpl>;

public partial class Player // buying in shops
{
    const int AnyNumber = 9999, NeedsVip = 471;

    int _shopSeenLast = (int)ShopType.SHOP_TYPE_GOLD;

    [Request(CustomHeader.CLIENT_CUSTOMMSG_SHOP_MANAGER)]
    void OnShop(ValueList args)
    {
        var shop = args.GetInt32(1, 0);
        if (shop == CatalogShopType)
        {
            OnCatalogShop(args);
            return;
        }
        if (args.GetInt32(0, 0) == (int)CLIENT_SUB_MSG.CS_SUB_SHOP_REFRESH && OfferRefill(shop))
            return;
        // Whoever asks for what can't be had has old news.
        if (args.GetInt32(0, 0) != (int)CLIENT_SUB_MSG.CS_SUB_SHOP_BUY || !Buy(shop, args.GetInt32(2, 0), args.GetInt32(3, 0)))
            ListGoods(shop);
    }

    /// <summary>None for a shop that has no table, or none yet.</summary>
    internal IEnumerable<(ShopRuleTpl Rule, ShopGoodTpl Good)> GoodsOf(int shop) => ShopRules.Of(shop).Table is { } table && World.Tables.Find(table) is IShopRules goods
        ? goods.Rules.OrderBy(static rule => rule.GridIndex).Select(rule => (rule, GoodOf(rule)))
        : [];

    /// <summary>Of several, as gear of all grounds, the last that the role is old enough for.</summary>
    ShopGoodTpl GoodOf(ShopRuleTpl rule)
    {
        var goods = rule.sDropID.Split(',').Select(good => World.Tables.Get<ShopGoodData>().GetTemplate(good)!).ToArray();
        return Array.FindLast(goods, good => Describe(good.Item)!.iLimitLevel <= Level) ?? goods[0];
    }

    /// <summary>There may be better gear now.</summary>
    [Deed]
    void RenewGearOfShop(Growth growth)
    {
        if (IsReady)
            ListGoods((int)ShopType.SHOP_TYPE_COPPER);
    }

    [Schema]
    static void DeclareStock(ServerSchema schema) => schema.KeepProperty("Bought_*");

    static string BoughtOf(ShopGoodTpl good) => $"Bought_{good.ID}";

    int Left(ShopGoodTpl good) => good.Daily == 0 ? AnyNumber : Math.Max(0, good.Daily - Object.Int(BoughtOf(good)));

    [NewDay]
    void RenewStock()
    {
        foreach (var good in World.Tables.Get<ShopGoodData>().GetData())
            Object.Set(BoughtOf(good), 0);
        if (!IsReady)
            return;
        // Clients ask for the first two only once, and for the one that they show when they open it.
        foreach (var shop in new[] { (int)ShopType.SHOP_TYPE_COPPER, (int)ShopType.SHOP_TYPE_GOLD, _shopSeenLast }.Distinct())
            ListGoods(shop);
    }

    void ListGoods(int shop)
    {
        _shopSeenLast = shop;
        var goods = GoodsOf(shop).ToArray();
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO,
        [
            (int)SERVER_SUB_MSG.SC_SUB_SHOP_RETRIEVE, shop, (int)CRoleObject.GetCapitalType(shop), 0, 0, goods.Length, .. goods.SelectMany(entry => Told(entry.Rule, entry.Good)),
        ]);

        Args Told(ShopRuleTpl rule, ShopGoodTpl good) => [rule.GridIndex, good.Item, good.Color, Left(good), good.Price, 0, good.Discount, good.ForVip];
    }

    bool Buy(int shop, int index, int count)
    {
        var (rule, good) = GoodsOf(shop).FirstOrDefault(entry => entry.Rule.GridIndex == index);
        var money = CRoleObject.GetCapitalType(shop);
        if (good is null || count < 1 || count > Left(good) || Level < rule.LevelLimit || Money(money) < ShopRules.Price(good.Price, good.Discount, count))
            return false;
        if (good.ForVip == 1 && World.Tables.Get<ShopManagerData>().GetTemplate((byte)money)?.GetVipLimit(index) is { } limit && TemplateUtilTools.IntParse(limit) is var level && Object.Int("VipLevel") < level)
        {
            Notify(NeedsVip, level);
            return false;
        }
        count -= GiveWhatFits(good.Item, count, good.Color, isTold: false); // the client tells of it; what found no room isn't paid
        if (count == 0)
        {
            Notify(NoRoomForIt);
            return false;
        }
        AddMoney(money, -ShopRules.Price(good.Price, good.Discount, count));
        if (good.Daily > 0)
            Object.Add(BoughtOf(good), count);
        SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SHOP_INFO, (int)SERVER_SUB_MSG.SC_SUB_SHOP_BUY_SUC, shop, index, good.Item, Left(good), count);
        Did(new Trying("shop"));
        return true;
    }
}
