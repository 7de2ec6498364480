/*
 * Tests what the role does without orders, such as striking back, hunting, drinking, rising and
 * travelling, and where the player's hand takes precedence. Begin enters the Meadow, removes its
 * npcs and puts the role on OpenField at level 8, so that a test meets only the foes it adds.
 * Those are added and changed on the server, while Role and Place read the client; news takes some
 * frames from one to the other, hence the short Run and RunUntil calls between steps. Hold and
 * Release feed keys to the client as if they were pressed.
 */
using Vela.Skill;
using static Vela.Client.CRoleObject;

namespace Vela.Client.Tests.World;

/// <summary>What the role does by itself, with the sample server at the other end.</summary>
public class AutoPlayTests
{
    const int Fox = 600001, Meadow = 11, Tarn = 12;
    const string Draught = "200001";

    static readonly Vector2 OpenField = new(-4, 13);

    LoginGame _game = null!;

    static CRoleObject Role => ObjectManager.mRole!;
    static Vector2 Place => new(Role.Position.X, Role.Position.Z);
    Player ServerRole => _game.Server.World.Players.Single();
    /// <summary>
    /// Asks for the role as well as the scene, since around a change of scene there may be no role
    /// or one that isn't ready.
    /// </summary>
    bool IsIn(int scene) => GameSceneManager.sceneID == scene && ObjectManager.mRole is { IsRoleReady: true };

    [SetUp]
    public void Begin()
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann");
        _game.RunUntil(() => IsIn(Meadow));
        foreach (var npc in ServerRole.Room!.Actors.OfType<Npc>().ToArray())
            npc.Room!.Leave(npc);
        _game.Server.World.Console.Run("level 8");
        ServerRole.Put(OpenField);
        _game.Run(.5);
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// Both numbers count from OpenField, where the role stands at first, so they also give the
    /// fox's distance from it.
    /// </summary>
    Npc AddFox(float x, float z) => Npc.Add(ServerRole.Room!, Fox, OpenField + new Vector2(x, z));

    static void Hold(Key key) => InputEvents.Add(new(InputKind.KeyDown, Code: (long)key));
    static void Release(Key key) => InputEvents.Add(new(InputKind.KeyUp, Code: (long)key));

    /// <summary>
    /// The kind of the locked target, or null if nothing is locked.
    /// </summary>
    static int? Chosen => Instance.Get<LockTargetControl>()!.LockTarget?.mConfig;

    [TestCase(633102, true)]
    [TestCase(622214, true, Description = "a beast with a name")]
    [TestCase(626143, false, Description = "a boss waits for the player's hand")]
    public void WhoIsBittenWhileHeStandsThereSeesByWhomAndStrikesBack(int kind, bool strikes)
    {
        _game.Server.World.Console.Run("level 20");
        _game.Server.World.Console.Run("dress");
        Npc.Add(ServerRole.Room!, kind, OpenField + new Vector2(1.5f, 0));
        _game.RunUntil(() => ServerRole.HP < ServerRole.MaxHP);
        // A tenth of a second after the first wound the attacker is locked, but the role still
        // idles. It strikes within 2.5 seconds more, unless the attacker is a boss.
        _game.Run(.1);
        Assert.That((Chosen, Role.InAIIdle), Is.EqualTo((kind, true)), "the player has a moment");
        _game.Run(2.5);
        Assert.That(Role.InAIAttack, Is.EqualTo(strikes));
    }

