using Vela.Client;
using Vela.Client.Core;
using static Vela.Client.MessageDefine.GuildPlunderState;

namespace Vela.Server;

public sealed partial class World
{
    Cities? _cities;

    public Cities Cities => _cities ??= new(this);
}

/// <summary>What a guild bids for a city.</summary>
public sealed class CityBid
{
    public int Price { get; set; }
    /// <summary>Of two that are alike, the earlier one leads.</summary>
    public long Time { get; set; }
    /// <summary>The auction that it belongs to.</summary>
    public long Round { get; set; }
    /// <summary>It is clear who has the city, and both guilds have their rewards.</summary>
    public bool IsDecided { get; set; }
    /// <summary>Who has bet on the guild, by uid, and which of the stakes.</summary>
    public Dictionary<string, int> Bets { get; set; } = [];
}

public sealed partial class Guild // bids for cities, and holds some
{
    public Dictionary<int, CityBid> CityBids { get; set; } = [];
    public List<int> Cities { get; set; } = [];
    /// <summary>The last auction that began with what its cities bring.</summary>
    public long CitiesPaid { get; set; }

    /// <summary>Nobody plays any of its members.</summary>
    internal bool IsScripted => Members.TrueForAll(static member => member.IsScripted);
    internal int BidFor(int city) => CityBids.GetValueOrDefault(city)?.Price ?? 0;
}

/// <summary>
/// The cities that guilds bid for. Each day has an auction until late in the evening. Then it is clear which two guilds meet for a city,
/// an hour is left to guess, and in the last hour the city gets its guild.
/// </summary>
public sealed class Cities
{
    const int Day = 86400, GuessFrom = 22 * 3600, MeetFrom = 23 * 3600, LongestSleep = 60;
    const int Meeting = 2;
    const double SecondsToThink = 3;
    /// <summary>How many times the first price guilds go to that nobody plays.</summary>
    const int Dearest = 4;
    const int NoAuction = 618701, NoFunds = 618702, Outbid = 618703, LogBid = 618711, LogCity = 618712;
    const string LetterWon = "16701", LetterLost = "16702", LetterHeld = "16703", LetterRight = "16704", LetterWrong = "16705";

    readonly World _world;
    /// <summary>The console can put the clock of the cities forward.</summary>
    long _ahead;
    (long Round, MessageDefine.GuildPlunderState State) _seen;
    /// <summary>The console may decide which of two guilds has a city.</summary>
    int? _winner;

    internal Cities(World world)
    {
        _world = world;
        world.After(0, Watch); // players are told, and ask for what this makes
    }

    long Now => _world.Today * (long)Day + _world.SecondOfDay + _ahead;
    long Round => Now / Day;
    int Second => (int)(Now % Day);

    public MessageDefine.GuildPlunderState State =>
        Second < GuessFrom ? GUILD_PLUNDER_STATE_AUCTION : Second < MeetFrom ? GUILD_PLUNDER_STATE_GUESS : GUILD_PLUNDER_STATE_CLOSE;

    public int SecondsLeft => (Second < GuessFrom ? GuessFrom : Second < MeetFrom ? MeetFrom : Day) - Second;

    public PlunderCityTpl[] All => [.. _world.Tables.Get<PlunderCityData>().GetData()];
    IEnumerable<Guild> Guilds => _world.Guilds.Ranked;

    public Guild? Holder(int city) => Guilds.FirstOrDefault(guild => guild.Cities.Contains(city));

    /// <summary>Who bids for a city, the highest first.</summary>
    public Guild[] Bidders(int city) =>
        [.. Guilds.Where(guild => guild.BidFor(city) > 0).OrderByDescending(guild => guild.BidFor(city)).ThenBy(guild => guild.CityBids[city].Time)];

    void Watch()
    {
        Follow();
        _world.After(Math.Min(SecondsLeft, LongestSleep), Watch);
    }

