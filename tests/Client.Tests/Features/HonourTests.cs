/*
 * Checks which name and icon a role's camp and level give, from a small table loaded for these
 * cases.
 */
namespace Vela.Client.Tests.Features;

public class HonourTests
{
    [OneTimeSetUp]
    public void LoadHonours() => TestTables.Load<RankClientData>("""[["Lv","Name","Back"],[0,"Guest",""],[1,"Wick,Spark","a,b"],[2,"One,Two,Three","c"],[75,"Beyond",""]]""");

    [OneTimeTearDown]
    public void Unload() => TemplateManager.UnInit();

    /// <summary>
    /// Camp 1 takes the first of two names, camps 2 and 0 the second. Where there are one or three,
    /// the first serves all. Level 75 gives null although the table has it.
    /// </summary>
    [TestCase(1, 1, "Wick", "a")]
    [TestCase(2, 1, "Spark", "b")]
    [TestCase(0, 1, "Spark", "b")]
    [TestCase(2, 0, "Guest", "")]
    [TestCase(2, 2, "One", "c")]
    [TestCase(1, 75, null, null)]
    [TestCase(1, -1, null, null)]
    public void EachCampHasItsOwnName(int camp, int level, string? name, string? back) =>
        Assert.That((CRoleObject.GetRankName(camp, level), CRoleObject.GetRankIcon(camp, level)), Is.EqualTo((name, back)));
}
