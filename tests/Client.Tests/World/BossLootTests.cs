namespace Vela.Client.Tests.World;

/// <summary>How many bosses a day leave something.</summary>
public class BossLootTests : InWorldTests
{
    [Test]
    public void WhoHasHadEnoughBossesTodayStillFindsWhatTheStoryHasForHer()
    {
        const int limitType = 2, howler = 600003, stonehorn = 610003, meetHowler = 100106;
        Do("level 10");
        var enough = GameConfigManager.GetIntVal("WildBossCount");

        for (var i = 0; i < enough + 1; i++)
            Assert.That(FindsSomething(stonehorn), Is.EqualTo(i < enough)); // not him: whoever beats a foe of the story early needn't meet him again
        Do($"task {meetHowler}");
        Assert.That((FindsSomething(howler), Role.dropLimitRecordData.GetValue(limitType).BossCount), Is.EqualTo((true, enough)), "the story sends her to him");
        Assert.That(FindsSomething(howler), Is.False, "he is as the others again");

        bool FindsSomething(int kind)
        {
            var copper = Role.moneyData.MCopper;
            var boss = Npc.Add(ServerRole.Room!, kind, ServerRole.Place + Vector2.UnitX);
            _game.Run(.5);
            boss.Put(boss.Place, Actor.Direction(boss.Place, ServerRole.Place)); // what he leaves falls before him, in rows
            _game.Run(.3);
            boss.Die(ServerRole);
            _game.Run(5); // it lies there for a moment, and comes to her
            return Role.moneyData.MCopper > copper;
        }
    }
}
