/*
 * Writes small bundles with Bundle.Write and checks what Bundle.Load gives back. The bytes come
 * either from a temporary file, named by path and offset, or from a delegate that hands over an
 * array. Assets in different bundles find each other by name alone, so Holding can make one bundle
 * per asset and the tests never connect them. Tests that write to disk use a fresh Guid in the
 * path and delete the file in a finally block.
 */
using System.Text;

namespace Vela.Engine.Tests;

public class BundleTests
{
    static readonly byte[] File = Bundle.Write(
    [
        ("ui/red.mat", "Material", Encoding.UTF8.GetBytes("""{"vectors":{"_Color":[1,0,0,1]}}""")),
        ("ui/red.mat#box", "SceneObject", Encoding.UTF8.GetBytes("""{"objects":[{"name":"Box","parts":[{"class":"Camera"}]}]}""")),
        ("ui/red.mat#bad", "Material", Encoding.UTF8.GetBytes("""{"colour":1}""")),
    ]);

    [Test]
    public void AssetsAreLoadedOnceByNameFromTheMiddleOfAFile()
    {
        var path = Path.Combine(Path.GetTempPath(), $"vela-{Guid.NewGuid():N}.pkg");
        // Three bytes in front and one behind stand for a larger file around the bundle. The
        // offset of 3 has to skip exactly the first three, and the 4 at the end must not disturb
        // reading.
        System.IO.File.WriteAllBytes(path, [1, 2, 3, .. File, 4]);
        try
        {
            var bundle = new Bundle("ui/red.mat", path, offset: 3);
            var material = (Material)bundle.Load("UI/Red.mat", typeof(Material))!;
            Assert.Multiple(() =>
            {
                Assert.That(material.color, Is.EqualTo(Color.Red));
                // A base type finds the same object as the exact type did, although the first
                // request spelled the name with capitals; an unrelated type gives null.
                Assert.That(bundle.Load("ui/red.mat", typeof(EngineObject)), Is.SameAs(material));
                Assert.That(bundle.Load("ui/red.mat", typeof(Texture)), Is.Null);
                Assert.That(((SceneObject)bundle.Load("ui/red.mat#box", typeof(SceneObject))!).Get<Camera>(), Is.Not.Null);
                Assert.That(bundle.Load("ui/red.mat#bad", typeof(Material)), Is.Null);
            });
        }
        finally
        {
            System.IO.File.Delete(path);
        }
    }

    [Test]
    public void WhatIsMadeAnewMeanwhileIsFoundWhereItLiesNow()
    {
        var path = Path.Combine(Path.GetTempPath(), $"vela-{Guid.NewGuid():N}.ab");
        try
        {
            Write("", "first");
            var bundle = new Bundle("a.txt", path);
            var known = bundle.Load("a.txt", typeof(TextAsset));
            // The 99 spaces make the first asset longer, so "a.txt#b" now starts further back than
            // when the bundle was first read. Its text must come from the new place, while
            // "a.txt", already loaded, stays the same object.
            Write(new string(' ', 99), "second");
            // Both writes can fall within one tick of the file system's clock; two seconds ahead
            // makes the times differ for certain.
            System.IO.File.SetLastWriteTimeUtc(path, DateTime.UtcNow.AddSeconds(2));
            Assert.That((((TextAsset)bundle.Load("a.txt#b", typeof(TextAsset))!).text, bundle.Load("a.txt", typeof(TextAsset))), Is.EqualTo(("second", known)));
        }
        finally
        {
            System.IO.File.Delete(path);
        }

        void Write(string before, string text) => System.IO.File.WriteAllBytes(path, Bundle.Write([("a.txt", "TextAsset", Encoding.UTF8.GetBytes(before)), ("a.txt#b", "TextAsset", Encoding.UTF8.GetBytes(text))]));
    }

    [Test]
    public void ABundleCutAtAnyByteIsRefused()
    {
        for (var length = 0; length < File.Length; length++)
        {
            var cut = File[..length];
            Assert.That(new Bundle("cut", () => cut).Load("ui/red.mat", typeof(Material)), Is.Null, $"{length} bytes");
        }
    }

    static Bundle Holding(string name, string kind, string json)
    {
        var file = Bundle.Write([(name, kind, Encoding.UTF8.GetBytes(json))]);
        return new(name, () => file);
    }

    [Test]
    public void AssetsThatReferToEachOtherInACircleStillLoad()
    {
        var a = Holding("a.asset", "OverrideController", """{"controller":"b.asset"}""");
        var b = Holding("b.asset", "OverrideController", """{"controller":"a.asset"}""");
        var first = (OverrideController)a.Load("a.asset", typeof(OverrideController))!;
        // Loading a asks for b, and b asks for a, which is not finished yet. That inner request
        // yields null, so the chain ends at a, b, null instead of running on for ever.
        Assert.That(((OverrideController)first.controller!).controller, Is.Null);
        b.Unload();
    }

    [Test]
    public void AnAssetThatOthersUseStaysWhenItIsUnloaded()
    {
        var picture = new Texture(1, 1);
        var file = Bundle.Write([("p.png", "Texture", picture.ToPng())]);
        var pictures = new Bundle("p.png", () => file);
        var sprite = (Sprite)Holding("s.sprite", "Sprite", """{"texture":"p.png"}""").Load("s.sprite", typeof(Sprite))!;
        ((Texture)pictures.Load("p.png", typeof(Texture))!).Unload();
        Assert.That(sprite.texture == null, Is.False);
        sprite.Unload();
        // The local variable still holds its reference, so this passes through EngineObject's own
        // comparison, which counts an unloaded object as null.
        Assert.That(sprite == null);
    }
}
