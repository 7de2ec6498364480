/*
 * Moves a body through a scene in answer to the events of a SceneInputControl, and keeps a camera
 * behind it. Motion events only set a direction; OnInputUpdate, which the control raises last in
 * its frame, does the moving: along a found way if there is one, otherwise a step in the
 * direction, and then a glide if a goal is set. Steps probe the nav grid ahead and go as far as
 * the last good probe. NavigateTo fills the list of corners, which FollowPath uses up one after
 * another, and a motion event drops that way again. EditorCameraControl reuses the wiring but
 * moves the camera at once.
 */
using SurfaceType = Vela.Client.NavGridCellData.SurfaceType;

namespace Vela.Client;

/// <summary>
/// A body that walks over the nav grid or flies, to see where one can get: by keys, along a way that was found, or gliding
/// to a place. A camera follows it.
/// </summary>
public class SceneTaster : Script
{
    /// <summary>
    /// ShortestProbe is the upper limit of the spacing between probes. Arrived and There are
    /// compared with squared distances, so they stand for about .22 and .32 units.
    /// </summary>
    const float ShortestProbe = .2f, Arrived = .05f, There = .1f, EdgeCutoff = 2, MinimumRoom = 1.8f;
    const int Probes = 5;

    static readonly SurfaceType[] Stands = [SurfaceType.Ground, SurfaceType.Roof, SurfaceType.Water];

    /// <summary>
    /// The cells still to be reached, used up from the front; null when no way is being followed.
    /// </summary>
    List<NavGridIndex>? corners;
    /// <summary>
    /// The length of direction counts only with freedon, as other steps normalize it. navTarget is
    /// the current corner without feetOffset, and motionVelocity carries the glide from frame to
    /// frame.
    /// </summary>
    Vector3 direction, navTarget, motionVelocity;

    public Transform? target { get; set; }
    /// <summary>It follows a way that it found.</summary>
    public bool navWalk { get; private set; }
    /// <summary>Nothing is in its way.</summary>
    public bool freedon { get; set; }
    public bool fly { get; set; }
    public float height { get; set; } = 1.8f;
    public float blockHeight { get; set; } = 2;
    /// <summary>
    /// The greatest difference in height, up or down, that a single walking step may bridge.
    /// </summary>
    public float stepAcrosDistance { get; set; } = 2;
    public float rotationSpeedAdd { get; set; } = .5f;
    public float motionSpeedAdd { get; set; } = 6.18f;
    /// <summary>
    /// Units per second for walking, and about the top speed of a glide.
    /// </summary>
    public float motionSpeed { get; set; } = .618f;
    /// <summary>
    /// Units for each call of FollowPath, whatever the length of the frame.
    /// </summary>
    public float navWalkSpeed { get; set; } = .1f;
    /// <summary>The object whose <see cref="SceneInputControl"/> moves it.</summary>
    public SceneObject? controller { get; set; }
    /// <summary>Of the camera: behind, and above.</summary>
    public Vector2 cameraDistance { get; set; } = new(10, 3);
    public Vector2 maxCamDistance { get; set; } = new(20, 8);
    public Vector2 minCamDistance { get; set; }
    public Vector3 feetOffset { get; set; }
    /// <summary>It glides there; zero for nowhere.</summary>
    public Vector3 targetPositionTo { get; set; }
    public float maxPitchingAngle { get; set; } = 88;
    public float minPitchingAngle { get; set; } = 1;

    public static SceneTaster MakeATaster(SceneInputControl control, SceneObject? body)
    {
        if (body == null)
        {
            body = new();
            var renderer = body.Add<MeshRenderer>();
            (renderer.mesh, renderer.sharedMaterial) = (Shapes.Sphere, new Material("Standard/Diffuse") { color = new(1, .7f, .3f) });
        }
        body.name = "__SceneTaster";
        var taster = body.Add<SceneTaster>();
        (taster.controller, taster.feetOffset, taster.target) = (control.sceneObject, Vector3.Zero, body.transform);
        // Needed although Enabled calls it too: until controller is set, Follow finds no input and
        // returns.
        taster.Follow(true);
        return taster;
    }

    protected override void Enabled() => Follow(true);
    protected override void Disabled() => Follow(false);

