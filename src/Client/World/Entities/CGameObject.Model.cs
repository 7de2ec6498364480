namespace Vela.Client;

public partial class CGameObject // the model that it wears
{
    const int FramesUntilMounts = 5;

    protected static AssemblerControl Assembler => Instance.Get<AssemblerControl>()!;
    protected static DAnimatorControl Animators => Instance.Get<DAnimatorControl>()!;

    public Outfit outfit { get; } = new();
    internal Ticket? servantComing;

    public ushort avatarId { get; internal set; }

    // Resources that were asked for last, not what has come.
    public ushort boneId => outfit[Outfit.Skeleton];
    public ushort hairId => outfit[AssemblerControl.AssembleElement.Hair];
    public ushort faceId => outfit[AssemblerControl.AssembleElement.Face];
    public ushort bodyId => outfit[AssemblerControl.AssembleElement.Body];
    public ushort weaponId => outfit[AssemblerControl.AssembleElement.Weapon];
    public ushort mountId => outfit[AssemblerControl.AssembleElement.Mount];
    public ushort wingId => outfit[AssemblerControl.AssembleElement.Wing];
    public ushort falunId => outfit[AssemblerControl.AssembleElement.Falun];

    /// <summary>The assembled model, once it is loaded.</summary>
    public SceneObject? mFBX { get; protected set; }
    /// <summary>The next model, while its clothes load.</summary>
    internal SceneObject? undressedModel;
    public SceneObject? mMount { get; protected set; }
    public SceneObject? mWing { get; protected set; }
    /// <summary>The wheel of the reborn. It is no child of the model: it floats behind.</summary>
    public SceneObject? mFalun { get; protected set; }
    /// <summary>Sits with it on the mount.</summary>
    public SceneObject? mServant { get; internal set; }
    public SceneObject? mLeftWeapon { get; protected set; }
    public SceneObject? mRightWeapon { get; protected set; }

    /// <summary>Riding waits until the model has stood for some frames.</summary>
    protected bool _mMountReady { get; private set; }

    SkinnedMeshRenderer[]? skinnedMeshRenderers;

    /// <summary>All skins of the model.</summary>
    public SkinnedMeshRenderer[] SkinnedMeshRenderers
    {
        get
        {
            if (skinnedMeshRenderers is null)
                GetFBXSkinnedMeshRenderer();
            return skinnedMeshRenderers ?? [];
        }
    }

    public void GetFBXSkinnedMeshRenderer()
    {
        if (mFBX.Alive() is not { } model)
            return;
        var skins = new List<SkinnedMeshRenderer>();
        model.GetAll(skins, children: true, inactive: true);
        skinnedMeshRenderers = [.. skins];
    }

    /// <summary>Where the name plate stands.</summary>
    public SceneObject? headpoint => field.Alive() ?? (field = AttachmentPoint.GetSlotTrans(mDynamicUnit?.ins, AttachmentPoint.Slot.HUD));

    SceneObject? _hasHead;
    Transform? _head;

    /// <summary>Where its name is now: who leaps in a fight takes it along, else it would lie on the face.</summary>
    internal Vector3? NamePlace
    {
        get
        {
            const float aboveHead = .55f;
            if (headpoint.Alive()?.transform.position is not { } place)
                return null;
            if (this is not CPlayerObject || !IsInFight || mFBX.Alive() is not { } model)
                return place;
            if (_hasHead != model)
                (_hasHead, _head) = (model, model.transform.FindDeep("Bip001 Head"));
            return _head.Alive() is { } head ? place with { Y = Math.Max(place.Y, head.position.Y + aboveHead) } : place;
        }
    }

    /// <summary>Metres from its feet to its name, which stands right above it; 0 without one.</summary>
    internal float PlateHeight => headpoint.Alive()?.transform.localPosition.Y ?? 0;

    /// <summary>Where hurt numbers rise.</summary>
    public SceneObject? HurtTextPoint
    {
        get
        {
            if (field != null || mVisualTrans.Alive() is not { } root)
                return field.Alive();
            field = new SceneObject(AttachmentPoint.HurtTextPoint);
            AttachmentPoint.Attach(field, root.sceneObject, AttachmentPoint.Slot.FBX);
            field.transform.localPosition = new(0, Math.Min(PlateHeight, GameConfigManager.GetFloatVal("HurtTextPoint")), 0);
            return field;
        }
    }

