/*
 * Runs the window where guilds bid for a city. OpenBids notes the city and asks the server;
 * ShowAuctionDetail opens the window when the role's auction data holds that city, and redraws it
 * on later calls. The leader's raise goes from EnterRaise into _raise and from there to Bid, while
 * ShowCost works out its cost from the own and the second price. CloseBids resets curCityId, stops
 * the money timer and gives the rows back to the pool.
 */
using static Vela.Client.PoolManagerUtils.PoolKey;

namespace Vela.Client;

public sealed partial class UnionBattlePanel // the bids for a city
{
    const string AuctionTipTimer = nameof(AuctionTipTimer);
    /// <summary>
    /// Called, NoNumber and NoMoney are ids of messages for SystemText, not amounts.
    /// </summary>
    const int SecondsBetweenCalls = 5, Called = 100001, NoNumber = 100002, NoMoney = 100003;

    /// <summary>
    /// Row i shows bid i; the list grows and shrinks with the bids.
    /// </summary>
    readonly List<SceneObject> auctionObjList = [];
    UICommonBind auctionPart = null!;
    /// <summary>The city whose bids the player looks at, 0 for none.</summary>
    int curCityId;
    /// <summary>What the player has entered, and whether it has been sent: then it costs nothing more, and goes once the bids show it.</summary>
    int? _raise;
    bool _isSent;
    OneRequest _order;

    void InitBids()
    {
        auctionPart = Child<UICommonBind>("BiddingPopWindows");
        BindButton(auctionPart.Get<Button>("Btn_Close"), CloseBids);
        BindButton(auctionPart.Get<Button>("DonateBtn"), static () => UIManager.CreatePanel<UnionDonatePanel>());
        BindButton(auctionPart.Get<Button>("UIInputField"), EnterRaise);
        BindButton(auctionPart.Get<Button>("AuctionBtn"), Bid);
        BindButton(auctionPart.Get<Button>("TipBtn"), CallMembers);
        auctionPart.Write("TimeDownValue", Local("TipGuildMem"));
        auctionPart.Show("TimeDown", false);
    }

    /// <summary>They show once the server has told them.</summary>
    internal void OpenBids(int city)
    {
        (curCityId, _raise, _isSent) = (city, null, false);
        MessageHandler.OnLogicGuildBattleCityDetail(city);
    }

    void CloseBids()
    {
        curCityId = 0; // a later answer doesn't open them again
        TimerManager.Destroy(MoneyTimer);
        auctionPart.sceneObject.SetActive(false);
        foreach (var row in auctionObjList)
            PoolManagerUtils.PushPrefab(Prefab_BattleAuctionItem, row);
        // Rows given back to the pool must leave the list too, or a later drawing would write to
        // rows that may be in use again.
        auctionObjList.Clear();
    }

    public void ShowAuctionDetail(Args? args)
    {
        if (_role is not { } role || !role.guildBattleAuctionDic.TryGetValue(curCityId, out var bids))
            return;
        auctionPart.Show("NoOneBindding", bids.Count == 0);
        // Done when the window opens: the timer then asks for the money each second until
        // CloseBids, and later answers just redraw.
        if (!auctionPart.sceneObject.activeSelf)
        {
            auctionPart.sceneObject.SetActive(true);
            MessageHandler.OnLogicGuildBattleMoney();
            TimerManager.AddTimerRepeat(MoneyTimer, 1, static _ => MessageHandler.OnLogicGuildBattleMoney());
            ShowSelfMoney(null);
        }
        auctionPart.Write("Tex_City", Local($"CityName{curCityId}"));
        auctionPart.Show("UnionAuctionPart", IsMaster);
        auctionPart.Show("Tex_Others", !IsMaster);
        auctionPart.Show("TipBtn", IsMaster);
        auctionPart.Show("DonateBtn", role.IsJionGuild());
        if (_isSent)
            (_raise, _isSent) = (null, false); // a second tap would raise the bid again
        ShowRaise();
        ShowBidHint();
        // Surplus rows are taken from the end, so that the others keep their index: with 5 rows
        // and 3 bids, rows 4 and 3 go back.
        while (auctionObjList.Count > bids.Count)
        {
            PoolManagerUtils.PushPrefab(Prefab_BattleAuctionItem, auctionObjList[^1]);
            auctionObjList.RemoveAt(auctionObjList.Count - 1);
        }
        for (var i = 0; i < bids.Count; i++)
            DrawBid(i, bids[i]);
    }