    /// <summary>Hears the input, once.</summary>
    protected virtual void Follow(bool follow)
    {
        // Works on the controller of this moment, so call Follow(false) before giving it another
        // one.
        if (controller.Alive()?.Get<SceneInputControl>() is not { } input)
            return;
        // Removing first keeps each handler in once, however often Follow(true) runs; removing an
        // absent handler does nothing.
        input.onUpdate -= OnInputUpdate;
        input.onMotionAStep -= Move;
        input.onRotateAStep -= OnRotateAStep;
        input.onViewScaling -= OnViewScaling;
        if (!follow)
            return;
        input.onUpdate += OnInputUpdate;
        input.onMotionAStep += Move;
        input.onRotateAStep += OnRotateAStep;
        input.onViewScaling += OnViewScaling;
    }

    /// <summary>
    /// Stands between the event and OnMotionAStep so that a subclass can scale the axes first.
    /// </summary>
    protected virtual void Move(Camera camera, Vector3 axes, bool ended) => OnMotionAStep(camera, axes, ended ? 1 : 0);

    // Input

    /// <param name="tag">Not 0 when the motion ended.</param>
    public virtual void OnMotionAStep(Camera camera, Vector3 deltaAxis, int tag)
    {
        (navWalk, corners) = (false, null);
        // The end of a motion also cancels a glide.
        if (tag != 0)
        {
            targetPositionTo = direction = Vector3.Zero;
            return;
        }
        var (ahead, right) = (camera.transform.forward, camera.transform.right);
        if (fly)
            direction = (ahead * deltaAxis.Z - right * deltaAxis.X + Vector3.UnitY * deltaAxis.Y) * motionSpeed;
        else
        {
            // Levelled, so that looking down doesn't slow the walk. X counts to the left, hence
            // the minus. W and A together give a diagonal, which the next line brings back to
            // length 1.
            direction = Level(ahead) * deltaAxis.Z - Level(right) * deltaAxis.X;
            direction = direction == Vector3.Zero ? direction : Vector3.Normalize(direction);
        }
        // Straight up or down has no level part, and the body then keeps its heading.
        if (Level(direction) is var face && face != Vector3.Zero)
            target!.rotation = Rotation.Look(face);
    }

    /// <summary>
    /// Level parts shorter than .001 count as none, because normalizing a zero vector would give no
    /// usable direction.
    /// </summary>
    static Vector3 Level(Vector3 way) => way with { Y = 0 } is var flat && flat.LengthSquared() > 1e-6f ? Vector3.Normalize(flat) : Vector3.Zero;

    public virtual void OnRotateAStep(Camera camera, Vector3 euler)
    {
        Turn(camera, euler, minPitchingAngle, maxPitchingAngle);
        SetCameraPosition(camera);
    }

    /// <summary>Up past the horizon counts as below 0, and not as far down.</summary>
    protected void Turn(Camera camera, Vector3 euler, float lowest, float highest)
    {
        // With rotationSpeedAdd at .5, a step of 10 degrees turns by 15.
        var angles = camera.transform.localEulerAngles + euler with { Z = 0 } * (1 + rotationSpeedAdd);
        // An angle of 350 becomes -10 before the clamp, so it ends at lowest if that is 1, and not
        // at highest.
        angles.X = Math.Clamp(angles.X > 180 ? angles.X - 360 : angles.X, lowest, highest);
        camera.transform.localEulerAngles = angles;
    }

    public virtual void OnViewScaling(Camera camera, Vector2 delta)
    {
        // A sideways scroll is taken as a step to the side, and so ends a way that was being
        // followed.
        if (delta.X != 0 && !float.IsNaN(delta.X))
            OnMotionAStep(camera, new(-delta.X, 0, 0), 0);
        if (delta.Y == 0)
            return;
        // Height changes in proportion to distance: with a limit of (20, 8), a delta of 10 adds
        // (1, .4). maxCamDistance.X must not be 0.
        var step = new Vector2(delta.Y * .1f, delta.Y * .1f * maxCamDistance.Y / maxCamDistance.X);
        cameraDistance = Vector2.Clamp(cameraDistance + step, minCamDistance, maxCamDistance);
        SetCameraPosition(camera);
    }

    /// <summary>
    /// Reads the camera's forward and the body's place, so it has to run after both have changed.
    /// </summary>
    public void SetCameraPosition(Camera camera) =>
        camera.transform.position = target!.position - camera.transform.forward * cameraDistance.X + Vector3.UnitY * cameraDistance.Y;

    // Its way

