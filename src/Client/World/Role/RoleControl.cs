namespace Vela.Client;

/// <summary>
/// Moves the role as the player pushes the stick or the keys, or along a path that was found, and tells the server where it
/// goes. It stands on the role's visual object for as long as that is there.
/// </summary>
public sealed partial class RoleControl : Script
{
    const float LookAhead = 4, FirstReport = 1, Blocked = .001f;
    /// <summary>How alike two directions are that count as one way.</summary>
    const float SameWay = .98f;

    CRoleObject? _role;

    // The last move that the server was told: from where to where, and in which direction.
    Vector3 _reportedStart, _reportedEnd, _reportedDir;
    bool _turnedSince;

    Vector3 _dir;
    /// <summary>The player moves it.</summary>
    bool _isPushed;

    DynamicUnit? Body => _role?.mDynamicUnit;
    static Transform? Eye => Camera.Main?.transform;

    protected override void FirstFrame()
    {
        _role = ObjectManager.mRole;
        if (_role?.mDataObject is { } data)
            _reportedStart = new(data.GetPosiX(), data.GetPosiY(), data.GetPosiZ());
    }

    protected override void FixedStep()
    {
        try
        {
            Move();
        }
        catch (Exception e)
        {
            LogHelper.Error("RoleContol: " + e);
        }
    }

    void Move()
    {
        if (_role is not { } role || Body is not { } body)
            return;
        role.RefreshDynamicGrid(); // the server doesn't tell the role where it walks itself
        if (!role.CanMove())
        {
            if (role is { IsDead: false, IsPlaySkill: true, JoyControl: true, CantMove: false } && Wish != Vector2.Zero && !SequenceControl.IsShowing)
                TakeOver(role); // it strikes no further blow, and goes as soon as this one has fallen
            else if (IsAutoMove && body.moving && role.InJumpStage)
                ReportPath(body); // it takes off on its way, and the server would call it back to where it began
            return;
        }
        if (role.IsDead)
        {
            body.Stop(useSkill: false);
            return;
        }
        var push = TurnsBack(role, body) ? default : ReadPush(role);
        if (push != Vector2.Zero)
            Push(role, body, push);
        else if (IsAutoMove)
            ReportPath(body);
        else
            Rest(role, body);
    }

    void ReportPath(DynamicUnit body)
    {
        _dir = body.normalStep;
        SendToServer();
    }

    static Joystick? _stick;

    /// <summary>Where the player pushes stick or keys, to the right and ahead, whether the role can go or not.</summary>
    internal static Vector2 Wish
    {
        get
        {
            _stick = _stick.Alive() ?? Joystick.Find("stick");
            var push = _stick.Alive()?.axis ?? default;
            return push != Vector2.Zero || GuidePanel.HoldsRole ? push : new(Input.GetAxis("Horizontal"), Input.GetAxis("Vertical"));
        }
    }

    static Vector2 ReadPush(CRoleObject role)
    {
        var push = Wish;
        return push != Vector2.Zero && role.CheckRoleJoyControl() && !SequenceControl.IsShowing ? push : default;
    }

    void TakeOver(CRoleObject role)
    {
        if (!_isPushed)
        {
            role.mPlayerMainPanel.Alive()?.ForceRefreshMenuBtn();
            role.BreakCaiJi(true);
            role.FeelHand();
        }
        role.BreakFollowConvoy();
        if (!role.IsInFight) // a step out of a mark is no other plan
            role.StopCollecting();
        role.TakeOver();
        role.AIStop();
        _isPushed = true; // also where that has ended a way
    }

    void Push(CRoleObject role, DynamicUnit body, Vector2 push)
    {
        TakeOver(role);
        if (Eye.Alive() is not { right: var right })
            return;
        _dir = Vector3.Normalize(right * push.X + Vector3.Cross(right, Vector3.UnitY) * push.Y);
        var next = body.TryMove(body.position + _dir * SyncSetting.joyStep, out _, doneAvoid: true);
        if (MathUtils.DistanceSqr2D(next, body.position) > Blocked)
        {
            SendToServer();
            role.UpdateFlyMoveDir(MathF.Atan2(push.Y, push.X) * MathUtils.RAD_TO_DEG + 180);
            body.Move(next, role.mfMoveSpeed, bPlayMove: true, bRot: true);
        }
        else if (!body.moving)
            body.SetRotation(Rotation.Look(_dir)); // before a wall it only turns
    }