    void DrawBid(int index, MessageDefine.GuildBattleAuctionInfo bid)
    {
        // The indexes come in rising order, so at most one row is missing at a time, and the added
        // one lands at the index asked for.
        if (index == auctionObjList.Count)
        {
            var added = PoolManagerUtils.PopPrefab(Prefab_BattleAuctionItem, auctionPart.Get<SceneObject>("BaseItem"))!;
            added.transform.AttachTo(auctionPart.Get<UIScroll>("UIScroll")!.content!);
            added.SetActive(true);
            auctionObjList.Add(added);
        }
        var row = auctionObjList[index];
        BindIcon(row.FindChild<UIImage>("Img_Title2"), CRoleObject.GetGuildIcon(bid.flag));
        foreach (var (label, text) in (ReadOnlySpan<(string, string)>)
        [
            ("Tex_Title1", bid.rank.ToString()), ("Tex_Title3", bid.guildName), ("Tex_Title4", bid.guildLv.ToString()), ("Tex_Title5", bid.masterName), ("Tex_Title6", bid.price.ToString()),
        ])
            row.FindChild<Text>(label)!.text = text;
        row.FindChild("Own")!.SetActive(bid.guildName == _role!.mstrGuildName);
    }

    // The leader's bid

    List<MessageDefine.GuildBattleAuctionInfo> Bids => _role?.guildBattleAuctionDic.GetValueOrDefault(curCityId) ?? [];
    /// <summary>
    /// Found by the guild's name; null if the guild has no bid here.
    /// </summary>
    MessageDefine.GuildBattleAuctionInfo? OwnBid => Bids.Find(bid => bid.guildName == _role!.mstrGuildName);
    int LowestBid => PlunderCityData.GetTpl(curCityId)?.MinPrice ?? 0;
    int SecondPrice => _role?.guildBattleAreaDic.GetValueOrDefault(curCityId)?.secondPrice ?? 0;
    int OwnPrice => _role?.GuildBidFor(curCityId) ?? 0;

    /// <summary>
    /// The placeholder holds the amount entered, if there is one. Otherwise it is a hint for one of
    /// three cases: the own guild is among the first two, nobody has bid, or others are ahead.
    /// </summary>
    void ShowRaise()
    {
        auctionPart.Write("Placeholder", _raise?.ToString()
            ?? (OwnBid is { rank: < 3 } ? Local("AuctionInputTip3") : Bids.Count == 0 ? Local("AuctionInputTip2", LowestBid) : Local("AuctionInputTip")));
        ShowCost();
    }

    /// <summary>Others bid meanwhile, and then the same raise costs more.</summary>
    void ShowCost()
    {
        // The cost is 0 with no raise entered or with _isSent set, and the label is left alone
        // while no city is chosen.
        if (curCityId != 0)
            auctionPart.Write("CostValue", _raise is { } raise && !_isSent ? CityAuctionRules.Cost(raise, OwnPrice, SecondPrice).ToString() : "0");
    }

    void ShowBidHint() => auctionPart.Write("Tex_Bindding", Bids.Count < 2 ? Local("AuctionTextTip", LowestBid) : Local("AuctionTextTip2"));

    public void ShowSelfMoney(Args? args) => auctionPart.Write("Tex_value", _role?.guildBattleMoney.ToString() ?? "");

    void EnterRaise()
    {
        // What CityAuctionRules allows for this money and these prices is the upper end of the
        // number input. Below 1 there is nothing to enter, and a message shows instead.
        var most = CityAuctionRules.MostRaise(_role?.guildBattleMoney ?? 0, OwnPrice, SecondPrice);
        if (most < 1)
            SystemText.ShowNoneSystemText(NoMoney, null);
        else
            NumInputPanel.ShowInputPanel(0, most, _raise ?? 0, raise =>
            {
                (_raise, _isSent) = ((int)raise, false);
                if (_role is not null)
                    ShowRaise();
            });
    }

    void Bid()
    {
        // Null means that nothing was entered; an entered 0 is a number and goes on to the check.
        if (_raise is not { } raise)
        {
            SystemText.ShowNoneSystemText(NoNumber, null);
            return;
        }
        if (PlunderCityData.GetTpl(curCityId) is { } city && CityAuctionRules.WhyNot(raise, OwnBid is not null, city) is { } reason)
            SystemText.ShowNoneSystemText(reason, [city.MinPrice]);
        else if (_order.Begin(curCityId))
            MessageHandler.OnLogicGuildBattleAuction(curCityId, raise);
        else
            return;
        _isSent = true;
        ShowCost();
        ShowBidHint();
    }

    /// <summary>Asks the members for gifts, so that there is more to bid.</summary>
    void CallMembers()
    {
        // The countdown doubles as a lock: while its timer runs, further taps send nothing.
        // CloseBids doesn't stop it, so reopening the window doesn't lift the lock.
        if (TimerManager.IsHaveTimer(AuctionTipTimer))
            return;
        SystemText.ShowNoneSystemText(Called, null);
        ChatModule.SendToChannel(ChatType.Guild, Local("AuctionTip"));
        auctionPart.Show("TimeDown", true);
        TimerManager.CountDown(AuctionTipTimer, SecondsBetweenCalls, left =>
        {
            // At 0 the text loses its seconds and TimeDown is hidden, as InitBids left them.
            auctionPart.Write("TimeDownValue", Local("TipGuildMem") + (left > 0 ? Local("FastUsePanel_ItemTime", left) : ""));
            auctionPart.Show("TimeDown", left > 0);
        });
    }
}
