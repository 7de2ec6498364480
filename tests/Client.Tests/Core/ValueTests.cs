/*
 * Lists of typed cells come from a shared pool through ValueList.Get and go back with Release, and
 * these tests hold them to the rules that follow from it. A cell is read and written only as its
 * own kind, a reused list shows nothing of its last owner, and no two owners hold one list at a
 * time. The later tests cover object ids and ValueReader, which walks a list from front to back.
 * Most tests wrap their lists in Cells, so that the release happens even when an assertion fails.
 */
namespace Vela.Client.Tests.Core;

public class ValueTests
{
    [Test]
    public void KindsNeverConvert()
    {
        using var list = new Cells();
        list.Values.AddInt32(5);
        list.Values.AddString("a");
        list.Values.AddWideStr("b");

        // A wrong kind throws, while a missing cell gives the fallback on reading and false on
        // writing. The two cases are kept apart below.
        Assert.That(() => list.Values.GetInt64(0, 0),
            Throws.Exception.Message.EqualTo("type not match, couldn't get value, type is:VT_INT32"));
        Assert.That(() => list.Values.GetWideStr(1, ""),
            Throws.Exception.Message.EqualTo("type not match, couldn't get value, type is:VT_STRING"));
        Assert.That(() => list.Values.SetInt(1, 3),
            Throws.Exception.Message.EqualTo("type not match, couldn't set value, type is:VT_STRING"));
        // This works in one direction only: GetWideStr on a plain text throws, as shown above.
        Assert.That(list.Values.GetString(2, ""), Is.EqualTo("b"), "a wide text is a text too");
        Assert.That(list.Values.GetInt32(3, 7), Is.EqualTo(7), "no such cell");
        Assert.That(list.Values.SetInt(-1, 7), Is.False);
    }

    [Test]
    public void ReleasedValuesComeBackEmpty()
    {
        using var list = new Cells();
        // Add appends an empty cell of the given kind. The three refused kinds leave none, so the
        // others stand at positions 0 to 8, as Fill expects.
        for (var type = VarType.VT_NONE; type <= VarType.VT_COUNT; type++)
            Assert.That(list.Values.Add(type), Is.EqualTo(type is not (VarType.VT_NONE or VarType.VT_POINTER or VarType.VT_COUNT)));
        Fill(list.Values);
        using (var copy = new Cells(list.Values.Clone()))
        {
            // Writing into the array that the list hands out must not reach the clone, so Clone
            // has to copy the bytes and not just the reference.
            list.Values.GetUserData(8, null)![0] = 99;
            Assert.That(copy.Values.GetUserData(8, null), Is.EqualTo(new byte[] { 1, 2 }), "own bytes");
            Assert.That(copy.Values.GetWideStr(6, ""), Is.EqualTo("wide"));
        }
        list.Values.Clear();

        // The same kinds go in again after Clear, so each cell would show an old value from Fill
        // if one had survived the reuse.
        for (var type = VarType.VT_BOOL; type < VarType.VT_COUNT; type++)
            list.Values.Add(type);
        var v = list.Values;
        // The fallbacks differ from the empty values: a missing cell would answer 9, true or x
        // instead of 0, false or an empty text.
        Assert.That((v.GetBool(0, true), v.GetInt32(1, 9), v.GetInt64(2, 9), v.GetFloat(3, 9), v.GetDouble(4, 9)),
            Is.EqualTo((false, 0, 0L, 0f, 0d)));
        Assert.That((v.GetString(5, "x"), v.GetWideStr(6, "x"), v.GetObject(7, new(9, 9)), v.GetUserData(8, [])),
            Is.EqualTo(("", "", ObjectID.zero, (byte[]?)null)));

        static void Fill(ValueList v) => Assert.That(
            v.SetBool(0, true) && v.SetInt(1, 1) && v.SetInt64(2, 2) && v.SetFloat(3, 3) && v.SetDouble(4, 4)
            && v.SetString(5, "text") && v.SetWideStr(6, "wide") && v.SetObject(7, new(1, 2)) && v.SetUserData(8, [1, 2]));
    }

