/*
 * Logs in many robots at once and measures how long each takes to enter the world. Run sets up one
 * RobotComponent, with a server in the same process if no address is given, and then turns the
 * frame loop itself until each robot has entered or failed. Only then are the times and failures
 * written and the robots destroyed.
 */
using Vela.Server;

namespace Vela.Drive;

/// <summary>
/// Many logins, one each half a second: <c>./drive --robots 200 [HOST:PORT]</c>, the address of a list server. Without one
/// they go to a sample server of their own. Tells how long they took, and who failed.
/// </summary>
static class Robots
{
    /// <summary>
    /// True only if no robot failed.
    /// </summary>
    public static bool Run(int count, string? address, TextWriter output)
    {
        Log.Received += TellError;
        AssetManager.Init();
        // Asks for port 0 and reads the real one back from ListPort below. The server has room for
        // all robots, and for one at least.
        using var own = address is null ? new GameServer(new() { ListPort = 0, MostPlayers = Math.Max(count, 1) }) : null;
        var tables = own?.World.Tables ?? new Tables();
        var robots = new SceneObject("Robots").Add<RobotComponent>();
        if (address?.Split(':') is [var host, .. var port])
            (robots.ip, robots.port) = (host, port.Length == 0 ? robots.port : int.Parse(port[0]));
        else
            robots.port = own!.ListPort;
        (robots.robotData, robots.nameData) = ([.. Rows(tables.Get<CreateRobotData>(), count)], tables.Get<RandomNameData>());
        var (last, longest) = (Clock.RealTime, 0.0);
        // The first half waits until all robots have been started, the second until none is still
        // on its way.
        while (robots.robots.Count < count || robots.robots.Exists(static robot => robot is { SecondsToEnter: null, Failure: null }))
        {
            const int frame = 10;
            if (!Clock.Stepped)
                Thread.Sleep(frame);
            // Taken after the sleep, so that the longest frame counts only work, that of the own
            // server included. The step given to the loop does contain the sleep, unless the clock
            // is stepped: then each frame has the same length.
            var now = Clock.RealTime;
            Loop.Frame(Clock.Stepped ? GameHost.FrameLength : (float)(now - last));
            last = now;
            own?.Step();
            longest = Math.Max(longest, Clock.RealTime - now);
        }
        Tell(robots.robots, output);
        output.WriteLine($"longest frame of all together: {longest * 1000:0} ms");
        var held = robots.robots.TrueForAll(static robot => robot.Failure is null);
        EngineObject.DestroyNow(robots.sceneObject);
        return held;
    }

    static void TellError(string text, string stack, LogMessageKind kind)
    {
        if (kind is LogMessageKind.Error or LogMessageKind.Exception)
            Console.Error.WriteLine(text);
    }

    /// <summary>The table's robots in turn, each with an account of its own.</summary>
    static IEnumerable<CreateRobot> Rows(CreateRobotData table, int count)
    {
        var kinds = table.GetData().ToArray();
        // With three kinds in the table, the fourth robot (i = 3) is of the first kind again, and
        // the 4 at the end of its name keeps it apart.
        for (var i = 0; i < count; i++)
            if (kinds[i % kinds.Length] is var kind)
                yield return new() { _ID = $"{i + 1}", _userName = $"{kind.userName}{i + 1}", _password = kind.password, _lv = kind.lv, _sex = kind.sex, _job = kind.job, _camp = kind.camp };
    }

    static void Tell(List<Robot> robots, TextWriter output)
    {
        output.WriteLine($"{robots.Count(static robot => robot.SecondsToEnter is not null)} of {robots.Count} robots came into the world");
        TellTimes("login", robots.Select(static robot => robot.SecondsToLogIn), output);
        TellTimes("way into the world", robots.Select(static robot => robot.SecondsToEnter), output);
        foreach (var robot in robots)
            if (robot.Failure is { } failure)
                output.WriteLine($"  {robot.userName}: {failure}");
    }

    /// <summary>
    /// Robots without a time are left out, and with none left nothing is written. Of five sorted
    /// times the third is told as the half, of four also the third.
    /// </summary>
    static void TellTimes(string what, IEnumerable<double?> seconds, TextWriter output)
    {
        if (seconds.OfType<double>().Order().ToArray() is { Length: > 0 } times)
            output.WriteLine($"{what}: half of them within {times[times.Length / 2] * 1000:0} ms, the slowest {times[^1] * 1000:0} ms");
    }
}
