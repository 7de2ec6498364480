/*
 * Measures how a server does with 10,000 stored roles: its start, logins, searches and saving.
 * Fill comes first: it lets ten robots into a server whose store has no folder, then writes 10,000
 * altered copies of one stored role and its things into a store in the temporary folder. Run
 * starts a second server on that folder and takes its measurements there. LogIn serves both
 * servers, so the difference between its two results is what the stored roles add to a login.
 */
using System.Diagnostics;
using System.Text;
using System.Text.RegularExpressions;
using Vela.Client;
using Vela.Client.Core;
using Vela.Client.Core.Net;
using Vela.Engine;
using Vela.Server;

namespace Vela.Bench;

[Bench("store", "start, logins and searches where 10,000 roles are stored")]
sealed partial class StoreBench : IBench
{
    const int Stored = 10_000, Logins = 10;
    const float FrameLength = .02f;

    readonly string _folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;

    public void Run(Report report)
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        // Set before Fill, which already starts a server and robots.
        SocketNetwork.Current = new MemoryNetwork();
        AssetManager.Init();
        // Done before the processor time is read, so the making of the roles is not counted as
        // part of the start.
        var few = Fill();
        using var process = Process.GetCurrentProcess();
        var (start, processor) = (Stopwatch.GetTimestamp(), process.TotalProcessorTime);
        using (var server = new GameServer(new() { ListPort = 0, Folder = _folder }))
        {
            server.Step();
            // Process keeps the values it has read; without this the later reading could be the
            // old one.
            process.Refresh();
            report.Time("start, in processor time", (process.TotalProcessorTime - processor).TotalMilliseconds, 1000);
            report.Note("start, by the clock", Stopwatch.GetElapsedTime(start).TotalMilliseconds, " ms");
            var many = LogIn(server, Logins);
            report.Note("frame in which somebody comes in, with few roles", few, " ms");
            report.Note("the same with all of them", many, " ms");
            // Noise can make the second figure the smaller one: 1.2 ms with few and 1.1 ms with
            // many count as 0, not as a negative time.
            report.Time("what they add", Math.Max(many - few, 0), 5);
            Search(server.World, report);
            report.Time("putting together what has changed, for 10 players", Measure.Time(() => Save(server.World)), 5);
        }
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>Milliseconds of the server's frame in which somebody comes in: the middle one of several.</summary>
    static double LogIn(GameServer server, int count)
    {
        var robots = new SceneObject("Robots").Add<RobotComponent>();
        (robots.port, robots.nameData) = (server.ListPort, server.World.Tables.Get<RandomNameData>());
        robots.robotData = [.. Enumerable.Range(0, count).Select(static i => new CreateRobot { _ID = $"{i}", _userName = $"robot{i}", _password = "pw", _lv = 1, _sex = 1, _job = 1 })];
        var frames = new List<double>();
        // Waits until each robot exists and has either come in or failed, so a failed login ends
        // the waiting too.
        while (robots.robots.Count < count || robots.robots.Exists(static robot => robot is { SecondsToEnter: null, Failure: null }))
        {
            Loop.Frame(FrameLength); // moves the clock on, too
            // Read after the robots' frame and just before the server's step, so the time covers
            // the server alone. Steps that add no player are thrown away.
            var (before, start) = (server.World.Players.Count(), Stopwatch.GetTimestamp());
            server.Step();
            if (server.World.Players.Count() > before)
                frames.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }
        // With ten frames this is index 5, the sixth shortest. Robots that come in together share
        // one frame, so there may be fewer.
        return frames.Order().ElementAt(frames.Count / 2);
    }

    static void Search(World world, Report report)
    {
        var (at, player) = (0, world.Players.First(static player => player.HasClient));
        // Hands a request straight to the player's handler: the kind of message goes first, then
        // its arguments in order.
        void Ask(MessageDefine.FriendMsg what, params object[] arguments)
        {
            var list = ValueList.Get();
            list.AddBoxed((int)what);
            foreach (var argument in arguments)
                list.AddBoxed(argument);
            player.OnRequest((int)CustomHeader.CLIENT_CUSTOMMSG_FRIEND, list);
            list.Release();
        }
        report.Time("search by some letters", Measure.Time(() => Ask(MessageDefine.FriendMsg.CS_FRIEND_REFRESH_FRIEND_RMD, 0, "99")), 5);
        report.Time("search by letters that nobody has", Measure.Time(() => Ask(MessageDefine.FriendMsg.CS_FRIEND_REFRESH_FRIEND_RMD, 0, "qqq")), 5);
        report.Time("asking a name that there isn't for friendship", Measure.Time(() => Ask(MessageDefine.FriendMsg.CS_FRIEND_REQUEST_ADD_FRIEND, "Nobody")), 5);
        // 37 and 10,000 share no factor, so the names run through all 10,000 roles before one
        // comes again: Role 37, Role 74 and so on.
        report.Time("all of a role that is away", Measure.Time(() => world.Person($"Role {(at += 37) % Stored}")), 5);
    }

    static void Save(World world)
    {
        foreach (var player in world.Players)
            player.ThingsChanged();
        world.Save();
    }

    /// <summary>
    /// The look-behind leaves the key and an optional quote in place, so just the digits change:
    /// "Uid":"7" becomes "Uid":"42" for the copy with i = 41.
    /// </summary>
    [GeneratedRegex("(?<=\"(Uid|RoleId|UniqueID)\":\"?)\\d+")]
    private static partial Regex Ids();

    /// <summary>All are like one who has been in the world. Tells how long it took to come in.</summary>
    double Fill()
    {
        using var one = new Store();
        double few;
        using (var server = new GameServer(new() { ListPort = 0, Store = one }))
        {
            few = LogIn(server, Logins);
        }
        // Closed when Fill returns, before Run opens a server on the same folder.
        using var all = new Store(_folder);
        foreach (var kind in (string[])["Roles", "Things"])
        {
            var text = Encoding.UTF8.GetString(one.ReadAll(kind).First().Value);
            // Keys and ids run from 1 to 10,000 but names from Role 0 to Role 9999, which is the
            // range that Search asks for.
            for (var i = 0; i < Stored; i++)
                all.Put(kind, $"{i + 1}", Encoding.UTF8.GetBytes(Regex.Replace(Ids().Replace(text, $"{i + 1}"), "(?<=\"Name\":\")[^\"]*", $"Role {i}")));
        }
        return few;
    }
}
