namespace Vela.RedPoint;

/// <summary>Which badges there are, and which of them follow others.</summary>
public sealed class RedPointDataList : DataAsset
{
    public List<RedPointData> RPDataList = [];
}

public sealed class RedPointData
{
    public RedPointKind rpKind;
    public string uniqueFlag = "";
    /// <summary>Until this function is open to the role, the badge stays dark.</summary>
    public CRoleObject.AFMFunction funcKind;
    /// <summary>Flags of the badges that light this one. It must not be found below itself.</summary>
    public string[] children = [];
}
