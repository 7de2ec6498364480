namespace Vela.Client;

public partial class CRoleObject // on its own wings
{
    /// <summary>What the buttons for rising and sinking ask for.</summary>
    public enum FlyDirType { None, Up, Down, Flow }

    const int NoFlyingHere = 100012;
    const float SecondsUntilPathGoesOn = .5f;

    /// <summary>Of take-off and landing.</summary>
    internal float upSpeed { get; private set; }
    internal float downSpeed { get; private set; }

    /// <summary>A take-off was asked for, and the server hasn't answered yet.</summary>
    public bool bFlyOnReady { get; private set; }
    /// <summary>Buttons or a path decide how it rises, not the stick.</summary>
    public bool flyDirectly { get; private set; }

    public bool HasWing => wingId != 0;

    protected override void InitYMoveControl()
    {
        base.InitYMoveControl();
        (upSpeed, downSpeed) = (GameConfigManager.GetFloatVal(YMoveControl.FlyJumpSpeedStr), GameConfigManager.GetFloatVal(YMoveControl.FlyDownSpeedStr));
        mDynamicUnit?.InitYMoveControl(((RoleJobEnum)job).ToString());
    }

    // Taking off and landing

    const string FlyTimer = "FlyAfterBlow", PathTimer = "PathAfterTakeOff";

    /// <summary>In the middle of a blow it follows that, as skills do.</summary>
    public void OnClickFly()
    {
        if (haveReceiveconvoyLocation && !IsInFly)
        {
            Refuse(NotWithCart);
            return;
        }
        followConvoy = false;
        UseHangUp(HangUpType.Stop);
        mRoleControl.Alive()?.tookOff = false; // the player decides now
        if (!IsInFly && IsPlaySkill)
        {
            AIIdle(); // no further blow
            TimerManager.AddTimerRepeat(FlyTimer, GetSkillPublicCD(), _ =>
            {
                TimerManager.Destroy(FlyTimer);
                if (ObjectManager.mRole == this)
                    OnClickFly();
            });
        }
        else if (ReadInt("WingMotionState") == 0)
            FlyOn(null);
        else if ((mDynamicUnit is { } body && CanLandAt(body, body.position) || !LandNearby()) && !FlyOff(null))
            Refuse(NowhereToLand);
    }

    public bool CanFlyOn()
    {
        if (mDynamicUnit is null || IsDead || !HasWing || IsPreMount || IsPlaySkill || IsInFly || StiffState)
            return false;
        return IsCanFlyScene ? !followConvoy && !haveReceiveconvoyLocation : Refuse(NoFlyingHere);
    }

    /// <summary>Not over an abyss.</summary>
    public bool CanFlyOff() => IsInFly && mDynamicUnit is { } body && HasGroundAt(body, body.position);

    static bool HasGroundAt(DynamicUnit body, Vector3 place) => body.SampleFloor(place) > (SceneData.GetTpl(GameSceneManager.sceneID)?.FlyMin ?? float.MinValue);

    /// <summary>It can stand there: whoever chooses to land does so nowhere else.</summary>
    static bool CanLandAt(DynamicUnit body, Vector3 place) => HasGroundAt(body, place) &&
        GameSceneManager.scene?.IsValidForWalk(place, out _, body.modelHeight, blockHeight: -1, ignoreUseData: true) == true;

