/*
 * Runs the buying half of the trading panel, in three steps: kinds of a class, entries of a kind,
 * and the question before buying. OpenClass and OpenKind only clear the view and send a request;
 * the answers arrive through the role's delegates, which OpenBuying registers after InitBuying has
 * found the widgets. ShowAuctionBuyDetailInfo then rebuilds the entries from the role's data and
 * hands one to Choose, the place where the chosen entry, the buttons and the rows are brought into
 * line. AskToBuy copies the chosen entry to _buying, and Buy works from that copy of the reference
 * alone.
 */
using static Vela.Client.MoneyRecordData;
using static Vela.Client.TradingDefine;
using AuctionItem = Vela.Client.MessageDefine.AuctionItem;

namespace Vela.Client;

public sealed partial class TradingPanel // what others sell: classes, the kinds in each, and what there is of a kind
{
    const int OwnGoods = 100031;

    UICommonBind buyPart = null!, buyComfirmPart = null!;
    LoopList _classList = null!, _kindList = null!, _itemList = null!;
    SceneObject _kindView = null!, _itemView = null!, _nothing = null!;
    UIDropdown _stepFilter = null!;
    UIToggle _priceSort = null!, _favorites = null!;
    Button _buy = null!, _favorite = null!, _refresh = null!;
    HowMany _buyCount = null!;

    AuctionClientTpl[] _classes = [];
    /// <summary>
    /// Lower bounds of the filter's options: option n begins at _steps[n - 1], and option 0 shows
    /// all.
    /// </summary>
    int[] _steps = [];
    /// <summary>How many can be bought of each kind of the chosen class.</summary>
    List<(long Kind, int Count)> _kinds = [];
    /// <summary>
    /// For both levels -1 means no bound.
    /// </summary>
    int selectTabIndex, minAuctionLv = -1, maxAuctionLv = -1;

    readonly List<AuctionItem> curAuctionBuyDic = [];
    /// <summary>Rows of the list that show something now.</summary>
    readonly HashSet<AuctionRow> _itemRows = [];
    /// <summary>The chosen entry, and its place: the one that comes there is chosen next.</summary>
    AuctionItem? _chosen;
    int curItemIdx;
    /// <summary>
    /// Whether the chosen entry was still waiting for its sale at the last Choose; ShowTimes
    /// compares it with the clock.
    /// </summary>
    bool _isSoon;

    /// <summary>
    /// Null when the table gave no classes or the index lies outside them, so callers check it.
    /// </summary>
    AuctionClientTpl? Class => _classes.ElementAtOrDefault(selectTabIndex);

    void InitBuying(UICommonBind names)
    {
        (buyPart, buyComfirmPart) = (names, names.Get<UICommonBind>("BuyPart")!);
        _classList = names.Get<LoopList>("UIScroll")!;
        (_kindList, _kindView) = (names.Get<LoopList>("TypeSR")!, names.Get<SceneObject>("MerchandiseClassify")!);
        (_itemList, _itemView) = (names.Get<LoopList>("ItemSR")!, names.Get<SceneObject>("MerchandiseNews")!);
        (_stepFilter, _priceSort, _favorites) = (names.Get<UIDropdown>("UIDropdown")!, names.Get<UIToggle>("PriceSort")!, names.Get<UIToggle>("FavoriteToggle")!);
        (_buy, _favorite, _refresh, _nothing) = (names.Get<Button>("Btn_Buy")!, names.Get<Button>("Btn_Style2")!, names.Get<Button>("Btn_Style1")!, names.Get<SceneObject>("Nocommodity")!);
        _classes = TemplateManager.GetTemplateData<AuctionClientData>()?.GetAll() ?? [];
        _steps = TemplateUtilTools.FormatIntDot(GameConfigManager.GetStrVal("AuctionBuyLvSold"));
        _stepFilter.AddOptions([Local("All"), .. _steps.Select(static step => Local("12", step))]);
        _stepFilter.onValueChanged.Add(SelectAuctionSold);
        // The handler ignores its argument and reads the role's data, so null is enough to filter
        // and sort again without a request.
        BindUIToggle(_priceSort, _ => ShowAuctionBuyDetailInfo(null));
        BindUIToggle(_favorites, on =>
        {
            if (on)
                ShowFavorites();
            else
                OpenClass(selectTabIndex);
        });
        BindButton(names.Get<Button>("Btn_Back"), () => OpenClass(selectTabIndex));
        BindButton(_refresh, MessageHandler.OnLogicAuctionInfo);
        BindButton(_favorite, () =>
        {
            // The role's dictionary decides between cancelling and adding. Nothing is changed
            // here: the button's text and the rows follow when auctionFavoriteDelegate fires.
            if (_chosen is { } item && Role?.auctionSelfFavoriteDic.ContainsKey(item.id) == true)
                MessageHandler.OnLogicCancelFavorite(item.id);
            else if (_chosen is not null)
                MessageHandler.OnLogicFavoriteAuction(_chosen.id);
        });
        BindButton(_buy, AskToBuy);
        _buyCount = buyComfirmPart.Get<HowMany>("Count")!;
        BindButton(buyComfirmPart.Get<Button>("sure"), Buy);
        BindButton(buyComfirmPart.Get<Button>("cancel"), () => buyComfirmPart.sceneObject.SetActive(false));
    }

