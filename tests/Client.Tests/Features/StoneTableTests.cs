/*
 * Checks how table rows are read: each test makes a small table from JSON text and asks it for
 * what it worked out, without a game running.
 */
namespace Vela.Client.Tests.Features;

[ChangesNothing]
public class StoneTableTests
{
    /// <summary>
    /// A second part that is no number counts as 1; without a comma both numbers are 0 and the
    /// item's id is empty. The source texts are printed last and must be empty after reading.
    /// </summary>
    [TestCase("7,3", "200001,5", "7 3 200001 5")]
    [TestCase("7,x", "200001,x", "7 1 200001 1")]
    [TestCase("7", "", "0 0  0")]
    public void WhatAMeridianTakesIsReadOnce(string skill, string item, string expected)
    {
        var row = TestTables.Make<MeridianLvUpData>($"""[["id","meridianNeedTerm","costItem"],["a","{skill}","{item}"]]""").GetTemplate("a")!;
        Assert.That($"{row.preSkillId} {row.preSkillLv} {row.costItemId} {row.costItemCount}{row.meridianNeedTerm}{row.costItem}", Is.EqualTo(expected));
    }

    [Test]
    public void EffectsOfSoulsKnowTheirSkill()
    {
        var places = TestTables.Make<SoulPosCfgData>("""[["id","SoulSkills","SoulEffId"],[1,"11,12","a:b,c"],[2,"13,14","d"],[3,"15","c"]]""");
        // Effects a and b share the first place, hence 11. The later row wins for c, 15 over 12,
        // and d gets 0, as its row has two skills but one effect.
        Assert.That(string.Join(' ', "abcdx".Select(effect => places.GetSoulSkillId(effect.ToString()))), Is.EqualTo("11 11 15 0 0"));
    }

    // Only a skill that is there and open can come further.
    [TestCase(0, false, 1, false)]
    [TestCase(2, true, 3, false)]
    [TestCase(2, false, 2, false)]
    [TestCase(2, false, 3, true)]
    public void ASkillComesFurther(int level, bool isLocked, int to, bool expected) =>
        Assert.That(new SkillBaseInfo { level = level, _lock = isLocked }.Upgrade(to), Is.EqualTo(expected));

    [Test]
    public void StonesKnowTheirPlaces()
    {
        var stones = TestTables.Make<BianstoneMainData>("""[["ID","StonePos"],["a","1,3"],["b","2"],["c","3"]]""");
        Assert.That(string.Join(' ', stones.GetPosBianStoneList(3).Select(static stone => stone.ID)), Is.EqualTo("a c"));
    }
}
