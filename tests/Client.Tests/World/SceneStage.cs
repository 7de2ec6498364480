/*
 * Runs the whole client inside a test and plays its server. The constructor starts the client up
 * to the role login on a stepped clock, then sends it the property schema; after that Enter brings
 * the player into a scene and Add, Set, Move and Remove change what is there. Messages go through
 * Send, which frames them as bytes and feeds them to the client's own reader. Time passes only
 * when Run or RunUntil play frames. Log, clock, assets and templates are shared by the process, so
 * Dispose has to be called before another stage starts.
 */
using Vela.Client.Core.Net;
using Vela.Client.Core.Protocol;
using Vela.Server.Protocol;

namespace Vela.Client.Tests.World;

using ServerScene = Vela.Client.Core.GameScene;

/// <summary>The client as it starts, on its own clock, with the test as the server that it is in the world of.</summary>
sealed class SceneStage : IDisposable
{
    /// <summary>
    /// One kind for each line, then the names that have it. The constructor turns them into the
    /// schema, and a kind that its switch doesn't name, such as wide, becomes a wide string.
    /// </summary>
    const string Properties = """
        int Type Level Dead Sex Job Camp Nation ScaleMode CantMove CantBeAttack FightState Hair Cloth Weapon Wing RideAvatar SelectRide WingMotionState ServantAvatar RebirthShowId ChangeSkin Invisible RankValue CrimeState CurTitle ID AttackType BattleType CrossBattleType
        long HP MaxHP
        float MoveSpeed
        text Script Config Resource TaskResource BuffDisplayID Guards
        wide Name GuildName MasterName ConvoyPlayer MarryName
        """;

    /// <summary>
    /// Has to match the wide line above: Set sees just a string and decides by this list which
    /// setter the property needs.
    /// </summary>
    static readonly string[] WideTexts = ["Name", "GuildName", "MasterName", "ConvoyPlayer", "MarryName"];

    /// <summary>
    /// Enter uses this id twice, for the entry into the scene and for the role, which ties the role
    /// to the player.
    /// </summary>
    static readonly ObjectID Player = new(7, 1);

    readonly ServerSchema _schema = new();
    readonly ObjectMessages _messages;
    readonly MessageWriter _writer = new();
    readonly NetDataProcesser _client;
    readonly List<GameSceneObject> _objects = [];
    /// <summary>
    /// Ids that Add gives out itself start here, well away from the player's 7.
    /// </summary>
    uint _lastId = 100;

    readonly List<string> _problems = [];

