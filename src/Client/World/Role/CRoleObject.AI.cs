namespace Vela.Client;

public partial class CRoleObject // what it does by itself
{
    public enum AIBehaviorType { Stop, AutoIdle, AutoFight, AutoAttack, AutoMove }

    const float HighAboveGround = .5f;

    AIEntity? mAIEntity;

    public AIBehaviorType aiBehaviorType { get; private set; }

    /// <summary>Where it last began to fight all around.</summary>
    public Vector3 HuntStart { get; private set; }

    public bool InAIStop => aiBehaviorType == AIBehaviorType.Stop;
    public bool InAIIdle => aiBehaviorType == AIBehaviorType.AutoIdle;
    public bool InAIFight => aiBehaviorType == AIBehaviorType.AutoFight;
    public bool InAIAttack => aiBehaviorType == AIBehaviorType.AutoAttack;
    public bool InAIMove => aiBehaviorType == AIBehaviorType.AutoMove;

    static LockTargetControl Locks => Instance.Get<LockTargetControl>()!;

    /// <summary>It has a body, or is alive again. Calls back when it can act.</summary>
    void InitAIBehavior(Action? done)
    {
        InitAutoDrug();
        if (mVisualTrans.Alive()?.sceneObject is not { } root)
            return;
        if (mAIEntity == null)
        {
            mAIEntity = root.GetOrAdd<AIEntity>();
            mAIEntity.Init(this);
            aiBehaviorType = AIBehaviorType.Stop; // whatever it did with another body
        }
        ReadIdleTimes();
        done?.Invoke();
    }

    /// <summary>It is dead, or goes.</summary>
    void UnInitAIBehavior()
    {
        UninitAutoDrug();
        if (mAIEntity.Alive() is not { } entity)
            return;
        AIStop();
        entity.UnInit();
        mAIEntity = null;
        ShowHangUpMovie(false);
        ShowAutoFindMovie(false);
        mPlayerMainPanel.Alive()?.UseAutoFight(false);
        hangUpType = HangUpType.Stop;
    }

    /// <summary>Leaves what it does for something else. False when it does that already.</summary>
    public bool EnterAIBehavior(AIBehaviorType type)
    {
        if (mAIEntity.Alive() is not { } entity || type == aiBehaviorType)
            return false;
        if (!InAIStop)
            ExitAIBehavior(aiBehaviorType);
        if (type == AIBehaviorType.Stop)
        {
            LeavePath();
            return true;
        }
        if (!entity.Enter(EntityType(type)))
            return false;
        aiBehaviorType = type;
        switch (type)
        {
            case AIBehaviorType.AutoIdle:
                BeginIdle(entity.idleWorkingData!);
                break;
            case AIBehaviorType.AutoFight:
                HuntStart = Position;
                ClearAITarget();
                if (!LockTargetControl.IsGreat(Locks.LockTarget)) // a boss is fought because the player has chosen him
                    Locks.ClearLockTarget();
                LeavePath();
                ShowAutoFindMovie(false);
                ShowHangUpMovie(true);
                break;
            case AIBehaviorType.AutoAttack:
                ClearAITarget();
                (entity.attackWorkingData!.hasStruck, StrikesBack) = (false, false);
                LeavePath();
                break;
            case AIBehaviorType.AutoMove:
                ShowHangUpMovie(false);
                ShowAutoFindMovie(true);
                break;
        }
        return true;
    }

    static AIEntity.AIType EntityType(AIBehaviorType type) => type switch
    {
        AIBehaviorType.AutoIdle => AIEntity.AIType.IdleAI,
        AIBehaviorType.AutoFight => AIEntity.AIType.FightAI,
        AIBehaviorType.AutoAttack => AIEntity.AIType.AttackAI,
        AIBehaviorType.AutoMove => AIEntity.AIType.FindAI,
        _ => AIEntity.AIType.None,
    };

    /// <summary>False when it does something else.</summary>
    public bool ExitAIBehavior(AIBehaviorType type)
    {
        if (mAIEntity.Alive() is not { } entity || !entity.Exit(EntityType(type)))
            return false;
        aiBehaviorType = AIBehaviorType.Stop;
        switch (type)
        {
            case AIBehaviorType.AutoFight:
                ClearAITarget();
                Locks.ClearLockTarget();
                ShowHangUpMovie(false);
                break;
            case AIBehaviorType.AutoAttack:
                ClearAITarget();
                break;
            case AIBehaviorType.AutoMove:
                LeavePath();
                ShowAutoFindMovie(false);
                break;
        }
        return true;
    }

    /// <summary>It goes nowhere by itself any more, and the next way begins on foot.</summary>
    void LeavePath()
    {
        BreakPath();
        (_autoMoveType, _autoMoveMode) = (AutoMoveType.Move, AutoMoveMode.FOOT);
    }

    /// <summary>Whoever still wants to get there, or at a foe, finds another way as soon as it can.</summary>
    void BreakPath()
    {
        if (mRoleControl.Alive() is { } control && (control.IsAutoMove || FindRoadTool.isAutoMoving))
            control.BreakFindPath();
    }

    /// <summary>The player moves it.</summary>
    public void AIStop()
    {
        if (!EnterAIBehavior(AIBehaviorType.Stop))
            LeavePath(); // on which a tap has sent it
    }

    public void AIIdle()
    {
        if (Instance.Get<FrameDriver>() is not { inCG: true })
            EnterAIBehavior(AIBehaviorType.AutoIdle);
    }

    /// <summary>Goes at the locked target and strikes until it is dead.</summary>
    public bool AIAttack() => !InAIAttack && CanAutoAttack() && EnterAIBehavior(AIBehaviorType.AutoAttack);

    /// <summary>Whoever has only struck back ends with those who are upon him, and before a boss.</summary>
    public bool HasHuntedEnough(CGameObject? next) => InAIAttack && StrikesBack
        && !(next is not null && !CNpcObject.bCheckBoss(next) && MathUtils.Distance2D(next.Position, Position) < UponIt && (next is not CNpcObject { mNpcInfo.Initiative: 0 } || next.mHp < next.mMaxHP));

    public bool CanAutoAttack() => !IsDead && Locks.LockTarget is { IsDead: false } && CanMove() && !IsHighUp && !HangUp && mDynamicUnit is { moving: false };

    bool IsHighUp => IsInFly && DiffHeight > HighAboveGround;

    /// <summary>No way leads to its target: it takes a breath, and when it fights by itself, somebody else.</summary>
    public void OnNoWay()
    {
        if (InAIFight)
            Locks.SwitchLockTarget(this, Vela.Skill.SkillTargetType.Enemy);
        if ((InAIFight ? mAIEntity.Alive()?.fightWordingData : InAIAttack ? mAIEntity.Alive()?.attackWorkingData : null) is { } data)
            data.sleepFrame = 0;
    }

    /// <summary>It looks for another target.</summary>
    public void ClearAITarget()
    {
        mAIEntity.Alive()?.attackWorkingData?.Clear();
        mAIEntity.Alive()?.fightWordingData?.Clear();
    }
}
