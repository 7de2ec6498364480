/*
 * Keeps an entity's copies of its server properties and brings the scene into line when one of
 * them changes. A handler reads its property anew by a literal name into a field and only then
 * runs what depends on it: the name plate, the list of targets, the body or the effects. Its
 * argument goes unused, except in the handler for battle effects, so the others may be called with
 * any text. Dead leads to Die or Live, which undo much of each other's work. Kinds that override a
 * handler call the base first and can then rely on the new value.
 */
using Vela.Skill;

namespace Vela.Client;

public partial class CGameObject // what it keeps of its properties, each with its handler
{
    const int GreyName = 1, RedName = 2;

    // Written here only. The handlers fill them by reference.
    public string mstrUid = "", Name = "", mstrGuildName = "", mstrTaskResource = "", activeJadeID = "", actyApprncName = "", enemyGuildName = "";
    public int serverID, mCantMove, mDead, mCamp = -1, Nation, mConfig, mLoginDays, mLevel, mCantBeAttack, mArmyRank;
    public int miGuildPosition = -1, mGuildRank, scale = 100, mTopTeacherLv, MasterAprtc, mTitleType, dailyRank, yesterdayRankLv, teamID;
    public int meridianLevel, sex, SuperviseLevel, crimeState, fightState, guildSignIn, horseBattleAbility, gaintState, mShield = -1;
    /// <summary>
    /// soulAddEffect is a set of bits: GetIsEnchantEff tests the bit given by the last digit of the
    /// skill's number, so skill 1203 tests bit 3, which is worth 8. motionState must keep its old
    /// value until OnPropMotionStateChange reads it, as that compares both to tell a take-off from
    /// a landing.
    /// </summary>
    public int criminalValue, pkModel, sneakState, regressFlag, trainStateLevel, soulAddEffect, selectTitle, motionState;
    /// <summary>How far a boss has gathered for its next great blow.</summary>
    public int gaintVal, maxGaintVal;
    /// <summary>
    /// Hit points start at -1, so a value that hasn't come yet can be told from 0.
    /// </summary>
    public long mHp = -1, mMaxHP = -1, roleId, errantryValue, fundFlag;
    public float mfMoveSpeed;
    int _job;

    public MessageDefine.ENationOfficialType mOfficial { get; private set; }
    public bool bKidnap { get; private protected set; }
    public bool mCantRotate { get; private set; }

    /// <summary>
    /// Just the last digit counts: 23 gives job 3.
    /// </summary>
    public int job => _job % 10;
    public int Camp => mCamp;
    public bool IsRedName => crimeState == RedName;
    public bool IsGrayName => crimeState == GreyName;
    public bool CantMove => mCantMove == 1;
    public bool CantBeAttack => mCantBeAttack == 1;
    public bool GaintState => gaintState == 1;

    /// <summary>Whether an effect shows that a soul brings to its gear.</summary>
    public bool GetIsEnchantEff(string effect) =>
        TemplateManager.GetTemplateData<SoulPosCfgData>()?.GetSoulSkillId(effect) is { } skill and not 0 && (soulAddEffect & 1 << skill % 10) != 0;

    // Its part in an escort
    public bool IsEscortLeader => ReadInt("EscortWork") == 1 && ReadInt("SeatOrder") == 1;
    /// <summary>
    /// Somebody with an EscortWork of 1 and a SeatOrder other than 1 is neither leader nor member.
    /// </summary>
    public bool IsEscortMumber => ReadInt("EscortWork") == 2;

    void OnPropJobChange(string name) => Read("Job", ref _job);
    /// <summary>
    /// Nothing is put on here: OnPropHairChange looks up the usual hair by sex and job when it runs
    /// itself.
    /// </summary>
    void OnPropSexChange(string name) => Read("Sex", ref sex);
    void OnPropPublicOfficeCurrentLevelChange(string name) => Read("PeerageLevel", ref mArmyRank);
    void MeridianLevelChanged(string name) => Read("MeridianLevel", ref meridianLevel);
    void OnCrimeStateUpdate(string name) => Read("CrimeState", ref crimeState);
    void OnCriminalUpdate(string name) => Read("CriminalValue", ref criminalValue);
    void OnErrantryUpdate(string name) => Read("ErrantryValue", ref errantryValue);
    void OnPropSoulAddEffectUpdate(string name) => Read("PSAddEffect", ref soulAddEffect);
    void OnPropTopTeacherLv(string name) => Read("TopTeacherLv", ref mTopTeacherLv);
    void OnPropTrainStateLevelChange(string name) => Read("TrainStateLevel", ref trainStateLevel);
    void OnPropRoleIdChange(string name) => Read("RoleId", ref roleId);
    void OnPropRoleSuperviseLevel(string name) => Read("SuperviseLevel", ref SuperviseLevel);
    void OnPropCantRotateChange(string name) => mCantRotate = ReadInt("CantRotate") == 1;
    void OnPropShieldChange(string name)
    {
        Read("ShieldVal", ref mShield);
        RefreshShieldEffect();
    }

