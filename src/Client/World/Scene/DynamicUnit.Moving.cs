namespace Vela.Client;

public sealed partial class DynamicUnit // how it gets from one place to another
{
    const int NotMoving = -1, Stepping = 0;
    const float Arrived = .1f, WorthTheWay = .5f, Probe = .3f, HeadRoom = 1.5f, LookAhead = 1;

    /// <summary>Told with each step, and when it stops.</summary>
    public MoveListener? moveListener { get; set; }
    /// <summary>On arrival: true when there is a next point to go to.</summary>
    public Func<bool>? CheckAutoMove { get; set; }
    /// <summary>The way to a point of a path is blocked.</summary>
    public Func<bool>? InterruptAutoMove { get; set; }

    /// <summary>Units a second.</summary>
    public float speed { get; set; }
    public bool moving { get; private set; }
    public Vector3 start { get; private set; }
    public Vector3 target { get; private set; }
    public Vector3 step { get; private set; }
    public Vector3 normalStep { get; private set; }
    /// <summary>Along the ground: of the whole way, and what is behind it.</summary>
    public float distance { get; private set; }
    public float moveDistance { get; private set; }
    /// <summary>Arrives so much earlier.</summary>
    public float posOffset { get; set; }
    /// <summary>Follows a path that was found for it: only its cells count.</summary>
    public bool isAutoMove { get; set; }
    public bool isFly { get; set; }
    /// <summary>It goes wherever it is told to.</summary>
    public bool dontComputeCollision { get; set; } = true;
    /// <summary>What it stood on at its last step.</summary>
    public NavGridCellData.SurfaceType surfaceType { get; private set; }
    public int MoveType => move_type;

    bool bPlayMove, bExecuteRot = true, _isPushed;
    int move_type = NotMoving;
    Quaternion targetRotation = Quaternion.Identity;
    Vector3 dir3D;

    /// <summary>Of each physics step, how far it turns to where it goes.</summary>
    public float lerpRotation { get; set; } = .5f;

    /// <summary>Radians about the vertical axis.</summary>
    public float Yaw => Vector3.Transform(Vector3.UnitZ, rotation) is var ahead ? MathF.Atan2(ahead.X, ahead.Z) : 0;

    /// <summary>Goes to a place in a straight line.</summary>
    /// <param name="bPlayMove">The animation of moving goes with it.</param>
    /// <param name="bRot">It turns to where it goes.</param>
    public void Move(Vector3 target, float speed, bool bPlayMove, bool bRot)
    {
        if (destroyed)
        {
            LogHelper.Info("Dynamic Unit: Destroyed");
            return;
        }
        (move_type, moving, this.bPlayMove, bExecuteRot, this.speed, _isPushed) = (Stepping, true, bPlayMove, bRot, speed, false);
        this.target = target with { Y = GameScene.isPlaying ? SampleHeight(target, interpolation: true, ignoreBlockHeight: true) : position.Y };
        start = position;
        (distance, moveDistance) = (MathUtils.Distance2D(start, this.target), 0);
        normalStep = MathUtils.ComputerDirection(this.target, start);
        if (bRot && normalStep != Vector3.Zero)
            targetRotation = Rotation.Look(normalStep);
    }

    /// <summary>Something takes it there, as far as the ground lets it. Until then nothing that it does stops it.</summary>
    public void BePushed(Vector3 position, float tSpeed) => _isPushed = GoWhereItCan(position, tSpeed, bRot: false);

    /// <summary>A skill pushes it ahead, or back by a negative distance. The server is told.</summary>
    public void MoveToPos(float dist, float tSpeed)
    {
        if (ins != null && GoWhereItCan(position + Vector3.Transform(Vector3.UnitZ, rotation) * dist, tSpeed, bRot: dist >= 0))
            Report(tSpeed);
    }

    /// <summary>Stops, and goes to a place half a second later. The server is told.</summary>
    public void MoveToPosByPos(Vector3 position)
    {
        Stop(useSkill: false);
        TimerManager.AddDelayTimer("DelayToMoveToPos", .5f, _ =>
        {
            if (!destroyed && GoWhereItCan(position, speed, bRot: true))
                Report(speed);
        });
    }

    bool GoWhereItCan(Vector3 wanted, float tSpeed, bool bRot)
    {
        wanted.Y = SampleHeight(wanted, interpolation: true, ignoreBlockHeight: true);
        var reached = TryMove(wanted, out _, doneAvoid: true);
        if (!MathUtils.Distance2DMoreEqual(reached, position, WorthTheWay))
            return false;
        Move(reached, tSpeed, bPlayMove: false, bRot);
        return true;
    }

    void Report(float tSpeed) =>
        GameCommand.RequstMove((int)GameCommand.MOTION_MODE_ENUM.MMODE_MOTION, position.X, position.Z, target.X, target.Z, position.Y, yMoveRatePer, tSpeed);

