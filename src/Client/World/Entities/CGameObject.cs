namespace Vela.Client;

/// <summary>
/// An entity of the scene as the client shows it: a player, a villager, a monster or the role itself. It mirrors the
/// server's object, owns a body in the scene and wears a model. Kinds override its hooks and call the base first.
/// </summary>
public partial class CGameObject : IGameObjectDataListener
{
    /// <summary>What a server object is, its property "Type".</summary>
    public enum OBJECT_TYPES_ENUM { TYPE_SCENE = 1, TYPE_PLAYER = 2, TYPE_NPC = 4, TYPE_ITEM = 8, TYPE_HELPER = 16, TYPE_WEAKBOX = 32 }

    /// <summary>From here on kinds of villagers and things that have a function and don't fight.</summary>
    public const int NPC_FUNC = 200, NPC_DOORNPC = 201, NPC_SKILLNPC = 202;

    const float ArrivedWithin = .5f, BodyRadius = .5f;

    /// <summary>The text form of its object id, by which everything finds it.</summary>
    public string mstrIdent { get; internal set; } = "";

    public OBJECT_TYPES_ENUM miType { get; internal set; }

    /// <summary>What the server tells of it; none once it is gone.</summary>
    public IGameSceneObject? mDataObject { get; internal set; }

    /// <summary>Its body in the scene, which has place and movement.</summary>
    public DynamicUnit? mDynamicUnit { get; private set; }

    /// <summary>The number of the body, -1 without one.</summary>
    public int miCreateID { get; private set; } = -1;

    /// <summary>The asset of the body's root.</summary>
    public string mstrRes { get; internal set; } = "";

    /// <summary>Where the body is drawn; none while it is far away.</summary>
    public Transform? mVisualTrans { get; private set; }

    /// <summary>Radians about the vertical axis.</summary>
    public float orient { get; protected set; }

    /// <summary>Where it goes, or was put last.</summary>
    public Vector3 mDestPos { get; protected set; }

    public bool IsDead => mDead == 1;

    public Vector3 Position => mVisualTrans.Alive()?.position ?? mDynamicUnit?.position ?? mDestPos;

    public Quaternion Rotation => mVisualTrans.Alive()?.rotation ?? mDynamicUnit?.rotation ?? Quaternion.CreateFromAxisAngle(Vector3.UnitY, orient);

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    /// <summary>How high it is above the ground.</summary>
    public float DiffHeight => mDynamicUnit?.GetYMoveHeight() ?? 0;

    /// <summary>It is bound to its server object and gets a body. The <see cref="ObjectManager"/> registers it afterwards.</summary>
    public virtual void on_add_object()
    {
        if (GameScene.mainScene is null || mDataObject is not { } data)
            return;
        var position = new Vector3(data.GetPosiX(), data.GetPosiY(), data.GetPosiZ());
        orient = data.GetOrient();
        mDestPos = position;
        if (GameSceneManager.scene is not { } scene)
        {
            LogHelper.Warning("GameSceneManager.scene is null!");
            return;
        }
        try
        {
            mDynamicUnit = scene.CreateDynamicUnit(position, mstrRes, BodyRadius, uType: 0, dynamiCullingDistance: -1);
            RegistPropsChange();
            SetDynamicUnitType(mDynamicUnit);
            miCreateID = mDynamicUnit.createID;
            ListenTo(mDynamicUnit);
            mDynamicUnit.RotaionY(orient, immediately: false);
            InitYMoveControl();
            var target = new Vector3(data.GetDestX(), data.GetDestY(), data.GetDestZZ());
            if (MathUtils.Distance2DMoreEqual(target, position, ArrivedWithin))
                mDynamicUnit.Move(target, data.GetMoveSpeed(), bPlayMove: true, bRot: true);
        }
        catch (Exception e)
        {
            LogHelper.Error("GameSceneManager.scene error" + e);
        }
    }

    void ListenTo(DynamicUnit body)
    {
        body.createInsListener = OnCreateIns;
        body.destroyInsListener = OnDestroyIns;
        body.activeListener = OnActive;
        body.activeJudgeListener = OnJudgeActive;
        body.createFbxListene = OnCreateFBX;
        body.destroyFbxListene = OnDestroyFBX;
    }

