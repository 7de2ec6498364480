namespace Vela.Client;

public partial class CGameObject // skills, hits and the time after them
{
    const float fightStateTime = 5;
    const int InFight = 1;

    string fightStateTimeName = "";

    /// <summary>It fights, or did so a moment ago.</summary>
    public bool IsInFight => fightState == InFight || TimerManager.IsHaveTimer(fightStateTimeName);

    /// <summary>With its place in the scene it gets a timer of fights, and loses it with that.</summary>
    protected virtual void CreateState(bool flag)
    {
        if (flag)
        {
            if (fightStateTimeName.Length == 0)
                fightStateTimeName = "FightStateTimer" + mstrUid;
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
    }

    /// <summary>Weapons are in the hands in a fight, else on the back.</summary>
    protected void OnWeaponState(bool bInFight)
    {
        AttachmentPoint.Attach(mLeftWeapon, mFBX, bInFight ? AttachmentPoint.Slot.LeftWeapon : AttachmentPoint.Slot.LeftWeaponBack);
        AttachmentPoint.Attach(mRightWeapon, mFBX, bInFight ? AttachmentPoint.Slot.RightWeapon : AttachmentPoint.Slot.RightWeaponBack);
    }

    /// <summary>The server lets it use a skill.</summary>
    public virtual void PlaySkill(string skillId, Vector3 pos, Vector3 dir) { }

    /// <summary>A skill begins.</summary>
    public virtual void CastSkill(string skillId)
    {
        StopMoveForSkill();
        mDynamicUnit?.SetRotation(Rotation);
    }

    public virtual void FinishSkill(string skillId) => (mMoveState, lastMSType) = (false, MSType.None);

    /// <summary>A skill hits it.</summary>
    public virtual void OnHit(uint hitIndex, int hitType, string skillId, CGameObject? attacker) { }

    protected virtual void InitBuff() { }
    protected virtual void UnInitBuff() => DestroyAllBuffEffect();
    /// <summary>Shows the effects of the state that the server names.</summary>
    protected void SetBuffID() { }
    protected void DestroyAllBuffEffect() { }
}
