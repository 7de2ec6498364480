namespace Vela.Client;

/// <summary>Which extra properties equipment can have. Tips of pieces that nobody has yet show them, too.</summary>
public sealed class EquipShowPropTpl : ITemplate<int>
{
    public int ID;
    /// <summary>0 for all that have no row of their own.</summary>
    public int EquipId;
    public short color, Star;
    /// <summary>Written like <see cref="EquipItemInfo.strModifyPackage"/>.</summary>
    [TemplateStrPool] public string prop = "";

    public int GetKey() => ID;
}

public sealed class EquipShowPropData : TemplateDict<int, EquipShowPropTpl>
{
    public static EquipShowPropTpl? GetTpl(EquipItemInfo itemInfo) => TemplateManager.GetTemplateData<EquipShowPropData>()?.Find(itemInfo.strID, itemInfo.iColorLevel, itemInfo.star);

    public EquipShowPropTpl? Find(string item, int color, int star)
    {
        var id = UtilsItem.WithColor(item, 0);
        return QueryAll(row => row.color == color && row.Star == star && (row.EquipId == 0 || row.EquipId.ToString() == id)).MaxBy(static row => row.EquipId);
    }
}
