/*
 * Checks the mesh and the measurements of text. NewText builds a text on a fresh canvas and runs a
 * frame so that its mesh exists, and Pieces reduces the mesh to one entry per character. The tests
 * rely on each character of the source having four corners in order, even within tags, so an index
 * in the string is an index in Pieces.
 */
namespace Vela.Engine.Tests;

using static Screenplay;

public class TextTests
{
    static Text NewText(string content, float width = 400, float height = 100)
    {
        var text = NewCanvas().Add<Text>("Text", width: width, height: height);
        text.text = content;
        Frame();
        return text;
    }

    /// <summary>The upper left corner and the width of each character's piece.</summary>
    static (float X, float Y, float Width)[] Pieces(Text text) =>
        [.. text.Mesh.Vertices.ToArray().Chunk(4).Select(q => (q[0].position.X, q[0].position.Y, q[1].position.X - q[0].position.X))];

    [Test]
    public void EveryCharacterOfTheSourceHasFourCorners()
    {
        const string source = "a<color=#ff000080>b</color> <size=40>c</size><quad name=x sizex=30 sizey=30 width=2 />\n<none>";
        var text = NewText(source);
        var corners = text.Mesh.Vertices.ToArray();
        Assert.That(corners, Has.Length.EqualTo(source.Length * 4));
        var pieces = Pieces(text);
        Assert.Multiple(() =>
        {
            Assert.That(corners[source.IndexOf('b') * 4].color, Is.EqualTo(Color.FromBytes(255, 0, 0, 128)));
            // Looks for "c<" because a bare c would be found in "color" first.
            Assert.That(corners[source.IndexOf("c<", StringComparison.Ordinal) * 4].color, Is.EqualTo(Color.White));
            Assert.That(pieces[2].Width, Is.Zero, "inside a tag");
            // The width of a quad counts in font sizes: 2 * 24, whatever sizex says.
            Assert.That(pieces[source.IndexOf("<quad", StringComparison.Ordinal)].Width, Is.EqualTo(48), "a gap of twice the font size");
            Assert.That(pieces[source.IndexOf("<none", StringComparison.Ordinal)].Width, Is.GreaterThan(5), "what is no tag is text");
        });
    }

    [TestCase("one two three", "one two ")]
    [TestCase("中文没有空格也会换行", "中文没有空")]
    [TestCase("一二三四五，六七", "一二三四")] // no line begins with a comma
    [TestCase("abcdefghijklmnop", "abcdef")]
    public void LinesBreakWhereReadersExpect(string source, string firstLine)
    {
        var text = NewText(source);
        // A space at the end of a line needs no room, so it is not measured. In the line with the
        // comma five characters would fit, but the fifth goes down so that the comma does not
        // lead.
        var room = text.Measure(source.StartsWith('一') ? "一二三四五" : firstLine.TrimEnd()).X;
        text.rect.SetSize(0, room + 4); // too narrow for one more character
        Frame();
        var pieces = Pieces(text);
        // The first visible piece back at the left margin begins the second line, and its index is
        // the length of the first.
        Assert.That(Array.FindIndex(pieces, 1, p => p.X < pieces[0].X + 4 && p.Width > 0), Is.EqualTo(firstLine.Length));
    }

    [Test]
    public void SizesAreKnownBeforeAnythingIsDrawn()
    {
        var text = NewText("Hello 世界");
        Assert.Multiple(() =>
        {
            Assert.That(text.preferredHeight, Is.EqualTo(24 * 1.2f).Within(.01));
            Assert.That(text.Measure("世界").X, Is.EqualTo(48), "Chinese characters are as wide as the font size");
            // Too narrow for 48 units of Chinese beside "Hello", so there are two lines.
            Assert.That(text.Measure("Hello 世界", maxWidth: 70).Y, Is.EqualTo(2 * 24 * 1.2f).Within(.01));
            Assert.That(text.Measure("<b>Hello</b>").X, Is.GreaterThan(text.Measure("Hello").X));
        });
    }

    [Test]
    public void OnAnotherScreenLettersAreMadeAnew()
    {
        var text = NewText("世界");
        Screen.Resize(1024, 768);
        Frame();
        // The scale is .8 here, so letters of 24 units would be 19.2 pixels. They are made with
        // 19, which is 23.75 units, and the tolerance is about one pixel.
        Assert.That(Pieces(text)[1].X - Pieces(text)[0].X, Is.EqualTo(19 / .8f).Within(1.3), "a width of whole pixels");
        Assert.That(text.Measure("世界").X, Is.EqualTo(2 * 19 / .8f).Within(.01));
    }
}
