namespace Vela.Client;

public enum DynamicUnitType { None, Player, LowPlayer, Partner, Other }

/// <summary>
/// The body of everything that moves: it walks step by step towards a target, over ground that it can stand on, and is
/// shown at that place. The server hears nothing from here but of pushes.
/// </summary>
public sealed partial class DynamicUnit : GameObjectUnit
{
    const float ShownAgainWithin = 2, Moved = .01f;

    public delegate void MoveListener(bool playMove, bool force);

    bool _loading;

    public DynamicUnit(GameScene scene, Vector3 position, int createID, string prePath, float radius, float dynamiCullingDistance) : base(createID)
    {
        unitType = GameObjectUnitType.Dynamic;
        isStatic = false;
        Reset(scene, position, createID, prePath, radius, dynamiCullingDistance);
    }

    /// <param name="dynamiCullingDistance">How far it is seen; as the scene has it with 0.</param>
    public static DynamicUnit Create(GameScene scene, Vector3 position, int createID, string prePath, float radius, float dynamiCullingDistance) =>
        new(scene, position, createID, prePath, radius, dynamiCullingDistance);

    /// <summary>Begins a life, maybe not its first one.</summary>
    internal void Reset(GameScene scene, Vector3 position, int createID, string prePath, float radius, float dynamiCullingDistance)
    {
        (this.scene, this.position, this.createID, this.prePath, this.radius) = (scene, position, createID, prePath, radius);
        (destroyed, willRemoved, dontComputeCollision, bExecuteRot, realtimeShadow) = (false, false, true, true, -1);
        (target, _placeBefore, moveBlockHeight, posOffset, surfaceType) = (position, position, WalkingStep, 0, NavGridCellData.SurfaceType.Ground);
        rotation = _turnBefore = Quaternion.Identity;
        SetCullingDistance(dynamiCullingDistance);
    }

    /// <summary>This is the role that the player moves.</summary>
    public bool isMainUnit { get; set; }
    public DynamicUnitType dynamicUnitType { get; set; }
    public bool isPlayer { get; set; }
    public bool isTeammate { get; set; }
    public bool isPartner { get; set; }
    public bool isMainPartner { get; set; }
    public bool isSneak { get; set; }

    public void SetCullingDistance(float dynamiCullingDistance)
    {
        if (dynamiCullingDistance <= 0 && scene?.terrainConfig is { } config)
            dynamiCullingDistance = config.dynamiCullingDistance * config.dynamicCullingFactor;
        near = dynamiCullingDistance;
        far = near + ShownAgainWithin;
    }

    /// <summary>The player's own: it can't go where the ground doesn't let it.</summary>
    public void AsMainUint()
    {
        if (scene is { } world)
            world.mainUnit = this;
        (isMainUnit, isCollider, dontComputeCollision) = (true, false, false);
    }

    public override void Visible()
    {
        if (destroyed || willRemoved || visible)
            return;
        base.Visible(); // the root may be there within this call
        if (ins != null)
            ActiveDynaUnit(true);
        else if (prePath.Length == 0)
            LogHelper.Error("prePath is NULL !");
        else if (!_loading)
            Load();
    }

    void Load()
    {
        _loading = true;
        var id = createID; // the body may live another life before the asset comes
        AssetManager.LoadAsync(prePath, AssetManager.TYPERES.ETE_PREFAB, args =>
        {
            var template = args is [SceneObject loaded] ? loaded : null;
            if (destroyed || createID != id)
            {
                AssetManager.Unload(template);
                return;
            }
            _loading = false;
            if (template is null)
                return;
            ins = EngineObject.Copy(template);
            AssetManager.Unload(template);
            InitData();
            ActiveDynaUnit(visible);
        });
    }

    public override void InitData()
    {
        if (destroyed || willRemoved || ins.Alive() is not { } root)
            return;
        position = _placeBefore = position with { Y = SampleHeight(position, interpolation: true, ignoreBlockHeight: true) };
        root.transform.position = position;
        root.transform.rotation = rotation;
        Renamme();
        createInsListener?.Invoke();
    }

    public override void Invisible()
    {
        if (visible)
            ActiveDynaUnit(false);
        base.Invisible();
    }

    public void ActiveDynaUnit(bool real)
    {
        if (real && activeJudgeListener is { } judge)
            real = judge();
        ins.Alive()?.SetActive(real);
        try
        {
            activeListener?.Invoke(real);
        }
        catch (Exception e)
        {
            LogHelper.Error("监听创建单位函数中出错!" + e.Message);
        }
    }

    public override void Update()
    {
        base.Update();
        if (!GameScene.isPlaying && move_type == Stepping) // whoever builds a scene has no steps of physics
            UpdateMoving();
        UpdateRipple();
        UpdateShadow();
    }

    public override void Destroy()
    {
        yMoveControl?.Release();
        yMoveControl = null;
        (moving, isMainUnit, isFly, isAutoMove, _loading, move_type) = (false, false, false, false, false, NotMoving);
        (isTeammate, isPlayer, isMainPartner, isPartner, isSneak) = (false, false, false, false, false);
        (moveListener, landListener, JumpListener, CheckAutoMove, InterruptAutoMove) = (null, null, null, null, null);
        _renderers.Clear();
        DropRipple();
        base.Destroy();
    }
}
