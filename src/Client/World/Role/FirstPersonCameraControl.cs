namespace Vela.Client;

/// <summary>
/// The camera of the world. It stands on a ball around a point above the role: the player turns it there and chooses its
/// size. One component for the whole run, on the object above the main camera.
/// </summary>
[RunOrder(-100)]
public partial class FirstPersonCameraControl : Script
{
    const float UsualViewField = 30, ObstacleBelow = .5f, FollowTime = .2f, FollowDelay = 1;
    const string FollowTimer = "DelayRotateCamera";

    AudioListener? _ownEars, _ears;
    CameraShake? _shake;
    float _distanceSpeed, _turnSpeed, _tiltSpeed;
    float _currDistance, _currRotation, _currTilt;
    /// <summary>Nearer than wanted, because something solid is in the way.</summary>
    float _pulledIn = float.MaxValue;
    bool _turnsWithRole, _keepsDistance;

    /// <summary>What it looks at is the place of the target without this.</summary>
    Vector3 _targetOffset = new(0, -1, 0);

    /// <summary>Where it stands when a scene begins: by <c>z</c> along its view, and turned by so many degrees against the target.</summary>
    public Vector3 offsetPos { get; set; }
    /// <inheritdoc cref="offsetPos"/>
    public Vector3 offsetRot { get; set; }

    // What the player wants; the camera follows smoothly.
    public float Distance { get; set; }
    /// <summary>Degrees; the tilt is positive looking down.</summary>
    public float Rotation { get; set; }
    /// <inheritdoc cref="Rotation"/>
    public float Tilt { get; set; }

    public Transform? target { get; set; }

    protected override void Created()
    {
        Instance.Set(this);
        sceneObject.GetOrAdd<ClearView>();
        _ears = _ownEars = GetInChildren<AudioListener>();
        if (Camera.Main is { } camera)
        {
            _shake = camera.sceneObject.GetOrAdd<CameraShake>();
            ViewField = camera.fieldOfView;
            _shownLayers = camera.cullingMask;
        }
        ReadSettings();
    }

    // Placing it

    /// <summary>The role is ready: the camera stands behind it at once.</summary>
    public void InitCamera()
    {
        if (target == null)
            return;
        ReadFocus();
        SetCameraImmediately();
    }

    public void SetCameraImmediately()
    {
        if (target.Alive() is not { } followed)
            return;
        var angles = followed.eulerAngles + offsetRot;
        transform.rotation = Engine.Rotation.FromEuler(angles);
        Rotation = _currRotation = angles.Y;
        Tilt = _currTilt = angles.X;
        transform.position = Focus(followed) + transform.forward * offsetPos.Z;
        Distance = _currDistance = Math.Abs(offsetPos.Z);
        (_distanceSpeed, _turnSpeed, _tiltSpeed) = (0, 0, 0);
    }

    Vector3 Focus(Transform followed) => followed.position - _targetOffset;

    /// <summary>Both as "x,y,z".</summary>
    public void SetCameraOffSet(string pos, string rot)
    {
        (offsetPos, offsetRot) = (TemplateUtilTools.ParseVector3(pos), TemplateUtilTools.ParseVector3(rot));
        SetCameraImmediately();
    }

    /// <summary>Mounts and other shapes are looked at in another height; with <paramref name="init"/> the role as it is.</summary>
    public void SetCameraLookAt(bool init, Vector3 offset)
    {
        var before = _targetOffset;
        if (init)
            ReadFocus();
        else
            _targetOffset = offset;
        if (_targetOffset != before)
            Follow();
    }

    /// <summary>Back behind the role, smoothly.</summary>
    public void ResetCamera()
    {
        if (target.Alive() is not { } followed)
            return;
        var angles = followed.eulerAngles + offsetRot;
        (Rotation, Tilt) = (angles.Y, angles.X);
        Distance = Vector3.Distance(Focus(followed), transform.position);
    }

    // Following

    /// <summary>After everything has moved, and before anything is placed over the picture.</summary>
    protected override void LateFrame() => Follow();