    void OpenBuying(CRoleObject role)
    {
        // A question left open from the last visit must not come back with its old entry.
        buyComfirmPart.sceneObject.SetActive(false);
        (selectTabIndex, curItemIdx, _chosen) = (0, 0, null);
        Listeners.Add(role.auctionBaseInfoDelegate, ShowAuctionBuyInfo);
        // One handler serves both delegates, because it rebuilds the whole list from the role
        // whichever part has changed.
        Listeners.Add(role.auctionSingleInfoDelegate, ShowAuctionBuyDetailInfo);
        Listeners.Add(role.auctionFavoriteDelegate, ShowAuctionBuyDetailInfo);
        Follow(ShowSilver, role.moneyData);
    }

    /// <summary>What can be bought now, or what only shows itself until then.</summary>
    void ShowOffers(AuctionTab tab)
    {
        curAuctionTab = tab;
        OpenClass(0);
    }

    // Classes and kinds

    void OpenClass(int index)
    {
        (selectTabIndex, minAuctionLv, maxAuctionLv, _kinds) = (index, -1, -1, []);
        // With the callback, switching the toggle off would call OpenClass again from within
        // itself. It has to be off before ShowKinds, which reads it.
        _favorites.Set(false, sendCallback: false);
        ShowKinds(true);
        _classList.Show([.. _classes.Index()], (row, tab) =>
        {
            row.Write("FirstLabel", Local(tab.Item.Str));
            row.Show("On", tab.Index == selectTabIndex);
            BindButton(row.Get<Button>(), () => OpenClass(tab.Index));
        });
        // The kinds are empty at this point, so this removes the rows of the class before until
        // the counts arrive.
        DrawKinds();
        if (Class is not { } shown)
            return;
        MessageHandler.OnLogicAuctionBaseInfo([.. shown.Kinds]);
    }

    void ShowKinds(bool kinds)
    {
        _kindView.SetActive(kinds);
        _itemView.SetActive(!kinds);
        _nothing.SetActive(false);
        buyPart.Show("Btn_Back", !kinds);
        // Only gear has steps to filter by. Favorites mix kinds, so the filter and the sorting are
        // hidden for them.
        var isFiltered = !kinds && !_favorites.isOn && Class?.IsGear == true;
        _stepFilter.sceneObject.SetActive(isFiltered);
        _priceSort.sceneObject.SetActive(isFiltered);
    }

    /// <param name="args">How many there are of each kind.</param>
    void ShowAuctionBuyInfo(Args? args)
    {
        // An answer can arrive after the player has moved to another class. Its first kind is
        // compared with the chosen class, and a mismatch drops the whole answer; so does an empty
        // one.
        if (args is not [List<(long Kind, int Count)> counts] || counts.Count == 0 || Class?.Kinds.Contains(counts[0].Kind) != true)
            return;
        _kinds = counts;
        DrawKinds();
    }

    /// <summary>
    /// Class can't be null inside a row: there are rows only after ShowAuctionBuyInfo has found
    /// their kind in it.
    /// </summary>
    void DrawKinds() => _kindList.Show(_kinds, (row, shown) =>
    {
        var (kind, count) = shown;
        row.Write("SecondLabel", Local($"{Class!.Str}{kind}"));
        row.Write("Tex_Num", Local("AuctionPanelOffers", count));
        var sample = UtilsProp.GetItemInfoByTradeCate(kind);
        // The picture comes from a sample item of the kind: a pet's from its own table, anything
        // else's from its item info. Without a sample or a row the name stays empty.
        row.Get<UIImage>("Icon")!.spriteName = sample is null ? ""
            : sample.ItemType == (int)MessageDefine.AuctionItemType.AIT_PET_ITEM ? PetConfigData.GetTpl(UtilTools.IntParse(sample.itemId))?.sIcon ?? ""
            : UtilsItem.GetItemInfo(sample.itemId, sample.itemColor) is { } info ? UtilsProp.GetItemIconPath(info) : "";
        BindButton(row.Get<Button>(), () => OpenKind(kind));
    });

