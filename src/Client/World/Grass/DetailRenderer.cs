namespace Vela.Client;

/// <summary>
/// Shows the grass around the eye. A patch gets its mesh when the eye comes near, one after the other, and gives it back
/// when it is left behind.
/// </summary>
public sealed class DetailRenderer
{
    public const int kDetailRenderModeCount = 2;
    const int BuiltPerFrame = 2, MostSpareMeshes = 12;
    const float DropsBeyond = 24; // so that nothing comes and goes while somebody walks to and fro
    static readonly string[] Shaders = ["Scene/Grass", "Legacy Shaders/Diffuse"];

    /// <summary>The share of all grass that grows.</summary>
    public static float detailDensity { get; set; } = 1;
    /// <summary>Grass gives way to whoever walks through it.</summary>
    public static bool dynamicDetail { get; set; } = true;

    readonly DetailDataBase m_Database;
    readonly Vector3 m_Position, m_TerrainSize;
    readonly List<Material> m_Materials = [];
    readonly List<Dictionary<int, DetailPatchRender>> m_PatchMap = [];
    readonly List<DetailPatchRender> m_Patches = [];
    readonly Stack<Mesh> _spareMeshes = [];
    int m_LightmapIndex, _mayBuild;
    bool m_useTile, _isHidden;

    public DetailRenderer(DetailDataBase database, Vector3 position, int lightmapIndex)
    {
        (m_Database, m_Position, m_LightmapIndex) = (database, position, lightmapIndex);
        if (GameScene.mainScene?.terrainConfig is { } config)
        {
            m_TerrainSize = new(config.sceneWidth, 0, config.sceneHeight);
            m_useTile = config.reginRows == config.reginColumns && config.reginRows * config.tileCountPerSide == database.GetPatchCount();
        }
        var shader = Array.Find(Shaders, static name => Shader.Find(name) is not null);
        for (var mode = 0; mode < kDetailRenderModeCount; mode++)
        {
            m_PatchMap.Add([]);
            var material = new Material { shader = shader ?? Shaders[^1], color = new(.5f, .5f, .5f) };
            material.SetKeyword("USE_BILLBOARD", mode == (int)DetailRenderMode.kDetailBillboard);
            m_Materials.Add(material);
        }
        if (shader != Shaders[0])
            LogHelper.Error("Unable to find shaders used for the terrain engine. ");
    }

    /// <summary>A frame.</summary>
    /// <param name="viewDistance">Farther away there is none.</param>
    public void Render(float viewDistance, float density)
    {
        if (Camera.Main is not { } camera || !GameWindow.IsOpen) // nobody sees it
            return;
        TellShader(Instance.Get<FrameDriver>()?.mMineCamera.Alive() ?? camera.transform, viewDistance);
        _mayBuild = BuiltPerFrame;
        var place = GameScene.mainScene!.eyePos - m_Position; // of the role: the camera may look from afar
        var (from, to) = PatchesAround(place, viewDistance);
        for (var y = from.Y; y <= to.Y; y++)
            for (var x = from.X; x <= to.X; x++)
                if (!m_Database.IsPatchEmpty(x, y) && DistanceTo(x, y, place) < viewDistance)
                    for (var mode = 0; mode < kDetailRenderModeCount; mode++)
                        GrabCachedPatch(x, y, m_LightmapIndex, mode, density);
        for (var i = m_Patches.Count - 1; i >= 0; i--)
            Update(m_Patches[i], place, viewDistance);
    }

    /// <summary>The materials are told, not all shaders: those would look up all values of the game anew in each frame.</summary>
    void TellShader(Transform eye, float viewDistance)
    {
        var (d2, place) = (viewDistance * viewDistance, eye.position - m_Position);
        foreach (var material in m_Materials)
        {
            material.SetFloat("_MaxDistanceSqr", d2);
            material.SetVector("_CameraPosition", new(place, 1 / d2));
            material.SetVector("_WaveAndDistance", new(m_Database.WavingGrassStrength, m_Database.WavingGrassSpeed * .4f, m_Database.WavingGrassAmount * 6, d2));
            material.SetVector("_CameraRight", new(eye.right, 0));
            material.SetVector("_CameraUp", new(eye.up, 0));
        }
    }

    void Update(DetailPatchRender patch, Vector3 eye, float viewDistance)
    {
        var distance = DistanceTo(patch.x, patch.y, eye);
        if (distance > viewDistance + DropsBeyond)
        {
            m_PatchMap[patch.mode].Remove(KeyOf(patch.x, patch.y));
            m_Patches.Remove(patch);
            Drop(patch);
            return;
        }
        patch.Show(!_isHidden && distance < viewDistance);
        patch.OnUpdate(Clock.Delta);
    }

    int KeyOf(int x, int y) => x + y * m_Database.GetPatchCount();

