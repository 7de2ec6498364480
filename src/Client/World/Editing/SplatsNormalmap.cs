/*
 * Blends the normal maps of a terrain tile's layers into one texture. Bake first has CreateObjects
 * make or renew the camera, render texture, material and result, then fills the material, draws it
 * and reads the pixels back. These objects are kept from one Bake to the next and made again only
 * when they have died. Real switches the camera's object off.
 */
namespace Vela.Client;

/// <summary>Makes one relief for a tile of those of its layers.</summary>
public sealed class SplatsNormalmap(string key)
{
    static readonly Dictionary<string, SceneObject> quads = [];
    /// <summary>Each camera has a place of its own along z.</summary>
    static float tick;

    GroundCamera? rttCamera;
    RenderTexture? rtt;
    Material? sntMat;

    public int size { get; private set; } = 2048;
    /// <summary>
    /// Each Bake writes into this same texture while it lives, so whoever holds an earlier result
    /// sees it change.
    /// </summary>
    public Texture? tex { get; private set; }

    /// <summary>What the layers' pictures of relief are by now: those that still load are missing.</summary>
    public Texture Bake(LODTerrainData terrainData, int newSize)
    {
        size = newSize;
        // Needs the new size to be set already, since the render texture is made or resized by it.
        CreateObjects();
        var scene = GameScene.mainScene;
        sntMat!.SetTexture("_Control", scene?.terrainData?.splatsControlTex);
        // The control texture covers more than this tile, so the shader is told the tile's part of
        // it: the scale first, then the offset.
        if (terrainData.lodT.Alive()?.tile is { } tile && scene?.terrainData is { } ground)
        {
            ground.SplatsmapSTOfTile(tile, out var offset, out var scale);
            sntMat.SetVector("_Control_ST", new(scale, offset.X, offset.Y));
        }
        var usual = terrainData.terrainConfig.baseSplat;
        for (var i = 0; i < terrainData.splats.Length; i++)
        {
            var place = (terrainData.splats[i] ?? terrainData.splats[0] ?? usual).tilingOffset;
            var relief = (terrainData.splats[i] ?? usual).normalMap.Alive();
            if (relief is not null)
                (relief.Repeat, relief.Filter) = (true, TextureFilter.Smooth);
            // Set even when there is no relief, because the material is reused and would otherwise
            // keep the picture of an earlier Bake.
            sntMat.SetTexture("_Splat" + i, relief);
            sntMat.SetVector($"_Splat{i}_ST", new(place.X, place.Y, 0, 0));
        }
        rttCamera!.Draw(sntMat, rtt!, 2);
        var drawn = rtt!.Read();
        tex!.SetPixels(drawn.width, drawn.height, drawn.Pixels);
        // Read makes a texture for this one call; left alive, one more would pile up with each
        // Bake.
        EngineObject.DestroyNow(drawn);
        return tex;
    }

    void CreateObjects()
    {
        rtt = rtt.Alive() ?? new RenderTexture(size, size) { name = "SplatsNormalmapRTT" };
        if (rtt.width != size)
            rtt.Resize(size, size);
        if (rttCamera is not { IsAlive: true })
        {
            rttCamera = new("SplatsNormalmapCamera", new(0, 0, tick++));
            quads[key] = rttCamera.Quad;
        }
        sntMat = sntMat.Alive() ?? new Material("Vela/Terrain-Splats-Bump-Texture");
        tex = tex.Alive() ?? new Texture();
    }

    /// <summary>It is done.</summary>
    public void Real() => rttCamera?.Camera.sceneObject.SetActive(false);
}
