/*
 * Keeps the state of the frontier's sale on the role and tells the open panels when it changes.
 * Handlers store first and refresh afterwards, because the refreshed panels, and those that open
 * later, read the role's properties. The time left is kept as an end time and worked out at each
 * reading, so no timer has to count it down. The state of the whole sale also decides whether the
 * main panel shows the button that leads there, and where that button goes.
 */
namespace Vela.Client;

public partial class CRoleObject // the sale of what the frontier yields
{
    public EmFrontierTreasuryState curBorderState { get; private set; }
    /// <summary>The item that is sold now, how its sale stands, and for how many seconds.</summary>
    public int curAuctionIdx { get; private set; }
    public EmFrontierTreasuryAuctionState curAuctionState { get; private set; }
    /// <summary>It runs down by itself, whether or not a panel shows it.</summary>
    public int curAuctionLeftTime
    {
        // Rounds up, so that a started second still counts. Set to 10, it reads 10 at once and
        // still 10 after half a second, then 0 from the end on. The tolerance keeps a tiny
        // rounding error above 10 from showing as 11.
        get => Math.Max(0, (int)Math.Ceiling(_auctionStepEnds - Clock.RealTime - ClockTolerance));
        set => _auctionStepEnds = Clock.RealTime + value;
    }

    const double ClockTolerance = .001;
    /// <summary>
    /// The moment on Clock.RealTime at which the current step ends, not a duration.
    /// </summary>
    double _auctionStepEnds;
    /// <summary>All items of this sale, or of the next one.</summary>
    public Dictionary<int, BorderAuctionItem> curAuctionDic { get; private set; } = [];
    public BorderAuctionInfo curAuctionInfo { get; } = new();
    /// <summary>What came of the last sale, an <see cref="EmFrontierTreasuryAuctionResult"/>, and the role's own luck in this one; panels that open later show them.</summary>
    public int? curAuctionResult { get; private set; }
    public int? curAuctionRoll { get; private set; }
    /// <summary>What the role has won and not yet fetched.</summary>
    public List<PackDataViewBaseItem> curAuctionAwardItems { get; private set; } = [];

    /// <summary>
    /// Null unless the panel is showing, so a hidden one isn't refreshed. It is looked up anew at
    /// each use.
    /// </summary>
    static BorderAuctionPanel? Auction => UIManager.GetPanelScript<BorderAuctionPanel>() is { isShowing: true } panel ? panel : null;

    static void TellOfSale(string key) => SystemText.ShowNoneSystemText(key, 2);

    static BorderAuctionItem ReadAuctionItem(ValueReader row)
    {
        // The order of reading is the order of the message: index, the three values of the piece,
        // then maxPrice.
        var index = row.Int();
        return new() { index = index, packItem = ReadAuctionPiece(row), maxPrice = row.Int() };
    }

    static PackDataViewBaseItem ReadAuctionPiece(ValueReader row) => new() { itemInfo = UtilsItem.GetItemInfo(row.Text(), row.Int()), stackNumber = row.Int() };

    internal void OnOpenAuctionResult(int result)
    {
        // A result outside the known range has no text and is passed over in silence.
        if (result is >= 0 and <= (int)EmFrontierTreasuryOpenResult.EM_FRONTIER_TREASURY_OPEN_RESULT_TIME_LIMIT)
            TellOfSale($"BorderAuctionPanel_OpenAuctionResult{result}");
    }

    internal void OnGetAuctionItems(ValueList args, int index)
    {
        // ToDictionary throws on a key that comes twice, so DistinctBy keeps the first item of
        // each index. OnAddAuctionItem differs: there the newer item replaces the older.
        curAuctionDic = new ValueReader(args, index).Rows(ReadAuctionItem).DistinctBy(static item => item.index).ToDictionary(static item => item.index);
        ShowAuctionItems();
    }

