namespace Vela.Client;

/// <summary>
/// A figure that the client itself puts into the scene, as the table <see cref="SceneFuncNpcData"/> or a list of the server has it:
/// somebody to talk to, a door, a thing that matters to a task. It never moves, and shows once the eye is near.
/// </summary>
public sealed class SpecStaticUnit : StandingUnit
{
    const float Near = 100, Far = 102, TalkDistance = 5, TurnsWithin = 2;

    const string GivesMaterial = "BattleMaterialNpc";

    static SceneObject? funcNpcInsRoot;

    public SpecStaticUnit(int createID, GameScene scene, Vector3 position) : base(createID)
    {
        (unitType, this.scene, this.position, center) = (GameObjectUnitType.SpecStatic, scene, position, position);
        (near, far) = (Near, Far);
    }

    /// <summary>Whom it shows; none for a statue.</summary>
    public TplSceneFuncNpc? specStaticUnitData { get; init; }
    /// <summary>How it is dressed; none for one that is a single asset.</summary>
    public AssemblerControl.AssembleRoleForCustom? preData { get; set; }
    /// <summary>What glows around it, if somebody has given it that.</summary>
    public SceneObject? effect { get; set; }

    public override void Visible()
    {
        if (destroyed || willRemoved || visible)
            return;
        base.Visible();
        if (ins.Alive() is { } root)
        {
            root.SetActive(true);
            UpdateEffectState(true);
            return;
        }
        if (!isLoading)
            Load();
        CheckAddToPosManager();
    }

    void Load()
    {
        if (specStaticUnitData is { } row)
        {
            if (FuncNpcData.GetTpl(row.mid) is not { } npc)
            {
                LogHelper.ErrorFormat("ID:{0} In FuncNpc.xml is Null", row.mid);
                return;
            }
            var look = AvatarData.GetTpl(npc.AvatarId);
            if (npc.sScript == "DoorNpc")
                prePath = UtilTools.GetResourceAssetPath(look?.Bone ?? 0);
            else
                (preData ??= new()).SetData(look);
        }
        if (prePath.Length > 0)
            LoadAsset();
        else if (preData is { boneId: not 0 } figure)
        {
            isLoading = true;
            (figure.callback, figure.missing) = (OnAssembled, TryAgain);
            Instance.Get<AssemblerControl>()!.LoadModel(figure);
        }
        else
            LogHelper.Error("prePath is NULL !");
    }

    /// <summary>What can't be had now may be there after a while.</summary>
    void TryAgain() => TimerManager.AddTimer($"Figure{createID}", AssemblerControl.SecondsUntilRetry, _ =>
    {
        isLoading = false;
        if (visible)
            Load();
    });

    void OnAssembled(SceneObject model)
    {
        isLoading = false;
        if (destroyed || willRemoved)
        {
            Instance.Get<AssemblerControl>()!.UnloadModel(model);
            return;
        }
        ins = model;
        Instance.Get<DAnimatorControl>()!.PlayAgent(model, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_NOR);
        InitData();
    }

    public override void InitData()
    {
        if (destroyed || willRemoved || ins.Alive() is not { } root)
            return;
        if (funcNpcInsRoot == null)
            funcNpcInsRoot = new("funcNpcInsRoot");
        root.transform.SetParent(funcNpcInsRoot.transform, keepWorld: false);
        root.SetLayerRecursively(GameLayer.Layer_Monster);
        if (specStaticUnitData is { } row)
            root.name = row.mid.ToString();
        (root.transform.position, root.transform.rotation) = (position, rotation);
        root.SetActive(visible);
        UpdateEffectState(visible);
    }

    public override void Invisible()
    {
        UpdateEffectState(false);
        base.Invisible();
    }

    /// <summary>Only those who hand out material for a battle glow, and only while they are seen.</summary>
    public void UpdateEffectState(bool enable) =>
        effect.Alive()?.SetActive(enable && specStaticUnitData is { } row && FuncNpcData.GetTpl(row.mid) is { } npc && CheckShowEff(npc));

    public static bool CheckShowEff(NpcTpl npc) => npc.sScript == GivesMaterial;

    /// <summary>Far away it keeps no model, and nobody can talk to it.</summary>
    public void DestroySpecStaticIns()
    {
        if (preData is not null)
            Instance.Get<AssemblerControl>()?.UnloadModel(ins);
        else
            EngineObject.Destroy(ins);
        ins = null;
        if (specStaticUnitData is not { } row || ObjectManager.mRole is not { } role)
            return;
        role.RemoveNpc(row.mid, "");
        role.RemoveNpcDialog(row.mid, "");
    }

    /// <summary>Those who can be talked to, or have a function, tell when the role is near.</summary>
    public void CheckAddToPosManager()
    {
        if (specStaticUnitData is not { } row || FuncNpcData.GetTpl(row.mid) is not { } npc || ObjectManager.mRole is not { } role)
            return;
        if (npc.NpcType == CGameObject.NPC_FUNC)
            role.AddNpcDialogChecks(row.mid, position, PlayerMainPanel.DialogIcon, GameSceneManager.sceneID, "", TalkDistance, false);
        else if (npc.sButtonName.Length > 0)
            role.AddNpcChecks(row.mid, position, npc.sButtonName, GameSceneManager.sceneID, "", TalkDistance, false);
    }

    /// <summary>Some turn to whoever is close.</summary>
    public void LookAtTarget(Vector3 target)
    {
        if (specStaticUnitData is { CanRot: 1 } && viewDistance < TurnsWithin)
            LookAt(target);
    }
}
