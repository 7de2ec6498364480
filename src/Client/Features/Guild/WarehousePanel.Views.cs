/*
 * Runs the warehouse's side views: giving gear, exchanging points for a thing, and the log.
 * InitViews binds their buttons once, and CloseViews hides the first two and drops the data when
 * the panel is left. Giving works on mAllEquipList, which OnPackDataUpdataCallBack shortens as
 * pieces leave the bag. Exchanging keeps its entry in curExchangeInfo and limits the count by
 * myScore, which the server's messages set. Log messages are merged into listLog, newest first.
 */
namespace Vela.Client;

public sealed partial class WarehousePanel // its other views: what one can give, a thing to exchange points for, and what happened
{
    /// <summary>
    /// The least number of cells in the view, so that empty ones follow the pieces: 10 pieces give
    /// 504 cells, 600 give 600.
    /// </summary>
    const int DonateCells = 504;

    /// <summary>What the role can give, as it was when the view opened, without what has left the bag since.</summary>
    List<PackDataViewBaseItem>? mAllEquipList;
    List<LogInfo> listLog = [];
    /// <summary>
    /// Null while no exchange is open; ShowPoints and Exchange then do nothing.
    /// </summary>
    EquipInfo? curExchangeInfo;
    NormalItem? exchangeItem;
    HowMany _exchanged = null!;

    void InitViews()
    {
        BindButton(Child<Button>("Btn_Donate"), OpenDonatePanel);
        BindButton(Child<Button>("Btn_DonateClose"), () => Show("DonateEquipView", false));
        BindButton(Child<Button>("ItemBuyBtnClose"), OnClickCloseExchange);
        _exchanged = Child<HowMany>("Count");
        BindButton(Child<Button>("BtnBuy"), Exchange);
    }

    void CloseViews()
    {
        OnClickCloseExchange();
        Show("DonateEquipView", false);
        // The icon is used again from one exchange to the next and goes back only when the whole
        // panel is left.
        UIManager.RecycleNormalItem(exchangeItem);
        (exchangeItem, mAllEquipList, listLog) = (null, null, []);
    }

    // Giving

    public void OpenDonatePanel()
    {
        mAllEquipList = Role?.GetPackageItemData().GetGuildDonateItems() ?? []; // what came from the warehouse can go back
        mAllEquipList.Sort(EquipSort);
        Show("DonateEquipView", true);
        RefreshDonateList();
    }

    /// <summary>Plain pieces stand first.</summary>
    public static int EquipSort(PackDataViewBaseItem x, PackDataViewBaseItem y)
    {
        if (x.itemInfo is not { } one || y.itemInfo is not { } other)
            return 0;
        // The type runs downwards, quality and then step upwards: within a type, quality 2 stands
        // before 4, and at equal quality step 3 before step 5.
        var order = other.itemType.CompareTo(one.itemType);
        if (order == 0)
            order = one.quality.CompareTo(other.quality);
        return order == 0 && one is EquipItemInfo first && other is EquipItemInfo second ? first.EquipStep.CompareTo(second.EquipStep) : order;
    }

    void RefreshDonateList()
    {
        Show("DonateEmpty", mAllEquipList is not { Count: > 0 });
        // Cells get an index, not a piece, because there can be more cells than pieces;
        // RefreshDonateItem looks the piece up when it draws.
        Child<LoopList>("DonateScroll").Show<NormalItem, int>([.. Enumerable.Range(0, Math.Max(mAllEquipList?.Count ?? 0, DonateCells))], RefreshDonateItem);
    }

    void RefreshDonateItem(NormalItem cell, int index)
    {
        // An index past the end gives null, and such a cell is opened without parameters, as is
        // one whose piece isn't gear.
        if (mAllEquipList?.ElementAtOrDefault(index) is not { itemInfo: EquipItemInfo info } piece)
        {
            cell.Open();
            return;
        }
        cell.Open(
        [
            new NormalItem.NormalItemParam
            {
                itemInfo = info, battleAbility = UtilsProp.GetEquipBattleAbility(info),
                btnAction = () => UIManager.CreatePanel<EquipTipsPanel>(true, [ShowTip.OpenType.Donate, piece, GuildRepertoryItemScoreData.GetScore(info.EquipStep, info.iColorLevel)]),
            },
        ]);
    }

    /// <summary>What leaves the bag can't be given any more.</summary>
    public void OnPackDataUpdataCallBack(UpdataType type, string? index, string? name)
    {
        // The event brings just an index, so the piece has to be looked up while it is still in
        // the bag; its uniqueId then finds it in the list.
        if (type == UpdataType.REMOVE_BEFORE && Role?.GetPackageItemData().GetPackItemByIndex(UtilTools.IntParse(index ?? "")) is { } gone)
            mAllEquipList?.RemoveAll(piece => piece.uniqueId == gone.uniqueId);
        if (Child("DonateEquipView").activeSelf)
            RefreshDonateList();
    }

