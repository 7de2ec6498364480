/*
 * Advances the scene's time and draws its grass with each UpdateGrowth, which makes the renderer
 * on the first call that finds both a grass database and a tile, because the lightmap index comes
 * from the first tile; DestroyGrowth takes it down again.
 */
namespace Vela.Client;

public sealed partial class GameScene // its grass, and the time by which its water moves
{
    const float GrassEnds = 38, TimePerSecond = .06f;

    static SceneObject? grassRoot;
    public static Transform GrassRoot => Root(ref grassRoot, "GrassRoot", SceneRoot);

    /// <summary>None without grass, or before there is ground.</summary>
    public DetailRenderer? detailRenderer { get; private set; }
    public float time { get; private set; }

    void UpdateGrowth()
    {
        // This runs on without grass, too; a Delta of .5 adds .03.
        time += TimePerSecond * Clock.Delta;
        if (detailDatabase is null || tiles.Count == 0)
            return;
        detailRenderer ??= new(detailDatabase, Vector3.Zero, tiles[0].lightmapPrototype.lightmapIndex);
        detailRenderer.Render(GrassEnds * terrainConfig.tileCullingFactor, DetailRenderer.detailDensity);
    }

    void DestroyGrowth()
    {
        detailRenderer?.Clear();
        detailDatabase?.Release();
        detailRenderer = null;
        EngineObject.DestroyNow(grassRoot);
    }
}
