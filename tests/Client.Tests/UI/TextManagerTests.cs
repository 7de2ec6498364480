/*
 * Checks how TextManager turns a key and a StringType into finished text. The key is looked up
 * with the type's name in front, square-bracket markup becomes that of the text component, and
 * arguments are put in as names or coloured items. The tables are loaded once for the class and
 * not changed by the tests, which share them. They also share _log, so a test that checks messages
 * empties it with Take first. The last two tests follow the same texts into layouts and into the
 * file that tools read.
 */
namespace Vela.Client.Tests.UI;

using static TextManager;

public class TextManagerTests
{
    /// <summary>
    /// Take hands over the lines gathered since the last Take and empties the list.
    /// </summary>
    readonly LogLines _log = new();

    [OneTimeSetUp]
    public void Start()
    {
        TestTables.Load<GameConstClientData>("""[["ID","sValue"],["ItemColor0","#D8D4CC"],["ItemColor3","#6FB1E8"]]""");
        TestTables.Load<ItemData>("""[["strID"],["10001"]]""");
        TestTables.Load<EquipData>("""[["strID","iItemType"],["11010001",101]]""");
        TestTables.Load<UiStringData>("""[["Key","Value"],["Btn_OK","[color=#00FF00]OK[/color]"]]""");
        // Names are the type followed by the key, as in ItemType9999, while "bare" has no prefix
        // and is found with StringType.Null. CommonLocalbroken skips {1}, so that two arguments
        // are too few for it.
        TestTables.Load<LocalStringData>("""
            [["ID","Name"],
             ["CommonLocal306","Gold[n]x"], ["bare","plain"], ["ItemType9999","Thing"], ["ItemName10001","Sword"], ["EquipName11010001","Blade"], ["SceneNamemeadow","Meadow"],
             ["CommonLocal59","won"], ["CommonLocal60","lost"], ["FuncName52","Wind"], ["CommonLocalCityName3","Harbour"], ["Source{#bag}","the bag"],
             ["CommonLocalcolors","[color=#FF0000]Red[/color] [color=#FF0000FF]A[color] [color={0}] [color=#FF00]"],
             ["CommonLocalpicture","[quad name=x size=30 width=1 /]"],
             ["CommonLocalitems","{#10001}, {#10001}{#7}{#"],
             ["CommonLocalgot","Got {Item:0} from {1}, {{really}}"],
             ["CommonLocalnames","{Scene:0} {Result:1} {ElementType:2} {Area:3}"],
             ["CommonLocalmoney","{Capital:0}"],
             ["CommonLocalNotToday","Tomorrow"],
             ["CommonLocalbroken","{0} {2}"]]
            """);
    }

    [OneTimeTearDown]
    public void End()
    {
        TemplateManager.UnInit();
        _log.Dispose();
    }

    /// <summary>
    /// Item 10001 in the colour of ItemColor0, to which the code adds FF for full opacity.
    /// </summary>
    const string Sword = "<color=#D8D4CCFF>Sword</color>";

    /// <summary>
    /// In "colors" a bare color tag closes the one before it, a placeholder is accepted as a
    /// colour, and a colour of four digits is left as it stands. In "items" the unknown number 7
    /// vanishes, while a mark that is not closed stays. NotToday shows that a table's text wins
    /// over the client's own.
    /// </summary>
    [TestCase("306", StringType.CommonLocal, "Gold\nx")]
    [TestCase("bare", StringType.Null, "plain")]
    [TestCase("colors", StringType.CommonLocal, "<color=#FF0000>Red</color> <color=#FF0000FF>A</color> <color={0}> [color=#FF00]")]
    [TestCase("picture", StringType.CommonLocal, "<quad name=x size=30 width=1 />")]
    [TestCase("items", StringType.CommonLocal, Sword + ", " + Sword + "{#")]
    [TestCase("NotYet", StringType.CommonLocal, "Not yet", TestName = "the client's own words need no table")]
    [TestCase("614003", StringType.CommonLocal, "One cart at a time.", TestName = "nor do the messages that it tells by a number of its own")]
    [TestCase("NotToday", StringType.CommonLocal, "Tomorrow", TestName = "a game may choose others")]
    public void MarkupOfTablesBecomesThatOfTexts(string key, StringType type, string text) => Assert.That(GetString(key, type), Is.EqualTo(text));

