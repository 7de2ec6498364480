using Vela.Client.Core.Protocol;
using static Vela.Client.DataViewRecordNameDefine;

namespace Vela.Server;

/// <summary>
/// A role in the world, played from a client or, without one, by the server. Each feature has its own part, and keeps
/// what lasts in properties, records and containers: they are stored with the role.
/// </summary>
public partial class Player : Actor, IGameObjectDataListener
{
    const double MostSecondsToLoad = 60;
    const int MostUnheardCommands = 200;

    static readonly MessageHandlers<RequestAttribute, Action<Player, ValueList>> Requests = new();

    static readonly Action<Player>[] Entering =
        [.. Marks.Calls<EnteringAttribute, Action<Player>>().OrderBy(static marked => marked.Mark.Order).Select(static marked => marked.Call)];

    static readonly Action<Player>[] Ready = [.. Marks.Calls<ReadyAttribute, Action<Player>>().Select(static marked => marked.Call)];
    static readonly Action<Player>[] Leaving = [.. Marks.Calls<LeavingAttribute, Action<Player>>().Select(static marked => marked.Call)];

    readonly Session? _client;
    readonly SortedDictionary<int, Container> _containers = [];
    /// <summary>What others said or asked behind its loading screen.</summary>
    readonly Queue<(CallbackDefine Command, Args Arguments)> _unheard = [];
    double _entered;
    bool _isTold; // its client has the scene and hears of changes
    internal bool IsHeard => _isTold && HasClient;

    /// <summary>Where a change brings what a new row doesn't: a task is handed in, a guide goes on, a friend is greeted.</summary>
    static readonly HashSet<string> ChangesCount =
    [
        Tasks, GuideRecordId, FriendMemRecordId, AchievementRecordName, AchievementAwardRecordName,
        WeeklyTaskScoreRewardRec, GodWeaponRec,
    ];

    /// <param name="profile">None for one whom nobody plays.</param>
    internal Player(World world, Session? client, Profile? profile = null) : base(world)
    {
        _client = client;
        Profile = profile ?? new(this);
        OwnChanges = new ObjectChanges(world.Schema, (_, message) => Send(message), ThingsChanged, () => IsHeard) { TellsAnew = world.Ways.HasFlag(ServerWays.Anew) ? static record => !ChangesCount.Contains(record) : null };
    }

    /// <summary>As others may know it.</summary>
    public Profile Profile { get; }

    /// <summary>The role as it is by now. Whoever has lost the line is another object since then: what comes later, as by <see cref="World.After"/>, is for that one.</summary>
    internal Player Now => Profile.Player;

    /// <summary>Tells the player's client, and nobody else.</summary>
    public ObjectChanges OwnChanges { get; }

    /// <summary>Somebody plays it.</summary>
    public bool HasClient => _client is not null;

    /// <summary>The client hears the features' messages.</summary>
    public bool IsReady { get; private set; }

    /// <summary>Its client still loads the scene, so beasts and players leave it alone; not for ever, if the client never says that it is ready.</summary>
    public bool IsArriving => HasClient && !IsReady && World.Time < _entered + MostSecondsToLoad;

    Vector2 _arrivedAt;

    /// <summary>It stands where it came into the scene, and has done nothing yet: its player may still read the morning's letters.</summary>
    public bool IsSettling => HasClient && Foe is null && Room is { Run: null } && DistanceTo(_arrivedAt) < 1;

    public IEnumerable<Container> Containers => _containers.Values;

    /// <summary>The container, made when there is none.</summary>
    public Container GetContainer(int id, int capacity = 0)
    {
        if (!_containers.TryGetValue(id, out var container))
            _containers[id] = container = new Container(this, id, capacity);
        return container;
    }

    /// <summary>The record, made when there is none.</summary>
    public GameTable Record(string name) => Record(Object, name);

    public void Send(ServerMessage message)
    {
        if (_isTold)
            _client?.Send(message);
    }

    /// <summary>Though nothing has changed, all tables are empty for some frames, and half full for some more.</summary>
    [EachSecond]
    void TellTablesAnew()
    {
        const double someFrames = .06;
        if (!World.Ways.HasFlag(ServerWays.Anew))
            return;
        var messages = World.Messages;
        IEnumerable<IGameObject> all = [Room!.Scene, Object, .. Containers.SelectMany(static container => container.Items.Prepend<IGameObject>(container.View))];
        var tables = all.SelectMany(messages.TablesOf, static (obj, table) => (Object: obj, Table: table, Half: (table.GetRowCount() + 1) / 2)).Where(static one => one.Half > 0).ToArray();
        foreach (var (obj, table, _) in tables)
            Send(messages.Clear(obj, table));
        _client!.Rest(someFrames);
        foreach (var (obj, table, half) in tables)
            Send(messages.Rows(obj, table, 0, half));
        _client.Rest(someFrames);
        foreach (var (obj, table, half) in tables)
            Send(messages.Rows(obj, table, half, table.GetRowCount() - half));
    }

    /// <summary>Sends a feature's command, or keeps it until the client is ready for it. Each argument has exactly the kind that the client reads.</summary>
    public virtual void SendCustom(CallbackDefine command, params Args arguments)
    {
        if (IsReady)
            _client?.SendCustom(command, arguments);
        else if (_isTold && HasClient)
        {
            if (_unheard.Count == MostUnheardCommands)
                _unheard.Dequeue();
            _unheard.Enqueue((command, [.. arguments])); // the caller may go on writing into its own
        }
    }

