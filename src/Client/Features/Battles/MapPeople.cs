namespace Vela.Client;

/// <summary>
/// Who is where on a map of a battle. Each keeps the mark that bears his name, so that a message about all of them moves some marks and makes none.
/// </summary>
/// <param name="pool">The pool of the marks.</param>
public sealed class MapPeople(string pool, SceneObject template)
{
    readonly Dictionary<string, SceneObject> _marks = [];
    readonly HashSet<string> _seen = [];
    readonly List<string> _gone = [];
    readonly List<(Vector2 At, Vector2 Half)> _named = [];

    public int Count => _marks.Count;

    /// <summary>All are told anew from now on, until <see cref="End"/>.</summary>
    public void Begin() => _seen.Clear();

    /// <param name="made">Gets a mark that is new, to make it look like him.</param>
    public void Show(string name, Transform map, Vector3 at, Action<UICommonBind>? made = null)
    {
        _seen.Add(name);
        if (!_marks.TryGetValue(name, out var mark) || mark == null)
        {
            if (PoolManagerUtils.PopPrefab(pool, template) is not { } popped)
                return;
            _marks[name] = mark = popped;
            mark.transform.AttachTo(map);
            mark.transform.siblingIndex = 0; // what one fights for, and the role itself, lie over the crowd
            mark.SetActive(true);
            if (made is not null && mark.Get<UICommonBind>() is { } parts)
                made(parts);
        }
        if (mark.rect is { } rect)
            rect.anchoredPosition = new(at.X, at.Y);
    }

    /// <summary>Whoever wasn't told of has gone.</summary>
    public void End()
    {
        DropGone();
        PartNames();
    }

    /// <summary>Where several stand together, the first name is enough.</summary>
    void PartNames()
    {
        const float height = 17;
        _named.Clear();
        foreach (var mark in _marks.Values)
            foreach (var side in (ReadOnlySpan<string>)["SelfText", "EnemyText"])
                if (mark.Alive() is { rect: { } rect } && mark.Get<UICommonBind>()?.Get<UIText>(side, optional: true) is { text.Length: > 0 } name)
                {
                    var (at, half, isFree) = (rect.anchoredPosition, new Vector2(name.preferredWidth, height) / 2, true);
                    foreach (var other in _named)
                        isFree &= Math.Abs(at.X - other.At.X) > half.X + other.Half.X || Math.Abs(at.Y - other.At.Y) > half.Y + other.Half.Y;
                    name.sceneObject.SetActive(isFree);
                    if (isFree)
                        _named.Add((at, half));
                }
    }

    void DropGone()
    {
        if (_seen.Count == _marks.Count)
            return;
        _gone.Clear();
        foreach (var name in _marks.Keys)
            if (!_seen.Contains(name))
                _gone.Add(name);
        foreach (var name in _gone)
        {
            PoolManagerUtils.PushPrefab(pool, _marks[name]);
            _marks.Remove(name);
        }
    }

    public void Clear()
    {
        foreach (var mark in _marks.Values)
            PoolManagerUtils.PushPrefab(pool, mark);
        _marks.Clear();
    }
}
