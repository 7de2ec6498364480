/*
 * Floods the tile under the eye by hand and follows its water as it is hidden, shown, replaced and
 * removed. Each step builds on the one before, so their order matters.
 */
namespace Vela.Client.Tests.World;

/// <summary>The sea: water over a whole piece of ground, which comes and goes with it.</summary>
public class TileWaterTests : InWorldTests
{
    [Test]
    public void ItIsHiddenWithItsTileAndGoesWithIt()
    {
        var scene = GameScene.mainScene!;
        var tile = scene.GetTileAt(scene.eyePos)!;
        Assert.That(tile.water, Is.Null, "nothing says that it lies under water");
        tile.Flood(new() { height = 3 });
        var water = tile.water!;
        // The surface takes X and Z from its tile, and only Y from the height.
        Assert.That((water.sceneObject.activeInHierarchy, water.transform.position), Is.EqualTo((true, tile.position with { Y = 3 })));
        tile.Invisible();
        Assert.That(water.sceneObject.activeSelf, Is.False);
        tile.Visible();
        Assert.That(water.sceneObject.activeSelf, Is.True);
        // A second flood destroys the first surface, and a null one below clears both water and
        // waterData.
        tile.Flood(new() { height = 4 });
        Assert.That((water.IsAlive(), tile.water!.transform.position.Y), Is.EqualTo((false, 4f)), "a tile has one surface");
        tile.Flood(null);
        Assert.That((tile.water, tile.waterData), Is.EqualTo(((Water?)null, (WaterData?)null)));
    }
}
