/*
 * Runs formula texts through Expression.Express, which finds its variables in static game state.
 * The role and the picked object are therefore set up once before the cases, and the role is
 * cleared after them.
 */
namespace Vela.Client.Tests.Util;

public class ExpressionTests
{
    [OneTimeSetUp]
    public void Role()
    {
        var role = new GameSceneObject();
        role.SetPropInt("Level", 5);
        role.SetPropInt64("Exp", 20);
        role.SetPropBool("Vip", true);
        role.SetPropString("Name", "7");
        ObjectManager.mRole = new() { mDataObject = role };
        var picked = new GameSceneObject();
        picked.SetPropFloat("Size", 1.5f);
        CustomSelection.ChanageSelect(new CNpcObject { mDataObject = picked });
    }

    [OneTimeTearDown]
    public void NoRole() => ObjectManager.mRole = null; // nor anyone whom it picked

    /// <summary>
    /// Here ^ ranks with *, so 2*3^2 is 6^2. A name after @ is read from the role and one after $
    /// from the picked object; true counts as 1, so the Vip case is -5 + 20/1 = 15. Text
    /// properties, missing names and %Level count as 0.
    /// </summary>
    [TestCase(" 904 ", 904)]
    [TestCase("1e-5", 1e-5f)]
    [TestCase("", 0)]
    [TestCase(null, 0)]
    [TestCase("7-2", 5)]
    [TestCase("2^3", 8)]
    [TestCase("(5)", 5)]
    [TestCase("1+2*3", 7)]
    [TestCase("2*3^2", 36)] // one rank: from left to right
    [TestCase("10-4-3+0", 3)]
    [TestCase("2*-3", -6)]
    [TestCase("2*1--3", 5)]
    [TestCase("-2*3", -6)]
    [TestCase("(1+2)-1", 2)]
    [TestCase("((1+2)*(3-1))/4", 1.5f)]
    [TestCase("2*()", 0)]
    [TestCase("1+*2", 0)]
    [TestCase("@Level*10+1", 51)]
    [TestCase("@Level", 5)]
    [TestCase("-@Level + @Exp/@Vip", 15)]
    [TestCase("$Size*2", 3)]
    [TestCase("@Name+@Missing+$Level+%Level+1", 1)]
    public void FormulasOfTheTables(string? formula, float expected) => Assert.That(Expression.Express(formula), Is.EqualTo(expected));

    /// <summary>
    /// A second decimal point, a sign before a bracket and unpaired brackets must throw instead of
    /// giving 0.
    /// </summary>
    [TestCase("1.2.3*1")]
    [TestCase("2*-(3)")]
    [TestCase("1)+2")]
    [TestCase("2*(3+4")]
    public void ABrokenFormulaSaysSo(string formula) => Assert.That(() => Expression.Express(formula), Throws.TypeOf<FormatException>());
}
