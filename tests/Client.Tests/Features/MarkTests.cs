/*
 * Checks the tables that tell how a companion grows, looks and what it costs, and the component
 * that makes it follow its owner. The table tests load a few rows as JSON and query them through
 * static methods, and the last test moves two bare objects frame by frame.
 */
namespace Vela.Client.Tests.Features;

public class MarkTests
{
    /// <summary>
    /// The tables are static, so rows left behind would reach the next test.
    /// </summary>
    [TearDown]
    public void ForgetTables() => TemplateManager.UnInit();

    [Test]
    public void ACompanionBreaksThroughOnceAllItsPropertiesAreFull()
    {
        TestTables.Load<MarkPropGrowData>("""[["ID","markID","level","propName","value","conciseMax"],["1","fox",1,"HPAdd",10,5],["2","fox",1,"DefendAdd",4,2],["3","fox",2,"HPAdd",20,9]]""");
        var fox = new Mark { id = "fox", level = 1 };
        Assert.That(MarkPropGrowData.GetHaveValueByIDAndPropType(fox, "HPAdd"), Is.EqualTo(10));
        Assert.That(MarkPropGrowData.GetNextLvHaveValueByIDAndPropType(fox, "HPAdd"), Is.EqualTo(20));
        // DefendAdd has no row at level 2, which gives 0.
        Assert.That(MarkPropGrowData.GetNextLvPropByIDAndPropType(fox, "DefendAdd"), Is.Zero);
        Assert.That(MarkPropGrowData.getMaxLevel("fox"), Is.EqualTo(2));

        var growth = MarkPropGrowData.GetMarkPropById("fox")!;
        // At level 1 the limits are 5 and 2. One full property is not enough, both are, and level
        // 3 has no rows and can never break through.
        growth.attrDic[1][0].value = 5;
        Assert.That(growth.CanBreak(1), Is.False);
        growth.attrDic[1][1].value = 2;
        Assert.That(growth.CanBreak(1), Is.True);
        Assert.That(growth.CanBreak(3), Is.False);
        MarkPropGrowData.ResetMarkValue();
        Assert.That(growth.CanBreak(1), Is.False);
    }

    [Test]
    public void LooksAndCostsFollowTheLevel()
    {
        TestTables.Load<MarkModelData>("""[["ID","Level","Icon"],["fox",1,"A"],["fox",2,"A"],["owl",9,"C"],["fox",3,"B"],["fox",4,"A"]]""");
        TestTables.Load<MarkLevelUpData>("""[["markID","level","lvCostList","onceCostList"],["fox",1,"200001:3",""]]""");
        // A look counts again when it returns after another: A, A, B, A gives levels 1, 3 and 4.
        Assert.That(MarkModelData.GetDifferentIconList("fox").Select(static row => row.Level), Is.EqualTo(new[] { 1, 3, 4 }));
        Assert.That(MarkModelData.GetMarkMaxLevel("fox"), Is.EqualTo(4));
        Assert.That(MarkLevelUpData.GetMarkLevelUp("fox", 1), Has.Property("lvUpId").EqualTo("200001").And.Property("lvUpNum").EqualTo(3).And.Property("batisNum").Zero);
        TplMarkApperance first = new() { ID = 3 }, last = new() { ID = 3 };
        // Of two rows with the same highest ID the later one wins.
        Assert.That(MarkApperanceData.GetMaxMark([new() { ID = 1 }, first, last]), Is.SameAs(last));
        Assert.That(MarkApperanceData.GetMaxMark([]), Is.Null);
    }

    [Test]
    public void ACompanionRunsAfterItsOwnerAndStaysAtItsSide()
    {
        Clock.UseSteps(new DateTime(2030, 1, 1));
        var (owner, mark) = (new SceneObject("Owner").transform, new SceneObject("Mark"));
        mark.transform.position = new(0, 0, -5);
        var follow = mark.Add<MarkFollow>();
        follow.Reset(owner);
        // 200 frames of .02 seconds take the owner 20 units away, so a companion that stood still
        // would fail.
        for (var i = 0; i < 200; i++)
        {
            owner.position += new Vector3(.1f, 0, 0);
            Loop.Frame(.02f);
        }
        Assert.That(Vector3.Distance(mark.transform.position, owner.position), Is.LessThan(4));
        var way = Vector3.Normalize(owner.position - mark.transform.position);
        // Above .99 means facing the owner to within about 8 degrees.
        Assert.That(Vector3.Dot(mark.transform.forward, way), Is.GreaterThan(.99f));
        EngineObject.DestroyNow(mark);
        EngineObject.DestroyNow(owner.sceneObject);
    }
}
