/*
 * Checks three pieces of map logic without a game or a server: sums of weights by name, the place
 * the map offers, and the arrow towards a target. Each test builds its own objects.
 */
namespace Vela.Client.Tests.Features;

public class MapTests
{
    [TestCase("a:1;b:2;a:3", "a4 b2")]
    [TestCase("a;b:x", "b0")]
    [TestCase("", "")]
    public void WeightsAddUpByName(string weights, string sums)
    {
        // In "a;b:x" the part without a colon is dropped, and an amount that is no number counts
        // as 0.
        var point = new CustomMapPoint { Weights = weights, Pos = "1,2,3" };
        point.InitData();
        Assert.That(string.Join(' ', point.weightDic.Select(static w => w.Key + w.Value)), Is.EqualTo(sums));
        Assert.That(point.position, Is.EqualTo(new Vector3(1, 2, 3)));
    }

    /// <summary>
    /// Level and defence must both suffice: with defence 4 the third place, which asks 8, falls
    /// away. The last entry names no defence and is not offered, even at 50 and 99.
    /// </summary>
    [TestCase(1, 99, ExpectedResult = 0, Description = "too weak for all: the first")]
    [TestCase(6, 99, ExpectedResult = 2)]
    [TestCase(6, 4, ExpectedResult = 1)]
    [TestCase(50, 99, ExpectedResult = 4, Description = "the last, not the hardest")]
    public int TheMapOffersTheLastPlaceThatTheRoleIsStrongEnoughFor(int level, int defence) => MapPanel.BestFor(
    [
        new(), new() { RecomLv = 2, RecomDef = 3 }, new() { RecomLv = 5, RecomDef = 8 }, new() { RecomLv = 30, RecomDef = 50 }, new() { RecomLv = 20, RecomDef = 50 }, new() { RecomLv = 1 },
    ], level, defence);

    [TestCase(0, 100, 90, .5f)]
    [TestCase(100, 0, 0, .5f)]
    [TestCase(0, -400, 270, 1f)]
    [TestCase(3, 3, null, .021f, Description = "so near that nothing points there")]
    public void TheArrowPointsToWhereTheCameraSeesThePlace(float x, float z, int? angle, float distance)
    {
        var (camera, player, arrow) = (new SceneObject("Camera").Add<Camera>(), new SceneObject("Player").transform, new SceneObject("Arrow").transform);
        camera.transform.localEulerAngles = new(40, 0, 0);
        var tracker = new DirectionArrowForUI(null, camera, null, player, arrow) { TargetPoint = new(x, 7, z) };
        tracker.CaculateDirection();
        Assert.That(arrow.sceneObject.activeSelf, Is.EqualTo(angle is not null));
        Assert.That(arrow.localEulerAngles.Z, Is.EqualTo(angle ?? 0).Within(.01f));
        // The flat distance divided by 200, at most 1: 100 gives .5 and 400 gives 1. The target's
        // height of 7 does not count, since (3, 3) gives 4.24 / 200 = .021.
        Assert.That(tracker.ptValue, Is.EqualTo(distance).Within(.001f));
        tracker.FinishTrack(destroy: false);
        Assert.That(arrow.sceneObject.activeSelf, Is.False);
        foreach (var made in new[] { camera.transform, player, arrow })
            EngineObject.DestroyNow(made.sceneObject);
    }
}