    public virtual void OnInputUpdate(Camera camera, float deltaTime)
    {
        if (target.Alive() is not { } body)
            return;
        if (navWalk)
        {
            FollowPath(body);
            SetCameraPosition(camera);
        }
        else if (direction != Vector3.Zero)
        {
            // A flyer that can't fly on tries to walk, and a walker that is blocked may slide.
            // Only when all that fails is the direction dropped, until the next motion event.
            if (freedon)
                body.position += direction * motionSpeed;
            else if (!(fly && FlyAStepInUpdate(Vector3.Normalize(direction), motionSpeed, deltaTime, false)) &&
                     !WalkAStepInUpdate(Vector3.Normalize(direction), motionSpeed, deltaTime, true))
                direction = Vector3.Zero;
            SetCameraPosition(camera);
        }
        if (targetPositionTo.LengthSquared() <= There)
            return;
        Glide(body, deltaTime);
        SetCameraPosition(camera);
    }

    void FollowPath(Transform body)
    {
        var goal = navTarget + feetOffset;
        // Near enough, it snaps to the corner and takes the next one; without a next one, navWalk
        // turns false and the walk ends.
        if (Vector3.DistanceSquared(body.position, goal) < Arrived)
        {
            body.position = goal;
            navWalk = PopTargetCornerPosition(out navTarget, true);
            return;
        }
        var way = goal - body.position;
        if (Level(way) is var face && face != Vector3.Zero)
            body.rotation = Rotation.Look(face);
        // The shorter of the two lengths keeps it from overshooting the corner. feetOffset is
        // taken off because the grid is asked about the feet, and is put back at the end.
        var next = body.position + way / way.Length() * Math.Min(navWalkSpeed, way.Length()) - feetOffset;
        if (SmoothHeight(next, SurfaceType.Ground) is { } y)
            next.Y = y;
        else
            LogHelper.Info("NavGrid >>>>>>>>>");
        body.position = next + feetOffset;
    }

    static float? SmoothHeight(Vector3 place, SurfaceType surface)
    {
        var y = place.Y;
        // The search starts from the height of the place, and 0 means success; anything else gives
        // null, so callers choose their own fallback.
        return NavGrid.GetLerpedSurfaceY(place, ref y, surface, EdgeCutoff, MinimumRoom) == 0 ? y : null;
    }

    void Glide(Transform body, float deltaTime)
    {
        var from = body.position - feetOffset;
        // A spring that just doesn't swing.
        var (omega, x) = (2f, 2 * deltaTime);
        // Close to e to the power of -x: for a deltaTime of .1, x is .2 and the result .8189
        // against .8187.
        var decay = 1 / (1 + x + .48f * x * x + .235f * x * x * x);
        var away = from - targetPositionTo;
        // Shortening the distance limits the pull, which holds a long glide to about motionSpeed
        // units per second.
        if (away.Length() > motionSpeed)
            away *= motionSpeed / away.Length();
        var pull = (motionVelocity + omega * away) * deltaTime;
        motionVelocity = (motionVelocity - omega * pull) * decay;
        var next = from - away + (away + pull) * decay;
        // On foot the ground sets the height; in flight, or where there is no ground, the spring's
        // own height stays.
        if (!fly && SmoothHeight(next, SurfaceType.Ground) is { } y)
            next.Y = y;
        body.position = next + feetOffset;
        if (Vector3.DistanceSquared(body.position, targetPositionTo) >= There)
            return;
        // Clearing the velocity with the goal lets the next glide start from rest.
        body.position = targetPositionTo;
        targetPositionTo = motionVelocity = Vector3.Zero;
    }

    /// <summary>Finds the way to a place, and sets off; only where a scene is edited.</summary>
    public void NavigateTo(Vector3 point, bool isEditing = false)
    {
        // Comes before the check on playing, so a glide is cancelled even when no search follows.
        targetPositionTo = Vector3.Zero;
        if (GameScene.isPlaying && !isEditing)
            return;
        var found = new List<NavGridIndex>();
        navWalk = false;
        // A failed search leaves corners null, which also stops the walk that was under way.
        corners = NavGrid.FindPathSync(target!.position, point, height, 1, ref found, 0) > 0 ? found : null;
        navWalk = corners is not null && PopTargetCornerPosition(out navTarget, true);
    }