    /// <summary>A tree or a rock is below: it flies to the nearest place where it can stand, and lands there.</summary>
    bool LandNearby()
    {
        const float farthest = 24, step = 2, directions = 12;
        if (!IsInFly || mDynamicUnit is not { } body)
            return false;
        for (var way = step; way <= farthest; way += step)
            for (var i = 0; i < directions; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / directions);
                if (body.position + new Vector3(sin, 0, cos) * way is var place && CanLandAt(body, place))
                    return FindPath(GameSceneManager.sceneID.ToString(), place.X, place.Y, place.Z, 0, () => FlyOff(null), AutoMoveType.Fly);
            }
        return false;
    }

    /// <summary>Takes off, if it can. Calls back when it flies.</summary>
    /// <param name="isOnTrip">It changes from its mount to its wings by itself, which needs no word.</param>
    public bool FlyOn(Action? callback, bool isOnTrip = false)
    {
        if (!CanFlyOn())
            return false;
        bFlyOnReady = true;
        CoroutineBehavior.StartCoroutineTask(TakeOff(callback, isOnTrip));
        return true;
    }

    /// <summary>Lands, if it can. Calls back on the ground.</summary>
    public bool FlyOff(Action? callback)
    {
        if (!CanFlyOff())
            return false;
        SetFlyOffAction(callback);
        CoroutineBehavior.StartCoroutineTask(Land());
        return true;
    }

    IEnumerator TakeOff(Action? callback, bool isOnTrip)
    {
        BreakCaiJi(true);
        if (IsOnMount && MountConfigData.GetTpl(selectRideId) is not { CanFly: true })
        {
            if (!isOnTrip)
                SystemText.ShowNoneSystemText(NoFlyingMount, null);
            yield return DownMountCoroutine(null);
        }
        MessageHandler.OnChangeMotionState(MotionState.Flight);
        mFlyState = FlyState.Pre;
        yield return Answer(() => IsInFly);
        mFlyState = IsInFly ? FlyState.On : FlyState.Off;
        bFlyOnReady = false;
        if (IsInFly)
            callback?.Invoke();
        else
            mRoleControl.Alive()?.ResumeAutoMove(); // on foot, then
        if (IsInFly && curGather.Length > 0 && mPlayerMainPanel.Alive() is { bInCatch: true })
            FlyOff(Kneel); // it had knelt down before the server let it take off
    }

    IEnumerator Land()
    {
        MessageHandler.OnChangeMotionState(MotionState.Walk);
        mFlyState = FlyState.Pre;
        yield return Answer(() => !IsInFly);
        mFlyState = IsInFly ? FlyState.On : FlyState.Off;
    }

    // The server's answer

    protected override void OnPropMotionStateChange(string name)
    {
        var flew = IsInFly;
        base.OnPropMotionStateChange(name);
        bFlyOnReady = false;
        if (!IsInFly)
        {
            if (flew && !InAIMove) // on a trip it goes on by other means
                AIIdle();
        }
        else if (SceneData.GetTpl(GameSceneManager.sceneID) is { FlyEnable: 0 })
        {
            FlyOff(null);
            SystemText.ShowNoneSystemText(NotHere, null);
            return;
        }
        UIManager.CallPanelFunc<PlayerMainPanel>((panel, _) =>
            ((PlayerMainPanel)panel).ForceMenuBtn(IsInFly ? PlayerMainPanel.RightBottomShowType.FlyPart : PlayerMainPanel.RightBottomShowType.None), null);
    }

    protected override void OnPropCantMoveChange(string name)
    {
        base.OnPropCantMoveChange(name);
        if (!CantMove)
            return;
        BreakPath();
        DownMount(null);
        FlyOff(null);
    }

    /// <summary>Its player decides how it rises.</summary>
    protected override void OnPropFlySpeedUpdate(string name) { }

    protected override void JumpStartState()
    {
        base.JumpStartState();
        if (SystemSetting.ImageQuality >= GameQuality.MIDDLE)
            ShowOnCamera("JumpMotionBlur");
        SendPosToServerForYMove(upSpeed);
    }

    protected override void JumpEndState()
    {
        base.JumpEndState();
        ShowOnCamera("CameraShakeJump");
        SendPosToServerForYMove(upSpeed);
        TimerManager.AddDelayTimer(PathTimer, SecondsUntilPathGoesOn, _ => mRoleControl.Alive()?.ResumeAutoMove());
    }

    protected override void LandStartState()
    {
        base.LandStartState();
        SendPosToServerForYMove(downSpeed);
    }

    protected override void LandEndState()
    {
        base.LandEndState();
        ShowOnCamera("CameraShakeDown");
        SendPosToServerForYMove(downSpeed);
        var next = flyOffCallback;
        flyOffCallback = null;
        next?.Invoke();
    }

    static void ShowOnCamera(string effect) => EffectNode.ShowEffect(Camera.Main.Alive()?.sceneObject, effect);

    // Rising and sinking

    public void OnFlyUpOrDown(FlyDirType kind)
    {
        if (mRoleControl.Alive() is { IsAutoMove: true })
            AIIdle();
        UpdateFlyMoveDir(kind switch { FlyDirType.Up => 1, FlyDirType.Down => -1, _ => 0 });
    }

    /// <summary>Rises (1) or sinks (-1) whatever the stick says, or leaves that to the stick (0).</summary>
    public void UpdateFlyMoveDir(int factor)
    {
        if (!IsInFly || mDynamicUnit is not { } body)
            return;
        flyDirectly = factor != 0;
        body.yMoveRatePer = mfMoveSpeed * factor;
    }

    /// <summary>Is as high as a point of its path when it gets there. It sinks only to land.</summary>
    public void UpdateFlyMoveDir(Vector3 target)
    {
        if (!IsInFly || mDynamicUnit is not { } body)
            return;
        flyDirectly = true;
        var seconds = MathUtils.Distance2D(body.position, target) / mfMoveSpeed;
        var rise = target.Y - body.position.Y;
        body.yMoveRatePer = rise <= 0 ? 0 : Math.Min(rise / seconds, mfMoveSpeed);
    }

    /// <summary>
    /// Flies where the player looks. The camera always looks down a little, so the way it usually does counts as level: from
    /// below that the role climbs, from above it dives.
    /// </summary>
    /// <param name="angle">Of the push: 270 is ahead, 90 back, and between them it keeps its height.</param>
    public void UpdateFlyMoveDir(float angle)
    {
        const float level = 5;
        if (!IsInFly || flyDirectly || mDynamicUnit is not { } body || Instance.Get<FirstPersonCameraControl>() is not { } view)
            return;
        var dive = view.Tilt - view.offsetRot.X;
        dive = Math.Sign(dive) * Math.Max(Math.Abs(dive) - level, 0);
        body.yMoveRatePer = mfMoveSpeed * MathF.Sin(dive * MathUtils.DEG_TO_RAD) * MathF.Sin(angle * MathUtils.DEG_TO_RAD);
    }

    public void SendPosToServerForYMove(float speed)
    {
        if (mDynamicUnit?.position is { } at)
            GameCommand.RequstMove((int)GameCommand.MOTION_MODE_ENUM.MMODE_FLY_UD, at.X, at.Z, at.X, at.Z, at.Y, speed, 0);
    }
}
