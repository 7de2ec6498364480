/*
 * Reads a standing thing from the scene file, works out how near the eye must be to see it, and
 * shows or drops its model. Read fills the data and ends in UpdateViewRange, which sets near and
 * far. Visible switches on a model that is there, or starts LoadAsset, whose callback makes the
 * model and calls InitData to place, light and show it. DestroyStaticIns gives up the model but
 * keeps the data, so a later Visible can load it again, while Destroy also drops the baked light
 * and the parser.
 */
namespace Vela.Client;

/// <summary>How far something that stands still is seen.</summary>
public enum StaticUnitType { Defaul, Small, Medium, Large, NoCulling, PreLoadAndNoCulling }

/// <summary>Something that stands in the scene: a house, a tree, a stone. Its model is loaded when the eye comes near.</summary>
public sealed partial class StaticUnit : StandingUnit
{
    internal const int Light = UnitType.UnitType_Light;
    const int LayerTag = 10008, TypeTag = 10009, LightmapScaleTag = 10006, ClassTag = 10020, MergeTag = 20001, OffsetTag = 20002, SpareTag = 39999, CenterTag = 40001;
    const float HiddenBeyond = 2, EndlessView = 10000, NoFactor = .01f;

    public StaticUnit(GameScene scene, int createID) : base(createID)
    {
        (this.scene, unitType) = (scene, GameObjectUnitType.Static);
    }

    public StaticUnitType staticUnitType { get; private set; }
    /// <summary>
    /// Read from the file, then replaced by the scene's default if it is .01 or less; while
    /// editing, ComputeTiles sets it to the diagonal of the thing's bounds.
    /// </summary>
    public float cullingFactor { get; private set; }
    public float cullingDistanceOffset { get; private set; }
    /// <summary>Where the baked light of each of its renderers lies, in their order.</summary>
    public List<LightmapPrototype> lightmapPrototypes { get; } = [];
    /// <summary>Above 0 when it has baked light.</summary>
    public int lightmapSize { get; private set; } = -1;
    /// <summary>
    /// 0 leaves the layers of the model as they are.
    /// </summary>
    public int layer { get; private set; }
    /// <summary>Knows what things of its type have for themselves.</summary>
    public UnitParser? unitParser { get; private set; }

    /// <summary>
    /// Fields have no names in the file, so the order of the reads is the format: one read too many
    /// or too few shifts all that follows. Optional fields are announced by a tag.
    /// </summary>
    internal StaticUnit Read(SceneFileReader file)
    {
        lightmapPrototypes.Clear();
        prePath = file.ReadString();
        if (file.Follows(LayerTag))
            layer = file.ReadInt32();
        var light = -1L;
        var parser = new UnitParser();
        if (file.Follows(TypeTag))
        {
            type = file.ReadInt32();
            if (type == Light)
            {
                // In play, once the length of one light is known, the others are jumped over and
                // keep only path, layer and type from their record; no parser, place or view range
                // is set for them.
                if (GameScene.isPlaying && !GameScene.SampleMode && scene!.lightDataLength > 0)
                {
                    file.Skip(scene.lightDataLength); // they are all as long as the first one
                    return this;
                }
                light = file.BaseStream.Position;
            }
            parser = UnitType.GenUnitParser(type) ?? parser; // one that nobody knows is a plain thing
        }
        (unitParser, parser.unit) = (parser, this);
        // The parser takes its own fields from the stream here, and already knows its unit when it
        // does.
        parser.Read(file);
        file.Skip(file.ReadCount() * sizeof(int)); // what it needs; its bundle knows
        // Initializers run in the order they are written, which must stay the order of the file.
        // The scale is 1 where its tag is missing.
        for (var left = file.ReadCount(); left > 0; left--)
            lightmapPrototypes.Add(new()
            {
                rendererChildIndex = file.ReadInt32(),
                lightmapIndex = file.ReadInt32(),
                scale = file.Follows(LightmapScaleTag) ? file.ReadSingle() : 1,
                lightmapTilingOffset = file.ReadVector4(),
            });
        lightmapSize = file.ReadInt32();
        (position, rotation, localScale) = (file.ReadVector3(), file.ReadQuaternion(), file.ReadVector3());
        if (file.Follows(ClassTag))
            staticUnitType = (StaticUnitType)file.ReadInt32();
        if (file.Follows(MergeTag))
        {
            // The list of merged ids is in the file only if the flag after the parent's id is
            // true.
            combineParentUnitID = file.ReadInt32();
            if (file.ReadBoolean())
            {
                combinUnitIDs.Clear();
                combinUnitIDs.AddRange(file.ReadArray<int>());
            }
        }
        cullingFactor = file.ReadSingle();
        if (file.Follows(OffsetTag))
            cullingDistanceOffset = file.ReadSingle();
        // Read only to move past it.
        if (file.Follows(SpareTag))
            file.ReadInt32();
        // The vector is in the file with or without the tag; the tag decides whether it counts or
        // the position serves as center.
        var hasCenter = file.Follows(CenterTag);
        var middle = file.ReadVector3();
        center = hasCenter ? middle : position;
        file.Skip(2 * sizeof(float));
        // Measured from just after the type to the end of the record, the same stretch that the
        // skip above jumps over.
        if (light >= 0)
            scene!.lightDataLength = file.BaseStream.Position - light;
        UpdateViewRange();
        return this;
    }

