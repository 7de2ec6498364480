namespace Vela.Skill;

/// <summary>An entity of a skill, and whom it hits. Only hits of the own role are found here; the server decides what becomes of them.</summary>
public sealed class EntityFrameEventControl : FrameEventControl
{
    readonly EntityFrameEvent data;
    readonly List<CGameObject> _hitLately = [], _hitNow = [];
    readonly DSkillEntityAction _action = new();
    readonly Action<Vector3, Vector3> _attack;
    uint _hitIndex;
    float _interval;

    public EntityFrameEventControl(EntityFrameEvent data, FrameEventWorker worker) : base(data, worker) => (this.data, _attack) = (data, OnAttack);

    public SceneObject? GetEntityIns() => _action.Ins;
    /// <summary>It has flown and hit all that it could: an arrow sticks, a spark has burst.</summary>
    public bool IsSpent => data.motionType != SkillEntityMotionType.NoMotion && _hitIndex > data.attackNum;

    public override void Begin()
    {
        base.Begin();
        _hitLately.Clear();
        (_hitIndex, _interval) = (1, 0);
    }

    public override void Execute()
    {
        if (Worker.Owner.Alive() is { } releaser)
            _action.Init(data, Worker.StartPos, Worker.Forward, releaser, _attack);
    }

    protected override void GoOn()
    {
        if (_interval >= data.intervalTime)
        {
            _hitLately.Clear();
            _interval = 0;
        }
        _interval += Clock.Delta;
        _action.Update();
    }

    protected override void Finish() => _action.Dispose();

    /// <summary>The entity is at a place and looks in a direction.</summary>
    void OnAttack(Vector3 center, Vector3 direction)
    {
        if (Worker.Caster is not CRoleObject role || Worker.Data.Alive() is not { } skill || _hitIndex > data.attackNum)
            return;
        var targets = Collect(role, center, direction);
        // A skill that the role has not learned, as in a show, has no limit.
        var most = Instance.Get<SkillDataView>()!.GetSkillById(skill.skillID) is { } learned ? data.maxTargetNum + learned.addHitCount : targets.Count;
        _hitNow.Clear();
        for (var i = 0; i < targets.Count && i < most; i++)
            if (!_hitLately.Contains(targets[i]))
                _hitNow.Add(targets[i]);
        ListPool<CGameObject>.Recycle(targets);
        if (_hitNow.Count == 0)
            return;
        _hitLately.AddRange(_hitNow);
        foreach (var target in _hitNow)
            target.OnHit(_hitIndex, (int)data.hitType, skill.skillID, null);
        Report(skill.skillID);
        _hitIndex++;
        Worker.HitIndex++;
    }

    List<CGameObject> Collect(CRoleObject role, Vector3 center, Vector3 direction)
    {
        if (data.targetType == SkillTargetType.Oneself)
        {
            var self = ListPool<CGameObject>.Get();
            self.Add(role);
            return self;
        }
        var collector = Instance.Get<DSkillCollector>()!;
        return data.searchRangeType switch
        {
            AttackRangeType.Circle => collector.GetObjListInCircle(center, data.searchRangeRadius, role, data.targetType),
            AttackRangeType.Sector => collector.GetObjListInSector(center, direction, data.searchRangeRadius, data.searchRangeParam, role, data.targetType),
            // The box begins here and reaches ahead.
            _ => collector.GetObjListInRectangle(center + direction * (data.searchRangeRadius / 2), direction, data.searchRangeParam, data.searchRangeRadius, role, data.targetType),
        };
    }

    void Report(string skillId)
    {
        ValueList hit = ValueList.Get(), repelled = ValueList.Get();
        foreach (var target in _hitNow)
            hit.AddObject(ObjectID.FromString(target.mstrIdent));
        MessageHandler.AttackedCalulate(skillId, Instance.Get<DSkillControl>()!.GetSkillUID(Worker), Worker.HitIndex, (int)data.hitType, hit.GetCount(), hit, 0, repelled);
        hit.Release();
        repelled.Release();
    }
}
