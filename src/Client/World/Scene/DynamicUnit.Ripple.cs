/*
 * Keeps a ripple effect on a unit while it stands in water. The unit's Update calls UpdateRipple,
 * which reads the surface anew once the unit has moved far enough, then requests or drops the
 * effect. Creation ends in a callback, so a ticket number tells a current answer from an outdated
 * one.
 */
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client;

public sealed partial class DynamicUnit // waves around whoever stands in water
{
    const int RippleEffect = 32409;
    const float FarEnough = .25f;

    SceneObject? rippleEffect;
    bool bInInitRipple;
    int _rippleTicket;
    Vector3 _lookedFrom;

    /// <summary>It stands in water that it can wade through.</summary>
    public bool IsInWater => visible && surfaceType == SurfaceType.Water && !isFly && GetYMoveHeight() < Landed;

    void UpdateRipple()
    {
        if (ins == null || bInInitRipple)
            return;
        // Those who go wherever the server tells them test no step.
        if (Vector3.DistanceSquared(position, _lookedFrom) > FarEnough * FarEnough)
            (_lookedFrom, surfaceType) = (position, NavGrid.GetNearestCellInWorld(position).surfaceType);
        // Both true or both false means the effect already fits; on a mismatch a live effect goes
        // and a missing one is requested.
        if (IsInWater == rippleEffect.IsAlive())
            return;
        if (rippleEffect.IsAlive())
            DropRipple();
        else
            InitRipple();
    }

    void InitRipple()
    {
        bInInitRipple = true;
        var ticket = ++_rippleTicket;
        Instance.Get<DEffectControl>()?.CreateEffect(RippleEffect, ins, Vector3.Zero, hasWeight: false, effect =>
        {
            if (ticket != _rippleTicket || !IsInWater)
                Instance.Get<DEffectControl>()?.DestroyEffect(RippleEffect, effect); // it comes too late
            else
            {
                rippleEffect = effect;
                effect.SetActive(true);
            }
            // An outdated callback leaves the flag alone, since a newer request may still be
            // waiting on it.
            if (ticket == _rippleTicket)
                bInInitRipple = false;
        });
    }

    void DropRipple()
    {
        _rippleTicket++;
        Instance.Get<DEffectControl>()?.DestroyEffect(RippleEffect, rippleEffect.Alive());
        (rippleEffect, bInInitRipple, _lookedFrom) = (null, false, default);
    }
}
