/*
 * Two lookups on growth and travel templates are checked: the step that a level falls into, and
 * the journey found for a map and a pet character. The first needs just a template object, while
 * the second loads a small table into the template manager and has to remove it again.
 */
namespace Vela.Client.Tests.Data;

/// <summary>Tables of what grows and travels with the role.</summary>
public class GrowthTableTests
{
    /// <summary>
    /// Levels are divided by the rate and rounded up: with 10, level 10 is still step 1 and level
    /// 11 is step 2. A rate of 0 can't be divided by and gives step 1 from level 1 on.
    /// </summary>
    [TestCase(10, "0 1 1 2 10")]
    [TestCase(0, "0 1 1 1 1", TestName = "Without steps there is one")]
    public void StepsFollowFromLevels(int rate, string steps) =>
        Assert.That(string.Join(' ', new[] { 0, 1, 10, 11, 100 }.Select(new ElementMainTpl { StepRate = rate }.StepAt)), Is.EqualTo(steps));

    [Test]
    public void OfTwoJourneysOfOneKindTheLaterCounts()
    {
        // Rows 5 and 9 share map 3 and character 2, so 9 is found. Each map is listed once.
        TestTables.Load<PetTravelData>("""[["ID","MapID","PetCharacter","Time"],[1,2,1,3],[5,3,2,4],[6,2,2,5],[9,3,2,6]]""");
        try
        {
            Assert.That(PetTravelData.GetMaps(), Is.EqualTo(new[] { 2, 3 }));
            Assert.That((PetTravelData.GetTplByMapIDandCha(3, 2)?.ID, PetTravelData.GetTplByMapIDandCha(3, 1)), Is.EqualTo(((byte?)9, (PetTravelTpl?)null)));
        }
        finally
        {
            // The loaded table is held statically and would otherwise stay for the tests that
            // follow.
            TemplateManager.UnInit();
        }
    }
}
