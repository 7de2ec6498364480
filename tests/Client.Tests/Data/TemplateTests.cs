/*
 * Small tables are built from JSON, INI, XML or plain lists, and the rows, the indexes and the log
 * are compared. ThingTpl and ThingData serve most tests: the template mixes column kinds,
 * defaults, a pooled text and a value derived in Init, and the table notes its hooks in Seen.
 * Pooled texts are stored as ids and looked up in StrPoolData.Current, so the pool has to exist
 * before the rows are read. The log is captured with LogLines where a test cares about messages.
 */
namespace Vela.Client.Tests.Data;

public class TemplateTests
{
    public class ThingTpl : ITemplate<int>
    {
        public int ID;
        public long Price = 5;
        public float Rate { get; set; } = 0.5f;
        public bool IsRare;
        public DayOfWeek Day;
        public string Place = "";
        [TemplateStrPool] public string sName = "";
        public Vector3 Point { get; private set; }

        public int GetKey() => ID;
        /// <summary>
        /// Point is derived from Place, so this has to run after the row's columns have been read.
        /// </summary>
        public void Init() => Point = TemplateUtilTools.ParseVector3(Place);
    }

    public class ThingData : TemplateDict<int, ThingTpl>
    {
        public readonly List<string> Seen = [];
        /// <summary>
        /// Runs once for each row that gets into the index; the repeated key in a later test leaves
        /// no entry here.
        /// </summary>
        protected override void OnRowFinished(ThingTpl template) => Seen.Add(template.sName);
        protected override void OnFinished() => Seen.Add("end");
    }

    public class WordTpl : ITemplate<string>
    {
        public string ID = "";
        public string GetKey() => ID;
    }

    public class WordData : TemplateDict<string, WordTpl>;

    [Test]
    public void WhoeverElseLoadsATableFindsEachRowOnceInItsIndexes()
    {
        var table = TestTables.Make<ThingData>("""[["ID","sName"],[7,"Shield"]]""");
        // Make has prepared the table already. A second call must not run the hooks again, or Seen
        // would hold each entry twice.
        table.Prepare();
        Assert.That(table.Seen, Is.EqualTo(new[] { "Shield", "end" }));
    }

    [Test]
    public void RowsAreReadWithTheirDefaultsAndPooledTexts()
    {
        TestTables.Make<StrPoolData>("""[["ID","Content"],[1,"Sword"],[2,"Shield"]]""");
        // The function gives the pool id for a text, and 0 means that the text itself is stored.
        // "Shield" is therefore read through the pool and "Own" is not.
        var table = TestTables.Make<ThingData>("""
            [["ID","Price","Rate","IsRare","Day","Place","sName"],
             [7,12345678901,1.5,1,2,"1.5,0,-2","Shield"],
             [3,null,null,null,null,null,"Own"]]
            """, static text => text == "Shield" ? 2 : 0);
        var (full, bare) = (table.GetTemplate(7)!, table.GetTemplate(3)!);

        Assert.That((full.Price, full.Rate, full.IsRare, full.Day, full.sName), Is.EqualTo((12345678901, 1.5f, true, DayOfWeek.Tuesday, "Shield")));
        Assert.That(full.Point, Is.EqualTo(new Vector3(1.5f, 0, -2)));
        // A null cell leaves what the field's initializer set, here 5 and 0.5.
        Assert.That((bare.Price, bare.Rate, bare.sName), Is.EqualTo((5, 0.5f, "Own")));
    }

    /// <summary>
    /// The data consists of the four bytes of the row count alone, so a count that is negative or
    /// beyond the bytes at hand is refused with a FormatException.
    /// </summary>
    [TestCase(20_000_000)]
    [TestCase(-1)]
    public void ATableCantClaimMoreRowsThanItHasBytes(int rows) =>
        Assert.That(() => ((IDecodedAsset)new ThingData()).Decode(BitConverter.GetBytes(rows), static (_, _) => null), Throws.TypeOf<FormatException>());

    [Test]
    public void WithoutThePoolOnlyItsTextsAreMissing()
    {
        var pool = StrPoolData.Current;
        // Current is static, so the old pool is kept and put back afterwards. Place isn't pooled
        // and is read as usual.
        StrPoolData.Current = null;
        var row = TestTables.Make<ThingData>("""[["ID","sName","Place"],[7,"Shield","1,2,3"]]""", static _ => 2).GetTemplate(7)!;
        StrPoolData.Current = pool;
        Assert.That((row.sName, row.Point), Is.EqualTo(("", new Vector3(1, 2, 3))));
    }

