namespace Vela.Client;

public sealed partial class DynamicUnit // the ground under it, and how high it is above that
{
    const float WalkingStep = 1.5f, NoLimit = float.MaxValue, Landed = .5f;

    public Action? landListener { get; set; }
    /// <summary>A jump has become flight.</summary>
    public Action? JumpListener { get; set; }

    /// <summary>Its height above the ground; without it, it stays on the ground.</summary>
    public YMoveControl? yMoveControl { get; private set; }
    /// <summary>Units a second upwards, while flying.</summary>
    public float yMoveRatePer { get; set; }
    /// <summary>The highest step that it can climb.</summary>
    public float moveBlockHeight { get; set; } = WalkingStep;
    public float modelHeight { get; set; } = 1.8f;
    public float maxjumpHeight { get; private set; }
    public float jumpSpeed { get; private set; }
    public float jumpTime { get; private set; }

    /// <summary>The height of the ground there; its own where nobody can stand.</summary>
    public float SampleHeight(Vector3 position, bool interpolation, bool ignoreBlockHeight)
    {
        if (scene is not { } world)
            return position.Y;
        var block = ignoreBlockHeight ? -1 : moveBlockHeight;
        var height = world.SampleHeight(position, modelHeight, block, interpolation);
        return height != position.Y ? height : world.SampleHeight(position with { Y = this.position.Y }, modelHeight, block, interpolation);
    }

    /// <summary>What it can't sink below in the air: the ground, the top of what stands there, the surface of the water.</summary>
    public float SampleFloor(Vector3 position)
    {
        const float rises = 1;
        if (scene is not { } world)
            return position.Y;
        var floor = NavGridCellData.None;
        var count = NavGrid.GetCellInWorld(position, out var column);
        for (var i = 0; i < count; i++) // the lowest first
            if (!floor.valid || column[i].y <= position.Y + rises)
                floor = column[i];
        return floor.valid ? world.SampleHeight(position with { Y = floor.y }, floor.surfaceType, interpolation: true) : position.Y;
    }

    /// <summary>Whether it can stand there, and a little farther on the way.</summary>
    /// <param name="ignoreUseData">Others that stand there don't count.</param>
    public bool IsValidForMove(Vector3 p, ref NavGridCellData.SurfaceType surfaceType, bool ignoreUseData, bool ignoreBlockHeight) =>
        isFly ? IsValidForFly(p, ref surfaceType, ignoreUseData, ignoreBlockHeight) : IsValidForWalk(p, ref surfaceType, ignoreUseData, ignoreBlockHeight);

    public bool IsValidForWalk(Vector3 p, ref NavGridCellData.SurfaceType surfaceType, bool ignoreUseData, bool ignoreBlockHeight)
    {
        if (scene is not { } world)
            return false;
        var block = ignoreBlockHeight ? -1 : moveBlockHeight;
        var ignoresOthers = ignoreUseData || dontComputeCollision;
        var isFree = world.IsValidForWalk(p, out surfaceType, modelHeight, block, ignoresOthers);
        if (!isFree && !ignoresOthers && !world.IsValidForWalk(position, out _, modelHeight, -1, ignoreUseData: false))
            isFree = world.IsValidForWalk(p, out surfaceType, modelHeight, block, ignoreUseData: true); // a boss has come so near that it stands in his place, and steps out
        return isFree &&
            (isAutoMove || world.PreValidForWalk(p, dir3D, out _, modelHeight, block, LookAhead));
    }

    public bool IsValidForFly(Vector3 p, ref NavGridCellData.SurfaceType surfaceType, bool ignoreUseData, bool ignoreBlockHeight)
    {
        if (scene is not { } world)
            return false;
        var block = ignoreBlockHeight ? -1 : moveBlockHeight;
        return world.IsValidForFly(p, out surfaceType, modelHeight, block, ignoreUseData || dontComputeCollision) &&
            (isAutoMove || world.PreValidForFly(p, dir3D, out _, modelHeight, block, LookAhead));
    }

    public static bool IsInClosedSolid(Vector3 p, float offset) => NavGrid.PositionInClosedSolid(p + new Vector3(0, offset, 0), 0);

    /// <summary>Where its height was last taken from the ground.</summary>
    Vector3 _settled;

    /// <summary>Brings the root to where the unit is.</summary>
    public void UpdateUnitPos()
    {
        if (ins.Alive()?.transform is not { } root)
            return;
        if (yMoveControl is null && (Math.Abs(_settled.X - position.X) > Moved || Math.Abs(_settled.Z - position.Z) > Moved))
            _settled = position = position with { Y = SampleHeight(position, interpolation: true, ignoreBlockHeight: true) };
        root.position = position;
    }

    /// <summary>From now on it can leave the ground.</summary>
    public void InitYMoveControl(string job)
    {
        if (job.Length == 0)
            return;
        maxjumpHeight = GameConfigManager.GetFloatVal("FlyJumpHeight");
        jumpSpeed = GameConfigManager.GetFloatVal("FlyJumpSpeed");
        jumpTime = jumpSpeed > 0 ? maxjumpHeight / jumpSpeed : 0;
        var row = SceneData.GetTpl(GameSceneManager.sceneID);
        yMoveControl ??= new();
        yMoveControl.Init(this, row?.FlyMax ?? float.MaxValue, row?.FlyMin ?? float.MinValue, maxjumpHeight);
        yMoveControl.SetYMoveStage(YMoveStage.Normal); // from now on it keeps to the ground
    }

    public void ChangeYMoveControl(YMoveStage stage)
    {
        if (yMoveControl is not { } control)
            return;
        isFly = stage == YMoveStage.Fly;
        moveBlockHeight = stage == YMoveStage.Normal ? WalkingStep : NoLimit;
        if (stage == YMoveStage.Jump)
            _rises = jumpTime;
        control.SetYMoveStage(stage);
    }

    void UpdateYMove()
    {
        if (yMoveControl is not { } control)
            return;
        EndRising(control);
        UpdateYMoveRate();
        UpdateYMoveHeight();
        position = control.MineFixedUpdate(position);
    }

    /// <summary>Seconds until it flies. Frames are no measure: on a slow device it would hang there for as many more.</summary>
    float _rises;

    void EndRising(YMoveControl control)
    {
        if (control.GetYMoveStage() != YMoveStage.Jump || (_rises -= Clock.FixedDelta) > 0)
            return;
        ChangeYMoveControl(YMoveStage.Fly);
        JumpListener?.Invoke();
    }

    public void UpdateYMoveRate()
    {
        if (yMoveControl?.GetYMoveStage() == YMoveStage.Fly)
            yMoveControl.SetMoveRate(yMoveRatePer);
    }

    public void UpdateYMoveHeight()
    {
        if (yMoveControl?.GetYMoveStage() != YMoveStage.Dwon || yMoveControl.GetDiffHeight() >= Landed)
            return;
        ChangeYMoveControl(YMoveStage.Normal);
        landListener?.Invoke();
    }

    public float GetYMoveHeight() => yMoveControl?.GetDiffHeight() ?? 0;
}
