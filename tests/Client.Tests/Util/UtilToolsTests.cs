/*
 * Pins down what the static helpers of UtilTools return, from arithmetic in texts, number formats
 * and list parsing to bill files, package paths and the screen size. Most tests are tables of
 * inputs and results without any state. The others touch what all tests share: they load template
 * tables and drop them with TemplateManager.UnInit, seed Chance, or change AppPaths.Content and
 * the Screen and put them back. There the result is kept in a local and asserted after the
 * cleanup, so that a failed assertion leaves nothing behind for the next test.
 */
using System.Runtime.InteropServices;
using static Vela.Client.UtilTools;

namespace Vela.Client.Tests.Util;

public class UtilToolsTests
{
    /// <summary>
    /// Operators of equal rank go from left to right, so 10-2-3 is 5 and not 11, and a minus may
    /// stand first or follow an operator. A text with % isn't calculated: 2%3 gives 0 instead of
    /// the remainder 2, and so does 2%3+4.
    /// </summary>
    [TestCase("7", 7)]
    [TestCase("1+2*3-4/2", 5)]
    [TestCase("10-2-3", 5)]
    [TestCase("-2*-3", 6)]
    [TestCase("6/4", 1.5)]
    [TestCase("2%3", 0)]
    [TestCase("2%3+4", 0)]
    public void Arithmetic(string text, double value) => Assert.That(CalcExpress(text), Is.EqualTo(value));

    /// <summary>
    /// Only the brackets are replaced by their values, from the inside out: 2*(3+(1+1)) becomes
    /// 2*(3+2) and then 2*5, which is left for CalcExpress. A negative value goes in with its sign,
    /// hence 3--1. Where the brackets don't pair up, the text stays as it is.
    /// </summary>
    [TestCase("(1+2)*(1+2)", "3*3")]
    [TestCase("2*(3+(1+1))", "2*5")]
    [TestCase("3-(1-2)", "3--1")]
    [TestCase("1/(1/3)", "1/0.333333333333333")]
    [TestCase(")(", ")(")]
    [TestCase("(1))+(2", "(1))+(2")]
    [TestCase("4)", "4)")]
    public void Brackets(string text, string left)
    {
        GetBraceExpress(ref text);
        Assert.That(text, Is.EqualTo(left));
    }

    [Test]
    public void ChancesAreKeptToThePercent()
    {
        // The seed makes the draws repeatable, so the tolerance below can't be missed by bad luck.
        Chance.Seed(1);
        const int Draws = 100_000;
        var counts = new Dictionary<float, int>();
        // The reference points into the dictionary itself, and a new key starts at 0, so the
        // increment counts in place.
        for (var i = 0; i < Draws; i++)
            CollectionsMarshal.GetValueRefOrAddDefault(counts, GetRandomNum("5:0.3,8:0.53"), out _)++;
        // 5 is due in 30 and 8 in 53 percent of the draws. The missing 1 - 0.3 - 0.53 = 0.17 goes
        // to a third key, which is below 5, since it comes first in the order of keys.
        Assert.That(counts.OrderBy(static p => p.Key).Select(static p => p.Value * 100.0 / Draws), Is.EqualTo(new[] { 17, 30, 53 }).Within(.5));
    }

    [Test]
    public void AMixedListLeavesTheOldOneAlone()
    {
        Chance.Seed(1);
        List<int> list = [1, 2, 3];
        var last = new int[4];
        // Counts which value ends up last. Slot 0 is unused, as the values are 1 to 3, and a fair
        // shuffle puts each of them there in about 3000 / 3 = 1000 rounds.
        for (var i = 0; i < 3000; i++)
            last[GetRandomList(list)[2]]++;
        Assert.That(list, Is.EqualTo(new[] { 1, 2, 3 }));
        Assert.That(last[1..], Is.All.EqualTo(1000).Within(100));
    }