    void Follow()
    {
        if (target == null && ObjectManager.mRole?.mVisualTrans.Alive() is { } role)
        {
            target = role;
            InitCamera();
        }
        if (target.Alive() is not { } followed)
            return;
        TakeTouches();
        Tilt = Math.Clamp(Tilt, minTilt, maxTilt);
        Distance = Math.Clamp(Distance, minDis, maxDis);
        TurnWithRole(followed);
        if (_talk.Follow(ObjectManager.mRole is { IsInTalk: true }))
            Cover(WorldCover.None, true);
        var (focus, ahead) = (Focus(followed), followed.eulerAngles.Y);
        // What the player wants is kept for after the talk.
        var (distance, rotation, tilt) = _talk.IsOn ? (0, ahead + _talk.PastWalls(focus, ahead), TalkView.TiltFrom(followed.position)) : (Distance, Rotation, Tilt);
        Approach(distance, rotation, tilt);
        Place(focus, distance);
    }

    void TurnWithRole(Transform followed)
    {
        if (!_turnsWithRole)
            return;
        Tilt = bEnableRotateFollow ? _freeTilt : qingFreeTilt;
        if (_keepsDistance)
            Distance = _qingFreeDis;
        Rotation += MathUtils.DeltaAngle(Rotation, followed.eulerAngles.Y) * (1 - MathF.Exp(-Clock.Delta / FollowTime));
    }

    readonly TalkView _talk = new();

    /// <summary>A critically damped spring for each of distance and angles.</summary>
    void Approach(float distance, float rotation, float tilt)
    {
        var (turnTime, tiltTime) = _turnsWithRole && bEnableRotateFollow ? (_autoRotDamp, _autoTiltDamp) : (_manualRotDamp, _manualTiltDamp);
        _currDistance = MathUtils.SmoothDamp(Math.Min(_currDistance, _pulledIn), distance, ref _distanceSpeed, _disDamp, Clock.Delta);
        _currRotation = MathUtils.SmoothDamp(_currRotation, _currRotation + MathUtils.DeltaAngle(_currRotation, rotation), ref _turnSpeed, turnTime, Clock.Delta);
        _currTilt = MathUtils.SmoothDamp(_currTilt, tilt, ref _tiltSpeed, tiltTime, Clock.Delta);
    }

    /// <summary>So much around the role is seen through trees and roofs, in a fight also whoever strikes at it; and so much more a second.</summary>
    const float KeptFree = 1.5f, KeptFreeInFight = 4, FreeSpeed = 6;
    float _keptFree = KeptFree;

    void Place(Vector3 focus, float wanted)
    {
        const float bodyHeight = 1;
        var view = Engine.Rotation.FromEuler(_currTilt, _currRotation, 0);
        var back = Vector3.Transform(-Vector3.UnitZ, view);
        var distance = _currDistance;
        bool IsSolid(float away) => GameSceneManager.scene is not null && NavGrid.PositionInClosedSolid(focus + back * away - Vector3.UnitY * ObstacleBelow, bodyHeight);
        if (IsSolid(wanted))
        {
            distance = Math.Min(_pulledIn, _currDistance);
            distance = _pulledIn = Math.Clamp(distance - (IsSolid(distance) ? avoidSpeed * Clock.Delta : 0), minDis, maxDis); // before the solid there is room
        }
        else
            _pulledIn = float.MaxValue;
        transform.rotation = view;
        transform.position = focus + back * distance;
        RiseOutOfGround(focus);
        var free = ObjectManager.mRole is { IsInFight: true } ? KeptFreeInFight : KeptFree;
        _keptFree += Math.Clamp(free - _keptFree, -FreeSpeed * Clock.Delta, FreeSpeed * Clock.Delta);
        ShaderValues.SetVector("followed", new(focus, (_covers & WorldCover.Film) != 0 ? 0 : _keptFree));
    }

    float _risen;

    /// <summary>Before a steep slope there is no room behind the role, however near it comes: it looks down from above the slope.</summary>
    void RiseOutOfGround(Vector3 focus)
    {
        const float above = .8f, fastest = 14;
        var place = transform.position;
        var wanted = !_talk.IsOn && GameSceneManager.scene is { } scene && NavGrid.GetTallestSurface(place) is { valid: true } ? Math.Max(scene.SampleHeight(place, interpolation: true) + above - place.Y, 0) : 0;
        _risen += Math.Clamp(wanted - _risen, -fastest * Clock.Delta, fastest * Clock.Delta);
        if (_risen <= 0)
            return;
        transform.position = place with { Y = place.Y + _risen };
        transform.LookAt(focus);
    }

    /// <summary>While the role finds its way by itself, the camera looks where it goes, from a second later on.</summary>
    public bool bEnableRotateFollow
    {
        get;
        set
        {
            field = value;
            if (value)
            {
                TimerManager.AddTimer(FollowTimer, FollowDelay, _ => SetFixedTarget(true, false));
                return;
            }
            TimerManager.Destroy(FollowTimer);
            SetFixedTarget(false, false);
        }
    }