    [Test]
    public void ABossKeepsItFromWolvesOnlyWhenHeFights()
    {
        const int wolf = 600002, howler = 600003;
        _game.Server.World.Console.Run("level 20");
        _game.Server.World.Console.Run("dress");
        var boss = Npc.Add(ServerRole.Room!, howler, OpenField + new Vector2(-9, 0));
        boss.Object.Set("CantMove", 1);
        CGameObject? Seen() => ObjectManager.CanBeAttackObjects.Find(static o => o.mConfig == howler && o.mFBX != null);
        _game.RunUntil(() => Seen() is not null);
        Instance.Get<LockTargetControl>()!.SetLockTarget(Seen(), tell: true);
        // The boss is locked but 9 away and unable to move, so the role still defends itself
        // against a wolf.
        var first = Npc.Add(ServerRole.Room!, wolf, OpenField + new Vector2(1.5f, 0));
        _game.RunUntil(() => first.IsDead);

        var second = Npc.Add(ServerRole.Room!, wolf, OpenField + new Vector2(1.5f, 0));
        _game.RunUntil(() => Role.InAIAttack);
        // The boss comes within 2 only once the role is busy with the second wolf; it must finish
        // the wolf and not go over to him.
        boss.Put(OpenField + new Vector2(-2, 0));
        _game.RunUntil(() => second.IsDead);
        _game.Run(4);
        // The boss is unhurt, the role has stopped by itself, and the boss is the locked target,
        // ready for the player.
        Assert.That((boss.HP, Role.InAIAttack, Chosen), Is.EqualTo((boss.MaxHP, false, howler)), "he waits for the player's hand");
    }

    [Test]
    public void APlayerWhoStrikesIsChosenAndTheRestIsLeftToTheHand()
    {
        var (role, health) = (ServerRole, ServerRole.HP);
        ScriptedPlayer.Recruit(role.Room!, 8, new(), OpenField + new Vector2(6, 0), side: 2);
        _game.RunUntil(() => role.HP < health);
        _game.Run(.1);
        Assert.That(Instance.Get<LockTargetControl>()!.LockTarget, Is.InstanceOf<CPlayerObject>());
        // A beast would be struck back at in this time. Against a player the role only locks the
        // target and stays idle.
        _game.Run(2);
        Assert.That(Role.InAIIdle);
    }

    [Test]
    public void TheRoleStopsBeforeThePlayerWhomItFights()
    {
        var rival = ScriptedPlayer.Recruit(ServerRole.Room!, 20, new() { Errand = static _ => true }, OpenField + new Vector2(6, 0), side: 2); // who stands there
        _game.RunUntil(static () => ObjectManager.CanBeAttackObjects.Any(static o => o is CPlayerObject && o.mFBX != null));
        Assert.That(Role.EnterAIBehavior(AIBehaviorType.AutoFight));
        var nearest = float.MaxValue;
        // Runs for 60 * .2 = 12 seconds. After every eighth step, or 1.6 seconds, the rival is put
        // 2.8 beside the role, so that it has to come closer again, and nearest keeps the smallest
        // gap seen.
        for (var i = 1; i <= 60; i++)
        {
            _game.Run(.2);
            nearest = Math.Min(nearest, Vector2.Distance(Place, rival.Place));
            if (i % 8 == 0)
                rival.Put(Place + new Vector2(2.8f, 0));
        }
        // The wound shows that the role did go up to its rival; a role that stayed away would pass
        // the next check too.
        Assert.That(rival.HP, Is.LessThan(rival.MaxHP));
        Assert.That(nearest, Is.GreaterThan(1.3f));
    }

    [TestCase(0, Description = "a player")]
    [TestCase(622214, Description = "a beast with a name")]
    public void ThePlayerSeesWhomHeFightsBesideTheRole(int kind)
    {
        const float slim = .8f;
        // The directions are taken before the fight, and the foe is put 5 straight ahead, so at
        // first it has no offset to the side.
        var (right, ahead) = Sight!.Value;
        var place = OpenField + new Vector2(ahead.X, ahead.Z) * 5;
        Actor foe = kind > 0 ? Npc.Add(ServerRole.Room!, kind, place) : ScriptedPlayer.Recruit(ServerRole.Room!, 20, new() { Errand = static _ => true }, place, side: 2);
        foe.Object.Set("CantMove", 1);
        CGameObject? Seen() => ObjectManager.CanBeAttackObjects.Find(o => o.mstrIdent == foe.Object.GetIdent() && o.mFBX != null);
        _game.RunUntil(() => Seen() is not null);
        Instance.Get<LockTargetControl>()!.SetLockTarget(Seen(), tell: true);
        Assert.That(Role.AIAttack());
        _game.RunUntil(() => foe.HP < foe.MaxHP);
        _game.Run(2);
        // The product with right is the offset to the side, at first 0. As the foe can't move,
        // more than .8 means that the role stepped aside while fighting, so it no longer covers
        // its foe.
        Assert.That(Math.Abs(Vector2.Dot(foe.Place - Place, new(right.X, right.Z))), Is.GreaterThan(slim));
    }

