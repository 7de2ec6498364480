/*
 * Follows a sale in which items come up one after the other: bids, a roll, then the result. The
 * state lives in Role, and the public Refresh methods are called from outside to draw it.
 * RefreshCurItem fills in the item and the leader and, when curAuctionInfo and curAuctionIdx name
 * the same item, goes on to RefreshCurState, which shows the parts of the step and starts the
 * countdown. ShowTime writes the seconds left back to Role, and EndWithLast closes the panel when
 * nothing more is to come. Bids and rolls are only sent; what comes of them arrives through the
 * Refresh methods.
 */
using static Vela.Client.MessageDefine.EmFrontierTreasuryAuctionState;

namespace Vela.Client;

/// <summary>The sale of what the frontier yields: one item after the other, by bids, and by luck where two have bid the same.</summary>
public sealed class BorderAuctionPanel : PanelLogic
{
    const string AuctionCountDown = "AuctionCountDown", Page = "BGRoot/Right/";

    ChosenFrame _frame = null!;
    Text _price = null!;
    /// <summary>Whose cell shows; bids alone change only texts.</summary>
    PackDataViewBaseItem? _shown;

    static long Gold => Role?.moneyData.MGold ?? 0;

    static void Tell(string key) => SystemText.ShowNoneSystemText(key, 2);

    void WriteItem(string path, object text) => WriteAt(Page + path, text.ToString()!);
    void ShowItem(string path, bool shown) => ChildAt(Page + path).SetActive(shown);

    /// <summary>
    /// The bid has no field of its own: the text on the panel holds it. 0 stands for not chosen
    /// yet, and RefreshCurItem then puts in the base price.
    /// </summary>
    int Price
    {
        get => UtilTools.IntParse(_price.text);
        set => _price.text = value.ToString();
    }

