/*
 * Moves a companion after its owner with eased motion. Reset names the owner and must run first,
 * as it makes and starts the two followers; each fixed step then calls MoveFlow if the companion
 * is farther away than maxDis, and turns it to the owner. One follower eases the place, the other
 * the point looked at. MoveFlow also carries the owner's heading and last place from call to call.
 */
namespace Vela.Client;

/// <summary>Keeps the model of a companion near its owner, and has it look there.</summary>
public sealed class MarkFollow : Script
{
    const float HeadingGain = 5;

    [Authored] public float maxDis { get; set; } = .8f;
    [Authored] public float smoothingTimeForPosFollow { get; set; } = .2f;
    [Authored] public float predictionForPosFollow { get; set; } = .7f;
    [Authored] public float smoothingTimeForLookFollow { get; set; } = .1f;
    [Authored] public float predictionForLookFollow { get; set; }

    Transform? player;
    SmoothFollowerObj? posFollow, lookFollow;
    Vector3 positionVector, lookVector, lastVelocityDir, lastPos;

    /// <summary>Runs after a moving point, without haste.</summary>
    /// <param name="smoothingTime">In seconds.</param>
    /// <param name="prediction">How far it aims ahead of the point, in seconds of its way.</param>
    public sealed class SmoothFollowerObj(float smoothingTime, float prediction = 1)
    {
        Vector3 TargetPositionTpl, position, velocity;

        public Vector3 Update(Vector3 target, float dt, bool reset = false)
        {
            if (reset)
            {
                (TargetPositionTpl, position, velocity) = (target, target, default);
                return position;
            }
            // Also keeps the division below from a time of zero.
            if (dt <= 0)
                return position;
            var way = (target - TargetPositionTpl) / dt;
            TargetPositionTpl = target;
            // The share of the new velocity taken in this step, at most 1. With smoothingTime .2
            // and dt .02 it is .1. If the target goes from 0 to .1, its way is 5 a second; with
            // prediction .7 the aim is 3.6, so a follower at rest on 0 gets velocity .36 and moves
            // to .0072.
            var part = smoothingTime > dt ? dt / smoothingTime : 1;
            velocity = velocity * (1 - part) + (target + way * prediction - position) * part;
            return position += velocity * dt;
        }

        public Vector3 GetPosition() => position;
        public Vector3 GetVelocity() => velocity;
    }

    /// <summary>From now on it follows this owner; nobody for none.</summary>
    public void Reset(Transform? target)
    {
        player = target;
        if (target == null)
            return;
        posFollow ??= new(smoothingTimeForPosFollow, predictionForPosFollow);
        lookFollow ??= new(smoothingTimeForLookFollow, predictionForLookFollow);
        // Starts at the companion's own place, so that it eases towards the owner instead of
        // jumping there.
        posFollow.Update(transform.position, 0, reset: true);
        lookFollow.Update(target.position, 0, reset: true);
        (positionVector, lookVector) = (new(0, .5f, 1.7f), new(0, 0, 1.5f));
        (lastVelocityDir, lastPos) = (target.forward, target.position);
    }

    protected override void FixedStep()
    {
        if (player.Alive() is not { } owner)
            return;
        if (Vector3.Distance(transform.position, owner.position) > maxDis)
            MoveFlow();
        transform.LookAt(owner.position);
    }

    public void MoveFlow()
    {
        if (player.Alive() is not { } owner || posFollow is null || lookFollow is null)
            return;
        var (place, up) = (owner.position, owner.up);
        // Movement outweighs facing: .1 travelled adds .5, while a Delta of .02 adds only .02
        // along the owner's forward. While the owner stands still, the heading so turns gradually
        // to where it faces.
        lastVelocityDir += (place - lastPos) * HeadingGain + owner.forward * Clock.Delta;
        lastPos = place;
        if (lastVelocityDir != Vector3.Zero)
            lastVelocityDir = Vector3.Normalize(lastVelocityDir);
        var offset = transform.position - place;
        // A long offset is flattened across up and cut to length 1: (3, 2, 0) becomes (1, 0, 0),
        // so the goal below lies 1.7 beside the owner and .5 above. Straight above or below the
        // owner nothing is left to normalize, and the offset stays.
        if (offset.Length() > 1 && offset - up * Vector3.Dot(offset, up) is var level && level != Vector3.Zero)
            offset = Vector3.Normalize(level);
        transform.position = posFollow.Update(place + offset * MathF.Abs(positionVector.Z) + up * positionVector.Y, Clock.FixedDelta);
        var look = lookFollow.Update(place + lastVelocityDir * lookVector.Z - up * lookVector.Y, Clock.FixedDelta);
        transform.LookAt(look);
    }
}

/// <summary>Tells when the state of an animation that has it is left.</summary>
public sealed class MarkAnimBehaviour : StateBehaviour
{
    public Action<bool>? OnStateExitCallback { get; set; }

    /// <summary>
    /// Passes true whatever state or layer is left; without a listener nothing happens.
    /// </summary>
    protected override void Exit(Animator animator, in AnimatorStateInfo state, int layer) => OnStateExitCallback?.Invoke(true);
}
