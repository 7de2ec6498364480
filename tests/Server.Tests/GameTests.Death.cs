/*
 * Players die here, and the tests read the panel that their client is sent. One dies before her
 * loading screen is gone, the other by two kinds of beast, whose lesson is the third entry of the
 * message.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Server.Tests;

public partial class GameTests // death
{
    [Test]
    public void WhoFallsBehindTheLoadingScreenIsAskedAllTheSame()
    {
        var ann = LogIn("Ann");
        ann.Requester.OnCreateRole(0, "Ann", 1, 1, 0);
        Run();
        ann.Requester.OnChooseRole("Ann");
        Run();
        Assert.That(Find("Ann").IsArriving, "nobody attacks her yet");
        _server.World.Console.Run("die", Find("Ann"));
        Run();
        // Throws away what came before OnReady, so the panel found below must have been sent after
        // it.
        ann.TakeCustoms();
        ann.Requester.OnReady();
        Run();
        Assert.That(ann.TakeCustoms().Any(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_DEAD_PANEL, ..]));
        Assert.That(Find("Ann").IsArriving, Is.False);
    }

    [Test]
    public void AGreatFoesBiteTeachesAsMuchAsItsBlow()
    {
        const int shadowless = 633204, fox = 600001, towardsTheStag = 633201;
        var ann = Play("Ann");
        long LessonOf(int beast)
        {
            Find("Ann").Die(Npc.Add(Find("Ann").Room!, beast, Find("Ann").Place));
            Run();
            return (long)ann.TakeCustoms().Single(static told => told is [(int)CallbackDefine.SERVER_CUSTOMMSG_REVIVE, (int)ReviveS2CMsg.SC_DEAD_PANEL, ..])[2]!;
        }
        Assert.That(LessonOf(shadowless), Is.EqualTo(towardsTheStag));
        // She has to live again before the fox can kill her.
        Find("Ann").Revive();
        Assert.That(LessonOf(fox), Is.Zero);
    }
}