    public override void OnInit()
    {
        base.OnInit();
        (_frame, _price) = (new(ChildAt("BGRoot/Left/Selected")), ChildAt<Text>(Page + "AuctionBottom/Money/Text"));
        BindButton(ChildAt<Button>("CloseBtn"), HideSelf);
        // Steps of 5, 10 and 50 percent, each from the price that shows, so that taps add up. At
        // 100 BtnPlusOne gives 110, or 103 if that is all the gold there is; at 5 BtnPlusMin gives
        // 6, because 5.25 is cut to 5 and a raise is at least 1.
        foreach (var (button, factor) in (ReadOnlySpan<(string, double)>)[("BtnPlusMin", 1.05), ("BtnPlusOne", 1.1), ("BtnPlusFive", 1.5)])
            BindButton(ChildAt<Button>(Page + "AuctionBottom/" + button), () => Price = AuctionRules.Raise(Price, factor, Gold));
        BindButton(ChildAt<Button>(Page + "AuctionBottom/Money/Btn"), EnterPrice);
        BindButton(ChildAt<Button>(Page + "AuctionBottom/BtnAuction"), Bid, rest: 1);
        BindButton(ChildAt<Button>(Page + "RollBottom/BtnRoll"), MessageHandler.OnLogicAuctionRoll, coolTime: 1);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role?.moneyData, MoneyRecordData.CapitalType.CAPITAL_GOLD, ShowPurse, now: true);
        // Must come before RefreshLeader, which then starts from the base price of the item
        // instead of a bid left from the last opening.
        Price = 0;
        // Hides the whole right side until RefreshCurItem has an item to show there.
        ShowItem("", false);
        RefreshItems();
        RefreshAuctionInfo();
        RefreshLeader();
        // RefreshCurState shows the result part but doesn't write its text, so a panel opened in
        // that step takes the outcome from Role.
        if (Role is { curAuctionState: EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT, curAuctionResult: { } result })
            WriteResult(result);
        MessageHandler.OnLogicQuestAuctionItems();
    }

    void ShowPurse(long gold) => WriteAt("BGRoot/Purse/Text", gold.ToString());

    protected override void OnLeave()
    {
        TimerManager.Destroy(AuctionCountDown);
        _frame.Hide();
        // The cell is cleared below, so the item must be forgotten too, or the next opening would
        // take it for drawn.
        _shown = null;
        TreasureCell.Clear(ChildAt(Page + "ItemPoint"));
    }

    // The items

    public void RefreshItems() =>
        ChildAt<LoopList>("BGRoot/Left/Scroll View").Show([.. Enumerable.Range(0, Role?.curAuctionDic.Count ?? 0)], FillRow);

    /// <summary>The sale goes on to the next item, or to the next step: the rows in sight show it. The rest waits for who leads or what came of it, which tell the seconds, too, unless that was told first.</summary>
    public void RefreshItemState()
    {
        RefreshItems();
        // While curAuctionInfo still speaks of item 2 and curAuctionIdx is 3 already, the step
        // isn't shown: the right side still has the former item.
        if (Role is { curAuctionState: EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING or EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL } or { curAuctionState: EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT, curAuctionResult: not null }
            && Role.curAuctionInfo.index == Role.curAuctionIdx)
            RefreshCurState();
    }

    void FillRow(UICommonBind names, int index)
    {
        if (Role?.curAuctionDic.GetValueOrDefault(index) is not { } item)
            return;
        var row = names.sceneObject;
        void Explain() => Instance.Get<ShowTip>()!.ShowItemDetailTip(item.packItem);
        TreasureCell.Show(row.FindChild("ItemPoint")!, item.packItem, Explain);
        row.FindChild<Text>("textName")!.text = UtilsItem.GetColorName(item.packItem.itemInfo);
        // With item 3 on sale, rows 0 to 2 read as closed, row 3 follows the role's state, and the
        // later ones read as still to start.
        var state = AuctionRules.StateOf(index, Role.curAuctionIdx, Role.curAuctionState);
        var isNow = state is EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING or EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL;
        _frame.Show(row, isNow);
        row.FindChild<Text>("State")!.text = Local(isNow ? "BorderAuctionPanel_Aucting" : state == EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT ? "BorderAuctionPanel_Closed" : "BorderAuctionPanel_WillStart");
        BindButton(row.FindChild<Button>("Btn"), Explain, ButtonAniType.none);
    }

    // What is sold now

    /// <summary>Somebody leads, in bids or in luck.</summary>
    public void RefreshLeader()
    {
        // The name and point of curAuctionInfo serve both steps. This writes them to the bidding
        // part in either case; in a roll they go to the roll part as well.
        RefreshCurItem();
        if (Role?.curAuctionState == EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL)
            RefreshRollInfoResult();
    }

    public void RefreshAuctionInfo()
    {
        if (Role?.curAuctionInfo is not { } info)
            return;
        WriteItem("AllProfit/Text", info.profit);
        WriteItem("CurNum/Text", info.personNum);
        // With a rate of .5, a profit of 1000 and 4 persons each gets 125. Without any persons
        // Share gives 1 instead of dividing by zero.
        WriteItem("EachProfit/Text", AuctionRules.Share(GameConfigManager.GetFloatVal("AuctionRate"), info.profit, info.personNum));
    }

    public void RefreshCurItem()
    {
        // Takes the item that the leader's info speaks of, which needn't be the one on sale yet.
        // Without it the right side stays as it is.
        if (Role is not { } role || role.curAuctionDic.GetValueOrDefault(role.curAuctionInfo.index) is not { packItem.itemInfo: { } info } item)
            return;
        ShowItem("", true);
        // Cell, name and prices are drawn once for each item; a new bid on the same one goes
        // straight on to the leader.
        if (_shown != item.packItem)
        {
            _shown = item.packItem;
            TreasureCell.Show(ChildAt(Page + "ItemPoint"), item.packItem);
            WriteItem("Name", UtilsItem.GetColorName(info));
            WriteItem("Type", UtilsItem.GetItemTypeStr(info));
            WriteItem("BasePrice/Text", TemplateManager.GetTemplateData<AuctionPriceData>()?.GetTemplate(info.strID, allowNull: true)?.MinPrice ?? 0);
            WriteItem("RefPrice/Text", item.maxPrice);
        }
        // A price the player has chosen outlasts the bids of others. Only 0 is replaced, by the
        // base price read back from its text, so this must follow the block above.
        if (Price == 0)
            Price = UtilTools.IntParse(ChildAt<Text>(Page + "BasePrice/Text").text);
        WriteItem("AuctionMid/MaxName/Text", role.curAuctionInfo.auctionName);
        WriteItem("AuctionMid/CurPrice/Text", role.curAuctionInfo.auctionPoint);
        if (role.curAuctionInfo.index == role.curAuctionIdx)
            RefreshCurState();
    }

    public void RefreshRollInfoResult()
    {
        WriteItem("RollMid/MaxName/Text", Role!.curAuctionInfo.auctionName);
        WriteItem("RollMid/CurPoint/Text", Role.curAuctionInfo.auctionPoint);
    }

    public void RefreshAuctionResult(int index, int result, string name, int price)
    {
        WriteItem("AuctionMid/MaxName/Text", name);
        WriteItem("AuctionMid/CurPrice/Text", price);
        WriteResult(result);
        // The outcome is written in any case, but only that of the current item may change the
        // step and the clock.
        if (index == Role?.curAuctionIdx)
            RefreshCurState();
    }

    void WriteResult(int result)
    {
        // A result that has no text here leaves the former text standing.
        if ((EmFrontierTreasuryAuctionResult)result switch
            {
                EmFrontierTreasuryAuctionResult.EM_FRONTIER_TREASURY_AUCTION_RESULT_ROLL => "BorderAuctionPanel_ResutlRoll",
                EmFrontierTreasuryAuctionResult.EM_FRONTIER_TREASURY_AUCTION_RESULT_NO_PAY => "BorderAuctionPanel_ResutlNoPay",
                EmFrontierTreasuryAuctionResult.EM_FRONTIER_TREASURY_AUCTION_RESULT_SUCCEED => "BorderAuctionPanel_ResutlSuccess",
                _ => null,
            } is { } text)
            WriteItem("ResultBottom/Result", Local(text));
    }

    public void RefreshSelfRollResult(int index, int point)
    {
        WriteItem("RollBottom/Roll/Text", point);
        // The role has its point now. The button comes back when RefreshCurState enters another
        // roll and curAuctionRoll is null.
        ShowItem("RollBottom/BtnRoll", false);
    }

    // Its step

    EmFrontierTreasuryAuctionState? _step;

    void RefreshCurState()
    {
        var (state, index) = (Role!.curAuctionState, Role.curAuctionIdx);
        // A state outside this range leaves the parts as they were.
        if (state is >= EM_FRONTIER_TREASURY_AUCTION_STATE_CLOSED and <= EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT)
        {
            // The bidding part stays in sight for the result, because RefreshAuctionResult writes
            // the name and the final price there.
            ShowItem("AuctionMid", state is EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING or EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT);
            ShowItem("RollMid", state == EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL);
            ShowItem("AuctionBottom", state == EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING);
            ShowItem("RollBottom", state == EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL);
            ShowItem("ResultBottom", state == EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT);
        }
        // Only on entering the roll: this method runs again whenever somebody takes the lead, and
        // must not bring back a button that RefreshSelfRollResult has hidden.
        if (state == EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL && _step != state)
        {
            ShowItem("RollBottom/BtnRoll", Role.curAuctionRoll is null);
            WriteItem("RollBottom/Roll/Text", Role.curAuctionRoll?.ToString() ?? "");
        }
        if (state == EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT)
        {
            // Back to 0, so that the next item starts from its own base price.
            Price = 0;
            UIManager.HidePanel(nameof(NumInputPanel)); // its number was for what is sold now
        }
        // Set only after the check for the roll, which compares with the step before.
        _step = state;
        var length = GameConfigManager.GetIntVal(state switch
        {
            EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING => "AuctionTotalTime",
            EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL => "AuctionRollTotalTime",
            EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT => "AuctionResultTotalTime",
            _ => "",
        });
        // Without a length or time left there is nothing to count, and the timer of the step
        // before must not run on.
        if (length == 0 || Role.curAuctionLeftTime == 0)
        {
            TimerManager.Destroy(AuctionCountDown);
            EndWithLast();
            return;
        }
        ShowTime(Role.curAuctionLeftTime, length);
        TimerManager.AddTimerCount(AuctionCountDown, Role.curAuctionLeftTime, (left, _) => ShowTime(left, length));
    }

    void ShowTime(int left, int length)
    {
        if (Role is null)
            return;
        // Kept in Role, so that a refresh in the middle of a step, after a bid for instance, goes
        // on from here instead of starting over.
        Role.curAuctionLeftTime = left;
        // The cast keeps the fraction: 15 of 60 seconds put the slider at .25.
        ChildAt<Slider>(Page + "TimeSlider").value = left / (float)length;
        WriteItem("TimeSlider/TimeNum", Local("BorderAuctionPanel_Sec", left));
        if (left == 0)
            EndWithLast();
    }

    /// <summary>The last item is sold, or the next sale is told of already: there is nothing more to see.</summary>
    void EndWithLast()
    {
        // Indices start at 0, so with 5 items the result of index 4 is the last. In every other
        // state the panel closes only if both the sale and the frontier are closed.
        if (Role is not { } role || !(role.curAuctionState == EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT ? role.curAuctionIdx + 1 == role.curAuctionDic.Count
            : role is { curAuctionState: EM_FRONTIER_TREASURY_AUCTION_STATE_CLOSED, curBorderState: EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_CLOSED }))
            return;
        UIManager.GetPanelScript<PlayerMainPanel>()?.ShowAuctionButton(false);
        HideSelf();
    }

    // Bidding

    void EnterPrice()
    {
        if (Gold < Price)
            Tell("BorderAuctionPanel_NoMoney");
        else
            NumInputPanel.ShowInputPanel(Price, Math.Min(Gold, int.MaxValue), Price, price => Price = (int)price);
    }

    /// <summary>Whether it is enough the server says.</summary>
    void Bid()
    {
        // Only the purse is checked here, and gold equal to the price is enough.
        if (Gold < Price)
            Tell("BorderAuctionPanel_NoPrice");
        else
            MessageHandler.OnLogicBid(Role!.curAuctionIdx, Price);
    }
}
