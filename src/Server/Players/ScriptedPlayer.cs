namespace Vela.Server;

/// <summary>
/// A player whom nobody plays: strolls about, fights monsters and talks, so that the world isn't empty. It goes the ways
/// of real ones, so features meet no difference; what their messages ask of it they may answer in methods with
/// <see cref="ScriptedAnswerAttribute"/>.
/// </summary>
public sealed partial class ScriptedPlayer : Player
{
    const double SecondsBetweenThoughts = .7;
    const float Territory = 30;
    const int LowestLevel = 3;
    internal const int RookLevel = 14;
    /// <summary>So near somebody else, beasts are his: nobody likes to queue for foxes.</summary>
    const float ElbowRoom = 12;
    const float WorthTheWay = .5f;

    static readonly (string Name, int Job, int Sex)[] Cast = [("Mira", 1, 2), ("Toren", 4, 1), ("Isolde", 5, 2), ("Bram", 1, 1), ("Wen", 4, 2), ("Oskar", 5, 1)];

    static readonly MessageHandlers<ScriptedAnswerAttribute, Action<ScriptedPlayer, Args>> Answers = new();

    /// <summary>Where it lives: it may have followed others elsewhere.</summary>
    Room? _home;
    int _usualLevel;
    double _nextThought;
    Actor? _prey;

    ScriptedPlayer(World world) : base(world, client: null) { }

    /// <summary>One of them has this name, in whatever letters.</summary>
    internal static bool IsCalled(string name) => Cast.Select(static one => one.Name).Append(Robber).Append(Rival).Contains(name, StringComparer.OrdinalIgnoreCase);

    /// <summary>Some of them come into a scene, one after the other as they are asked for, and each in parts: the first one runs much for the first time.</summary>
    internal static IEnumerable<ScriptedPlayer> Populate(Room room, int count)
    {
        const int friends = 3; // from here on two of them are
        ScriptedPlayer? before = null;
        for (var i = 0; i < count; i++)
        {
            var (name, job, sex) = Cast[i % Cast.Length];
            var player = Make(room, i < Cast.Length ? name : $"{name} {i / Cast.Length + 1}", job, sex, level: Math.Max(room.Kind.LowLevel, LowestLevel) + i % 5);
            while (player.PrepareNext())
                yield return player;
            foreach (var _ in player.Arrive(room))
                yield return player;
            if (i == friends + 1)
                FormTeam(before!, player);
            before = player;
            yield return player;
        }
        if (count > friends && room.Kind.ID == Meadow)
        {
            AddRook(room, Haunt, RookLevel);
            BeginVisits(room.World);
        }
        if (count > friends && room.Kind.ID == Tarn)
            AddRival(room, Watch);
    }

    public static ScriptedPlayer Add(Room room, string name, int job, int sex, int level)
    {
        var player = Make(room, name, job, sex, level);
        foreach (var _ in player.Arrive(room)) { }
        return player;
    }

    static ScriptedPlayer Make(Room room, string name, int job, int sex, int level)
    {
        var player = new ScriptedPlayer(room.World) { _home = room.Run is null ? room : null, _usualLevel = level };
        player.Create(name, job, sex);
        player.Object.Set("Level", level);
        player.RememberPlayers();
        player.DressUp();
        player._nextLine = room.World.Time + 5 + 30 * room.World.Random.NextDouble();
        return player;
    }

    IEnumerable<Player> Arrive(Room room)
    {
        Enter(room, room.Near(Vector2.Zero, Territory / 2, dry: true));
        return BecomeReady();
    }

    public override void SendCustom(CallbackDefine command, params Args arguments) =>
        Answers.Find((int)command, arguments is [int sub, ..] ? sub : null)?.Invoke(this, arguments);

