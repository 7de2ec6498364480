/*
 * Plays the whole game in one process: a real GameServer and several TestClients talk over a
 * MemoryNetwork, and time moves only when a test steps the clock. Start prepares clock, network,
 * store and server, and Stop puts the shared settings back and fails the test if an error was
 * logged. A test sends requests through a client, calls Run so that both sides handle them, and
 * then checks the client's mirror or the server's own objects. The store outlives the server, so
 * StopServer followed by StartServer is a restart that keeps what was saved.
 */
using System.Text;
using Vela.Client.Core.Net;
using Vela.Server.Protocol;

namespace Vela.Server.Tests;

/// <summary>The whole server with clients in the same process, over connections in memory and on stepped time.</summary>
public partial class GameTests
{
    SocketNetwork _before = null!;
    /// <summary>
    /// Made once for each test and handed to each server that the test starts, which is how roles
    /// and accounts survive a restart.
    /// </summary>
    Store _store = null!;
    GameServer _server = null!;
    readonly List<TestClient> _clients = [];
    readonly List<string> _errors = [];

    [OneTimeSetUp]
    public void LoadContent()
    {
        AppPaths.Data = Path.Combine(TestContext.CurrentContext.TestDirectory, "data");
        AssetManager.Init();
    }

    /// <summary>
    /// The clock and the network are static, so they are replaced before the server is made, and
    /// the network in use before is kept for Stop to put back. The error list is cleared here
    /// because Note fills it through a static event.
    /// </summary>
    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        Config.isNorLogin = true;
        _before = SocketNetwork.Current;
        SocketNetwork.Current = new MemoryNetwork();
        _store = new();
        _errors.Clear();
        Log.Received += Note;
        StartServer();
    }

    void StartServer(int mostPlayers = 10, bool hasPackages = true) => _server = new GameServer(new() { Store = _store, MostPlayers = mostPlayers, Packages = hasPackages ? AppPaths.Data : null });

    /// <summary>
    /// The server goes first, while Note still listens and the clock and network are still the
    /// test's, so that errors during shutdown count too. The assertion comes last: it throws when
    /// it fails, and the cleanup must be done by then.
    /// </summary>
    [TearDown]
    public void Stop()
    {
        StopServer();
        Log.Received -= Note;
        SocketNetwork.Current = _before;
        Clock.UseRealTime();
        Assert.That(_errors, Is.Empty);
    }

    void StopServer()
    {
        _clients.ForEach(static client => client.Dispose());
        _clients.Clear();
        _server.Dispose();
    }

    void Note(string text, string trace, LogMessageKind kind)
    {
        if (kind is LogMessageKind.Error or LogMessageKind.Exception)
            _errors.Add(text);
    }

    /// <summary>
    /// Steps of 0.05 seconds, so the default 0.1 makes two. In each, the clients act before the
    /// server, which therefore sees their requests in the same step. The update after the loop lets
    /// the clients read what the server sent in its last step; without it, checks would see the
    /// mirror one step behind.
    /// </summary>
    void Run(float seconds = .1f)
    {
        for (var time = 0f; time < seconds; time += .05f)
        {
            Clock.Step(.05f);
            _clients.ForEach(static client => client.Update());
            _server.Step();
        }
        _clients.ForEach(static client => client.Update());
    }

    /// <summary>
    /// Asks the list server for the game's port and then connects there. The port is read with no
    /// server step in between, so the answer has to arrive within Connect or Disconnect. The key
    /// exchange is answered only after a Run, and a login comes after that.
    /// </summary>
    TestClient Connect()
    {
        var list = new TextSock(static socket => socket.Send("svrlist 4"), null, static (_, line) => _port = line.GetInt32(3, 0));
        list.Connect("127.0.0.1", _server.ListPort);
        list.Disconnect();
        var client = new TestClient(_port);
        _clients.Add(client);
        Run();
        client.Requester.OnRetEncode();
        return client;
    }

    /// <summary>
    /// The callback in Connect is a static lambda and can't capture a local, so the port passes
    /// through this field.
    /// </summary>
    static int _port; // what the list server said

    /// <summary>
    /// An account that is not known yet is made by its first login; later ones must bring the same
    /// password.
    /// </summary>
    TestClient LogIn(string account, string password = "secret")
    {
        var client = Connect();
        client.Requester.OnLogin(account, password, "0", "device", 3);
        Run();
        return client;
    }

    /// <summary>
    /// Hands the player five of the first item that the constant ChangeNameItem lists, separated by
    /// commas, and then sends the request with the new name. Find takes the name the player has
    /// before the change.
    /// </summary>
    void Rename(TestClient client, string name, string other)
    {
        _server.World.Console.Run($"give {Find(name).ConstantText("ChangeNameItem").Split(',')[0]} 5", Find(name));
        client.Send(CustomHeader.CLIENT_CUSTOMMSG_PHOTO_SIGH, 2, new WideStr(other));
        Run();
    }

    /// <summary>A player in the meadow, with a new role where the account has none.</summary>
    TestClient Play(string name, int job = 1)
    {
        // The account has the same name as the role. Each request needs a Run before the next one,
        // because Roles is empty until the login is answered and the role must exist before it is
        // chosen. When the account already has a role, job is ignored: after a restart,
        // Play("Ann") brings back an Ann made with job 4.
        var client = LogIn(name);
        if (!client.Roles.Any())
            client.Requester.OnCreateRole(0, name, job, 1, 0);
        Run();
        client.Requester.OnChooseRole(name);
        Run();
        client.Requester.OnReady();
        Run();
        return client;
    }

    [Test]
    public void ANewPlayerKillsAMonsterAndTakesWhatItLeaves()
    {
        var ann = Play("Ann");
        Assert.That(ann.Me.Text("Name"), Is.EqualTo("Ann"));
        Assert.That(ann.Scene!.Int("ID"), Is.EqualTo(11));
        // The nearest of its kind, measured on the ground from where Ann stands.
        var fox = ann.Others.Where(obj => obj.Text("Config") == "600001").MinBy(obj => Vector2.Distance(ann.Place, Place(obj)))!;
        var copper = Copper(ann);
        // Throws away what came during the arrival.
        ann.TakeCustoms();

        // As the client does it: go there, then cast and report hits until it is dead.
        for (var i = 0; i < 40 && Vector2.Distance(ann.Place, Place(fox)) > 2; i++)
        {
            var from = ann.Place;
            // At most 2 units a time, ending 1 short of the fox. From 5 away: a step of 2 leaves
            // 3, the next leaves 1, and the loop ends. The fox's place is read anew each time, as
            // it may have moved.
            var to = from + Vector2.Normalize(Place(fox) - from) * Math.Min(2, Vector2.Distance(from, Place(fox)) - 1);
            ann.Requester.OnRequestMove(1, from.X, from.Y, to.X, to.Y, 0, 0, 0);
            Run(.35f);
            ann.Requester.OnStopMove(to.X, 0, to.Y, 0);
            // The server doesn't echo a player's own accepted moves, so the client has to place
            // itself; otherwise the next step would start from the old spot.
            ann.Me.SetLocation(to.X, 0, to.Y, 0);
        }
        var customs = new List<Args>();
        for (var i = 0; i < 30 && fox.Int("Dead") == 0; i++)
        {
            // Two messages for a blow: the cast with its places, then the client's report of whom
            // it hit, which names the fox by its object id.
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_USE_SKILL, "11001", ann.Place.X, 0f, ann.Place.Y, fox.GetPosiX(), fox.GetPosiZ(), ObjectID.zero, 0);
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_USE_SKILL_BY_CLIENT, "11001", -1L, 1, 1, 1, fox.GetObjId(), 0);
            Run(.5f);
            customs.AddRange(ann.TakeCustoms());
        }
        Assert.That(fox.Int("Dead"), Is.EqualTo(1));
        Assert.That(ann.Me.Long("PlayerExp"), Is.GreaterThan(0));
        // Single also proves that the drop was announced just once. The command holds its id, the
        // dead monster and one more value, then from index 3 pairs of item and amount.
        var drop = customs.Single(custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_ITEM_DROP);
        Assert.That(drop[1], Is.EqualTo(fox.GetObjId()));
        for (var i = 3; i < drop.Length; i += 2)
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_PICK_UP_DROP_ITEM, drop[i], drop[i + 1]);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_PICK_UP_DROP_ITEM, "COPPER", drop[Array.IndexOf(drop, "COPPER") + 1]); // nobody takes a thing twice
        Run();
        // The copper was asked for twice, so a second payment would make the gain double the
        // amount in the drop.
        Assert.That(Copper(ann) - copper, Is.EqualTo(drop[Array.IndexOf(drop, "COPPER") + 1]));
        // OfType keeps the item ids and leaves out the amounts between them. A superset is enough,
        // because the bag may hold other things as well.
        Assert.That(ann.View(17).GetObjectList().Cast<IGameObject>().Select(static item => item.Text("Config")),
            Is.SupersetOf(drop[3..].OfType<string>().Where(static item => item != "COPPER")), "everything else is in the bag");
    }

    [Test]
    public void AfterARestartARoleIsAsItWas()
    {
        var ann = Play("Ann", job: 4);
        foreach (var line in new[] { "level 7", "money 1 250", "give 200001 5", "give 12010001", "bound 300101 3", "give 11040001-23", "goto 12 -9" })
            _server.World.Console.Run(line);
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, 5, 17, 2, 1, 2); // puts the coat on
        Run();
        var before = Describe(ann);
        Assert.That(ann.View(1).GetObject("2")!.Text("Config"), Is.EqualTo("12010001"));
        // Nothing asks for a save here: disposing the server must be enough to bring the role into
        // the store from which the next server reads it.
        StopServer();
        StartServer();
        Assert.That(Describe(Play("Ann")), Is.EqualTo(before));
    }

    /// <summary>
    /// Turns a role into text, so that one comparison covers its properties, place, copper and the
    /// items in views 1, 7 and 17, and a failure shows the line that differs. Uid is left out and
    /// may differ between two sessions.
    /// </summary>
    static string Describe(TestClient client)
    {
        var names = ValueList.Get();
        client.Me.GetPropList(names);
        // Sorted, so the order in which properties arrive doesn't matter. ToList runs the query
        // now, before names is released on the next line.
        var lines = Enumerable.Range(0, names.GetCount()).Select(i => names.GetString(i, "")).Where(static name => name != "Uid")
            .Order().Select(name => $"{name} {TestClient.Boxed(client.Me.QueryProp(name)!)}").ToList();
        names.Release();
        lines.Add($"{client.Place} {Copper(client)}");
        foreach (var view in new[] { 1, 7, 17 })
            lines.AddRange(client.View(view).GetObjectList().Select(item => $"{view}/{item.GetIdent()}: {item.Text("Config")} {item.Int("Amount")} {item.Int("Level")} {item.Int("ColorLevel")} {item.Int("Star")} {item.Int("BindStatus")}"));
        return string.Join('\n', lines);
    }

    [Test]
    public void PlayersSeeEachOtherComeMoveAndLeave()
    {
        var ann = Play("Ann");
        var bob = Play("Bob", job: 5);
        var annAsBobSees = bob.Others.Single(static obj => obj.Text("Name") == "Ann");
        Assert.That(ann.Others.Count(static obj => obj.Text("Name") == "Bob"), Is.EqualTo(1));
        Assert.That(annAsBobSees.FindProp("PlayerExp"), Is.False, "that is Ann's own business");

        var from = ann.Place;
        ann.Requester.OnRequestMove(1, from.X, from.Y, from.X + 4, from.Y, 0, 0, 0);
        Run();
        // Others learn the destination of a move, 4 units along X, while Ann's own mirror stays
        // where it was.
        Assert.That(new Vector2(annAsBobSees.GetDestX(), annAsBobSees.GetDestZZ()), Is.EqualTo(from + new Vector2(4, 0)));
        Assert.That(ann.Place, Is.EqualTo(from), "its own client knows better");
        Run(.5f);
        ann.Requester.OnStopMove(from.X + 2, 0, from.Y, 1.5f);
        Run();
        Assert.That((annAsBobSees.GetDestX(), annAsBobSees.GetDestOrient()), Is.EqualTo((from.X + 2, 1.5f)));

        // The server last accepted her at from + 2. This test never moves Ann's own mirror itself,
        // so finding it there shows that the server sent the correction.
        ann.Requester.OnRequestMove(1, from.X + 60, from.Y, from.X + 64, from.Y, 0, 0, 0);
        Run();
        Assert.That(ann.Place, Is.EqualTo(from + new Vector2(2, 0)), "nobody jumps that far: it is called back");

        // Only the connection is closed. Ann stays in _clients, so she is still updated and
        // StopServer disposes her again.
        ann.Dispose();
        Run();
        Assert.That(bob.Others.Any(static obj => obj.Text("Name") == "Ann"), Is.False);
    }

    [Test]
    public void AccountsAndNamesAreGuarded()
    {
        var ann = Play("Ann");
        Assert.That(LogIn("Ann", "guess").Error, Is.EqualTo(51002));
        var bob = LogIn("Bob");
        // "ann" is refused although Ann is written with a capital. The other three get the same
        // answer, though no player here bears them.
        foreach (var name in new[] { "ann", "TraderPim", "pim", "Sela" })
        {
            bob.Requester.OnCreateRole(0, name, 1, 1, 0);
            Run();
            Assert.That((bob.Error, bob.Roles.Count()), Is.EqualTo((21101, 0)), name);
        }
        bob.Requester.OnCreateRole(0, "Bob", 2, 1, 0);
        Run();
        Assert.That((bob.Error, bob.Roles.Count()), Is.EqualTo((21125, 0)), "there is no such job");

        _server.World.Console.Run("level 5");
        // A second login to an account that is in the world closes the first connection with
        // 20116. The new one finds level 5, so what was reached in the running session is not
        // lost.
        var annElsewhere = Play("Ann");
        Run(1);
        Assert.That((ann.Error, ann.IsOpen), Is.EqualTo((20116, false)));
        Assert.That(annElsewhere.Me.Int("Level"), Is.EqualTo(5));
        // "secret" is the password LogIn uses by default; the stored accounts must not contain it
        // as plain text.
        Assert.That(string.Concat(_store.ReadAll("Accounts").Select(static row => Encoding.UTF8.GetString(row.Value))), Does.Contain("Bob").And.Not.Contain("secret"));
    }

    [Test]
    public void WhoeverFindsNoRoomWaits()
    {
        // Start has already made a server with room for ten, so it is replaced by one with room
        // for a single player.
        StopServer();
        StartServer(mostPlayers: 1);
        var ann = Play("Ann");
        var (bob, cay) = (LogIn("Bob"), LogIn("Cay"));
        Assert.That((bob.QueuePosition, cay.QueuePosition), Is.EqualTo((1, 2)));
        ann.Dispose();
        Run();
        bob.Requester.OnCreateRole(0, "Bob", 1, 1, 0);
        Run();
        // Bob, once let in, can make a role and fills the only place, so Cay moves up from 2 to 1
        // but goes on waiting.
        Assert.That((bob.Roles.Count(), cay.QueuePosition), Is.EqualTo((1, 1)));
    }

    [Test]
    public void WhoeverSendsNonsenseIsCutOffAndTheGameGoesOn()
    {
        var ann = Play("Ann");
        // A fixed seed, so each run sends the same bytes and a failure can be repeated.
        var random = new Random(1);
        for (var i = 0; i < 120; i++)
        {
            // By turns a stranger who hasn't logged in and a player in the world, since the server
            // handles messages differently in these states. Each sends up to 20 messages of 1 to
            // 59 bytes, or fewer if cut off.
            var stranger = i % 2 == 0 ? Connect() : Play("Eve");
            for (var j = 0; j < 20 && stranger.IsOpen; j++)
            {
                var bytes = new byte[random.Next(1, 60)];
                random.NextBytes(bytes);
                if (random.Next(2) == 0)
                    bytes[0] = (byte)random.Next(13); // a message that there is
                stranger.SendBytes(bytes);
                Run(.05f);
            }
            stranger.Dispose();
            _clients.Remove(stranger);
        }
        // Requests in good order with arguments that make no sense.
        foreach (var command in Enum.GetValues<CustomHeader>())
            if (command != CustomHeader.CLIENT_CUSTOMMSG_CHECKED_SELECTROLE)
                ann.Send(command, int.MaxValue, -1L, "x", float.NaN);
        ann.Requester.OnRequestMove(1, float.NaN, 0, float.PositiveInfinity, 0, 0, 0, 0);
        Run(5); // each client has its share of a frame: on a busy computer the last of them come late
        // Complaints about the nonsense are expected, but Stop would fail on them. Whatever is
        // logged from here on counts again.
        _errors.Clear(); // one line for each of them
        Assert.That(float.IsFinite(ann.Place.X));
        Assert.That(Play("Bob").Me.Text("Name"), Is.EqualTo("Bob"));
    }

    [Test]
    public void TheFallenComeBack()
    {
        var ann = Play("Ann");
        ann.TakeCustoms();
        _server.World.Console.Run("spawn 600003");
        Run(5);
        Assert.That(ann.Me.Int("FightState"), Is.Zero, "she may still read her letters");
        // Five seconds beside the monster have drawn no attack, so the server itself moves her 2
        // units. The loop below then gives the monster up to 60 seconds to kill her.
        Find("Ann").Put(Find("Ann").Place + Vector2.UnitX * 2);
        for (var i = 0; i < 120 && ann.Me.Int("Dead") == 0; i++)
            Run(.5f);
        Assert.That((ann.Me.Int("Dead"), ann.Me.Long("HP")), Is.EqualTo((1, 0L)));
        var prompt = ann.TakeCustoms().Single(static custom => custom[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_REVIVE);
        // The last of these names the killer, the monster that was spawned above.
        Assert.That((prompt[1], prompt[3], prompt[4]), Is.EqualTo((0, 1, "600003")));
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_REVIVE, 0, 1);
        Run();
        Assert.That((ann.Me.Int("Dead"), ann.Me.Long("HP")), Is.EqualTo((0, ann.Me.Long("MaxHP"))));
    }

    [Test]
    public void ADraughtWorksForAWhileAndThenIsOver()
    {
        var ann = Play("Ann");
        _server.World.Console.Run("give 200004 3");
        Run();
        var draught = ann.View(17).GetObjectList().Cast<IGameObject>().Single(static item => item.Text("Config") == "200004");
        // Both requests go out before the server steps, so the second comes while the first still
        // holds it back: of three draughts two remain.
        for (var i = 0; i < 2; i++)
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, (int)MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_USE_ITEM, draught.Text("UniqueID"), 1);
        Run();
        Assert.That(draught.Int("Amount"), Is.EqualTo(2), "the second one must wait");
        var buff = ann.View(8).GetObjectList().Cast<IGameObject>().Single();
        Assert.That((buff.Text("Config"), buff.Int("LifeTime"), ann.Me.Text("BuffDisplayID")), Is.EqualTo(("refreshed", 30_000, "refreshed")));
        Assert.That(ann.Me.Float("MoveSpeed"), Is.EqualTo(7.2f).Within(.01));
        // The buff lasts 30,000 milliseconds, so 32 seconds are past its end. The speed falls from
        // 7.2, which is 6 and a fifth more, back to 6.
        Run(32);
        Assert.That((ann.View(8).ObjectCount(), ann.Me.Text("BuffDisplayID"), ann.Me.Float("MoveSpeed")), Is.EqualTo((0, "", 6f)));
    }

    [Test]
    public void WhoeverLeavesInDisguiseComesBackAsHimself()
    {
        var ann = Play("Ann");
        _server.World.Console.Run("buff strawHat");
        _server.World.Console.Run("buff foxMask");
        Run();
        // The second disguise replaces the first: one buff remains in view 8.
        Assert.That((ann.Me.Text("TaskResource"), ann.View(8).ObjectCount()), Is.EqualTo(("13001", 1)), "one disguise at a time");
        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That((ann.Me.Text("TaskResource"), ann.Me.Text("BuffDisplayID")), Is.EqualTo(("", "")));
    }

    [Test]
    public void AThingKeepsItsRecordWhereverItGoes()
    {
        const string record = "event_timer_rec";
        var ann = Play("Ann");
        _server.World.Console.Run("level 5");
        _server.World.Console.Run("give 12010001");
        // The server's own player, used to change records directly. It belongs to this server and
        // is of no use after the restart.
        var role = _server.World.Players.Single();
        role.Record(role.Bag[2]!, record).AddRow(7, 1L);
        Run();

        // Reads row 0, column 1 of the record as the client sees it, and gives 0 for an empty
        // slot. It captures the variable ann, so after the restart it asks the new client.
        long Noted(int view, int slot)
        {
            var cell = 0L;
            ann.View(view).GetObject(slot.ToString())?.QueryTableInt64(record, 0, 1, ref cell);
            return cell;
        }

        // For a move, the arguments are view and slot of the source, then view and slot of the
        // target.
        void Ask(MessageDefine.PackageUpdateType what, params Args more)
        {
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_TOOL_BOX, [(int)what, .. more]);
            Run();
        }

        Assert.That(Noted(17, 2), Is.EqualTo(1));
        Ask(MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_MOVEITEM, 17, 2, 1, 2);
        Assert.That((Noted(17, 2), Noted(1, 2)), Is.EqualTo((0, 1)), "worn");
        // Changed from 1 to 5 while worn, so the later checks can tell the current record from a
        // copy left behind in the bag.
        role.Record(role.Worn[2]!, record).SetInt64(0, 1, 5);
        Ask(MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_MOVEITEM, 1, 2, 17, 9);
        Ask(MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_ARRANGE, 17);
        // Tidying may put the coat in slot 1 or 2. The slot without the record gives 0, so the sum
        // is 5 wherever it lies.
        Assert.That((Noted(1, 2), Noted(17, 1) + Noted(17, 2)), Is.EqualTo((0, 5)), "taken off, and the bag is tidy");
        // Two moves to odd targets: view 8, where the buffs are shown, and slot 99. The record
        // must still be in the bag after the restart.
        Ask(MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_MOVEITEM, 17, 1, 8, 1);
        Ask(MessageDefine.PackageUpdateType.TOOL_BOX_SUBMSG_MOVEITEM, 17, 1, 1, 99);

        StopServer();
        StartServer();
        ann = Play("Ann");
        Assert.That(Noted(17, 1) + Noted(17, 2), Is.EqualTo(5), "after a restart");
    }

    [Test]
    public void ADayBeginsAtMidnightAndForThoseWhoAreAwayWhenTheyComeBack()
    {
        const int book = 6, day = 86400; // there is one a day
        var ann = Play("Ann");
        _server.World.Console.Run("money 0 10000");

        // Sets the clock, tries to buy two books and counts those in the bag. Earlier books stay
        // there, so the numbers add up over the calls.
        int BooksAfter(int seconds)
        {
            _server.World.Console.Run($"clock {seconds}");
            Run();
            for (var i = 0; i < 2; i++)
                ann.Send(CustomHeader.CLIENT_CUSTOMMSG_SHOP_MANAGER, (int)MessageDefine.CLIENT_SUB_MSG.CS_SUB_SHOP_BUY, (int)MessageDefine.ShopType.SHOP_TYPE_COPPER, book, 1);
            Run();
            return ann.View(17).GetObjectList().Cast<IGameObject>().Where(static item => item.Text("Config") == "200005").Sum(static item => item.Int("Amount"));
        }

        // The game starts at midnight: a minute before the next one the limit still holds, and
        // after it one more can be bought.
        Assert.That((BooksAfter(0), BooksAfter(day - 60), BooksAfter(day)), Is.EqualTo((1, 1, 2)));
        StopServer();
        // Two days pass with no server running. Ann gets one more book and not two, so missed days
        // don't pile up.
        Clock.Step(2 * day);
        StartServer();
        ann = Play("Ann");
        Assert.That(BooksAfter(0), Is.EqualTo(3));
    }

    static Vector2 Place(IGameSceneObject obj) => new(obj.GetPosiX(), obj.GetPosiZ());

    /// <summary>
    /// Starts at -1, which can't be mistaken for an empty purse.
    /// </summary>
    static long Copper(TestClient client)
    {
        var amount = -1L;
        client.Me.GetTable("capital_rec")!.GetInt64(0, 2, ref amount);
        return amount;
    }
}