    /// <summary>
    /// From 100000 on a number is divided by 10000 and gets the text of CommonLocalWan: 123456
    /// becomes 12.3456 and is rounded to 12.35W. 250000000 is divided by 100000000 and gets
    /// CommonLocalYi. The negative number is written out in spite of its size.
    /// </summary>
    [TestCase(99_999, "99999")]
    [TestCase(-200_000, "-200000")]
    [TestCase(100_000, "10W")]
    [TestCase(123_456, "12.35W")]
    [TestCase(250_000_000, "2.50Y")]
    public void LargeNumbers(long value, string text)
    {
        // The first row names the columns, the rows after it are records.
        TestTables.Load<LocalStringData>("""[["ID","Name"],["CommonLocalWan","W"],["CommonLocalYi","Y"]]""");
        var written = ConvertNumber(value);
        TemplateManager.UnInit();
        Assert.That(written, Is.EqualTo(text));
    }

    /// <summary>
    /// Zeros at the start of a unit's text aren't shown but move the decimal point, which lets a
    /// language count by thousands. With 0K, 123456 / 10000 = 12.3456 becomes 123.456 and is
    /// written 123.5K; with 00M, 2.5 becomes 250M.
    /// </summary>
    [TestCase(100_000, "100K")]
    [TestCase(123_456, "123.5K")]
    [TestCase(155_000, "155K")]
    [TestCase(250_000_000, "250M")]
    public void LargeNumbersByThousands(long value, string text)
    {
        TestTables.Load<LocalStringData>("""[["ID","Name"],["CommonLocalWan","0K"],["CommonLocalYi","00M"]]""");
        var written = ConvertNumber(value);
        TemplateManager.UnInit();
        Assert.That(written, Is.EqualTo(text));
    }

    /// <summary>
    /// The sign doesn't count as a digit, and zero counts as having none. long.MinValue has 19
    /// digits, but nineteen nines don't fit into a long, so long.MaxValue takes their place.
    /// </summary>
    [TestCase(0, 0)]
    [TestCase(9, 9)]
    [TestCase(-15, 99)]
    [TestCase(long.MinValue, long.MaxValue)]
    public void LargestNumberOfAsManyDigits(long number, long nines) => Assert.That(GetStepMaxNum(number), Is.EqualTo(nines));

    [Test]
    public void Amounts() => Assert.Multiple(() =>
    {
        // The unit changes at 1024: 1536 / 1024 is 1.50 KB, and 5 << 20 is five times 1024 * 1024.
        // Zero is written without a unit.
        Assert.That(new[] { 0L, 1023, 1536, 5 << 20, 3L << 30 }.Select(GetSizeStr), Is.EqualTo(new[] { "0", "1023.00 B", "1.50 KB", "5.00 M", "3.00 G" }));
        Assert.That(new[] { -1, 0, 7, 10, 11 }.Select(ConvertNumToChar), Is.EqualTo(new[] { "", "零", "七", "十", "" }));
        // 2.5 kept to no decimals gives 2, not 3. -1.5 times 100 is -150, which fits into a short
        // and comes back unchanged.
        Assert.That((KeepFloat(2.345f, 1), KeepFloat(2.5f, 0), ShortToFloat(FloatToShort(-1.5f, 100), 100)), Is.EqualTo((2.3f, 2f, -1.5f)));
        // The number 2 is false although the default is true; the default serves only for a text
        // that can't be read, such as yes.
        Assert.That(new[] { "TRUE", "1", "2", "yes" }.Select(static text => BoolParse(text, defaultValue: true)), Is.EqualTo(new[] { true, true, false, true }));
        // An empty text passes as numeric, an exponent doesn't.
        Assert.That(new[] { "-12.5", "", "1e5" }.Select(IsNumeric), Is.EqualTo(new[] { true, true, false }));
    });

