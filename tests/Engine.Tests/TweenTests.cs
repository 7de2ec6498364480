/*
 * Steps tweens through frames of chosen length and checks their values, callbacks and handles.
 * Start empties the scene and the log and sets the shared time scale back to 1, so a test does not
 * inherit them from the one before. A test then builds a tween, lets Run push the engine loop
 * forward, and compares the value, the transform or _log, which lists callbacks in the order they
 * ran.
 */
namespace Vela.Engine.Tests;

public class TweenTests
{
    readonly List<string> _log = [];
    SceneObject _box = null!;

    [SetUp]
    public void Start()
    {
        SceneObject.DestroyScene();
        _log.Clear();
        _box = new("Box");
        Clock.Scale = 1;
    }

    /// <summary>
    /// Splits the seconds into equal frames: Run(.5f) makes ten of .05. Rounding adds up over the
    /// steps, so tests that want the end run a little past it, such as 1.1 s for a tween of 1 s.
    /// </summary>
    static void Run(float seconds, int frames = 10)
    {
        for (var i = 0; i < frames; i++)
            Loop.Frame(seconds / frames);
    }

    /// <summary>
    /// Each case gives the curve at a quarter, a half and three quarters: OutQuad at .25 is 1 - .75
    /// * .75 = .4375. InBack falls below 0 and OutElastic rises above 1, so results must not be
    /// clamped to that range.
    /// </summary>
    [TestCase(Ease.Linear, .25f, .5f, .75f)]
    [TestCase(Ease.InSine, .0761f, .2929f, .6173f)]
    [TestCase(Ease.OutQuad, .4375f, .75f, .9375f)]
    [TestCase(Ease.InOutCubic, .0625f, .5f, .9375f)]
    [TestCase(Ease.InQuart, .0039f, .0625f, .3164f)]
    [TestCase(Ease.InExpo, .0055f, .0313f, .1768f)]
    [TestCase(Ease.OutCirc, .6614f, .8660f, .9682f)]
    [TestCase(Ease.InBack, -.0641f, -.0877f, .1826f)]
    [TestCase(Ease.OutBounce, .4727f, .7656f, .9727f)]
    [TestCase(Ease.OutElastic, .9116f, 1.0156f, 1.0055f)]
    public void EasesFollowTheirCurve(Ease ease, float quarter, float half, float threeQuarters) =>
        Assert.That(new[] { 0, ease.At(.25f), ease.At(.5f), ease.At(.75f), ease.At(1) },
            Is.EqualTo(new[] { 0, quarter, half, threeQuarters, 1 }).Within(6e-4f));

    /// <summary>
    /// The tolerances leave room for steep curves: OutCirc is already at about .0045 after 1e-5.
    /// The pair around .5 finds curves whose two halves do not meet.
    /// </summary>
    [Test]
    public void EveryEaseStartsAndEndsWithoutAJump([Values] Ease ease)
    {
        Assert.That(ease.At(1e-5f), Is.EqualTo(0).Within(5e-3f));
        Assert.That(ease.At(.49999f), Is.EqualTo(ease.At(.50001f)).Within(1e-2f));
        Assert.That(ease.At(.99999f), Is.EqualTo(1).Within(5e-3f));
    }

    [Test]
    public void AMovementStartsFromWhereItsObjectIsAfterTheDelay()
    {
        _box.transform.MoveTo(new(10, 0, 0), 1).Ease(Ease.Linear).Delay(1)
            .OnStart(() => _log.Add("start")).OnEnd(() => _log.Add("end"));
        Run(.9f);
        // Moved during the delay. Half a second into the movement the box is half way from 2 to
        // 10, at 6; a start taken when the tween was made would give 5.
        _box.transform.position = new(2, 0, 0);
        Run(.6f);
        Assert.That(_box.transform.position.X, Is.EqualTo(6).Within(.01));
        Run(1);
        Assert.That(_box.transform.position.X, Is.EqualTo(10));
        Assert.That(_log, Is.EqualTo(new[] { "start", "end" }));
    }

    /// <summary>
    /// A loop lasts one second, so 1.25 s of swinging is .25 into the way back, at .75. Two swings
    /// end at 0, three at 1, and -1 goes on without end. There, 100.5 s in 50 frames are 2.01 s
    /// each, so a single frame has to pass over whole loops.
    /// </summary>
    [TestCase(3, false, 2.5f, .5f)]
    [TestCase(3, true, 1.25f, .75f)]
    [TestCase(2, true, 5f, 0f)]
    [TestCase(3, true, 5f, 1f)]
    [TestCase(-1, false, 100.5f, .5f)]
    public void ItRepeatsAndSwings(int times, bool swings, float after, float expected)
    {
        var value = -1f;
        var tween = Tween.Value(0f, 1f, 1, v => value = v).Ease(Ease.Linear).Loops(times, swings);
        Run(after, 50);
        Assert.That(value, Is.EqualTo(expected).Within(.001));
        Assert.That(tween.IsRunning, Is.EqualTo(times < 0 || after < times));
        // The endless case would still be running after the test.
        tween.Kill();
    }

    [Test]
    public void KillingStopsOnTheSpotOrAtTheEnd()
    {
        _box.transform.ScaleTo(3, 1).OnEnd(() => _log.Add("scaled"));
        _box.transform.MoveTo(new(1, 0, 0), 1).OnEnd(() => _log.Add("moved"));
        Run(.5f);
        var scale = _box.transform.localScale;
        // Both stop where they are and neither callback runs. With complete, below, the value
        // jumps to its end and the callback does run.
        Assert.That(Tween.KillAll(_box.transform), Is.EqualTo(2));
        Run(1);
        Assert.That(_box.transform.localScale, Is.EqualTo(scale));

        _box.transform.ScaleTo(3, 1).OnEnd(() => _log.Add("completed"));
        Tween.KillAll(_box.transform, complete: true);
        Assert.That(_box.transform.localScale, Is.EqualTo(new Vector3(3)));
        Assert.That(_log, Is.EqualTo(new[] { "completed" }));
    }

