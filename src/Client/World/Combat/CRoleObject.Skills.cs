using Vela.Skill;

namespace Vela.Client;

public partial class CRoleObject // which skills it may cast now
{
    const int Attack = SkillMainTpl.AttackKey;

    [RoleTable(DataViewRecordNameDefine.CoolDownId)]
    public SkillCDRecordData skillCDData { get; } = new();

    [RoleTable(DataViewRecordNameDefine.PassivitySkillRecordName)]
    public PassiveSkillRecordData passiveSkillRecordData { get; } = new();

    /// <summary>Shows where a skill will go.</summary>
    public SkillAreaBehavior? SkillArea { get; private set; }

    partial void CreateSkillArea() => SkillArea = SkillArea.Alive() ?? SkillAreaBehavior.CreateArea(this);

    partial void DestroySkillArea()
    {
        SkillArea.Alive()?.DestroyArea();
        SkillArea = null;
    }

    static DSkillControl Skills => Instance.Get<DSkillControl>()!;

    /// <summary>Still busy with a skill.</summary>
    public bool InLockCD => Skills.GetLockCD() > 0;
    /// <summary>No normal attacks yet.</summary>
    public bool InDelCD => Skills.GetDelCD() > 0;

    /// <summary>Whether it could cast anything at all.</summary>
    public bool CanPlaySkill() => mDynamicUnit is not null && !IsDead && !InLockCD && !CantAttack && !CantUseSkill &&
        !(IsInFly && DiffHeight > HighAboveGround) && !InDownStage;

    public bool CanPlaySkill(string skillId, bool ignoreCD)
    {
        if (!Instance.Get<SkillDataView>()!.IsUnLock(skillId) || !ignoreCD && (Skills.GetSkillCD(skillId) > 0 || Skills.InLocalCD(skillId)) ||
            GetSkillInfo(skillId) is not { } row)
            return false;
        var isAttack = row.KeyCode == Attack;
        return !(Silent && row.KeyCode > Attack) && !(isAttack && (CantNormalAttack || InDelCD)) && CanPlaySkill();
    }

    /// <summary>Casting ends riding and gathering.</summary>
    public override void CastSkill(string skillId)
    {
        base.CastSkill(skillId);
        DownMount(null);
        BreakCaiJi(false);
    }

    /// <summary>The server's word for its own skills comes too late: they play already.</summary>
    public override void PlaySkill(string skillId, Vector3 pos, Vector3 dir) { }

    public SkillMainTpl? GetSkillInfo(string skillId) => SkillMainData.GetTpl(skillId);
    /// <summary>A skill of its job, or of every job.</summary>
    public bool IsMainRoleSkill(string skillId) => GetSkillInfo(skillId) is { } row && (row.Job == job || row.Job == 0);
    public bool IsSpecialSkill(string skillId) => GetSkillInfo(skillId) is { Job: 0 };
}
