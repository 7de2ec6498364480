/*
 * Checks how PropManager unpacks a property id with the help of a table, and how PropPack orders
 * its arguments. The tables are static and are unloaded after each test.
 */
namespace Vela.Client.Tests.Util;

public class PropManagerTests
{
    [TearDown]
    public void End() => TemplateManager.UnInit();

    /// <summary>
    /// 1200050 is row 12 with 50 steps, and at 3 a step that makes 150. Without a matching row the
    /// name is empty and the amount 0.
    /// </summary>
    [TestCase(1200050, "Crit", 150)]
    [TestCase(1300050, "", 0)]
    [TestCase(99999, "", 0)]
    public void APackedIdHoldsPropertyAndSteps(int id, string name, int amount)
    {
        Assert.That(PropManager.GetBaseInfo(id).ValueNum, Is.Zero); // before the table is there
        TestTables.Load<PropAnalysisData>("""[["ID","PropName","Step"],[12,"Crit",3]]""");
        var info = PropManager.GetBaseInfo(id);
        Assert.That((info.ValueName, info.ValueNum), Is.EqualTo((name, amount)));
    }

    [Test]
    public void ArgumentsComeInTheOrderOfTheirKeys()
    {
        var pack = new PropPack();
        pack.SetPropValue("B", 2);
        pack.SetPropValue("A", 1);
        pack.SetPropValue("A", 9);
        pack.SetPropValue("0", null);
        pack.Sort();
        // The first value of "A" stays and the null is not stored, so two values remain, sorted by
        // key.
        Assert.That(pack.mProps.Values, Is.EqualTo(new[] { 1, 2 }));
    }
}
