namespace Vela.Server;

/// <summary>
/// All that players have on sale. It stays there for a day, also while they are away, and what it brings waits for them. Rare things only show themselves at first,
/// so that everybody has a chance.
/// </summary>
public sealed class AuctionHouse
{
    const int StallSeconds = 24 * 3600, ShowSeconds = 5 * 60;
    /// <summary>How long scripted players wait with the same thing, and how long a rare one stays before it is offered anew.</summary>
    const int RestSeconds = 180, RareSeconds = 900;

    readonly World _world;
    readonly Rows<Stall> _stalls;
    readonly Dictionary<int, long> _rests = []; // since when scripted players wait to sell the same again
    /// <summary>How things are traded, by item and colour: thousands on sale are of a few kinds.</summary>
    readonly Dictionary<(string, int), AuctionItemTpl?> _known = [];
    long _last;

    internal AuctionHouse(World world)
    {
        (_world, _stalls) = (world, world.Rows<Stall>());
        _last = _stalls.Select(static stall => stall.Number).DefaultIfEmpty().Max();
        foreach (var stall in _stalls)
            if (stall.Row == 0)
                ScriptedPlayer.Notice(world, stall);
    }

    long Now => _world.Milliseconds / 1000;

    public AuctionItemTpl? RowOf(Stall stall)
    {
        if (stall.Trade is null && !_known.TryGetValue((stall.Item, stall.Color), out stall.Trade))
            _known[(stall.Item, stall.Color)] = stall.Trade = RowOf(stall.Item, stall.Color);
        return stall.Trade;
    }

    public AuctionItemTpl? RowOf(string item, int color) => _world.Tables.Get<AuctionItemData>().Find(item, color, _world.Tables.Get<EquipData>());

    /// <summary>By its kind: it can be taken back also when pets of this kind are no longer traded.</summary>
    public bool IsPet(Stall stall) => int.TryParse(stall.Item, out var kind) && _world.Tables.Get<PetConfigData>().HasTemplate(kind);

    /// <summary>Nobody can buy it any more: the seller may take it back, or put it on sale again.</summary>
    public bool IsOver(Stall stall) => _world.IsOver(stall.Began, stall.Row == 0 || RowOf(stall)?.IsRare != 1 ? StallSeconds : RareSeconds);
    public long EndOf(Stall stall) => stall.Began + StallSeconds;

    /// <summary>Until then it only shows itself; 0 when it can be bought.</summary>
    public long ShownUntil(Stall stall) => RowOf(stall)?.IsRare == 1 && !_world.IsOver(stall.Began, ShowSeconds) ? stall.Began + ShowSeconds : 0;

    public IEnumerable<Stall> Of(Player seller) => _stalls.Where(stall => stall.Row == 0 && stall.Seller == seller.Uid);

    /// <summary>What everybody sees.</summary>
    /// <param name="visitor">Who looks: for him, scripted players fill their stalls.</param>
    public IEnumerable<Stall> OnSale(Player visitor)
    {
        Stock(visitor);
        return _stalls.Where(stall => !IsOver(stall) && RowOf(stall) is not null);
    }

    public Stall? Find(long number) => _stalls.Find(number.ToString());

    /// <param name="age">Seconds for which it has been there already.</param>
    public void Open(Stall stall, int age = 0)
    {
        _last = Math.Max(_last + 1, _world.Milliseconds);
        (stall.Id, stall.Began) = (_last.ToString(), Now - age);
        _stalls.Add(stall);
        if (stall.Row == 0)
            ScriptedPlayer.Notice(_world, stall);
    }

    /// <summary>Offers what is left once more, under another number.</summary>
    public void OpenAgain(Stall stall, int price)
    {
        _stalls.Remove(stall);
        Open(new()
        {
            Seller = stall.Seller, Slot = stall.Slot, Item = stall.Item, Color = stall.Color, Star = stall.Star, Whole = stall.Whole, Told = stall.Told, Count = stall.Left, Price = price,
        });
    }

    public void Close(Stall stall)
    {
        _stalls.Remove(stall);
        if (stall.Row != 0)
            _rests[stall.Row] = Now;
    }

    /// <summary>Somebody has bought some: the seller hears of it, also when he comes back.</summary>
    public void Sell(Stall stall, int count)
    {
        stall.Sold += count;
        if (stall.Left == 0)
            Close(stall);
        else
            stall.Changed();
        if (stall.Row == 0)
            _world.PersonById(stall.Seller)?.Earn(stall, count);
    }

    /// <summary>The role is no more, and its goods with it.</summary>
    internal void Forget(string seller)
    {
        foreach (var stall in _stalls.Where(stall => stall.Row == 0 && stall.Seller == seller).ToArray())
            _stalls.Remove(stall);
    }

    void Stock(Player visitor)
    {
        foreach (var row in _world.Tables.Get<AuctionSampleData>().GetData())
        {
            var stall = _stalls.FirstOrDefault(stall => stall.Row == row.ID);
            if (stall is not null && IsOver(stall) && _stalls.Remove(stall))
                Open(visitor.MakeSample(row));
            else if (stall is null && (!_rests.TryGetValue(row.ID, out var rests) || _world.IsOver(rests, RestSeconds)))
                Open(visitor.MakeSample(row), RowOf(row.Item, row.Color)?.IsRare == 1 && !_rests.ContainsKey(row.ID) ? row.ID % (RareSeconds / ShowSeconds) * ShowSeconds : 0); // there is always one to come
        }
    }
}

public sealed partial class World
{
    public AuctionHouse Auction => field ??= new(this);
}
