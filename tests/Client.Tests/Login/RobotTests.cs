/*
 * Drives robot clients against an in-memory game server, stepping both by hand at 30 frames a
 * second on a clock that moves in steps, so thirty seconds of waiting cost no real time. A frame
 * moves the clients, and only server.Step lets the server work, so leaving that call out makes a
 * silent server.
 */
using Vela.Client.Core.Net;

namespace Vela.Client.Tests.Login;

public class RobotTests
{
    [Test]
    public void EachRobotHearsItsOwnServerAlone()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        AssetManager.Init();
        SocketNetwork.Current = new MemoryNetwork();
        using var server = new GameServer(new() { ListPort = 0 });
        // Bob's account gets another password first, so the robots' "pw" is refused for him while
        // Ann and Cid enter.
        server.Accounts.Login("bob", "his own");
        var robots = new SceneObject("Robots").Add<RobotComponent>();
        robots.port = server.ListPort;
        robots.nameData = server.World.Tables.Get<RandomNameData>();
        robots.robotData = [.. new[] { "ann", "bob", "cid" }.Select(static name => new CreateRobot { _ID = name, _userName = name, _password = "pw", _lv = 1, _sex = 1, _job = 1, _camp = 1 })];
        for (var frame = 0; frame < 300; frame++)
        {
            Loop.Frame(1 / 30f);
            server.Step();
        }
        Assert.That(robots.robots.ConvertAll(static robot => (robot.userName, robot.SecondsToEnter is not null, robot.Failure)),
            Is.EqualTo(new (string, bool, string?)[] { ("ann", true, null), ("bob", false, "the server refuses: 51002"), ("cid", true, null) }));
        Assert.That(server.World.Players.Count(static player => player.HasClient), Is.EqualTo(2));

        // A thousand frames are about 33 seconds, enough for the two robots inside to leave.
        for (var frame = 0; frame < 1000; frame++)
        {
            Loop.Frame(1 / 30f);
            server.Step();
        }
        Assert.That(server.World.Players.Count(static player => player.HasClient), Is.Zero, "they go by themselves");
    }

    [Test]
    public void GivesUpOnAServerThatNeverAnswers()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        AssetManager.Init();
        SocketNetwork.Current = new MemoryNetwork();
        using var server = new GameServer(new() { ListPort = 0 });
        var robots = new SceneObject("Robots").Add<RobotComponent>();
        robots.port = server.ListPort;
        robots.nameData = server.World.Tables.Get<RandomNameData>();
        robots.robotData = [new() { _ID = "1", _userName = "ann", _password = "pw", _lv = 1, _sex = 1, _job = 1, _camp = 1 }];
        // The server isn't stepped here, so nothing answers, and 33 seconds pass the robot's limit
        // of 30.
        for (var frame = 0; frame < 1000; frame++)
            Loop.Frame(1 / 30f);
        Assert.That(robots.robots.ConvertAll(static robot => robot.Failure), Is.EqualTo(new[] { "no answer to the login after 30 s" }));

        // Now the server handles what has been waiting, but the robot has given up and must not
        // enter.
        for (var frame = 0; frame < 300; frame++)
        {
            Loop.Frame(1 / 30f);
            server.Step();
        }
        Assert.That(server.World.Players.Count(static player => player.HasClient), Is.Zero, "a late answer changes nothing");
    }
}
