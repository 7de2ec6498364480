namespace Vela.Server;

/// <summary>
/// Those who wait for a battle. Once the first has waited long enough all are asked whether they still want to, and those who do go there together: the
/// battle finds others to make its sides complete.
/// </summary>
/// <param name="ask">Asks one, who has <see cref="SecondsToAnswer"/> to answer.</param>
/// <param name="drop">Tells one that the waiting is over: by a battle, or because nothing came of it.</param>
/// <param name="begin">Begins a battle with some.</param>
sealed class BattleQueue(World world, Action<Player> ask, Action<Player> drop, Action<Player[]> begin)
{
    public const int SecondsToAnswer = 15;
    /// <summary>What players are told that it may take; mostly it is less.</summary>
    public const int LongestWait = 60;
    const double SecondsToFindOthers = 5, SecondsBetweenLooks = .25;

    sealed class Waiting(Player player, double since)
    {
        public readonly Player Player = player;
        public readonly double Since = since;
        public double Asked;
        public bool Agrees;
        /// <summary>It was on its way when it was asked, and is there.</summary>
        public bool Arrives, HasArrived;
    }

    readonly List<Waiting> _waiting = [];

    public bool Has(Player player) => _waiting.Exists(one => one.Player == player);
    public int SecondsLeft(Player player) => _waiting.Find(one => one.Player == player) is { } found ? Math.Max(1, (int)(found.Since + LongestWait - world.Time)) : 0;

    public void Add(Player player)
    {
        if (Has(player))
            return;
        _waiting.Add(new(player, world.Time));
        if (_waiting.Count == 1)
            world.After(SecondsBetweenLooks, Look);
    }

    public void Remove(Player player)
    {
        if (_waiting.RemoveAll(one => one.Player == player) > 0)
            drop(player);
    }

    public void Answer(Player player, bool agrees)
    {
        if (_waiting.Find(one => one.Player == player && one.Asked > 0) is not { } found)
            return;
        found.Agrees = agrees;
        if (!agrees)
            Remove(player);
    }

    void Look()
    {
        foreach (var one in _waiting.Where(static one => one is { Asked: > 0, HasArrived: false }))
            if (one.Player.IsArriving)
                (one.Asked, one.Arrives) = (world.Time, true); // it reads the question when the scene is there; the others don't wait for another journey
            else
                one.HasArrived = one.Arrives;
        foreach (var gone in _waiting.FindAll(one => !one.Player.CanWait || one.Player.Team is not null || one.Asked > 0 && !one.Agrees && world.Time > one.Asked + SecondsToAnswer))
        {
            Remove(gone.Player);
            gone.Player.Notify(BattleNotice.WithoutYou);
        }
        var asked = _waiting.FindAll(static one => one.Asked > 0);
        if (asked.Count > 0 && asked.TrueForAll(static one => one.Agrees && one.Player.CanGo))
        {
            foreach (var one in asked)
                Remove(one.Player);
            World.Safely(() => begin([.. asked.Select(static one => one.Player)]));
        }
        else if (asked.Count == 0 && _waiting.Exists(one => world.Time >= one.Since + SecondsToFindOthers))
            foreach (var one in _waiting)
            {
                one.Asked = world.Time;
                ask(one.Player);
            }
        if (_waiting.Count > 0)
            world.After(SecondsBetweenLooks, Look);
    }

    /// <summary>All are asked at once.</summary>
    public void Hurry()
    {
        foreach (var one in _waiting.Where(static one => one.Asked == 0))
        {
            one.Asked = world.Time;
            ask(one.Player);
        }
    }
}
