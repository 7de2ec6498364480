namespace Vela.Client;

public partial class CRoleObject // trips on which features send it
{
    /// <summary>How it travels: on foot, on a mount, with wings.</summary>
    public enum AutoMoveMode { FOOT, CAR, PLANE }

    const float BesideTarget = 1.5f, TransferSeconds = 2;

    AutoMoveType _autoMoveType = AutoMoveType.Move;
    AutoMoveMode _autoMoveMode;

    static float autoMoveLimitDis1 => GameConfigManager.GetFloatVal("AutoMoveLimitDis");
    static float autoMoveLimitDis2 => GameConfigManager.GetFloatVal("AutoMoveLimitDis2");

    /// <summary>It follows a path. One that has lost its mount on a ride mounts again.</summary>
    public bool IsAutoMove
    {
        get
        {
            if (mRoleControl.Alive() is not { IsAutoMove: true })
                return false;
            if ((_autoMoveType, _autoMoveMode) == (AutoMoveType.Move, AutoMoveMode.CAR) && !IsOnMount && !IsPreMount && CanMountHere)
                UpMount(null);
            return true;
        }
    }

    /// <summary>Goes to a place of <see cref="TargetPositionData"/>.</summary>
    /// <inheritdoc cref="AutoMove(string, float, float, float, float, Action, float, AutoMoveMode)"/>
    public void AutoMove(int targetPosId, float distance, Action? endCallback, float offset, AutoMoveMode moveMode)
    {
        if (mAIEntity == null || TargetPositionData.GetTpl(targetPosId) is not { } place)
            return;
        OnSetOff();
        var trip = new Trip(place.SceneID.ToString(), new(place.PosX, place.PosY, place.PosZ), distance, endCallback, moveMode, place.BranchScene, place.SceneBorn);
        Set(trip, offset);
    }

    /// <summary>Goes to a place. Into another scene, or close to a far place of this one, the server moves it.</summary>
    /// <param name="distance">So near, it is there.</param>
    /// <param name="endCallback">Called when it has arrived; not when the player takes over.</param>
    /// <param name="offset">So far beside the place it may end, so that not everybody stands on one spot.</param>
    public void AutoMove(string sceneId, float x, float y, float z, float distance, Action? endCallback, float offset, AutoMoveMode moveMode)
    {
        OnSetOff();
        Set(new(sceneId, new(x, y, z), distance, endCallback, moveMode, Branch: 0, Born: 0), offset);
    }

    /// <summary>It sets off for somewhere.</summary>
    partial void OnSetOff();

    sealed record Trip(string Scene, Vector3 Target, float Distance, Action? End, AutoMoveMode Mode, byte Branch, int Born);

    /// <param name="offset">So far beside the place it may end; none: exactly there, as it chose before.</param>
    void Set(Trip trip, float? offset)
    {
        if (IsDead)
        {
            LogHelper.Debug("auto move faild, role object is dead!");
            return;
        }
        var isHere = trip.Scene == GameSceneManager.sceneID.ToString();
        if (isHere)
            trip = offset is { } most ? trip with { Target = Beside(trip.Target, most) } : trip;
        else if (!GameSceneManager.bInNormalScene() && GameSceneManager.GetSceneMode() != SceneMode.PlunderBattle && !HasRoadTo(trip.Scene))
        {
            LeaveFor(trip);
            return;
        }
        AutoSwitchBrankScene(trip.Branch);
        if (isHere && MathUtils.Distance2DLessEqual(Position, trip.Target, trip.Distance))
        {
            if (IsAutoMove) // to somewhere else
            {
                StopMove();
                LeavePath();
            }
            trip.End?.Invoke();
            return;
        }
        StopMove();
        LeavePath();
        UseHangUp(HangUpType.Stop);
        BreakCaiJi(false);
        FindRoadTool.ForgetTransfers(); // the server may never have answered the last one
        if (GameSceneManager.bInNormalScene() && Transfer(trip, isHere))
            return;
        ChooseMoveMode(Position, trip.Target);
        Go(trip);
    }

    /// <summary>Whether doors lead there, as out of the night city. The one of the jail is for visitors who have seen enough.</summary>
    static bool HasRoadTo(string scene) =>
        !GameSceneManager.bInJailScene() && Instance.Get<CrossMapControl>()?.GetShortedScene(GameSceneManager.sceneID.ToString(), scene, []) == true;

    /// <summary>It goes by itself from now on.</summary>
    void Go(Trip trip)
    {
        EnterAIBehavior(AIBehaviorType.AutoMove);
        if (mAIEntity.Alive()?.findWordingData is { } data)
            (data.callback, data.findTarget, data.sceneId, data.targetOffset) = (trip.End, trip.Target, trip.Scene, trip.Distance);
    }

