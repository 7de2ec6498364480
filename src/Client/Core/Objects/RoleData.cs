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

    public int getRoleIndex() => RoleIndex;
    public void setRoleIndex(int value) => RoleIndex = value;
    public int getSysFlags() => SysFlags;
    public void setSysFlags(int value) => SysFlags = value;
    public void SetDeleted(int value) => Deleted = value;

    /// <summary>Takes the named values from their places in <see cref="paraList"/>. One of another kind is skipped.</summary>
    public void TakeParas()
    {
        var count = paraList.GetCount();
        if (count < 4)
            return;
        if (Has(0, VarType.VT_INT32))
            RoleIndex = paraList.GetInt32(0, 0);
        if (Has(1, VarType.VT_INT32))
            SysFlags = paraList.GetInt32(1, 0);
        if (Has(2, VarType.VT_WIDESTR))
            Name = paraList.GetWideStr(2, "");
        if (Has(3, VarType.VT_WIDESTR))
            Para = paraList.GetWideStr(3, "");
        if (count < 6)
            return;
        if (Has(4, VarType.VT_INT32))
            Deleted = paraList.GetInt32(4, 0);
        if (Has(5, VarType.VT_F64))
            DeleteTime = paraList.GetDouble(5, 0);
        if (Has(6, VarType.VT_STRING))
            Serverinfo = paraList.GetString(6, "");
    }

    /// <summary>The server's part: puts the named values to their places. More may follow behind them.</summary>
    public void GiveParas()
    {
        paraList.Clear();
        paraList.AddInt32(RoleIndex);
        paraList.AddInt32(SysFlags);
        paraList.AddWideStr(Name);
        paraList.AddWideStr(Para);
        paraList.AddInt32(Deleted);
        paraList.AddDouble(DeleteTime);
        paraList.AddString(Serverinfo);
    }

    bool Has(int index, VarType type) => paraList.GetType(index) == type;
}
