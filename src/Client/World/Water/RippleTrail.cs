namespace Vela.Client;

/// <summary>Leaves rings on the water: now and then while it rests, and one after the other on its way.</summary>
public sealed class RippleTrail : Script
{
    const float Pause = 1.1f, Apart = 1.6f;

    Vector3 _last;
    float _next;

    protected override void Frame()
    {
        var place = transform.position;
        if (Clock.Time < _next && Vector3.DistanceSquared(place, _last) < Apart * Apart || WaterScript.SurfaceAt(place) is not { } surface)
            return;
        (_last, _next) = (place, Clock.Time + Pause);
        Ripple.CreateRippleGameObject(place with { Y = surface });
    }
}