    public bool PopTargetCornerPosition(out Vector3 position, bool optimize)
    {
        position = Vector3.Zero;
        if (corners is null || corners.Count == 0)
            return false;
        // With three or more corners, the grid may offer one place that serves for the first two.
        // Of five corners, three are then left; otherwise the first is used as it is and four are
        // left.
        var skipped = corners.Count > 2 && NavGrid.OptimizeNextCornerPosition(corners[0], corners[1], corners[2], out position);
        if (!skipped)
            position = NavGrid.CellIndexToWorldPosition(corners[0]);
        corners.RemoveRange(0, skipped ? 2 : 1);
        return true;
    }

    // Steps

    Vector3 Ahead(Vector3 way) => new((way.X >= 0 ? 1 : -1) * feetOffset.X, feetOffset.Y, (way.Z >= 0 ? 1 : -1) * feetOffset.Z);

    public bool FlyAStepInUpdate(Vector3 dir, float speed, float deltaTime, bool squee)
    {
        var total = speed * deltaTime;
        // Short steps are cut into fifths, long ones into pieces of .2. For speed .618 and a
        // deltaTime of .02 the total is .01236 and the spacing about .0025.
        var step = Math.Min(ShortestProbe, total / Probes);
        var start = target!.position + Ahead(dir);
        Vector3? good = null;
        for (var away = step; away < total && step > 0; away += step)
        {
            // Stops at the first place that is off the grid or inside something solid, so the body
            // can't jump across a gap to a free place behind it.
            var probe = start + dir * away;
            if (NavGrid.GetSortedCellInWorld(probe, out _) == 0 || NavGrid.PositionInClosedSolid(probe, height))
                break;
            good = probe;
        }
        // The probes ran from the leading edge, so the same offset is taken off to get the body's
        // place.
        if (good is { } reached)
            target.position = reached - Ahead(dir);
        return good is not null;
    }

    /// <param name="squee">Where it is blocked, it slides along one side.</param>
    public bool WalkAStepInUpdate(Vector3 dir, float speed, float deltaTime, bool squee)
    {
        var total = speed * deltaTime;
        var step = Math.Min(ShortestProbe, total / Probes);
        var start = target!.position + Ahead(dir);
        (Vector3 Place, SurfaceType Surface)? good = null;
        for (var away = step; away < total && step > 0; away += step)
        {
            // Each probe is compared with the height at the start and not with the one before, so
            // small rises can't add up beyond the limit within one step.
            if (Stand(start + new Vector3(dir.X, 0, dir.Z) * away, start.Y) is not { } found)
                break;
            good = found;
        }
        if (good is { } last)
        {
            var place = last.Place - Ahead(dir);
            // The height was found at the leading edge, so it is smoothed again for the body's own
            // place; where that fails or differs too much, the probe's height stays.
            if (SmoothHeight(place, last.Surface) is { } y && Math.Abs(y - place.Y) <= stepAcrosDistance)
                place.Y = y;
            target.position = place;
            return true;
        }
        // Tries X, then Z, with squee off so that it goes no deeper. The parts aren't normalized:
        // blocked on (.6, 0, .8), it slides along X at .6 of the speed.
        return squee && (dir.X != 0 && WalkAStepInUpdate(new(dir.X, 0, 0), speed, deltaTime, false) || dir.Z != 0 && WalkAStepInUpdate(new(0, 0, dir.Z), speed, deltaTime, false));
    }

    (Vector3, SurfaceType)? Stand(Vector3 probe, float from)
    {
        var count = NavGrid.GetSortedCellInWorld(probe with { Y = from }, out var shared);
        foreach (var surface in shared[..count]) // a copy: smoothing asks, too
        {
            // One surface out of reach ends the whole search, so the order in which the grid lists
            // them matters.
            if (Math.Abs(surface.y - from) > stepAcrosDistance)
                return null;
            // Passes over surfaces with too little room above, such as 1.5 for a height of 1.8;
            // one without hasHeight isn't limited.
            if (!Stands.Contains(surface.surfaceType) || surface.hasHeight && surface.height < height)
                continue;
            var kind = surface.surfaceType;
            if (SmoothHeight(probe with { Y = surface.y }, kind) is { } y && Math.Abs(y - from) <= stepAcrosDistance)
                return (probe with { Y = y }, kind);
        }
        return null;
    }

    // Tries, for tools

