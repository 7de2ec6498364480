using Vela.Client.Tests.Login;
using Vela.Server;

namespace Vela.Client.Tests.World;

/// <summary>How many bosses a day leave something.</summary>
public class BossLootTests : InWorldTests
{
    [Test]
    public void WhoHasHadEnoughBossesTodayStillFindsWhatTheStoryHasForHer()
    {
        const int limitType = 2, howler = 600003, meetHowler = 100106;
        Do("level 10");
        var enough = GameConfigManager.GetIntVal("WildBossCount");

        for (var i = 0; i < enough + 1; i++)
            Assert.That(FindsSomething(), Is.EqualTo(i < enough));
        Do($"task {meetHowler}");
        Assert.That((FindsSomething(), Role.dropLimitRecordData.GetValue(limitType).BossCount), Is.EqualTo((true, enough)), "the story sends her to him");
        Assert.That(FindsSomething(), Is.False, "he is as the others again");

        bool FindsSomething()
        {
            var copper = Role.moneyData.MCopper;
            var boss = Npc.Add(ServerRole.Room!, howler, ServerRole.Place + Vector2.UnitX);
            _game.Run(.5);
            boss.Put(boss.Place, Actor.Direction(boss.Place, ServerRole.Place)); // what he leaves falls before him, in rows
            _game.Run(.3);
            boss.Die(ServerRole);
            _game.Run(5); // it lies there for a moment, and comes to her
            return Role.moneyData.MCopper > copper;
        }
    }
}