    protected virtual void OnPropTitleChange(string name) => Read("CurTitle", ref selectTitle);
    protected virtual void OnPropTitleTypeChange(string name) => Read("ShowTitle", ref mTitleType);
    protected virtual void OnPropJadeChange(string name) => Read("ActiveJadeId", ref activeJadeID);
    /// <summary>
    /// Without a post it becomes -1 and not 0; the cast doesn't check that the enum has a name for
    /// the number.
    /// </summary>
    protected virtual void OnPropNationPostChange(string name) => mOfficial = (MessageDefine.ENationOfficialType)ReadInt("NationPost", missing: -1);
    protected virtual void OnPropHPChange(string name) => Read("HP", ref mHp);
    protected virtual void OnPropMaxHPChange(string name) => Read("MaxHP", ref mMaxHP);
    protected virtual void OnPropGuildPositionChange(string name) => Read("GuildPosition", ref miGuildPosition);
    protected virtual void OnPropGVGGuildRankChange(string name) => Read("GVG_GuildRank", ref mGuildRank);
    protected virtual void OnPropMasterAprtcState(string name) => Read("MasterAprtc", ref MasterAprtc);
    protected virtual void OnPropDailyGotExploitChange(string name) => Read("DailyGotExploit", ref dailyRank);
    /// <summary>
    /// The field's name differs from the property's, as with dailyRank above, so look for the
    /// literal to follow the value.
    /// </summary>
    protected virtual void OnPropDailyWageIDChange(string name) => Read("DailyWageID", ref yesterdayRankLv);
    protected virtual void OnPropTeamIDChange(string name) => Read("TeamID", ref teamID);
    protected virtual void OnPKModelUpdate(string name) => Read("PKModel", ref pkModel);
    protected virtual void OnPropGuildSignInChange(string name) => Read("GuildSignIn", ref guildSignIn);
    protected virtual void OnPropGaintStateUpdate(string name) => Read("GaintState", ref gaintState);
    protected virtual void OnPropLoginDays(string name) => Read("LoginDays", ref mLoginDays);
    protected virtual void OnPropSneakStateChange(string name) => Read("SneakState", ref sneakState);
    protected virtual void OnPropFundFlagChanged(string name) => Read("PlayerFundFlag", ref fundFlag);
    protected virtual void OnPropRegressFlagChanged(string name) => Read("ReturnReward", ref regressFlag);
    /// <summary>
    /// A threshold and not a flag: levels 1, 2 and up all count as kidnapped.
    /// </summary>
    protected virtual void OnPropKidnapResChange(string name) => bKidnap = ReadInt("HostageLevel") >= 1;
    protected virtual void OnLinkNpc(string name) { }
    protected virtual void OnPropHorseBattleAbilityChange(string name) { }

    protected virtual void OnPropConfigChange(string name)
    {
        var config = "";
        Read("Config", ref config);
        // The property comes as text, so it passes through a local before it is kept as a number.
        mConfig = TemplateUtilTools.IntParse(config);
    }

    protected virtual void OnPropScaleModeChange(string name)
    {
        Read("ScaleMode", ref scale);
        // Turns the raw number into a percentage that can be shown: 0 becomes 100, -20 becomes 0
        // and 150 stays. OnActive divides it by 100 when the body comes into view, so 150 draws it
        // at 1.5 times its size.
        scale = ShownScale(scale);
    }

    /// <summary>In percent; 0 stands for the usual size.</summary>
    static int ShownScale(int scale) => scale == 0 ? 100 : Math.Max(scale, 0);

    // What the name plate shows

    protected virtual void OnPropNameChange(string name)
    {
        ReadWide("Name", ref Name);
        RefreshPlateName();
    }

    protected virtual void OnPropGuildNameChange(string name)
    {
        // Guild flags compare this text with the role's own to decide whether they are spared.
        ReadWide("GuildName", ref mstrGuildName);
        if (this is CRoleObject)
            ObjectManager.RefreshName(); // others may be of the same guild
        else
            RefreshPlate(); // flags are called after their guild
    }

    protected virtual void OnPropCampChange(string name)
    {
        Read("Camp", ref mCamp);
        RefreshPlate();
    }

    protected virtual void OnPropNationChange(string name)
    {
        // Must be stored before an override goes on, as CNpcObject then compares it with the
        // role's nation to choose a colour.
        Read("Nation", ref Nation);
        RefreshPlate();
    }

    void OnPropEnemyGuildNameChange(string name)
    {
        Read("EnemyGuildName", ref enemyGuildName);
        RefreshPlate();
    }

    protected virtual void OnPropLevelChange(string name)
    {
        var level = ReadInt("Level", missing: 1);
        // An mLevel of 0 means that no level was known yet, so the first one isn't celebrated: 0
        // to 30 does nothing, 30 to 31 calls Upgrade, and 31 to 30 is only stored.
        if (mLevel != 0 && mLevel < level)
            Upgrade();
        // Stored after the comparison, so Upgrade still runs with the old level in mLevel.
        mLevel = level;
        RefreshPlate();
    }

    // Life and death

