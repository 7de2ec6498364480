namespace Vela.Client;

/// <summary>How far something that stands still is seen.</summary>
public enum StaticUnitType { Defaul, Small, Medium, Large, NoCulling, PreLoadAndNoCulling }

/// <summary>Something that stands in the scene: a house, a tree, a stone. Its model is loaded when the eye comes near.</summary>
public sealed class StaticUnit : StandingUnit
{
    const int LayerTag = 10008, TypeTag = 10009, LightmapScaleTag = 10006, ClassTag = 10020, MergeTag = 20001, OffsetTag = 20002, SpareTag = 39999, CenterTag = 40001;
    const int Light = 1, LightRecord = 56;
    const float HiddenBeyond = 2, EndlessView = 10000, NoFactor = .01f;

    public StaticUnit(GameScene scene, int createID) : base(createID)
    {
        (this.scene, unitType) = (scene, GameObjectUnitType.Static);
    }

    public StaticUnitType staticUnitType { get; private set; }
    public float cullingFactor { get; private set; }
    public float cullingDistanceOffset { get; private set; }
    /// <summary>Its model waits for the scene before the loading screen goes.</summary>
    public bool IsAwaited => staticUnitType == StaticUnitType.PreLoadAndNoCulling && ins == null && isLoading;

    int _layer;

    internal StaticUnit Read(SceneFileReader file)
    {
        prePath = file.ReadString();
        if (file.Follows(LayerTag))
            _layer = file.ReadInt32();
        if (file.Follows(TypeTag))
        {
            type = file.ReadInt32();
            if (type == Light)
                file.Skip(LightRecord);
        }
        file.Skip(file.ReadCount() * sizeof(int)); // what it needs; its bundle knows
        for (var left = file.ReadCount(); left > 0; left--) // its places in lightmaps
        {
            file.Skip(2 * sizeof(int));
            if (file.Follows(LightmapScaleTag))
                file.ReadSingle();
            file.Skip(4 * sizeof(float));
        }
        file.ReadInt32();
        (position, rotation, localScale) = (file.ReadVector3(), file.ReadQuaternion(), file.ReadVector3());
        if (file.Follows(ClassTag))
            staticUnitType = (StaticUnitType)file.ReadInt32();
        if (file.Follows(MergeTag))
        {
            file.ReadInt32();
            if (file.ReadBoolean())
                file.Skip(file.ReadCount() * sizeof(int));
        }
        cullingFactor = file.ReadSingle();
        if (file.Follows(OffsetTag))
            cullingDistanceOffset = file.ReadSingle();
        if (file.Follows(SpareTag))
            file.ReadInt32();
        var hasCenter = file.Follows(CenterTag);
        var middle = file.ReadVector3();
        center = hasCenter ? middle : position;
        file.Skip(2 * sizeof(float));
        UpdateViewRange();
        return this;
    }

    public void UpdateViewRange()
    {
        if (scene?.terrainConfig is not { } config)
            return;
        if (cullingFactor <= NoFactor)
            cullingFactor = config.defautCullingFactor;
        var ofTiles = config.tileCullingDistance * config.tileCullingFactor;
        near = staticUnitType switch
        {
            StaticUnitType.Small => ofTiles * .3f + cullingDistanceOffset,
            StaticUnitType.Medium => ofTiles * .9f + cullingDistanceOffset,
            StaticUnitType.Large => ofTiles * 1.2f + cullingDistanceOffset,
            StaticUnitType.NoCulling or StaticUnitType.PreLoadAndNoCulling => EndlessView,
            _ => config.cullingBaseDistance * cullingFactor + config.unitCullingDistance + cullingDistanceOffset,
        };
        far = near + HiddenBeyond;
    }

    public override void Visible()
    {
        if (destroyed || willRemoved || visible)
            return;
        base.Visible(); // the model may be there within this call
        if (ins.Alive() is { } root)
            root.SetActive(true);
        else if (prePath.Length == 0)
            LogHelper.Error("prePath is NULL !");
        else if (!isLoading)
            LoadAsset();
    }

    public override void InitData()
    {
        if (ins.Alive() is not { } root)
            return;
        root.name = "Unit_" + createID;
        root.isStatic = true;
        root.transform.SetParent(GameScene.StaticInsRoot, keepWorld: false);
        root.transform.SetLocal(position, rotation, localScale);
        if (_layer != 0)
            root.SetLayerRecursively(_layer);
        root.SetActive(visible);
    }

    /// <summary>Far away it keeps no model.</summary>
    public void DestroyStaticIns()
    {
        EngineObject.Destroy(ins);
        ins = null;
    }
}
