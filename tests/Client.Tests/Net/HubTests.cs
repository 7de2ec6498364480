/*
 * Plays a client's GameCore against a RandomServer on one thread and checks that the client's
 * objects, events and requests match what was sent. Start joins connection, processer and core,
 * and registers the listeners that answer the server's login messages. Login connects and runs
 * frames until the world is there; after that a test sends through Link, calls Frame and looks at
 * the core. Time moves by Clock.Step and messages by Process and Update, so nothing happens
 * between frames. Clock, SocketNetwork.Current and Events are shared by the process, and Stop puts
 * them back.
 */
using Vela.Bench;
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;

namespace Vela.Client.Tests;

/// <summary>A client's hub and a small game server in one process, over connections in memory and on stepped time.</summary>
public class HubTests
{
    SocketNetwork _before = null!;
    LogLines _log = null!;
    /// <summary>
    /// Events keeps its listeners in static state, so they would hear the next test too unless Stop
    /// removes them.
    /// </summary>
    readonly List<IDisposable> _listeners = [];
    /// <summary>
    /// The client's messages as the server got them, without the common start of their names:
    /// MessageClientLogin is noted as Login.
    /// </summary>
    readonly List<string> _heard = [];

    RandomServer _server = null!;
    RandomWorld _world = null!;

    GameNetwork _net = null!;
    GameCore _core = null!;

    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        _before = SocketNetwork.Current;
        // Set before the server and the client's connection are made, so that both use the network
        // in memory.
        SocketNetwork.Current = new MemoryNetwork();
        _log = new LogLines();
        _server = new RandomServer(seed: 1);
        _server.Received += message => _heard.Add(message.GetType().Name["MessageClient".Length..]);
        _world = _server.World;

        Instance.Get<Game>()!.Release(); // this test logs in by itself
        _core = new GameCore();
        _net = new GameNetwork(128, 1024);
        // Bytes from the connection go to the processer, which makes messages with the factory and
        // hands them to the core as its dispatcher.
        _net.SetProcesser(new NetDataProcesser(4096, new ServerMsgFactory()) { Dispatcher = _core });
        _core.SetMainNet(_net);

