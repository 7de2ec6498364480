using Vela.Client.Core;

namespace Vela.Client;

/// <summary>
/// Shows where a task is done: a frame around what is to be pressed next, and a few words beside it. On the main screen it waits until
/// the player has asked for the task; in a panel it comes by itself. It never takes a press away.
/// </summary>
[OfRole]
public sealed class TaskHint : Script
{
    const string Layout = UIManager.LayoutPath + nameof(TaskHint);
    const string RideButton = "/BtnRide", FlyButton = "/Btn_FlyOn";
    const float SecondsBetweenLooks = .25f, Gap = 26, Edge = 8, Around = 8, ArrowOut = 8;

    [OfGame] static TaskHint? _instance;
    [OfGame] static bool _isLoading;
    /// <summary>The task that the player has tapped last.</summary>
    static int _wanted;

    readonly List<PointerHit> _hits = [];
    readonly List<UIGraphic> _page = [];
    readonly List<Rect> _taken = [];
    UIRect _frame = null!, _words = null!, _arrow = null!;
    UIText _text = null!;
    Canvas _canvas = null!;
    UIRect? _target;
    Button? _pressed;
    TaskHintTpl? _shown;
    double _nextLook;
    /// <summary>From the middle of what it speaks of to that of the words.</summary>
    Vector2 _aside;

    /// <summary>The player wants to go on with a task.</summary>
    public static void Want(int task)
    {
        if (TaskHintData.Of(task) is not [var first, ..])
            return;
        _wanted = task;
        if (IsOnMainScreen(first) && !first.Path.EndsWith(RideButton, StringComparison.Ordinal) && ObjectManager.mRole is { IsOnMount: true } role)
            role.DownMount(null); // what one does there by hand is done on foot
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
        (_frame, _words, _arrow, _text) = (names.Get<UIRect>("Frame")!, names.Get<UIRect>("Words")!, names.Get<UIRect>("Arrow")!, names.Get<UIText>("Text")!);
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
                        if (IsTimeFor(hints[i], row, role) && Find(hints[i].Path)?.rect is { } target && CanBePressed(target))
                        {
                            Show(hints[i], target);
                            FindRoom(target, hints[i].Path.Split('/')[0]);
                            return;
                        }
        Show(null, null);
    }

    static bool IsTimeFor(TaskHintTpl hint, TaskRecordItem row, CRoleObject role)
    {
        var isOnItsWay = role.mRoleControl.Alive() is not { IsAutoMove: false };
        if (hint.IsDone == 1 || row.TaskStatus != TaskStatus.TASK_STATUS_DOING)
            return hint.IsDone == 1 && row.TaskStatus == TaskStatus.TASK_STATUS_DONE && !isOnItsWay;
        if (!IsOnMainScreen(hint))
            return true;
        if (role.IsOnMount && hint.Path.EndsWith(RideButton, StringComparison.Ordinal) || role.IsInFly && hint.Path.EndsWith(FlyButton, StringComparison.Ordinal))
            return false; // pressed again it would end what it is for
        if (row.TaskID != _wanted || row.TaskTpl?.TaskType != TaskType.SubType.TASK_RULE_KILL_NPC)
            return row.TaskID == _wanted;
        // On a hunt only those need a word who have come there and stand about. Whoever has begun knows how.
        if (role.InAIAttack || role.IsPlaySkill || role.HangUp)
            _wanted = 0;
        return _wanted != 0 && !isOnItsWay && role.mDynamicUnit is { moving: false };
    }

    static bool IsOnMainScreen(TaskHintTpl hint) => hint.Path.StartsWith(UIManager.PlayerMainPanelName, StringComparison.Ordinal);

    void Show(TaskHintTpl? hint, UIRect? target)
    {
        if (hint == _shown && target == _target && _frame.sceneObject.activeSelf == hint is not null)
            return;
        (_shown, _target) = (hint, target);
        if (_pressed.IsAlive())
            _pressed.onClick.Remove(OnPressed);
        (_pressed, _aside) = (null, default);
        _frame.sceneObject.SetActive(hint is not null);
        _words.sceneObject.SetActive(hint is not null);
        if (hint is null || target is null)
            return;
        _text.text = TextManager.GetString($"TaskHint{hint.ID}", TextManager.StringType.CommonLocal);
        if (hint.Tells.Length > 0 && target.sceneObject.GetInChildren<Button>() is { } button)
        {
            _pressed = button;
            button.onClick.Add(OnPressed);
        }
    }

    void OnPressed()
    {
        if (_shown is not { Tells.Length: > 0 } hint)
            return;
        ObjectManager.mRole?.TellTried(hint.Tells);
        Show(null, null); // at once: it may have been the camera's button
        _nextLook = Clock.RealTime + 1;
    }

