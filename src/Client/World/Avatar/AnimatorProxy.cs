namespace Vela.Client;

/// <summary>Fires triggers of an animation that isn't one of the figures' own, and tells what it plays.</summary>
public sealed class AnimatorProxy : Script
{
    public enum StateT { Idle, Run, Action }

    Animator? _animator;
    HashSet<int>? parameters;
    Dictionary<StateT, string>? clipNames;

    public bool bAnimatorInited => _animator.Alive() is { IsReady: true };

    protected override void FirstFrame() => Init();
    protected override void Destroyed() => Clear();

    public void Init()
    {
        _animator = sceneObject.GetInChildren<Animator>(inactive: true);
        if (_animator.Alive() is not { controller: not null } found)
            return;
        parameters ??= [.. found.parameters.Select(static p => p.Hash)];
        clipNames ??= new() { [StateT.Action] = "default", [StateT.Idle] = "IdleT0", [StateT.Run] = "RunT0" };
    }

    public void Clear() => (parameters, clipNames) = (null, null);

    public Animator? GetAnimator() => _animator.Alive();

    public void ResetAnimator()
    {
        if (bAnimatorInited)
            _animator!.speed = 1;
    }

    /// <summary>Fires a trigger that the animation has; one for meeting somebody gives way to it.</summary>
    public void PlayAnim(int hash, ParameterKind kind, SceneObject? who)
    {
        if (parameters is null or { Count: 0 })
            Init();
        if (kind != ParameterKind.Trigger || parameters?.Contains(hash) != true)
            return;
        if (!bAnimatorInited)
        {
            Init();
            LogHelper.WarningFormat("animator is null or not initialized,so can't play animatinon {0}", ActionName.GetClipName(hash));
            return;
        }
        _animator!.ResetTrigger(ActionName.AC_INTERACTIVE);
        _animator.SetTrigger(hash);
    }

    public void PlayAnim(int hash, ParameterKind kind, bool on)
    {
        if (kind == ParameterKind.Bool && bAnimatorInited)
            _animator!.SetBool(hash, on);
    }

    /// <summary>Whether it plays a state with this tag, or moves.</summary>
    public bool IsPlayingAnimTag(string tag) =>
        bAnimatorInited && (tag == ActionName.ANIMTAG_MOVE ? _animator!.GetBool(ActionName.AC_MoveState) : _animator!.GetState().Tag == tag);
}

/// <summary>Whoever is hidden and shown again begins its state anew.</summary>
public sealed class AnimatorReplay : Script
{
    [Authored] public Animator? animator { get; set; }

    protected override void FirstFrame() => animator = animator.Alive() ?? Get<Animator>();

    protected override void Disabled()
    {
        if (animator.Alive() is { controller: not null } played)
            played.Play(played.GetState().NameHash, layer: 0);
    }
}
