/*
 * Checks searches and layer changes in a small object tree, positions computed around a point, and
 * the bytes of pictures written as TGA. Build makes the tree anew before each test and End
 * destroys the whole scene, so a test may remove objects freely. The last two tests do not look at
 * the tree.
 */
namespace Vela.Client.Tests.Util;

public class SceneHelperTests
{
    SceneObject _root = null!, _near = null!, _deep = null!;

    /// <summary>Root, below it First with A and Effect with Spark, and then a second A.</summary>
    [SetUp]
    public void Build()
    {
        _root = new("Root");
        // This A must be made before the one directly below the root: a search that goes down
        // branch by branch then meets it first, and the two ways of searching give different
        // results.
        _deep = Below(Below(_root, "First"), "A");
        var effect = Below(_root, "Effect");
        effect.Add<ParticleSystem>();
        Below(effect, "Spark");
        _near = Below(_root, "A");
    }

    [TearDown]
    public void End() => SceneObject.DestroyScene();

    static SceneObject Below(SceneObject parent, string name)
    {
        var child = new SceneObject(name);
        child.transform.SetParent(parent.transform);
        return child;
    }

    [Test]
    public void ChildrenAreFoundBeforeWhatLiesDeeper()
    {
        Assert.That((_root.FindChild("A"), _root.FindRecursively("A")), Is.EqualTo((_near, _deep)));
        Assert.That(_root.transform.FindChildsLike("ir").Single().name, Is.EqualTo("First"));
        EngineObject.DestroyNow(_near);
        Assert.That(_root.FindChild("A"), Is.EqualTo(_deep));
        using var log = new LogLines();
        Assert.That(_root.FindChild<Camera>("A"), Is.Null);
        Assert.That(log.Take().Single(), Does.Contain("A is not has Camera component"));
    }

    [TestCase(true, 0)]
    [TestCase(false, GameLayer.Layer_UIModel)]
    public void EffectsMayKeepTheirLayer(bool ignoreEffects, int layerOfSpark)
    {
        // Spark is a child of the object with the particle system, so its layer of 0 shows that
        // ignoring effects spares what lies below them too.
        _root.SetLayerRecursively(GameLayer.Layer_UIModel, ignoreEffects);
        Assert.That((_deep.layer, _root.FindChild("Spark")!.layer), Is.EqualTo((GameLayer.Layer_UIModel, layerOfSpark)));
    }

    [Test]
    public void PlacesAroundAnother()
    {
        Chance.Seed(1);
        Vector3 middle = new(10, 5, -3);
        for (var i = 0; i < 100; i++)
            Assert.That(MathUtils.Distance2D(middle, UtilTools.GetRandomPos(middle, 2, 4)), Is.InRange(1.999f, 4.001f));
        Assert.That(UtilTools.GetRandomPosAndCanStand(middle, 2, 4), Is.EqualTo(new Vector3(10, 5.15f, -3))); // there is no ground
        // A quarter turn about the y axis takes z = 2 to +2 on x and x = 1 to -1 on z: (10 + 2,
        // 5.3, -3 - 1).
        var turned = UtilTools.GetBoxObjectPos(middle, Rotation.FromEuler(0, 90, 0), z: 2, x: 1);
        Assert.That(Vector3.Distance(turned, new(12, 5.3f, -4)), Is.LessThan(1e-5));
    }

    [Test]
    public void PicturesAsPlainFiles()
    {
        var picture = new Texture(1, 2, [1, 2, 3, 4, 5, 6, 7, 8]);
        // Byte 16 holds the bits per pixel, here 24. The pixels follow from byte 18 as blue,
        // green, red, with the second row of the picture first.
        Assert.That(picture.EncodeToTGA(hasAlpha: false), Is.EqualTo(new byte[] { 0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 2, 0, 24, 0, 7, 6, 5, 3, 2, 1 }));
        Assert.That(picture.EncodeToTGA(hasAlpha: true)[16..], Is.EqualTo(new byte[] { 32, 0, 7, 6, 5, 8, 3, 2, 1, 4 }));
    }
}