    [Test]
    public void ItHuntsLetsThePlayerTakeOverAndGoesOn()
    {
        var foxes = new[] { AddFox(5, 3), AddFox(-4, 6) };
        ForceHangUp();
        _game.RunUntil(() => foxes.All(static fox => fox.IsDead));

        // A movement key only pauses the hunt; nothing is called here to start it again.
        Hold(Key.S);
        _game.Run(1);
        Assert.That((Role.hangUpType, Role.InAIStop), Is.EqualTo((HangUpType.Pause, true)));
        Release(Key.S);
        // The key is up, but for two seconds the new fox must stay unhurt. After that the role
        // goes on by itself and has 12 seconds to kill it.
        var late = AddFox(4, 4);
        _game.Run(2);
        Assert.That(late.HP, Is.EqualTo(late.MaxHP), "the player may want to go on");
        _game.RunUntil(() => late.IsDead, 12);

        // The calls run from left to right: the first Stop ends the hunt, the second finds nothing
        // to stop, and what has stopped can't be paused either.
        Assert.That((Role.UseHangUp(HangUpType.Stop), Role.UseHangUp(HangUpType.Stop), Role.UseHangUp(HangUpType.Pause)), Is.EqualTo((true, false, false)));
        Assert.That(Role.InAIIdle);
    }

    [Test]
    public void WhoeverHammersOnTheKeyGetsToAFoeFarAway()
    {
        var fox = AddFox(0, 16);
        fox.Object.Set("CantMove", 1);
        _game.RunUntil(static () => ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().Any());
        Instance.Get<LockTargetControl>()!.SetLockTarget(ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().First(), tell: false);
        // At most 12 presses half a second apart, so 6 seconds, and it ends with the first wound.
        // The fox can't move, so the role has to cover the 16 by itself.
        for (var press = 0; press < 12 && fox.HP == fox.MaxHP; press++)
        {
            Instance.Get<VirtualKeyControl>()!.OnKeyAttack(CustomKeyCode.Attack, Vector3.Zero, Vector3.Zero);
            _game.Run(.5);
        }
        Assert.That(fox.HP, Is.LessThan(fox.MaxHP));
    }

    [Test]
    public void ATargetStaysUntilItIsFarOff()
    {
        var (near, far) = (AddFox(3, 0), AddFox(0, 9));
        foreach (var npc in (Npc[])[near, far])
            npc.Object.Set("CantMove", 1);
        // Finds the client's object for a server npc by its ident, but only once its figure is
        // there and active.
        CGameObject? Seen(Npc npc) => ObjectManager.CanBeAttackObjects.Find(o => o.mstrIdent == npc.Object.GetIdent() && o.mFBX.Alive() is { activeInHierarchy: true });
        _game.RunUntil(() => Seen(near) is not null && Seen(far) is not null);
        var locks = Instance.Get<LockTargetControl>()!;
        locks.SetLockTarget(Seen(far), tell: false);
        // At 9 the locked fox is kept although the other one is only 3 away.
        Assert.That(locks.FindLockTarget(Role, SkillTargetType.Enemy), Is.EqualTo(Seen(far)));
        far.Put(OpenField + new Vector2(0, 12));
        _game.Run(.5);
        // At 12 it is given up for the nearer one, so the limit lies between 9 and 12.
        Assert.That(locks.FindLockTarget(Role, SkillTargetType.Enemy), Is.EqualTo(Seen(near)));
        // Switching reaches further than keeping: the fox at 12 was just given up but can still be
        // chosen.
        locks.SwitchLockTarget(Role, SkillTargetType.Enemy);
        Assert.That(locks.LockTarget, Is.EqualTo(Seen(far)), "the next one");
    }

