/*
 * Lets a player look through the auction house, mark favorites, buy, sell and collect what sales
 * brought. World.Auction holds the stalls; the player's record is only a copy for the client,
 * which ShowStalls has to renew whenever one of the player's stalls changes. Requests check their
 * conditions first and answer with a result through TellAuction. A purchase runs from BuyOffer to
 * AuctionHouse.Sell, which calls Earn on the selling player; the income then waits in Profit until
 * OnCollect turns it into money. Sales and favorites are kept in AuctionBook, apart from the
 * stalls, so they outlast them.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.CS_AUCTION;
using static Vela.Client.MessageDefine.EmAuctionResult;
using static Vela.Client.MessageDefine.SC_AUCTION;

namespace Vela.Server;

/// <summary>What a role has to do with the auction house while it has nothing on sale.</summary>
public sealed class AuctionBook : Kept
{
    /// <summary>The newest first.</summary>
    public List<AuctionSale> Sales { get; set; } = [];
    /// <summary>Numbers of stalls.</summary>
    public List<long> Favorites { get; set; } = [];
}

/// <param name="Time">In seconds.</param>
public sealed record AuctionSale(string Item, int Price, int Count, long Time, int Color, int Star);

public partial class Player // sells to other players, and buys from them
{
    const string Stalls = DataViewRecordNameDefine.AuctionSellingRecord, StallNumber = "AuctionStallNum", Profit = "AuctionProfit";
    const int FirstStalls = 4, MostSales = 50, MostFavorites = 30;

    // Stall, number, item, count and what was sold of it, price, what is special, when it began and ends; what stands between them nobody reads.
    [Schema]
    static void DeclareStalls(ServerSchema schema) => schema.AddRecord(Stalls, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD,
        OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_STRING, OUTER_TYPE_QWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    AuctionBook Trades => Own<AuctionBook>();
    /// <summary>
    /// Finds stalls whose time is over as well: they hold their slot until they are taken back or
    /// offered again.
    /// </summary>
    Stall? StallAt(int slot) => World.Auction.Of(this).FirstOrDefault(stall => stall.Slot == slot);

    /// <summary>The house knows what is on sale; the record only tells the client.</summary>
    [Entering]
    void PrepareStalls()
    {
        if (!HasClient)
            return;
        // Raises a new role from 0 to the first four stalls, and leaves a higher number that was
        // unlocked as it is.
        Object.Set(StallNumber, Math.Max(Object.Int(StallNumber), FirstStalls));
        ShowStalls();
    }

    void ShowStalls()
    {
        var (record, stalls) = (Record(Stalls), World.Auction.Of(this).ToArray());
        // Runs backwards because deleting a row moves up those behind it.
        for (var row = record.GetRowCount() - 1; row >= 0; row--)
            if (!Array.Exists(stalls, stall => stall.Slot == record.GetRow(row)!.GetInt32(0, 0)))
                record.DeleteRow(row);
        foreach (var stall in stalls)
        {
            // The order must be that of DeclareStalls. For a rare thing the beginning is when it
            // can first be bought: put up at second 1000, it shows 1300 during the first five
            // minutes, and 1000 once ShownUntil is back to 0. The end counts from the true
            // beginning either way.
            Args cells =
            [
                stall.Slot, stall.Number, 0, stall.Item, stall.Count, stall.Sold, stall.Price, 0, stall.Told, Math.Max(stall.Began, World.Auction.ShownUntil(stall)), World.Auction.EndOf(stall), 0, 0, 0,
            ];
            if (record.FindRow(stall.Slot) is >= 0 and var row)
                record.Update(row, cells);
            else
                record.AddRow(cells);
        }
    }

    /// <summary>
    /// The kind of message goes first, then its cells. Lists put their number of entries before the
    /// entries.
    /// </summary>
    void TellAuction(SC_AUCTION what, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_AUCTION, [(int)what, .. arguments]);

    // Looking around

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_LIST)]
    void OnAskForOffers(ValueList args)
    {
        var (from, first, last) = (args.GetInt32(1, 0), args.GetInt64(2, 0), args.GetInt64(3, 0));
        // Both ends of the range of kinds belong to it, and a negative start counts as 0. RowOf
        // can't be null here, since OnSale leaves out stalls without a row. OnSale also fills the
        // scripted stalls before it returns, so the collection isn't changed while it is being
        // walked through.
        TellOffers(World.Auction.OnSale(this).Where(stall => World.Auction.RowOf(stall)!.TradeCate is var kind && kind >= first && kind <= last).Skip(Math.Max(from, 0)));
    }

    /// <summary>What only shows itself yet, a page at a time.</summary>
    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_PRE_SALE_LIST)]
    void OnAskForPublic(ValueList args)
    {
        const int page = 50;
        // Pages count from 0, so page 2 skips 100 offers. The product is made as a long and then
        // clamped, because a huge page number would overflow an int; a negative one gives the
        // first page.
        TellOffers(World.Auction.OnSale(this).Where(stall => World.Auction.ShownUntil(stall) != 0).Skip((int)Math.Clamp(args.GetInt32(1, 0) * (long)page, 0, int.MaxValue)).Take(page));
    }

    /// <summary>There may be thousands, so their cells are written as they are.</summary>
    void TellOffers(IEnumerable<Stall> offers)
    {
        // Must equal the number of cells added for each stall in the loop below.
        const int cells = 8;
        var found = offers.ToArray();
        var rows = ValueList.Get(); // not given back: who isn't ready yet hears it later
        rows.Expect(found.Length * cells);
        foreach (var stall in found)
        {
            rows.AddInt64(stall.Number);
            rows.AddString(stall.Item);
            rows.AddInt32(stall.Price);
            rows.AddInt32(stall.Count);
            rows.AddInt32(stall.Sold);
            rows.AddString(stall.Told);
            rows.AddInt64(World.Auction.ShownUntil(stall));
            rows.AddInt32(TradeRules.Rarity(stall.Color, stall.Star));
        }
        TellAuction(SM_SC_AUCTION_LIST_DATA, found.Length, rows);
    }

    /// <summary>How many can be bought of each kind.</summary>
    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_QUERY_CATES_NUM)]
    void OnAskForKinds(ValueList args)
    {
        const int most = 100;
        // Counts stalls, not pieces: one stall with 20 pieces counts as 1. Those that only show
        // themselves are left out.
        var counts = World.Auction.OnSale(this).Where(stall => World.Auction.ShownUntil(stall) == 0).CountBy(stall => World.Auction.RowOf(stall)!.TradeCate).ToDictionary();
        // The kinds asked for follow the first cell, and those beyond the hundredth are ignored.
        // Each gets an answer, 0 if nothing of it is on sale, so two kinds may give 2, first kind,
        // 5, second kind, 0.
        var kinds = new ValueReader(args, first: 1).Rows(static row => row.Long()).Take(most).ToArray();
        TellAuction(SM_SC_AUCTION_REV_CATES_NUM, [kinds.Length, .. kinds.SelectMany(kind => (object?[])[kind, counts.GetValueOrDefault(kind)])]);
    }

    /// <summary>The same for a range of kinds, or for all.</summary>
    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_STATISTICS_LIST)]
    void OnAskForCounts(ValueList args)
    {
        // Without both ends of the range, all kinds are counted. Unlike in OnAskForKinds, a kind
        // with nothing on sale is missing from the answer.
        var (first, last) = args.GetCount() > 2 ? (args.GetInt64(1, 0), args.GetInt64(2, 0)) : (0, long.MaxValue);
        var counts = World.Auction.OnSale(this).Where(stall => World.Auction.ShownUntil(stall) == 0).CountBy(stall => World.Auction.RowOf(stall)!.TradeCate).Where(kind => kind.Key >= first && kind.Key <= last).ToArray();
        TellAuction(SM_SC_AUCTION_REV_CATES_NUM, [counts.Length, .. counts.SelectMany(static kind => (object?[])[kind.Key, kind.Value])]);
    }

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_FAVORITE_LIST)]
    void OnAskForFavorites(ValueList args)
    {
        // Find gives null for a stall that is gone, and OfType drops it. Stalls whose time is over
        // are hidden here but stay in the list; OnFavorite is what clears out the numbers that are
        // gone.
        var there = Trades.Favorites.Select(World.Auction.Find).OfType<Stall>().Where(stall => !World.Auction.IsOver(stall)).ToArray();
        TellAuction(SM_SC_AUCTION_PRE_FAVORITE_DATA, [there.Length, .. there.SelectMany(stall => (object?[])
            [stall.Number, stall.Item, stall.Price, stall.Left, stall.Told, World.Auction.ShownUntil(stall), 0, TradeRules.Rarity(stall.Color, stall.Star)])]);
    }

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_FAVORITE)]
    void OnFavorite(ValueList args)
    {
        var number = args.GetInt64(1, 0);
        // Taking the number out first keeps it from being there twice, and lets a player with a
        // full list mark one of its stalls again: 30 become 29, then 30. Numbers of stalls that
        // are gone leave too, so they don't use up places.
        Trades.Favorites.RemoveAll(one => one == number || World.Auction.Find(one) is null);
        var result = World.Auction.Find(number) is null ? EM_AUCTION_RESULT_LACK_ITEM : Trades.Favorites.Count >= MostFavorites ? EM_AUCTION_RESULT_FAVORITE_FULL : EM_AUCTION_RESULT_SUCCEED;
        if (result == EM_AUCTION_RESULT_SUCCEED)
            Trades.Favorites.Add(number);
        Trades.Changed();
        TellAuction(SM_SC_AUCTION_FAVORITE_RESULT, (int)result);
    }

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_DEL_FAVORITE)]
    void OnNoFavorite(ValueList args)
    {
        // The answer is the same whether or not the number was in the list.
        Trades.Favorites.Remove(args.GetInt64(1, 0));
        Trades.Changed();
        TellAuction(SM_SC_AUCTION_DEL_FAVORITE_RESULT, 0);
    }

    // Buying

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_BUY)]
    void OnBuyOffer(ValueList args) => TellAuction(SM_SC_AUCTION_BUY_RESULT, (int)BuyOffer(args.GetInt64(1, 0), args.GetInt32(2, 0)));

    /// <summary>
    /// Each check leaves everything as it is until AddMoney, which both tests and takes the money.
    /// It has to stay last, or a later refusal would keep the buyer's silver.
    /// </summary>
    EmAuctionResult BuyOffer(long number, int count)
    {
        if (!IsOpen(CRoleObject.AFMFunction.AFM_AUCTION))
            return EM_AUCTION_RESULT_NOT_OPENED;
        if (World.Auction.Find(number) is not { } stall || World.Auction.IsOver(stall) || World.Auction.RowOf(stall) is null)
            return EM_AUCTION_RESULT_LACK_ITEM;
        // Row is 0 only for stalls of players. Scripted offers carry the ID of their sample and a
        // seller from the table, so the seller is compared with the buyer only for the former.
        if (stall.Row == 0 && stall.Seller == Uid)
            return EM_AUCTION_RESULT_FAILED;
        if (World.Auction.ShownUntil(stall) != 0)
            return EM_AUCTION_RESULT_NOT_IS_RARE;
        // A negative count must not get past here: it would make the price positive, and AddMoney
        // would pay the buyer.
        if (count < 1 || count > stall.Left)
            return EM_AUCTION_RESULT_LACK_ITEM_NUM;
        var isPet = World.Auction.IsPet(stall);
        // Pets are always put up with their saved state, by PutOnSale as by MakeSample, so the
        // level can be read from it without loading the pet.
        if (isPet && PetRules.IsTooStrong(stall.Whole!["VT_INT32"]!["Level"]!.GetValue<int>(), Level, Constant("RankDifference")))
            return EM_AUCTION_RESULT_PET_BUY_FAILED_LEVEL;
        if (isPet ? Pets.FreeSlot == 0 : RoomFor(stall.Item, stall.Whole is not null) < count)
            return EM_AUCTION_RESULT_TOOLBOX_FULL;
        // The price is widened before it is multiplied: 100000 times 30000 is 3000000000, more
        // than an int holds.
        if (!AddMoney(MoneyRecordData.CapitalType.CAPITAL_TSILVER, -(long)stall.Price * count))
            return EM_AUCTION_RESULT_LACK_GOLD;
        Hand(stall, count);
        // Adds to what was sold, closes the stall when nothing is left, and lets the seller earn
        // if it is a player's.
        World.Auction.Sell(stall, count);
        Did(new Trying("market"));
        return EM_AUCTION_RESULT_SUCCEED;
    }

    /// <summary>Gives what is sold or taken back, as it was.</summary>
    void Hand(Stall stall, int count)
    {
        // Without a saved state, things are made anew from item, count and color. A pet or a piece
        // of equipment is loaded from its state into a free slot, and count plays no part. Nothing
        // is refused here, so callers have to check for room before.
        if (stall.Whole is not { } whole)
            Give(stall.Item, count, stall.Color);
        else if (World.Auction.IsPet(stall))
            Strengthen(Pets.Add(Pets.FreeSlot, pet => SavedRole.LoadThing(whole, pet, this)));
        else
            TellNew(HomeOf(stall.Item).Add(HomeOf(stall.Item).FreeSlot, thing => SavedRole.LoadThing(whole, thing, this)), Describe(stall.Item)!, 1, HomeOf(stall.Item));
    }

    // Selling

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_UNLOCK_STALL)]
    void OnUnlockStall(ValueList args)
    {
        // The gold is asked for only below the limit, and a success means that it has been taken
        // already; the number of stalls then goes up by one.
        var result = Object.Int(StallNumber) >= TradeRules.MostStalls ? EM_AUCTION_RESULT_STALL_UNLOCK_MAX
            : AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, -Constant("StallGold")) ? EM_AUCTION_RESULT_SUCCEED : EM_AUCTION_RESULT_FAILED;
        if (result == EM_AUCTION_RESULT_SUCCEED)
            Object.Set(StallNumber, Object.Int(StallNumber) + 1);
        AnswerStall(SM_SC_AUCTION_PUTON_RESULT, result);
    }

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_PUTON)]
    void OnPutOnSale(ValueList args) =>
        AnswerStall(SM_SC_AUCTION_PUTON_RESULT, PutOnSale(args.GetInt32(1, 0), args.GetString(2, ""), args.GetInt32(3, 0), args.GetInt32(4, 0), isPet: args.GetInt32(5, 0) == (int)AuctionItemType.AIT_PET_ITEM));

    /// <summary>
    /// Renews the record before the answer goes out, also after a refusal, so the client's view is
    /// set right in either case.
    /// </summary>
    void AnswerStall(SC_AUCTION what, EmAuctionResult result)
    {
        ShowStalls();
        TellAuction(what, (int)result);
    }

    /// <summary>
    /// As in BuyOffer, the checks that change nothing come first and the payment last. Once the fee
    /// is paid, nothing refuses any more.
    /// </summary>
    EmAuctionResult PutOnSale(int slot, string uid, int price, int count, bool isPet)
    {
        if (!IsOpen(CRoleObject.AFMFunction.AFM_AUCTION))
            return EM_AUCTION_RESULT_NOT_OPENED;
        // Slots count from 1 to the number unlocked.
        if (slot < 1 || slot > Object.Int(StallNumber))
            return EM_AUCTION_RESULT_LACK_STALL;
        if (StallAt(slot) is not null)
            return EM_AUCTION_RESULT_STALL_USED;
        var home = isPet ? Pets : Bag;
        if (home.Items.FirstOrDefault(thing => thing.Text("UniqueID") == uid) is not { } thing)
            return EM_AUCTION_RESULT_LACK_ITEM;
        var (id, color) = (thing.Text("Config"), isPet ? 0 : thing.Int("ColorLevel"));
        var row = World.Auction.RowOf(id, color);
        // A pet has to be at home, neither in use by its State nor on a journey. For other things
        // it matters whether they are bound and whether their cooldown is over.
        var refusal = isPet ? TradeRules.WhyNotPet(row, thing.Int("BattleAbility"), isHome: thing.Int("State") == 0 && thing.Int(PetJourney) == 0)
            : TradeRules.WhyNot(row, IsBound(thing), IsRested(thing.Int("CoolDownID")) ? 0 : 1);
        if (refusal != EM_AUCTION_RESULT_SUCCEED)
            return refusal;
        if (count < 1 || count > (isPet ? 1 : thing.Int("Amount")))
            return EM_AUCTION_RESULT_LACK_ITEM_NUM;
        // From here on row is taken to be there, so the rules above must have refused anything
        // that has no row.
        if (price < row!.TradPriceMin || price > row.TradePriceMax)
            return EM_AUCTION_RESULT_PRICE_INVAILD;
        if (!PayStall(price, count))
            return EM_AUCTION_RESULT_FAILED;
        // Pets and equipment have properties of their own and are saved whole. Of other things,
        // item, color, star and count are enough.
        var isAlone = isPet || Describe(id) is EquipItemInfo;
        var stall = new Stall
        {
            Seller = Uid, Slot = slot, Item = id, Color = color, Star = isPet ? 0 : thing.Int("Star"), Count = count, Price = price,
            Whole = isAlone ? SavedRole.SaveThing(thing) : null, Told = isAlone ? Stall.Describe(thing, isPet) : "",
        };
        // The thing may go only now, after SaveThing and Describe have read it for the stall.
        Take(thing, count, home);
        World.Auction.Open(stall);
        Did(new Trying("market"));
        return EM_AUCTION_RESULT_SUCCEED;
    }

    /// <summary>
    /// The fee is due for each offer, again in OnOfferAgain for what is left, and taking things off
    /// sale doesn't return it. False when there is too little copper, and then none is taken.
    /// </summary>
    bool PayStall(int price, int count) => AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER,
        -TradeRules.Fee(UtilTools.FloatParse(ConstantText("StallRate")), price, count, Constant("StallMin"), Constant("StallMax")));

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_PUTOUT)]
    void OnTakeOffSale(ValueList args)
    {
        var stall = StallAt(args.GetInt32(1, 0));
        // Works before and after the stall's time is over. A pet needs one free slot, other things
        // room for all that is left.
        var result = stall is null ? EM_AUCTION_RESULT_STALL_NOT_FOUND
            : World.Auction.IsPet(stall) ? Pets.FreeSlot > 0 ? EM_AUCTION_RESULT_SUCCEED : EM_AUCTION_RESULT_TOOLBOX_FULL
            : RoomFor(stall.Item, stall.Whole is not null) >= stall.Left ? EM_AUCTION_RESULT_SUCCEED : EM_AUCTION_RESULT_TOOLBOX_FULL;
        if (result == EM_AUCTION_RESULT_SUCCEED)
        {
            World.Auction.Close(stall!);
            // Only what is unsold comes back: of 10 pieces with 3 sold, 7.
            Hand(stall!, stall!.Left);
        }
        AnswerStall(SM_SC_AUCTION_PUTOUT_RESULT, result);
    }

    /// <summary>What nobody has bought in time is offered once more.</summary>
    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_REPUTON)]
    void OnOfferAgain(ValueList args)
    {
        var stall = StallAt(args.GetInt32(1, 0));
        // Without a price in the request the old one stays. The 0 for a missing stall is never
        // used, as the result is then STALL_NOT_FOUND.
        var price = args.GetInt32(2, stall?.Price ?? 0);
        // Only a stall whose time is over can be renewed. Its price is checked against the table
        // as it is now, and a thing no longer traded there is refused as a wrong price. The fee
        // comes last because it takes money.
        var result = stall is null || !World.Auction.IsOver(stall) ? EM_AUCTION_RESULT_STALL_NOT_FOUND
            : World.Auction.RowOf(stall) is not { } row || price < row.TradPriceMin || price > row.TradePriceMax ? EM_AUCTION_RESULT_PRICE_INVAILD
            : PayStall(price, stall.Left) ? EM_AUCTION_RESULT_SUCCEED : EM_AUCTION_RESULT_FAILED;
        if (result == EM_AUCTION_RESULT_SUCCEED)
            World.Auction.OpenAgain(stall!, price);
        AnswerStall(SM_SC_AUCTION_PUTON_RESULT, result);
    }

    // What it brings

    /// <summary>Somebody has bought something of the player's, who may be away.</summary>
    internal void Earn(Stall stall, int count)
    {
        // AuctionHouse.Sell calls this for the seller. The rate is the general one less what the
        // player's VIP rights take off it.
        var income = TradeRules.Income(stall.Price, count, UtilTools.FloatParse(ConstantText("ENV_VALUE_AUCTION_TRANS_RATE")) - VipRight(VipRightType.vip_auction_dec_rate));
        // The income is only added up here, and becomes money in OnCollect. The sum stops at the
        // greatest int instead of overflowing into a negative one.
        Object.Set(Profit, (int)Math.Min(Object.Int(Profit) + income, int.MaxValue));
        Trades.Sales.Insert(0, new(stall.Item, stall.Price, count, World.Milliseconds / 1000, stall.Color, stall.Star));
        // New sales go to the front, so cutting off the end drops the oldest.
        if (Trades.Sales.Count > MostSales)
            Trades.Sales.RemoveRange(MostSales, Trades.Sales.Count - MostSales);
        Trades.Changed();
        // Without a client there is nobody to tell. PrepareStalls renews the record when the
        // player enters with one.
        if (!HasClient)
            return;
        ShowStalls();
        // Tells what this sale brought, not the whole sum that waits.
        TellAuction(SM_SC_AUCTION_ADD_PROFIT, (int)Math.Min(income, int.MaxValue));
    }

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_RECORD)]
    void OnAskForSales(ValueList args) =>
        TellAuction(SM_SC_AUCTION_RECORD_DATA, [Trades.Sales.Count, .. Trades.Sales.SelectMany(static sale => (object?[])[sale.Item, sale.Price, sale.Count, sale.Time, sale.Color, sale.Star])]);

    [Request(CLIENT_CUSTOMMSG_AUCTION, SM_CS_AUCTION_PICK_UP_PROFIT)]
    void OnCollect(ValueList args)
    {
        // With nothing to collect this adds 0, which AddMoney lets pass without touching the
        // record.
        AddMoney(MoneyRecordData.CapitalType.CAPITAL_TSILVER, Object.Int(Profit));
        Object.Set(Profit, 0);
    }

    // Samples, and the console

    /// <summary>What a scripted player has found.</summary>
    internal Stall MakeSample(AuctionSampleTpl row)
    {
        // Row takes the sample's ID, which marks the stall as scripted throughout the house. The
        // player this runs on only lends the methods for making things; the stall isn't among the
        // player's own, and it is AuctionHouse.Stock that opens it.
        var stall = new Stall { Seller = row.Seller, Item = row.Item, Color = row.Color, Star = row.Star, Count = row.Count, Price = row.Price, Row = row.ID };
        var isPet = World.Auction.IsPet(stall);
        if (!isPet && Describe(row.Item) is not EquipItemInfo)
            return stall;
        // The piece belongs to no bag: it is made only to be saved into the stall, and Hand loads
        // a new one from that for the buyer.
        var piece = new GameViewObject();
        if (isPet)
        {
            BeginPet(piece, World.Tables.Get<PetConfigData>().GetTemplate(int.Parse(row.Item))!);
            piece.Set("Level", row.Level);
            foreach (var skill in row.Skills.Split(',', StringSplitOptions.RemoveEmptyEntries))
                Record(piece, PetSkills).AddRow(skill);
            // Comes after level and skills are set, so that it works on the finished pet.
            Strengthen(piece);
        }
        else
            Fill(piece, row.Item, 1, row.Color, row.Star);
        (stall.Whole, stall.Told) = (SavedRole.SaveThing(piece), Stall.Describe(piece, isPet));
        return stall;
    }

    /// <summary>The time of the player's stalls is over, or that for which rare things only show themselves.</summary>
    [Command("stalls over|shown")]
    void AgeStalls(string what)
    {
        // The same spans as StallSeconds and ShowSeconds of AuctionHouse, so change them together.
        // Moving the beginning back by that much is what ends the time.
        const int day = 24 * 3600, show = 300;
        // Any word but "over" counts as "shown". That one reaches the stalls of everybody, "over"
        // only the player's own.
        foreach (var stall in what == "over" ? World.Auction.Of(this) : World.Auction.OnSale(this).Where(stall => World.Auction.ShownUntil(stall) != 0).ToArray())
        {
            stall.Began -= what == "over" ? day : show;
            stall.Changed();
        }
        ShowStalls();
    }

    /// <summary>Somebody buys some of what the player sells, at once.</summary>
    [Command("buyer [N]")]
    void SendBuyer(int count = 1)
    {
        var stall = World.Auction.Of(this).FirstOrDefault(stall => !World.Auction.IsOver(stall)) ?? throw new ArgumentException("you sell nothing");
        // More than is left buys the rest: 100 of 7 sells 7. Nobody pays or receives the goods,
        // but the seller earns as in a real sale.
        World.Auction.Sell(stall, Math.Clamp(count, 1, stall.Left));
    }
}
