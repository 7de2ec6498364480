/*
 * Sends the role to water and to dry ground and counts the ripple trails that are active. Find
 * picks a cell of the wanted kind, and Put waits until the client's role is there; the trails may
 * still take a moment to follow.
 */
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client.Tests.World;

public class WadingTests : InWorldTests
{
    readonly List<RippleTrail> _trails = [];

    int Trails
    {
        get
        {
            // The list is used again at each call, so it is emptied first, or old trails would be
            // counted too.
            _trails.Clear();
            SceneObject.FindAll(_trails);
            return _trails.Count(static trail => trail.sceneObject.activeInHierarchy);
        }
    }

    /// <summary>The first cell of a kind, far enough from the village.</summary>
    static Vector3 Find(SurfaceType kind)
    {
        for (var x = 20; x < NavGrid.cellXCount; x++)
            for (var z = 20; z < NavGrid.cellZCount; z++)
                if (NavGrid.GetCellSurface(x, z, 0).surfaceType == kind)
                    return NavGrid.CellMiddle(new(x, z, 0));
        // Failing here keeps a test from going on with a place of the wrong kind.
        throw new AssertionException($"no {kind}");
    }

    void Put(Vector3 place)
    {
        // Invariant, so that decimals are written with a point whatever the machine's culture.
        Do(FormattableString.Invariant($"goto {place.X} {place.Z}"), 0);
        _game.RunUntil(() => MathUtils.Distance2D(Role.mDynamicUnit!.position, place) < 1);
    }

    [Test]
    public void WhoeverStandsInWaterHasOneTrailOfRings()
    {
        var (water, shore) = (Find(SurfaceType.Water), Find(SurfaceType.Ground));
        Put(water);
        _game.RunUntil(() => Trails == 1);
        _game.Run(1);
        Assert.That((Trails, Role.mDynamicUnit!.IsInWater), Is.EqualTo((1, true)));
        Assert.That(WaterScript.SurfaceAt(water), Is.GreaterThan(Role.mDynamicUnit.position.Y), "it wades, and doesn't walk on the water");
        Put(shore);
        _game.Run(.5f);
        Assert.That(Trails, Is.Zero);
    }

    [Test]
    public void RingsThatComeTooLateGoAtOnce()
    {
        var (water, shore) = (Find(SurfaceType.Water), Find(SurfaceType.Ground));
        Put(water);
        // The role leaves without a wait for the rings, so a trail that starts late must be gone
        // again within the second.
        Put(shore);
        _game.Run(1);
        Assert.That(Trails, Is.Zero);
    }
}
