namespace Vela.Client;

/// <summary>An effect as whoever has made it keeps it.</summary>
public readonly struct MadeEffect(SceneObject effect)
{
    readonly DEffectAgent? _agent = effect.Get<DEffectAgent>();
    readonly int _use = effect.Get<DEffectAgent>()?.Use ?? 0;

    /// <summary>None once it has ended by itself and its object is somebody else's.</summary>
    public SceneObject? Object => _agent.Alive() is { } agent && agent.Use == _use ? agent.sceneObject : null;
}

/// <summary>Ends an effect after its time, and lets it follow what it hangs on.</summary>
public sealed class DEffectAgent : Script
{
    Action<int, SceneObject>? _destroy;
    Transform? _target;
    Vector3 _side;
    float _ends, _before;
    bool _follows, _turns;

    public int EffectID { get; private set; }

    /// <summary>Counts the effects that its object has been.</summary>
    public int Use { get; private set; }

    public void Init(EffectResourceTpl tpl, Action<int, SceneObject> destroy)
    {
        (EffectID, _destroy, _target, _before) = (tpl.ID, destroy, null, 0);
        Use++;
        _ends = tpl.PlayType == EffectResourceTpl.Endless ? float.MaxValue : Clock.Time + tpl.LifeTime;
        (_follows, _turns) = (tpl.FollowType is 1 or 2, tpl.FollowType == 2);
    }

    /// <summary>It runs out, and then goes. It needs no timer, which would not outlive a change of scenes.</summary>
    public void EndAfter(float seconds, Action<SceneObject> gone) => (_ends, _destroy) = (Clock.Time + seconds, (_, effect) => gone(effect));

    /// <summary>Whether it follows this, or something on it.</summary>
    public bool IsOn(Transform? root)
    {
        for (var above = _target.Alive(); above.IsAlive(); above = above.parent)
            if (above == root)
                return true;
        return false;
    }

    public void SetTarget(Transform target) => _target = target;

    /// <summary>It shows so far before its target, seen from the eye: else the body would hide it. And it lies beside the body, where the blow has come from: whoever is struck stays in sight.</summary>
    public void StandBefore(float metres, Vector3 blow)
    {
        (_before, _side) = (metres, blow);
        if (_target.Alive() is { } target)
            transform.position = PlaceAt(target);
    }

    Vector3 PlaceAt(Transform target)
    {
        const float aside = 1.2f;
        if (_before <= 0 || Camera.Main.Alive() is not { } eye)
            return target.position;
        var way = eye.transform.position - target.position;
        if (way.Length() <= _before)
            return target.position;
        way = Vector3.Normalize(way);
        var right = eye.transform.right;
        return target.position + (way + right * (Vector3.Dot(_side, right) < 0 ? -aside : aside)) * _before;
    }

    protected override void LateFrame()
    {
        if (Clock.Time > _ends)
            _destroy?.Invoke(EffectID, sceneObject);
        if (_target.Alive() is not { } target)
            return;
        if (_follows)
            transform.position = PlaceAt(target);
        if (_turns)
            transform.rotation = target.rotation;
    }
}
