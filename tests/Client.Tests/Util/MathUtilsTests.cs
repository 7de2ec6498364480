/*
 * Checks angle, distance, packing, spline and canvas calculations with values worked out by hand.
 * Exact comparisons are used where the arithmetic allows them, and a tolerance where sines, roots
 * or pi come in. Only the canvas test builds scene objects, and it removes them itself.
 */
namespace Vela.Client.Tests.Util;

public class MathUtilsTests
{
    /// <summary>
    /// A negative angle has 360 added after its full turns are taken off, so -360 ends at 360 while
    /// 360 ends at 0.
    /// </summary>
    [TestCase(-360, 360)]
    [TestCase(360, 0)]
    [TestCase(-30, 330)]
    [TestCase(750, 30)]
    public void DegCountsFullTurnsAway(float angle, float expected) => Assert.That(MathUtils.Deg(angle), Is.EqualTo(expected));

    /// <summary>
    /// AngleFromTo stays within one positive turn. AngleFromTo2 is the plain difference of the two
    /// directions and can pass 180: from 174.29 to -174.29 it gives -348.58.
    /// </summary>
    [TestCase(1, 0, 0, -1, 270, -90)]
    [TestCase(0, -1, 1, 0, 90, 90)]
    [TestCase(-1, 0.1f, -1, -0.1f, 11.42f, -348.58f)]
    public void AnglesRunCounterClockwise(float ax, float ay, float bx, float by, float turn, float signed)
    {
        Assert.That(MathUtils.AngleFromTo(ax, ay, bx, by), Is.EqualTo(turn).Within(0.01));
        Assert.That(MathUtils.AngleFromTo2(ax, ay, bx, by), Is.EqualTo(signed).Within(0.01));
    }

    [TestCase(-0.5f, MathUtils.TwoPI - 0.5f)]
    [TestCase(-MathUtils.TwoPI, 0)]
    [TestCase(20, 20 - 3 * MathUtils.TwoPI)]
    public void AngleWithinOneTurn(float angle, float expected) =>
        Assert.That(MathUtils.Constrain2Pi(angle), Is.EqualTo(expected).Within(1e-5));

    [Test]
    public void LimitsOfGroundDistances()
    {
        // On the ground the points are exactly 5 apart, which tests each limit at its edge; the
        // height of 50 matters only to the check ending in Y.
        Vector3 a = new(0, 50, 0), b = new(3, 0, 4);
        Assert.Multiple(() =>
        {
            Assert.That(MathUtils.Distance2D(a, b), Is.EqualTo(5));
            Assert.That(MathUtils.Distance2DLessEqual(a, b, 5), Is.True);
            Assert.That(MathUtils.Distance2DMoreEqual(a, b, 5), Is.False);
            // The lower limit is excluded and the upper one included.
            Assert.That(MathUtils.Distance2DAmongEqual(a, b, 5, 6), Is.False);
            Assert.That(MathUtils.Distance2DAmongEqual(a, b, 4, 5), Is.True);
            Assert.That(MathUtils.Distance2DLessEqualY(a, b, 5), Is.False);
            // The direction runs from the second point to the first, flattened and of length 1.
            // Equal points give zero instead of a division by zero.
            Assert.That(MathUtils.ComputerDirection(b, a), Is.EqualTo(new Vector3(0.6f, 0, 0.8f)));
            Assert.That(MathUtils.ComputerDirection(a, a), Is.EqualTo(Vector3.Zero));
        });
    }

    [Test]
    public void BytesAndShortsKeepTheirSigns()
    {
        // The first argument becomes the highest byte. Negative values must not spill their sign
        // into the bytes above, and splitting must bring the sign back: 0xFFFE is -2, not 65534.
        var code = MathUtils.SpellInt(-128, -1, 0, 1);
        MathUtils.SplitByte(code, out var a, out var b, out var c, out var d);
        MathUtils.SplitShort(0x12345678_FFFE_8000, out var high, out short middle, out var low);

        Assert.That(code, Is.EqualTo(0x80FF0001));
        Assert.That((a, b, c, d), Is.EqualTo((-128, -1, 0, 1)));
        Assert.That((high, middle, low), Is.EqualTo((0x12345678, -2, short.MinValue)));
    }

    /// <summary>
    /// Each half of the number is one place, a byte for x and a byte for z. The low six bits are
    /// signed and count steps of 4: 0x20 is -32 and gives -128, 0x1F gives 124. In the second case
    /// the upper half has x 0 and is skipped, though its z is 1.
    /// </summary>
    [TestCase(0x013F_201F, new[] { 4f, -4, -128, 124 })]
    [TestCase(0x0001_C2FF, new[] { 8f, -4 })] // no x in the first place; the upper two bits mean nothing
    public void PackedPlaces(int packed, float[] xAndZ)
    {
        var places = new List<Vector3>();
        MathUtils.ConvertPos(packed, places);
        Assert.That(places.SelectMany(place => new[] { place.X, place.Z }), Is.EqualTo(xAndZ));
    }

    [Test]
    public void SplineRunsThroughItsPoints()
    {
        Vector3[] points = [new(0, 0, 0), new(1, 2, 0), new(2, 0, 1)];
        // One slice puts one extra point into each of the two stretches, so the three given points
        // come out at 0, 2 and 4.
        var open = Interpolate.NewCatmullRom2(points, slices: 1, loop: false, tension: 0.6f).ToArray();
        // A loop goes on past the last point to the first again, without giving it twice, so Take
        // is needed to end it.
        var loop = Interpolate.NewCatmullRom2(points, slices: 0, loop: true, tension: 0.6f).Take(8).ToArray();

        Assert.That(open, Has.Length.EqualTo(5));
        Assert.That(open[1].Y, Is.EqualTo(1.15f).Within(1e-5)); // more than half of 2: the line bends
        Assert.That(Vector3.Distance(open[2], points[1]) + Vector3.Distance(open[4], points[2]), Is.LessThan(1e-5));
        Assert.That(loop.Select(point => MathF.Round(point.X)), Is.EqualTo(new[] { 0, 1, 2, 0, 1, 2, 0, 1 }));
    }

    [Test]
    public void AScreenPointOnACanvas()
    {
        var eye = new SceneObject("Eye").Add<Camera>();
        (eye.orthographic, eye.orthographicSize) = (true, 5);
        eye.transform.position = new(100, 0, 0);
        var canvas = new SceneObject("Canvas", ui: true).Add<Canvas>();
        canvas.mode = CanvasMode.World;
        canvas.worldCamera = eye;
        var corner = new Vector2(0, eye.TargetSize.Y);
        // With no camera tagged as the main one and the canvas still at the origin, this is the
        // answer expected.
        Assert.That(MathUtils.ScreenPositionToCanvas(corner, canvas), Is.EqualTo(new Vector3(0, 0, -1)));

        eye.sceneObject.tag = "MainCamera";
        canvas.transform.position = new(100, 0, 20);
        canvas.transform.localScale = new(0.01f);
        // The corner is the upper left one. Half the view is 5 units high, which at a scale of
        // 0.01 makes 500 canvas units; the width follows from the shape of the target.
        var point = MathUtils.ScreenPositionToCanvas(corner, canvas);
        // The scene goes before the last check, so that a failure there leaves no objects to later
        // tests.
        SceneObject.DestroyScene();
        Assert.That(Vector3.Distance(point, new(-500 * eye.TargetSize.X / eye.TargetSize.Y, 500, 0)), Is.LessThan(0.1));
    }
}
