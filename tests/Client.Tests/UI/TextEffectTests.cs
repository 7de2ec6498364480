/*
 * Checks components that change or accompany a text: counting timers, letter spacing, waiting
 * dots, and an input field that grows with its content. Objects are made through New, which
 * records them in _own so that End can destroy them. Time moves only by Loop.Frame, or by the
 * game's own timer counter where seconds are counted, and the clock starts from a fixed moment.
 * End also unloads the tables, since the test of the dots loads one.
 */
namespace Vela.Client.Tests.UI;

public class TextEffectTests
{
    readonly List<SceneObject> _own = [];

    [SetUp]
    public void Start() => Clock.UseSteps(new DateTime(2030, 1, 1));

    [TearDown]
    public void End()
    {
        foreach (var o in _own)
            EngineObject.DestroyNow(o);
        _own.Clear();
        TemplateManager.UnInit();
    }

    /// <summary>
    /// The object is switched on or off before the component is added. With active false a caller
    /// can therefore set up fields and children first and switch the object on when it is complete.
    /// </summary>
    T New<T>(bool active = true) where T : Component, new()
    {
        var o = new SceneObject(typeof(T).Name, ui: true);
        o.SetActive(active);
        _own.Add(o);
        return o.Add<T>();
    }

    /// <summary>
    /// Three timers run side by side for seven seconds: one counts up without an end, one counts
    /// down to 0, and one counts up to MaxValue and stays there.
    /// </summary>
    [Test]
    public void CountsGoUpAndDownToTheirEnd()
    {
        var game = Instance.Get<Game>()!;
        T Count<T>(long from) where T : UITextTimerCompontent, new()
        {
            var text = New<UIText>();
            var timer = text.sceneObject.Add<T>();
            timer.m_nValue = from;
            return timer;
        }
        UITextTimerCompontent up = Count<UITextTimerCompontent>(5), down = Count<UITextSurplusTimerCompontent>(3), range = Count<UITextRangeTimerCompontent>(0);
        ((UITextRangeTimerCompontent)range).MaxValue = 3;
        var ends = "";
        range.EndEvent = () => ends += "r";
        // Restarts the timer from inside its own end event, but only the first time; otherwise it
        // would go on ending and restarting.
        down.EndEvent = () =>
        {
            ends += "d";
            if (ends.Count(static c => c == 'd') == 1)
                down.ResetValue(2); // once more
        };
        var seen = new List<string>();
        for (var second = 0; second < 7; second++)
        {
            Loop.Frame(.02f);
            game.PerTimerCounter.Tick(1000);
            seen.Add(string.Join(" ", new[] { up, down, range }.Select(static t => t.Get<UIText>()!.text)));
        }
        // The columns are up, down and range. The down timer shows 0 in the third second although
        // its event has just set it to 2, goes on with 1 and 0, and then rests at 0.
        Assert.That(seen, Is.EqualTo(new[] { "6 2 1", "7 1 2", "8 0 3", "9 1 3", "10 0 3", "11 0 3", "12 0 3" }));
        // Both timers end in the third second, the down timer first, which gives "dr". The
        // restarted one ends two seconds later and adds the last "d".
        Assert.That(ends, Is.EqualTo("drd"));
        game.Release();
        Instance.Clean<Game>();
    }

    /// <summary>
    /// The share is the part of a line's growth by which the whole line moves left: nothing at the
    /// left, half in the middle, everything at the right.
    /// </summary>
    [TestCase(Alignment.UpperLeft, 0f)]
    [TestCase(Alignment.UpperCenter, .5f)]
    [TestCase(Alignment.UpperRight, 1f)]
    public void LettersMoveApartAndLinesStayAligned(Alignment alignment, float share)
    {
        const string words = "wide <b>x</b>\n一\n二三";
        var text = New<Text>();
        (text.text, text.alignment) = (words, alignment);
        text.rect.sizeDelta = new(300, 200);
        // Gives the left edge of each character's quad. The mesh has four corners for every
        // character of the string, markup and line breaks included, so a position in words is also
        // a position in this array.
        float[] Lefts()
        {
            Loop.Frame(.02f);
            Loop.Frame(.02f);
            return [.. Corners.Of(text).Chunk(4).Select(static quad => quad[0].position.X)];
        }
        text.sceneObject.Add<Corners>();
        var before = Lefts();
        text.sceneObject.Add<TextSpacing>()._textSpacing = 10;
        text.SetVerticesDirty();
        // The spacing comes after the copy was taken, so the copy is taken again.
        EngineObject.DestroyNow(text.Get<Corners>());
        text.sceneObject.Add<Corners>();
        var moved = Lefts().Zip(before, static (now, was) => now - was).ToArray();
        float Moved(char letter) => moved[words.IndexOf(letter)];
        // With a spacing of 10, x moves by 40 as the fifth visible letter, since the space and the
        // tags add nothing. Centred, that line shifts left by 20, so w moves by -20 and x by 20. A
        // line of one letter stays where it is.
        Assert.That(new[] { Moved('w'), Moved('i'), Moved('x'), Moved('一'), Moved('二'), Moved('三') },
            Is.EqualTo(new[] { 0 - 40 * share, 10 - 40 * share, 40 - 40 * share, 0, 0 - 10 * share, 10 - 10 * share }).Within(.01f));
    }

