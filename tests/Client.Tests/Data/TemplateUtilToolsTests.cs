/*
 * Pins down how text becomes numbers, vectors, lists and pairs, above all what comes back when the
 * text is empty, null or malformed.
 */
namespace Vela.Client.Tests.Data;

public class TemplateUtilToolsTests
{
    [Test]
    public void NumbersHaveADefault() => Assert.That(
        (TemplateUtilTools.IntParse(" 42 "), TemplateUtilTools.IntParse("4x", 7), TemplateUtilTools.ByteParse("300", 1), TemplateUtilTools.FloatParse("", 2.5f), TemplateUtilTools.FloatParse("-1.5e2")),
        Is.EqualTo((42, 7, (byte)1, 2.5f, -150f)));

    /// <summary>
    /// Anything but exactly three parts gives the zero vector, so a fourth number isn't just
    /// dropped.
    /// </summary>
    [TestCase("1.5,0,-2", 1.5f, 0, -2)]
    [TestCase("1,2", 0, 0, 0)]
    [TestCase("1,2,3,4", 0, 0, 0)]
    [TestCase(null, 0, 0, 0)]
    public void AVectorHasThreeParts(string? text, float x, float y, float z) =>
        Assert.That(TemplateUtilTools.ParseVector3(text), Is.EqualTo(new Vector3(x, y, z)));

    [Test]
    public void ListsAndPairsLeaveOutWhatIsEmpty()
    {
        Assert.That(TemplateUtilTools.FormatStringDot(",a,,b,"), Is.EqualTo(new[] { "a", "b" }));
        Assert.That(TemplateUtilTools.FormatStringDot(""), Is.EqualTo(new[] { "" }));
        // A repeated key adds up, so a is 3 + 2 = 5; c has no number and is left out, while d has
        // an unreadable one and counts 0.
        Assert.That(TemplateUtilTools.FormatKeyNumberDot3("a:3;b:5;a:2;c;d:x;;e:1:9"),
            Is.EqualTo(new Dictionary<string, int> { ["a"] = 5, ["b"] = 5, ["d"] = 0, ["e"] = 1 }));
        Assert.That(TemplateUtilTools.StringBuilder(5, "_", null, 3), Is.EqualTo("5_3"));
    }
}