    void OpenKind(long kind)
    {
        _stepFilter.value = 0; // while the kinds still show: it would list those of before
        ShowKinds(false);
        BeginList();
        MessageHandler.OnLogicAuctionInfo(kind);
    }

    void ShowFavorites()
    {
        // The toggle is already on when this runs, and ShowKinds relies on that to hide the
        // filter.
        ShowKinds(false);
        (minAuctionLv, maxAuctionLv) = (-1, -1);
        BeginList();
        MessageHandler.OnLogicQueryFavorite();
    }

    /// <summary>Until the answer comes there is nothing to buy.</summary>
    void BeginList()
    {
        curItemIdx = 0;
        curAuctionBuyDic.Clear();
        // Comes after the clearing, because Choose also redraws the list.
        Choose(null);
    }

    // What there is of a kind

    bool IsListed(AuctionItem item) => item.canSellTime == 0 == (curAuctionTab == AuctionTab.Buy);

    /// <summary>
    /// With steps 10 and 20, option 1 gives 10 to 20, and option 2 gives 20 and no upper bound.
    /// Option 0 sets an upper bound too, but IsOfStep passes everything once the lower one is -1.
    /// </summary>
    void SelectAuctionSold(int option)
    {
        (minAuctionLv, maxAuctionLv) = (option > 0 ? _steps[option - 1] : -1, option < _steps.Length ? _steps[option] : -1);
        ShowAuctionBuyDetailInfo(null);
    }

    /// <summary>
    /// The lower bound belongs to the step, the upper one to the next: with 10 and 20, an item of
    /// step 20 is left out.
    /// </summary>
    bool IsOfStep(AuctionItem item) => minAuctionLv == -1 || item.Step >= minAuctionLv && (maxAuctionLv == -1 || item.Step < maxAuctionLv);

    void ShowAuctionBuyDetailInfo(Args? args)
    {
        // Answers and toggles that come while the kinds or the selling tab show are ignored;
        // otherwise Choose would bring back buttons for a list that isn't seen.
        if (Role is not { } role || curAuctionTab == AuctionTab.Sell || _kindView.activeSelf)
            return;
        curAuctionBuyDic.Clear();
        // Favorites are listed whole, whatever the tab and the level filter say.
        foreach (var item in _favorites.isOn ? role.auctionSelfFavoriteDic.Values : (IEnumerable<AuctionItem>)role.auctionItemList)
            if (_favorites.isOn || IsListed(item) && IsOfStep(item))
                curAuctionBuyDic.Add(item);
        // Dearest first unless the toggle is on. Equal prices go by rising id either way, so that
        // entries keep their order between refreshes.
        var sign = _priceSort.isOn ? 1 : -1;
        curAuctionBuyDic.Sort((one, other) => one.price != other.price ? sign * one.price.CompareTo(other.price) : one.id.CompareTo(other.id));
        // Compared by id, since a refresh may bring another object for the same entry.
        var again = _chosen is null ? -1 : curAuctionBuyDic.FindIndex(item => item.id == _chosen.id);
        // If the chosen entry is gone, the one now in its place follows: with the last of five
        // gone, index 4 is clamped to 3. The inner Max keeps the upper limit from being -1 for an
        // empty list, which Clamp would refuse; the result is then null.
        Choose(curAuctionBuyDic.ElementAtOrDefault(again >= 0 ? again : Math.Clamp(curItemIdx, 0, Math.Max(curAuctionBuyDic.Count - 1, 0))));
        _nothing.SetActive(curAuctionBuyDic.Count == 0);
        buyPart.Show("Heads", curAuctionBuyDic.Count > 0);
        _nothing.FindChild<Text>("Says")!.text = Local(_favorites.isOn ? "AuctionPanelNoFavorites" : curAuctionTab == AuctionTab.Public ? "AuctionPanelNothingSoon" : "AuctionPanelNothing");
    }

