/*
 * Drives mounts, second riders, guards and wings by setting role properties on a scene stage and
 * running frames until the client's objects follow. One stage and one player's role serve the
 * whole fixture, so a test gets them as the test before left them. What has to be neutral again is
 * the flight, which is ended after each test. Tests about other riders add a role, look up the
 * client's object for it with SceneStage.Find, and then compare what hangs under what.
 */
namespace Vela.Client.Tests.World;

[TestFixture]
public class RidingTests
{
    /// <summary>
    /// Horse + 1 is 3502, the value called charger further down, so the horse that is refused in
    /// the first test is another one than the horse ridden before it.
    /// </summary>
    const int Horse = 3501, Wings = 3601;

    SceneStage _stage = null!;
    CRoleObject _role = null!;

    [OneTimeSetUp]
    public void Start()
    {
        _stage = new();
        _role = _stage.Enter(at: new(0, 0, -6));
        // The wings go onto the stage's role, not onto _role. The half second lets the client take
        // them up before the first test starts.
        SceneStage.Set(_stage.Role, "Wing", Wings);
        _stage.Run(.5f);
    }

    [OneTimeTearDown]
    public void End() => _stage.Dispose();

    /// <summary>
    /// Setting the state only begins the landing, so frames must run until InGroundStage holds.
    /// Without the wait the next test would start with a role still in the air.
    /// </summary>
    [TearDown]
    public void Land()
    {
        SceneStage.Set(_stage.Role, "WingMotionState", 0);
        _stage.RunUntil(() => _role.InGroundStage);
    }

    [Test]
    public void WhoeverGetsOffStandsOnTheGroundAgain()
    {
        var other = _stage.Add(2, new(3, 0, 3), null, ("Sex", 1), ("Job", 1));
        // The object can be there before its body is, and Find gives null before either. So the
        // wait is for mFBX, which the checks below need.
        _stage.RunUntil(() => SceneStage.Find(other)?.mFBX != null);
        _stage.Run(.5f);
        var shown = SceneStage.Find(other)!;
        SceneStage.Set(other, "RideAvatar", Horse);
        _stage.RunUntil(() => shown.mMount != null);
        // The role's own position stays below while its body is lifted onto the horse, so the gap
        // between the two shows that it sits.
        Assert.That(shown.mFBX!.transform.position.Y, Is.GreaterThan(shown.Position.Y + .3f));

        SceneStage.Set(other, "RideAvatar", 0);
        _stage.Run(.5f);
        // Getting off must do both: drop the mount and hang the body directly under mVisualTrans
        // again. A body left under the mount would vanish or move with it.
        Assert.That((shown.mMount == null, shown.mFBX.transform.parent == shown.mVisualTrans), Is.EqualTo((true, true)));

        // The horse is still on its way when the rider thinks better of it.
        SceneStage.Set(other, "RideAvatar", Horse + 1);
        SceneStage.Set(other, "RideAvatar", 0);
        // No frame runs between the two settings. The two seconds give a late horse time to
        // arrive, and it must then be turned away rather than take the body along.
        _stage.Run(2);
        Assert.That(shown.mMount == null && shown.mFBX.transform.parent == shown.mVisualTrans);
    }

    [Test]
    public void AHorseThatWasThinBeforeTheEyeIsGivenBackWhole()
    {
        var other = _stage.Add(2, new(3, 0, -3), null, ("Sex", 1), ("Job", 1), ("RideAvatar", Horse));
        _stage.RunUntil(() => SceneStage.Find(other)?.mMount != null);
        var shown = SceneStage.Find(other)!;
        var (parts, look) = (new List<Renderer>(), new PropertyBlock());
        shown.mMount!.GetAll(parts, children: true);
        // The rider's body hangs below the mount, so GetAll with children returns its renderers
        // too. Only a renderer outside the body belongs to the horse.
        var part = parts.Find(part => !part.transform.IsBelow(shown.mFBX!.transform))!;
        // Reads the value set on the renderer itself, not the one in its material. It is 0 once
        // nothing is set there, which is what the last check relies on.
        float Alpha()
        {
            part.GetBlock(look);
            return look.GetFloat("_Alpha");
        }
        shown.MakeRoom(.2f, 1);
        Assert.That(Alpha(), Is.EqualTo(.2f));
        // No frame runs before the check, so the horse has to be restored while the property
        // changes. The renderer was kept from before because mMount is null by then.
        SceneStage.Set(other, "RideAvatar", 0);
        Assert.That((shown.mMount == null, Alpha()), Is.EqualTo((true, 0f)), "its material decides again");
    }

    [Test]
    public void SomeHorsesCarryTwo()
    {
        const int villager = 1001, charger = 3502;
        var other = _stage.Add(2, new(-3, 0, -9), null, ("Sex", 1), ("Job", 1), ("Wing", Wings), ("RideAvatar", charger), ("ServantAvatar", villager));
        _stage.RunUntil(() => SceneStage.Find(other)?.mServant != null);
        var shown = SceneStage.Find(other)!;
        // The two sit on different bones of the same horse: the servant on back05, the rider on
        // back04.
        Assert.That((shown.mServant!.transform.parent!.name, shown.mFBX!.transform.parent!.name), Is.EqualTo(("back05", "back04")));
        bool HasWings() => shown.mWing!.Get<WingBehavior>()!.isShowWing;
        // HasWings reads mWing without a null check, so this wait must come before its first call.
        _stage.RunUntil(() => shown.mWing != null);
        Assert.That(HasWings(), Is.False, "they would go through who sits there");
        // Switching the unit off and on could show every part of it again, so the wings have to
        // stay hidden through that as well.
        shown.mDynamicUnit!.ActiveDynaUnit(false);
        shown.mDynamicUnit.ActiveDynaUnit(true);
        Assert.That(HasWings(), Is.False, "also when both come into sight again");
        SceneStage.Set(other, "RideAvatar", 0);
        _stage.Run(.1f);
        Assert.That((shown.mServant == null, HasWings()), Is.EqualTo((true, true)));
    }

