/*
 * Answers what a client asks about the cities that guilds bid for, bet on, fight for and draw
 * income from, and tells it of changes. Requests check their arguments, and World.Cities, whose
 * State says which phase it is, decides on bids, fights and income. Bets are written here, into
 * the CityBids of the chosen guild. _cityInSight and _ownBidsTold remember what this client looks
 * at and knows, and FollowBids and TellCities use them to leave out what it doesn't need.
 */
using static Vela.Client.CustomHeader;
using static Vela.Client.MessageDefine.C2S_Guild_Plunder_Sub_Msg;
using static Vela.Client.MessageDefine.GuessingFunc;
using static Vela.Client.MessageDefine.S2CGuessMsg;
using static Vela.Client.MessageDefine.S2C_Guild_Plunder_Sub_Msg;

namespace Vela.Server;

public partial class Player // bids for cities with its guild
{
    const int NothingToGuess = 618704, GuessedBefore = 100005, GuessesOwnGuild = 620017, NoMoneyToGuess = 620018;

    /// <summary>The city whose bids it looked at last: it sees new ones, too.</summary>
    int _cityInSight;
    /// <summary>What its client knows of its guild's own bids.</summary>
    (int City, int Price)[]? _ownBidsTold;

    void TellOfCities(MessageDefine.S2C_Guild_Plunder_Sub_Msg what, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUILD_PLUNDER, [(int)what, .. arguments]);

    /// <summary>
    /// A client that has just become ready knows nothing, so both memories are emptied first. Null,
    /// unlike an empty list, makes TellCities send the guild's own bids even when there are none.
    /// </summary>
    [Ready]
    void BeginCities()
    {
        (_cityInSight, _ownBidsTold) = (0, null);
        TellCityAuction();
    }

    internal void TellCityAuction()
    {
        TellOfCities(S2C_GUILD_PLUNDER_SUB_MSG_STATE, (int)World.Cities.State, World.Cities.SecondsLeft);
        TellFights();
    }

