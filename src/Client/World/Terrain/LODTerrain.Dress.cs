namespace Vela.Client;

public sealed partial class LODTerrain // what it is made of, to the eye
{
    /// <summary>How far the relief of the pictures tilts the light.</summary>
    const float Relief = .55f;
    /// <summary>From here on the relief in its pictures has grown so small that it is even: reading it would show nothing.</summary>
    const float ReliefReach = 30, ReliefStays = 4;
    internal const int WholeDetail = 200;

    static Shader? realLightShader;

    Look _look;
    bool _isComplete;

    /// <summary>The more a quality has, the more pictures are read for each pixel.</summary>
    enum Look { OnePicture, Layers, LayersWithRelief }

    static Look LookOfQuality =>
        !GameScene.isPlaying || SystemSetting.ImageQuality == GameQuality.HIGH ? Look.LayersWithRelief : SystemSetting.maxShaderLOD < WholeDetail ? Look.OnePicture : Look.Layers;

    public Material? matrial { get; private set; }

    public static void InitShaders() => realLightShader = realLightShader.Alive() ?? Shader.Find("Scene/Terrain");

    /// <summary>Lays the layers of the ground over each other, as the scene's picture blends them.</summary>
    public void BuildMaterial()
    {
        InitShaders();
        matrial = matrial.Alive() ?? new Material(realLightShader!.name);
        if (lodTerrainData is not { } data || tile is not { scene.terrainData: { } ground } place)
            return;
        _look = LookOfQuality;
        if (_look == Look.OnePicture && ground.farPicture.Alive() is { } picture && ground.detailPicture.Alive() is { } detail)
            ShowPlain(picture, detail, place);
        else
            ShowLayers(data, ground, place);
        terrainRenderer.Alive()?.sharedMaterial = matrial;
    }

    /// <summary>All layers in one picture, as from afar: for low quality.</summary>
    void ShowPlain(Texture picture, Texture detail, Tile place)
    {
        var config = terrainConfig!;
        matrial!.shader = IsMeadow ? "Scene/TerrainMeadow" : "Scene/TerrainPlain";
        matrial.renderQueue = -1;
        matrial.SetTexture("_MainTex", picture);
        matrial.SetTexture("_DetailTex", detail);
        var (width, height) = (config.tileSize / (float)config.sceneWidth, config.tileSize / (float)config.sceneHeight);
        matrial.SetVector("_MainTex_ST", new(width, height, place.position.X / config.sceneWidth + .5f - width / 2, place.position.Z / config.sceneHeight + .5f - height / 2));
        _isComplete = true;
    }

    /// <summary>So flat all over that no face of rock shows.</summary>
    bool IsMeadow
    {
        get
        {
            const float flat = .94f;
            foreach (var normal in mesh.Alive() is { } shape ? shape.Normals.Items : [])
                if (normal.Y < flat)
                    return false;
            return true;
        }
    }

    void ShowLayers(LODTerrainData data, TerrainData ground, Tile place)
    {
        matrial!.shader = ShaderOfLayers;
        matrial.renderQueue = -1;
        matrial.SetTexture("_Control", ground.splatsControlTex);
        ground.SplatsmapSTOfTile(place, out var offset, out var scale);
        matrial.SetVector("_Control_ST", new(scale, offset.X, offset.Y));
        matrial.SetFloat("_Relief", Relief);
        var turns = new Vector4[] { new(0, 1, 0, 1), new(0, 1, 0, 1) };
        var isTurned = false;
        _isComplete = _look != Look.OnePicture || !ground.IsPictureToCome; // of a scene that has none for low quality, it stays so
        for (var k = 0; k < data.splats.Length; k++)
        {
            if (data.splats[k] is not { } layer)
                continue;
            var (picture, relief) = (Repeating(layer.texture), Repeating(layer.normalMap));
            _isComplete &= layer.IsSettled;
            matrial.SetTexture("_Splat" + k, picture);
            matrial.SetTexture("_BumpSplat" + k, relief);
            matrial.SetVector($"_Splat{k}_ST", new(layer.tilingOffset.X, layer.tilingOffset.Y, layer.tilingOffset.W, layer.tilingOffset.Z));
            var (sin, cos) = MathF.SinCos(layer.rotation / 180 * MathF.PI);
            (turns[k / 2][k % 2 * 2], turns[k / 2][k % 2 * 2 + 1]) = (sin, cos);
            isTurned |= layer.rotation != 0;
        }
        matrial.SetKeyword("ENABLEROTATION", isTurned);
        if (!isTurned)
            return;
        matrial.SetVector("_Rotation01", turns[0]);
        matrial.SetVector("_Rotation23", turns[1]);
    }

    string ShaderOfLayers
    {
        get
        {
            if (_look != Look.LayersWithRelief)
                return FlatShader;
            if (!GameScene.isPlaying || tile is null)
                return realLightShader!.name;
            var stays = matrial!.shader == FlatShader ? 0 : ReliefStays; // whoever stands at the border doesn't have it change all the time
            return tile.viewDistance - terrainConfig!.tileSize * HalfDiagonal > ReliefReach + stays ? FlatShader : realLightShader!.name;
        }
    }

    const string FlatShader = "Scene/TerrainFlat";
    const float HalfDiagonal = .71f;

    static Texture? Repeating(Texture? picture)
    {
        if (picture.Alive() is not { } there)
            return null;
        (there.Repeat, there.Filter) = (true, TextureFilter.Smooth);
        there.SendAhead();
        return there;
    }

    /// <summary>Pictures arrive when they like, and the player may choose another quality.</summary>
    void KeepDressed()
    {
        if (matrial.IsAlive() && (!_isComplete || _look != LookOfQuality))
            BuildMaterial();
        else if (_look == Look.LayersWithRelief && matrial.Alive() is { } own && ShaderOfLayers is var wanted && own.shader != wanted)
            own.shader = wanted;
    }
}
