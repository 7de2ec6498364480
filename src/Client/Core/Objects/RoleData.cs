namespace Vela.Client.Core;

/// <summary>A role of the account, as the login reply lists it. Whoever drops it releases <see cref="paraList"/>.</summary>
public sealed class RoleData
{
    public int RoleIndex { get; set; }
    public int SysFlags { get; set; }
    public string Name { get; set; } = "";
    /// <summary>Looks and level as "key,value;key,value".</summary>
    public string Para { get; set; } = "";
    /// <summary>Not 0 for a role that waits for its deletion.</summary>
    public int Deleted { get; set; }
    public double DeleteTime { get; set; }
    public ValueList paraList { get; } = ValueList.Get();
    public string Serverinfo { get; set; } = "";
}
