/*
 * Shows what the role has on its stalls, what in its bag or among its pets could go there, and
 * what it has sold. InitSelling binds the controls once; OpenSelling ties each drawing method to
 * the role data it depends on, and LeaveSelling takes off the calls that were registered outside
 * Follow and Listeners. ShowSellPart makes this the current tab and draws it, and the drawing
 * methods for stalls and goods do nothing while another tab is current. A tap on a good or a stall
 * leads to the put-on dialog.
 */
using static Vela.Client.MoneyRecordData;
using static Vela.Client.TradingDefine;

namespace Vela.Client;

public sealed partial class TradingPanel // what the role sells: its stalls, what could go there, and what was sold
{
    /// <summary>
    /// Shown when the stalls in use have reached role.auctionStallNum.
    /// </summary>
    const int AllStallsTaken = 110001;

    /// <summary>Something in the bag, or a pet, that can go on sale.</summary>
    sealed record Good(string Uid, AuctionItemTpl Row, string Id, int Color, int Star, int Count, PackDataViewBaseItem? Piece, PetData? Pet);

    UICommonBind sellPart = null!, recordPart = null!;
    LoopList _stallList = null!, _goodList = null!, _recordList = null!;
    UIToggle _itemToggle = null!, _petToggle = null!;
    SceneObject _noStall = null!;
    /// <summary>
    /// Made anew by DrawGoods each time, so an entry is a picture of the bag at that moment.
    /// </summary>
    List<Good> _goods = [];

    void InitSelling(UICommonBind names)
    {
        (sellPart, recordPart) = (names, names.Get<UICommonBind>("TradingRecord")!);
        (_stallList, _goodList, _recordList) = (names.Get<LoopList>("UIScroll")!, names.Get<LoopList>("BagSR")!, recordPart.Get<LoopList>("UIScroll")!);
        (_itemToggle, _petToggle, _noStall) = (names.Get<UIToggle>("itemToggle")!, names.Get<UIToggle>("petToggle")!, names.Get<SceneObject>("Nocommodity1")!);
        BindUIToggle(_itemToggle, _ => DrawSoon(DrawGoods));
        BindUIToggle(_petToggle, _ => DrawSoon(DrawGoods));
        // The record part opens before its content is there; ShowRecordInfo fills it when
        // role.auctionRecordDelegate reports.
        BindButton(names.Get<Button>("Btn_Style2"), () =>
        {
            recordPart.sceneObject.SetActive(true);
            MessageHandler.OnLogicQueryAuctionRecord();
        });
        BindButton(recordPart.Get<Button>("Btn_Close"), () => recordPart.sceneObject.SetActive(false));
        BindButton(recordPart.Get<Button>("Extract"), () =>
        {
            MessageHandler.OnLogicGetAuctionProfit();
            recordPart.sceneObject.SetActive(false);
        });
        BindButton(names.Get<Button>("MoreStalls"), AskForStall);
        InitPutPart(names.Get<UICommonBind>("PutPart")!);
    }

    static void AskForStall()
    {
        var price = GameConfigManager.GetIntVal("StallGold");
        // A price above zero is named in the question, otherwise a text without one is used. The
        // stall is unlocked only when the player agrees.
        SystemPrompt.ShowMsgBox("", price > 0 ? Local("AuctionPanelMoreStalls", price) : Local("AuctionPanelMoreStall"), PromptType.Style.CANCEL_OK, static _ => Role?.UnLockStall(), sureText: "573");
    }

    void OpenSelling(CRoleObject role)
    {
        // Either part may still be active from the last visit, so both are hidden at opening.
        recordPart.sceneObject.SetActive(false);
        auctionPutPart.sceneObject.SetActive(false);
        // Stalls depend on the records and on how many the role may have. Goods depend on the bag,
        // on the stalls and on travelling pets, which cannot be sold. Money redraws the sum in the
        // dialog.
        Follow(DrawStalls, role.auctionSellingRecordData, role.ChangesOf("AuctionStallNum"));
        Follow(DrawGoods, role.BagChanges, role.auctionSellingRecordData, role.petTravelRecordData);
        Follow(DrawProfit, role.ChangesOf("AuctionProfit"));
        Follow(DrawSum, role.moneyData);
        Listeners.Add(role.auctionRecordDelegate, ShowRecordInfo);
        Listeners.Add(role.auctionSingleInfoDelegate, ShowAuctionPutOnOther);
        Instance.Get<PetDataView>()!.RegistPetCountDataViewCallBack(() => DrawSoon(DrawGoods));
        UtilTools.WhenTimeIsKnown(OnTime); // until then every stall looks as if its time were over
        DrawProfit();
    }

