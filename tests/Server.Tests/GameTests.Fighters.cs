namespace Vela.Server.Tests;

public partial class GameTests // those who come to fight players
{
    const int Sides = 1;

    /// <summary>One against one until somebody lies down, several times; how often the first one stood.</summary>
    (int Won, float Longest) Fight(Tactics first, Tactics second, int times)
    {
        var (won, longest) = (0, 0f);
        for (var i = 0; i < times; i++)
        {
            var run = _server.World.Open(Tarn, static _ => true);
            run.Room.Scene.Set("AttackType", Sides);
            var one = ScriptedPlayer.Recruit(run.Room, 16, first, new(0, -42), side: 1);
            var other = ScriptedPlayer.Recruit(run.Room, 16, second, new(4, -42), side: 2);
            var seconds = 0f;
            for (; !one.IsDead && !other.IsDead && seconds < 120; seconds++)
                Run(1);
            longest = Math.Max(longest, seconds);
            won += other.IsDead ? 1 : 0;
            run.End();
            Run(1.2f);
            Assert.That((one.IsOnline, one.IsInBattle, one.Object.Int("Camp")), Is.EqualTo((false, false, 0)));
        }
        return (won, longest);
    }

    [Test]
    public void FightersFightUntilOneFallsAndTheBetterOneMostlyStands()
    {
        Play("Ann");
        var (won, longest) = Fight(new() { Skill = .9f }, new() { Skill = .2f }, times: 12);
        Assert.That(won, Is.GreaterThanOrEqualTo(9));
        Assert.That(longest, Is.LessThan(100));
    }
}
