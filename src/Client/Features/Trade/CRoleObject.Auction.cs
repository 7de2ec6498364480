/*
 * Keeps the role's view of the auction: requests go out through MessageHandler, and the OnMsg
 * methods read the answers, store them and then run the delegate that belongs to each. Entries are
 * read field by field in the order of the message, get their trade row from ReadGrade or Find, and
 * are grouped by kind or by id. Apart from that, WatchStalls follows the table of the role's own
 * stalls and sets a timer for the next one that opens to buyers. InitAuction starts both the
 * favourites and this watch.
 */
using static Vela.Client.MessageDefine.CS_AUCTION;

namespace Vela.Client;

public partial class CRoleObject // what players sell to each other
{
    const int NotBought = 19001, IsBought = 110000;

    /// <summary>
    /// The range of the last RequestList, which RefreshSearch asks for again; 0 to 0 until there
    /// was one.
    /// </summary>
    long lastStart, lastEnd;

    /// <summary>What the last answer had on sale, by its kind.</summary>
    public Dictionary<long, List<AuctionItem>> auctionItemDic { get; } = [];
    /// <summary>That of the kind which was asked for last.</summary>
    public List<AuctionItem> auctionItemList => auctionItemDic.GetValueOrDefault(MessageHandler.lastTradeCate) ?? [];
    /// <summary>
    /// Replaced as a whole by each answer, as is auctionRecordList, so a reference kept from before
    /// goes stale.
    /// </summary>
    public Dictionary<long, AuctionItem> auctionSelfFavoriteDic { get; private set; } = [];
    /// <summary>What the role has sold.</summary>
    public List<AuctionItem> auctionRecordList { get; private set; } = [];

    /// <summary>Run when the answer has come that they are named after. The first one but for this gets how many there are of each kind.</summary>
    public UserDelegate auctionBaseInfoDelegate { get; } = new();
    public UserDelegate auctionSingleInfoDelegate { get; } = new();
    public UserDelegate auctionFavoriteDelegate { get; } = new();
    public UserDelegate auctionRecordDelegate { get; } = new();

    [RoleTable(DataViewRecordNameDefine.AuctionSellingRecord)]
    public AuctionSellingRecordData auctionSellingRecordData { get; } = new();

    partial void InitAuction()
    {
        MessageHandler.OnLogicQueryFavorite();
        // The direct call after this looks at the stalls that are there already, without waiting
        // for the table to change.
        auctionSellingRecordData.Follow(WatchStalls);
        WatchStalls();
    }

    // What the server says

    public void OnMsgAuctionInfo(ValueList args, int start)
    {
        auctionItemDic.Clear();
        // Lives for one answer: entries of the same item and told colour take their row and step
        // from the first of them.
        var alike = new Dictionary<(int, int), AuctionItem>();
        // The initializer runs in the order it is written, which is the order of the message:
        // moving a field would misread those behind it.
        foreach (var item in new ValueReader(args, start).Rows(static row => new AuctionItem
        {
            id = row.Long(), strId = UtilTools.IntParse(row.Text()), price = row.Int(), num = row.Int(), sellNum = row.Int(), packStr = row.Text(), canSellTime = row.Long(), rareNum = row.Int(),
        }))
        {
            // This has to come before the grouping, which needs the row for its kind.
            if (!IsKnown(item.ReadGrade(alike)))
                continue;
            if (!auctionItemDic.TryGetValue(item.Row!.TradeCate, out var ofKind))
                auctionItemDic[item.Row.TradeCate] = ofKind = [];
            ofKind.Add(item);
        }
        // Run after the last entry is stored, so that listeners find the whole answer.
        auctionSingleInfoDelegate.ExecuteCalls(null);
    }

