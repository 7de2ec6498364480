/*
 * Checks the list of bundle versions: writing it to XML and reading it back, comparing two lists
 * by patch, and refusing bad input. The List helper builds small lists from name, patch and level
 * and derives the other values from the position, so expected results can be worked out by hand.
 */
using System.Xml;

namespace Vela.Client.Tests.App;

public class BundleVersionListTests
{
    static BundleVersionList List(params (string Name, int Patch, int Dlc)[] bundles)
    {
        var list = new BundleVersionList { version = 4 };
        // The position becomes the id and the size is 100 plus the id. The first bundle gets an
        // empty path hash and the others "h1", "h2" and so on, which covers both ways of forming a
        // finish path.
        foreach (var (id, (name, patch, dlc)) in bundles.Index())
            list.Add(new(name, id == 0 ? "" : "h" + id, "abc", "def", id, 100 + id, patch, dlc));
        return list;
    }

    [Test]
    public void AListIsReadAsItWasWritten()
    {
        var file = Path.GetTempFileName();
        var written = List(("a <&> b", 2, 60), ("b", 3, -1), ("c", 1, 30));
        written.Save(file);
        var read = BundleVersionList.LoadFromXmlPath(file)!;
        File.Delete(file);
        // Turns a list into plain values, since these compare by content and in order; the inner
        // tuple only groups the numbers.
        static object[] All(BundleVersionList list) =>
            [list.version, .. list.name2assets.Values.Select(static b => (b.Name, b.PathHash, b.Md5, b.TeaMd5, (b.Id, b.Size, b.Patch, b.DLC), b.FinishPath))];
        Assert.Multiple(() =>
        {
            Assert.That(All(read), Is.EqualTo(All(written)));
            // The bundles were added with the levels 60, -1 and 30, so the order here is the
            // list's own sorting.
            Assert.That(read.dlcLevels, Is.EqualTo(new[] { -1, 30, 60 }));
            Assert.That(read.maxDLCLevel, Is.EqualTo(60));
            // The path is the hash, or the name where the hash is empty, followed by a dot and the
            // patch.
            Assert.That(read.name2assets.Values.Select(static b => b.FinishPath), Is.EqualTo(new[] { "a <&> b.2", "h1.3", "h2.1" }));
            Assert.That(read.GetBundleVersion(1, out var b) && b!.Name == "b");
        });
    }

    [Test]
    public void OnlyWhatIsOfAnotherPatchDiffers()
    {
        var (own, other) = (List(("a", 1, 0), ("b", 2, 0), ("c", 1, 0)), List(("b", 1, 0), ("c", 1, 0), ("d", 1, 0)));
        // "a" has no counterpart and pairs with null, and "b" differs by its patch, 2 against 1.
        // "c" is equal and left out, and "d" is not reported because only the other list has it.
        Assert.That(own.Differ(other).Select(static pair => (pair.Own.Name, pair.Other?.Patch)), Is.EqualTo(new[] { ("a", (int?)null), ("b", 1) }));
        Assert.That(own.Differ(null).Count(), Is.EqualTo(3));
    }

    /// <summary>
    /// Input without any bundle, or with another root element, gives null. Broken XML, a missing Id
    /// and a name that occurs twice throw instead, so a caller has to expect both.
    /// </summary>
    [TestCase("", null)]
    [TestCase("<?xml version=\"1.0\"?><Assets Version=\"1\"/>", null)]
    [TestCase("<!-- note --><Assets Version=\"1\"/>", null)]
    [TestCase("<Other/>", null)]
    [TestCase("no list", typeof(XmlException))]
    [TestCase("<Assets Version=\"1\"><Bundle Asset=\"a\" Size=\"1\" Patch=\"1\"/></Assets>", typeof(FormatException))]
    [TestCase("<Assets Version=\"1\"><B Asset=\"a\" Id=\"1\" Size=\"1\" Patch=\"1\"/><B Asset=\"a\" Id=\"2\" Size=\"1\" Patch=\"1\"/></Assets>", typeof(ArgumentException))]
    public void ABadListGivesNone(string xml, Type? error)
    {
        if (error is null)
            Assert.That(BundleVersionList.LoadFromXmlText(xml), Is.Null);
        else
            Assert.That(() => BundleVersionList.LoadFromXmlText(xml), Throws.InstanceOf(error));
    }
}
