/*
 * Lets the role hunt by itself on the client while a server in the same process holds the beasts,
 * the levels and the experience. Each test enters the world, waits until the role is ready, sets
 * the scene through the server's console and its room, and then calls ForceHangUp. What happened
 * is read mostly from the server's objects, so a blow counts only once the server knows of it.
 */
namespace Vela.Client.Tests.World;

/// <summary>Long hunts among the beasts of the sample game, as a player leaves the role to them.</summary>
public class HuntTests
{
    const float Minutes = 5, Patience = 45;

    [TestCase(1, 0, 10)]
    [TestCase(2, -6, 11)]
    [TestCase(3, 25, 8, Description = "the wolves are in reach wherever chance has put them")]
    public void WhoHuntsByItselfNeverStops(int seed, float x, float z)
    {
        using var game = new LoginGame(new ServerSettings { ListPort = 0, Seed = seed });
        game.EnterWorld("ann", "Ann");
        game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        var player = game.Server.World.Players.Single(static player => player.HasClient);
        game.Server.World.Console.Run("level 6");
        game.Server.World.Console.Run("give 200001 99");
        player.Put(new(x, z));
        game.Run(.5);
        CRoleObject.ForceHangUp();
        // Seven rounds begin, at 0, 45 and so on to 270 s, and each must bring something by
        // itself. A role that gets stuck fails within the round, not at the end.
        for (var seconds = 0f; seconds < Minutes * 60; seconds += Patience)
        {
            // Level and experience are compared as a pair, so a change in either counts as
            // progress.
            var before = (player.Level, player.Object.Long("PlayerExp"));
            game.Run(Patience);
            Assert.That((player.Level, player.Object.Long("PlayerExp")), Is.Not.EqualTo(before), $"nothing beaten after {seconds} s, standing at {player.Place}, the client at {ObjectManager.mRole!.Position}");
        }
    }

    /// <summary>At level 6 the Grey Howler is death to a lonely hunter.</summary>
    [Test]
    public void WhoHuntsByItselfWakesNoBossButFightsTheOneWhomThePlayerHasChosen()
    {
        const int howler = 600003, fox = 600001;
        using var game = new LoginGame();
        game.EnterWorld("ann", "Ann");
        game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        var player = game.Server.World.Players.Single(static player => player.HasClient);
        var room = player.Room!;
        // ToArray takes a copy, so that Leave can change the room while the loop runs. Afterwards
        // the boss is the only beast to be found.
        foreach (var npc in room.Actors.OfType<Npc>().ToArray())
            room.Leave(npc);
        game.Server.World.Console.Run("level 30");
        player.Put(new(-6, 11));
        var boss = Npc.Add(room, howler, new(-6, 28)); // in sight, and too far to see the player itself, wherever it strolls
        game.Run(1);
        CRoleObject.ForceHangUp();
        game.Run(5);
        Assert.That((boss.HP, boss.IsDead), Is.EqualTo((boss.MaxHP, false)), "attacked on the way");
        // The fox stands 4 m from where the player was put, the boss 17 m.
        var prey = Npc.Add(room, fox, new(-2, 11));
        MessageHandler.InitDpsCount();
        game.RunUntil(() => prey.IsDead);
        Assert.That(boss.HP, Is.EqualTo(boss.MaxHP));
        Assert.That(MessageHandler.dpsData!.hit, Is.Positive, "developers see how much it hits for");

        ObjectManager.mRole!.UseHangUp(CRoleObject.HangUpType.Stop);
        player.Put(boss.Place + new Vector2(0, -9));
        game.Run(1);
        CRoleObject.ForceHangUp();
        game.Run(4);
        Assert.That(boss.HP, Is.EqualTo(boss.MaxHP), "nobody has chosen it");
        ObjectManager.mRole.UseHangUp(CRoleObject.HangUpType.Stop);
        // The client's own object is found by the ident of the server's, since the lock works on
        // what the client sees.
        Instance.Get<LockTargetControl>()!.SetLockTarget(ObjectManager.CanBeAttackObjects.Find(o => o.mstrIdent == boss.Object.GetIdent()), tell: true);
        CRoleObject.ForceHangUp();
        game.RunUntil(() => boss.HP < boss.MaxHP);
    }
}
