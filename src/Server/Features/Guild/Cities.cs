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
    internal bool IsScripted => !Members.Exists(IsPlayed);
    internal int BidFor(int city) => CityBids.GetValueOrDefault(city)?.Price ?? 0;
}

/// <summary>
/// The cities that guilds bid for. Each day has an auction until the evening. Then it is clear which two guilds meet for a city, an hour is left to guess, and for
/// another one they can fight: <see cref="CityBattle"/> begins when the first of them comes.
/// </summary>
public sealed class Cities
{
    const int Day = 86400, GuessFrom = 19 * 3600, MeetFrom = 20 * 3600, OverFrom = 21 * 3600;
    const int Meeting = 2;
    const double SecondsToThink = 3;
    /// <summary>How many times the first price guilds go to that nobody plays.</summary>
    const int Dearest = 4;
    const int NoAuction = 618701, NoFunds = 618702, Outbid = 618703, LogBid = 618711, LogCity = 618712;
    const string LetterWon = "16701", LetterLost = "16702", LetterRight = "16704", LetterWrong = "16705";

    readonly World _world;
    /// <summary>The console can put the clock of the cities forward.</summary>
    long _ahead;
    (long Round, int Stage) _seen;
    readonly Dictionary<int, CityBattle> _battles = [];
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

    static readonly int[] Stages = [GuessFrom, MeetFrom, OverFrom, Day];
    /// <summary>Bids, guesses, fights, and rest.</summary>
    int Stage => Array.FindIndex(Stages, end => Second < end);
    /// <summary>Guilds that have bid can fight now.</summary>
    public bool IsFightTime => Stage == 2;
    public int SecondsLeft => Stages[Stage] - Second;

    public PlunderCityTpl[] All => [.. _world.Tables.Get<PlunderCityData>().GetData()];
    IEnumerable<Guild> Guilds => _world.Guilds.Ranked;

    public Guild? Holder(int city) => Guilds.FirstOrDefault(guild => guild.Cities.Contains(city));

    /// <summary>Who bids for a city, the highest first.</summary>
    public Guild[] Bidders(int city) =>
        [.. Guilds.Where(guild => guild.BidFor(city) > 0).OrderByDescending(guild => guild.BidFor(city)).ThenBy(guild => guild.CityBids[city].Time)];

    void Watch()
    {
        Follow();
        _world.After(1, Watch);
    }

