namespace Vela.Client;

/// <summary>
/// Shows where a task is done: a frame around what is to be pressed next, and a few words beside it. On the main screen it waits until
/// the player has asked for the task; in a panel it comes by itself. It never takes a press away.
/// </summary>
[OfRole]
public sealed class TaskHint : Script
{
    const string Layout = UIManager.LayoutPath + nameof(TaskHint);
    const string RideButton = "/BtnRide", FlyButton = "/Btn_FlyOn", AttackButton = "/Btn_Attack", PhotoButton = "/Btn_TakePhoto";
    const float SecondsBetweenLooks = .25f, Gap = 34, Edge = 8, Around = 8, ArrowOut = 22, LineWidth = 4, LongestPress = 30;

    [OfGame] static TaskHint? _instance;
    [OfGame] static bool _isLoading;
    /// <summary>The task that the player has tapped last.</summary>
    static int _wanted;

    readonly List<PointerHit> _hits = [];
    UIRect _frame = null!, _words = null!, _arrow = null!, _line = null!;
    UIText _text = null!;
    Canvas _canvas = null!;
    UIRect? _target;
    Button? _pressed;
    TaskHintTpl? _shown;
    double _nextLook;
    /// <summary>From the middle of the target to that of the words.</summary>
    Vector2 _aside;

    /// <summary>What it points at on the main screen, or would if no card lay there, and since when.</summary>
    static (int Hint, double Since) _pointed;

    /// <summary>The player is about to press something on the main screen: what opens by itself waits, unless he does something else for long.</summary>
    internal static bool IsPointing => _pointed.Hint != 0 && Clock.RealTime - _pointed.Since < LongestPress;

    /// <summary>The player wants to go on with a task.</summary>
    public static void Want(int task)
    {
        if (TaskHintData.Of(task) is not [var first, ..])
            return;
        _wanted = task;
        if (IsOnMainScreen(first) && ObjectManager.mRole is { } role)
        {
            role.mPlayerMainPanel.Alive()?.ForceRefreshMenuBtn(); // the menu hides what it points at
            if (role.IsOnMount && !first.Path.EndsWith(RideButton, StringComparison.Ordinal))
                role.DownMount(null); // what one does there by hand is done on foot
        }
        Prepare();
    }

    /// <summary>From now on it looks for what there is to show.</summary>
    public static void Prepare()
    {
        if (_instance.IsAlive() || _isLoading)
            return;
        _isLoading = true;
        UIManager.SpawnLayout(Layout, args =>
        {
            _isLoading = false;
            if (args is not [SceneObject made] || UIManager.uiCamera.Alive() is not { } eye)
                return;
            made.name = nameof(TaskHint);
            made.transform.AttachTo(eye.transform);
            _instance = made.Add<TaskHint>();
            _instance.Begin(eye);
        });
    }

    void Begin(Camera eye)
    {
        var names = Get<UICommonBind>()!;
        (_frame, _words, _arrow, _line) = (names.Get<UIRect>("Frame")!, names.Get<UIRect>("Words")!, names.Get<UIRect>("Arrow")!, names.Get<UIRect>("Line")!);
        _text = names.Get<UIText>("Text")!;
        _canvas = Get<Canvas>()!;
        (_canvas.worldCamera, _canvas.overrideSorting, _canvas.sortingOrder) = (eye, true, (int)UILayer.Guide * 2);
        Show(null, null);
    }

    protected override void LateFrame()
    {
        if (Clock.RealTime >= _nextLook)
        {
            _nextLook = Clock.RealTime + SecondsBetweenLooks;
            Look();
        }
        if (_shown is not null)
            Follow();
    }

    void Look()
    {
        if (ObjectManager.mRole is { doingGuides.Count: 0 } role)
            foreach (var row in role.taskRecordData.GetData().Values)
                if (TaskHintData.Of(row.TaskID) is { } hints)
                    for (var i = hints.Count - 1; i >= 0; i--)
                        if (IsTimeFor(hints[i], row, role) && Find(hints[i].Path)?.rect is { } target && CanBePressed(target, out var isBelowNotice) | isBelowNotice)
                        {
                            if (IsOnMainScreen(hints[i]) && _pointed.Hint != hints[i].ID)
                                _pointed = (hints[i].ID, Clock.RealTime);
                            if (isBelowNotice)
                            {
                                Show(null, null);
                                return; // that steps aside
                            }
                            if (i > 0 && target.sceneObject.GetInParent<Button>() is { looksOff: true })
                                continue; // something comes before it
                            if (i > 0 && target.sceneObject.GetInParent<NormalItem>() is { IsGray: true })
                            {
                                i = 1; // that way leads nowhere: begin anew
                                continue;
                            }
                            Show(hints[i], target);
                            FindRoom(target);
                            return;
                        }
        _pointed = default;
        Show(null, null);
    }

