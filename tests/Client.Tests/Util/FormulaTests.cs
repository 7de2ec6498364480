/*
 * Checks UtilsProp.CaluFormula, which works out a formula text with one argument, here 12.5, that
 * stands in for P1 and for Role#Level.
 */
namespace Vela.Client.Tests.Util;

public class FormulaTests
{
    /// <summary>
    /// Powers bind tighter than products, so 2*3^2 is 18, and equal ranks run from left to right,
    /// so 2^3^2 is 8^2. The last case demands an exact zero, which plain double arithmetic would
    /// miss.
    /// </summary>
    [TestCase("7", 7)]
    [TestCase("P1", 12.5f)]
    [TestCase("P1*2+10", 35)]
    [TestCase("Role#Level+1", 13.5f)]
    [TestCase("2+3*4", 14)]
    [TestCase("8-2-1", 5)]
    [TestCase("8-2+1", 7)]
    [TestCase("8/4*2", 4)]
    [TestCase("2^3^2", 64)]
    [TestCase("2*3^2", 18)]
    [TestCase("2*((3+4)*5)", 70)]
    [TestCase("(2+3)*(4-1)", 15)]
    [TestCase("-2+3", 1)]
    [TestCase("0.1+0.2-0.3", 0)]
    public void FormulasOfTheData(string formula, float expected) => Assert.That(UtilsProp.CaluFormula(formula, "12.5"), Is.EqualTo(expected));

    /// <summary>
    /// Spaces, unknown names and a product without its sign are errors too, not zeros.
    /// </summary>
    [TestCase("")]
    [TestCase("2+")]
    [TestCase("*2")]
    [TestCase("2*(3+4")]
    [TestCase("2*3)")]
    [TestCase("1+Speed+2")]
    [TestCase("Role#Speed")]
    [TestCase("1 +2")]
    [TestCase("1.2.3")]
    [TestCase("2(3)")]
    public void ABrokenFormulaSaysSo(string formula) => Assert.That(() => UtilsProp.CaluFormula(formula, "1"), Throws.TypeOf<FormatException>());
}
