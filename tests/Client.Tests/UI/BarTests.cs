/*
 * Checks the smooth UISlider, which can run past its end and start again, and UIBloodSlider, which
 * shows health in layers. Start sets a stepped clock and empties the scene, and Run then plays
 * frames of a fiftieth of a second, so tests can look at a bar before, during and after its half
 * second of movement.
 */
namespace Vela.Client.Tests.UI;

public class BarTests
{
    [SetUp]
    public void Start()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        SceneObject.DestroyScene();
    }

    [TearDown]
    public void End() => SceneObject.DestroyScene();

    static T New<T>(string name = "") where T : Component, new() => new SceneObject(name, ui: true).Add<T>();

    static void Run(float seconds)
    {
        // Rounding keeps a float error from adding a frame: .4 seconds are 20 frames.
        for (var i = 0; i < MathF.Round(seconds * 50); i++)
            Loop.Frame(.02f);
    }

    /// <summary>Where a smooth bar ends that moves from one value to others, and how often it passes its end or start.</summary>
    [TestCase(1, .35f, 2, .5f, 2.35f)]
    [TestCase(1, .6f, 2, .5f, 2.35f, 2.6f)]
    [TestCase(1, .8f, 3, .5f, 2.35f, 1.8f)]
    [TestCase(1, 1, 1, .5f, 2)]
    [TestCase(1, .3f, 2, .5f, 2, 2.3f)]
    [TestCase(100, 50, 2, 30, 250)]
    public void ABarRunsOverItsEnd(float max, float end, int laps, params float[] values)
    {
        // A value above the maximum means whole laps and a rest. From .5 to 2.35 the bar passes
        // its end twice and stops at .35; going back to 1.8 passes the start once more and stops
        // at .8. A whole number stops at the full end: 2 gives 1 after one lap.
        var bar = New<UISlider>();
        bar.maxValue = max;
        // Set before SmoothSlider is on, so the bar starts here at once and no completed move is
        // counted for it.
        bar.value = values[0];
        (bar.SmoothSlider, bar.smoothDuration) = (true, .5f);
        var (passed, last, done) = (0, bar.value, 0);
        bar.OnSmoothMoveComplete.AppendCalls(_ => done++);
        bar.onValueChanged.Add(now =>
        {
            // Between two frames the bar moves only a little, so a jump of more than half the
            // range is a lap.
            passed += MathF.Abs(now - last) > max / 2 ? 1 : 0;
            last = now;
        });
        foreach (var value in values[1..])
        {
            var before = done;
            bar.value = value;
            Run(.4f);
            Assert.That(done, Is.EqualTo(before), "it takes its time");
            Run(.2f);
        }
        Assert.That(bar.value, Is.EqualTo(end).Within(max / 1000));
        Assert.That((passed, done), Is.EqualTo((laps, values.Length - 1)));
    }

    /// <summary>A flag that leans wholly to one side or the other.</summary>
    [TestCase(-100)]
    [TestCase(-40)]
    [TestCase(100)]
    public void ABarThatReachesBelowNothingShowsBothEnds(float value)
    {
        var bar = New<UISlider>();
        (bar.minValue, bar.maxValue) = (-100, 100);
        bar.value = value;
        // Neither end is folded over to the other, as a full lap would be.
        Assert.That(bar.value, Is.EqualTo(value));
    }

    [Test]
    public void ABossBarShowsWhatIsLeftInLayers()
    {
        var bar = New<UIBloodSlider>("bar");
        bar.healthBarArray = [new() { first = Color.Red, second = Color.Black }, new() { first = Color.Green, second = Color.White }];
        (bar.HPImageTop, bar.HPImageTop_Shadow) = (New<UIImage>(), New<UIImage>());
        (bar.HPImageMid, bar.HPImageBot) = (New<UIImage>(), New<UIImage>());
        (bar.TextHp, bar.TextValue, bar.smoothDuration) = (New<UIText>(), New<UIText>(), .5f);
        (float, float, float, float, string, string) Shown() => (MathF.Round(bar.HPImageTop.fillAmount, 3), MathF.Round(bar.HPImageTop_Shadow.fillAmount, 3),
            bar.HPImageMid.fillAmount, bar.HPImageBot.fillAmount, bar.TextHp.text, bar.TextValue.text);

        // Each layer holds a whole number: 12345 / 10 gives 1234, so the total shown is 12340.
        bar.InitByCount(12345, 10);
        Assert.That(Shown(), Is.EqualTo((0f, 0f, 1f, 1f, "12340/12340", "x 10")));

        // With a single layer there is nothing to show beneath it, so the bottom image is empty.
        bar.InitByCount(500, 1);
        Assert.That(Shown(), Is.EqualTo((0f, 0f, 1f, 0f, "500/500", "x 1")));
        // The count is of untouched layers. 400 of 500 breaks into the only one, which leaves "x
        // 0" and .8 on the top image.
        bar.RefreshValue(400);
        Assert.That(Shown(), Is.EqualTo((.8f, 1f, 0f, 0f, "400/500", "x 0")).Using<float>((a, b) => MathF.Abs(a - b) < .03f), "the loss stays visible");
        Assert.That(bar.HPImageTop.color, Is.EqualTo(Color.Red));
        Run(.1f);
        Assert.That(bar.HPImageTop_Shadow.fillAmount, Is.InRange(.81f, .99f));
        Run(.5f);
        Assert.That(bar.HPImageTop_Shadow.fillAmount, Is.EqualTo(bar.HPImageTop.fillAmount));
        bar.RefreshValue(0);
        Run(2);
        Assert.That(Shown(), Is.EqualTo((0f, 0f, 0f, 0f, "0/500", "x 0")), "nothing flickers on when it is over");

        bar.InitByPercent(75.5f, 1);
        // The change is in percent points: 75.5 - .25 = 75.25.
        bar.HurtOrRecoverValue(-.25f, isShowPrecent: true);
        Assert.That((bar.TextHp.text, bar.TextValue.text), Is.EqualTo(("75.25%", "")));
    }
}