    /// <summary>Tells the player a message, a row of the table SystemInfo, with what its text leaves open.</summary>
    internal void Notify(int notice, params Args arguments) => SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SYSINFO, [notice, .. arguments]);

    /// <summary>A constant of the game; 0 when it is no number.</summary>
    internal int Constant(string id) => int.TryParse(ConstantText(id), out var value) ? value : 0;
    internal string ConstantText(string id) => World.Tables.Constant(id);

    /// <summary>The player comes into a scene, from wherever it was.</summary>
    public void Enter(Room room, Vector2 place, float direction = 0)
    {
        if (Room is not null)
            Remember();
        if (Room is not null || !HasClient)
            StandUp(); // the dead stay so only when they lose the line, or leave the game
        Leave();
        Prepare();
        Object.Set("CurBranchNo", room.Branch);
        Object.Set(RunId, room.Run?.Id ?? 0);
        TakeBattleThings(room.Run?.Outing);
        SetPlace(room.Free(place, this), direction);
        _steps.BeginAt(Place);
        _client?.SendBatch(
        [
            .. World.Messages.EntryScene(room.Scene, Id),
            .. World.Messages.Whole(Object), // the own role comes first
            .. Containers.SelectMany(container => World.Messages.Whole(container.View)),
            .. FirstSight(room).Select(actor => World.Messages.SeenByOthers(actor.Object)),
        ]);
        (_isTold, _entered, _arrivedAt) = (true, World.Time, Place);
        room.Enter(this);
    }

    /// <summary>So many features are ready for the next scene.</summary>
    int _prepared;

    /// <summary>Makes one more feature ready for the next scene, before <see cref="Enter"/> does so with the rest. False when all are.</summary>
    protected bool PrepareNext()
    {
        if (_prepared == Entering.Length)
            return false;
        Entering[_prepared++](this);
        return true;
    }

    /// <summary>All that features want to be there.</summary>
    protected void Prepare()
    {
        try
        {
            if (World.Answer is null)
                while (PrepareNext()) { }
            else
                PrepareBare();
        }
        finally
        {
            _prepared = 0;
        }
        ObjectProperties.OfAll.Complete(Object);
        ObjectProperties.OfOwnRole.Complete(Object);
    }

    public void Leave()
    {
        _isTold = IsReady = false;
        Room?.Leave(this);
    }

    /// <summary>It leaves not a scene only, but the world.</summary>
    internal void LeaveWorld()
    {
        Remember();
        Leave();
        foreach (var feature in Leaving)
            World.Safely(() => feature(this));
    }

    internal void OnReady()
    {
        foreach (var _ in BecomeReady()) { }
    }

    /// <summary>One feature after the other hears that it is here.</summary>
    protected IEnumerable<Player> BecomeReady()
    {
        if (Room is null || IsReady)
            yield break;
        IsReady = true;
        if (World.Answer is not null)
            yield break;
        while (_unheard.TryDequeue(out var told)) // first: what features now tell anew is newer
            _client?.SendCustom(told.Command, told.Arguments);
        foreach (var feature in Ready)
        {
            feature(this);
            yield return this;
        }
    }

    internal void OnRequest(int command, ValueList arguments)
    {
        if (Room is null)
            return;
        if (World.Answer is { } answer)
            answer(this, command, arguments);
        else if (Requests.Find(command, arguments.GetType(0) == VarType.VT_INT32 ? arguments.GetInt32(0, 0) : null) is { } request)
        {
            request(this, arguments);
            if (arguments.AskedBehind is { } index)
                LogHelper.Warning($"[Server] {(CustomHeader)command} was read up to argument {index}, and has only {arguments.GetCount()}");
        }
        else
            LogHelper.Warning($"[Server] nothing answers {(CustomHeader)command} {arguments.GetInt32(0, 0)}"); // no error: the sample leaves some features out
    }

    /// <summary>A client whose line broke asks for what it missed. The scene has brought all of it.</summary>
    [Request(CustomHeader.CLIENT_CUSTOMMSG_CONTINUE_ON_READY)]
    void OnContinued(ValueList args) { }

    /// <summary>Its records and what it holds are stored soon.</summary>
    internal void ThingsChanged() => Profile.Changed(this, things: true);

    protected override void OnProperty(string name, Value value)
    {
        Profile.Changed(this, things: false);
        if (ObjectProperties.IsOwn(name) && World.Schema.IsTold(name))
        {
            if (IsHeard)
                Send(World.Messages.Property(Object, name));
        }
        else
            base.OnProperty(name, value);
    }

    void IGameTableDataListener.OnTableAdd(IGameObject obj, GameTable table) => OwnChanges.OnTableAdd(obj, table);
    void IGameTableDataListener.OnTableNewRow(IGameObject obj, GameTable table, int nRow) => OwnChanges.OnTableNewRow(obj, table, nRow);
    void IGameTableDataListener.OnTableRemovRow(IGameObject obj, GameTable table, int nRow) => OwnChanges.OnTableRemovRow(obj, table, nRow);
    void IGameTableDataListener.OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) => OwnChanges.OnTableValueChanged(obj, table, nRow, nCol);
    void IGameTableDataListener.OnTableClear(IGameObject obj, GameTable table) => OwnChanges.OnTableClear(obj, table);
}