    static bool IsTimeFor(TaskHintTpl hint, TaskRecordItem row, CRoleObject role)
    {
        var isOnItsWay = role.mRoleControl.Alive() is not { IsAutoMove: false };
        if (hint.IsDone == 1 || row.TaskStatus != TaskStatus.TASK_STATUS_DOING)
            return hint.IsDone == 1 && row.TaskStatus == TaskStatus.TASK_STATUS_DONE && !isOnItsWay;
        if (!IsOnMainScreen(hint))
            return true;
        if (role.IsOnMount && hint.Path.EndsWith(RideButton, StringComparison.Ordinal) || (role.IsInFly || role.IsBesideThing(row.TaskID)) && hint.Path.EndsWith(FlyButton, StringComparison.Ordinal))
            return false; // pressed again it would end what it is for
        if (role.IsInFight && hint.Path.EndsWith(PhotoButton, StringComparison.Ordinal))
            return false; // nobody takes pictures there
        if (row.TaskID != _wanted || row.TaskTpl?.TaskType != TaskType.SubType.TASK_RULE_KILL_NPC)
            return row.TaskID == _wanted;
        // On a hunt only those need a word who have come there and stand about. Whoever has begun knows how.
        if (role.InAIAttack || role.IsPlaySkill || role.HangUp)
            _wanted = 0;
        return _wanted != 0 && !isOnItsWay && role.mDynamicUnit is { moving: false } && (role.MeetsFoe(static _ => true) || !hint.Path.EndsWith(AttackButton, StringComparison.Ordinal));
    }

    static bool IsOnMainScreen(TaskHintTpl hint) => hint.Path.StartsWith(UIManager.PlayerMainPanelName, StringComparison.Ordinal);

    void Show(TaskHintTpl? hint, UIRect? target)
    {
        if (hint == _shown && target == _target && _frame.sceneObject.activeSelf == hint is not null)
            return;
        (_shown, _target) = (hint, target);
        if (_pressed.IsAlive())
            _pressed.onClick.Remove(OnPressed);
        _pressed = null;
        _frame.sceneObject.SetActive(hint is not null);
        _words.sceneObject.SetActive(hint is not null);
        if (hint is null || target is null)
            return;
        _text.text = Local($"TaskHint{hint.ID}");
        if (hint.Tells.Length > 0 && target.sceneObject.GetInChildren<Button>() is { } button)
        {
            _pressed = button;
            button.onClick.Add(OnPressed);
        }
    }

    void OnPressed()
    {
        const int untilTaken = 5;
        if (_shown is not { Tells.Length: > 0 } hint)
            return;
        if (hint.Sees == 0 || IsInPicture(hint))
            ObjectManager.mRole?.TellTried(hint.Tells);
        else
            AsyncTrigger.CreateFrameTrigger(untilTaken, _ => // else it would be in the picture
                UIManager.GetPanelScript<PlayerMainPanel>()?.TakePhotoPanel.Alive()?.ShowTip(Local($"TaskHintMissed{hint.ID}")));
        Show(null, null); // at once: it may have been the camera's button
        _nextLook = Clock.RealTime + 1;
    }

    static bool IsInPicture(TaskHintTpl hint)
    {
        const float farthest = 40, edge = .04f;
        if (Camera.Main.Alive() is not { } eye || ObjectManager.mRole is not { } role)
            return false;
        var sitting = new Vector3(hint.SeesX, role.Position.Y, hint.SeesZ);
        return IsThere(sitting) || ObjectManager.mObjects.Values.Any(o => o is CNpcObject { IsDead: false, mNpcInfo: { } info } && info.ID == hint.Sees && IsThere(o.Position));

        bool IsThere(Vector3 place) =>
            eye.WorldToViewport(place + Vector3.UnitY) is { X: > edge and < 1 - edge, Y: > edge and < 1 - edge, Z: > 0 and < farthest } && !ClearView.IsBehindHouse(eye.transform.position, place + Vector3.UnitY);
    }

    /// <summary>The words stand below their target, or above it where there is no room.</summary>
    void FindRoom(UIRect target)
    {
        const float widest = 360;
        var ((low, high), room) = (Corners(target), Get<UIRect>()!.rect);
        var width = Math.Min(_text.Measure(_text.text).X + 1, widest);
        var (middle, half, size) = ((low.X + high.X) / 2, (high.Y - low.Y) / 2, new Vector2(width, _text.Measure(_text.text, width).Y) + new Vector2(44, 24));
        var side = low.Y - Gap - size.Y > room.Bottom + Edge ? -1 : 1;
        _aside = new(Math.Clamp(middle, room.Left + Edge + size.X / 2, room.Right - Edge - size.X / 2) - middle, side * (half + Gap + size.Y / 2));
        _words.SetSize(size);
    }

