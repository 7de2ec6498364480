namespace Vela.Client;

public partial class CRoleObject // nobody stands there and lets itself be eaten
{
    const string StrikeBackTimer = "StrikeBack";
    const float SecondsToStrikeBack = 1.5f;

    /// <summary>It strikes because it was struck: it ends with those who are upon it, whatever its tasks want.</summary>
    public bool StrikesBack { get; internal set; }

    /// <summary>The player has a moment to do something else. Bosses wait for his hand.</summary>
    void StrikeBackSoon(CGameObject attacker)
    {
        if (MayStrikeBack(attacker) && !TimerManager.IsHaveTimer(StrikeBackTimer))
            TimerManager.AddDelayTimer(StrikeBackTimer, SecondsToStrikeBack, _ =>
            {
                if (ObjectManager.mRole != this || !MayStrikeBack(attacker) || attacker.mFBX.Alive() is not { activeInHierarchy: true })
                    return;
                if (Locks.LockTarget is not { IsInFight: true }) // he may only look at a boss
                    Locks.SetLockTarget(attacker, tell: true);
                if (CNpcObject.bCheckBoss(Locks.LockTarget))
                    mPlayerMainPanel.Alive()?.RemindOfAttack(after: 0);
                else if (Locks.LockTarget is CNpcObject)
                    StrikesBack = AIAttack();
            });
    }

    bool MayStrikeBack(CGameObject attacker) =>
        attacker is CNpcObject { IsDead: false } && CampManager.IsFoe(this, attacker) && InAIIdle && !HangUp && !IsInFly && !followState
        && mPlayerMainPanel.Alive() is { bInCatch: false } && (UIManager.ScreenUse & ScreenUse.Story) == 0;
}
