/*
 * Samples a grid of points around the role for visible terrain, then compares the loaded tiles and
 * things with the scene's own units and the caller's limits; the first mismatch throws StepFailed.
 */
namespace Vela.Drive;

public sealed partial class Scenario // the ground around the role
{
    /// <summary>Fails where a piece of ground is missing near the role, or things of another scene or too many of this one are loaded.</summary>
    [Step("ground MOST-TILES MOST-THINGS")]
    void Ground(int mostTiles, int mostThings)
    {
        if (GameSceneManager.scene is not { } scene || ObjectManager.mRole is not { } role)
            throw new StepFailed("there is no role in the world");
        const int near = 60;
        // The scene is centred on the origin, so a width of 200 gives 99, and grid points at 99 or
        // beyond are skipped.
        var half = new Vector2(scene.terrainConfig.sceneWidth, scene.terrainConfig.sceneHeight) / 2 - Vector2.One;
        for (var x = -near; x <= near; x += 12)
            for (var z = -near; z <= near; z += 12)
            {
                var place = role.Position + new Vector3(x, 0, z);
                if (Math.Abs(place.X) < half.X && Math.Abs(place.Z) < half.Y && scene.GetTileAt(place) is not { visible: true, terrain: not null })
                    throw new StepFailed($"there is no ground at {place.X:0} {place.Z:0}");
            }
        // Hidden tiles can stay under the root, so just the active ones count.
        var tiles = Enumerable.Range(0, GameScene.TerrainRoot.childCount).Count(static i => GameScene.TerrainRoot.GetChild(i).sceneObject.activeSelf);
        var things = GameScene.StaticInsRoot.childCount;
        var own = scene.StaticUnits.Count(static unit => unit.ins.Alive() is not null);
        output.WriteLine($"         {tiles} tiles are shown, {things} things loaded");
        // Leftovers of another scene raise the child count alone: 40 children against 38 living
        // units fails.
        if (things != own)
            throw new StepFailed($"{things} things are loaded, {own} of them belong here");
        if (tiles > mostTiles || things > mostThings)
            throw new StepFailed("that is too much");
    }
}