    void Choose(AuctionItem? item)
    {
        _chosen = item;
        if (item is not null)
            curItemIdx = curAuctionBuyDic.IndexOf(item);
        _buy.sceneObject.SetActive(item is not null && !_favorites.isOn);
        _refresh.sceneObject.SetActive(item is not null && !_favorites.isOn);
        _favorite.sceneObject.SetActive(item is not null);
        buyPart.Write("Tex_Style2", Local(item is not null && Role?.auctionSelfFavoriteDic.ContainsKey(item.id) == true ? "NoFavorite" : "Favorite"));
        _isSoon = IsSoon(item);
        // The text is the reason why buying isn't ready, null when there is none. Waiting for the
        // sale comes before lack of money.
        _buy.ShowReady(item is null ? null : _isSoon ? Local("NotYet") : CanPay(item) ? null : Local("TooLittle2"));
        // Last, because the rows compare themselves with _chosen.
        DrawItems();
    }

    /// <summary>It only shows itself yet.</summary>
    static bool IsSoon(AuctionItem? item) => item?.canSellTime > UtilTools.GetUTCTime();

    /// <summary>
    /// Checks the price of a single piece; Buy checks the whole sum. Without a role the purse
    /// counts as 0.
    /// </summary>
    static bool CanPay(AuctionItem item) => item.price <= (Role?.moneyData.GetMoneyValueByType((int)CapitalType.CAPITAL_TSILVER) ?? 0);

    /// <summary>What the role can pay changes with its purse.</summary>
    void ShowSilver()
    {
        ShowWholePrice();
        // Choosing the same entry again recomputes the buy button and the rows' prices.
        if (_chosen is not null)
            Choose(_chosen);
    }

    void DrawItems() => _itemList.Show<AuctionRow, AuctionItem>(curAuctionBuyDic, FillItem);

    /// <summary>One for all rows, which come anew while one scrolls.</summary>
    Action<AuctionItem>? _choose;

    void FillItem(AuctionRow row, AuctionItem item)
    {
        // Rows are reused, and the set keeps each of them once however often it is filled.
        _itemRows.Add(row);
        row.Chosen = _choose ??= Choose;
        row.Show(item, AuctionLook.Of(item), isChosen: item == _chosen, isFavorite: Role?.auctionSelfFavoriteDic.ContainsKey(item.id) == true, CanPay(item));
    }

    /// <summary>Each second.</summary>
    void ShowTimes()
    {
        foreach (var row in _itemRows)
            if (row.IsAlive() && row.sceneObject.activeInHierarchy)
                row.ShowTime();
        // True just once per entry, when its time comes: Choose then sets _isSoon to false and
        // frees the button.
        if (_isSoon && !IsSoon(_chosen))
            Choose(_chosen);
    }

    // Buying

    void AskToBuy()
    {
        if (_chosen is not { } item)
            return;
        // Players can't buy their own goods, so they get a message instead of the question.
        if (Role?.auctionSellingRecordData.HasAuctionSelling(item.id) == true)
            SystemText.ShowNoneSystemText(OwnGoods, null);
        else
            ShowBuyComfirmPart(item);
    }

    /// <summary>The list may change below the question: it is about this entry, wherever it stands.</summary>
    void ShowBuyComfirmPart(AuctionItem item)
    {
        buyComfirmPart.sceneObject.SetActive(true);
        buyComfirmPart.Get<ItemPlace>("ItemPoint")!.Show(GetNorParam(item, item.Left));
        buyComfirmPart.Write("Name", GetName(item));
        buyComfirmPart.Get<PriceTag>("Price")!.Show(CapitalType.CAPITAL_TSILVER, item.price, judge: false);
        // Set before the counter begins, whose callback multiplies by this entry's price.
        _buying = item;
        _buyCount.Begin(1, item.Left, item.Left, _ => ShowWholePrice());
    }

    /// <summary>
    /// Multiplied as long: 3,000,000 times 1,000 would not fit in an int.
    /// </summary>
    void ShowWholePrice() => buyComfirmPart.Get<PriceTag>("TotalPrice")!.Show(CapitalType.CAPITAL_TSILVER, (long)_buying.price * _buyCount.Value);

    /// <summary>
    /// Starts as an empty entry, so that ShowSilver can work out a sum before anything was asked
    /// for.
    /// </summary>
    AuctionItem _buying = new();

    void Buy()
    {
        // Once the question is hidden, a second press sends nothing. Without a role the comparison
        // with true fails as well, and too little money leaves the question open.
        if (!buyComfirmPart.sceneObject.activeSelf || Role?.HaveEnoughMoney(CapitalType.CAPITAL_TSILVER, (long)_buying.price * _buyCount.Value, jumpTo: true, null, showTip: true) != true)
            return;
        MessageHandler.OnLogicBuyAuction(_buying.id, _buyCount.Value);
        buyComfirmPart.sceneObject.SetActive(false);
    }
}