    public void OnMsgAuctionFavoriteList(ValueList args, int start)
    {
        auctionSelfFavoriteDic = [];
        var alike = new Dictionary<(int, int), AuctionItem>();
        foreach (var item in new ValueReader(args, start).Rows(static row =>
        {
            var read = new AuctionItem { id = row.Long(), strId = UtilTools.IntParse(row.Text()), price = row.Int(), num = row.Int(), packStr = row.Text(), canSellTime = row.Long() };
            // Read and dropped to reach rareNum behind it. Unlike in OnMsgAuctionInfo, sellNum
            // isn't filled here and stays 0.
            row.Int();
            read.rareNum = row.Int();
            return read;
        }))
            if (IsKnown(item.ReadGrade(alike)))
                auctionSelfFavoriteDic[item.id] = item;
        auctionFavoriteDelegate.ExecuteCalls(null);
    }

    /// <summary>
    /// Without a row there is no kind and no way to trade the entry, so both callers leave it out
    /// and the log names it.
    /// </summary>
    static bool IsKnown(AuctionItem item)
    {
        if (item.Row is null)
            LogHelper.Error($"[Trade] AuctionItem has no row {item.strId}_{item.color}: the entry {item.id} is left out");
        return item.Row is not null;
    }

    /// <summary>
    /// Colour and star are told outright, so Find is used: ReadGrade would overwrite them from the
    /// empty packStr. Entries without a row stay in the list, with Row null. The number put on sale
    /// isn't read, so Left has no meaning here.
    /// </summary>
    public void OnMsgAuctionRecord(ValueList args, int start)
    {
        auctionRecordList = new ValueReader(args, start).Rows(static row => new AuctionItem
        {
            strId = UtilTools.IntParse(row.Text()), price = row.Int(), sellNum = row.Int(), putOutTime = row.Long(), color = row.Int(), star = row.Int(),
        }.Find());
        auctionRecordDelegate.ExecuteCalls(null);
    }

    public void OnMsgAuctionBaseInfo(ValueList? args, int start)
    {
        // Listeners get one argument, the list of pairs of kind and count; without arguments they
        // aren't run.
        if (args is not null)
            auctionBaseInfoDelegate.ExecuteCalls([new ValueReader(args, start).Rows(static row => (Kind: row.Long(), Count: row.Int()))]);
    }

    public void OnMsgAuctionBuyResult(ValueList args, int start)
    {
        var result = args.GetInt32(start, 0);
        // A failure shows two texts, this general one and then the reason from TellRefusal. The
        // request after them goes out whichever way it ended.
        SystemText.ShowNoneSystemText(result == 0 ? IsBought : NotBought, null);
        TellRefusal(result);
        MessageHandler.OnLogicAuctionInfo();
    }

    /// <summary>The table of the role's stalls tells what has changed, if anything has.</summary>
    public void OnMsgAuctionPutOnResult(ValueList args, int start) => TellRefusal(args.GetInt32(start, 0));
    /// <inheritdoc cref="OnMsgAuctionPutOnResult"/>
    public void OnMsgAuctionPutOutResult(ValueList args, int start) => TellRefusal(args.GetInt32(start, 0));

    public void OnMsgAuctionFavorite(ValueList args, int start)
    {
        // Success changes nothing here: the list is asked for again, and OnMsgAuctionFavoriteList
        // replaces the old one.
        if (args.GetInt32(start, 0) is 0)
            MessageHandler.OnLogicQueryFavorite();
        else
            TellRefusal(args.GetInt32(start, 0));
    }

    void TellRefusal(int result)
    {
        if (result != 0)
            ShowResult((EmAuctionResult)result);
    }

