/*
 * Holds an auction for the whole world every quarter of an hour, provided that somebody is there
 * to buy. Look runs twice a second: it begins a due sale, lets the invented bidders bid, and calls
 * GoOn when a step's time is up. GoOn leads each thing through RUNNING, ROLL if several lead, and
 * RESULT, then on to the next thing or to End. TreasuryDoor passes requests of clients to
 * Treasury, which answers them and tells the guests what has changed. Proceeds and won things are
 * kept; the course of the sale lives only in memory.
 */
using static Vela.Client.MessageDefine.EmFrontierTreasuryAuctionState;
using static Vela.Client.MessageDefine.EmMsgFrontierTreasuryC2S;
using static Vela.Client.MessageDefine.EmMsgFrontierTreasuryS2C;

namespace Vela.Server;

/// <summary>Something that the frontier may yield. What it costs at least says <see cref="AuctionPriceData"/>.</summary>
public sealed class TreasureTpl : ITemplate<int>
{
    public int ID;
    /// <summary>
    /// Also the key by which PriceOf finds the lowest price.
    /// </summary>
    public string Item = "";
    /// <summary>Of gear the colour.</summary>
    public int Quality;
    public int Count = 1;
    /// <summary>In gold. Nobody bids more but players.</summary>
    public int Worth;

    public int GetKey() => ID;
}

public sealed class TreasureData : TemplateDict<int, TreasureTpl>;

/// <summary>What a player has won and not yet fetched.</summary>
public sealed class WonTreasures : Kept
{
    /// <summary>
    /// Holds copies of the template's values, so a win stays as it was even if the table changes
    /// before it is fetched.
    /// </summary>
    public sealed class Thing
    {
        public string Item { get; set; } = "";
        public int Quality { get; set; }
        public int Count { get; set; } = 1;
    }

    public List<Thing> Things { get; set; } = [];
}

/// <summary>What the sale has brought so far, and who has bid: they have their share of it even if the game is closed meanwhile.</summary>
public sealed class TreasuryProceeds : Kept
{
    /// <summary>
    /// The prices paid since the last sharing, including those of the invented bidders, from whom
    /// no gold is taken.
    /// </summary>
    public int Profit { get; set; }
    /// <summary>Ids, as names can change.</summary>
    public HashSet<string> Bidders { get; set; } = [];
}

public sealed partial class World
{
    /// <summary>
    /// Made on first use, and only then do the sales start running, since the constructor arranges
    /// the first Look.
    /// </summary>
    internal Treasury Treasury => field ??= new(this);
}

/// <summary>
/// Each quarter of an hour six things from the frontier are sold, one after the other. Whoever bids most has it; where several have bid
/// what a thing is worth, luck decides. Nobody pays before it is over.
/// </summary>
public sealed class Treasury
{
    internal const int FirstLevel = 20;
    const int Things = 6, SecondsBetween = 900;
    const double SecondsBetweenLooks = .5;
    /// <summary>
    /// At a thing's full worth, an invented bidder joins a tie only while fewer than three lead.
    /// </summary>
    const int LuckOfOthers = 3;
    const string LetterOfShare = "628102";
    /// <summary>What a bid must bring beyond the one before.</summary>
    const int LeastMore = 1;

    /// <summary>
    /// These bidders exist only here. Their names serve as ids in _leaders, _luck and Bidders, so
    /// this list is what tells them from players.
    /// </summary>
    static readonly string[] Others = ["Halcyon", "Bram", "Isolde", "Nessa", "Odette"];

    readonly World _world;
    /// <summary>
    /// Rolls from 1 to 100 by bidder's id; whoever hasn't rolled has no entry.
    /// </summary>
    readonly Dictionary<string, int> _luck = [];
    /// <summary>Those who have bid the same, by their ids.</summary>
    readonly List<string> _leaders = [];
    TreasureTpl[] _things = [];
    /// <summary>
    /// _sale is the quarter hour, counted from the Unix epoch, in which _things are due. _index is
    /// the thing on sale, and _price the leading bid, 0 before the first.
    /// </summary>
    int _sale, _index, _price;
    /// <summary>What came of the thing that was sold last, and who had it.</summary>
    EmFrontierTreasuryAuctionResult _outcome;
    string _winner = "";
    /// <summary>
    /// In the world's time: when the present step ends, and when the invented bidders try next.
    /// </summary>
    double _until, _nextBid;

