namespace Vela.Server;

/// <summary>
/// A cart on its way to the buyer. It only goes on beside its player, and stands while robbers are at it. Whoever stays away for
/// long loses it; a lost connection is no matter until then.
/// </summary>
sealed class Convoy
{
    const double SecondsBetweenLooks = .5, Patience = 90, RobbersStay = 1;
    const float Beside = 16, LagsBehind = 7, Arrived = 1.5f, Hideout = 7, Speed = 2.4f;

    string _owner;
    readonly CartWayTpl[] _way;
    readonly List<Npc> _robbers = [];
    int _step;
    double _lastSeen;

    internal Convoy(Player owner, CartTpl kind, int row)
    {
        (_owner, Kind, Row) = (owner.Name, kind, row);
        World = owner.World;
        _way = [.. World.Tables.Get<CartWayData>().GetData().OrderBy(static part => part.ID)];
        Cart = Npc.Add(owner.Room!, kind.Npc, PlaceOf(_way[0]), _way.Length > 1 ? Actor.Direction(PlaceOf(_way[0]), PlaceOf(_way[1])) : 0);
        Cart.Load(owner.Name, Speed);
        _lastSeen = World.Time;
        World.Convoys[_owner] = this;
        World.After(SecondsBetweenLooks, Look);
    }

    World World { get; }
    public CartTpl Kind { get; }
    /// <summary>Its place among the carts on offer.</summary>
    public int Row { get; }
    public Npc Cart { get; }
    internal bool IsOnItsWay => _step > 0;

    void Look()
    {
        if (World.Convoys.GetValueOrDefault(_owner) != this)
            return;
        var owner = World.Players.FirstOrDefault(player => player.HasClient && player.Name == _owner);
        if (owner is { IsDead: false } && owner.Room == Cart.Room && owner.DistanceTo(Cart) < Beside)
            _lastSeen = World.Time;
        _robbers.RemoveAll(static robber => robber.IsDead || robber.Room is null);
        if (Cart.IsDead || World.Time - _lastSeen > Patience)
        {
            End(owner, ConvoyStage.CONVOY_STAGE_FAILUER);
            return;
        }
        if (_robbers.Count > 0 || _lastSeen < World.Time)
            Cart.Stand();
        else if (_step == _way.Length)
        {
            End(owner, ConvoyStage.CONVOY_STAGE_SUCCESS);
            return;
        }
        else if (PlaceOf(_way[_step]) is var aim && Cart.DistanceTo(aim) > Arrived)
            Cart.Approach(aim);
        else
            MeetRobbers(_way[_step++]);
        if (_lastSeen == World.Time)
            Tell(owner!, comes: owner!.DistanceTo(Cart) > LagsBehind && !owner.IsMoving && owner.Object.Int("FightState") == 0);
        World.After(SecondsBetweenLooks, Look);
    }

    void MeetRobbers(CartWayTpl part)
    {
        for (var i = 0; i < part.Count; i++)
        {
            var robber = Npc.Add(Cart.Room!, part.Robber, Cart.Room!.Near(Cart.Place, Hideout));
            robber.Loot = Cart;
            _robbers.Add(robber);
        }
    }

    static Vector2 PlaceOf(CartWayTpl part) => new(part.X, part.Z);

    /// <summary>Where it is: a place beside the horse, so that nobody walks into the load.</summary>
    /// <param name="comes">The role goes there by itself.</param>
    internal void Tell(Player owner, bool comes)
    {
        const float aside = 3;
        var (sin, cos) = MathF.SinCos(Cart.Object.GetOrient());
        var place = Cart.Place + new Vector2(cos, -sin) * aside;
        owner.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_LOCATION_CONVOY, 0, place.X, place.Y, comes ? Kind.Task : 0);
    }

    internal void Rename(string owner)
    {
        World.Convoys.Remove(_owner);
        World.Convoys[_owner = owner] = this;
        Cart.Load(owner, Speed);
    }

    internal void Lose() => Cart.Die(Cart);

    /// <summary>Its player goes for another one.</summary>
    internal void Leave(Player owner) => End(owner, ConvoyStage.CONVOY_STAGE_FAILUER);

    void End(Player? owner, ConvoyStage stage)
    {
        World.Convoys.Remove(_owner);
        foreach (var robber in _robbers)
            robber.Go(RobbersStay);
        if (!Cart.IsDead)
            Cart.Go(stage == ConvoyStage.CONVOY_STAGE_SUCCESS ? Patience / 10 : 0);
        (owner ?? World.Person(_owner))?.EndConvoy(this, stage); // also of whoever stays away
    }
}

public sealed partial class World
{
    /// <summary>Carts on their way, by the names of their players.</summary>
    internal Dictionary<string, Convoy> Convoys { get; } = [];
}

public sealed partial class Npc // carts, and those who are after them
{
    public bool IsCart => Kind.sScript == "ConvoyNpc";

    /// <summary>The cart that it robs, unless somebody fights it.</summary>
    internal Npc? Loot { get; set; }

    internal void Load(string owner, float speed)
    {
        Object.SetWide("ConvoyPlayer", owner);
        Object.Set("CantBeAttack", 1); // not by players
        UsualSpeed = speed;
    }
}