    void TellFights()
    {
        var cities = World.Cities.State == MessageDefine.GuildPlunderState.GUILD_PLUNDER_STATE_CLOSE ? World.Cities.All : []; // before that there is none
        // The count comes first, then three values for each city; outside that state a lone 0 is
        // sent.
        TellOfCities(S2C_GUILD_PLUNDER_SUB_MSG_WAR_INFO, [cities.Length, .. cities.SelectMany(city => new object[] { city.ID, (int)World.Cities.FightFor(city), CityBattle.Scene })]);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD_PLUNDER, C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CITY_INFO)]
    void OnCities(ValueList args) => TellCities();

    void TellCities()
    {
        var cities = World.Cities;
        // Six values follow for each city. A missing bidder becomes an empty name and 0, so the
        // length stays the same and the client can count its way through.
        TellOfCities(S2C_GUILD_PLUNDER_SUB_MSG_CITY_INFO, [(int)cities.State, cities.All.Length, .. cities.All.SelectMany(city =>
        {
            var (bidders, id) = (cities.Bidders(city.ID), city.ID);
            var (first, second) = (bidders.ElementAtOrDefault(0), bidders.ElementAtOrDefault(1));
            return new object[]
            {
                id, new WideStr(cities.Holder(id)?.Name ?? ""), new WideStr(first?.Name ?? ""), first?.BidFor(id) ?? 0, new WideStr(second?.Name ?? ""), second?.BidFor(id) ?? 0,
            };
        })]);
        (int City, int Price)[] own = Guild is null ? [] : [.. Guild.CityBids.Select(static bid => (bid.Key, bid.Value.Price))];
        // Sent again only when a city or a price differs from what was sent last.
        if (_ownBidsTold is not null && own.SequenceEqual(_ownBidsTold))
            return;
        _ownBidsTold = own;
        TellOfCities(S2C_GUILD_PLUNDER_SUB_MSG_MY_GUILD_AUCTION_PRICE, [own.Length, .. own.SelectMany(static bid => new object[] { bid.City, bid.Price })]);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD_PLUNDER, C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CITY_AUCTION_INFO)]
    void OnBidsForCity(ValueList args)
    {
        // Remembered before the answer, since FollowBids sends only for the city in sight.
        _cityInSight = args.GetInt32(1, 0);
        FollowBids(_cityInSight);
    }

    /// <summary>There are new bids for a city.</summary>
    internal void FollowBids(int city)
    {
        // With nothing looked at yet, 0 is in sight, so being equal isn't enough and the city must
        // be in the table, too.
        if (city != _cityInSight || !World.Tables.Get<PlunderCityData>().HasTemplate(city))
            return;
        TellCities();
        var bidders = World.Cities.Bidders(city);
        TellOfCities(S2C_GUILD_PLUNDER_SUB_MSG_CITY_AUCTION_INFO, [city, bidders.Length, .. bidders.Index().SelectMany(place => new object[]
        {
            place.Index + 1, new WideStr(place.Item.Name), place.Item.Flag, place.Item.Level, new WideStr(place.Item.Leader.Name), place.Item.BidFor(city),
        })]);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD_PLUNDER, C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_AUCTION)]
    void OnBidForCity(ValueList args)
    {
        if (World.Tables.Get<PlunderCityData>().GetTemplate(args.GetInt32(1, 0), allowNull: true) is not { } city)
            return;
        // The first reason that applies wins: no guild, not its master, or what Bid objects to.
        // Null means that the bid was taken.
        var reason = Guild is null ? GuildNotice.NoGuild : Membership!.Position != GuildPosition.MASTER ? GuildNotice.NoRight : World.Cities.Bid(Guild, city, args.GetInt32(2, 0));
        if (reason is not null)
            Notify(reason.Value, city.MinPrice);
    }

    /// <summary>
    /// The funds are a long, so they are clipped to the largest int; without a guild it is 0.
    /// </summary>
    [Request(CLIENT_CUSTOMMSG_GUILD_PLUNDER, C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_CUR_GUILD_CAPITAL)]
    void OnFundsForCities(ValueList args) => TellOfCities(S2C_GUILD_PLUNDER_SUB_MSG_CUR_GUILD_CAPITAL, (int)Math.Min(Guild?.Funds ?? 0, int.MaxValue));

    [Request(CLIENT_CUSTOMMSG_GUILD_PLUNDER, C2S_GUILD_PLUNDER_SUB_MSG_REQUEST_GUESS_INFO)]
    void OnGuessForCity(ValueList args)
    {
        var city = args.GetInt32(1, 0);
        // The list pattern fails with fewer than two bidders. In the answers, 1 or 0 says whether
        // the player has bet, and only after 1 do the chosen guild and the option follow.
        if (World.Cities.State != MessageDefine.GuildPlunderState.GUILD_PLUNDER_STATE_GUESS || World.Cities.Bidders(city) is not [var first, var second, ..])
            Notify(NothingToGuess);
        else if (BetOn(city) is { } guild)
            TellOfGuess(S2C_GUESS_INFO, (int)GuildBattle, 1, city, new WideStr(first.Name), new WideStr(second.Name), new WideStr(guild.Name), guild.CityBids[city].Bets[Uid]);
        else
            TellOfGuess(S2C_GUESS_INFO, (int)GuildBattle, 0, city, new WideStr(first.Name), new WideStr(second.Name));
    }

    void TellOfGuess(MessageDefine.S2CGuessMsg what, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_GUESS, [(int)what, .. arguments]);

    /// <summary>The guild that it believes in.</summary>
    Guild? BetOn(int city) => Array.Find(World.Cities.Bidders(city), guild => guild.CityBids[city].Bets.ContainsKey(Uid));

    [Request(CLIENT_CUSTOMMSG_GUESS, MessageDefine.C2SGuessMsg.C2S_GUESS_STAKE_REQUEST)]
    void OnBet(ValueList args)
    {
        // The option is -1 when missing, so the range check refuses such a request instead of
        // taking the first stake.
        var (function, city, name, option) = (args.GetInt32(1, 0), args.GetInt32(2, 0), args.GetWideStr(3, ""), args.GetInt32(4, -1));
        var bidders = World.Cities.Bidders(city);
        if (World.Tables.Get<GuessData>().GetTemplate(function, allowNull: true) is not { } guess || option < 0 || option >= guess.GetStakes().Length)
            return;
        // The order matters: AddMoney takes the stake as it is asked, so it comes last, when
        // nothing else can refuse the bet.
        if (World.Cities.State != MessageDefine.GuildPlunderState.GUILD_PLUNDER_STATE_GUESS || bidders.Length < 2 || Array.Find(bidders, guild => guild.Name == name) is not { } chosen)
            Notify(NothingToGuess);
        else if (BetOn(city) is not null)
            Notify(GuessedBefore);
        else if (Guild is not null && bidders.Contains(Guild))
            Notify(GuessesOwnGuild);
        else if (guess.GetStakes()[option] is var (money, amount) && !AddMoney(UtilsItem.GetCapitalTypeById(UtilsItem.GetCapitalStrId(money)), -amount))
            Notify(NoMoneyToGuess);
        else
        {
            // What is kept is the place among the stakes, not the amount. BetOn looks for this
            // key, which is what stops a second bet on the same city.
            chosen.CityBids[city].Bets[Uid] = option;
            chosen.Changed();
            TellOfGuess(S2C_GUESS_STAKE_REPLY, function, 1);
            Did(new Join(DailyActivities.Cities)); // it is in it, too
        }
    }

    /// <summary>
    /// Null for a city that isn't in the table; the callers then do nothing.
    /// </summary>
    PlunderCityTpl? CityOf(ValueList args) => World.Tables.Get<PlunderCityData>().GetTemplate(args.GetInt32(1, 0), allowNull: true);

    /// <summary>Who holds the cities, who fights for them, and what has been earned.</summary>
    [Request(CLIENT_CUSTOMMSG_GUILD_PLUNDER, C2S_GUILD_PLUNDER_SUB_MSG_CITY_SUMMARY_INFO)]
    void OnLandOfGuilds(ValueList args)
    {
        var cities = World.Cities;
        // Eight values for each city. A flag of -1 means that nobody holds it, and the scene is 0
        // unless a fight is awaited.
        TellOfCities(S2C_GUILD_PLUNDER_SUB_MSG_CITY_SUMMARY_INFO, [(int)cities.State, cities.SecondsLeft, cities.All.Length, .. cities.All.SelectMany(city =>
        {
            var (holder, bidders, isFought) = (cities.Holder(city.ID), cities.Bidders(city.ID), cities.AwaitsFight(city));
            return new object[]
            {
                city.ID, new WideStr(holder?.Name ?? ""), holder?.Flag ?? -1, new WideStr(bidders.ElementAtOrDefault(0)?.Name ?? ""), new WideStr(bidders.ElementAtOrDefault(1)?.Name ?? ""),
                isFought ? CityBattle.Scene : 0, isFought ? 1 : 0, cities.IncomeOf(this, city),
            };
        })]);
    }

    [Request(CLIENT_CUSTOMMSG_GUILD_PLUNDER, C2S_GUILD_PLUNDER_SUB_MSG_CITY_DETAIL_INFO)]
    void OnCity(ValueList args)
    {
        if (CityOf(args) is not { } city)
            return;
        var (cities, bidders) = (World.Cities, World.Cities.Bidders(city.ID));
        // While bids still come in the first two may change, so no pair is named, nor when a
        // single guild has bid. With three bidders after the auction, the first two are named.
        var meet = cities.State != MessageDefine.GuildPlunderState.GUILD_PLUNDER_STATE_AUCTION && bidders.Length > 1;
        TellOfCities(S2C_GUILD_PLUNDER_SUB_MSG_CITY_DETAIL_INFO, city.ID, city.RewardID, $"City{city.ID}", new WideStr(cities.Holder(city.ID)?.Name ?? ""),
            cities.AwaitsFight(city) ? CityBattle.Scene : 0, cities.IncomeOf(this, city), new WideStr(meet ? bidders[0].Name : ""), new WideStr(meet ? bidders[1].Name : ""));
    }

    [Request(CLIENT_CUSTOMMSG_GUILD_PLUNDER, C2S_GUILD_PLUNDER_SUB_MSG_RECEIVE_INCOME)]
    void OnTakeIncome(ValueList args)
    {
        if (CityOf(args) is not { } city)
            return;
        if (!World.Cities.TakeIncome(this, city))
            Notify(BattleNotice.NoIncome);
        // Runs whether or not there was income, and reads the same city from the arguments, so the
        // client sees how it stands now.
        OnCity(args);
    }

    [Request(CLIENT_CUSTOMMSG_PLUNDER_BATTLE, MessageDefine.C2S_Plunder_Sub_Msg.C2S_PLUNDER_SUB_MSG_JOIN)]
    void OnFightForCity(ValueList args)
    {
        // Join gives a number only when it refuses.
        if (CityOf(args) is { } city && World.Cities.Join(this, city) is { } reason)
            Notify(reason);
    }
}