    // Exchanging points

    public void OnClickOpenExchange(EquipInfo entry)
    {
        if (entry.Info is not { } info)
            return;
        curExchangeInfo = entry;
        if (exchangeItem.Alive() is { } icon)
            icon.Open([new NormalItem.NormalItemParam { itemInfo = info, num = 1 }]);
        else
        {
            exchangeItem = UIManager.CreateNormalItem(info, 1);
            exchangeItem.Alive()?.transform.AttachTo(Child("ItemInfoRoot").transform);
        }
        Write("ItemName", UtilsItem.GetColorName(info));
        // Starts from zeros, and ShowPoints sets the real range right after. curExchangeInfo must
        // be set before this, as ShowCost reads the price from it.
        _exchanged.Begin(0, 0, 0, ShowCost, _ => Tell("632"));
        ShowPoints();
        Show("ItemBuyPanel", true);
    }

    /// <summary>Those of the last exchange may go only now.</summary>
    void ShowPoints()
    {
        if (curExchangeInfo is not { } entry)
            return;
        Write("MyNum", myScore.ToString());
        // Whole division: 250 points at 80 each allow 3. A cost of 0 can't be a divisor, so one
        // may be taken then.
        _exchanged.SetRange(0, entry.Cost > 0 ? myScore / entry.Cost : 1);
    }

    void ShowCost(int count)
    {
        // Widened to long before multiplying, so a large count doesn't overflow. With no entry the
        // product is null and 0 is shown.
        Write("CostNum", LabelTool.GreenString(((long)count * curExchangeInfo?.Cost ?? 0).ToString()));
        Child<Button>("BtnBuy").ShowReady(count > 0 ? null : Local("TooFewPoints"));
    }

    void Exchange()
    {
        if (curExchangeInfo is not { } entry)
            return;
        // The range should already keep the count within the points; both are tested again at the
        // click, before anything is sent.
        if (_exchanged.Value < 1)
            Tell("GuildWareNoCount");
        else if (myScore < (long)_exchanged.Value * entry.Cost)
            Tell("632");
        else
        {
            // The points stay as they are here; they change when the server's result reaches
            // SetScore.
            MessageHandler.OnLogicGuildExhangeEquip(entry.ItemID.ToString(), _exchanged.Value);
            OnClickCloseExchange();
        }
    }

    public void OnClickCloseExchange()
    {
        curExchangeInfo = null;
        Show("ItemBuyPanel", false);
    }

    // What happened

    public void OnMsgLog(ValueList args, int index)
    {
        const int fields = 6;
        var news = new List<LogInfo>();
        // Six values make a line, and an incomplete last one is dropped. With index 1 and 14
        // values, lines begin at 2 and 8.
        for (var at = index + 1; at + fields <= args.GetCount(); at += fields)
        {
            var name = args.GetWideStr(at, "");
            var line = new LogInfo
            {
                Name = TextColors.Paint(ChatModule.Plain(name), name == Role?.Name ? TextColors.Own : TextColors.Others),
                uid = args.GetString(at + 1, ""), Type = (GuildWareOperate)args.GetInt32(at + 4, 0), Time = args.GetInt64(at + 5, 0),
            };
            // A piece of unknown kind leaves Info null, and the line is dropped because ToLink
            // can't do without it.
            line.Take(args.GetString(at + 2, ""), args.GetString(at + 3, ""));
            if (line.Info is not null)
                news.Add(line);
        }
        news.Reverse(); // the newest comes first
        // DistinctBy keeps the first of equal lines. With C, B, A listed and D, C, B, A arriving,
        // the result is D, C, B, A.
        listLog = [.. news.Concat(listLog).DistinctBy(static line => (line.Name, line.uid, line.ItemID, line.Type, line.Time))]; // all of it may come once more
        Show("LogEmpty", listLog.Count == 0);
        Child<LoopList>("LogScroll").Show(listLog, RefershLogItem);
    }

    static void RefershLogItem(UICommonBind names, LogInfo line)
    {
        // Clamped because FromUnixTimeSeconds throws on a number outside its range.
        var time = DateTimeOffset.FromUnixTimeSeconds(Math.Clamp(line.Time, 0, int.MaxValue)).LocalDateTime;
        names.Write("Time", UtilTools.ConvertMoment(time));
        var text = names.Get<TextPic>("Txt_Donate")!;
        text.Close();
        // The list uses this text for other lines too; without clearing, one click would call the
        // handler once for each time it was drawn.
        text.onHrefClick.Clear();
        text.onHrefClick.Add(ChatModule.OnClickUrl);
        text.text = line.ToLink().Format();
    }
}
