namespace Vela.Client;

/// <summary>On the mark of a blow that spares whoever stands still: a role that strikes on after one press stops, until its player wants it to. Auto knows no better.</summary>
public sealed class HeldBreath : Script
{
    bool _isNew;

    [Authored] public float radius { get; set; } = 14;

    protected override void Enabled() => _isNew = true; // it comes from a pool, and has its place later

    protected override void LateFrame()
    {
        if (_isNew && ObjectManager.mRole is { IsDead: false, HangUp: false } role && Vector3.Distance(role.Position, transform.position) < radius)
            role.AIIdle();
        _isNew = false;
    }
}
