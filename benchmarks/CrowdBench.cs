/*
 * Measures what a crowd costs the client, in a drawn game that runs in a temporary folder. Run
 * logs one role in, has Gather stand scripted players before it, and compares the draw calls for
 * 50 and for 200. Then it stops timers, fires and sound, fills the pools, swaps the driver and
 * measures triangles, bytes and time. Each Step sends its walks and hits through Say, which marks
 * the frame and sums its allocations in fields that Bytes reads, so that the server's share can be
 * taken off.
 */
using Vela.Client;
using Vela.Drive;
using Vela.Engine;
using Vela.Server;

namespace Vela.Bench;

[Bench("crowd", "200 players with names in view, some with pets and on horses: 50 walk, and 20 hits fall in a second")]
sealed class CrowdBench : IBench
{
    /// <summary>
    /// At 60 frames a second a hit every 3 frames makes 20 hits a second, and a way of 120 frames
    /// lasts two seconds.
    /// </summary>
    const int Players = 200, Few = 50, Walking = 50, Areas = 30, InARow = 20, FramesForAHit = 3, FramesForAWay = 120, Pet = 19152;
    const float FrameLength = 1 / 60f, Gap = 1.2f;

    readonly List<ScriptedPlayer> _players = [];
    GameHost _game = null!;
    Player _role = null!;
    int _frame;
    /// <summary>
    /// Grows with each Say and is cleared by Bytes before each step that it measures.
    /// </summary>
    long _serverBytes;
    bool _hasArrivals;

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (_game = new GameHost(new() { Drawn = true, Folder = folder, ScriptedPlayers = 0 }))
        {
            Play("login Ann pw", "wait panel PlayerMainPanel", "wait idle 2");
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SET_VISUAL_PLAYERS, [Players]); // more than the settings offer
            _game.Run(1);
            _role = _game.Server.World.Players.Single(static player => player.HasClient);
            var device = GraphicsDevice.Current!;

            // The smaller crowd has to come first, since Gather only adds players and never takes
            // any away.
            Gather(Few);
            var callsOfFew = Calls(device);
            Gather(Players);
            report.Note("players whom the client has", ObjectManager.playerObjects.Count);
            report.Note("plates shown", ObjectManager.playerObjects.Values.Count(static player => player.headpoint.IsAlive()));
            var calls = Calls(device);
            report.Note($"draw calls with {Few} players", callsOfFew);
            report.Count($"draw calls that {Players - Few} more add", calls - callsOfFew, 20);