    [Test]
    public void GuardsFloatBesideTheRole()
    {
        SceneStage.Set(_stage.Role, "Guards", "770001;0");
        _stage.RunUntil(() => _role.leftGuardIns != null);
        // The guard appears first and needs time to reach its place, the role's position plus the
        // offset from its template.
        _stage.Run(3);
        var offset = UtilTools.ParseVector3(GuardData.GetTpl("770001")!.strOffset);
        Assert.That(Vector3.Distance(_role.leftGuardIns!.transform.position, _role.Position + offset), Is.LessThan(.1f));
        // Checked without running a frame: an empty list removes the guard and sets its id to 0 at
        // once.
        SceneStage.Set(_stage.Role, "Guards", "");
        Assert.That((_role.leftGuardIns == null, _role.leftGuardId), Is.EqualTo((true, 0)));
    }

    [Test]
    public void AServerThatDoesntAnswerLeavesTheRoleFreeToTryAgain()
    {
        Assert.That(_role.UpMount(null));
        // The request is still open after 1 second and given up by the time 7 have passed. While
        // it is open the role can't take off either.
        _stage.Run(1);
        Assert.That((_role.IsPreMount, _role.CanFlyOn()), Is.EqualTo((true, false)));
        _stage.Run(6);
        Assert.That((_role.IsPreMount, _role.CanFlyOn()), Is.EqualTo((false, true)));
    }

    [Test]
    public void ASlowDeviceLiftsTheRoleInTheSameTime()
    {
        var rate = GameWindow.TargetFrameRate;
        GameWindow.TargetFrameRate = 240; // far fewer come
        // A lift that counted frames by the target rate would expect 240 a second and take far
        // longer than the 1.2 seconds allowed here.
        SceneStage.Set(_stage.Role, "WingMotionState", 1);
        _stage.Run(1.2f);
        // Put back before the assertion, because the rate is static and a failed check would
        // otherwise leave 240 to the tests that follow.
        GameWindow.TargetFrameRate = rate;
        Assert.That(_role.InFlyStage);
    }

    [Test]
    public void WingsLiftTheRoleAndSetItDown()
    {
        var server = _stage.Role;
        SceneStage.Set(server, "WingMotionState", 1);
        _stage.RunUntil(() => _role.InFlyStage);
        Assert.That(_role.DiffHeight, Is.EqualTo(GameConfigManager.GetFloatVal("FlyJumpHeight")).Within(.3f));

        _role.UpdateFlyMoveDir(1);
        _stage.Run(.5f);
        Assert.That(_role.DiffHeight, Is.GreaterThan(7));
        _role.UpdateFlyMoveDir(-1);
        // Four seconds are more than the way down needs. Touching the ground holds the height at 0
        // but doesn't end the flight; the role remains in the fly stage.
        _stage.Run(4);
        Assert.That((_role.InFlyStage, _role.DiffHeight), Is.EqualTo((true, 0f)), "it sinks no deeper than the ground");

        var landed = 0;
        // The role rises first so that FlyOff has some height to come down from.
        _role.UpdateFlyMoveDir(1);
        _stage.Run(1);
        Assert.That(_role.FlyOff(() => landed++));
        SceneStage.Set(server, "WingMotionState", 0);
        _stage.RunUntil(() => _role.InGroundStage);
        // The callback may come only once, and this extra second gives a second call time to show
        // up in the count.
        _stage.Run(1);
        Assert.That(landed, Is.EqualTo(1));
    }

    [Test]
    public void WingsFadeAndComeBackByTurnsUntilTheyAreToStay()
    {
        _stage.RunUntil(() => _role.mWing != null);
        // The search includes inactive objects, so the renderer is found whether or not the wings
        // are shown just now.
        var wing = _role.mWing!.GetInChildren<SkinnedMeshRenderer>(inactive: true)!;
        WingBehavior.HideWing(_role.mWing, needTimer: true);
        _stage.Run(1);
        Assert.That(wing.enabled, Is.False);
        // That makes 9.5 seconds since hiding: the wings were gone at 1 second and have come back
        // by themselves.
        _stage.Run(8.5f);
        Assert.That(wing.enabled);
        WingBehavior.ShowWing(_role.mWing, needTimer: true);
        _stage.Run(7);
        Assert.That(wing.enabled);
    }

    /// <summary>Ahead it goes where the player looks: level at the usual tilt of the camera, down and up beyond it.</summary>
    [TestCase(0, 270, 0)]
    [TestCase(30, 270, -1)]
    [TestCase(30, 90, 1)]
    [TestCase(30, 180, 0)]
    [TestCase(-20, 270, 1)]
    public void TheStickFliesWhereThePlayerLooks(float tilted, float push, int rises)
    {
        SceneStage.Set(_stage.Role, "WingMotionState", 1);
        _stage.RunUntil(() => _role.InFlyStage);
        var view = Instance.Get<FirstPersonCameraControl>()!;
        view.Tilt = view.offsetRot.X + tilted;
        // 270 is ahead and 90 is back. With the view tilted by 30, ahead sinks (-1) and back rises
        // (1), while 180 goes sideways and stays level.
        _role.UpdateFlyMoveDir(push);
        var rate = _role.mDynamicUnit!.yMoveRatePer;
        // A rate within .01 of zero counts as level, so that a rounding error doesn't pass for a
        // direction.
        Assert.That(Math.Abs(rate) < .01f ? 0 : Math.Sign(rate), Is.EqualTo(rises));
    }
}