    /// <summary>No task asks for them.</summary>
    [Test]
    public void OnePressOnAttackIsForAllAround()
    {
        // They are 2, about 7.8 and 10 away, and the single press below has to do for all three.
        var foxes = new[] { AddFox(2, 0), AddFox(-5, 6), AddFox(6, 8) };
        _game.Run(1);
        Instance.Get<LockTargetControl>()!.FindLockTarget(Role, SkillTargetType.Enemy);
        Instance.Get<VirtualKeyControl>()!.OnKeyAttack(CustomKeyCode.Attack, Vector3.Zero, Vector3.Zero);
        _game.RunUntil(() => foxes.All(static fox => fox.IsDead));
    }

    [Test]
    public void ASkillAskedForInTheMiddleOfABlowIsRefused()
    {
        const string whirl = "12001";
        var keys = Instance.Get<VirtualKeyControl>()!;
        var fox = AddFox(0, 2);
        // Only HP is raised, so that the fox outlives the blow and the role still has a target.
        fox.Object.Set("HP", fox.MaxHP * 100);
        _game.RunUntil(static () => ObjectManager.CanBeAttackObjects.OfType<CNpcObject>().Any());
        keys.OnKeyAttack(CustomKeyCode.Attack, Vector3.Zero, Vector3.Zero);
        // Waits for the lock that the blow puts on other actions; a skill pressed before it might
        // be accepted.
        _game.RunUntil(static () => Role.InLockCD);
        Assert.That(keys.OnKeySkill(CustomKeyCode.Skill1, Vector3.Zero, Vector3.Zero), Is.False);
        _game.Run(.8);
        // Nor may the refused skill be kept and cast after the blow: it has no cool-down running
        // .8 seconds later.
        Assert.That(Instance.Get<DSkillControl>()!.InLocalCD(whirl), Is.False);
    }

