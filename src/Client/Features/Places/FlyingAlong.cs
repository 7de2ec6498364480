/*
 * Moves a flock between its home and a flying role, and switches between its circling and its
 * accompanying object. LateFrame does it all: _company climbs from 0 to 1 in 1.6 seconds while a
 * flying role is near and falls back as slowly afterwards. At 0 the flock is at home and nothing
 * is moved.
 */
namespace Vela.Client;

/// <summary>Birds that circle, and keep a flying role company as long as it is near their place.</summary>
public sealed class FlyingAlong : Script
{
    const float Near = 42, SecondsToComeUp = 1.6f;

    Vector3 _home, _speed;
    Quaternion _usual;
    float _company;

    [Authored] public SceneObject? circling { get; set; }
    [Authored] public SceneObject? along { get; set; }
    /// <summary>Beside, above and ahead of whom they accompany.</summary>
    [Authored] public Vector3 place { get; set; } = new(0, 1.2f, 1);

    protected override void FirstFrame() => (_home, _usual) = (transform.position, transform.rotation);

    protected override void LateFrame()
    {
        // Height doesn't count: the body is measured as if it flew level with the home.
        var role = ObjectManager.mRole is { IsInFly: true, mVisualTrans: { } body } && body.IsAlive() && Vector3.Distance(body.position with { Y = _home.Y }, _home) < Near ? body : null;
        if (role is null && _company == 0)
            return;
        var before = _company;
        _company = Math.Clamp(_company + Clock.Delta / (role is null ? -SecondsToComeUp : SecondsToComeUp), 0, 1);
        // True when company starts and when it has run out, so the objects are switched only then.
        if (before == 0 || _company == 0)
        {
            circling.Alive()?.SetActive(_company == 0);
            along.Alive()?.SetActive(_company > 0);
        }
        if (_company == 0)
        {
            (transform.position, transform.rotation) = (_home, _usual);
            return;
        }
        if (role is null)
        {
            transform.position += _speed * Clock.Delta + new Vector3(0, 2 * Clock.Delta, 0); // they part
            return;
        }
        var aim = role.position + Vector3.Transform(place, role.rotation);
        var from = transform.position;
        // The exponential keeps the pace alike at any frame rate; at full company a frame of .02
        // seconds covers about 11 percent of the way.
        transform.position = Vector3.Lerp(from, aim, 1 - MathF.Exp(-Clock.Delta * (1 + 5 * _company)));
        transform.rotation = Quaternion.Slerp(transform.rotation, role.rotation, 1 - MathF.Exp(-Clock.Delta * 4));
        // A frame without time would divide by zero; the last speed stays for the parting.
        if (Clock.Delta > 0)
            _speed = (transform.position - from) / Clock.Delta;
    }
}