    /// <summary>
    /// While the time is not known IsOver answers false for each stall, so the marks have to be
    /// drawn again once it is. It is a method and not a lambda so that LeaveSelling can name the
    /// same call to remove it.
    /// </summary>
    void OnTime(Args? args) => DrawSoon(DrawStalls);

    void LeaveSelling()
    {
        // These two registrations are not held by Listeners, so they are undone here; otherwise
        // they would still call a panel that has closed.
        UtilTools.CorrectionTime.RemoveCalls(OnTime);
        Instance.Get<PetDataView>()!.UnRegistPetCountDataViewCallBack();
    }

    void ShowSellPart()
    {
        // Must come before the drawing calls, which return at once for any other tab. The toggles
        // are set without callbacks for the same reason of drawing just once.
        curAuctionTab = AuctionTab.Sell;
        _itemToggle.Set(true, sendCallback: false);
        _petToggle.Set(false, sendCallback: false);
        DrawStalls();
        DrawGoods();
    }

    // Stalls

    static bool IsOver(AuctionSellingRecordItem stall) => UtilTools.SynTimer && UtilTools.GetUTCTime() >= stall.putoutTime;

    void DrawStalls()
    {
        if (curAuctionTab != AuctionTab.Sell || Role is not { } role)
            return;
        // Sorted by slot, so that a stall keeps its place among the others from one drawing to the
        // next.
        var stalls = role.auctionSellingRecordData.GetData().Values.OrderBy(static stall => stall.index).ToArray();
        _noStall.SetActive(stalls.Length == 0);
        // Reads as used over allowed, such as 2/4. The button for more goes away once the allowed
        // number reaches MostStalls.
        sellPart.Write("SellText", $"{stalls.Length}/{role.auctionStallNum}");
        sellPart.Show("MoreStalls", role.auctionStallNum < TradeRules.MostStalls);
        _stallList.Show(stalls, (row, stall) =>
        {
            // Made once for each row and shared by the cell and the tap, so the dialog shows the
            // same item as the row.
            var item = stall.ToItem();
            FillStall(row, item);
            row.Show("Last", IsOver(stall));
            BindButton(row.Get<Button>("BG"), () => ShowAuctionPutOutInfo(stall, item), ButtonAniType.none);
        });
    }

    /// <summary>
    /// Also fills the rows of others' offers in the put-on dialog, so it takes an AuctionItem and
    /// not a stall.
    /// </summary>
    static void FillStall(UICommonBind names, AuctionItem item)
    {
        names.Get<ItemPlace>("Cell")!.Show(GetNorParam(item, item.Left));
        names.Write("FirstLabel", GetName(item));
        names.Get<PriceTag>("Text")!.Show(CapitalType.CAPITAL_TSILVER, item.price, judge: false);
    }

    // What could go there

    void DrawGoods()
    {
        if (curAuctionTab != AuctionTab.Sell || Role is not { } role)
            return;
        // GoodOf gives null for what cannot be sold, and OfType drops those, so the list and the
        // NoGoods text count only what can.
        _goods = [.. _petToggle.isOn ? Instance.Get<PetDataView>()!.pets.Select(pet => GoodOf(role, pet)).OfType<Good>() : role.GetPackageItemData().mPackItems.Values.Select(item => GoodOf(role, item)).OfType<Good>()];
        sellPart.Show("NoGoods", _goods.Count == 0);
        // The index goes along because two entries may share an ID, and FillGood uses it to give
        // each cell its own name.
        _goodList.Show<NormalItem, (int, Good)>([.. _goods.Index()], FillGood);
    }

