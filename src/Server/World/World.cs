namespace Vela.Server;

/// <summary>All scenes of the game with their time. It exists from the first player on, when the game's tables are there.</summary>
public sealed partial class World
{
    /// <summary>Seconds between two moments.</summary>
    const float TickLength = .05f;

    /// <summary>After a long pause it goes on from now.</summary>
    const double LongestDelay = 2;

    /// <summary>Seconds by which a machine may put its clock right without anybody having meant it.</summary>
    internal const int SmallStep = 60;

    readonly ServerSettings _settings;
    readonly List<Room> _rooms = [];
    readonly Dictionary<int, WeakReference<Ground>> _grounds = [];
    readonly PriorityQueue<Action, (double Time, int Order)> _later = new();
    readonly double _started = Clock.RealTime;
    int _orders;
    uint _lastId;
    int _lastTeam;
    long _lastCast;

    internal World(ServerSettings settings, Store store)
    {
        _settings = settings;
        Store = store;
        Random = new Random(settings.Seed);
        Messages = new ObjectMessages(Schema);
        Console = new ServerConsole(this);
        foreach (var (_, declare) in Marks.Calls<SchemaAttribute, Action<ServerSchema>>())
            declare(Schema);
        _movingIn = new(MoveIn());
        Roles = new(this);
    }

    public bool WelcomesNewcomers => _settings.WelcomesNewcomers;
    internal ServerWays Ways => _settings.Ways;
    internal Action<Player, int, ValueList>? Answer => _settings.Answer;
    public bool HandsOutPackages => _settings.Packages is not null;
    /// <summary>Where clients find this server: host and port.</summary>
    internal string Address { get; set; } = "";
    public ServerConsole Console { get; }
    public ServerSchema Schema { get; } = new();
    public ObjectMessages Messages { get; }
    public Random Random { get; }
    public Tables Tables { get; } = new();

    /// <summary>Seconds since it began.</summary>
    public double Time { get; private set; }