    (Vector2 Low, Vector2 High) Corners(UIRect part)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        part.GetWorldCorners(corners);
        return (Place(corners[0]), Place(corners[2]));
    }

    /// <summary>The frame lies around its target, and the words where there was room.</summary>
    void Follow()
    {
        if (!_target.IsAlive() || _target.sceneObject.layer == GameLayer.Layer_OutUI) // its panel has stepped aside
        {
            Show(null, null);
            return;
        }
        var (low, high) = Corners(_target);
        var middle = (low + high) / 2;
        _frame.SetSize(high - low + new Vector2(2 * Around));
        _frame.localPosition = new(middle, 0);
        _words.localPosition = new(middle + _aside, 0);
        var side = Math.Sign(_aside.Y);
        var (x, tip) = (-_aside.X, side * (high.Y - low.Y) / 2 - _aside.Y);
        _arrow.localPosition = new(x, tip + side * ArrowOut, 0);
        _arrow.localEulerAngles = new(0, 0, side * -90);
        _line.SetSize(new(LineWidth, Gap - ArrowOut));
        _line.localPosition = new(x, tip + side * (Gap + ArrowOut) / 2, 0);
    }

    Vector2 Place(Vector3 world) => transform.InverseTransformPoint(world) is var place ? new(place.X, place.Y) : default;

    /// <summary>Nothing lies over its middle.</summary>
    /// <param name="isBelowNotice">But for something that has opened by itself on the main screen.</param>
    bool CanBePressed(UIRect target, out bool isBelowNotice)
    {
        isBelowNotice = false;
        if (!target.sceneObject.activeInHierarchy || target.sceneObject.GetInParent<Canvas>()?.camera is not { } eye)
            return false;
        var middle = eye.WorldToScreen(target.middle);
        _hits.Clear();
        UIEvents.Raycast(new(middle.X, middle.Y), _hits);
        if (_hits is not [{ SceneObject: var first }, ..])
            return false;
        isBelowNotice = first.GetInParent<PanelLogic>() is { } cover && UiPanelData.GetTpl(cover.panelName) is { LiesBeside: true } && Notices.Has(cover.panelName);
        return first == target.sceneObject || first.transform.IsBelow(target) || target.IsBelow(first.transform);
    }

    static SceneObject? Find(string path)
    {
        var steps = path.Split('/');
        var found = UIManager.GetPanelScript(steps[0]) is { isShowing: true } panel ? panel.sceneObject : null;
        for (var i = 1; i < steps.Length && found is not null; i++)
        {
            var (name, row) = steps[i].Split('[') is [var list, var number] ? (list, int.Parse(number.TrimEnd(']'))) : (steps[i], 0);
            found = Below(found, name);
            if (row != 0)
                found = found is null ? null : Row(found, row);
        }
        return found;
    }

    /// <summary>By the name that the layout binds, else by that of a child, of which a star leaves the end open.</summary>
    static SceneObject? Below(SceneObject from, string name)
    {
        var binds = new List<UICommonBind>();
        from.GetAll(binds, children: true);
        foreach (var bind in binds)
            foreach (var unit in bind.units)
                if (unit.tag == name && unit.com.Alive() is { sceneObject: { activeInHierarchy: true } part })
                    return part;
        return name.EndsWith('*') ? StartingWith(from.transform, name[..^1]) : from.FindChild(name);
    }

    static SceneObject? StartingWith(Transform from, string name)
    {
        for (var i = 0; i < from.childCount; i++)
            if (from.GetChild(i).sceneObject is { activeSelf: true } child && (child.name.StartsWith(name, StringComparison.Ordinal) ? child : StartingWith(child.transform, name)) is { } found)
                return found;
        return null;
    }

    /// <summary>From the first one on; -1 is the last.</summary>
    static SceneObject? Row(SceneObject list, int row)
    {
        var content = list.Get<LayoutGroup>() is null && list.GetInChildren<ScrollView>()?.content is { } scrolled ? scrolled : list.transform;
        var rows = Enumerable.Range(0, content.childCount).Select(i => content.GetChild(i).sceneObject).Where(static child => child.activeSelf);
        return row > 0 ? rows.ElementAtOrDefault(row - 1) : rows.LastOrDefault();
    }
}

public partial class CRoleObject
{
    /// <summary>The role has done something that only its client knows of. Only a game with hints for it asks for that.</summary>
    public void TellTried(string what)
    {
        if (TemplateManager.GetTemplateData<TaskHintData>() is { isEmpty: false })
            MessageHandler.OnLogicTaskUseItem(0, what);
    }
}
