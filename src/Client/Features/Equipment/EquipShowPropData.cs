namespace Vela.Client;

/// <summary>Which extra properties equipment can have, for tips of pieces that nobody has yet.</summary>
public sealed class EquipShowPropTpl : ITemplate<int>
{
    public int ID;
    public int EquipId;
    public short color, Star;
    /// <summary>Written like <see cref="EquipItemInfo.strModifyPackage"/>.</summary>
    [TemplateStrPool] public string prop = "";

    public int GetKey() => ID;
}

public sealed class EquipShowPropData : TemplateDict<int, EquipShowPropTpl>
{
    public static EquipShowPropTpl? GetTpl(EquipItemInfo itemInfo)
    {
        var id = UtilsItem.WithColor(itemInfo.strID, 0);
        return TemplateManager.GetTemplateData<EquipShowPropData>()?.Query(row => row.color == itemInfo.iColorLevel && row.Star == itemInfo.star && row.EquipId.ToString() == id);
    }
}
