/*
 * Plays fights over a distance, with client and server both run by LoginGame. Begin logs in with a
 * job, empties the room, raises the level, adds one fox with thirtyfold health and makes it the
 * locked target. The tests then press keys or let the role fight by itself, and judge by the
 * places and the health that the server knows. End disposes of the game after each test.
 */
namespace Vela.Client.Tests.World;

/// <summary>Archers and mages fight from afar, and a warrior leaps out of a blow.</summary>
public class AfarTests
{
    const int Fox = 600001, Warrior = 1, Archer = 4, Mage = 5;

    static readonly Vector2 OpenField = new(-4, 13);

    LoginGame _game = null!;

    static CRoleObject Role => ObjectManager.mRole!;
    Player ServerRole => _game.Server.World.Players.Single();
    static VirtualKeyControl Keys => Instance.Get<VirtualKeyControl>()!;

    /// <summary>Somebody who has learned all that his job can do, and a fox that has much health.</summary>
    Npc Begin(int job, float away)
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann", job);
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        // Leaving changes the room's actors, so the loop goes over a copy.
        foreach (var npc in ServerRole.Room!.Actors.OfType<Npc>().ToArray())
            npc.Room!.Leave(npc);
        _game.Server.World.Console.Run("level 12");
        ServerRole.Put(OpenField);
        var fox = Npc.Add(ServerRole.Room!, Fox, OpenField + new Vector2(0, away));
        // MaxHP comes first, since HP is then filled up to the raised value.
        fox.Object.Set("MaxHP", fox.MaxHP * 30);
        fox.Object.Set("HP", fox.MaxHP);
        // The fox was added on the server. The client gets its object and its figure some frames
        // later, and First below would throw without it.
        _game.RunUntil(static () => ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().Any(static npc => npc.mFBX.Alive() is { activeInHierarchy: true }));
        _game.RunUntil(static () => Keys.GetLockState(CustomKeyCode.Skill3) == VirtualKeyLock.UnLock);
        _game.Run(1);
        Instance.Get<LockTargetControl>()!.SetLockTarget(ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().First(), tell: true);
        return fox;
    }

    [TearDown]
    public void End() => _game.Dispose();

    [TestCase(Archer, true)]
    [TestCase(Archer, false)]
    [TestCase(Mage, true)]
    [TestCase(Mage, false)]
    public void WhoShootsStaysAway(int job, bool byItself)
    {
        const float far = 6;
        const double untilAllSkillsWereUsed = 20;
        var fox = Begin(job, away: 14);
        if (byItself)
            CRoleObject.ForceHangUp();
        else
            Keys.OnKeyAttack(CustomKeyCode.Attack, Vector3.Zero, Vector3.Zero);
        // The fox is put back before each step, so the distance depends on the role alone. It
        // starts 14 away, may come closer to shoot, but has to stay more than 6 away in each
        // sample.
        var nearest = float.MaxValue;
        for (var ends = Clock.RealTime + untilAllSkillsWereUsed; Clock.RealTime < ends;)
        {
            fox.Put(OpenField + new Vector2(0, 14)); // it stays where it is
            _game.Run(.2);
            nearest = Math.Min(nearest, ServerRole.DistanceTo(fox));
        }
        // A role that never shot would keep its distance too, so the fox must have lost over a
        // tenth of its health.
        Assert.That(fox.HP, Is.LessThan(fox.MaxHP * .9));
        Assert.That(nearest, Is.GreaterThan(far));
    }

    [Test]
    public void ASkillIsCastWhereTheRoleStands()
    {
        // The skill is accepted at 9.6 but doesn't reach that far. The full health and the
        // distance of exactly 0 from the old place show that the role didn't walk up to its target
        // first.
        var fox = Begin(Warrior, away: 9.6f);
        var place = ServerRole.Place;
        Assert.That(Keys.OnKeySkill(CustomKeyCode.Skill1, Vector3.Zero, Vector3.Zero));
        _game.Run(1);
        Assert.That((ServerRole.DistanceTo(place), fox.HP), Is.EqualTo((0f, fox.MaxHP)));
    }

    [Test]
    public void AWarriorLeapsAtHisFoe()
    {
        // From 6 to under 2.5 in .6 seconds is at least 3.5, or nearly 6 a second.
        const double secondsToLand = .6;
        var fox = Begin(Warrior, away: 6);
        Keys.OnKeySkill(CustomKeyCode.Skill2, Vector3.Zero, Vector3.Zero);
        _game.Run(secondsToLand);
        Assert.That(ServerRole.DistanceTo(fox), Is.LessThan(2.5f));
    }

    [Test]
    public void AVillagerCanBeChosenInTheMiddleOfAFight()
    {
        const int halla = 600101;
        var fox = Begin(Archer, away: 5);
        Npc.Add(ServerRole.Room!, halla, OpenField + new Vector2(2, 5));
        _game.RunUntil(static () => ObjectManager.FindCNpcObjectByNpcID(halla) is not null);
        Keys.OnKeyAttack(CustomKeyCode.Attack, Vector3.Zero, Vector3.Zero);
        // The choice has to interrupt a fight, so this waits until the fox is wounded and the role
        // counts as fighting.
        _game.RunUntil(() => fox.HP < fox.MaxHP && Role.IsInFight);
        Role.OnSelectFuncNpc([ObjectManager.FindCNpcObjectByNpcID(halla)]);
        // The villager takes the place of the fox as the selected object, and the role is already
        // on its way to her.
        Assert.That((Role.selectObj, Role.InAIMove), Is.EqualTo((ObjectManager.FindCNpcObjectByNpcID(halla), true)));
    }
}