            foreach (var player in _players.Take(Areas))
                ShowArea(ObjectManager.playerObjects[player.Name]);
            // Only the crowd is measured: no clock, no villagers who talk, no blows of the smith, no crackling fire.
            TimerManager.ClearTimer();
            var fires = new List<EffectSpawner>();
            SceneObject.FindAll(fires);
            fires.ForEach(static fire => fire.enabled = false);
            SystemSetting.Sound = false;
            // 1,200 steps bring 400 hits, and as 3 and 200 share no factor, each player strikes
            // twice.
            for (var i = 0; i < 10 * FramesForAWay; i++)
                Step(); // pools fill
            device.Gl = Measure.DriverWithoutPixels;
            _game.Draw(() =>
            {
                for (var i = 0; i < 2 * FramesForAWay; i++)
                    Step();
                report.Count("triangles", device.Triangles, 350_000);
                var (quiet, all) = Bytes();
                report.Count("bytes of a frame in which nothing arrives", quiet, 5); // a figure may show something for the first time
                report.Count("bytes of any frame", all, 100);
                report.Time("own work of a frame, all but the pixels", Measure.Time(Step), 2);
            });
        }
        Directory.Delete(folder, recursive: true);
    }

    void Play(params string[] steps)
    {
        var told = new StringWriter();
        if (!new Scenario(_game, told, shots: null).Play(steps))
            throw new InvalidOperationException(told.ToString());
    }

    /// <summary>They stand in rows before the role, until there are so many.</summary>
    void Gather(int count)
    {
        while (_players.Count < count)
        {
            var i = _players.Count;
            var player = ScriptedPlayer.Add(_role.Room!, $"P{i}", i % 2 == 0 ? 1 : 4, 1 + i % 2, level: 3);
            // Columns run from -10 to 9 and rows start at 2: P47 gets column 7 - 10 = -3 and row 2
            // + 2 = 4, so it stands at (-3.6, 4.8) from the role.
            player.Put(_role.Place + new Vector2(i % InARow - InARow / 2, i / InARow + 2) * Gap);
            if (i % 4 == 0)
                player.Mount();
            if (i % 5 == 0 && player.AddPet(Pet) is { } pet)
                player.SendOut(pet);
            _players.Add(player);
        }
        // The wait ends when the client has enough players with a figure, or after 600 frames,
        // which is ten seconds of game time.
        for (var i = 0; i < 600 && ObjectManager.playerObjects.Values.Count(static player => player.mFBX != null) < count; i++)
            Loop.Frame(FrameLength);
        for (var i = 0; i < 60; i++)
            Loop.Frame(FrameLength);
    }

    int Calls(GraphicsDevice device)
    {
        _game.Draw(static () =>
        {
            Loop.Frame(FrameLength);
            Loop.Frame(FrameLength);
        });
        return device.DrawCalls;
    }

    static void ShowArea(CGameObject player)
    {
        var template = (SceneObject)AssetManager.Load("Prefabs/HeroSkillArea/SkillArea", AssetManager.TYPERES.ETE_PREFAB)!;
        var area = EngineObject.Copy(template);
        area.SetActive(true);
        area.transform.AttachTo(player.mVisualTrans);
        area.Get<SkillAreaBehavior>()!.ShowArea(Vela.Skill.SkillAreaType.OuterCircle_InnerCircle, true);
    }

    /// <summary>The server stands still but for what is said here, so that only the client is measured.</summary>
    void Step()
    {
        _hasArrivals = false;
        // Frame 0 sends the walkers 8 one way, frame 120 sends them 8 back, and so on, so they
        // stay near their rows.
        if (_frame % FramesForAWay == 0)
            foreach (var player in _players.Take(Walking))
                Say(() => player.WalkTo(player.Place + new Vector2(0, _frame / FramesForAWay % 2 == 0 ? 8 : -8)));
        // The one who is struck stands seven places on, and the count wraps round: in frame 198
        // P198 strikes P5.
        if (_frame % FramesForAHit == 0)
            Say(() => _players[_frame % Players].Strike(_players[(_frame + 7) % Players], "1", cast: 0, rate: .01f));
        _frame++;
        Loop.Frame(FrameLength);
    }

    /// <summary>
    /// Runs the message at once on this thread, so the thread's own counter tells what it
    /// allocates.
    /// </summary>
    void Say(Action message)
    {
        _hasArrivals = true;
        var before = GC.GetAllocatedBytesForCurrentThread();
        message();
        _serverBytes += GC.GetAllocatedBytesForCurrentThread() - before;
    }

    /// <summary>What the client makes in a frame in which the server says nothing, and in any.</summary>
    (double Quiet, double All) Bytes()
    {
        const int frames = 10 * FramesForAWay;
        var (quiet, all, quietFrames) = (0L, 0L, 0);
        for (var i = 0; i < frames; i++)
        {
            _serverBytes = 0;
            var before = GC.GetAllocatedBytesForCurrentThread();
            Step();
            var bytes = GC.GetAllocatedBytesForCurrentThread() - before - _serverBytes;
            all += bytes;
            // Hits fall in frames divisible by 3, and so do walks, as 120 is too; of 1,200 frames
            // 800 are therefore quiet. With a hit in every frame there would be no quiet frame to
            // divide by below.
            if (_hasArrivals)
                continue;
            quiet += bytes;
            quietFrames++;
        }
        return (quiet / (double)quietFrames, all / (double)frames);
    }
}