    /// <summary>
    /// The source holds 0 to 5. A count that reaches past the end is cut there, also when start +
    /// count would overflow an int, as 2 + int.MaxValue does. A start of 6 is already behind the
    /// last cell, so Copy returns false and the target stays empty.
    /// </summary>
    [TestCase(3, 100, new[] { 3, 4, 5 })]
    [TestCase(2, 3, new[] { 2, 3, 4 })]
    [TestCase(2, int.MaxValue, new[] { 2, 3, 4, 5 })]
    [TestCase(6, 1, null)]
    public void APartOfAListIsCopied(int start, int count, int[]? expected)
    {
        using var source = new Cells();
        using var target = new Cells();
        for (var i = 0; i < 6; i++)
            source.Values.AddInt32(i);
        Assert.That(target.Values.Copy(source.Values, start, count), Is.EqualTo(expected != null));
        Assert.That(Enumerable.Range(0, target.Values.GetCount()).Select(i => target.Values.GetInt32(i, -1)),
            Is.EqualTo(expected ?? []));
    }

    [Test]
    public void AListReleasedTwiceServesOneOwner()
    {
        using var log = new LogLines();
        var list = ValueList.Get();
        list.Release();
        // The second Release only writes one log line. If it put the list into the pool again, the
        // two Get calls below would hand out the same instance.
        list.Release();
        Assert.That(log.Take(), Has.Length.EqualTo(1));
        using var one = new Cells();
        using var other = new Cells();
        Assert.That(one.Values, Is.Not.SameAs(other.Values));
    }

    [Test]
    public void TwoThreadsNeverGetTheSameValue()
    {
        var twice = 0;
        var threads = new Thread[4];
        for (var t = 0; t < threads.Length; t++)
        {
            // The lambda needs its own copy, because t is shared by all threads and would have
            // moved on by the time they run.
            var mine = t + 1;
            threads[t] = new Thread(() =>
            {
                for (var round = 0; round < 20_000; round++)
                {
                    var list = ValueList.Get();
                    list.AddInt32(mine);
                    list.AddInt32(mine);
                    // Had another thread got the same list, there would be more or fewer than two
                    // cells, or one with a foreign number.
                    if (list.GetCount() != 2 || list.GetInt32(0, 0) != mine || list.GetInt32(1, 0) != mine)
                        Interlocked.Increment(ref twice);
                    list.Release();
                }
            });
        }
        foreach (var thread in threads)
            thread.Start();
        foreach (var thread in threads)
            thread.Join();
        Assert.That(twice, Is.Zero);
    }

    [Test]
    public void ObjectIdsAreReadFromTheirText()
    {
        // The upper 32 bits are the first part and the lower ones the second: 1 * 4294967296 + 2.
        var id = ObjectID.FromString("4294967298");
        Assert.That(id, Is.EqualTo(new ObjectID(1, 2)));
        // Equal ids give the very same string object, not just equal texts.
        Assert.That(id.ToString(), Is.EqualTo("4294967298").And.SameAs(new ObjectID(1, 2).ToString()));
        Assert.That(ObjectID.FromString(""), Is.EqualTo(ObjectID.zero));
        Assert.That(() => ObjectID.FromString("Ann"), Throws.TypeOf<FormatException>());
    }

    // A count, and rows of a name with a count and numbers.
    [TestCase(2, "a 1 7 b 2 8 9", "a:7 b:8,9")]
    [TestCase(1, "a 1 7 b 2 8 9", "a:7")]
    [TestCase(3, "a 1 7 b 0", "a:7 b:", Description = "fewer rows than counted")]
    [TestCase(2, "a 1 7 b 2 8", "a:7", Description = "a row that breaks off")]
    [TestCase(1000000000, "", "")]
    [TestCase(-1, "a 1 7", "")]
    public void RowsEndWithTheirList(int count, string cells, string rows)
    {
        // The count comes first and can't be relied on: rows end where the cells do. With
        // 1000000000 and no cells the result is empty, and so it is with -1.
        using var list = new Cells();
        list.Values.AddInt32(count);
        foreach (var cell in cells.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            if (int.TryParse(cell, out var number))
                list.Values.AddInt32(number);
            else
                list.Values.AddString(cell);
        // Each row reads its name and then a list of its own, with its own count. In "a 1 7 b 2 8"
        // row b promises two numbers and has one, so the whole row is dropped and a:7 remains.
        var read = new ValueReader(list.Values).Rows(static row => $"{row.Text()}:{string.Join(',', row.Rows(static inner => inner.Int()))}");
        Assert.That(string.Join(' ', read), Is.EqualTo(rows));
    }

    /// <summary>
    /// Whoever wraps a list passes on the duty to release it. The list must not be released by hand
    /// as well.
    /// </summary>
    sealed class Cells(ValueList values) : IDisposable
    {
        public Cells() : this(ValueList.Get()) { }
        public ValueList Values => values;
        public void Dispose() => values.Release();
    }
}
