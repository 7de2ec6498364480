namespace Vela.Client;

public sealed partial class Tile // its ground, and the tiles around
{
    SceneObject? _ground;
    bool _isLoading;

    /// <summary>None until somebody sees it.</summary>
    public LODTerrain? terrain { get; private set; }

    // To the sides along x, and along z, where the top is ahead. None beyond the tiles that are shown.
    public Tile? left { get; private set; }
    public Tile? right { get; private set; }
    public Tile? top { get; private set; }
    public Tile? bot { get; private set; }
    public Tile? top_left { get; private set; }
    public Tile? top_right { get; private set; }
    public Tile? bot_left { get; private set; }
    public Tile? bot_right { get; private set; }

    /// <summary>A frame of a tile that the scene shows.</summary>
    public void Update(Vector3 eyePos) => CheckNeighborTile();

    void CheckNeighborTile()
    {
        if (scene is not { } world)
            return;
        left ??= world.GetNeighborTile(this, -1, 0);
        right ??= world.GetNeighborTile(this, 1, 0);
        top ??= world.GetNeighborTile(this, 0, 1);
        bot ??= world.GetNeighborTile(this, 0, -1);
        top_left ??= world.GetNeighborTile(this, -1, 1);
        top_right ??= world.GetNeighborTile(this, 1, 1);
        bot_left ??= world.GetNeighborTile(this, -1, -1);
        bot_right ??= world.GetNeighborTile(this, 1, -1);
    }

    public void Visible()
    {
        visible = true;
        if (_ground.Alive() is { } ground)
            ground.SetActive(true);
        else if (!_isLoading && scene is { terrainConfig.enableTerrain: true } world)
        {
            _isLoading = true;
            AssetManager.LoadAsync($"Scenes/{world.sceneID}/Model/Ter/{name}", AssetManager.TYPERES.ETE_ACTION, OnTerrainMeshLoadCompate, AssetManager.LoadingPriority.High);
        }
    }

    void OnTerrainMeshLoadCompate(Args? args)
    {
        _isLoading = false;
        if (args is not [Mesh mesh])
            return;
        if (scene is null)
        {
            AssetManager.Unload(mesh);
            return;
        }
        terrain = LODTerrain.CreateTerrainGameObject(terData ?? new(scene.terrainConfig));
        terrain.Show(mesh);
        _ground = terrain.sceneObject;
        _ground.name = name;
        _ground.transform.position = position with { Y = 0 };
        _ground.SetActive(visible);
    }

    public void Invisible()
    {
        _ground.Alive()?.SetActive(false);
        visible = false;
    }

    void DestroyGround()
    {
        if (_ground.Alive() is { } ground)
        {
            AssetManager.Unload(ground.Get<MeshRenderer>()!.mesh);
            EngineObject.DestroyNow(ground);
        }
        (_ground, terrain) = (null, null);
        (left, right, top, bot, top_left, top_right, bot_left, bot_right) = (null, null, null, null, null, null, null, null);
    }
}
