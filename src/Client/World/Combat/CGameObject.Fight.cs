using Vela.Skill;

namespace Vela.Client;

public partial class CGameObject // skills, hits and the time after them
{
    const float fightStateTime = 5;
    const int InFight = 1;

    string fightStateTimeName = "";
    TimerManager.TimerManagerHandler? _fightIsOver;
    double maxFightStateTime;
    /// <summary>The way to whoever struck last.</summary>
    Vector3 _blow;

    /// <summary>It fights, or did so a moment ago.</summary>
    public bool IsInFight => fightState == InFight || TimerManager.IsHaveTimer(fightStateTimeName);

    /// <summary>With its place in the scene it gets a timer of fights, and loses it with that.</summary>
    protected virtual void CreateState(bool flag)
    {
        if (flag)
        {
            if (fightStateTimeName.Length == 0)
                fightStateTimeName = "FightStateTimer" + mstrIdent; // beasts have no uid
            return;
        }
        if (fightStateTimeName.Length > 0)
            TimerManager.Destroy(fightStateTimeName);
        fightStateTimeName = "";
    }

    /// <summary>A fight begins or ends.</summary>
    protected virtual void OnFightState()
    {
        var fights = IsInFight;
        if (!IsInFly && !IsOnMount)
            OnWeaponState(fights);
        if (CNpcObject.bCanAttack(this) || this is CPlayerObject)
            ShowObjHP(fights);
        MoveState(mMoveState, force: true);
        ShowLine();
    }

    /// <summary>Its colours go as it falls: all of them, or some of a player, who gets up again.</summary>
    string Fallen => this is CNpcObject ? "Fallen" : "FallenPlayer";

    /// <summary>When it last struck the own role.</summary>
    float _struckRole = float.NegativeInfinity;
    internal bool HasJustStruckRole => Clock.Time - _struckRole < fightStateTime;
    bool _hasLine;

    /// <summary>A thin line sets off from all others who counts in the role's fight: a cool one itself, a warm one whom it has chosen and the few who strike it.</summary>
    internal void ShowLine()
    {
        _hasLine = IsInFight && !IsDead && (this is CRoleObject || CampManager.IsFoe(ObjectManager.mRole, this) && (Instance.Get<LockTargetControl>()?.LockTarget == this || StrikesRole()));
        var line = this is CRoleObject ? "OwnLine" : "FoeLine";
        if (_hasLine)
            EffectNode.ShowEffect(mFBX, line);
        else
            EffectNode.DisableEffect(mFBX, line);
    }

    bool StrikesRole()
    {
        const int most = 8;
        if (!HasJustStruckRole)
            return false;
        var others = 0;
        foreach (var o in ObjectManager.mObjects.Values)
            if (o._hasLine && o != this)
                others++;
        return others < most;
    }

    /// <summary>Weapons are in the hands in a fight, else on the back.</summary>
    internal void OnWeaponState(bool bInFight)
    {
        Hold(mLeftWeapon, bInFight ? AttachmentPoint.Slot.LeftWeapon : AttachmentPoint.Slot.LeftWeaponBack);
        Hold(mRightWeapon, bInFight ? AttachmentPoint.Slot.RightWeapon : AttachmentPoint.Slot.RightWeaponBack);
    }

    /// <summary>One that was just exchanged is back in its pool, for somebody else.</summary>
    void Hold(SceneObject? weapon, AttachmentPoint.Slot slot)
    {
        if (mFBX.Alive() is { } model && weapon.Alive()?.transform.IsBelow(model.transform) == true)
            AttachmentPoint.Attach(weapon, model, slot);
    }

    /// <summary>It fights for as long as this skill, and a little more.</summary>
    void FightStateTimer(string skillId)
    {
        if (Instance.Get<DSkillControl>()!.GetSkillData(skillId) is not { IsPeaceful: false } data)
            return;
        var seconds = fightStateTime + data.skillLifeTime;
        if (maxFightStateTime >= Clock.RealTime + seconds && TimerManager.IsHaveTimer(fightStateTimeName)) // the server may have ended it before
            return;
        maxFightStateTime = Clock.RealTime + seconds;
        TimerManager.AddTimer(fightStateTimeName, seconds, _fightIsOver ??= OnFightStateTimer);
        OnFightState();
    }

    void OnFightStateTimer(Args? args)
    {
        TimerManager.Destroy(fightStateTimeName);
        OnFightState();
    }

    /// <summary>The server lets it use a skill.</summary>
    public virtual void PlaySkill(string skillId, Vector3 pos, Vector3 dir)
    {
        if (mDynamicUnit is not { } body || IsDead)
            return;
        if (body.moving)
            body.Stop(useSkill: false);
        Instance.Get<DSkillControl>()!.PlaySkill(skillId, mFBX, pos, dir, this);
    }

