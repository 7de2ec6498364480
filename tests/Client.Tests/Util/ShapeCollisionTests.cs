/*
 * Checks the flat shape tests with points and circles placed just inside and just outside each
 * border, so that a wrong half width, angle or corner shows. The tests keep no state; the cases
 * carry the numbers.
 */
namespace Vela.Client.Tests.Util;

public class ShapeCollisionTests
{
    /// <summary>
    /// Its long side follows the diagonal, with half lengths 3 and 1. The point (2, 2) away is 2.83
    /// along it and inside, (2.2, 2.2) is 3.11 and outside; across it 0.99 is inside and 1.13
    /// outside.
    /// </summary>
    static Rectangle2D Turned => new(new(10, 10), new Vector2(3, 3), width: 2, height: 6);

    [TestCase(0, 0, true)]
    [TestCase(2, 2, true)]
    [TestCase(2.2f, 2.2f, false)]
    [TestCase(-0.7f, 0.7f, true)]
    [TestCase(-0.8f, 0.8f, false)]
    public void PointInATurnedRectangle(float x, float y, bool inside) =>
        Assert.That(ShapeCollision.CheckPointInRectangle(new(10 + x, 10 + y), Turned), Is.EqualTo(inside));

    /// <summary>
    /// The rectangle reaches 1 and 4 from its middle. Past the corner the true distance decides:
    /// (1.6, 4.7) is 0.92 from it, (1.8, 4.8) is 1.13.
    /// </summary>
    [TestCase(0, 4.9f, 1, true)] // over the short edge
    [TestCase(0, 5.1f, 1, false)]
    [TestCase(1.9f, 0, 1, true)] // over the long edge
    [TestCase(1.6f, 4.7f, 1, true)] // over the corner
    [TestCase(1.8f, 4.8f, 1, false)]
    [TestCase(0.9f, 3.9f, 0.01f, true)] // small and close to the corner, but inside
    public void CircleMeetsRectangle(float x, float y, float radius, bool meets) =>
        Assert.That(ShapeCollision.CheckCricleInRectangle(new(new(x, y), radius), new(Vector2.Zero, 0f, width: 2, height: 8)), Is.EqualTo(meets));

    /// <summary>
    /// An angle of 90 opens 45 degrees to either side. At distance 0 the direction no longer
    /// matters.
    /// </summary>
    [TestCase(44, 9.9f, true)]
    [TestCase(46, 9.9f, false)]
    [TestCase(-44, 9.9f, true)]
    [TestCase(0, 10.1f, false)]
    [TestCase(180, 0, true)]
    public void PointInSector(float degrees, float distance, bool inside)
    {
        var (sin, cos) = MathF.SinCos(MathUtils.Rad3Deg(degrees));
        Assert.That(ShapeCollision.CheckPointInSector(new Vector2(cos, sin) * distance, new(default, new(5, 0), 10, 90)), Is.EqualTo(inside));
    }

    [Test]
    public void ATouchCountsForCirclesButNotForPoints()
    {
        Assert.That(ShapeCollision.CheckPointInCricle(new(3, 4), new(default, 5)), Is.False);
        Assert.That(ShapeCollision.CheckCricleInCricle(new(new(3, 4), 2), new(default, 3)), Is.True);
    }

    /// <summary>
    /// The result is 1 beside the segment, -1 past its second end, -2 past its first and 0 for the
    /// first end itself. The last case is very near but must not count as 0.
    /// </summary>
    [TestCase(0, 1, 1, 1)]
    [TestCase(2, 1, -1, 1.41421f)]
    [TestCase(-2, 1, -2, 1.41421f)]
    [TestCase(-1, 0, 0, 0)]
    [TestCase(0.3f, 0.00002f, 1, 0.00002f)]
    public void DistanceToALine(float x, float y, int nearest, float distance)
    {
        Assert.That(ShapeCollision.GetNearestDistance(new(-1, 0), new(1, 0), new(x, y), out var found), Is.EqualTo(nearest));
        Assert.That(found, Is.EqualTo(distance).Within(1e-5));
    }
}
