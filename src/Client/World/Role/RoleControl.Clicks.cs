/*
 * Turns a tap of one finger into an order for the role. TakeClick remembers where the touch began
 * and, if it ends as a tap, gives the place to Click, which sends a ray from the main camera. A
 * body on the ray comes first and is selected or locked as the target; otherwise the role is sent
 * to where the ray meets the ground, unless the interface lies there.
 */
namespace Vela.Client;

public sealed partial class RoleControl // clicks into the world: on somebody, or where to go
{
    const int WalkMark = 32401;

    Tap? _tap;

    void TakeClick()
    {
        // A second finger drops the tap for good: the one that stays down doesn't begin again, so
        // lifting it orders nothing.
        if (Input.touchCount != 1)
        {
            _tap = null;
            return;
        }
        var touch = Input.GetTouch(0);
        if (touch.phase == TouchPhase.Began)
            _tap = FirstPersonCameraControl.TakesTap(touch) ? null : new(touch.position);
        else if (touch.phase == TouchPhase.Ended && Instance.Get<TouchControl>()?.TouchObj is null && _tap?.EndsAt(touch.position) == true)
            Click(touch.position);
    }

    void Click(Vector2 place)
    {
        if (Camera.Main is not { } eye || _role is not { IsDead: false } role)
            return;
        var ray = eye.ScreenRay(place);
        if (FindBody(ray) is { } other)
        {
            if (CNpcObject.bFunctionNpc(other))
                Instance.Get<TouchControl>()?.Select(other);
            else
            {
                Instance.Get<LockTargetControl>()!.SetLockTarget(other, tell: true);
                role.ClearAITarget(); // in a fight it turns to the new one
            }
        }
        else if (!FirstPersonCameraControl.IsOnInterface(place) && FindGround(ray) is { } ground && role.CheckRoleJoyControl())
        {
            if (!role.IsInFly)
                ground = BeforeObstacle(ground, role.Position);
            role.BreakFollowConvoy();
            role.StopCollecting();
            role.TakeOver();
            role.AIStop();
            Instance.Get<DEffectControl>()!.CreateEffect(WalkMark, ground, hasWeight: false, null);
            role.FindPath(GameSceneManager.sceneID.ToString(), ground.X, ground.Y, ground.Z, 0, null, role.IsInFly ? CRoleObject.AutoMoveType.Fly : CRoleObject.AutoMoveType.Move);
        }
    }

    /// <summary>The nearest of those who can be fought, spoken to or opened under the pointer: each is an egg as high as its model.</summary>
    static CGameObject? FindBody(Ray ray)
    {
        const float width = .7f;
        CGameObject? nearest = null;
        var nearestAt = float.PositiveInfinity;
        foreach (var o in ObjectManager.CanBeAttackObjects.Concat(ObjectManager.mObjects.Values.Where(CNpcObject.bObjIsPickUpBox)))
        {
            if (o is CRoleObject || o.mFBX.Alive() is not { activeInHierarchy: true } || o.mDynamicUnit is not { } body)
                continue;
            var half = body.modelHeight / 2;
            var middle = o.Position + new Vector3(0, half, 0);
            var at = Vector3.Dot(middle - ray.Origin, ray.Direction);
            var size = new Vector3(Math.Max(width, body.radius), half, Math.Max(width, body.radius));
            // The ray's point nearest to the middle must lie before the eye and inside the egg,
            // where offsets divided by the half axes are shorter than 1. With a width of .7,
            // passing .5 beside the middle gives .51 and hits, .8 gives 1.31 and misses.
            if (at > 0 && at < nearestAt && ((ray.At(at) - middle) / size).LengthSquared() < 1)
                (nearest, nearestAt) = (o, at);
        }
        return nearest;
    }

    /// <summary>Who points at a roof or at deep water wants to get as near as one can, on this side of it.</summary>
    static Vector3 BeforeObstacle(Vector3 wanted, Vector3 from)
    {
        const float height = 1.8f, step = .5f;
        var scene = GameSceneManager.scene!;
        // Tries points from the wanted one towards the role: 3.2 away makes 7 steps, the first at
        // the wanted point, the last still short of the role. If none will do, the wanted point is
        // returned unchanged.
        var steps = MathF.Ceiling(MathUtils.Distance2D(wanted, from) / step);
        for (var i = 0; i < steps; i++)
        {
            var nearer = Vector3.Lerp(wanted, from, i / steps);
            if (scene.IsValidForWalk(nearer, out _, height, blockHeight: -1, ignoreUseData: true) && NavGrid.HasWay(from, nearer, height))
                return nearer with { Y = scene.SampleHeight(nearer, interpolation: true) };
        }
        return wanted;
    }

    static Vector3? FindGround(Ray ray)
    {
        const float farthest = 80, step = .5f;
        if (GameSceneManager.scene is not { } scene)
            return null;
        // Samples the ray until a point is no longer above the ground, then lifts that point to
        // the ground's height. If none is found before the farthest distance, the result is null
        // and the click does nothing.
        for (var at = 0f; at < farthest; at += step)
        {
            var point = ray.At(at);
            if (scene.SampleHeight(point, interpolation: true) is var height && point.Y <= height)
                return point with { Y = height };
        }
        return null;
    }
}
