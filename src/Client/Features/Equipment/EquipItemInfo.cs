namespace Vela.Client;

/// <summary>
/// Something to wear. Its fifth digit is the colour of the piece: the table has it under the id with 0 there.
/// </summary>
public class EquipItemInfo : ItemInfo
{
    /// <summary>What it is, which says where it is worn: a key of the table EquipmentConfig.</summary>
    [TemplateStrPool] public string strEquipType = "", strEquipType2 = "";
    /// <summary>What it gives, for each colour level: a key of the table EquipBasePack without it.</summary>
    public int strBasePackage;
    [TemplateStrPool] public string strMalePhoto = "", strFemalePhoto = "";
    public int RebirthLevel;
    public int EquipStep;

    // Of one piece.
    /// <summary>Numbers of further properties, separated by commas.</summary>
    public string strModifyPackage = "";
    public int Score, star, equipPos;
}

public sealed partial class EquipData : TemplateDict<string, EquipItemInfo>
{
    /// <summary>A copy for one piece, in the colour that its id says; none for an unknown id.</summary>
    public static EquipItemInfo? GetEquipItemInfo(string strID)
    {
        if (TemplateManager.GetTemplateData<EquipData>()?.GetTemplate(UtilsItem.WithColor(strID, 0), allowNull: true) is not { } row)
            return null;
        var piece = (EquipItemInfo)row.Clone();
        piece.iColorLevel = UtilsItem.ColorOf(strID);
        return piece;
    }
}