    internal void OnAddAuctionItem(ValueList args, int index)
    {
        var item = ReadAuctionItem(new(args, index));
        curAuctionDic[item.index] = item;
        ShowAuctionItems();
    }

    static void ShowAuctionItems()
    {
        Auction.Alive()?.RefreshItems();
        Auction.Alive()?.RefreshLeader();
        UIManager.GetPanelScript<AuctionDropPanel>()?.RefreshItems();
    }

    internal void OnAuctionStateCallBack(ValueList args, int index)
    {
        (curAuctionIdx, curAuctionState) = (args.GetInt32(index, 0), (EmFrontierTreasuryAuctionState)args.GetInt32(index + 1, 0));
        // A new round begins: the result and the roll of the one before must go, or a panel that
        // opens now would still show them. Null means that there is none.
        if (curAuctionState == EmFrontierTreasuryAuctionState.EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING)
            (curAuctionResult, curAuctionRoll) = (null, null);
        Auction.Alive()?.RefreshItemState();
    }

    /// <summary>A panel that isn't open reads it all when it opens.</summary>
    internal void OnCurAuctionCallBack(ValueList args, int index)
    {
        var reader = new ValueReader(args, index);
        (curAuctionInfo.index, curAuctionInfo.auctionName, curAuctionInfo.auctionPoint, curAuctionLeftTime) = (reader.Int(), reader.WideText(), reader.Int(), reader.Int());
        Auction.Alive()?.RefreshLeader();
    }

    internal void OnAuctionResultCallBack(ValueList args, int index)
    {
        var reader = new ValueReader(args, index);
        var (item, result, name, price) = (reader.Int(), reader.Int(), reader.WideText(), reader.Int());
        // The fifth value of the message, so it has to be read after the other four. Setting it
        // starts the countdown of the result.
        curAuctionLeftTime = reader.Int();
        (curAuctionInfo.index, curAuctionInfo.auctionName, curAuctionInfo.auctionPoint, curAuctionResult) = (item, name, price, result);
        Auction.Alive()?.RefreshAuctionResult(item, result, name, price);
    }

    /// <summary>How a bid was taken.</summary>
    internal void OnAskPriceResultCallBack(ValueList args, int index) =>
        TellOfSale(args.GetInt32(index + 1, 0) == (int)EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_SUCCEED ? "BorderAuctionPanel_AskPriceSucc" : "BorderAuctionPanel_AskPriceFail");

    internal void OnGetSelfAuctionItems(ValueList args, int index)
    {
        // The order matters: OnGetSelfAuctionResult later names a piece by its place in this list.
        curAuctionAwardItems = new ValueReader(args, index).Rows(ReadAuctionPiece);
        UIManager.GetPanelScript<AuctionDropPanel>()?.ShowWon();
        UIManager.GetPanelScript<AuctionAwardPanel>()?.RefreshItems();
    }

    internal void OnGetSelfAuctionResult(ValueList args, int index)
    {
        const int all = -1;
        // A place of -1 means everything. With 3 pieces, place 1 takes out the second and the
        // third moves up to place 1; place 3 is out of range and removes nothing. The list changes
        // only on success, so with a full bag the pieces stay.
        var (result, place) = ((EmFrontierTreasuryPickupResult)args.GetInt32(index, 0), args.GetInt32(index + 1, 0));
        if (result == EmFrontierTreasuryPickupResult.EM_FRONTIER_TREASURY_PICKUP_BAG_FULL)
            TellOfSale("AuctionAwardPanel_ReceiveFail");
        if (result != EmFrontierTreasuryPickupResult.EM_FRONTIER_TREASURY_PICKUP_SUCCEED)
            return;
        TellOfSale("AuctionAwardPanel_ReceiveSuccess");
        if (place == all)
            curAuctionAwardItems.Clear();
        else if (place >= 0 && place < curAuctionAwardItems.Count)
            curAuctionAwardItems.RemoveAt(place);
        UIManager.GetPanelScript<AuctionDropPanel>()?.ShowWon();
        if (UIManager.GetPanelScript<AuctionAwardPanel>() is not { isShowing: true } panel)
            return;
        // The panel closes itself once nothing is left to fetch.
        if (curAuctionAwardItems.Count > 0)
            panel.RefreshItems();
        else
            panel.HideSelf();
    }

