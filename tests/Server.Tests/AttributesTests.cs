/*
 * Checks how Attributes joins a role's own value, its level and the shares from its gear; rates
 * count in ten-thousandths, so 5000 is a half.
 */
namespace Vela.Server.Tests;

public class AttributesTests
{
    /// <summary>
    /// 100 + 20 + 2 × 5 = 130. Half of the role's own 100 adds 50, half of all makes 130 × 1.5 =
    /// 195, and half of the armour's 40 adds 20.
    /// </summary>
    [TestCase(100, 2, 0, 0, 0, 130)]
    [TestCase(100, 2, 5000, 0, 0, 180, Description = "a share of what the role has by itself")]
    [TestCase(100, 2, 0, 5000, 0, 195, Description = "a share of all")]
    [TestCase(100, 2, 0, 0, 5000, 150, Description = "half as much again of what armour gives")]
    public void SharesAreReckonedOfWhatTheyName(int own, int level, int baseRate, int rate, int armourRate, long health)
    {
        var sum = new Attributes();
        sum.Add(new BasePropTpl { HPAdd = 20, LevHPAdd = 5, HPRate = rate });
        // A missing template must change nothing.
        sum.Add(null);
        sum.Add(new BasePropTpl { BaseHPRate = baseRate, ArmorHPRate = armourRate });
        Assert.That(sum.Grown("HP", level, own, sum.OfGear("ArmorHP", 40)), Is.EqualTo(health));
    }
}