    /// <summary>It has another model, or a further part of it: whoever is hard to see is so with all of it.</summary>
    protected virtual void OnLookChanged()
    {
        ShowInvisible();
        CheckAAEffect();
        mDynamicUnit?.ShowSide();
    }

    /// <summary>The layer on which its model is drawn.</summary>
    public static int GetLayer(CGameObject? o) => o switch
    {
        CRoleObject => GameLayer.Layer_Player,
        CPlayerObject => GameLayer.Layer_NPC,
        _ when CNpcObject.bObjIsPet(o) || CNpcObject.bWorkNpc(o) => GameLayer.Layer_NPC,
        _ when CNpcObject.bWorshipNpc(o) => GameLayer.Layer_Worship,
        _ => GameLayer.Layer_Monster,
    };

    /// <summary>The body is in view and lacks a model. It asks again until there is one.</summary>
    void OnCreateFBX()
    {
        if (mFBX == null && mDynamicUnit is { noFbxNPC: false } body && body.ins.Alive() is { } root && ReadInt("ChangeSkin") == 0)
            Assembler.LoadModel(root, this, mDataObject);
    }

    /// <summary>The model is complete but for weapons and wings.</summary>
    public virtual void OnAssembleReady(SceneObject? model)
    {
        mFBX = model;
        skinnedMeshRenderers = null;
        if (mDynamicUnit is { } body)
        {
            body.fbx = model;
            body.realtimeShadow = -1;
        }
        AddBoxCollider();
        InitMoveOnGrass();
        if (model != null && mVisualTrans.Alive() is { } root)
            Wear(model, root);
        ShowAsItIs();
        EffectNode.ShowEffect(model, _buffLight);
        OnSkinsReady();
        OnLookChanged();
        ObjectManager.mRole?.AddCGameObj(this);
        AsyncTrigger.CreateFrameTrigger(FramesUntilMounts, _ =>
        {
            if (mFBX != model || mDataObject is null)
                return;
            OnPropMotionStateChange("");
            _mMountReady = true;
            OnPropRideChange("");
        });
    }

    void Wear(SceneObject model, Transform root)
    {
        model.name = AssemblerControl.AVATAR;
        var size = model.transform.localScale;
        model.transform.SetParent(root, keepWorld: false);
        model.transform.SetLocal(Vector3.Zero, Quaternion.Identity, size);
        model.SetActive(true);
        root.sceneObject.SetLayerRecursively(GetLayer(this));
    }

    /// <summary>A model that comes late takes up what its entity is doing.</summary>
    void ShowAsItIs()
    {
        var body = mDynamicUnit;
        if (body is null)
            LogHelper.Warning("OnAssembleReady mDynamicUnit is null");
        else
        {
            MoveState(body.moving, force: true);
            if (body.moving && body.target != Vector3.Zero)
                body.LookAt(body.target);
        }
        mDataObject?.QueryPropInt("Dead", ref mDead);
        if (!IsDead)
            BornAction();
        else if (body is null)
            LogHelper.Warning("mDynamicUnit SetCollision is null");
        else
        {
            body.Stop(useSkill: false);
            DeadAction();
        }
    }

    /// <summary>Some can be touched.</summary>
    protected virtual void AddBoxCollider() { }

    protected void MakeTouchable()
    {
        if (mFBX.Alive() is not { } model)
            return;
        var box = model.GetOrAdd<BoxCollider>();
        (box.size, box.center) = (new(1, 3, 1), new(0, 1.5f, 0));
    }

    protected virtual void BornAction() { }
    protected virtual void ReviveAction() { }
    protected virtual void DeadAction()
    {
        Animators.PlayAgent(mFBX, DAnimatorControl.CustomState.Die, AnimDefine.AC_DIE_NOR);
        ShowLine();
        EffectNode.ShowEffect(mFBX, Fallen);
    }
    /// <summary>Its level rose.</summary>
    protected virtual void Upgrade() { }