    /// <summary>Keeps the corners that a text was drawn with.</summary>
    class Corners : MeshEffect
    {
        GraphicVertex[] _taken = [];
        public static GraphicVertex[] Of(Text text) => text.Get<Corners>()!._taken;
        /// <summary>
        /// ToArray keeps the corners as they are at this effect's turn, so changes made by effects
        /// that run later are not in the copy.
        /// </summary>
        public override void Change(GraphicMesh mesh) => _taken = mesh.Vertices.ToArray();
    }

    /// <summary>
    /// The strs hold the ends of keys: "Wait1" is looked up as CommonLocalWait1. Thirty frames make
    /// three seconds, enough for six steps of half a second, and the third text shows that the row
    /// starts over.
    /// </summary>
    [Test]
    public void DotsGrowWhileSomebodyWaits()
    {
        TestTables.Load<LocalStringData>("""[["ID","Name"],["CommonLocalWait1","Waiting."],["CommonLocalWait2","Waiting.."]]""");
        var text = New<UIText>();
        var dots = text.sceneObject.Add<TextAni>();
        (dots.timeInterval, dots.strs) = (.5f, ["Wait1", "Wait2"]);
        var seen = new List<string>();
        for (var i = 0; i < 30; i++)
        {
            Loop.Frame(.1f);
            // Notes a text only when it differs from the one before, so the list holds the changes
            // and not the frames.
            if (seen.Count == 0 || seen[^1] != text.text)
                seen.Add(text.text);
        }
        Assert.That(seen.SkipWhile(static t => t.Length == 0).Take(3), Is.EqualTo(new[] { "Waiting.", "Waiting..", "Waiting." }));
    }

    /// <summary>
    /// The area keeps at least textRows lines and grows beyond that. The height is the number of
    /// lines times the line height, plus 10 for the margin of 5 above and below.
    /// </summary>
    [Test]
    public void AFieldRefusesEmojiAndGrowsWithItsText()
    {
        // Kept inactive until the text component and the area are in place, since both are needed
        // when the field starts.
        var field = New<UIInputField>(active: false);
        var shown = new SceneObject("Text", ui: true);
        shown.transform.SetParent(field.transform, keepWorld: false);
        shown.rect!.Stretch(5);
        field.textComponent = shown.Add<Text>();
        field.lineType = InputLines.MultiNewline;
        field.contentType = InputContent.Standard;
        var area = field.sceneObject.Add<UIInputArea>();
        area.textRows = 2;
        field.sceneObject.rect!.sizeDelta = new(200, 10);
        field.sceneObject.SetActive(true);
        Loop.Frame(.02f);
        var line = field.textComponent.Measure("").Y;
        float Height() => field.sceneObject.rect!.size.Y;
        Assert.That(Height(), Is.EqualTo(2 * line + 10).Within(.1f));
        field.Activate();
        void Type(string text)
        {
            InputEvents.Add(new(InputKind.Text, Text: text));
            Loop.Frame(.02f);
        }
        Type("good 😀✂ day ");
        Assert.That(field.text, Is.EqualTo("good  day "));
        // Lifts the ban on emoji. Tags are still taken out afterwards, so that rule does not hang
        // on these patterns.
        field.ClearPatterns();
        Type("😀");
        Assert.That(field.text, Does.EndWith("😀"));
        Type("<b>1\n2\n3\nif ");
        // Three line breaks make four lines, counting the one that already had text.
        Assert.That((field.text.Contains("<b>"), Height()), Is.EqualTo((false, 4 * line + 10)).Within(.1f));
        field.Deactivate();
        // The colouring of the word is written into the field's text itself, and is looked for
        // after editing has ended.
        Assert.That(field.text, Does.EndWith("<color=blue>if </color>"));
    }
}
