/*
 * Packs a scene folder with SceneZip, unpacks it and compares names and texts, then gives
 * StreamZip.MultiUnzip archives written by hand whose entry name or length must be refused.
 * AppPaths.Data points into a temporary folder meanwhile, because UnZip writes below it; End puts
 * it back.
 */
using System.Text;

namespace Vela.Client.Tests.Resources;

public class SceneZipTests
{
    string _folder = null!, _data = null!;

    [SetUp]
    public void Start()
    {
        _data = AppPaths.Data;
        _folder = Directory.CreateTempSubdirectory("vela-scene-").FullName;
        AppPaths.Data = Path.Combine(_folder, "data");
    }

    [TearDown]
    public void End()
    {
        AppPaths.Data = _data;
        Directory.Delete(_folder, recursive: true);
    }

    [Test]
    public void ASceneComesBackAsItWasPacked()
    {
        var scene = Path.Combine(_folder, "scene");
        var files = new Dictionary<string, string> { ["Scene.bytes"] = "scene", ["Lightmap/0.exr"] = "", ["-1_1/a.bytes"] = new('a', 3000), ["-1_1/b.bytes"] = "b", ["1_1/c.bytes"] = "c" };
        // Seven of these folders stay empty. Only files are compared, so whether empty folders
        // come back isn't checked.
        foreach (var folder in new[] { "Lightmap", "-1_-1", "-1_0", "-1_1", "0_-1", "0_0", "0_1", "1_-1", "1_0", "1_1" })
            Directory.CreateDirectory(Path.Combine(scene, folder));
        foreach (var (name, text) in files)
            File.WriteAllText(Path.Combine(scene, name), text);
        var zip = Path.Combine(_folder, "scene.zip");
        SceneZip.Zip(scene, zip);
        SceneZip.UnZip(zip, 7);
        var unpacked = Path.Combine(AppPaths.Data, "Data/Scenes/7");
        Assert.That(Directory.GetFiles(unpacked, "*", SearchOption.AllDirectories).ToDictionary(f => Path.GetRelativePath(unpacked, f).Replace('\\', '/'), File.ReadAllText),
            Is.EquivalentTo(files));
    }

    [TestCase("../out")]
    [TestCase("a/b")]
    [TestCase("..")]
    [TestCase("C:\\a")]
    public void ANameThatLeadsElsewhereIsRefused(string name)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file, Encoding.UTF8);
        var packed = new MemoryStream();
        StreamZip.Zip(new MemoryStream([1]), packed);
        // An entry is its name, the length of its packed data and the data. Length and data are
        // right here, so only the name can cause the refusal.
        writer.Write(name);
        writer.Write((int)packed.Length);
        packed.WriteTo(file);
        Assert.That(() => StreamZip.MultiUnzip(file.ToArray(), Path.Combine(_folder, "in")), Throws.TypeOf<InvalidDataException>());
    }

    /// <summary>
    /// The name is "a", and the four bytes after it are the little-endian length 2147483647, with
    /// no data behind it.
    /// </summary>
    [Test]
    public void ALengthBeyondTheEndIsRefused() => Assert.That(() => StreamZip.MultiUnzip([1, (byte)'a', 255, 255, 255, 127], _folder), Throws.TypeOf<InvalidDataException>());
}