    protected virtual void OnPropDeadChange(string name)
    {
        // IsDead looks at mDead, so this comes first. Any value but 1 leads to Live, even for an
        // entity that has never died.
        Read("Dead", ref mDead);
        if (IsDead)
            Die();
        else
            Live();
    }

    void Die()
    {
        BreakEffect();
        BarWay(false);
        mDynamicUnit?.Stop(useSkill: false);
        // Live hands this on to MoveState, so unless something sets it in between, the revived
        // entity stands still.
        mMoveState = false;
        DeadAction();
        // The role keeps its name plate and gets a message instead.
        if (this is not CRoleObject)
        {
            RemoveName();
            Instance.Get<DSkillControl>()!.StopSkills(this);
            ShowSide();
        }
        else
            SystemText.ShowNoneSystemText("371", 2);
        DestroyAllBuffEffect();
        Instance.Get<LockTargetControl>()!.ClearLockTarget(this);
        CustomSelection.Forget(this);
    }

    void Live()
    {
        MoveState(mMoveState, force: true);
        SetBuffID(); // what came while it lay there
        AddObjName();
        EffectNode.DisableEffect(mFBX, Fallen);
        ReviveAction();
        // By now mDead is no longer 1, so it can become a target again unless something else
        // spares it.
        TellIfTarget();
    }

    /// <summary>Whether others must walk around it.</summary>
    protected void BarWay(bool bars)
    {
        // Does nothing without a body or without a change, so it may be called repeatedly.
        if (mDynamicUnit is not { } body || body.isCollider == bars)
            return;
        if (!bars)
            GameSceneManager.scene?.UpdateCollisionForDynamic(body, false); // the ground under it is free again
        // Set last: the test above needs the old value, and the scene is told while the body still
        // counts as an obstacle.
        body.isCollider = bars;
    }

    /// <summary>Its camp or the role's has changed.</summary>
    internal virtual void BarWayToEnemies() { }

    protected virtual void OnPropCantBeAttackChange(string name)
    {
        // IsSpared reads this field, so it must be up to date before TellIfTarget asks.
        Read("CantBeAttack", ref mCantBeAttack);
        TellIfTarget();
    }

    protected virtual void OnPropTypeChange(string name)
    {
        // A missing type becomes -1, which equals no named kind but has all bits set, so compare
        // miType and don't mask it.
        miType = (OBJECT_TYPES_ENUM)ReadInt("Type", missing: -1);
        TellIfTarget();
    }

    /// <summary>The dead and those who are spared are nobody's targets.</summary>
    protected void TellIfTarget() => ObjectManager.AddOrRemoveObjForAttack(this, !IsSpared);

    /// <summary>
    /// Whoever adds a condition here must also call TellIfTarget when that condition changes, as
    /// CNpcObject does for the role's attack mode; the list of targets isn't worked out again by
    /// itself.
    /// </summary>
    protected virtual bool IsSpared => IsDead || CantBeAttack;

    // Movement

    protected virtual void OnPropCantMoveChange(string name)
    {
        Read("CantMove", ref mCantMove);
        // Only halts a walk; when the ban is lifted, nothing here starts it again.
        if (CantMove)
            mDynamicUnit?.Stop(useSkill: false);
    }

    protected virtual void OnPropMoveSpeedChange(string name)
    {
        Read("MoveSpeed", ref mfMoveSpeed);
        // A body at rest is left alone, and the new speed just stays in the field.
        if (mMoveState && mDynamicUnit is { moving: true } body)
            body.speed = mfMoveSpeed;
    }

    protected virtual void OnPropFlySpeedUpdate(string name)
    {
        var speed = 0f;
        Read("FlySpeed", ref speed);
        // No field keeps this speed, so without a body the value read here is dropped.
        if (mDynamicUnit is { } body)
            body.yMoveRatePer = speed;
    }

    protected virtual void OnPropFightStateChange(string name)
    {
        Read("FightState", ref fightState);
        // A timer left from the earlier fight state must not run out during the new one.
        if (TimerManager.IsHaveTimer(fightStateTimeName))
            TimerManager.Destroy(fightStateTimeName);
        OnFightState();
    }

    protected virtual void OnPropBuffDisplayIDChange(string name) => SetBuffID();

    /// <summary>
    /// The effect that was asked for last, kept because it can only be taken off by its number.
    /// </summary>
    int _battleEffect;

    /// <summary>What a battle makes of it, such as somebody with a flag on the back: an effect that comes and goes as those of buffs do.</summary>
    protected virtual void OnPropGVGSkillEffectChange(string name)
    {
        // Has to come before the read, which overwrites the number of the old effect.
        DelBuffEffect(_battleEffect, name);
        // Here the argument is the property's name and also the key of the effect, so callers must
        // pass the real one, as ComeIntoView does.
        Read(name, ref _battleEffect);
        // 0 or less means no effect. Without a visual the number is only remembered, and
        // ComeIntoView calls this again once the body can be seen.
        if (_battleEffect > 0 && mVisualTrans != null)
            AddBuffEffect(_battleEffect, name);
    }
}