    /// <summary>The server has put it elsewhere in the middle of a trip, whose way began at another place.</summary>
    void GoOnFromHere()
    {
        if (!InAIMove)
            BreakPath();
        if (RestOfTrip is not { } trip)
            return;
        AIIdle();
        Set(trip, offset: null);
    }

    Trip? RestOfTrip => InAIMove && mAIEntity.Alive()?.findWordingData is { IsInItsScene: true } data
        ? new(GameSceneManager.sceneID.ToString(), data.findTarget, data.targetOffset, data.callback, _autoMoveMode, Branch: 0, Born: 0) : null;

    /// <summary>A place on the role's side of another one, or farther round, where it can stand.</summary>
    Vector3 Beside(Vector3 place, float offset)
    {
        var beside = GetRandomPos(place, offset) - place;
        foreach (var degrees in (ReadOnlySpan<float>)[0, 35, -35, 70, -70, 110, -110, 150, -150])
        {
            var turned = place + Vector3.Transform(beside, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(degrees)));
            var surface = NavGridCellData.SurfaceType.None;
            if (mDynamicUnit?.IsValidForMove(AtGround(turned), ref surface, ignoreUseData: false, ignoreBlockHeight: false) == true && CanWalkFrom(turned)) // whoever flies there wants to land
                return turned;
        }
        return place;
    }

    /// <summary>Places of tables lie at 0.</summary>
    static Vector3 AtGround(Vector3 place) => place with { Y = GameSceneManager.scene?.SampleHeight(place, interpolation: false) ?? place.Y };

    /// <summary>A place between another one and the role, up to so far from it.</summary>
    public Vector3 GetRandomPos(Vector3 pos, float offset)
    {
        var way = Position - pos;
        return way == Vector3.Zero ? pos : pos + Vector3.Normalize(way) * Math.Max(Chance.Range(0, offset), BesideTarget);
    }

    // How it travels

    /// <summary>Chooses by the length of the way, and has it mount, take off or land.</summary>
    public void ChooseMoveMode(Vector3 start, Vector3 end) => (_autoMoveType, _autoMoveMode) = ChooseFor(start, end);

    (AutoMoveType, AutoMoveMode) ChooseFor(Vector3 start, Vector3 end)
    {
        if (!CanMove())
            return (AutoMoveType.None, AutoMoveMode.FOOT); // neither can it mount or take off: it chooses when it sets off
        var (onFoot, riding, flying) = ((AutoMoveType.Move, AutoMoveMode.FOOT), (AutoMoveType.Move, AutoMoveMode.CAR), (AutoMoveType.Fly, AutoMoveMode.PLANE));
        var canRide = HasMount && IsCanMountScene && !IsDisguised;
        var canFly = HasWing && IsCanFlyScene && !IsDisguised;
        end = AtGround(end);
        if (!canRide && !canFly && !IsInFly && !IsOnMount)
            return onFoot;
        var length = Vector3.Distance(start, end);
        var isLong = length >= autoMoveLimitDis2 || !CanWalkFrom(start) || !NavGrid.HasWay(start, end, mDynamicUnit!.modelHeight);
        if (!isLong)
            isLong = (length = FindRoadTool.TryFindPath(start, end)) >= autoMoveLimitDis2;
        if (isLong && canFly && CanGoOnWings())
            return flying;
        if (isLong || length >= autoMoveLimitDis1)
        {
            if (canRide)
            {
                if (IsInFly && !isLong)
                    return FlyOff(() => UpMount(null)) ? riding : flying;
                if (!IsOnMount && CanMountHere)
                    UpMount(null);
                return riding;
            }
            return !isLong && canFly && CanGoOnWings() ? flying : onFoot;
        }
        if (IsInFly && !FlyOff(null))
            return flying;
        DownMount(null);
        return onFoot;
    }

    /// <summary>Whoever takes off only for the trip lands at its end.</summary>
    bool CanGoOnWings()
    {
        if (IsInFly)
            return true;
        if (!FlyOn(null, isOnTrip: true))
            return false;
        mRoleControl.Alive()?.tookOff = true;
        return true;
    }

    /// <summary>Whatever the height: places of tables lie at 0, and the role may be in the air.</summary>
    bool CanWalkFrom(Vector3 place) =>
        mDynamicUnit is { } body && GameSceneManager.scene?.IsValidForWalk(place, out _, body.modelHeight, blockHeight: -1, ignoreUseData: true) == true;

    public bool IsCanMountScene => SceneData.GetTpl(GameSceneManager.sceneID) is { MountEnable: 1 };
    public bool IsCanFlyScene => SceneData.GetTpl(GameSceneManager.sceneID) is { FlyEnable: 1 };
}