    /// <param name="changeDis">It also comes to a distance of its own.</param>
    public void SetFixedTarget(bool fixTarget, bool changeDis) => (_turnsWithRole, _keepsDistance) = (fixTarget, changeDis);

    // What it shows

    /// <summary>Why the world isn't drawn. It is once nobody covers it any more.</summary>
    [Flags]
    public enum WorldCover { None, Loading, Page, Film = 4, Fade = 8 }

    int _shownLayers = GameLayer.defualtCullintMask;
    WorldCover _covers;

    /// <summary>Whether the world is drawn. What is set here is the wish of a film, which has a picture of its own.</summary>
    public bool CameraRender
    {
        get => Camera.Main is { } camera && camera.cullingMask != GameLayer.Mask_Nothing;
        set => Cover(WorldCover.Film, !value);
    }

    public void Cover(WorldCover why, bool on)
    {
        _covers = on ? _covers | why : _covers & ~why;
        if (Camera.Main is not { } camera)
            return;
        var hidden = GameLayer.Mask_Invisible | _talk.HiddenLayers;
        camera.cullingMask = _covers == WorldCover.None ? _shownLayers & ~hidden : GameLayer.Mask_Nothing;
        camera.Get<PPManager>()?.StopRender(_covers != WorldCover.None);
    }

    /// <summary>Has it draw further layers, or no more: now, or when it draws the world again.</summary>
    public void ShowLayers(int mask, bool show)
    {
        _shownLayers = show ? _shownLayers | mask : _shownLayers & ~mask;
        Cover(WorldCover.None, true);
    }

    /// <summary>Degrees; negative for the usual ones.</summary>
    public float ViewField
    {
        get;
        set
        {
            field = value < 0 ? UsualViewField : value;
            SetFieldOfView(field);
        }
    }

    static void SetFieldOfView(float degrees)
    {
        if (Camera.Main is { } camera)
            camera.fieldOfView = degrees;
    }

    /// <summary>The scene is left: a skill's zoom doesn't go on.</summary>
    public bool mbInterruption { get; set; }

    /// <summary>A skill widens the view for a moment, or narrows it.</summary>
    public void AutoZoomInAndZoomOutCamera(float zoomInTime, float zoomWaitTime, float zoomOutTime, float zoomDist, float angle)
    {
        mbInterruption = false;
        StartRoutine(Zoom(zoomInTime, zoomWaitTime, zoomOutTime, zoomDist));
    }

    IEnumerator Zoom(float into, float wait, float outOf, float degrees)
    {
        var t = 0f;
        while (t < into && !mbInterruption)
        {
            t += Clock.Delta;
            SetFieldOfView(ViewField + degrees * Math.Min(t / into, 1));
            yield return null;
        }
        t = 0;
        while (t < wait && !mbInterruption)
        {
            t += Clock.Delta;
            yield return null;
        }
        t = 0;
        while (t < outOf)
        {
            t += Clock.Delta;
            SetFieldOfView(ViewField + degrees * Math.Max(1 - t / outOf, 0));
            yield return null;
        }
        SetFieldOfView(ViewField);
    }

    public void StartShakeCamera(int numberOfShakes, bool shakeUI, bool multiplyByTimeScale, Action? callback, Vector3 shakeAmount, Vector3 rotationAmount,
        float distance, float speed, float decay, float guiShakeModifier)
    {
        if (_shake.Alive() is not { } shake)
            return;
        (shake.numberOfShakes, shake.multiplyByTimeScale, shake.shakeAmount, shake.rotationAmount) = (numberOfShakes, multiplyByTimeScale, shakeAmount, rotationAmount);
        (shake.distance, shake.speed, shake.decay, shake.interfaceModifier) = (distance, speed, decay, guiShakeModifier);
        shake.interfaceRoot = shakeUI ? UIManager.uiCamera.Alive()?.transform.parent : null;
        shake.Shake(callback);
    }

    // What the player hears

    /// <summary>The world is heard from there instead.</summary>
    public void ChangeAL(AudioListener? ears)
    {
        if (ears == null)
            return;
        if (_ears.Alive() is { } before)
            before.enabled = false;
        _ears = ears;
        ears.enabled = true;
    }

    /// <summary>From the role again, or from here without one.</summary>
    public void ResetAL() => ChangeAL(ObjectManager.mRole?.al.Alive() ?? _ownEars);
}