        // What the login does.
        Listen<SysEventServerSetEncode>(_ => _core.GetMainRequester().OnRetEncode());
        // Each request waits for the server's answer to the one before, so connecting sets off the
        // whole login. A test that sends a version message later causes another login.
        Listen<SysEventServerMsgVersion>(_ => _core.GetMainRequester().OnLogin("ann", "secret", "0", "device", 3));
        Listen<SysEventServerLoginSucceed>(_ => _core.GetMainRequester().OnChooseRole(_core.GetRole(0)!.Name));
    }

    [TearDown]
    public void Stop()
    {
        _net.Close(EmSocketReason.EM_SOCKET_CLOSE_SELF, bForceClear: true);
        _core.ResetGame();
        Instance.Clean<Game>();
        _listeners.ForEach(listener => listener.Dispose());
        _listeners.Clear();
        _heard.Clear();
        _server.Dispose();
        _log.Dispose();
        SocketNetwork.Current = _before;
        // Without this, tests that run later would find a clock that stands still.
        Clock.UseRealTime();
    }

    /// <summary>
    /// Removing needs the same delegate that was added, so the Listener holds on to it until Stop.
    /// </summary>
    void Listen<T>(Action<T> listener)
    {
        Events<T>.AddListener(listener);
        _listeners.Add(new Listener<T>(listener));
    }

    sealed class Listener<T>(Action<T> listener) : IDisposable
    {
        public void Dispose() => Events<T>.RemoveListener(listener);
    }

    /// <summary>
    /// Asked of the server at each use and not kept, since a test may cut the line and connect
    /// again.
    /// </summary>
    ClientLink Link => _server.Link!;

    /// <summary>
    /// The server runs on both sides of the client's update: first to send what is due, then to
    /// take what the client has just answered. A request and its arrival therefore fit in one
    /// frame.
    /// </summary>
    void Frame(float seconds = 0.03f)
    {
        Clock.Step(seconds);
        _server.Process();
        _core.Update();
        _server.Process();
    }

    void Login()
    {
        Assert.That(_net.Connect("server", _server.Port, 0));
        // Five frames are enough for the three requests and the world. The list must match
        // exactly, so _heard has to be empty before a second login.
        for (var i = 0; i < 5; i++)
            Frame();
        Assert.That(_heard, Is.EqualTo(new[] { "RetEncode", "Login", "ChooseRole" }));
        AssertSameWorld();
    }

    /// <summary>
    /// Compares both worlds as text; the log has to be empty too, so an error that happens to leave
    /// the right state is still noticed.
    /// </summary>
    void AssertSameWorld()
    {
        Assert.That(RandomWorld.Describe(_core), Is.EqualTo(_world.ToString()));
        Assert.That(_log.Take(), Is.Empty);
    }

    [Test]
    public void TheClientLogsInAndItsWorldFollowsTheServers()
    {
        Login();
        Assert.That(_core.GetCurrentPlayer()!.GetObjId(), Is.EqualTo(RandomWorld.Player));
        for (var i = 0; i < 2000; i++)
        {
            _world.Change();
            // Twenty changes share a frame, so several to the same object or table arrive
            // together; the comparison happens a hundred times.
            if (i % 20 == 0)
            {
                Frame();
                Frame(.3f); // what was cleared last waits for its rows
                AssertSameWorld();
            }
        }
    }

    [Test]
    public void AfterALineCutInAMessageTheWorldIsRightAgain()
    {
        Login();
        for (var i = 0; i < 5; i++)
        {
            _server.Cut();
            // These changes reach nobody, so the next login has to bring the client up to date
            // with the whole world.
            for (var missed = 0; missed < 50; missed++)
                _world.Change();
            // Lets the client notice the end of the connection before it connects again.
            Frame();
            _heard.Clear();
            Login();
        }
    }

    [Test]
    public void ListenersHearObjectsAppearChangeAndVanish()
    {
        Login();
        var heard = new Notes();
        var id = new ObjectID(5, 5);
        Listen<SysEventServerAddObject>(e =>
        {
            heard.Add($"came {e.ObjID} {Level(e.ObjID)}");
            // The event comes when the object is already filled, as the level 3 in the same line
            // shows. Notes is attached here, so it hears changes and not the first values.
            _core.GetSceneObject(e.ObjID.ToString())!.SetDataListener(heard);
        });
        Listen<SysEventServerRemoveObjectBefore>(e => heard.Add($"goes {e.ObjID} {Level(e.ObjID)}"));
        Listen<SysEventServerRemoveObject>(e => heard.Add($"went {e.ObjID} {Level(e.ObjID)}"));

        var monster = new GameSceneObject();
        monster.SetObjId(id);
        monster.SetPropInt("Level", 3);
        Link.SendBatch(new ObjectMessages(_world.Schema).Whole(monster));
        // Attached after the whole object was sent, so that from here each change goes out as a
        // message of its own, in the order in which it is made.
        monster.SetDataListener(new ObjectChanges(_world.Schema, (_, message) => Link.Send(message)));
        Frame();
        monster.SetPropInt("Level", 4);
        // No line is expected for this one: the property stays on the server.
        monster.SetPropInt("ServersOwn", 1);
        var table = _world.Schema.NewTable(monster, "Tasks");
        table.AddRow(1, new WideStr("hunt"));
        table.SetInt(0, 0, 2);
        table.DeleteRow(0);
        Link.Send(new MessageServerRemoveObject { ObjID = id });
        // Both events come for the player as well, but the level can still be read after the
        // second, while the monster's is -1 by then.
        Link.Send(new MessageServerRemoveObject { ObjID = RandomWorld.Player });
        Frame();
        var player = RandomWorld.Player;
        Assert.That(heard.Lines, Is.EqualTo(new[]
        {
            $"came {id} 3", "Level=4", "table Tasks", "row 0 hunt", "cell 0 0", "row 0 goes",
            $"goes {id} 4", $"went {id} -1", $"goes {player} {Level(player)}", $"went {player} {Level(player)}",
        }));
        Assert.That(_core.GetCurrentPlayer(), Is.Not.Null, "the player's own object stays");
    }

    [Test]
    public void NoObjectOfAMessageKeepsTheOthersAway()
    {
        Login();
        var messages = new ObjectMessages(_world.Schema);
        // The fox is the object whose listeners throw, the hare comes after it in each message and
        // must be treated as if nothing had happened.
        var fox = new GameSceneObject();
        var hare = new GameSceneObject();
        fox.SetObjId(new(5, 5));
        hare.SetObjId(new(5, 6));
        hare.SetPropInt("Level", 3);
        Listen<SysEventServerAddObject>(e => ThrowForFox(e.ObjID));
        Listen<SysEventServerRemoveObjectBefore>(e => ThrowForFox(e.ObjID));
        void ThrowForFox(ObjectID id)
        {
            if (id == fox.GetObjId())
                throw new InvalidOperationException("a listener's mistake");
        }

        var added = new MessageServerMutilObjectAdd { Count = 3 };
        foreach (var one in new[] { (GameSceneObject)_core.GetCurrentPlayer()!, fox, hare }) // the first is here already
            messages.Whole(one)[0].Store(added.Data);
        Link.Send(added);
        Frame();
        Assert.That(Level(hare.GetObjId()), Is.EqualTo(3));

        hare.SetPropInt("Level", 4);
        // The client doesn't know the first object, yet it has to read past its property to find
        // where the hare's begins.
        var changed = new MessageServerMutilObjectProp { Count = 2 };
        foreach (var id in new[] { new ObjectID(5, 7), hare.GetObjId() }) // the first has just left
        {
            changed.Data.WriteObject(id);
            // Takes the bytes that a message for a single property would carry and appends them
            // without a length, as the combined message holds them one after another.
            var property = ((ServerDataMessage)messages.Property(hare, "Level")).Data;
            changed.Data.WriteUserDataNoLen(property.GetData().AsSpan(0, property.GetOffset()));
        }
        Link.Send(changed);
        Frame();
        Assert.That(Level(hare.GetObjId()), Is.EqualTo(4));

        var removed = new MessageServerMutilObjectRemove();
        removed.Removes.AddRange([fox.GetObjId(), hare.GetObjId()]);
        Link.Send(removed);
        Frame();
        // Null just when both are gone: the fox is removed although its listener threw.
        Assert.That(_core.GetSceneObject(fox.GetObjId().ToString()) ?? _core.GetSceneObject(hare.GetObjId().ToString()), Is.Null);
        Assert.That(_log.Take(), Has.Length.EqualTo(3), "one who is here already, and twice the fox");
    }

    /// <summary>Whoever takes up a lost connection may have refused the scene, as some of it still has to be downloaded, and the server hears of that a moment later.</summary>
    [TestCase(false, ExpectedResult = 0)]
    [TestCase(true, ExpectedResult = 1)]
    public int WhoLeavesASceneThatIsNotThereIsAnErrorOnlyInAUsualLogin(bool isUsual)
    {
        var before = Config.isNorLogin;
        try
        {
            Login();
            // Empties the client's scene while the connection stays, so the server can name an
            // object that isn't there. The result is the number of lines in the log.
            _core.ResetGame();
            Config.isNorLogin = isUsual;
            Link.Send(new MessageServerRemoveObject { ObjID = new(5, 5) });
            Frame();
            return _log.Take().Length;
        }
        finally
        {
            Config.isNorLogin = before;
        }
    }

    int Level(ObjectID id)
    {
        // Stays -1 when the object is not there, which the tests use to tell a removed object from
        // one with a level.
        var level = -1;
        _core.GetSceneObject(id.ToString())?.QueryPropInt("Level", ref level);
        return level;
    }

    /// <summary>Writes down what it hears of objects and containers.</summary>
    sealed class Notes : IGameObjectDataListener, IDataViewListener
    {
        public List<string> Lines { get; } = [];
        public void Add(string line) => Lines.Add(line);

        public void OnPropValueChanged(IGameObject obj, string strName, Value value) => Add($"{strName}={value.GetInt32()}");
        public void OnTableAdd(IGameObject obj, GameTable table) => Add($"table {table.GetName()}");
        public void OnTableNewRow(IGameObject obj, GameTable table, int nRow) => Add($"row {nRow} {table.GetRow(nRow)!.GetString(1, "")}");
        public void OnTableValueChanged(IGameObject obj, GameTable table, int nRow, int nCol) => Add($"cell {nRow} {nCol}");
        public void OnTableRemovRow(IGameObject obj, GameTable table, int nRow) => Add($"row {nRow} goes");
        public void OnTableClear(IGameObject obj, GameTable table) => Add($"cleared, {table.GetRowCount()} left");

        public void on_create_view(string view_id, int capacity) => Add($"view {view_id} of {capacity}");
        public void on_delete_view(string view_id) => Add($"view {view_id} goes");
        public void on_view_property(string view_id, int count) => Add($"view {view_id} changed {count}");
        public void on_view_addObject(string view_id, string obj_index) => Add($"item {view_id}/{obj_index}");
        public void on_view_removeObject(string view_id, string obj_index) => Add($"item {view_id}/{obj_index} goes");
    }

    [Test]
    public void AContainersViewHearsWhatHappensThere()
    {
        var system = new ViewSystem(_core);
        system.Initialize();
        var notes = new Notes();
        system.RegistViewCallback("3", notes); // before the container exists
        // Registering the same listener again must not double what it hears; each line is expected
        // once.
        system.RegistViewCallback("3", notes);
        Login();

        var bag = new GameView();
        bag.SetIdent("3");
        bag.SetPropInt("Level", 1);
        var item = new GameViewObject();
        // Owner 3 and key 12 are the numbers that the removal below names as ViewId and ObjId.
        item.SetOwner(3);
        bag.AddObject("12", item);
        Link.SendBatch(new ObjectMessages(_world.Schema).Whole(bag));
        bag.SetDataListener(new ObjectChanges(_world.Schema, (_, message) => Link.Send(message)));
        // All of this goes out before a single frame, so the notes also show that the order is
        // kept.
        bag.SetPropInt("Level", 2);
        Link.Send(new MessageServerViewRemoveObject { ViewId = 3, ObjId = 12 });
        Link.Send(new MessageServerDelView { ViewId = 3 });
        Frame();
        Assert.That(notes.Lines, Is.EqualTo(new[] { "view 3 of 32", "item 3/12", "view 3 changed 1", "item 3/12 goes", "view 3 goes" }));
        Assert.That(_core.GetView("3"), Is.Null);
        system.Release();
    }

    /// <summary>The line has torn it apart, and measures itself meanwhile.</summary>
    [Test]
    public void OfATableThatIsWrittenAnewOnlyTheDifferenceIsTold()
    {
        Login();
        var (messages, notes, fox) = (new ObjectMessages(_world.Schema), new Notes(), new GameSceneObject());
        fox.SetObjId(new(5, 5));
        var table = _world.Schema.NewTable(fox, "Tasks");
        foreach (var task in new[] { "hunt", "fish", "sow" })
            table.AddRow(1, new WideStr(task));
        Link.SendBatch(messages.Whole(fox));
        Frame();
        var here = _core.GetSceneObject(fox.GetObjId().ToString())!;
        here.SetDataListener(notes);
        // Clears the table and sends its rows again in two parts, with an unrelated message and
        // frames between. Nothing may be told meanwhile; after the longer step at the end the
        // client compares old and new rows. The notes have to be empty when it is called.
        void Write()
        {
            Link.Send(messages.Clear(fox, table));
            Frame();
            Link.Send(new MessageServerMsgTraceRT());
            Link.Send(messages.Rows(fox, table, 0, 1));
            Frame();
            Link.Send(messages.Rows(fox, table, 1, table.GetRowCount() - 1));
            Frame();
            Assert.That(notes.Lines, Is.Empty);
            Frame(.3f);
        }
        Write();
        Assert.That(notes.Lines, Is.Empty);
        // The fox has no listener that would send these changes, so the client learns of them just
        // through the next Write: one row fewer, then the changed cell.
        table.SetInt(1, 0, 2);
        table.DeleteRow(2);
        Write();
        Assert.That(notes.Lines, Is.EqualTo(new[] { "cleared, 2 left", "cell 1 0" }));

        Link.Send(messages.Clear(fox, table));
        Frame();
        // The line ends while the table is cleared and its rows are still to come, so the client
        // has to fall back on the two rows it had.
        _server.Cut();
        Frame();
        Frame(.3f);
        Assert.That(here.GetTableRows("Tasks"), Is.EqualTo(2), "whatever the line has kept back, they are as they were");
    }

    [Test]
    public void RowsSentBeyondTheEndAreAppendedAndFilled()
    {
        Login();
        var player = _core.GetCurrentPlayer()!;
        var rows = player.GetTableRows("Tasks");
        // Row 1000 doesn't exist, so both rows go to the end, at rows and rows + 1. The data holds
        // one number and one text for each.
        var message = new MessageServerRecordAddRow { ObjId = RandomWorld.Player, Index = _world.Schema.RecordPlace("Tasks"), RowId = 1000, Rows = 2 };
        foreach (var number in new[] { 7, 8 })
        {
            message.Data.WriteInt8(number);
            message.Data.WriteWideStr("");
        }
        Link.Send(message);
        Frame();
        Assert.That(player.GetTableRows("Tasks"), Is.EqualTo(rows + 2));
        Assert.That(player.GetTable("Tasks")!.GetRow(rows + 1)!.GetInt32(0, 0), Is.EqualTo(8));
    }

    [Test]
    public void MoreThanABatchHoldsArrivesInOrder()
    {
        Login();
        var lengths = new List<int>();
        Listen<SysEventServerSpeech>(e => lengths.Add(e.Content.Length));
        // Together 140,001 letters, more than one batch takes. The single letter between two long
        // texts would show if a short message could overtake a long one.
        int[] sent = [10_000, 10_000, 10_000, 10_000, 50_000, 1, 50_000];
        Link.SendBatch([.. sent.Select(length => new MessageServerSpeech { Content = new string('a', length) })]);
        Link.SendBatch([]);
        Frame();
        Assert.That(lengths, Is.EqualTo(sent));
        Assert.That(_log.Take(), Is.Empty);
    }

    /// <summary>
    /// An enum value is sent as its number, so Buy arrives as VT_INT32.
    /// </summary>
    enum Errand { Buy = 3 }

    [Test]
    public void RequestsArriveWithTheirArguments()
    {
        Login();
        var requests = new List<string>();
        Link.Received += message =>
        {
            if (message is MessageClientCustom custom)
                requests.Add($"{custom.Index} {custom.Cmd}: {string.Join(' ', Enumerable.Range(0, custom.Args.GetCount()).Select(i => custom.Args.GetType(i)))}");
        };
        var requester = _core.GetMainRequester();
        // A list isn't sent as one argument: its values are appended one by one, so the request
        // ends with VT_BOOL VT_INT32.
        var cells = ValueList.Get();
        cells.AddBool(true);
        cells.AddInt32(4);
        requester.OnCustom(1001, []);
        requester.OnCustom(5, [Errand.Buy, 7L, 1f, 2d, "text", new WideStr("wide"), RandomWorld.Player, cells]);
        Assert.That(_log.Take(), Is.Empty);
        // The boolean is logged and dropped, but the request still goes out with the remaining
        // number.
        requester.OnCustom(6, [true, 1]); // a boolean goes in a list only
        Assert.That(_log.Take(), Is.EqualTo(new[] { "custom data type error." }));
        Assert.That(() => requester.OnCustom(7, [null]), Throws.ArgumentNullException);
        // The value is 2 to the power of 32 plus 1, so it needs more than 32 bits. The custom
        // request after it carries index 4, as 3 was used up since request 6.
        requester.OnSelectTarget("4294967297", 2);
        requester.OnCustom(8, ["ends"]);
        Frame();
        Assert.That(requests, Is.EqualTo(new[]
        {
            "0 1001: ", "1 5: VT_INT32 VT_INT64 VT_F32 VT_F64 VT_STRING VT_WIDESTR VT_OBJECT VT_BOOL VT_INT32", "2 6: VT_INT32", "4 8: VT_STRING",
        }));
    }

    [Test]
    public void ASilentServerIsAskedAndThenGivenUp()
    {
        Login();
        _heard.Clear();
        // Steps of a whole second let 100 seconds pass in as many frames, while the server keeps
        // answering.
        for (var second = 0; second < 100; second++)
            Frame(seconds: 1);
        Assert.That(_heard, Has.Count.InRange(9, 10).And.All.EqualTo("Heartbeat"), "one in ten seconds");

        _server.IsMute = true;
        // One long silence is still borne; after 45 seconds in total the client closes the
        // connection itself.
        Frame(seconds: 30);
        Assert.That(_net.IsConnected());
        Frame(seconds: 15);
        Assert.That(_net.IsConnected(), Is.False, "two thirds of the check interval");
    }

    [TestCase(12, true)]
    [TestCase(20, false)]
    public void ABusyServerHasTimeForItsFirstWord(int seconds, bool isHeard)
    {
        Assert.That(_net.Connect("server", _server.Port, 0));
        for (var second = 0; second < seconds; second++)
        {
            Clock.Step(1);
            // The server's Process isn't called, so its first message never comes. The client
            // still waits after 12 seconds and has given up after 20.
            _core.Update(); // while the server does nothing
        }
        Assert.That(_net.IsConnected(), Is.EqualTo(isHeard));
    }

    [Test]
    public void EachKindOfLoginSaysWhatItIs()
    {
        Login();
        var logins = new List<string>();
        Link.Received += message =>
        {
            // The last number is the first byte of the verify block: 65 is the letter A of the
            // text passed to OnLoginVerify, and 0 means that the block was left empty.
            if (message is MessageClientLogin login)
                logins.Add($"{login.Version} {login.LoginType} {login.LoginString} {login.Local} {login.RoleName} {login.Verify[0]}");
        };
        var requester = _core.GetMainRequester();
        requester.OnLoginByString("ann", "key", "device", 3);
        requester.OnLoginReconnect("ann", "secret", "key", "device", 3, in_stub: true, "Ann", null);
        requester.OnLoginByShield("ann", "secret", "key", "device", 3);
        requester.OnLoginVerify("ann", "secret", "AAAAAAAAAAAAAAAA", "device", 3);
        // Without a password or key nothing is sent, which is why four logins are expected from
        // six calls.
        Assert.That(requester.OnLoginReconnect("ann", null, "key", "device", 3, in_stub: true, "Ann", null), Is.False);
        Assert.That(requester.OnLoginByShield("ann", "secret", null, "device", 3), Is.False);
        Frame();
        Assert.That(logins, Is.EqualTo(new[] { "768 2 key 0  0", "768 100 key 1 Ann 0", "768 4 key 0  0", "768 1 0 0  65" }));
    }

    [Test]
    public void RequestsAreSignedWhenTheServerWantsIt()
    {
        var library = new Library();
        // The library is there during the whole login but must not be called, since signing starts
        // when the server asks for it.
        fxVerify.Library = library;
        try
        {
            Login();
            Assert.That(library.Signed, Is.Empty, "not wanted");
            Link.Send(new MessageServerMsgVersion { MsgEncoder = 1 });
            byte[]? block = null;
            // Keeps the last block seen when another message arrives, such as the login that the
            // version message sets off again.
            Link.Received += message => block = (message as MessageClientCustom)?.Verify ?? block;
            Frame();
            _core.GetMainRequester().OnCustom(5, [7, "ab"]);
            Frame();
            // Index 0 and three arguments, as the command itself is the first. 02 05000000 is the
            // number 5, 02 07000000 the number 7, and 06 03000000 616200 a text of three bytes: ab
            // and its closing zero.
            Assert.That(library.Signed, Does.Contain("0 3 0205000000" + "0207000000" + "0603000000616200"));
            Assert.That(block, Is.EqualTo(Enumerable.Repeat((byte)9, fxVerify.BlockSize)));
        }
        finally
        {
            // Both settings are static and would make other tests sign their requests.
            fxVerify.Library = null;
            fxVerify.SetVerifyUse(false);
        }
    }

    sealed class Library : IVerifyLibrary
    {
        public readonly List<string> Signed = [];

        /// <summary>
        /// Notes what was to be signed and fills the block with nines, which the test can recognise
        /// in the message that arrives.
        /// </summary>
        void Sign(string what, Span<byte> block)
        {
            Signed.Add(what);
            block.Fill(9);
        }

        public int GetVersion() => 1;
        public void SetClientCond(byte[] cond) { }
        public void SetClientCode(byte[] code) { }
        public void GetRetEncodeVerify(VerifyKeys keys, Span<byte> block) => Sign("encode", block);
        public void GetLoginVerify(VerifyKeys keys, Span<byte> block) => Sign("login", block);
        public void GetChooseRoleVerify(VerifyKeys keys, ReadOnlySpan<byte> roleName, Span<byte> block) => Sign(Convert.ToHexString(roleName), block);
        public void GetSelectVerify(VerifyKeys keys, int functionId, ObjectID target, int index, Span<byte> block) => Sign("select", block);
        public void GetCustomVerify(VerifyKeys keys, int index, int count, ReadOnlySpan<byte> arguments, Span<byte> block) =>
            Sign($"{index} {count} {Convert.ToHexString(arguments)}", block);
        public byte[]? EncodeAccount(string account) => null;
        public byte[]? EncodePassword(string password) => null;
    }
}
