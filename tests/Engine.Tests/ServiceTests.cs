/*
 * Checks how settings survive on disk, and how Device opens web addresses and reports the network.
 * The preference tests share one path in a temporary directory, made before each test and deleted
 * after it. They write through one PreferenceFile and mostly read through a new one on the same
 * path, so the value has to come from the disk and not from memory.
 */
namespace Vela.Engine.Tests;

public class PreferenceTests
{
    string _path = "";

    [SetUp]
    public void Start() => _path = Path.Combine(Directory.CreateTempSubdirectory("vela-test-").FullName, "preferences.json");

    [TearDown]
    public void Clean() => Directory.Delete(Path.GetDirectoryName(_path)!, recursive: true);

    PreferenceFile Saved(params (string Key, object Value)[] values)
    {
        var file = new PreferenceFile(_path);
        foreach (var (key, value) in values)
            file.Set(key, value);
        Assert.That(file.Save());
        return file;
    }

    /// <summary>
    /// 5 and 5f are equal in value but not in type, so the type check demands that the file tells
    /// an int from a float.
    /// </summary>
    [TestCase(5)]
    [TestCase(5f)]
    [TestCase(-1.5e-12f)]
    [TestCase("with \"quotes\", 汉字\nand a line")]
    public void ValuesComeBackAsTheyWere(object value)
    {
        Saved(("a key", value));
        var read = new PreferenceFile(_path).Get("a key");
        Assert.That(read, Is.EqualTo(value).And.TypeOf(value.GetType()));
    }

    [Test]
    public void ABreakBetweenWritingAndRenamingLeavesTheOldState()
    {
        Saved(("volume", 3));
        // Looks like a save cut off half way. Reading must ignore it, and the next save must
        // succeed although the name is taken.
        File.WriteAllText(_path + ".new", "{\"volume\": 4, \"hal");
        Assert.That(new PreferenceFile(_path).Get("volume"), Is.EqualTo(3));
        Saved(("volume", 5));
        Assert.That(new PreferenceFile(_path).Get("volume"), Is.EqualTo(5));
    }

    [TestCase("")]
    [TestCase("{\"volume\": 7, ")]
    [TestCase("[1]")]
    public void ABrokenFileIsKeptAsideAndTheStateBeforeItCounts(string content)
    {
        // Two saves, 3 and then 4. Once the file with the 4 is overwritten, the expected 3 has to
        // come from a copy of the state before the last save.
        var file = Saved(("volume", 3));
        file.Set("volume", 4);
        Assert.That(file.Save());
        File.WriteAllText(_path, content);
        Assert.That(new PreferenceFile(_path).Get("volume"), Is.EqualTo(3));
        Assert.That(File.ReadAllText(_path + ".broken"), Is.EqualTo(content));
    }

    [Test]
    public void WhatCannotBeWrittenNowIsWrittenLater()
    {
        var file = Saved(("volume", 3));
        Directory.CreateDirectory(_path + ".new"); // in the way, as a full disk would be
        file.Set("volume", 4);
        Assert.That(file.Save(), Is.False);
        // The failed save must not lose the value: the same object still holds 4 and writes it
        // once the way is free.
        Assert.That(file.Get("volume"), Is.EqualTo(4));
        Directory.Delete(_path + ".new");
        Assert.That(file.Save());
        Assert.That(new PreferenceFile(_path).Get("volume"), Is.EqualTo(4));
    }
}

public class AddressTests
{
    [TestCase("https://example.com/a?b=c", true)]
    [TestCase("http://example.com", true)]
    [TestCase("example.com", false)]
    [TestCase("file:///etc/passwd", false)]
    [TestCase("javascript:alert(1)", false)]
    public void OnlyWebAddressesAreOpened(string address, bool opens)
    {
        // The delegate is static, so a recorder replaces it for the test and the old one is put
        // back. A refused address must leave opened null.
        var browser = Device.Browser;
        Uri? opened = null;
        Device.Browser = uri => (opened = uri) is not null;
        Assert.That(Device.OpenAddress(address), Is.EqualTo(opens));
        Assert.That(opened is not null, Is.EqualTo(opens));
        Device.Browser = browser;
    }

    [Test]
    public void LookingForTheNetworkCostsNothingWhileItStaysAsItIs()
    {
        var first = Device.Reachability;
        // Taken after a first read, so what that read may set up once is not measured.
        var before = GC.GetAllocatedBytesForCurrentThread();
        var changes = 0;
        for (var i = 0; i < 1000; i++)
            changes += Device.Reachability == first ? 0 : 1;
        Assert.That((GC.GetAllocatedBytesForCurrentThread() - before, changes), Is.EqualTo((0L, 0)));
    }
}
