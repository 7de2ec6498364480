/*
 * Carries out the timed events of a skill: effects, sounds, camera moves and the leap of the role.
 * Begin resets an event for a new cast, Execute starts it, Update then counts its time, and End
 * closes it once. Subclasses fill in Execute, and GoOn and Finish where something lasts beyond the
 * first moment. They read caster, start and entities from the worker they share, which is how an
 * effect can follow an entity that another event moves.
 */
using static Vela.Client.GameLayer;

namespace Vela.Skill;

/// <summary>One event of a skill that is played: it waits, acts, goes on for its time and ends, at the latest with the skill. Then it waits for the next cast.</summary>
public abstract class FrameEventControl(FrameEvent data, FrameEventWorker worker)
{
    float _time;

    protected FrameEventWorker Worker => worker;
    public float FrameTime => data.frameTime;
    public bool HasEnded { get; private set; }
    /// <summary>The number of this cast: what was asked for in an earlier one may still come.</summary>
    protected int Cast { get; private set; }

    /// <summary>The skill begins.</summary>
    public virtual void Begin()
    {
        Cast++;
        (_time, HasEnded) = (0, false);
    }

    /// <summary>Its time has come.</summary>
    public abstract void Execute();

    /// <summary>Each frame from then on.</summary>
    public void Update()
    {
        // The time is tested before it grows: a lifeTime of 0 ends at the first Update without
        // GoOn, while .1 with frames of .04 gives three GoOn and ends at the fourth Update.
        if (_time >= data.lifeTime)
            End();
        else
        {
            _time += Clock.Delta;
            GoOn();
        }
    }

    public void End()
    {
        if (HasEnded)
            return;
        // Set before Finish, so that an End called from within it does nothing.
        HasEnded = true;
        Finish();
    }

    protected virtual void GoOn() { }
    protected virtual void Finish() { }
}

public sealed class EffectFrameEventControl(EffectFrameEvent data, FrameEventWorker worker) : FrameEventControl(data, worker)
{
    /// <summary>Seconds in which an arrow that has hit is still seen, and the way it came.</summary>
    const float Sticks = .12f;

    MadeEffect _effect;
    /// <summary>
    /// From the start of the skill to where the effect was made; kept while it follows an entity.
    /// </summary>
    Vector3 _offset;
    float _stuck;

    public override void Execute()
    {
        _stuck = 0;
        // The effect may come later, so the cast number of now travels with the request instead of
        // being read on arrival.
        Instance.Get<DEffectControl>()!.CreateEffect(data.effectID, Worker.Owner, Worker.StartPos, hasWeight: true, (control: this, Cast),
            static (effect, to) => to.control.Take(effect, to.Cast), Worker.Caster);
    }

    void Take(SceneObject effect, int cast)
    {
        // Both tests are needed: if cast 3 asked and cast 4 has begun, HasEnded is false again and
        // only the number tells. A late effect is destroyed here, as the Finish of its own cast is
        // already over.
        if (HasEnded || cast != Cast)
        {
            Instance.Get<DEffectControl>()!.DestroyEffect(data.effectID, effect);
            return;
        }
        _effect = new(effect);
        _offset = effect.transform.position - Worker.StartPos;
        effect.SetLayerDeep(Layer_SkillEffect);
    }

    protected override void GoOn()
    {
        if (data.entityName.Length == 0)
            return;
        // Asked before the entity's place, so a spent effect stays where it was last. With frames
        // of .05 it ends at the third, when .15 exceeds Sticks.
        if (Worker.IsEntitySpent(data.entityName))
        {
            if ((_stuck += Clock.Delta) > Sticks)
                End();
        }
        else if (_effect.Object.Alive() is { } effect && Worker.GetEntityIns(data.entityName) is { } entity)
            (effect.transform.position, effect.transform.rotation) = (entity.transform.position + _offset, entity.transform.rotation);
    }