    /// <summary>Lets happen what is due by now.</summary>
    void Follow()
    {
        if (_seen == (Round, Stage))
            return;
        _seen = (Round, Stage);
        foreach (var city in All)
        {
            var isOver = Bidders(city.ID).Any(guild => guild.CityBids[city.ID].Round != Round);
            if (isOver || State != GUILD_PLUNDER_STATE_AUCTION)
                foreach (var guild in Bidders(city.ID).Skip(Meeting))
                    TakeBack(guild, city.ID);
            if (isOver || State == GUILD_PLUNDER_STATE_CLOSE && !AwaitsFight(city))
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
        TellAll();
    }

    static void TakeBack(Guild guild, int city)
    {
        var price = guild.BidFor(city);
        guild.CityBids.Remove(city);
        guild.AddFunds(price);
    }

    // The fight

    /// <summary>Two guilds can still meet for it, and somebody plays one of their members.</summary>
    public bool AwaitsFight(PlunderCityTpl city) => _winner is null && IsUndecided(city.ID)
        && (_battles.ContainsKey(city.ID) || IsFightTime && Bidders(city.ID) is { Length: >= Meeting } bidders && !Array.TrueForAll(bidders, static guild => guild.IsScripted));

    bool IsUndecided(int city) => Bidders(city) is [var first, ..] && !first.CityBids[city].IsDecided;

    /// <summary>How the fight for a city stands, as clients know it.</summary>
    public MessageDefine.BattleState FightFor(PlunderCityTpl city) => _battles.TryGetValue(city.ID, out var battle)
        ? battle.IsFighting ? MessageDefine.BattleState.BATTLE_STATE_START : MessageDefine.BattleState.BATTLE_STATE_PREPARE
        : AwaitsFight(city) ? MessageDefine.BattleState.BATTLE_STATE_PREPARE : MessageDefine.BattleState.BATTLE_STATE_END;

    /// <summary>Brings somebody to the fight, or tells by which notice he can't come.</summary>
    internal int? Join(Player player, PlunderCityTpl city)
    {
        Follow();
        if (player.Guild is not { } guild)
            return GuildNotice.NoGuild;
        if (!player.CanGo)
            return BattleNotice.NotFromHere;
        var bidders = Bidders(city.ID);
        if (!AwaitsFight(city) || !bidders.Contains(guild))
            return BattleNotice.NotYourCity;
        if (!_battles.TryGetValue(city.ID, out var battle))
        {
            // Whoever holds it defends it; otherwise the higher bid does.
            var holder = Array.IndexOf(bidders, Holder(city.ID));
            _battles[city.ID] = battle = new(_world, city, attacker: bidders[holder == 1 ? 0 : 1], defender: bidders[holder == 1 ? 1 : 0], player.Level);
            TellAll();
        }
        return battle.Join(player);
    }

    /// <summary>The fight is over. Without a winner, as when all have left, the bids decide.</summary>
    internal void End(CityBattle battle, Guild? winner)
    {
        if (!_battles.Remove(battle.City.ID) || !IsUndecided(battle.City.ID))
            return;
        GiveAway(battle.City, winner);
        TellAll();
    }

    void TellAll()
    {
        foreach (var guild in Guilds)
            guild.Changed(); // bids, bets or cities of any
        foreach (var player in _world.Players.ToArray())
            player.TellCityAuction();
    }

    /// <summary>It gets its guild: the one that has won or, where nobody fought, the one that has bid more. Between guilds that nobody plays it is open.</summary>
    void GiveAway(PlunderCityTpl city, Guild? winner = null)
    {
        var bidders = Bidders(city.ID);
        if (bidders.Length == 0 || bidders[0].CityBids[city.ID].IsDecided)
            return;
        if (winner is not null ? winner != bidders[0] : (_winner ?? (Array.TrueForAll(bidders, static guild => guild.IsScripted) ? _world.Random.Next(Meeting) : 0)) != 0)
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
        foreach (var player in guild.Members.Where(guild.IsPlayed).Select(member => _world.PersonById(member.Uid)).OfType<Player>().ToArray())
            player.Post("Tib", letter, $"{letter},{player.Name},{city}", things.Capitals, things.Items);
    }

    void PayHolders()
    {
        foreach (var guild in Guilds.Where(guild => guild.Cities.Count > 0 && guild.CitiesPaid != Round).ToArray())
        {
            var held = Array.FindAll(All, city => guild.Cities.Contains(city.ID));
            guild.CitiesPaid = Round;
            guild.AddFunds(Math.Clamp(guild.MostFunds - guild.Funds, 0, held.Sum(static city => city.GuildCapital)));
        }
    }

    // What a city earns for members waits on the map

    /// <summary>Cities change hands in the evening, and from then on another day counts.</summary>
    long IncomeDay => (Now - MeetFrom) / Day;

    /// <summary>0 for nothing, 1 for what a player can take, 2 for what he has taken.</summary>
    public int IncomeOf(Player player, PlunderCityTpl city) => player.Guild is not { } guild || !guild.Cities.Contains(city.ID) || AwaitsFight(city) ? 0
        : player.Own<CityIncome>().Taken.GetValueOrDefault(city.ID, -1) == IncomeDay ? 2 : 1;

    internal bool TakeIncome(Player player, PlunderCityTpl city)
    {
        Follow();
        if (IncomeOf(player, city) != 1)
            return false;
        var income = player.Own<CityIncome>();
        income.Taken[city.ID] = IncomeDay;
        income.Changed();
        player.GiveReward(city.RewardID);
        return true;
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

    /// <summary>
    /// Goes on to when bids are taken, when players guess, or when that is over and guilds can fight. Once more, and the day's fights are over, too. With a winner the
    /// first or second guild has what is open, and nobody fights.
    /// </summary>
    [Command("cities auction|guess|over [WINNER]")]
    static void GoOn(Player player, string to, int winner = 0)
    {
        var cities = player.World.Cities;
        cities.Follow(); // the world may have begun a moment ago
        cities._winner = winner > 0 ? winner - 1 : null;
        var stage = to switch { "auction" => 0, "guess" => 1, _ when cities.Stage >= 2 => 3, _ => 2 };
        do
        {
            if (cities.Stage != stage)
                cities._ahead += cities.SecondsLeft;
            cities.Follow();
        }
        while (cities.Stage != stage);
    }
}

/// <summary>The cities whose income a player has taken, and on which day.</summary>
public sealed class CityIncome : Kept
{
    public Dictionary<int, long> Taken { get; set; } = [];
}
