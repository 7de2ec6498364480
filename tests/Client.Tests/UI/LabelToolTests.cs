/*
 * Compares the markup that LabelTool puts around a text with the expected strings, for both its
 * angle and its square bracket tags.
 */
namespace Vela.Client.Tests.UI;

public class LabelToolTests
{
    static readonly (string Made, string Expected)[] Labels =
    [
        (LabelTool.RedString("5/10"), "<color=#ff0000>5/10</color>"),
        (LabelTool.Quality("x", 7), "<color=#FFFFFF>x</color>"),
        (LabelTool.BoldItalic("x"), "[i][b]x[/b][/i]"),
        (LabelTool.ItalicUnderline("x"), "[i][u]x[/u][/i]"),
        (LabelTool.Url("a", "x"), "[url=a][u]x[/u][/url]"),
        (LabelTool.CustomString("x", 255, 0, 128), "[FF0080]x[-]"),
    ];

    [Test]
    public void TextsAreWrappedFromWithin() => Assert.That(Labels.Select(static label => label.Made), Is.EqualTo(Labels.Select(static label => label.Expected)));
}
