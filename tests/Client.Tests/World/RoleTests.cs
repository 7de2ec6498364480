/*
 * Plays the client against a sample server in the same process and compares both sides: where the
 * role is, what it hits, how it looks and how it dies. A test first calls Enter, which logs in,
 * empties the room of npcs and puts the role on an open field. It then acts through key events,
 * client controls or the server's console, and runs the game for a while before it looks. Role
 * reads the client's static object afresh each time, while ServerRole is the same player as the
 * server knows it.
 */
using Vela.Drive;
using Vela.Skill;

namespace Vela.Client.Tests.World;

/// <summary>The player's role in the meadow, with the sample server at the other end.</summary>
public class RoleTests
{
    static readonly Vector2 OpenField = new(2, 16);

    LoginGame _game = null!;

    static CRoleObject Role => ObjectManager.mRole!;
    /// <summary>
    /// Leaves out the height, so that it can be compared with the server's Place, which has two
    /// coordinates.
    /// </summary>
    static Vector2 Place => new(Role.Position.X, Role.Position.Z);
    Player ServerRole => _game.Server.World.Players.Single();

    /// <summary>
    /// Must run first in a test, since it creates _game, which the teardown disposes. The role has
    /// to be ready before the server changes its level and place, and the last half second lets the
    /// client hear of both.
    /// </summary>
    void Enter(int level = 1, int job = 1)
    {
        _game = new LoginGame();
        _game.EnterWorld("ann", "Ann", job);
        _game.RunUntil(() => ObjectManager.mRole is { IsRoleReady: true });
        // Copied to an array first, because leaving the room changes the actors that are being
        // gone through.
        foreach (var npc in ServerRole.Room!.Actors.OfType<Npc>().ToArray())
            npc.Room!.Leave(npc);
        _game.Server.World.Console.Run($"level {level}");
        ServerRole.Put(OpenField);
        _game.Run(.5);
    }

    [TearDown]
    public void End() => _game.Dispose();

    /// <summary>
    /// The key counts as held until Release sends the matching event, so a test must release what
    /// it holds before it measures a standing role.
    /// </summary>
    static void Hold(Key key) => InputEvents.Add(new(InputKind.KeyDown, Code: (long)key));
    static void Release(Key key) => InputEvents.Add(new(InputKind.KeyUp, Code: (long)key));

    [Test]
    public void TheServerKnowsWhereTheRoleWalksAndTakesBackWhatItDoesNotBelieve()
    {
        Enter();
        var start = Place;
        Hold(Key.S); // away from the well
        _game.Run(1);
        Assert.That(ServerRole.IsMoving);
        // While the role walks the server may be up to 1 behind. Once it stands, the two must
        // agree to within .05.
        Assert.That(Vector2.Distance(ServerRole.Place, Place), Is.LessThan(1));
        Release(Key.S);
        _game.Run(.3);
        Assert.That(Vector2.Distance(start, Place), Is.EqualTo(6).Within(.5), "as fast as the server says");
        Assert.That(ServerRole.IsMoving, Is.False);
        Assert.That(Vector2.Distance(ServerRole.Place, Place), Is.LessThan(.05));

        var believed = Place;
        // Moves only the client's role, by 30. The steps that follow report this place to the
        // server, which must refuse it and call the role back.
        Role.mDynamicUnit!.position += new Vector3(-30, 0, 0);
        Hold(Key.W);
        _game.Run(.2);
        Release(Key.W);
        _game.Run(.3);
        // The .2 seconds of walking cover about 1.2 at a speed of 6, so 3 leaves room for them but
        // not for the jump of 30.
        Assert.That(Vector2.Distance(believed, Place), Is.LessThan(3));
    }

