/*
 * Tests thrown bodies, the camera's view on wide screens and bullets, on bare scene objects
 * without a server. Start puts the clock under the control of the tests, so time passes only
 * through the frames of Run, and End gives the real time back. Objects made by a test are
 * destroyed at its end.
 */
namespace Vela.Client.Tests.World;

/// <summary>Bodies that are thrown, what is shot, and how the world is seen.</summary>
public class FlightTests
{
    [SetUp]
    public void Start() => Clock.UseSteps(new DateTime(2030, 1, 1));

    [TearDown]
    public void End() => Clock.UseRealTime();

    static void Run(float seconds)
    {
        // Time goes by in whole frames of .05, so a remainder is rounded up to one more frame.
        for (; seconds > 0; seconds -= .05f)
            Loop.Frame(.05f);
    }

    [Test]
    public void AThrownBodyBeginsEachTimeWhereItStood()
    {
        var root = new SceneObject("root");
        var body = new SceneObject("body");
        body.transform.SetParent(root.transform, keepWorld: false);
        body.transform.localPosition = new(1, 0, 0);
        var flight = body.Add<HitFlyAction>();
        flight.endOffset = 3;
        for (var death = 0; death < 2; death++)
        {
            flight.Break();
            Run(.7f);
            // A second throw that began where the first one ended would add its distance to the
            // first and could leave this range.
            Assert.That(Vector3.Distance(body.transform.localPosition, new(1, 0, 0)), Is.InRange(3, 5));
        }
        flight.Rever();
        Assert.That(body.transform.localPosition, Is.EqualTo(new Vector3(1, 0, 0)));
        EngineObject.DestroyNow(root);
    }

    [TestCase(1920, 1080, 0, 1)]
    [TestCase(2000, 1000, 0, 1, Description = "twice as wide as high is not too wide")]
    [TestCase(2400, 1080, .0541f, .9041f)]
    public void VeryWideScreensKeepRoomAtTheirSides(float width, float height, float left, float share)
    {
        var view = new SceneObject("view");
        var area = view.Add<CamViewHAdapter>().ViewOf(width, height);
        // At 2400 by 1080 the view takes .9041 of the width, about 2.01 times the height. The left
        // margin of .0541 is wider than the right one, which is 1 - .0541 - .9041 = .0418.
        Assert.That((area.X, area.Y, area.Height), Is.EqualTo((left, 0f, 1f)));
        Assert.That(area.Width, Is.EqualTo(share).Within(1e-4));
        EngineObject.DestroyNow(view);
    }

    [TestCase(10, .5f, Description = "35 m a second")]
    [TestCase(0, .1f, Description = "it is there already")]
    public void ABulletArrivesAndTellsOnce(float distance, float seconds)
    {
        var arrivals = 0;
        var shot = new SceneObject("shot");
        var bullet = shot.Add<Bullet>();
        (bullet.TargetIsObj, bullet.mTarVec, bullet.Complete) = (false, new(0, 1.8f, distance), () => arrivals++);
        Run(seconds);
        // A target 10 away is reached after about .29 s; the rest of the half second would reveal
        // a second arrival.
        Assert.That((arrivals, shot.activeSelf, shot.transform.position), Is.EqualTo((1, false, new Vector3(0, 1.8f, distance))));
        EngineObject.DestroyNow(shot);
    }
}