    /// <summary>Lets happen what is due by now.</summary>
    void Follow()
    {
        if (_seen == (Round, State))
            return;
        _seen = (Round, State);
        foreach (var city in All)
        {
            var isOver = Bidders(city.ID).Any(guild => guild.CityBids[city.ID].Round != Round);
            if (isOver || State != GUILD_PLUNDER_STATE_AUCTION)
                foreach (var guild in Bidders(city.ID).Skip(Meeting))
                    TakeBack(guild, city.ID);
            if (isOver || State == GUILD_PLUNDER_STATE_CLOSE)
                GiveAway(city);
            if (isOver)
                foreach (var guild in Bidders(city.ID))
                    if (guild.IsScripted)
                        TakeBack(guild, city.ID); // so that it can bid again
                    else
                        guild.CityBids.Remove(city.ID);
        }
        if (State == GUILD_PLUNDER_STATE_AUCTION)
        {
            PayHolders();
            Begin();
        }
        foreach (var guild in Guilds)
            guild.Changed(); // bids, bets or cities of any
        foreach (var player in _world.Players.ToArray())
            player.TellCityAuction();
    }

    static void TakeBack(Guild guild, int city)
    {
        var price = guild.BidFor(city);
        guild.CityBids.Remove(city);
        guild.AddFunds(price);
    }

    /// <summary>Nobody fights for it here: the higher bid has it. Between guilds that nobody plays it is open.</summary>
    void GiveAway(PlunderCityTpl city)
    {
        var bidders = Bidders(city.ID);
        if (bidders.Length == 0 || bidders[0].CityBids[city.ID].IsDecided)
            return;
        if (Array.TrueForAll(bidders, static guild => guild.IsScripted) && (_winner ?? _world.Random.Next(Meeting)) != 0)
            Array.Reverse(bidders);
        Holder(city.ID)?.Cities.Remove(city.ID);
        bidders[0].Cities.Add(city.ID);
        bidders[0].Announce(GuildLogType.GLT_GUILD_NEWS, LogCity, city.ID.ToString());
        foreach (var (place, guild) in bidders.Index())
        {
            guild.CityBids[city.ID].IsDecided = true;
            var reward = _world.Tables.Get<PlunderResultRewardData>().GetTemplate($"{city.ID}_{place + 1}", allowNull: true);
            Reward(guild, place == 0 ? LetterWon : LetterLost, city.ID, reward?.RewardID ?? 0);
            PayBets(guild.CityBids[city.ID].Bets, hasWon: place == 0, city.ID);
            foreach (var member in guild.Present.ToArray())
                member.Did(new Join(DailyActivities.Cities));
        }
    }

    /// <summary>It is no more: whoever has bet on it was wrong.</summary>
    internal void Leave(Guild guild)
    {
        foreach (var (city, bid) in guild.CityBids)
            PayBets(bid.Bets, hasWon: false, city);
    }

    void PayBets(Dictionary<string, int> bets, bool hasWon, int city)
    {
        if (bets.Count == 0 || _world.Tables.Get<GuessData>().GetTemplate((int)MessageDefine.GuessingFunc.GuildBattle) is not { } guess)
            return;
        foreach (var player in bets.Keys.Select(_world.PersonById).OfType<Player>().ToArray())
        {
            var ((money, stake), letter) = (guess.GetStakes()[bets[player.Uid]], hasWon ? LetterRight : LetterWrong);
            player.Post("Tib", letter, $"{letter},{player.Name},{city}", $"{money}:{(int)(stake * (hasWon ? guess.Succeed : guess.Lose))}");
        }
        bets.Clear();
    }

    /// <summary>All members get it whom somebody plays, here or away.</summary>
    void Reward(Guild guild, string letter, int city, int reward)
    {
        if (_world.Tables.Get<RewardData>().GetTemplate(reward, allowNull: true) is not { } things)
            return;
        foreach (var player in guild.Members.Where(static member => !member.IsScripted).Select(member => _world.PersonById(member.Uid)).OfType<Player>().ToArray())
            player.Post("Tib", letter, $"{letter},{player.Name},{city}", things.Capitals, things.Items);
    }