    public bool TryFly(Vector3 from, Vector3 dir, out Vector3 to, bool search)
    {
        // Tries the full way first, then a tenth less each time, and takes the farthest free
        // place. Only the end of each try is tested, not what lies between.
        for (var part = 10; part > 0; part--)
            if (!NavGrid.PositionInClosedSolid(to = from + dir * (part / 10f), height))
                return true;
        to = from;
        if (!search)
            return false;
        var flat = Level(dir) * motionSpeed;
        if (TryFly(from, flat, out to, false))
            return true;
        // A level way is tried on foot, with less than .5 up or down; any other goes straight up
        // or down. The inner calls don't search, so this ends.
        return dir.Y == 0 ? TryMotion(from, flat, out to) && Math.Abs(to.Y - from.Y) < .5f : TryFly(from, Vector3.UnitY * (Math.Sign(dir.Y) * motionSpeed), out to, false);
    }

    public bool TryMotion(Vector3 from, Vector3 dir, out Vector3 to)
    {
        var surface = NavGridCellData.None;
        for (var part = 10; part > 0; part--)
        {
            to = from + dir * (part / 10f);
            if (!NavGrid.FindNearestValidSurface(to, height, blockHeight, ref surface, Stands))
                continue;
            // Without a smoothed height, the plain height of the surface will do; the overload
            // below counts that as a failure.
            to.Y = SmoothHeight(to with { Y = surface.y }, surface.surfaceType) ?? surface.y;
            return true;
        }
        to = from;
        return false;
    }

    public bool TryMotion(Vector3 from, Vector3 to, out float y)
    {
        // Stays the answer with freedon, and whenever the place is refused.
        y = from.Y;
        if (freedon)
            return true;
        var surface = NavGridCellData.None;
        if (!NavGrid.FindNearestValidSurface(to, height, blockHeight, ref surface, Stands) || SmoothHeight(to with { Y = surface.y }, surface.surfaceType) is not { } smooth)
            return false;
        y = smooth;
        return true;
    }
}

/// <summary>A camera that flies freely through the scene.</summary>
public sealed class EditorCameraControl : SceneTaster
{
    /// <summary>
    /// With the default scales, holding W covers .1 * 30 * 6.18, about 18.5 units, in a second.
    /// </summary>
    const float StepsPerSecond = 30;

    protected override void Follow(bool follow)
    {
        base.Follow(follow);
        if (controller.Alive()?.Get<SceneInputControl>() is not { } input)
            return;
        input.onViewDraging -= OnViewDraging;
        if (follow)
            input.onViewDraging += OnViewDraging;
    }

    /// <summary>Takes over the camera itself.</summary>
    public static EditorCameraControl Make(SceneInputControl control, Camera camera)
    {
        var rig = camera.sceneObject.Add<EditorCameraControl>();
        (rig.controller, rig.target) = (control.sceneObject, camera.transform);
        // Follow has to run again here, now that controller is set.
        rig.Follow(true);
        return rig;
    }

    /// <summary>As far in a second, however many frames it has.</summary>
    protected override void Move(Camera camera, Vector3 axes, bool ended) => base.Move(camera, axes * (Clock.Delta * StepsPerSecond), ended);

    public override void OnMotionAStep(Camera camera, Vector3 deltaAxis, int tag)
    {
        // Moves at once and leaves direction at zero, so OnInputUpdate has no step of its own to
        // add.
        if (tag == 0)
            target!.position += (camera.transform.forward * deltaAxis.Z - camera.transform.right * deltaAxis.X + Vector3.UnitY * deltaAxis.Y) * motionSpeedAdd;
    }

    /// <summary>
    /// Skips Move, since a turn of the wheel is an amount and not a speed: one notch of 1 at the
    /// default scale goes .618 ahead.
    /// </summary>
    public override void OnViewScaling(Camera camera, Vector2 delta) => OnMotionAStep(camera, new(-delta.X, 0, -delta.Y), 0);
    /// <summary>
    /// Leaves out SetCameraPosition, which would push the camera away from itself, as it is its own
    /// target.
    /// </summary>
    public override void OnRotateAStep(Camera camera, Vector3 euler) => Turn(camera, euler, -89, 89);

    /// <summary>
    /// Goes against the pointer, so the scene seems to follow it: 100 pixels at a motionScale of .1
    /// move it by 1 unit.
    /// </summary>
    public void OnViewDraging(Camera camera, Vector2 delta) => target!.position += -target.right * (delta.X * .1f) + target.up * (-delta.Y * .1f);
}
