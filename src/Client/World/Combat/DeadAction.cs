namespace Vela.Client;

/// <summary>What a model does when its owner dies, beside its clip.</summary>
public interface IDeadAction
{
    void Rever();
    void Break();
}

/// <inheritdoc cref="IDeadAction"/>
public class DeadAction : Script, IDeadAction
{
    /// <summary>The model is as it was.</summary>
    public virtual void Rever() { }
    /// <summary>Its owner dies.</summary>
    public virtual void Break() { }
}

/// <summary>The body flies off, away from the player's role.</summary>
public sealed class HitFlyAction : DeadAction
{
    const float MoreByChance = 2;

    Vector3? _home;

    /// <summary>How far it flies at least.</summary>
    [Authored] public float endOffset { get; set; }
    [Authored] public Curve? posCurve { get; set; }
    [Authored] public float time { get; set; } = .5f;

    protected override void Enabled() => Rever();
    protected override void Disabled() => Rever();

    /// <summary>Models are used again: the next owner begins where this one stood.</summary>
    public override void Rever()
    {
        base.Rever();
        Tween.KillAll(transform);
        if (_home is { } home)
            transform.localPosition = home;
        _home = null;
    }

    public override void Break()
    {
        base.Break();
        Rever();
        _home = transform.localPosition;
        var way = (ObjectManager.mRole?.Forward ?? -transform.forward) * (Chance.Range(0, MoreByChance) + endOffset);
        if (transform.parent.Alive() is { } body)
            way = Vector3.Transform(way, Quaternion.Inverse(body.rotation));
        transform.LocalMoveTo(_home.Value + way, time).Ease(posCurve);
    }
}

/// <summary>Tells when a model has nearly played its death, and when it leaves it.</summary>
public sealed class DeadBehaviour : StateBehaviour
{
    const float NearlyOver = .9f;

    bool bStopCheck;

    public Action? callAction { get; set; }

    protected override void Enter(Animator animator, in AnimatorStateInfo state, int layer) => (bStopCheck, animator.speed) = (false, 1);

    protected override void Update(Animator animator, in AnimatorStateInfo state, int layer)
    {
        if (bStopCheck || state.NormalizedTime <= NearlyOver || callAction is null)
            return;
        bStopCheck = true;
        callAction();
    }

    protected override void Exit(Animator animator, in AnimatorStateInfo state, int layer) => callAction?.Invoke();
}
