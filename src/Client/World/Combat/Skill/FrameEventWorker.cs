namespace Vela.Skill;

/// <summary>Plays one skill on one object: its animation, and each event when its time has come. Used again afterwards, for the same skill.</summary>
public sealed class FrameEventWorker
{
    public const long NoCast = -1;

    static readonly Comparison<FrameEventControl> ByTime = static (a, b) => b.FrameTime.CompareTo(a.FrameTime);

    readonly DSkillControl _control;
    readonly DSkillData _skill;
    readonly DSkillControl.UpdaterDelegate _update;
    /// <summary>All events of the skill, the first one last.</summary>
    readonly List<FrameEventControl> _events = [];
    /// <summary>The next one stands last.</summary>
    readonly List<FrameEventControl> _waiting = [];
    readonly List<FrameEventControl> _running = [];
    readonly Dictionary<string, EntityFrameEventControl> _entities = [];
    float _time, _maxTime;

    public DSkillData? Data { get; private set; }
    public string? SkillID => Data.Alive()?.skillID;
    public bool IsPlay { get; private set; }
    public SceneObject? Owner { get; private set; }
    /// <summary>None when only a model plays it.</summary>
    public CGameObject? Caster { get; private set; }
    public Vector3 StartPos { get; private set; }
    public Vector3 Forward { get; private set; }
    internal string ObjectKey { get; private set; } = "";
    internal long CastId { get; set; } = NoCast;
    /// <summary>The number of the next hit that is told to the server.</summary>
    internal int HitIndex { get; set; }

    public FrameEventWorker(DSkillControl control, DSkillData data)
    {
        (_control, _skill, _update) = (control, data, Update);
        foreach (var e in data.entityEvents)
        {
            var entity = new EntityFrameEventControl(e, this);
            _events.Add(entity);
            if (e.enityName.Length > 0)
                _entities[e.enityName] = entity;
        }
        foreach (var e in data.effectEvents)
            _events.Add(new EffectFrameEventControl(e, this));
        foreach (var e in data.audioEvents)
            _events.Add(new AudioFrameEventControl(e, this));
        foreach (var e in data.moveEvents)
            _events.Add(new MoveFrameEventControl(e, this));
        foreach (var e in data.cameraZoomEvents)
            _events.Add(new CameraZoomFrameEventControl(e, this));
        foreach (var e in data.cameraShakeEvents)
            _events.Add(new CameraShakeFrameEventControl(e, this));
        _events.Sort(ByTime);
    }

    /// <summary>It was made for this skill.</summary>
    public bool Knows(DSkillData data) => ReferenceEquals(_skill, data);

    public void Init(DSkillData data, SceneObject owner, Vector3 startPos, Vector3 forward, CGameObject? caster, string objectKey)
    {
        (Data, Owner, StartPos, Forward, Caster, ObjectKey) = (data, owner, startPos, forward, caster, objectKey);
        (_time, _maxTime, HitIndex) = (0, Math.Max(data.skillLifeTime, data.animLengh), 1);
        foreach (var e in _events)
        {
            e.Begin();
            _waiting.Add(e);
        }
        _control.RegisterUpdater(_update);
    }

    public void Play()
    {
        Instance.Get<DAnimatorControl>()!.PlayAgent(Owner, Data!.animState, DAnimatorAgent.GetDefualtClip(Data.animState));
        IsPlay = true;
    }

    void Update()
    {
        if (!IsPlay)
            return;
        if (_time >= _maxTime || Owner == null)
        {
            _control.StopFrameEventWorker(this);
            return;
        }
        _time += Clock.Delta;
        while (_waiting.Count > 0 && _waiting[^1] is var next && next.FrameTime <= _time)
        {
            _waiting.RemoveAt(_waiting.Count - 1);
            _running.Add(next);
            Guarded(next, static e => e.Execute());
        }
        for (var i = 0; i < _running.Count && IsPlay; i++) // an event may end the skill
            Guarded(_running[i], static e => e.Update());
        _running.RemoveAll(static e => e.HasEnded);
    }

    static void Guarded(FrameEventControl e, Action<FrameEventControl> step)
    {
        try
        {
            step(e);
        }
        catch (Exception error)
        {
            LogHelper.ErrorFormat("[FrameEventWorker Update] is error, e : {0}", error);
        }
    }

    public void Stop() => IsPlay = false;

    /// <summary>All that still goes on ends with it.</summary>
    public void UnInit()
    {
        _control.UnRegisterUpdater(_update);
        foreach (var e in _running)
            Guarded(e, static e => e.End());
        _running.Clear();
        _waiting.Clear();
        (Data, Owner, Caster, ObjectKey, CastId) = (null, null, null, "", NoCast);
    }

    /// <summary>The moving object of an entity event; none before it flies and after it has arrived.</summary>
    public SceneObject? GetEntityIns(string name) => _entities.GetValueOrDefault(name)?.GetEntityIns();
    public bool IsEntitySpent(string name) => _entities.GetValueOrDefault(name) is { IsSpent: true };
}