    /// <summary>Nobody moves it any more.</summary>
    void Rest(CRoleObject role, DynamicUnit body)
    {
        if (_isPushed && role.RoleJoyControl)
        {
            body.Stop(useSkill: false);
            SendStop(body);
        }
        _isPushed = false;
        if (role is { InAIStop: true, JoyControl: true } && !FindRoadTool.isAutoMoving) // also where the way on which a tap had sent it was cut short
            role.AIIdle();
        _reportedDir = _reportedEnd = Vector3.Zero;
    }

    void SendStop(DynamicUnit body) => GameCommand.RequstStop(body.position.X, body.position.Y, body.position.Z, body.Yaw);

    /// <summary>
    /// The server hears of a way when it begins, when the role has come to the end of what was told, and of a turn once the
    /// role is a little away from where it began. In a fight it hears at once.
    /// </summary>
    void SendToServer()
    {
        if (Body is not { } body)
            return;
        var moved = MathUtils.DistanceSqr2D(body.position, _reportedStart);
        if (_role!.fightState == 1 || moved > FirstReport * FirstReport)
        {
            // Else the server walks the role on in its old direction, and puts it back there later.
            if (_reportedEnd != Vector3.Zero && _reportedDir != Vector3.Zero && Vector3.Dot(_dir, _reportedDir) < SameWay)
                _turnedSince = true;
            if (_turnedSince || _reportedEnd == Vector3.Zero || moved >= MathUtils.DistanceSqr2D(_reportedEnd, _reportedStart))
                SendPosToServer(body.position);
        }
        else if (_reportedEnd != Vector3.Zero && !_turnedSince)
        {
            if (_reportedDir == Vector3.Zero)
                _reportedDir = _dir;
            else if (_dir != _reportedDir)
                (_turnedSince, _reportedEnd) = (true, Vector3.Zero);
        }
    }

    /// <summary>Tells a way ahead from a place, as far as it is free.</summary>
    public void SendPosToServer(Vector3 from)
    {
        if (Body is not { } body)
            return;
        var to = body.TryMove(from + _dir * LookAhead, out _, doneAvoid: true);
        var mode = body.yMoveControl?.GetYMoveStage() == YMoveStage.Fly ? GameCommand.MOTION_MODE_ENUM.MMODE_FLY : GameCommand.MOTION_MODE_ENUM.MMODE_MOTION;
        GameCommand.RequstMove((int)mode, from.X, from.Z, to.X, to.Z, from.Y, body.yMoveRatePer, 0);
        (_reportedEnd, _reportedStart, _turnedSince, _reportedDir) = (to, from, false, _dir);
    }

    protected override void Frame()
    {
        if (!SequenceControl.IsShowing)
        {
            TakeKeys();
            TakeClick();
        }
        UpdateYMove();
    }

    /// <summary>The device has silenced everything meanwhile.</summary>
    protected override void Paused(bool paused)
    {
        if (paused)
            return;
        LogHelper.Debug("Play Imediately!");
        var sources = new List<AudioSource>();
        sceneObject.GetAll(sources);
        foreach (var source in sources)
            if (source.clip != null)
                source.Play();
    }

    /// <summary>The camera turns with the role.</summary>
    public void RotateFollow(bool follow)
    {
        if (Instance.Get<FirstPersonCameraControl>() is { } view)
            view.bEnableRotateFollow = follow;
    }

    /// <summary>Others may have the camera for themselves.</summary>
    public void AbleFirstCameraControl(bool able)
    {
        if (Instance.Get<FirstPersonCameraControl>() is { } view)
            view.enabled = able;
    }
}
