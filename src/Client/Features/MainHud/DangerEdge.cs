namespace Vela.Client;

/// <summary>The edge of the picture beats red while the role is about to fall.</summary>
public sealed class DangerEdge : Script
{
    const float Below = .3f, BeatsPerSecond = 1.4f, Weakest = .35f;

    CanvasGroup _group = null!;

    protected override void Created() => (_group = Get<CanvasGroup>()!).alpha = 0;

    protected override void Frame()
    {
        var health = ObjectManager.mRole is { IsDead: false, mMaxHP: > 0 } role ? role.mHp / (float)role.mMaxHP : 1;
        _group.alpha = health >= Below ? 0 : (1 - health / Below / 2) * (Weakest + (1 - Weakest) * (.5f + .5f * MathF.Cos((float)(Clock.RealTime * BeatsPerSecond % 1) * MathF.Tau)));
    }
}
