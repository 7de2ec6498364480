/*
 * Feeds the client messages as a server would send them and checks the objects that it shows. One
 * SceneStage and one role serve the whole class, so a test adds foxes, runs the stage for some
 * game time, and removes them again before the next test. After each test the stage is asked for
 * problems, which makes an error logged along the way fail the test that caused it. Models and
 * effects load over several frames, hence the waiting with RunUntil before anything is looked at.
 */
using Vela.Client.Core.Protocol;
using static Vela.Client.DAnimatorControl;

namespace Vela.Client.Tests.World;

/// <summary>What the client makes of a scene and its objects, as the server tells of them.</summary>
public class WorldTests
{
    /// <summary>
    /// Made once for the class. The last test leaves the stage and enters it again, so the role is
    /// replaced there.
    /// </summary>
    SceneStage _stage = null!;
    CRoleObject _role = null!;

    [OneTimeSetUp]
    public void Start()
    {
        _stage = new();
        _role = _stage.Enter(at: new(0, 0, -6));
    }

    [OneTimeTearDown]
    public void End() => _stage.Dispose();

    [TearDown]
    public void NothingWentWrong() => Assert.That(_stage.TakeProblems(), Is.Empty);

    static CustomState StateOf(CGameObject o) => Instance.Get<DAnimatorControl>()!.GetAnimAgentState(o.mFBX);

    /// <summary>
    /// Asks for the height between grid points too, as an object rarely stands right on one.
    /// </summary>
    static float GroundAt(Vector3 place) => GameSceneManager.scene!.SampleHeight(place, interpolation: true);

    [Test]
    public void TheRoleStandsDressedOnTheGround() => Assert.Multiple(() =>
    {
        // The sword comes after the role itself, so its parts can be compared only once it is
        // there.
        _stage.RunUntil(() => _role.mLeftWeapon != null, 2);
        var worn = _role.mFBX!.Get<Avatar>()!.parts.Keys.Select(static k => (AssemblerControl.AssembleElement)k);
        Assert.That(worn, Is.EquivalentTo(new[] { AssemblerControl.AssembleElement.Hair, AssemblerControl.AssembleElement.Face, AssemblerControl.AssembleElement.Body, AssemblerControl.AssembleElement.Weapon }));
        Assert.That(_role.mLeftWeapon!.transform.parent!.name, Is.EqualTo("back01"), "the sword rests");
        Assert.That(_role.Position.Y, Is.EqualTo(GroundAt(_role.Position)).Within(.01f));
        // Shows that the ground here is really raised. Were both heights 0, the comparison above
        // would pass without telling anything.
        Assert.That(_role.Position.Y, Is.GreaterThan(3));
        Assert.That(_role.mFBX.layer, Is.EqualTo(GameLayer.Layer_Player));
    });

    [Test]
    public void WhoeverIsPutBackCanBeSentToTheSamePlaceAgain()
    {
        var server = _stage.AddFox(new(3, 0, 10));
        _stage.RunUntil(() => SceneStage.Find(server)?.mFBX != null, 3);
        var (fox, target) = (SceneStage.Find(server)!, new Vector3(3, 0, 14));
        // The second round sends the very target of the first. A client that skipped a target
        // equal to its last one would leave the fox at z 10.
        for (var time = 0; time < 2; time++)
        {
            _stage.Move(server, target, speed: 5);
            // The way of 4 takes .8 seconds at speed 5, so the fox has arrived by then.
            _stage.Run(1.2f);
            Assert.That(MathUtils.Distance2D(fox.Position, target), Is.LessThan(.01f));
            // This message sets the fox back at once, without a way to walk.
            var back = new MessageServerLocation { ObjID = server.GetObjId() };
            (back.Pos.x, back.Pos.z) = (3, 10);
            _stage.Send(back);
            _stage.Run(.1f);
        }
        _stage.Remove(server);
        _stage.Run(.1f);
    }