    /// <summary>What kind of body it has, for those who count or hide bodies.</summary>
    public void SetDynamicUnitType(DynamicUnit? body)
    {
        if (body is null)
            return;
        body.dynamicUnitType = DynamicUnitType.Other;
        var type = 0;
        mDataObject?.QueryPropInt("Type", ref type);
        switch ((OBJECT_TYPES_ENUM)type)
        {
            case OBJECT_TYPES_ENUM.TYPE_PLAYER when !CPlayerObject.IsEscortLeaderForRole(this) && !CPlayerObject.IsEscortMemberForRole(this):
                body.dynamicUnitType = DynamicUnitType.Player;
                break;
            case OBJECT_TYPES_ENUM.TYPE_NPC when CNpcObject.bObjIsPet(this):
                body.dynamicUnitType = DynamicUnitType.Partner;
                break;
            case OBJECT_TYPES_ENUM.TYPE_NPC when CNpcObject.bBattleNpc(this) || CNpcObject.bCustomNpc(this) || CNpcObject.bPuppetNpc(this):
                body.dynamicUnitType = DynamicUnitType.LowPlayer;
                break;
        }
    }

    /// <summary>The body has a root to hang things on.</summary>
    void OnCreateIns()
    {
        if (mDynamicUnit?.ins.Alive() is not { } root)
            return;
        mVisualTrans = root.transform;
        ObjectManager.AddObject(mVisualTrans, this);
        CreateState(true);
        Assembler.LoadHUD(root, this, mDataObject);
        AddObjName();
    }

    /// <summary>Whether it may be seen now.</summary>
    protected virtual bool OnJudgeActive() => true;

    /// <summary>The body comes into view, or leaves it.</summary>
    public virtual void OnActive(bool flag)
    {
        try
        {
            if (flag)
                ComeIntoView();
            else
            {
                Instance.Get<LockTargetControl>()!.ClearLockTarget(this);
                DeleteModelEffect();
                ShowWings(); // out of sight they forget that somebody sits there
            }
            mFalun.Alive()?.SetActive(flag);
            if (mVisualTrans.Alive() is { } root)
                root.localScale = new(flag ? scale / 100f : 1);
            if (flag && TakePhotoPanel.bTakePhoto && this is not CRoleObject)
                ObjectManager.ComeIntoPhoto(this);
        }
        catch (Exception e)
        {
            LogHelper.Error("create fun error!!" + e);
        }
        lastMSType = MSType.None;
    }

    void ComeIntoView()
    {
        if (mFBX != null)
        {
            if (IsDead)
                Animators.PlayAgent(mFBX, DAnimatorControl.CustomState.Die, "");
            else if (mDynamicUnit is { } body)
                MoveState(body.moving, force: true);
            else
                LogHelper.Warning("MoveState mDynamicUnit is null");
        }
        ShowBuffEffect(true);
        SetBuffID();
        RefreshShieldEffect();
        OnPropGVGSkillEffectChange(ObjPropDefine.PropGVGSkillEffect);
    }

    public void SetActive(bool active) => mVisualTrans.Alive()?.sceneObject.SetActive(active);

    /// <summary>The body goes, and takes all that hangs on it along.</summary>
    void OnDestroyIns()
    {
        try
        {
            if (mDynamicUnit is { } body)
            {
                (body.activeListener, body.createInsListener, body.destroyInsListener) = (null, null, null);
                (body.createFbxListene, body.destroyFbxListene, body.moveListener) = (null, null, null);
            }
            RemoveName();
            CreateState(false);
            OnDestroyFBX();
            ObjectManager.mRole?.RemoveCGameObj(this);
        }
        catch (Exception e)
        {
            LogHelper.Error("OnDestroyIns" + e);
        }
        (mVisualTrans, mDataObject, mDynamicUnit) = (null, null, null);
    }

    /// <summary>The server takes it away; everything is still there.</summary>
    public virtual void OnRemoveObjectBefore(bool bImmediatelyDelete)
    {
        try
        {
            CustomSelection.Forget(this);
            RemoveName();
            UnInitBuff();
            DestroyAAEffect();
            StopFreeAction();
            if (TimerManager.IsHaveTimer(fightStateTimeName))
                TimerManager.Destroy(fightStateTimeName);
            if (mDynamicUnit is { } body && GameSceneManager.scene is not null)
            {
                if (this is CNpcObject { mNpcInfo.NpcType: 1 or 2 or 3 or 4 or 121 })
                    body.Stop(useSkill: false);
                return;
            }
            var (hasBody, hasScene) = (mDynamicUnit is not null, GameSceneManager.scene is not null);
            OnDestroyIns();
            LogHelper.WarningFormat("OnRemoveObjectBefore Error {0} {1} {2} {3} {4}", hasBody, hasScene, mstrIdent, mConfig, this);
        }
        catch (Exception e)
        {
            LogHelper.Error("OnRemoveObjectBefore2" + e);
        }
    }

    /// <summary>The server's object is gone; the scene takes the body back.</summary>
    public virtual void OnRemoveObject()
    {
        if (mDynamicUnit is { } body)
            GameSceneManager.scene?.RemoveDynamicUnit(body, cache: true, immediately: true);
    }
}
