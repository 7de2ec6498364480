namespace Vela.Skill;

public sealed partial class DSkillControl // what the player casts
{
    const string LOCALCDTIMER = "local_cd_timer_";
    /// <summary>The cool-down that the server keeps for all skills together.</summary>
    const int PublicCoolDown = 1;
    const int None = -1;

    readonly Dictionary<string, string> _timers = [];

    readonly record struct Aim(Vector3 Direction, Vector3 Point);

    /// <summary>Real time at which the role may cast again, and attack again.</summary>
    double _lockEnds, _delayEnds;
    LinkedListNode<string>? _lastAttack;

    /// <summary>The role casts a skill.</summary>
    /// <param name="pos">Where it was aimed at.</param>
    /// <param name="dir">Where to; zero: at the locked target.</param>
    public bool CastSkill(string skillId, Vector3 pos, Vector3 dir)
    {
        if (ObjectManager.mRole is not { } role || !role.CanPlaySkill(skillId, ignoreCD: false) || GetSkillData(skillId) is not { } data)
            return false;
        Aim aim;
        if (dir != Vector3.Zero)
            aim = AimAt(role, data.IsCastAtPoint ? pos : role.Position + dir);
        else if (data.IsCastAtPoint)
            aim = AimAt(role, pos = TargetPoint(role, data));
        else
            aim = AimAtTarget(role, data);
        AddLocalCD(skillId);
        Begin(role, data, aim.Point);
        return PlaySkill(skillId, role.mFBX, pos, aim.Direction, role);
    }

    /// <summary>The role attacks as it does without a skill. The attack's own cool-down doesn't matter.</summary>
    public bool CastAttack(string skillId)
    {
        if (ObjectManager.mRole is not { } role || !role.CanPlaySkill(skillId, ignoreCD: true) || GetSkillData(skillId) is not { } data)
            return false;
        var aim = AimAtTarget(role, data);
        Begin(role, data, aim.Point);
        return PlaySkill(skillId, role.mFBX, role.Position, aim.Direction, role);
    }

    void Begin(CRoleObject role, DSkillData data, Vector3 point)
    {
        SetLockCD(data);
        SetDelCD(data);
        MessageHandler.UseSkill(data.skillID, role.Position, point);
    }

    /// <summary>Towards the locked target; without one, straight ahead.</summary>
    static Aim AimAtTarget(CRoleObject role, DSkillData data)
    {
        if (Instance.Get<LockTargetControl>()!.FindLockTarget(role, data.targetType) is not { } target)
            return new(role.Forward, role.Position + role.Forward);
        var aim = AimAt(role, target.Position);
        return aim with { Point = role.Position + aim.Direction };
    }

    /// <summary>Where a skill for a point falls when the player didn't aim: on the target, as near to it as it reaches, or a little ahead.</summary>
    static Vector3 TargetPoint(CRoleObject role, DSkillData data)
    {
        const float ahead = .5f;
        if (Instance.Get<LockTargetControl>()!.FindLockTarget(role, data.targetType) is not { } target)
            return role.Position + role.Forward * (data.searchRangeRadius * ahead);
        var way = target.Position - role.Position;
        return way.Length() <= data.searchRangeRadius ? target.Position : role.Position + Vector3.Normalize(way) * data.searchRangeRadius;
    }

    static Aim AimAt(CRoleObject role, Vector3 point)
    {
        role.mDynamicUnit?.LookAt(point);
        var way = point - role.Position;
        return new(way == Vector3.Zero ? role.Forward : Vector3.Normalize(way), point);
    }

    // Which skill is next

    /// <summary>The job's first skill of a key; empty when there is none.</summary>
    public string GetSkillId(CGameObject owner, int keyCode)
    {
        var skills = TemplateManager.GetTemplateData<SkillMainData>()?.GetSkillIdListByJob(owner.job);
        return skills?.FirstOrDefault(id => SkillMainData.GetTpl(id)?.KeyCode == keyCode) ?? "";
    }

    /// <summary>The next of the job's attacks, one after the other.</summary>
    public string GetAttackId(CGameObject owner)
    {
        if (TemplateManager.GetTemplateData<SkillMainData>()?.GetAttackListByJob(owner.job) is not { } attacks)
            return "";
        _lastAttack = (_lastAttack?.List == attacks ? _lastAttack.Next : null) ?? attacks.First;
        return _lastAttack?.Value ?? "";
    }

    // Cool-downs that the client keeps, so that a key answers at once

    public void AddLocalCD(string skillId)
    {
        if (SkillMainData.GetTpl(skillId) is { } row)
            TimerManager.AddTimer(TimerOf(skillId), row.CoolDownTime / 1000, null);
    }

    public void DelLocalCD(string skillId) => TimerManager.Destroy(TimerOf(skillId));
    public bool InLocalCD(string skillId) => TimerManager.IsHaveTimer(TimerOf(skillId));

    /// <summary>Whoever hunts by himself asks all the time: the names are kept.</summary>
    string TimerOf(string skillId) => _timers.TryGetValue(skillId, out var name) ? name : _timers[skillId] = LOCALCDTIMER + skillId;

    public void SetLockCD(DSkillData data) => _lockEnds = Math.Max(_lockEnds, Clock.RealTime + data.publicCoolDown);
    public void SetDelCD(DSkillData data) => _delayEnds = Math.Max(_delayEnds, Clock.RealTime + data.delTime);

    /// <summary>Seconds until the role may cast anything; negative once it may.</summary>
    public float GetLockCD() => Left(_lockEnds);
    /// <summary>Seconds until it may attack.</summary>
    public float GetDelCD() => Left(_delayEnds);

    static float Left(double end) => end <= 0 ? 0 : (float)(end - Clock.RealTime);

    // Cool-downs that the server keeps

    static SkillCDRecordData? CoolDowns => ObjectManager.mRole?.skillCDData;

    public float GetSkillCD(int type) => CoolDowns?.GetSkillCd(type) ?? 0;
    public float GetSkillTotalCD(int type) => CoolDowns?.GetSkillTotalCd(type) ?? 0;
    public float GetSkillPunlicCD() => GetSkillCD(PublicCoolDown);
    public float GetSkillCD(string skillId) => GetCDCategory(skillId) is not None and var type ? GetSkillCD(type) : 0;
    public float GetSkillTotalCD(string skillId) => GetCDCategory(skillId) is not None and var type ? GetSkillTotalCD(type) : 0;
    /// <summary>-1 for a skill without an asset.</summary>
    public int GetCDCategory(string skillId) => GetSkillData(skillId).Alive()?.coolDownCategory ?? None;

    /// <summary>The role is ready: its keys show the server's cool-downs from now on.</summary>
    public void AddEventListener() => CoolDowns?.RegistCallback(OnCDInfoChanged);
    public void RemoveEventListener() => CoolDowns?.UnRegistCallback(OnCDInfoChanged);

    void OnCDInfoChanged(RecordMode mode, int type, SkillCDRecordItem row)
    {
        if (mode == RecordMode.REMOVE || !row.Values.IsValid() || row.GetSkillCd() is var left && left <= 0)
            return;
        foreach (var skillId in _timers.Keys)
            if (InLocalCD(skillId) && GetCDCategory(skillId) == row.miCooldownType)
                DelLocalCD(skillId); // the server may let it rest for a shorter time than the table says
        Instance.Get<VirtualKeyControl>()!.FreezeKey(row.miCooldownType, left);
    }
}