    /// <summary>
    /// Passes on changed values only; the other events of a table are ignored, so a test counts or
    /// fails on exactly that one.
    /// </summary>
    sealed class Listener(Action changed) : IRecordListener
    {
        public void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol) => changed();
        public void OnRecordAdd(CGameObject obj, GameTable table) { }
        public void OnRecordNewRow(CGameObject obj, GameTable table, int nRow) { }
        public void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow) { }
        public void OnRecordClear(CGameObject obj, GameTable table) { }
        public void OnRecordRemoved(CGameObject obj, string strName) { }
        public void OnUnRegist(CGameObject obj, string strName) { }
    }

    [Test]
    public void TheViewOfAFightIsThePlayersOwn()
    {
        const int howler = 600003;
        Enter(level: 9);
        var eye = Instance.Get<FirstPersonCameraControl>()!;
        var foe = Npc.Add(ServerRole.Room!, howler, OpenField + new Vector2(0, 2));
        // Keeps the foe within reach for the whole fight, so that the role has no reason to run
        // after it.
        foe.Object.Set("CantMove", 1);
        _game.RunUntil(() => ObjectManager.CanBeAttackObjects.Count(static o => o.mFBX != null) == 2);
        (eye.Rotation, eye.Distance) = (180, 11);
        Instance.Get<LockTargetControl>()!.FindLockTarget(Role, SkillTargetType.Enemy);
        Assert.That(Role.AIAttack());
        _game.Run(5);
        // The camera must still have the turn and distance it was given before the fight. The
        // distance is measured from a point 1 above the role's position.
        Assert.That((Role.IsInFight, eye.Rotation, Vector3.Distance(eye.transform.position, Role.Position + Vector3.UnitY)), Is.EqualTo((true, 180f, 11f)).Within(.3f));
    }

    /// <summary>One sees by its body that a blow is coming, and by a line around it who fights; the fallen have neither that nor their colours.</summary>
    [TestCase(600003)]
    [TestCase(600002)]
    public void WhoeverThreatensGathersForTheBlow(int beast)
    {
        Enter(level: 9);
        var foe = Npc.Add(ServerRole.Room!, beast, ServerRole.Place + new Vector2(0, 2));
        _game.RunUntil(() => Seen() is { mFBX: not null });
        ServerRole.Strike(foe, "11001", 1, rate: .01f);
        _game.RunUntil(() => foe.IsThreatening);
        _game.Run(.3);
        // Beasts may use different movements for the same blow, so any state from Attack3 to
        // Skill8 will do.
        Assert.That(Seen()!.mFBX!.Get<DAnimatorAgent>()!.GetAnimatorFSMState(), Is.InRange(DAnimatorControl.CustomState.Attack3, DAnimatorControl.CustomState.Skill8));
        Assert.That(Look().GetVector(Renderer.LineColor).W, Is.EqualTo(1));
        foe.Die(ServerRole);
        // The colours fade only when the client has heard of the death, so this wait must come
        // before the line is checked.
        _game.RunUntil(() => Look().GetFloat("_Pale") == 1);
        Assert.That(Look().GetVector(Renderer.LineColor).W, Is.Zero);

        CGameObject? Seen() => ObjectManager.FindObject(foe.Id.ToString());
        // Reads what is set on the renderer of the body, so it may only be called once Seen has
        // one.
        PropertyBlock Look()
        {
            var look = new PropertyBlock();
            Seen()!.mFBX!.GetInChildren<SkinnedMeshRenderer>()!.GetBlock(look);
            return look;
        }
    }

    [Test]
    public void AFaultStopsNothingElse()
    {
        static void Fail(Args? args)
        {
            // Takes itself off the static event before it throws. So it fails just once and isn't
            // left behind for later tests.
            CRoleObject.OnRoleReadyCallBack -= Fail;
            throw new InvalidOperationException("a faulty step");
        }

        Enter();
        CRoleObject.OnRoleReadyCallBack += Fail;
        // A change of scene makes a new role object. Without the comparison the wait would be over
        // at once, as the old role is ready too.
        var before = Role;
        _game.Server.World.Console.Run("scene 12");
        _game.RunUntil(() => ObjectManager.mRole is { IsRoleReady: true } role && role != before);
        // Taking the errors also removes them, which is why the count further down is 1 again and
        // not 2.
        Assert.That(_game.TakeErrors(), Has.Length.EqualTo(1), "the role is in the world all the same");
        _game.RunUntil(static () => Role.mShopGoods.Count > 0); // one of the steps after it

        const string money = DataViewRecordNameDefine.MoneyDataRecordId;
        var changes = 0;
        // Registered before the counting listener on purpose: changes reaches 1 only if the
        // exception doesn't end the round of calls.
        Role.RegistTableListener(money, new Listener(static () => throw new InvalidOperationException("a faulty record")));
        Role.RegistTableListener(money, new Listener(() => changes++));
        ServerRole.AddMoney(MoneyRecordData.CapitalType.CAPITAL_COPPER, 5);
        _game.Run(.2);
        Assert.That((_game.TakeErrors().Length, changes), Is.EqualTo((1, 1)));
    }

    [Test]
    public void InSafeAreasNobodyStandsInTheWay()
    {
        Enter();
        var beast = Npc.Add(ServerRole.Room!, 600003, OpenField + new Vector2(2, 0));
        beast.Object.Set("CantMove", 1);
        _game.Run(.6);
        // Tries 17 points in steps of a quarter, from 2 left of the beast to 2 right of it. One
        // blocked point is enough to make it false.
        bool IsFree() => Enumerable.Range(-8, 17).All(step => GameSceneManager.scene!.IsValidForWalk(
            new(beast.Place.X + step / 4f, 0, MathF.Round(beast.Place.Y)), out _, modelHeight: 1, blockHeight: -1, ignoreUseData: false));

        Assert.That(IsFree(), Is.False);
        // The beast stands 2 from the centre, outside the radius of 1. So it is the role's being
        // inside that clears the way.
        Role.AddSafeArea("here", new(OpenField, 1));
        _game.Run(.1);
        Assert.That(IsFree());
        // The same name replaces the first area. Its centre is 1.1 from the role and its radius is
        // 1, which leaves the role just outside.
        Role.AddSafeArea("here", new(OpenField + new Vector2(0, 1.1f), 1));
        _game.Run(.1);
        Assert.That(IsFree(), Is.False, "the role isn't in it any more");
    }

    // The role looks along z. In front and behind it, beside it, and farther than any of these reach.
    [TestCase("11001", "ahead", TestName = "A blow hits whom the role looks at")]
    [TestCase("12001", "ahead behind beside", TestName = "A whirl hits all around")]
    public void ASkillHitsThoseInItsArea(string skill, string hit)
    {
        Enter(level: 20);
        ServerRole.Object.Set("Hit", 1000); // it never misses
        const int howler = 600003;
        var monsters = new Dictionary<string, Npc>
        {
            ["ahead"] = Npc.Add(ServerRole.Room!, howler, OpenField + new Vector2(0, 2)),
            ["behind"] = Npc.Add(ServerRole.Room!, howler, OpenField + new Vector2(0, -2.2f)),
            ["beside"] = Npc.Add(ServerRole.Room!, howler, OpenField + new Vector2(2.4f, 0)),
            ["far"] = Npc.Add(ServerRole.Room!, howler, OpenField + new Vector2(0, 9)),
        };
        foreach (var monster in monsters.Values)
            monster.Object.Set("CantMove", 1);
        // One more than the monsters, as the list holds another body besides theirs. The last
        // check therefore counts only CNpcObject.
        _game.RunUntil(() => ObjectManager.CanBeAttackObjects.Count(o => o.mFBX != null) == monsters.Count + 1);
        Assert.That(Instance.Get<DSkillControl>()!.CastSkill(skill, Role.Position, Vector3.UnitZ));
        _game.Run(.8);
        Assert.That(monsters.Where(static m => m.Value.HP < m.Value.MaxHP).Select(static m => m.Key), Is.EquivalentTo(hit.Split(' ')));
        // The server has decided who was hit; the client must show just as many with lowered
        // health.
        Assert.That(ObjectManager.CanBeAttackObjects.Count(static o => o is CNpcObject && o.mHp < o.mMaxHP), Is.EqualTo(hit.Split(' ').Length));
    }

    /// <summary>The player runs to and fro, and presses all that there is as fast as it goes. The line brings each time what he has done in two seconds.</summary>
    [TestCase(1)]
    [TestCase(4)]
    [TestCase(5)]
    public void NobodyIsDoubtedBecauseOfHisLine(int job)
    {
        const int frames = 1000;
        Enter(level: 60, job);
        // The job is also the seed, so each case presses the same keys in each run and a failure
        // can be repeated.
        var (random, skills, keys) = (new Random(job), Instance.Get<DSkillControl>()!, (Key[])[Key.W, Key.A, Key.S, Key.D]);
        // Takes a cast number from the server to count from. The call at the end takes one as
        // well, hence the - 1 there: with no casts between, the two differ by 1.
        var (casts, calledBack, begun) = (0, 0, _game.Server.World.NewCast());
        var listeners = new EventListeners();
        // Counts how often the server sends the role a place of its own, which must not happen to
        // an honest player.
        listeners.Add<SysEventServerLocation>(_ => calledBack++);
        _game.Network.Line = Line.Jerky;
        for (var i = 0; i < frames; i++)
        {
            if (i % 10 == 0)
                (random.Next(2) == 0 ? (Action<Key>)Hold : Release)(keys[random.Next(keys.Length)]);
            var ahead = Role.Forward * 8;
            // Casts in frames 0 to 99, 200 to 299 and so on, and only runs in between. The attack
            // is tried only if the skill was refused, so a frame adds one cast at most.
            if (i / 100 % 2 == 0 && (skills.CastSkill(skills.GetSkillId(Role, random.Next(2, 5)), Role.Position + ahead, ahead) || skills.CastAttack(skills.GetAttackId(Role))))
                casts++;
            _game.Run(.03);
        }
        _game.Network.Line = Line.Good;
        // Lets what the jerky line still held back arrive before the casts are counted.
        _game.Run(1);
        listeners.Clear();
        Assert.That((_game.Server.World.NewCast() - begun - 1, calledBack), Is.EqualTo((casts, 0)));
        // Without this the test would also pass if every cast had been refused, with 0 on both
        // sides.
        Assert.That(casts, Is.GreaterThan(20));
    }

    [Test]
    public void TheRoleDiesAndComesBack()
    {
        Enter();
        Npc.Add(ServerRole.Room!, 600001, OpenField + new Vector2(3, 0));
        _game.RunUntil(() => ObjectManager.CanBeAttackObjects.Count(o => o.mFBX != null) == 2);
        Instance.Get<LockTargetControl>()!.FindLockTarget(Role, SkillTargetType.Enemy);
        Assert.That(Role.AIAttack());
        _game.Server.World.Console.Run("die");
        _game.RunUntil(() => UIManager.GetPanelScript("DeadPromptPanel") is { isShowing: true });
        // Death must also end the automatic attack and let go of the target, or the role would
        // fight on after it revives.
        Assert.That((Role.IsDead, Role.InAIAttack, Instance.Get<LockTargetControl>()!.LockTarget), Is.EqualTo((true, false, (CGameObject?)null)));
        var died = Place;
        Hold(Key.W);
        _game.Run(.5);
        Release(Key.W);
        // Exactly equal, with no tolerance: the held key may not move a dead role at all.
        Assert.That(Place, Is.EqualTo(died));

        _game.RunUntil(() => !Role.IsDead, 15); // nobody has to press anything
        _game.Run(.3);
        Assert.That(UIManager.GetPanelScript("DeadPromptPanel") is { isShowing: true }, Is.False);
        Assert.That(Role.mHp, Is.EqualTo(Role.mMaxHP));
        var revived = Place;
        Assert.That(Vector2.Distance(revived, died), Is.GreaterThan(5), "back at the camp");
        Hold(Key.S);
        _game.Run(.5);
        Release(Key.S);
        // Shows that the keys work again; half a second at a speed of about 6 would make 3.
        Assert.That(Vector2.Distance(revived, Place), Is.GreaterThan(2));
    }
}