    /// <summary>The words go where they cover least of what the page says: below their target, above it or beside it, or else farther off.</summary>
    void FindRoom(UIRect target, string panel)
    {
        const float largest = 220, keeps = 1500, dearer = 400;
        var (low, high) = Corners(target);
        var (middle, half, words, room) = ((low + high) / 2, (high - low) / 2, _words.rect.Size, Get<UIRect>()!.rect);
        _taken.Clear();
        _page.Clear();
        UIManager.GetPanelScript(panel)?.sceneObject.GetAll(_page, children: true);
        foreach (var part in _page)
            if (part is Text { text.Length: > 0 } or Image { color.A: > .1f } && part.enabled && Corners(part.rect) is var (from, to) && (part is Text || to.X - from.X < largest && to.Y - from.Y < largest))
                _taken.Add(Rect.FromCorners(from, to));
        var (best, least) = (_aside, float.MaxValue);
        void Try(Vector2 aside, float cost)
        {
            var (from, to) = (middle + aside - words / 2, middle + aside + words / 2);
            if (from.X < room.Left + Edge || to.X > room.Right - Edge || from.Y < room.Bottom + Edge || to.Y > room.Top - Edge)
                return;
            foreach (var taken in _taken)
                cost += Math.Max(Math.Min(to.X, taken.Right) - Math.Max(from.X, taken.Left), 0) * Math.Max(Math.Min(to.Y, taken.Top) - Math.Max(from.Y, taken.Bottom), 0);
            if (cost < least)
                (best, least) = (aside, cost);
        }
        var (up, over) = (half.Y + Gap + words.Y / 2, half.X + Gap + words.X / 2);
        if (_aside != default)
            Try(_aside, -keeps); // it doesn't jump about for a trifle
        for (var shift = 0; shift <= 2; shift++)
            foreach (var x in (ReadOnlySpan<float>)[Math.Clamp(middle.X, room.Left + Edge + words.X / 2, room.Right - Edge - words.X / 2) - middle.X, shift * (words.X / 4 - Gap / 2), -shift * (words.X / 4 - Gap / 2)])
            {
                Try(new(x, -up), shift * dearer);
                Try(new(x, up), shift * dearer + dearer);
            }
        const float step = 30, farthest = 180;
        for (var farther = step; farther <= farthest; farther += step) // beyond what lies around it
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
                Try(new(Math.Clamp(middle.X, room.Left + Edge + words.X / 2, room.Right - Edge - words.X / 2) - middle.X, side * (up + farther)), farther / step * 2 * dearer);
        Try(new(over, 0), dearer);
        Try(new(-over, 0), dearer);
        _aside = best;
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
        if (!_target.IsAlive())
        {
            Show(null, null);
            return;
        }
        var (low, high) = Corners(_target);
        var (middle, half) = ((low + high) / 2, _words.rect.Size / 2);
        _frame.SetSize(high - low + new Vector2(2 * Around));
        _frame.localPosition = new(middle, 0);
        _words.localPosition = new(middle + _aside, 0);
        var isBeside = Math.Abs(_aside.Y) < half.Y;
        // It lies at the frame: what is between that and the words isn't meant.
        var (away, side) = ((high - low) / 2 + new Vector2(Gap - ArrowOut), new Vector2(Math.Sign(_aside.X), Math.Sign(_aside.Y)));
        _arrow.localPosition = isBeside ? new(side.X * away.X - _aside.X, -_aside.Y, 0) : new(-_aside.X, side.Y * away.Y - _aside.Y, 0);
        _arrow.localEulerAngles = new(0, 0, isBeside ? _aside.X > 0 ? 180 : 0 : _aside.Y < 0 ? 90 : -90);
    }

    Vector2 Place(Vector3 world) => transform.InverseTransformPoint(world) is var place ? new(place.X, place.Y) : default;

    /// <summary>Nothing lies over its middle.</summary>
    bool CanBePressed(UIRect target)
    {
        if (!target.sceneObject.activeInHierarchy || target.sceneObject.GetInParent<Canvas>()?.camera is not { } eye)
            return false;
        Span<Vector3> corners = stackalloc Vector3[4];
        target.GetWorldCorners(corners);
        var middle = eye.WorldToScreen((corners[0] + corners[2]) / 2);
        _hits.Clear();
        UIEvents.Raycast(new(middle.X, middle.Y), _hits);
        return _hits is [var first, ..] && (first.SceneObject == target.sceneObject || first.SceneObject.transform.IsBelow(target) || target.IsBelow(first.SceneObject.transform));
    }

    static SceneObject? Find(string path)
    {
        var steps = path.Split('/');
        var found = UIManager.GetPanelScript(steps[0]) is { isShowing: true } panel ? panel.sceneObject : null;
        for (var i = 1; i < steps.Length && found is not null; i++)
        {
            var (name, row) = steps[i].Split('[') is [var list, var number] ? (list, int.Parse(number.TrimEnd(']'))) : (steps[i], 0);
            found = Below(found, name);
            if (row > 0)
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

    static SceneObject? Row(SceneObject list, int row)
    {
        var content = list.Get<LayoutGroup>() is null && list.GetInChildren<ScrollView>()?.content is { } scrolled ? scrolled : list.transform;
        for (var i = 0; i < content.childCount; i++)
            if (content.GetChild(i).sceneObject is { activeSelf: true } child && --row == 0)
                return child;
        return null;
    }
}

public partial class CRoleObject
{
    /// <summary>The role has done something that only its client knows of.</summary>
    public void TellTried(string what) => MessageHandler.OnLogicTaskUseItem(0, what);
}
