namespace Vela.Client;

public sealed partial class Tile // the water that covers all of it
{
    bool _isWaterKnown;

    /// <summary>Its surface; none where the tile lies dry, and until somebody sees it.</summary>
    public Water? water { get; private set; }
    public WaterData? waterData { get; private set; }

    /// <summary>A tile that lies under water has a file for that beside those of its ground.</summary>
    void ShowWater()
    {
        water.Alive()?.sceneObject.SetActive(true);
        if (_isWaterKnown)
            return;
        _isWaterKnown = true;
        if (AssetManager.Has(path + "Water", AssetManager.TYPERES.ETE_CONFIG_BYTES))
            AssetManager.LoadWaterData(path + "Water", args => Flood(args is [WaterData data] ? data : null));
    }

    /// <summary>Lays water over the tile, in place of what lay there.</summary>
    public void Flood(WaterData? data)
    {
        Drain();
        if (data is null || scene is null)
            return;
        waterData = data;
        water = Water.CreateWaterGameObject(data);
        water.sceneObject.name = name + nameof(Water);
        water.transform.AttachTo(GameScene.TerrainRoot);
        water.transform.position = position with { Y = data.height };
        water.sceneObject.SetActive(visible);
        LoadPicture(data, data.depthMapPath, static (of, picture) => of.depthMap = picture);
        LoadPicture(data, data.colorControlPath, static (of, picture) => of.colorControlMap = picture);
        LoadPicture(data, data.waterBumpMapPath, static (of, picture) => of.bumpMap = picture);
    }

    void LoadPicture(WaterData data, string from, Action<WaterData, Texture> keep)
    {
        if (from.Length == 0)
            return;
        AssetManager.LoadAsync(from, AssetManager.TYPERES.ETE_TEXTURE2D_PNG, args =>
        {
            if (args is not [Texture picture])
                return;
            if (waterData != data) // it was drained meanwhile
            {
                AssetManager.Unload(picture);
                return;
            }
            keep(data, picture);
            water.Alive()?.BuildMaterial();
        });
    }

    void Drain()
    {
        if (waterData is { } data)
        {
            foreach (var picture in (Texture?[])[data.depthMap, data.colorControlMap, data.bumpMap])
                AssetManager.Unload(picture);
            data.Release();
        }
        EngineObject.DestroyNow(water.Alive()?.sceneObject);
        (water, waterData) = (null, null);
    }
}