    void PayHolders()
    {
        foreach (var guild in Guilds.Where(guild => guild.Cities.Count > 0 && guild.CitiesPaid != Round).ToArray())
        {
            var held = Array.FindAll(All, city => guild.Cities.Contains(city.ID));
            guild.CitiesPaid = Round;
            guild.AddFunds(Math.Clamp(guild.MostFunds - guild.Funds, 0, held.Sum(static city => city.GuildCapital)));
            foreach (var city in held)
                Reward(guild, LetterHeld, city.ID, city.RewardID);
        }
    }

    /// <summary>Guilds that nobody plays bid first, the richest for different cities.</summary>
    void Begin()
    {
        var cities = All;
        foreach (var (place, guild) in Guilds.Where(static guild => guild.IsScripted).OrderByDescending(static guild => guild.Funds).Take(cities.Length * Meeting).Index())
            if (Bidders(cities[place % cities.Length].ID).Length < Meeting)
                Bid(guild, cities[place % cities.Length], cities[place % cities.Length].MinPrice);
    }

    /// <summary>A guild bids, or raises its bid. The notice that says why it can't; none once it has.</summary>
    internal int? Bid(Guild guild, PlunderCityTpl city, int raise)
    {
        Follow(); // it may be just past midnight
        var (before, own) = (Bidders(city.ID), guild.BidFor(city.ID));
        var second = before.ElementAtOrDefault(1)?.BidFor(city.ID) ?? 0;
        if (State != GUILD_PLUNDER_STATE_AUCTION)
            return NoAuction;
        if (CityAuctionRules.WhyNot(raise, own > 0, city) is { } reason)
            return reason;
        var price = CityAuctionRules.BidAfter(raise, own, second);
        if (price > int.MaxValue || !guild.AddFunds(own - price))
            return NoFunds;
        guild.CityBids[city.ID] = new() { Price = (int)price, Time = _world.Milliseconds, Round = Round };
        guild.Note(GuildLogType.GLT_GUILD_NEWS, LogBid, city.ID, price);
        foreach (var pushedOut in before.Take(Meeting).Except(Bidders(city.ID).Take(Meeting)))
        {
            foreach (var member in pushedOut.Present.ToArray())
                member.Notify(Outbid, new WideStr(guild.Name), city.ID);
            if (pushedOut.IsScripted)
                _world.After(SecondsToThink, () => Answer(pushedOut, city));
        }
        foreach (var player in _world.Players.ToArray())
            player.FollowBids(city.ID);
        return null;
    }

    void Answer(Guild guild, PlunderCityTpl city)
    {
        var bidders = Bidders(city.ID);
        if (bidders.Take(Meeting).Contains(guild) || !bidders.Contains(guild)
            || CityAuctionRules.BidAfter(CityAuctionRules.LowestRaise, guild.BidFor(city.ID), bidders[1].BidFor(city.ID)) > city.MinPrice * Dearest)
            return;
        Bid(guild, city, CityAuctionRules.LowestRaise);
    }

    /// <summary>Goes on to when bids are taken, when players guess or when it is over. Then the first or second guild has what is open.</summary>
    [Command("cities auction|guess|over [WINNER]")]
    static void GoOn(Player player, string to, int winner = 0)
    {
        var cities = player.World.Cities;
        cities._winner = winner > 0 ? winner - 1 : null;
        var state = to switch { "auction" => GUILD_PLUNDER_STATE_AUCTION, "guess" => GUILD_PLUNDER_STATE_GUESS, _ => GUILD_PLUNDER_STATE_CLOSE };
        while (cities.State != state)
        {
            cities._ahead += cities.SecondsLeft;
            cities.Follow();
        }
    }
}