    [Test]
    public void ListsInTexts() => Assert.Multiple(() =>
    {
        Assert.That(FormatStringDot1("a;;b;"), Is.EqualTo(new[] { "a", "b" }));
        // Amounts of the same key add up, 5 + 2 = 7, and an entry without an amount is dropped.
        Assert.That(FormatKeyNumberDot2("1001:5,1002:3,1001:2,1003"), Is.EqualTo(new Dictionary<string, int> { ["1001"] = 7, ["1002"] = 3 }));
        Assert.That(FormatKeyNumberDot4(null), Is.Empty);
        // With texts nothing is added up: the first value of a key stays, so a=y is ignored.
        Assert.That(FormatKeyString("a=x|b|a=y", ['|'], ['=']), Is.EqualTo(new Dictionary<string, string> { ["a"] = "x" }));
        // Four numbers fill two rows of two; three leave a gap, and the result is null, not a
        // shorter table.
        Assert.That(ParseInts("1,2,3"), Is.Null);
        Assert.That(ParseInts("1,2,3,4"), Is.EqualTo(new[,] { { 1, 2 }, { 3, 4 } }));
        // Too few numbers give zero. What follows the third number is ignored by ParseVector3 but
        // makes TryParseVector3 fail.
        Assert.That(ParseVector3("1,2"), Is.EqualTo(Vector3.Zero));
        Assert.That(ParseVector3("1,2.5,3,x"), Is.EqualTo(new Vector3(1, 2.5f, 3)));
        Assert.That(TryParseVector3("1,2,3,4", out _), Is.False);
        Assert.That(Parse2Vector3("1,2,3,4,5,6"), Is.EqualTo(new Vector3[] { new(1, 2, 3), new(4, 5, 6) }));
        // 4,5 is too short and is dropped. In the last entry the unreadable x counts as 0, and the
        // 9 is one number too many.
        Assert.That(FormatStringVector3("1,2,3;4,5;x,7,8,9"), Is.EqualTo(new Vector3[] { new(1, 2, 3), new(0, 7, 8) }));
        Assert.That(ParseRect("1,2", 90, "3,4").orient.X, Is.EqualTo(1).Within(1e-6));
        Assert.That(ParseCricle("1,2", ""), Is.EqualTo(default(Cricle2D)));
    });

    /// <summary>
    /// A link needs its end tag; without it there is no target and nothing is removed. Both spaces
    /// around a removed link stay.
    /// </summary>
    [TestCase("see [url=here][/url] now", "here", "see  now")]
    [TestCase("see [url=here] now", "", "see [url=here] now")]
    public void Links(string text, string target, string left) => Assert.That((GetUrlValue(text), RemoveUrl(text)), Is.EqualTo((target, left)));

    /// <summary>
    /// The last two of eight digits are the alpha, and only they are replaced. One colour with six
    /// digits, or a tag that is cut off, leaves the whole text alone, even the complete tag after
    /// it.
    /// </summary>
    [TestCase("<color=#112233FF>a</color><color=#445566FF>b", "<color=#11223380>a</color><color=#44556680>b")]
    [TestCase("<color=#112233>a<color=#445566FF>b", "<color=#112233>a<color=#445566FF>b")]
    [TestCase("<color=#112233FF", "<color=#112233FF")]
    public void ColoursFade(string text, string faded) => Assert.That(ReplaceAlphaString(text, "80"), Is.EqualTo(faded));

    /// <summary>
    /// Owning exactly what is required is enough: 10 of 10 is green, 5 of 10 red.
    /// </summary>
    [TestCase(5, 10, "<color=#ff0000>5</color>/<color=#FFFFFF>10</color>")]
    [TestCase(10, 10, "<color=#00D734>10</color>/<color=#FFFFFF>10</color>")]
    public void Costs(long owned, long required, string text) => Assert.That(BuildConsumeString(owned, required), Is.EqualTo(text));

    [Test]
    public void SkillsTellTheirNumbers()
    {
        TestTables.Load<LocalStringData>("""[["ID","Name"],["CommonLocalhit","Hits for {0} within {1} m"]]""");
        TestTables.Load<SkillDescPackData>("""[["ID","strA","strB"],["hit1","10%","3"],["hit2","12%","4"]]""");
        // The texts strA and strB of the first row go into {0} and {1} in green, those of the
        // second follow in red brackets. If the first ID isn't in the table, the description is
        // empty even though the second one is.
        var texts = (SkillDesc("hit", "hit1", "hit2", open: true), SkillDesc("hit", "none", "hit2", open: true));
        TemplateManager.UnInit();
        Assert.That(texts, Is.EqualTo((
            "Hits for <color=#00D734>10%</color><color=#ff0000>(12%)</color> within <color=#00D734>3</color><color=#ff0000>(4)</color> m", "")));
    }

    [TestCase(13, "common_btn_archer_01", "")]
    [TestCase(5, "common_btn_pastor_01", "login_img_pastor_01")]
    [TestCase(6, "", "")]
    [TestCase(0, "", "")]
    public void JobIcons(int job, string icon, string big) => Assert.That((GetJobIconSpriteName(job), GetJobIconSpriteNameBig(job)), Is.EqualTo((icon, big)));