    [Test]
    public void TheFirstOfRepeatedKeysCounts()
    {
        using var log = new LogLines();
        var table = TestTables.Make<ThingData>("""[["ID","sName"],[7,"a"],[3,"b"],[7,"c"]]""");

        Assert.That(log.Take(), Is.EqualTo(new[] { "Dumplicated key 7 at ThingTpl template, row 3" }));
        Assert.That(table.GetTemplate(7)!.sName, Is.EqualTo("a"));
        Assert.That(table.Seen, Is.EqualTo(new[] { "a", "b", "end" }));
        // GetAll lists every row read, the repeated one too, while QueryAll and Query see only the
        // rows in the index.
        Assert.That(table.GetAll().Select(row => row.sName), Is.EqualTo(new[] { "a", "b", "c" }));
        Assert.That(table.QueryAll(_ => true).Select(row => row.sName), Is.EqualTo(new[] { "a", "b" }));
        Assert.That(table.Query(row => row.ID < 7)!.sName, Is.EqualTo("b"));
    }

    [Test]
    public void OnlyAMissingRowThatShouldBeThereIsLogged()
    {
        using var log = new LogLines();
        var words = TestTables.Make<WordData>("""[["ID"],["a"]]""");
        // An empty or null key and a lookup with allowNull stay silent. Only the plain lookup of
        // "b" further down writes a line.
        Assert.That((words.GetTemplate("a")?.ID, words.GetTemplate(""), words.GetTemplate(null), words.GetTemplate("b", allowNull: true)),
            Is.EqualTo(("a", (WordTpl?)null, (WordTpl?)null, (WordTpl?)null)));
        Assert.That(log.Take(), Is.Empty);

        Assert.That(words.GetTemplate("b"), Is.Null);
        Assert.That(log.Take(), Is.EqualTo(new[] { $"Can't find data with b at {typeof(WordTpl).FullName} template" }));
    }

    [Test]
    public void BehindAGapNoTextTakesThePlaceOfAnother()
    {
        using var log = new LogLines();
        // Ids are expected to run on from 1. The third row has 4 instead of 3, so nothing from
        // there on is served: by position, id 4 would find "five".
        var pool = TestTables.Make<StrPoolData>("""[["ID","Content"],[1,"one"],[2,"two"],[4,"four"],[5,"five"]]""");

        Assert.That(log.Take(), Is.EqualTo(new[] { " Discontinued ID(key) 4 at StrPoolDataTpl template, row 2" }));
        // Ids outside the range, including int.MinValue, where subtracting one would wrap round to
        // int.MaxValue, give the fallback without a log line.
        Assert.That(new[] { 0, 1, 2, 3, 4, 5, 6, int.MinValue }.Select(id => pool.GetTpl2(id, "own")),
            Is.EqualTo(new[] { "own", "one", "two", "own", "own", "own", "own", "own" }));
        Assert.That(log.Take(), Is.Empty);
    }

    [Test]
    public void ATableWithoutRowsAnswersWithNothing()
    {
        var pool = TestTables.Make<StrPoolData>("""[["ID","Content"]]""");
        Assert.That(pool.HasTemplate(0), Is.False);
        // A table that was never loaded gives an empty sequence, not null.
        Assert.That(new ThingData().GetAll(), Is.Empty);
    }

    public class PairTpl : ITemplate<string>
    {
        public string Key = "", Value = "";
        public string GetKey() => Key;
    }

    public class PairData : TemplateDict<string, PairTpl>
    {
        public string Text => string.Join("|", GetAll().Select(row => $"{row.Key}:{row.Value}"));
    }

    /// <summary>
    /// Each line is split at its first "=", so f gets "g=h", and [n] becomes a line break. Lines
    /// with an empty key or value are dropped, and one without "=" serves as both.
    /// </summary>
    [TestCase("a=b[n]c\r\nd=\r\n=e\r\nf=g=h\r\n", "a:b\nc|f:g=h")]
    [TestCase("x\r\ny\r\n", "x:x|y:y")]
    public void PairsAreTakenFromLines(string text, string rows)
    {
        var table = new PairData();
        table.BuildIni(text);
        Assert.That(table.Text, Is.EqualTo(rows));
    }

    [Test]
    public void RowsAreTakenFromXmlAndThePoolFromItsList()
    {
        var table = new PairData();
        // The angle brackets check that markup in a value is escaped and comes back unchanged.
        table.BuildString(PluginXmlUtil.Serializer(typeof(MyList<PairTpl>), new MyList<PairTpl> { new() { Key = "k", Value = "<v>" } }));
        Assert.That(table.Text, Is.EqualTo("k:<v>"));

        var pool = new StrPoolData();
        // The backslash and n stand as two characters in the line and become a break on reading.
        // The key is trimmed but the value keeps its leading blank, and lines without a key are
        // passed over.
        pool.BuildDict("12 = A\\nB\n=X\n\n");
        // BuildDict only takes in the rows; the lookup below comes after Init.
        pool.Init();
        Assert.That(pool.GetTpl(12), Is.EqualTo(" A\nB"));
        Assert.That(() => pool.BuildDict("twelve=A"), Throws.TypeOf<FormatException>());
    }
}
