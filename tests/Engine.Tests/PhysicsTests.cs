/*
 * Casts rays at box colliders and tests points against an outline. Box places a cube of size 1,
 * and Hit turns the result of a ray into text with name, distance and normal, or an empty string
 * for a miss, so that one comparison covers it all.
 */
namespace Vela.Engine.Tests;

public class PhysicsTests
{
    [SetUp]
    public void Clean() => SceneObject.DestroyScene();

    static BoxCollider Box(string name, Vector3 at, int layer = 0)
    {
        var o = new SceneObject(name) { layer = layer };
        o.transform.position = at;
        return o.Add<BoxCollider>();
    }

    static string Hit(Vector3 from, Vector3 way, float length = 100, int mask = -1) =>
        Physics.RayCast(new(from, way), out var hit, length, mask) ? $"{hit.Collider.name} {hit.Distance:0.00} {hit.Normal.X:0.0} {hit.Normal.Y:0.0} {hit.Normal.Z:0.0}" : "";

    /// <summary>
    /// The mask has a bit per layer: 2 is layer 1, where Far lies, and 4 is layer 2, which is
    /// empty. Near begins at 5 - .5 = 4.5, out of reach for a length of 4.
    /// </summary>
    [TestCase(0, 0, 100, -1, "Near 4.50 0.0 0.0 -1.0")]
    [TestCase(0, 0, 100, 2, "Far 9.50 0.0 0.0 -1.0")]
    [TestCase(0, 0, 4, -1, "")]
    [TestCase(0, 0, 100, 4, "")]
    [TestCase(.6f, 0, 100, -1, "")]
    [TestCase(.4f, .4f, 100, -1, "Near 4.50 0.0 0.0 -1.0")]
    public void TheNearestBoxOfTheMaskWithinReachIsHit(float x, float y, float length, int mask, string expected)
    {
        Box("Far", new(0, 0, 10), layer: 1);
        Box("Near", new(0, 0, 5));
        // The direction is three long, yet distances come out in units of the world.
        Assert.That(Hit(new(x, y, 0), Vector3.UnitZ * 3, length, mask), Is.EqualTo(expected));
    }

    [Test]
    public void BoxesTurnGrowAndMoveWithTheirObjects()
    {
        var box = Box("Box", new(0, 0, 10));
        Assert.That(Hit(default, Vector3.UnitZ), Is.EqualTo("Box 9.50 0.0 0.0 -1.0"));
        box.transform.localScale = new(2);
        box.transform.eulerAngles = new(0, 45, 0);
        // Turned by 45 degrees, a box of size 2 points an edge at the ray, 1.41 before its centre.
        // At X 1.3 its side lies 1.3 farther back, at 9.89.
        Assert.That(Hit(default, Vector3.UnitZ), Does.StartWith("Box 8.59 "));
        Assert.That(Hit(new(1.3f, 0, 0), Vector3.UnitZ), Does.StartWith("Box 9.89 0.7 0.0 -0.7"));
        var parent = new SceneObject("Parent").transform;
        box.transform.SetParent(parent);
        parent.position = new(0, 5, 0);
        Assert.That(Hit(default, Vector3.UnitZ), Is.Empty);
        Assert.That(Hit(new(0, 5, 10), Vector3.UnitZ), Is.Empty, "from inside");
        box.enabled = false;
        Assert.That(Hit(new(0, 5, 0), Vector3.UnitZ), Is.Empty);
    }

    [TestCase(1, 1, true)]
    [TestCase(3, 1, true)]
    [TestCase(2, 3, false)] // in the notch
    [TestCase(5, 1, false)]
    public void AnOutlineMayBeBentInward(float x, float y, bool inside) =>
        Assert.That(Outline.Contains([new(0, 0), new(4, 0), new(4, 4), new(2, 2), new(0, 4)], new(x, y)), Is.EqualTo(inside));
}