    [Test]
    public void CopiedValuesKeepTheirKinds()
    {
        var (from, to) = (ValueList.Get(), ValueList.Get());
        foreach (var value in new object[] { 1, true, 2.5, new byte[1], "text", 7L })
            from.AddBoxed(value);
        // The four entries from index 1 are true, 2.5, the byte array and text. The array isn't
        // carried over but still uses up one of the four, so text moves up to index 2 and index 3
        // reads as null; otherwise 7 would be there.
        CopyVarList(from, to, start: 1, count: 4);
        Assert.That(Enumerable.Range(0, 4).Select(i => GetVarList(to, i)), Is.EqualTo(new[] { "true", "2.5", "text", "null" }));
        Assert.That(to.GetType(1), Is.EqualTo(VarType.VT_F64));
        from.Release();
        to.Release();
    }

    /// <summary>
    /// A name with spaces, or none at all, keeps the bill from being sent, which only the log
    /// tells. The fields are read and can be asked for in either case.
    /// </summary>
    [TestCase("Ann", false)]
    [TestCase("Ann all 1000", true)]
    [TestCase("", true)]
    public void ABillCantSayMoreThanItsFields(string player, bool isRefused)
    {
        var file = Path.Combine(AppPaths.Data, "bill.txt");
        // The receipt runs on over indented lines; its blanks, tabs and line breaks are taken out,
        // which gives abcdef.
        File.WriteAllText(file, $"bill\naccount=ann1\nplayer={player}\nserver=3\nproduct=p6\norder=o7\nreceipt=ab c\n\tde\n\t f");
        // Opened before the check, so that the lines it logs are caught.
        using var log = new LogLines();
        CheckAppBill(file);
        File.Delete(file);
        Assert.That(FillOrderUtils.GetAppBillInfo(), Is.EqualTo(new FillOrderUtils.AppBillInfo("ann1", player, "3", "p6", "o7", "abcdef")));
        Assert.That(log.Take().Any(static line => line.Contains("not sent")), Is.EqualTo(isRefused));
    }

    /// <summary>
    /// The # takes in the two folders Bag/Cells but needs at least one, so Ui/a.txt doesn't match.
    /// An entry that starts with @ holds a pattern, in which Ba[gn] fits Bag.
    /// </summary>
    [TestCase("Ui/#/*.txt", "Ui/Bag/Cells/a.txt", true)]
    [TestCase("Ui/#/*.txt", "Ui/a.txt", false)]
    [TestCase("@Ui@Ba[gn]/", "Ui/Bag/Cells/a.txt", true)]
    public void PathsOfPackages(string entry, string file, bool isTaken)
    {
        var before = AppPaths.Content;
        // The process number keeps test runs at the same time out of each other's folder, which is
        // deleted whole below.
        AppPaths.Content = Path.Combine(AppPaths.Data, $"paths{Environment.ProcessId}");
        var path = Path.Combine(AppPaths.Content, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, "");
        var found = ProcessBuildList([entry], isFullPath: true);
        Directory.Delete(AppPaths.Content, recursive: true);
        AppPaths.Content = before;
        Assert.That(found, Has.Count.EqualTo(isTaken ? 1 : 0));
    }

    /// <summary>
    /// A height above 1080 is brought down to 1080 and the width with it: 2960 * 1080 / 1440 =
    /// 2220. 2001 * 1080 / 1081 is a little over 1999 and ends at 2000. Smaller screens stay as
    /// they are.
    /// </summary>
    [TestCase(2960, 1440, 2220, 1080)]
    [TestCase(2560, 1440, 1920, 1080)]
    [TestCase(2001, 1081, 2000, 1080)]
    [TestCase(1280, 720, 1280, 720)]
    public void LargeScreensAreStretched(int width, int height, int drawnWidth, int drawnHeight)
    {
        var before = (Screen.width, Screen.height);
        Screen.Resize(width, height);
        ResolutionConstrain.Instance.UpdateResolution();
        var drawn = (Screen.width, Screen.height);
        // The limit is lifted before the old size comes back, so that it can't shrink that size
        // too.
        Screen.LimitHeight(int.MaxValue);
        Screen.Resize(before.width, before.height);
        Assert.That(drawn, Is.EqualTo((drawnWidth, drawnHeight)));
    }
}
