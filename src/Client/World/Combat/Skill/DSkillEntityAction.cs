namespace Vela.Skill;

/// <summary>The way of an entity: it stands, or flies straight, in a curve, or out and back to its thrower. When it has arrived another may begin.</summary>
public sealed class DSkillEntityAction
{
    const float NearFarEnd = .5f, ThrowerMoved = 1, Caught = 1, HomingHaste = 1.5f;
    /// <summary>A long frame carries an arrow several metres: it looks at each of these on its way, else it would pass those who stand near.</summary>
    const float Stride = 1;

    /// <summary>What flew and has arrived: the next one takes it.</summary>
    static readonly Stack<SceneObject> Spare = [];
    const int MostSpare = 32;

    readonly Action _onWay, _arrive;
    Action<Vector3, Vector3>? _attack;
    Action? _completed;
    Tween? _flight;
    SceneObject? _thrower;
    Vector3 _thrownFrom, _farEnd, _last;
    float _speed;
    bool _returns, _homes;

    public DSkillEntityAction() => (_onWay, _arrive) = (OnAttack, Dispose);

    /// <summary>None before it flies and after it has arrived.</summary>
    public SceneObject? Ins { get; private set; }

    /// <param name="attack">Gets place and direction at each step of the way, or once when it stands.</param>
    public void Init(EntityFrameEvent data, Vector3 start, Vector3 startDir, SceneObject releaser, Action<Vector3, Vector3> attack, Action? completed = null)
    {
        (_attack, _completed) = (attack, completed);
        (_flight, _thrower, _returns, _homes) = (null, null, false, false);
        if (data.motionType == SkillEntityMotionType.NoMotion)
        {
            Attack(start + Vector3.Transform(data.startPointOffset, Rotation.Look(startDir)), startDir);
            Dispose();
            return;
        }
        _speed = data.moveTime > 0 ? data.moveDist / data.moveTime : 0;
        var way = startDir * data.moveDist;
        var end = start + way;
        Vector3[]? path = null;
        switch (data.motionType)
        {
            case SkillEntityMotionType.LinearMotion:
                end = start + Turned(way, data.startRangeAngle);
                break;
            case SkillEntityMotionType.CurvilinearMotion:
                var aside = start + Turned(way / 2, data.startRangeAngle);
                path = [start, aside, aside, end];
                break;
            case SkillEntityMotionType.BoomerangMotion:
                var (there, back) = (start + Turned(way / 1.5f, data.startRangeAngle), start + Turned(way / 1.5f, -data.startRangeAngle));
                path = [start, there, there, end, back, back, start];
                (_thrower, _thrownFrom, _farEnd) = (releaser, releaser.transform.position, end);
                break;
        }
        var o = Ins = NewBody(data.enityName);
        o.transform.position = _last = start;
        o.transform.LookAt(end);
        var seconds = data.motionType == SkillEntityMotionType.BoomerangMotion ? data.moveTime * 2 : data.moveTime;
        _flight = (path is null ? o.transform.MoveTo(end, seconds) : o.transform.MoveAlong(path, seconds, looksAhead: true))
            .Ease(data.easeType).OnUpdate(_onWay).OnEnd(_arrive);
    }

    static SceneObject NewBody(string name)
    {
        while (Spare.TryPop(out var spare))
            if (spare.IsAlive()) // else it went with its scene
            {
                spare.name = name;
                return spare;
            }
        return new(name);
    }

    /// <summary>No way leads below the height at which it began.</summary>
    static Vector3 Turned(Vector3 way, Vector3 degrees)
    {
        way = Vector3.Transform(way, Rotation.FromEuler(degrees));
        return way with { Y = Math.Abs(way.Y) };
    }

    void OnAttack()
    {
        if (Ins.Alive() is not { transform: var at } flying)
            return;
        var (from, to, direction) = (_last, at.position, at.forward);
        var strides = Math.Max(1, (int)MathF.Ceiling(Vector3.Distance(from, to) / Stride));
        for (var i = 1; i <= strides && ReferenceEquals(Ins, flying); i++) // a blow may end the skill
            Attack(Vector3.Lerp(from, to, i / (float)strides), direction);
        _last = to;
    }

    void Attack(Vector3 position, Vector3 direction)
    {
        try
        {
            _attack?.Invoke(position, direction);
        }
        catch (Exception e)
        {
            LogHelper.ErrorFormat("[DSkillEntityAction OnAttack] is error, e : {0}", e);
        }
    }

    /// <summary>A boomerang whose thrower went away follows him.</summary>
    public void Update()
    {
        if (_thrower.Alive() is not { } thrower || Ins.Alive()?.transform is not { } own)
            return;
        var home = thrower.transform.position;
        _returns |= Vector3.Distance(own.position, _farEnd) < NearFarEnd;
        if (_returns && !_homes && Vector3.Distance(home, _thrownFrom) > ThrowerMoved)
        {
            _homes = true;
            BreakOff();
        }
        if (!_homes)
            return;
        var way = home - own.position;
        var distance = way.Length();
        if (distance > 0)
            own.position += way / distance * Math.Min(Clock.Delta * _speed * HomingHaste, distance);
        OnAttack();
        if (distance <= Caught)
            Dispose();
    }

    public void BreakOff() => _flight?.Kill();

    public void Dispose()
    {
        BreakOff();
        var completed = _completed;
        (_attack, _completed, _thrower) = (null, null, null);
        completed?.Invoke();
        if (Ins.Alive() is { } body && Spare.Count < MostSpare)
            Spare.Push(body);
        else
            EngineObject.Destroy(Ins);
        Ins = null;
    }
}