    /// <summary>
    /// A placeholder's word tells how its argument is read: Result turns 1 into "won" and "0" into
    /// "lost", and ElementType 2 is found as FuncName52. In "11010001-3" the part after the hyphen
    /// chooses ItemColor3. What has no name, such as "x", is shown as given. Without arguments the
    /// text stays unformatted, double braces included.
    /// </summary>
    [TestCase("got", "Got <color=#6FB1E8FF>Blade</color> from the bag, {really}", "11010001-3", "{#bag}")]
    [TestCase("got", "Got " + Sword + " from Ann, {really}", 10001, "Ann")]
    [TestCase("names", "Meadow won Wind Harbour", "meadow", 1, "2", 3)]
    [TestCase("names", "Meadow lost x Harbour", "meadow", "0", "x", 3)]
    [TestCase("money", "", "CapitalNone")]
    [TestCase("got", "Got {Item:0} from {1}, {{really}}")]
    [TestCase("No such text.", "No such text.", 1)]
    public void ArgumentsBecomeNames(string key, string text, params object[] arguments)
    {
        // GetString receives this very array, so a copy is needed to notice if names were written
        // over the caller's values.
        var given = arguments.ToArray();
        Assert.That(GetString(key, StringType.CommonLocal, arguments), Is.EqualTo(text));
        Assert.That(arguments, Is.EqualTo(given), "the caller keeps his own");
    }

    /// <summary>
    /// A missing text gives back its key and is logged the first time only, which the second round
    /// proves. A finished sentence, GetStringOrText and HasString leave no message.
    /// </summary>
    [Test]
    public void WhatIsMissingIsToldOnce()
    {
        _log.Take();
        for (var i = 0; i < 2; i++)
        {
            Assert.That(GetString(7, StringType.ItemType), Is.EqualTo("7"));
            Assert.That(GetString("Tip_lost", StringType.CommonLocal), Is.EqualTo("Tip_lost"));
            Assert.That(GetString("A finished text.", StringType.CommonLocal), Is.EqualTo("A finished text."));
            Assert.That(GetStringOrText("Ann"), Is.EqualTo("Ann"));
            Assert.That(GetStringWithDefaut(7, 9999, StringType.ItemType), Is.EqualTo("Thing"));
            Assert.That(HasString("Tip_more", StringType.CommonLocal), Is.False);
        }
        Assert.That(_log.Take(), Is.EqualTo(new[] { "[Text] there is no text ItemType7", "[Text] there is no text CommonLocalTip_lost" }));
        // The text asks for {2} but gets two arguments. The failed formatting gives an empty text
        // and one log line that starts with the key.
        Assert.That(GetString("broken", StringType.CommonLocal, [1, 2]), Is.Empty);
        Assert.That(_log.Take().Single(), Does.StartWith("broken-->2--->"));
    }

    [Test]
    public void LayoutsShowTheTextsOfTheirKeys()
    {
        SetQueryString();
        _log.Take();
        var o = new SceneObject("Label", ui: true);
        // The label is off while its key is set, because the key is turned into text when the
        // label is switched on.
        o.SetActive(false);
        var text = o.Add<UIText>();
        (text.m_UIString, text.bTransferred) = ("Btn_OK", true);
        o.SetActive(true);
        Assert.That(text.text, Is.EqualTo("<color=#00FF00>OK</color>"));
        // A text set by code is shown as it is. It is not taken for a key, so nothing is reported
        // as missing.
        text.text = "Ann";
        Assert.That(text.text, Is.EqualTo("Ann"));
        Assert.That(_log.Take(), Is.Empty);
        o.SetActive(false);
        text.m_UIString = "Btn_Lost";
        o.SetActive(true);
        Assert.That(text.text, Is.EqualTo("Btn_Lost"));
        Assert.That(_log.Take(), Has.Length.EqualTo(1));
        EngineObject.DestroyNow(o);
        // moQuery is static and outlives the label, so it is reset for the tests that follow.
        UIText.moQuery = null;
    }

    [Test]
    public void ToolsReadTheTextsOfLayoutsFromTheirFile()
    {
        var file = Path.Combine(AppPaths.Data, "Data/Configs/Sources/UiString.xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // The second "one" stands before "three" to show where the reading ends: the first value
        // of "one" stays, and "three" is not reached and comes back as its own key.
        File.WriteAllText(file, """<x><Object><a Key="one" Value="[color=#FF0000]1[color][n]"/><a Key="two" Value="2"/><a Key="one" Value="again"/><a Key="three" Value="3"/></Object></x>""");
        var texts = UITextString.Instance;
        // Emptied after the instance is fetched, so that the count covers ReLoadFile alone.
        _log.Take();
        texts.ReLoadFile();
        Assert.That(_log.Take(), Has.Length.EqualTo(1), "a repeated key ends the reading");
        Assert.That(new[] { "one", "two", "three", "" }.Select(texts.GetUIText), Is.EqualTo(new[] { "<color=#FF0000>1</color>\n", "2", "three", "" }));
        File.Delete(file);
    }
}
