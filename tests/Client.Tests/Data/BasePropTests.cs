/*
 * A property pack remembers which of its properties were set, and the lists made from it depend on
 * that. The first test sets all columns and compares names and order, the second covers scaling
 * and the treatment of zeros, the third adds packs. Text turns a list into one line, so that order
 * and spelling are compared too.
 */
namespace Vela.Client.Tests.Data;

public class BasePropTests
{
    static string Text(Dictionary<string, int> list) => string.Join(" ", list.Select(p => $"{p.Key}={p.Value}"));

    [Test]
    public void EachPropertyIsListedByItsNameInItsPlace()
    {
        var columns = TemplateRows.Columns(typeof(BasePropTpl)).Values.Where(c => c.Name != "ID").ToArray();
        var pack = new BasePropTpl();
        // Each column gets a number of its own, so two swapped names or places can't go unnoticed.
        for (var i = 0; i < columns.Length; i++)
            columns[i].Set(pack, i + 1);

        Assert.That(columns, Has.Length.EqualTo(79));
        Assert.That(Text(pack.GetPropsList(1)), Is.EqualTo(string.Join(" ", columns.Select((c, i) => $"{c.Name}={i + 1}"))));
    }

    [Test]
    public void ListsTellUnsetFromZeroAndCutTowardZero()
    {
        var pack = new BasePropTpl { HPAdd = 0, AttackAdd = 3, DefendAdd = -3, HorseHPRate = 10 };
        Assert.That(pack.Crit, Is.Zero);
        // 3 * 1.5 is 4.5 and becomes 4, and -4.5 becomes -4. HPAdd was set to 0 and is listed,
        // while Crit reads as 0 but was never set and is left out.
        Assert.That(Text(pack.GetPropsList(1.5f)), Is.EqualTo("HPAdd=0 AttackAdd=4 DefendAdd=-4 HorseHPRate=15"));
        // The key here is HorseHpRate, but HorseHPRate in the list above. A lookup has to use the
        // spelling of its list.
        Assert.That(Text(pack.GetPropsListWithoutZero()), Is.EqualTo("AttackAdd=3 DefendAdd=-3 HorseHpRate=10"));
    }

    [Test]
    public void PacksAddUpWithUnsetAsZero()
    {
        var start = new BasePropTpl { ID = 4, AttackAdd = 10, Crit = 1 };
        var step = new BasePropTpl { AttackAdd = 3, HPAdd = 5 };

        // The step counts times -1: 10 - 3 gives 7, and an unset HPAdd gives 0 - 5.
        Assert.That(Text(start.CombinePackWithRatio(step, -1)!.GetPropsListWithoutZero()), Is.EqualTo("HPAdd=-5 AttackAdd=7 Crit=1"));
        Assert.That(start.CombinePack(step)!.GetPropsList(0), Has.Count.EqualTo(79));
        Assert.That(start.CombinePack(null), Is.Null);
    }
}
