namespace Vela.Server;

/// <summary>The prices of the market, and what has become of them since they moved last.</summary>
public sealed class MarketPrices : Kept
{
    /// <summary>By which share each good is dearer than usual.</summary>
    public Dictionary<int, float> Rates { get; set; } = [];
    /// <summary>How many were bought of each good, less those that were sold.</summary>
    public Dictionary<int, int> Demand { get; set; } = [];
    /// <summary>In seconds.</summary>
    public long Moved { get; set; }
    /// <summary>The good that gets dearer next.</summary>
    public int Coming { get; set; }
}

/// <summary>
/// Goods whose prices live: every ten minutes each goes up with what was bought, down with what was sold, and a little by chance, and drifts back to what is usual.
/// Trader Pim hears of some before.
/// </summary>
public sealed class Market
{
    const int Period = 600, SecondsBetweenLooks = 5, SecondsBetweenWords = 45;
    const float Drift = .75f, PerPiece = .01f, ByChance = .08f, News = .2f;
    const int MostOfScripted = 8;
    /// <summary>Who has ears for the market, and how many lines he has for it.</summary>
    const int Pim = 600102, Lines = 3;

    readonly World _world;
    readonly MarketPrices _prices;
    double _nextWord;
    int _words;

    internal Market(World world)
    {
        (_world, _prices) = (world, world.Own<MarketPrices>());
        if (_prices.Moved == 0)
            Move();
        Look();
    }

    CommerceItemTpl[] Goods => [.. _world.Tables.Get<CommerceItemData>().GetData()];

    public long NextMove => _prices.Moved + Period;
    public float RateOf(int good) => _prices.Rates.GetValueOrDefault(good);

    /// <param name="count">Below 0 for what is sold to it.</param>
    public void Count(int good, int count)
    {
        _prices.Demand[good] = _prices.Demand.GetValueOrDefault(good) + count;
        _prices.Changed();
    }

    /// <summary>For the console.</summary>
    internal void Set(int good, float rate)
    {
        _prices.Rates[good] = Math.Clamp(rate, TradeRules.LowestRate, TradeRules.HighestRate);
        Tell();
    }

    void Look()
    {
        if (_world.IsOver(_prices.Moved, Period))
            Move();
        if (_world.Time >= _nextWord)
        {
            _nextWord = _world.Time + SecondsBetweenWords;
            Mention();
        }
        _world.After(SecondsBetweenLooks, Look);
    }

    internal void Move()
    {
        var goods = Goods;
        foreach (var good in goods)
        {
            var others = _world.Random.Next(-MostOfScripted, MostOfScripted + 1); // scripted players trade here, too
            var rate = RateOf(good.ID) * Drift + (_prices.Demand.GetValueOrDefault(good.ID) + others) * PerPiece + (_world.Random.NextSingle() * 2 - 1) * ByChance + (good.ID == _prices.Coming ? News : 0);
            _prices.Rates[good.ID] = MathF.Round(Math.Clamp(rate, TradeRules.LowestRate, TradeRules.HighestRate), 2);
        }
        var heard = Array.FindAll(goods, good => good.BaseValue > 0 && good.ID != _prices.Coming && RateOf(good.ID) < TradeRules.HighestRate - News);
        _prices.Coming = heard.Length == 0 ? 0 : heard[_world.Random.Next(heard.Length)].ID;
        _prices.Demand.Clear();
        _prices.Moved = _world.Milliseconds / 1000;
        Tell();
    }

    /// <summary>Whoever has asked for the prices sees the new ones at once.</summary>
    void Tell()
    {
        _prices.Changed();
        foreach (var player in _world.Players)
            if (player.WatchesMarket)
                player.TellPrices();
    }

    void Mention()
    {
        if (_world.Tables.Get<CommerceItemData>().GetTemplate(_prices.Coming, allowNull: true) is { BaseValue: > 0 and var line } && _world.Players.FirstOrDefault(static player => player.HasClient) is not null)
            foreach (var pim in _world.Players.Where(static player => player.HasClient).Select(static player => player.Room!).Distinct().SelectMany(static room => room.Actors).OfType<Npc>().Where(static npc => npc.Kind.ID == Pim).ToArray())
                pim.Object.Set("IsTalk", ++_words * Lines + line - 1); // clients hear of changes only
    }
}

public sealed partial class World
{
    public Market Market => field ??= new(this);
}