    internal Treasury(World world)
    {
        _world = world;
        Prepare();
        // Pays out what a sale left behind that never reached End. Look, once started, keeps
        // itself going.
        world.After(0, ShareOld);
        world.After(0, Look);
    }

    TreasuryProceeds Proceeds => _world.Own<TreasuryProceeds>();

    internal bool IsOn { get; private set; }
    EmFrontierTreasuryAuctionState State { get; set; }
    TreasureTpl Thing => _things[_index];

    /// <summary>
    /// A constant that can't be read as a whole number counts as 1, so that the step still ends.
    /// </summary>
    int Seconds(string constant) => int.TryParse(_world.Tables.Constant(constant), out var seconds) ? seconds : 1;
    int PriceOf(TreasureTpl thing) => _world.Tables.Get<AuctionPriceData>().GetTemplate(thing.Item, allowNull: true)?.MinPrice ?? 1;
    /// <summary>
    /// Rounded up, so that 0.2 seconds still show as 1 and 0 appears only when the time is over.
    /// </summary>
    int SecondsLeft => Math.Max(0, (int)Math.Ceiling(_until - _world.Time));
    IEnumerable<Player> Guests => _world.Players.Where(static player => player.HasClient && player.Level >= FirstLevel);

    /// <summary>What comes next is known before: another choice for each sale.</summary>
    void Prepare()
    {
        // The sale's number is the seed, so the same table in the same order gives the same
        // things, even after a restart within the quarter hour. It is worked out from the present
        // time, so a sale that runs past the next start skips that one.
        var all = _world.Tables.Get<TreasureData>().GetData().ToArray();
        var order = new Random(_sale = (int)((_world.Now - DateTime.UnixEpoch).TotalSeconds / SecondsBetween) + 1);
        order.Shuffle(all);
        (_things, _index, State) = ([.. all.Take(Things)], 0, EM_FRONTIER_TREASURY_AUCTION_STATE_CLOSED);
    }

    void Look()
    {
        _world.After(SecondsBetweenLooks, Look);
        // "is var now" only names the value. Things prepared in quarter hour 100 have _sale 101
        // and are due from 101 on; a value below 100 means that the clock was set back, and
        // waiting for 101 could take long.
        if (!IsOn && (int)((_world.Now - DateTime.UnixEpoch).TotalSeconds / SecondsBetween) is var now && (now >= _sale || now < _sale - 1) && _things.Length > 0)
        {
            if (Guests.Any())
                Begin();
            else
                Prepare(); // nobody is there to buy
        }
        else if (IsOn && _world.Time >= _until)
            GoOn();
        else if (IsOn && State == EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING && _world.Time >= _nextBid)
            LetOthersBid();
    }

    internal void Begin()
    {
        if (IsOn)
            return;
        // Must run before IsOn is set, since ShareOld does nothing during a sale, and old proceeds
        // would then mix with new ones.
        ShareOld();
        IsOn = true;
        _index = 0;
        foreach (var guest in Guests.ToArray())
            guest.Notify(TreasuryNotice.Begins);
        Sell();
    }

    void Sell()
    {
        // Leaders, rolls and price belong to one thing and are cleared before Welcome tells the
        // guests about the next. The invented bidders hold back for the first three seconds.
        _leaders.Clear();
        _luck.Clear();
        _price = 0;
        Step(EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING, "AuctionTotalTime");
        _nextBid = _world.Time + 3;
        TellAll(Welcome);
    }

    void Step(EmFrontierTreasuryAuctionState state, string length) => (State, _until) = (state, _world.Time + Seconds(length));

    internal void GoOn()
    {
        switch (State)
        {
            // This case must stand before the general one: several leaders roll first, while one
            // or none goes straight to Settle. The invented bidders roll here; players have to ask
            // for it through Roll.
            case EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING when _leaders.Count > 1:
                Step(EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL, "AuctionRollTotalTime");
                foreach (var other in _leaders.Where(Others.Contains))
                    _luck[other] = _world.Random.Next(1, 101);
                TellAll(TellState);
                TellAll(TellLeader);
                break;
            case EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING or EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL:
                Settle();
                break;
            case EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT when _index + 1 < _things.Length:
                _index++;
                Sell();
                break;
            default:
                End();
                break;
        }
    }

