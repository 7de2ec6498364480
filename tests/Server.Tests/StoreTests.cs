/*
 * Checks that Store keeps its rows on disk through reopening, through damage to its file and while
 * the file can't be written. Each test works in a temporary folder of its own, and opens a second
 * Store there to see what really reached the disk. Note gathers what the store logs, so the tests
 * also check how often it complains.
 */
using System.Text;

namespace Vela.Server.Tests;

public class StoreTests
{
    string _folder = null!;
    readonly List<string> _errors = [];

    /// <summary>
    /// Hides System.IO.File within this class, which is why that one is written out in full below.
    /// </summary>
    string File(string name = "world.db") => Path.Combine(_folder, name);

    [SetUp]
    public void Begin()
    {
        _folder = Directory.CreateTempSubdirectory("vela-store-").FullName;
        _errors.Clear();
        Log.Received += Note;
    }

    [TearDown]
    public void End()
    {
        Log.Received -= Note;
        Directory.Delete(_folder, recursive: true);
    }

    void Note(string text, string trace, LogMessageKind kind)
    {
        // Messages may come from another thread than the test's, hence the lock. Warnings count
        // here too, not only errors.
        lock (_errors)
            if (kind is not LogMessageKind.Log)
                _errors.Add(text);
    }

    static string? Read(Store store, string id) => store.Read("Things", id) is { } text ? Encoding.UTF8.GetString(text) : null;

    /// <summary>
    /// A null text removes the row. Each call commits on its own.
    /// </summary>
    static void Put(Store store, string id, string? text)
    {
        store.Put("Things", id, text is null ? null : Encoding.UTF8.GetBytes(text));
        store.Commit();
    }

    [Test]
    public void WhatIsPutIsThereAtOnceAndTheNextTime()
    {
        // The first round writes and reads back; the second only opens the same folder and must
        // find the same.
        for (var start = 0; start < 2; start++)
        {
            using var store = new Store(_folder);
            if (start == 0)
                foreach (var (id, text) in new[] { ("b", "1"), ("a", "it's \"2\""), ("c", "3"), ("b", "4"), ("c", null) })
                    Put(store, id, text);
            Assert.That((Read(store, "a"), Read(store, "b"), Read(store, "c")), Is.EqualTo(("it's \"2\"", "4", (string?)null)));
            // b was written again after a, yet keeps its first place; c was removed.
            Assert.That(store.ReadAll("Things").Select(static row => row.Id), Is.EqualTo(["b", "a"]), "in the order in which they came");
        }
        Assert.That(_errors, Is.Empty);
    }

    [TestCase("half")]
    [TestCase("nothing")]
    [TestCase("another")]
    [TestCase("a hole")]
    public void ADamagedFileGivesWayToItsCopy(string damage)
    {
        using (var store = new Store(_folder))
            for (var i = 0; i < 50; i++)
                Put(store, $"{i}", new string('x', 1000));
        var bytes = System.IO.File.ReadAllBytes(File());
        // Clears 8192 bytes in the middle, so that the file keeps its length and its beginning.
        if (damage == "a hole")
            bytes.AsSpan(bytes.Length / 2, 8192).Clear();
        System.IO.File.WriteAllBytes(File(), damage switch { "half" => bytes[..(bytes.Length / 2)], "nothing" => [], "another" => Encoding.ASCII.GetBytes(new string('?', 9000)), _ => bytes });

        using (var store = new Store(_folder))
        {
            Assert.That(Enumerable.Range(0, 50).All(i => Read(store, $"{i}")?.Length == 1000));
            // BackFrom tells the time of the copy that was used, here one made moments ago.
            Assert.That(store.BackFrom, Is.EqualTo(DateTime.Now).Within(1).Minutes);
            Put(store, "0", "new");
        }
        Assert.That(_errors, Has.Count.EqualTo(1).And.One.Contains("world.db.broken"));
        Assert.That(System.IO.File.Exists(File("world.db.broken")));
        using var next = new Store(_folder);
        // The row written after the rescue is there, and a null BackFrom shows that this time the
        // file itself could be read.
        Assert.That((Read(next, "0"), next.BackFrom), Is.EqualTo(("new", (DateTime?)null)));
    }

    [Test]
    public void WhatCantBeStoredIsStoredLater()
    {
        // A folder with the file's name keeps the store from opening its file.
        Directory.CreateDirectory(File()); // stands in the way
        using (var store = new Store(_folder))
        {
            Put(store, "a", "1");
            // Makes the store try while the folder is still in the way, so that the failure is
            // certain to have happened before the check.
            store.Flush();
            Assert.That((store.IsFailing, Read(store, "a")), Is.EqualTo((true, "1")), "the game goes on");
            Directory.Delete(File());
            // With the way clear, this write and the closing of the store must bring "a" to disk
            // as well, not just "b".
            Put(store, "b", "2");
        }
        Assert.That(_errors, Has.Count.EqualTo(1).And.One.Contains("can be stored"));
        using var next = new Store(_folder);
        Assert.That((Read(next, "a"), Read(next, "b")), Is.EqualTo(("1", "2")));
    }
}