    internal void OnRollResultCallBack(ValueList args, int index)
    {
        // The second value is the roll; the first is only passed on to the panel.
        var point = args.GetInt32(index + 1, 0);
        curAuctionRoll = point;
        Auction.Alive()?.RefreshSelfRollResult(args.GetInt32(index, 0), point);
    }

    /// <summary>
    /// Ends the watch on the bag that OnBorderAuctionStateCallBack may have begun; null while none
    /// runs.
    /// </summary>
    Action? _endTicketWatch;

    /// <summary>The sale opens, goes on or ends: its button stands beside the map while the role may take part.</summary>
    internal void OnBorderAuctionStateCallBack(ValueList args, int index)
    {
        // These belong to two values: open and limited to entry, invited and sells to own. That is
        // why 1 stands for two things.
        const int open = 0, limited = 1, invited = 1, sells = 2;
        curBorderState = (EmFrontierTreasuryState)args.GetInt32(index, 0);
        // When the sale closes while a result still has, say, 5 seconds to run, the page stays;
        // with 0 seconds or in another auction state it is hidden now.
        if (curBorderState == EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_CLOSED
            && (curAuctionState != EmFrontierTreasuryAuctionState.EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT || curAuctionLeftTime == 0)) // else the page goes with the last result
            UIManager.HidePanel(nameof(BorderAuctionPanel));
        var (entry, own) = (args.GetInt32(index + 1, 0), args.GetInt32(index + 2, 0));
        // While the sale is opened, entry 0 lets the role in; entry 1 asks for own 1 or at least
        // one ticket in the bag. Once it is in auction only own 2 counts, and in other states
        // nobody joins.
        bool MayJoin() => curBorderState switch
        {
            EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_OPENED => entry == open || entry == limited && (own == invited || GetItemCountByItemId(GameConfigManager.GetStrVal("EnterAuctionItem")) > 0),
            EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_AUCTION => own == sells,
            _ => false,
        };
        // MayJoin is asked again at each call, so a change in the bag is judged by what the bag
        // holds then. The static lambda can't capture the answer and gets it through args.
        void ShowWay() => UIManager.CallPanelFunc<PlayerMainPanel>(static (panel, args) => ((PlayerMainPanel)panel).ShowAuctionButton(args is [true]), [MayJoin()]);
        // The former watch must end before a new one begins; otherwise each message would leave
        // one more behind, still judging by its old entry and own.
        _endTicketWatch?.Invoke();
        _endTicketWatch = curBorderState == EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_OPENED && entry == limited ? BagChanges.Follow(ShowWay) : null; // the ticket may come later
        ShowWay();
    }

    internal void OnAuctionInfoCallBack(ValueList args, int index)
    {
        (curAuctionInfo.profit, curAuctionInfo.personNum) = (args.GetInt32(index, 0), args.GetInt32(index + 1, 0));
        Auction.Alive()?.RefreshAuctionInfo();
    }
}

public partial class PlayerMainPanel // the way to the sale
{
    const string AuctionButton = "BtnAuction";

    public Button btnAuction => uiRightTop.Get<Button>(AuctionButton)!;

    /// <summary>Before anything is sold one goes to where it will be.</summary>
    static void GoToAuction()
    {
        // Without a role this is false too, and the panel is opened.
        if (Role?.curBorderState == EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_OPENED)
            MessageHandler.OnLogicEnterAuction();
        else
            UIManager.CreatePanel<BorderAuctionPanel>();
    }

    public void ShowAuctionButton(bool shown) => HudButtons.SetOccasion(AuctionButton, shown);
}
