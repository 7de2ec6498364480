/*
 * Checks weather, lightning, flying effects and the draw order of renderers in a running game.
 * SetUp raises the picture quality and goes to the tarn, where rain belongs to the scene; TearDown
 * lowers the quality again, because the setting is static and would reach later tests. Controls
 * are fetched through Instance.Get, and results are read by counting components in the scene or
 * looking at a light or material.
 */
namespace Vela.Client.Tests.World;

/// <summary>Rain at the tarn, and the storm above it.</summary>
public class WeatherTests : InWorldTests
{
    const int Tarn = 12, Meadow = 11, Snow = 2;

    [SetUp]
    public void GoToTheTarn()
    {
        // Quality comes before the scene, as the rain is shown at HIGH but not at MIDDLE.
        SystemSetting.ImageQuality = GameQuality.HIGH;
        Go(Tarn);
    }

    [TearDown]
    public void TakeQualityBack() => SystemSetting.ImageQuality = GameQuality.SUPER_LOW;

    void Go(int scene)
    {
        Do($"scene {scene}", 0);
        _game.RunUntil(() => GameSceneManager.sceneID == scene && Role is { IsRoleReady: true });
    }

    static int Count<T>() where T : Component
    {
        var found = new List<T>();
        SceneObject.FindAll(found);
        return found.Count;
    }

    [Test]
    public void ItRainsAtTheTarnAndOnlyWhereThePictureIsBest()
    {
        _game.RunUntil(static () => Count<EffectRainBox>() > 0);
        SystemSetting.ImageQuality = GameQuality.MIDDLE;
        // No frame runs in between, so setting the quality must itself take the rain away.
        Assert.That(Count<EffectRainBox>(), Is.Zero, "in the same frame");
        SystemSetting.ImageQuality = GameQuality.HIGH;
        _game.RunUntil(static () => Count<EffectRainBox>() > 0);

        Instance.Get<WeatherControl>()!.ClearWeather();
        // Both are asked for without a frame between them, so their loading overlaps. If rain
        // finished last and were still shown, the counts would not be 0 and 1.
        Instance.Get<WeatherControl>()!.SetWeather(1);
        Instance.Get<WeatherControl>()!.SetWeather(Snow);
        _game.Run(1);
        Assert.That((Count<EffectRainBox>(), Count<LoopWeather>()), Is.EqualTo((0, 1)), "the last one counts, whichever is loaded first");

        Go(Meadow);
        _game.Run(1);
        Assert.That(Count<LoopWeather>(), Is.Zero, "weather stays where it is");
    }

    [TestCase(false)]
    [TestCase(true, Description = "another one begins meanwhile")]
    public void TheSunIsAsBeforeAfterManyFlashes(bool hasOther)
    {
        _game.RunUntil(static () => Count<EffectRainBox>() > 0);
        var sun = SceneObject.Find("sunLight")!.Get<Light>()!;
        var before = sun.intensity;
        static LightningCurve Storm()
        {
            var storm = new SceneObject("Storm").Add<LightningCurve>();
            (storm.startValue, storm.endValue, storm.singletime, storm.loop) = (3, 5, .4f, true);
            return storm;
        }
        var storm = Storm();
        storm.StartLighning();
        _game.Run(.2);
        Assert.That(sun.intensity, Is.InRange(3, 5));
        (hasOther ? Storm() : storm).StartLighning();
        // The second start falls in the middle of a flash of .4 seconds, while the sun stands
        // between 3 and 5. Whoever took that for its usual intensity would leave the sun too
        // bright.
        _game.Run(1);
        Assert.That(sun.intensity, Is.EqualTo(before));
    }

    [Test]
    public void AnEffectEndsWhenItsGoalIsGone()
    {
        const int endless = 41001;
        SceneObject? effect = null;
        Instance.Get<DEffectControl>()!.CreateEffect(endless, Vector3.Zero, hasWeight: false, made => effect = made);
        _game.RunUntil(() => effect != null);
        var goal = new SceneObject("Goal");
        goal.transform.position = new(30, 0, 0);
        var flight = effect!.Add<BezierMove>();
        (flight.id, flight.end, flight.time) = (endless, goal.transform, 5);
        _game.Run(.3);
        // An inactive goal still exists, so the effect waits for it; only the destroyed one below
        // ends the flight.
        goal.SetActive(false);
        _game.Run(.3);
        Assert.That(effect.activeInHierarchy, "it may come back");
        EngineObject.DestroyNow(goal);
        _game.RunUntil(() => !effect.activeInHierarchy, 2);
        // The same object is handed out again. What its last flight left on it, with a goal that
        // is gone, must not end the new effect.
        Instance.Get<DEffectControl>()!.CreateEffect(endless, Vector3.Zero, hasWeight: false, made => Assert.That(made, Is.SameAs(effect)));
        _game.RunUntil(() => effect.activeInHierarchy);
        _game.Run(.3);
        Assert.That(effect.activeInHierarchy, "the next one doesn't fly");
    }

    /// <summary>
    /// A queue not above the one before it is raised to one more: 2000 after 3000 becomes 3001.
    /// 3100 is above that already and stays.
    /// </summary>
    [TestCase(new[] { 3000, 2000, 3100 }, new[] { 3000, 3001, 3100 })]
    [TestCase(new[] { 2000, 2000, 2000 }, new[] { 2000, 2001, 2002 })]
    public void RenderersDrawInTheOrderOfTheirList(int[] queues, int[] kept)
    {
        var keeper = new SceneObject("Keeper").Add<RenderQueueKeeper>();
        keeper.ascArray = [.. queues.Select(static queue =>
        {
            var renderer = new SceneObject("Part").Add<MeshRenderer>();
            // Each renderer has a material of its own, so raising one queue doesn't touch the
            // others.
            renderer.sharedMaterial = new Material("Standard/Diffuse") { renderQueue = queue };
            return renderer;
        })];
        _game.Run(.1);
        Assert.That(keeper.ascArray.Select(static one => one!.material!.renderQueue), Is.EqualTo(kept));
    }
}
