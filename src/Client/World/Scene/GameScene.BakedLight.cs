namespace Vela.Client;

public sealed partial class GameScene // what its pictures of baked light mean
{
    /// <summary>
    /// They hold finished light. Only where a file beside them says so, they tell how much of the lamps, the sky and the sun reaches each place, and the first one lies over
    /// all ground: so those who walk there are lit by it, too.
    /// </summary>
    void DescribeLightmaps()
    {
        var config = terrainConfig;
        Atmosphere.lightmapsHoldShares = lightmapCount > 0 && AssetManager.Has($"Scenes/{sceneID}/Lightmap/Shares", AssetManager.TYPERES.ETE_CONFIG_TXT);
        Atmosphere.groundInLightmap = new(1f / config.sceneWidth, 1f / config.sceneHeight, .5f, .5f);
        Atmosphere.lampLight = (config.pointLightColor * config.pointLightIntensity).WithAlpha(1);
    }
}
