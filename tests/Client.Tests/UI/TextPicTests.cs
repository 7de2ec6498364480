/*
 * Checks TextPic, a text that can hold small pictures and clickable links, on a canvas that is
 * really drawn and clicked. Write makes a line, sends its link clicks to _clicks and runs the
 * canvas, so a test can measure or click at once. Start and End give each test a canvas of its
 * own.
 */
namespace Vela.Client.Tests.UI;

public class TextPicTests
{
    DrawnCanvas _drawn = null!;
    readonly List<string> _clicks = [];

    [SetUp]
    public void Start()
    {
        _drawn = new();
        _clicks.Clear();
    }

    [TearDown]
    public void End() => _drawn.Dispose();

    TextPic Write(string text, float y = 0, float width = 500)
    {
        var line = DrawnCanvas.New<TextPic>("line", _drawn.Canvas, 0, y, width, 30);
        (line.fontSize, line.alignment, line.text) = (20, Alignment.MiddleLeft, text);
        line.onHrefClick.Add(_clicks.Add);
        DrawnCanvas.Run();
        return line;
    }

    /// <summary>
    /// At the font size of 20 that Write sets, a width of 1.5 reserves 30, the same as sizex.
    /// </summary>
    const string Face = "<quad name=b_1 sizex=30 sizey=30 width=1.5 />";

    [Test]
    public void ALineHasAFaceAndTwoLinksThatClickSeparately()
    {
        var line = Write($"<color=#7FC98A><url=0,Ann,60>[Ann]</url></color>: {Face} look at <color=#B78BE8><url=2,10001>[Moon Blade]</url></color> 真好!");
        Assert.That(line.text, Does.Not.Contain("url").And.Contain("[Ann]"));
        var words = line.text.Replace(Face, "");
        // The line is 500 wide and centred on 0, so its left edge is at -250. The words are
        // measured without the face, so places behind it lie 30 further right than this says; the
        // offsets of 50 and 90 allow for that.
        float At(string until) => -250 + line.Measure(words[..words.IndexOf(until)]).X;
        _drawn.Click(line, At("[Ann]") + 20);
        _drawn.Click(line, At("look") + 50); // beside the face
        _drawn.Click(line, At("[Moon") + 90);
        Assert.That(_clicks, Is.EqualTo(new[] { "0,Ann,60", "2,10001" }));
        var copy = EngineObject.Copy(line, _drawn.Canvas.transform);
        line.sceneObject.SetActive(false);
        copy.onHrefClick.Add(_clicks.Add);
        DrawnCanvas.Run();
        _drawn.Click(copy, At("[Ann]") + 20);
        // Three and not four: the copy calls the listener added to it once and brings none along
        // from the first line.
        Assert.That(_clicks, Has.Count.EqualTo(3));
        DrawnCanvas.Shoot("chat");
    }

    /// <summary>
    /// A picture with an unsuitable name or too great a width is left out, while too great a size
    /// is cut down to 64 at most. The line must not reserve the room asked for either.
    /// </summary>
    [TestCase("<quad name=common_panel sizex=30 sizey=30 width=1 />hello", 0)]
    [TestCase("<quad name=../../save_1 sizex=30 sizey=30 width=1 />hello", 0)]
    [TestCase("<quad name=b_1 sizex=30 sizey=30 width=5000 />hello", 0)]
    [TestCase("<quad width=5000 size=200>hello", 0)]
    [TestCase("<quad name=b_1 sizex=9000 sizey=9000 width=1 />hello", 1)]
    public void OtherPlayersCannotPutAnyPictureOverTheScreen(string text, int pictures)
    {
        var line = Write(text);
        // Children that are switched off do not count as pictures.
        var shown = Enumerable.Range(0, line.transform.childCount).Select(i => line.transform.GetChild(i).sceneObject).Where(static o => o.activeSelf).ToArray();
        Assert.That(shown, Has.Length.EqualTo(pictures));
        Assert.That(shown.All(static o => o.rect!.size.X <= 64));
        Assert.That(line.preferredWidth, Is.LessThan(150));
    }

    /// <summary>
    /// Three faces of 30 give a width of 94, which is 4 more than their sum. A width of 0 stands
    /// for a range, because the size of the letters depends on the font. Text that wraps takes the
    /// full width allowed.
    /// </summary>
    [TestCase(Face + Face + Face, 200, 94, 1)]
    [TestCase("<url=0,Ann>[Ann]</url> " + Face, 200, 0, 1)]
    [TestCase("incomprehensibilities incomprehensibilities", 250, 250, 2)] // 1.6 lines of letters, but the second word goes to the next line
    public void ABubbleIsAsLargeAsItsText(string text, float most, float width, int lines)
    {
        var line = Write("");
        float w = 0, h = 0;
        TextPic.GetPicTextContent(line, text, most, 30, 30, ref w, ref h);
        Assert.That(h, Is.EqualTo(lines * 30));
        Assert.That(w, width > 0 ? Is.EqualTo(width) : Is.InRange(60, 120));
    }
}
