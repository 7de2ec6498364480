/*
 * Runs the commerce page, where the role buys and sells market goods whose price is a base price
 * with a moving rate. InitCommerce binds the controls once, FollowCommerce hooks the page to the
 * role's changes, and OpenCommerce asks for prices, builds the menus and shows the buying side.
 * From then on a tap, a toggle or a change in the role's data leads to DrawCommerce or straight to
 * DrawGoodsToBuy or DrawSales, which redraw from the chosen good and the role's records. OnBuy and
 * OnSell check limits, then pass through the shared _trade gate before they send. CommerceItem
 * fills one row of the buying list.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

public sealed partial class TradingPanel // goods of the market, whose prices move
{
    /// <summary>A good of the market that the role has.</summary>
    public sealed record CommerceSellItem(CommerceData Good, ItemInfo? itemInfo, int haveNum, int limitNum)
    {
        /// <summary>
        /// The ID as text is the key under which the bag counts, the trade records and _goodToSell
        /// are all matched, so they must keep the same form.
        /// </summary>
        public string itemID => Good.itemInfo.ID.ToString();
        /// <summary>How many can be sold now.</summary>
        public int Sellable => Math.Min(haveNum, limitNum);
    }

    /// <summary>
    /// Only tog_Buy.isOn is read to decide which page shows; tog_Sell just has to be kept opposite
    /// to it.
    /// </summary>
    UIToggle tog_Buy = null!, tog_Sell = null!;
    SceneObject page_Buy = null!, page_Sell = null!;
    UICommonBind bind_Commerce_Buy = null!, bind_Commerce_Sell = null!;
    LoopList scroll_Commerce = null!, scroll_sellItems = null!;
    HowMany _buyGoods = null!, _sellGoods = null!;
    /// <summary>
    /// Filled once by MakeMenus, and a non-empty list is what tells it that the work is done.
    /// </summary>
    readonly List<(ElasticMenu Menu, List<UIToggle> Tabs)> _menus = [];
    /// <summary>The entry of a menu whose goods show, and the chosen good on each page.</summary>
    List<CommerceData> _shownGoods = [];
    /// <summary>
    /// Stays null until a tab has been selected; the description, the price and OnBuy each treat
    /// null as nothing chosen.
    /// </summary>
    CommerceData? _goodToBuy;
    /// <summary>
    /// An ID and not the item itself, because FindSales replaces sellItems at each drawing and the
    /// choice has to be found again in the new list.
    /// </summary>
    string _goodToSell = "";
    List<CommerceSellItem> sellItems = [];
    /// <summary>Two quick taps are one purchase, or one sale.</summary>
    OneRequest _trade;

    void InitCommerce()
    {
        // Both pages have a control named "Count", so each page's own binder is fetched first and
        // the lookups go through it.
        var names = bind_Commerce;
        (tog_Buy, tog_Sell, page_Buy, page_Sell) = (names.Get<UIToggle>("tog_Buy")!, names.Get<UIToggle>("tog_Sell")!, names.Get<SceneObject>("page_Buy")!, names.Get<SceneObject>("page_Sell")!);
        (bind_Commerce_Buy, bind_Commerce_Sell) = (page_Buy.Get<UICommonBind>()!, page_Sell.Get<UICommonBind>()!);
        (scroll_Commerce, scroll_sellItems) = (bind_Commerce_Buy.Get<LoopList>("scroll_Commerce")!, bind_Commerce_Sell.Get<LoopList>("scroll_sellItems")!);
        (_buyGoods, _sellGoods) = (bind_Commerce_Buy.Get<HowMany>("Count")!, bind_Commerce_Sell.Get<HowMany>("Count")!);
        // Both toggles share one handler: a switch can report the one going off as well as the one
        // going on, and the flag passed tells the two apart.
        BindUIToggle(tog_Buy, ShowCommercePage);
        BindUIToggle(tog_Sell, ShowCommercePage);
        BindButton(bind_Commerce_Buy.Get<Button>("btn_BuyItem"), OnBuy);
        BindButton(bind_Commerce_Sell.Get<Button>("btn_BuyItem_Sell"), OnSell);
    }

    void FollowCommerce(CRoleObject role)
    {
        // A price answer asks for a drawing through DrawSoon. The handler has a name so that the
        // same one can be taken off again below; the role would otherwise go on holding this panel
        // through it.
        void OnPrices() => DrawSoon(DrawCommerce);
        role.onGetCommerceListCallBack += OnPrices;
        Listeners.AtEnd(() => role.onGetCommerceListCallBack -= OnPrices);
        // Bought and sold counts, the bag and the money each change what can be traded, so a
        // change in one of them redraws the page that shows.
        Follow(DrawCommerce, role.commerceRecordData, role.BagChanges, role.moneyData);
        // Ends the request that OnBuy or OnSell began. Without it the gate would stay taken after
        // the first trade.
        Listeners.Add(role.onTradedCallBack, () => _trade.End());
    }

    void OpenCommerce()
    {
        // Comes before MakeMenus, which needs role.commerceList. If the list is not there yet no
        // menu is made, and the next opening tries again.
        Role?.GetCommerceList();
        MakeMenus();
        // Set without callbacks, so that ShowCommercePage runs once, by the call below, and not
        // once more for each toggle.
        tog_Buy.Set(true, sendCallback: false);
        tog_Sell.Set(false, sendCallback: false);
        ShowCommercePage(true);
    }

    /// <param name="opens">Or it makes room for the other one.</param>
    void ShowCommercePage(bool opens)
    {
        // Both pages follow tog_Buy, so just one of them is active whichever toggle called.
        page_Buy.SetActive(tog_Buy.isOn);
        page_Sell.SetActive(!tog_Buy.isOn);
        // Draws at once from the prices at hand; the request below brings newer ones, which redraw
        // through OnPrices.
        DrawCommerce();
        if (opens)
            MessageHandler.OnRequestCommerceList(); // prices move meanwhile
    }

    void DrawCommerce()
    {
        // Changes in the bag or the money also arrive while another tab shows. They are dropped
        // here, as OpenCommerce draws afresh anyway.
        if (!bind_Commerce.sceneObject.activeSelf)
            return;
        if (tog_Buy.isOn)
            DrawGoodsToBuy();
        else
            DrawSales();
    }

    /// <summary>How the price stands: what is cheap is green.</summary>
    static string RateText(float rate, bool isGoodWhenLow)
    {
        // The three formats are for plus, minus and zero: a rate of 0.12 gives "+12 %" and -0.05
        // gives "-5 %".
        var text = $"{rate * 100:+0;-0;0} %";
        // A rate that rounds to nothing keeps the plain colour. Otherwise the sign is compared
        // with what is welcome: -0.05 is green when buying, where low is good, and red when
        // selling.
        return MathF.Round(rate * 100) == 0 ? text : rate < 0 == isGoodWhenLow ? LabelTool.GreenString(text) : LabelTool.RedString(text);
    }

    // Buying

    /// <summary>The goods are the same all the time: menus are made once, and each has its listeners once.</summary>
    void MakeMenus()
    {
        // Guards against making the menus twice at a later opening, and against a list that has
        // not arrived.
        if (_menus.Count > 0 || Role?.commerceList is not { } goods)
            return;
        var group = bind_Commerce_Buy.Get<ElasticMenuGroup>("group_CommerceList")!;
        var (menuTemplate, tabTemplate) = (bind_Commerce_Buy.Get<SceneObject>("prefab_CommerceElasticMenu")!, bind_Commerce_Buy.Get<SceneObject>("prefab_CommerceTab")!);
        var kinds = group.sceneObject.GetOrAdd<UIToggleGroup>(); // one is marked, whichever menu it is in
        foreach (var entries in goods.Values)
        {
            var made = EngineObject.Copy(menuTemplate, group.transform);
            made.SetActive(true);
            var menu = made.Get<ElasticMenu>()!;
            var tabs = new List<UIToggle>();
            // Each kind has its own list of goods, and entry[0] stands for it in titles, so a kind
            // must hold at least one good.
            foreach (var entry in entries.Values)
            {
                var tab = EngineObject.Copy(tabTemplate, menu.content);
                tab.SetActive(true);
                tab.Get<UICommonBind>()!.Write("txt_Title", entry[0].subTypeName);
                tab.Get<UIToggle>()!.group = kinds;
                // The handler keeps this entry for good. It acts on "on" only, as the tab that
                // loses the mark reports too.
                BindUIToggle(tab.Get<UIToggle>(), on =>
                {
                    if (on)
                        OnSelectedType(entry);
                });
                tabs.Add(tab.Get<UIToggle>()!);
            }
            _menus.Add((menu, tabs));
            menu.Init(group, entries.Values.First()[0].typeName);
            // Opening a menu selects its first kind, so the goods shown belong to the menu just
            // opened. Each menu therefore needs at least one tab.
            menu.onValueChanged.Add(isOpen =>
            {
                if (isOpen)
                    tabs[0].SwitchToggleOn();
            });
        }
        if (_menus.Count == 0)
            return; // there is nothing to trade
        // The first menu is opened and its first kind selected, which goes through OnSelectedType
        // and gives the page a chosen good from the start.
        _menus[0].Menu.isElastic = true;
        _menus[0].Tabs[0].SwitchToggleOn();
    }

    void OnSelectedType(List<CommerceData> entry)
    {
        (_shownGoods, _goodToBuy) = (entry, entry[0]);
        // A new kind starts again at a count of 1. The range of 1 to 1 is only for the start:
        // DrawGoodsToBuy widens it to what is left.
        _buyGoods.Begin(1, 1, 1, _ => DrawPrice());
        DrawGoodsToBuy();
    }

    /// <summary>
    /// The limit less what the record says was bought, never below zero: 10 allowed and 7 bought
    /// leaves 3. Without a role nothing counts as bought.
    /// </summary>
    static int LeftToBuy(CommerceData good) => Math.Max(good.itemInfo.PurchaseAbleNum - (Role?.commerceRecordData.GetValue(good.itemInfo.ID.ToString()).buyCount ?? 0), 0);

    void DrawGoodsToBuy()
    {
        // The whole list is shown again after a tap, since the mark has to leave one row and
        // appear on another. The count goes back to 1 because it belonged to the good chosen
        // before.
        scroll_Commerce.Show(_shownGoods, (CommerceItem row, CommerceData good) =>
            row.Open([new CommerceItemParam(good, LeftToBuy(good), RateText(good.priceRate, isGoodWhenLow: true), IsChosen: good == _goodToBuy, () =>
            {
                _goodToBuy = good;
                _buyGoods.Begin(1, 1, 1, _ => DrawPrice());
                DrawGoodsToBuy();
            })]));
        var names = bind_Commerce_Buy;
        names.Show("page_Dec", _goodToBuy is not null);
        if (_goodToBuy is not { } chosen)
            return;
        var (info, left) = (UtilsItem.GetItemInfo(chosen.itemInfo.ID.ToString(), 0)!, LeftToBuy(chosen));
        names.Get<UIImage>("Icon")!.spriteName = UtilsProp.GetItemIconPath(info);
        names.Write("txt_ItemName", UtilsItem.GetColorName(info));
        names.Write("txt_ItemDec", UtilsItem.GetDesc(info));
        names.Write("txt_PriceRage", RateText(chosen.priceRate, isGoodWhenLow: true));
        names.Write("txt_Left", Local("MarketLeftToBuy", left));
        // Buying and record changes alter what is left, so the range is set at each drawing, and
        // the price is drawn after it from the count that then holds. With none left the button
        // gets a reason instead of being ready.
        _buyGoods.SetRange(1, left);
        names.Get<Button>("btn_BuyItem")!.ShowReady(left > 0 ? null : Local("NoneLeftToday"));
        DrawPrice();
    }

    /// <summary>
    /// Worked out anew at each reading, so the price shown and the money checked in OnBuy come from
    /// the same good, rate and count.
    /// </summary>
    long PriceToBuy => _goodToBuy is { } good ? TradeRules.BuyPrice(good.itemInfo.ItemPrice, good.priceRate, _buyGoods.Value) : 0;

    void DrawPrice() => bind_Commerce_Buy.Get<PriceTag>("txt_Price")!.Show(CapitalType.CAPITAL_TSILVER, PriceToBuy);

    void OnBuy()
    {
        const int enoughBought = 140008;
        if (_goodToBuy is not { } good)
            return;
        // The limit is checked again here and not left to the button's state. Then comes the
        // money, and _trade.Begin last: begun earlier, a refusal for lack of money would leave a
        // request open that no answer ends.
        if (LeftToBuy(good) == 0)
            SystemText.ShowNoneSystemText(enoughBought, null);
        else if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_TSILVER, PriceToBuy, jumpTo: true, null, showTip: true) == true && _trade.Begin($"buy {good.itemInfo.ID}"))
            MessageHandler.OnRequestBuyCommerceItem(good.itemInfo.ID.ToString(), _buyGoods.Value);
    }

    // Selling

    /// <summary>What the role has of the market's goods. The bag is looked through once.</summary>
    void FindSales(CRoleObject role)
    {
        // A good may lie in several stacks, so they are added up by ID: stacks of 30 and 12 count
        // as 42.
        var counts = new Dictionary<string, int>();
        foreach (var item in role.GetPackageItemData().mPackItems.Values)
            if (item.itemInfo is { } info)
                counts[info.strID] = counts.GetValueOrDefault(info.strID) + item.StackNumber;
        // Goods keep the order of role.CommerceGoods. With 42 in the bag, 50 saleable and 20
        // already sold, limitNum is 30 and Sellable is 30. A good whose limit is used up stays in
        // the list with 0, so that it can still be looked at.
        sellItems =
        [
            .. from good in role.CommerceGoods
               let id = good.itemInfo.ID.ToString()
               where counts.ContainsKey(id)
               select new CommerceSellItem(good, UtilsItem.GetItemInfo(id, 0), counts[id], Math.Max(good.itemInfo.SaleAbleNum - role.commerceRecordData.GetValue(id).sellCount, 0)),
        ];
    }

    void DrawSales()
    {
        if (Role is not { } role)
            return;
        FindSales(role);
        var names = bind_Commerce_Sell;
        names.Show("tips_NoItem", sellItems.Count == 0);
        // The earlier choice is kept while the bag still has it. Once it is sold out the first
        // good takes its place, and an empty bag leaves none.
        var chosen = sellItems.Find(item => item.itemID == _goodToSell) ?? sellItems.FirstOrDefault();
        scroll_sellItems.Show<NormalItem, CommerceSellItem>(sellItems, FreshItemsCallBack);
        names.Show("page_Dec_Sell", chosen is not null);
        if (chosen is null)
            return;
        // Only a change of good resets the count, so a redraw after a bag change keeps the number
        // the player has set.
        if (chosen.itemID != _goodToSell)
            _sellGoods.Begin(1, 1, 1, _ => DrawEarnings());
        _goodToSell = chosen.itemID;
        names.Get<UIImage>("Icon")!.spriteName = UtilsProp.GetItemIconPath(chosen.itemInfo);
        names.Write("txt_ItemName_Sell", UtilsItem.GetColorName(chosen.itemInfo));
        names.Write("txt_ItemDec_Sell", UtilsItem.GetDesc(chosen.itemInfo!));
        names.Write("txt_PriceRage_Sell", RateText(chosen.Good.priceRate, isGoodWhenLow: false));
        names.Write("txt_Left", Local("MarketLeftToSell", chosen.limitNum));
        // The range ends at the lesser of what is in the bag and what may still be sold, while
        // txt_Left names the limit alone.
        _sellGoods.SetRange(1, chosen.Sellable);
        names.Get<Button>("btn_BuyItem_Sell")!.ShowReady(chosen.Sellable > 0 ? null : Local("EnoughToday"));
        DrawEarnings();
    }

    CommerceSellItem? ChosenSale => sellItems.Find(item => item.itemID == _goodToSell);

    void DrawEarnings()
    {
        // The rebate setting goes into the price of one piece, and that is multiplied by the
        // count. With nothing chosen the old text stays.
        if (ChosenSale is { Good: var good })
            bind_Commerce_Sell.Get<PriceTag>("txt_Price_Sell")!.Show(CapitalType.CAPITAL_TSILVER,
                TradeRules.SellPrice(good.itemInfo.ItemPrice, good.priceRate, GameConfigManager.GetIntVal("ENV_VALUE_COFC_SALE_REBATE")) * _sellGoods.Value, judge: false);
    }

    void FreshItemsCallBack(NormalItem cell, CommerceSellItem item) => cell.Open([new NormalItem.NormalItemParam
    {
        itemInfo = item.itemInfo, num = item.haveNum, btnAction = () =>
        {
            // The choice is set before the drawing, so DrawSales sees no change of good and does
            // not reset the count; that is why it is reset here.
            _goodToSell = item.itemID;
            _sellGoods.Begin(1, 1, 1, _ => DrawEarnings());
            DrawSales();
        },
    }]);

    /// <summary>From as many stacks as it takes, those first that are bound.</summary>
    void OnSell()
    {
        const int enoughSold = 140009;
        if (ChosenSale is not { } sale || Role is not { } role)
            return;
        // Checked before Begin, so that a refused sale does not hold the gate.
        if (sale.Sellable == 0)
        {
            SystemText.ShowNoneSystemText(enoughSold, null);
            return;
        }
        if (!_trade.Begin($"sell {sale.itemID}"))
            return;
        // One sale may need several messages under one Begin. To sell 42 from stacks of 30 and 20,
        // it sends 30 and then 12; left is then 0 and the loop stops before a message with nothing
        // in it.
        var left = Math.Min(_sellGoods.Value, sale.Sellable);
        foreach (var stack in role.GetUIDsByItemId(sale.itemID, left))
        {
            var some = Math.Min(left, stack.StackNumber);
            if (some < 1)
                break;
            MessageHandler.OnRequestSellCommerceItem(stack.uniqueId, some);
            left -= some;
        }
    }
}

/// <summary>What a row of the market's goods shows.</summary>
public sealed record CommerceItemParam(CommerceData Good, int limitNum, string Rate, bool IsChosen, Action onClick);

/// <summary>A good of the market. Opened with a <see cref="CommerceItemParam"/>.</summary>
public sealed class CommerceItem : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        // Anything but exactly one CommerceItemParam leaves the row as it was.
        if (args is not [CommerceItemParam param])
            return;
        var good = param.Good;
        var info = UtilsItem.GetItemInfo(good.itemInfo.ID.ToString(), 0);
        Child<ItemPlace>("item_CommerceItem").Show(new() { itemInfo = info, showTip = true });
        Write("txt_ItemName", UtilsItem.GetColorName(info));
        // The price is asked for without a count, unlike the panel's PriceToBuy, which passes the
        // number chosen.
        Child<PriceTag>("txt_Price").Show(CapitalType.CAPITAL_TSILVER, TradeRules.BuyPrice(good.itemInfo.ItemPrice, good.priceRate), judge: false);
        Write("txt_Rate", param.Rate);
        Write("txt_LimitNum", Local("451", param.limitNum));
        Show("gameObject_SelectMark", param.IsChosen);
        BindButton(Get<Button>(), param.onClick, ButtonAniType.none);
    }
}
