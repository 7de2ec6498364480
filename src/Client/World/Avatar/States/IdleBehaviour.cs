namespace Vela.Client;

// What states of an animation tell: somebody enters, goes on, leaves.
public delegate void AnimatorEnter();
public delegate void AnimatorUpdate();
public delegate void AnimatorExit();

/// <summary>Whoever stands still begins afresh: at the usual speed, with nothing left that it was told before.</summary>
public sealed class IdleBehaviour : StateBehaviour
{
    public AnimatorEnter? OnAnimatorIdleEnter { get; set; }
    public AnimatorUpdate? OnAnimatorIdleUpdate { get; set; }
    public AnimatorExit? OnAnimatorIdleExit { get; set; }

    protected override void Enter(Animator animator, in AnimatorStateInfo state, int layer)
    {
        animator.speed = 1;
        OnAnimatorIdleEnter?.Invoke();
        animator.ResetSwitches();
    }

    protected override void Update(Animator animator, in AnimatorStateInfo state, int layer) => OnAnimatorIdleUpdate?.Invoke();
    protected override void Exit(Animator animator, in AnimatorStateInfo state, int layer) => OnAnimatorIdleExit?.Invoke();
}

/// <summary>Who has stood for a while stretches, or does whatever its controller has for the parameter "Time".</summary>
public sealed class NpcIdleBehaviour : StateBehaviour
{
    const int Shortest = 10, Longest = 19;

    static readonly int Time = Animator.Hash("Time");

    /// <summary>Seconds that it stands before it does so, and has stood.</summary>
    float IdleTime, ctime;

    protected override void Enter(Animator animator, in AnimatorStateInfo state, int layer)
    {
        (ctime, IdleTime) = (0, Chance.Range(Shortest, Longest + 1));
        animator.SetFloat(Time, 0);
    }

    protected override void Update(Animator animator, in AnimatorStateInfo state, int layer)
    {
        ctime += Clock.Delta;
        if (ctime > IdleTime)
            animator.SetFloat(Time, ctime);
    }
}

/// <summary>Tells when the own role begins to run, and when it stops.</summary>
public sealed class RunBehaviour : StateBehaviour
{
    public bool bOpenDustEff { get; set; } = true;
    public bool bMyRole { get; set; }
    public AnimatorEnter? animatorEnter { get; set; }
    public AnimatorUpdate? animatorUpdate { get; set; }
    public AnimatorExit? animatorExit { get; set; }

    protected override void Enter(Animator animator, in AnimatorStateInfo state, int layer)
    {
        if (bMyRole && bOpenDustEff)
            animatorEnter?.Invoke();
    }

    protected override void Update(Animator animator, in AnimatorStateInfo state, int layer) => animatorUpdate?.Invoke();

    protected override void Exit(Animator animator, in AnimatorStateInfo state, int layer)
    {
        if (animator.GetState().NameHash != state.NameHash) // else it only runs on with another clip
            animatorExit?.Invoke();
    }
}

/// <summary>Tells when somebody begins to gather, or does something else that lasts, and when it ends.</summary>
public sealed class CollectionBehaviour : StateBehaviour
{
    public AnimatorEnter? CollectionEnter { get; set; }
    public AnimatorExit? CollectionExit { get; set; }

    protected override void Enter(Animator animator, in AnimatorStateInfo state, int layer) => CollectionEnter?.Invoke();
    protected override void Exit(Animator animator, in AnimatorStateInfo state, int layer) => CollectionExit?.Invoke();
}

/// <summary>Knows whether somebody who mounts has done so.</summary>
public sealed class RideUpBehaviour : StateBehaviour
{
    public bool rideEnd { get; private set; }

    protected override void Enter(Animator animator, in AnimatorStateInfo state, int layer) => rideEnd = false;
}
