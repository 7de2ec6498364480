/*
 * Each fixed step draws the object towards the target's place plus the offset, and its angles
 * towards the target's. Every axis has its own damped spring, whose speed is kept in the fields
 * from step to step; without a living target the object stays as it is.
 */
namespace Vela.Client;

/// <summary>Follows somebody smoothly, beside their place, and looks where they look.</summary>
public sealed class FollowBehavior : Script
{
    Vector3 _speed;
    float _turnSpeed, _tiltSpeed;

    public Transform? target { get; set; }
    /// <summary>Along the axes of the world.</summary>
    public Vector3 offset { get; set; }

    // In how many seconds it catches up.
    public float posSmoothTime { get; set; } = .5f;
    public float rotSmoothTime { get; set; } = .5f;
    public float tiltSmoothTime { get; set; } = .5f;
    public bool useRotSmooth { get; set; } = true;
    public bool useTileSmooth { get; set; } = true;

    protected override void FixedStep()
    {
        if (target.Alive() is not { } followed)
            return;
        var (at, to) = (transform.position, followed.position + offset);
        transform.position = new(Near(at.X, to.X, ref _speed.X), Near(at.Y, to.Y, ref _speed.Y), Near(at.Z, to.Z, ref _speed.Z));
        var (angles, wanted) = (transform.eulerAngles, followed.eulerAngles);
        // An angle that isn't smoothed is set to 0, not to the target's; roll is 0 in either case.
        transform.rotation = Rotation.FromEuler(
            useTileSmooth ? Turn(angles.X, wanted.X, ref _tiltSpeed, tiltSmoothTime) : 0,
            useRotSmooth ? Turn(angles.Y, wanted.Y, ref _turnSpeed, rotSmoothTime) : 0, 0);
    }

    float Near(float at, float to, ref float speed) => MathUtils.SmoothDamp(at, to, ref speed, posSmoothTime, Clock.FixedDelta);

    /// <summary>
    /// Takes the short way round: from 350 to 10 degrees the difference is 20, so it aims at 370.
    /// </summary>
    static float Turn(float at, float to, ref float speed, float time) =>
        MathUtils.SmoothDamp(at, at + MathUtils.DeltaAngle(at, to), ref speed, time, Clock.FixedDelta);
}