    static Good? GoodOf(CRoleObject role, PackDataViewBaseItem item)
    {
        if (item.itemInfo is not { } info)
            return null;
        // The row is looked up by ID and colour, so one thing can be saleable in one colour and
        // not in another.
        var row = AuctionItemData.GetAuctionItemTpl(info.strID, info.iColorLevel);
        // The cooldown is looked up only when the item has one, else it counts as 0. Using row!
        // below rests on WhyNot never succeeding for a null row.
        return TradeRules.WhyNot(row, item.bLock, item.coolDownId == 0 ? 0 : role.skillCDData.GetSkillCd(item.coolDownId)) == EmAuctionResult.EM_AUCTION_RESULT_SUCCEED
            ? new(item.uniqueId, row!, info.strID, info.iColorLevel, (info as EquipItemInfo)?.star ?? 0, item.StackNumber, item, null) : null;
    }

    static Good? GoodOf(CRoleObject role, PetData pet)
    {
        var row = AuctionItemData.GetAuctionItemTpl(pet.petID, 0);
        // A pet counts as free only with petState 0 and no travel record. It goes as a single
        // piece with colour and star 0, and as with items the row must be non-null whenever the
        // check succeeds.
        return TradeRules.WhyNotPet(row, pet.petBattleAbility, pet.petState == 0 && role.petTravelRecordData.Of(pet.index) is null) == EmAuctionResult.EM_AUCTION_RESULT_SUCCEED
            ? new(pet.uid, row!, pet.petID, 0, 0, 1, null, pet) : null;
    }

    void FillGood(NormalItem cell, (int Index, Good Good) entry)
    {
        var (index, good) = entry;
        cell.name = $"{good.Id}_{index}";
        cell.Open([ParamOf(good, () =>
        {
            // With 3 stalls used of 4 the dialog opens; with 4 of 4 the message shows. Without a
            // role the comparison is false, so the message shows then too.
            if (Role?.auctionSellingRecordData.GetData().Count < Role?.auctionStallNum)
                ShowAuctionPutOnInfo(good);
            else
                SystemText.ShowNoneSystemText(AllStallsTaken, null);
        })]);
    }

    /// <summary>
    /// The caller gives the tap, as the list opens the dialog while the dialog's own cell opens a
    /// tip. A pet brings its icon and a count of 0 in place of item info and stack size.
    /// </summary>
    static NormalItem.NormalItemParam ParamOf(Good good, Action click) => new()
    {
        itemInfo = good.Piece?.itemInfo, icon = good.Pet?.petIcon, num = good.Pet is null ? good.Count : 0, battleAbility = good.Piece?.battleAbility ?? 0, btnAction = click,
    };

    // What was sold

    void DrawProfit()
    {
        // Without a role the profit is 0, and the button then gives a reason instead of being
        // ready.
        var profit = Role?.auctionProfit ?? 0;
        recordPart.Get<PriceTag>("Profit")!.Show(CapitalType.CAPITAL_TSILVER, profit, judge: false);
        recordPart.Get<Button>("Extract")!.ShowReady(profit > 0 ? null : Local("NothingYet"));
    }

    void ShowRecordInfo(Args? args)
    {
        if (Role is not { } role)
            return;
        var records = role.auctionRecordList;
        // The role's VIP right is taken off the general rate: 0.05 less 0.02 leaves 0.03.
        var tax = GameConfigManager.GetFloatVal("ENV_VALUE_AUCTION_TRANS_RATE") - role.GetVipRightTimes(VipRightType.vip_auction_dec_rate);
        recordPart.Show("Notrading", records.Count == 0);
        DrawProfit();
        _recordList.Show(records, (row, item) =>
        {
            // The cell gets a count of 0, as the number sold is told in the text of the row.
            row.Get<ItemPlace>("Cell")!.Show(GetNorParam(item, 0));
            row.Write("Name", GetName(item));
            row.Get<PriceTag>("Price")!.Show(CapitalType.CAPITAL_TSILVER, item.price, judge: false);
            // The tax is shown in percent, so 0.03 reads 3. G7 rounds away the tail that float
            // arithmetic leaves, and the invariant culture keeps the decimal point the same
            // everywhere.
            row.Write("Time", Local("ProfileTip", UtilTools.ConvertSecsToSecend(item.putOutTime), item.price, GetName(item), item.sellNum,
                TradeRules.Income(item.price, item.sellNum, tax), (tax * 100).ToString("G7", System.Globalization.CultureInfo.InvariantCulture)));
        });
    }
}
