namespace Vela.Client;

public partial class CRoleObject // goods of the shops, as the server told of them
{
    const int GoodHeader = 5, GoodValues = 8;
    const float BetweenDrugOrders = 5;

    /// <summary>Not to be seen while the app is under review.</summary>
    static readonly string[] NotForReview = ["107530002", "107530003"];

    float _drugsOrdered = float.NegativeInfinity;

    /// <summary>The goods of each page that came last. Shops that share a page take turns.</summary>
    public Dictionary<ShopPage, List<GoodInfo>> mShopGoods { get; } = [];

    /// <summary>The goods of each page by the two tabs on which they stand.</summary>
    public Dictionary<ShopPage, Dictionary<int, Dictionary<int, List<GoodInfo>>>> mShopGoods_shopType { get; } = [];

    /// <summary>Goods came, or something was bought.</summary>
    public UserDelegate shopUserDelegate { get; } = new();

    [RoleTable(DataViewRecordNameDefine.ShopManagerRecord)]
    public ShopManagerRecordData shopManagerRecordData { get; } = new();

    public ShopPage GetShopPage(int shopType) => ShopRules.Of(shopType).Page;
    public static MoneyRecordData.CapitalType GetCapitalType(int shopType) => ShopRules.Of(shopType).Money;

    /// <summary>The first good of the gold shop that is this item.</summary>
    public GoodInfo? GetShopInfoByItemid(string itemId) => mShopGoods.GetValueOrDefault(ShopPage.GoldShop)?.Find(good => good.strID == itemId);

    /// <summary>Where an item is sold that the role is short of; 0 where no table says it. The item's own tip leads there.</summary>
    /// <param name="completeCallBack">Not called: the player buys by himself.</param>
    public int FastBuyShop(string itemId, int needNum, Action? completeCallBack) => TemplateManager.GetTemplateData<FastShopData>()?.GetTemplate(itemId, allowNull: true)?.SalePlace ?? 0;

    /// <summary>The goods of a tab.</summary>
    public List<GoodInfo>? GetShopGoods(ShopPage page, int subType1, int subType2) =>
        mShopGoods_shopType.GetValueOrDefault(page)?.GetValueOrDefault(subType1)?.GetValueOrDefault(subType2);

    partial void QueryShops()
    {
        MessageHandler.OnLogicQueryShop((int)MessageDefine.ShopType.SHOP_TYPE_COPPER);
        MessageHandler.OnLogicQueryShop((int)MessageDefine.ShopType.SHOP_TYPE_GOLD);
    }

    // What the server says

    public void OnMsgShowGoods(ValueList args, int start)
    {
        var shop = args.GetInt32(start, 0);
        var (page, first) = (GetShopPage(shop), start + GoodHeader);
        var count = Math.Min(args.GetInt32(first - 1, 0), (args.GetCount() - first) / GoodValues);
        var goods = mShopGoods[page] = [];
        for (var i = 0; i < count; i++)
            if (ReadGood(args, first + i * GoodValues, shop) is { } good)
            {
                AddShopGood(page, good.subShopType1, good.subShopType2, good);
                goods.Add(good);
            }
        ShownShop.Alive()?.OnGoodsCame();
        shopUserDelegate.ExecuteCalls(null);
    }

    static ShopPanel? ShownShop => UIManager.GetPanelScript<ShopPanel>() is { isShowing: true } panel ? panel : null;

    static GoodInfo? ReadGood(ValueList args, int at, int shop)
    {
        var good = new GoodInfo
        {
            index = args.GetInt32(at, 0), strID = args.GetString(at + 1, ""), count = args.GetInt32(at + 3, 0), costNomal = args.GetInt32(at + 4, 0),
            costDiamond = args.GetInt32(at + 5, 0), discount = args.GetFloat(at + 6, 0), showState = args.GetInt32(at + 7, 0), shopType = shop,
        };
        good.ItemInfo = UtilsItem.GetItemInfo(good.strID, args.GetInt32(at + 2, 0));
        if (good.ItemInfo is null)
            return null;
        if (ShopRules.Of(shop).Rule is not { } rules)
            return good;
        if (rules(good.index) is not { } rule)
        {
            LogHelper.ErrorFormat("Shop item is error, id : {0}", good.strID);
            return null;
        }
        (good.subShopType1, good.subShopType2, good.limitLevel) = (rule.SubType1, rule.SubType2, rule.LevelLimit);
        return good;
    }