    protected override void Finish()
    {
        Instance.Get<DEffectControl>()!.DestroyEffect(data.effectID, _effect.Object);
        // Otherwise a next cast that ends before its effect arrives would destroy this one again.
        _effect = default;
    }
}

public sealed class AudioFrameEventControl(AudioFrameEvent data, FrameEventWorker worker) : FrameEventControl(data, worker)
{
    public override void Execute()
    {
        // A sound marked oneself is heard only if the own role casts; others play for any caster,
        // or none.
        if (!data.oneself || Worker.Caster is CRoleObject)
            SoundControl.PlayObjectAudio(Worker.Owner, data.audioID, bCGAudio: false);
    }
}

public sealed class CameraShakeFrameEventControl(CameraShakeFrameEvent data, FrameEventWorker worker) : FrameEventControl(data, worker)
{
    public override void Execute()
    {
        if (Worker.Caster is CRoleObject || CNpcObject.bBossNpc(Worker.Caster))
            EffectNode.ShowEffect(Camera.Main.Alive()?.sceneObject, data.effectNodeId);
    }
}

public sealed class CameraZoomFrameEventControl(CameraZoomFrameEvent data, FrameEventWorker worker) : FrameEventControl(data, worker)
{
    public override void Execute()
    {
        if (Worker.Caster is CRoleObject)
            Instance.Get<FirstPersonCameraControl>()?.AutoZoomInAndZoomOutCamera(data.zoomInTime, data.zoomWaitTime, data.zoomOutTime, data.zoomDist, data.zoomAngle);
    }
}

public sealed class MoveFrameEventControl(MoveFrameEvent data, FrameEventWorker worker) : FrameEventControl(data, worker)
{
    public override void Execute()
    {
        // Others are moved by the server.
        if (Worker.Caster is not CRoleObject { mDynamicUnit: { } body } role)
            return;
        // A leap to a point is measured to StartPos and may be shortened by foes; other moves keep
        // their full length. A moveSpeed of -5 for .4 seconds gives distance -2 at speed 5: the
        // sign stays in the distance alone.
        var distance = Worker.Data!.IsCastAtPoint ? BesideFoes(role, Vector3.Distance(Worker.StartPos, role.Position)) : data.moveSpeed * data.moveTime;
        body.MoveToPos(distance, Math.Abs(data.moveSpeed));
    }

    /// <summary>Nobody lands in a foe: the leap ends where its body does.</summary>
    static float BesideFoes(CRoleObject role, float distance)
    {
        const float ownBody = 1.3f, usualBody = .5f, farthest = 3.1f; // from farther away the blow might miss
        var ahead = role.Forward;
        // The farthest comes first because a cut only shortens the leap, and nearer foes must be
        // tested against the shortened one.
        foreach (var foe in ObjectManager.CanBeAttackObjects.Where(o => !o.IsDead && CampManager.IsFoe(role, o)).OrderByDescending(o => MathUtils.DistanceSqr2D(o.Position, role.Position)))
        {
            // Without a Girth above .5 this is 1.8; a Girth of 1.2 gives 2.5, and one of 3 is held
            // at 3.1.
            var room = Math.Min(ownBody + Math.Max(usualBody, (foe as CNpcObject)?.Girth ?? 0), farthest);
            if (MathUtils.Distance2D(role.Position + ahead * distance, foe.Position) >= room)
                continue;
            var to = foe.Position - role.Position;
            // Splits the way to the foe, seen from above: along is its length in the leap's
            // direction, beside the square of its distance from that line.
            var along = to.X * ahead.X + to.Z * ahead.Z;
            var beside = to.X * to.X + to.Z * to.Z - along * along;
            // The leap ends where its line enters the circle of room around the foe. With room 1.8
            // and a foe 6 along and 1.08 aside, the root is 1.44 and the leap 4.56. The inner Max
            // keeps rounding from giving the root of a negative number; the outer one leaves a
            // role already inside the circle where it stands.
            distance = Math.Max(0, along - MathF.Sqrt(Math.Max(0, room * room - beside)));
        }
        return distance;
    }
}
