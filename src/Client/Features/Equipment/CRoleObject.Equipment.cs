namespace Vela.Client;

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.EquStrengthenRecordId)]
    public EquipRecordData equipRecordData { get; } = new();

    /// <summary>A god weapon is being forged by itself, or no longer.</summary>
    public Action<bool>? GodWeaponForgeStateCallback { get; set; }

    public void OnGodWeaponForgeStateChange(bool running) => GodWeaponForgeStateCallback?.Invoke(running);
}
