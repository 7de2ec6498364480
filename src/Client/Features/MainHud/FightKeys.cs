/*
 * Fades a CanvasGroup between full and .3: every half second IsNeeded decides which, and the
 * frames between move the alpha towards that answer.
 */
namespace Vela.Client;

/// <summary>The keys to fight with: they step back where there is nobody to fight.</summary>
public sealed class FightKeys : Script
{
    const float Calm = .3f, LooksAgain = .5f, PerSecond = 3;

    CanvasGroup _group = null!;
    double _looksNext;
    bool _isNeeded = true;

    protected override void Created() => _group = Get<CanvasGroup>()!;

    protected override void Frame()
    {
        if (Clock.RealTime >= _looksNext)
            (_looksNext, _isNeeded) = (Clock.RealTime + LooksAgain, IsNeeded());
        var wanted = _isNeeded ? 1 : Calm;
        // The clamp allows one step at most and lands exactly on the wanted value, which ends the
        // fade; from 1 to .3 takes .7 / 3, about .23 seconds.
        if (_group.alpha != wanted)
            _group.alpha = Math.Clamp(wanted, _group.alpha - Clock.RealDelta * PerSecond, _group.alpha + Clock.RealDelta * PerSecond);
    }

    bool IsNeeded() => GuidePanel.PointsInto(transform) || ObjectManager.mRole is not { IsInFight: false, HangUp: false } role || Instance.Get<LockTargetControl>()?.LockTarget is not null
        || role.MeetsFoe(static other => other is not CNpcObject { mNpcInfo.sScript: ObjPropDefine.ScriptSafeAreaNpc });
}
