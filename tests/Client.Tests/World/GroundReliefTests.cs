/*
 * Has the normal maps of a real piece of ground baked into one picture and checks the directions
 * in it. Open makes a hidden window first, unless one is open already.
 */
namespace Vela.Client.Tests.World;

/// <summary>The relief of all layers of a piece of ground, drawn into one picture by the card.</summary>
public class GroundReliefTests : InWorldTests
{
    [OneTimeSetUp]
    public void Open()
    {
        if (!GameWindow.IsOpen && !GameWindow.Open("Tests", 64, 64, hidden: true, out var problem))
            Assert.Fail(problem);
    }

    [Test]
    public void ItIsRoughAndFacesUp()
    {
        var ground = GameScene.mainScene!.GetTileAt(GameScene.mainScene.eyePos)!.terrain!.lodTerrainData!;
        // A missing layer counts as not loaded, so this waits for all of them.
        _game.RunUntil(() => Array.TrueForAll(ground.splats, static layer => layer?.normalMap is not null));
        var baker = new SplatsNormalmap("here");
        var picture = baker.Bake(ground, 256);
        baker.Real();
        Assert.That((picture.width, picture.height), Is.EqualTo((256, 256)));
        // Bytes become -1 to 1: 255 gives 1.
        var ways = picture.Pixels.Chunk(4).Select(static p => new Vector3(p[0], p[1], p[2]) / 127.5f - Vector3.One).ToArray();
        var mean = ways.Aggregate(static (a, b) => a + b) / ways.Length;
        Assert.That(Vector3.Distance(mean, Vector3.UnitZ), Is.LessThan(.1f), "no layer is missing or leans");
        // A perfectly flat picture would pass the check of the mean.
        Assert.That(ways.Max(static way => MathF.Abs(way.X)), Is.GreaterThan(.1f), "blades and stones are seen");
        EngineObject.DestroyNow(picture);
    }
}