    internal override void Tick(float seconds)
    {
        base.Tick(seconds);
        if (World.Time < _nextThought)
            return;
        if (IsInBattle)
        {
            ThinkInBattle(_tactics!);
            return;
        }
        _nextThought = World.Time + SecondsBetweenThoughts * (1 + World.Random.NextDouble());
        if (IsDead)
        {
            if (World.Random.Next(8) == 0)
                Revive();
            return;
        }
        if (IsHeld)
            return; // it thinks about what it did
        if (IsTimeToGo)
        {
            GoAway();
            return;
        }
        if (Abduction is not null)
            return;
        if (_skit is not null)
        {
            _skit.Go(this);
            return;
        }
        Chat();
        BeginSkit();
        if (WeddingParty?.StandsBeside(this) == true || FollowLeader())
            return;
        if (Team is null && Room!.Run is null && _home is not null && Room != _home)
        {
            Enter(_home, _home.Near(Vector2.Zero, Territory / 2, dry: true));
            return;
        }
        if (_prey is Npc beast && (beast.IsBoss ? Room!.Players.Any(player => player.IsSentTo(beast)) : IsSomebodyElses(beast, only: static other => other is not ScriptedPlayer)))
            _prey = null; // somebody who plays has come, and a boss is for all, unless the story asks for him
        FindVictim();
        if (_prey is { IsDead: false } prey && prey.Room == Room && IsEnemy(prey))
            Fight(prey);
        else if (!IsMoving && World.Random.Next(3) == 0)
        {
            _prey = !IsFlying && HuntsHere && World.Random.Next(2) == 0 ? Room!.Actors.OfType<Npc>().Where(MayHunt).OrderBy(DistanceTo).FirstOrDefault(IsThisSideOfTheWater) : null;
            if (_prey is null)
                Stroll();
        }
    }

    bool MayHunt(Npc npc) => IsEnemy(npc) && !npc.IsDead && !npc.HasName && DistanceTo(npc) < Territory && !IsSomebodyElses(npc) && !Room!.Players.Any(player => player.IsSentTo(npc));
    bool IsThisSideOfTheWater(Npc prey) => Vector2.Distance(Room!.Ground.Reach(Place, prey.Place, dry: true), prey.Place) < 1;

    /// <summary>Others hunt there already: the world is wide enough.</summary>
    bool IsSomebodyElses(Npc prey, Predicate<Player>? only = null) =>
        Room!.Players.Any(other => other != this && (Team is null || other.Team != Team) && only?.Invoke(other) != false && other.DistanceTo(prey) < ElbowRoom);

    /// <summary>Goes somewhere: on foot, on its horse, or through the air for those who can.</summary>
    void Stroll()
    {
        const float cruisingHeight = 9;
        var aim = Room!.Near(_haunt ?? Vector2.Zero, _haunt is null ? Territory : Sight, dry: true);
        var ground = Room.Ground;
        if (IsFlying)
        {
            if (!ground.IsDry(Place)) // no landing in a lake
            {
                Go(aim, Direction(Place, aim), except: null);
                return;
            }
            Land();
        }
        else if (World.Random.Next(3) > 0)
            Mount();
        else
        {
            Dismount();
            if (_haunt is null && World.Random.Next(2) == 0 && TakeOff())
            {
                Height = cruisingHeight;
                Go(aim, Direction(Place, aim), except: null);
                return;
            }
        }
        WalkTo(ground.IsDry(Place) ? ground.Reach(Place, aim, dry: true) : aim); // nobody strolls through a lake
    }

    void Fight(Actor prey)
    {
        if (prey is Npc { IsHushed: true })
        {
            Stand();
            return;
        }
        if (!Reaches(prey, Place))
        {
            if (!CloseInOn(prey))
                _prey = null;
            return;
        }
        if (IsMoving && Reaches(prey, Destination)) // first it takes its place
            return;
        if (IsCrowded(prey) && (FightsFromAfar && Team is not null || World.Random.Next(3) > 0) && CloseInOn(prey) && DistanceTo(Destination) > WorthTheWay) // two who strike from one spot can't be told apart
            return;
        if (IsRiding)
            Dismount();
        var usable = Skills.Items.Select(static skill => skill.Text("Config")).ToArray();
        if (usable.Length > 0 && usable[World.Random.Next(usable.Length)] is var skill && UseSkill(skill, prey.Place))
            Hit(skill, number: -1, prey);
    }

    [Command("crowd N")]
    static void AddByLine(Player player, int count)
    {
        const int most = 200; // more would stop the game for everybody
        if (count > most - player.Room!.Players.Count())
            throw new ArgumentException($"there is room for {most} players");
        foreach (var _ in Populate(player.Room, count)) { }
    }
}
