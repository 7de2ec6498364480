namespace Vela.Client;

public partial class CRoleObject
{
    [RoleTable(DataViewRecordNameDefine.EquStrengthenRecordId)]
    public EquipRecordData equipRecordData { get; } = new();
}
