namespace Vela.Server;

/// <summary>
/// A scene that some players have for themselves until it ends: a trial, a battle, a wedding, the hall of a guild. Whoever leaves it,
/// loses the connection in it or sees its end stands again where it came from. <see cref="World.Open(int, IEnumerable{Player})"/> makes one.
/// </summary>
public sealed class Run
{
    const double SecondsBetweenLooks = 1, SecondsToCome = 60;
    const float RoomToArrive = 2.5f;

    readonly Predicate<Player> _mayEnter;
    double _endsEmpty;

    internal Run(Room room, Predicate<Player> mayEnter)
    {
        (Room, _mayEnter, Id) = (room, mayEnter, (int)room.World.NewId().m_nIdent);
        _endsEmpty = World.Time + SecondsToCome;
        World.After(SecondsBetweenLooks, Look);
    }

    World World => Room.World;
    /// <summary>By this a role knows that it was here when it lost the connection.</summary>
    internal int Id { get; }
    public Room Room { get; }
    public IEnumerable<Player> Players => Room.Players;
    public bool IsOver { get; private set; }

    /// <summary>What the players pass here, if it ends by itself.</summary>
    public Outing? Outing { get; internal set; }

    /// <summary>What each player has done to others here, whatever becomes of his line or his name.</summary>
    public Dictionary<Profile, long> Damage { get; } = [];
    /// <summary>Whoever has done most comes first.</summary>
    internal (Profile Who, long Damage)[] Ranking => [.. Damage.Select(static done => (done.Key, done.Value)).OrderByDescending(static done => done.Value)];
    /// <summary>Against whom it counts.</summary>
    public Predicate<Actor> Counts { get; set; } = static _ => true;

    /// <summary>Whoever loses the connection here may go on here.</summary>
    public bool TakesBack { get; set; }
    /// <summary>It waits for players however long there are none. Any other run ends when all have gone.</summary>
    public bool Stays { get; set; }

    /// <summary>Those of them, by their ids, who lost the connection here and aren't back.</summary>
    internal IEnumerable<Player> Missing(IEnumerable<string> ids) =>
        ids.Select(World.KnownById).Where(other => other is { IsOnline: false, IsScripted: false } && Player.WasIn(other, this)).Select(static other => other!.Player);

    /// <summary>The same with those who are here: to whom something is due when it ends.</summary>
    internal Player[] Those(IReadOnlyCollection<string> ids) => [.. Players.Where(player => ids.Contains(player.Uid)), .. Missing(ids)];

    /// <summary>Whether it is for that player. All ways into the scene ask this.</summary>
    public bool MayEnter(Player player) => !IsOver && _mayEnter(player);

    /// <summary>False for somebody whom it isn't for.</summary>
    /// <param name="place">If it isn't named, where players come into the scene.</param>
    /// <param name="direction">If it isn't named, sides look at each other.</param>
    public bool Enter(Player player, Vector2? place = null, float? direction = null)
    {
        if (!MayEnter(player))
            return false;
        var side = Outing?.SideOf(player) ?? 0;
        var at = place ?? Room.Near(player.Arrival(Room.Kind.ID, side), RoomToArrive);
        player.Enter(Room, at, direction ?? (side == 0 ? 0 : MathF.Atan2(-at.X, -at.Y)));
        return true;
    }

    /// <summary>Brings one back to where it came from, alive.</summary>
    public void Leave(Player player)
    {
        if (player.Room != Room)
            return;
        player.StandUp();
        if (player.HasPlace)
            player.Return();
        else
            player.Leave(); // somebody who was made for this run
    }

    /// <summary>Brings all back. Nothing of the scene is left.</summary>
    public void End()
    {
        if (IsOver)
            return;
        IsOver = true;
        foreach (var player in Players.ToArray())
            World.Safely(() => Leave(player));
        World.Close(Room);
    }

    void Look()
    {
        if (IsOver)
            return;
        if (Players.Any(static player => player.HasClient))
            _endsEmpty = World.Time + (TakesBack ? SecondsToCome : 0);
        else if (World.Time >= _endsEmpty && !Stays)
        {
            End();
            return;
        }
        World.After(SecondsBetweenLooks, Look);
    }
}