    [Test]
    public void AFoxComesRunsDiesAndIsGone()
    {
        var server = _stage.AddFox(new(3, 0, 10));
        _stage.RunUntil(() => SceneStage.Find(server)?.mFBX != null, 3);
        var fox = SceneStage.Find(server)!;
        _stage.Run(.3f);
        Assert.That((fox.Name, StateOf(fox), fox.mFBX!.activeInHierarchy), Is.EqualTo((server.QueryProp("Name")!.GetString(), CustomState.Idle, true)));
        Assert.That(ObjectManager.CanBeAttackObjects, Does.Contain(fox));

        var target = new Vector3(11, 0, 16); // ten away
        _stage.Move(server, target, speed: 5);
        _stage.Run(1);
        // The way is 8 along x and 6 along z, so 10 long, and its direction is (.8, 0, .6). The
        // position is kept as it was after one second, when half should be done.
        var (way, reached) = (Vector3.Normalize(new(8, 0, 6)), fox.Position);
        Assert.That(MathUtils.Distance2D(reached, new(3, 0, 10)), Is.EqualTo(5).Within(.3f), "after a second at five a second");
        Assert.That(StateOf(fox), Is.EqualTo(CustomState.Move));
        Assert.That(Vector3.Dot(fox.Forward, way), Is.GreaterThan(.99f));
        // 2.5 seconds have now passed for a way of 2, so it stands at its goal and idles.
        _stage.Run(1.5f);
        Assert.That(MathUtils.Distance2D(fox.Position, target), Is.LessThan(.01f));
        Assert.That(fox.Position.Y, Is.EqualTo(GroundAt(fox.Position)).Within(.02f));
        Assert.That(StateOf(fox), Is.EqualTo(CustomState.Idle));

        // Death comes half a second into the way back, with most of it still ahead.
        _stage.Move(server, new(3, 0, 10), speed: 5);
        _stage.Run(.5f);
        SceneStage.Set(server, "Dead", 1);
        // Running on at speed 5 would take it 2.5 further in the next half second, far beyond the
        // .2 allowed below.
        var place = fox.Position;
        _stage.Run(.5f);
        Assert.That((StateOf(fox), fox.IsDead), Is.EqualTo((CustomState.Die, true)));
        Assert.That(MathUtils.Distance2D(fox.Position, place), Is.LessThan(.2f), "it lies where it fell");

        // The root is fetched before the removal, so that its end can be checked afterwards.
        var root = fox.mVisualTrans!.sceneObject;
        _stage.Remove(server);
        _stage.Run(.1f);
        Assert.That((SceneStage.Find(server), ObjectManager.CanBeAttackObjects.Contains(fox), root.IsAlive()), Is.EqualTo(((CGameObject?)null, false, false)));
    }