    [TestCase(true)]
    [TestCase(false)]
    public void ItRisesInPlaceAndFightsOnIfItsPlayerWantsThat(bool isWanted)
    {
        // These settings outlive the test, so they are set back at the end.
        Config.SaveAutoRivive(true);
        Config.SaveAutoHangup(isWanted);
        ServerRole.AddMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, 100);
        var fox = AddFox(3, 12);
        ForceHangUp();
        // The hunt is under way when the role dies, but the fox, over 12 away, isn't reached yet.
        // So a dead fox later means that the role fought on after rising.
        _game.Run(.3);
        _game.Server.World.Console.Run("die");
        if (isWanted)
            _game.RunUntil(() => fox.IsDead); // later it looks for others elsewhere
        else
            _game.Run(10);
        // It rises in both cases. Without the wish to fight on, the fox is still alive after ten
        // seconds and the hunt is off.
        Assert.That((Role.IsDead, fox.IsDead, Role.HangUp), Is.EqualTo((false, isWanted, isWanted)));
        Config.SaveAutoRivive(false);
        Config.SaveAutoHangup(true);
    }

    // A draught is drunk below four fifths of the health, and the next one after its cool-down.
    [TestCase(0, 0)]
    [TestCase(-1, 1)]
    [TestCase(-316, 2)]
    public void ItDrinksWhenItsHealthIsLow(int fromFourFifths, int drunk)
    {
        var before = Role.GetItemCountByItemId(Draught);
        // The ceiling is the lowest whole health that isn't below four fifths: of 1001 that is
        // 800.8, so 801. With 0 nothing is drunk, one point less takes a draught, and 316 less
        // takes a second one.
        ServerRole.Object.Set("HP", (long)MathF.Ceiling(ServerRole.MaxHP * .8f) + fromFourFifths);
        _game.Run(18);
        Assert.That(before - Role.GetItemCountByItemId(Draught), Is.EqualTo(drunk));
    }

    [Test]
    public void GreatDraughtsAreForThePlayerToDrink()
    {
        const string great = "200002";
        // With the ordinary draughts gone, the role has only the great ones. The wait below is for
        // the client's bag, which follows the server's.
        ServerRole.Take(Draught, Role.GetItemCountByItemId(Draught));
        ServerRole.Give(great, 3);
        _game.RunUntil(() => Role.GetItemCountByItemId(great) == 3 && Role.GetItemCountByItemId(Draught) == 0);
        // A third is far below the four fifths at which an ordinary draught would be drunk.
        ServerRole.Object.Set("HP", ServerRole.MaxHP / 3L);
        _game.Run(5);
        Assert.That(Role.GetItemCountByItemId(great), Is.EqualTo(3));
    }

    [TestCase(20, 2f, Description = "a way to walk")]
    [TestCase(3.2f, 1f, Description = "nearer than ways are searched for, but not there")]
    [TestCase(1, 2f, Description = "there already")]
    public void ATripEndsOnce(float away, float distance)
    {
        var ends = 0;
        var target = Place + new Vector2(0, away);
        Role.AutoMove(Meadow.ToString(), target.X, 0, target.Y, distance, () => ends++, 0, AutoMoveMode.PLANE);
        // Allows for 4 a second and one second more: 6 seconds for 20, 1.25 for 1.
        _game.Run(away / 4 + 1);
        // The callback comes exactly once, also when the role is within the distance from the
        // start and has no way to go.
        Assert.That((ends, Role.InAIMove, Role.IsAutoMove), Is.EqualTo((1, false, false)));
        Assert.That(Vector2.Distance(Place, target), Is.LessThan(distance + 1.6f));
    }

    [Test]
    public void WhoIsSentOverTheLakeWhileLandingTakesOffAgain()
    {
        _game.Server.World.Console.Run("level 30");
        var ends = 0;
        Role.AutoMove(Meadow.ToString(), -36, 0, -9, 2, () => ends++, 0, AutoMoveMode.PLANE);
        _game.RunUntil(() => ends == 1);
        // Makes sure that the second trip begins in the air, which is what this test is about.
        Assert.That(Role.IsInFly, "the server hasn't let it land yet");
        Role.AutoMove(Meadow.ToString(), -36, 0, -47, 2, () => ends++, 0, AutoMoveMode.PLANE);
        _game.RunUntil(() => ends == 2);
    }

    [Test]
    public void ATripThatThePlayerBreaksOffIsForgotten()
    {
        var ends = 0;
        Role.AutoMove(Tarn.ToString(), -19, 0, -16, 2, () => ends++, 1, AutoMoveMode.PLANE);
        _game.Run(1);
        // A short press on a movement key is enough to break off the trip to the other scene.
        Hold(Key.W);
        _game.Run(.2);
        Release(Key.W);
        _game.Run(4);
        Assert.That(GameSceneManager.sceneID, Is.EqualTo(Meadow));

        // Brings the role to the scene the trip was meant for. If the trip were remembered, it
        // would go on from here, so neither the place nor the count may change.
        _game.Server.World.Console.Run($"scene {Tarn}");
        _game.RunUntil(() => IsIn(Tarn));
        var arrived = Place;
        _game.Run(3);
        Assert.That((Place, ends), Is.EqualTo((arrived, 0)));
    }

    [Test]
    public void AWayOnFootLeadsThroughTheDoorAndOnBehindIt()
    {
        ServerRole.Put(new(40, -13));
        _game.Run(.5);
        var ends = 0;
        // The trip is filled in on the role's AIEntity by hand, because it has to go on foot; the
        // other trips here pass AutoMoveMode.PLANE to AutoMove.
        Role.EnterAIBehavior(AIBehaviorType.AutoMove);
        var trip = Role.mVisualTrans!.sceneObject.Get<AIEntity>()!.findWordingData!;
        (trip.findTarget, trip.sceneId, trip.targetOffset, trip.callback) = (new(-3, 0, -34), Tarn.ToString(), 2, () => ends++);
        _game.RunUntil(() => IsIn(Tarn));
        Assert.That(ends, Is.Zero, "a door is not the end");
        _game.RunUntil(() => ends > 0);
        // The trip may end 2 before its target, and 1.5 more are allowed for.
        Assert.That(Vector2.Distance(Place, new(-3, -34)), Is.LessThan(3.5f));
    }

    // Learned in a minute where 1000 fit.
    [TestCase(700, "exp_green")]
    [TestCase(710, "exp_blue")]
    [TestCase(910, "exp_purple")]
    [TestCase(1290, "exp_yellow")]
    [TestCase(1300, "exp_red")]
    public void ColoursTellHowWellAPlaceFits(int learned, string colour) => Assert.That(PlayerMainPanel.ColourOf(learned, 1000), Is.EqualTo(colour));
}