    public void AddShopGood(ShopPage page, int subType1, int subType2, GoodInfo good)
    {
        if (Config.mbVerifyVersion && NotForReview.Contains(good.strID))
            return;
        if (!mShopGoods_shopType.TryGetValue(page, out var tabs))
            mShopGoods_shopType[page] = tabs = [];
        if (!tabs.TryGetValue(subType1, out var lists))
            tabs[subType1] = lists = [];
        if (!lists.TryGetValue(subType2, out var goods))
            lists[subType2] = goods = [];
        if (TryGetIndex(goods, good) is >= 0 and var place)
            goods[place] = good;
        else
            goods.Add(good);
    }

    /// <summary>Where a list has this good of this shop; -1 for nowhere.</summary>
    public int TryGetIndex(List<GoodInfo> goods, GoodInfo good) => goods.FindIndex(other => other.shopType == good.shopType && other.index == good.index);

    /// <summary>Something was bought.</summary>
    public void OnMsgUpdateGood(ValueList args, int start)
    {
        var (shop, index, itemId) = (args.GetInt32(start, 0), args.GetInt32(start + 1, 0), args.GetString(start + 2, ""));
        if (mShopGoods.GetValueOrDefault(GetShopPage(shop))?.Find(good => good.shopType == shop && good.strID == itemId && good.index == index) is { } bought)
        {
            bought.count = args.GetInt32(start + 3, 0);
            SystemText.ShowNoneSystemText(Local("ShopPanel_BuySuccess", UtilsItem.GetColorName(bought.ItemInfo), args.GetInt32(start + 4, 0)), 2);
            ShownShop.Alive()?.RefreshGood(bought, TryGetIndex(GetShopGoods(GetShopPage(shop), bought.subShopType1, bought.subShopType2) ?? [], bought));
        }
        if (UIManager.GetPanelScript<ItemBuyPanel>()?.IsAbout(shop, index) == true)
            UIManager.HidePanel(nameof(ItemBuyPanel));
        shopUserDelegate.ExecuteCalls(null);
    }

    /// <summary>The number of free changes began anew, which the table of the shops tells, too.</summary>
    public void OnMsgResetFree(ValueList args, int start) { }

    /// <summary>The server offers to sell one more turn of something.</summary>
    public void OnMsgBuyRefreshCount(ValueList args, int start)
    {
        var (type, value, made, allowed) = (args.GetInt32(start, 0), args.GetInt32(start + 1, 0), args.GetInt32(start + 2, 0), args.GetInt32(start + 3, 0));
        var isLeft = made < allowed;
        var content = string.Join('\n',
            isLeft ? Local($"ShopPanel_Tip{type}", value) : Local("ShopPanel_NoNum"),
            Local("ShopPanel_BuyNum1", made),
            Local("ShopPanel_Vip", vipLevel, allowed));
        if (!isLeft)
        {
            Notices.Ask(NoticeKind.Asked, () => SystemPrompt.ShowMsgBox("", content));
            return;
        }
        var values = ValueList.Get();
        UtilTools.CopyVarList(args, values, start + 4, args.GetCount());
        Notices.Ask(NoticeKind.Asked, () => SystemPrompt.ShowMsgBox("", content, PromptType.Style.CANCEL_OK, _ =>
        {
            MessageHandler.OnLogicBuyRefreshCount(type, values);
            values.Release();
        }, funCancel: _ => values.Release()));
    }

    // Draughts for a role that has none left

    /// <summary>Buys as many as it can pay, and gives the server time to send them.</summary>
    partial void BuyDrugs(string itemId, int count)
    {
        if (Clock.Time - _drugsOrdered < BetweenDrugOrders)
            return;
        foreach (var good in mShopGoods.GetValueOrDefault(ShopPage.TSilverShop) ?? [])
        {
            if (good.strID != itemId || good.limitLevel > mLevel)
                continue;
            var price = ShopRules.ShownPrice(good.costNomal, good.discount);
            var number = (int)Math.Min(Math.Min(count, good.count), price > 0 ? moneyData.MCopper / price : count);
            if (number <= 0)
                continue;
            MessageHandler.OnLogicBuyShop((int)MessageDefine.ShopType.SHOP_TYPE_COPPER, good.index, number);
            SystemText.ShowDownTip(Local("BuysByItself", number, number * price), bRight: true);
            _drugsOrdered = Clock.Time;
        }
    }
}
