/*
 * Ann writes on different channels, and the tests look at which other players receive a speech
 * message. The local Heard empties what waits at Bob and Cay, sends one line, runs the server and
 * returns who heard it, so each check stands for one line only. The checks still build on each
 * other: the blacklist, the resting channel and the items last from one to the next.
 */
namespace Vela.Server.Tests;

public partial class GameTests // who hears what
{
    [Test]
    public void ALineReachesThoseWhoMayHearIt()
    {
        const string horn = "200901";
        var (ann, bob, cay) = (Play("Ann"), Play("Bob"), Play("Cay"));
        Run(1);
        // The fifth entry is the speaker's name, so lines of others don't count.
        bool Hears(TestClient client) => client.TakeCustoms().Any(static line => line is [(int)CallbackDefine.SERVER_CUSTOMMSG_SPEECH, _, _, _, "Ann", ..]);
        (bool, bool) Heard(ChatType channel, string text, params Args more)
        {
            (_, _) = (Hears(bob), Hears(cay));
            ann.Send(CustomHeader.CLIENT_CUSTOMMSG_CHAT, [(int)channel, 0, new WideStr(text), .. more]);
            Run();
            return (Hears(bob), Hears(cay));
        }
        Assert.That(Heard(ChatType.Private, "psst", new WideStr("Bob")), Is.EqualTo((true, false)));
        Ask(bob, MessageDefine.FriendMsg.CS_FRIEND_ADD_BLACKLIST, new WideStr("Ann"));
        Run();
        Assert.That(Heard(ChatType.Private, "psst", new WideStr("Bob")), Is.EqualTo((false, false)), "Bob doesn't listen to her any more");
        Assert.That(Heard(ChatType.World, new string('a', 121)), Is.EqualTo((false, false)), "too long");
        // The raw text has 221 characters, but only the 100 letters and the 7 of [Sword] count.
        // That it is heard at once also shows that the line refused before it didn't make the
        // channel rest.
        Assert.That(Heard(ChatType.World, $"{new string('a', 100)}<url=2,{new string('1', 100)}>[Sword]</url>"), Is.EqualTo((true, true)), "links count by their names");
        Assert.That(Heard(ChatType.World, "again"), Is.EqualTo((false, false)), "the channel rests");
        Run(6);
        Assert.That(Heard(ChatType.World, "later"), Is.EqualTo((true, true)));
        Assert.That(Heard(ChatType.Guild, "friends?"), Is.EqualTo((false, false)), "Ann has no guild");
        Assert.That(Heard(ChatType.System, "You are banned."), Is.EqualTo((false, false)), "nobody speaks for the game");

        Assert.That(Heard(ChatType.Speaker, "to arms!"), Is.EqualTo((false, false)), "without a horn");
        foreach (var line in new[] { "level 5", "vip 1 0", $"give {horn} 2" })
            _server.World.Console.Run(line, _server.World.Players.First(static player => player.Name == "Ann"));
        Assert.That(Heard(ChatType.Speaker, "to arms!"), Is.EqualTo((true, true)));
        // Two horns were given and one is left: one heard line costs one horn.
        Assert.That(ann.View(17).GetObjectList().Cast<IGameObject>().Single(static item => item.Text("Config") == horn).Int("Amount"), Is.EqualTo(1));
    }

    [Test]
    public void WhoeverWasAwayHearsWhatWasWrittenMeanwhile()
    {
        var (ann, bob) = (Play("Ann"), Play("Bob"));
        bob.Dispose();
        // The server must notice that Bob is gone before Ann writes, or the line would go to his
        // old client.
        Run();
        ann.Send(CustomHeader.CLIENT_CUSTOMMSG_CHAT, (int)ChatType.Private, 0, new WideStr("Where are you?"), new WideStr("Bob"));
        Run();
        bob = Play("Bob");
        Run(1);
        Assert.That(bob.TakeCustoms().Where(static line => line[0] is (int)CallbackDefine.SERVER_CUSTOMMSG_SPEECH).Select(static line => line[3]), Is.EqualTo(new[] { "Where are you?" }));
    }
}
