namespace Vela.Client;

/// <summary>On the mark of a blow that spares whoever stands still: a role that strikes on after one press holds its breath, and goes on once the mark has gone. Auto knows no better.</summary>
public sealed class HeldBreath : Script
{
    const string GoesOn = nameof(HeldBreath);
    /// <summary>The blow falls as the mark goes.</summary>
    const float SecondsToGoOn = .5f;

    bool _isNew;
    CGameObject? _foe;

    [Authored] public float radius { get; set; } = 14;

    protected override void Enabled() => (_isNew, _foe) = (true, null); // it comes from a pool, and has its place later

    protected override void LateFrame()
    {
        if (_isNew && ObjectManager.mRole is { IsDead: false, HangUp: false } role && Vector3.Distance(role.Position, transform.position) < radius)
        {
            if (role.InAIAttack)
                _foe = Instance.Get<LockTargetControl>()!.LockTarget;
            role.AIIdle();
        }
        _isNew = false;
    }

    protected override void Disabled()
    {
        if (_foe is { } foe)
            TimerManager.AddDelayTimer(GoesOn, SecondsToGoOn, _ =>
            {
                if (ObjectManager.mRole is { InAIIdle: true, HangUp: false } role && Instance.Get<LockTargetControl>()!.LockTarget == foe)
                    role.AIAttack();
            });
        _foe = null;
    }
}
