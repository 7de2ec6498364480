using System.Text;

namespace Vela.Engine.Tests;

public class BundleTests
{
    static readonly byte[] File = Bundle.Write(
    [
        ("ui/red.mat", "Material", Encoding.UTF8.GetBytes("""{"vectors":{"_Color":[1,0,0,1]}}""")),
        ("ui/box.prefab", "SceneObject", Encoding.UTF8.GetBytes("""{"objects":[{"name":"Box","parts":[{"class":"Camera"}]}]}""")),
        ("ui/bad.mat", "Material", Encoding.UTF8.GetBytes("""{"colour":1}""")),
    ]);

    [Test]
    public void AssetsAreLoadedOnceByNameFromTheMiddleOfAFile()
    {
        var path = Path.Combine(Path.GetTempPath(), $"vela-{Guid.NewGuid():N}.pkg");
        System.IO.File.WriteAllBytes(path, [1, 2, 3, .. File, 4]);
        try
        {
            var bundle = Bundle.Open(path, offset: 3)!;
            var material = (Material)bundle.Load("UI/Red.mat", typeof(Material))!;
            Assert.Multiple(() =>
            {
                Assert.That(material.color, Is.EqualTo(Color.Red));
                Assert.That(bundle.Load("ui/red.mat", typeof(EngineObject)), Is.SameAs(material));
                Assert.That(bundle.Load("ui/red.mat", typeof(Texture)), Is.Null);
                Assert.That(((SceneObject)bundle.Load("ui/box.prefab", typeof(SceneObject))!).Get<Camera>(), Is.Not.Null);
                Assert.That(bundle.Load("ui/bad.mat", typeof(Material)), Is.Null);
            });
        }
        finally
        {
            System.IO.File.Delete(path);
        }
    }

    [Test]
    public void ABundleCutAtAnyByteIsRefused()
    {
        for (var length = 0; length < File.Length; length++)
            Assert.That(Bundle.Open(File.AsMemory(0, length), "cut"), Is.Null, $"{length} bytes");
    }
}
