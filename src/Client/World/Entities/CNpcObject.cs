namespace Vela.Client;

/// <summary>Whatever the server itself plays: villagers, monsters, traps, pets, doors. Its row and script say what it is.</summary>
public partial class CNpcObject : CGameObject
{
    const float TrapCullingDistance = 18;

    /// <summary>Its kind, once the server has told which; none for an unknown one.</summary>
    public NpcTpl? mNpcInfo => field ??= mDataObject is null ? null : NPCManager.GetObjectInfo(ReadText("Script"), TemplateUtilTools.IntParse(ReadText("Config")));

    /// <summary>It may be seen at this stage of the main task.</summary>
    public bool mbCanActive { get; private set; }

    public override void on_add_object()
    {
        base.on_add_object();
        if (mDataObject?.FindProp("Config") != true)
        {
            LogHelper.Info("could not get Config: " + mstrIdent);
            return;
        }
        if (mNpcInfo is not { } info || mDynamicUnit is not { } body)
            return;
        body.dontComputeCollision = true;
        body.collisionSize = info.CollideRadius;
        body.isCollider = info.NpcType is 3 or 8 || info.sScript is "WorshipNpc" or "BuilderNpc";
        body.moveListener = MoveState;
        body.noNeedShadowNPC = info.sScript is "DoorNpc" or "SafeAreaNpc" or "PickUpBoxNpc";
        body.taskNPC = IsContainTaskNpc(info.ID);
        body.noFbxNPC = body.taskNPC || info.sScript is "DoorNpc" or "SafeAreaNpc";
        if (FuncNpcData.GetTpl(info.Calls) is { } called)
            AssemblerControl.LoadAhead(called);
        ShowNearRole(info);
        BarWayToEnemies();
    }

    /// <summary>Fighters that look like players do so in battles of camps.</summary>
    internal override void BarWayToEnemies()
    {
        if (bBattleNpc(this) && !IsDead && CampManager.GetSceneType() == CampManager.SceneAttackType.SCENE_ATTACK_CAMP)
            BarWay(ObjectManager.mRole is { } role && role.mCamp != mCamp);
    }

    protected override void OnPropCampChange(string name)
    {
        base.OnPropCampChange(name);
        BarWayToEnemies();
        if (mNpcInfo?.sScript is "GenieFlagNpc" or GuildFlag)
            ChangeBattleFlag();
        if (mNpcInfo?.sScript == GuildFlag)
            OnRoleCampChange(null);
    }

    /// <summary>Some are only there during a part of the main story.</summary>
    protected override bool OnJudgeActive() => mDataObject is null || mNpcInfo?.IsThereDuring(ObjectManager.mRole?.CurMainTask ?? 0) != false;

    public override void OnActive(bool flag)
    {
        if (mVisualTrans == null)
            return;
        mbCanActive = flag;
        if (flag)
        {
            if (bTrapNpc(this))
                mDynamicUnit?.SetCullingDistance(TrapCullingDistance);
            else
                base.OnActive(true);
            if (bIsPetAndOfRole(this))
                ObjectManager.mPet = this;
            cNpcTalk?.OnShow();
            AddObjName();
            AskToAttack();
        }
        else
        {
            base.OnActive(false);
            RemoveName();
            if (ObjectManager.mPet == this)
                ObjectManager.mPet = null;
            cNpcTalk?.OnHide();
        }
    }

    protected override void AddBoxCollider()
    {
        if (bBattleNpc(this))
            MakeTouchable();
    }

    protected override void AddObjName()
    {
        if (ObjectManager.mRole is null || mNpcInfo is not { } info)
            return;
        if (bBattleNpc(this) || bConvoyNpc(this) || info.NpcType is 1 or 2 or 3 or 4 or 5 or 8 or 121 or 122 or > 199 && !bTrapNpc(this))
            ShowObjName();
        if (bHeroComposeNpc(this) && mFBX == null)
            mPlayerHeadPanel.Alive()?.HideInfo(mstrIdent); // it hasn't walked in yet
    }

    public override void OnMoving()
    {
        const int forced = 1, straightAhead = 257;
        if (mDataObject is { } data && mDynamicUnit is { } body && (body.MoveType != forced || data.GetMode() == straightAhead))
            base.OnMoving();
    }

    /// <summary>Hides a model that shows, or shows one that is hidden.</summary>
    public void FBXRenderPause(bool pause)
    {
        if (mFBX.Alive() is { } model && model.activeSelf == pause)
            model.SetActive(!pause);
    }

    /// <summary>The role's pet says what it does.</summary>
    public override void CastSkill(string skillId)
    {
        base.CastSkill(skillId);
        if (bIsPetAndOfRole(this) && GetString(skillId, StringType.SkillName) is { Length: > 0 } skill)
            DisplayInfo(skill, (int)MessageDefine.EHIT_TYPE.SKILL_TYPE_FlAG, shake: false, petHit: false);
    }

    public override void OnHit(uint hitIndex, int hitType, string skillId, CGameObject? attacker)
    {
        if (!IsUnmoved(this))
            base.OnHit(hitIndex, hitType, skillId, attacker);
    }

    protected override float Depth => Math.Max(base.Depth, Girth);

    /// <summary>From the middle of a large body to its side; 0 for others.</summary>
    internal float Girth => (mNpcInfo?.CollideRadius ?? 0) / 2f;

    /// <summary>Bosses and leaders don't wince.</summary>
    internal static bool IsUnmoved(CGameObject? o) => bBossNpc(o) || bCheckElite(o);
}