    /// <summary>Milliseconds by which clients are told when something ends.</summary>
    public long Milliseconds => (Utc - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>
    /// Seconds since a moment, which is given in seconds, too. One that is still to come was noted down while the clock ran ahead, and counts as long ago: nobody waits a year for it. All that
    /// lasts asks here, or <see cref="IsOver"/>.
    /// </summary>
    internal long SecondsSince(long moment) => moment > Seconds + SmallStep ? int.MaxValue : Seconds - moment;

    /// <summary>Whether so many seconds have passed since then.</summary>
    internal bool IsOver(long since, long seconds) => SecondsSince(since) >= seconds;

    /// <summary>The day, in a count that goes on. It begins at midnight here.</summary>
    public int Today => Date.DayNumber;
    public DateOnly Date => DateOnly.FromDateTime(Now);
    /// <summary>By the clock on the wall.</summary>
    public DateTime Now => Utc.ToLocalTime();
    /// <summary>Of the day, as clients reckon it, too.</summary>
    internal int SecondOfDay => (int)Now.TimeOfDay.TotalSeconds;
    /// <summary>Sunday is 0.</summary>
    internal int Weekday => (int)Now.DayOfWeek;

    /// <summary>The machine's clock. When that is put right by seconds this one just goes on: no day begins twice, and nothing ends before its time.</summary>
    DateTime Utc
    {
        get
        {
            var passed = DateTime.UnixEpoch.AddSeconds(Clock.RealTime);
            var apart = Clock.Now.ToUniversalTime() - passed;
            if ((apart - _apart).Duration().TotalSeconds >= SmallStep)
                _apart = apart;
            return (passed + _apart).AddSeconds(SecondsAhead);
        }
    }
    TimeSpan _apart;

    /// <summary>How far this clock is ahead of the machine's, as with players whose device goes wrong.</summary>
    public int SecondsAhead { get; set; }

    public IEnumerable<Player> Players => _rooms.SelectMany(static room => room.Players);

    public ObjectID NewId() => new(++_lastId, 1);

    public int NewTeamId() => ++_lastTeam;

    /// <summary>A number for one use of a skill.</summary>
    public long NewCast() => ++_lastCast;

    /// <summary>A line of the scene; it is made, with all who live there, when the first one asks.</summary>
    public Room Room(int sceneId, int branch = 1)
    {
        _village?.DoAll();
        if (_rooms.Find(r => r.Run is null && r.Kind.ID == sceneId && r.Branch == branch) is { } known)
            return known;
        var room = NewRoom(sceneId, branch);
        foreach (var _ in Populate(room)) { }
        return room;
    }

    Room NewRoom(int sceneId, int branch)
    {
        var room = BeginRoom(sceneId, branch);
        foreach (var _ in Npc.Populate(room)) { }
        return room;
    }

    Room BeginRoom(int sceneId, int branch)
    {
        var room = new Room(this, Tables.Get<SceneData>().GetTemplate(sceneId) ?? throw new ArgumentException($"there is no scene {sceneId}"), branch);
        _rooms.Add(room);
        return room;
    }

    IEnumerable<object> Populate(Room room) => ScriptedPlayer.Populate(room, _settings.ScriptedPlayers).Concat<object>(Statue.Populate(room));

    /// <summary>The scene that is made ahead.</summary>
    Parts? _village;

    /// <summary>Has a scene made in parts, before somebody asks for it, and first those who are known everywhere.</summary>
    internal void MakeAhead(int sceneId)
    {
        _village = new(Make());

        IEnumerable<object> Make()
        {
            while (_movingIn.DoNext())
                yield return this;
            var ground = GroundOf(Tables.Get<SceneData>().GetTemplate(sceneId)!.Resource);
            yield return ground;
            var room = BeginRoom(sceneId, branch: 1);
            GC.KeepAlive(ground); // until then nobody else holds it
            foreach (var one in Npc.Populate(room).Concat(Populate(room)))
                yield return one;
        }
    }

    /// <summary>False when nothing is left.</summary>
    internal bool MakeNextPart() => _village?.DoNext() == true;

    /// <summary>Nobody who plays is here yet.</summary>
    internal bool IsMaking => _village is { IsDone: false };

    /// <summary>What one can stand on; all rooms of the same ground share it.</summary>
    internal Ground GroundOf(int resource)
    {
        if (!_grounds.TryGetValue(resource, out var known) || !known.TryGetTarget(out var ground))
            _grounds[resource] = new(ground = new(resource));
        return ground;
    }

    /// <summary>A scene of their own for some players, who may enter it from now on.</summary>
    public Run Open(int sceneId, IEnumerable<Player> players)
    {
        var ids = players.Select(static player => player.Uid).ToHashSet(); // whoever loses the connection comes back as another object
        return Open(sceneId, player => ids.Contains(player.Uid));
    }

    /// <summary>A scene of their own for all who may enter it, as the members of a guild.</summary>
    public Run Open(int sceneId, Predicate<Player> mayEnter)
    {
        var room = NewRoom(sceneId, branch: 1);
        return room.Run = new Run(room, mayEnter);
    }

    internal void Close(Room room) => _rooms.Remove(room);
    public int RoomCount => _rooms.Count;

    /// <summary>The runs that a player may enter now.</summary>
    public IEnumerable<Run> RunsFor(Player player) => _rooms.Select(static room => room.Run).OfType<Run>().Where(run => run.MayEnter(player));

    /// <summary>The server ends: what goes on in runs is over, as for those whose line is lost and who don't come back.</summary>
    internal void End()
    {
        foreach (var room in _rooms.ToArray())
            if (room.Run?.Outing is { } outing)
                Safely(outing.Break);
    }

    /// <summary>
    /// Does something when so many seconds have passed. It is forgotten when the server ends: whatever somebody waits for needs a state that lasts as well, from which it is planned anew. And
    /// whoever loses the line comes back as another <see cref="Player"/>.
    /// </summary>
    public void After(double seconds, Action action) => _later.Enqueue(action, (Time + seconds, _orders++));

    /// <summary>Lets time pass up to now.</summary>
    internal void Advance()
    {
        var now = Clock.RealTime - _started;
        Time = Math.Max(Time, now - LongestDelay);
        while (Time + TickLength <= now)
        {
            Time += TickLength;
            while (_later.TryPeek(out var plan, out var due) && due.Time <= Time)
            {
                _later.Dequeue();
                Safely(plan);
            }
            for (var i = 0; i < _rooms.Count; i++) // somebody may go to a new one
                _rooms[i].Tick(TickLength);
        }
    }

    /// <summary>One thing that goes wrong must not end the game for all.</summary>
    internal static void Safely(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            LogHelper.Exception(e);
        }
    }
}
