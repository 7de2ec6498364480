namespace Vela.Client;

/// <summary>How far the role is with an artifact.</summary>
public sealed record GodWeaponRecordItem(RecordItem Values) : IRecordItem
{
    public int WeaponID => Values.GetInt32(column: 0, missing: 0);
    /// <summary>1 once it is unlocked.</summary>
    public int State => Values.GetInt32(column: 1, missing: 0);
    public int Level => Values.GetInt32(column: 2, missing: 0);
    /// <summary>Towards the lock's opening, then within the level.</summary>
    public long Exp => Values.GetInt64(column: 3, missing: 0);
    /// <summary>The numbers of those that it has, in one text.</summary>
    public string Skills => Values.GetString(column: 4, missing: "");

    public int GetFieldCount => 5;
    public bool IsUnlocked => State != 0;
    public bool HasSkill(int skill) => Skills.Contains(skill.ToString());
}

public sealed class GodWeaponRecordData() : RecordData<int, GodWeaponRecordItem>(columns: 5, values => new(values))
{
    public GodWeaponRecordItem? GetItem(int id) => GetValue(id);
    public int GetTotalLevel() => GetData().Values.Sum(static row => row.Level);
}

public partial class CRoleObject // its artifacts
{
    [RoleTable(DataViewRecordNameDefine.GodWeaponRec)]
    public GodWeaponRecordData godWeaponRecordData { get; } = new();

    [Growth(StrongerPanel.ActivityType.GodWeaponUnLock)] static int ArtifactsUnlocked(CRoleObject role) => role.godWeaponRecordData.GetData().Values.Count(static row => row.IsUnlocked);
    [Growth(StrongerPanel.ActivityType.GodWeaponLevel)] static int ArtifactLevels(CRoleObject role) => role.godWeaponRecordData.GetTotalLevel();
}