    /// <summary>The luckiest of those who lead pays, and has it.</summary>
    void Settle()
    {
        // Read now, because Step changes State further down.
        var isRolled = State == EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL;
        // Whoever hasn't rolled counts as 0 and loses to any roll. The sort is stable, so of equal
        // rolls the earlier leader wins.
        var winner = _leaders.OrderByDescending(uid => _luck.GetValueOrDefault(uid)).FirstOrDefault() ?? "";
        var player = Others.Contains(winner) ? null : _world.PersonById(winner);
        // A bid sets no gold aside, so it may be gone by now; then the thing goes to nobody, not
        // even to the next in luck. The invented bidders count as having paid, which raises the
        // proceeds without any gold being taken.
        var hasPaid = Others.Contains(winner) || player?.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -_price) == true; // whoever is no more pays nothing
        if (hasPaid)
        {
            Proceeds.Profit += _price;
            Proceeds.Changed();
            if (player is not null)
                Win(player, Thing);
        }
        // Comes before the messages, because TellOutcome sends the seconds left of the new step.
        // _outcome and _winner are kept for guests who arrive while the result is shown.
        Step(EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT, "AuctionResultTotalTime");
        _outcome = !hasPaid ? EmFrontierTreasuryAuctionResult.EM_FRONTIER_TREASURY_AUCTION_RESULT_NO_PAY
            : isRolled ? EmFrontierTreasuryAuctionResult.EM_FRONTIER_TREASURY_AUCTION_RESULT_ROLL : EmFrontierTreasuryAuctionResult.EM_FRONTIER_TREASURY_AUCTION_RESULT_SUCCEED;
        _winner = NameOf(winner);
        TellAll(TellState);
        TellAll(TellOutcome);
        TellAll(TellProfit);
    }

    static void Win(Player player, TreasureTpl thing)
    {
        // The thing waits here until Fetch, so the bag needs no room at this moment.
        var won = player.Own<WonTreasures>();
        won.Things.Add(new() { Item = thing.Item, Quality = thing.Quality, Count = thing.Count });
        won.Changed();
        player.Notify(TreasuryNotice.Won);
        TellWon(player);
    }

    void End()
    {
        // Must be false before Welcome, which then shows the sale as closed, together with the
        // things that Prepare has chosen for the next one.
        IsOn = false;
        ShareProceeds();
        Prepare();
        TellAll(Welcome);
    }

    /// <summary>Of a sale that ended with the game.</summary>
    void ShareOld()
    {
        if (!IsOn)
            ShareProceeds();
    }

    /// <summary>All who have bid share what came in.</summary>
    void ShareProceeds()
    {
        // No profit is left behind by this return, since Lead has entered whoever can pay among
        // the bidders.
        if (Proceeds.Bidders.Count == 0)
            return;
        // Read with a point as decimal sign whatever the system's language; without a readable
        // rate it is 0.
        var rate = float.TryParse(_world.Tables.Constant("AuctionRate"), System.Globalization.CultureInfo.InvariantCulture, out var given) ? given : 0;
        // The count includes the invented bidders, although only players are paid below.
        var share = AuctionRules.Share(rate, Proceeds.Profit, Proceeds.Bidders.Count);
        // Ids without a profile and scripted roles drop out. Whoever is online gets the gold at
        // once, the others a letter, unless the share is nothing.
        foreach (var bidder in Proceeds.Bidders.Select(_world.KnownById).OfType<Profile>().Where(static person => !person.IsScripted).Select(static person => person.Player).ToArray())
            if (bidder.IsOnline)
            {
                bidder.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, share);
                bidder.Notify(TreasuryNotice.Share, share);
            }
            else if (share > 0)
                bidder.Post("Tally", LetterOfShare, $"{LetterOfShare},{bidder.Name}", $"{UtilsItem.GetCapitalKey(MoneyRecordData.CapitalType.CAPITAL_GOLD)}:{share}");
        // Emptied after paying, so that ShareOld can't pay the same proceeds again.
        Proceeds.Profit = 0;
        Proceeds.Bidders.Clear();
        Proceeds.Changed();
    }

    // Bids

    void LetOthersBid()
    {
        // The next try comes in 2 to 5 seconds, whatever this one brings.
        _nextBid = _world.Time + 2 + 3 * _world.Random.NextDouble();
        // With one of their own alone in the lead below the worth, two tries in three are dropped,
        // as Next(3) gives 0, 1 or 2.
        if (_leaders.Count == 1 && _price < Thing.Worth && Others.Contains(_leaders[0]) && _world.Random.Next(3) > 0)
            return; // nobody outbids a friend in a hurry
        // A tenth more, but at least 1, not under the lowest price and capped at the worth: 250
        // becomes 275 and 5 becomes 6, but with a worth of 260, 250 becomes 260.
        var price = Math.Min(Thing.Worth, Math.Max(PriceOf(Thing), _price + Math.Max(LeastMore, _price / 10)));
        var bidder = Others[_world.Random.Next(Others.Length)];
        // A higher price outbids, and at exactly the worth one may join the leaders. If a player
        // has gone beyond the worth, price is below _price and nothing happens.
        if (!_leaders.Contains(bidder) && (price > _price || price == Thing.Worth && price == _price && _leaders.Count < LuckOfOthers))
            Lead(bidder, price);
    }

    string NameOf(string uid) => Others.Contains(uid) ? uid : _world.KnownById(uid)?.Name ?? "";

    void Lead(string uid, int price)
    {
        // A higher bid drives out the leaders, an equal one joins them. Callers must not pass less
        // than _price, as it is taken over unchecked. Those who are outbid stay among the bidders
        // and get their share.
        if (price > _price)
            _leaders.Clear();
        _price = price;
        _leaders.Add(uid);
        Proceeds.Bidders.Add(uid);
        Proceeds.Changed();
        TellAll(TellLeader);
        TellAll(TellProfit);
    }

    /// <summary>
    /// The index turns away a bid that was meant for another thing. Whoever leads can't raise his
    /// own bid. Gold is only looked at here; Settle takes it.
    /// </summary>
    EmFrontierTreasuryOutBidResult Judge(Player player, int index, int price) =>
        !IsOn || State != EM_FRONTIER_TREASURY_AUCTION_STATE_RUNNING || index != _index ? EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_STATE_ERROR
        : player.Level < FirstLevel || _leaders.Contains(player.Uid) ? EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_FORBID
        : price < AuctionRules.Lowest(PriceOf(Thing), _price, Thing.Worth) ? EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_LOWER
        : player.Money(MoneyRecordData.CapitalType.CAPITAL_GOLD) < price ? EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_LACK_GOLD
        : EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_SUCCEED;

    internal void Bid(Player player, int index, int price)
    {
        var result = Judge(player, index, price);
        // The bidder has his answer before Lead tells the guests of the new leader.
        Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUCTION_OUTBID_RSP, index, (int)result);
        switch (result)
        {
            case EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_SUCCEED: Lead(player.Uid, price); break;
            case EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_LOWER: player.Notify(TreasuryNotice.TooLow, Math.Max(PriceOf(Thing), _price)); break;
            case EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_LACK_GOLD: player.Notify(CampNotice.NoGold); break;
            // Two causes share this result, so the level is looked at again to name the right one.
            case EmFrontierTreasuryOutBidResult.EM_FRONTIER_TREASURY_OUTBID_FORBID: player.Notify(player.Level < FirstLevel ? TreasuryNotice.TooYoung : TreasuryNotice.Leads); break;
            default: player.Notify(TreasuryNotice.NotNow); break;
        }
    }

    internal void Roll(Player player)
    {
        // Each leader may roll once, and only while this step lasts.
        if (!IsOn || State != EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL || !_leaders.Contains(player.Uid) || _luck.ContainsKey(player.Uid))
        {
            player.Notify(TreasuryNotice.NoRoll);
            return;
        }
        _luck[player.Uid] = _world.Random.Next(1, 101);
        Tell(player, EM_MSG_FRONTIER_TREASURY_SC_ROLL_RSP, _index, _luck[player.Uid]);
        TellAll(TellLeader);
    }

    // What guests are told

    static void Tell(Player player, EmMsgFrontierTreasuryS2C what, params Args arguments) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_FRONTIER_TREASURY, [(int)what, .. arguments]);

    void TellAll(Action<Player> tell)
    {
        // A copy, so that the loop doesn't depend on the list of players staying the same while
        // messages go out.
        foreach (var guest in Guests.ToArray())
            tell(guest);
    }

    /// <summary>All that somebody needs who has just come, or for whom the next thing begins.</summary>
    internal void Welcome(Player player)
    {
        var state = IsOn ? EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_AUCTION : EmFrontierTreasuryState.EM_FRONTIER_TREASURY_STATE_CLOSED;
        Tell(player, EM_MSG_FRONTIER_TREASURY_SC_STATE_PSH, (int)state, 0, IsOn ? 2 : 0); // first, so that pages know whether the rest is sold now
        TellThings(player);
        TellState(player);
        TellProfit(player);
        if (State == EM_FRONTIER_TREASURY_AUCTION_STATE_RESULT)
            TellOutcome(player);
        else
            TellLeader(player);
    }

    internal void TellThings(Player player) => Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUCTION_LIST_RSP,
        [_things.Length, .. _things.SelectMany(static (thing, i) => new object[] { i, thing.Item, thing.Quality, thing.Count, thing.Worth })]);

    void TellState(Player player) => Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUCTION_STATE_PSH, _index, (int)State);
    void TellProfit(Player player) => Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUTION_PROFIT_PSH, Proceeds.Profit, Proceeds.Bidders.Count);

    void TellOutcome(Player player) => Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUCTION_RESULT_PSH, _index, (int)_outcome, new WideStr(_winner), _price, SecondsLeft);

    void TellLeader(Player player)
    {
        // During the roll the message carries the luckiest and his number in place of the leader
        // and the price. Before the first roll the pair is empty, so its key is null and the name
        // is sent empty.
        var luckiest = _luck.OrderByDescending(static luck => luck.Value).FirstOrDefault();
        var isRoll = State == EM_FRONTIER_TREASURY_AUCTION_STATE_ROLL;
        Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUCTION_INFO_PSH, _index, new WideStr(NameOf((isRoll ? luckiest.Key : _leaders.FirstOrDefault()) ?? "")), isRoll ? luckiest.Value : _price, IsOn ? SecondsLeft : 0);
    }

    internal static void TellWon(Player player)
    {
        var things = player.Own<WonTreasures>().Things;
        Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUCTION_MY_LIST_RSP, [things.Count, .. things.SelectMany(static thing => new object[] { thing.Item, thing.Quality, thing.Count })]);
    }

    /// <param name="place">-1 for all.</param>
    internal static void Fetch(Player player, int place)
    {
        var won = player.Own<WonTreasures>();
        // Copied into an array, so that things can be taken out of won.Things in the loop below. A
        // place that doesn't exist gives an empty one.
        WonTreasures.Thing[] wanted = place == -1 ? [.. won.Things] : won.Things.ElementAtOrDefault(place) is { } one ? [one] : [];
        // All or nothing: three things stay where they are if only two slots are free. The answer
        // -1 means that there was nothing to fetch.
        if (wanted.Length == 0 || player.Bag.FreeSlots < wanted.Length)
        {
            Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUCTION_PICKUP_ITEM_RSP, (int)(wanted.Length == 0 ? (EmFrontierTreasuryPickupResult)(-1) : EmFrontierTreasuryPickupResult.EM_FRONTIER_TREASURY_PICKUP_BAG_FULL), place);
            return;
        }
        foreach (var thing in wanted)
        {
            won.Things.Remove(thing);
            player.Give(thing.Item, thing.Count, thing.Quality);
        }
        won.Changed();
        Tell(player, EM_MSG_FRONTIER_TREASURY_SC_AUCTION_PICKUP_ITEM_RSP, (int)EmFrontierTreasuryPickupResult.EM_FRONTIER_TREASURY_PICKUP_SUCCEED, place);
    }
}