    [Test]
    public void AnOpenedChestIsGone()
    {
        var (chest, other) = (_stage.AddFox(new(2, 0, 8)), _stage.AddFox(new(5, 0, 8)));
        _stage.RunUntil(() => SceneStage.Find(chest)?.mFBX != null && SceneStage.Find(other)?.mFBX != null, 3);
        _stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SCENES_BOX, 2, chest.GetObjId());
        // An id that belongs to nobody must neither fail nor hide another object. Nothing runs
        // before the check, so the chest goes as the message is handled.
        _stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SCENES_BOX, 2, new ObjectID(999, 9));
        Assert.That((SceneStage.Find(chest)!.mFBX!.activeSelf, SceneStage.Find(other)!.mFBX!.activeSelf), Is.EqualTo((false, true)));
        _stage.Remove(chest);
        _stage.Remove(other);
    }

    [Test]
    public void ANewLevelShowsOnWhoeverHasReachedIt()
    {
        // The effect is recognised by a part of its name, among the transforms of the whole scene.
        static int Shown()
        {
            var all = new List<Transform>();
            SceneObject.FindAll(all);
            return all.Count(static o => o.name.Contains("LevelUp"));
        }
        var fox = _stage.AddFox(new(2, 0, 8));
        _stage.RunUntil(() => SceneStage.Find(fox)?.mFBX != null, 3);
        // Neither a level for an unknown object nor another effect on the fox may show as a new
        // level. Without this zero, the 1 below could stem from either of them.
        _stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_EFFECT, new ObjectID(999, 9), "Level_Up");
        _stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_EFFECT, fox.GetObjId(), "yanhua");
        _stage.Run(.3f);
        Assert.That(Shown(), Is.Zero);
        _stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_EFFECT, fox.GetObjId(), "Level_Up");
        _stage.Run(.3f);
        Assert.That(Shown(), Is.EqualTo(1));
        _stage.Remove(fox);
    }

    [Test]
    public void HitsThatTheServerRefusesAreNoted()
    {
        var fox = _stage.AddFox(new(2, 0, 8));
        _stage.Run(.1f);
        using var log = new LogLines();
        // After the skill's own values come three targets of four values each: an empty id, an
        // unknown one and the fox. Ids that can't be found must not keep the line from being
        // written.
        _stage.SendCustom(CallbackDefine.SERVER_CUSTOMMSG_SKILL_HIT_FAILED, new WideStr("too far"), new WideStr("Ann"), 11001, 0f, -6f, 1000,
            ObjectID.zero, 4, 0f, 0f, new ObjectID(999, 9), 4, 0f, 0f, fox.GetObjId(), 4, 2f, 8f);
        // Exactly one line may be logged, and it begins with reason, name and skill.
        Assert.That(log.Take(), Has.One.StartsWith("SkillCaseError::too far Ann 11001 ").And.One.Items);
        _stage.Remove(fox);
    }

    [Test]
    public void ItRunsEvenlyWhateverTheFrames()
    {
        var server = _stage.AddFox(new(-4, 0, 12));
        _stage.RunUntil(() => SceneStage.Find(server)?.mFBX != null, 3);
        var fox = SceneStage.Find(server)!;
        _stage.Move(server, new(-4, 0, 22), speed: 5);
        // The start is left out, so that only steady running is measured. The way of 10 takes 2
        // seconds, and .3 + 1 of them pass, so the fox doesn't arrive during the measurement.
        _stage.Run(.3f);
        var steps = new List<float>();
        for (var i = 0; i < 60; i++)
        {
            var before = fox.mVisualTrans!.position;
            Loop.Frame(1 / 60f);
            // The visible transform is measured, as its jerks are what a player would see. At 60
            // frames a second each step should be 5 / 60, about .083.
            steps.Add(MathUtils.Distance2D(before, fox.mVisualTrans!.position));
        }
        _stage.Remove(server);
        Assert.That(steps, Is.All.EqualTo(5 / 60f).Within(.002f));
    }

    [Test]
    public void ABuffShowsOnWhoHasItAndFollows()
    {
        // The buff is among the first properties, so no change of it is ever told for this fox
        // before the effect must show.
        var server = _stage.AddFox(new(3, 0, 10), ("BuffDisplayID", "burning")); // it comes with it
        _stage.RunUntil(() => Effects().Count == 1, 3);
        _stage.Move(server, new(3, 0, 14), speed: 5);
        _stage.Run(1.2f);
        Assert.That(MathUtils.Distance2D(Effects()[0].transform.position, new(3, 0, 14)), Is.LessThan(.1f));

        SceneStage.Set(server, "BuffDisplayID", "chilled");
        _stage.Run(.3f);
        // Comparing the whole list also proves that the effects of the old buff are gone.
        Assert.That(Effects().Select(static e => e.EffectID), Is.EqualTo(BuffClientData.GetEffects("chilled")));
        // Both changes come without a frame between them. An effect whose loading ends after the
        // buff is over must not appear.
        SceneStage.Set(server, "BuffDisplayID", "burning");
        SceneStage.Set(server, "BuffDisplayID", ""); // before it has loaded
        _stage.Run(.3f);
        Assert.That(Effects(), Is.Empty);

        SceneStage.Set(server, "BuffDisplayID", "burning");
        _stage.Run(.3f);
        // With the buff still on, the fox leaves; its effect may not stay behind without an owner.
        _stage.Remove(server);
        _stage.Run(.1f);
        Assert.That(Effects(), Is.Empty);

        static List<DEffectAgent> Effects()
        {
            var effects = new List<DEffectAgent>();
            SceneObject.FindAll(effects);
            return effects;
        }
    }

    /// <summary>
    /// 0 counts as not set and gives 1, while 150 gives 150 / 100 = 1.5. A negative value ends at
    /// 0, as -.05 would turn the figure inside out.
    /// </summary>
    [TestCase(0, 1)]
    [TestCase(150, 1.5f)]
    [TestCase(-5, 0)]
    public void ItsSizeIsInPercentAndNothingMeansUsual(int scaleMode, float size)
    {
        var server = _stage.AddFox(new(2, 0, 8), ("ScaleMode", scaleMode));
        _stage.RunUntil(() => SceneStage.Find(server)?.mVisualTrans != null, 3);
        _stage.Run(.1f);
        var shown = SceneStage.Find(server)!.mVisualTrans!.localScale.X;
        // Removed before the assertion, so that a failing case leaves no fox in the stage that the
        // other tests share.
        _stage.Remove(server);
        Assert.That(shown, Is.EqualTo(size));
    }

    [Test]
    public void OthersTellOfTheirChanges()
    {
        var server = _stage.AddFox(new(2, 0, 8), ("Level", 3));
        var fox = SceneStage.Find(server)!;
        var heard = new List<string>();
        // Each callback notes mLevel at the moment it is called. That shows whether it sees the
        // old or the new value: 3 is noted though 4 was just sent.
        fox.RegistPropChange("Level", name => heard.Add($"first {fox.mLevel}"));
        fox.RegistPropChange("Level", name => heard.Add($"{name} {fox.mLevel}"));
        SceneStage.Set(server, "Level", 4);
        fox.UnRegistPropChange("Level", null);
        SceneStage.Set(server, "Level", 5);
        _stage.Remove(server);
        Assert.That(heard, Is.EqualTo(new[] { "first 3", "Level 3", "Level 3" }), "the callback comes before the entity takes the new value");
        Assert.That(fox.mLevel, Is.EqualTo(5));
    }

    [Test]
    public void TheMusicOfASceneChanges()
    {
        var pieces = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            var sources = new List<AudioSource>();
            // Waits until a piece plays that differs from the last one noted. For the first round
            // LastOrDefault is null, so whichever piece plays will do.
            _stage.RunUntil(() =>
            {
                sources.Clear();
                SceneObject.FindAll(sources);
                // RemoveAll never returns less than 0, so that comparison is always true; it only
                // lets the filter run within the expression.
                return sources.RemoveAll(static s => !s.isPlaying || !s.clip!.name.StartsWith("music_")) >= 0 && sources.Exists(s => s.clip!.name != pieces.LastOrDefault());
            }, 60);
            // Single also proves that the old piece has stopped, since two at once would throw.
            pieces.Add(sources.Single().clip!.name);
        }
        Assert.That(pieces.Distinct(), Is.EquivalentTo(new[] { "music_meadow", "music_evening" }));
        // With two names in all, the third being the first again shows that they take turns.
        Assert.That(pieces[2], Is.EqualTo(pieces[0]));
    }

    [Test]
    public void ScenesComeAndGoWithoutLeavingAnything()
    {
        var counts = new List<int>();
        for (var visit = 0; visit < 4; visit++)
        {
            for (var i = 0; i < 5; i++)
                _stage.AddFox(new(i, 0, 10));
            _stage.Run(2);
            _stage.Leave();
            var objects = new List<Transform>();
            // Inactive objects count too, because something hidden and kept is a leftover all the
            // same.
            SceneObject.FindAll(objects, inactive: true);
            counts.Add(objects.Count);
            // These are static, so whatever still stood in them would be found by the next scene.
            Assert.That((ObjectManager.mRole, ObjectManager.mObjects.Count, GameSceneManager.scene, GameScene.mainScene), Is.EqualTo(((CRoleObject?)null, 0, (GameScene?)null, (GameScene?)null)));
            // Entering again serves the next visit, and after the last one it leaves the shared
            // stage as other tests expect it.
            _role = _stage.Enter(at: new(0, 0, -6));
        }
        // The first two visits may still make things that are kept for reuse. From the third on
        // the count may not rise above that of the second.
        Assert.That(counts.Skip(2), Is.All.AtMost(counts[1]), string.Join(", ", counts)); // fewer where something of an earlier test has run out meanwhile
    }
}
