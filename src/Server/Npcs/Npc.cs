namespace Vela.Server;

/// <summary>A monster, a villager or a thing that stands in a scene.</summary>
public sealed partial class Npc : Actor
{
    const int FirstFunction = 200; // types from here on only have a function

    const double SecondsAsBody = 4;
    /// <summary>Those who fought it may still ask about it for a while.</summary>
    const double SecondsRemembered = 60;

    readonly NpcAttributePackTpl? _strength;
    readonly Vector2 _home;

    public Npc(World world, NpcTpl kind, Vector2 home) : base(world)
    {
        Kind = kind;
        _home = home;
        _strength = world.Tables.Get<NpcAttributePackData>().GetTemplate(kind.NpcBasePackage, allowNull: true);
        Object.Set("Type", NpcType);
        Object.SetWide("Name", kind.ID.ToString()); // clients have their own texts
        Object.Set("Config", kind.ID.ToString());
        Object.Set("Script", kind.sScript);
        Object.Set("Level", kind.Level);
        Object.Set("Camp", kind.Camp);
        Object.Set("MaxHP", _strength?.MaxHP ?? 1);
        Object.Set("HP", MaxHP);
        if (IsFlag)
            Object.SetWide("GuildName", Owner);
        Object.Set("CantBeAttack", HasToBeCaught ? 1 : 0);
        Object.Set("BornState", CanFight ? 0 : 1); // villagers were always there
        Object.Set("NpcDeadTime", IsBoss ? 1 : 0);
        UsualSpeed = WalkingSpeed;
        ObjectProperties.OfAll.Complete(Object);
        ObjectProperties.OfNpcs.Complete(Object);
    }

    public NpcTpl Kind { get; }
    /// <summary>Whose victory it was.</summary>
    public Actor? Killer { get; private set; }
    /// <summary>Seconds until another one takes a dead one's place; 0 for never.</summary>
    public float Return { get; init; }

    public override int Attack => (int)((_strength?.Attack ?? 0) * _growth);
    public override int Defend => (int)((_strength?.Defend ?? 0) * _growth);
    private protected override long MostForBuffs => Math.Min(MaxHP, Level * 2500L);
    private protected override bool MayDieOfBuffs => CanFight;
    private protected override float Girth => Math.Max(base.Girth, Kind.CollideRadius / 2f);
    private protected override float Length => Math.Max(Girth, .9f);
    public bool IsBoss => Kind.NpcType is 3 or 8;
    /// <summary>A beast with a name waits for somebody who seeks it: scripted players leave it alone.</summary>
    public bool HasName => Kind.NpcType == 2;
    public bool CanFight => Kind.NpcType is > 0 and < FirstFunction && !IsCart;

    /// <summary>Brings all who live in a scene.</summary>
    internal static IEnumerable<Npc> Populate(Room room)
    {
        foreach (var spawn in room.World.Tables.Get<SpawnData>().QueryAll(spawn => spawn.Scene == room.Kind.ID))
            for (var i = 0; i < spawn.Count; i++)
                yield return Add(room, spawn.Npc, Lair(room, new(spawn.X, spawn.Z), spawn.Radius), float.DegreesToRadians(spawn.Turn), spawn.Return);
    }

    /// <summary>A place by chance with room around it: whoever lives between hives and fences could come to nobody.</summary>
    static Vector2 Lair(Room room, Vector2 middle, float radius)
    {
        const int mostTries = 8, directions = 8, open = 6;
        const float around = 3;
        var place = room.Near(middle, radius);
        for (var tries = 1; tries < mostTries && radius > 0 && !IsOpen(place); tries++)
            place = room.Near(middle, radius);
        return place;

        bool IsOpen(Vector2 from) => Enumerable.Range(0, directions).Count(i =>
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / directions);
            return from + new Vector2(sin, cos) * around is var to && room.Ground.Reach(from, to) == to;
        }) >= open;
    }

    public static Npc Add(Room room, int id, Vector2 place, float direction = 0, float secondsToReturn = 0)
    {
        place = room.Ground.Nearest(place);
        var npc = new Npc(room.World, KindOf(room.World, id), place) { Return = secondsToReturn };
        npc.SetPlace(place, direction);
        room.Enter(npc);
        return npc;
    }

    static NpcTpl KindOf(World world, int id) => world.Tables.Get<NpcData>().GetTemplate(id, allowNull: true) ?? world.Tables.Get<FuncNpcData>().GetTemplate(id, allowNull: true)
        ?? throw new ArgumentException($"there is no NPC {id}");

    public override bool IsEnemy(Actor other) => CanFight && other is Player;

    protected override void OnDied(Actor killer)
    {
        EndTurn();
        SendHelpersHome();
        if (killer is Player { HasClient: false } && _hunter is { HasClient: true } hunter && hunter.Room == Room)
            killer = hunter; // scripted players help, and take no victory away
        Killer = killer;
        if (IsBoss)
            Bosses.Fell(this, killer, SecondsAsBody + Return);
        if (killer is Player player)
            player.Win(this);
        CountAsBeaten();
        Go(SecondsAsBody);
    }

    /// <summary>It goes after a moment, and another one takes its place later.</summary>
    internal void Go(double seconds)
    {
        if (Room is not { } room)
            return; // it has gone with what it belonged to
        World.After(seconds, () => room.Leave(this));
        World.After(seconds + SecondsRemembered, Forget);
        var winners = IsDead && (IsBoss || HasName) ? _fighters.Select(static player => player.Uid).ToArray() : [];
        if (Return > 0)
            World.After(seconds + Return, () => ComeBack(room, Object.GetOrient(), winners, World.Time + LongestAway));
    }

    const double LongestAway = 180;

    /// <summary>A boss, or somebody with a name, doesn't stand there again while those who have beaten him look on, unless a task sends one of them.</summary>
    void ComeBack(Room room, float direction, string[] winners, double latest)
    {
        const double pause = 5;
        const float sight = 40;
        if (World.Time < latest && room.Players.Any(player => winners.Contains(player.Uid) && Vector2.Distance(player.Place, _home) < sight) && !room.Players.Any(player => player.IsSentTo(this, isByStory: false)))
        {
            Bosses.StaysAway(this, pause);
            World.After(pause, () => ComeBack(room, direction, winners, latest));
        }
        else
        {
            var next = Add(room, Kind.ID, _home, direction, Return);
            next._beatenBy = winners;
            if (_grownTo > 0)
                next.GrowTo(_grownTo);
        }
    }

    /// <summary>What it was goes back to where the next one takes it from.</summary>
    void Forget()
    {
        (Killer, _hunter) = (null, null); // players who may have left since
        var wasDead = IsDead;
        Object.Reset();
        if (wasDead)
            Object.Set("Dead", 1);
    }

    [Command("spawn NPC [N]")]
    static void AddByLine(Player player, int npc, int count = 1)
    {
        const int most = 300;
        if (count > most - player.Room!.Actors.Count())
            throw new ArgumentException($"there is room for {most} beings");
        for (var i = 0; i < count; i++)
            Add(player.Room!, npc, player.Room!.Near(player.Place, 5 + MathF.Sqrt(count)));
    }

    /// <summary>All monsters near the player die by its hand.</summary>
    [Command("kill [DISTANCE]")]
    static void KillByLine(Player player, float distance = 15)
    {
        foreach (var npc in player.Room!.Actors.OfType<Npc>().Where(npc => npc.CanFight && npc.DistanceTo(player) <= distance).ToArray())
            npc.Die(player);
    }
}