    public SceneStage()
    {
        LoginGame.EndWaiting();
        Log.Received += NoteProblem;
        Clock.UseSteps(new DateTime(2030, 1, 1));
        AssetManager.UnInit(); // what other tests have loaded
        TemplateManager.UnInit();
        FirstScene.Create();
        // 2000 frames of .03 seconds give the client a minute of its own time to reach the role
        // login.
        for (var frames = 0; Instance.Get<LoginLauncher>()?.stage != LoginLauncher.LoginStage.LoginRole; frames++)
        {
            Assert.That(frames, Is.LessThan(2000), "the client doesn't start");
            Loop.Frame(.03f);
        }
        // The schema has to be filled before its messages are sent below. The pattern wants at
        // least one word, so an empty line adds nothing.
        foreach (var line in Properties.Split('\n'))
            if (line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var kind, .. var names])
                foreach (var name in names)
                    _schema.AddProperty(name, kind switch
                    {
                        "int" => OuterDataType.OUTER_TYPE_DWORD,
                        "long" => OuterDataType.OUTER_TYPE_QWORD,
                        "float" => OuterDataType.OUTER_TYPE_FLOAT,
                        "text" => OuterDataType.OUTER_TYPE_STRING,
                        _ => OuterDataType.OUTER_TYPE_WIDESTR,
                    });
        _messages = new(_schema);
        // The dispatcher is the running game's core, which is there only once the client has
        // started.
        _client = new(4096, new ServerMsgFactory()) { Dispatcher = (GameCore)Instance.Get<Game>()!.GetCore() };
        foreach (var message in _schema.Messages)
            Send(message);
        // Drops what was logged during the start, so that a test sees only its own problems.
        TakeProblems();
    }

    void NoteProblem(string text, string stack, LogMessageKind kind)
    {
        if (kind != LogMessageKind.Log && !text.Contains("Panel")) // the interface has tests of its own
            _problems.Add(text);
    }

    /// <summary>Warnings and errors since the last call.</summary>
    public string[] TakeProblems()
    {
        var taken = _problems.ToArray();
        _problems.Clear();
        return taken;
    }

    /// <summary>
    /// The message takes the way of real network data: written, framed, then read by the client
    /// within this call. What it does at once can be checked without running a frame.
    /// </summary>
    public void Send(ServerMessage message)
    {
        var frame = new BufferData(1024);
        FrameCodec.Write(frame, _writer.Write(message));
        _client.OnReciveData(frame.Content);
    }

    public void SendCustom(CallbackDefine command, params Args arguments)
    {
        var message = new MessageServerCustom { Cmd = (int)command };
        foreach (var argument in arguments)
            message.Args.AddBoxed(argument);
        Send(message);
    }

    /// <summary>
    /// Plays whole frames of .03 seconds and so rounds up: Run(.1f) plays four, which is .12
    /// seconds.
    /// </summary>
    public void Run(float seconds)
    {
        for (var left = seconds; left > 0; left -= .03f)
            Loop.Frame(.03f);
    }

    /// <summary>
    /// Asks before the first frame, so a condition that already holds costs no time. The limit
    /// counts game time: 15 seconds are about 500 frames. When it runs out, the test fails with the
    /// problems logged so far.
    /// </summary>
    public void RunUntil(Func<bool> reached, float seconds = 15)
    {
        for (var left = seconds; !reached(); left -= .03f)
        {
            Assert.That(left, Is.GreaterThan(0), $"it never came; the log says {string.Join('\n', _problems)}");
            Loop.Frame(.03f);
        }
    }

    /// <summary>The player comes into a scene, and the client loads it.</summary>
    public CRoleObject Enter(int scene = 11, Vector3 at = default)
    {
        var server = new ServerScene();
        server.SetPropInt("ID", scene);
        server.SetPropString("Resource", scene.ToString());
        server.SetPropInt("AttackType", 0);
        // The scene goes out before the role, so the client knows where it is when its role
        // appears.
        foreach (var message in _messages.EntryScene(server, Player))
            Send(message);
        Role = Add(2, at, Player, ("Sex", 1), ("Job", 1), ("MoveSpeed", 6f), ("SelectRide", 3501), ("Guards", ""));
        // Both are needed: the scene may be ready while the role still has no model.
        RunUntil(() => GameSceneManager.mbSceneLoaded && ObjectManager.mRole?.mFBX != null);
        return ObjectManager.mRole!;
    }

    public void Leave()
    {
        Send(new MessageServerExitScene());
        _objects.Clear();
        Run(.3f);
    }

    /// <summary>The player's own role, as the server has it.</summary>
    public GameSceneObject Role { get; private set; } = null!;

    /// <summary>Adds an object of the server, with the first values of all that entities read. Its later changes follow by themselves.</summary>
    public GameSceneObject Add(int type, Vector3 at, ObjectID? id = null, params (string Name, object Value)[] more)
    {
        var o = new GameSceneObject();
        o.SetObjId(id ?? new(_lastId++, 1));
        o.SetLocation(at.X, at.Y, at.Z, 0);
        // The destination is the position itself, so the object stands still until Move is called.
        o.SetDestination(at.X, at.Y, at.Z, 0, 5, 0, 0, 0);
        o.SetPropInt("Type", type);
        o.SetPropWideStr("Name", "Somebody " + o.GetObjId().m_nIdent);
        foreach (var name in new[] { "Level", "Dead", "Sex", "Job", "Camp", "Nation", "ScaleMode", "CantMove", "CantBeAttack", "FightState", "RideAvatar", "Wing", "WingMotionState", "ServantAvatar", "RebirthShowId", "ChangeSkin" })
            o.SetPropInt(name, 0);
        o.SetPropFloat("MoveSpeed", 5);
        o.SetPropString("Script", "");
        o.SetPropString("Config", "0");
        // Comes after the defaults so that it can replace them: Enter's MoveSpeed of 6 takes the
        // place of 5.
        foreach (var (name, value) in more)
            Set(o, name, value);
        foreach (var message in _messages.Whole(o))
            Send(message);
        // Attached only after the whole object has been sent. Otherwise each first value would go
        // out as a change to an object that the client doesn't know yet.
        o.SetDataListener(new ObjectChanges(_schema, (_, message) => Send(message)));
        _objects.Add(o);
        return o;
    }

    /// <summary>
    /// The given values come last and can replace the script or the config.
    /// </summary>
    public GameSceneObject AddFox(Vector3 at, params (string Name, object Value)[] more) => Add(4, at, null, [("Script", "MonsterNpc"), ("Config", "600001"), .. more]);

    /// <summary>
    /// The type of the value picks the setter, so a speed must be written 6f; a plain 6 would be
    /// set as an int. Once Add has attached its listener, a change reaches the client from here.
    /// </summary>
    public static void Set(GameSceneObject o, string name, object value) => _ = value switch
    {
        int number => o.SetPropInt(name, number),
        long number => o.SetPropInt64(name, number),
        float number => o.SetPropFloat(name, number),
        string text when WideTexts.Contains(name) => o.SetPropWideStr(name, text),
        string text => o.SetPropString(name, text),
        _ => throw new ArgumentException(name),
    };

    public void Move(GameSceneObject o, Vector3 to, float speed)
    {
        // Set before sending, because the message is built from the object.
        o.SetDestination(to.X, to.Y, to.Z, 0, speed, 0, 0, 0);
        Send(_messages.Moving(o));
    }

    /// <summary>
    /// Tells only the client. The object keeps its id, so Find can still be asked about it.
    /// </summary>
    public void Remove(GameSceneObject o) => Send(new MessageServerRemoveObject { ObjID = o.GetObjId() });

    /// <summary>What the client shows of an object; none when it shows nothing.</summary>
    public static CGameObject? Find(GameSceneObject o) => ObjectManager.FindObject(o.GetObjId().ToString());

    /// <summary>
    /// The client ends while its log is still heard and its clock still goes by steps; only then
    /// are both given back.
    /// </summary>
    public void Dispose()
    {
        FirstScene.End();
        Log.Received -= NoteProblem;
        Clock.UseRealTime();
    }
}
