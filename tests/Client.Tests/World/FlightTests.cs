namespace Vela.Client.Tests.World;

/// <summary>Bodies that are thrown, and what is shot.</summary>
public class FlightTests
{
    [SetUp]
    public void Start() => Clock.UseSteps(new DateTime(2030, 1, 1));

    [TearDown]
    public void End() => Clock.UseRealTime();

    static void Run(float seconds)
    {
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
            Assert.That(Vector3.Distance(body.transform.localPosition, new(1, 0, 0)), Is.InRange(3, 5));
        }
        flight.Rever();
        Assert.That(body.transform.localPosition, Is.EqualTo(new Vector3(1, 0, 0)));
        EngineObject.DestroyNow(root);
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
        Assert.That((arrivals, shot.activeSelf, shot.transform.position), Is.EqualTo((1, false, new Vector3(0, 1.8f, distance))));
        EngineObject.DestroyNow(shot);
    }
}
