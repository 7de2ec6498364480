namespace Vela.Client;

public partial class CRoleObject // how it moves
{
    const int KnockedBack = 257, KnockedFar = 769;
    const float SamePlaceForServer = .1f;

    /// <summary>Gets the rest of the path that the role follows; none when it leaves it.</summary>
    public Action<List<Vector3>?>? GetAutoMovePath { get; set; }

    public override bool CanMove() => !CantMove && !IsPlaySkill && !InJumpStage && !InDownStage;

    /// <summary>On foot or through the air; none: as it went last.</summary>
    public enum AutoMoveType { None, Move, Fly }

    public bool CanFindPath => !IsDead && mDynamicUnit is not null && mRoleControl != null;

    /// <summary>Searches a way to a place and sets off, to a door if the place lies in another scene.</summary>
    /// <param name="distance">As near as that, it is there already.</param>
    /// <param name="pathEnd">Called when it has arrived; not when something comes between.</param>
    public bool FindPath(string sceneId, float x, float y, float z, float distance, Action? pathEnd, AutoMoveType kind)
    {
        if (!CanFindPath)
        {
            AIIdle();
            return false;
        }
        if (!CanMove())
            return false;
        var (body, control) = (mDynamicUnit!, mRoleControl!);
        if (control.IsAutoMove)
            control.BreakFindPath();
        else
            body.Stop(useSkill: false);
        (control.pathEndListener, control.pathTarget) = (pathEnd, new(x, y, z));
        if (kind == AutoMoveType.None)
        {
            if (_autoMoveType == AutoMoveType.None || _autoMoveType == AutoMoveType.Fly && !IsInFly && !bFlyOnReady) // it was about to land when it chose
                ChooseMoveMode(body.position, new(x, y, z));
            kind = _autoMoveType;
        }
        FindRoadTool.StartFindPath(FindRoadTool.FindType.Normal, sceneId, body.position, new(x, y, z), distance,
            control.OnFindPathOk, control.OnFindPathError, inFly: kind == AutoMoveType.Fly);
        return true;
    }

    /// <summary>The player may move it now.</summary>
    public bool RoleJoyControl => JoyControl && !IsPlaySkill;
    public bool CheckRoleJoyControl() => !CantMove && RoleJoyControl;

    public override void StopMove()
    {
        base.StopMove();
        AIIdle();
        mDynamicUnit?.Stop(useSkill: false);
    }

    public override void StopMoveForSkill()
    {
        base.StopMoveForSkill();
        flyDirectly = false;
        mRoleControl.Alive()?.BreakFindPath();
        mDynamicUnit?.Stop(useSkill: true);
    }

    public override void MoveState(bool flag, bool force)
    {
        if (!IsPlaySkill)
            base.MoveState(flag, force);
    }

    /// <summary>The server pushes it.</summary>
    public override void OnMoving()
    {
        if (mDataObject is not { } data)
            return;
        var target = new Vector3(data.GetDestX(), data.GetDestY(), data.GetDestZZ());
        if (MathUtils.Distance2DMoreEqual(target, mDestPos, SamePlaceForServer))
        {
            mDestPos = target;
            if (data.GetMode() is KnockedBack or KnockedFar && mDynamicUnit is { } body)
            {
                LogHelper.InfoFormat("{0} 击退触发时间:{1}", Name, Clock.RealTime);
                body.BePushed(target, data.GetMoveSpeed() is not 0 and var speed ? speed : mfMoveSpeed);
            }
        }
        RefreshDynamicGrid();
    }

    protected override void OnPropMoveSpeedChange(string name)
    {
        base.OnPropMoveSpeedChange(name);
        RecalculateSpeed();
    }

    public void RecalculateSpeed()
    {
        if (mRoleControl.Alive() is { } control && (control.IsAutoMove || mMoveState && mDynamicUnit is { moving: true }))
            UpdateRoleSpeed();
    }

    public void UpdateRoleSpeed()
    {
        if (mDynamicUnit is { } body)
            body.speed = mfMoveSpeed;
    }

    /// <summary>What the role was gathering is left.</summary>
    public void BreakCaiJi(bool flag)
    {
        CancelProgress();
    }

    partial void CancelProgress();

    /// <summary>In safe areas nobody stands in the way of others.</summary>
    public void RefreshDynamicGrid() => SetSceneEnabledDGrid(GetSceneEnabledDGrid());

    public bool GetSceneEnabledDGrid()
    {
        var (x, y, z) = (Position.X, Position.Y, Position.Z);
        return TestInSafeArea(x, y, z);
    }

    public void SetSceneEnabledDGrid(bool inSafeArea)
    {
        if (GameSceneManager.scene is { } scene)
            scene.enableDynamicGrid = !inSafeArea;
    }
}