    /// <summary>How far it gets on the straight way to a target.</summary>
    /// <param name="doneAvoid">When it stands before an obstacle, it steps aside instead.</param>
    public Vector3 TryMove(Vector3 target, out bool isBlocked, bool doneAvoid)
    {
        isBlocked = false;
        var full = MathUtils.Distance2D(position, target);
        if (dontComputeCollision || full < Moved)
            return target;
        var from = position;
        var dir = MathUtils.ComputerDirection(target, from);
        LookTo(target);
        var tryStep = dir * Math.Max(radius, Probe);
        if (doneAvoid && (IsBlockedAt(from + dir * Probe) || IsBlockedAt(from + tryStep)))
        {
            isBlocked = true;
            var aside = from + new Vector3(0, 0, Sign(dir.Z));
            if (CanStepAside(aside))
                return aside == from ? Around(dir) : aside;
            aside = from + new Vector3(Sign(dir.X), 0, 0);
            if (CanStepAside(aside))
                return aside == from ? Around(dir) : aside;
        }
        var free = from;
        for (var next = from + tryStep; !IsBlockedAt(next); next += tryStep)
        {
            if (MathUtils.Distance2D(from, next) >= full)
            {
                isBlocked = false;
                return next;
            }
            free = next;
        }
        isBlocked = true;
        return free;
    }

    /// <summary>A step to the side on which it soon gets past what it stands before, head-on; where it is when there is no such side.</summary>
    Vector3 Around(Vector3 dir)
    {
        const int farthest = 3;
        var side = new Vector3(dir.Z, 0, -dir.X);
        for (var steps = 1; steps <= farthest; steps++)
            foreach (var way in (ReadOnlySpan<Vector3>)[side, -side])
                if (CanStepAside(position + way) && !IsBlockedAt(position + way * steps) && !IsBlockedAt(position + way * steps + dir * Probe))
                    return position + way;
        return position;
    }

    /// <summary>Nobody steps off a pier because he has come to its end.</summary>
    bool CanStepAside(Vector3 point)
    {
        const float deepest = 1;
        return !IsBlockedAt(point) && (isFly || position.Y - SampleHeight(point, interpolation: false, ignoreBlockHeight: false) < deepest);
    }

    void LookTo(Vector3 point)
    {
        var way = point with { Y = SampleHeight(point, interpolation: false, ignoreBlockHeight: true) } - position;
        dir3D = way == Vector3.Zero ? way : Vector3.Normalize(way);
    }

    bool IsBlockedAt(Vector3 point)
    {
        var surface = surfaceType;
        return IsInClosedSolid(point, HeadRoom) || !IsValidForMove(point, ref surface, ignoreUseData: false, ignoreBlockHeight: false);
    }

    static int Sign(float v) => Math.Abs(v) < .001f ? 0 : Math.Sign(v);

    /// <summary>It ends where it is.</summary>
    /// <param name="useSkill">A skill begins: its animation takes over, so nobody is told.</param>
    public void Stop(bool useSkill)
    {
        if (_isPushed && moving)
            return;
        (target, moving, yMoveRatePer) = (position, false, 0);
        if (!useSkill)
            moveListener?.Invoke(false, false);
    }

    /// <summary>The server has put it somewhere.</summary>
    public void OnLocation(Vector3 target, float orient)
    {
        if (destroyed)
            return;
        this.target = target;
        RotaionY(orient, immediately: false);
        position = new(target.X, position.Y, target.Z);
    }

    /// <param name="angle">In radians.</param>
    public void RotaionY(float angle, bool immediately)
    {
        rotation = targetRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle);
        if (immediately)
            UpdateRotation();
    }

    public void SetRotation(Quaternion rotation) => this.rotation = targetRotation = rotation;

    public void UpdateRotation()
    {
        if (ins.Alive() is { } root)
            root.transform.rotation = rotation;
    }

    /// <summary>A step of physics.</summary>
    public void FixedUpdate()
    {
        if (isStatic || !GameScene.isPlaying)
            return;
        (_placeBefore, _turnBefore) = (position, rotation);
        if (move_type == Stepping)
            UpdateMoving();
        UpdateYMove();
        UpdateUnitPos();
        UpdateRotation();
    }

    void UpdateMoving()
    {
        if (!moving)
            return;
        if (bExecuteRot)
            rotation = Quaternion.Lerp(rotation, targetRotation, lerpRotation);
        step = normalStep * (Clock.FixedDelta * speed);
        moveDistance = MathUtils.Distance2D(start, position);
        if (Math.Abs(moveDistance - distance) < posOffset + Arrived || moveDistance > distance)
        {
            (position, _isPushed) = (target, false);
            if (CheckAutoMove?.Invoke() != true)
                Stop(useSkill: false);
            return;
        }
        if (!dontComputeCollision)
        {
            LookTo(target);
            var surface = surfaceType;
            var free = IsValidForMove(position + step, ref surface, isAutoMove, isAutoMove);
            surfaceType = surface;
            if (!free && !SlidesPast())
            {
                _isPushed = false;
                if (isAutoMove)
                    InterruptAutoMove?.Invoke();
                else
                    Stop(useSkill: false);
                return;
            }
        }
        moveListener?.Invoke(bPlayMove, false);
        position += step;
    }

    /// <summary>Whoever is pushed against a corner, or along somebody large, goes on beside it.</summary>
    bool SlidesPast()
    {
        if (isAutoMove)
            return false;
        var (along, across) = (step with { X = 0 }, step with { Z = 0 });
        if (Math.Abs(step.X) > Math.Abs(step.Z))
            (along, across) = (across, along);
        const float least = .25f; // of the step: before a wall it stands
        foreach (var part in (ReadOnlySpan<Vector3>)[along, across])
            if (part.LengthSquared() > step.LengthSquared() * least * least && CanStepAside(position + part))
            {
                step = part;
                return true;
            }
        return false;
    }
}