    /// <summary>How far a place is from the rim of a patch, along the ground.</summary>
    float DistanceTo(int x, int y, Vector3 place)
    {
        var count = m_Database.GetPatchCount();
        float Away(float at, float size, int patch) => Math.Max(Math.Abs(at + size / 2 - (patch + .5f) * size / count) - size / count / 2, 0);
        return new Vector2(Away(place.X, m_TerrainSize.X, x), Away(place.Z, m_TerrainSize.Z, y)).Length();
    }

    /// <summary>The first and the last patch that a square around a place touches.</summary>
    ((int X, int Y) From, (int X, int Y) To) PatchesAround(Vector3 place, float reach)
    {
        var count = m_Database.GetPatchCount();
        int At(float at, float size) => Math.Clamp((int)MathF.Floor((at + size / 2) * count / size), 0, count - 1);
        return count == 0 ? ((0, 0), (-1, -1)) : ((At(place.X - reach, m_TerrainSize.X), At(place.Z - reach, m_TerrainSize.Z)), (At(place.X + reach, m_TerrainSize.X), At(place.Z + reach, m_TerrainSize.Z)));
    }

    /// <summary>A patch with its mesh, as soon as there is ground below it. Only so many are built in a frame: others come later.</summary>
    public DetailPatchRender GrabCachedPatch(int x, int y, int lightmapIndex, int mode, float density)
    {
        if (!m_PatchMap[mode].TryGetValue(KeyOf(x, y), out var patch))
        {
            patch = new(x, y, mode);
            m_PatchMap[mode].Add(KeyOf(x, y), patch);
            m_Patches.Add(patch);
        }
        if (patch is { inited: true, dirty: false } || _mayBuild == 0 || ParentOf(x, y) is not { } parent)
            return patch;
        if (!patch.inited)
            patch.Create(parent, new(-m_TerrainSize.X / 2, 0, -m_TerrainSize.Z / 2));
        var material = m_Materials[mode];
        material.mainTexture = m_Database.GetAtlasTexture();
        var old = patch.mesh.Alive() ?? (_spareMeshes.TryPop(out var spare) ? spare : null);
        var mesh = m_Database.BuildMesh(x, y, m_TerrainSize, lightmapIndex, (DetailRenderMode)mode, density, into: old);
        if (mesh is not null)
            _mayBuild--;
        else if (old is not null)
            _spareMeshes.Push(old);
        patch.Take(mesh, material, lightmapIndex);
        return patch;
    }

    /// <summary>What a patch hangs on; none while its ground or the picture of the grass is missing.</summary>
    Transform? ParentOf(int x, int y)
    {
        if (m_Database.GetAtlasTexture() is null)
            return null;
        if (!m_useTile)
            return GameScene.GrassRoot;
        var count = m_Database.GetPatchCount();
        var middle = new Vector3((x + .5f) * m_TerrainSize.X / count - m_TerrainSize.X / 2, 0, (y + .5f) * m_TerrainSize.Z / count - m_TerrainSize.Z / 2);
        return GameScene.mainScene?.GetTileAt(middle)?.terrain.Alive()?.transform;
    }

    /// <summary>Has the patches around a place built anew, over the next frames.</summary>
    public void BuildMesh(Vector3 center, float viewDistance, float density)
    {
        foreach (var patch in m_Patches)
            if (DistanceTo(patch.x, patch.y, center) <= viewDistance)
                patch.dirty = true;
    }

    /// <summary>The grass around a place bends.</summary>
    /// <param name="scale">How much in the middle; at the rim not at all.</param>
    public void AddTurbulence(Vector3 position, float radius, float scale)
    {
        if (!dynamicDetail)
            return;
        var (from, to) = PatchesAround(position, radius);
        for (var y = from.Y; y <= to.Y; y++)
            for (var x = from.X; x <= to.X; x++)
                foreach (var map in m_PatchMap)
                    if (map.TryGetValue(KeyOf(x, y), out var patch))
                        patch.AddTurbulence(position, radius, scale);
    }

    public void SetUseTile(bool useTile)
    {
        m_useTile = useTile;
        Empty();
    }

    public void ShowAllGrass(bool show) => _isHidden = !show;

    public int GetLightmapIndex() => m_LightmapIndex;
    /// <summary>Patches take it when they are built.</summary>
    public void SetLightmapIndex(int value) => m_LightmapIndex = value;

    void Drop(DetailPatchRender patch)
    {
        if (patch.mesh != null && _spareMeshes.Count < MostSpareMeshes)
            _spareMeshes.Push(patch.GiveMesh()!);
        patch.Clear();
    }

    void Empty()
    {
        foreach (var patch in m_Patches)
            patch.Clear();
        m_Patches.Clear();
        foreach (var map in m_PatchMap)
            map.Clear();
    }

    /// <summary>The scene is gone. It is not used any more.</summary>
    public void Clear()
    {
        Empty();
        m_PatchMap.Clear();
        foreach (var material in m_Materials)
            EngineObject.DestroyNow(material);
        m_Materials.Clear();
        while (_spareMeshes.TryPop(out var mesh))
            EngineObject.DestroyNow(mesh);
    }
}
