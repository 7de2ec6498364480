/*
 * Checks BlowTpl.Reaches with places inside and outside three shapes; a failing assertion lists
 * the places that are wrong.
 */
namespace Vela.Server.Tests;

public class BlowTests
{
    /// <summary>
    /// (7, 7) is 9.9 away, beyond the ring's 9. (5, 3) lies 31° off the x axis, within half the gap
    /// of 70°, and is spared; (3, 4) lies 53° off and is hit. The lane reaches 2 to each side and 1
    /// backwards.
    /// </summary>
    static readonly BlowTpl Ring = new() { Inner = 3, Outer = 9 }, Thorns = new() { Outer = 8, Gap = 70 }, Lane = new() { Width = 4, Length = 12 };

    [Test]
    public void ABlowFallsWhereItsMarkShows()
    {
        Assert.Multiple(() =>
        {
            Check(Ring, hit: [new(0, 5), new(-8, 0), new(0, -3.1f)], spared: [new(0, 1), new(7, 7)]);
            Check(Thorns, hit: [new(0, 0.5f), new(0.9f, 0), new(-5, 0), new(3, 4)], spared: [new(1.1f, 0), new(5, 0), new(5, 3), new(5, -3), new(0, 9)]);
            Check(Lane, hit: [new(0, -0.9f), new(1.9f, 11)], spared: [new(2.1f, 5), new(0, -1.1f), new(0, 13)]);
        });

        static void Check(BlowTpl blow, Vector2[] hit, Vector2[] spared)
        {
            Assert.That(hit.Where(place => !blow.Reaches(place)), Is.Empty);
            Assert.That(spared.Where(blow.Reaches), Is.Empty);
        }
    }
}