    [Test]
    public void WhoKeepsOneThatHasEndedCantTouchTheNext()
    {
        var first = _box.transform.MoveTo(new(1, 0, 0), .1f).OnEnd(() => _log.Add("first"));
        Run(.5f);
        _box.transform.MoveTo(new(5, 0, 0), 1).OnEnd(() => _log.Add("second")); // made of what the first one left
        // Calls through the old handle must not reach the second tween: the delay, the pause or
        // the kill would keep the box from arriving at 5 within 1.5 s.
        first.OnEnd(() => _log.Add("wrong"));
        first.Delay(10).For(new object()).Pause();
        first.Kill();
        Assert.That(first.IsRunning, Is.False);
        Run(1.5f);
        Assert.That(_box.transform.position.X, Is.EqualTo(5));
        Assert.That(_log, Is.EqualTo(new[] { "first", "second" }));
    }

    [Test]
    public void ItEndsSilentlyWithItsObject()
    {
        var tween = _box.transform.MoveTo(Vector3.One, 1).OnUpdate(() => _log.Add("moved"));
        EngineObject.DestroyNow(_box);
        Run(2);
        Assert.That(!tween.IsRunning && _log.Count == 0);
    }

    [Test]
    public void AnErrorInOneCallLeavesTheOthersRunning()
    {
        var value = 0;
        // Throws whenever its value is handed over; the tween beside it must still reach 5.
        Tween.Value(0, 5, 1, _ => throw new InvalidOperationException("of the test"));
        Tween.Value(0, 5, 1, v => value = v);
        Run(1.1f);
        Assert.That(value, Is.EqualTo(5));
    }

    [Test]
    public void OnlyRealTimeGoesOnWhileTheGameStandsStill()
    {
        float game = 0, real = 0;
        Tween.Value(0f, 1f, 1, v => game = v);
        Tween.Value(0f, 1f, 1, v => real = v).InRealTime();
        Clock.Scale = 0;
        Run(2);
        // Put back before the check, so a failure does not leave time standing still.
        Clock.Scale = 1;
        Assert.That((game, real), Is.EqualTo((0f, 1f)));
    }

    [Test]
    public void LargeCountersArriveExactly()
    {
        var value = 0L;
        // This is 2^53 + 1, which a double rounds down by one. The end is exact only if it does
        // not pass through a double.
        Tween.Value(1L, 9_007_199_254_740_993, 1, v => value = v);
        Run(1.1f);
        Assert.That(value, Is.EqualTo(9_007_199_254_740_993));
    }

    [Test]
    public void TurnsOfMoreThanACircleTurnInFull()
    {
        var turned = 0f;
        var before = 0f;
        _box.transform.TurnTo(new(0, 0, -720), 1).Ease(Ease.Linear).OnUpdate(() =>
        {
            var now = _box.transform.localEulerAngles.Z;
            // The angle read back wraps within a circle, so the steps are summed, each taken the
            // shorter way round. That works because a frame turns by about 16 degrees (720 *
            // .022), far below 180. A tween taking the shortest rotation to -720 would sum to 0.
            turned += MathF.IEEERemainder(now - before, 360);
            before = now;
        });
        Run(1.1f, 50);
        Assert.That(turned, Is.EqualTo(-720).Within(.1));
    }

    [Test]
    public void APathIsWalkedEvenlyAndAhead()
    {
        // Control points that bunch up at the start would make it crawl there.
        _box.transform.MoveAlong([default, new(0, 0, .1f), new(0, 0, .2f), new(0, 0, 10)], 1, looksAhead: true).Ease(Ease.Linear);
        // Faces sideways at first, so looking along Z has to come from the tween.
        _box.transform.forward = Vector3.UnitX;
        Run(.25f);
        Assert.That(_box.transform.position.Z, Is.EqualTo(2.5).Within(.15));
        Assert.That(_box.transform.forward.Z, Is.EqualTo(1).Within(.001));
        Run(.8f);
        Assert.That(_box.transform.position.Z, Is.EqualTo(10));
    }

    /// <summary>
    /// Twenty frames of .1 s less the delay of .4 leave 1.6 s of a one second tween: Loop stands at
    /// 6, PingPong is on its way back at 4, and Once has ended at 10. The expected X is tenths,
    /// except that 1 stands for the whole way.
    /// </summary>
    [TestCase(TweenStyle.Once, 1, false)]
    [TestCase(TweenStyle.Loop, 6, true)]
    [TestCase(TweenStyle.PingPong, 4, true)]
    public void AnAuthoredTweenPlaysWhileItIsEnabled(TweenStyle style, int tenths, bool plays)
    {
        var tween = _box.Add<TweenPosition>();
        (tween.to, tween.style, tween.delay) = (new(10, 0, 0), style, .4f);
        var finished = 0;
        tween.Finished += () => finished++;
        for (var i = 0; i < 4 + 16; i++)
            Loop.Frame(.1f);
        Assert.That((tween.enabled, finished), Is.EqualTo((plays, plays ? 0 : 1)));
        Assert.That(_box.transform.position.X, Is.EqualTo(tenths == 1 ? 10 : tenths).Within(.01));

        tween.PlayReverse();
        // Played in reverse, the beginning is the far end, so X is 10.
        tween.ResetToBeginning();
        Assert.That(_box.transform.position.X, Is.EqualTo(10));
    }
}
