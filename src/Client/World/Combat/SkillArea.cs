/*
 * Turns the touches on one skill button into an aimed cast. Created subscribes to the joystick it
 * finds; showing the area picks the marker to aim with, press and drag set the aim, LateFrame
 * moves or turns the marker to match, and release casts with wherever the marker then stands. The
 * flags and the marker are shared by these handlers and cleared on release. Without SetUpAction a
 * cast does nothing.
 */
using Vela.Skill;

namespace Vela.Client;

/// <summary>Aims and casts the skill of a button: the marker around the role shows where it will hit.</summary>
public sealed class SkillArea : Script
{
    /// <param name="pos">Of the marker; zero, like the direction, when the player didn't aim.</param>
    public delegate void JoystickCallback(CustomKeyCode key, Vector3 pos, Vector3 dir);
    public delegate Vector3 AutoFindCallback(CustomKeyCode key);

    SkillJoystick? _joystick;
    SkillAreaType _areaType;
    float _outerRadius = 6, _innerRadius;
    /// <summary>
    /// Flat, with Y at 0: the stick's X and Y become X and Z. Only a dragged aim is later turned by
    /// the camera.
    /// </summary>
    Vector3 _aim;
    Transform? _marker;
    bool _pressed, _dragged, _cancelled;
    JoystickCallback? _cast;
    AutoFindCallback? _autoFind;

    /// <summary>The button's key.</summary>
    public CustomKeyCode skillID { get; private set; }

    static SkillAreaBehavior? Areas => ObjectManager.mRole?.SkillArea;
    static Transform? Player => ObjectManager.mRole?.mVisualTrans;

    public void InitSkillArea(SkillAreaType type, float outerRadius, float innerRadius, CustomKeyCode key) =>
        (_areaType, _outerRadius, _innerRadius, skillID) = (type, outerRadius, innerRadius, key);

    public void SetUpAction(JoystickCallback cast) => _cast = cast;
    /// <summary>Whom the skill goes at when the player only presses.</summary>
    public void SetAudoFindAction(AutoFindCallback find) => _autoFind = find;

    public void Ban(float seconds) => _joystick.Alive()?.Ban(seconds);

    protected override void Created()
    {
        if (Get<SkillJoystick>() is not { } stick)
            return;
        _joystick = stick;
        stick.onJoystickDownEvent += OnJoystickDownEvent;
        stick.onJoystickMoveEvent += OnJoystickMoveEvent;
        stick.onJoystickUpEvent += OnJoystickUpEvent;
        stick.onCancelSkillEvent += OnCancelSkill;
        stick.onShowEvent += OnShowSkillArea;
    }

    void OnJoystickDownEvent(Vector2 drag)
    {
        (_cancelled, _pressed) = (false, true);
        // Zero counts as nobody found, and then the stick's own position becomes the aim.
        var found = _autoFind?.Invoke(skillID) ?? Vector3.Zero;
        if (skillID == CustomKeyCode.Attack)
            Cast();
        else
            _aim = found != Vector3.Zero ? found with { Y = 0 } : new(drag.X, 0, drag.Y);
    }

    /// <summary>
    /// The first drag drops the press, and with it the target that was found for it.
    /// </summary>
    void OnJoystickMoveEvent(Vector2 drag) => (_pressed, _dragged, _aim) = (false, true, new(drag.X, 0, drag.Y));

    void OnJoystickUpEvent(bool sure)
    {
        // Attack was already cast on the press and must not go off twice. The cast has to come
        // before the reset below, because it reads the marker.
        if (sure && (_pressed || _dragged) && skillID != CustomKeyCode.Attack)
            Cast();
        if (_cancelled)
            Areas.Alive()?.ShowCancelEffect(_areaType, false);
        (_cancelled, _pressed, _dragged, _marker) = (false, false, false, null);
    }

    void Cast() => _cast?.Invoke(skillID, _marker.Alive()?.position ?? Vector3.Zero, _marker.Alive()?.forward ?? Vector3.Zero);

    void OnCancelSkill(bool inside)
    {
        // A repeated report of the same state is dropped, so the markers are coloured only on a
        // change.
        if (inside == _cancelled)
            return;
        _cancelled = inside;
        Areas.Alive()?.ShowCancelEffect(_areaType, inside);
    }

    void OnShowSkillArea(bool on)
    {
        Instance.Get<FirstPersonCameraControl>()?.SetTouchState(on);
        if (Areas.Alive() is not { } areas)
            return;
        if (!on)
        {
            areas.HideAllSkillArea();
            return;
        }
        areas.ShowCancelEffect(_areaType, false);
        // The circle is scaled by its diameter: a radius of 6 gives 12. It stays the marker only
        // when the type has no inner shape.
        _marker = Show(areas, SkillAreaType.OuterCircle, new(2 * _outerRadius, 1, 2 * _outerRadius));
        if (_areaType == SkillAreaType.OuterCircle)
            return;
        // A box is as wide as the inner radius and as long as the outer one. If the area is
        // missing the marker becomes null, and a cast then passes zeros.
        _marker = Show(areas, _areaType, _areaType switch
        {
            SkillAreaType.OuterCircle_InnerCube => new(_innerRadius, 1, _outerRadius),
            SkillAreaType.OuterCircle_InnerCircle => new(2 * _innerRadius, 1, 2 * _innerRadius),
            _ => new(_outerRadius, 1, _outerRadius),
        });
    }

    static Transform? Show(SkillAreaBehavior areas, SkillAreaType type, Vector3 size)
    {
        if (areas.GetArea(type) is not { } area)
            return null;
        areas.ShowArea(type, true);
        // The areas hang under the role's visual, so its scale is divided out: 12 on a role scaled
        // by 2 becomes 6 and still looks 12 wide.
        area.localScale = size / (Player.Alive()?.localScale.X ?? 1);
        return area;
    }

    protected override void LateFrame()
    {
        if (!_pressed && !_dragged || _areaType == SkillAreaType.OuterCircle || _marker.Alive() is not { } marker || Player.Alive() is not { } player)
            return;
        // What the finger points at is meant as the player sees it.
        var way = _dragged && Camera.Main is { } eye ? Vector3.Transform(_aim, Rotation.FromEuler(0, eye.transform.eulerAngles.Y, 0)) : _aim;
        // An inner circle is moved, with the aim counted in outer radii: 0.5 at a radius of 6 puts
        // it 3 units away. Other shapes only turn towards the aim.
        if (_areaType == SkillAreaType.OuterCircle_InnerCircle)
            marker.position = player.position + way * _outerRadius;
        else
            marker.LookAt(player.position + way);
    }

    protected override void Destroyed()
    {
        if (_joystick.Alive() is not { } stick)
            return;
        stick.onJoystickDownEvent -= OnJoystickDownEvent;
        stick.onJoystickMoveEvent -= OnJoystickMoveEvent;
        stick.onJoystickUpEvent -= OnJoystickUpEvent;
        stick.onCancelSkillEvent -= OnCancelSkill;
        stick.onShowEvent -= OnShowSkillArea;
    }
}