    /// <summary>Tells why something couldn't be.</summary>
    public void ShowResult(EmAuctionResult result)
    {
        // The -1 skips the look into the purse, so the shortage is told whatever the role holds.
        // Other results pick their text by at least two digits: 7 becomes AuctionResult07.
        if (result == EmAuctionResult.EM_AUCTION_RESULT_LACK_GOLD)
            HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_TSILVER, -1, jumpTo: true, null, showTip: true);
        else
            SystemText.ShowNoneSystemText($"AuctionResult{(int)result:00}", 2);
    }

    /// <summary>What can't be bought yet, by the numbers that buyers know.</summary>
    readonly HashSet<long> _soonOnSale = [];

    /// <summary>Rare things only show themselves at first: the seller hears when they can be bought.</summary>
    void WatchStalls()
    {
        const string timer = "AuctionStartTimer";
        const int untilSynced = 5;
        // Comes first so that one timer at most is waiting, and so that the repeating timer
        // doesn't fire again by itself.
        TimerManager.Destroy(timer);
        if (ObjectManager.mRole != this)
            return;
        // The highest value stands for nothing to wait for, and then no timer is set.
        var (now, next, hasBegun) = (UtilTools.GetUTCTime(), long.MaxValue, false);
        // Without the server's time no stall can be judged, so it only looks again a little later.
        if (!UtilTools.SynTimer)
            next = now + untilSynced;
        else
            foreach (var stall in auctionSellingRecordData.GetData().Values)
                if (stall.sellTime > now)
                {
                    // Remembers that the stall was seen waiting. Once its time has come, Remove
                    // succeeds a single time, so a stall that was open from the start, or was told
                    // of before, brings no tip; nor does one whose putoutTime has passed.
                    _soonOnSale.Add(stall.id);
                    next = Math.Min(next, stall.sellTime);
                }
                else
                    hasBegun |= _soonOnSale.Remove(stall.id) && stall.putoutTime > now;
        // One tip, however many stalls have opened since the last look.
        if (hasBegun)
            ShowStartSellTip();
        // One second more, so that sellTime is no longer ahead when it runs: at 1000, with stalls
        // opening at 1060 and 1200, it waits 61 seconds, tells of the first and then waits for the
        // second.
        if (next < long.MaxValue)
            TimerManager.AddTimerRepeat(timer, next - now + 1, _ => WatchStalls());
    }

    /// <summary>Says in the chat that something is on sale, with a link to the market.</summary>
    public void ShowStartSellTip()
    {
        const string tip = "AuctionPanel_SellTip", colour = TextColors.Link;
        var text = Local(tip);
        SystemText.ShowNoneSystemText(tip, 2);
        ChatModule.AddUrl(UrlAddWay.AddToChatPanel, ChatUrl.UrlType.Link, text + "{0}", $"{(int)ChatUrl.UrlType.Link},AuctionPanel",
            Local("AuctionPanel_ChatLink"), colour, ChatType.World);
    }

    // Other ways to ask

    /// <param name="lastIndex">From which entry on.</param>
    public void RequestList(int lastIndex, long start, long end)
    {
        (lastStart, lastEnd) = (start, end);
        MessageHandler.AskAuction(SM_CS_AUCTION_LIST, lastIndex, start, end);
    }

    /// <summary>
    /// Starts from entry 0 again, whatever index the last RequestList had.
    /// </summary>
    public void RefreshSearch() => MessageHandler.AskAuction(SM_CS_AUCTION_LIST, 0, lastStart, lastEnd);
    public void PutOn(int index, string uid, int price, int num) => MessageHandler.AskAuction(SM_CS_AUCTION_PUTON, index, uid, price, num);
    public void PutOut(int index) => MessageHandler.OnLogicPutOutAuction(index);
    public void RePutOut(int index) => MessageHandler.AskAuction(SM_CS_AUCTION_REPUTON, index);
    public void Favorite(long auctionID) => MessageHandler.OnLogicFavoriteAuction(auctionID);
    public void DelFavorite(long auctionID) => MessageHandler.OnLogicCancelFavorite(auctionID);
    /// <summary>Nothing to do: the server leaves out what is no longer on sale.</summary>
    public void CheckFav() { }
    public void GetRecord() => MessageHandler.OnLogicQueryAuctionRecord();
    public void GetMoney() => MessageHandler.OnLogicGetAuctionProfit();
    public void UnLockStall() => MessageHandler.AskAuction(SM_CS_AUCTION_UNLOCK_STALL);
    public void RequestPreSaleList(int page) => MessageHandler.AskAuction(SM_CS_AUCTION_PRE_SALE_LIST, page);
    public void GetSumNumber(long start, long end) => MessageHandler.AskAuction(SM_CS_AUCTION_STATISTICS_LIST, start, end);
    /// <summary>
    /// The same message as GetSumNumber, with a single 0 in place of the range.
    /// </summary>
    public void GetSumNumberAll() => MessageHandler.AskAuction(SM_CS_AUCTION_STATISTICS_LIST, 0);
}
