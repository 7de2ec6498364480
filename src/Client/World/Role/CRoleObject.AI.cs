namespace Vela.Client;

public partial class CRoleObject // what it does by itself
{
    public enum AIBehaviorType { Stop, AutoIdle, AutoFight, AutoAttack, AutoMove }
    public enum HangUpType { Play, Pause, Stop }

    const float HighAboveGround = .5f;

    AIEntity? mAIEntity;

    public AIBehaviorType aiBehaviorType { get; private set; }
    /// <summary>Whether it fights by itself until the player ends that.</summary>
    public HangUpType hangUpType { get; private set; } = HangUpType.Stop;

    public bool HangUp => hangUpType != HangUpType.Stop;
    public bool InAIStop => aiBehaviorType == AIBehaviorType.Stop;
    public bool InAIIdle => aiBehaviorType == AIBehaviorType.AutoIdle;
    public bool InAIFight => aiBehaviorType == AIBehaviorType.AutoFight;
    public bool InAIAttack => aiBehaviorType == AIBehaviorType.AutoAttack;
    public bool InAIMove => aiBehaviorType == AIBehaviorType.AutoMove;

    /// <summary>It has a body, or is alive again. Calls back when it can act.</summary>
    void InitAIBehavior(Action? done)
    {
        if (mVisualTrans.Alive()?.sceneObject is not { } root)
            return;
        mAIEntity = root.GetOrAdd<AIEntity>();
        mAIEntity.Init(this);
        done?.Invoke();
    }

    void UnInitAIBehavior()
    {
        if (mAIEntity.Alive() is not { } entity)
            return;
        AIStop();
        entity.UnInit();
        mAIEntity = null;
        hangUpType = HangUpType.Stop;
    }

    /// <summary>Leaves what it does for something else. False when it does that already.</summary>
    public bool EnterAIBehavior(AIBehaviorType type)
    {
        if (mAIEntity == null || type == aiBehaviorType)
            return false;
        aiBehaviorType = type;
        if (type != AIBehaviorType.Stop && mRoleControl.Alive() is { IsAutoMove: true } control)
            control.BreakFindPath();
        return true;
    }

    public void AIStop() => EnterAIBehavior(AIBehaviorType.Stop);

    public void AIIdle()
    {
        if (Instance.Get<FrameDriver>() is not { inCG: true })
            EnterAIBehavior(AIBehaviorType.AutoIdle);
    }

    /// <summary>Goes at the locked target and strikes until it is dead.</summary>
    public bool AIAttack() => !InAIAttack && CanAutoAttack() && EnterAIBehavior(AIBehaviorType.AutoAttack);

    public bool CanAutoAttack() => !IsDead && Instance.Get<LockTargetControl>()!.LockTarget is { IsDead: false } && CanMove() &&
        (!IsInFly || DiffHeight <= HighAboveGround) && !HangUp && mDynamicUnit is { moving: false };

    /// <summary>It looks for another target.</summary>
    public void ClearAITarget() { }

    public bool CanUseHangUp() => !IsDead && (!IsInFly || DiffHeight <= HighAboveGround);

    /// <summary>Fights all around until it is told otherwise, or ends that.</summary>
    public bool AutoFight(bool real)
    {
        if (!real)
        {
            AIIdle();
            return true;
        }
        if (!CanUseHangUp())
        {
            LogHelper.WarningFormat("*********** 设置自动挂机失败 - isDead: {0}, IsInFly: {1}", IsDead, IsInFly);
            return false;
        }
        EnterAIBehavior(AIBehaviorType.AutoFight);
        return true;
    }

    /// <summary>Fighting by itself begins, waits for the player or ends. False when it can't or does so already.</summary>
    public bool UseHangUp(HangUpType type)
    {
        if (type == HangUpType.Stop ? !HangUp : type == HangUpType.Pause && hangUpType != HangUpType.Play || !AutoFight(type == HangUpType.Play))
            return false;
        hangUpType = type;
        if (type == HangUpType.Stop)
            AutoFight(false);
        return true;
    }

    public static void ForceHangUp() => ObjectManager.mRole?.UseHangUp(HangUpType.Play);
}
