namespace Vela.Client;

public sealed partial class RoleControl // the way along a path that was found
{
    /// <summary>On longer ways the camera looks where the role goes.</summary>
    const float LongWay = 10;

    readonly Queue<NavGridIndex> _path = new();
    readonly List<Vector3> _points = [];
    bool _isSuspended;
    /// <summary>The cell for which it set off last; none at the beginning.</summary>
    NavGridIndex _setOffFor;
    /// <summary>It took off for the sake of the way, and lands at the end.</summary>
    public bool tookOff { get; set; }

    public bool IsAutoMove { get; private set; }
    /// <summary>The role arrives so much earlier.</summary>
    public float pathFindOffset { get; set; }
    /// <summary>Where exactly the path shall end; cells are too coarse for that.</summary>
    public Vector3? pathTarget { get; set; }

    public Action? pathEndListener { get; set; }
    /// <summary>Gets each point that the role sets off for.</summary>
    public Action<Vector3>? pathNextPointListener { get; set; }
    public Action<Vector3>? pathInterruptedListener { get; set; }
    public Action<bool>? pathFindOkListener { get; set; }

    /// <summary>Sets off along the cells of a path. Their list goes back to its pool.</summary>
    public void OnFindPathOk(List<NavGridIndex>? cells)
    {
        if (Body is not { } body)
            return;
        if (cells is null || cells.Count == 0)
        {
            EndPath();
            return;
        }
        IsAutoMove = body.isAutoMove = true;
        _path.Clear();
        _points.Clear();
        _setOffFor = NavGridIndex.None;
        var length = 0f;
        // Its own cell matters where a corner lies between the role and the next one.
        for (var i = cells.Count > 1 && IsIn(cells[0], body.position) && NavGrid.CheckBarrierBySegmentInWorld(body.position, NavGrid.CellMiddle(cells[1])) ? 1 : 0; i < cells.Count; i++)
        {
            var point = NavGrid.CellMiddle(cells[i]);
            if (_points.Count > 0)
                length += Vector3.Distance(_points[^1], point);
            _path.Enqueue(cells[i]);
            _points.Add(point);
        }
        if (pathTarget is { } exact && IsIn(cells[^1], exact))
        {
            if (NavGrid.CheckBarrierBySegmentInWorld(_points.Count > 1 ? _points[^2] : body.position, exact))
                _points.RemoveAt(_points.Count - 1);
            else
                _path.Enqueue(cells[^1]);
            _points.Add(exact);
        }
        ListPool<NavGridIndex>.Recycle(cells);
        if (length > LongWay)
            RotateFollow(true);
        pathFindOkListener?.Invoke(true);
        (body.CheckAutoMove, body.InterruptAutoMove) = (CheckAutoMove, InterruptAutoMove);
        if (!SuspendAutoMove())
            CheckAutoMove();
    }

    static bool IsIn(NavGridIndex cell, Vector3 place)
    {
        NavGrid.WorldPositionToCellIndex(place, out var x, out var z);
        return cell.x == x && cell.z == z;
    }

    public void OnFindPathError()
    {
        _role?.OnNoWay();
        Leave("FindPathError, role is hang up or auto attack!");
    }

    /// <summary>Stands still. A role that fights goes on with that; any other one waits for the player.</summary>
    void Leave(string? note)
    {
        if (_role is not { } role)
            return;
        BreakFindPath();
        if (!role.InAIFight && !role.InAIAttack)
            role.AIIdle();
        else if (note is not null)
            LogHelper.Debug(note);
    }

    void EndPath()
    {
        var ended = pathEndListener;
        if (FindRoadTool.GoesOnElsewhere)
        {
            // At a door: the role waits for the next scene.
            if (Body is { } body)
            {
                body.Stop(useSkill: false);
                SendStop(body);
            }
            IsAutoMove = false;
            return;
        }
        Leave(note: null);
        ended?.Invoke();
    }

    /// <summary>Sets off for the next point; false at the end of the path.</summary>
    public bool CheckAutoMove()
    {
        if (!IsAutoMove || _role is not { } role || Body is not { } body)
            return false;
        if (!_path.TryPeek(out var cell))
        {
            EndPath();
            if (IsAutoMove)
                return true; // whoever heard of the end has sent it on
            if (tookOff && !role.IsPreFly) // now the server knows where it is
                role.FlyOff(null);
            tookOff = false;
            return false;
        }
        if (LeadsThroughAir(_setOffFor, cell))
        {
            if (SuspendAutoMove())
                return false; // it waits until it flies
            if (!role.IsInFly)
            {
                OnFindPathError();
                return IsAutoMove;
            }
        }
        (_setOffFor, _isSuspended) = (_path.Dequeue(), false);
        if (_path.TryPeek(out var next))
            ThrouthWayBehavior(NavGrid.ThrouthWayOfPath(cell, next));
        role.GetAutoMovePath?.Invoke(_points);
        var point = _points[0];
        _points.RemoveAt(0);
        if (_path.Count == 0)
            body.posOffset = pathFindOffset;
        pathNextPointListener?.Invoke(point);
        role.UpdateFlyMoveDir(point);
        body.Move(point, role.mfMoveSpeed, bPlayMove: true, bRot: true);
        return true;
    }

    static bool LeadsThroughAir(NavGridIndex from, NavGridIndex to) => from.valid && IsThroughAir(NavGrid.ThrouthWayOfPath(from, to));
    static bool IsThroughAir(int way) => NavPath.ContainsTrouthWay(way, (int)(NavPath.ThrouthWay.Fly | NavPath.ThrouthWay.Jump));

    /// <summary>Takes off in time where the next part of the way leads through the air.</summary>
    public void ThrouthWayBehavior(int way)
    {
        if (IsThroughAir(way) && _role is { IsInFly: false } role && role.FlyOn(null, isOnTrip: true))
            tookOff = _isSuspended = true; // taking off ends its step
    }

    /// <summary>Something stands in the way.</summary>
    public bool InterruptAutoMove()
    {
        Leave("InterruptAutoMove, role is hang up or auto attack!");
        return true;
    }

    /// <summary>While the role takes off, its path waits.</summary>
    public bool SuspendAutoMove() => _isSuspended = _role is { bFlyOnReady: true } or { InJumpStage: true };

    public void ResumeAutoMove()
    {
        if (_isSuspended)
            CheckAutoMove();
    }

    /// <summary>The role stands, and the server knows.</summary>
    public void BreakFindPath()
    {
        if (_role is not { } role)
            return;
        role.GetAutoMovePath?.Invoke(null);
        if (Body is not { } body)
            return;
        RotateFollow(false);
        FindRoadTool.BreakAutoMove();
        role.UpdateFlyMoveDir(0);
        body.Stop(useSkill: false);
        SendStop(body);
        (IsAutoMove, body.isAutoMove, _isPushed, pathFindOffset, body.posOffset) = (false, false, false, 0, 0);
        (body.CheckAutoMove, body.InterruptAutoMove) = (null, null);
        _path.Clear();
        _points.Clear();
    }

    public void ClearAutoMove()
    {
        _path.Clear();
        IsAutoMove = false;
        if (Body is { } body)
            body.isAutoMove = false;
        (pathInterruptedListener, pathEndListener, pathNextPointListener) = (null, null, null);
    }
}