    public void UpdateViewRange()
    {
        // With needExtendCulling, near and far stay as they were set elsewhere.
        if (needExtendCulling || scene?.terrainConfig is not { } config)
            return;
        if (cullingFactor <= NoFactor)
            cullingFactor = config.defautCullingFactor;
        var ofTiles = config.tileCullingDistance * config.tileCullingFactor;
        // With tiles giving 100 and an offset of 5, a medium thing has near 95 and far 97. Only
        // the last case depends on cullingFactor, and the endless ones ignore the offset.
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

    /// <summary>
    /// While a load is under way nothing more is asked for; InitData shows the model when it comes.
    /// </summary>
    public override void Visible()
    {
        if (destroyed || willRemoved || visible)
            return;
        base.Visible(); // the model may be there within this call
        if (ins.Alive() is { } root)
        {
            root.SetActive(true);
            FadeIn();
        }
        else if (prePath.Length == 0)
            LogHelper.Error("prePath is NULL !");
        else if (!isLoading)
            LoadAsset();
    }

    public override void InitData()
    {
        if (ins.Alive() is not { } root)
        {
            if (!GameScene.isPlaying)
                ShowPlaceholder();
            return;
        }
        // Has to come before the layer is set below, since that would overwrite the layer from
        // which the type is found.
        if (!GameScene.isPlaying)
            type = UnitType.GetType(root.layer, root);
        Renamme();
        root.isStatic = true;
        root.transform.SetParent(GameScene.StaticInsRoot, keepWorld: false);
        root.transform.SetLocal(position, rotation, localScale);
        if (layer != 0)
            root.SetLayerRecursively(layer);
        TakeBakedLight(root);
        // Done once the model is in place, because its bounds in the world decide which tiles it
        // touches.
        if (!GameScene.isPlaying)
            ComputeTiles();
        CheckLODControl();
        // The thing may have been hidden while its asset was on the way, so visible decides and
        // not the arrival.
        root.SetActive(visible);
        if (visible)
            FadeIn();
    }

    /// <summary>
    /// Called only when no shared model was found for it.
    /// </summary>
    protected override SceneObject? Instantiate(SceneObject template) => unitParser is { } parser ? parser.Instantiate(template) : base.Instantiate(template);

    public override void Destroy()
    {
        lightmapPrototypes.Clear();
        base.Destroy();
        unitParser?.Destroy();
        unitParser = null;
    }

    /// <summary>Far away it keeps no model.</summary>
    public void DestroyStaticIns()
    {
        // isLoading is left alone, so a load under way still delivers its model.
        DestroyIns();
        (ins, isLoaded) = (null, false);
    }

    /// <summary>Takes the level of detail that fits its distance.</summary>
    /// <param name="level">Another one, if not -1.</param>
    public void UpdateLOD(int level) => ShowLevel(level);

    partial void ShowLevel(int level);

    /// <summary>Begins another life as a thing of this scene.</summary>
    internal void Reset(GameScene owner, int id)
    {
        (scene, createID, destroyed, willRemoved, layer, type, staticUnitType) = (owner, id, false, false, 0, 0, StaticUnitType.Defaul);
        (isLoading, isLoaded) = (false, false);
        (lightmapSize, cullingFactor, cullingDistanceOffset, shareID, needExtendCulling, dontRemvoeIns) = (-1, 0, 0, -1, false, false);
    }
}