/// <summary>Rows of <see cref="SystemInfoData"/>.</summary>
static class TreasuryNotice
{
    internal const int Begins = 628101, Won = 628102, Share = 628103, TooLow = 628104, TooYoung = 628105, Leads = 628106, NotNow = 628107, NoRoll = 628108;
}

/// <summary>How players take part.</summary>
static class TreasuryDoor
{
    const string Letter = "628101";

    [Ready]
    static void Arrive(Player player)
    {
        if (!player.HasClient || player.Level < Treasury.FirstLevel)
            return;
        player.World.Treasury.Welcome(player);
        Treasury.TellWon(player);
    }

    [Deed]
    static void Grow(Player player, Growth growth)
    {
        // Whoever isn't ready yet is left out here, as Arrive is marked Ready itself.
        if (growth.Level >= Treasury.FirstLevel && player.IsReady)
            Arrive(player);
    }

    /// <summary>The sale has no place of its own: one takes part from everywhere.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, EM_MSG_FRONTIER_TREASURY_CS_ENTRY_SCENE_REQ)]
    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, EM_MSG_FRONTIER_TREASURY_CS_EXIT_SCENE_REQ)]
    static void Enter(Player player, ValueList args)
    {
        // Entering and leaving are answered alike, with the whole state of the sale.
        if (player.Level >= Treasury.FirstLevel)
            player.World.Treasury.Welcome(player);
        else
            player.Notify(TreasuryNotice.TooYoung);
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, EM_MSG_FRONTIER_TREASURY_CS_OPEN_SCENE_REQ)]
    static void Open(Player player, ValueList args) => player.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_FRONTIER_TREASURY, (int)EM_MSG_FRONTIER_TREASURY_SC_OPEN_SCENE_RSP,
        (int)(player.World.Treasury.IsOn ? EmFrontierTreasuryOpenResult.EM_FRONTIER_TREASURY_OPEN_RESULT_OPENED : EmFrontierTreasuryOpenResult.EM_FRONTIER_TREASURY_OPEN_RESULT_TIME_LIMIT));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, EM_MSG_FRONTIER_TREASURY_CS_AUCTION_LIST_REQ)]
    static void TellThings(Player player, ValueList args)
    {
        player.Did(new Trying("treasure"));
        player.World.Treasury.TellThings(player);
    }

    /// <summary>
    /// A missing index becomes -1, which can't be the thing on sale, so Judge refuses it.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, EM_MSG_FRONTIER_TREASURY_CS_AUCTION_OUTBID_REQ)]
    static void Bid(Player player, ValueList args) => player.World.Treasury.Bid(player, args.GetInt32(1, -1), args.GetInt32(2, 0));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, EM_MSG_FRONTIER_TREASURY_CS_AUCTION_MY_LIST_REQ)]
    static void TellWon(Player player, ValueList args) => Treasury.TellWon(player);

    /// <summary>
    /// A missing place becomes -2, which fits nothing; -1 would fetch everything.
    /// </summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, EM_MSG_FRONTIER_TREASURY_CS_AUCTION_PICKUP_ITEM_REQ)]
    static void Fetch(Player player, ValueList args) => Treasury.Fetch(player, args.GetInt32(1, -2));

    [Request(CustomHeader.CLIENT_CUSTOMMSG_FRONTIER_TREASURY, EM_MSG_FRONTIER_TREASURY_CS_ROLL_REQ)]
    static void Roll(Player player, ValueList args) => player.World.Treasury.Roll(player);

    /// <summary>With each new week comes what one's place among the strongest brings.</summary>
    internal static void SendForPlace(Player player)
    {
        if (player.Level < Treasury.FirstLevel)
            return;
        // Rows are matched by name. FindIndex gives -1 for somebody who isn't listed, so place is
        // then 0 and nothing is sent.
        var place = Array.FindIndex(Rankings.Of(player.World, "player_fight_power_rank_list"), row => row[0] is WideStr name && name.Content == player.Name) + 1;
        // Both ends belong to a band: place 10 is within 4 to 10. GlobalRankRewards must hold the
        // key of a reward as a plain number, since int.Parse throws on anything else.
        if (place > 0 && player.World.Tables.Get<BorderRankRewardsData>().Query(band => band.MinRank <= place && place <= band.MaxRank) is { } band
            && player.World.Tables.Get<RewardData>().GetTemplate(int.Parse(band.GlobalRankRewards)) is { } reward)
            player.Post("Tally", Letter, $"{Letter},{player.Name},{place}", reward.Capitals, reward.Items);
    }

    /// <summary>The sale begins now; "next" ends the step at which it is, "end" all of it.</summary>
    [Command("treasury [next|end]")]
    static void BeginByLine(Player player, string what = "")
    {
        var treasury = player.World.Treasury;
        if (what.Length == 0)
            treasury.Begin();
        // "end" repeats until GoOn has closed the sale: from the start of six things without ties
        // that takes twelve steps, six to settle, five to go on and one to end. Any other word
        // does a single step, as "next" does.
        for (var isFirst = true; what.Length > 0 && treasury.IsOn && (isFirst || what == "end"); isFirst = false)
            treasury.GoOn();
    }
}