    /// <summary>A skill begins.</summary>
    public virtual void CastSkill(string skillId)
    {
        FightStateTimer(skillId);
        StopMoveForSkill();
        DrawRibbons();
        mDynamicUnit?.SetRotation(Rotation);
        if (Instance.Get<DSkillControl>()!.GetSkillData(skillId) is { } data)
            SetSkillPublicCD(data);
    }

    /// <summary>Blades that can draw a ribbon do so now; it ends by itself.</summary>
    void DrawRibbons()
    {
        DrawRibbon(mLeftWeapon);
        DrawRibbon(mRightWeapon);

        static void DrawRibbon(SceneObject? weapon)
        {
            if (weapon.Alive()?.GetInChildren<WeaponTrailCreator>(inactive: true) is not { } blade)
                return;
            blade.sceneObject.SetActive(false);
            blade.sceneObject.SetActive(true);
        }
    }

    public virtual void FinishSkill(string skillId) => (mMoveState, lastMSType) = (false, MSType.None);

    public void SetSkillPublicCD(DSkillData data) => skillPublicCd = Math.Max(skillPublicCd, (float)Clock.RealTime + data.publicCoolDown);
    /// <summary>Seconds until skills give its animation back; negative afterwards.</summary>
    public float GetSkillPublicCD() => skillPublicCd <= 0 ? 0 : skillPublicCd - (float)Clock.RealTime;

    /// <summary>A skill hits it: the own role's at once, those of others when the server says so.</summary>
    /// <param name="hitType">A <see cref="SkillEntityHitType"/>.</param>
    public virtual void OnHit(uint hitIndex, int hitType, string skillId, CGameObject? attacker)
    {
        if (mFBX.Alive() is not { } model || Instance.Get<DSkillControl>()!.GetSkillData(skillId) is not { } data)
            return;
        EffectNode.ShowEffect(model, "effect8");
        if (data.hurtEffect > 0)
            ShowOn(model, data.hurtEffect, attacker);
        if (attacker is null && data.hurtAudio > 0)
            SoundControl.PlayObjectAudio(model, data.hurtAudio, bCGAudio: false);
        ReactToHit((SkillEntityHitType)hitType is not SkillEntityHitType.None and var type ? type : data.GetHitType(), model, skillId, attacker);
        DefendItself(attacker);
        if (this is CRoleObject && attacker is not null)
        {
            attacker._struckRole = Clock.Time;
            attacker.ShowLine();
        }
    }

    /// <summary>In full only where the own role has struck.</summary>
    /// <param name="attacker">Nobody: the own role.</param>
    void ShowOn(SceneObject model, int effect, CGameObject? attacker)
    {
        attacker ??= ObjectManager.mRole;
        var way = attacker is null ? default : (attacker.Position - Position) with { Y = 0 };
        _blow = way == default ? default : Vector3.Normalize(way);
        Instance.Get<DEffectControl>()!.CreateEffect(effect, model, Position, hasWeight: false, this, static (effect, on) =>
        {
            effect.SetLayerDeep(GameLayer.Layer_SkillEffect);
            effect.transform.localScale = new(on.Bulk);
            effect.Get<DEffectAgent>()?.StandBefore(on.Depth, on._blow);
        }, attacker);
    }

    /// <summary>From its middle to its skin.</summary>
    protected virtual float Depth => .4f;

    /// <summary>How much of a person's picture its own fills, at most all: the light of a blow must not hide a small beast.</summary>
    internal float Bulk
    {
        get
        {
            const float person = 2.1f, least = .9f;
            return PlateHeight is > 0 and var height ? Math.Clamp(height * height / (person * person), least, 1) : 1;
        }
    }

    /// <summary>The light of a blow goes at once.</summary>
    public void BreakEffect()
    {
        EffectNode.RemoveEffect(mFBX, "effect8");
        mFBX.Alive()?.GetInChildren<ObjectFlash>()?.ResetShineEff();
    }

    void ReactToHit(SkillEntityHitType type, SceneObject model, string skillId, CGameObject? attacker)
    {
        if (IsDead)
            return; // the blow was told after the death
        switch (type)
        {
            // Players stand firm, but not before a boss.
            case SkillEntityHitType.Normal when this is CNpcObject || CNpcObject.bBossNpc(attacker):
                Animators.SetParameter(model, AnimDefine.AP_HIT_NOR, ParameterKind.Trigger, []);
                break;
            case SkillEntityHitType.HitBack or SkillEntityHitType.HitFly:
                Instance.Get<DSkillControl>()!.StopSkill(skillId, model, this);
                Animators.PlayAgent(model, DAnimatorControl.CustomState.ActionLoop, AnimDefine.AC_ACTIONLOOP_HITBACK);
                break;
        }
    }

    /// <summary>A peaceful role may strike back at a player who attacks it.</summary>
    protected virtual void DefendItself(CGameObject? attacker) { }
}