    public virtual void OnMountReady(SceneObject mount)
    {
        mMount = mount;
        mount.SetLayerRecursively(GetLayer(this));
        ShowInvisible();
        RefreshShadow();
        PlacePlate();
        MoveState(mMoveState, force: true);
        OnLookChanged();
    }

    public virtual void OnServantReady(SceneObject servant)
    {
        mServant = servant;
        ShowWings();
        servant.SetLayerRecursively(GetLayer(this));
        EffectGroup.EffectReset(servant, restart: true, GameQuality.LOW);
    }

    public virtual void OnWingReady(SceneObject wing)
    {
        mWing = wing;
        JobColors.Show(wing, job);
        RefreshShadow();
        Animators.PlayAgent(wing, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_NOR);
        ShowWings();
        wing.SetLayerRecursively(GetLayer(this));
        OnLookChanged();
    }

    /// <summary>Whoever sits behind the rider sits where his wings are.</summary>
    internal void ShowWings()
    {
        if (mServant == null)
            WingBehavior.ShowWing(mWing, needTimer: motionState != Flying);
        else
            WingBehavior.HideWing(mWing, needTimer: false);
    }

    public virtual void OnFalunReady(SceneObject falun)
    {
        mFalun = falun;
        EffectGroup.EffectReset(falun, restart: true, GameQuality.LOW);
        falun.transform.SetParent(null);
        FalunBehavior.ShowFalun(falun, mFBX, needTimer: false, ObjectManager.openRealtimeShadowForNPC);
        falun.SetLayerRecursively(GetLayer(this));
        ShowInvisible();
        if (TakePhotoPanel.bTakePhoto && this is not CRoleObject)
            ObjectManager.ObjAddOrRemoveTakePhoto(this, false);
        OnLookChanged();
    }

    /// <summary>It has other skins than before.</summary>
    internal void OnClothesReady()
    {
        skinnedMeshRenderers = null;
        RefreshShadow();
        OnSkinsReady();
        OnLookChanged();
    }

    /// <summary>All skins that it wears are there.</summary>
    protected virtual void OnSkinsReady() { }

    public virtual void OnWeaponReady(IReadOnlyList<SceneObject>? weapons)
    {
        if (weapons is null || weapons.Count == 0)
            return;
        (mLeftWeapon, mRightWeapon) = (weapons[0], weapons.ElementAtOrDefault(1));
        foreach (var weapon in weapons)
            weapon.SetLayerRecursively(GetLayer(this));
        OnWeaponState(IsInFight && !IsInFly && !IsOnMount);
        RefreshShadow();
        OnLookChanged();
        LogHelper.DebugFormat("left weapon : {0}, right weapon : {1}", mLeftWeapon, mRightWeapon);
    }

    void RefreshShadow()
    {
        if (mDynamicUnit is { } body)
            body.realtimeShadow = -1;
    }

    /// <summary>The body drops its model.</summary>
    void OnDestroyFBX()
    {
        if ((mFBX != null || undressedModel != null) && mDynamicUnit?.ins.IsAlive() == true)
            DeleteModel();
    }

    protected virtual void DeleteModel()
    {
        DestroyRoleArrow();
        DeleteObjModel();
    }

    /// <summary>The model goes, to be put together anew.</summary>
    protected void DeleteObjModel()
    {
        DestroyAAEffect();
        LeaveImages(false);
        if (_invisible != 0 || _clear < 1)
            SetAlpha(1); // somebody else gets the model
        Assembler.UnloadMountModel(mMount, this, mDataObject);
        FalunBehavior.HideFalun(mFalun, needTimer: false);
        Assembler.UnloadModel(mFBX, this, mDataObject);
        Assembler.UnloadModel(undressedModel, this, mDataObject);
        (undressedModel, mFBX, mMount, mWing, mFalun, mLeftWeapon, mRightWeapon, skinnedMeshRenderers) = (null, null, null, null, null, null, null, null);
        outfit.Forget();
        _mMountReady = false;
    }
}
