namespace Vela.Client;

/// <summary>Flies straight to somebody or somewhere, and then tells that it has arrived.</summary>
public sealed class Bullet : Script
{
    /// <summary>Where a body is hit, above its place.</summary>
    const float OffsetY = 1.8f;

    bool inited, _flies;

    /// <summary>Where it starts, in its own frame.</summary>
    [Authored] public Vector3 mOffsetPos { get; set; }
    [Authored] public bool bSetOffsetY { get; set; } = true;
    /// <summary>It flies to <see cref="mTarget"/>, or straight ahead without one; otherwise to <see cref="mTarVec"/>.</summary>
    [Authored] public bool TargetIsObj { get; set; } = true;
    [Authored] public float Speed { get; set; } = 35;
    /// <summary>How far ahead it flies without a target.</summary>
    [Authored] public float mfAttackDistance { get; set; } = 10;
    [Authored] public bool AutoDestory { get; set; } = true;

    public CGameObject? mTarget { get; set; }
    public Vector3 mTarVec { get; set; }
    /// <summary>Called once.</summary>
    public Action? Complete { get; set; }
    /// <inheritdoc cref="Complete"/>
    public Action<CGameObject?>? CompleteWithParams { get; set; }

    protected override void FirstFrame() => Begin();

    /// <summary>Once more, after it has flown.</summary>
    public void ReStart()
    {
        if (inited)
            Begin();
    }

    void Begin()
    {
        if (bSetOffsetY)
            transform.position += Vector3.UnitY * OffsetY;
        transform.position = GetNoTargetDist(transform.rotation, transform.position, mOffsetPos);
        if (TargetIsObj && mTarget is { } target)
            mTarVec = target.Position + Vector3.UnitY * OffsetY;
        else if (TargetIsObj && mTarVec == Vector3.Zero)
            mTarVec = GetNoTargetDist(transform, mfAttackDistance);
        transform.LookAt(mTarVec);
        (inited, _flies) = (true, true);
    }

    protected override void Frame()
    {
        if (!_flies)
            return;
        var step = Clock.Delta * Speed;
        var isThere = MathUtils.Distance2D(transform.position, mTarVec) <= step;
        if (!isThere)
            transform.position += transform.forward * step;
        else
            Arrive();
    }

    void Arrive()
    {
        _flies = false;
        transform.position = mTarVec;
        var (done, doneWith, target) = (Complete, CompleteWithParams, mTarget);
        OnCached();
        Tell(nameof(Complete), () => done?.Invoke());
        Tell(nameof(CompleteWithParams), () => doneWith?.Invoke(target));
        if (!AutoDestory || !this.IsAlive())
            return;
        transform.SetParent(null);
        sceneObject.SetActive(false);
    }

    void Tell(string what, Action call)
    {
        try
        {
            call();
        }
        catch (Exception e)
        {
            EngineObject.Destroy(this);
            LogHelper.Error($"{what}  Error::{e}");
        }
    }

    /// <summary>It goes back to its pool.</summary>
    public void OnCached() => (Complete, CompleteWithParams, mTarget) = (null, null, null);

    public void Reset() => (bSetOffsetY, mTarVec, TargetIsObj, AutoDestory, Speed, mfAttackDistance, mTarget) = (true, Vector3.Zero, true, true, 35, 10, null);

    public static Vector3 GetNoTargetDist(Transform? from, float distance) =>
        from.Alive() is { } t ? GetNoTargetDist(t.rotation, t.position, new(0, OffsetY, distance)) : Vector3.Zero;

    public static Vector3 GetNoTargetDist(Quaternion rotation, Vector3 position, Vector3 offset) => position + Vector3.Transform(offset, rotation);
}
